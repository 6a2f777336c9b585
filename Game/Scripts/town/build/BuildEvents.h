/*
 * Offers the events and queries by which other code follows building on the island without
 * including the module that runs it. A listener takes the event center from BuildingNow::Events()
 * and subscribes with a name from InputControlEventName; the queries give the state at that
 * moment. Many events carry no data, so their listeners have to ask for the new state themselves.
 */
#pragma once
#include "events/EventCenter.h"
#include "modules/ModuleControl.h"

// Forward declarations are enough, since these types appear here just inside Ref and List. Code
// that uses their members must include their headers.
struct CellObject;
struct CellViewSystem;
struct VokPlayTween;

ENUM(GroundFillMode, Paint, Fill);

/// An arrow that shows the player a place for some seconds.
struct SceneClickTipsData : Object {
    Vector3 position{0};
    float showTime = 0;
};

// Each constant ties a name to the type of its payload: Event<> has none, Event<string> brings a
// string. Sender and listener must agree on both. The text repeats the constant's own spelling,
// odd ones included, so a rename has to change the two together and every text must stay unique.
struct InputControlEventName {
    static constexpr Event<> InputModeReset = "InputModeReset";
    static constexpr Event<> OnCellViewChanged = "OnCellViewChanged";
    // Unlike OnCellViewChanged, this one brings a string, so a listener can compare it with the id
    // that it cares about.
    static constexpr Event<string> OnCellViewChangedByCheckId = "OnCellViewChangedByCheckId";
    static constexpr Event<> ChangedUseingGroundId = "ChangedUseingGroundId";
    static constexpr Event<string> SelectBuilding = "SelectBuilding";
    static constexpr Event<> ChangeSkingBuildingChanged = "ChangeSkingBuildingChanged";
    static constexpr Event<> PickUpBuildingChanged = "PickUpBuildingChanged";
    static constexpr Event<> PickUpBuildingMoveEnd = "PickUpBuildingMoveEnd";
    static constexpr Event<> PickUpBuildingMoveStateChanged = "PickUpBuildingMoveStateChanged";
    static constexpr Event<> PickUpBuildingMoveStart = "PickUpBuildingMoveStart";
    static constexpr Event<> RecyclePickUpBuilding = "RecyclePickUpBuilding";
    static constexpr Event<> CancelPickUpBuilding = "CancelPickUpBuilding";
    static constexpr Event<> ChangedUseingFarmItemId = "ChangedUseingFarmItemId";
    static constexpr Event<> ChangedUsingCombineItemId = "ChangedUsingCombineItemId";
    static constexpr Event<> IsHarvestChanged = "IsHarvestChanged";
    static constexpr Event<> IsHarvestSequenceChanged = "IsHarvestSequenceChanged";
    // A separate event from IsHarvestSequenceChanged, with a tween as its payload; listening to
    // one does not subscribe to the other.
    static constexpr Event<Ref<VokPlayTween>> IsHarvestSequenceChangedWithEffect = "IsHarvestSequenceChangedWithEffect";
    static constexpr Event<> IsWateringChanged = "IsWateringChanged";
    static constexpr Event<> BuildingShowingChanged = "BuildingShowingChanged";
    // Easily confused with OnPointerDown further down. This one has a Vector2 as its payload, that
    // one has none.
    static constexpr Event<Vector2> OnPointDown = "OnPointDown";
    static constexpr Event<> OnRotateCamera = "OnRotateCamera";
    static constexpr Event<> LandscapingSelectionModeChanged = "LandscapingSelectionModeChanged";
    static constexpr Event<> LandscapingPlacementModeChanged = "LandscapingPlacementModeChanged";
    static constexpr Event<Vector3> DragLandscapingSelection = "DragLandscapingSelection";
    // Hands over the object itself, whereas the confirm and cancel events that follow carry
    // nothing.
    static constexpr Event<Ref<CellObject>> QuickPlaceCreated = "QuickPlaceCreated";
    static constexpr Event<> QuickPlaceConfirm = "QuickPlaceConfirm";
    static constexpr Event<> QuickPlaceCancel = "QuickPlaceCancel";
    static constexpr Event<string> SetQuickPlaceBuildingId = "SetQuickPlaceBuildingId";
    static constexpr Event<> QuickRecycleModeChanged = "QuickRecycleModeChanged";
    static constexpr Event<> QuickRecycleConfirm = "QuickRecycleConfirm";
    static constexpr Event<> QuickRecycleCancel = "QuickRecycleCancel";
    static constexpr Event<> MultipleSelectConfirm = "MultipleSelectConfirm";
    static constexpr Event<> MultipleSelectCancel = "MultipleSelectCancel";
    static constexpr Event<> MultipleSelectModeChanged = "MultipleSelectModeChanged";
    static constexpr Event<> OnPointerDown = "OnPointerDown";
    static constexpr Event<> OnPointerUp = "OnPointerUp";
    static constexpr Event<Ref<CellObject>> JumpToCellObject = "JumpToCellObject";
    static constexpr Event<Ref<CellObject>> FocusToCellObject = "FocusToCellObject";
    // The payload is a shared object that holds both the place and the time to show it.
    static constexpr Event<Ref<SceneClickTipsData>> SceneClickTips = "SceneClickTips";
    static constexpr Event<Ref<CellObject>> OnPickDownBuilding = "OnPickDownBuilding";
    static constexpr Event<bool> OnSkinUIStateChanged = "OnSkinUIStateChanged";
};

/// What the player is about on the island, for all who only listen or ask. Who builds along with him needs InputControlModule.h.
struct BuildingNow : ModuleControl {
    // The center belongs to InputControlModule; this is a reference to the module's own Ref.
    static const Ref<EventCenter>& Events();
    static bool IsBuildingMode();
    static bool IsFoundationMode();
    static bool IsCanPickUp();
    static bool HasPickUpCellObject();
    // Refers to a list that is not the caller's and cannot be changed through this reference.
    static const List<Ref<CellObject>>& GetPickUpCellObjects();
    static bool HasUseingGroundObject();
    static bool HasUseingFarmItem();
    static bool HasProduceDrawing();
    static bool IsHarvestSequence();

    // The panel of a building
    static Ref<CellViewSystem> GetCellViewSystem();
    // Lets a caller ask whether there is a panel without fetching it.
    static bool HasCellView();
    static Ref<CellObject> GetSelectingCellObject();
    static Ref<CellObject> GetSelectingCellObject_UI();
};
