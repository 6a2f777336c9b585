/*
 * Describes the goals of town tasks as a family of classes, each filled from one cell of the task
 * table. EventCountCondition counts events, TimesCondition adds a goal, a usual phase and a place
 * to go, and RecipeCondition adds a recipe; a concrete kind then supplies the fields behind
 * Times() and Recipe() and narrows Fits where its events carry more. The constructor sets the
 * usual phase, OnRead may replace it, and StartTaskEvent prepares the progress before events are
 * counted. Conditions on buildings, level, livability and wishes derive from the base class
 * directly and look at the present state instead.
 */
#pragma once
#include "tasks/conditions/BaseEventCompletionParameter.h"

/// Counts each event of its kind from the task's start on; or, by `Statistics`, all since the player's first day.
struct EventCountCondition : BaseEventCompletionParameter {
    // StoreLevelUp and Sleep override this and keep whatever progress there is.
    void StartTaskEvent() override { Progress(0); }
    bool CheckTrigger(const List<Value>& values) override;
    // With 2 counted since the start and 40 in the statistics, the value is 2 for Start and
    // Complete and 40 for Statistics.
    int GetCheckValue() override { return eventActionType == EventActionType::Statistics ? Statistic() : Progress(); }
    // A kind that has no statistics of its own gives its progress here, so the phase Statistics
    // makes no difference to its value.
    virtual int Statistic() { return Progress(); }
    EventActionType eventActionType = EventActionType::Complete;
protected:
    /// Does it count this one?
    virtual bool Fits(const List<Value>& values) { return true; }
};

/// "5", "5#Statistics": so many times. Most kinds only say what counts them ever, and where the player goes on: in a
/// building, or in a window, which may need a building first.
struct TimesCondition : EventCountCondition {
    /// usual: the phase of a cell that names none.
    explicit TimesCondition(
        const char* statisticsKey, const char* buildingId = "", EventActionType usual = EventActionType::Complete)
        : statisticsKey(statisticsKey), buildingId(buildingId) {
        // Set in the body because the field belongs to the base class and can't stand in this
        // initializer list.
        eventActionType = usual;
    }
    // Returns a reference because OnRead writes the goal through it. It is pure virtual here, so
    // the constructor of this class must not call it.
    virtual int& Times() = 0;
    void OnRead() override;
    void OnWrite() override;
    int Statistic() override;
    int GetCheckMaxValue() override { return Times(); }
    void OnJumpToTarget() override;
    // Kinds such as CleanObstacle and Upgrade have neither a window nor a building id and override
    // this, since they find their own way.
    bool OnIsCanJump() override { return opens || !buildingId.empty(); }
protected:
    // A cell with nothing at this place leaves the phase from the constructor. The place depends
    // on what goes before it: 1 after a count, 2 after a recipe and a count.
    void ReadPhase(int index) {
        if (HasData(index)) eventActionType = GetStringEnum<EventActionType>(index);
    }
    // Built from the constructor's pointers, so "none" has to be given as "" and not as null.
    // Being const, they also rule out assigning one condition to another.
    const string statisticsKey, buildingId;
    // Set by the constructors of the kinds that have a window; null means that there is only the
    // building, if any.
    void (*opens)() = nullptr;
};
struct EventCompletionParameter_Order : TimesCondition {
    EventCompletionParameter_Order();
    int& Times() override { return OrderCount; }
    Ref<Sprite> OnGetIcon() override;
    int OrderCount = 0;
};
struct EventCompletionParameter_Trade : TimesCondition {
    EventCompletionParameter_Trade();
    int& Times() override { return TradeCount; }
    Ref<Sprite> OnGetIcon() override;
    int TradeCount = 0;
protected:
    // These events have the phase as their first value, as no id goes before it.
    bool Fits(const List<Value>& values) override { return IsPhase(values, 0, eventActionType); }
};
struct EventCompletionParameter_Rename : TimesCondition {
    EventCompletionParameter_Rename();
    int& Times() override { return ReNameNumber; }
    void OnJumpToTarget() override;
    int ReNameNumber = 0;
};
struct EventCompletionParameter_CleanObstacle : TimesCondition {
    EventCompletionParameter_CleanObstacle();
    int& Times() override { return CleanCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    NextStep OnNextStep() override;
    int CleanCount = 0;
};
struct EventCompletionParameter_Login : TimesCondition {
    EventCompletionParameter_Login();
    int& Times() override { return LoginNumber; }
    int LoginNumber = 0;
};
struct EventCompletionParameter_StoreLevelUp : TimesCondition {
    EventCompletionParameter_StoreLevelUp();
    int& Times() override { return number; }
    // Leaves the progress as it is, where the base class would set it to zero.
    void StartTaskEvent() override {}
    int Statistic() override;
    void OnJumpToTarget() override;
    int number = 0;
};
struct EventCompletionParameter_HoldParty : TimesCondition {
    EventCompletionParameter_HoldParty();
    int& Times() override { return number; }
    int number = 0;
};
struct EventCompletionParameter_TownHelp : TimesCondition {
    EventCompletionParameter_TownHelp();
    int& Times() override { return HelpCount; }
    int HelpCount = 0;
protected:
    bool Fits(const List<Value>& values) override { return IsPhase(values, 0, eventActionType); }
};
/// Always there: orders bring the next level nearer.
struct EventCompletionParameter_Upgrade : TimesCondition {
    EventCompletionParameter_Upgrade();
    int& Times() override { return OrderCount; }
    // Passes over place 0, so a count in the cell is ignored and OrderCount keeps its 99999.
    // OnWrite still writes the count first, which keeps the phase at place 1.
    void OnRead() override { ReadPhase(1); }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    NextStep OnNextStep() override;
    Ref<Sprite> OnGetIcon() override;
    string OnGetSketch() override;
    string OnGetDescription() override;
    int OrderCount = 99999;
};

/// "1101#4#Start": of one recipe, so many times; "-1" is any. If nothing else is said, it grows on fields.
struct RecipeCondition : TimesCondition {
    // No building id is handed on, since the jump looks for a farm by its type. A cell without a
    // phase, such as "1101#4", counts events of the phase Start.
    explicit RecipeCondition(const char* statisticsKey) : TimesCondition(statisticsKey, "", EventActionType::Start) {}
    virtual string& Recipe() = 0;
    void OnRead() override;
    void OnWrite() override;
    int Statistic() override;
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
protected:
    // The event must give the recipe first and the phase second. Production has its phase
    // elsewhere and Plant accepts more, so both override this.
    bool Fits(const List<Value>& values) override { return IsId(values, 0, Recipe()) && IsPhase(values, 1, eventActionType); }
};
struct EventCompletionParameter_Plant : RecipeCondition {
    EventCompletionParameter_Plant();
    string& Recipe() override { return PlantId; }
    int& Times() override { return PlantCount; }
    int Statistic() override;
    NextStep OnNextStep() override;
    string PlantId;
    int PlantCount = 0;
protected:
    bool Fits(const List<Value>& values) override;
};
struct EventCompletionParameter_Harvest : RecipeCondition {
    EventCompletionParameter_Harvest();
    string& Recipe() override { return PlantId; }
    int& Times() override { return HarvestCount; }
    NextStep OnNextStep() override;
    string PlantId;
    int HarvestCount = 0;
};
struct EventCompletionParameter_Production : RecipeCondition {
    EventCompletionParameter_Production();
    string& Recipe() override { return ProductionId; }
    int& Times() override { return ProductionCount; }
    void OnJumpToTarget() override;
    Ref<Sprite> OnGetIcon() override;
    NextStep OnNextStep() override;
    string ProductionId;
    int ProductionCount = 0;
protected:
    // Production events carry the phase at place 2, not 1, so the test of RecipeCondition would
    // read the wrong value.
    bool Fits(const List<Value>& values) override { return IsId(values, 0, ProductionId) && IsPhase(values, 2, eventActionType); }
};

/// "2021#1#Complete": a bakery that stands. It counts what the player owns, also what he built before.
struct EventCompletionParameter_Build : BaseEventCompletionParameter {
    void OnRead() override;
    void OnWrite() override;
    // Begins with what is there, not with zero: if one such building already counts, the progress
    // starts at 1.
    void StartTaskEvent() override { Progress(Recount()); }
    bool CheckTrigger(const List<Value>& values) override;
    bool IsComplete() override;
    int GetCheckMaxValue() override { return BuildCount; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    string OnGetSketch() override;
    NextStep OnNextStep() override;
    string BuildId;
    int BuildCount = 0;
    // This class does not derive from EventCountCondition, so it keeps a phase of its own.
    EventActionType eventActionType = EventActionType::Start;
    string errorText;    // what is wrong with the cell
private:
    // Only counts and changes nothing; storing the result as progress is left to the callers.
    int Recount() const;
};
/// "HuaCao#5": decorations of one kind.
struct EventCompletionParameter_BuildByTag : BaseEventCompletionParameter {
    void OnRead() override;
    void OnWrite() override;
    // Starts at zero even if such decorations are there already. The first event with this tag
    // then brings them all in, because CheckTrigger sets the whole count.
    void StartTaskEvent() override { Progress(0); }
    bool CheckTrigger(const List<Value>& values) override;
    int GetCheckMaxValue() override { return number; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    string tag;
    int number = 0;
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
    bool Fits(const List<Value>& values) override;
};
struct EventCompletionParameter_Sleep : EventCountCondition {
    // Does not go back to zero, so progress from before the start is kept.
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
    // Never below 1, so even "MaiTun#0" asks for one event.
    int GetCheckMaxValue() override { return std::max(number, 1); }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override;
    string unitId;
    int number = 1;
protected:
    // Compares the unit's id alone; a count or phase in the event would not matter.
    bool Fits(const List<Value>& values) override { return IsText(values, 0, unitId); }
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
    // Compared with the livability of the moment, so the value can also fall again if the town's
    // livability does.
    int GetCheckMaxValue() override { return Livability; }
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    NextStep OnNextStep() override;
    int Livability = 0;
};
/// All wishes of the neighbours together. It stands in the list while one is open and never ends itself.
struct EventCompletionParameter_TaskEventGroup : BaseEventCompletionParameter {
    // Even a value of 3 out of 3 does not finish it.
    bool IsComplete() override { return false; }
    int GetCheckValue() override;
    // The maximum is no fixed goal from a cell: it is counted on each call and moves as wishes
    // open.
    int GetCheckMaxValue() override;
    void OnJumpToTarget() override;
    bool OnIsCanJump() override { return true; }
    Ref<Sprite> OnGetIcon() override;
    string OnGetDescription() override;
};
