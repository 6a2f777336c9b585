/*
 * Shows the three kinds of fishing rewards, for levels, season tasks and the week's score, and
 * lets the player collect them. The lists fill themselves from the config tables when enabled; an
 * entry holds just the id of its row and looks up row and state on loading. Collecting goes
 * through FishingActivityModule or FishingModule, which keep what was taken. The task and week
 * pages rebuild on the event that follows, while a level reward reloads its own entry.
 * FishingRewardUIControl puts the pages behind tabs and shows one at a time.
 */
#include "fishing/windows/FishingRewardWindow.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishTaskEventCfg.h"
#include "fishing/FishingActivityModule.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingMainWindow.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TimeModule.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "ui/widgets/RewardSelectUI.h"
#include "util/FloatEx.h"

DESCRIBE(FishingTaskEventTotalRewardSelectItemUI, PlaySelectItemUI, canCollectImg, cannotCollectTip, collectedGos,
    fishingSeasonRewardSingleUI, redPointItem);
DESCRIBE(FishingTaskEventTotalRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingTaskEventSelectItemUI, PlaySelectItemUI, taskEventValueLabel, progress, completeButton, jumpButton, isCollectShow,
    fishingTaskEventRewardSelectUI, redPointItem, ClickJump, ClickComplete);
DESCRIBE(FishingTaskRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(
    FishingWeeklyRewardSelectItemUI, PlaySelectItemUI, collectedTip, canGetTip, needScoreLabel, rewardSelectUI, redPointItem);
DESCRIBE(FishingWeeklyRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingWeeklyScoreUIControl, BaseObject, weeklyScoreLabel, remainTimeLabel, fishingWeeklyRewardSelectUI, progressBar,
    collectBtn, OnCollectAllRewards);
DESCRIBE(FishingRewardMasterUIControl, BaseObject, fishingLevelLabel, scoreProgressLabel, scoreProgressbar);
DESCRIBE(FishingRewardTagSelectItemUI, PlaySelectItemUI);
DESCRIBE(FishingRewardTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingRewardUIControl, BaseObject, tagSelectUI, fishingSeasonRewardPanel, fishingWeekRewardPanel, fishingTaskPanel);

// ---- levels

void FishingRewardMasterUIControl::OnEnable() {
    BaseObject::OnEnable();
    const string game = BuiltInGameId::Fishing;
    // The score runs on over the levels, so the remainder is the part earned within this one. A
    // score of 250 at 100 a level gives 50/100 and a half-filled bar. If no cost is set, whole is
    // 0: the test avoids a division by zero, and the bar is shown full.
    const int whole = BuiltInGameModule->GetLevelUpNeedExp(game), score = BuiltInGameModule->GetCurrentScore(game),
              done = whole ? score % whole : score;
    fishingLevelLabel->ChangeText(BuiltInGameModule->GetCurrentLevel(game));
    scoreProgressLabel->ChangeText(Format(Localized("积分进度 {0}/{1}"), done, whole));
    scoreProgressbar->fill = whole ? float(done) / float(whole) : 1;
}
void FishingTaskEventTotalRewardSelectUI::OnEnable() {
    GameSelectUIAT::OnEnable();
    OpenEach(FishRewardCfg::Instance()->ConfigList(), [](auto& row, auto& entry) { entry->rewardId = row->RewardId; });
}
void FishingTaskEventTotalRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& id = IData->rewardId;
    const auto row = FishRewardCfg::Instance()->GetData(id);
    const bool canCollect = FishingActivityModule->IsCanCollectSeasonScoreReward(id),
               isCollected = FishingActivityModule->IsCollectAwardReward(id);
    SetData(Format(Localized("{0}级"), row->Level));
    fishingSeasonRewardSingleUI->Show(row->Reward);
    canCollectImg->SetActive(canCollect);
    // The hint is for a reward still out of reach, so a collected one must be ruled out too: it
    // can't be collected either.
    cannotCollectTip->SetActive(!canCollect && !isCollected);
    for (auto& part : collectedGos) part->SetActive(isCollected);
    // The id at the end gives each entry a red point of its own below the common path.
    redPointItem->SetRedPointPath(RedPath::Fishing_Reward_SeasonScore + id);
}
void FishingTaskEventTotalRewardSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    const string id = IData->rewardId;
    if (FishingActivityModule->IsCanCollectSeasonScoreReward(id)) {
        FishingActivityModule->CollectAwardReward(id);
        // Nothing here listens for the collecting, so the entry reloads itself to show its new
        // state.
        OnLoadData();
    } else TopMiddleMessage::Show(FishingActivityModule->IsCollectAwardReward(id) ? "奖励已领取" : "暂未达到等级");
}

// ---- the season

void FishingTaskRewardSelectUI::OnEnable() {
    GameSelectUIAT::OnEnable();
    Listen(FishingActivityModule->TaskEvent, TaskEventName::CollectTaskEventReward, {this, [this](string) { ShowTasks(); }});
    ShowTasks();
}
/// First what can be taken, last what was.
void FishingTaskRewardSelectUI::ShowTasks() {
    auto tasks = FishTaskEventCfg::Instance()->ConfigList();
    // The state is compared first, and the count of the first reward only between tasks in the
    // same state. The order of the values in TaskEventState thus decides the order of the groups.
    // A task without rewards counts as 0, which also keeps the code from reading the first element
    // of an empty list.
    tasks.SortBy([](auto& row) {
        return std::pair(FishingActivityModule->GetTaskEventState(row->TaskEventId),
            row->RewardItemList.IsEmpty() ? 0 : row->RewardItemList[0]->Count);
    });
    OpenEach(tasks, [](auto& row, auto& entry) { entry->fishTaskEventId = row->TaskEventId; });
}
void FishingTaskEventSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& id = IData->fishTaskEventId;
    const auto row = FishTaskEventCfg::Instance()->GetData(id);
    const auto state = FishingActivityModule->GetTaskEventState(id);
    const bool isOpen = state == TaskEventState::Running || state == TaskEventState::None;
    // The counter is read only while the task is open; afterwards the full value stands in for it.
    // A running task at 2 of 5 shows 2/5 and a bar at 0.4, a completed or collected one 5/5
    // whatever its counter says.
    const int whole = row->TaskEventValue->GetCheckMaxValue(), done = isOpen ? FishingActivityModule->GetTaskData_Int(id) : whole;
    SetData(row->GetSketch(), row->GetIcon());
    taskEventValueLabel->ChangeText(Format("{0}/{1}", done, whole));
    progress->fill = whole ? float(done) / float(whole) : 1;
    fishingTaskEventRewardSelectUI->Show(row->RewardItemList);
    completeButton->SetActive(state == TaskEventState::Complete);
    jumpButton->SetActive(isOpen);
    isCollectShow->SetActive(state == TaskEventState::CollectEnd);
    redPointItem->SetRedPointPath(RedPath::Fishing_Reward_Task + id);
}
void FishingTaskEventSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    ClickComplete();
}
// The call names no task, so what it completes does not depend on which entry was tapped.
void FishingTaskEventSelectItemUI::ClickComplete() { FishingActivityModule->CompleteSeasonTaskEvents(); }
void FishingTaskEventSelectItemUI::ClickJump() {
    // Copied before any window is closed, so that JumpTo at the end does not depend on IData still
    // being there.
    const string id = IData->fishTaskEventId;
    if (FishingModule->InFishingScene()) {    // he is there already
        FishingRewardWindow::Instance()->Close();
        FishingMainWindow::Instance()->Close();
        return FishingRewardTaskWindow::Instance()->Close();
    }
    // The other windows go first, and only then the jump, so that they do not cover the place it
    // leads to.
    Visitor::Window->CloseAll(false);
    FishingActivityModule->JumpTo(id);
}

// ---- the week

static bool IsWeekOpen(const FishingWeeklyRewardVO& row) {
    // A free function has no module members of its own, hence the way through ModuleControl. A row
    // is open from the exact score on: with a Score of 200, a weekly score of 200 is enough and
    // 199 is not.
    const auto& sea = ModuleControl::FishingModule;
    return !sea->CheckWeeklyRewardIsCollected(row.RewardId) && sea->GetWeeklyScore() >= row.Score;
}
void FishingWeeklyScoreUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnCollectWeeklyReward, {this, [this](string) { UpdateData(); }});
    UpdateData();
    // Asked for once on enabling and not in UpdateData, so collecting a reward does not ask for
    // the time again.
    ShowRemainTime();
}
void FishingWeeklyScoreUIControl::UpdateData() {
    const auto& rows = FishingWeeklyRewardCfg::Instance()->ConfigList();
    const int score = FishingModule->GetWeeklyScore(), most = FishingModule->GetWeeklyMaxScore();
    fishingWeeklyRewardSelectUI->OpenEach(rows, [](auto& row, auto& entry) { entry->rewardId = row->RewardId; });
    weeklyScoreLabel->ChangeText(Format(Localized("本周积分 {0}/{1}"), score, most));
    // A score above the maximum is held at a full bar: 1200 of 1000 gives 1, not 1.2. A maximum of
    // 0 would divide by zero and is shown as full instead.
    progressBar->fill = most ? Clamp01(float(score) / float(most)) : 1;
    // One open row is enough for the button to appear; with the last one collected it goes away on
    // the next update.
    collectBtn->SetActive(rows.Any([](auto& row) { return IsWeekOpen(*row); }));
}
Task<> FishingWeeklyScoreUIControl::ShowRemainTime() {
    const auto seconds = float(co_await TimeModule->GetMondayRemainTime());
    remainTimeLabel->ChangeText(Localized("本周剩余时间：") + FloatEx::ShortTime(seconds, true));
}
void FishingWeeklyScoreUIControl::OnCollectAllRewards() {
    // The rewards of all open rows are gathered first, so that the player gets one reward window
    // and not one for each row.
    List<Ref<ItemCount>> rewards;
    for (auto& row : FishingWeeklyRewardCfg::Instance()->ConfigList()) {
        if (!IsWeekOpen(*row)) continue;
        FishingModule->CollectWeeklyReward(row->RewardId);
        rewards.AddRange(row->Reward);
    }
    FishingModule->ShowTreasureRewardWindow(rewards);
}
void FishingWeeklyRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = FishingWeeklyRewardCfg::Instance()->GetData(IData->rewardId);
    needScoreLabel->ChangeText(row->Score);
    collectedTip->SetActive(FishingModule->CheckWeeklyRewardIsCollected(row->RewardId));
    canGetTip->SetActive(IsWeekOpen(*row));
    rewardSelectUI->Show(row->Reward);
    redPointItem->SetRedPointPath(RedPath::Fishing_Reward_Week + row->RewardId);
}
void FishingWeeklyRewardSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    const auto row = FishingWeeklyRewardCfg::Instance()->GetData(IData->rewardId);
    // A tap on a row that is collected or not reached yet does nothing. Without this test the row
    // would be collected whatever its state.
    if (!IsWeekOpen(*row)) return;
    FishingModule->CollectWeeklyReward(row->RewardId);
    FishingModule->ShowTreasureRewardWindow(row->Reward);
}

// ---- all three

void FishingRewardUIControl::Open(Ref<FishingRewardUIParam> param) {
    tagSelectUI->Open(Action<int>());
    // The handler must be in place before SetSelectIndex, so that the choice of the first tab can
    // reach it and show its page.
    tagSelectUI->OnChangedIndex = {Weak(this), &FishingRewardUIControl::OnChangeTagIndex};
    tagSelectUI->SetSelectIndex(param->tagIndex);
}
void FishingRewardUIControl::OnChangeTagIndex(Ref<FishingRewardTagSelectItemUI> tab) {
    // Without a selected tab the pages stay as they are.
    if (!tab) return;
    // A tab chosen before the control has started, as the opening may do, makes no sound.
    if (IsStarted()) AudioModule->PlayEffect(AudioKey::Fishing_ClickButon);
    // Pages are matched to tabs by position alone: tab 0 shows the season, 1 the week, 2 the
    // tasks. The list below must keep the order of the tabs, and an index beyond it would hide all
    // three.
    int place = 0;
    for (auto& page : {fishingSeasonRewardPanel, fishingWeekRewardPanel, fishingTaskPanel})
        page->SetActive(place++ == tab->index);
}
