/*
 * Draws the sports page from the state that AnimalSportsMeetingModule keeps: the league with its
 * progress, this season and the next, and the animals on the stage. Open checks the schedule and
 * then fills the page, while OnEnable only subscribes, so enabling the page without Open draws
 * nothing until an event arrives. Events for rank, team and season redraw the parts they touch,
 * and the periodic event renews the countdown. The buttons keep no state and lead on to other
 * windows.
 */
#include "races/AnimalSportsWindow.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalSportsItemCfg.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/animals/SportSeasonRelatedInfoCfg.h"
#include "items/shop/ShopWindow.h"
#include "online/RankingModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/BattleScoreboardWindow.h"
#include "races/FriendsOnStage.h"
#include "races/HallofHonorWindow.h"
#include "resources/Resources.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIColorSettings.h"
#include "ui/UIExtensionModule.h"
#include "views/hud/VITUI.h"

// The class never sets these fields nor calls the click handlers itself, so a member that is
// renamed has to be renamed in this list too.
DESCRIBE(AnimalSportsUI, BaseObject, schedulePictures, nextSchedulePictures, rankTypeIcon, rankProgress, seasonName,
    nextSeasonName, daysLeft, rankType, nextRankNeedIntegral, nextRank, currentSportsEvents, nextSportsEvents, vitUI, stage,
    ClickMedalShopBtn, ClickHallOfFameBtn, ClickTrainingBaseBtn, ClickRankingsBtn, ClickEnterAnimalSportsBtn, PlayButtonClickDown,
    PlayButtonClickUp);

void AnimalSportsUI::Open() {
    // The schedule is checked before anything is drawn, because ShowSeason reads the season
    // indexes afterwards.
    AnimalSportsMeetingModule->CheckIsRefreshAddSchedule();
    vitUI->CheckShow(BuiltInGameId::Sport);
    ShowRank();
    ShowSeason();
    ShowTeam();
}
void AnimalSportsUI::OnEnable() {
    BaseObject::OnEnable();
    const auto& races = AnimalSportsMeetingModule->EventCenter;
    Listen(races, AnimalSportsMeetingEventName::RankScoreChanged, {this, &AnimalSportsUI::ShowRank});
    Listen(races, AnimalSportsMeetingEventName::OnSetParticipateAnimal, {this, &AnimalSportsUI::ShowTeam});
    // A season reset redraws the league as well as both season panels; the team on the stage stays
    // as it is.
    Listen(races, AnimalSportsMeetingEventName::ResetSeasonInfo, {this, [this] {
        ShowRank();
        ShowSeason();
    }});
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, &AnimalSportsUI::CheckSeason});
}

// ---- what stands there

void AnimalSportsUI::ShowRank() {
    // A rank below Bronze is raised to Bronze, so that name, icon and goal are looked up for a
    // league that can be shown.
    const auto rank = std::max(AnimalSportsMeetingModule->RankType(), RankType::Bronze);
    const int need = ::AnimalSportsMeetingModule::GetNextRankIntegralValue(rank),
              left = AnimalSportsMeetingModule->GetToNextRankNeedScore();
    rankType->ChangeText(RankTypeItemCfg::Instance()->GetRankTypeName(rank));
    rankTypeIcon->sprite = RankTypeItemCfg::Instance()->GetRankTypeIcon(rank);
    // A goal of zero or less means there is nothing to climb to. The block is hidden, and the
    // return keeps the division below from meeting a zero.
    nextRank->SetActive(need > 0);
    if (need <= 0) return;
    // With a goal of 200 and 50 points missing the bar stands at (200 - 50) / 200 = 0.75. The
    // clamp keeps it at 1 when the points already exceed the goal, and at 0 when more is missing
    // than the goal itself.
    rankProgress->Fill(std::clamp(float(need - left) / float(need), 0.0f, 1.0f));
    nextRankNeedIntegral->ChangeText(
        left > 0 ? Format(Localized("提升还需：{0}分"), UIColorSettings::GetHTMLColorString(Text(left), "#BC5728"))
                 : Localized("再赢一场就升组"));    // a new season keeps the points
}
void AnimalSportsUI::ShowSeason() {
    ShowSeason(AnimalSportsMeetingModule->CurrentSportSeasonIndex(), schedulePictures, seasonName, currentSportsEvents);
    ShowSeason(AnimalSportsMeetingModule->NextSportSeasonIndex(), nextSchedulePictures, nextSeasonName, nextSportsEvents);
    UpdateDaysLeft();
}
/// A season is called after the race that it likes best.
void AnimalSportsUI::ShowSeason(
    int index, const Ref<Image>& picture, const Ref<LocalizationLabel>& name, AnimalAttributeInfoUI_IC& attributes) {
    // A season without liked races hides its picture and attributes and clears its name, and it
    // leaves before First() would be asked of an empty list.
    const auto liked = SportSeasonRelatedInfoCfg::Instance()->GetUpSportsItemList(index);
    picture->entity->SetActive(!liked.IsEmpty());
    attributes.SetActive(!liked.IsEmpty());
    if (liked.IsEmpty()) return name->ChangeText("");
    const auto race = AnimalSportsItemCfg::Instance()->GetData(liked.First());
    picture->sprite = Load<Sprite>("SportSeasonIcon/" + SportSeasonRelatedInfoCfg::Instance()->GetSportSeasonIcon(index));
    name->ChangeText(race->Name);
    attributes.SetDatas(race->GetAttributes());
}
void AnimalSportsUI::UpdateDaysLeft() {
    // The time is only asked for once the sports period is listed; until then the label stays
    // empty.
    const bool isKnown = PeriodicRefreshModule->RefreshTime().Contains(PeriodicID::RefreshSportsPeriodic);
    daysLeft->ChangeText(isKnown ? Format(Localized("还有{0}"),
                                       PeriodicRefreshModule->GetDetailedRefreshTimeString(PeriodicID::RefreshSportsPeriodic))
                                 : string());
}
void AnimalSportsUI::CheckSeason() {
    // Runs with each refresh-time event, so it renews just the countdown text. The pictures and
    // names wait for ResetSeasonInfo.
    AnimalSportsMeetingModule->CheckIsRefreshAddSchedule();
    UpdateDaysLeft();
}
/// Those who run; while there is no team, those who could.
void AnimalSportsUI::ShowTeam() {
    const auto team = AnimalSportsMeetingModule->SelfAnimal();
    FriendsOnStage::Show(stage, team.IsEmpty() ? AnimalModule->GetUnlockPlayAnimList() : team, "normal_eager");
}

// ---- ways from here

void AnimalSportsUI::ClickMedalShopBtn() { ShopWindow::Instance()->ShowSport(); }
void AnimalSportsUI::ClickHallOfFameBtn() { HallofHonorWindow::Instance()->Show(); }
void AnimalSportsUI::ClickTrainingBaseBtn() { UIExtensionModule->ShowWindow("AnimalEncyclopediaWindow"); }
void AnimalSportsUI::ClickRankingsBtn() { RankingModule->ShowRankingWindow(RankingType::AnimalGames); }
void AnimalSportsUI::ClickEnterAnimalSportsBtn() { BattleScoreboardWindow::Instance()->Show(); }
// Press and release are separate handlers, so each can have its own sound.
void AnimalSportsUI::PlayButtonClickDown() { AudioModule->PlayEffect(AudioKey::Spot_ButtonDown); }
void AnimalSportsUI::PlayButtonClickUp() { AudioModule->PlayEffect(AudioKey::Spot_ButtonUp); }
