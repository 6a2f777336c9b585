/*
 * Routes questions about a cell to the layer that can answer them. GetCellLayerMap finds a layer's
 * DecorateMap by building type, GetCellLayout takes the CellLayout from it, and the inline members
 * below build on these two. Adding, removing and testing go by a building type, while moving a
 * held building and asking for blended ground go to the SceneObject layer. The lookups give null
 * for a type without a layer, but the members that forward a call use the result at once, so
 * decorateMaps must be filled before they are called.
 */
#pragma once
#include "town/grid/DecorateMap.h"

struct DynamicCellObjectSaveData;

/// The grid of the island: three layers of things, and what each cell is taken by. It builds the town from the saved map.
struct GridSystem : BaseObject, ModuleControl {
    static Ref<GridSystem> Instance();    // none while no town is loaded
    // Null has two causes, no town loaded or no layer of this type, so callers can cover both with
    // one test.
    static Ref<CellLayout> Layout(::BuildingType type) {
        auto grid = Instance();
        return grid ? grid->GetCellLayout(type) : nullptr;
    }

    Ref<CellLayout> GetCellLayout(::BuildingType type) const {
        auto map = GetCellLayerMap(type);
        return map ? map->cellLayout : nullptr;
    }
    Ref<DecorateMap> GetCellLayerMap(::BuildingType type) const {
        // A linear search in which the first match wins: a second map with the same type would not
        // be reached from here.
        return decorateMaps.Find([=](auto& map) { return map->buildingType == type; });
    }
    Ref<DecorateMap> GetDecorateMap(::BuildingType type) const { return GetCellLayerMap(type); }
    ::BuildingType GetBuildingTypeByUId(const string& uid) const;
    bool IsInitingCellObject() const { return isInitingCellObject; }
    static Vector3 GetGridSize() { return {1.075f, 1.075f, 1}; }

    void InitCellsColorPoint();    // all cells are free
    // finished runs before this returns, after InitCellsColorPoint is through.
    void InitCellsColorBuild(const Action<>& finished = {}) {
        InitCellsColorPoint();
        finished();
    }
    void OnInitEnd();
    void LoadingTheDefaultMAP();
    void OnChangeBlueprint();

    void AddCellObject(const Ref<CellObject>& object);
    // The layer is chosen by the type the object has now, so buildingType must not change while
    // the object is in a layer.
    void RemoveCellObject(const Ref<CellObject>& object) { GetCellLayerMap(object->buildingType)->RemoveCellObject(object); }
    void BuildStaticCellObject(const Ref<CellObject>& object);
    void BuildStaticCellObjects(const List<Ref<CellObject>>& objects) {
        // Walks a copy, so building an object may change the list that was passed in without
        // upsetting the loop.
        for (auto& object : List(objects)) BuildStaticCellObject(object);
    }

    // By hand
    void OnPickUpBuilding(const Ref<CellObject>& object);
    // Goes to the scene layer whatever type the object has, unlike RemoveCellObject.
    void UpdatePickUpBuilding(const Ref<CellObject>& object) { SceneMap()->UpdatePickUpBuilding(object); }
    void UpdatePickUpBuilding(const Ref<CellObject>& object, Vector3 position, bool isObsLock, bool isUpdateTips) {
        SceneMap()->UpdatePickUpBuilding(object, position, isObsLock, isUpdateTips);
    }
    void UpdatePickUpBuildings(const List<Ref<CellObject>>& objects) { SceneMap()->UpdatePickUpBuildings(objects); }
    void CheckPickDownBuilding(const Ref<CellObject>& object);
    // Only asks, for the cells the object covers now; the overload below takes a place and size
    // when there is no object yet.
    bool CheckCanDownBuilding(const Ref<CellObject>& object) const {
        return GetCellLayout(object->buildingType)->CheckPickDownBuilding(*object);
    }
    bool CheckCanDownBuilding(int x, int y, int width, int height, ::BuildingType type) const {
        return GetCellLayout(type)->CheckPickDownBuilding(x, y, width, height);
    }
    void CancelPickUpBuilding(const Ref<CellObject>& object);
    void AutoMoveToPosition(const Ref<CellObject>& object);

    // The ground that buildings want
    bool HasNeedGroundObstacle(Point2D point) const { return SceneLayout()->HasNeedGroundObstacle(point); }
    string GetOverrideGround(const string& groundId, Point2D point) const {
        return SceneLayout()->GetOverrideGround(groundId, point);
    }
    List<string> GetBlendGroundIds(int x, int y) const { return SceneLayout()->GetBlendGroundIds(x, y); }
    List<Ref<GroundObjectBlendSaveData>> GetBlendGroundDatas(Point2D point) const {
        return SceneLayout()->GetBlendGroundDatas(point);
    }

    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    List<Ref<DecorateMap>> decorateMaps;    // one for each layer
    Ref<Entity> dynamicObjectParent;        // of what the player places
    Ref<Entity> SeneEffectParent;
    bool isDisplayProgressBar = true;
    bool NeedPlayPickUpEffect = true;
    // With xMax 50, cell (3,2) is at 3 + 2 * 50 = 103.
    List<bool> mapOutPoint2Ds, buildingPoint2Ds, obstaclePoint2Ds;    // by x + y * xMax, for all layers

private:
    Routine InitMap();
    Routine BuildDynamicCellObject_E();
    bool BuildSaved(const string& uid, const DynamicCellObjectSaveData& record);    // false: there is no land below it
    void BuildAdditionalCellObjects();
    void BuildMap();
    void OnAddCellObject(Ref<ICellObject> object);
    void OnRemoveCellObject(Ref<ICellObject> object);
    void SetConstruction(Ref<CellObject> object);
    // Looked up anew on each call, so no stale layer is kept when decorateMaps changes.
    Ref<DecorateMap> SceneMap() const { return GetCellLayerMap(::BuildingType::SceneObject); }
    Ref<CellLayout> SceneLayout() const { return GetCellLayout(::BuildingType::SceneObject); }

    RunningRoutine mapBuild;
    List<Ref<ICellObject>> cellObjectLinkCache;    // friends find their houses when all stand
    bool isInitingCellObject = false;
};
