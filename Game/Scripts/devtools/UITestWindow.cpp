#include "ui/WindowOf.h"

/// Empty: for layouts that somebody wants to try out. It opens by its name.
struct UITestUIControl : BaseObject {
    void Open() {}
};
DESCRIBE(UITestUIControl, BaseObject);
struct UITestWindow : WindowOf<UITestWindow, UITestUIControl> {};
