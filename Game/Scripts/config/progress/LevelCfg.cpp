/*
 * Works out what each level brings by following the tasks it starts and the tasks those start in
 * turn. LevelCfg first gathers the behaviors of all levels, then notes from them at which level
 * animals and performances come. It also writes the level into the task rows themselves. LevelVO
 * uses the same walk through the tasks to add up their experience. The settings, task, performance
 * and building tables are read on the way, so they must be available when the level table ends its
 * parsing.
 */
#include "config/progress/LevelCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/BehaviorContentData.h"
#include "config/story/ScenePerformanceCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "util/DictionaryEx.h"

DESCRIBE(LevelVO, Object, Level, LevelUpExp, BGM, LevelUpBehavior);
DESCRIBE(LevelCfg, BaseConfig);

constexpr int Most = 50;    // tasks in one chain: more must be a circle

void BehaviorContentTool::LoadBehaviorContentToTaskList(
    const List<Ref<BehaviorContentData>>& behaviors, List<string>& taskEventIds) {
    // One list is passed down through all calls, so the caller must begin with an empty one. In a
    // circle of two tasks it grows to 51 ids, and the next call then stops.
    if (taskEventIds.Count() > Most) return LogError("LoadBehaviorContentToTaskList taskEventIds.Count>50");
    if (behaviors.Count() > Most) return LogError("LoadBehaviorContentToTaskList loadPre.Count>50");
    for (auto& behavior : behaviors) {
        if (behavior->actionObjectType != ActionObjectType::StartTaskEvent) continue;
        // A task goes in before those it leads to: if a level starts A and B, and A leads to C,
        // the order is A, C, B.
        taskEventIds.Add(behavior->Subject());
        LoadBehaviorContentToTaskList(TaskEventCfg::Instance()->GetData(behavior->Subject())->CompletionBehavior, taskEventIds);
    }
}

List<Ref<BehaviorContentData>> LevelVO::GetAllBehaviorContentDatas() const {
    auto all = LevelUpBehavior;
    // Level is text, so it is compared as such. The first level also gets what the start of the
    // game sets off.
    if (Level == "1") all.AddRange(GlobalSettingCfg::Instance()->GetGlobalSettingData()->StartGameBehavior);
    return all;
}
List<string> LevelVO::GetLevelStartTaskList() const {
    // Takes only tasks the level starts directly, neither their followers nor those from the start
    // of the game, unlike TaskEventExp.
    return LevelUpBehavior.Where([](auto& behavior) {
        return behavior->actionObjectType == ActionObjectType::StartTaskEvent;
    }).Select([](auto& behavior) { return behavior->Subject(); });
}
float LevelVO::TaskEventExp() const {
    List<string> tasks;
    BehaviorContentTool::LoadBehaviorContentToTaskList(GetAllBehaviorContentDatas(), tasks);
    // A task that is reached twice is in the list twice and counts twice.
    return tasks.Sum([](auto& id) { return TaskEventCfg::Instance()->GetData(id)->Exp(); });
}

void LevelCfg::OnParserEndHandle() {
    sceneUnitUnlockLevelDic.Clear();
    scenePerformanceLinkLevelDic.Clear();
    auto settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    BehaviorsOfLevels levels;
    for (auto& row : ConfigList()) LoadLevelInfo(row->LevelUpBehavior, levels, row->Level);
    LoadLevelInfo(settings->StartGameBehavior, levels, "1");
    for (auto& [level, behaviors] : levels)
        for (auto& behavior : behaviors) NoteWhatComes(*behavior, level);
    // Comes last so that animals present from the start keep level 1, even if a behavior above
    // noted a later level.
    for (auto& unitId : settings->InitialAnimals) sceneUnitUnlockLevelDic[unitId] = 1;
}
void LevelCfg::LoadLevelInfo(const List<Ref<BehaviorContentData>>& behaviors, BehaviorsOfLevels& levels, const string& level) {
    List<string> tasks;
    BehaviorContentTool::LoadBehaviorContentToTaskList(behaviors, tasks);
    DictionaryEx::AddRangeCEList(levels, level, behaviors);
    for (auto& id : tasks) {
        auto task = TaskEventCfg::Instance()->GetData(id);
        // What a task sets off at its end and at its start counts for the level that leads to the
        // task, so NoteWhatComes sees these behaviors too.
        DictionaryEx::AddRangeCEList(levels, level, task->CompletionBehavior);
        DictionaryEx::AddRangeCEList(levels, level, task->StartBehavior);
        // A level that is no number becomes -1. A task under several levels keeps the last one
        // written; the start of the game is loaded last, so its tasks end with 1.
        task->Level = ParseNumber<int>(Trim(level)).value_or(-1);
    }
}
void LevelCfg::NoteWhatComes(const BehaviorContentData& behavior, const string& level) {
    const string subject = behavior.Subject();
    if (behavior.actionObjectType == ActionObjectType::UnlockAnimal) sceneUnitUnlockLevelDic[subject] = ConfigUtil::ToInt(level);
    else if (behavior.actionObjectType == ActionObjectType::ScenePerformance) {
        // The performance and all members of its group get the same level.
        scenePerformanceLinkLevelDic[subject] = level;
        for (auto& id : ScenePerformanceCfg::Instance()->GetData(subject)->PerformanceGroup)
            scenePerformanceLinkLevelDic[id] = level;
    } else if (behavior.actionObjectType == ActionObjectType::StartTaskEvent) {
        auto wanted = TaskEventCfg::Instance()->GetData(subject)->TaskEventValue;
        // Among tasks only those that ask for a building bring anything here; its id is their
        // first parameter.
        if (!wanted || wanted->TaskEventType != TaskEventType::Build || !wanted->EventCompletionParameter) return;
        const string buildingId = wanted->EventCompletionParameter->GetString(0);
        if (!BuildingObjectSceneInfoCfg::Instance()->HasData(buildingId))
            return LogError("事件 {0} 建筑物：{1}没有关联动物", subject, buildingId);
        auto building = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId);
        // The animals linked to the building, and its performance if it has one, count from the
        // level whose tasks ask for it to be built.
        for (auto& unitId : building->LinkSceneUnit) sceneUnitUnlockLevelDic[unitId] = ConfigUtil::ToInt(level);
        if (!building->ClipPerformance.empty()) scenePerformanceLinkLevelDic[building->ClipPerformance] = level;
    }
}
