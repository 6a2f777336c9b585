/*
 * Greets the player with the stars gathered so far and passes the taps on: into the map of walks,
 * or to the windows for the animals, the star rewards and the walks of the day. It keeps no state
 * of its own.
 */
#include "minigames/walks/AnimalExpeditionWindow.h"
#include "animals/AnimalEncyclopediaWindow.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "minigames/walks/ExpeditionLevelInfoWindow.h"
#include "minigames/walks/ExpeditionStarRewardWindow.h"
#include "sound/AudioModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(AnimalExpeditionControl, BaseObject, startCountLabel, ClickStartGame, ClickOpenAnimas, ClickLevelReward, ClickDaily);

void AnimalExpeditionControl::OnEnable() {
    BaseObject::OnEnable();
    // Read anew whenever this is enabled; nothing here listens for stars that change while it is
    // open.
    startCountLabel->ChangeText(Format(Localized("{0}颗"), MiniGameModule->GetCurrentStarCount()));
}
void AnimalExpeditionControl::ClickStartGame() {
    AudioModule->PlayEffect(AudioKey::MatchThreeEnd_AlertEnter);
    MiniGameModule->EnterExpeditionScene();
}
void AnimalExpeditionControl::ClickOpenAnimas() { AnimalEncyclopediaWindow::Instance()->SetHideShow(false); }
void AnimalExpeditionControl::ClickLevelReward() { ExpeditionStarRewardWindow::Instance()->Show(); }
void AnimalExpeditionControl::ClickDaily() { ExpeditionLevelInfoWindow::Instance()->Show(); }
