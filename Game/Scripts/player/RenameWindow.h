#pragma once
#include "ui/AlertWindow.h"

struct InputField;

/// A small question for another name. Whoever opens it doesn't count the month's changes.
struct RenameWindow : BaseAlertWindow {
    static Ref<RenameWindow> Instance() { return InstanceOf<RenameWindow>(); }
    static void Show();
    using BaseAlertWindow::Show;
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    string newName;
private:
    void OnTyped(string text);
    Ref<InputField> inputField;
};
