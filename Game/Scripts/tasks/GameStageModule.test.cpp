/*
 * Plays a table of two stages to its end. It checks that a stage pays only when all its targets
 * are reached, that neither gift can be taken twice, and that the event names the finished stage.
 */
#include "tasks/GameStageModule.h"
#include "config/tasks/GameStageCfg.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskModule.h"
#include <gtest/gtest.h>

TEST(GameStage, PaysEachGiftOnceAlsoTheLast) {
    using Modules = ModuleControl;
    // The gifts of 10 and 20 make up the 30 coins expected at the end.
    GameStageCfg::Instance()->LoadCSV(
        *New<CSV>("T", "GameStageID,MainName,TargetList,RewardItemList\n1,Shore,A;B,5001#10\n2,Home,C,5001#20\n"));
    FillTable<GameStageEventCfg>(
        "TaskEventId,EventCompletionType,EventCompletionParameter\nA,Order,1\nB,Harvest,-1#2#Statistics\nC,Order,1\n");
    auto& stages = Modules::GameStageModule;
    Modules::TaskModule->Init();
    List<int> completed;
    stages->TaskEvent->AddListener(GameStageEventName::CompleteGameStage, {nullptr, [&](int stage) { completed.Add(stage); }});
    const int coins = Modules::ItemModule->GetCoin();

    Modules::GameStatisticsModule->AddNumber(GameStatisticsKey::Harvest, 2);
    EXPECT_FALSE(stages->CompleteGameStage());
    // The refused attempt has refreshed the flags: the two harvests satisfy B, and A still lacks
    // its order.
    EXPECT_EQ(stages->GetGameStageTargetState(), (List<bool>{false, true}));
    Modules::TaskModule->TriggerTaskEvent(TaskEventType::Order, {});
    EXPECT_TRUE(stages->CompleteGameStage());
    EXPECT_FALSE(stages->CompleteGameStage()) << "the next one has only begun";
    EXPECT_EQ(stages->GetGameStage(), 2);
    // C wants an order of its own, as the first one came before its stage had begun.
    Modules::TaskModule->TriggerTaskEvent(TaskEventType::Order, {});
    EXPECT_TRUE(stages->CompleteGameStage());
    EXPECT_FALSE(stages->CompleteGameStage()) << "there is no other";
    EXPECT_EQ(stages->GetGameStage(), 2);
    EXPECT_TRUE(stages->IsAllComplete());
    EXPECT_EQ(Modules::ItemModule->GetCoin(), coins + 30);
    EXPECT_EQ(completed, (List<int>{1, 2}));
}
