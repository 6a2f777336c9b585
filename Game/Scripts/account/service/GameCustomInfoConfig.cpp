/*
 * Settles what holds on the platform the game runs on. Each getter looks through the list anew
 * with its own test, so two getters may draw on different entries of one platform. Where no entry
 * fits, the value for all platforms holds, or empty text for the opening time.
 */
#include "account/service/GameCustomInfoConfig.h"
#include "resources/Device.h"

DESCRIBE(WendleGameService::UpdateGameUrlItem, Object, platform, url, minVersion, isInMaintenance, maintenanceOpenTime, year,
    month, day, hour, minute, MaintenanceMessage);
DESCRIBE(WendleGameService::GameCustomInfoConfig, Object, GameVersion, UpdateGameUrl, UpdateGameUrlList, data, IsInMaintenance,
    MaintenanceMessage);

namespace WendleGameService {

/// The first entry of this platform that fits.
template <class F> Ref<UpdateGameUrlItem> GameCustomInfoConfig::Own(F test) const {
    // Null entries are skipped before the test sees them. Order counts: the first match wins.
    return UpdateGameUrlList.Find([&](auto& item) { return item && item->platform == Device::Platform() && test(*item); });
}
static bool Any(const UpdateGameUrlItem&) { return true; }

bool GameCustomInfoConfig::GetIsInMaintenance() const {
    // A platform can add maintenance but can't lift the general one.
    return IsInMaintenance || Own([](auto& item) { return item.isInMaintenance; });
}
string GameCustomInfoConfig::GetMaintenanceMessage() const {
    auto own = Own([](auto& item) { return item.isInMaintenance && !item.MaintenanceMessage.empty(); });
    return own ? own->MaintenanceMessage : MaintenanceMessage;
}
string GameCustomInfoConfig::GetMaintenanceOpenTime() const {
    auto own = Own(Any);
    return own ? own->maintenanceOpenTime : string();
}
string GameCustomInfoConfig::GetGameVersion() const {
    auto own = Own([](auto& item) { return !item.minVersion.empty(); });
    return own ? own->minVersion : GameVersion;
}
string GameCustomInfoConfig::GetUpdateGameUrl() const {
    auto own = Own(Any);
    // An entry wins even when its url is empty; GetGameVersion, by contrast, passes over entries
    // without a minVersion.
    return own ? own->url : UpdateGameUrl;
}

}    // namespace WendleGameService
