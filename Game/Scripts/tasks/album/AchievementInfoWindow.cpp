/*
 * Shows one achievement with its steps, progress and rewards, and turns to the others of its
 * group. Open stores the achievement and its group; after that, turning and collecting both end in
 * LoadData, which redraws the window from currentAchievementId. The state of each step comes from
 * AchievementTaskModule. Collecting takes every completed step at once and then plays the stamp on
 * those cards.
 */
#include "tasks/album/AchievementInfoWindow.h"
#include "config/tasks/AchievementCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/AchievementModule.h"
#include "tasks/AchievementTaskModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"

DESCRIBE(AchievementItemTaskSelectItemUI, PlaySelectItemUI, needTimesLabel, runningTipGo, canCollectGo, collectTween);
DESCRIBE(AchievementItemTaskSelectUI, BaseGameSelectUIAT);
DESCRIBE(AchievementInfoUIControl, BaseObject, headerLabel, infoLabel, runningTaskProgressLabel, rewardItemCountLabel, progress,
    rewardItemIcon, ItemTaskSelectUI, rewards, collectRewardsBtn, OnClickLeft, OnClickRight, OnClickCollectRewards);

void AchievementItemTaskSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& id = IData->achievementTaskId;
    const auto state = AchievementTaskModule->GetTaskEventState(id);
    const bool isDone = state == TaskEventState::Complete || state == TaskEventState::CollectEnd;
    // Only a finished step has a date, so the others get an empty text. The stamp itself belongs
    // to the achievement, reached through the step's TaskEventListId, and a step not yet finished
    // shows it faded.
    SetData(isDone ? AchievementModule->GetAchievementTime(id) : string(),
        AchievementCfg::Instance()->GetData(AchievementTaskEventCfg::RowOf(id)->TaskEventListId)->GetStamp());
    imageUI->color = Color().WithAlpha(isDone ? 1 : StampToCome);
    needTimesLabel->ChangeText(
        state == TaskEventState::None ? string() : AchievementTaskEventCfg::RowOf(id)->TaskEventValue->GetCheckValueMaxString());
    // A card at rest is put at the end of its tween, while one still playing is left alone so that
    // a reload does not cut it short.
    if (!collectTween->IsPlayingByActive()) collectTween->SetupToEnd();
    runningTipGo->SetActive(state == TaskEventState::Running);
    canCollectGo->SetActive(state == TaskEventState::Complete);
}

void AchievementInfoUIControl::Open(Ref<AchievementInfoUIParam> param) {
    currentAchievementId = param->achievementId;
    subTagList = AchievementModule->GetAchievementsByTagGroup(param->tagGroupId);
    LoadData();
}
void AchievementInfoUIControl::Turn(int step) {
    if (subTagList.IsEmpty()) return;
    AudioModule->PlayEffect(AudioKey::Effect_Refresh);
    // Adding the count keeps the index from going negative and the remainder wraps it. In a group
    // of 4, going left from 0 gives (0 - 1 + 4) % 4 = 3, and going right from 3 gives (3 + 1 + 4)
    // % 4 = 0.
    currentAchievementId =
        subTagList[(subTagList.IndexOf(currentAchievementId) + step + subTagList.Count()) % subTagList.Count()];
    LoadData();
}

void AchievementInfoUIControl::LoadData() {
    const auto achievement = AchievementCfg::Instance()->GetData(currentAchievementId);
    headerLabel->ChangeText(achievement->AchievementTitle);
    infoLabel->ChangeText(achievement->Desc);
    const auto steps = AchievementTaskModule->GetTaskIdsByAchievementId(currentAchievementId);
    ItemTaskSelectUI->OpenEach(steps, [](auto& taskId, auto& step) { step->achievementTaskId = taskId; });
    const bool isReady = AchievementTaskModule->HasCanCollectRewards(currentAchievementId);
    const string running = AchievementTaskModule->GetRunningTaskEventByTagId(currentAchievementId);
    // If something is ready, these are the rewards of all completed steps together. Otherwise they
    // are those of the running step, and with neither the list is empty and the panel hides.
    const auto gains = isReady || running.empty()
                           ? GetCanCollectRewards()
                           : AchievementTaskEventCfg::RowOf(running)->RewardItemList;    // or what the next step brings
    collectRewardsBtn->SetActive(isReady);
    rewards->SetActive(!gains.IsEmpty());
    if (!gains.IsEmpty()) {
        rewardItemIcon->sprite = gains[0]->GetIcon();
        // One icon stands for all gains and the counts are added up: two completed steps giving 10
        // and 20 show 30. That reads right as long as the gains are of one kind.
        rewardItemCountLabel->ChangeText(gains.Sum([](auto& item) { return item->Count; }));
    }
    const auto wanted = running.empty() ? nullptr : AchievementTaskEventCfg::RowOf(running)->TaskEventValue;
    // With 3 of 12 done the bar stands at 0.25. It is full when no step is running, and the lower
    // bound of 1 keeps a target of 0 from dividing by zero.
    progress->Fill(wanted ? float(wanted->GetCheckValue()) / float(std::max(wanted->GetCheckMaxValue(), 1)) : 1);
    if (steps.IsEmpty()) LogError("未配置{0}对应的任务", currentAchievementId);
    // The case without steps must come first: no step is running then either, and the text would
    // claim that all is completed.
    runningTaskProgressLabel->ChangeText(
        steps.IsEmpty()    ? Format("未配置{0}对应的任务", currentAchievementId)
        : !running.empty() ? AchievementTaskModule->GetAchievementTaskProgressDesc(AchievementTaskEventCfg::RowOf(running))
                           : Localized(isReady ? "奖励待领取" : "已全部完成"));
}

List<Ref<ItemCount>> AchievementInfoUIControl::GetCanCollectRewards() const {
    List<Ref<ItemCount>> gains;
    for (auto& id : AchievementTaskModule->GetTasksByTagIdAndState(currentAchievementId, TaskEventState::Complete))
        gains.AddRange(AchievementTaskEventCfg::RowOf(id)->RewardItemList);
    return gains;
}
void AchievementInfoUIControl::OnClickCollectRewards() {
    // Noted before anything is collected, because collecting moves the steps out of Complete and
    // they could not be found again for the stamps below.
    const auto done = AchievementTaskModule->GetTasksByTagIdAndState(currentAchievementId, TaskEventState::Complete);
    // Room is checked for all the rewards together, so without it no step is collected at all.
    if (done.IsEmpty() || !ItemModule->HasRoomFor(GetCanCollectRewards())) return;
    AudioModule->PlayEffect(AudioKey::BattlePass_Reward);
    for (auto& id : done) {
        Log("收集成就任务奖励： {0}", id);
        AchievementTaskModule->CollectTaskEventReward(id);
    }
    // The cards are reloaded to their collected state before the tweens start on them.
    LoadData();
    for (auto& step : ItemTaskSelectUI->GetListAT()) {
        // Skips empty places in the list and steps that were not part of this claim, so only the
        // new stamps come down.
        if (!step || !done.Contains(step->GetIData()->achievementTaskId)) continue;
        step->collectTween->PlayForward(true);
        for (auto& item : AchievementTaskEventCfg::RowOf(step->GetIData()->achievementTaskId)->RewardItemList)
            TipsModule->ShowGetItemTips(item, step->entity->Position());
    }
}
