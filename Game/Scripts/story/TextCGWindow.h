#pragma once
#include "ui/BaseGamePopupWindow.h"

struct PlayTextUI;

struct TextCGParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    Action<> OnShowEnd;
    List<string> cgId;    // keys of texts, in their order
};
/// Types one text after the other. A tap finishes it, the next one goes on.
struct TextCGUI : BaseObject {
    void Show(const Action<>& OnShowEnd, const List<string>& cgId);
    void ClickNext();
    void Update() override;
    Ref<PlayTextUI> playTextUI;
private:
    void PlayNext();
    void OnPlayEndAction() { isPlayEnd = showList.IsEmpty(); }
    List<string> showList;
    Action<> showEnd;
    bool isPlayEnd = false;
};
/// What a story tells between two scenes.
struct TextCGWindow : BaseGamePopupWindow {
    static Ref<TextCGWindow> Instance() { return InstanceOf<TextCGWindow>(); }
    using BaseGamePopupWindow::Show;
    static void Show(const Action<>& OnShowEnd, const List<string>& cgId);    // tells the end once, whatever ends it
    bool NeedsParam() const override { return true; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
    Ref<TextCGUI> textCGUI;
private:
    Action<> onShowEnd;
};
