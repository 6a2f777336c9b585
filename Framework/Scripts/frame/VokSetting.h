/*
 * Plain data for the framework's settings: the screen and logging values, with one nested group
 * for the game and one for Steam, all with initial values.
 */
#pragma once
#include "resources/Resources.h"

struct GameSetting {
    bool runInBackground = false;
    bool neverSleep = true;
    string defaultUserId;    // the login flow's stores belong to it
};
struct SteamSetting {
    static constexpr bool ShowWarning = false;
    unsigned steamAppId = 0;
    bool supportAchievement = true;
};

/// The framework's settings, VokSetting.asset.
struct VokSetting : SettingsAsset {
    float DesignWidth() const { return 1920; }
    float DesignHeight() const { return 1080; }
    // Gives "V" and then four digits for the year and two each for month and day, so versions sort
    // by date as text.
    void SetVersionInfo() { versionInfo = "V" + DateTime::Now().ToText("yyyyMMdd"); }
    float designWidth = 1920, designHeight = 1080;
    bool isLandscape = true;
    bool isDebugShowLog = true;
    string versionInfo;
    GameSetting gameSetting;
    SteamSetting steamSetting;
};
