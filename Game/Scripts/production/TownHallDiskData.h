#pragma once
#include "save/BaseDiskData.h"

ENUM(UnitWorkState, Resting, Working, Preparing);

/// A place for a helper at all buildings of one kind.
struct TownHallBuildingSlotData : Object {
    string buildingId;
    int index = 0;
    bool IsUnlock = false;
    string unitId;    // who has it
    bool isWork = true;
};
/// One thing that a friend helps to make.
struct AnimalWorkingDatas : Object {
    string buildingUId;
    int workingIndex = 0;    // the slot there
    float vitalityCostPreparing = 0;
    UnitWorkState workState = UnitWorkState::Preparing;
};
/// How tired a friend is, in minutes of work.
struct AnimalVitalityData : Object {
    float VitalityCost() const { return vitalityCost; }
    void VitalityCost(float value) { vitalityCost = value; }
    void WorkingPreparing(const string& buildingUId, int slotIndex, float cost);
    bool WorkingStart(const string& buildingUId, int slotIndex);
    void WorkingEnd(const string& buildingUId, int slotIndex);
    UnitWorkState GetWorkState() const;
    float GetAnimalCostVitalityPreparing() const;

    float vitalityCost = 0;
    double lastUpdateDataTime = 0;    // minutes on the server's clock: since then he rests
    List<Ref<AnimalWorkingDatas>> animalWorkingDatas;
};

/// Who helps where, and who needs a rest.
struct TownHallDiskData : BaseDiskData {
    void OnLoadAfterHandle() override;
    List<Ref<TownHallBuildingSlotData>> GetSlotListByBuildingId(const string& buildingId) const {
        return slotDataDic.Get(buildingId);
    }
    List<Ref<TownHallBuildingSlotData>> InitSlotData(const string& buildingId, int count);
    void SetSlotUnitList(const string& buildingId, const List<string>& unitIds);
    Ref<AnimalVitalityData> GetAnimalVitalityData(const string& unitId);
    float GetAnimalCostVitality(const string& unitId) { return std::max(GetAnimalVitalityData(unitId)->vitalityCost, 0.0f); }
    void SetAnimalCostVitality(const string& unitId, float cost);
    void AnimalWorkingStart(const string& unitId, const string& buildingUId, int slotIndex);
    void AnimalWorkingStop(const string& unitId, const string& buildingUId, int slotIndex);
    bool IsWorking(const string& unitId) { return !GetAnimalVitalityData(unitId)->animalWorkingDatas.IsEmpty(); }
    bool IsPreparing(const string& unitId) const {
        auto data = animalVitalityDataMap.Get(unitId);
        return data && data->GetWorkState() == UnitWorkState::Preparing;
    }
    float GetAnimalCostVitalityPreparing(const string& unitId) {
        return GetAnimalVitalityData(unitId)->GetAnimalCostVitalityPreparing();
    }
    void ClearAllData() {
        slotDataDic.Clear();
        animalVitalityDataMap.Clear();
        SetDirty();
    }

    Dictionary<string, List<Ref<TownHallBuildingSlotData>>> slotDataDic;
    Dictionary<string, Ref<AnimalVitalityData>> animalVitalityDataMap;
};
