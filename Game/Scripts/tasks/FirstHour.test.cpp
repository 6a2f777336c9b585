/*
 * Plays the early tasks from start to end with a player who does just what the running task asks,
 * and fails where one can't be done. The test picks a running task, DoOnce turns its condition
 * into one action, and this repeats until the task can be completed; its reward is then collected
 * so that others can follow. When none of them runs, the player gains a level. The helpers work on
 * the modules themselves and check on the way that buildings, recipes and ruins are allowed at the
 * current level.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/BehaviorContentData.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "fishing/FishingModule.h"
#include "flow/BehaviorActionModule.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/LevelUpTipsWindow.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "story/DynamicComicsWindow.h"
#include "story/dialogue/DialogueUI.h"
#include "story/dialogue/DialogueWindow.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/GameConditions.h"
#include "tasks/conditions/SocialConditions.h"
#include "tasks/conditions/TownConditions.h"

namespace {
/// A player who does what the list of tasks says, with the founders' tables and all that his level allows, and nothing more.
struct FirstHour : testing::Test, ModuleControl {
    string Own(const string& buildingId) {
        const int allowed = PlayerModule->GetCanBuyBuildingObjectCount(buildingId);
        EXPECT_NE(allowed, 0) << task << ": no more of building " << buildingId << " on level " << PlayerModule->GetLevel();
        if (allowed == 0) return {};
        // The counter keeps the uids apart when the same building is built twice.
        const string uid = Format("{0}_{1}", buildingId, ++built);
        PlayerModule->OnAddBuildingObject(buildingId, uid);
        PlayerModule->SetIsPlaced(uid, true);
        TaskModule->TriggerTaskEvent(TaskEventType::Build, {buildingId, EventActionType::Start});
        PlayerModule->CompleteBuilding(uid);
        return uid;
    }
    string OneOf(const string& buildingId) {
        const auto owned = PlayerModule->GetBuildingObjectUIdList(buildingId);
        return owned.IsEmpty() ? Own(buildingId) : owned[0];
    }
    void CheckRecipe(const BuildingObject_CombineVO& recipe) {
        EXPECT_LE(recipe.UnlockLevel, PlayerModule->GetLevel()) << task << " wants " << recipe.CombineId << " too early";
    }
    void Grow(const string& crop, bool isHarvested) {
        CheckRecipe(*BuildingObject_CombineCfg::Instance()->GetData(crop));
        const string field = OneOf(BuildingObjectId::Farm);
        // A crop left by an earlier task that only asked for planting is harvested first, so the
        // field is free for the new one.
        if (SLGModule->HasFarmItem(field)) Harvest(field);
        SLGModule->AddFarmItem(field, crop);
        SLGModule->CheckTriggerFarm({field});
        if (isHarvested) Harvest(field);
    }
    void Harvest(const string& field) {
        SLGModule->JumpFarmCountdownTime(field);
        SLGModule->MarkHarvestFarmItemAsync(field, nullptr);
        // The crop stays in the field when there is no room for it, so an empty field proves that
        // the harvest worked.
        EXPECT_FALSE(SLGModule->HasFarmItem(field)) << task << ": the harvest found no room";
    }
    void Make(const string& id) {
        auto recipe = BuildingObject_CombineCfg::Instance()->GetData(id);
        if (recipe->IsFarmCombine()) return Grow(id, true);
        CheckRecipe(*recipe);
        // Each round makes one batch of what is short: with 1 of 3 owned and 1 made at a time, two
        // rounds follow. An ingredient may need a recipe itself, so Make calls itself; farm crops
        // end that chain.
        for (auto& stuff : recipe->GetStuffList())
            while (ItemModule->GetItemCount(stuff->ItemId) < stuff->Count) {
                const int before = ItemModule->GetItemCount(stuff->ItemId);
                Make(stuff->ItemId);
                // Without this, a recipe that adds nothing would keep the loop running forever.
                if (ItemModule->GetItemCount(stuff->ItemId) <= before) {
                    ADD_FAILURE() << task << ": nothing brings " << stuff->ItemId;
                    return;
                }
            }
        const string workshop = OneOf(recipe->BuildingIds().First());
        List<List<string>> helpers;
        EXPECT_EQ(SLGModule->AddProduceSequenceDatas(workshop, {id}, {0}, helpers), 0) << task;
        // Repeats until no countdown is left to skip, so the product can be harvested at once.
        while (SLGModule->JumpProduceCountdownTime(workshop)) {}
        EXPECT_TRUE(SLGModule->HarvestProduce(workshop, 0, nullptr)) << task;
    }
    void ClearRuin() {    // as the island reports it
        const int cleared = GameStatisticsModule->GetNumber(GameStatisticsKey::CleanObstacle);
        // The ruins open to the player are those of area 1 within his level. With 5 of them and 4
        // cleared one more is allowed; with 5 cleared the test fails.
        const int open = BuildingObject_CleanObstacleCfg::Instance()
                             ->ConfigList()
                             .Where([](auto& ruin) {
            return ruin->CleanNeedLevel <= PlayerModule->GetLevel() && ruin->AreaIndex == 1;
        }).Count();
        EXPECT_LT(cleared, open) << task << ": no ruin is left on level " << PlayerModule->GetLevel();
        // The number is raised before the event, so a condition that reads the statistic on
        // hearing it finds the new count.
        GameStatisticsModule->AddNumber(GameStatisticsKey::CleanObstacle, 1);
        TaskModule->TriggerTaskEvent(TaskEventType::CleanObstacle, {});
    }
    void HookFish() {    // as the sea reports it
        OneOf(BuildingObjectId::Fishing);
        TaskModule->TriggerTaskEvent(TaskEventType::HookFish, {string("Fish_1101")});
    }
    void Walk() {    // as the board reports it, with three stars
        OneOf(BuildingObjectId::ExpeditionFlag);
        GameStatisticsModule->AddNumber(GameStatisticsKey::AdventureStar, 3);
        TaskModule->TriggerTaskEvent(TaskEventType::Adventure, {});
        TaskModule->TriggerTaskEvent(TaskEventType::AdventureStar, {3, int(EventActionType::Statistics)});
    }
    void Decorate() {
        // Takes the first row that adds comfort and may still be bought.
        for (auto& row : BuildingObject_DataCfg::Instance()->ConfigList())
            if (row->Livability > 0 && PlayerModule->GetCanBuyBuildingObjectCount(row->BuildingId) != 0)
                return void(Own(row->BuildingId));
        ADD_FAILURE() << task << ": nothing makes the island more comfortable on level " << PlayerModule->GetLevel();
    }
    void DoOnce(const TaskEventValue& wanted) {
        auto condition = wanted.EventCompletionParameter;
        // Planting leaves the crop in the field, harvesting takes it as well. One call is one step
        // towards the goal; the test calls again until the task is done.
        if (auto plant = As<EventCompletionParameter_Plant>(condition)) Grow(plant->PlantId, false);
        else if (auto harvest = As<EventCompletionParameter_Harvest>(condition)) Grow(harvest->PlantId, true);
        else if (auto product = As<EventCompletionParameter_Production>(condition)) Make(product->ProductionId);
        else if (auto building = As<EventCompletionParameter_Build>(condition)) Own(building->BuildId);
        else if (As<EventCompletionParameter_CleanObstacle>(condition)) ClearRuin();
        else if (As<EventCompletLivabilityUP>(condition)) Decorate();
        else if (As<EventCompletionParameter_HookFish>(condition)) HookFish();
        else if (As<EventCompletionParameter_Adventure>(condition) || As<EventCompletionParameter_AdventureStar>(condition))
            Walk();
        else if (As<EventCompletionParameter_CollectShip>(condition)) FishingModule->BuyShip("8501");
        else if (As<EventCompletionParameter_ScientificResearch>(condition)) BuffModule->UpgradeBuff("Ins_Farm", 1);
        else if (auto talk = As<EventCompletionParameter_ClickUnit>(condition)) TaskModule->TriggerClickTaskEvent(talk->unitId);
        else ADD_FAILURE() << task << " asks for what this player can't do: " << NameOf(wanted.TaskEventType);
    }
    /// Windows are read and closed, and what waited behind them runs.
    void Settle() {
        // Ten rounds make three seconds of play. Closing one window may let the next one open, so
        // they are looked at in each round.
        for (int i = 0; i < 10; ++i) {
            Frame::Run(0.3f);
            if (LevelUpTipsWindow::Instance()->IsOpen()) LevelUpTipsWindow::Instance()->Close(false);
            if (DialogueWindow::Instance()->IsReading()) DialogueWindow::Instance()->dialogueUI->SetDialogueToEnd();
            if (DynamicComicsWindow::Instance()->IsOpen()) DynamicComicsWindow::Instance()->dynamicComicsUI->OnClickSkip();
        }
    }
    // Names the current task in the failure messages; it is empty until the first one is picked.
    string task;
    int built = 0;
};
}

TEST_F(FirstHour, EveryTaskCanBeDoneAndBringsTheNext) {
    const HeardLog log{
        "对话数据对应的场景单位不存在", "missing object", "MainCamera is null"};    // they speak without the island
    const auto left = [] {
        return TaskEventCfg::Instance()
            ->ConfigList()
            .Where([](auto& row) {
            // Early tasks have an id that starts with E, or one of four characters whose second is
            // at most 6: A612 would count, A712 wouldn't. The list shrinks as tasks are collected,
            // and the test is through when it is empty.
            const bool isEarly = row->TaskEventId[0] == 'E' || (row->TaskEventId.size() == 4 && row->TaskEventId[1] <= '6');
            return isEarly && row->TaskEventId != TaskEventId::EntertainmentBuildings &&
                   !TaskModule->HasCollectEndTaskEvent(row->TaskEventId);
        }).Select([](auto& row) { return row->TaskEventId; });
    };
    Own(BuildingObjectId::Store);
    TaskModule->Init();
    BehaviorActionModule::Instance()->StartBehaviorActions(
        GlobalSettingCfg::Instance()->GetGlobalSettingData()->StartGameBehavior);
    // The limit of 200 ends a run that makes no headway; the check after the loop then names the
    // tasks that are left.
    for (int step = 0; step < 200 && !left().IsEmpty() && !HasFailure(); ++step) {
        Settle();
        const auto running = TaskModule->GetRuningTaskEventList().Where([&](auto& id) { return left().Contains(id); });
        if (running.IsEmpty()) {    // between two levels the neighbours' wishes bring the rest
            const int level = PlayerModule->GetLevel();
            ASSERT_LT(level, 6) << "never came: " << Join(left(), " ");
            // Just the missing experience is added, so that one level is gained and the tasks of
            // each level get their turn.
            PlayerModule->AddExp(PlayerModule->GetLevelUpNeedExp() - PlayerModule->GetExp());
            ASSERT_EQ(PlayerModule->GetLevel(), level + 1);
            continue;
        }
        task = running[0];
        const auto wanted = TaskModule->GetTaskValue(task);
        const bool endsItself = TaskEventCfg::Instance()->GetData(task)->CompleteByAuto;
        // A task that completes by itself stops running, another becomes ready to be completed;
        // either ends the loop before the 150 tries are used up.
        for (int tries = 0;
            tries < 150 && TaskModule->HasRuningTaskEvent(task) && !TaskModule->IsCanCompleteTaskEvent(task) && !HasFailure();
            ++tries) {
            // Keeps room for the next harvest: products are thrown away one kind after another
            // until at most 30 are stored.
            for (auto& item : SLGModule->GetProductItems())
                if (SLGModule->GetStoreCount() > 30) ItemModule->RemoveAllItem(item->ItemId);
            DoOnce(*wanted);
        }
        // A task that ends itself has already been collected by now; the others wait for
        // CollectTaskEventReward below.
        ASSERT_EQ(TaskModule->GetTaskEventState(task), endsItself ? TaskEventState::CollectEnd : TaskEventState::Complete)
            << task;
        EXPECT_TRUE(endsItself || wanted->IsCanJump() || As<EventCompletLivabilityUP>(wanted->EventCompletionParameter))
            << task << " leads nowhere";
        // Tasks whose id starts with W may go without an icon.
        if (task[0] != 'W') EXPECT_TRUE(TaskEventCfg::Instance()->GetData(task)->GetIcon()) << task << " has no icon";
        if (!endsItself) TaskModule->CollectTaskEventReward(task);
    }
    EXPECT_EQ(Join(left(), " "), "");
    EXPECT_TRUE(ObjectStateModule->IsUnlock(UnlockId::BuildButton));
    EXPECT_TRUE(ObjectStateModule->IsUnlock(UnlockId::CleanObstacle));
}
