#pragma once
#include "ui/BaseGamePopupWindow.h"

struct PlayTextUI;

struct DialogueCGWindowParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    List<string> Ids;    // talks, each with all its lines
    Action<> OnClosed;
};
/// Lets the player read whole talks, line by line, without the town.
struct DialogueCGControl : BaseObject {
    void ShowLog(const Ref<DialogueCGWindowParam>& param);
    static List<string> GetAllList(const List<string>& ids);
    void ClickNext();
    void PlayEnd() { isPlayEnd = true; }    // the next tap closes it
    Ref<PlayTextUI> playTextUI;
private:
    void PlayNext();
    void OnPlayEndAction() {
        if (showList.IsEmpty()) PlayEnd();
    }
    List<string> showList;
    bool isPlayEnd = false;
};
struct DialogueCGWindow : BaseGamePopupWindow {
    static Ref<DialogueCGWindow> Instance() { return InstanceOf<DialogueCGWindow>(); }
    bool IsTopWindow() const override { return true; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
    Ref<DialogueCGControl> dialogueCGControl;
    Action<> OnClosedAction;
};
