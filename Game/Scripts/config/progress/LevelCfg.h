#pragma once
#include "config/CSVConfig.h"

struct BehaviorContentData;

/// Follows the tasks that behaviours start, and those that follow them.
struct BehaviorContentTool {
    static void LoadBehaviorContentToTaskList(const List<Ref<BehaviorContentData>>& behaviors, List<string>& taskEventIds);
};

struct LevelVO : Object {
    const List<Ref<BehaviorContentData>>& GetLevelUpBehavior() const { return LevelUpBehavior; }
    List<Ref<BehaviorContentData>> GetAllBehaviorContentDatas() const;    // on level 1 with those of a new game
    List<string> GetLevelStartTaskList() const;
    float TaskEventExp() const;    // that the tasks of this level bring

    string Level;
    int LevelUpExp = 0;    // to the next level
    string BGM;            // by day; empty: the usual ones
    List<Ref<BehaviorContentData>> LevelUpBehavior;
};
/// The player's levels. It follows the story through all of them to know when tasks, friends and performances come.
struct LevelCfg : CSVConfig<LevelVO, LevelCfg> {
    static constexpr const char* File = "Config/Level";
    void OnParserEndHandle() override;
    int GetSceneUnitUnlockLevel(const string& sceneUnitId) const {
        return sceneUnitUnlockLevelDic.Get(sceneUnitId);
    }    // 0: no level brings it
    string GetScenePerformanceLevel(const string& performanceId) const { return scenePerformanceLinkLevelDic.Get(performanceId); }

    Dictionary<string, int> sceneUnitUnlockLevelDic;
    Dictionary<string, string> scenePerformanceLinkLevelDic;
private:
    using BehaviorsOfLevels = Dictionary<string, List<Ref<BehaviorContentData>>>;
    static void LoadLevelInfo(const List<Ref<BehaviorContentData>>& behaviors, BehaviorsOfLevels& levels, const string& level);
    void NoteWhatComes(const BehaviorContentData& behavior, const string& level);
};
