#pragma once
#include "modules/ModuleControl.h"
#include "town/ground/GroundObjectSaveData.h"
#include "ui/BaseObject.h"

/// A picture that lies on a cell of the ground: fallen leaves beside an old tree. It shows as long as the ground there is the one that it was drawn for.
struct GroundObject : BaseObject, ModuleControl {
    void OnStart() override;
    bool HasLinkPoint(Point2D cell) const;                   // that cell shows its ground
    void UpdateShow();
    Point2D point;
    string showGroundId = GroundId::Default;
    Ref<Entity> picture;
};
