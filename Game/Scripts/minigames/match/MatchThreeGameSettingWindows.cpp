/*
 * Runs the pause window over the board, with the scores so far and the ways out. Time is paused
 * while the control is enabled. Leaving and starting anew each open a tip first and act only from
 * the tip's own button.
 */
#include "minigames/match/MatchThreeGameSettingWindows.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeGameWindow.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TimeModule.h"
#include "scene/EffectModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(MatchThreeGameSettingControl, BaseObject, targetScoreLabel, scoreLabel, costStart, exitTip, restartTip, OnClickExitBtn,
    OnClickExitTipBtn, OnClickRestartBtn, OnClickRestartTipBtn, OnClickBackBtn);

void MatchThreeGameSettingControl::OnEnable() {
    BaseObject::OnEnable();
    TimeModule->PauseTime();
}
void MatchThreeGameSettingControl::OnDisable() {
    BaseObject::OnDisable();
    // Pairs with the pause in OnEnable. Being tied to the control and not to a button, it covers
    // leaving, restarting and going back alike.
    TimeModule->RecoverTime();
}
void MatchThreeGameSettingControl::Open(Ref<MatchThreeGameSettingParamData> progress) {
    // A tip may still be open from the last visit.
    exitTip->SetActive(false);
    restartTip->SetActive(false);
    targetScoreLabel->ChangeText(Localized("目标分数：") + Text(progress->targetScore));
    scoreLabel->ChangeText(Localized("当前分数：") + Text(progress->score));
    costStart->ChangeText(BuiltInGameModule->GetReduceVitality(BuiltInGameId::Expedition));
}

static void LeaveTheBoard() {
    MatchThreeGameSettingWindows::Instance()->Close(false);
    MatchThreeGameWindow::Instance()->Close(false);
}
void MatchThreeGameSettingControl::OnClickExitTipBtn() { LeaveTheBoard(); }
void MatchThreeGameSettingControl::OnClickRestartTipBtn() {
    // Asked before anything closes: if a new game can't start, the present round stays as it is.
    if (!MiniGameModule->CheckIsCanStartMatchThreeGame()) return;
    // The effect calls back later, so two taps can leave two calls waiting. The first closes this
    // window, and the second then finds it closed and does nothing.
    EffectModule->PlayCutToEffect(CutToEffectId::CloudInOut, 1, {nullptr, [] {
        if (!MatchThreeGameSettingWindows::Instance()->IsOpen()) return;    // a second tap, or he has left
        LeaveTheBoard();
        MiniGameModule->StartMatchThreeGame(true);
    }});
}
void MatchThreeGameSettingControl::OnClickBackBtn() {
    // Going back closes an open tip first, and only the next time the window.
    if (exitTip->IsActive() || restartTip->IsActive()) {
        exitTip->SetActive(false);
        restartTip->SetActive(false);
    } else MatchThreeGameSettingWindows::Instance()->Close();
}
