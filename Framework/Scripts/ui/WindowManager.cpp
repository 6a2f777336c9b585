/*
 * Keeps the stack of shown windows, with one backdrop beneath the top-most modal one. Open shows a
 * window, parks those it hides in cacheQueue, or lets the request wait for OpenWaiting to take it
 * up in a later frame. The views report back through SHOW and CLOSE, where OnShow and OnClose
 * bring the list, the parked windows and the backdrop up to date. Between calls a window is either
 * in _showWindowList or in cacheQueue, and cacheIndex says whose closing brings a parked one back.
 */
#include "ui/WindowManager.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "script/Diary.h"
#include "ui/Canvas.h"
#include "ui/Events.h"
#include "ui/Graphic.h"
#include "ui/LogicManager.h"
#include "ui/UIServices.h"
#include "util/Glide.h"

static constexpr float FadeTime = 0.2f;

void DarkModal::OnInitialize() {
    _canvasGroup = Asset()->FindComponent<Group>(true);
    img = _canvasGroup->entity->FindComponent<Image>(true);
    img->color.a = 1;    // the group says how dark it is
    img->GetOrAdd<EventTrigger>()->Add(PointerKind::Click, {this, [this](Ref<PointerEvent>) { OnClickModal(); }});
}
void DarkModal::SetAlpha(float alpha) { _canvasGroup->alpha = alpha; }
float DarkModal::GetAlpha() const { return _canvasGroup->alpha; }
void DarkModal::SetAlpha(float alpha, float duration, Action<> completed) {
    if (tweener) tweener->Kill();
    // There is room for one callback: a new fade overwrites that of the last, so showing the
    // backdrop during a hide drops the step that would switch it off.
    onComplete = completed;
    // Nothing to fade, so the end is told at once. The member is emptied before the call, which
    // lets the callback start another fade with a callback of its own.
    if (_canvasGroup->alpha == alpha) return std::exchange(onComplete, {})();
    tweener =
        Glide::Start(_canvasGroup, _canvasGroup->alpha, alpha, duration, {Weak(this), [this](float value) { SetAlpha(value); }},
            {Weak(this), [this] { std::exchange(onComplete, {})(); }}, {.ignoresTimeScale = true});
}
int DarkModal::Depth() const { return Asset() && Asset()->rect ? Asset()->SiblingIndex() : 0; }
void DarkModal::Depth(int value) {
    if (Asset() && Asset()->rect) Asset()->SiblingIndex(value);
}

void WindowManager::Created() {
    BaseViewManager::Created();
    _darkModal->AddListener(EventName::CLICK_MODAL, {Weak(this), &WindowManager::OnClickModal});
    LocalizationManager::Instance()->AddListener(
        EventName::CHANGED, {Weak(this), &WindowManager::ForgetClosed});    // what they have written is in the other language
    UpdateWindow();
}

// Parked windows count too: they are open, though not in the shown list.
bool WindowManager::IsBusy(const Ref<VokWindow>& window) const { return IsOpened(window) || cacheQueue.Contains(window); }

void WindowManager::Open(Ref<VokWindow> window, Ref<BaseUIMotion> motion, Ref<IUIParam> param) {
    if (!Visitor::UI()->MayOpen(ClassOf(window).name)) return;
    if (!IsBusy(window)) {
        Close(window, false);    // if it is on its way out: who waits for its end hears of it first
        window = As<VokWindow>(Visitor::Logic->Successor(window));
        if (!window) return;
    }
    // Asked a second time because the Close above runs hooks and listeners, and one of them may
    // have opened the window again.
    if (IsBusy(window)) {
        if (!param || !param->WaitsItsTurn()) return;
        const string words = param->Words();
        // Empty words never count as a repetition, so such params all wait.
        if (!words.empty() && waiting.Any([&](auto& other) { return other.window == window && other.param->Words() == words; }))
            return;
        waiting.Add({window, motion, param});
        if (!isOpeningWaiting) Visitor::Driver()->StartOneRoutine(OpenWaiting());
        return;
    }
    // SetAsset clears the prefab, so a window that is built has none either. Just one whose
    // loading is over, without template or asset, is broken.
    if (window->IsPrefabComplete() && !window->IsCreateComplete() && !window->Prefab()) {
        const string name = ClassOf(window).name;
        LogError("the window {0} has no template: it stays closed", name);
        return Visitor::UI()->OnBrokenWindow(name);
    }
    if (!param && window->NeedsParam()) return LogError("the window {0} was told nothing: it stays closed", ClassOf(window).name);
    auto view = GetOrCreateView(window);
    auto top = window->IsTopWindow() ? Visitor::UI()->GetTopWindowLayer() : nullptr;
    view->SetContainer(top ? top : _container);
    view->SetMotion(motion);
    const Event<Ref<View>> show(EventName::SHOW), close(EventName::CLOSE);
    // The view is kept and used again. Taking the listeners off first keeps them from being added
    // twice if an earlier SHOW or CLOSE never came.
    view->RemoveListener(show, {Weak(this), &WindowManager::OnShow});
    view->RemoveListener(close, {Weak(this), &WindowManager::OnClose});
    view->AddListener(show, {Weak(this), &WindowManager::OnShow});
    view->AddListener(close, {Weak(this), &WindowManager::OnClose});
    if (window->AutoHideOtherWindow() && HasShowWindow()) {
        // With a below b and b hidden by c, cacheIndex reads a by b and b by c: those parked
        // earlier keep their first hider.
        for (auto& shown : _showWindowList) {
            auto other = As<VokWindow>(shown->UI());
            cacheQueue.Add(other);
            cacheIndex[other] = window;
        }
        // A copy, from the top down. It holds the windows parked earlier as well, so these hear
        // OnHide once more.
        auto parked = cacheQueue;
        parked.Reverse();
        for (auto& other : parked) Hide(other, false);
    }
    // Listed before its template has arrived, so a second Open finds it busy. UpdateWindow passes
    // over it until it has an asset.
    _showWindowList.AddOnce(view);
    Diary::Note("window", std::filesystem::path(window->registeredAs).stem());
    if (window->IsPrefabComplete()) return Appear(view, window, param);
    New<EventProcess<>>(
        window, string(EventName::UI_LOAD_COMPLETE.text), Action<>{this, [=, this] { Appear(view, window, param); }}, true);
}

/// Opens what has waited, each when its window has closed.
Routine WindowManager::OpenWaiting() {
    isOpeningWaiting = true;
    while (!waiting.IsEmpty()) {
        co_await NextFrame();
        // A copy, because the loop removes entries and Open may add some.
        for (auto& next : List(waiting)) {
            auto view = GetOwnView(next.window);
            // A window that fades out has left the list while its view is still open; the next
            // param waits for that to end.
            if (IsBusy(next.window) || (view && view->IsOpen())) continue;
            const int place = waiting.FindIndex([&](auto& other) { return other.param == next.param; });
            if (place < 0) continue;    // forgotten meanwhile
            waiting.RemoveAt(place);
            // The window may have been destroyed on closing, and its successor takes the param. If
            // that one is busy, Open puts the param back in the queue under the successor.
            if (auto window = As<VokWindow>(Visitor::Logic->Successor(next.window)))
                Guard([&] { Open(window, next.motion, next.param); });
        }
    }
    isOpeningWaiting = false;
}

void WindowManager::ForgetWaiting() {
    // The list is emptied first: a param asked for from within OnForgotten goes into the new list,
    // not into the one being walked.
    for (auto& one : std::exchange(waiting, {})) Guard([&] { one.param->OnForgotten(); });
}

void WindowManager::OnShow(Ref<View> view) {
    view->RemoveListener(Event<Ref<View>>(EventName::SHOW), {this, &WindowManager::OnShow});
    UpdateWindow();
    NotifyChanged();
}
void WindowManager::OnClose(Ref<View> view) {
    view->RemoveListener(Event<Ref<View>>(EventName::CLOSE), {this, &WindowManager::OnClose});
    // Where the parked ones come back. A window closed while parked is not in the list, and its -1
    // becomes 0.
    int place = std::max(_showWindowList.IndexOf(view), 0);
    _showWindowList.Remove(view);
    auto window = As<VokWindow>(view->UI());
    if (window && cacheQueue.Remove(window)) {    // closed while another one hides it: it must not come back
        // What it had parked now waits for its own hider. If b hid a and c hid b, closing b puts a
        // under c, and closing c brings back a alone.
        auto hider = cacheIndex.Get(window);
        cacheIndex.Remove(window);
        for (auto& [parked, by] : cacheIndex)
            if (by == window) by = hider;
    }
    if (window && window->IsModal()) {
        for (auto& parked : List(cacheQueue)) {
            if (cacheIndex.Get(parked) != window) continue;
            cacheQueue.Remove(parked);
            cacheIndex.Remove(parked);
            // In [b, c], where b had parked a, closing b gives place 0 and so [a, c]. The AddOnce
            // in UnHide then finds it there and leaves it in place.
            _showWindowList.Insert(place++, GetOrCreateView(parked));    // behind what has come since
            UnHide(parked);
        }
        UpdateWindow();
    }
    DispatchEvent(Event<Ref<VokScreen>>(EventName::CLOSE), view->UI());
    NotifyChanged();
}

// Goes from the top down, takes the first modal window it meets and counts the windows of
// _container below it; that count is the backdrop's place. With a and b both modal, b is taken and
// a counts 1, which gives a, backdrop, b.
void WindowManager::UpdateWindow() {
    const auto before = std::exchange(_modalWindow, nullptr);
    int place = 0;
    for (int i = _showWindowList.Count() - 1; i >= 0; --i) {
        auto window = As<VokWindow>(_showWindowList[i]->UI());
        if (!window || !window->IsCreateComplete()) continue;
        if (_modalWindow) place += window->Asset()->Parent() == _container;    // others lie in a layer of their own
        else if (window->IsModal()) _modalWindow = window;
        window->Depth(0);    // from the top down: they end in the order in which they were shown
    }
    if (!_modalWindow) return HideDarkModal();
    // The time starts anew just when another window comes above the backdrop, not at each update.
    if (_modalWindow != before) _modalSince = Frame::unscaledTime;
    _darkModal->SetAsLastSibling();
    _darkModal->Depth(place);
    ShowDarkModal(_modalWindow->ModalAlpha(), _modalWindow->IsUseBlur() && _modalWindow->ModalAlpha() > 0);
}
void WindowManager::ShowDarkModal(float alpha, bool useBlur) {
    _darkModal->SetActive(true);
    Visitor::UI()->SetUseBlur(useBlur);
    _darkModal->SetAlpha(alpha, FadeTime, {});
}
void WindowManager::HideDarkModal() {
    _darkModal->SetActive(true);
    Visitor::UI()->SetUseBlur(false);
    // Switched off after the fade, or it would vanish at once. At alpha 0 already, SetAlpha calls
    // this right away.
    _darkModal->SetAlpha(0, FadeTime, {Weak(this), [this] { _darkModal->SetActive(false); }});
}
void WindowManager::OnClickModal() {
    constexpr float SecondClick = 0.4f;    // of a double click, on what has opened the window: it lies beside it
    // A window that came above the backdrop at 10.0 ignores clicks until 10.4, in unscaled time.
    if (Frame::unscaledTime < _modalSince + SecondClick) return;
    if (_modalWindow) _modalWindow->Internal_ClickModal();
    OnClickDarkModal();
}

void WindowManager::Hide(Ref<VokWindow> window, bool hideDarkModal) {
    window->SetActive(false);
    _showWindowList.RemoveWhere([&](auto& view) { return view->UI() == window; });
    if (hideDarkModal) HideDarkModal();
    window->Internal_Hide();
}
void WindowManager::UnHide(Ref<VokWindow> window) {
    window->SetActive(true);
    _showWindowList.AddOnce(GetOrCreateView(window));
    ShowDarkModal(window->ModalAlpha(), window->IsUseBlur() && window->modalAlpha > 0);
    window->Internal_UnHide();
}

void WindowManager::Close(Ref<VokWindow> window, bool useEffect) {
    if (IsOpened(window)) return window->Close(useEffect);
    auto view = GetOwnView(window);
    // The window has dropped its owner and can't close itself any more, so the view is told
    // directly to cut the fade short. A parked window still has its owner and is left alone.
    const bool isClosing = view && view->IsOpen() && !window->IsOpen();
    if (isClosing && !useEffect) view->Close(false);
}
void WindowManager::CloseTopWindow() {
    if (auto top = As<VokWindow>(TopWindow())) top->Close(false);
}
void WindowManager::CloseAll(bool useEffect) {
    for (auto& hidden : List(cacheQueue)) hidden->Close(false);    // first, or they would come back when the others close
    for (auto& view : List(_showWindowList))
        if (auto window = As<VokWindow>(view->UI())) Close(window, useEffect);
    Visitor::UI()->OnCloseAllWindow();
}

bool WindowManager::IsOpened(Ref<VokWindow> window) const {
    return _showWindowList.Any([&](auto& view) { return view->UI() == window; });
}
bool WindowManager::IsOpened(const std::type_info& type) const {
    // Compares class names, so a window of a derived class does not count as one of its base.
    return _showWindowList.Any([&](auto& view) { return view->UI() && ClassOf(view->UI()).name == Class::NameOf(type); });
}
string WindowManager::TopWindowName() const {
    auto top = TopWindow();
    return top ? ClassOf(top).name : string();
}
