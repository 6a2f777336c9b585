/*
 * Fills the result window of a race from the state that AnimalSportsMeetingModule keeps. Enabling
 * the window writes points, medals, league and the closing label, and adds the line about a league
 * change if there was one; a Skip event runs the value part again. Once the window is closed after
 * a defeat, its parameter offers the way to the animals' training.
 */
#include "races/ScoreboardResultWindow.h"
#include "config/animals/RankTypeItemCfg.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/FriendsOnStage.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(ScoreboardResultUI, BaseObject, Title, integralUpdateInfo, medalUpdateInfo, rankInfo, rankName, rankBarLabel, bg,
    rankIcon, rankBar, rankProgress, team, closeLabel, gainColor, lossColor, CloseWindow);

void ScoreboardResultUIParam::OnClosed() {
    // False unless whoever opens the window sets it, so by default closing asks nothing.
    if (!isPlayerFail) return;
    AlertWindow::Show({.content = Localized("是否前往培养动物？"),
        .confirmAction = {nullptr, [] { ModuleControl::UIExtensionModule->ShowWindow("AnimalEncyclopediaWindow"); }},
        .confirmLabelText = Localized("前往培养")});
}

void ScoreboardResultUI::CloseWindow() { ScoreboardResultWindow::Instance()->Close(); }
void ScoreboardResultUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(
        AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::Skip, {this, &ScoreboardResultUI::UpdateValueInfo});
    UpdateValueInfo();
    // Must follow UpdateValueInfo, which hides the league line and shrinks the background again.
    if (AnimalSportsMeetingModule->RankUpdateResults != RankUpdateResults::Constant) UpdateRankInfo();
}

static void SetHeight(const Ref<RectTransform>& panel, float height) { panel->Size({panel->Size().x, height}); }

void ScoreboardResultUI::UpdateValueInfo() {
    auto& race = *AnimalSportsMeetingModule;
    rankInfo->entity->SetActive(false);
    SetHeight(bg, bgDefaultHeight);
    switch (race.finalMatchResult) {
    case MatchResults::Fail: Title->ChangeText(Localized("失败")); break;
    case MatchResults::Draw: Title->ChangeText(Localized("平局")); break;
    case MatchResults::Win: Title->ChangeText(Localized("胜利")); break;
    default: break;
    }
    // A gain needs its plus from here, a loss brings its own minus: 12 shows as +12, 0 as 0, -5 as
    // -5.
    const char* look = race.IntegralOffset < 1 ? "{0}" : "+{0}";
    integralUpdateInfo->ChangeText(Format(look, race.IntegralOffset));
    medalUpdateInfo->ChangeText(Format(look, race.MedalValueOffset));
    integralUpdateInfo->ChangeColor(race.IntegralOffset < 0 ? lossColor : gainColor);
    const auto league = RankTypeItemCfg::Instance()->GetData(NameOf(race.RankType()));
    rankIcon->sprite = league->GetIcon();
    rankName->ChangeText(league->Name);
    // Zero or less means no further league; the check below also keeps the division from a zero
    // divisor. With 30 of 120 points the bar is filled to 0.25.
    const int wanted = race.GetNextRankNeedScore();
    rankProgress->SetActive(wanted > 0);    // nothing is above the highest league
    if (wanted > 0) rankBar->Fill(float(race.IntegralValue()) / float(wanted));
    rankBarLabel->ChangeText(Format("{0}/{1}", race.IntegralValue(), wanted));
    // A draw counts as not lost, so it gets the winners' pose and label.
    const bool isLost = race.finalMatchResult == MatchResults::Fail;
    closeLabel->ChangeLocalization(isLost ? "UI_Information_Close" : "UI_LevelUp_Close");
    FriendsOnStage::Show(team, race.SelfAnimal(), isLost ? "normal_sit" : "normal_win");
}
void ScoreboardResultUI::UpdateRankInfo() {
    SetHeight(bg, bgInsertRankInfoHeight);
    rankInfo->entity->SetActive(true);
    // Called only when the league has changed, so whatever isn't Up reads as a descent.
    const bool isUp = AnimalSportsMeetingModule->RankUpdateResults == RankUpdateResults::Up;
    rankInfo->ChangeText(Localized(isUp ? "段位提升至：" : "段位下降至：") +
                         RankTypeItemCfg::Instance()->GetRankTypeName(AnimalSportsMeetingModule->RankType()));
}
