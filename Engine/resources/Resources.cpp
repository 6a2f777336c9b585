/*
 * Finds files in the asset folders and keeps what was loaded from them for the current game.
 * FindFile asks the folders in order, through listings that Disk remembers and diskLock guards.
 * Core::LoadResource looks among the loaded assets first; then a class with a KindOfResource tries
 * its endings with its own loader, and another class goes to LoadSettings, where the .asset file
 * names the class. A request reads the files in the background before it loads. UnloadUnused lets
 * go of assets that just the cache holds, settings excepted.
 */
#include "resources/Resources.h"
#include "resources/Template.h"

namespace fs = std::filesystem;

// ---- folders and files

/// Assets/ stands beside the program or some folders above it, or where the game was started.
static optional<fs::path> FindAssets() {
    std::error_code ignored;
    // At most five folders are tried from each start, itself and four above. The count ends the
    // climb, since the parent of / is / again.
    for (fs::path start : {fs::read_symlink("/proc/self/exe", ignored).parent_path(), fs::current_path(ignored)})
        for (int up = 0; up < 5 && !start.empty(); ++up, start = start.parent_path())
            if (fs::is_directory(start / "Assets", ignored)) return start / "Assets";
    return std::nullopt;
}
static const optional<fs::path>& GameFolder() {
    // Sought once for the whole process, so a later change of the working folder has no effect.
    static const optional<fs::path> folder = FindAssets();
    return folder;
}

static PerGame<List<fs::path>> addedFolders;
static PerGame<int> folderVersion;

// Numbers lists of folders, not changes: the same list gets its old number back. They begin at 1,
// because 0 marks a version not yet worked out.
static int VersionOf(const List<fs::path>& folders) {
    static std::map<std::vector<fs::path>, int> known;
    return known.try_emplace({folders.begin(), folders.end()}, int(known.size()) + 1).first->second;
}

void AssetFolders::Add(const fs::path& folder) {
    // In front, so the folder added last is searched first and the game's own comes at the end.
    addedFolders.Get().Insert(0, fs::absolute(folder));
    folderVersion = 0;
}
List<fs::path> AssetFolders::All() {
    auto folders = addedFolders.Get();
    if (GameFolder()) folders.Add(*GameFolder());
    return folders;
}
int AssetFolders::Version() {
    if (*folderVersion == 0) folderVersion = VersionOf(All());
    return *folderVersion;
}
void AssetFolders::Check() {
    if (!GameFolder())
        throw Error("The folder Assets/ with all pictures, tables and windows is missing. Start the game with ./play in its own "
                    "folder, or copy Assets/ there.");
}

namespace {

/// What a folder holds. Asking the list tells upper and lower case apart on every machine, and costs less than asking the disk.
struct Listing {
    std::set<string, std::less<>> files, folders;
    fs::file_time_type time;
    bool exists = false;
};

// Has no lock of its own; FindFile and FilesBelow hold diskLock while they use it.
struct Disk {
    static Disk& Get() {
        static Disk disk;
        return disk;
    }

    const Listing& List(const fs::path& root, const string& folder) {
        auto& listing = listings[root.string() + '/' + folder];
        const fs::path place = folder.empty() ? root : root / folder;
        std::error_code problem;
        // The time of a folder changes when an entry comes, goes or is renamed, so an unchanged
        // time saves reading it again.
        const auto time = fs::last_write_time(place, problem);
        if (problem) return listing = {};
        if (listing.exists && listing.time == time) return listing;
        listing = {};
        // The system may find a folder under another spelling, so its parent's list decides. That
        // goes up to the root and adds to `listings`; `listing` stays valid, because an
        // unordered_map doesn't move its elements.
        listing.exists = folder.empty() || HasFolder(root, folder);
        listing.time = time;
        if (listing.exists)
            for (auto& entry : fs::directory_iterator(place, problem)) {
                if (entry.is_directory(problem)) listing.folders.insert(entry.path().filename().string());
                else listing.files.insert(entry.path().filename().string());
            }
        return listing;
    }
    bool HasFolder(const fs::path& root, const string& folder) {
        const size_t slash = folder.rfind('/');
        return List(root, slash == string::npos ? "" : folder.substr(0, slash))
            .folders.contains(folder.substr(slash == string::npos ? 0 : slash + 1));
    }
    bool HasFile(const fs::path& root, const string& folder, string_view name) {
        auto known = listings.find(root.string() + '/' + folder);
        // A hit needs no disk, so a file deleted since still counts until its folder is listed
        // again. A miss asks List, which notices new files.
        if (known != listings.end() && known->second.files.contains(name)) return true;
        return List(root, folder).files.contains(name);
    }

    std::unordered_map<string, Listing> listings;
};

}    // namespace

static std::mutex diskLock;    // workers look for files too

optional<string> FindFile(string_view path, string_view ending, const List<fs::path>& folders) {
    if (path.empty() || path.ends_with('/')) return std::nullopt;
    std::lock_guard lock(diskLock);
    const size_t slash = path.rfind('/');
    const string folder(slash == string_view::npos ? "" : path.substr(0, slash));
    const string name = string(slash == string_view::npos ? path : path.substr(slash + 1)) + string(ending);
    for (auto& root : folders)
        if (Disk::Get().HasFile(root, folder, name)) return (root / folder / name).string();
    return std::nullopt;
}

optional<string> LoadText(string_view path, string_view ending) {
    optional<string> file;
    if (!ending.empty()) file = FindFile(path, ending);
    else
        for (auto* known : {".csv", ".json", ".txt"})
            if (!file) file = FindFile(path, known);
    if (!file) return std::nullopt;
    std::ifstream stream(*file, std::ios::binary);
    std::stringstream text;
    text << stream.rdbuf();
    if (!stream) {
        LogError("{0} can't be read", *file);
        return std::nullopt;
    }
    return std::move(text).str();
}

List<string> FilesBelow(string_view folder, string_view ending) {
    // A set sorts the paths and keeps one of those found below several roots.
    std::set<string> found;
    if (folder.ends_with('/')) folder.remove_suffix(1);
    std::lock_guard lock(diskLock);
    for (auto& root : AssetFolders::All()) {
        std::vector<string> folders{string(folder)};
        while (!folders.empty()) {
            const string place = std::move(folders.back());
            folders.pop_back();
            const string front = place.empty() ? "" : place + '/';
            const Listing listing = Disk::Get().List(root, place);
            for (auto& file : listing.files)
                if (file.ends_with(ending)) found.insert(front + file.substr(0, file.size() - ending.size()));
            for (auto& below : listing.folders) folders.push_back(front + below);
        }
    }
    return List<string>(found.begin(), found.end());
}

// ---- assets

static Core::KindOfResource* firstKind = nullptr;

Core::KindOfResource::KindOfResource(const std::type_info& type, std::initializer_list<const char*> endings, ResourceLoader load)
    : type(type), endings(endings.begin(), endings.end()), load(std::move(load)), next(std::exchange(firstKind, this)) {}

static const Core::KindOfResource* KindOf(const std::type_info& type) {
    for (auto* kind = firstKind; kind; kind = kind->next)
        if (kind->type == type) return kind;
    return nullptr;
}

namespace {

struct LoadedAssets {
    ~LoadedAssets() {
        // All settings are ended first, while they can still reach each other; then their
        // references are cleared, or two that own each other would never be freed.
        for (auto& [key, asset] : assets) End(asset);
        for (auto& [key, asset] : assets)
            if (As<SettingsAsset>(asset))    // two may refer to each other
                for (auto* field : Class::Of(*asset).AllFields())
                    if (field->offset >= 0 && field->type->kind == ValueKind::Reference)
                        field->type->assign(reinterpret_cast<char*>(asset.pointer) + field->offset, nullptr);
    }
    static void End(const Ref<Object>& asset) {
        if (auto settings = As<SettingsAsset>(asset)) {
            Guard([&] { settings->OnDisable(); });
            Guard([&] { settings->OnDestroy(); });
        }
    }
    std::unordered_map<string, Ref<Object>> assets;    // "path|class"; what a file says about itself has no class
    std::unordered_set<string> broken;                 // told once
};

}    // namespace

static PerGame<LoadedAssets> loadedAssets;
static LoadedAssets& Loaded() { return loadedAssets; }

bool Core::IsResource(const std::type_info& type) {
    return type == typeid(Resource) || KindOf(type) || Class::Of(type).Is(Class::Of<Resource>());
}

/// A settings asset says itself what class it is of. It is known before its fields are read, so two may refer to each other.
static Ref<Object> LoadSettings(const string& path, const string& file) {
    // The empty entry ends a circle: whoever asks for this path while it is being read gets what
    // is known, at first null.
    auto [place, isNew] = Loaded().assets.try_emplace(path + "|");
    if (!isNew) return place->second;
    Ref<Object> asset;
    try {
        asset = ReadAsset(file, [&](const Ref<Object>& made) {
            if (auto resource = As<Resource>(made)) resource->path = path;
            // Looked up anew: `place` may be invalid once reading has added other assets.
            Loaded().assets[path + "|"] = made;
        });
    } catch (const std::exception& error) { LogError("{0} is left out: {1}", file, error.what()); }
    if (!asset) {
        // Without the empty entry a later request tries again.
        Loaded().assets.erase(path + "|");
        return nullptr;
    }
    if (auto settings = As<SettingsAsset>(asset)) {
        // Waits until the fields are filled, and comes before OnEnable.
        Guard([&] { settings->Awake(); });
        Guard([&] { settings->OnEnable(); });
    }
    return asset;
}

/// Of those that have a kind.
static string KeyOf(const std::type_info& type, string_view path) { return string(path) + '|' + type.name(); }

bool Core::IsLoaded(const std::type_info& type, string_view path) {
    const string key = KeyOf(type, path);
    return Loaded().assets.contains(key) || Loaded().broken.contains(key);
}
// An asset that is already there stays; a null one is noted as broken, so LoadResource won't try
// its files.
void Core::AddLoaded(const std::type_info& type, string_view path, const Ref<Object>& asset) {
    if (asset.pointer) Loaded().assets.try_emplace(KeyOf(type, path), asset);
    else Loaded().broken.insert(KeyOf(type, path));
}

Ref<Object> Core::LoadResource(const std::type_info& type, string_view path) {
    auto* kind = KindOf(type);
    // A kind puts the class into the key, so one path can be loaded as two classes.
    const string key = kind ? KeyOf(type, path) : string(path) + '|';
    if (auto known = Loaded().assets.find(key); known != Loaded().assets.end() && known->second) return known->second;
    if (Loaded().broken.contains(key)) return nullptr;
    Ref<Object> asset;
    if (!kind) {
        auto file = FindFile(path, ".asset");
        // A missing file isn't noted as broken, so it is found once it appears.
        if (!file) return nullptr;
        asset = LoadSettings(string(path), *file);
    } else
        for (auto& ending : kind->endings) {
            // The first file that loads wins. A broken one marks the key and the next ending is
            // tried; should that load, it is found before the mark on the next call.
            auto file = FindFile(path, ending);
            if (!file) continue;
            try {
                asset = kind->load(string(path), *file);
            } catch (const std::exception& error) { LogError("{0} is left out: {1}", *file, error.what()); }
            if (asset.pointer)
                if (auto resource = As<Resource>(asset)) resource->path = path;
            if (asset.pointer) Loaded().assets[key] = asset;
            if (asset.pointer) break;
            Loaded().broken.insert(key);
        }
    return asset;
}

static std::vector<string> EndingsOf(const std::type_info& type) {
    if (type == typeid(Entity)) return {".xml"};
    auto* kind = KindOf(type);
    return kind ? kind->endings : std::vector<string>{".asset"};
}

bool Core::HasResource(const std::type_info& type, string_view path) {
    for (auto& ending : EndingsOf(type))
        if (FindFile(path, ending)) return true;
    return type == typeid(Entity) && HasTemplate(path);
}

List<string> Core::ResourcesBelow(const std::type_info& type, string_view folder) {
    std::set<string> found;
    for (auto& ending : EndingsOf(type))
        for (auto& path : FilesBelow(folder, ending)) {
            // Names in a templates file count as neighbours of it: Button in "ui/templates" is
            // found as "ui/Button".
            if (type == typeid(Entity) && (path == "templates" || path.ends_with("/templates")))
                for (auto& name : TemplatesIn(path))
                    found.insert(path.substr(0, path.size() - string_view("templates").size()) + name);
            else found.insert(path);
        }
    return List<string>(found.begin(), found.end());
}

std::vector<string> Core::FilesOf(const std::type_info& type, string_view path) {
    std::vector<string> files;
    for (auto& ending : EndingsOf(type))
        if (auto file = FindFile(path, ending)) {
            // The first ending that is found is enough, in the order in which LoadResource tries
            // them.
            files.push_back(*file);
            break;
        }
    return files;
}

// All parameters are copies, since the coroutine may go on after its caller has returned.
static Task<> Fetch(Ref<Core::ResourceRequest> request, std::function<Ref<Object>()> load, std::vector<string> files) {
    // What is read is thrown away; the system's file cache can then serve load() without waiting
    // for the disk.
    co_await InBackground<void>({nullptr, [files] {    // the disk is slow, memory is not
        char part[65536];
        for (auto& file : files)
            for (std::ifstream stream(file, std::ios::binary); stream.read(part, sizeof(part));) {}
    }});
    request->progress = 0.5f;
    Guard([&] { request->asset = load(); });
    request->progress = 1;
    // Last, so whoever sees isDone finds the asset in place.
    request->isDone = true;
}

Ref<Core::ResourceRequest> Core::RequestResource(std::function<Ref<Object>()> load, const std::vector<string>& files) {
    auto request = New<ResourceRequest>();
    Fetch(request, std::move(load), files);
    return request;
}

// ---- letting go

void UnloadUnused() {
    UnloadUnusedTemplates();
    // Goes round until a pass removes nothing: with the material gone, the owners of its picture
    // sink from 2 to 1, and the next pass takes it.
    for (bool isAgain = true; std::exchange(isAgain, false);)    // a material held its picture
        std::erase_if(Loaded().assets, [&](auto& entry) {
            auto& asset = entry.second;
            // The cache is one owner itself, so more than 1 means somebody still uses it.
            if (asset.pointer && (asset->Owners() > 1 || As<SettingsAsset>(asset))) return false;
            return isAgain = true;
        });
    // Gives files that failed another chance.
    Loaded().broken.clear();
}

void Unload(const Ref<Object>& asset) {
    UnloadTemplate(As<Entity>(asset));
    // It may be kept under more than one key. Owners elsewhere keep the object, but the next load
    // reads the file anew.
    std::erase_if(Loaded().assets, [&](auto& entry) {
        if (entry.second.pointer != asset.pointer) return false;
        LoadedAssets::End(entry.second);
        return true;
    });
}

DESCRIBE(Resource, Object);
DESCRIBE(SettingsAsset, Resource);
