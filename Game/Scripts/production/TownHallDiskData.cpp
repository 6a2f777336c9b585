/*
 * Stores which units hold the slots of a building, how much vitality each unit has spent, and the
 * jobs that cost it. A job is entered as Preparing with a reserved cost, becomes Working when that
 * cost is charged, and is removed at its end. The methods of AnimalVitalityData do not mark the
 * save dirty, so their callers must.
 */
#include "production/TownHallDiskData.h"
#include "production/SLGDiskData.h"
#include "production/TownHallModule.h"
#include "save/DataFactory.h"

DESCRIBE(TownHallBuildingSlotData, Object, buildingId, index, IsUnlock, unitId, isWork);
DESCRIBE(AnimalWorkingDatas, Object, buildingUId, workingIndex, vitalityCostPreparing, workState);
DESCRIBE(AnimalVitalityData, Object, vitalityCost, lastUpdateDataTime, animalWorkingDatas);
DESCRIBE(TownHallDiskData, BaseDiskData, slotDataDic, animalVitalityDataMap);

// The returned test holds buildingUId by reference, so it must be used up while the caller's
// string is alive.
static auto At(const string& buildingUId, int slotIndex) {
    return [&buildingUId, slotIndex](const Ref<AnimalWorkingDatas>& work) {
        return work->buildingUId == buildingUId && work->workingIndex == slotIndex;
    };
}

void AnimalVitalityData::WorkingPreparing(const string& buildingUId, int slotIndex, float cost) {
    auto work = animalWorkingDatas.Add(New<AnimalWorkingDatas>());
    work->buildingUId = buildingUId;
    work->workingIndex = slotIndex;
    work->vitalityCostPreparing = cost;
}
bool AnimalVitalityData::WorkingStart(const string& buildingUId, int slotIndex) {
    auto work = animalWorkingDatas.Find(At(buildingUId, slotIndex));
    if (!work) return LogError("找不到工作数据，buildObjectUId: {0}, slotIndex: {1}", buildingUId, slotIndex), false;
    work->workState = UnitWorkState::Working;
    // The cost moves from reserved to spent: 10 spent and 20 reserved become 30 spent, and the
    // Working state keeps GetAnimalCostVitalityPreparing from counting the 20 again.
    vitalityCost += work->vitalityCostPreparing;
    Log("扣除体力{0}，当前已扣除体力{1}", work->vitalityCostPreparing, vitalityCost);
    return true;
}
void AnimalVitalityData::WorkingEnd(const string& buildingUId, int slotIndex) {
    animalWorkingDatas.RemoveWhere(At(buildingUId, slotIndex));
}
// One running job outweighs those still waiting.
UnitWorkState AnimalVitalityData::GetWorkState() const {
    if (animalWorkingDatas.IsEmpty()) return UnitWorkState::Resting;
    return animalWorkingDatas.Any([](auto& work) { return work->workState == UnitWorkState::Working; })
               ? UnitWorkState::Working
               : UnitWorkState::Preparing;
}
float AnimalVitalityData::GetAnimalCostVitalityPreparing() const {
    float sum = 0;
    for (auto& work : animalWorkingDatas)
        if (work->workState == UnitWorkState::Preparing) sum += work->vitalityCostPreparing;
    return sum;
}

// Replaces an earlier list together with its units. The returned list shares its slot objects with
// the stored one, so a change to a slot reaches the stored data.
List<Ref<TownHallBuildingSlotData>> TownHallDiskData::InitSlotData(const string& buildingId, int count) {
    auto& slots = slotDataDic[buildingId] = {};
    for (int i = 0; i < count; ++i) {
        auto slot = slots.Add(New<TownHallBuildingSlotData>());
        slot->buildingId = buildingId;
        slot->index = i;
        slot->IsUnlock = i == 0;
    }
    SetDirty();
    return slots;
}
void TownHallDiskData::SetSlotUnitList(const string& buildingId, const List<string>& unitIds) {
    auto* slots = slotDataDic.Find(buildingId);
    if (!slots) return;
    // With six slots and two units, slots 0 and 1 are filled and 2 to 5 emptied; units beyond the
    // last slot are dropped.
    for (int i = 0; i < slots->Count(); ++i) (*slots)[i]->unitId = i < unitIds.Count() ? unitIds[i] : string();
    SetDirty();
}

Ref<AnimalVitalityData> TownHallDiskData::GetAnimalVitalityData(const string& unitId) {
    if (auto known = animalVitalityDataMap.Get(unitId)) return known;
    auto data = animalVitalityDataMap[unitId] = New<AnimalVitalityData>();
    // Rest is counted from this time, so a new account must not start at 0.
    data->lastUpdateDataTime = TownHallModule::Now();
    SetDirty();
    return data;
}
void TownHallDiskData::SetAnimalCostVitality(const string& unitId, float cost) {
    GetAnimalVitalityData(unitId)->vitalityCost = cost;
    SetDirty();
}
void TownHallDiskData::AnimalWorkingStart(const string& unitId, const string& buildingUId, int slotIndex) {
    if (GetAnimalVitalityData(unitId)->WorkingStart(buildingUId, slotIndex))
        Log("生产开始工作：{0} {1} {2}", unitId, buildingUId, slotIndex);
    else LogError("工作开始失败，找不到工作数据：{0} {1} {2}", unitId, buildingUId, slotIndex);
    SetDirty();
}
void TownHallDiskData::AnimalWorkingStop(const string& unitId, const string& buildingUId, int slotIndex) {
    auto data = GetAnimalVitalityData(unitId);
    data->WorkingEnd(buildingUId, slotIndex);
    Log("{0} 工作完成 {1} {2}", unitId, buildingUId, slotIndex);
    // Rest begins only when the last job is gone.
    if (data->animalWorkingDatas.IsEmpty()) {
        data->lastUpdateDataTime = TownHallModule::Now();
        Log("{0} 进入休息时间： {1}", unitId, data->lastUpdateDataTime);
    }
    SetDirty();
}

/// Who helps with what is kept here only: all that is being made gets its helpers back.
void TownHallDiskData::OnLoadAfterHandle() {
    BaseDiskData::OnLoadAfterHandle();
    const auto productions = DataFactory::Instance()->slgDiskData;
    // The inner loop walks a copy because Remove changes the stored list. The productions must be
    // loaded by now, or waiting jobs would be dropped. A Working job without a production stays
    // until CheckAllVitality closes it.
    for (auto& [unitId, data] : animalVitalityDataMap)
        for (auto& work : List(data->animalWorkingDatas)) {
            if (auto made = productions->GetRunning(work->buildingUId, work->workingIndex)) made->unitsId.AddOnce(unitId);
            else if (work->workState == UnitWorkState::Preparing) data->animalWorkingDatas.Remove(work);    // it will never begin
        }
}
