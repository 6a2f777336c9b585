/*
 * Switches the ways of editing the town on and off and tells listeners about it. The flags live in
 * InputControlModule, and the view itself keeps only whether the pad is open. Each switch changes
 * the module first and fires its event afterwards, so listeners already read the new state. Modes
 * hang together: leaving building mode also ends the plan, quick placing and quick recycling, and
 * leaving multiple selection ends multiple editing first. Leaving building mode is also the moment
 * when the town is saved and uploaded.
 */
#include "views/LevelSceneView.h"
#include "frame/Visitor.h"
#include "online/NetModule.h"
#include "sound/AudioModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/MoveBuildingUI.h"
#include "town/map/SceneBuildModule.h"
#include "ui/WindowManager.h"
#include "views/hud/TaskEventListUI.h"

DESCRIBE(LevelSceneView, VokView);

void LevelSceneView::OnShowing(Ref<IUIParam> param) {
    VokView::OnShowing(param);
    isPadMode = false;    // who was thrown out could not close it
    AudioModule->CheckBGM();
}

// One press undoes one thing: the first test that holds takes the press and the later ones are not
// reached. Building mode comes last, so it ends only when nothing is open or held.
void LevelSceneView::OnBack() {
    VokView::OnBack();
    if (IsOpenPadMode()) return ClosePadMode();
    if (auto tasks = TaskEventListUI::Instance(); tasks && tasks->taskEventInfoUI->IsOpen())
        return tasks->taskEventInfoUI->CloseInfo();
    if (auto views = InputControlModule->GetCellViewSystem(); views && views->HasCellView()) return views->CloseByUserControl();
    if (InputControlModule->HasUseingGroundObject()) return InputControlModule->CancelUseingGround();
    // This branch takes the press even when no MoveBuildingUI is found in the scene, and building
    // mode then stays on.
    if (InputControlModule->HasPickUpCellObject() || InputControlModule->inputMode != InputControlMode::None) {
        if (auto hand = FindInScene<MoveBuildingUI>()) hand->OnClickCancel();
    } else if (IsBuildingMode()) ExitBuildingMode();
}

// ---- building

bool LevelSceneView::IsBuildingMode() const { return InputControlModule->isBuildingMode; }
void LevelSceneView::OpenBuildingMode() {
    Visitor::Window->CloseAll(true);
    InputControlModule->isBuildingMode = true;
    InputControlModule->SetEditingFromBuildingList(false);
    OnBuildingModeStateChanged();
}
// The mode change is told before the jump, so whoever reacts to the mode has had a turn when the
// id arrives.
void LevelSceneView::OpenBuildingModeAndJumpTo(const string& buildingId) {
    OpenBuildingMode();
    OnJumpToBuildingUI(buildingId);
}
// The building and foundation flags fall first, but their listeners hear of it only after the
// save. Both events fire even if the plan was not open.
void LevelSceneView::ExitBuildingMode() {
    InputControlModule->isBuildingMode = false;
    InputControlModule->isFoundationMode = false;
    // ExitQuickPlaceMode does not test the mode itself and would post a change each time;
    // ExitQuickRecycleMode does, and needs no test here.
    if (IsQuickPlaceMode()) ExitQuickPlaceMode();
    ExitQuickRecycleMode();
    InputControlModule->LeaveLandscaping();
    if (InputControlModule->HasUseingGroundObject())
        InputControlModule->CancelUseingGround();    // with a brush in the hand nothing is sent
    // The order matters: the unfinished edits are cancelled above, then the town is saved, and the
    // upload comes after that.
    SceneBuildModule->CheckSave();
    SceneBuildModule->SaveSceneBuildData();
    OnBuildingModeStateChanged();
    OnFoundationModeStateChanged();
    NetModule->UploadPlayerSaveData(false);
}

bool LevelSceneView::IsFoundationMode() const { return InputControlModule->isFoundationMode; }
void LevelSceneView::SetFoundationMode() { IsFoundationMode() ? ExitFoundationMode() : OpenFoundationMode(); }
void LevelSceneView::OpenFoundationMode() {
    InputControlModule->isFoundationMode = true;
    OnFoundationModeStateChanged();
}
void LevelSceneView::ExitFoundationMode() {
    InputControlModule->isFoundationMode = false;
    OnFoundationModeStateChanged();
}

// ---- many at once

bool LevelSceneView::IsMultipleSelectMode() const { return InputControlModule->IsMultipleSelectMode(); }
// Works as a toggle. With a building already in the hand, opening goes straight on to editing, and
// listeners hear of the selection first and of the editing second.
void LevelSceneView::CheckMultipleSelectMode() {
    if (IsMultipleSelectMode()) return ExitMultipleSelectMode();
    OpenMultipleSelectMode();
    if (InputControlModule->HasPickUpCellObject()) OpenMultipleEditMode();
}
void LevelSceneView::OpenMultipleSelectMode() {
    InputControlModule->IsMultipleSelectMode(true);
    // The change is told twice, to listeners of the input module here and to those of this view on
    // the next line.
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::MultipleSelectModeChanged);
    OnMultipleSelectModeStateChanged();
}
void LevelSceneView::ExitMultipleSelectMode() {
    // Editing ends without a test whether it was on, so its event comes before that of the
    // selection on every exit.
    ExitMultipleEditMode();
    InputControlModule->IsMultipleSelectMode(false);
    InputControlModule->ExitMultipleSelectMode();
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::MultipleSelectModeChanged);
    OnMultipleSelectModeStateChanged();
}

bool LevelSceneView::IsMultipleEditMode() const { return InputControlModule->isMultipleEditMode; }
void LevelSceneView::OpenMultipleEditMode() {
    InputControlModule->isMultipleEditMode = true;
    OnMultipleEditModeStateChanged();
}
void LevelSceneView::ExitMultipleEditMode() {
    InputControlModule->isMultipleEditMode = false;
    OnMultipleEditModeStateChanged();
}

// ---- by strokes

bool LevelSceneView::IsQuickPlaceMode() const { return InputControlModule->IsQuickPlaceMode(); }
void LevelSceneView::SetQuickPlaceMode() { IsQuickPlaceMode() ? ExitQuickPlaceMode() : OpenQuickPlaceMode(); }
void LevelSceneView::OpenQuickPlaceMode() {
    // The module ends multiple selection by itself when this is set, as the view's test expects;
    // no event of this view tells of that.
    InputControlModule->IsQuickPlaceMode(true);
    OnQuickPlaceModeStateChanged();
}
// When listeners hear of the change, the flag is down, the pending buildings are cancelled and the
// chosen id is forgotten.
void LevelSceneView::ExitQuickPlaceMode() {
    InputControlModule->IsQuickPlaceMode(false);
    InputControlModule->CancelQuickPlaceBuildings();
    InputControlModule->SetQuickPlaceBuildingId("");    // the next row is chosen anew
    OnQuickPlaceModeStateChanged();
}

bool LevelSceneView::IsQuickRecycleMode() const { return InputControlModule->IsQuickRecycleMode(); }
void LevelSceneView::SetQuickRecycleMode() { IsQuickRecycleMode() ? ExitQuickRecycleMode() : OpenQuickRecycleMode(); }
void LevelSceneView::OpenQuickRecycleMode() {
    // Opening twice posts one event only. The exit has the same test, so it may be called at any
    // time, as ExitBuildingMode does.
    if (IsQuickRecycleMode()) return;
    InputControlModule->IsQuickRecycleMode(true);
    OnQuickRecycleModeStateChanged();
}
void LevelSceneView::ExitQuickRecycleMode() {
    if (!IsQuickRecycleMode()) return;
    InputControlModule->IsQuickRecycleMode(false);
    InputControlModule->CancelQuickRecycleBuildings();
    OnQuickRecycleModeStateChanged();
}

// ---- the panel of all features

void LevelSceneView::OpenPadMode() {
    isPadMode = true;
    OnChangePadMode();
}
void LevelSceneView::ClosePadMode() {
    isPadMode = false;
    OnChangePadMode();
}
