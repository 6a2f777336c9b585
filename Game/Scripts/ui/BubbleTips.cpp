/*
 * Decides when the small canvases over buildings are seen and what stands in them. From OnEnable
 * on, BaseWorldCanvas listens to the modules whose state matters; OnUpdateState then asks
 * UpdateIsActive, switches the child object and calls OnShow if it is open. Only the child is
 * switched, so the canvas object itself stays enabled and keeps listening. The derived classes add
 * a position, a tap or the finished goods of a workshop, and a settings asset maps building ids to
 * canvases.
 */
#include "ui/BubbleTips.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "outings/Outing.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "scene/CameraModule.h"
#include "scene/EveningPartyModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(BaseWorldCanvas, BaseSceneBuildLinkObject, (worldCanvas));
DESCRIBE(StaticBubbleTipItem, BaseObject, (button));
DESCRIBE(StaticBubbleTip, BaseWorldCanvas, (bubble));
DESCRIBE(CombineBubbleTip, BaseWorldCanvas, tips, tipsPlace);
DESCRIBE(StaticBubbleToBuilding, Object, buildingId, bubbleCanvas);
DESCRIBE(StaticBubbleTipSO, BaseScriptableObject, bubbles);

void BaseWorldCanvas::OnAwake() {
    BaseSceneBuildLinkObject::OnAwake();
    worldCanvas = FindComponent<Canvas>(true);
}
void BaseWorldCanvas::OnInit() {
    BaseSceneBuildLinkObject::OnInit();
    // The overrides of GetPosition below read ownerCellObject without asking whether it is there,
    // so the owner must be set before OnInit runs.
    entity->Position(GetPosition());
}
void BaseWorldCanvas::OnEnable() {
    BaseSceneBuildLinkObject::OnEnable();
    const Action<> update = {this, &BaseWorldCanvas::UpdateState};
    // This event brings arguments along, which the lambda swallows; the others can share the plain
    // update action.
    Listen(SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged, {this, [this](auto&&...) { UpdateState(); }});
    for (auto name : {InputControlEventName::IsHarvestSequenceChanged, InputControlEventName::OnCellViewChanged,
             InputControlEventName::PickUpBuildingChanged, InputControlEventName::PickUpBuildingMoveEnd})
        Listen(BuildingNow::Events(), name, update);
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, update);
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnUIHide, update);
    Listen(CameraModule->CameraEvent, CameraEventName::RemoteDisplayChange, update);
    Listen(PlayModule->PlayEventCenter, PlayEventName::OutingChanged, update);
    Listen(EveningPartyModule->EveningPartyEvent, EveningPartyEventName::OnChangeRestState, update);
    Listen(Visitor::Window->_eventCenter, EventName::CHANGED, {this, &BaseWorldCanvas::OnWindowsChanged});
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, update);
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &BaseWorldCanvas::UpdateState});
}
void BaseWorldCanvas::OnWindowsChanged() {
    // An opening window does not trigger an update by itself. The closing of the last one does,
    // because UpdateIsActive answers false as long as there is a top window.
    if (!Visitor::Window->TopWindow()) UpdateState();
}

void BaseWorldCanvas::OnUpdateState() {
    isOpen = UpdateIsActive();
    SetChildActive(isOpen);
    // OnShow runs at every update while the canvas is open, not only when it appears.
    // CombineBubbleTip needs that to refresh its tips when production changes.
    if (isOpen) OnShow();
}
void BaseWorldCanvas::SetChildActive(bool isShown) {
    auto child = ShowChild();
    if (child && child->IsActive() != isShown) child->SetActive(isShown);
}
bool BaseWorldCanvas::UpdateIsActive() {
    const auto& owner = ownerCellObject;
    // The owner is tested before its id is used, so a canvas without a building simply stays
    // hidden.
    const bool isElsewhere = PlayModule->InStandbyMode || SceneBuildModule->IsFriendMode() || !owner ||
                             SceneBuildModule->GetCellObjects(owner->buildingObjectId).IsEmpty();
    if (isElsewhere || !PlayerModule->IsBuildingComplete(owner->GetUId())) return false;
    const bool hasSomethingElseToDo = LevelSceneView::Instance()->IsBuildingMode() || CameraModule->IsRemoteDisplay() ||
                                      PlayModule->IsPlayCGMode() || BuildingNow::HasPickUpCellObject() || Outing::IsAway();
    // During the evening rest only the two kinds of tent keep their bubbles.
    const bool isTent =
        owner->buildingObjectId == BuildingObjectId::Tent || owner->buildingObjectId == BuildingObjectId::Tent_Main;
    if (hasSomethingElseToDo || (!isTent && EveningPartyModule->GetIsInRestState())) return false;
    return !BuildingNow::GetSelectingCellObject_UI() && !Visitor::Window->TopWindow();
}

void StaticBubbleTipItem::OnAwake() {
    BaseObject::OnAwake();
    if (!button) button = FindComponent<Button>(true);
}
void StaticBubbleTipItem::OnEnable() {
    BaseObject::OnEnable();
    if (button) Listen(button->onClick, {this, &StaticBubbleTipItem::OnClick});
}

void StaticBubbleTip::OnInit() {
    BaseWorldCanvas::OnInit();
    if (!bubble) bubble = FindComponent<StaticBubbleTipItem>(true);
    if (bubble) bubble->AddListener({Weak(this), &StaticBubbleTip::OnClick});
}
void StaticBubbleTip::OnDestroy() {
    // The listener is taken off with the same weak target and method that OnInit added; keep the
    // two expressions alike, or the removal will not match.
    if (bubble) bubble->RemoveListener({Weak(this), &StaticBubbleTip::OnClick});
    BaseWorldCanvas::OnDestroy();
}
Vector3 StaticBubbleTip::GetPosition() const { return ownerCellObject->GetWorldPointAtColliderPoint(0.5f, 0.7f, 0.9f); }

Vector3 CombineBubbleTip::GetPosition() const { return ownerCellObject->GetWorldPointAtColliderPoint(0.6f, 0.7f, 0.9f); }
void CombineBubbleTip::OnShow() {
    List<Ref<CombineSceneTipsData>> ready;
    const string uid = ownerCellObject->GetUId();
    const auto kind = BuildingNow::GetCellViewSystem()->GetCellViewType(ownerCellObject);
    // One ready slot is enough, and the workshop gets a single entry however many slots are ready.
    // With none ready the list stays empty and is still handed on, so an earlier tip does not
    // remain.
    if (HasAny(kind, BuildingViewType::Combine) &&
        SLGModule->GetProduceSequenceDatas(uid).Any([](auto& slot) { return slot->IsReady(); }))
        ready.Add(New<CombineSceneTipsData>())->buildingUId = uid;
    combineSceneTipsContainer.Template(tips);
    combineSceneTipsContainer.Parent(tipsPlace);
    combineSceneTipsContainer.SetDatas(ready);
}

Ref<StaticBubbleTipSO> StaticBubbleTipSO::Instance() { return SettingsOf<StaticBubbleTipSO>("Config/StaticBubbleTipSO"); }
List<Ref<Entity>> StaticBubbleTipSO::GetBubbleCanvas(const string& buildingId) const {
    // A building may have several entries, and the canvases of all of them are returned; an
    // unknown id gives an empty list.
    return bubbles.Where([&](auto& entry) { return entry->buildingId == buildingId; }).Select([](auto& entry) {
        return entry->bubbleCanvas;
    });
}
