#pragma once
#include "ui/VokLogic.h"

/// Stands in for a window that nobody has made yet: it says so in one friendly sentence.
struct ComingWindow : Object {
    void Show(Ref<IUIParam> param = nullptr);
};
