#pragma once
#include "ui/BaseObject.h"

struct SdfText;

/// The text on a button: one colour while it can be pressed, another while it cannot.
struct AntiButtonLabel : BaseObject {
    void Normal();
    void Disable();
    Ref<SdfText> text;
    Color normalColor, disableColor;
};
