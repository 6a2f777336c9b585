#pragma once
#include "town/grid/CellObject.h"

/// A piece of fence. It reaches out to the next piece of its kind above and to the right of it.
struct CellObject_Fence : CellObject {
    void OnAddToSceneHandle() override { UpdateFence(true); }
    void OnRemoveFromSceneHandle() override { UpdateFence(false); }
    void UpdateFence(bool isActive);
    void UpdateIsLink(bool isActive);
    Ref<CellObject_Fence> GetLinkCellObjectByUpPoint() const;
    Ref<CellObject_Fence> GetLinkCellObjectByRightPoint() const;
    Ref<CellObject_Fence> GetLinkCellObjectByLeftPoint() const;
    Ref<CellObject_Fence> GetLinkCellObjectByDownPoint() const;
    bool HasLinkCellObjectByPoint(Point2D cell) const;    // a piece of this kind

    Ref<Entity> upHasActive, rightHasActive;                                                 // half a cell long
    Weak<CellObject_Fence> leftCellObject, downCellObject, upCellObject, rightCellObject;    // as last found
private:
    bool IsOfMyKind(const Ref<CellObject_Fence>& other) const {
        return other && other.Get() != this && other->buildingObjectId == buildingObjectId;
    }
    Ref<CellObject_Fence> GetClosestLinkCellObject(const std::array<Point2D, 6>& probes, Vector2 direction) const;
    void Reach(const Ref<Entity>& connector, const Ref<CellObject_Fence>& other, float straight, bool isUp) const;
};
