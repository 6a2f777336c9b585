#pragma once
#include "modules/BaseModule.h"
#include "resources/Resources.h"

struct AssetPackage;

ENUM(VokAssetInitMode, EditorSimulateMode, OfflinePlayMode, HostPlayMode, WebPlayMode);

/// VokAssetConfig.asset: whether assets also come over the network, and from where.
struct VokAssetConfig : SettingsAsset {
    bool useAsset = false;
    VokAssetInitMode InitMode = VokAssetInitMode::HostPlayMode;
    string platform, CDNServerURL, ProjectName;
    string ResourcesURL;    // before all paths in the package
};

/// Assets by name: those of a package from the network first, then the built-in ones.
struct VokAssetModule : BaseModule {
    /// Brings the package up to date; then, or at once without packages, the game goes on.
    void Initialize(Action<> completed);
    Ref<VokAssetConfig> Config();
    bool IsInitAsset() const { return isInitAsset; }

    /// The callback gets the asset, or nothing. With waitInit it waits for the package.
    template <class T> void Load(
        const string& resName, Action<Ref<T>> callback, bool waitInit = true, bool fromResourceURL = false) {
        Load(resName, [](const string& path) -> Ref<Object> { return ::Load<T>(path); },
            {nullptr, [callback](Ref<Object> asset) { callback(As<T>(asset)); }}, waitInit, fromResourceURL);
    }
    /// Copies a template; the component can be prepared before its object is switched on.
    template <class T> void InstantiateAssetAsync(
        const string& path, Action<Ref<T>> callback, Action<Ref<T>> onBeforeActivate = {}) {
        Load<Entity>(path,
            {this,
                [this, path, callback, onBeforeActivate](Ref<Entity> prefab) {
            Copy(path, prefab, &Class::Of<T>(), [](const Ref<Entity>& copy) { return Ref<Object>(copy->GetComponent<T>()); },
                {nullptr, [callback](Ref<Object> made) { callback(As<T>(made)); }},
                {nullptr, [onBeforeActivate](Ref<Object> made) { onBeforeActivate(As<T>(made)); }});
        }},
            false, true);
    }

    static string GetPlatform();
    static string FormatSize(long long bytes);
    static void DisplayProgressBar(
        float startProgress, float endProgress, const string& title, const string& info, float progress);
    static void ClearProgressBar();

    static constexpr const char* packageName = "V1";
    string packageVersion;
protected:
    virtual Ref<AssetPackage> MakePackage();
private:
    using Loader = Ref<Object> (*)(const string& path);
    struct Held {
        Loader load;
        Action<Ref<Object>> callback;
    };
    void Load(const string& resName, Loader load, Action<Ref<Object>> callback, bool waitInit, bool fromResourceURL);
    void LoadFromPackage(const string& resName, Loader load, const Action<Ref<Object>>& callback, bool fromResourceURL);
    string LocationOf(const string& resName, bool fromResourceURL);
    Task<> Copy(string path, Ref<Entity> prefab, const Class* type, Ref<Object> (*find)(const Ref<Entity>&),
        Action<Ref<Object>> callback, Action<Ref<Object>> onBeforeActivate);
    Task<> Start();
    Task<> Update();
    Task<bool> AskForDownload(int count, long long bytes);
    void ReloadTables();
    string HostRoot();

    Ref<VokAssetConfig> _config;
    Ref<AssetPackage> package;    // none while it is not in use
    Action<> initCallback;
    bool isInitAsset = false;
    Dictionary<string, List<Held>> loadCache;
};
