/*
 * Tests levels, experience, owned buildings, construction and comfort on small tables instead of
 * the game's own. The fixture fills those tables and can write the player's events into one
 * string, so their order is checked along with their number. Much of the work is put off to a
 * later frame or waits in the TaskList queue, which is why many cases run frames before they look.
 * Some cases replace a module, a save record or the whole save to stand for a quit or another
 * player.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/items/ItemCfg.h"
#include "config/progress/LevelCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "items/BuffModule.h"
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/LevelUpTipsWindow.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateDiskData.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "save/DataFactory.h"
#include "tasks/TaskModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"

namespace {
// With these needs a new player reaches level 2 at 10 points in all, level 3 at 30 and level 4 at
// 60. The house may be had twice from level 1 and once more from level 3, where a copy is also
// given; the bench has no limit from level 2 on.
struct Player : testing::Test, ModuleControl {
    Player() {
        FillTable<GlobalSettingCfg>("key,value\nLevelMax,4\n");
        FillTable<LevelCfg>("Level,LevelUpExp\n1,10\n2,20\n3,30\n4,40\n");
        FillTable<BuildingObjectSceneInfoCfg>(
            "BuildingId,BuildingName,BuildingTag,LinkBuildingId\nhouse,小屋,GongNeng,\nbench,长椅,ZhuangShi,\n");
        FillTable<BuildingObject_DataCfg>("BuildingId,NeedTime,NeedItem,Livability\nhouse,600,50,\nbench,,5,7\n");
        FillTable<BuildingObject_UnlockCfg>(
            "TriggerId,UnlockBuildingId,UnlockLevel,UnlockCount,AutoAdd\nh1,house,1,2,\nh3,house,3,1,1\nb,bench,2,-1,\n");
    }
    string events;
    // Writes S for a level that is set, L for a level-up and the bare number for a gain, in the
    // order in which they are posted.
    void Hear() {
        const auto note = [this](const char* name) { return Action<>(nullptr, [this, name] { events += name; }); };
        PlayerModule->PlayerEvent->AddListener(PlayerEventName::SetLevel, note("S"));
        PlayerModule->PlayerEvent->AddListener(PlayerEventName::LevelUp, note("L"));
        PlayerModule->PlayerEvent->AddListener(
            PlayerEventName::AddExp, {nullptr, [this](AddExpData data) { events += Text(data.exp); }});
    }
};
}    // namespace

TEST_F(Player, RisesThroughLevelsAndGetsTheirPresentsOnce) {
    Hear();
    PlayerModule->AddExp(30);
    // The gain is posted before the climb begins, and within each step the level is set before the
    // level-up is told. 30 - 10 - 20 leaves nothing over at level 3.
    EXPECT_EQ(events, "30SLSL");
    EXPECT_EQ(PlayerModule->GetLevel(), 3);
    EXPECT_EQ(PlayerModule->GetExp(), 0);
    EXPECT_EQ(PlayerModule->GetBuildingObjectCount("house"), 1);
    PlayerModule->AddExp(29);
    // 29 points stay below the 30 that level 3 needs, so no step is taken and no second present
    // may come.
    EXPECT_EQ(PlayerModule->GetBuildingObjectCount("house"), 1);

    // 29 + 46 = 75 points. Level 3 takes 30, and of the 45 left 38 stay in the stock while 7 go
    // aside.
    PlayerModule->AddExp(1 + 45);    // to the top, and beyond
    EXPECT_EQ(PlayerModule->GetLevel(), 4);
    EXPECT_EQ(PlayerModule->GetExp(), 38);
    EXPECT_EQ(PlayerModule->GetAdditionalExp(), 7);
    GlobalSettingCfg::Instance()->GetGlobalSettingData()->LevelMax = 5;    // a new version of the game
    // A gain of nothing is enough to bring the 7 back: 38 + 7 = 45 covers the 40 that level 4
    // needs.
    PlayerModule->AddExp(0);
    EXPECT_EQ(PlayerModule->GetLevel(), 5);
}

/// One gain leads to the highest level and beyond it.
TEST_F(Player, TheHighestLevelIsCelebrated) {
    // After 10 + 20 + 30 points, 140 are left at level 4, more than the 40 it needs. The tips must
    // open although the stock still looks like enough for another step.
    FillTable<LevelCfg>("Level,LevelUpExp,LevelUpBehavior\n1,10,\n2,20,\n3,30,\n4,40,SetItem#Add#5001#7\n");
    PlayerModule->AddExp(200);
    EXPECT_EQ(PlayerModule->GetLevel(), 4);
    Frame::Run(0.2f);
    ASSERT_TRUE(LevelUpTipsWindow::Instance()->IsOpen());
    LevelUpTipsWindow::Instance()->Close();
    Frame::Run(0.5f);
    EXPECT_FALSE(PlayerModule->IsCelebrating());
}

TEST_F(Player, SomeFeaturesWaitForTheirBuilding) {
    // Both features open at level 2, but the second is linked to a building that the player does
    // not own yet.
    FillTable<ObjectUnlockCfg>("UnlockId,LinkBuilding,UnlockLevel\npost,,2\nbathing,house,2\n");
    PlayerModule->AddExp(10);
    EXPECT_TRUE(ObjectStateModule->IsUnlock("post"));
    EXPECT_FALSE(ObjectStateModule->IsUnlock("bathing"));
    EXPECT_EQ(ObjectUnlockCfg::Instance()->GetData("bathing")->GetMissingBuilding(), "house");
    PlayerModule->AddBuildingObjectToStorage("house");
    // The level was reached long before, so here the completed building is what must open the
    // feature.
    PlayerModule->CompleteBuilding(PlayerModule->GetBuildingObjectUIdList("house")[0]);
    EXPECT_TRUE(ObjectStateModule->IsUnlock("bathing"));
    EXPECT_EQ(ObjectUnlockCfg::Instance()->GetData("bathing")->GetMissingBuilding(), "");
}

TEST_F(Player, WhatALevelBringsSurvivesAQuit) {
    FillTable<TaskEventCfg>(
        "TaskEventId,EventCompletionType,EventCompletionParameter,StartBehavior\nnext,Order,1,SetItem#Add#5001#1\n");
    FillTable<LevelCfg>("Level,LevelUpExp,LevelUpBehavior\n1,10,\n2,20,SetItem#Add#5001#7;StartTaskEvent#next\n3,30,\n");
    const int coins = ItemModule->GetCoin();
    // Holds the end of the queued action, so the queue stands still until the test calls it.
    CheckActionEnd close;
    CheckActionList::AddAction(
        CheckActionKey::TaskList, {nullptr, [&close](CheckActionEnd end) { close = end; }});    // a window that is open
    PlayerModule->AddExp(10);
    Frame::Run(0.2f);
    close();
    Frame::Run(0.2f);    // the task has begun; the rest waits until the tips are closed, too
    EXPECT_TRUE(TaskModule->HasRuningTaskEvent("next"));
    // The goods stand first in the list of behaviours, yet they are still to come when the task
    // has already begun.
    EXPECT_EQ(ItemModule->GetCoin(), coins);
    for (int start = 0; start < 2; ++start) {    // once, however often the game starts
        // An emptied queue and a record that has been through JSON stand for a quit: what waited
        // in the queue is lost, and only saved marks can bring it back.
        CheckActionList::Clear();
        auto& record = DataFactory::Instance()->ObjectStateDiskData;
        record = FromJson<Ref<ObjectStateDiskData>>(ToJson(record));
        PlayerModule->CheckLevelUpBehaviors();
        Frame::Run(0.5f);
        EXPECT_EQ(LevelUpTipsWindow::Instance()->IsOpen(), start == 0) << "he is told until he has read it";
        if (start == 0) LevelUpTipsWindow::Instance()->Close();
        Frame::Run(0.5f);
        // The first start pays the 7 coins and sets the second mark; the next start finds that
        // mark and pays nothing more.
        EXPECT_EQ(ItemModule->GetCoin(), coins + 7) << start;
    }
}

TEST_F(Player, ShowsExperienceWhenItArrives) {
    PlayerModule->AddExp(8);
    PlayerModule->AddExp(5, false);
    EXPECT_EQ(PlayerModule->GetLevel(), 2);
    // 13 points make level 2 with 3 left. 5 are still on their way, so the bar shows 3 - 5 + 10 =
    // 8, just as before the gain.
    EXPECT_EQ(PlayerModule->GetExpUIValue(), 8);    // of the level before
    bool hasRun = false;
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [&hasRun](CheckActionEnd end) {
        hasRun = true;
        end();
    }});
    EXPECT_FALSE(hasRun);
    // The negative count reports the arrival. It must let the waiting action run within this very
    // call, as no frame passes before the check.
    PlayerModule->CheckUISubs(ItemId::Exp, -5);
    EXPECT_EQ(PlayerModule->GetExpUIValue(), 3);
    EXPECT_TRUE(hasRun);
}

TEST_F(Player, OwnsCopiesOfBuildings) {
    PlayerModule->AddBuildingObjectToStorage("house", 2);
    const auto houses = PlayerModule->GetBuildingObjectUIdList("house");
    EXPECT_EQ(PlayerModule->GetCanBuyBuildingObjectCount("house"), 0);
    EXPECT_EQ(PlayerModule->GetCanBuyBuildingObjectCount("bench"), 0);    // from level 2 on
    // The level is set without a climb, so no present is added. Two copies are owned of the 2 + 1
    // now allowed, which leaves one to buy.
    PlayerModule->SetLevel(3);
    EXPECT_EQ(PlayerModule->GetCanBuyBuildingObjectCount("house"), 1);
    EXPECT_EQ(PlayerModule->GetCanBuyBuildingObjectCount("bench"), -1);

    PlayerModule->SetIsPlaced(houses[0], true);
    EXPECT_EQ(PlayerModule->GetStorageBuildingObjects("house"), List<string>{houses[1]});
    // Only one copy is in storage, as the other is placed. The call must fail before it takes that
    // one away, or the removal of a single copy below would fail too.
    EXPECT_THROW(PlayerModule->RemoveStorageBuildingObjects("house", 2), Error);
    PlayerModule->RemoveStorageBuildingObjects("house", 1);
    EXPECT_EQ(PlayerModule->GetBuildingObjectUIdList("house"), List<string>{houses[0]});
}

TEST_F(Player, BuildsAsLongAsItTakes) {
    PlayerModule->AddBuildingObjectToStorage("house");
    const string uid = PlayerModule->GetBuildingObjectUIdList("house")[0];
    EXPECT_TRUE(PlayerModule->IsNeedTime(uid));
    // Half of the 600 seconds have passed. At double speed those 300 seconds are enough.
    PlayerModule->SetStartBuildingTime(uid, TimeModule->GetOrderTime() - 300);
    EXPECT_NEAR(PlayerModule->GetBuildingTimeRemain(uid), 300, 0.01);
    TimeModule->SetOrderSpeed(2);
    EXPECT_TRUE(PlayerModule->IsBuildingTimeEnd(uid));
    TimeModule->SetOrderSpeed(1);
    PlayerModule->JumpBuildRemainTime(uid);
    // The jump takes off the full 600 seconds and not just the 300 that were left: 300 - 600 =
    // -300.
    EXPECT_NEAR(PlayerModule->GetBuildingTimeRemain(uid), -300, 0.01);
}

/// A charm has made it ready, or a sandglass has. The charm ends during a visit, before the ribbon is cut.
TEST_F(Player, WhatIsReadyStaysReady) {
    const HeardLog log{"TopMiddleMessage == null"};
    PlayerModule->AddBuildingObjectToStorage("house", 3);
    const auto houses = PlayerModule->GetBuildingObjectUIdList("house");
    ObjectStateModule->SetUnlock("Lab_Build", true);
    const double now = TimeModule->GetOrderTime();
    // The first house is ready only thanks to the charm: 500 seconds cover 480, but not 600. The
    // third has just begun.
    for (int i = 0; i < 3; ++i)
        PlayerModule->SetStartBuildingTime(houses[i], now - (i == 0 ? 500 : 0));    // 480 seconds instead of 600
    PlayerModule->JumpBuildRemainTime(houses[1]);
    // The countdown is checked once during the visit and once at home, with the charm gone at the
    // end.
    for (const bool isVisiting : {true, false}) {
        SceneBuildModule->isFriendMode = isVisiting;
        BuffModule->CheckTempBuffTimeCountdown();
    }
    EXPECT_FALSE(BuffModule->GetBuffIsUnlock("Lab_Build"));
    EXPECT_TRUE(PlayerModule->IsBuildingTimeEnd(houses[0]));
    EXPECT_TRUE(PlayerModule->IsBuildingTimeEnd(houses[1]));
    // A house that was not ready falls back to its full time.
    EXPECT_NEAR(PlayerModule->GetBuildingTimeRemain(houses[2]), 600, 0.01);
}

TEST_F(Player, OpensABuildingWithAFeast) {
    PlayerModule->AddBuildingObjectToStorage("house");
    const string uid = PlayerModule->GetBuildingObjectUIdList("house")[0];
    string completed;
    PlayerModule->PlayerEvent->AddListener(
        PlayerEventName::CompleteBuilding, {nullptr, [&completed](string one) { completed += one; }});
    // The second call for the same copy and the call for one that nobody owns must both pass
    // without an event.
    for (auto& one : {uid, uid, string("sold")}) PlayerModule->ClipBuilding(one);
    EXPECT_EQ(completed, uid);
    EXPECT_TRUE(PlayerModule->IsBuildingComplete(uid));
    // Completion counts at once; only the performance takes time, and it holds the controls until
    // it is over.
    EXPECT_TRUE(PlayModule->NotCanControl());
    Frame::Run(1.2f);
    EXPECT_FALSE(PlayModule->NotCanControl());
}

TEST_F(Player, TellsOthersOfItsComfortOnce) {
    // Stands in for the online module: it counts the requests and notes the comfort at that
    // moment, and its null answer means that no row was found. The leading colons reach the type,
    // as the plain name means the module here.
    struct Counting : ::NetModule {
        Task<Ref<LCUserData>> GetPlayerLC() override {
            heard = ModuleControl::PlayerModule->GetLivability();
            ++asked;
            co_return nullptr;
        }
        int asked = 0, heard = 0;
    };
    auto net = New<Counting>();
    NetModule = net;
    PlayerModule->AddBuildingObjectToStorage("bench", 5);
    Frame::Run(1.2f);    // that is counted for others, too
    // Counting starts afresh once the upload caused by the new benches is through.
    net->asked = 0;
    for (auto& bench : PlayerModule->GetBuildingObjectUIdList("bench")) PlayerModule->CheckLivability(bench);
    Frame::Run(1.2f);
    // Five changes within a short time go out as one request, which already sees the full sum of 5
    // * 7 = 35.
    EXPECT_EQ(net->asked, 1);
    EXPECT_EQ(net->heard, 35);
}

TEST_F(Player, CountsTheComfortOfWhoeverPlays) {
    PlayerModule->AddBuildingObjectToStorage("bench");
    const string bench = PlayerModule->GetBuildingObjectUIdList("bench")[0];
    // Completing the same bench twice must not count its comfort twice.
    for (int i = 0; i < 2; ++i) PlayerModule->CompleteBuilding(bench);
    EXPECT_EQ(PlayerModule->GetLivability(), 7);
    const Dictionary<string, string> another;
    // Loads an empty save in place of the present one. Comfort and tag counts remembered for the
    // old record must not outlive it.
    DataFactory::LoadData(&another, false);
    EXPECT_EQ(PlayerModule->GetLivability(), 0);
    EXPECT_EQ(PlayerModule->GetBuildingObjectCountByBuildingTag("ZhuangShi"), 0);
}
