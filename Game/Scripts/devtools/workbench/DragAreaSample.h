#pragma once
#include "ui/layout/InstanceList.h"
#include "ui/widgets/VokDragInput.h"

struct DragItemSample;
struct LocalizationLabel;
struct ShipItemExample;

ENUM(DragAreaSampleAreaType, AirPort, Forbidden);

/// A place for one dragged thing.
struct DragAreaSample : BaseObject {
    using AreaType = DragAreaSampleAreaType;
    void UpdateProperty();
    bool IsEmpty() const { return !inItem; }
    bool IsAllowIn() const { return areaType != AreaType::Forbidden && IsEmpty(); }
    void MoveIn(const Ref<DragItemSample>& item);
    void MoveOut();

    AreaType areaType = AreaType::AirPort;
    Ref<LocalizationLabel> textMesh;
    Ref<Entity> putAnchor;    // where the thing stands
    Ref<DragItemSample> inItem;
};

/// Dropped on a free place it stays there, else it goes back.
struct DragItemSample : VokDragAndDrop {
    void DragBegin(Ref<Entity> object) override;
    void DragEnd(Ref<Entity> object, Ref<Entity> below) override;
    void SetOwner(const Ref<DragAreaSample>& area);
    void ResetPos() { entity->Position(cachePos); }
    void OwnerMoveOut();
    void MoveOut() { owner = {}; }

    Vector3 cachePos{0};    // where the drag began
    Weak<DragAreaSample> owner;
};

/// A grid of such places, each of its own kind.
struct ShipInstaceList : VokInstanceList<DragAreaSample> {
    void ReadyCreat() override { curIndex = 0; }
    void IsCreated(const Ref<Entity>& cell, int column, int row) override;
    List<DragAreaSampleAreaType> typeList;    // row by row
    int curIndex = 0;
};
/// Decides by the grid where a ship lands.
struct InstanceExample : BaseObject {
    void OnDragEnd(const Ref<DragItemSample>& ship);
    Ref<ShipInstaceList> shipInstanceList;
};
struct ShipItemExample : DragItemSample {
    void DragEnd(Ref<Entity>, Ref<Entity>) override {
        if (example) example->OnDragEnd(this);
    }
    Ref<InstanceExample> example;    // none: it stays where it was dropped
};
