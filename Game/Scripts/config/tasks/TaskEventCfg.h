#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"

struct BehaviorContentData;
struct Sprite;

/// How far a task is. Complete: it runs, and its reward waits.
ENUM(TaskEventState, None, Complete, Running, CollectEnd);

/// "Build#2021#1#Complete": what a task wants.
struct TaskEventValue : BaseKeyData {
    void OnInit(const List<string>& texts) override;
    void OnWrite() override;
    void InitLink(const string& id, TaskModuleOf module);
    void LinkTaskEventId(const string& id);
    void LinkModule(TaskModuleOf module);

    int GetCheckValue() const;    // never more than the target
    int GetCheckMaxValue() const;
    string GetCheckValueString() const;
    string GetCheckValueMaxString() const;
    bool IsCanJump() const;
    void JumpToTarget() const;    // shows the player where to go on

    ::TaskEventType TaskEventType = ::TaskEventType::None;
    Ref<BaseEventCompletionParameter> EventCompletionParameter;    // none for a kind that nothing completes
    string taskEventId;
};

/// "XiaoHu#Rest": a friend who does something else while the task runs.
struct OverridingNPCBehaviorTree : BaseKeyData {
    string unitId, behaviorTreeUrl;
};

/// The queue that a task stands in: who is at work, and who waits.
struct TaskGroupInfo : Object {
    string TaskEventListId, runingTaskEventId;
    List<string> TaskEventIdList;
};

/// The base of every task's row.
struct BaseTaskEventVO : Object {
    string GetSketch() const;
    string GetDescription() const;
    virtual Ref<Sprite> GetIcon() const;
    const List<Ref<BehaviorContentData>>& GetStartBehavior() const { return StartBehavior; }
    bool HasCondition() const { return TaskEventValue && TaskEventValue->EventCompletionParameter; }
    bool IsComplete() const { return HasCondition() && TaskEventValue->EventCompletionParameter->IsComplete(); }

    // For developers: how it stands with the player who plays
    ::TaskEventState TaskEventState() const;
    Ref<::TaskGroupInfo> TaskGroupInfo() const;    // none for a task without a queue
    void SetTaskToRuning() const;                  // from its beginning

    string TaskEventId, BuildingId;
    bool OnlyClickBuilding = false;
    string Sketch, Description;
    Ref<::TaskEventValue> TaskEventValue;
    bool NotAutoHideClick = false, HideOtherTaskEvent = false, PermanentUI = false, HideTask = false;
    string UnlockId, OverridingNPCBehaviorTrees;
    List<Ref<OverridingNPCBehaviorTree>> OverridingNPCBehaviorTreeList;
    string TaskEventListId;
    List<Ref<PreConditionData>> PreCondition;
    List<Ref<ItemCount>> RewardItemList;
    List<Ref<BehaviorContentData>> CompletionBehavior, StartBehavior;
    bool IsEntertainment = false, NotWaitEntertainment = false;
    List<string> TaskNPCId, TaskClickTalkList;
    bool CompleteByAuto = false;
    int Level = 0;    // the player's level that brings it; the level table notes it
};

/// What all tables of tasks can tell.
struct ITaskEventCfg {
    virtual ~ITaskEventCfg() = default;
    virtual Ref<BaseTaskEventVO> GetDataT(const string& id) = 0;
    virtual bool HasData(const string& id) = 0;
    virtual List<Ref<BaseTaskEventVO>> GetDataList() = 0;
    List<string> GetTaskEventListGroupByTaskListId(const string& groupId) const { return TaskEventListGroup.Get(groupId); }
    string GetUnlockBtnLinkTaskId(const string& unlockId) const { return unlockMap.Get(unlockId); }
    bool IsFirstTaskEvent(const string& id) const { return id == firstTaskEventId; }
    string GetTaskVuildingID(const string& id) { return GetDataT(id)->BuildingId; }

    string firstTaskEventId;
    Dictionary<string, List<string>> TaskEventListGroup;    // by the id of the group
    Dictionary<string, string> unlockMap;                   // what the tasks unlock, and which does
protected:
    void ReadCondition(const CSVLine& line, BaseTaskEventVO& row, TaskModuleOf module);
    void BuildLists();
};

template <class VO, class Cfg> struct BaseTaskEventCfg : CSVConfig<VO, Cfg>, ITaskEventCfg {
    BaseTaskEventCfg(const string& path, TaskModuleOf module) : CSVConfig<VO, Cfg>(path), module(module) {}
    Ref<VO> OnDecodeCSVHandle(const CSVLine& line, string& key) override {
        auto row = CSVConfig<VO, Cfg>::OnDecodeCSVHandle(line, key);
        ReadCondition(line, *row, module);
        return row;
    }
    void OnParserEndHandle() override { BuildLists(); }
    Ref<BaseTaskEventVO> GetDataT(const string& id) override { return this->GetData(id); }
    bool HasData(const string& id) override { return CSVConfig<VO, Cfg>::HasData(id); }
    List<Ref<BaseTaskEventVO>> GetDataList() override { return this->ConfigList(); }
private:
    TaskModuleOf module;
};

struct TaskEventVO : BaseTaskEventVO {
    float Exp() const;    // among its rewards
    bool HasTaskNPC() const { return !TaskNPCId.IsEmpty(); }
    bool HasTaskNPC(const string& unitId) const { return TaskNPCId.Contains(unitId); }
    string FirstTaskUnitId() const { return TaskNPCId.IsEmpty() ? string() : TaskNPCId[0]; }
    List<string> GetNextTaskEventList() const;
};
/// The tasks of the story.
struct TaskEventCfg : BaseTaskEventCfg<TaskEventVO, TaskEventCfg> {
    TaskEventCfg();
    void OnParserEndHandle() override;
    List<string> GetWishLinkBuildingIds(const string& unitId) const { return wishLinkBuildingIds.Get(unitId); }
    Dictionary<string, List<string>> wishLinkBuildingIds;    // what each friend wishes for
};
