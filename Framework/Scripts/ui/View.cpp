/*
 * Takes one screen through showing and closing. Show creates the asset or moves it under the
 * container, activates it, runs the screen's hook, sends SHOW and plays the motion, whose COMPLETE
 * leads to ShowComplete. Close goes through its own hook, event and motion to CloseComplete, which
 * hides the screen and lets it go unless it is cached or open again. Hooks and listeners may call
 * back into the view during these steps, so the state is looked at again after them.
 */
#include "ui/View.h"
#include "frame/Visitor.h"
#include "ui/LogicManager.h"

static const Event<Ref<View>> Show_(EventName::SHOW), Showed(EventName::SHOWED), Close_(EventName::CLOSE),
    Closed(EventName::CLOSED);

void View::SetMotion(Ref<BaseUIMotion> motion) {
    CleanMotion();
    _motion = motion;
}
void View::CleanMotion() {
    if (!_motion) return;
    // The listeners go first, because Finish sends COMPLETE and would otherwise run the completion
    // of a motion that is being cut short.
    _motion->RemoveListener(EventName::COMPLETE, {this, &View::ShowComplete});
    _motion->RemoveListener(EventName::COMPLETE, {this, &View::CloseComplete});
    if (_motion->IsRunning()) _motion->Finish();
}
void View::Play(bool forward, Action<> completed) {
    // The motion ignores Play while it runs, so an opening has to be ended before the closing can
    // start.
    if (_motion->IsRunning()) CleanMotion();
    _motion->SetAsset(_ui);
    _motion->AddListener(EventName::COMPLETE, completed);
    _motion->Play(forward);
}

void View::Show(Ref<VokScreen> screen, Ref<IUIParam> param) {
    _ui = screen;
    _uiParam = param;
    _isShow = true;
    _isShowed = false;
    if (!_ui->IsCreateComplete()) Visitor::Logic->CreateAsset(_ui, _ui->Prefab(), _container);
    else if (_container && _ui->Asset()->Parent() != _container) _ui->SetParent(_container, false);
    _ui->SetActive(true);
    _ui->Internal_Showing(param);
    DispatchEvent(Show_, Ref<View>(this));
    if (_motion) Play(true, {Weak(this), &View::ShowComplete});
    else ShowComplete();
    // Carries out a Close that was called before the view was shown. The exchange clears the wish,
    // so it counts for one showing only.
    if (std::exchange(_isAbort, false)) Close(_useEffectWhenClose);
}
void View::ShowComplete() {
    if (_motion) _motion->RemoveListener(EventName::COMPLETE, {this, &View::ShowComplete});
    _isShowed = true;
    _ui->Internal_Showed();
    DispatchEvent(Showed, Ref<View>(this));
}

void View::Close(bool useEffect) {
    if (!_isShow) {
        _isAbort = true;
        _useEffectWhenClose = useEffect;
        return;
    }
    if (_ui->IsOpen()) {    // else it closes already, and its motion is cut short now
        _ui->Internal_Closing();
        DispatchEvent(Close_, Ref<View>(this));
        if (!_isShow || _ui->IsOpen()) return;    // whoever heard it has ended it, or opened it again
    }
    const bool isSeen = _ui->Asset() && _ui->Asset()->IsActiveInScene();    // the motion of a hidden one would never end
    if (useEffect && _motion && isSeen) Play(false, {Weak(this), &View::CloseComplete});
    else {
        // An opening still under way ends here without its ShowComplete, so the screen isn't
        // reported as shown while it closes.
        CleanMotion();
        CloseComplete();
    }
}
void View::CloseComplete() {
    if (_motion) _motion->RemoveListener(EventName::COMPLETE, {this, &View::CloseComplete});
    // Cleared before the hooks and the event below, so that a Show called from one of them sets
    // its own state and doesn't lose it here.
    _isShow = _isShowed = false;
    _ui->SetActive(false);
    const auto param = std::exchange(_uiParam, nullptr);    // its end may open the window again
    _ui->Internal_Closed();
    if (param) Guard([&] { param->OnClosed(); });
    DispatchEvent(Closed, Ref<View>(this));
    if (_ui && !_ui->IsCache() && !_isShow) Destroy();    // its end may have opened it again
}
void View::Destroy() {
    CleanMotion();
    RemoveAllEvent();
    _motion = nullptr;
    _container = nullptr;
    _uiParam = nullptr;
    // The member is emptied before the screen is destroyed, so a call back into this view finds it
    // already released.
    if (auto screen = std::exchange(_ui, nullptr)) screen->Destroy();
}
