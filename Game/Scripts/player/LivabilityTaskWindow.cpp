#include "player/LivabilityTaskWindow.h"
#include "config/items/ItemCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "production/WishModule.h"
#include "progress/TreasureRewardWindow.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "tasks/conditions/TownConditions.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"

DESCRIBE(LivabilityTaskItemSelectItemUI, PlaySelectItemUI, descriptionLabel, (foldTween), folderCanvasGroup, rewardList, jumpToBtn,
         collectRewardBtn, (canCollectTip), endTips, (taskStateImage), activeColor, completeColor, OnClickJumpTo, OnClickGetReward);
DESCRIBE(LivabilityTaskItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(LivabilityTaskUIControl, BaseObject, livabilityTaskItemSelectUI, (buildingAlphaTween), buildingIcon, livabilityLabel, buildingName, emptyTip);

// ---- one wish

static string FirstFriend(const TaskEventVO& task) { return task.TaskNPCId.IsEmpty() ? string() : task.TaskNPCId[0]; }

void LivabilityTaskItemSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const string taskId = GetIData<LivabilityTaskItemSelectData>()->taskId;
    taskEventVO = TaskEventCfg::Instance()->GetData(taskId);
    const auto wisher = SceneUnitCfg::Instance()->GetData(FirstFriend(*taskEventVO));
    SetData(Format(Localized("{0}的心愿"), wisher->SceneUnitName), wisher->GetIcon());
    descriptionLabel->ChangeText(taskEventVO->Description);
    rewardList->Show(taskEventVO->RewardItemList);
    const auto state = TaskModule->GetTaskEventState(taskId);
    if (taskStateImage) taskStateImage->color = state == TaskEventState::CollectEnd ? completeColor : activeColor;
    jumpToBtn->SetActive(state == TaskEventState::Running);
    collectRewardBtn->SetActive(state == TaskEventState::Complete);
    if (canCollectTip) canCollectTip->SetActive(state == TaskEventState::Complete);
    endTips->SetActive(state == TaskEventState::CollectEnd);
    SetUnfold(false);
}
void LivabilityTaskItemSelectItemUI::SetUnfold(bool unfolds) {
    isUnfold = unfolds;
    folderCanvasGroup->entity->SetActive(unfolds);
    folderCanvasGroup->interactable = folderCanvasGroup->blocksRaycasts = unfolds;
    if (foldTween) foldTween->Play(unfolds);
}
void LivabilityTaskItemSelectItemUI::OnClickJumpTo() {
    Visitor::Window->CloseAll(false);
    LevelSceneView::Instance()->OpenBuildingModeAndJumpTo(GetIData<LivabilityTaskItemSelectData>()->buildingId);
}
void LivabilityTaskItemSelectItemUI::OnClickGetReward() {
    const auto task = taskEventVO;                       // collecting it builds the list anew
    TaskModule->CollectTaskEventReward(task->TaskEventId);
    TreasureRewardWindow::ShowRewards(task->RewardItemList);
}

// ---- all of them

void LivabilityTaskUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(TaskModule->TaskEvent, TaskEventName::CollectTaskEventReward, {this, [this](auto&&...) { BuildData(); }});
    livabilityTaskItemSelectUI->OnChangedIndex = {this, &LivabilityTaskUIControl::OnChangedIndex};
}
void LivabilityTaskUIControl::BuildData(const string& wisher) {
    List<Ref<LivabilityTaskItemSelectData>> wishes;
    for (auto& task : TaskEventCfg::Instance()->ConfigList()) {
        if (!task->IsEntertainment || WishModule->HasWishWaitTaskEventId(task->TaskEventId)) continue;
        if (TaskModule->GetTaskEventState(task->TaskEventId) == TaskEventState::None) continue;
        auto built = task->TaskEventValue ? As<EventCompletionParameter_Build>(task->TaskEventValue->EventCompletionParameter) : nullptr;
        if (!built) continue;
        auto wish = wishes.Add(New<LivabilityTaskItemSelectData>());
        wish->taskId = task->TaskEventId;
        wish->buildingId = built->BuildId;
    }
    wishes.SortBy([](auto& wish) { return ModuleControl::TaskModule->GetTaskEventState(wish->taskId); });
    currentSelectNPC = nullptr;
    livabilityTaskItemSelectUI->firstChoice = wisher.empty() ? 0 : wishes.FindIndex([&](auto& wish) {
        return FirstFriend(*TaskEventCfg::Instance()->GetData(wish->taskId)) == wisher;
    });
    livabilityTaskItemSelectUI->Open(wishes);
    buildingIcon->entity->SetActive(!wishes.IsEmpty());
    emptyTip->SetActive(wishes.IsEmpty());
    if (!wishes.IsEmpty()) return;
    buildingName->ChangeText(Localized("当前无心愿"));
    livabilityLabel->ChangeText(0);
    if (buildingAlphaTween) buildingAlphaTween->PlayForward();
}
void LivabilityTaskUIControl::OnChangedIndex(Ref<LivabilityTaskItemSelectItemUI> row) {
    if (!row) return LogError("Select is null");
    if (currentSelectNPC) currentSelectNPC->SetUnfold(false);
    currentSelectNPC = row;
    row->SetUnfold(true);
    const string buildingId = row->GetIData<LivabilityTaskItemSelectData>()->buildingId;
    const auto building = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId);
    buildingIcon->sprite = building->GetIcon();
    buildingName->ChangeText(building->BuildingName);
    livabilityLabel->ChangeText(BuildingObject_DataCfg::Instance()->GetData(buildingId)->Livability);
    if (buildingAlphaTween) buildingAlphaTween->PlayForward();
}
