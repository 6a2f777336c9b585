/*
 * Shows popups through Visitor::Window and adds their motion, sounds and blur. Show hands over a
 * TweenUIMotion, which plays the VokPlayTween of the window forward to open and backward to close,
 * and reports the end through Finish. The blur is taken in OnShowing, adjusted in OnShowed and
 * given back in OnClosed. Controls on a window's root find their window by name and close it.
 */
#include "ui/BaseGamePopupWindow.h"
#include "frame/Visitor.h"
#include "resources/Device.h"
#include "tweens/VokPlayTween.h"
#include "ui/ClickListener.h"
#include "ui/Controls.h"
#include "ui/LogicManager.h"
#include "ui/UIServices.h"
#include "ui/WindowManager.h"

DESCRIBE(BaseGamePopupWindow, VokWindow);
DESCRIBE(BaseUIControl, BaseObject, Close);
DESCRIBE(BaseWindowController, BaseObject);
DESCRIBE(CopyStringButton, BaseObject, copyString, CopyString);

/// A press clicks at once: the window that it opens a moment later, when an answer has come, adds no second click.
constexpr double AnswerTime = 1;
static PerGame<optional<double>> lastPress;
static const ClickListener presses([] { *lastPress = Frame::unscaledTime; });
static bool HasJustClicked() {
    // The exchange uses the press up, so it silences one opening only. A window 0.4 seconds after
    // the press stays silent, one after 1 second clicks.
    const auto press = std::exchange(*lastPress, {});
    return press && Frame::unscaledTime - *press < AnswerTime;
}

void TweenUIMotion::OnPlayHandle(bool forward) {
    if (!vokPlayTween) {
        vokPlayTween = _component->GetComponent<VokPlayTween>();
        hasTween = bool(vokPlayTween);
        if (!hasTween) Log("没有找到VokPlayTween组件：{0}", _component->Asset()->Path());
    }
    // Nothing to play must still end the motion, or its end would never be reported.
    if (!hasTween || vokPlayTween->GetGroupTweeners().IsEmpty()) return Finish();
    // Puts the tweens at the end they start from, since the last run may have left them anywhere.
    forward ? vokPlayTween->SetupToBeginning() : vokPlayTween->SetupToEnd();
    vokPlayTween->SetOnFinished({Weak(this), [this] {
        // Removed before Finish, so that a handler set during Finish is not lost.
        vokPlayTween->RemoveAllOnFinished();
        Finish();
    }});
    _component = nullptr;    // the window keeps its motion: the game may end before this does
    vokPlayTween->Play(forward);
}

void BaseGamePopupWindow::Show(Ref<VokWindow> window, Ref<IUIParam> uiParam, bool needTween) {
    // Made once and used again for later shows and for closing.
    if (needTween && !tweenUIMotion) tweenUIMotion = New<TweenUIMotion>();
    Visitor::Window->Open(window, tweenUIMotion, uiParam);
}
void BaseGamePopupWindow::Hide() { Visitor::Window->Hide(this, true); }
void BaseGamePopupWindow::UnHide() { Visitor::Window->UnHide(this); }

void BaseGamePopupWindow::OnInitialize() {
    VokWindow::OnInitialize();
    closeIfTouchOutside = true;
}
void BaseGamePopupWindow::OnShowing(Ref<IUIParam> param) {
    VokWindow::OnShowing(param);
    for (auto& view : Asset()->FindComponents<ScrollView>(true))
        view->NormalizedPosition({0, 1});    // it may have been left anywhere
    if (Blurs()) {
        if (IsGlobalDny()) Visitor::UI()->SetIsGlobalDny(true);
        // True while opening; OnShowed then passes UseDnyBlur, and OnClosed passes false.
        Visitor::UI()->TakeSc(true);
    }
    if (PlayNormalOpenClick() && !HasJustClicked()) Visitor::UI()->PlayEffect("Button_NormalClick");
}
void BaseGamePopupWindow::OnShowed() {
    VokWindow::OnShowed();
    if (Blurs()) Visitor::UI()->TakeSc(UseDnyBlur());
}
void BaseGamePopupWindow::OnClosing() {
    VokWindow::OnClosing();
    Visitor::UI()->PlayEffect("CloseWindow");
}
void BaseGamePopupWindow::OnClosed() {
    VokWindow::OnClosed();
    Visitor::Window->CheckSetBack(this);
    // Blurs and IsGlobalDny must answer as they did in OnShowing, or what was switched on there
    // stays on.
    if (!Blurs()) return;
    if (IsGlobalDny()) Visitor::UI()->SetIsGlobalDny(false);
    Visitor::UI()->TakeSc(false);
}
bool BaseGamePopupWindow::CanBackScreen() const {
    // While the tween plays, neither going back nor a click outside closes the window.
    const bool isMoving =
        tweenUIMotion && tweenUIMotion->hasTween && tweenUIMotion->vokPlayTween && tweenUIMotion->vokPlayTween->IsPlaying();
    return !isMoving && VokWindow::CanBackScreen();
}
void BaseGamePopupWindow::OnClickModalHandle() {
    if (CloseIfTouchOutside() && CanBackScreen()) Close();
}

void BaseUIControl::OnAwake() {
    BaseObject::OnAwake();
    const string path = VokWindow::PathOf(Name());
    auto known = As<VokWindow>(Visitor::Logic->FindByPath(path));
    // When no window is known under this path, the plain popup stands in for it.
    window = known ? known : Visitor::Logic->Singleton<BaseGamePopupWindow>(path);
}
void BaseUIControl::Close() {
    OnClose();
    const auto known = window.Lock();
    // Close without arguments belongs to the popup class, which decides there about its closing
    // tween; other windows are asked for UseEffectOnClose. A window that is already gone is
    // skipped.
    if (auto popup = As<BaseGamePopupWindow>(known)) popup->Close();
    else if (known) known->Close(known->UseEffectOnClose());
}

void CopyStringButton::CopyString() { Device::Clipboard(copyString); }
