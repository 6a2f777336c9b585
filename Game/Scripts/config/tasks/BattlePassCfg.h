#pragma once
#include "config/tasks/TaskEventCfg.h"

ENUM(BattlePassMainRewardType, BuildingBlueprint);
/// What a task's experience counts for.
ENUM(BattlePassDateType, None, Week, Season);

/// A season, and what its better passes bring. One follows the other, and after the last one the first.
struct BattlePassVO : Object {
    List<string> GetTopDescs() const;    // in the player's language
    string BattlePassId, BattlePassName;
    BattlePassMainRewardType MainRewardType{};
    string MainRewardId;
    List<Ref<ItemCount>> AdvancedRewards, TopCurrency;
    Ref<ItemCount> TopAnimal;    // without an id when there is none
    string TopAvatarFrame;
    List<string> TopDescs;    // from the columns TopDesc1, TopDesc2 ..
};
struct BattlePassCfg : CSVConfig<BattlePassVO, BattlePassCfg> {
    static constexpr const char* File = "Config/BattlePass/BattlePass";
    Ref<BattlePassVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
};

/// What a level brings: one gift for everybody, more with the better pass.
struct BattlePassRewardVO : Object {
    string RewardId;
    int Level = 0;
    Ref<ItemCount> FreeReward;
    List<Ref<ItemCount>> AdvancedReward;
};
struct BattlePassRewardCfg : CSVConfig<BattlePassRewardVO, BattlePassRewardCfg> {
    static constexpr const char* File = "Config/BattlePass/BattlePassReward";
    void OnParserEndHandle() override;
    int mainRewardLevel = 0;    // that of the season's main reward
};

struct BattlePassTaskVO : BaseTaskEventVO {
    int Exp = 0;
    BattlePassDateType DateType = BattlePassDateType::None;
    bool Repeating = false;
    string UIShowGroupId;    // of a group the list shows only the first that is open
};
struct BattlePassTaskCfg : BaseTaskEventCfg<BattlePassTaskVO, BattlePassTaskCfg> {
    BattlePassTaskCfg();
    Ref<BattlePassTaskVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    List<string> GetWeeklyTaskIds() const { return IdsOf(weeklyTasks); }
    List<string> GetSeasonTaskIds() const { return IdsOf(seasonTasks); }
    List<Ref<BattlePassTaskVO>> weeklyTasks, seasonTasks;
private:
    static List<string> IdsOf(const List<Ref<BattlePassTaskVO>>& rows) {
        return rows.Select([](auto& row) { return row->TaskEventId; });
    }
};
