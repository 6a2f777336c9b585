/*
 * Ties the switches of edit mode to the state held in InputControlModule, and offers a way back to
 * a building used before. A click on a switch calls the town view's method in press, then Show
 * reads the real state through isOn. The subclasses differ only in the three member pointers that
 * their constructors fill in, which must be there before OnEnable. The way back takes its target
 * anew from the module's list each time.
 */
#include "town/build/ui/EditModeToggles.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "town/build/InputControlModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"

DESCRIBE(EditModeToggle, BaseObject, toggle);
DESCRIBE(FoundationModeToggle, EditModeToggle);
DESCRIBE(MultipleSelectToggle, EditModeToggle);
DESCRIBE(QuickPlaceModeToggle, EditModeToggle);
DESCRIBE(QuickRecycleModeToggle, EditModeToggle);
DESCRIBE(JumpToLastInputCellBuilding, BaseActiveEffectUI, selfBuildingId, buildingNameLabel, OnClick);

void EditModeToggle::OnEnable() {
    BaseObject::OnEnable();
    // The mode may have changed while the switch was disabled, so it is read once before
    // listening.
    Show();
    Listen(toggle->onChange, {Weak(this), &EditModeToggle::OnClick});
    // Without a town the switch still shows the state and follows InputModeReset.
    if (auto town = LevelSceneView::Instance()) Listen((*town).*changes, {Weak(this), &EditModeToggle::Show});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::InputModeReset, {Weak(this), &EditModeToggle::Show});
}
// Set without notice, because raising onChange here would run OnClick and press the mode again.
void EditModeToggle::Show() { toggle->SetWithoutNotice((InputControlModule.Get().pointer->*isOn)()); }
void EditModeToggle::OnClick(bool) {
    if (auto town = LevelSceneView::Instance()) ((*town).*press)();
    // If the press was refused or there is no town, this turns the switch back to what the mode
    // really is.
    Show();
}

FoundationModeToggle::FoundationModeToggle() {
    isOn = &::InputControlModule::IsFoundationMode, press = &LevelSceneView::SetFoundationMode,
    changes = &LevelSceneView::OnFoundationModeStateChanged;
}
MultipleSelectToggle::MultipleSelectToggle() {
    isOn = &::InputControlModule::IsMultipleSelectMode, press = &LevelSceneView::CheckMultipleSelectMode,
    changes = &LevelSceneView::OnMultipleSelectModeStateChanged;
}
QuickPlaceModeToggle::QuickPlaceModeToggle() {
    isOn = &::InputControlModule::IsQuickPlaceMode, press = &LevelSceneView::SetQuickPlaceMode,
    changes = &LevelSceneView::OnQuickPlaceModeStateChanged;
}
QuickRecycleModeToggle::QuickRecycleModeToggle() {
    isOn = &::InputControlModule::IsQuickRecycleMode, press = &LevelSceneView::SetQuickRecycleMode,
    changes = &LevelSceneView::OnQuickRecycleModeStateChanged;
}

// ---- back again

string JumpToLastInputCellBuilding::Target() const {
    for (auto& id : InputControlModule->GetLastBuildingObject())
        if (id != selfBuildingId) return id;
    return {};
}
bool JumpToLastInputCellBuilding::OnUpdateIsActive(bool isActive) {
    return !Target().empty() && BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
void JumpToLastInputCellBuilding::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::OnCellViewChanged,
        {Weak(this), &JumpToLastInputCellBuilding::UpdateIsActive});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::BuildingShowingChanged,
        {Weak(this), &JumpToLastInputCellBuilding::UpdateIsActive});
}
void JumpToLastInputCellBuilding::OnShow() {
    BaseActiveEffectUI::OnShow();
    // OnUpdateIsActive lets the button show only with a target, so the id looked up here is not
    // expected to be empty.
    buildingNameLabel->ChangeText(BuildingObjectSceneInfoCfg::Instance()->GetData(Target())->BuildingName);
}
void JumpToLastInputCellBuilding::OnClick() {
    // Kept before the steps below, since closing windows, emptying the hand or leaving building
    // mode could change the list it is taken from.
    const string id = Target();
    if (id.empty()) return;
    Visitor::Window->CloseAll(true);
    InputControlModule->EmptyHand();
    if (InputControlModule->IsBuildingMode()) InputControlModule->ExitBuildMode();
    InputControlModule->JumpToBuildingObject(id);
    InputControlModule->RemoveLastBuildingObject();
    // The list has just been changed, so the button may have no target left and must be checked
    // again.
    UpdateIsActive();
}
