/*
 * Shows the own team opposite a rival and leads to the full race or the quick one. The teams live
 * in AnimalSportsMeetingModule; this page draws them and asks the module for a new rival. Searches
 * go through ShowOpponent, where isSearching lets one run at a time and isScoreGreater is set for
 * the quick race. Showing or unhiding the window redraws the own team at once and the rival when
 * the search answers. Both ways to a race pass CheckIsCanStart first.
 */
#include "races/BattleScoreboardWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalModule.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/shop/ShopWindow.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerDiskData.h"
#include "player/ProfileWidgets.h"
#include "progress/TimeModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/FriendsOnStage.h"
#include "races/ParticipateInfo.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "util/FloatEx.h"
#include "views/hud/VITUI.h"

DESCRIBE(AccountInfo, BaseObject, avatarHeadUI, userName, userIntegralValue, userRankValue, rankIcon);
DESCRIBE(BattleAnimalItemInfo, BaseObject, animalType, animalInfo, vacancyInfo, (speedValue), (powerValue), (skillValue),
    animalName, animalAttributesValueLabel, bg, avatar, isCanOpenGroupEditor, ClickAdd);
DESCRIBE(BattleScoreboardUI, BaseObject, quickRaceBtn, selfStage, opponentStage, selfAccountInfo, opponentAccountInfo,
    selfAnimalInfo, opponentAnimalInfo, refreshLabel, nobody, refreshBg, canQuickRaceColor, cannotQuickRaceColor, vitUI,
    ClickStartBtn, ClickRefreshOpponent, OnClickQuickRace, ClickMedalShopBtn, ClickRankingsBtn);
DESCRIBE(BattleScoreboardWindow, BaseGamePopupWindow);

// Serves as the number to select and as the least number to start with, so only a full team can
// race.
constexpr int TeamSize = ::AnimalSportsMeetingModule::maxParticipateAnimal;

// ---- a team

void AccountInfo::Show(const ParticipateInfo& team) {
    avatarHeadUI->SetAvatar(team.avatar);
    avatarHeadUI->SetAvatarFrame(team.avatarFrame);
    userName->ChangeText(PlayerDiskData::ShownName(team.playerName));
    userIntegralValue->ChangeText(Format(Localized("当前积分：{0}"), team.integral));
    userRankValue->ChangeText(Localized("当前段位：") + RankTypeItemCfg::Instance()->GetRankTypeName(team.rankType));
    rankIcon->sprite = RankTypeItemCfg::Instance()->GetRankTypeIcon(team.rankType);
}

void BattleAnimalItemInfo::ShowAnimalInfo(const string& id, const Ref<AnimData>& data) {
    animalId = id;
    animalInfo->SetActive(true);
    vacancyInfo->SetActive(false);
    // The lookups below need an id and its data, so a place without either stops here.
    if (id.empty() || !data) return;
    // The three value labels may be missing in a place and are tested; the name, level, avatar and
    // background are used without a test and must be set.
    auto write = [](const Ref<LocalizationLabel>& label, int value) {
        if (label) label->ChangeText(value);
    };
    write(speedValue, data->GetSpeed());
    write(powerValue, data->GetPower());
    write(skillValue, data->GetSkill());
    const auto unit = SceneUnitCfg::Instance()->GetData(id);
    animalName->ChangeText(unit->SceneUnitName);
    avatar->sprite = unit->GetIcon();
    bg->color = AnimalModule->GetRarityColor(id);
    animalAttributesValueLabel->ChangeText(Format(Localized("等级：{0}"), data->Level()));
}
void BattleAnimalItemInfo::ShowVacancyInfo() {
    // ClickAdd starts the selection at animalId, so a vacant place must not keep the animal that
    // stood there before.
    animalId.clear();
    animalInfo->SetActive(false);
    vacancyInfo->SetActive(true);
}
void BattleAnimalItemInfo::ClickAdd() {
    // The same widget serves both teams, and only places of the own team with the editor allowed
    // react to the click.
    if (animalType != ParticlpateAnimalType::Self || !isCanOpenGroupEditor) return;
    auto choice = New<AnimalGroupSelectWindowParam>();
    choice->unitList = AnimalModule->GetUnlockPlayAnimList();
    // The stored team can contain empty ids, which must not reach the selection as chosen animals.
    choice->groupUnitList = AnimalSportsMeetingModule->SelfAnimal().Where([](auto& id) { return !id.empty(); });
    choice->selectCount = TeamSize;
    choice->startSelectingIndex = choice->unitList.IndexOf(animalId);
    choice->attributeShowType = AnimalAttributeType::Comprehensive;
    // The callback captures nothing and goes through the window instance, so it does not depend on
    // this place still existing. The team is stored first, because the redraw reads it back from
    // the module.
    choice->onSelect = {nullptr, [](List<string> ids) {
        ModuleControl::AnimalSportsMeetingModule->SetParticipateAnimal(ids);
        BattleScoreboardWindow::Instance()->UpdateGroupInfo();
    }};
    AnimalGroupSelectWindow::ShowWindow(choice);
}

// ---- the window

Ref<BattleScoreboardUI> BattleScoreboardWindow::battleScoreboardUI() const {
    return Asset()->FindComponent<BattleScoreboardUI>(true);
}
void BattleScoreboardWindow::OnShowed() {
    BaseGamePopupWindow::OnShowed();
    // The task is not awaited: the window is shown without waiting for the rival.
    battleScoreboardUI()->UpdateAllParticipateInfo();
}
// Coming back from another window takes the same path as showing, as the team may have changed
// meanwhile.
void BattleScoreboardWindow::OnUnHide() {
    BaseGamePopupWindow::OnUnHide();
    battleScoreboardUI()->UpdateAllParticipateInfo();
}

void BattleScoreboardUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::ParticipateAnimalChanged,
        {this, &BattleScoreboardUI::OnTeamChanged});
    Listen(TimeModule->TimeEvent, TimeEventName::OrderTimeCountdown, {this, &BattleScoreboardUI::UpdateRefreshLabel});
    vitUI->CheckShow(BuiltInGameId::Sport);
    UpdateGroupInfo();
    // Draws the rival the module already holds, which may be none, without starting a search.
    ShowRival(AnimalSportsMeetingModule->opponentParticipateInfo);
    UpdateRefreshLabel();
    // Hidden until ShowOpponent has compared the points.
    quickRaceBtn->SetActive(false);
}

void BattleScoreboardUI::UpdateParticipateInfo(
    const ParticipateInfo& team, const Ref<AccountInfo>& account, const List<Ref<BattleAnimalItemInfo>>& places) {
    // The counter runs on through both loops. Three animals on five places fill places 0 to 2 and
    // leave 3 and 4 vacant; animals beyond the last place are not shown.
    int i = 0;
    for (auto& [id, data] : team.animalInfo)
        if (i < places.Count()) places[i++]->ShowAnimalInfo(id, data);
    for (; i < places.Count(); ++i) places[i]->ShowVacancyInfo();
    account->Show(team);
}
void BattleScoreboardUI::UpdateGroupInfo() {
    const auto own = AnimalSportsMeetingModule->GetSelfParticipateInfo();
    UpdateParticipateInfo(*own, selfAccountInfo, selfAnimalInfo);
    // Stage and places take their animals from the same ParticipateInfo, so they agree.
    FriendsOnStage::Show(selfStage, own->animalInfo.Keys(), "normal_eager");
}

Task<> BattleScoreboardUI::UpdateAllParticipateInfo() {
    // Comes before the wait, so the own half is complete while the search still runs.
    UpdateGroupInfo();
    co_await ShowOpponent(false);
}
/// None yet, or none at all: his half stays empty.
void BattleScoreboardUI::ShowRival(const Ref<ParticipateInfo>& rival) {
    // Each redraw takes the notice away, so ShowOpponent has to switch it on after calling
    // ShowRival, not before.
    nobody->entity->SetActive(false);
    opponentAccountInfo->entity->SetActive(bool(rival));
    for (auto& place : opponentAnimalInfo) place->entity->SetActive(bool(rival));
    FriendsOnStage::Show(opponentStage, rival ? rival->animalInfo.Keys() : List<string>(), "normal_eager");
    if (rival) UpdateParticipateInfo(*rival, opponentAccountInfo, opponentAnimalInfo);
}
/// No rival is no end: the button looks for another one.
Task<bool> BattleScoreboardUI::ShowOpponent(bool isNew) {
    // A second call during a search returns false at once, without waiting or drawing. For the
    // caller this looks the same as finding nobody.
    if (std::exchange(isSearching, true)) co_return false;
    Ref<ParticipateInfo> rival;
    // A failed request is logged and leaves rival null, so it ends like a search without a result
    // and isSearching is released for the next try.
    try {
        rival = co_await AnimalSportsMeetingModule->GetOpponentParticipateInfo(isNew);
    } catch (const std::exception& error) { Log("没有找到对手：{0}", error.what()); }
    isSearching = false;
    // The page may have been closed during the wait. Its widgets are then left alone, but the
    // caller still learns whether a rival was found.
    if (IsDestroyed() || !IsActiveAndEnabled()) co_return bool(rival);
    ShowRival(rival);
    if (!rival) {
        quickRaceBtn->SetActive(false);
        nobody->entity->SetActive(true);
        nobody->ChangeText(Localized("没有找到对手，过一会儿再试试"));
        co_return false;
    }
    // The own points must be strictly higher: with 120 points a rival of 119 allows the quick
    // race, one of 120 does not.
    isScoreGreater = rival->integral < AnimalSportsMeetingModule->IntegralValue();
    quickRaceBtn->SetActive(isScoreGreater);
    UpdateRefreshLabel();
    co_return true;
}

// Called by the countdown event as well as after a search, so the label changes from the remaining
// time to the ready text without a click.
void BattleScoreboardUI::UpdateRefreshLabel() {
    const bool isReady = AnimalSportsMeetingModule->CheckCanRefreshOpponent();
    const float left = float(AnimalSportsMeetingModule->GetRefreshOpponentRemainSeconds());
    refreshLabel->ChangeText(isReady ? Localized("刷新") : FloatEx::ShortTime(left));
    refreshBg->color = isReady ? canQuickRaceColor : cannotQuickRaceColor;
}
void BattleScoreboardUI::ClickRefreshOpponent() {
    AudioModule->PlayEffect(AudioKey::CloseWindow);
    // The cooldown is tested first and answered with a message; a click while a search is already
    // running is ignored silently.
    if (!AnimalSportsMeetingModule->CheckCanRefreshOpponent()) return TopMiddleMessage::Show("刷新冷却中……");
    if (!isSearching) RefreshOpponent();
}
Task<> BattleScoreboardUI::RefreshOpponent() {
    if (!co_await ShowOpponent(true)) co_return;    // it costs no waiting when nobody came
    // The time is recorded before the label is updated, because the label reads the remaining
    // seconds that follow from it.
    AnimalSportsMeetingModule->RecordRefreshTime();
    UpdateRefreshLabel();
}

// ---- to the race

bool BattleScoreboardUI::CheckIsCanStart() {
    // Only the first obstacle is reported, in the order stamina, team, rival. Lack of stamina also
    // opens the way to get more.
    if (!BuiltInGameModule->CheckIsCanStartGame(BuiltInGameId::Sport)) {
        TopMiddleMessage::Show("体力不足");
        vitUI->ClickAddVIT();
    } else if (AnimalSportsMeetingModule->GetSelfAnimalCount() < TeamSize) TopMiddleMessage::Show("参赛动物数量小于5，无法参赛");
    else if (!AnimalSportsMeetingModule->opponentParticipateInfo || isSearching) {
        // This covers both a missing rival and a running search. In the second case the call below
        // returns at once, thanks to the guard in ShowOpponent.
        TopMiddleMessage::Show("正在加载对手中……");
        ShowOpponent(false);    // the last search may have found nobody
    } else return true;
    return false;
}
void BattleScoreboardUI::ClickStartBtn() {
    if (CheckIsCanStart()) AnimalSportsMeetingModule->ShowAnimalSportScene();
}
void BattleScoreboardUI::OnClickQuickRace() {
    if (!CheckIsCanStart()) return;
    // The button is normally hidden in this case, but the handler keeps the rule by itself too.
    if (!isScoreGreater) return TopMiddleMessage::Show("分数小于对手，无法进行快速比赛");
    // The race is settled before ShowNext, which redraws the own team from the module and then
    // looks for the next rival.
    AnimalSportsMeetingModule->QuickRace();
    ShowNext();
}
Task<> BattleScoreboardUI::ShowNext() {
    UpdateGroupInfo();
    // Asks for a new rival without recording a refresh time, so a quick race does not start the
    // cooldown of the refresh button.
    co_await ShowOpponent(true);
}
void BattleScoreboardUI::ClickMedalShopBtn() { ShopWindow::Instance()->ShowSport(); }
void BattleScoreboardUI::ClickRankingsBtn() { UIExtensionModule->ShowWindow("RankingList_AnimalGames"); }
