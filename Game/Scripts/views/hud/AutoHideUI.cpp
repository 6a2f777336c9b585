/*
 * Hides parts of the screen after a time without input and brings them back at a touch. AutoHideUI
 * runs one countdown; when it ends and CheckIsActive finds nothing in the way, PlayModule goes
 * into standby mode. AutoHideUIView reads that mode when OnUIHide comes and updates its part. A
 * touch stops the countdown and ends standby, and after the release Update starts over.
 */
#include "views/hud/AutoHideUI.h"
#include "config/progress/TutorialCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "input/Input.h"
#include "outings/Outing.h"
#include "progress/TutorialModule.h"
#include "town/build/BuildEvents.h"
#include "ui/LoadingWindow.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"
#include "views/hud/TaskEventListUI.h"

DESCRIBE(AutoHideUI, BaseActiveEffectUI);
DESCRIBE(AutoHideUIView, BaseActiveEffectUI);

static Ref<TaskEventInfoUI> OpenTaskInfo() {
    auto tasks = TaskEventListUI::Instance();
    return tasks && tasks->IsInited() && tasks->taskEventInfoUI && tasks->taskEventInfoUI->IsOpen() ? tasks->taskEventInfoUI
                                                                                                    : nullptr;
}

// ---- when

void AutoHideUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnStartPlaying, {this, &AutoHideUI::OnStartPlaying});
    Listen(BuildingNow::Events(), InputControlEventName::OnPointerDown, {this, &AutoHideUI::OnPointerDown});
    Listen(BuildingNow::Events(), InputControlEventName::OnPointerUp, {this, &AutoHideUI::OnPointerUp});
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, {this, &AutoHideUI::OnUIChanged});
    Listen(Visitor::Window->_eventCenter, EventName::CHANGED, {this, &AutoHideUI::OnUIChanged});
    // This may come before isInit; the countdown itself waits for it, while CheckCoroutineStart
    // would just return.
    StartCountdown();
}
void AutoHideUI::OnDisable() {
    countdown.Stop();
    isCoroutineRunning = false;
    BaseActiveEffectUI::OnDisable();
}
void AutoHideUI::OnShow() {
    BaseActiveEffectUI::OnShow();
    CheckCoroutineStart();
}
void AutoHideUI::OnClose() {
    BaseActiveEffectUI::OnClose();
    CheckCoroutineStop();
}
bool AutoHideUI::OnUpdateIsActive(bool isActive) { return BaseActiveEffectUI::OnUpdateIsActive(isActive) && CheckIsActive(); }

static bool IsShownTheWay() {
    auto tasks = TaskEventListUI::Instance();
    return tasks && tasks->IsPointing();
}
// True when nothing stands in the way: no current tutorial whose row forbids hiding, no top
// window, no pad or building mode, nothing picked up, no CG, no outing, no open task info and no
// pointing.
bool AutoHideUI::CheckIsActive() const {
    const bool isTaught = TutorialResetCfg::Instance()->ConfigList().Any(
        [](auto& row) { return row->ForbidAutoHideUI && ModuleControl::TutorialModule->CheckIsInTutorial(row->TutorialId); });
    auto view = LevelSceneView::Instance();
    return !isTaught && isInit && !Visitor::Window->TopWindow() && !view->IsOpenPadMode() && !view->IsBuildingMode() &&
           !BuildingNow::HasPickUpCellObject() && !PlayModule->IsPlayCGMode() && !Outing::IsAway() && !OpenTaskInfo() &&
           !IsShownTheWay();
}

// ---- the countdown: there is only one

void AutoHideUI::CheckCoroutineStart() {
    if (!isInit) return;
    StartCountdown();
    isCoroutineRunning = true;
}
void AutoHideUI::CheckCoroutineStop() {
    if (!isInit) return;
    countdown.Stop();
    isCoroutineRunning = false;
    Log("AutoHideUI StopCoroutine");
    PlayTween(false);
}
void AutoHideUI::PlayTween(bool isHidden) { PlayModule->SetStandbyMode(isHidden); }
void AutoHideUI::OnUIChanged() {
    if (!isInit) return;
    // When something gets in the way the countdown stops, but isCoroutineRunning stays as it was.
    // If it is set, Update does not start over; the next change that finds the way clear does.
    if (CheckIsActive()) StartCountdown();
    else countdown.Stop();
}
void AutoHideUI::StartCountdown() {
    // Without this an older countdown could end first and hide the screen too soon.
    countdown.Stop();
    countdown = StartRoutine(Countdown());
}
Routine AutoHideUI::Countdown() {
    while (!isInit) co_await NextFrame();
    co_await Seconds(float(GlobalSettingCfg::Instance()->GetGlobalSettingData()->FadeUIInterval));
    // Cleared even when the check below fails, so Update can start another countdown and the check
    // comes again after FadeUIInterval.
    isCoroutineRunning = false;
    if (CheckIsActive()) PlayTween(true);
}

void AutoHideUI::Update() {
    BaseActiveEffectUI::Update();
    if (!isInit) return;
    if (Input::MouseIsDown(0) || !Input::Touches().IsEmpty()) {
        // Remembered so that UpdateIsActive runs once, in the first update after the release.
        wasTouched = true;
        if (isCoroutineRunning) CheckCoroutineStop();
        return;
    }
    if (std::exchange(wasTouched, false)) UpdateIsActive();    // it may have ended what was in the way
    // After the time has run out this also sets the flag again, and through it the next touch
    // reaches CheckCoroutineStop and ends standby.
    if (!isCoroutineRunning && showActive->IsActiveInScene()) CheckCoroutineStart();
}

// ---- what fades

void AutoHideUIView::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    // Standby may have begun before this part was enabled, so the mode is read here without
    // waiting for the event.
    isHide = PlayModule->InStandbyMode;
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnUIHide, {this, &AutoHideUIView::OnUIHide});
    Listen(LoadingWindow::OnShowLoadingChanged(), {this, &AutoHideUIView::UpdateIsActive});
}
void AutoHideUIView::OnUIHide() {
    isHide = PlayModule->InStandbyMode;
    if (!isHide) setOpen = true;
    UpdateIsActive();
}
bool AutoHideUIView::OnUpdateIsActive(bool isActive) {
    // Either standby or a loading screen keeps the part inactive, whatever the base would answer.
    return !isHide && !LoadingWindow::Instance()->IsShowLoading() && BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
void AutoHideUIView::OnClose() {
    BaseActiveEffectUI::OnClose();
    if (auto info = OpenTaskInfo()) info->CloseInfo();
}
