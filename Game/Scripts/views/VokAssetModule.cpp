/*
 * Decides whether a named asset comes from a downloaded package or from the built-in files, and
 * brings that package up to date at the start. Initialize reads the settings anew; with packages
 * on, Start opens the package, lets Update fetch version, manifest and files, then serves the held
 * loads, reloads the tables and calls back. Loads that come earlier wait in loadCache unless they
 * ask not to. A failed step is logged and the game goes on; a refused download quits it.
 */
#include "views/VokAssetModule.h"
#include "config/CSVConfig.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "localization/NewerTexts.h"
#include "resources/Device.h"
#include "script/Program.h"
#include "ui/AlertWindow.h"
#include "ui/LoadingWindow.h"
#include "views/assets/AssetPackage.h"

DESCRIBE(VokAssetConfig, SettingsAsset, useAsset, InitMode, platform, CDNServerURL, ProjectName, ResourcesURL);

SUPPLY(VokAssetModule);

// Loads the settings on first use. Without the asset a default object takes its place, whose
// useAsset is false, so callers need no null check.
Ref<VokAssetConfig> VokAssetModule::Config() {
    if (!_config) _config = ::Load<VokAssetConfig>("VokAssetConfig");
    if (!_config) _config = New<VokAssetConfig>();
    return _config;
}

void VokAssetModule::Initialize(Action<> completed) {
    if (_config) Unload(std::exchange(_config, nullptr));
    if (!Config()->useAsset) return completed();
    initCallback = completed;
    Start();
}
// Main and fallback get the same root here, so all tries of a download go to one place.
Ref<AssetPackage> VokAssetModule::MakePackage() { return New<AssetPackage>(packageName, RemoteServices{HostRoot(), HostRoot()}); }
Task<> VokAssetModule::Start() {
    isInitAsset = false;
    DisplayProgressBar(0, 0.1f, "初始化", "资源包初始化中", 0);
    Log("初始化资源包：{0}", VokAssetInitMode::HostPlayMode);
    auto latest = MakePackage();
    bool isReady = false;
    try {
        isReady = co_await latest->Initialize();
    } catch (const std::exception& problem) { latest->error = problem.what(); }    // the game goes on with what it has
    package = isReady ? latest : nullptr;
    if (isReady) {
        Log("资源包初始化成功！");
        try {
            co_await Update();
        } catch (const std::exception& problem) { LogError("{0}", problem.what()); }
    } else LogError("资源包初始化失败：{0}", latest->error);
    // Must be set before the held loads run: LoadFromPackage looks at this flag and would
    // otherwise take the built-in asset.
    isInitAsset = true;
    // The list is moved out first, so a callback that loads something more does not change what
    // this loop walks over.
    for (auto& [name, held] : std::exchange(loadCache, {}))
        for (auto& one : held) {
            Log("加载缓存资源：{0}", name);
            Guard([&] { LoadFromPackage(name, one.load, one.callback, true); });
        }
    if (isReady) ReloadTables();
    ClearProgressBar();
    // The callback is taken out before the call, so one set by a new Initialize inside it is not
    // lost.
    std::exchange(initCallback, {})();
}
// Failures that the package reports end this early without throwing. Start then goes on, and files
// that already match the manifest can still be used.
Task<> VokAssetModule::Update() {
    DisplayProgressBar(0.1f, 0.2f, "检查更新", "获取资源版本", 0);
    if (!co_await package->RequestPackageVersion()) co_return LogError("{0}", package->error);
    packageVersion = package->version;
    Log("Request package Version : {0}", packageVersion);
    DisplayProgressBar(0.2f, 0.3f, "检查更新", "获取资源配置列表", 0);
    if (!co_await package->UpdatePackageManifest()) co_return LogError("{0}", package->error);

    const int count = package->Missing().Count();
    const long long bytes = package->Missing().Sum([](auto& file) { return file.size; });
    if (count == 0) co_return;
    if (!co_await AskForDownload(count, bytes)) {
        Program::Quit();
        co_await Until([] { return false; });    // the game ends with this frame
    }
    // The bar moves with the number of files and the text with the bytes: after 1 of 4 files the
    // progress is 0.25, however large that file was.
    auto show = [count, bytes](int done, long long loaded) {
        DisplayProgressBar(0.3f, 0.8f, "资源下载",
            Format(Localized("资源下载中（{0} / {1}）"), FormatSize(loaded), FormatSize(bytes)),
            count < 1 ? 0 : float(done) / float(count));
    };
    DisplayProgressBar(0.3f, 0.8f, "资源下载", "资源下载中", 0);
    if (!co_await package->Download({nullptr, show})) co_return LogError("{0}", package->error);
    DisplayProgressBar(0.8f, 0.8f, "资源下载", "资源下载成功", 1);
    Log("资源下载成功");
}
Task<bool> VokAssetModule::AskForDownload(int count, long long bytes) {
    // Shared flags, because the window's actions hold them too and may outlive this coroutine's
    // own variables.
    auto isClosed = std::make_shared<bool>(false), isRefused = std::make_shared<bool>(false);
    AlertWindow::Show({.content = Format(Localized("需要更新资源：{0}个，总大小：{1}"), count, FormatSize(bytes)),
        .buttonType = AlertButtonType::onlyConfirmAndCancel,
        .cancleAction = {nullptr, [isRefused] { *isRefused = true; }},
        .closeAction = {nullptr, [isClosed] { *isClosed = true; }}});
    co_await Until([isClosed] { return *isClosed; });
    co_await NextFrame();    // the button speaks after the closing
    co_return !*isRefused;
}

/// The tables once more, with the package's texts.
void VokAssetModule::ReloadTables() {
    List<std::pair<Ref<BaseConfig>, Ref<CSV>>> ready;
    for (auto& table : BaseConfig::AllInstances()) {
        const string name = table->FileName();
        if (name.empty()) continue;
        Log("重新加载网络配置表：{0}", name);
        const string location = LocationOf(name, true);
        auto text = package->CheckLocationValid(location) ? LoadText(location) : std::nullopt;
        if (!text) text = LoadText(name);
        // The CSV gets the last part of the name: "Config/LoadingTips" gives "LoadingTips".
        // Without a slash rfind gives npos, and npos + 1 is 0, so the whole name stays.
        if (text) ready.Add({table, New<CSV>(name.substr(name.rfind('/') + 1), std::move(*text))});
        else LogError("没有对应的网络配置表：{0}", name);
    }
    for (auto& [table, text] : ready) Guard([&] { table->ReloadTextAssetDataReady(*text); });
    for (auto& [table, text] : ready)
        Guard([&] { table->ReloadTextAssetDataEnd(); });    // some look into indexes of others that only follow
    for (auto& [table, text] : ready)
        if (Guard([&] { table->ReloadTextAssetDataEnd(); })) Log("加载网络配置表完成：{0}", table->FileName());

    // New rows bring new words for other languages, too
    NewerTexts::Place() = {this, [this](const string& file) {
        const string location = LocationOf(file, true);
        return package && package->CheckLocationValid(location) ? location : file;
    }};
    LocalizationManager::Instance()->Reload();
}

// With ResourcesURL "Game", "Config/LoadingTips" becomes "Game/Config/LoadingTips"; with an empty
// one, or without fromResourceURL, the name stays as it is.
string VokAssetModule::LocationOf(const string& resName, bool fromResourceURL) {
    return fromResourceURL && !Config()->ResourcesURL.empty() ? Config()->ResourcesURL + "/" + resName : resName;
}
// The callback runs before this returns, unless the load has to wait for Start.
void VokAssetModule::Load(const string& resName, Loader load, Action<Ref<Object>> callback, bool waitInit, bool fromResourceURL) {
    if (!Config()->useAsset) return callback(load(resName));
    if (isInitAsset || !waitInit) return LoadFromPackage(resName, load, callback, fromResourceURL);
    Log("缓存加载资源：{0}", resName);
    loadCache[resName].Add({load, callback});
}
// The prefix counts for the package alone: when the package lacks the location, the built-in asset
// is loaded by resName.
void VokAssetModule::LoadFromPackage(
    const string& resName, Loader load, const Action<Ref<Object>>& callback, bool fromResourceURL) {
    const string location = LocationOf(resName, fromResourceURL);
    if (isInitAsset && package) {
        if (package->CheckLocationValid(location)) return callback(load(location));
        LogError("资源未找到:{0}", location);
    }
    callback(load(resName));
}
Task<> VokAssetModule::Copy(string path, Ref<Entity> prefab, const Class* type, Ref<Object> (*find)(const Ref<Entity>&),
    Action<Ref<Object>> callback, Action<Ref<Object>> onBeforeActivate) {
    if (!prefab) {
        LogError("InstantiateAssetAsync: 加载资源失败 {0}", path);
        co_return callback(nullptr);
    }
    const bool isActive = prefab->IsActive();
    // The prefab is off while it is copied, so the copy starts inactive and onBeforeActivate can
    // prepare the component first. The prefab's state comes back before the first wait, so no
    // later frame sees it changed.
    prefab->SetActive(false);
    auto copy = ::Instantiate(prefab);
    prefab->SetActive(isActive);
    co_await NextFrame();
    auto component = find(copy);
    if (!component) {
        LogError("InstantiateAssetAsync: 实例化的对象上未找到组件 {0}", type->name);
        co_return callback(nullptr);
    }
    onBeforeActivate(component);
    co_await NextFrame();
    if (isActive) copy->SetActive(true);
    callback(component);
}

string VokAssetModule::GetPlatform() { return Device::Platform(); }
string VokAssetModule::HostRoot() {
    return Format(
        "{0}/hotupdate/{1}/CDN/{2}/v{3}", Config()->CDNServerURL, Config()->ProjectName, GetPlatform(), Device::version);
}
// The unit changes at powers of 1024: 1536 gives "1.50 KB", while 1023 is below the first step and
// stays "1023 B".
string VokAssetModule::FormatSize(long long bytes) {
    constexpr double KB = 1024, MB = KB * 1024, GB = MB * 1024;
    const double size = double(bytes);
    return size >= GB   ? Format("{0:F2} GB", size / GB)
           : size >= MB ? Format("{0:F2} MB", size / MB)
           : size >= KB ? Format("{0:F2} KB", size / KB)
                        : Format("{0} B", bytes);
}
void VokAssetModule::DisplayProgressBar(
    float startProgress, float endProgress, const string& title, const string& info, float progress) {
    if (Visitor::IsReady()) LoadingWindow::DisplayProgressBar(startProgress, endProgress, title, info, progress);
}
void VokAssetModule::ClearProgressBar() {
    if (Visitor::IsReady()) LoadingWindow::ClearProgressBar();
}
