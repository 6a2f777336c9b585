/*
 * Lets the player choose how the picked ground is laid, and confirm or cancel it. A change of the
 * ground id asks UpdateIsActive again, and the panel stays only while InputControlModule holds a
 * ground object. The mode itself lives in that module; this panel writes it and shows the matching
 * mark.
 */
#include "views/hud/GroundFillUI.h"
#include "config/town/BuildingObjectCfg.h"
#include "town/build/InputControlModule.h"
#include "ui/Controls.h"

DESCRIBE(GroundFillUI, BaseActiveEffectUI, icon, fillModeToPaint, fillModeToFill, OnClickFillModeToPaint, OnClickFillModeToFill,
    CancelUseingGround, ConfirmUseingGround);

void GroundFillUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::ChangedUseingGroundId,
        {this, &GroundFillUI::UpdateIsActive});
}
bool GroundFillUI::OnUpdateIsActive(bool isActive) {
    return BaseActiveEffectUI::OnUpdateIsActive(isActive) && InputControlModule->HasUseingGroundObject();
}
void GroundFillUI::OnShow() {
    BaseActiveEffectUI::OnShow();
    const string& groundId = InputControlModule->GetUseingGroundId();
    // An id without a row leaves the icon as it was.
    if (auto table = BuildingObjectSceneInfoCfg::Instance(); table->HasData(groundId))
        icon->sprite = table->GetData(groundId)->GetIcon();
    // Each showing starts with Paint again, whatever was chosen last time.
    SetGroundFillMode(GroundFillMode::Paint);
}
void GroundFillUI::SetGroundFillMode(GroundFillMode mode) {
    InputControlModule->groundFillMode = mode;
    fillModeToPaint->SetActive(mode == GroundFillMode::Paint);
    fillModeToFill->SetActive(mode == GroundFillMode::Fill);
}
void GroundFillUI::CancelUseingGround() { InputControlModule->CancelUseingGround(); }
void GroundFillUI::ConfirmUseingGround() { InputControlModule->ConfirmUseingGround(); }
