/*
 * Holds what sets the conditions for friends, races, walks, fossils and fish apart: their
 * statistic, building and phase, the form of their cell and their way of counting. OnRead takes
 * the parts of a cell by position, and OnWrite has to put them back in the same order. Some then
 * gather progress from events through CheckTrigger or Fits, while others override GetCheckValue
 * and ask a game module how things stand now. CanStillBeDone tells when the friends have no growth
 * left for a task.
 */
#include "tasks/conditions/GameConditions.h"
#include "animals/AnimData.h"
#include "animals/AnimalEncyclopediaWindow.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingShips.h"
#include "minigames/MiniGameModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/GameStatisticsModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "town/build/JumpTo.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

// The table finds them by these names
DESCRIBE(EachCondition, TimesCondition);
DESCRIBE(FishCondition, TimesCondition);
DESCRIBE(EventCompletionParameter_ParticipateSport, EachCondition);
DESCRIBE(EventCompletionParameter_Adventure, EachCondition);
DESCRIBE(EventCompletionParameter_RepairingFossils, EachCondition);
DESCRIBE(EventCompletionParameter_CultivateAnimals, AmountCondition);
DESCRIBE(EventCompletionParameter_IdentificationFossils, AmountCondition);
DESCRIBE(EventCompletionParameter_Mining, AmountCondition);
DESCRIBE(EventCompletionParameter_FossilCatalogNumber, AmountCondition);
DESCRIBE(EventCompletionParameter_AnimalBreakthrough, PhaseCondition);
DESCRIBE(EventCompletionParameter_AnimalSettled, PhaseCondition);
DESCRIBE(EventCompletionParameter_CollectShip, PhaseCondition);
DESCRIBE(EventCompletionParameter_CollectFishingRod, PhaseCondition);
DESCRIBE(EventCompletionParameter_RisingStar, PhaseCondition);
DESCRIBE(EventCompletionParameter_Interaction, PhaseCondition);
DESCRIBE(EventCompletionParameter_GiveGift, PhaseCondition);
DESCRIBE(EventCompletionParameter_AdventureStar, PhaseCondition);
DESCRIBE(EventCompletionParameter_HavingAnimals, PhaseCondition);
DESCRIBE(EventCompletionParameter_FishGrade, PhaseCondition);
DESCRIBE(EventCompletionParameter_HookFish, FishCondition);
DESCRIBE(EventCompletionParameter_SummonFish, FishCondition);
DESCRIBE(EventCompletionParameter_AnimalRisingStar, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_RankType, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_FishingCatalog, BaseEventCompletionParameter);

using Statistic = GameStatisticsKey;
EventCompletionParameter_ParticipateSport::EventCompletionParameter_ParticipateSport()
    : EachCondition(Statistic::ParticipateSport, BuildingObjectId::Stadium) {}
EventCompletionParameter_Adventure::EventCompletionParameter_Adventure()
    : EachCondition(Statistic::Adventure, BuildingObjectId::ExpeditionFlag) {}
EventCompletionParameter_RepairingFossils::EventCompletionParameter_RepairingFossils()
    : EachCondition("", BuildingObjectId::Museum, EventActionType::Start) {}
EventCompletionParameter_CultivateAnimals::EventCompletionParameter_CultivateAnimals()
    : AmountCondition(Statistic::CultivateAnimals) {
    opens = [] { AnimalEncyclopediaWindow::Instance()->Show(); };
}
EventCompletionParameter_IdentificationFossils::EventCompletionParameter_IdentificationFossils()
    : AmountCondition(Statistic::IdentificationFossils, BuildingObjectId::Museum) {}
EventCompletionParameter_Mining::EventCompletionParameter_Mining()
    : AmountCondition(Statistic::Mining, BuildingObjectId::Mining) {}
EventCompletionParameter_FossilCatalogNumber::EventCompletionParameter_FossilCatalogNumber()
    : AmountCondition("", BuildingObjectId::Museum) {}
EventCompletionParameter_AnimalBreakthrough::EventCompletionParameter_AnimalBreakthrough()
    : PhaseCondition(Statistic::AnimalBreakthrough) {}
EventCompletionParameter_AnimalSettled::EventCompletionParameter_AnimalSettled() : PhaseCondition(Statistic::AnimalSettled) {}
EventCompletionParameter_CollectShip::EventCompletionParameter_CollectShip() : PhaseCondition(Statistic::CollectShip) {}
EventCompletionParameter_CollectFishingRod::EventCompletionParameter_CollectFishingRod()
    : PhaseCondition(Statistic::CollectFishingRod) {}
EventCompletionParameter_RisingStar::EventCompletionParameter_RisingStar() : PhaseCondition(Statistic::RisingStar) {}
EventCompletionParameter_Interaction::EventCompletionParameter_Interaction() : PhaseCondition(Statistic::Interaction) {}
EventCompletionParameter_GiveGift::EventCompletionParameter_GiveGift() : PhaseCondition(Statistic::GiveGift) {
    opens = [] {    // a friend who is at home
        // The first of the two whose unit is in the scene is taken: the view goes there, then the
        // unit is selected and clicked. If neither is found, nothing happens.
        for (auto* id : {"XiaoHu", "Tumbro"})
            if (auto unit = UnitModule->GetSceneUnit(id)) {
                JumpTo::Point(unit->entity->Position());
                UnitModule->SelectSceneUnit(unit);
                return unit->ClickSceneUnit();
            }
    };
}
EventCompletionParameter_AdventureStar::EventCompletionParameter_AdventureStar()
    : PhaseCondition(Statistic::AdventureStar, BuildingObjectId::ExpeditionFlag) {}
EventCompletionParameter_HookFish::EventCompletionParameter_HookFish()
    : FishCondition(Statistic::HookFish, BuildingObjectId::Fishing) {}
EventCompletionParameter_SummonFish::EventCompletionParameter_SummonFish()
    : FishCondition(Statistic::SummonFish, "", EventActionType::Start) {}

// ---- friends

/// Who has grown up eats no more biscuits.
bool EventCompletionParameter_CultivateAnimals::CanStillBeDone() {
    // One unlocked friend below the highest level is enough. With nobody unlocked, Any finds none
    // and the answer is false.
    return AnimalModule->GetUnlockPlayAnimList().Any([](auto& id) { return !AnimalModule->GetAnimalData(id)->IsMaxLevel(); });
}
/// Those who have yet to come have all their stages before them.
bool EventCompletionParameter_AnimalBreakthrough::CanStillBeDone() {
    auto friends = AnimalModule->GetUnlockAnimlist();
    friends.AddRange(AnimalModule->GetNotUnlockAnimlist());
    // Adds up the stages that all friends have left and compares them with what the task still
    // lacks. If AdvancedLevel has 4 entries there are 5 stages, so friends at 5 and 3 leave 0 + 2
    // = 2. That is enough for a task at 3 of 5, but not for one at 1 of 5. NPCs add nothing, and a
    // finished task passes even when no stage is left, as it lacks 0.
    const int stages = AnimData::GetAnimalGlobalData()->AdvancedLevel.Count() + 1;
    const int left =
        friends.Sum([&](auto& animal) { return animal->SceneUnitVO()->IsNPC ? 0 : stages - animal->AdvancedLevel(); });
    return left >= GetCheckMaxValue() - GetCheckValue();
}

bool EventCompletionParameter_AdventureStar::CheckTrigger(const List<Value>& values) {
    const int stars = NumberAt(values, 0);
    // NumberAt gives -1 when the event tells no stars, and this must not be added. An event of
    // another phase is refused as well.
    if (stars <= 0 || !IsPhase(values, 1, eventActionType)) return false;
    // Adds the stars and not the events: 2 and then 1 make 3.
    Progress(Progress() + stars);
    return true;
}
void EventCompletionParameter_HavingAnimals::OnRead() {
    animalType = TaskHavingAnimalType(GetInt(0));
    count = GetInt(1);
    // The phase may be left out; then the one set by the constructor stays. "1#2" therefore gives
    // type 1 and count 2 and leaves the phase alone.
    if (HasData(2)) eventActionType = GetStringEnum<EventActionType>(2);
}
void EventCompletionParameter_HavingAnimals::OnWrite() {
    // The type must be written before the base adds its parts, because OnRead expects it at 0 and
    // the count at 1.
    WriteData(int(animalType));
    PhaseCondition::OnWrite();
}
int EventCompletionParameter_HavingAnimals::Statistic() {
    // Each type has a total of its own in the statistics. With 6 friends at the highest level,
    // "1#2#Statistics" stands at 6 of 2. Without a type there is no total to ask for, and the
    // task's own progress serves.
    switch (animalType) {
    case TaskHavingAnimalType::MaxLevel: return GameStatisticsModule->GetNumber(Statistic::HaveMaxLevelAnimal);
    case TaskHavingAnimalType::MaxFavorability: return GameStatisticsModule->GetNumber(Statistic::HaveMaxFavorabilityAnimal);
    case TaskHavingAnimalType::None: break;
    }
    return Progress();
}

void EventCompletionParameter_AnimalRisingStar::OnRead() {
    animalId = GetString(0);
    // "Fox" alone keeps the default of 2 stars. OnWrite always writes both parts, so it comes back
    // as "Fox#2".
    if (HasData(1)) starLevel = GetInt(1);
}
void EventCompletionParameter_AnimalRisingStar::OnWrite() {
    WriteData(animalId);
    WriteData(starLevel);
}
bool EventCompletionParameter_AnimalRisingStar::CheckTrigger(const List<Value>& values) {
    // Without an animalId any friend's event will do, but it must name him, since his stars are
    // looked up by that name.
    if (values.IsEmpty() || !values[0].IsText() || (!animalId.empty() && !IsText(values, 0, animalId))) return false;
    const auto risen = AnimalModule->GetAnimalData(values[0].ToText());
    const int stars = risen ? risen->StarLevel() : 0;
    // The stars are the state reached, so they replace the progress and are not added to it. When
    // any friend counts, the best is kept: if one has 3 and another rises to 1, it stays at 3.
    Progress(animalId.empty() ? std::max(Progress(), stars) : stars);
    return true;
}
void EventCompletionParameter_AnimalRisingStar::OnJumpToTarget() {
    if (animalId.empty()) AnimalEncyclopediaWindow::Instance()->Show();
    else AnimalInfoWindow::ShowAnimal(animalId);
}

// ---- fish

/// To the boats as soon as he can pay for one, else to the sea.
void EventCompletionParameter_CollectShip::OnJumpToTarget() {
    if (FishingShipWindow::HasSomethingToBuy()) FishingShipWindow::Instance()->Show();
    else PhaseCondition::OnJumpToTarget();
}
void FishCondition::OnRead() {
    fishId = GetString(0);
    fishCount = GetInt(1);
    ReadPhase(2);
}
void FishCondition::OnWrite() {
    // The fish goes first, as OnRead takes it from part 0 and the count from part 1.
    WriteData(fishId);
    TimesCondition::OnWrite();
}
bool FishCondition::Fits(const List<Value>& values) {
    // "-1" accepts even an event that tells nothing, so this comes before the values are looked
    // at.
    if (fishId == "-1") return true;
    if (values.IsEmpty() || !values[0].IsText()) return false;
    const string unit = values[0].ToText();
    // "Fish_1101" without its first five characters is "1101". The length is asked first, because
    // substr(5) would throw on a shorter text such as "1101".
    return unit.size() > 5 && unit.substr(5) == fishId;
}
int EventCompletionParameter_HookFish::Statistic() {
    // For any fish the overall total is read, for a single one the number kept under its id.
    return fishId == "-1" ? GameStatisticsModule->GetNumber(Statistic::HookFish)
                          : GameStatisticsModule->GetNumber(Statistic::HookFish, fishId);
}

void EventCompletionParameter_FishingCatalog::OnRead() {
    areaId = GetString(0);
    percent = GetInt(1);
}
void EventCompletionParameter_FishingCatalog::OnWrite() {
    WriteData(areaId);
    WriteData(percent);
}
float EventCompletionParameter_FishingCatalog::Percent() const {
    // Rounds to a tenth of a percent before the comparison: 0.4996 becomes 50 and meets
    // "Beach#50", while 0.4994 becomes 49.9 and does not. GetCheckValue cuts off the fraction, so
    // the latter shows as 49.
    return float(std::nearbyint(double(FishingModule->GetFishCatalogProgress(areaId)) * 1000) / 1000) * 100;
}
// The level itself is the value, so what was reached before the task began counts too, and no
// event has to raise it.
int EventCompletionParameter_FishGrade::GetCheckValue() { return BuiltInGameModule->GetCurrentLevel("Fishing"); }

// ---- races and fossils

void EventCompletionParameter_RankType::OnRead() { rankType = int(GetStringEnum<RankType>(0)); }
void EventCompletionParameter_RankType::OnWrite() { WriteData(RankType(rankType)); }
/// A league once reached stays so: the next week begins in the lowest, and he may not have taken his reward yet.
int EventCompletionParameter_RankType::GetCheckValue() {
    const int league = int(AnimalSportsMeetingModule->RankType());
    // Asking for the value also records it. With a goal of 3, a league of 3 saves 3, and a later
    // league of 0 still gives max(0, 3) = 3. The league must therefore be asked for at least once
    // while it is held. Repeated calls cost no further save, as Progress skips a value that has
    // not changed.
    if (league >= rankType) Progress(rankType);
    return std::max(league, Progress());
}
string EventCompletionParameter_RankType::GetCheckValueString() {
    // Names the value from GetCheckValue and not the present league, so a goal once reached is
    // still shown as reached in a new week.
    return RankTypeItemCfg::Instance()->GetRankTypeName(RankType(GetCheckValue()));
}
string EventCompletionParameter_RankType::GetCheckValueMaxString() {
    return RankTypeItemCfg::Instance()->GetRankTypeName(RankType(rankType));
}
// Counts what is unlocked now, so entries from before the task count as well and the stored
// progress plays no part.
int EventCompletionParameter_FossilCatalogNumber::GetCheckValue() { return MiniGameModule->GetUnlockPuzzleManual().Count(); }
