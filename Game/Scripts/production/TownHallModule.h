/*
 * Declares the module that gives friends places in buildings and accounts for their work, vitality
 * and talent. Who works where is read from TownHallDiskData; the module itself holds two lookup
 * dictionaries, a time and a vitality percentage. The production calls take a building uid, while
 * the slot calls take a building id. Changes to slots are announced through TownHallEvent.
 */
#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "production/TownHallDiskData.h"

struct BaseCombineData;

struct TownHallEventName {
    // Carries the slot itself, whereas SetSlotUnitList carries just the id of the building whose
    // list changed.
    static constexpr Event<Ref<TownHallBuildingSlotData>> UnlockSlot = "UnlockSlot";
    static constexpr Event<string> SetSlotUnitList = "SetSlotUnitList";
};

/// Gives friends work. They make things faster, get tired by it, and rest afterwards.
struct TownHallModule : BaseModule {
    // The lookups belong to the player who leaves; without this the next one could be answered
    // from them.
    void OnPlayerLeft() override { ClearSelectCache(); }
    static double Now();    // minutes on the server's clock

    // Places
    List<Ref<TownHallBuildingSlotData>> GetSlotListByBuildingId(const string& buildingId);
    List<string> GetSlotUnitList(const string& buildingId);
    int GetUnlockSlotCount(const string& buildingId);
    // A friend holds one place at a time: putting Owl into 2031 takes him out of 2021, and both
    // buildings are announced. The arguments are copies, so they stay intact while the stored
    // lists change.
    void SetSlotUnitList(string buildingId, List<string> unitIds);
    List<string> GetUnlockBuildingList() const;
    List<string> GetUnitList() const;
    string GetWorkingBuildingId(const string& unitId);
    // Empties the two lookups and nothing that is saved, so it can be called between any two
    // assignments.
    void ClearSelectCache() {
        unitLinkBuildingId.Clear();
        animalTalentLevelByBuilding.Clear();
    }
    int GetUnlockWorkingNumber(const string& buildingId) const;
    // The same limit for each building; the id has no influence yet.
    int GetMaxWorkingNumber(const string& buildingId) const { return 3; }
    void CheckUnlockSlot(const Ref<TownHallBuildingSlotData>& slot);

    // Work
    List<string> GetCanWorkingTownHallBuildingSlotDatas(const string& combineId);    // who can help with it now
    void OnProduceAddUnit(const string& buildingUId, const Ref<BaseCombineData>& data);
    void OnProduceTimeStart(const string& buildingUId, const Ref<BaseCombineData>& data);
    void OnProduceTimeEnd(const string& buildingUId, const Ref<BaseCombineData>& data);
    float CheckCostVitality(float need, const string& buildingUId, const Ref<BaseCombineData>& data, const string& unitId);
    // Adds to the percentage and does not replace it: from 100, a call with -20 gives 80, and a
    // call with 20 restores 100.
    void ChangeCostVitalityPercent(float percent) { costVitalityPercentCache += percent; }

    // Rest
    float GetAnimalVitality(const string& unitId) const;
    float GetAnimalVitalityPercent(const string& unitId) const;
    // Knows two answers only: whoever is not recorded as working counts as resting, an unknown id
    // included.
    UnitWorkState GetWorkingState(const string& unitId) const {
        return TownHallDiskData()->IsWorking(unitId) ? UnitWorkState::Working : UnitWorkState::Resting;
    }
    void CheckAllVitality();
    Dictionary<string, Ref<AnimalVitalityData>> GetAnimalVitalityData(const string& buildingId);

    // What it brings
    int GetAnimalTalentLevelByBuilding(const string& unitId, const string& buildingId) const;
    int GetAnimalTalentLevelByCombineId(const string& unitId, const string& combineId) const;
    float GetAnimalEfficiency(const List<string>& unitIds) const;
    float GetBuffStage(const string& buildingId);
    void UpdateBuffState(const string& buildingId);
    void ClearAllData() { TownHallDiskData()->ClearAllData(); }

    Ref<EventCenter> TownHallEvent = New<EventCenter>();
private:
    bool HasHelpers(const string& buildingUId, const Ref<BaseCombineData>& data) const;
    double lastCheckTime = -1;
    float costVitalityPercentCache = 100;
    Dictionary<string, int> animalTalentLevelByBuilding;
    Dictionary<string, string> unitLinkBuildingId;
};
