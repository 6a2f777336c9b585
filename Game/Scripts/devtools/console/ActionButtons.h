#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

/// What a button of the test tools does. Each works on any button of a template, too.
struct ActionButton : BaseObject, ModuleControl {
protected:
    void Click();
};
struct QuitGameButton : ActionButton {
    void OnClickQuit();
};
/// Counts as so many clicks on the console's trigger.
struct TestButton : ActionButton {
    void OnClick();
    int clickNum = 9;
};
struct RedeemCodeButton : ActionButton {
    void OnClick();
    void CheckRedeemCode(string code);
};
struct DeleteGameDataButton : ActionButton {
    void OnClick();
};

/// Shows its tools in test mode only.
struct TestToolMenu : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<Entity> child;
};
