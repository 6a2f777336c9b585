#pragma once
#include "tasks/conditions/BaseEventCompletionParameter.h"

/// Counts each event of its kind from the task's start on; or, by `Statistics`, all since the player's first day.
struct EventCountCondition : BaseEventCompletionParameter {
    void StartTaskEvent() override { Progress(0); }
    bool CheckTrigger(const List<Value>& values) override;
    int GetCheckValue() override { return eventActionType == EventActionType::Statistics ? Statistic() : Progress(); }
    virtual int Statistic() { return Progress(); }
    EventActionType eventActionType = EventActionType::Complete;
protected:
    /// Does it count this one?
    virtual bool Fits(const List<Value>& values) const { return true; }
    void ReadPhase(int index) { eventActionType = GetStringEnum<EventActionType>(index); }
    void ReadOptionalPhase(int index) { if (HasData(index)) ReadPhase(index); }
    void WriteValues(int count) { WriteData(count); WriteData(eventActionType); }
};

/// "1101#4#Start": four fields of wheat.
struct EventCompletionParameter_Plant : EventCountCondition {
    void OnRead() override;
    void OnWrite() override;
    int Statistic() override;
    int GetCheckMaxValue() override { return PlantCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    string PlantId;
    int PlantCount = 0;
protected:
    bool Fits(const List<Value>& values) const override;
};
struct EventCompletionParameter_Harvest : EventCountCondition {
    void OnRead() override;
    void OnWrite() override;
    int Statistic() override;
    int GetCheckMaxValue() override { return HarvestCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    string PlantId;
    int HarvestCount = 0;
protected:
    bool Fits(const List<Value>& values) const override { return IsId(values, 0, PlantId) && IsPhase(values, 1, eventActionType); }
};
struct EventCompletionParameter_Production : EventCountCondition {
    void OnRead() override;
    void OnWrite() override;
    int Statistic() override;
    int GetCheckMaxValue() override { return ProductionCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    string ProductionId;
    int ProductionCount = 0;
protected:
    bool Fits(const List<Value>& values) const override { return IsId(values, 0, ProductionId) && IsPhase(values, 2, eventActionType); }
};

/// "2021#1#Complete": a bakery that stands. It counts what the player owns, also what he built before.
struct EventCompletionParameter_Build : BaseEventCompletionParameter {
    void OnRead() override;
    void OnWrite() override;
    void StartTaskEvent() override { Progress(Recount()); }
    bool CheckTrigger(const List<Value>& values) override;
    bool IsComplete() override;
    int GetCheckMaxValue() override { return BuildCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    string OnGetSketch() override;
    string BuildId;
    int BuildCount = 0;
    EventActionType eventActionType = EventActionType::Start;
    string errorText;                    // what is wrong with the cell
private:
    int Recount() const;
};
/// "HuaCao#5": decorations of one kind.
struct EventCompletionParameter_BuildByTag : BaseEventCompletionParameter {
    void OnRead() override;
    void OnWrite() override;
    void StartTaskEvent() override { Progress(0); }
    bool CheckTrigger(const List<Value>& values) override;
    int GetCheckMaxValue() override { return number; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    string tag;
    int number = 0;
};

struct EventCompletionParameter_Order : EventCountCondition {
    void OnRead() override { OrderCount = GetInt(0); ReadOptionalPhase(1); }
    void OnWrite() override { WriteValues(OrderCount); }
    int Statistic() override;
    int GetCheckMaxValue() override { return OrderCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    int OrderCount = 0;
};
struct EventCompletionParameter_Trade : EventCountCondition {
    void OnRead() override { TradeCount = GetInt(0); ReadPhase(1); }
    void OnWrite() override { WriteValues(TradeCount); }
    int Statistic() override;
    int GetCheckMaxValue() override { return TradeCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    int TradeCount = 0;
};
struct EventCompletionParameter_Rename : EventCountCondition {
    void OnRead() override { ReNameNumber = GetInt(0); ReadOptionalPhase(1); }
    void OnWrite() override { WriteValues(ReNameNumber); }
    int Statistic() override;
    int GetCheckMaxValue() override { return ReNameNumber; }
    void OnJumpToTarget() override;
    int ReNameNumber = 0;
};
struct EventCompletionParameter_CleanObstacle : EventCountCondition {
    void OnRead() override { CleanCount = GetInt(0); ReadPhase(1); }
    void OnWrite() override { WriteValues(CleanCount); }
    int Statistic() override;
    int GetCheckMaxValue() override { return CleanCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    int CleanCount = 0;
};
struct EventCompletionParameter_Login : EventCountCondition {
    void OnRead() override { LoginNumber = GetInt(0); ReadOptionalPhase(1); }
    void OnWrite() override { WriteValues(LoginNumber); }
    int Statistic() override;
    int GetCheckMaxValue() override { return LoginNumber; }
    int LoginNumber = 0;
};
struct EventCompletionParameter_StoreLevelUp : EventCountCondition {
    void OnRead() override { number = GetInt(0); ReadOptionalPhase(1); }
    void OnWrite() override { WriteValues(number); }
    void StartTaskEvent() override {}
    int Statistic() override;
    int GetCheckMaxValue() override { return number; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    int number = 0;
};
struct EventCompletionParameter_HoldParty : EventCountCondition {
    void OnRead() override { number = GetInt(0); ReadOptionalPhase(1); }
    void OnWrite() override { WriteValues(number); }
    int Statistic() override;
    int GetCheckMaxValue() override { return number; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    int number = 0;
};
struct EventCompletionParameter_TownHelp : EventCountCondition {
    void OnRead() override { HelpCount = GetInt(0); ReadPhase(1); }
    void OnWrite() override { WriteValues(HelpCount); }
    int Statistic() override;
    int GetCheckMaxValue() override { return HelpCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    int HelpCount = 0;
protected:
    bool Fits(const List<Value>& values) const override { return IsPhase(values, 0, eventActionType); }
};
/// Always there: orders bring the next level nearer.
struct EventCompletionParameter_Upgrade : EventCountCondition {
    void OnRead() override { ReadOptionalPhase(1); }
    void OnWrite() override { WriteValues(OrderCount); }
    int Statistic() override;
    int GetCheckMaxValue() override { return OrderCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    int OrderCount = 99999;
};

/// "Production#1#1301": the player hurries something.
struct EventCompletionParameter_JumpStep : EventCountCondition {
    void OnRead() override;
    void OnWrite() override;
    int GetCheckMaxValue() override { return JumpStep; }
    ::JumpStepType JumpStepType = ::JumpStepType::None;
    int JumpStep = 0;
    string TargetId;
protected:
    bool Fits(const List<Value>& values) const override;
};
struct EventCompletionParameter_Sleep : EventCountCondition {
    void StartTaskEvent() override {}
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
};
struct EventCompletionParameter_FillGround : EventCountCondition {
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
};
/// "MaiTun#1": a word with a friend.
struct EventCompletionParameter_ClickUnit : EventCountCondition {
    void OnRead() override;
    void OnWrite() override;
    int GetCheckMaxValue() override { return std::max(number, 1); }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override;
    string unitId;
    int number = 1;
protected:
    bool Fits(const List<Value>& values) const override { return IsText(values, 0, unitId); }
};

// No event: they look at how things are
struct EventCompletLevelUp : BaseEventCompletionParameter {
    void OnRead() override { Level = GetInt(0); }
    void OnWrite() override { WriteData(Level); }
    int GetCheckValue() override;
    int GetCheckMaxValue() override { return Level; }
    int Level = 0;
};
struct EventCompletLivabilityUP : BaseEventCompletionParameter {
    void OnRead() override { Livability = GetInt(0); }
    void OnWrite() override { WriteData(Livability); }
    int GetCheckValue() override;
    int GetCheckMaxValue() override { return Livability; }
    int Livability = 0;
};
/// All wishes of the neighbours together. It stands in the list while one is open and never ends itself.
struct EventCompletionParameter_TaskEventGroup : BaseEventCompletionParameter {
    bool IsComplete() override { return false; }
    int GetCheckValue() override;
    int GetCheckMaxValue() override;
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    string OnGetDescription() override;
};
