#include "account/login/ALGUIControl.h"
#include "account/login/InputTextItem.h"
#include "graphics/Screen.h"
#include "ui/Controls.h"

namespace WendleGameService::UserLogin {

DESCRIBE(ALBaseObject, BaseObject);
DESCRIBE(ALPanel, ALBaseObject, (target));
DESCRIBE(ALScreen, ALPanel, donotCache, BackScreen, CloseScreen);
DESCRIBE(ALWindow, ALScreen, (child), modal, modalAlpha);
DESCRIBE(ALMessageBox, ALPanel, boxInfo, (messageInfo));
DESCRIBE(ALDarkModal, ALBaseObject, darkImage, OnClickDarkModal);

// ---- one screen

void ALPanel::Open(const Ref<Object>& arg) {
    if (isOpened) return;
    isOpened = true;
    isShowed = isClosed = false;
    Target()->SetActive(true);
    OnShowIng(arg);
    Tell(ALMoment::Showing);
    isShowed = true;
    OnShowed();
    Tell(ALMoment::Showed);
}
void ALPanel::Close() {
    if (!isOpened) return;
    OnClosing();
    Tell(ALMoment::Closing);
    SetClose();
}
void ALPanel::SetClose() {
    isOpened = isShowed = false;
    isClosed = true;
    Target()->SetActive(false);
    OnClosed();
    Tell(ALMoment::Closed);
}
void ALWindow::ClickDarkModal() { if (ALGUIControl::IsCurrentWindow(screenName)) OnClickModalHandle(); }

void ALDarkModal::Show(Ref<ALWindow> window) {
    bindWindow = window;
    entity->SetActive(true);
    entity->SetLast();
    entity->SiblingIndex(window->Depth());
    _currentDepth = entity->SiblingIndex();
    darkImage->color.a = window->modalAlpha;
}
void ALDarkModal::Close() {
    bindWindow = nullptr;
    entity->SetActive(false);
}
void ALDarkModal::OnClickDarkModal() { if (bindWindow) bindWindow->ClickDarkModal(); }

// ---- the canvas

void ALCanvas::CreateCanvas(bool isLandscape) {
    if (canvas) return;
    canvas = Instantiate(LoadTemplate("ALCanvas"));
    Adjust(isLandscape);
    canvas->SurviveLevels();
    windowLayer = canvas->Child("Window");
    topLayer = canvas->Child("Top");
}
void ALCanvas::Adjust(bool isLandscape) {
    const Vector2 size = Screen::Size();
    const bool isLong = std::max(size.x, size.y) / std::min(size.x, size.y) > 1.86f;
    auto scaler = canvas->GetComponent<CanvasScaler>();
    scaler->reference = size.x > size.y ? Vector2(1920, 1080) : Vector2(1080, 1920);
    scaler->match = isLong == isLandscape;               // 1: by height
}

// ---- all screens

namespace {
using Configs = Dictionary<string, string>;              // templates by the names of their windows
Configs& Known() {
    static Configs known;
    return known;
}
struct State {
    Action<> changed;
    string currentWindowName;
    Ref<Entity> _windowLayerParent;
    List<string> showWindowList;
    Dictionary<string, Ref<ALWindow>> cacheWindows;
    Dictionary<string, Ref<ALMessageBox>> cacheMessageBoxs;
    Configs cacheWindowCfgs = Known();
    Ref<ALDarkModal> darkModal;
};
State& state() {
    static PerGame<State> value;
    return value;
}

void AddConfig(Configs& configs, const ALGUIControl::ScreenCacheCfg& config) {
    if (!configs.Add(config.screenName, config.resourceName)) LogError("重复注册ScreenName：{0}", config.screenName);
}

void UpdateDarkModal() {
    for (int i = state().showWindowList.Count() - 1; i >= 0; --i) {
        auto window = ALGUIControl::GetWindow(state().showWindowList[i]);
        if (window && window->modal) return state().darkModal->Show(window);
    }
    state().darkModal->Close();
}
void OnWindowStateHandle(const Ref<ALScreen>& screen, bool isShown) {
    if (!ALGUIControl::IsWindow(screen)) return;
    if (isShown) state().showWindowList.AddOnce(screen->screenName);
    else state().showWindowList.Remove(screen->screenName);
    state().currentWindowName = state().showWindowList.IsEmpty() ? "" : state().showWindowList.Last();
    state().changed.CallGuarded();
    UpdateDarkModal();
}
void OnScreenShowing(Ref<ALScreen> screen) { OnWindowStateHandle(screen, true); }
void OnScreenClosing(Ref<ALScreen> screen) { OnWindowStateHandle(screen, false); }
void OnScreenClosed(Ref<ALScreen> screen) { if (screen->donotCache && ALGUIControl::IsWindow(screen)) ALGUIControl::CleanWindow(screen->screenName); }

/// A new copy of a template, hidden until it is shown, in the fonts of the settings.
template <class T> Ref<T> Make(const string& path, const string& name) {
    auto made = LoadTemplate(path);
    if (!made) {
        LogError("未找到预制:{0}", path);
        return nullptr;
    }
    auto copy = Instantiate(made, state()._windowLayerParent);
    if (copy->rect) copy->rect->Fill();
    for (auto& text : copy->FindComponents<SdfText>(true)) text->GetOrAdd<LoginText>();
    auto screen = copy->GetComponent<T>();
    if (!screen) LogError("{0}预制未添加VokWindow脚本!", name);
    return screen;
}
}  // namespace

ALGUIControl::OnLoad::OnLoad(const ScreenCacheCfg& config) { AddConfig(Known(), config); }
void ALGUIControl::RegisterWindow(const ScreenCacheCfg& config) { AddConfig(state().cacheWindowCfgs, config); }

bool ALGUIControl::CheckInit() { return bool(state()._windowLayerParent); }
void ALGUIControl::Internal_Init(Ref<Entity> windowLayerParent) {
    if (CheckInit()) return;
    state()._windowLayerParent = windowLayerParent;
    ALScreen::On_ShowingHandle() += &OnScreenShowing;
    ALScreen::On_ClosingHandle() += &OnScreenClosing;
    ALScreen::On_ClosedHandle() += &OnScreenClosed;
    state().darkModal = Instantiate(LoadTemplate("ALDarkModal"), windowLayerParent)->GetComponent<ALDarkModal>();
    UpdateDarkModal();
}

Ref<ALWindow> ALGUIControl::GetWindow(const string& name) {
    if (!CheckInit()) return nullptr;
    if (auto known = state().cacheWindows.Get(name)) return known;
    auto window = Make<ALWindow>("Windows/" + state().cacheWindowCfgs.Get(name, name), name);
    if (!window) return nullptr;
    window->screenName = name;
    return state().cacheWindows[name] = window;
}
Ref<ALMessageBox> ALGUIControl::GetMessageBox(const string& name) {
    if (!CheckInit()) return nullptr;
    if (auto known = state().cacheMessageBoxs.Get(name)) return known;
    auto box = Make<ALMessageBox>("MessageBox/" + name, name);
    if (!box) return nullptr;
    box->boxName = name;
    return state().cacheMessageBoxs[name] = box;
}

void ALGUIControl::OpenWindow(const string& name, bool closeCurrent, Ref<Object> arg) {
    if (!CheckInit()) return;
    if (closeCurrent) CloseCurrentWindow();
    ChangeWindow(name, true, arg);
}
void ALGUIControl::ChangeWindow(const string& name, bool show, Ref<Object> arg) {
    auto window = name.empty() ? nullptr : GetWindow(name);
    if (!window) return;
    if (!show) return window->SetScreenClose();
    window->SetTopDepth();
    window->SetScreenShow(arg);
}
void ALGUIControl::ChangeMessageBox(const string& name, bool show, Ref<Object> arg) {
    auto box = name.empty() ? nullptr : GetMessageBox(name);
    if (!box) return;
    if (!show) return box->SetMessageBoxClose();
    box->entity->SetLast();
    box->SetMessageBoxShow(arg);
}
void ALGUIControl::OpenOrCloseWindow(const string& name) { IsWindowShow(name) ? CloseWindow(name) : OpenWindow(name); }
void ALGUIControl::CloseAllWindows() { for (auto& name : List(CurrentWindowList())) CloseWindow(name); }

string ALGUIControl::CurrentWindowName() { return state().currentWindowName; }
const List<string>& ALGUIControl::CurrentWindowList() { return state().showWindowList; }
Action<>& ALGUIControl::On_WindowChangeHandle() { return state().changed; }

template <class T> static void Clean(Dictionary<string, Ref<T>>& cache, const string& name) {
    if (auto screen = cache.Get(name)) screen->entity->Destroy();
    cache.Remove(name);
}
template <class T> static void CleanClosed(Dictionary<string, Ref<T>>& cache) {
    for (auto& name : cache.Keys()) if (cache[name] && cache[name]->IsClosed()) Clean(cache, name);
}
void ALGUIControl::CleanWindow(const string& name) { Clean(state().cacheWindows, name); }
void ALGUIControl::CleanMessageBox(const string& name) { Clean(state().cacheMessageBoxs, name); }
void ALGUIControl::CleanWindowCache() { CleanClosed(state().cacheWindows); }
void ALGUIControl::CleanMessageBoxCache() { CleanClosed(state().cacheMessageBoxs); }

}  // namespace WendleGameService::UserLogin
