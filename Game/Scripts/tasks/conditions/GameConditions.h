#pragma once
#include "tasks/conditions/SocialConditions.h"

enum class TaskHavingAnimalType : int;

// What concerns friends' growth, races, walks, fossils and fish

/// "3": each event is one.
struct EachCondition : TimesCondition {
    using TimesCondition::TimesCondition;
    int& Times() override { return count; }
    int count = 0;
};
struct EventCompletionParameter_ParticipateSport : EachCondition {
    EventCompletionParameter_ParticipateSport();
};
struct EventCompletionParameter_Adventure : EachCondition {
    EventCompletionParameter_Adventure();
};
/// A piece that was put in its place; the event tells no more.
struct EventCompletionParameter_RepairingFossils : EachCondition {
    EventCompletionParameter_RepairingFossils();
    int GetCheckValue() override { return Progress(); }
};

struct EventCompletionParameter_CultivateAnimals : AmountCondition {
    EventCompletionParameter_CultivateAnimals();
    bool CanStillBeDone() override;
};
struct EventCompletionParameter_IdentificationFossils : AmountCondition {
    EventCompletionParameter_IdentificationFossils();
};
struct EventCompletionParameter_Mining : AmountCondition {
    EventCompletionParameter_Mining();
};

struct EventCompletionParameter_AnimalBreakthrough : PhaseCondition {
    EventCompletionParameter_AnimalBreakthrough();
    bool CanStillBeDone() override;
};
struct EventCompletionParameter_AnimalSettled : PhaseCondition {
    EventCompletionParameter_AnimalSettled();
};
struct EventCompletionParameter_CollectShip : PhaseCondition {
    EventCompletionParameter_CollectShip();
    void OnJumpToTarget() override;
};
struct EventCompletionParameter_CollectFishingRod : PhaseCondition {
    EventCompletionParameter_CollectFishingRod();
};
struct EventCompletionParameter_RisingStar : PhaseCondition {
    EventCompletionParameter_RisingStar();
};
struct EventCompletionParameter_Interaction : PhaseCondition {
    EventCompletionParameter_Interaction();
};
struct EventCompletionParameter_GiveGift : PhaseCondition {
    EventCompletionParameter_GiveGift();
};
/// The event tells how many stars are new, and then its phase.
struct EventCompletionParameter_AdventureStar : PhaseCondition {
    EventCompletionParameter_AdventureStar();
    bool CheckTrigger(const List<Value>& values) override;
};
/// "1#2#Statistics": two friends at their highest level.
struct EventCompletionParameter_HavingAnimals : PhaseCondition {
    EventCompletionParameter_HavingAnimals() : PhaseCondition("") {}
    void OnRead() override;
    void OnWrite() override;
    int Statistic() override;
    TaskHavingAnimalType animalType{};
protected:
    bool Fits(const List<Value>& values) override {
        return NumberAt(values, 0) == int(animalType) && IsPhase(values, 1, eventActionType);
    }
};

/// "1101#3": of one fish, so many; "-1" is any. Events tell the fish as a unit: five letters, then its id.
struct FishCondition : TimesCondition {
    using TimesCondition::TimesCondition;
    int& Times() override { return fishCount; }
    void OnRead() override;
    void OnWrite() override;
    string fishId;
    int fishCount = 0;
protected:
    bool Fits(const List<Value>& values) override;
};
struct EventCompletionParameter_HookFish : FishCondition {
    EventCompletionParameter_HookFish();
    int Statistic() override;
};
struct EventCompletionParameter_SummonFish : FishCondition {
    EventCompletionParameter_SummonFish();
};

/// "Fox#2": the stars that he has gained. Without a friend: whoever has most.
struct EventCompletionParameter_AnimalRisingStar : BaseEventCompletionParameter {
    void OnRead() override;
    void OnWrite() override;
    bool CheckTrigger(const List<Value>& values) override;
    int GetCheckMaxValue() override { return starLevel; }
    bool OnIsCanJump() override { return true; }
    void OnJumpToTarget() override;
    string animalId;
    int starLevel = 2;
};

// No event: they look at how things are
struct EventCompletionParameter_RankType : BaseEventCompletionParameter {
    void OnRead() override;
    void OnWrite() override;
    int GetCheckValue() override;
    int GetCheckMaxValue() override { return rankType; }
    string GetCheckValueString() override;
    string GetCheckValueMaxString() override;
    int rankType = 0;
};
struct EventCompletionParameter_FossilCatalogNumber : AmountCondition {
    EventCompletionParameter_FossilCatalogNumber();
    int GetCheckValue() override;
};
struct EventCompletionParameter_FishGrade : PhaseCondition {
    EventCompletionParameter_FishGrade() : PhaseCondition("") {}
    int GetCheckValue() override;
};
/// "Beach#50": how much of an area's catalogue is known, in percent.
struct EventCompletionParameter_FishingCatalog : BaseEventCompletionParameter {
    void OnRead() override;
    void OnWrite() override;
    void StartTaskEvent() override { Progress(0); }
    bool IsComplete() override { return Percent() >= float(percent); }
    int GetCheckValue() override { return int(Percent()); }
    int GetCheckMaxValue() override { return percent; }
    string areaId;
    int percent = 0;
private:
    float Percent() const;
};
