/*
 * Announces the names of new arrivals in one line. Open writes the names and starts the tween,
 * then LetClose holds off closing by a touch outside for two seconds.
 */
#include "progress/UnlockNewNPCWindow.h"
#include "config/units/SceneUnitCfg.h"
#include "localization/LocalizationManager.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"

DESCRIBE(UnlockNewNPCUIControl, BaseObject, nameLabel, (playTween));

void UnlockNewNPCUIControl::Open(Ref<UnlockNewNPCParam> param) {
    SetData(param->npcId);
    StartRoutine(LetClose());
}
/// Whoever taps on and on shall see who has come.
Routine UnlockNewNPCUIControl::LetClose() {
    // The flag belongs to the window, not to this opening, so it is switched off anew each time.
    UnlockNewNPCWindow::Instance()->closeIfTouchOutside = false;
    co_await Seconds(2);
    UnlockNewNPCWindow::Instance()->closeIfTouchOutside = true;
}
void UnlockNewNPCUIControl::SetData(const List<string>& npcId) {
    // Each id needs a row in SceneUnitCfg, as its name is read unchecked. Two names become
    // "小虎、贝壳".
    const string names = Join(npcId.Select([](auto& id) { return SceneUnitCfg::Instance()->GetData(id)->SceneUnitName; }), "、");
    nameLabel->ChangeText(Format(Localized("<color=#9C5710>{0}</color>！"), names));
    if (!playTween) return;
    // Rewound first, so that a later opening plays it from the start again.
    playTween->SetupToBeginning();
    playTween->PlayForward();
}
