#pragma once
#include "tasks/conditions/TownConditions.h"

// What concerns others: friends, guild, fountain, studies

/// "3": so many. Each event says how many at once.
struct AmountCondition : TimesCondition {
    using TimesCondition::TimesCondition;
    int& Times() override { return number; }
    bool CheckTrigger(const List<Value>& values) override;
    int number = 0;
};
/// "3#Statistics": an event counts if it tells the same phase; a cell without one means the beginning.
struct PhaseCondition : TimesCondition {
    explicit PhaseCondition(const char* statisticsKey, const char* buildingId = "")
        : TimesCondition(statisticsKey, buildingId, EventActionType::Start) {}
    int& Times() override { return count; }
    int count = 0;
protected:
    bool Fits(const List<Value>& values) override { return IsPhase(values, 0, eventActionType); }
};

struct EventCompletionParameter_Socializing_Watering : AmountCondition {
    EventCompletionParameter_Socializing_Watering();
};
struct EventCompletionParameter_Socializing_GivingProps : AmountCondition {
    EventCompletionParameter_Socializing_GivingProps();
};
struct EventCompletionParameter_Socializing_UseShipHelp : AmountCondition {
    EventCompletionParameter_Socializing_UseShipHelp();
};
struct EventCompletionParameter_Gacha : AmountCondition {
    EventCompletionParameter_Gacha();
};
struct EventCompletionParameter_GuildAssistance : AmountCondition {
    EventCompletionParameter_GuildAssistance();
};
struct EventCompletionParameter_MarketPurchase : AmountCondition {
    EventCompletionParameter_MarketPurchase();
};
/// Also what was studied before the task began.
struct EventCompletionParameter_ScientificResearch : AmountCondition {
    EventCompletionParameter_ScientificResearch();
    bool CheckTrigger(const List<Value>&) override { return false; }
    int GetCheckValue() override { return Statistic(); }
    NextStep OnNextStep() override;
};
struct EventCompletionParameter_JoinTheGuild : BaseEventCompletionParameter {
    void StartTaskEvent() override { Progress(0); }
    int GetCheckValue() override;
    bool OnIsCanJump() override { return true; }
    void OnJumpToTarget() override;
};
/// Start: friends he has asked. Complete: those he has accepted. Statistics: all that he has, whoever has asked.
struct EventCompletionParameter_Friend : PhaseCondition {
    EventCompletionParameter_Friend();
};
struct EventCompletionParameter_GuildMission : PhaseCondition {
    EventCompletionParameter_GuildMission();
};
