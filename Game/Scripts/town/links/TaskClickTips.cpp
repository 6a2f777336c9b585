/*
 * Puts arrows over buildings, friends and places in the town, and takes them away again when their
 * reason ends. Task events, a full pass one frame after enabling, and per-frame checks all lead to
 * UpdateClickTips, which creates or releases the arrow of one task and keeps it in
 * _buildingClickTips. The shared parent is switched on and off as a whole by CheckIsActive, so a
 * hidden arrow keeps its entry and its links. The last parts stand apart from that map: one arrow
 * or card hint for an idle player, and arrows that a timer releases.
 */
#include "town/links/TaskClickTips.h"
#include "config/tasks/TaskEventCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "input/Input.h"
#include "outings/Outing.h"
#include "physics/Physics.h"
#include "player/PlayerModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/UIGuideMask.h"
#include "scene/CameraModule.h"
#include "story/dialogue/DialogueWindow.h"
#include "tasks/NextStep.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/TownConditions.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "views/LevelSceneView.h"
#include "views/hud/TaskEventListUI.h"

DESCRIBE(BaseTaskClickTips, BaseSceneBuildLinks);
DESCRIBE(SceneBuildClickTips, BaseTaskClickTips);
DESCRIBE(SceneUnitClickTips, BaseTaskClickTips);
DESCRIBE(NextStepTips, BaseTaskClickTips);
DESCRIBE(SceneBuildClickTipsByTime, BaseSceneBuildLinks);
DESCRIBE(SceneClickTipsByTime, BaseSceneBuildLinks);

/// Over the roof. None: nobody can tap it.
static optional<Vector3> TopOf(const CellObject& building) {
    // Without a box collider the result is empty, and callers must either give up or choose
    // another position.
    auto box = building.FindComponent<BoxCollider>(true);
    if (!box) return {};
    const Vector3 size = glm::abs(box->size);
    // The point is worked out in the collider's own space and then taken to the world, so it
    // follows the building's rotation. With center (0, 3, 0) and size (4, 6, 8) it is (0, 6, -2)
    // locally: on the top face, a quarter of the depth towards negative z.
    return box->entity->ToWorld(box->center + Vector3(0, size.y * 0.5f, -size.z * 0.25f));
}
static bool IsBuilt(const CellObject& building) { return ModuleControl::PlayerModule->IsBuildingTimeEnd(building.GetUId()); }
static string BuildingOf(const string& taskEventId) {
    // An unknown task gives an empty string, so callers can compare the result with a building id
    // without checking the config first.
    return TaskEventCfg::Instance()->HasData(taskEventId) ? TaskEventCfg::Instance()->GetData(taskEventId)->BuildingId : string();
}

// ---- arrows of tasks

void BaseTaskClickTips::OnEnable() {
    BaseSceneBuildLinks::OnEnable();
    // Until the visitor is ready, neither the listeners below nor the first full update are set
    // up.
    if (!Visitor::IsReady()) return;
    const Action<string> updateTask{this, [this](string id) { UpdateClickTips(id); }};
    const Action<> update{this, &BaseTaskClickTips::UpdateIsActive};
    Listen(TaskModule->TaskEvent, TaskEventName::StartTaskEvent, updateTask);
    Listen(TaskModule->TaskEvent, TaskEventName::CollectTaskEventReward, updateTask);
    Listen(TaskModule->TaskEvent, TaskEventName::MarkCompleteTaskEvent, updateTask);
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, update);
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::AddSceneCellObject,
        {this, &BaseTaskClickTips::OnAddBuilding});
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, update);
    Listen(UnitModule->UnitEvent, UnitEventName::UnlockUnitCheckChanged, update);
    Listen(InputControlModule->InputControlEvent, InputControlEventName::PickUpBuildingChanged, update);
    Listen(Visitor::Window->_eventCenter, EventName::CHANGED, update);    // they come back when the last window has closed
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &BaseTaskClickTips::UpdateAllClickTips});
}
// A task can start before its building stands, and then no arrow is made. This tries again for the
// running tasks about that kind of building.
void BaseTaskClickTips::OnAddBuilding(Ref<CellObject> building) {
    for (auto& id : TaskModule->GetRuningTaskEventList())
        if (BuildingOf(id) == building->buildingObjectId) UpdateClickTips(id);
}
void BaseTaskClickTips::UpdateAllClickTips() {
    for (auto& id : TaskModule->GetRuningTaskEventList()) UpdateClickTips(id);
    OnUpdateAllClickTips();
    // Comes last, so that arrows made just now are under a parent whose visibility fits the
    // present state.
    UpdateIsActive();
}

bool BaseTaskClickTips::CheckIsActive() const {
    // One reason is enough to hide the arrows. Subclasses add their own conditions to this result
    // rather than replace it.
    return !DialogueWindow::Instance()->IsComing() && !SceneBuildModule->IsFriendMode() && !UnitModule->IsUnlockNPCCheck() &&
           !InputControlModule->IsBuildingMode() && !CameraModule->IsRemoteDisplay() && !PlayModule->IsPlayCGMode() &&
           !InputControlModule->HasPickUpCellObject() && !Outing::IsAway() && !Visitor::Window->TopWindow();
}
void BaseTaskClickTips::UpdateIsActive() {
    const bool isActive = CheckIsActive();
    if (parent) parent->SetActive(isActive);
    // Kept as the opposite of what was last applied, which is what Update compares against.
    isTempClose = !isActive;
}

/// Not all that was in the way tells when it has gone.
void BaseTaskClickTips::Update() {
    BaseSceneBuildLinks::Update();
    // The two flags are opposites while all is up to date, so equal values mean a change was
    // missed. Hidden (true) while arrows are allowed (true) shows them; shown (false) while not
    // allowed (false) hides them.
    if (isTempClose == CheckIsActive()) UpdateIsActive();
}

// ---- buildings

void SceneBuildClickTips::OnEnable() {
    BaseTaskClickTips::OnEnable();
    Listen(TaskModule->TaskEvent, TaskEventName::ChangeTipsPointFarm, {this, &SceneBuildClickTips::ChangeTipsPointFarm});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::PickUpBuildingChanged,
        {this, &SceneBuildClickTips::OnPickUpBuilding});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::OnPickDownBuilding,
        {this, &SceneBuildClickTips::OnPickDownBuilding});
}
void SceneBuildClickTips::OnPickUpBuilding() {
    if (currentClickTip) currentClickTip->SetActive(!InputControlModule->HasPickUpCellObject());
}
// The building may have been put down elsewhere, so the arrow of the remembered task is placed
// anew.
void SceneBuildClickTips::OnPickDownBuilding(Ref<CellObject> building) { ResetTipPos(building, taskEventIdCache); }

bool SceneBuildClickTips::CheckIsActive() const {
    const auto isDimmed = [](auto& tip) {
        return tip && UIGuideMask::Dims(Vector2(CameraModule->WorldToScreenPoint(tip->entity->Position())));
    };
    // The arrows share one parent, so a single one in the dimmed part of a lesson's mask hides
    // them all.
    return BaseTaskClickTips::CheckIsActive() && !(TutorialModule->IsTeaching() && _buildingClickTips.Values().Any(isDimmed));
}
void SceneBuildClickTips::Update() {
    BaseTaskClickTips::Update();
    // Loops over a copy, because TakeTip and UpdateClickTips change the map on the way.
    for (auto& [task, tip] : Dictionary(_buildingClickTips))
        if (tip && !tip->GetLinkBuilding()) {    // put away, or all of the island has changed
            // The old entry has to go first: UpdateClickTips makes an arrow only for a task that
            // has none, and then looks up the building afresh.
            TakeTip(task);
            UpdateClickTips(task);
        }
    const auto chosen = InputControlModule->GetSelectingCellObject();
    if (!chosen || chosen->buildingObjectId == BuildingObjectId::Farm) return;    // there it moves on to the next field
    for (auto& [task, tip] : Dictionary(_buildingClickTips))
        if (tip && tip->isAutoHide && tip->GetLinkBuilding() == chosen) {
            // Must be noted before the update, which then finds the task in foundTasks and takes
            // the arrow instead of keeping it.
            foundTasks.AddOnce(task);
            UpdateClickTips(task);
        }
}
void SceneBuildClickTips::UpdateClickTips(string taskEventId) {
    if (!TaskModule->HasRuningTaskEvent(taskEventId)) foundTasks.Remove(taskEventId);    // it may come again
    // An arrow needs a task that runs, can't be completed yet and whose building hasn't been
    // found. In any other case the arrow is taken, which does nothing if there is none.
    if (TaskModule->HasRuningTaskEvent(taskEventId) && !TaskModule->IsCanCompleteTaskEvent(taskEventId) &&
        !foundTasks.Contains(taskEventId)) {
        if (!_buildingClickTips.Get(taskEventId)) SetTipPos(taskEventId, BuildingOf(taskEventId));
    } else TakeTip(taskEventId);
}
void SceneBuildClickTips::TakeTip(const string& taskEventId) {
    const auto tip = _buildingClickTips.Get(taskEventId);
    if (!tip) return;
    // The link is read from the tip, so the building is struck from the input module's list before
    // the entity is released.
    InputControlModule->RemoveLinkBuildingClickTips(tip->GetLinkBuilding());
    Release(tip->entity);
    _buildingClickTips.Remove(taskEventId);
    currentClickTip = nullptr;
    taskEventIdCache.clear();
}

void SceneBuildClickTips::SetTipPos(const string& taskEventId, const string& buildingId) {
    auto building = SceneBuildModule->GetCellObject(buildingId);
    // For the farm a field with nothing on it is preferred. If there is none, the building found
    // above stays the target.
    if (auto field = buildingId == BuildingObjectId::Farm ? NextStep::EmptyField() : nullptr) building = field;
    if (!building) return;
    const auto top = TopOf(*building);
    if (!top) return LogError("{0}没有找到碰撞体, 任务ID: {1}, 建筑ID: {2}", building->Name(), taskEventId, buildingId);
    // Nothing has been stored up to here, so a later UpdateClickTips for this task simply tries
    // again.
    if (!IsBuilt(*building) || SceneBuildModule->IsFriendMode()) return;
    taskEventIdCache = taskEventId;
    currentClickTip = Get();
    currentClickTip->Position(*top);
    auto tip = currentClickTip->GetComponent<ClickTipsUI>();
    // The config states the exception, so it is turned round: NotAutoHideClick true gives
    // auto-hide false.
    tip->SetAutoHide(!TaskEventCfg::Instance()->GetData(taskEventId)->NotAutoHideClick);
    tip->LinkBuilding(building);
    _buildingClickTips[taskEventId] = tip;
    // SceneBuildClickTipsByTime asks for this entry, so it won't put a second arrow over the same
    // building.
    InputControlModule->AddLinkBuildingClickTips(building, tip);
}
void SceneBuildClickTips::ResetTipPos(const Ref<CellObject>& building, const string& taskEventId) {
    // The building is compared by kind with the one the cached task is about. Putting down
    // something unrelated leaves the arrow alone.
    if (taskEventId.empty() || !currentClickTip || !building || BuildingOf(taskEventId) != building->buildingObjectId) return;
    if (auto top = TopOf(*building)) currentClickTip->Position(*top);
    // Undoes the hiding done by OnPickUpBuilding, even if no collider was found and the arrow kept
    // its old position.
    currentClickTip->SetActive(true);
}

void SceneBuildClickTips::ChangeTipsPointFarm() {
    for (auto& [taskEventId, tip] : _buildingClickTips) {
        if (!tip || BuildingOf(taskEventId) != BuildingObjectId::Farm) continue;
        auto empty = NextStep::EmptyField();
        // If no empty field is left, the arrow stays where it is.
        if (auto top = empty ? TopOf(*empty) : std::nullopt) tip->entity->Position(*top);
    }
}

// ---- friends

void SceneUnitClickTips::OnEnable() {
    BaseTaskClickTips::OnEnable();
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::NotBuildLinkSceneUnitChanged,
        {this, &SceneUnitClickTips::OnUnitCame});
    Listen(SceneBuildModule->SceneBuildEvent, SceneBuildEventName::ChangeBlueprint, {this, &SceneUnitClickTips::UpdateIsActive});
}
void SceneUnitClickTips::OnUnitCame(Ref<SceneUnit> unit) {
    const string task = unit ? needShowUnitTips.Get(unit->sceneUnitId) : string();
    if (task.empty()) return;
    // Removed before the update, because UpdateClickTips enters the friend again if he can't be
    // found after all. The other way round, that new entry would be lost.
    needShowUnitTips.Remove(unit->sceneUnitId);
    UpdateClickTips(task);
}
/// A guest goes home, and comes back as a neighbour with another figure.
void SceneUnitClickTips::Update() {
    BaseTaskClickTips::Update();
    // The link to the figure is weak and runs out with it. The update then links the arrow to the
    // friend's new figure, or releases it and notes him as missing.
    for (auto& [task, tip] : Dictionary(_buildingClickTips))
        if (!tip->linkSceneUnit.Lock()) UpdateClickTips(task);
    // Catches friends who arrived without the event that OnUnitCame listens to. The copy is needed
    // since OnUnitCame removes entries.
    for (auto& [friendId, task] : Dictionary(needShowUnitTips))
        if (auto unit = UnitModule->GetSceneUnit(friendId)) OnUnitCame(unit);
}
void SceneUnitClickTips::UpdateClickTips(string taskEventId) {
    if (!TaskEventCfg::Instance()->HasData(taskEventId)) return;
    const auto value = TaskEventCfg::Instance()->GetData(taskEventId)->TaskEventValue;
    const auto wanted = value ? As<EventCompletionParameter_ClickUnit>(value->EventCompletionParameter) : nullptr;
    // Tasks that don't ask for a tap on a friend end here, so the map of this class holds only
    // those that do.
    if (!wanted) return;
    const auto unit = UnitModule->GetSceneUnit(wanted->unitId);
    const bool isRunning = TaskModule->GetTaskEventState(taskEventId) == TaskEventState::Running;
    if (isRunning && !unit) needShowUnitTips[wanted->unitId] = taskEventId;
    SetHasTips(taskEventId, isRunning && unit, wanted->unitId);
    // The entry exists by now: SetHasTips either found an active arrow or made one. Linking again
    // on each update moves a kept arrow to the friend's present figure.
    if (isRunning && unit) _buildingClickTips.Get(taskEventId)->LinkUnit(unit);
}
void SceneUnitClickTips::SetHasTips(const string& taskEventId, bool isShown, const string& unitId) {
    auto known = _buildingClickTips.Get(taskEventId);
    const bool isThere = known && known->entity->IsActive();
    // Past this line there is a real change. If the arrow is to go, known can't be null, because
    // isThere was true.
    if (isShown == isThere) return;
    if (!isShown) {
        Release(known->entity);
        _buildingClickTips.Remove(taskEventId);
        return UnitModule->RemoveSceneUnitHasClickTipsUI(unitId);
    }
    auto tip = Get();
    // The friend must be present here; the caller asks for an arrow only when it has found him.
    tip->Position(UnitModule->GetSceneUnit(unitId)->Position());
    _buildingClickTips[taskEventId] = tip->GetComponent<ClickTipsUI>();
    UnitModule->AddSceneUnitHasClickTipsUI(unitId);
}

// ---- what comes next

constexpr float RestsBefore = 2, LooksEach = 0.5f;    // seconds

bool NextStepTips::IsBusy() const {
    return !CheckIsActive() || InputControlModule->HasCellView() || TutorialModule->IsTeaching() ||
           LevelSceneView::Instance()->IsOpenPadMode();
}
void NextStepTips::Update() {
    BaseTaskClickTips::Update();
    const bool isBusy = IsBusy();
    // A press or touch starts the rest anew but leaves an arrow that already stands. Only being
    // busy takes it away.
    if (isBusy || Input::MouseIsDown(0) || !Input::Touches().IsEmpty()) restsSince = Frame::time;
    if (isBusy) {
        // Has to be asked before PointNowhere, which clears the link. Choosing the very building
        // under the arrow counts as having followed it.
        const auto there = arrow ? arrow->GetComponent<ClickTipsUI>()->GetLinkBuilding() : nullptr;
        if (there && there == InputControlModule->GetSelectingCellObject()) NextStep::HasFollowed();
        return PointNowhere();
    }
    // Both limits must have passed. With the last touch at 10 s and Patience() at 3, the first
    // look comes at 15 s, and the next at 15.5 s.
    if (Frame::time < std::max(restsSince + RestsBefore + NextStep::Patience(), looksAgain)) return;
    looksAgain = Frame::time + LooksEach;
    LookAround();
}
void NextStepTips::LookAround() {
    const auto tasks = TaskEventListUI::Instance();
    if (!tasks || !tasks->IsInited()) return;
    string task;
    NextStep step;
    const auto shown = tasks->ShownTasks();
    for (auto& id : shown)
        if ((step = NextStep::Of(id))) {
            task = id;
            break;
        }
    if (!step) step = NextStep::Meanwhile();
    if (!step) return PointNowhere();    // all of it takes its time
    // Once the town itself shows the place, the hand at the cards is taken back. Steps meant for a
    // card, or out of sight, go on to the lines below.
    if (!step.byCard && PointTo(step, task)) return tasks->PointAt("");
    TakeArrow();
    // A step without a task points at the first card shown, if there is one.
    tasks->PointAt(task.empty() && !shown.IsEmpty() ? shown[0] : task);
    if (PlayModule->InStandbyMode) PlayModule->SetStandbyMode(false);    // the card has faded with all else
}
bool NextStepTips::PointTo(const NextStep& step, const string& taskId) {
    const auto& place = step.place;
    if (!place && !step.unit) return false;
    // A place goes before a friend. Without a collider its own position will do, so unlike a
    // task's arrow this one is not given up.
    const Vector3 top = place ? TopOf(*place).value_or(place->entity->Position()) : step.unit->GetTalkPoint();
    const bool hasBubble = step.hasBubble && !PlayModule->InStandbyMode;    // they fade with all else
    if (!NextStep::IsInSight(top, hasBubble)) return false;
    // Still a success, so that no hand appears at the card; only the extra arrow is dropped.
    if (hasBubble ||
        (!taskId.empty() && place && place->buildingObjectId == BuildingOf(taskId))) {    // something calls there already
        TakeArrow();
        return true;
    }
    if (!arrow) arrow = Get();
    arrow->Position(top);
    auto tip = arrow->GetComponent<ClickTipsUI>();
    tip->LinkUnit(step.unit);    // none: it stays at the place
    // The same arrow serves look after look. The input module's list is changed only when the
    // place differs, with the old building removed before the new one is entered.
    if (auto before = tip->GetLinkBuilding(); before != place) {
        InputControlModule->RemoveLinkBuildingClickTips(before);
        InputControlModule->AddLinkBuildingClickTips(place, tip);
        tip->LinkBuilding(place);
    }
    return true;
}
void NextStepTips::PointNowhere() {
    if (auto tasks = TaskEventListUI::Instance()) tasks->PointAt("");
    TakeArrow();
}
void NextStepTips::TakeArrow() {
    if (!arrow) return;
    auto tip = arrow->GetComponent<ClickTipsUI>();
    // Uses the tip's link to find the entry, so it must come before the link is cleared.
    InputControlModule->RemoveLinkBuildingClickTips(tip->GetLinkBuilding());
    tip->LinkBuilding(nullptr);
    tip->LinkUnit(nullptr);
    Release(arrow);
    arrow = nullptr;
}

// ---- for some time

template <class Tips> static void ShowFor(Tips& tips, Vector3 position, float seconds) {
    // Works with any holder that has Get and Release. The callback refers to that holder, so the
    // weak guard keeps it from running once the holder is gone.
    auto tip = tips.Get();
    tip->entity->Position(position);
    ::BehaviorActionModule::Instance()->WaitDelay(seconds, {Weak(&tips), [&tips, tip] {
        if (tip) tips.Release(tip);
    }});
}

void SceneBuildClickTipsByTime::OnEnable() {
    BaseSceneBuildLinks::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::FocusToCellObject,
        {this, &SceneBuildClickTipsByTime::OnFocus});
}
void SceneBuildClickTipsByTime::OnFocus(Ref<CellObject> building) {
    // Only a building still under construction and without an arrow gets one. The null check
    // stands first because IsBuilt needs the object.
    if (!building || InputControlModule->HasLinkBuildingClickTips(building) || IsBuilt(*building)) return;
    if (auto top = TopOf(*building)) ShowFor(*this, *top, 5);
}
void SceneClickTipsByTime::OnEnable() {
    BaseSceneBuildLinks::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::SceneClickTips,
        {this, &SceneClickTipsByTime::OnSceneClickTips});
}
void SceneClickTipsByTime::OnSceneClickTips(Ref<SceneClickTipsData> data) {
    // Position and duration both come from the sender; no building is linked, so nothing else ends
    // this arrow early here.
    if (data) ShowFor(*this, data->position, data->showTime);
}
