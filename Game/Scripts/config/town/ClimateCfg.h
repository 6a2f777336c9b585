#pragma once
#include "config/CSVConfig.h"
#include "config/ConfigUtil.h"

/// "14#17": from 14:00 until 17:00 of the island's clock. None goes past midnight.
struct Period : BaseKeyData {
    bool isOnTime(int timeHour) const { return startTime <= timeHour && timeHour < endTime; }
    int startTime = 0, endTime = 0;
};

/// A kind of weather, and the effects that show it: before the camera, and on the island.
struct ClimateVO : Object {
    string ClimateId, ScreenEffectName, SceneEffectName;
};
struct ClimateCfg : CSVConfig<ClimateVO, ClimateCfg> {
    static constexpr const char* File = "Config/Climate/Climate";
};

/// When which weather may come.
struct ClimateTriggerControlVO : Object {
    bool IsTriggerOn() const { return Random(0, 100) < Rate; }
    string ClimateTriggerId;
    int Rate = 0;    // percent, asked each hour of its period
    Ref<::Period> Period;
    List<string> ClimateIdList;    // which come together
    bool Overlayable = false;      // another may come while it lasts
};
struct ClimateTriggerControlCfg : CSVConfig<ClimateTriggerControlVO, ClimateTriggerControlCfg> {
    static constexpr const char* File = "Config/Climate/ClimateTriggerControl";
};
