#pragma once
#include "core/Core.h"

/// What was read from a file below Assets/. All who ask for the same path share it.
struct Resource : Object {
    string path;    // below Assets/, without ending
    string Name() const { return path.substr(path.rfind('/') + 1); }
};

/// An asset of settings: its fields come from DESCRIBE, its values from NAME.asset. It is read on first use and kept.
struct SettingsAsset : Resource {
    virtual void Awake() {}    // once its fields are filled; then OnEnable
    virtual void OnEnable() {}
    virtual void OnDisable() {}    // when it is let go; then OnDestroy
    virtual void OnDestroy() {}
};

/// The folders in which paths are looked for: Assets/, and before it those that a test or a program of its own adds.
struct AssetFolders {
    static void Add(const std::filesystem::path& folder);    // for this game only
    static List<std::filesystem::path> All();
    static int Version();    // another one for each other list of folders
    /// Throws one sentence with the way out when Assets/ is missing. Every program that shows the game calls it first.
    static void Check();
};

/// The file of a path such as "Config/Item/Item"; none when there is none. Upper and lower case count on every machine.
/// A worker brings the folders with it, as they were when its work began.
optional<string> FindFile(string_view path, string_view ending, const List<std::filesystem::path>& folders = AssetFolders::All());
/// A table or another text: .csv, .json or .txt, if no ending is given.
optional<string> LoadText(string_view path, string_view ending = {});
/// The names without ending of all files in a folder and below it, in a fixed order: "Config/Item" gives "Config/Item/Item", ..
List<string> FilesBelow(string_view folder, string_view ending);

namespace Core {

using ResourceLoader = std::function<Ref<Object>(const string& path, const string& file)>;
struct KindOfResource {
    KindOfResource(const std::type_info& type, std::initializer_list<const char*> endings, ResourceLoader load);
    const std::type_info& type;
    const std::vector<string> endings;
    const ResourceLoader load;
    KindOfResource* next;
};
Ref<Object> LoadResource(const std::type_info& type, string_view path);
List<string> ResourcesBelow(const std::type_info& type, string_view folder);
bool HasResource(const std::type_info& type, string_view path);    // without reading it
bool IsLoaded(const std::type_info& type, string_view path);       // LoadResource needs no file: it was read, or is no good
void AddLoaded(const std::type_info& type, string_view path, const Ref<Object>& asset);    // none: there is no such file
bool IsResource(const std::type_info& type);    // assets, not parts of a scene or records

/// A load under way: it reads the file beside the game and makes the asset in a later frame.
struct ResourceRequest : Object {
    bool isDone = false;
    float progress = 0;
    Ref<Object> asset;
};
Ref<ResourceRequest> RequestResource(std::function<Ref<Object>()> load, const std::vector<string>& files);
std::vector<string> FilesOf(const std::type_info& type, string_view path);

}    // namespace Core

/// How a class of resources is read: static const ResourceKind<Sprite> sprites({".png", ".svg"}, &LoadSprite);
/// LoadSprite(path, file) gets "skin/panel" and the file to read; it throws or gives none when the file is broken.
template <class T> struct ResourceKind : Core::KindOfResource {
    ResourceKind(std::initializer_list<const char*> endings, Ref<T> (*load)(const string& path, const string& file))
        : KindOfResource(
              typeid(T), endings, [load](const string& path, const string& file) -> Ref<Object> { return load(path, file); }) {}
};

/// An object template: the tree of Assets/PATH.xml, to be copied by Instantiate. Its fields can be read and changed
/// without a copy.
Ref<Entity> LoadTemplate(string_view path);

/// The asset at a path without ending; none when there is none or one of another kind, which is no fault.
/// A component's class gives that component of the template.
template <class T> Ref<T> Load(string_view path) {
    if constexpr (__is_same(T, Entity)) return LoadTemplate(path);
    else if constexpr (Core::Is<T, Component>) {
        auto made = LoadTemplate(path);
        return made ? made->template GetComponent<T>() : nullptr;
    } else return As<T>(Core::LoadResource(typeid(T), path));
}

/// Settings that the game has once: read on first use and kept. While there are none, `complaint` is logged.
template <class T> Ref<T> SettingsOf(string_view path, const char* complaint = nullptr) {
    static PerGame<Ref<T>> settings;
    if (!settings) settings = Load<T>(path);
    if (!settings && complaint) LogError(complaint);
    return settings;
}

/// All of a class in a folder and below it, in the order of their names.
template <class T> List<Ref<T>> LoadFolder(string_view folder) {
    List<Ref<T>> found;
    constexpr bool isTemplate = __is_same(T, Entity) || Core::Is<T, Component>;
    for (auto& path : Core::ResourcesBelow(isTemplate ? typeid(Entity) : typeid(T), folder))
        if (auto asset = Load<T>(path)) found.Add(asset);
    return found;
}

/// What LoadAsync gives: ask it each frame, or co_await it in a routine or task.
template <class T> struct Loading {
    bool IsDone() const { return !request.pointer || request->isDone; }
    float Progress() const { return request.pointer ? request->progress : 1; }
    Ref<T> Asset() const {
        return request.pointer ? As<T>(request->asset) : nullptr;
    }    // none until done, and when there is none

    struct Awaiter {
        bool await_ready() const { return loading.IsDone(); }
        template <class P> void await_suspend(std::coroutine_handle<P> handle) {
            handle.promise().strand->Wait(
                handle, Core::WaitKind::Condition, 0, [request = loading.request] { return request->isDone; });
        }
        Ref<T> await_resume() const { return loading.Asset(); }
        Loading loading;
    };
    Awaiter operator co_await() const { return {*this}; }
    Ref<Core::ResourceRequest> request;
};
template <class T> Loading<T> LoadAsync(string_view path) {
    constexpr bool isTemplate = __is_same(T, Entity) || Core::Is<T, Component>;
    return {Core::RequestResource([path = string(path)]() -> Ref<Object> { return Load<T>(path); },
        Core::FilesOf(isTemplate ? typeid(Entity) : typeid(T), path))};
}

/// Lets go of all that no reference reaches any more.
void UnloadUnused();
/// Lets go of one asset now; whoever still refers to it keeps it, the next Load reads it again.
void Unload(const Ref<Object>& asset);
