#pragma once
#include "town/grid/CellObject.h"

struct BoxCollider;
struct LocalizationLabel;
struct SpriteRenderer;

/// What stays where it is when a building is mirrored or hidden: frames, tips, those who work there.
struct IOutsideGroup {
    virtual ~IOutsideGroup() = default;
};

/// The box over a building that taps hit, that tips hang on, and that friends walk around.
struct CellObjectInput : BaseObject, ModuleControl, IOptionalUnit {
    void OnReadyAwake() override;
    void OnStart() override;

    Point2D WholeSize() const override { return cellObject ? cellObject->WholeSize() : Point2D::One; }
    ::OptionalUnitType OptionalUnitType() const override { return ::OptionalUnitType::Building; }
    Ref<CellObject> CellObjectSelf() const override { return cellObject; }
    Ref<Entity> Transform() const override { return entity; }

    Vector3 GetBoxColliderCenter() const;
    Vector3 GetBoxColliderCoordinates(float x, float y, float z) const;    // from 0 to 1 along each side; in its own space
    std::pair<Vector3, Vector3> GetBoxColliderInitialValue() const { return {initialCenter, initialSize}; }
    void ResetSizeInFoundationMode();

    Ref<CellObject> cellObject;
    bool manualSize = false;
    bool addNavObstacle = true;
    bool changeObSize = false;
    Vector3 sizeOffset{0};
private:
    Ref<BoxCollider> boxCollider;
    Vector3 initialCenter{0}, initialSize{1}, initialPos{0};
};

/// The plan of a building: its footprint with a sign and its name.
struct FoundationEditTip : BaseObject, ModuleControl {
    void UpdateTip(Ref<CellObject> owner);
    void UpdateIsShow();
    void OnEnable() override;

    Ref<CellObject> cellObject;
    Ref<Entity> showChild;
    Ref<SpriteRenderer> typeIcon, tipPanel;
    Ref<LocalizationLabel> buildingNameLabel;
private:
    void OnPickUpBuildingChanged();
    void OnPickDownBuilding(Ref<CellObject> object);
    bool isActive = false, isShowBuildingName = false;
};
