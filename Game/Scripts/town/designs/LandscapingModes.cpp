/*
 * Runs the two modes in which a rectangle lies on the island: framing buildings to keep them as a
 * design, and putting a design up again. The rectangle itself lives in the input module's
 * selection data; Area reads it and PullFrom writes it, so finger drags and corner drags work on
 * the same state. Framing marks what lies inside, takes a picture and stores local coordinates.
 * Placing creates preview buildings that move with the rectangle until BuildingGroup puts them up.
 * Either way HandleCancel is also the last step after success, so whatever must survive has to be
 * handed over before it.
 */
#include "town/designs/LandscapingModes.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Texture.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "save/SaveDataManager.h"
#include "scene/CameraModule.h"
#include "town/build/BuildingGroup.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingOffer.h"
#include "town/build/ui/MoveBuildingUI.h"
#include "town/designs/BlueprintWindow.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/designs/LandscapingModule.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Canvas.h"
#include "ui/InputTextWindow.h"
#include "ui/TopMiddleMessage.h"
#include "util/PhotoFiles.h"

DESCRIBE(ControlPointDragHandler, BaseObject);

static Ref<BuildingPickUpTipsControl> Tips() { return BuildingPickUpTipsControl::Instance(); }
static Ref<PickUpBuildingData> Selection() { return ModuleControl::InputControlModule->LandscapingSelectionData(); }

// ---- the rectangle

void BaseLandscapingModeHandler::AddEventListeners() {
    const auto news = InputControlModule->InputControlEvent;
    news->AddListener(InputControlEventName::OnPointDown, {this, &BaseLandscapingModeHandler::OnPointDown});
    news->AddListener(
        InputControlEventName::DragLandscapingSelection, {this, &BaseLandscapingModeHandler::OnDragLandscapingSelection});
    // Both names lead to OnModeChanged, which asks ShouldActivateUI and so needn't know which mode
    // has changed.
    for (auto name :
        {InputControlEventName::LandscapingPlacementModeChanged, InputControlEventName::LandscapingSelectionModeChanged})
        news->AddListener(name, {this, &BaseLandscapingModeHandler::OnModeChanged});
}
void BaseLandscapingModeHandler::RemoveEventListeners() {
    const auto news = InputControlModule->InputControlEvent;
    // Mirrors AddEventListeners pair by pair; a listener added there has to be removed here too.
    news->RemoveListener(InputControlEventName::OnPointDown, {this, &BaseLandscapingModeHandler::OnPointDown});
    news->RemoveListener(
        InputControlEventName::DragLandscapingSelection, {this, &BaseLandscapingModeHandler::OnDragLandscapingSelection});
    for (auto name :
        {InputControlEventName::LandscapingPlacementModeChanged, InputControlEventName::LandscapingSelectionModeChanged})
        news->RemoveListener(name, {this, &BaseLandscapingModeHandler::OnModeChanged});
    // Takes the rectangle down even if the mode is still on, since no event will reach this
    // handler from now on.
    Cleanup();
}
void BaseLandscapingModeHandler::OnModeChanged() {
    // Cleanup comes before the UI update, so that nothing of the old mode is still standing when
    // the buttons are chosen anew.
    if (!ShouldActivateUI()) Cleanup();
    moveBuildingUI->UpdateIsActive();
}

void BaseLandscapingModeHandler::OnPointDown(Vector2 screenPoint) {
    if (!ShouldActivateUI()) return;
    DragStartPosition = LastUpdatePosition = Vector3(screenPoint, 0);
    // A press alone is no drag yet; only a move sets the flag, and without it ResetDragState skips
    // OnDragEnd.
    IsDragging = false;
    OnDragStart(DragStartPosition);
}
void BaseLandscapingModeHandler::OnDragLandscapingSelection(Vector3 screenPosition) {
    if (!ShouldActivateUI()) return;
    IsDragging = true;
    OnDragMove(screenPosition);
    // Stored after OnDragMove, which still needs the previous point in case it has to start over
    // from there.
    LastUpdatePosition = screenPosition;
}
void BaseLandscapingModeHandler::InitDrag() { initial = left = Area(); }
LandscapingArea BaseLandscapingModeHandler::Area() const { return LandscapingArea::Of(*Selection()); }
void BaseLandscapingModeHandler::OnDragMove(Vector3 screenPosition) {
    // The rectangle isn't where the last step left it, so the old start no longer fits. Example:
    // pressed at x 100, last at 140, now at 150. The drag restarts from the present rectangle at
    // 140 and counts 10, not 50, and the change made in between is kept.
    if (Area() != left) {    // another finger has pulled a corner
        InitDrag();
        DragStartPosition = LastUpdatePosition;
    }
    // Corner -1 means no corner: the rectangle moves as a whole. The way is measured from the
    // press and applied to the rectangle as it was then, not to the last step's result.
    PullFrom(initial, -1,
        LandscapingTool::ScreenDeltaToGridDelta(Vector2(DragStartPosition), Vector2(screenPosition - DragStartPosition)));
    left = Area();
}
void BaseLandscapingModeHandler::PullFrom(const LandscapingArea& start, int corner, Vector2 gridDelta) {
    LandscapingTool::CalculateSelectionByControlPoint(start, corner, gridDelta).WriteInto(*Selection());
    Tips()->UpdateTips(Selection(), {}, {});
}
void BaseLandscapingModeHandler::ResetDragState() {
    // The flag falls before OnDragEnd is called, so a drag ends just once even if this is reached
    // again from there.
    if (std::exchange(IsDragging, false)) OnDragEnd(LastUpdatePosition);
    DragStartPosition = LastUpdatePosition = Vector3(0);
}
void BaseLandscapingModeHandler::ShowSelection(const LandscapingArea& area) {
    shown = Selection();
    area.WriteInto(*shown);
    Tips()->ShowPickUpTips(shown, true);
    Tips()->UpdateTips(Selection(), {}, {});
    IsShowingSelection = true;
    Log("显示布景选择框 - 位置: {0},{1}, 大小: {2},{3}", area.point.x, area.point.y, area.size.x, area.size.y);
}
void BaseLandscapingModeHandler::HideSelection() {
    // May be called repeatedly, as both HandleCancel and Cleanup do so: only the first call after
    // ShowSelection has an effect.
    if (!std::exchange(IsShowingSelection, false)) return;
    Tips()->ShowPickUpTips(shown, false);    // the next town makes another one
    Log("隐藏布景选择框");
}
void BaseLandscapingModeHandler::HandleCancel() {
    InputControlModule->ResetInputState();
    // Hidden before the drag is reset: ending the drag can call RefreshSelectingCellObjects, which
    // then finds no selection and clears the marks instead of setting new ones.
    HideSelection();
    ResetDragState();
    BlueprintWindow::Instance()->Show();
}
void BaseLandscapingModeHandler::Cleanup() {
    HideSelection();
    ResetDragState();
}

// ---- its corners

void ControlPointDragHandler::Begin(const PointerEvent& event, Vector2 point) {
    // The handler must be alive here; both callers check that first.
    initial = left = handler.Lock()->Area();
    start = point;
    finger = event.pointerId;
}
void ControlPointDragHandler::OnBeginDrag(Ref<PointerEvent> event) {
    // Counts from where the finger went down, not from where the drag was recognised, so the
    // distance in between isn't lost.
    if (handler) Begin(*event, event->pressPosition);
}
void ControlPointDragHandler::OnDrag(Ref<PointerEvent> event) {
    const auto mode = handler.Lock();
    if (!mode) return;
    // Either another finger has taken this corner, or the rectangle was changed elsewhere since
    // the last step. Subtracting the delta gives this finger's previous point: at x 300 with a
    // delta of 5 the drag restarts at 295 and this step counts 5.
    if (event->pointerId != finger || mode->Area() != left)
        Begin(*event, event->position - event->delta);    // another finger pulls, too: on from there
    mode->OnControlPointDrag(initial, controlPointIndex, start, event->position - start);
    left = mode->Area();
}
void ControlPointDragHandler::OnEndDrag(Ref<PointerEvent>) {
    // Only now is the rectangle snapped; during the drag it follows the finger freely.
    if (auto mode = handler.Lock()) mode->OnControlPointDragEnd();
}

// ---- a corner of the island is framed

bool LandscapingSelectionModeHandler::ShouldActivateUI() { return InputControlModule->IsLandscapingSelectionMode(); }
void LandscapingSelectionModeHandler::UpdateUI() {
    HideAllNormalModeButtons();
    ShowConfirm({}, "留下这一角");
    const auto& corners = moveBuildingUI->landscapingControlPoints;
    for (int i = 0; i < corners.Count(); ++i) {
        // GetOrAdd, because UpdateUI can run many times and a corner needs just one drag handler.
        auto pull = corners[i]->GetOrAdd<ControlPointDragHandler>();
        pull->handler = Weak<LandscapingSelectionModeHandler>(this);
        pull->controlPointIndex = i;
    }
    constexpr float UsualSide = 8;
    // An existing rectangle is left as the player has framed it; only the first update places one
    // at the middle of the screen.
    if (!IsShowingSelection)
        ShowSelection(LandscapingArea::AtScreenCenter(Vector2(UsualSide), &::SceneBuildModule::CheckCellStepRound));
    UpdateControlPointsPosition();
    moveBuildingUI->landscapingControlPointsGroup->SetActive(true);
    UpdateSelectData();
    ForceRebuildLayout();
}

void LandscapingSelectionModeHandler::UpdateControlPointsPosition() {
    const auto area = Area();
    // Corner by corner in the order of the control points, as offsets from the area's own corner.
    // For 8 by 6 cells: 0 at (0,0), 1 at (0,6), 2 at (8,0), 3 at (8,6). The same index goes with
    // the drag as the corner to pull, so this order can't be changed alone.
    const Vector2 sides[] = {{0, 0}, {0, area.size.y}, {area.size.x, 0}, area.size};
    const auto& corners = moveBuildingUI->landscapingControlPoints;
    for (int i = 0; i < std::min(corners.Count(), 4); ++i)
        corners[i]->localPosition =
            CameraModule->GetUILocalPoint(corners[i], LandscapingTool::GridToScreenPosition(area.Corner(), sides[i]));
}

void LandscapingSelectionModeHandler::OnDragMove(Vector3 screenPosition) {
    BaseLandscapingModeHandler::OnDragMove(screenPosition);
    RefreshSelectingCellObjects();
}
void LandscapingSelectionModeHandler::OnControlPointDrag(
    const LandscapingArea& initial, int corner, Vector2 start, Vector2 delta) {
    // A drag can outlast the selection, for instance when it is cancelled with a finger still on a
    // corner.
    if (!IsShowingSelection) return;
    PullFrom(initial, corner, LandscapingTool::ScreenDeltaToGridDelta(start, delta));
    RefreshSelectingCellObjects();
}
void LandscapingSelectionModeHandler::UpdateSelectData() {
    // A reference into the shared selection data, so the rounding takes effect there at once. The
    // size isn't touched.
    auto& offset = Selection()->offset;
    offset = {SceneBuildModule->CheckCellStepRound(offset.x), SceneBuildModule->CheckCellStepRound(offset.y)};
    RefreshSelectingCellObjects();
}

void LandscapingSelectionModeHandler::RefreshSelectingCellObjects() {
    // With no selection showing, empty contents are passed, which takes away the marks that are
    // left.
    Mark(IsShowingSelection ? LandscapingTool::CheckCellObjectsInSelection(Area()) : LandscapingTool::Contents());
    if (IsShowingSelection) Tips()->UpdateTips(Selection(), {}, partialSelectingCellObjects);
}
/// Only what has changed: the rectangle moves with each frame.
void LandscapingSelectionModeHandler::Mark(const LandscapingTool::Contents& contents) {
    // First the outlines of buildings that have dropped out, then those of new ones; a building
    // that stays inside isn't touched. Remembered buildings may have vanished from the town, hence
    // the null check.
    for (auto& object : selectingCellObjects)
        if (object && !contents.inside.Contains(object)) object->SetActiveOutline(false);
    for (auto& object : contents.inside)
        if (!selectingCellObjects.Contains(object)) object->SetActiveOutline(true);
    selectingCellObjects = contents.inside;
    partialSelectingCellObjects = contents.partial;

    std::unordered_set<const Object*> covered;
    for (auto& ground : contents.grounds) covered.insert(ground.pointer);
    // Walks over a copy, because entries are removed from the dictionary inside the loop.
    for (auto& [ground, tint] : Dictionary(groundObjectsInSelection))
        if (!covered.contains(ground.pointer)) {
            Tips()->ShowPickUpTips(tint, false);
            groundObjectsInSelection.Remove(ground);
        }
    for (auto& ground : contents.grounds) {
        // Ground that already has a tint keeps it, so one piece of ground never gets two.
        if (!ground || groundObjectsInSelection.Contains(ground)) continue;
        auto tint = New<PickUpBuildingData>();
        tint->point = ground->point;
        tint->size = Vector2(0.96f);
        tint->parent = Selection()->parent;
        tint->customMaterial = Selection()->customMaterial;
        groundObjectsInSelection[ground] = tint;
        Tips()->ShowPickUpTips(tint, true);
    }
}

Task<> LandscapingSelectionModeHandler::PerformLandscapingSelection() {
    // Confirming again while the picture is being taken would start a second design.
    if (isKeeping) co_return;
    const auto area = Area();
    // Copied now, as Mark({}) below empties the list. It holds only buildings wholly inside; those
    // cut by the edge are not kept.
    const auto chosen = selectingCellObjects;
    auto layout = New<BuildingSaveData>();
    for (auto& object : chosen)
        if (auto record = SceneBuildModule->GetDynamicCellObjectSaveData(object->GetUId()))
            layout->SetDynamicCellObjectSaveData(object->GetUId(), record);
    if (layout->dynamicCellObjectSaveDatas.IsEmpty()) {
        TopMiddleMessage::Show("框里还没有能留下的东西");
        co_return;
    }
    // Exactly MostBuildings still pass; one more is refused.
    if (layout->dynamicCellObjectSaveDatas.Count() > LandscapingData::MostBuildings) {
        TopMiddleMessage::Show("框里的东西太多了，框小一点吧。");
        co_return;
    }
    // The records gathered above come from the town, so the shift to local coordinates is done on
    // a copy.
    layout = layout->Copy();
    LandscapingTool::NormalizeBuildingDataToLocalCoordinates(area, *layout);

    isKeeping = true;
    Mark({});
    Tips()->ShowPickUpTips(Selection(), false);
    co_await NextFrame();    // frames and tints have gone by then
    isKeeping = false;
    // The mode may have been left during that frame. Then there is nothing to restore, and no
    // picture is taken.
    if (!IsShowingSelection) co_return;
    const auto picture = LandscapingTool::PictureOf(area, chosen);
    Tips()->ShowPickUpTips(Selection(), true);
    RefreshSelectingCellObjects();

    auto design = New<LandscapingData>();
    design->landscapingName = Format(Localized("布景{0}"), LandscapingModule->GetMyLandscapingData().Count() + 1);
    design->buildingSaveData = layout;
    // A design without a picture is still kept; the info window then hides the image.
    if (picture) {
        design->KeepPicture(picture->Pixels());
        GameUtils::IO::SaveImageAsyn(picture, SaveDataManager::DefaultSaveFolderPath() + "/landscaping_capture.png", "");
    }
    design->selectionSize = {area.size.x, area.size.y};
    // The design is stored only once the name is confirmed; until then it exists just in this
    // callback and the frame stays up.
    auto question = New<InputTextParam>();
    question->inputType = InputTextWindowType::LandscapingName;
    question->content = design->landscapingName;
    question->confirmAction = {this, [this, design](string name) { Keep(design, name); }};
    InputTextWindow::Instance()->Show(question);
}
void LandscapingSelectionModeHandler::Keep(const Ref<LandscapingData>& design, const string& name) {
    // An empty name leaves the numbered one: with three own designs that is number 4.
    if (!name.empty()) design->landscapingName = name;
    LandscapingModule->CreateNewLandscaping(design);
    HandleCancel();
}

void LandscapingSelectionModeHandler::HandleCancel() {
    BaseLandscapingModeHandler::HandleCancel();
    // Needed even though the base may already have cleared the marks: that happens only if a drag
    // was under way.
    Mark({});
    moveBuildingUI->landscapingControlPointsGroup->SetActive(false);
    InputControlModule->IsLandscapingSelectionMode(false);
    Log("取消框选布景，重新打开Blueprint窗口");
}
void LandscapingSelectionModeHandler::Cleanup() {
    BaseLandscapingModeHandler::Cleanup();
    Mark({});
    // Also reached when the listeners are removed, at which time the control points may already be
    // gone.
    if (moveBuildingUI->landscapingControlPointsGroup) moveBuildingUI->landscapingControlPointsGroup->SetActive(false);
}

// ---- a design goes up

bool LandscapingPlacementModeHandler::ShouldActivateUI() { return InputControlModule->IsLandscapingPlacementMode(); }
void LandscapingPlacementModeHandler::UpdateUI() {
    HideAllNormalModeButtons();
    const string& id = InputControlModule->GetCurrentLandscapingDataId();
    const auto design = LandscapingModule->GetLandscapingData(id);
    // UpdateUI can be called at any time, so the previews are built only for the first showing or
    // another design; otherwise their dragged positions would be lost.
    if (design && (!IsShowingSelection || shownDesign != id)) {
        ShowSelection(LandscapingArea::AtScreenCenter(design->selectionSize, &::SceneBuildModule::CheckStepCeil));
        CreateSelectingCellObjects(*design);
        // Set after the creation, because ClearCreatedObjects in there empties it.
        shownDesign = id;
        CheckPlaces();
    }
    ShowConfirm(BuildingGroup(createdObjects).Coins());
    ForceRebuildLayout();
}

void LandscapingPlacementModeHandler::Put(const Ref<CellObject>& object, Vector2 place) {
    // Splits the place into the nearest cell and a remainder, which may be negative: 3.25 becomes
    // cell 3 and 0.25, 3.75 becomes cell 4 and -0.25.
    const Point2D cell{RoundToInt(place.x), RoundToInt(place.y)};
    object->Point(cell);
    object->Offset(place - Vector2(float(cell.x), float(cell.y)));
    const Vector3 position = SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetAutoMoveToPosition(*object);
    // Only x and y move; the entity keeps its own z.
    object->entity->localPosition = {position.x, position.y, object->entity->localPosition.z};
}

void LandscapingPlacementModeHandler::CreateSelectingCellObjects(const LandscapingData& design) {
    ClearCreatedObjects();
    if (!design.buildingSaveData) return;
    // What turns stored coordinates into those of the island. With a base of 40, a record at point
    // 2 with offset 0.25 goes to 42.25.
    const Vector2 base = LandscapingTool::Reference(Area()) - Vector2(design.buildingSaveData->Offset);
    Dictionary<string, int> left;    // of each kind, that he has or may buy
    int missing = 0;
    for (auto& [uid, record] : design.buildingSaveData->dynamicCellObjectSaveDatas) {
        if (!record || !BuildingObjectSceneInfoCfg::Instance()->HasData(record->buildingObjectId)) continue;
        const string& id = record->buildingObjectId;
        if (!left.Contains(id)) left[id] = BuildingOffer::Of(id).Obtainable();
        // Counts down per kind. With 2 obtainable and 3 in the design, the first two are created
        // at 2 and 1, and the third finds 0 and is counted as missing.
        if (left[id]-- <= 0) {
            ++missing;
            continue;
        }
        const string& skin = record->buildingSkinId;
        auto object =
            SceneBuildModule->CreateBuildingObject(id, "", nullptr, PlayerModule->MayWearSkin(id, skin) ? skin : string());
        if (!object) continue;
        Put(object, Vector2(float(record->point.x), float(record->point.y)) + Vector2(record->offset) + base);
        if (record->flip) object->SetFlip(true);
        object->SetActiveOutline(true);
        createdObjects.Add(object);
    }
    if (missing > 0)
        TopMiddleMessage::Show(LocalizationManager::Instance()->CheckLocalization(
            "有些建筑还没有，先摆上已有的吧。", "UI_LoadNetWorkBlueprint_NotEnoughBuilding"));
    Log("创建了 {0} 个布景对象， dynamicCellObjectSaveDatas： {1}", createdObjects.Count(),
        design.buildingSaveData->dynamicCellObjectSaveDatas.Count());
}
void LandscapingPlacementModeHandler::ClearCreatedObjects() {
    // The list is emptied before the first preview is destroyed, so it never holds one that is
    // already on its way out.
    for (auto& object : std::exchange(createdObjects, {}))
        if (object) {
            object->SetActiveOutline(false);
            object->entity->Destroy();
        }
    dragStartPositions.Clear();
    shownDesign.clear();
}

void LandscapingPlacementModeHandler::OnDragStart(Vector3) {
    InitDrag();
    dragStartPositions.Clear();
    // Where each building stood at the press; OnDragMove adds the whole way to it.
    for (auto& object : createdObjects)
        if (object) dragStartPositions[object] = object->LeftDownPos();
}
void LandscapingPlacementModeHandler::OnDragMove(Vector3 screenPosition) {
    if (!IsShowingSelection) return;
    const Vector2 way =
        LandscapingTool::ScreenDeltaToGridDelta(Vector2(DragStartPosition), Vector2(screenPosition - DragStartPosition));
    // In tenths of a cell: a way of 1.26 becomes 1.3. Rectangle and buildings get the same rounded
    // step and so don't drift apart.
    const Vector2 step(float(RoundToInt(way.x * 10)) / 10, float(RoundToInt(way.y * 10)) / 10);
    PullFrom(initial, -1, step);
    for (auto& [object, start] : dragStartPositions)
        if (object) Put(object, start + step);
    CheckPlaces();
}

bool LandscapingPlacementModeHandler::CheckPlaces() {
    const auto layout = SceneBuildModule->GetCellLayout(BuildingType::SceneObject);
    // The town's buildings that touch the rectangle, wholly or in part, are the ones the previews
    // are tested against.
    const auto there = LandscapingTool::CheckCellObjectsInSelection(Area());
    auto others = there.inside;
    others.AddRange(there.partial);
    const bool isFree = layout->IsCanPlaceBuildings(createdObjects, others);
    // Read right after IsCanPlaceBuildings, since these are the layout's cached results; another
    // check in between could replace them.
    const auto blocking = List(layout->GetCachedCellObjects()), nearby = List(layout->GetCacheNearbyObjects());
    Tips()->UpdateTips(createdObjects, &blocking, &nearby);
    return isFree && SceneBuildModule->IsCanPlaceBuildings(createdObjects);    // also the shore, ruins and the map's end
}

void LandscapingPlacementModeHandler::HandleConfirm() {
    if (createdObjects.IsEmpty()) {
        LogWarning("没有创建的布景对象需要确认");
        return HandleCancel();
    }
    // Checked afresh at the moment of confirming, as the town may have changed since the last
    // drag.
    if (!CheckPlaces()) return TopMiddleMessage::Show("当前位置无法放置所有布景对象，请调整位置后再确认");
    BuildingGroup(createdObjects).PutUp({this, [this] {
        Log("确认放置 {0} 个布景对象", createdObjects.Count());
        // Must be empty before HandleCancel runs in the next frame, which destroys whatever is
        // still in the list.
        createdObjects.Clear();    // they belong to the town now
        dragStartPositions.Clear();
        ::BehaviorActionModule::Instance()->NextFrame({this, [this] { HandleCancel(); }});
    }});
}
void LandscapingPlacementModeHandler::HandleCancel() {
    BaseLandscapingModeHandler::HandleCancel();
    ClearCreatedObjects();
}
void LandscapingPlacementModeHandler::Cleanup() {
    // Previews that weren't confirmed go, however the mode is left.
    ClearCreatedObjects();
    BaseLandscapingModeHandler::Cleanup();
}
