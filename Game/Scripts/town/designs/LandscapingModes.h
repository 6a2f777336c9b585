#pragma once
#include "town/build/ui/ModeHandlers.h"
#include "town/designs/LandscapingTool.h"
#include "ui/BaseObject.h"
#include "ui/Events.h"

struct GroundObjectSaveData;
struct LandscapingData;
struct PickUpBuildingData;
struct RectTransform;

/// The rectangle of a design lies on the island and follows the finger.
struct BaseLandscapingModeHandler : BaseModeHandler {
    void AddEventListeners() override;
    void RemoveEventListeners() override;
    void HandleCancel() override;
    virtual void OnPointDown(Vector2 screenPoint);
    virtual void OnDragLandscapingSelection(Vector3 screenPosition);
    virtual void OnDragStart(Vector3) { InitDrag(); }
    virtual void OnDragMove(Vector3 screenPosition);
    virtual void OnDragEnd(Vector3) {}
    virtual void Cleanup();

    void InitDrag();    // each step counts from the press on, so that nothing adds up
    void PullFrom(const LandscapingArea& start, int corner, Vector2 gridDelta);
    void ResetDragState();
    void ShowSelection(const LandscapingArea& area);
    void HideSelection();
    LandscapingArea Area() const;

    bool IsShowingSelection = false, IsDragging = false;
    Vector3 DragStartPosition{0}, LastUpdatePosition{0};
protected:
    LandscapingArea initial, left;    // at the press; after the last step
private:
    Ref<PickUpBuildingData> shown;
    void OnModeChanged();
};

struct LandscapingSelectionModeHandler;

/// On a corner of the rectangle: pulls it.
struct ControlPointDragHandler : BaseObject, PointerHandler {
    bool Hears(PointerKind kind) const override { return kind >= PointerKind::BeginDrag && kind <= PointerKind::EndDrag; }
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent> event) override;
    Weak<LandscapingSelectionModeHandler> handler;
    int controlPointIndex = 0;
private:
    void Begin(const PointerEvent& event, Vector2 point);
    LandscapingArea initial, left;
    Vector2 start{0};
    int finger = 0;
};

/// The player frames a corner of his island, and keeps it as a design.
struct LandscapingSelectionModeHandler : BaseLandscapingModeHandler {
    void UpdateUI() override;
    void HandleConfirm() override { PerformLandscapingSelection(); }
    void HandleCancel() override;
    bool ShouldActivateUI() override;
    void OnLateUpdate() override {
        if (IsShowingSelection) UpdateControlPointsPosition();
    }
    void OnDragMove(Vector3 screenPosition) override;
    void OnDragEnd(Vector3) override { UpdateSelectData(); }
    void Cleanup() override;
    void OnControlPointDrag(const LandscapingArea& initial, int corner, Vector2 start, Vector2 delta);
    void OnControlPointDragEnd() { UpdateSelectData(); }
    const List<Ref<CellObject>>& Selecting() const { return selectingCellObjects; }
private:
    void UpdateControlPointsPosition();
    void UpdateSelectData();    // to halves of a cell
    void RefreshSelectingCellObjects();
    void Mark(const LandscapingTool::Contents& contents);
    Task<> PerformLandscapingSelection();
    void Keep(const Ref<LandscapingData>& design, const string& name);

    List<Ref<CellObject>> selectingCellObjects, partialSelectingCellObjects;
    Dictionary<Ref<GroundObjectSaveData>, Ref<PickUpBuildingData>> groundObjectsInSelection;
    bool isKeeping = false;    // the picture is being taken
};

/// A design goes up on the island: its buildings follow the finger until they are paid.
struct LandscapingPlacementModeHandler : BaseLandscapingModeHandler {
    void UpdateUI() override;
    void HandleConfirm() override;
    void HandleCancel() override;
    bool ShouldActivateUI() override;
    void OnDragStart(Vector3 screenPosition) override;
    void OnDragMove(Vector3 screenPosition) override;
    void Cleanup() override;
    const List<Ref<CellObject>>& CreatedObjects() const { return createdObjects; }
private:
    void CreateSelectingCellObjects(const LandscapingData& design);
    void ClearCreatedObjects();
    bool CheckPlaces();    // and shows what is in the way
    void Put(const Ref<CellObject>& object, Vector2 place);

    List<Ref<CellObject>> createdObjects;
    Dictionary<Ref<CellObject>, Vector2> dragStartPositions;
    string shownDesign;
};
