/*
 * Fills two views: the present stage with its targets and gift, and the rewards for clearing
 * ruins. Both read their state from the modules and keep almost nothing themselves. A claim reads
 * what it will announce, asks the module to complete or collect, and then shows the news. The
 * stage view refreshes directly after that, while the ruins view waits for the module's event and
 * one more frame.
 */
#include "tasks/todo/GameStageUI.h"
#include "config/items/ItemCfg.h"
#include "config/tasks/GameStageCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "progress/TreasureRewardWindow.h"
#include "tasks/GameStageModule.h"
#include "tasks/LinkedTaskModules.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/messages/TaskCompleteTips.h"
#include "ui/widgets/RewardSelectUI.h"
#include "units/MessageModule.h"

DESCRIBE(GameStageTagSelectItemUI, PlaySelectItemUI);
DESCRIBE(GameStageTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(GameStageUIControl, TodoListPartsUI, gameStageTagSelectUI, activeViewList);
// The picture may be missing from a layout: ShowStage tests it before use.
DESCRIBE(GameStageUIView, BaseObject, title, gameStageProgressDesc, claimRewardBtn, gift, (stagePicture), gameStageProgress,
    gameStageRewardUI, gameStageTargetUI, ClickClaimRewardBtn);
DESCRIBE(GameStageCleanObstacleRewardSelectItemUI, PlaySelectItemUI, needCleanObstacleCount, itemSelectUI, canGetReward,
    notCanGetReward, ClickCollect);
DESCRIBE(GameStageCleanObstacleRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(CleanObstacleRewardUIView, BaseObject, gameStageCleanObstacleRewardSelectUI, cleanObstacleCount, emptyTip);

// ---- the stage

void GameStageUIView::OnEnable() {
    BaseObject::OnEnable();
    currentShowGameStage = -1;    // it may have another language by now
    UpdateWindowInfo();
}
void GameStageUIView::ShowStage() {
    const auto stage = GameStageModule->GetGameStageVO();
    // Title, picture and gifts are rebuilt only when the stage changes. With 3 shown and 4
    // present, 4 is stored and the rest runs; the next call finds 4 and returns. Without a stage
    // nothing is stored, and the last one stays on display.
    if (!stage || std::exchange(currentShowGameStage, stage->GameStageID) == stage->GameStageID) return;
    title->ChangeText(stage->MainName);
    // If there is no picture for this stage, the one already there stays.
    if (auto picture = stagePicture ? Load<Sprite>(Format("Icon/Task/Stage_{0}", stage->GameStageID)) : nullptr)
        stagePicture->sprite = picture;
    gameStageRewardUI->OpenEach(stage->RewardItemList, [](auto& item, auto& entry) {
        entry->count = item->Count;
        entry->icon = item->GetIcon();
        entry->ItemId = item->ItemId;
    });
}
void GameStageUIView::UpdateWindowInfo() {
    ShowStage();
    claimRewardBtn->SetActive(GameStageModule->IsCanCompleteStage());
    const auto targets = GameStageModule->GetGameStageEventVOs();
    // Runs parallel to targets: reached[i] belongs to targets[i], so it must be at least as long.
    const auto& reached = GameStageModule->GetGameStageTargetState();
    List<Ref<GameStageTargetData>> entries;
    for (int i = 0; i < targets.Count(); ++i) {
        auto entry = entries.Add(New<GameStageTargetData>());
        entry->targetId = targets[i]->BuildingId;
        // Only targets that ask for cleared ruins hand their condition on to the entry.
        if (const auto& wanted = targets[i]->TaskEventValue; wanted->TaskEventType == TaskEventType::CleanObstacle)
            entry->ruins = wanted;
        entry->target = targets[i]->Sketch;
        entry->desc = targets[i]->Description;
        entry->isComplete = reached[i];
    }
    gameStageTargetUI->Open(entries);
    const int finished = GameStageModule->GetGameStageFinishTargetCount(), all = targets.Count();
    const bool isOver = GameStageModule->IsAllComplete();
    gift->SetActive(!isOver);
    gameStageProgressDesc->ChangeText(
        isOver ? Localized("每个阶段都走完了") : Format(Localized("游戏阶段进度{0}/{1}"), finished, all));
    // 2 of 5 targets fill 0.4. The bar is full when all stages are over, and also for a stage
    // without targets, where the division would fail.
    gameStageProgress->fill = isOver || all == 0 ? 1 : float(finished) / float(all);
}
void GameStageUIView::ClickClaimRewardBtn() {
    // Taken before the stage is completed, since afterwards the module may already answer with the
    // next one, and the message must name the one just finished.
    const auto stage = GameStageModule->GetGameStageVO();
    if (!GameStageModule->CompleteGameStage()) return;    // a second tap: the next stage is not reached yet
    auto news = New<TaskCompleteTipsData>();
    news->taskName = stage->MainName;
    news->itemCounts = stage->RewardItemList;
    MessageModule->ShowTopGetItemMessage(news);
    UpdateWindowInfo();
}

// ---- ruins

void GameStageCleanObstacleRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = GameStageCleanObstacleEventCfg::Instance()->GetData(IData->taskEventId);
    const int need = row->TaskEventValue->GetCheckMaxValue();
    itemSelectUI->Show(row->RewardItemList);
    needCleanObstacleCount->ChangeText(need);
    // Reaching the number is enough: with 10 needed, the tenth ruin switches the mark.
    // ClickCollect goes by the state of the event instead.
    const bool canGet = GameStageModule->GetCleanObstacleCount() >= need;
    canGetReward->SetActive(canGet);
    notCanGetReward->SetActive(!canGet);
}
void GameStageCleanObstacleRewardSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    // A tap anywhere on the entry does the same as its button.
    ClickCollect();
}
void GameStageCleanObstacleRewardSelectItemUI::ClickCollect() {
    // The id is copied and the gifts are fetched before the claim, so both outlast any change that
    // the claim makes to this entry.
    const string id = IData->taskEventId;
    const auto gifts = GameStageCleanObstacleEventCfg::Instance()->GetData(id)->RewardItemList;
    // Room is checked before anything is collected. If the gifts don't fit, the reward stays
    // unclaimed and can be tapped again later.
    if (GameStageCleanObstacleEventModule->GetTaskEventState(id) != TaskEventState::Complete || !ItemModule->HasRoomFor(gifts))
        return;
    GameStageCleanObstacleEventModule->CollectTaskEventReward(id);
    TreasureRewardWindow::ShowRewards(gifts);
}

void CleanObstacleRewardUIView::OnEnable() {
    BaseObject::OnEnable();
    Listen(GameStageCleanObstacleEventModule->TaskEvent, TaskEventName::CollectTaskEventReward, {this, [this](const string&) {
        ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
            if (IsActiveAndEnabled()) UpdateView();
        }});
    }});
    UpdateView();
}
void CleanObstacleRewardUIView::UpdateView() {
    const auto goals = GameStageCleanObstacleEventModule->CheckRuningTaskEventList();
    gameStageCleanObstacleRewardSelectUI->OpenEach(goals, [](auto& id, auto& entry) { entry->taskEventId = id; });
    // With no goals left the list is empty and the tip takes its place. The count of cleared ruins
    // is shown either way.
    emptyTip->SetActive(goals.IsEmpty());
    cleanObstacleCount->ChangeText(GameStageModule->GetCleanObstacleCount());
}
