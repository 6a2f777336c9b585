/*
 * Declares the hub that ties link objects, friends and construction sites to the buildings on the
 * map. Its state falls into three groups: link objects by building, units by building UId or unit
 * id, and the sites on show. Changes are announced through SceneBuildLinkEvent, and each entry of
 * SceneBuildLinkEventName fixes the type that travels with it. A building passes through
 * AddSceneCellObject before the look-ups find its links; RemoveSceneCellObject clears both those
 * links and its registered units.
 */
#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "town/links/BaseSceneBuildLinkObject.h"

struct BaseCellObject;
struct BuildingConstructionPlane;
struct BuildingConstructionSite;
struct BuildingObjectSceneInfoVO;
struct NoBuildLinkSceneUnit;
struct ObstacleConstructionSite;
struct SceneBuildLinkFarmNPC;
struct SceneBuildLinkLandHouse;
struct SceneBuildLinkShips;
struct SceneUnitLinkWorkSkAnim;
struct SkeletonAnimation;

enum class BuildingViewType : int;

struct SceneBuildLinkEventName {
    static constexpr Event<Ref<BuildingConstructionSite>> AddConstructionSitesTips = "AddConstructionSitesTips";
    static constexpr Event<Ref<BuildingConstructionSite>> RemoveConstructionSitesTips = "RemoveConstructionSitesTips";
    static constexpr Event<Ref<BuildingConstructionPlane>> AddConstructionPlanesTips = "AddConstructionPlanesTips";
    static constexpr Event<Ref<BuildingConstructionPlane>> RemoveConstructionPlanesTips = "RemoveConstructionPlanesTips";
    static constexpr Event<Ref<ObstacleConstructionSite>> AddObstacleConstructionSitesTips = "AddObstacleConstructionSitesTips";
    static constexpr Event<Ref<ObstacleConstructionSite>> RemoveObstacleConstructionSitesTips =
        "RemoveObstacleConstructionSitesTips";
    static constexpr Event<Ref<CellObject>> AddSceneCellObject = "AddSceneCellObject";
    static constexpr Event<Ref<CellObject>> RemoveSceneCellObject = "RemoveSceneCellObject";
    static constexpr Event<> InitingCellObjectEnd = "InitingCellObjectEnd";
    static constexpr Event<Ref<SceneUnit>> NotBuildLinkSceneUnitChanged = "NotBuildLinkSceneUnitChanged";
    // Carries the id and not the unit, since it is posted after the unit has been removed.
    static constexpr Event<string> RemoveNotBuildLinkSceneUnit = "RemoveNotBuildLinkSceneUnit";
    // Carries the list as it was handed in, along with units that hangingAnimals already had.
    static constexpr Event<List<Ref<SceneUnit>>> InitHangingAnimals = "InitHangingAnimals";
};
NAMES(SceneUnitBuildingAnimKeys, Work, Interact);

/// Gives each building what belongs to it, as it comes onto the map: friends at work, crops, bubbles, ships. And knows
/// who is where.
struct SceneBuildLinkModule : BaseModule {
    void AddSceneCellObject(const Ref<BaseCellObject>& object);
    void RemoveSceneCellObject(const Ref<BaseCellObject>& object);
    void UpdateCellObjectLink(const Ref<CellObject>& object);
    void InitingCellObjectEnd() { SceneBuildLinkEvent->PostEvent(SceneBuildLinkEventName::InitingCellObjectEnd); }
    void Clear();
    void OnPlayerLeft() override;

    // Doesn't record the result, so the caller has to keep it and see to its end. Use
    // AddLinkObject for whatever should go together with its building.
    static Ref<BaseSceneBuildLinkObject> CreateLinkObject(const Ref<CellObject>& object, const Ref<Entity>& pattern);
    Ref<BaseSceneBuildLinkObject> AddLinkObject(const Ref<CellObject>& object, const Ref<Entity>& pattern);
    List<Ref<BaseSceneBuildLinkObject>> GetSceneBuildLinkObjects(const Ref<CellObject>& object) const {
        return sceneBuildLinkObjectDic.Get(object);
    }
    // Gives the first link that is a T, or null. If a building has several of that type, the later
    // ones are passed over; GetSceneBuildLinkObjects gives them all.
    template <class T = BaseSceneBuildLinkObject> Ref<T> GetSceneBuildLinkObject(const Ref<CellObject>& object) const {
        for (auto& link : sceneBuildLinkObjectDic.Get(object))
            if (auto found = As<T>(link)) return found;
        return nullptr;
    }
    List<Ref<SceneUnitLinkWorkSkAnim>> GetCellObjectLinkWorkUnits(const Ref<CellObject>& object) const;
    void AddInteractiveUnits(const Ref<CellObject>& object);    // friends who play there
    // Takes off everything recorded for the building. The overload below takes off a single
    // object, found by the name of its pattern.
    void RemoveLinkObject(const Ref<CellObject>& object);
    void RemoveLinkObject(const Ref<CellObject>& object, const Ref<Entity>& pattern);
    void RemoveShipsLinkObject();
    void SetSelectedFrame(const Ref<CellObject>& object);
    void SetSelectedFrame(const string& buildingObjectId);
    // The values are used as bit flags: 6 and 2 share a bit and match, 4 and 2 don't, and 0
    // matches nothing.
    static bool IsMatchBuilding(BuildingViewType a, BuildingViewType b) { return (int(a) & int(b)) != 0; }

    // Who is where: SceneBuildLinkModule.Registry.cpp
    void CheckNoBuildLinkSceneUnit(const string& unitId, bool isFirstUnlock);
    void CheckResidents(const CellObject& house);    // it has come, is finished or has gone: they move in or out
    bool IsAtHome(const string& unitId) const;
    bool LivesOutside(const string& unitId) const;
    void AddNotBuildLinkSceneUnit(const string& unitId, bool isFirstUnlock);
    void RemoveNotBuildLinkSceneUnit(const string& unitId);
    bool CheckAlreadyHasNotBuiltSceneUnit(const string& unitId);
    void OnInitHangingAnimals(const List<Ref<SceneUnit>>& units);
    Ref<SceneUnit> GetHangingAnimal(const string& unitId) const;
    // Appends without looking for doubles, so a unit should be registered once for each building,
    // as AddFarm does with AddOnce.
    void AddCellObjectLinkSceneUnits(const string& buildingUId, const List<Ref<SceneUnit>>& units) {
        cellObjectLinkSceneUnits[buildingUId].AddRange(units);
    }
    // Check each entry for null before using it, as IsAtHome does.
    List<Ref<SceneUnit>> GetCellObjectLinkSceneUnits(const string& buildingUId) const {
        return cellObjectLinkSceneUnits.Get(buildingUId);
    }
    void SetSceneUnitPlayingAnimInBuilding(const string& key, const List<string>& unitIds, bool isPlaying);
    bool GetIsSceneUnitPlayingAnimInBuilding(const string& key, const string& unitId) const {
        return sceneUnitPlayingAnimInBuilding.Get(key).Get(unitId);
    }
    // True as soon as one of the units plays; an empty list gives false.
    bool GetIsSceneUnitsPlayingAnimInBuilding(const string& key, const List<string>& unitIds) const;
    Ref<CellObject> GetNPCLinkBuilding(const string& unitId) const;
    string GetUseingSceneUnitIdByAnimalIdentityId(const string& animalIdentityId) const;
    bool HasNeedShipItem(const string& itemId) const;
    bool IsBuildingNeedConstructionPlane(const string& buildingObjectId) const;
    /// Leads a figure from one opacity to another.
    void SetLinkObjectFade(const Ref<Entity>& object, float duration, float from, float to,
        const Ref<SkeletonAnimation>& skeleton, Action<> ended = {});

    // The sites on show
    bool HasConstructionSitesTips(const Ref<BuildingConstructionSite>& site) const {
        return buildingConstructionSites.Contains(site);
    }
    void AddConstructionSitesTips(const Ref<BuildingConstructionSite>& site) {
        Enter(buildingConstructionSites, site, SceneBuildLinkEventName::AddConstructionSitesTips);
    }
    void RemoveConstructionSitesTips(const Ref<BuildingConstructionSite>& site) {
        Leave(buildingConstructionSites, site, SceneBuildLinkEventName::RemoveConstructionSitesTips);
    }
    bool HasConstructionPlanesTips(const Ref<BuildingConstructionPlane>& plane) const {
        return buildingConstructionPlanes.Contains(plane);
    }
    void AddConstructionPlanesTips(const Ref<BuildingConstructionPlane>& plane) {
        Enter(buildingConstructionPlanes, plane, SceneBuildLinkEventName::AddConstructionPlanesTips);
    }
    void RemoveConstructionPlanesTips(const Ref<BuildingConstructionPlane>& plane) {
        Leave(buildingConstructionPlanes, plane, SceneBuildLinkEventName::RemoveConstructionPlanesTips);
    }
    bool HasObstacleConstructionSites(const Ref<ObstacleConstructionSite>& site) const {
        return obstacleConstructionSites.Contains(site);
    }
    void AddObstacleConstructionSites(const Ref<ObstacleConstructionSite>& site) {
        Enter(obstacleConstructionSites, site, SceneBuildLinkEventName::AddObstacleConstructionSitesTips);
    }
    void RemoveObstacleConstructionSites(const Ref<ObstacleConstructionSite>& site) {
        Leave(obstacleConstructionSites, site, SceneBuildLinkEventName::RemoveObstacleConstructionSitesTips);
    }

    // Made together with the module and not replaced in OnPlayerLeft, so listeners stay attached
    // when the other state is dropped.
    Ref<EventCenter> SceneBuildLinkEvent = New<EventCenter>();
    // Holds what AddLinkObject made, in the order it was added. What is only in here is destroyed
    // by RemoveLinkObject or Clear.
    Dictionary<Ref<CellObject>, List<Ref<BaseSceneBuildLinkObject>>> sceneBuildLinkObjectDic;
    // Not in the dictionary above; RemoveShipsLinkObject destroys it and resets the field.
    Ref<SceneBuildLinkShips> shipsLinkObject;
    // One friend for all fields. He is made with the first field that has linked units and
    // destroyed when his last one leaves.
    Ref<SceneBuildLinkFarmNPC> farmNPCLinkObject;
    Ref<SceneBuildLinkLandHouse> landHouseLinkPos;
    // Change this list and the two below through their Add and Remove methods; a direct change
    // would post no event.
    List<Ref<BuildingConstructionSite>> buildingConstructionSites;
    List<Ref<BuildingConstructionPlane>> buildingConstructionPlanes;
    List<Ref<ObstacleConstructionSite>> obstacleConstructionSites;

private:
    // Posts only when the site is new: adding the same site twice gives one event.
    template <class T> void Enter(List<Ref<T>>& sites, const Ref<T>& site, Event<Ref<T>> news) {
        if (sites.AddOnce(site)) SceneBuildLinkEvent->PostEvent(news, site);
    }
    // The counterpart of Enter: removing a site that isn't listed posts nothing.
    template <class T> void Leave(List<Ref<T>>& sites, const Ref<T>& site, Event<Ref<T>> news) {
        if (sites.Remove(site)) SceneBuildLinkEvent->PostEvent(news, site);
    }
    void AddWorkUnits(const Ref<CellObject>& object, const BuildingObjectSceneInfoVO& row);
    void AddSights(const Ref<CellObject>& object, const BuildingObjectSceneInfoVO& row);
    void CreateBubbleTip(const Ref<CellObject>& object, bool isStatic);
    void UpdateFarm(const Ref<CellObject>& farm);
    void CheckFarmSceneUnit(const Ref<CellObject>& farm, const BuildingObjectSceneInfoVO& row);
    // Creates the holder when there is none, so even a question such as
    // CheckAlreadyHasNotBuiltSceneUnit can bring it into being.
    Ref<NoBuildLinkSceneUnit> NoBuildLink();

    Ref<NoBuildLinkSceneUnit> noBuildLinkSceneUnit;
    // The key is the UId of one building, not its buildingObjectId, so two houses of the same kind
    // keep their residents apart.
    Dictionary<string, List<Ref<SceneUnit>>> cellObjectLinkSceneUnits;
    // Can hold dead references for a while; OnInitHangingAnimals sweeps them out and
    // GetHangingAnimal skips them.
    List<Ref<SceneUnit>> hangingAnimals;
    // The outer key is the activity and the inner one the unit id, so a friend can be playing
    // under one activity and not under another.
    Dictionary<string, Dictionary<string, bool>> sceneUnitPlayingAnimInBuilding;
};
