/*
 * Shows the vitality left and its maximum for the game in vitId, and redraws when
 * BuiltInGameModule reports a change. The id may be set before OnEnable or arrive later through
 * CheckShow; until then nothing is looked up.
 */
#include "views/hud/VITUI.h"
#include "config/minigames/VitalityCfg.h"
#include "graphics/Sprite.h"
#include "outings/BuiltInGameModule.h"
#include "outings/VitalityWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(VITUI, BaseObject, (vitId), icon, vitLabel, ClickAddVIT);

void VITUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(BuiltInGameModule->BuiltInGameEvent, BuiltInGameEventName::VITChanged, {this, &VITUI::UpdateVIT});
    if (!vitId.empty()) CheckShow();    // else its window says it later
}
void VITUI::CheckShow() {
    icon->sprite = VitalityCfg::Instance()->GetData(vitId)->GetIcon();
    UpdateVIT(vitId);
}
void VITUI::CheckShow(const string& id) {
    vitId = id;
    CheckShow();
}
void VITUI::UpdateVIT(string id) {
    // The event goes out for other games too, so their ids are ignored here.
    if (id == vitId)
        vitLabel->ChangeText(
            Format("{0}/{1}", BuiltInGameModule->GetCurrentVitality(vitId), BuiltInGameModule->GetMaxVIT(vitId)));
}
void VITUI::ClickAddVIT() {
    auto param = New<VITParam>();
    param->gameId = vitId;
    VitalityWindow::Instance()->Show(param);
}
