#pragma once
#include "core/Core.h"

namespace WendleGameService {

/// What the services say about the game on one platform.
struct UpdateGameUrlItem : Object {
    void UpdateTimeToMaintenanceOpenTime() { maintenanceOpenTime = year + "-" + month + "-" + day + " " + hour + ":" + minute; }
    string platform;    // "Android", "iOS", "Windows", "MacOS", "Linux"
    string url, minVersion;
    bool isInMaintenance = false;
    string maintenanceOpenTime;               // "2026-5-1 8:30"
    string year, month, day, hour, minute;    // from which operators make it
    string MaintenanceMessage;
};

/// What the services say about the game: the least version, whether they are being repaired, where updates lie.
/// Each may be said for all platforms, and anew for one.
struct GameCustomInfoConfig : Object {
    bool GetIsInMaintenance() const;
    string GetMaintenanceMessage() const;
    string GetMaintenanceOpenTime() const;
    string GetGameVersion() const;
    string GetUpdateGameUrl() const;

    string GameVersion, UpdateGameUrl;
    List<Ref<UpdateGameUrlItem>> UpdateGameUrlList;
    string data;
    bool IsInMaintenance = false;
    string MaintenanceMessage;
private:
    template <class F> Ref<UpdateGameUrlItem> Own(F test) const;
};

}    // namespace WendleGameService
