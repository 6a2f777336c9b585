/*
 * Takes a level change through the fade, the loading view and the scene load, and ends in the game
 * view or back at the menu. LoadScene notes the name and calls OnLoadHandle, which lets the screen
 * darken before BeginLoad starts the loader. The loader's COMPLETE or FAIL event then decides how
 * it ends.
 */
#include "frame/LevelManager.h"
#include "frame/CameraFade.h"
#include "frame/Supply.h"
#include "frame/Visitor.h"
#include "load/Loaders.h"
#include "ui/ViewManager.h"

DESCRIBE(LevelObject, Component, (fakeObj));

void BaseLevelManager::LoadScene(const string& sceneName, const Value& levelParam) {
    _sceneName = sceneName;
    OnLoadHandle(sceneName, levelParam);
}
void BaseLevelManager::RestartScene(const Value& levelParam) {
    if (!_sceneName.empty()) OnLoadHandle(_sceneName, levelParam);
}

void LevelViews::Show(Ref<VokView> LevelViews::* view) {
    // The argument is a pointer to a member, so one function serves all three views: ->* picks
    // that field from the supplied object.
    if (auto views = Supply<LevelViews>::Make()) Visitor::View->ChangeView(views.pointer->*view);
}

void ExampleLevelManager::OnLoadHandle(const string& sceneName, const Value&) {
    // The name is captured by value, because the reference may no longer be valid when the fade
    // ends and the callback runs.
    Visitor::CameraFade->LightToDark(0.1f, {this, [this, sceneName] { BeginLoad(sceneName); }});
}
void ExampleLevelManager::BeginLoad(string sceneName) {
    // An earlier load loses its listeners as well as being stopped, so a late event from it cannot
    // change the view during the new load.
    if (_loader) {
        _loader->Stop();
        _loader->RemoveAllEvent();
    }
    LevelViews::Show(&LevelViews::loading);
    _loader = Visitor::Loader->LoadScene(sceneName);
    _loader->AddListener(EventName::COMPLETE, {Weak(this), &ExampleLevelManager::OnLoadComplete});
    _loader->AddListener(Event<string>(EventName::FAIL), {Weak(this), &ExampleLevelManager::OnLoadFail});
}
void ExampleLevelManager::OnLoadComplete() {
    Visitor::CameraFade->DarkToLight(0.5f);
    LevelViews::Show(&LevelViews::game);
}
void ExampleLevelManager::OnLoadFail(const string& reason) {
    LogError("关卡加载错误：{0}", reason);
    OnBackToMenu();    // else the player would sit in the dark
}
void ExampleLevelManager::OnBackToMenu() {
    Visitor::CameraFade->DarkToLight(0.5f);
    // This goes straight to the loader and not through the manager's own LoadScene, so _sceneName
    // keeps the last level and RestartScene can still load it from the menu.
    Visitor::Loader->LoadScene("Empty");
    LevelViews::Show(&LevelViews::menu);
}

static PerGame<string> waitingSceneName;
const string& LevelObject::WaitingSceneName() { return waitingSceneName; }
void LevelObject::CleanWaitingSceneName() { waitingSceneName = string(); }
static PerGame<Weak<LevelObject>> current;
Ref<LevelObject> LevelObject::Instance() { return current.Get().Lock(); }
void LevelObject::Awake() {
    current = Weak<LevelObject>(this);
    if (fakeObj) fakeObj->SetActive(false);
}
