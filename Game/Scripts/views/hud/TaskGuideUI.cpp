/*
 * Leads a finger from a control on the screen to the place where it belongs, for the building that
 * is chosen. Input and production events pass through OnCellViewChanged, which hides the finger
 * and restarts a waiting routine. The routine picks the way for a farm or a workshop, and both
 * ways are shown by ShowTaskGuide. It keeps looking while a building is chosen and acts only if
 * the finger is inactive, so hiding the finger is also what lets it come again.
 */
#include "views/hud/TaskGuideUI.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingTypes.h"
#include "flow/BehaviorActionModule.h"
#include "production/SLGModule.h"
#include "production/views/CombineViewUI.h"
#include "production/views/FarmViewUI.h"
#include "scene/CameraModule.h"
#include "tasks/NextStep.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "ui/RectTransform.h"
#include "views/hud/TaskEventListUI.h"

DESCRIBE(TaskGuideUI, BaseObject, iconParent, tweenPosition, FirstSelectSpecifyBuilding);

void TaskGuideUI::OnAwake() {
    BaseObject::OnAwake();
    // Read before ShowTaskGuide can move the finger, since that overwrites its position.
    startPos = iconParent->entity->Position();
    HideTaskGuide();
}
void TaskGuideUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChangedByCheckId, {this, &TaskGuideUI::OnCellViewChanged});
    for (auto name : {InputControlEventName::ChangedUseingFarmItemId, InputControlEventName::ChangedUsingCombineItemId,
             InputControlEventName::IsHarvestSequenceChanged, InputControlEventName::IsHarvestChanged})
        Listen(BuildingNow::Events(), name, {this, &TaskGuideUI::OnDraw});
    Listen(SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged,
        {this, [this](Ref<ProduceSequenceDataChangedData> changed) {
        const auto building = BuildingNow::GetSelectingCellObject_UI();
        if (building && building->GetUId() == changed->buildingUId) OnDraw();    // elsewhere something is always ripening
    }});
    OnDraw();    // the panel has stayed while something lay over the town
}
/// It rests while the player does it himself.
void TaskGuideUI::OnDraw() {
    const auto& hand = *InputControlModule;
    const auto building = hand.GetSelectingCellObject_UI();
    const bool isBusy = hand.HasUseingFarmItem() || hand.HasProduceDrawing() || hand.IsHarvestSequence() || hand.IsHarvest();
    // An empty id hides the finger and stops the wait. When the player is no longer busy, the next
    // event starts the wait from its beginning.
    OnCellViewChanged(building && !isBusy ? building->buildingObjectId : string());
}
void TaskGuideUI::OnCellViewChanged(const string& buildingObjectId) {
    HideTaskGuide();
    // The old routine still carries the former building's id; left running, it would show that way
    // beside the new one.
    waits.Stop();
    if (!buildingObjectId.empty()) waits = StartRoutine(ShowSoon(buildingObjectId));
}
// The id is taken by value because the routine outlives the call, and with it the caller's
// reference.
Routine TaskGuideUI::ShowSoon(string buildingObjectId) {
    constexpr float PanelComes = 0.3f, LooksAgain = 1;
    co_await Seconds(PanelComes + NextStep::Patience());
    for (; BuildingNow::GetSelectingCellObject_UI();
        co_await Seconds(LooksAgain))    // a panel may come late, and a slot be emptied elsewhere
        if (!iconParent->entity->IsActive()) FirstSelectSpecifyBuilding(buildingObjectId);
}
// The delay and the callback are set before a way is chosen, because ShowTaskGuide replays the
// tween at once. A building that is neither the farm nor has a combine config gets no finger.
void TaskGuideUI::FirstSelectSpecifyBuilding(string buildingObjectId) {
    tweenPosition->SetDelay(0.25f);
    tweenPosition->AddOnFinished({this, &TaskGuideUI::HideTaskGuide}, true);
    if (buildingObjectId == BuildingObjectId::Farm) SelectFarm();
    else if (BuildingObject_CombineCfg::Instance()->HasConfigCombine(buildingObjectId)) SelectCombine();
}

/// What a task wants to be drawn into the building that is chosen.
Ref<BaseProduceDrawSelectItemUI> TaskGuideUI::WantedRecipe(const Ref<Component>& view) const {
    const auto tasks = TaskEventListUI::Instance();
    const auto building = BuildingNow::GetSelectingCellObject();
    if (!tasks || !building) return nullptr;
    // Steps keep the order of the list and Meanwhile comes last, so it counts only if no shown
    // task has a recipe for this kind of building. If two tasks do, the upper one wins.
    auto steps = tasks->ShownTasks().Select([](auto& id) { return NextStep::Of(id); });
    steps.Add(NextStep::Meanwhile());
    const auto step = steps.Find(
        [&](auto& one) { return one.place && !one.recipe.empty() && one.place->buildingObjectId == building->buildingObjectId; });
    if (!step) return nullptr;
    // A recipe of "-1" matches the first item in the view. One that the view doesn't hold gives
    // null, and then no finger is shown.
    return view->entity->FindComponents<BaseProduceDrawSelectItemUI>().Find(
        [&](auto& item) { return step.recipe == "-1" || item->CombineId() == step.recipe; });
}
// Corners 0 and 2 lie opposite each other, so their mean is the middle wherever the pivot is:
// (100, 40) and (180, 120) give (140, 80).
static Vector3 MiddleOf(const Ref<Component>& item) {
    const auto corners = item->entity->rect->WorldCorners();
    return (corners[0] + corners[2]) * 0.5f;
}
// The finger moves in the plane of the screen, so the depth of the projected point is replaced by
// 0.
static Vector3 PlaceOf(const CellObject& field) {
    return {Vector2(ModuleControl::CameraModule->WorldToScreenPoint(field.entity->Position())), 0};
}
void TaskGuideUI::SelectFarm() {
    auto field = BuildingNow::GetSelectingCellObject();
    if (!field) return;
    const Vector3 place = PlaceOf(*field);
    // A ripe field is shown for harvest only while the store has room for it.
    if (SLGModule->IsFarmItemComplete(field->buildingUId) && SLGModule->HasRoomInStore())
        if (auto harvest = entity->Root()->FindComponent<FarmHarvestSelectUI>())
            ShowTaskGuide(harvest->icon->entity->Position(), place);
    if (!SLGModule->HasFarmItem(field->buildingUId))
        if (auto seeds = entity->Root()->FindComponent<FarmViewUI>())
            if (auto seed = WantedRecipe(seeds)) ShowTaskGuide(MiddleOf(seed), place);
    // This has to follow ShowTaskGuide, which clears shownField. It is set even if no finger came;
    // Update checks for that.
    shownField = field;
}
/// The view may still glide to the field.
void TaskGuideUI::Update() {
    BaseObject::Update();
    // Only the end of the way follows the field; the start stays at the control. If the field is
    // gone, the last end is kept.
    if (const Ref<CellObject> field = shownField; field && iconParent->entity->IsActive()) tweenPosition->to = PlaceOf(*field);
}
void TaskGuideUI::SelectCombine() {
    // One panel is for workshops, the other for shops
    const auto workshop =
        entity->Root()->FindComponents<CombineViewUI>().Find([](auto& view) { return view->point1->entity->IsActiveInScene(); });
    if (!workshop) return;
    const auto slots = workshop->sequenceSelectUI->GetListAT().Where(
        [](auto& item) { return item->template GetIData<SequenceSelectData>()->isUnlock; });
    const auto isReady = [](auto& item) {
        const auto slot = item->template GetIData<SequenceSelectData>();
        // A finished slot that the store can't take is passed over, and the finger may then show a
        // recipe instead.
        return slot->isComplete && !slot->combineId.empty() && SLGModule->IsCanAddToStoreByCombineId(slot->combineId, "", 0);
    };
    if (auto ready = slots.Find(isReady))
        return ShowTaskGuide(MiddleOf(ready), MiddleOf(ready) + Vector3(0, 8, 0));    // a tap takes it
    const auto recipe = WantedRecipe(workshop);
    const auto empty = slots.Find([](auto& item) { return item->template GetIData<SequenceSelectData>()->combineId.empty(); });
    // Without an empty unlocked slot there is nowhere to draw the recipe to, so no finger comes.
    if (recipe && empty) ShowTaskGuide(MiddleOf(recipe), MiddleOf(empty));
}
void TaskGuideUI::ShowTaskGuide(Vector3 start, Vector3 end) {
    shownField = nullptr;
    // Placed by hand as well, so that it stands at the start before the tween first moves it.
    iconParent->entity->Position(start);
    tweenPosition->from = start;
    tweenPosition->to = end;
    tweenPosition->Enabled(true);
    iconParent->entity->SetActive(true);
    tweenPosition->Replay(true);
}
void TaskGuideUI::HideTaskGuide() { iconParent->entity->SetActive(false); }
