/*
 * Runs the panels of a farm field and the tools swept over many fields. The state of the selected
 * field decides whether seeds, growth or the sickle is offered, while thirst decides about the
 * can. Pulling an item out of its panel sets a state in InputControlModule; the matching tool
 * listens for that change and opens. From then on FarmToolUI::Update follows the finger and calls
 * OnMeet for each field on its path, where the tool sows, queues a harvest or waters. OnMeet can
 * see the same field repeatedly, so each version first tests whether there is still something to
 * do.
 */
#include "production/views/FarmViewUI.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "graphics/Particles.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/views/CombineSelectorUI.h"
#include "production/views/CombineTipsUI.h"
#include "production/views/JumpTimeCountdownUI.h"
#include "scene/CameraModule.h"
#include "scene/TumbroSceneInput.h"
#include "social/FriendModule.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/ProgressBarUI.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(FarmViewUI, BaseFarmViewUI, produceDrawSelectUI, combineSelectorUI, (point1));
DESCRIBE(FarmDrawSelectItemUI, BaseProduceDrawSelectItemUI);
DESCRIBE(FarmGrowthUI, BaseFarmViewUI, growthItemRoot, timeCountdownUI, (progressBarUI), farmNameLabel, ClickJumpFarm);
DESCRIBE(FarmHarvestSelectUI, BaseFarmViewUI, (icon));
DESCRIBE(HarvestDrawSelectItemUI, BaseViewDrawSelectItemUI);
DESCRIBE(FarmWateringSelectUI, BaseFarmViewUI, (icon));
DESCRIBE(WateringDrawSelectItemUI, BaseViewDrawSelectItemUI);
DESCRIBE(FarmToolUI, BaseActiveEffectUI, itemImage);
DESCRIBE(FarmItemUseingUI, FarmToolUI);
DESCRIBE(FarmHarvestUseingUI, FarmToolUI);
DESCRIBE(FarmWateringUseingUI, FarmToolUI, (wateringPts));

static bool IsFarm(const CellObject& object) { return BuildingObjectSceneInfoCfg::Instance()->IsFarm(object.buildingObjectId); }

// ---- seeds

bool FarmViewUI::OnUpdateIsActive(bool isOpen) {
    // Only a bare field offers seeds. Together with the tests for growth and harvest this keeps
    // the three panels from claiming the same field at once.
    return BaseFarmViewUI::OnUpdateIsActive(isOpen) && !SLGModule->HasFarmItem(SelectedUId());
}
void FarmViewUI::OnShow() {
    BaseFarmViewUI::OnShow();
    produceDrawSelectUI->OpenCombines(
        PlayerModule->GetUnlockPropsAndNextUnlock(BuildingObjectId::Farm).Select([](auto& recipe) { return recipe->CombineId; }));
    combineSelectorUI->OnShow(BuildingObjectId::Farm);
}
/// What a seed costs stays in sight while it is sown.
void FarmViewUI::OnClose() {
    BaseFarmViewUI::OnClose();
    // Pulling a seed out may close this panel while the card is still needed; in that case
    // FarmItemUseingUI closes it when the sowing ends.
    if (auto tips = CombineTipsUI::Instance(); tips && !InputControlModule->HasUseingFarmItem()) tips->CloseTips();
}
void FarmDrawSelectItemUI::OnTriggerOut() {
    BaseProduceDrawSelectItemUI::OnTriggerOut();
    // A seed that cannot be used may still be pulled, but it does not start the sowing tool.
    if (Interactable()) InputControlModule->SetUseingFarmItemId(CombineId());
}

// ---- growing

bool FarmGrowthUI::OnUpdateIsActive(bool isOpen) {
    return BaseFarmViewUI::OnUpdateIsActive(isOpen) && SLGModule->HasFarmItem(SelectedUId()) &&
           !SLGModule->IsFarmItemComplete(SelectedUId());
}
void FarmGrowthUI::OnShow() {
    BaseFarmViewUI::OnShow();
    // The countdown calls UpdateProgressData itself later on; the direct call below fills the
    // texts for the first sight.
    timeCountdownUI->owner = {Weak(this), &FarmGrowthUI::UpdateProgressData};
    UpdateProgressData();
}
/// The bubble of a field at the rim stays on the screen.
void FarmGrowthUI::LateUpdate() {
    const auto field = isOpen ? InputControlModule->GetSelectingCellObject() : nullptr;
    if (!field) return;
    // Starts from the field's own point each frame, so the shift below is measured anew and does
    // not build up.
    growthItemRoot->Position(CameraModule->WorldToCanvasPoint(field->entity->Position() + Vector3(0, 1.5f, 0)));
    const Rect room = entity->rect->WorldRect(), bubble = growthItemRoot->Children()[0]->rect->WorldRect();
    const auto inside = [](float from, float to, float low, float high) {
        // Gives the shift that brings a span back between low and high. In a room from 0 to 1000,
        // a bubble from -30 to 170 moves by 30, one from 900 to 1100 by -100, and one that fits by
        // 0.
        return std::max(low - from, 0.0f) + std::min(high - to, 0.0f);
    };
    growthItemRoot->Position(growthItemRoot->Position() + Vector3(inside(bubble.x, bubble.Max().x, room.x, room.Max().x),
                                                              inside(bubble.y, bubble.Max().y, room.y, room.Max().y), 0));
}
void FarmGrowthUI::UpdateProgressData() {
    const string uid = SelectedUId();
    auto farm = SLGModule->GetFarmData(uid);
    // The countdown can call when the crop is finished or gone; there is no time left to show
    // then.
    if (!farm || farm->isComplete) return;
    // A field has a single crop, kept under slot 0.
    const float left = SLGModule->GetProduceCountdownTime(uid, 0), full = SLGModule->GetProduceCountdownTimeMax(uid, 0);
    timeCountdownUI->SetTimeRemainderTime(left);
    timeCountdownUI->SetJumpTips(JumpStepType::Production, farm->combineId, full);
    farmNameLabel->ChangeText(BuildingObject_CombineCfg::RowOf(farm->combineId)->GetProductionInfos());
    if (progressBarUI) progressBarUI->SetData(ProgressBarData::Of(uid, full, left));
}
void FarmGrowthUI::ClickJumpFarm() {
    auto field = InputControlModule->GetSelectingCellObject();
    if (!field) return;
    // Skips the wait of this field first, then looks for another one still growing, so that
    // several can be skipped in a row without selecting each by hand.
    SLGModule->JumpFarmCountdownTime(field->GetUId());
    auto growing = SceneBuildModule->GetCellObjects(field->buildingObjectId).Where([&](auto& other) {
        // The field itself is left out explicitly, so the search does not depend on how soon the
        // skip shows in its data.
        return other != field && SLGModule->HasFarmItem(other->GetUId()) && !SLGModule->IsFarmItemComplete(other->GetUId());
    });
    const auto next = InputControlModule->GetNextCellObject(growing, field->entity->Position());
    // With no next field the point is (-1, -1), which lies outside the screen rectangle. The
    // Contains test therefore also keeps a null field from being jumped to.
    const Vector2 place = next ? Vector2(CameraModule->WorldToScreenPoint(next->entity->Position())) : Vector2(-1),
                  screen = Screen::Size();
    if (Rect{0, 0, screen.x, screen.y}.Contains(place))
        TumbroSceneInput::Instance()->JumpToBuildingObject(next, false, {}, true);    // else nobody would see its panel
}

// ---- sickle and can

bool FarmHarvestSelectUI::OnUpdateIsActive(bool isOpen) {
    // The panel gives way once the sickle is in hand, as IsHarvest then turns true.
    return BaseFarmViewUI::OnUpdateIsActive(isOpen) && SLGModule->IsFarmItemComplete(SelectedUId()) &&
           !InputControlModule->IsHarvest();
}
void HarvestDrawSelectItemUI::OnTriggerOut() {
    BaseViewDrawSelectItemUI::OnTriggerOut();
    InputControlModule->SetIsHarvest(true);
}
bool FarmWateringSelectUI::OnUpdateIsActive(bool isOpen) {
    return BaseFarmViewUI::OnUpdateIsActive(isOpen) && FriendModule->IsThirsty(SelectedUId()) &&
           !InputControlModule->IsWatering();
}
void FarmWateringSelectUI::OnShow() {
    BaseFarmViewUI::OnShow();
    // Has a counterpart in CloseWateringState, called on closing either here or by the can.
    FriendModule->CheckWateringState();
}
void FarmWateringSelectUI::OnClose() {
    BaseFarmViewUI::OnClose();
    // If the panel closes because the can was taken up, the watering state must live on;
    // FarmWateringUseingUI ends it when the sweep is over.
    if (!InputControlModule->IsWatering()) FriendModule->CloseWateringState();
}
void WateringDrawSelectItemUI::OnTriggerOut() {
    BaseViewDrawSelectItemUI::OnTriggerOut();
    InputControlModule->SetIsWatering(true);
}

// ---- swept over the fields

void FarmToolUI::Update() {
    // Forgets the last point, so the next sweep does not begin with a line from where the previous
    // one ended.
    if (!isOpen) return lastPoint.reset();
    const Vector2 point = InputControlModule->GetScreenInputPosition();
    if (point == lastPoint) return;
    itemImage->entity->Position(CameraModule->ScreenToUIPoint(point));
    // On the first frame there is no last point, so the way is zero and only the spot under the
    // finger is looked at.
    const Vector2 way = point - std::exchange(lastPoint, point).value_or(point);
    // Keeps the samples less than a fortieth of the screen height apart: at height 1000 a way of
    // 100 gives 1 + 4 = 5 steps, 20 pixels each.
    const int steps =
        1 + int(glm::length(way) / (float(Screen::Height()) / 40));    // a quick finger passes whole fields between two frames
    // Counts down so that fields are met in the order the finger passed them. The first sample
    // lies one step beyond the old point, and step 0 is the present one.
    for (int step = steps - 1; step >= 0; --step)
        for (auto& object : SceneBuildModule->GetCellObjectsByScreenPosition(
                 point - way * (float(step) / float(steps)), BuildingType::SceneObject))
            if (IsFarm(*object)) OnMeet(object);
}

void FarmItemUseingUI::OnEnable() {
    FarmToolUI::OnEnable();
    // The same event opens and closes the tool, as OnUpdateIsActive asks whether a seed is in use.
    Listen(InputControlModule->InputControlEvent, InputControlEventName::ChangedUseingFarmItemId,
        {this, &FarmItemUseingUI::UpdateIsActive});
}
bool FarmItemUseingUI::OnUpdateIsActive(bool isOpen) {
    return FarmToolUI::OnUpdateIsActive(isOpen) && InputControlModule->HasUseingFarmItem();
}
void FarmItemUseingUI::OnShow() {
    FarmToolUI::OnShow();
    const string& seed = InputControlModule->GetUseingCominbeId();
    itemImage->sprite = BuildingObject_CombineCfg::RowOf(seed)->GetProductionIcon();
    // The card follows the tool's own showActive and so travels with the finger.
    if (auto tips = CombineTipsUI::Instance()) tips->ShowTips(seed, showActive);
}
void FarmItemUseingUI::OnClose() {
    FarmToolUI::OnClose();
    if (auto tips = CombineTipsUI::Instance()) tips->CloseTips();
}
void FarmItemUseingUI::OnMeet(const Ref<CellObject>& field) {
    const string uid = field->GetUId(), combineId = InputControlModule->GetUseingCominbeId();
    // Stands before the payment: a field that already has a crop, perhaps sown a moment ago in
    // this sweep, must not cost seeds again.
    if (combineId.empty() || SLGModule->HasFarmItem(uid)) return;
    // Sowing happens only after Pay succeeds; on a refusal the field stays bare and the sweep goes
    // on.
    if (!ItemModule->Pay(BuildingObject_CombineCfg::RowOf(combineId)->GetStuffList())) return;
    Log("生产农田物品{0}", uid);
    SLGModule->AddFarmItem(uid, combineId);
    InputControlModule->MarkNeedCloseCellView();
}

void FarmHarvestUseingUI::OnEnable() {
    FarmToolUI::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::IsHarvestChanged,
        {this, &FarmHarvestUseingUI::UpdateIsActive});
    // A new start must not inherit the sweep or the queue of an earlier one.
    startHarvest = false;
    harvestQueue.Clear();
}
void FarmHarvestUseingUI::OnDisable() {
    FarmToolUI::OnDisable();
    // Hands over what is still queued in one go, since the routine that takes one field a frame
    // cannot be counted on once the tool is disabled.
    HarvestAll();
}
void FarmHarvestUseingUI::HarvestAll() {
    if (harvestQueue.IsEmpty()) return;
    for (auto& [uid, place] : harvestQueue) SLGModule->MarkHarvestFarmItem(uid, place);    // none is forgotten
    harvestQueue.Clear();
    // Sent once after the whole batch, and not at all when the queue was empty.
    SLGModule->InvokHarvestFarm();
}
bool FarmHarvestUseingUI::OnUpdateIsActive(bool isOpen) {
    return FarmToolUI::OnUpdateIsActive(isOpen) && InputControlModule->IsHarvest();
}
void FarmHarvestUseingUI::OnMeet(const Ref<CellObject>& field) {
    // The sweep counts only from the moment it touches the selected field; ripe fields passed
    // before that stay unharvested.
    if (field == InputControlModule->GetSelectingCellObject()) startHarvest = true;
    // Keyed by uid, the queue holds each field once, however often the finger crosses it.
    if (!startHarvest || !SLGModule->IsFarmItemComplete(field->GetUId()) || harvestQueue.Contains(field->GetUId())) return;
    harvestQueue[field->GetUId()] = field->entity;
    InputControlModule->MarkNeedCloseCellView();
}
void FarmHarvestUseingUI::Update() {
    FarmToolUI::Update();
    // Runs after the base Update, so fields met in this frame are already queued. A running
    // routine picks up new entries itself; a second one would take two fields a frame.
    if (!harvestQueue.IsEmpty() && harvestCoroutine.IsDone()) harvestCoroutine = StartRoutine(HarvestOneAFrame());
    // The closing check waits until the tool is closed and the queue has drained. Lowering
    // startHarvest then makes it run once per sweep.
    if (isOpen || !startHarvest || !harvestQueue.IsEmpty()) return;
    startHarvest = false;
    SLGModule->CheckHarvestFarmItemsAsync();
}
Routine FarmHarvestUseingUI::HarvestOneAFrame() {
    while (!harvestQueue.IsEmpty()) {
        // Uid and entity are copied out, because Remove drops the entry they come from.
        const auto [uid, place] = *harvestQueue.begin();
        const string field = uid;
        const Ref<Entity> entity = place;
        // Taken out before it is marked, so HarvestAll cannot hand over the same entry again if
        // the tool is disabled in between.
        harvestQueue.Remove(field);
        SLGModule->MarkHarvestFarmItemAsync(field, entity);
        // Spreads the work: ten ripe fields take ten frames.
        co_await NextFrame();
    }
}

void FarmWateringUseingUI::OnEnable() {
    FarmToolUI::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::IsWateringChanged,
        {this, &FarmWateringUseingUI::UpdateIsActive});
}
bool FarmWateringUseingUI::OnUpdateIsActive(bool isOpen) {
    return FarmToolUI::OnUpdateIsActive(isOpen) && InputControlModule->IsWatering();
}
void FarmWateringUseingUI::OnMeet(const Ref<CellObject>& field) {
    // Skips fields that need no water, so passing over them costs no strength.
    if (!FriendModule->IsThirsty(field->GetUId())) return;
    const bool noStrength = FriendModule->DepletionPhysicalStrengthAsync(field->GetUId());
    InputControlModule->MarkNeedCloseCellView();
    // The particles are optional. They are not restarted while still playing, so a quick sweep
    // shows one steady stream.
    if (wateringPts && !noStrength && !wateringPts->IsPlaying()) wateringPts->Play();
}
void FarmWateringUseingUI::OnClose() {
    FarmToolUI::OnClose();
    // Ends the state that the selection panel left open when the can was taken up, then lets
    // FriendModule check the watered fields once for the whole sweep.
    FriendModule->CloseWateringState();
    FriendModule->CheckWateringFarmItems();
}
