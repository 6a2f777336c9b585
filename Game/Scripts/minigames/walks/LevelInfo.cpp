/*
 * Fills and runs the panel of the chosen walk: its title, price, gifts, demands and team, and the
 * buttons that start it or collect without playing. What it shows comes from MiniGameModule, where
 * LevelIdCache, DailyRewardIdCache and DailyLevelStage say which walk is meant, so these have to
 * be set before ShowInfo runs. A new team is handed to the module too, and its AnimalGroupChange
 * event brings the panel back to ShowInfo. Vitality has an event of its own, which just renews the
 * tired state.
 */
#include "minigames/walks/LevelInfo.h"
#include "animals/AnimData.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalModule.h"
#include "config/minigames/ExpeditionCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/MiniGameModule.h"
#include "minigames/walks/DailyLevelStageSelectUI.h"
#include "minigames/walks/ExpeditionGoalsWindow.h"
#include "minigames/walks/ExpeditionLevelInfoWindow.h"
#include "minigames/walks/LevelStarList.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TreasureRewardWindow.h"
#include "save/SaveDataManager.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIColorSettings.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(LevelInfo, BaseObject, levelTitle, targetScore, highestScore, remainDailyPassTimes, costStart, costThrough, ableValue,
    dailyLevelShow, fullStar, fullRewarded, moppingUpBtn, moppingUpBtnMask, passedDailyLevelHide, tiredMask, hideTip,
    levelStarList, rewardItemsSelectUI, rewardItemsSelectUI_FullStar, selectAnimalItemList, dailyLevelStageSelectUI,
    ClickSelectAnimals, ClickStartGame, ClickMoppingUp, ClickMask, ClickDailyInfo, ClickOpenExpeditionGoals);

// The cached id alone tells the two kinds of walk apart; it is empty for an ordinary one.
bool LevelInfo::IsDaily() const { return !MiniGameModule->DailyRewardIdCache.empty(); }

void LevelInfo::OnEnable() {
    BaseObject::OnEnable();
    dailyLevelStageSelectUI->OnChangedIndex = {Weak(this), &LevelInfo::UpdataDailyInfo};
    Listen(MiniGameModule->MiniGameEventCenter, MiniGameEventName::AnimalGroupChange, {this, &LevelInfo::ShowInfo});
    Listen(BuiltInGameModule->BuiltInGameEvent, BuiltInGameEventName::VITChanged, {this, [this](string) { CheckTired(); }});
    CheckTired();
    ShowHighestScore();    // he comes from the board: a lost walk may be a record, too
}
/// Who is tired isn't called. When he tries all the same, he is told why.
void LevelInfo::CheckTired() {
    const bool isRested = MiniGameModule->IsTestMode() || BuiltInGameModule->CheckIsCanStartGame(BuiltInGameId::Expedition);
    passedDailyLevelHide->GetComponent<Button>()->interactable = isRested;
    tiredMask->SetActive(!isRested);
}
void LevelInfo::ShowHighestScore() {
    highestScore->ChangeText(
        IsDaily() ? MiniGameModule->GetHighestDailyScore() : MiniGameModule->GetHighestScore(MiniGameModule->LevelIdCache));
}
void LevelInfo::ShowInfo() {
    const auto walk = MiniGameModule->LevelVO();
    // The daily index is asked for just when the walk is one of the day; otherwise the && stops
    // before it.
    const bool isDaily = IsDaily(),
               isPassed = isDaily && MiniGameModule->IsPassedDailyLevel(MiniGameModule->GetDailyLevelIndexId());
    entity->SetActive(true);
    levelTitle->ChangeText(isDaily ? MiniGameModule->DailyLevelVO()->LevelTitle : walk->LevelTitle);
    ShowHighestScore();
    const string price = Text(BuiltInGameModule->GetReduceVitality(BuiltInGameId::Expedition));
    costStart->ChangeText(price);
    costThrough->ChangeText(price);

    dailyLevelShow->SetActive(isDaily);
    dailyLevelStageSelectUI->UpdataShow();
    if (isDaily)
        remainDailyPassTimes->ChangeText(Format(Localized("今日剩余{0}次"),
            MiniGameModule->GetDailyLevelDatas()[MiniGameModule->GetCurrentDailyLevelIndex()]->dailyPassTimes));
    // A daily walk that is passed already swaps this part of the panel for the tip.
    passedDailyLevelHide->SetActive(!isPassed);
    hideTip->SetActive(isPassed);

    levelStarList->SetActive(!isDaily);
    levelStarList->SetLevelId(walk->LevelId);
    levelStarList->UpdataActiveStar();
    fullStar->SetActive(!isDaily);
    fullRewarded->SetActive(MiniGameModule->IsRewardedFirstFullStar(walk->LevelId));
    rewardItemsSelectUI_FullStar->Show(walk->FirstFullStarReward);
    moppingUpBtn->SetActive(!isDaily);
    moppingUpBtnMask->SetActive(!MiniGameModule->IsPassedMatchThreeLevel(walk->LevelId));
    CheckShowSelectedAnimal();
    // Comes after the team has been checked, since the worth shown is that of the team.
    ShowDemand();
}
void LevelInfo::UpdataDailyInfo(Ref<DailyLevelStageSelectItemUI> stage) {
    // Without a stage the one chosen before stays. Otherwise the demands and gifts are drawn anew,
    // while title, price and team don't depend on this.
    if (!stage) return;
    MiniGameModule->DailyLevelStage = stage->index;
    ShowDemand();
}
void LevelInfo::ShowDemand() {
    const int worth = MiniGameModule->GetExpeditionValue(),
              demand = IsDaily() ? MiniGameModule->GetDemandValue() : MiniGameModule->GetLevelDemanValue();
    // Reaching the demand exactly counts as enough: 120 of 120 is green, 119 is red.
    const auto colour = worth < demand ? UIColorType::GeneralRedText : UIColorType::GeneralGreenText;
    ableValue->ChangeText(
        Format(Localized("推荐综合能力：{0}/{1}"), UIColorSettings::Instance()->GetHTMLColorString(worth, colour), demand));
    targetScore->ChangeText(MiniGameModule->GetDemandScore());
    rewardItemsSelectUI->Show(IsDaily() ? MiniGameModule->GetDailyLevelRewardItems() : MiniGameModule->LevelVO()->LevelRewards);
}

// ---- who goes along

static List<string> BestFirst(const List<string>& team) {
    // Sorts by a pair. False comes before true, so members of the team lead; the minus puts the
    // greater value first, 80 before 50, inside the team as well as after it. With an empty team
    // the value alone decides.
    return ModuleControl::AnimalModule->GetUnlockPlayAnimList().SortBy([&](auto& id) {
        return std::pair(!team.Contains(id),
            -ModuleControl::AnimalModule->GetAnimalData(id)->GetAttributeValue(AnimalAttributeType::Expedition));
    });
}
void LevelInfo::CheckShowSelectedAnimal() {
    // Goes through a copy, because removing an animal changes the list it came from.
    for (auto& id : List(MiniGameModule->GetMatchThreeAnimalList()))
        if (!AnimalModule->GetAnimalData(id)) MiniGameModule->RemoveMatchThreeAnimal(id);
    const auto& team = MiniGameModule->GetMatchThreeAnimalList();
    // This comes after the clean-up, so a team whose animals are all gone is filled again too.
    // With fewer animals than slots nothing is chosen: 3 for 4 slots leaves the team empty. On the
    // second pass the team has members, which ends the round.
    if (auto best = BestFirst({});
        team.IsEmpty() && best.Count() >= selectAnimalItemList.Count()) {    // whoever has never chosen finds them ready
        best.resize(selectAnimalItemList.size());
        return MiniGameModule->CheckGroupAnimal(best);    // and comes here again
    }
    // Slots beyond the team get null: with 2 members the third and the fourth are given no animal.
    for (int i = 0; i < selectAnimalItemList.Count(); i++)
        selectAnimalItemList[i]->UpdateInfo(i < team.Count() ? AnimalModule->GetAnimalData(team[i]) : nullptr);
}
/// The team first, then whoever is best.
void LevelInfo::ClickSelectAnimals() {
    auto choice = New<AnimalGroupSelectWindowParam>();
    choice->selectCount = selectAnimalItemList.Count();
    choice->groupUnitList = MiniGameModule->GetMatchThreeAnimalList();
    choice->unitList = BestFirst(choice->groupUnitList);
    choice->attributeShowType = AnimalAttributeType::Expedition;
    choice->gameId = BuiltInGameId::Expedition;
    // Has no owner and captures nothing, so the answer doesn't depend on this panel. The panel
    // learns of the new team by the event.
    choice->onSelect = {nullptr, [](List<string> team) { ModuleControl::MiniGameModule->CheckGroupAnimal(team); }};
    AnimalGroupSelectWindow::ShowWindow(choice);
}

// ---- off

void LevelInfo::ClickStartGame() {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    // If the start is refused, a team with free slots leads to the choice of animals. With a full
    // team the reason is another, and nothing more happens here.
    if (!MiniGameModule->StartMatchThreeGame() &&
        MiniGameModule->GetMatchThreeAnimalList().Count() < selectAnimalItemList.Count())
        ClickSelectAnimals();
}
/// Whoever knows the way brings something home without a board.
void LevelInfo::ClickMoppingUp() {
    // Checks and pays in one step, before the gift is drawn: whoever can't pay gets the message
    // and no gift.
    if (!BuiltInGameModule->ReduceVITPerRound(BuiltInGameId::Expedition)) return TopMiddleMessage::Show("体力不足");
    const auto reward = MiniGameModule->LevelVO()->GetRewardByWeight();
    ItemModule->AddItem(reward, CurrencySourceType::AdventureReward);
    // Saved once both the price and the gift are booked, so the two are kept together, and before
    // the window shows the gift.
    Visitor::SaveData()->SaveNow();
    TreasureRewardWindow::ShowRewards({reward});
}
void LevelInfo::ClickMask() { TopMiddleMessage::Show("关卡3星后解锁"); }
void LevelInfo::ClickDailyInfo() { ExpeditionLevelInfoWindow::Instance()->Show(); }
void LevelInfo::ClickOpenExpeditionGoals() {
    auto param = New<ExpeditionGoalsParamData>();
    // The goals are shown with the stars won so far, which are looked up by the same id.
    param->LevelId = MiniGameModule->LevelIdCache;
    param->statLevel = MiniGameModule->GetMatchThreeLevelStarState(param->LevelId);
    ExpeditionGoalsWindow::Instance()->Show(param);
}
