/*
 * Shows and hides windows by name and keeps one dark backdrop below the upper-most modal one.
 * OpenWindow finds or makes the window, puts it on top and opens it; the panel runs its hooks and
 * tells the kit of each moment. From these moments the kit keeps its list of shown windows,
 * derives the current name from the last entry, calls its listeners and moves the backdrop.
 * Internal_Init has to come first, since without the layer no window is made.
 */
#include "account/screens/ScreenKit.h"
#include "ui/Controls.h"

DESCRIBE(KitPanel, BaseObject, (target));
DESCRIBE(KitWindow, KitPanel, (child), modal, modalAlpha, donotCache, BackScreen, CloseScreen);
DESCRIBE(KitBackdrop, BaseObject, darkImage, OnClickDarkModal);

// ---- one screen

void KitPanel::Open(const Ref<Object>& arg) {
    // A panel that is open already ignores the call, and with it the new argument.
    if (isOpened) return;
    isOpened = true;
    isShowed = isClosed = false;
    // The object is active before the hook runs, so OnShowIng can work with it.
    Target()->SetActive(true);
    OnShowIng(arg);
    Tell(ScreenMoment::Showing);
    isShowed = true;
    OnShowed();
    Tell(ScreenMoment::Showed);
}
void KitPanel::Close() {
    if (!isOpened) return;
    OnClosing();
    Tell(ScreenMoment::Closing);
    SetClose();
}
void KitPanel::SetClose() {
    // The flags change before OnClosed, so the hook already finds the panel closed.
    isOpened = isShowed = false;
    isClosed = true;
    Target()->SetActive(false);
    OnClosed();
    Tell(ScreenMoment::Closed);
}

void KitWindow::Tell(ScreenMoment moment) {
    // A window without a living kit still opens and closes, but nobody keeps a list of it.
    if (auto all = kit.Lock()) all->OnWindowStateHandle(*this, moment);
}
void KitWindow::ClickDarkModal() {
    auto all = kit.Lock();
    // A click on the backdrop counts only for the current window, not for a modal one lying under
    // another window.
    if (all && all->currentWindowName == screenName) OnClickModalHandle();
}

void KitBackdrop::Show(Ref<KitWindow> window) {
    bindWindow = window;
    entity->SetActive(true);
    // Moving to the end first keeps the arithmetic right. With backdrop 0, login 1 and message 2
    // this gives login 0, message 1, backdrop 2; taking the message's index 1 then puts the
    // backdrop between the two. Without this step it would take index 2 and cover the message.
    entity->SetLast();
    entity->SiblingIndex(window->Depth());
    _currentDepth = entity->SiblingIndex();
    darkImage->color.a = window->modalAlpha;
}
void KitBackdrop::Close() {
    bindWindow = nullptr;
    entity->SetActive(false);
}
void KitBackdrop::OnClickDarkModal() {
    if (bindWindow) bindWindow->ClickDarkModal();
}

// ---- all of them

void ScreenKit::AddConfig(Configs& configs, const string& screenName, const string& resourceName) {
    if (!configs.Add(screenName, resourceName)) LogError("重复注册ScreenName：{0}", screenName);
}
void ScreenKit::Internal_Init(Ref<Entity> windowLayerParent, const string& backdrop) {
    if (_windowLayerParent) return;
    _windowLayerParent = windowLayerParent;
    darkModal = Instantiate(LoadTemplate(backdrop), windowLayerParent)->GetComponent<KitBackdrop>();
    // No window is shown yet, so this hides the new backdrop.
    UpdateDarkModal();
}
bool ScreenKit::CheckInit() const {
    if (!_windowLayerParent && !notReady.empty()) LogWarning("{0}", notReady);
    return bool(_windowLayerParent);
}

Ref<Entity> ScreenKit::LoadInstancePrefab(const string& path) {
    auto made = LoadTemplate(path);
    if (!made) {
        LogError("未找到预制:{0}", path);
        return nullptr;
    }
    auto copy = Instantiate(made, _windowLayerParent);
    if (copy->rect) copy->rect->Fill();
    if (dress) dress(copy);
    return copy;
}
Ref<KitWindow> ScreenKit::GetWindow(const string& name) {
    if (!CheckInit()) return nullptr;
    if (auto known = cacheWindows.Get(name)) return known;
    // A registered name leads to its template, as "UserLogin" to "Windows/UserLoginWindow". One
    // that isn't registered is used as the template's name itself.
    auto made = LoadInstancePrefab("Windows/" + cacheWindowCfgs.Get(name, name));
    if (!made) return nullptr;
    auto window = made->GetComponent<KitWindow>();
    if (!window) {
        LogError("{0}预制未添加VokWindow脚本!", name);
        return nullptr;
    }
    window->screenName = name;
    // Weak, because the kit holds its windows in the cache and a strong reference back would keep
    // both alive.
    window->kit = Weak<ScreenKit>(this);
    return cacheWindows[name] = window;
}

void ScreenKit::OpenWindow(const string& name, bool closeCurrent, Ref<Object> arg) {
    if (!CheckInit()) return;
    // Closing comes first, so a current window opened again by its own name really closes and
    // takes the new argument. With no current window the name is empty and nothing happens.
    if (closeCurrent) ChangeWindow(currentWindowName, false);
    ChangeWindow(name, true, arg);
}
void ScreenKit::ChangeWindow(const string& name, bool show, Ref<Object> arg) {
    auto window = name.empty() ? nullptr : GetWindow(name);
    if (!window) return;
    if (!show) return window->SetScreenClose();
    // The depth must be right before the window shows, for showing it places the backdrop by that
    // depth.
    window->SetTopDepth();
    window->SetScreenShow(arg);
}
void ScreenKit::CloseAllWindows() {
    // Goes through a copy, since each window that closes takes its name out of the list.
    for (auto& name : List(showWindowList)) ChangeWindow(name, false);
}

bool ScreenKit::Back() {
    const auto window = showWindowList.IsEmpty() ? nullptr : GetWindow(currentWindowName);
    if (window) window->BackScreen();
    return bool(window);
}

void ScreenKit::OnWindowStateHandle(KitWindow& window, ScreenMoment moment) {
    if (moment == ScreenMoment::Showed) return;
    if (moment == ScreenMoment::Closed) {
        // The name left the list at Closing, so what remains is to destroy the window and drop it
        // from the cache. The next opening makes a new one.
        if (window.donotCache) CleanWindow(window.screenName);
        return;
    }
    // The name goes at Closing, so by the time OnClosed runs the window below is already the
    // current one.
    if (moment == ScreenMoment::Showing) showWindowList.AddOnce(window.screenName);
    else showWindowList.Remove(window.screenName);
    currentWindowName = showWindowList.IsEmpty() ? "" : showWindowList.Last();
    changed.CallGuarded();
    UpdateDarkModal();
}
void ScreenKit::UpdateDarkModal() {
    // Searches from the top down, so with a modal window below one that isn't modal the backdrop
    // lies under the lower one.
    for (int i = showWindowList.Count() - 1; i >= 0; --i) {
        auto window = GetWindow(showWindowList[i]);
        if (window && window->modal) return darkModal->Show(window);
    }
    darkModal->Close();
}

void ScreenKit::CleanWindow(const string& name) {
    if (auto window = cacheWindows.Get(name)) window->entity->Destroy();
    cacheWindows.Remove(name);
}
void ScreenKit::CleanWindowCache() {
    for (auto& name : cacheWindows.Keys())
        if (cacheWindows[name] && cacheWindows[name]->IsClosed()) CleanWindow(name);
}
