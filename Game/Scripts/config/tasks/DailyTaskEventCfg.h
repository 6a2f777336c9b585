#pragma once
#include "config/tasks/TaskEventCfg.h"

struct DailyTaskEventVO : BaseTaskEventVO {
    int DailyActivity = 0;    // points for doing it
};
/// The tasks of a day. The task list of the story never shows them.
struct DailyTaskEventCfg : BaseTaskEventCfg<DailyTaskEventVO, DailyTaskEventCfg> {
    DailyTaskEventCfg();
    Ref<DailyTaskEventVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
};
struct DailyTaskEventRewardVO : Object {
    string RewardId;
    int DailyActivity = 0;    // from so many points on
    List<Ref<ItemCount>> Reward;
};
struct DailyTaskEventRewardCfg : CSVConfig<DailyTaskEventRewardVO, DailyTaskEventRewardCfg> {
    static constexpr const char* File = "Config/Task/DailyTaskEventReward";
    void OnParserEndHandle() override;
    int GetMaxDailyActivity() const { return maxDailyActivity; }
    int maxDailyActivity = 0;
};

struct DailyLoginTaskEventVO : BaseTaskEventVO {
    int Day = 0, Activity = 0;
};
/// The calendar of visits.
struct DailyLoginTaskEventCfg : BaseTaskEventCfg<DailyLoginTaskEventVO, DailyLoginTaskEventCfg> {
    DailyLoginTaskEventCfg();
    int GetTotalDays() { return ConfigList().IsEmpty() ? 0 : ConfigList().Last()->Day; }
};
struct DailyLoginTaskEventRewardVO : Object {
    string RewardId;
    int Activity = 0;
    List<Ref<ItemCount>> Reward;
};
struct DailyLoginTaskEventRewardCfg : CSVConfig<DailyLoginTaskEventRewardVO, DailyLoginTaskEventRewardCfg> {
    static constexpr const char* File = "Config/Task/DailyLoginTaskEventReward";
};
