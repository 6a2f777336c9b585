#pragma once
#include "ui/VokLogic.h"

struct InGameTipsOpenData : Object, IUIParam {
    Action<> onClose;
};

/// The notice after the start.
struct InGameTipsWindow {
    static void Show(Ref<InGameTipsOpenData> data) { data->onClose(); }
};
