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
    Show();
    Listen(toggle->onChange, {Weak(this), &EditModeToggle::OnClick});
    if (auto town = LevelSceneView::Instance()) Listen(*Changes(*town), {Weak(this), &EditModeToggle::Show});
}
void EditModeToggle::Show() { toggle->SetWithoutNotice(IsOn()); }
void EditModeToggle::OnClick(bool) {
    if (auto town = LevelSceneView::Instance()) Switch(*town);
    Show();
}

bool FoundationModeToggle::IsOn() const { return InputControlModule->IsFoundationMode(); }
void FoundationModeToggle::Switch(LevelSceneView& town) { town.SetFoundationMode(); }
Action<>* FoundationModeToggle::Changes(LevelSceneView& town) { return &town.OnFoundationModeStateChanged; }

bool MultipleSelectToggle::IsOn() const { return InputControlModule->IsMultipleSelectMode(); }
void MultipleSelectToggle::Switch(LevelSceneView& town) { town.CheckMultipleSelectMode(); }
Action<>* MultipleSelectToggle::Changes(LevelSceneView& town) { return &town.OnMultipleSelectModeStateChanged; }

bool QuickPlaceModeToggle::IsOn() const { return InputControlModule->IsQuickPlaceMode(); }
void QuickPlaceModeToggle::Switch(LevelSceneView& town) { town.SetQuickPlaceMode(); }
Action<>* QuickPlaceModeToggle::Changes(LevelSceneView& town) { return &town.OnQuickPlaceModeStateChanged; }

bool QuickRecycleModeToggle::IsOn() const { return InputControlModule->IsQuickRecycleMode(); }
void QuickRecycleModeToggle::Switch(LevelSceneView& town) { town.SetQuickRecycleMode(); }
Action<>* QuickRecycleModeToggle::Changes(LevelSceneView& town) { return &town.OnQuickRecycleModeStateChanged; }

// ---- back again

string JumpToLastInputCellBuilding::Target() const {
    for (auto& id : InputControlModule->GetLastBuildingObject()) if (id != selfBuildingId) return id;
    return {};
}
bool JumpToLastInputCellBuilding::OnUpdateIsActive(bool isActive) { return !Target().empty() && BaseActiveEffectUI::OnUpdateIsActive(isActive); }
void JumpToLastInputCellBuilding::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::OnCellViewChanged, {Weak(this), &JumpToLastInputCellBuilding::UpdateIsActive});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::BuildingShowingChanged, {Weak(this), &JumpToLastInputCellBuilding::UpdateIsActive});
}
void JumpToLastInputCellBuilding::OnShow() {
    BaseActiveEffectUI::OnShow();
    buildingNameLabel->ChangeText(BuildingObjectSceneInfoCfg::Instance()->GetData(Target())->BuildingName);
}
void JumpToLastInputCellBuilding::OnClick() {
    const string id = Target();
    if (id.empty()) return;
    Visitor::Window->CloseAll(true);
    InputControlModule->JumpToBuildingObject(id);
    InputControlModule->RemoveLastBuildingObject();
    UpdateIsActive();
}
