/*
 * Lets the units in building slots help with production and charges their vitality for it. For one
 * production the calls run from OnProduceAddUnit, which reserves the cost, through
 * OnProduceTimeStart, which charges it, to OnProduceTimeEnd, which closes the job; they do nothing
 * for data without helpers. CheckAllVitality closes jobs whose countdown is gone and gives
 * vitality back over time. Slots, jobs and costs are kept in TownHallDiskData, while livability
 * sets how many slots are open and how many helpers one production may have.
 */
#include "production/TownHallModule.h"
#include "animals/AnimalModule.h"
#include "animals/AnimData.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TimeModule.h"
#include "tasks/TaskModule.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "ui/AlertWindow.h"

SUPPLY(TownHallModule);

// Turns seconds into minutes. lastUpdateDataTime is stored on this same scale, so the two can be
// subtracted directly.
double TownHallModule::Now() { return ModuleControl::TimeModule->GetOATimeValue_S() / 60; }
static string NameOfBuilding(const string& id) { return BuildingObjectSceneInfoCfg::Instance()->GetData(id)->BuildingName; }

// ---- places

List<Ref<TownHallBuildingSlotData>> TownHallModule::GetSlotListByBuildingId(const string& buildingId) {
    const int count = buildingId == BuildingObjectId::Farm ? 12 : 6;
    auto slots = TownHallDiskData()->GetSlotListByBuildingId(buildingId);
    // A new building, or one with a list shorter than count, gets a fresh set of slots without
    // units.
    if (slots.Count() < count) slots = TownHallDiskData()->InitSlotData(buildingId, count);
    const int livability = PlayerModule->GetLivability();
    const auto opens = BuildingObject_TownHallCfg::Instance()->GetData(buildingId)->UnlockSlotLivability;
    for (auto& slot : slots) {
        // The state is worked out anew at each call from the current livability. A slot without a
        // configured threshold keeps the state it had.
        if (slot->index < opens.Count()) slot->IsUnlock = float(livability) >= opens[slot->index];
        else
            LogError("没有配置宜居度解锁数据：{0}  请检查表格 BuildingObject_TownHallCfg  => {1}", buildingId,
                NameOfBuilding(buildingId));
    }
    return slots;
}
// Empty slots are skipped, so positions in the result need not match slot indexes: units in slots
// 0 and 3 come back as entries 0 and 1.
List<string> TownHallModule::GetSlotUnitList(const string& buildingId) {
    return GetSlotListByBuildingId(buildingId).Select([](auto& slot) { return slot->unitId; }).Where([](auto& unit) {
        return !unit.empty();
    });
}
int TownHallModule::GetUnlockSlotCount(const string& buildingId) {
    return GetSlotListByBuildingId(buildingId).Where([](auto& slot) { return slot->IsUnlock; }).Count();
}

void TownHallModule::SetSlotUnitList(string buildingId, List<string> unitIds) {
    // Grouping by the old building means that each is rewritten and announced once, however many
    // units leave it.
    Dictionary<string, List<string>> leaving;    // who worked elsewhere
    for (auto& unit : unitIds)
        if (const string place = GetWorkingBuildingId(unit); !place.empty() && place != buildingId) leaving[place].AddOnce(unit);
    for (auto& [place, units] : leaving) {
        auto rest = GetSlotUnitList(place);
        for (auto& unit : units) rest.Remove(unit);
        // The units that remain close up: when the one in slot 0 leaves, the next takes slot 0.
        TownHallDiskData()->SetSlotUnitList(place, rest);
        TownHallEvent->PostEvent(TownHallEventName::SetSlotUnitList, place);
    }
    GetSlotListByBuildingId(buildingId);    // makes the places of a new building
    // Without a stored list for the building this call would return and write nothing.
    TownHallDiskData()->SetSlotUnitList(buildingId, unitIds);
    TownHallEvent->PostEvent(TownHallEventName::SetSlotUnitList, buildingId);
}

List<string> TownHallModule::GetUnlockBuildingList() const {
    return BuildingObject_CombineCfg::Instance()->GetBuildingList().Where(
        [](auto& id) { return ModuleControl::PlayerModule->GetBuildingObjectCount(id) >= 1; });
}
List<string> TownHallModule::GetUnitList() const { return AnimalModule->GetUnlockPlayAnimList(); }
string TownHallModule::GetWorkingBuildingId(const string& unitId) {
    if (unitId.empty()) return {};
    // Answers are remembered, the empty one included, so a unit without a place does not cause a
    // search through the buildings at each call.
    if (auto* known = unitLinkBuildingId.Find(unitId)) return *known;
    for (auto& building : GetUnlockBuildingList())
        if (GetSlotUnitList(building).Contains(unitId)) return unitLinkBuildingId[unitId] = building;
    return unitLinkBuildingId[unitId] = {};
}
int TownHallModule::GetUnlockWorkingNumber(const string& buildingId) const {
    const auto opens = BuildingObject_TownHallCfg::Instance()->GetData(buildingId)->UnlockWorkingLivability;
    if (opens.IsEmpty())
        LogError(
            "没有配置镇公所数据：{0}  请检查表格 BuildingObject_TownHallCfg  => {1}", buildingId, NameOfBuilding(buildingId));
    const float livability = float(PlayerModule->GetLivability());
    // Each threshold reached allows one more helper: with thresholds of 0, 50 and 100, a
    // livability of 60 gives 2.
    return opens.Where([=](float from) { return from <= livability; }).Count();
}

void TownHallModule::CheckUnlockSlot(const Ref<TownHallBuildingSlotData>& slot) {
    static constexpr int price = 20;
    if (slot->IsUnlock) return;
    const string content = Format("是否花费<color=#2C7640>{0}{1}</color>解锁槽位", price, ItemModule->GetItemName(ItemId::Shell));
    AlertWindow::Show({.content = content, .confirmAction = {this, [this, slot] {
        slot->IsUnlock = true;    // free of charge: livability may lock it again with the next look
        TownHallDiskData()->SetDirty();
        TownHallEvent->PostEvent(TownHallEventName::UnlockSlot, slot);
    }}});
}

// ---- work

List<string> TownHallModule::GetCanWorkingTownHallBuildingSlotDatas(const string& combineId) {
    const auto buildings = BuildingObject_CombineCfg::Instance()->GetData(combineId)->BuildingIds();
    List<string> helpers;
    if (buildings.IsEmpty()) return helpers;
    const float need = BuildingObject_CombineCfg::Instance()->GetData(combineId)->NeedTime;
    const auto record = TownHallDiskData();
    // Only the first building of the recipe supplies helpers, in the order of its slots.
    for (auto& unit : GetSlotUnitList(buildings[0])) {
        if (!AnimalModule->GetAnimalData(unit)) continue;
        const float left = GetAnimalVitality(unit), reserved = record->GetAnimalCostVitalityPreparing(unit);
        Log("当前已扣除体力：{0}  当前体力： {1}  预扣除体力：{2}  所需体力：{3}", record->GetAnimalCostVitality(unit), left,
            reserved, need);
        // Spent vitality is already out of left, and reserved covers jobs that have not begun.
        // With 100 in full, 30 spent and 20 reserved, 50 remain, so a need of 50 still passes.
        // Buffs on the cost are not considered yet.
        if (need <= left - reserved) helpers.Add(unit);
    }
    // Surplus helpers are cut from the end, so units in earlier slots are preferred.
    const int most = helpers.IsEmpty() ? 0 : GetUnlockWorkingNumber(buildings[0]);
    while (helpers.Count() > most) helpers.RemoveAt(helpers.Count() - 1);
    return helpers;
}

bool TownHallModule::HasHelpers(const string& buildingUId, const Ref<BaseCombineData>& data) const {
    return data && !data->unitsId.IsEmpty() && !PlayerModule->GetBuildingObjectId(buildingUId).empty();
}

void TownHallModule::OnProduceAddUnit(const string& buildingUId, const Ref<BaseCombineData>& data) {
    if (!HasHelpers(buildingUId, data)) return;
    const float need = BuildingObject_CombineCfg::Instance()->GetData(data->combineId)->NeedTime;
    for (auto& unit : data->unitsId) {
        Log("预备工作开始：{0} Index: {1}", unit, data->SlotIndex());
        // The cost is fixed here, buffs included; the start charges this stored amount and does
        // not work it out again.
        TownHallDiskData()->GetAnimalVitalityData(unit)->WorkingPreparing(
            buildingUId, data->SlotIndex(), CheckCostVitality(need, buildingUId, data, unit));
    }
    // WorkingPreparing leaves the save unmarked, so it is done once for all the units.
    TownHallDiskData()->SetDirty();
    GameStatisticsModule->AddNumber(GameStatisticsKey::TownHelp, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::TownHelp, {int(EventActionType::Start)});
}

float TownHallModule::CheckCostVitality(
    float need, const string& buildingUId, const Ref<BaseCombineData>& data, const string& unitId) {
    // This member carries the percentage through the event, where buffs can change it. It must be
    // reset first, or a change made for the previous unit would carry over. Left at 100, a need of
    // 30 costs 30.
    costVitalityPercentCache = 100;
    BuffModule->TriggerBuffEvent(BuffEventType::CheckCostVitality, buildingUId, data, unitId);
    const float cost = costVitalityPercentCache / 100 * need;
    Log("体力消耗 => 变动百分比：{0}% * {1} = {2}", costVitalityPercentCache, need, cost);
    return cost;
}

void TownHallModule::OnProduceTimeStart(const string& buildingUId, const Ref<BaseCombineData>& data) {
    if (!HasHelpers(buildingUId, data)) return;
    data->OnProduceTimeStart();
    // Relies on the records made by OnProduceAddUnit; where one is missing, an error is logged and
    // nothing is charged.
    for (auto& unit : data->unitsId) TownHallDiskData()->AnimalWorkingStart(unit, buildingUId, data->SlotIndex());
    BuffModule->TriggerBuffEvent(BuffEventType::CostUnitVitality, buildingUId, data);
}
void TownHallModule::OnProduceTimeEnd(const string& buildingUId, const Ref<BaseCombineData>& data) {
    if (!HasHelpers(buildingUId, data)) return;
    // If CheckAllVitality has closed a job first, the removal finds no match.
    for (auto& unit : data->unitsId) TownHallDiskData()->AnimalWorkingStop(unit, buildingUId, data->SlotIndex());
    TaskModule->TriggerTaskEvent(TaskEventType::TownHelp, {int(EventActionType::Complete)});
}

// ---- rest

float TownHallModule::GetAnimalVitality(const string& unitId) const {
    auto animal = AnimalModule->GetAnimalData(unitId);
    // Even this const getter can add to the save: GetAnimalCostVitality creates an account for a
    // unit that has none.
    return animal ? animal->GetVitality() - TownHallDiskData()->GetAnimalCostVitality(unitId) : 0;
}
float TownHallModule::GetAnimalVitalityPercent(const string& unitId) const {
    auto animal = AnimalModule->GetAnimalData(unitId);
    const float most = animal ? animal->GetVitality() : 0;
    // An unknown animal has a maximum of 0 here, and the test keeps that from becoming a division
    // by zero.
    return most > 0 ? GetAnimalVitality(unitId) / most : 0;
}

void TownHallModule::CheckAllVitality() {
    // Lets through at most one pass per second of Frame::time; a negative lastCheckTime lets the
    // next call through at once.
    if (lastCheckTime >= 0 && Frame::time - lastCheckTime < 1) return;
    lastCheckTime = Frame::time;
    const double now = Now();
    auto record = TownHallDiskData();
    for (auto& unit : GetUnitList()) {
        auto account = record->GetAnimalVitalityData(unit);
        // The copy keeps the loop valid while AnimalWorkingStop removes entries, and keeps alive
        // the record whose buildingUId is passed on by reference.
        for (auto& work : List(account->animalWorkingDatas))
            if (work->workState == UnitWorkState::Working &&
                !SLGDiskData()->HasProduceCountdownTime(SLGModule->GetProduceTimeId(work->buildingUId, work->workingIndex)))
                record->AnimalWorkingStop(unit, work->buildingUId, work->workingIndex);
        // Tested after finished jobs are closed, so their state no longer counts. A unit whose
        // jobs are all still Preparing goes on resting.
        if (GetWorkingState(unit) == UnitWorkState::Working) continue;
        // The subtraction is done in double, before narrowing to float, to keep small differences
        // between large clock values. A stop just above may have stored a time slightly later than
        // now; max turns that into 0. Ten minutes at a time scale of 1 give back 5, so a cost of
        // 12 falls to 7.
        const float rested =
            std::max(float(now - account->lastUpdateDataTime), 0.0f) * 0.5f * TimeModule->GetTimeScale(TimeScaleKey::Vitality);
        auto animal = AnimalModule->GetAnimalData(unit);
        record->SetAnimalCostVitality(
            unit, std::clamp(account->vitalityCost - rested, 0.0f, animal ? animal->GetVitality() : 0.0f));
        // Moving the mark forward keeps the same minutes from being counted again in the next
        // pass.
        account->lastUpdateDataTime = now;
    }
}

Dictionary<string, Ref<AnimalVitalityData>> TownHallModule::GetAnimalVitalityData(const string& buildingId) {
    Dictionary<string, Ref<AnimalVitalityData>> accounts;
    if (!GetUnlockBuildingList().Contains(buildingId)) return LogError("没有这个建筑物：{0}", buildingId), accounts;
    // These are the stored accounts themselves, so a change made through the result changes the
    // saved data.
    for (auto& unit : GetSlotUnitList(buildingId)) accounts[unit] = TownHallDiskData()->GetAnimalVitalityData(unit);
    return accounts;
}

// ---- what it brings

int TownHallModule::GetAnimalTalentLevelByBuilding(const string& unitId, const string& buildingId) const {
    auto animal = AnimalModule->GetAnimalData(unitId);
    // Matching building tags count as level 1; an unknown animal or another tag gives 0.
    return animal &&
                   animal->AnimalInfoVO()->BuildingTag == BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingTag
               ? 1
               : 0;
}
int TownHallModule::GetAnimalTalentLevelByCombineId(const string& unitId, const string& combineId) const {
    auto animal = AnimalModule->GetAnimalData(unitId);
    return animal ? animal->GetMatchAnimalTalentLevelByCombineId(combineId) : 0;
}
float TownHallModule::GetAnimalEfficiency(const List<string>& unitIds) const {
    float sum = 0;
    for (auto& unit : unitIds)
        if (auto animal = AnimalModule->GetAnimalData(unit)) sum += animal->GetProduceToMagnification();
    return sum;
}
float TownHallModule::GetBuffStage(const string& buildingId) {
    const auto units = GetSlotUnitList(buildingId);
    Log("设置动物：{0}", units.Count());
    if (units.IsEmpty()) return 0;
    // Exhausted units are left out. Two units with vitality left and magnifications of 0.1 and
    // 0.15 give a stage of 25.
    const float stage = GetAnimalEfficiency(units.Where([this](auto& unit) {
        if (!AnimalModule->GetAnimalData(unit)) LogError("?????????");
        return GetAnimalVitalityPercent(unit) > 0;
    })) * 100;
    Log("设置动物：{0}%", stage);
    return stage;
}
void TownHallModule::UpdateBuffState(const string& buildingId) {
    // The building id is part of the buff id, so each building's buff changes on its own. A stage
    // of 0, from no units or only exhausted ones, removes it.
    const string buff = string(BuffId::BuildingBuff) + buildingId;
    if (const float stage = GetBuffStage(buildingId); stage > 0)
        BuffModule->UpdateBuff(buff, ToInt(stage), UpdateBuffType::Stage);
    else BuffModule->RemoveBuff(buff);
}
