/*
 * Keeps the list of friends who live here and answers questions about them from the save and the
 * config tables. Init builds the lookup tables at sign-in and counts the hearts. Moving in has two
 * halves: UnlockAnimal writes the record at once, while Introduce queues the show and leaves a
 * mark on each friend until it has ended at home. ResumeIntroductions finds the marks that are
 * left and queues those shows again. Most getters look up a SceneUnitCfg row, so they need an id
 * that the table knows.
 */
#include "animals/AnimalModule.h"
#include "animals/AnimalDiskData.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/GachaModule.h"
#include "items/ItemModule.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TreasureRewardWindow.h"
#include "progress/ObjectStateModule.h"
#include "tasks/TaskModule.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/UIRarityColorSettings.h"
#include "units/SceneActionModule.h"
#include "util/CheckActionList.h"

SUPPLY(AnimalModule);

// Runs again at each sign-in, so the tables are emptied or replaced first. Otherwise the ordered
// lists would hold each fruit twice after the second time.
void AnimalModule::Init() {
    animalFragmentPropsName.Clear();
    attributesUpMateriaType.Clear();
    // All three types get a list before the rows are sorted in, so a type without any fruit still
    // has an empty list to return.
    orderedAttributesUpMateria = {
        {AnimalAttributeType::Power, {}}, {AnimalAttributeType::Speed, {}}, {AnimalAttributeType::Skill, {}}};
    for (auto& row : AnimalInfoCfg::Instance()->ConfigList()) animalFragmentPropsName[row->NpcUnit] = row->StarUpMaterial;
    for (auto& row : AttributesUpgradeInfoCfg::Instance()->ConfigList()) {
        // The dictionary and the local name share one object, so the lines below fill the stored
        // entry.
        auto materia = attributesUpMateriaType[row->ID] = New<AttributesUpMateria>();
        materia->id = row->ID;
        materia->useNeedMoney = row->NeedMoney;
        materia->addValue = row->AddValue;
        materia->quality = row->Quality;
        materia->attributesState = row->AttributesType;
        orderedAttributesUpMateria.At(row->AttributesType).Add(row->ID);
    }
    // Needs the save to be read already. It counts quietly and puts the buffs of the town level
    // back in place.
    CheckAnimalFavorabilityLevel(true);
}
void AnimalModule::OnPlayerLeft() {
    // The selection goes in either case, even when the hearts are kept below.
    selectAnimData_UI = nullptr;
    if (NetModule->IsInited()) return;    // only gone to the menu: his friends stay
    favorabilityLevel = 0;
    favorabilityCount = 0;
}

// ---- who lives here

void AnimalModule::UnlockAnimal(List<string> ids, bool isShowWindow, string buildingUId, const Action<>& onCloseWindow) {
    // Whoever has come from the fountain was welcomed there. His house brings the stones that he would bring if it had
    // stood first
    int stones = 0;
    // Applies only to friends who come with a building. Those already known are taken off the
    // list, so they are neither unlocked nor introduced a second time.
    if (!buildingUId.empty())
        ids.RemoveWhere([&](auto& id) {
            const bool isKnown = CheckIsUnlockAnimal(id) && GachaModule->HasRarity(id);
            // The worth of all known friends is added up into one gift: two of them worth 5 and 10
            // stones would give a single entry of 15.
            if (isKnown) stones += GachaModule->GetRepeatedTurnToStoneCount(GachaModule->GetRarity(id));
            return isKnown;
        });
    if (stones > 0) {
        const auto gift = ItemCount::Of(ItemId::AnimalStone, stones);
        // The stones are in the bag at once and only their window waits. It is queued ahead of the
        // introductions below.
        ItemModule->AddItem(gift, CurrencySourceType::GachaCompensation);
        CheckActionList::AddAction(
            CheckActionKey::TaskList, {nullptr, [gift](CheckActionEnd end) { TreasureRewardWindow::ShowRewards({gift}, end); }});
    }
    for (auto& id : ids) UnlockAnimal(id);
    // With nobody left to introduce, the callback runs right away and does not wait for the window
    // with the stones.
    if (!isShowWindow || ids.IsEmpty()) return onCloseWindow();
    Introduce(ids, buildingUId, onCloseWindow);
}
static string SilentMark(const string& npcUnit) { return "Silent_" + npcUnit; }    // he has not introduced himself yet
// The marks are set before the show is queued, so friends whose show never gets its turn can still
// be found by ResumeIntroductions.
void AnimalModule::Introduce(const List<string>& ids, const string& buildingUId, const Action<>& onCloseWindow) {
    for (auto& id : ids) ObjectStateModule->Mark(SilentMark(id));
    SceneActionModule->SceneActionEvent->PostEvent(SceneActionEventName::UnlockNewNPCPerformanceStateChanged);
    CheckActionList::AddAction(CheckActionKey::TaskList, {this, [this, ids, buildingUId, onCloseWindow](CheckActionEnd end) {
        const Action<> ended = {this, [=, this] {
            // While a friend's town is being visited, the show does not count. The marks stay, the
            // whole group is queued anew, and only then does this action end. The callback waits
            // for the later show.
            if (SceneBuildModule->IsFriendMode()) {    // he has left in the middle of it
                Introduce(ids, buildingUId, onCloseWindow);
                return end();
            }
            for (auto& id : ids) ModuleControl::ObjectStateModule->UnMark(SilentMark(id));
            // The queue is released before the callback runs, so what the callback does cannot
            // hold up the actions behind it.
            end();
            onCloseWindow();
        }};
        SceneActionModule->RunUnlockNewNPCPerformance(
            ids, buildingUId, ended, ended);    // a show that fails must not hold up what waits behind it
    }});
}
void AnimalModule::ResumeIntroductions() {
    List<string> silent;
    for (auto& animal : GetUnlockAnimlist())
        if (ObjectStateModule->HasMark(SilentMark(animal->npcUnit))) silent.Add(animal->npcUnit);
    if (silent.IsEmpty()) return;
    for (auto& uid : PlayerModule->GetBuildingCompleteList()) {    // who share a house come together
        const auto house = PlayerModule->GetBuildingObjectSceneInfoVOByUId(uid);
        if (!house) continue;    // the island has brought it along, or it is sold
        // The filter also takes each match out of the silent list, so a friend linked to two
        // houses appears with the first one only. With A, B and C silent and a house linking A and
        // B, those two share a show.
        const auto ids = house->LinkSceneUnit.Where([&](auto& id) { return silent.Remove(id); });
        if (!ids.IsEmpty()) Introduce(ids, uid);
    }
    // Whoever no house has claimed comes alone, with an empty building id.
    for (auto& id : silent) Introduce({id}, "");
}
// Asking twice does no harm: the second call returns before the event, the statistic and the task
// are reached.
void AnimalModule::UnlockAnimal(string npcUnit) {
    if (CheckIsUnlockAnimal(npcUnit)) return Log("已解锁动物：{0}", npcUnit);
    if (!SceneUnitCfg::Instance()->HasData(npcUnit)) return LogError("SceneUnit表不存在动物 => {0}", npcUnit);
    auto animal = New<AnimData>();
    animal->npcUnit = npcUnit;
    // Each friend gets his own copy of the limits, so changing them for him leaves the config row
    // as it was. A unit without an info row keeps the default.
    if (auto info = AnimalInfoCfg::Instance(); info->HasData(npcUnit))
        animal->starLevelUpAddMaxValue = New<StarLevelUpAddMaxValue>(*info->GetData(npcUnit)->StarLevelUpAddMaxValue);
    // Must come before the event, so that listeners already find him among those who live here.
    AnimalDiskData()->UnlockAnimal(npcUnit, animal);
    AnimalEvent->PostEvent(AnimalEventName::UnlockingUnits);
    SceneBuildLinkModule->CheckNoBuildLinkSceneUnit(npcUnit, false);
    GameStatisticsModule->AddNumber(GameStatisticsKey::AnimalSettled, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::AnimalSettled, {int(EventActionType::Statistics)});
}
void AnimalModule::UnlockAllAnimal() {
    for (auto& id : GetAllAnimalsFromConfig())
        if (!CheckIsUnlockAnimal(id)) UnlockAnimal(id);
}
void AnimalModule::LockAnimal(const string& npcUnit) { AnimalDiskData()->LockAnimal(npcUnit); }
// Asks the record itself, so it can be true for a friend unknown to SceneUnitCfg, whom
// GetUnlockAnimlist leaves out.
bool AnimalModule::CheckIsUnlockAnimal(const string& npcUnit) const { return AnimalDiskData()->IsUnlockAnimal(npcUnit); }
void AnimalModule::CheckInSceneUnit() {
    for (auto& animal : GetUnlockAnimlist()) SceneBuildLinkModule->CheckNoBuildLinkSceneUnit(animal->npcUnit, false);
    TaskModule->CheckTaskNPC();
}

Ref<AnimData> AnimalModule::GetAnimalData(const string& npcUnit) const { return AnimalDiskData()->GetAnimalData(npcUnit); }
/// Whom only a newer game knows stays in the record, and comes out again there.
List<Ref<AnimData>> AnimalModule::GetUnlockAnimlist() const {
    return AnimalDiskData()->GetUnlockAnimlist().Where(
        [](auto& animal) { return SceneUnitCfg::Instance()->HasData(animal->npcUnit); });
}
// Keeps the order of the table. GetDefaultAnimal takes the second entry, so reordering the rows
// changes the default.
List<string> AnimalModule::GetAllAnimalsFromConfig() const {
    return SceneUnitCfg::Instance()->ConfigList().Select([](auto& row) { return row->SceneUnitId; });
}
List<string> AnimalModule::GetUnlockAnimalIdentityList() const {
    List<string> identities;
    for (auto& animal : GetUnlockAnimlist()) identities.AddOnce(animal->SceneUnitVO()->AnimalId);
    return identities;
}
// The entries are fresh objects that carry just the id and are not part of the record, so changes
// to them are not saved.
List<Ref<AnimData>> AnimalModule::GetNotUnlockAnimlist() const {
    List<Ref<AnimData>> strangers;
    for (auto& row : SceneUnitCfg::Instance()->ConfigList()) {
        if (row->NotManual) continue;
        // The missing row is only reported, and the unit still goes into the list.
        if (!row->IsNPC && !AnimalInfoCfg::Instance()->HasData(row->SceneUnitId)) LogError("动物表数据缺失{0}", row->SceneUnitId);
        if (!CheckIsUnlockAnimal(row->SceneUnitId)) strangers.Add(New<AnimData>())->npcUnit = row->SceneUnitId;
    }
    return strangers;
}
// Reads the row without testing it. Both callers pass ids that come from SceneUnitCfg or have been
// filtered by it.
static bool CanPlay(const string& unitId) { return !SceneUnitCfg::Instance()->GetData(unitId)->IsNPC; }
List<string> AnimalModule::GetUnlockPlayAnimList() const {
    return GetUnlockAnimlist().Select([](auto& animal) { return animal->npcUnit; }).Where(CanPlay);
}
// This is no mere query: it moves everybody in first, with the events, statistics and saved
// records that go with it.
List<string> AnimalModule::GetAllPlayAnimList() {
    UnlockAllAnimal();
    return GetAllAnimalsFromConfig().Where(CanPlay);
}

Ref<SceneUnitVO> AnimalModule::GetSceneUnitVO(const string& unitId) const { return SceneUnitCfg::Instance()->GetData(unitId); }
Rarity AnimalModule::GetSceneUnitRarity(const string& sceneUnitId) const {
    const auto row = GetSceneUnitVO(sceneUnitId);
    return row->IsNPC ? Rarity::NPC : row->Rarity;
}
// Uses the rarity in the row even for an NPC, whereas GetSceneUnitRarity answers Rarity::NPC for
// him.
Color AnimalModule::GetRarityColor(const string& unitId) const {
    return UIRarityColorSettings::Instance()->GetColor(GetSceneUnitVO(unitId)->Rarity);
}
List<string> AnimalModule::GetSpecialAnims(const string& unitId) const { return GetSceneUnitVO(unitId)->SpecialAnims; }
Ref<AnimalTalentData> AnimalModule::GetAnimalTalentData(const string& unitId, int starIndex) const {
    const auto stars = AnimalStarLevelUpCfg::Instance()->GetCSVData().Find(unitId);
    return stars ? stars->GetAnimalTalentData(starIndex) : nullptr;
}
void AnimalModule::SetSelectAnimData_UI(const Ref<AnimData>& animData) {
    Log("SetSelectAnimData_UI: {0}", animData ? animData->npcUnit : string());
    selectAnimData_UI = animData;
}

Ref<Sprite> AnimalModule::GetAvatar(const string& unitId) const { return GetSceneUnitVO(unitId)->GetIcon(); }
string AnimalModule::GetAvatarIdByUnitId(const string& unitId) const { return GetSceneUnitVO(unitId)->AvatarId; }
/// Another player may wear a face that this game does not know.
Ref<Sprite> AnimalModule::GetAvatarByAvatarId(const string& avatarId) const {
    // An empty id skips the first load, and both an empty and an unknown one end at the default
    // avatar.
    const auto face = avatarId.empty() ? nullptr : Load<Sprite>("Icon/SceneUnit/" + avatarId);
    return face ? face : Load<Sprite>("Icon/SceneUnit/" + PlayerModule->GetDefaultAvatarId());
}
