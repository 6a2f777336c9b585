#pragma once
#include "frame/LevelManager.h"
#include "load/Loaders.h"

/// Loads the interface through the packages of assets.
struct LoaderEngine_Tumbro : BaseLoaderEngine {
    Ref<ISceneObjectLoader> LoadUI(const string& path) override;
    Ref<SceneLoader> LoadScene(const string& sceneName, LevelMode loadMode) override {
        return Started(New<SceneLoader>(sceneName, loadMode));
    }
};
struct UILoader_Tumbro : SceneObjectLoader {
    explicit UILoader_Tumbro(string path) : _path(std::move(path)) {}
    Ref<Entity> Asset() const override { return obj; }
    void OnStartImplement() override;
    void OnDisposeHandle() override;
private:
    Routine Load();
    void OnLoaded(Ref<Entity> loaded);
    string _path;
    RunningRoutine _cacheCor;
    Ref<Entity> obj;
};

/// Between the menu and the town.
struct TumbroLevelManager : BaseLevelManager {
    static constexpr const char* Town = "LevelScene_GridSystem";
    void OnLoadHandle(const string& sceneName, const Value& levelParam) override;
    void OnBackToMenu() override;
    void LeaveLevel();    // also one that is still on its way
    void StartLoading() {}
    void BeginLoad(const string& sceneName);
    void DisposeLoader();
    void OnLoadComplete();
    void OnLoadFail(const string& reason);
private:
    void Prepare();
    Ref<SceneLoader> _loader;
    List<Ref<Entity>> prepared;    // templates that stay
    int journey = 0;               // only the last one asked for begins
};
