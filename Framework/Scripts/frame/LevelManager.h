#pragma once
#include "events/EventCenter.h"

/// Goes from level to level, and back to the menu.
struct BaseLevelManager : EventDispatcher {
    virtual void OnLoadHandle(const string& sceneName, const Value& levelParam) = 0;
    virtual void OnBackToMenu() = 0;

    void LoadScene(const string& sceneName, const Value& levelParam = {});
    void RestartScene(const Value& levelParam = {});
    void BackToMenu() { OnBackToMenu(); }
    string CurrentLevel() const { return Replace(_sceneName, "Level", ""); }
protected:
    string _sceneName;    // the one last asked for
};

/// The views between which the framework's own levels go. Who has some supplies them; without them nothing is shown.
struct LevelViews : Object {
    static void Show(Ref<VokView> LevelViews::* view);
    Ref<VokView> menu, loading, game;
};

/// Darkens the screen while a level loads.
struct ExampleLevelManager : BaseLevelManager {
    void OnLoadHandle(const string& sceneName, const Value& levelParam) override;
    void OnBackToMenu() override;
private:
    void BeginLoad(string sceneName);
    void OnLoadComplete();
    void OnLoadFail(const string& reason);
    Ref<SceneLoader> _loader;
};

/// Stands in levels; hides what only helps to draw them.
struct LevelObject : Component {
    static Ref<LevelObject> Instance();    // the last one that came; none when it has gone
    static const string& WaitingSceneName();
    static void CleanWaitingSceneName();
    void Awake() override;
    Ref<Entity> fakeObj;
};
