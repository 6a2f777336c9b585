#pragma once
#include "ui/BaseObject.h"
#include "ui/UIMotion.h"
#include "ui/VokWindow.h"

struct VokPlayTween;

/// Opens and closes a window by the play-tween on its root.
struct TweenUIMotion : BaseUIMotion {
    void OnPlayHandle(bool forward) override;
    Ref<VokPlayTween> vokPlayTween;
    bool hasTween = false;
};

/// The base of every popup: its motion, its sounds, the blur behind it, a click outside closes it.
struct BaseGamePopupWindow : VokWindow {
    virtual bool PlayNormalOpenClick() const { return true; }
    virtual bool IsUseTween() const { return true; }
    virtual bool UseDnyBlur() const { return false; }     // the blur stays live behind it
    virtual bool IsGlobalDny() const { return false; }    // and behind all others while it is open
    virtual bool UnUseCloseTween() const { return false; }

    void Show(Ref<IUIParam> uiParam = nullptr) { Show(uiParam, IsUseTween()); }
    void Show(Ref<IUIParam> uiParam, bool needTween) { Show(Ref<VokWindow>(this), uiParam, needTween); }
    void Show(Ref<VokWindow> window, Ref<IUIParam> uiParam, bool needTween = true);
    using VokWindow::Close;
    void Close() { Close(IsUseTween() && !UnUseCloseTween()); }
    void Hide();
    void UnHide();

    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnShowed() override;
    void OnClosing() override;
    void OnClosed() override;
    bool CanBackScreen() const override;
    void OnClickModalHandle() override;

    Ref<TweenUIMotion> tweenUIMotion;    // kept from the first show with a motion on
private:
    bool Blurs() const { return IsUseBlur() && IsModal(); }
};

/// On a window's root: knows its window, whose name it bears.
struct BaseUIControl : BaseObject {
    void OnAwake() override;
    void Close();
    virtual void OnClose() {}
    Weak<VokWindow> window;
};

/// Knows the window that has given itself to it.
struct BaseWindowController : BaseObject {
    void Init(Ref<VokWindow> window) { linkWindow = window; }
    Weak<VokWindow> linkWindow;
};

/// Puts a fixed text on the clipboard.
struct CopyStringButton : BaseObject {
    void CopyString();
    string copyString;
};
