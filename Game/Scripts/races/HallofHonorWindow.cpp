/*
 * Shows the leagues and goals of the sport season in tabbed views and hands out what they give.
 * The views pass keys and targets from the config tables to their rows, and the rows ask the
 * modules for the present state when they load. Claiming a league or a goal goes through a module,
 * whose event makes the view load again. The gifts for a number of goals work differently: they
 * mark, pay and redraw themselves.
 */
#include "races/HallofHonorWindow.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/animals/SportSeasonRelatedInfoCfg.h"
#include "config/tasks/SportSeasonTaskEventCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "progress/TreasureRewardWindow.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/BattleScoreboardWindow.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/SportSeasonStageModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "ui/widgets/GeneralProgressBarUI.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(HallofHonorTagSelectItemUI, PlaySelectItemUI, hallofHonorTagType);
DESCRIBE(HallofHonorTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(HallofHonorViewSelectItemUI, BaseObject, hallofHonorTagType);
DESCRIBE(HallofHonorRankRewardSelectItemUI, PlaySelectItemUI, targetScoreLabel, rewardItemSelectUI, redPointItem, canCollectTip,
    collectedTip, laterTip, ownTip, OnClick);
DESCRIBE(HallofHonorRankRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(RankRewardsUI, HallofHonorViewSelectItemUI, scoreLabel, rankRewardSelectUI);
DESCRIBE(SeasonTaskItemUI, PlaySelectItemUI, scheduleText, progress, button, jumpButton, buttonIconMask, seasonTaskRewardUI,
    OnClickCollect, OnClickJump);
DESCRIBE(SeasonTaskUI, BaseGameSelectUIAT);
DESCRIBE(SeasonStageRewardsSelectItemUI, DailyAwardRewardSelectItemUI);
DESCRIBE(SeasonStageRewardsSelectUI, BaseGameSelectUIAT);
DESCRIBE(SeasonTargetUI, HallofHonorViewSelectItemUI, seasonTaskStageUI, rewardsSelectUI, taskCompletedCountLabel, progressBar);
DESCRIBE(HallofHonorUI, BaseObject, hallofHonorTagSelectUI, hallofHonorViews);

void HallofHonorUI::OnEnable() {
    BaseObject::OnEnable();
    AnimalSportsMeetingModule->CheckIsRefreshAddSchedule();    // not everybody comes from the sports ground
}
void HallofHonorUI::OnStart() {
    BaseObject::OnStart();
    hallofHonorTagSelectUI->Open(Action<int>());
    // The handler goes in before the first tab is selected, so a change reported by that selection
    // finds it.
    hallofHonorTagSelectUI->OnChangedIndex = {Weak(this), &HallofHonorUI::OnChangedIndex};
    hallofHonorTagSelectUI->SetSelectIndex(0);
}
void HallofHonorUI::OnChangedIndex(Ref<HallofHonorTagSelectItemUI> tab) {
    if (!tab) return;
    // Guarded so that a tab chosen while the window is still starting makes no click.
    if (IsStarted()) AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    // A view loads in its OnEnable, so switching it on here is also what refreshes it.
    for (auto& view : hallofHonorViews) view->entity->SetActive(view->hallofHonorTagType == tab->hallofHonorTagType);
}

// ---- leagues

void RankRewardsUI::OnEnable() {
    HallofHonorViewSelectItemUI::OnEnable();
    const auto& races = AnimalSportsMeetingModule->EventCenter;
    // The league named by the event is not needed, as the whole list is loaded again.
    Listen(races, AnimalSportsMeetingEventName::ReceiveRankReward, {this, [this](::RankType) { Load(); }});
    Listen(races, AnimalSportsMeetingEventName::ResetSeasonInfo, {this, &RankRewardsUI::Load});
    Load();
}
void RankRewardsUI::Load() {
    scoreLabel->ChangeText(Format(Localized("当前积分：{0}"), AnimalSportsMeetingModule->IntegralValue()));
    rankRewardSelectUI->OpenEach(
        RankTypeItemCfg::Instance()->ConfigList(), [](auto& row, auto& league) { league->rankType = row->RankType; });
}

void HallofHonorRankRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    // Who has no league yet counts as Bronze, so the lowest reward is open to him. The comparisons
    // below rely on the enum rising with the league.
    const auto rank = IData->rankType, own = std::max(AnimalSportsMeetingModule->RankType(), ::RankType::Bronze);
    const auto row = RankTypeItemCfg::Instance()->GetData(NameOf(rank));
    SetData(row->Name, row->GetIcon());
    redPointItem->SetRedPointPath(RedPath::TodoList_Season_Sports_RankReward + NameOf(rank));
    // The leading :: names the class itself; the plain name is the module's instance here.
    const int least = ::AnimalSportsMeetingModule::GetRankMinScore(rank);
    // A league that begins at zero shows no threshold at all.
    targetScoreLabel->ChangeText(least > 0 ? Format(Localized("{0}分"), least) : string());
    rewardItemSelectUI->Show(row->RankReward);
    const bool isCollected = AnimalSportsMeetingModule->GetRankRewardReceivedMark(rank);
    // Exactly one of the next three tips is on. For a player in Silver, Bronze and Silver are
    // collected or can be, while Gold comes later.
    collectedTip->SetActive(isCollected);
    canCollectTip->SetActive(!isCollected && own >= rank);
    laterTip->SetActive(!isCollected && own < rank);
    ownTip->SetActive(own == rank);
}
// Asks the module again instead of trusting the tips, which show the state of the last load. Too
// low a league brings a message, and a reward already received is passed over in silence.
void HallofHonorRankRewardSelectItemUI::OnClick() {
    const auto rank = IData->rankType;
    if (std::max(AnimalSportsMeetingModule->RankType(), ::RankType::Bronze) < rank)
        return TopMiddleMessage::Show(Format(Localized("未达到{0}段位"), RankTypeItemCfg::Instance()->GetRankTypeName(rank)));
    if (!AnimalSportsMeetingModule->GetRankRewardReceivedMark(rank)) AnimalSportsMeetingModule->ReceiveRankReward(rank);
}

// ---- goals of the season

void SeasonTargetUI::OnEnable() {
    HallofHonorViewSelectItemUI::OnEnable();
    // Collecting a goal raises the count on which the gifts, the bar and the label depend, so all
    // of it is loaded anew.
    Listen(SportSeasonStageModule->TaskEvent, TaskEventName::CollectTaskEventReward, {this, [this](const string&) { Load(); }});
    Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::ResetSeasonInfo, {this, &SeasonTargetUI::Load});
    Load();
}
void SeasonTargetUI::Load() {
    // Comes first, because the count and the states used below are read from the same module.
    SportSeasonStageModule->CheckInit();
    const int done = SportSeasonStageModule->GetSeasonTaskRewardReceivedCount();
    const auto stages = SeasonStageRewardsCfg::Instance()->ConfigList();
    rewardsSelectUI->OpenEach(stages, [](auto& row, auto& gift) {
        gift->submitOrderRewardId = row->RewardsID;
        gift->needSubmitOrderCount = row->SeasonTaskRewardReceivedCount;
        gift->itemCounts = row->GetItem;
        // The first item lends the gift its picture, so each row is expected to name at least one.
        gift->picture = ModuleControl::ItemModule->GetItemIcon(row->GetItem.First()->ItemId);
    });
    // The bar gets the same thresholds and the same count as the gifts, so the two agree.
    progressBar->BuildBar(stages.Select([](auto& row) { return row->SeasonTaskRewardReceivedCount; }), done);

    auto goals = SportSeasonTaskEventCfg::Instance()->ConfigList();
    taskCompletedCountLabel->ChangeText(Format("{0}/{1}", done, goals.Count()));
    // State decides first, then the kind of goal, then its target: of two running goals of one
    // kind, a target of 3 stands before a target of 5. The sort is stable, so equal keys keep the
    // order they had in the list.
    const auto order = [](auto& row) {
        return std::tuple(SportSeasonStageModule->GetTaskEventState(row->TaskEventId), row->TaskEventValue->TaskEventType,
            row->TaskEventValue->GetCheckMaxValue());
    };
    std::stable_sort(goals.begin(), goals.end(), [&](auto& a, auto& b) { return order(a) < order(b); });
    seasonTaskStageUI->OpenEach(goals, [](auto& row, auto& goal) { goal->taskEventId = row->TaskEventId; });
}

/// Who stands here already needs no way to the sports ground.
static bool WantsRace(const TaskEventValue& goal) {
    // These two kinds get a jump button even where IsCanJump() says no, and OnClickJump sends them
    // to the scoreboard.
    return goal.TaskEventType == TaskEventType::ParticipateSport || goal.TaskEventType == TaskEventType::RankType;
}

void SeasonTaskItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = SportSeasonTaskEventCfg::Instance()->GetData(IData->taskEventId);
    const auto state = SportSeasonStageModule->GetTaskEventState(IData->taskEventId);
    // Only a running goal is asked for its present value. Later states count as full, so a goal
    // with a target of 5 reads 5/5 from then on, whatever its check would say.
    const int whole = row->TaskEventValue->GetCheckMaxValue(),
              done = state == TaskEventState::Running ? row->TaskEventValue->GetCheckValue() : whole;
    SetData(row->GetSketch(), row->GetIcon());
    const string most = row->TaskEventValue->GetCheckValueMaxString();    // a number, or a league
    // A league that is reached is named once; the usual form would give the same name on both
    // sides of the stroke.
    const bool isReachedLeague =
        state != TaskEventState::Running && row->TaskEventValue->TaskEventType == TaskEventType::RankType;
    scheduleText->ChangeText(
        isReachedLeague
            ? most
            : Format("{0}/{1}", state == TaskEventState::Running ? row->TaskEventValue->GetCheckValueString() : most, most));
    // A target of zero would mean dividing by zero, so it fills the bar instead.
    progress->Fill(whole > 0 ? float(done) / float(whole) : 1);
    seasonTaskRewardUI->Show(row->RewardItemList);
    // Each of the three hangs on a different state, so at most one of them shows.
    button->SetActive(state == TaskEventState::Complete);
    jumpButton->SetActive(
        state == TaskEventState::Running && (WantsRace(*row->TaskEventValue) || row->TaskEventValue->IsCanJump()));
    buttonIconMask->SetActive(state == TaskEventState::CollectEnd);
}
// The row's own id plays no part here. SeasonTargetUI listens for CollectTaskEventReward and loads
// its rows again.
void SeasonTaskItemUI::OnClickCollect() { SportSeasonStageModule->CollectTaskEventRewards(); }
void SeasonTaskItemUI::OnClickJump() {
    // Held by value, so the jump after CloseAll does not depend on this row's data.
    const string id = IData->taskEventId;
    if (WantsRace(*SportSeasonStageModule->GetTaskValue(id))) {
        HallofHonorWindow::Instance()->Close();
        return BattleScoreboardWindow::Instance()->Show();
    }
    Visitor::Window->CloseAll(false);    // the player goes on in the town
    SportSeasonStageModule->JumpTo(id);
}

// The mark is asked first, since an opened gift still has its count reached. With 3 goals needed,
// 2 collected ones give None and 3 give CanGet.
AwardRewardState SeasonStageRewardsSelectItemUI::State() const {
    if (SportSeasonStageModule->GetSeasonRewardReceivedMark(IData->submitOrderRewardId)) return AwardRewardState::CollectEnd;
    return SportSeasonStageModule->GetSeasonTaskRewardReceivedCount() >= IData->needSubmitOrderCount ? AwardRewardState::CanGet
                                                                                                     : AwardRewardState::None;
}
void SeasonStageRewardsSelectItemUI::Collect() {
    if (!ItemModule->HasRoomFor(IData->itemCounts)) return;    // it waits
    // Marked before the items are added, so whatever asks for State() in the meantime already
    // finds the gift taken.
    SportSeasonStageModule->AddSeasonRewardReceivedMark(IData->submitOrderRewardId);
    ItemModule->AddItem(IData->itemCounts, CurrencySourceType::SportsMeetingReward, IData->submitOrderRewardId);
    TreasureRewardWindow::ShowRewards(IData->itemCounts);
    // Redraws this entry at once instead of waiting for the view to load again.
    OnLoadData();
}
