/*
 * Shows the residents' building wishes as notes on a board. BuildData picks them from the task
 * table, sorts them and keeps them in wishes, and each note then draws itself from its data and
 * the task's current state. Collecting a reward raises an event that brings OnGranted to flag the
 * note and open the same list again, so the stamp plays there, while the reward window follows
 * after a delay.
 */
#include "player/LivabilityTaskWindow.h"
#include "config/items/ItemCfg.h"
#include "config/progress/LevelCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "production/WishModule.h"
#include "progress/TreasureRewardWindow.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "tasks/conditions/TownConditions.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"

DESCRIBE(LivabilityTaskItemSelectItemUI, PlaySelectItemUI, descriptionLabel, levelLabel, wishIcon, rewardList, note, jumpToBtn,
    collectRewardBtn, endTips, laterTip, swingTween, stampTween, OnClickJumpTo, OnClickGetReward);
DESCRIBE(LivabilityTaskItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(LivabilityTaskUIControl, BaseObject, livabilityTaskItemSelectUI, emptyTip);

constexpr float StampTime = 0.9f;    // until the thanks come

// ---- one wish

void LivabilityTaskItemSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto data = GetIData<LivabilityTaskItemSelectData>();
    // Kept for OnClickGetReward, which takes the task's id and rewards from it.
    taskEventVO = TaskEventCfg::Instance()->GetData(data->taskId);
    const auto wisher = SceneUnitCfg::Instance()->GetData(taskEventVO->FirstTaskUnitId());
    SetData(Format(Localized("{0}的心愿"), wisher->SceneUnitName), wisher->GetIcon());
    descriptionLabel->ChangeText(taskEventVO->Description);
    wishIcon->sprite = BuildingObjectSceneInfoCfg::Instance()->GetData(data->buildingId)->GetIcon();
    rewardList->Show(taskEventVO->RewardItemList);

    const auto state = TaskModule->GetTaskEventState(data->taskId);
    // Rewards show only while they can still be earned or collected. A wish to come has neither
    // button, just the hint about its level.
    const bool isOpen = state == TaskEventState::Running || state == TaskEventState::Complete;
    rewardList->entity->SetActive(isOpen);
    jumpToBtn->SetActive(state == TaskEventState::Running);
    collectRewardBtn->SetActive(state == TaskEventState::Complete);
    endTips->SetActive(state == TaskEventState::CollectEnd);
    laterTip->SetActive(data->level > 0);
    levelLabel->ChangeText(Format(Localized("{0}级"), data->level));

    static constexpr float Askew[] = {-1, 1, -0.6f, 0.8f};    // nobody pins notes up straight
    // The tilt depends on the place alone, so a note keeps it when the list is loaded again: index
    // 5 gives 5 % 4 = 1 and leans by 1.
    note->localRotation.z = Askew[index % 4];
    if (data->isCalledFor || data->isJustGranted) swingTween->PlayForward(true);
    // Reading the flag also clears it in the shared data, so loading the note again does not stamp
    // it twice. All others go straight to the tween's end.
    if (!std::exchange(data->isJustGranted, false)) return stampTween->SetupToEnd();
    stampTween->PlayForward(true);
    AudioModule->PlayEffect(AudioKey::Effect_Obtain_Rops);
}
void LivabilityTaskItemSelectItemUI::OnClickJumpTo() {
    Visitor::Window->CloseAll(false);
    LevelSceneView::Instance()->OpenBuildingModeAndJumpTo(GetIData<LivabilityTaskItemSelectData>()->buildingId);
}
void LivabilityTaskItemSelectItemUI::OnClickGetReward() {
    const auto task = taskEventVO;    // collecting it changes the board
    // A second click during the delay finds the reward collected and stops here.
    if (TaskModule->GetTaskEventState(task->TaskEventId) == TaskEventState::CollectEnd) return;
    // The rewards are shown only after the stamp has had its time. The delayed call holds the task
    // and not this note, so it does not depend on the note still being there.
    TaskModule->CollectTaskEventReward(task->TaskEventId);
    ::BehaviorActionModule::Instance()->WaitDelay(
        StampTime, {nullptr, [task] { TreasureRewardWindow::ShowRewards(task->RewardItemList); }});
}

// ---- all of them

static int LevelThatBrings(const string& taskId) {
    // Takes the first level that starts the task, or 0 if none does. The level is stored as text
    // and must begin with a number, or std::stoi throws.
    const auto row =
        LevelCfg::Instance()->ConfigList().Find([&](auto& level) { return level->GetLevelStartTaskList().Contains(taskId); });
    return row ? std::stoi(row->Level) : 0;    // the key of its table
}

void LivabilityTaskUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(TaskModule->TaskEvent, TaskEventName::CollectTaskEventReward, {this, &LivabilityTaskUIControl::OnGranted});
}
void LivabilityTaskUIControl::BuildData(const string& wisher) {
    wishes.Clear();
    for (auto& task : TaskEventCfg::Instance()->ConfigList()) {
        // Leaves out ordinary tasks and wishes that their friend has yet to tell.
        if (!task->IsEntertainment || TaskModule->HasWishWaitBuildingByTaskEventId(task->TaskEventId)) continue;
        auto built =
            task->TaskEventValue ? As<EventCompletionParameter_Build>(task->TaskEventValue->EventCompletionParameter) : nullptr;
        const bool isToCome = TaskModule->GetTaskEventState(task->TaskEventId) == TaskEventState::None;
        const int level = isToCome ? LevelThatBrings(task->TaskEventId) : 0;
        // Only wishes for a building belong here. A task not yet started that no level brings is
        // dropped as well, since its level 0 would make it look available.
        if (!built || (isToCome && level == 0)) continue;
        auto wish = wishes.Add(New<LivabilityTaskItemSelectData>());
        wish->taskId = task->TaskEventId;
        wish->buildingId = built->BuildId;
        wish->level = level;
        wish->isCalledFor = !wisher.empty() && task->FirstTaskUnitId() == wisher;
    }
    // Those that can be done first, those to come last
    wishes.SortBy(
        [](auto& wish) { return std::pair(wish->level, int(ModuleControl::TaskModule->GetTaskEventState(wish->taskId))); });
    livabilityTaskItemSelectUI->Open(wishes);
    emptyTip->SetActive(wishes.IsEmpty());
}
/// The notes stay where they are: one sees which of them gets the stamp.
void LivabilityTaskUIControl::OnGranted(string taskId) {
    for (auto& wish : wishes) {
        // Cleared on every note, or the one called for at opening would swing again with each
        // reward.
        wish->isCalledFor = false;
        wish->isJustGranted = wish->taskId == taskId;
    }
    // Opens the list as it is, without BuildData, whose sorting by state could move the note just
    // granted.
    livabilityTaskItemSelectUI->Open(wishes);
}
