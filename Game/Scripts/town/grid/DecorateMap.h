#pragma once
#include "town/grid/CellLayout.h"

/// Moves things of one layer by hand: taken up, led by a finger in steps of half a cell, put down or brought back.
struct DecorateMap : BaseObject, ModuleControl {
    void Init();
    Ref<CellLayout> GetCellLayout() const { return cellLayout; }
    void AddCellObject(const Ref<CellObject>& object);
    void RemoveCellObject(const Ref<CellObject>& object) { cellLayout->Remove(object); }

    void OnPickUpBuilding(const Ref<CellObject>& object);
    void UpdatePickUpBuilding(const Ref<CellObject>& object) {
        UpdatePickUpBuildingByPoint(object, cellLayout->GetPoint(*object), false, true);
    }
    /// To a place in the layer. With isObsLock it slides off the neighbour that it touches a little.
    void UpdatePickUpBuilding(const Ref<CellObject>& object, Vector3 position, bool isObsLock, bool isUpdateTips) {
        UpdatePickUpBuildingByPoint(object, cellLayout->GetPoint(*object, position), isObsLock, isUpdateTips);
    }
    void UpdatePickUpBuildings(const List<Ref<CellObject>>& objects);
    void CheckPickDownBuilding(const Ref<CellObject>& object);
    void CancelPickUpBuilding(const Ref<CellObject>& object);
    bool CheckCanPickDownBuilding(const Ref<CellObject>& object) const {
        return cellLayout->CheckPickDownBuilding(*object);
    }    // true: it can't
    bool CheckCanDownBuilding(int x, int y, int width, int height) const {
        return cellLayout->CheckPickDownBuilding(x, y, width, height);
    }
    Vector3 GetAutoMoveToPosition(const Ref<CellObject>& object) const { return cellLayout->GetAutoMoveToPosition(*object); }
    Point2D FindPoint(const Ref<CellObject>& object, Point2D start) const;

    ::BuildingType buildingType = ::BuildingType::SceneObject;
    Ref<CellLayout> cellLayout;

private:
    void MakeRoom(const Ref<CellObject>& object);
    void UpdatePickUpBuildingByPoint(const Ref<CellObject>& object, Vector3 place, bool isObsLock, bool isUpdateTips);
    Dictionary<string, Point2D> moveStartPointMap;    // where each was taken up last
    Dictionary<string, Vector2> moveStartOffsetMap;
    struct Look {
        bool isFlip = false;
        string skin;
    };
    Dictionary<string, Look> moveStartLookMap;
};
