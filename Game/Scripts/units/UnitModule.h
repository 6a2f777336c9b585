/*
 * Lets other code find friends by unit id and scene objects by object id, and holds the one
 * selected friend. Several entries may share an id, so a single lookup has to choose: the last in
 * the list for objects, an active one first for friends.
 */
#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "units/IDObject.h"

struct SceneUnit;

struct UnitEventName {
    static constexpr Event<> OnSelectedUnitChanged = "OnSelectedUnitChanged";
    static constexpr Event<> UnlockUnitCheckChanged = "UnlockUnitCheckChanged";
    static constexpr Event<> IdObjectChanged = "IdObjectChanged";
};

/// Knows the friends who are about, and the named things of the scene.
struct UnitModule : BaseModule {
    void AddIdObject(const Ref<IDObject>& object);
    void RemoveIdObject(const Ref<IDObject>& object);
    template <class T> Ref<T> GetIdObject(const string& id) const {
        auto objects = IDObjects.Get(id);
        // With A and then B added under one id, B is returned; once B is removed, A counts again.
        return objects.IsEmpty() ? nullptr : As<T>(objects[objects.Count() - 1]);
    }
    template <class T> List<Ref<T>> GetIdObjects(const List<string>& ids) const {
        List<Ref<T>> found;
        // Repeats are dropped, so the result can be shorter than ids and must not be matched to it
        // by index.
        for (auto& id : ids) found.AddOnce(GetIdObject<T>(id));
        return found;
    }

    Ref<Entity> LoadSceneUnitPrefab(const string& unitId) const;
    Ref<SceneUnit> CreateSceneUnit(
        const string& unitId, Ref<Entity> parent, Vector3 position, bool hasAI, bool overrides = false);
    void AddUnit(const Ref<SceneUnit>& unit) { SceneUnits.AddOnce(unit); }
    void RemoveUnit(const Ref<SceneUnit>& unit);
    List<Ref<SceneUnit>> GetSceneUnits(const string& unitId) const;
    Ref<SceneUnit> GetSceneUnit(const string& unitId) const;
    void CheckAllAI();
    void OnPlayerLeft() override;

    void SelectSceneUnit(const Ref<SceneUnit>& unit);
    Ref<SceneUnit> GetSelectedSceneUnit() const { return selectedSceneUnit; }
    void ClearSelectedSceneUnit();
    bool HasPanel(const string& unitId) const;    // a friend: neither a stranger nor the hero himself
    // True when the unit's mark InWater or Watering reads 1.
    bool HasSpMark(const SceneUnit& unit) const;
    bool HasWorking(const string& unitId) const;

    void SetUnlockUnitActive(const List<string>* unitIds, const string& building);    // none: the check ends
    // An empty name asks whether any check is on. During a check for A, the empty name and A give
    // true, B gives false.
    bool IsUnlockUnitCheck(const string& building) const {
        return isUnlockNPCCheck && (building.empty() || building == buildingId);
    }
    bool HasUnlcokingUnitActive(const string& unitId) const { return unlockNPC.Contains(unitId); }
    bool IsUnlockNPCCheck() const { return isUnlockNPCCheck; }

    // Ids are not counted: added twice and removed once, an id is gone.
    void AddSceneUnitHasClickTipsUI(const string& unitId) { sceneUnitHasClickTipsUIList.AddOnce(unitId); }
    void RemoveSceneUnitHasClickTipsUI(const string& unitId) { sceneUnitHasClickTipsUIList.Remove(unitId); }
    bool HasSceneUnitHasClickTipsUI(const string& unitId) const { return sceneUnitHasClickTipsUIList.Contains(unitId); }

    Ref<EventCenter> UnitEvent = New<EventCenter>();
    Dictionary<string, List<Ref<IDObject>>> IDObjects;
    // May hold units that no longer exist until OnPlayerLeft sweeps them out, so test each entry
    // before use.
    List<Ref<SceneUnit>> SceneUnits;
private:
    Ref<SceneUnit> selectedSceneUnit;
    List<string> marks{"InWater", "Watering"}, unlockNPC, sceneUnitHasClickTipsUIList;
    bool isUnlockNPCCheck = false;
    string buildingId;
};
