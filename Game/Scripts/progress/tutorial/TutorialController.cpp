/*
 * Decides when a lesson may appear, shows the step that matches its index and turns touches into
 * progress. OnUpdateIsActive and Update wait for a quiet moment; OnShow then calls ShowStep, which
 * sets up the step and the mask. The mask reports a touch to CheckClick, which asks TutorialModule
 * to go on, and the event sent back arrives in OnShowTutorial. All controllers share the weak
 * reference "teaching", which keeps two lessons from showing at once.
 */
#include "progress/tutorial/TutorialController.h"
#include "config/progress/TutorialCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/UIGuideMask.h"
#include "scene/CameraModule.h"
#include "sound/AudioModule.h"
#include "story/dialogue/DialogueWindow.h"
#include "tasks/TaskModule.h"
#include "town/build/BuildEvents.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "units/IDObject.h"
#include "units/PlayModule.h"
#include "units/UnitModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(TutorialIdAnchorMap, BaseObject, tutorialId, (anchor), (sceneToUIMask));
DESCRIBE(TutorialController, BaseActiveEffectUI, tutorialId, autoStartOnActived, subTutorialTransform, uiGuideMask, skipBtn,
    effectiveNames, learntWith, learntBy, OnClickSKip);

void TutorialController::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    isAsking = isPutAway = false;
    Listen(TutorialModule->TutorialEvent, TutorialEventName::ShowTutorial, {this, &TutorialController::OnShowTutorial});
    Listen(TutorialModule->TutorialEvent, TutorialEventName::OpenWindow, {this, &TutorialController::OnOpenWindow});
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, {this, &TutorialController::UpdateIsActive});
    Listen(uiGuideMask->onClickCb, {this, &TutorialController::CheckClick});
    if (autoStartOnActived) CheckAndAutoStartTutorial();
}
void TutorialController::OnDisable() {
    // Also needed while the skip question is open, since OnClose does not give the clock back
    // then.
    TutorialModule->SetOnScreen(tutorialId, false);
    BaseActiveEffectUI::OnDisable();
}

// ---- when

/// One lesson at a time: the one that has gone on last, or the first to be seen.
static PerGame<Weak<TutorialController>> teaching;
// Another lesson gives way if it is gone, has lost its target, was put away, is inactive in the
// scene or is no longer running.
bool TutorialController::IsItsTurn() {
    const auto other = teaching.Get().Lock();
    return !other || other.pointer == this || !other->HasTarget() || other->isPutAway || !other->entity->IsActiveInScene() ||
           !TutorialModule->CheckIsInTutorial(other->tutorialId);
}
/// A building can be in the store: its lesson waits until it stands again.
bool TutorialController::HasTarget() {
    const auto step = CurrentStep();
    // Only a step that points through an anchor map can lack its target here. Steps that point at
    // nothing or at an ActionPoint count as having one; IsCalm looks for the ActionPoint itself.
    const auto map = step && !step->ignoreAnchor && step->actionIdPoint.empty() ? MapOf(*step) : nullptr;
    return !map || !map->sceneToUIMask || map->sceneToUIMask->HasValidActionPoint();
}
/// The last window has faded, and the button that it points at has come.
bool TutorialController::IsCalm() {
    static constexpr float Rests = 0.3f, Patience = 5;    // then the words come alone
    const bool isInTheWay = checkWindow && (BuildingNow::IsBuildingMode() || BuildingNow::HasPickUpCellObject() ||
                                               BuildingNow::HasCellView() || CameraModule->IsFocusing() ||
                                               LevelSceneView::Instance()->IsOpenPadMode());    // over what it points at, or soon
    if (isInTheWay || (checkWindow && (DialogueWindow::Instance()->IsComing() || PlayerModule->IsCelebrating())))
        busyAt = waitsSince = Frame::unscaledTime;    // it would vanish at once, and be read twice
    // Unscaled time is used because a lesson may stop the scaled clock. If the last disturbance
    // was at 10.0, the lesson can come from 10.3 on; if its button is missing, it comes after
    // 15.0.
    if (Frame::unscaledTime - busyAt < Rests || !HasTarget()) return false;
    const auto step = CurrentStep();
    return !step || step->actionIdPoint.empty() || UnitModule->GetIdObject<ActionPoint>(step->actionIdPoint) ||
           Frame::unscaledTime - waitsSince > Patience;
}
bool TutorialController::IsLearnt() const {
    // Either is proof enough: owning the building, or having the task completed or ready to be
    // completed.
    if (!learntWith.empty() && PlayerModule->GetBuildingObjectCount(learntWith) > 0) return true;
    return !learntBy.empty() && (TaskModule->IsCanCompleteTaskEvent(learntBy) || TaskModule->IsTaskCompleted(learntBy));
}
bool TutorialController::OnUpdateIsActive(bool isActive) {
    // The exchange yields what was true at the last check, so busyAt is renewed once more after
    // the window has gone, and the rest is counted from there.
    if (checkWindow && std::exchange(hadWindow, bool(Visitor::Window->TopWindow()))) busyAt = Frame::unscaledTime;
    // CurrentStep stands last because it may instantiate the templates; a lesson that fails an
    // earlier test does not pay for that.
    const bool isWanted = Enabled() && !isAsking && !isPutAway && IsItsTurn() && TutorialModule->CheckIsInTutorial(tutorialId) &&
                          !PlayModule->IsPlayCGMode() && BaseActiveEffectUI::OnUpdateIsActive(isActive) && CurrentStep();
    // The wait for the button is counted from the moment the lesson begins to be wanted.
    if (!std::exchange(isWanting, isWanted)) waitsSince = Frame::unscaledTime;
    // Calm and not yet learnt are conditions for opening only; a lesson already open is not closed
    // by them.
    return isWanted && (IsOpen() || (!IsLearnt() && IsCalm()));
}
void TutorialController::Update() {
    // Nothing announces that calm has come, so a wanted but closed lesson asks every frame.
    if (!isWanting || IsOpen()) return;
    if (IsLearnt()) TutorialModule->SkipTutorial(tutorialId);
    else if (IsCalm()) UpdateIsActive();
}
void TutorialController::OnShow() {
    BaseActiveEffectUI::OnShow();
    TutorialModule->SetOnScreen(tutorialId, true);
    teaching.Get() = this;
    ShowStep();
    // The exchange makes the sound belong to a new step; coming back after a window stays silent.
    if (std::exchange(isNew, false)) AudioModule->PlayEffect(AudioKey::TodoList_Jump);
}
void TutorialController::OnClose() {
    BaseActiveEffectUI::OnClose();
    if (!isAsking) TutorialModule->SetOnScreen(tutorialId, false);    // the clock stands still for the question, too
    // CheckClick ignores touches while this is null.
    currentTutorial = nullptr;
    for (auto& step : ShowingTutorials()) step->entity->SetActive(false);
}
void TutorialController::OnShowTutorial(Ref<TutorialValue> value) {
    if (value->tutorialId != tutorialId)
        return ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &TutorialController::OnOtherLesson});
    isPutAway = false;
    // The event may also tell of a lesson that is no longer running, and that one must not claim
    // the place.
    if (TutorialModule->CheckIsInTutorial(tutorialId)) teaching.Get() = this;
    isNew = true;
    UpdateIsActive();
    if (!IsOpen()) return;
    // If UpdateIsActive has just opened the lesson, OnShow has already set up the step and played
    // the sound, so neither is done twice.
    if (currentTutorial && currentTutorial->index != value->index) ShowStep();
    if (std::exchange(isNew, false)) AudioModule->PlayEffect(AudioKey::TodoList_Jump);
}
/// A newer lesson at the same place ends this one: the player is past it.
void TutorialController::OnOtherLesson() {
    if (!entity->IsActiveInScene()) return;
    const auto other = teaching.Get().Lock();
    // The order matters: when IsItsTurn is false there is another lesson, so "other" may be
    // followed.
    const bool isPast = HasTarget() && !IsItsTurn() && other->entity->Parent() == entity->Parent() &&
                        TutorialModule->CheckIsInTutorial(tutorialId);
    if (isPast) TutorialModule->SkipTutorial(tutorialId);
    else UpdateIsActive();
}
void TutorialController::OnOpenWindow(string pageId) {
    Log("OnOpenWindow {0}", pageId);
    // The step opened this page itself, or the same page was opened from elsewhere; either way its
    // content is now being read.
    if (auto step = CurrentStep(); step && TutorialModule->GetTutorialVO(step->tutorialId)->PageWindowId == pageId)
        isPutAway = true;    // it does not come again when the page closes
    UpdateIsActive();
}
void TutorialController::CheckAndAutoStartTutorial() {
    InitSteps();
    int first = std::numeric_limits<int>::max();
    for (auto& step : ShowingTutorials()) first = std::min(first, step->index);
    // If the steps here begin at 3, a lesson at 0 or 1 is set to 2 and moved on from there, while
    // one at 2 or beyond is left alone. With no steps at all nothing starts.
    if (first == std::numeric_limits<int>::max() || TutorialModule->GetTutorialIndex(tutorialId) >= first - 1) return;
    ObjectStateModule->ChangeState(tutorialId, first - 1);
    TutorialModule->ShowTutorial(tutorialId);
}

// ---- the steps

List<Ref<SubTutorial>> TutorialController::ShowingTutorials() const {
    // The true takes in inactive steps too; all but the shown one are inactive.
    return subTutorialTransform->FindComponents<SubTutorial>(true);
}
Ref<SubTutorial> TutorialController::CurrentStep() {
    InitSteps();
    const int index = TutorialModule->GetTutorialIndex(tutorialId);
    // Null when the lesson has not begun, is over, or stands at a step that effectiveNames leaves
    // out here.
    return ShowingTutorials().Find([&](auto& step) { return step->index == index; });
}
void TutorialController::InitSteps() {
    // The children are the mark that the steps have been made, so they are not made again.
    if (subTutorialTransform->ChildCount() > 0) return;
    for (auto& row : TutorialCfg::Instance()->GetSubVOs(tutorialId)) {
        // An empty list admits every step; a filled one lets several controllers share a lesson.
        if (!effectiveNames.IsEmpty() && !effectiveNames.Contains(row->TutorialId)) continue;
        const auto pattern = Load<SubTutorial>("TutorialPrefabs/" + row->TutorialId);    // reading all of them would be a pause
        if (!pattern) {
            LogError("未加载 {0} 对应的教程 {1}", row->TutorialId, entity->Path());
            continue;
        }
        auto step = Instantiate(pattern, subTutorialTransform);
        // Read at once, because CurrentStep compares the index while the step is still inactive.
        step->ReadRow();
        step->entity->SetActive(false);
    }
}
void TutorialController::ShowStep() {
    currentTutorial = CurrentStep();
    // Activating a step runs its OnEnable, and that is where a page step opens its page.
    for (auto& step : ShowingTutorials()) step->entity->SetActive(step == currentTutorial);
    if (!currentTutorial || currentTutorial->tutorialType == TutorialType::PageWindow) return;    // it opens its page itself
    const auto target = GetTutorialAnchor(currentTutorial);
    // Without a target the step is told to ignore its anchor, so the words still appear.
    currentTutorial->Init(target, false, !target);
    uiGuideMask->SetClickFinishType(target ? currentTutorial->guideFinishType
                                           : GuideFinishType::Anywhere);    // what points at nothing must not lock anybody in
    uiGuideMask->SetOutTarget(
        target, currentTutorial->guideFinishType == GuideFinishType::Btns ? currentTutorial->GetButton() : nullptr);
    uiGuideMask->entity->SetActive(true);
}
Ref<TutorialIdAnchorMap> TutorialController::MapOf(const SubTutorial& step) const {
    // The first match wins, and a map without an id matches every step, so it hides those that
    // come after it.
    return entity->FindComponents<TutorialIdAnchorMap>(true).Find(
        [&](auto& map) { return map->tutorialId.empty() || map->tutorialId == step.tutorialId; });
}
Ref<RectTransform> TutorialController::GetTutorialAnchor(const Ref<SubTutorial>& step) {
    if (step->ignoreAnchor) return nullptr;
    if (auto point = step->GetActionPoint()) {
        // The point may sit inside its button or around it; the search goes upward first.
        auto button = point->FindComponentAbove<Button>(true);
        if (!button) button = point->FindComponent<Button>(true);
        return button ? button->entity->rect : nullptr;
    }
    const auto map = MapOf(*step);
    if (!map) {
        LogError("未配置{0}的任何锚点，请检查", step->tutorialId);
        return nullptr;
    }
    if (!map->sceneToUIMask) return map->anchor;
    if (!map->sceneToUIMask->HasValidActionPoint()) return nullptr;    // put away this very moment: the words alone
    // The focus comes before the rectangle is handed out, as the mask stands over something in the
    // scene.
    map->sceneToUIMask->Focus();
    return map->sceneToUIMask->entity->rect;
}

// ---- touches

void TutorialController::CheckClick() {
    if (!IsOpen() || !currentTutorial) return;
    // A reference of its own, because the calls below may close the lesson and clear
    // currentTutorial.
    const auto step = currentTutorial;
    const auto row = TutorialModule->GetTutorialVO(step->tutorialId);
    // The step is captured as a plain pointer beside a weak owner, so a waiting callback does not
    // keep it alive.
    const Action<> onClickEvent{Weak(step), [step = step.pointer] { step->onClickEvent(); }};
    if (row->NotToNext) {
        // The index stays where it is; the lesson shows again when a ShowTutorial event for it
        // arrives.
        isPutAway = true;
        UpdateIsActive();
    } else if (row->HasPageWindowId()) TutorialModule->OpenWindowInTutorial(tutorialId, row->PageWindowId, onClickEvent);
    else TutorialModule->ShowTutorial(tutorialId, false, onClickEvent);
}
void TutorialController::OnClickSKip() {
    // A second tap while the question is open does nothing.
    if (std::exchange(isAsking, true)) return;
    // isAsking is already true, so this hides the lesson, and OnClose leaves the clock standing.
    UpdateIsActive();
    AlertWindow::Show({.content = "教程引导有助于对玩法理解，是否跳过？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {Weak(this), &TutorialController::Skip},
        .closeAction = {Weak(this),
            [this] {
        isAsking = false;
        UpdateIsActive();
        // If the lesson has reopened, the clock stays its own; otherwise the release that OnClose
        // left out is made up for here.
        if (!IsOpen()) TutorialModule->SetOnScreen(tutorialId, false);
    }},
        .confirmLabelText = Localized("跳过", "UI_Story_Skip"),
        .cancleLabelText = Localized("继续学", "UI_Lesson_Stay")});
}
void TutorialController::Skip() { TutorialModule->SkipTutorial(tutorialId); }
