#include "Tolve/device/TolveInstallationController.h"
#include "Tolve/device/CacheController.h"
#include "Tolve/wire/Conversion.h"
#include <random>

static constexpr const char* InstallationIdKey = "InstallationId";

/// Any way to write an id as the usual one; empty when it is none.
static string Grouped(string id) {
    std::erase_if(id, [](char sign) { return string_view("{}()-").find(sign) != string_view::npos; });
    if (id.size() != 32 || id.find_first_not_of("0123456789abcdefABCDEF") != string::npos) return {};
    for (const int place : {20, 16, 12, 8}) id.insert(size_t(place), "-");
    return ToLower(id);
}
/// Not by the game's dice: one question would change every later throw.
static string NewId() {
    std::random_device random;
    string id;
    for (int i = 0; i < 4; ++i) id += Format("{0:x8}", (long long)random());
    id[12] = '4';    // made by chance
    id[16] = "89ab"[random() % 4];
    return Grouped(id);
}

Task<string> TolveInstallationController::GetAsync() {
    if (!installationId.empty()) co_return installationId;
    if (making.IsDone()) making = FindOrMake();
    co_return co_await making;
}
Task<string> TolveInstallationController::FindOrMake() {
    const auto cache = co_await storageController->LoadAsync();
    const string known = Grouped(Conversion::As<string>(cache->Get(InstallationIdKey)).value_or(""));
    if (known.empty()) co_await SetAsync(NewId());
    else installationId = known;
    co_return installationId;
}
Task<> TolveInstallationController::SetAsync(string id) {
    const auto cache = co_await storageController->LoadAsync();
    if (id.empty()) co_await cache->RemoveAsync(InstallationIdKey);
    else co_await cache->AddAsync(InstallationIdKey, id);
    installationId = id;
}
