/*
 * Defines loaders for object templates and levels, and the engines that create them. An engine
 * makes a loader, starts it and returns it already running; the caller then listens for its end or
 * asks whether it is complete. The plain engine uses the built-in loading, while the custom one
 * passes its two functions on to the loaders it makes, which await them.
 */
#pragma once
#include "flow/NodeAction.h"
#include "resources/Level.h"

namespace Vokworks {

struct ILoader {
    virtual ~ILoader() = default;
    virtual bool IsComplete() const = 0;
};
struct ISceneObjectLoader : ILoader {
    virtual Ref<Entity> Asset() const = 0;    // the template; none until complete, and when there is none
};

struct BaseLoader : NodeAction {};
struct SceneObjectLoader : BaseLoader, ISceneObjectLoader {
    // Joins two inherited functions of this name: the interface's pure one is answered by
    // NodeAction's. The qualified call keeps it from calling itself.
    bool IsComplete() const override { return BaseLoader::IsComplete(); }
};

/// An object template, read beside the game.
struct UILoader : SceneObjectLoader {
    explicit UILoader(string path) : _path(std::move(path)) {}
    Ref<Entity> Asset() const override { return _resourceRequest; }
    void OnStartImplement() override;
    void OnDisposeHandle() override;
private:
    Routine Load();
    string _path;
    RunningRoutine _cacheCor;
    Ref<Entity> _resourceRequest;
};

/// A level.
struct SceneLoader : BaseLoader {
    SceneLoader(string sceneName, LevelMode loadMode) : _sceneName(std::move(sceneName)), _loadMode(loadMode) {}
    void OnStartImplement() override;
    void OnDisposeHandle() override;
protected:
    // Protected because CustomSceneLoader passes the name to its own function before the level is
    // loaded.
    string _sceneName;
private:
    Routine Load();
    LevelMode _loadMode;
    RunningRoutine _cacheCor;
};

/// An object template by somebody else's means. Complete within LoadUI when those are.
struct CustomUILoader : SceneObjectLoader {
    CustomUILoader(string path, Func<Task<Ref<Entity>>, string> startHandle)
        : _startHandle(std::move(startHandle)), _path(std::move(path)) {}
    Ref<Entity> Asset() const override { return _asset; }
    const string& Path() const { return _path; }
    void OnStartImplement() override { Load(); }
private:
    Task<> Load();
    Func<Task<Ref<Entity>>, string> _startHandle;
    string _path;
    Ref<Entity> _asset;
};

/// A level that something has to precede.
struct CustomSceneLoader : SceneLoader {
    CustomSceneLoader(string sceneName, Func<Task<>, string> startHandle, LevelMode loadMode)
        : SceneLoader(std::move(sceneName), loadMode), _startHandle(std::move(startHandle)) {}
    // Replaces the start of the base class, which Prepare calls itself once the supplied function
    // has ended.
    void OnStartImplement() override { Prepare(); }
private:
    Task<> Prepare();
    Func<Task<>, string> _startHandle;
};

/// Makes and starts the loaders of templates and levels.
struct BaseLoaderEngine : Object {
    virtual Ref<ISceneObjectLoader> LoadUI(const string& path) = 0;
    // The default mode belongs to this declaration; the overrides have none. A call through a
    // concrete engine type must therefore name the mode.
    virtual Ref<SceneLoader> LoadScene(const string& sceneName, LevelMode loadMode = LevelMode::Single) = 0;
protected:
    // Listeners can be added only after the start. The built-in loaders wait at least one frame
    // before they finish, which leaves time for that; a CustomUILoader may already be complete
    // here, so check IsComplete before waiting for an event.
    template <class T> static Ref<T> Started(Ref<T> loader) {
        loader->Start();
        return loader;
    }
};
struct LoaderEngine : BaseLoaderEngine {
    Ref<ISceneObjectLoader> LoadUI(const string& path) override { return Started(New<UILoader>(path)); }
    Ref<SceneLoader> LoadScene(const string& sceneName, LevelMode loadMode) override {
        return Started(New<SceneLoader>(sceneName, loadMode));
    }
};
struct CustomLoaderEngine : BaseLoaderEngine {
    CustomLoaderEngine(Func<Task<Ref<Entity>>, string> ui, Func<Task<>, string> scene)
        : _uiStartHandle(std::move(ui)), _sceneStartHandle(std::move(scene)) {}
    Ref<ISceneObjectLoader> LoadUI(const string& path) override { return Started(New<CustomUILoader>(path, _uiStartHandle)); }
    Ref<SceneLoader> LoadScene(const string& sceneName, LevelMode loadMode) override {
        // The explicit type converts the new loader to its base, so that the result matches the
        // return type.
        return Started<SceneLoader>(New<CustomSceneLoader>(sceneName, _sceneStartHandle, loadMode));
    }
private:
    Func<Task<Ref<Entity>>, string> _uiStartHandle;
    Func<Task<>, string> _sceneStartHandle;
};

}    // namespace Vokworks
