/*
 * Checks the evening against the running modules: the queue of shows, the gifts, the ways to
 * morning, the bed of a guest, a party that fails and the release of a window. The fixture starts
 * each test at 20:00, since resting and holding a party are refused by day. Stories enter through
 * the same text records that start a behaviour, and expected errors are announced with HeardLog.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/ConfigUtil.h"
#include "config/story/BehaviorContentData.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "scene/DayNightModule.h"
#include "scene/EveningPartyDiskData.h"
#include "scene/EveningPartyModule.h"
#include "scene/EveningWindows.h"
#include "town/map/SceneBuildModule.h"

namespace {
struct Evening : testing::Test, ModuleControl {
    Evening() { DayNightModule->SetDayTimeM(20 * 60); }
    static void Queue(const string& record) { ConfigUtil::ParserToKeyData<BehaviorContentData>(record)->StartAct(); }
    // The leading colons reach the types, because the inherited members of the same names hide
    // them here.
    Ref<::EveningPartyModule> evening = EveningPartyModule.Get();
    Ref<::EveningPartyDiskData> record = BaseModule::EveningPartyDiskData();
};
}    // namespace

TEST_F(Evening, StoriesWaitForTheFire) {
    EXPECT_FALSE(evening->HasWaitingPerformance());
    Queue("EveningPartyPerformance#EveningParty_One#5001#300#5301");
    // The id is known already, so this record with a count of 1 is dropped and the 300 of the
    // first one stays.
    Queue("EveningPartyPerformance#EveningParty_One#5001#1");
    Queue("EveningPartyPerformance#EveningParty_MuXu");
    EXPECT_TRUE(evening->HasWaitingPerformance());
    ASSERT_EQ(record->performanceList.Count(), 2);
    // The last item of the first record, 5301, came without a count and is kept with 0.
    EXPECT_EQ(
        Join(record->performanceList[0]->rewards.Select([](auto& item) { return item->ItemId + "x" + Text(item->Count); }), " "),
        "5001x300 5301x0");
    {
        HeardLog log{"ScenePerformance表中未找到id为Nothing的数据"};
        Queue("EveningPartyPerformance#Nothing#5001#1");
    }
    // Leaving a party removes the show at the front, so the second one moves up.
    evening->ExitEveningParty();
    EXPECT_EQ(evening->GetCurrentPerformanceId(), "EveningParty_MuXu");
    auto saved = FromJson<Ref<::EveningPartyDiskData>>(ToJson(record));
    EXPECT_EQ(saved->GetCurrentPerformanceId(), "EveningParty_MuXu");
    evening->ResetPerformance();
    EXPECT_EQ(evening->GetCurrentPerformanceId(), "EveningParty_Default");

    // A save with only the old list: the update must move both shows over and keep their order.
    auto old = FromJson<Ref<::EveningPartyDiskData>>(R"({"partyPerformanceList":[{"performanceId":"A"},{"performanceId":"B"}]})");
    old->CheckUpdateDataVer();
    EXPECT_EQ(old->performanceList.Count(), 2);
    EXPECT_EQ(old->GetCurrentPerformanceId(), "A");
}

TEST_F(Evening, FriendsBringWhatTheyHave) {
    // With nobody at the fire there is nothing to bring, and the list is empty rather than filled
    // with a base reward.
    EXPECT_EQ(evening->GetRewardsByDefault().Count(), 0);
    evening->EveningPartyAnimals = {"XiaoHu", "MuXu", "Tumbro", "MaiTun"};
    const auto gifts = evening->GetRewardsByDefault();
    ASSERT_EQ(gifts.Count(), 4);
    // The first two have a fixed gift. The gifts of the others are drawn at random, so the third
    // is only counted and the fourth checked by the beginning of its id.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(gifts[i]->GetTableStringData(), "5001#50");
    EXPECT_TRUE(gifts[3]->ItemId.starts_with("13"));    // the baker something that he has baked
}

/// Every way into the night leads out of it again.
TEST_F(Evening, MorningCanAlwaysBeHad) {
    for (bool isOffWork : {false, true})
        for (bool hadParty : {false, true}) {
            DayNightModule->SetDayTimeM(20 * 60);
            // This sets the rest mark too, so with a party behind them they rest even when
            // isOffWork is false.
            if (hadParty) evening->ExitEveningParty();
            if (isOffWork) evening->SetToRestState();
            int slept = 0;
            // The second tap comes while the first is still falling asleep and must be swallowed,
            // which is why slept ends at 1 and not 2.
            for (int tap = 0; tap < 2; ++tap) evening->CheckRestToMorning({nullptr, [&] { ++slept; }});
            // The morning comes through a callback some frames later, so the expectations have to
            // wait for it.
            Frame::Run(12);
            EXPECT_EQ(slept, 1);
            EXPECT_EQ(DayNightModule->GetDayNightTimeH(), 10);
            EXPECT_FALSE(evening->GetIsInRestState() || evening->GetIsInEveningPartyState());
        }
    // Makes sure that the module listens for dawn; calling it again does not add a second
    // listener.
    evening->Init();
    evening->SetToRestState();
    // Five o'clock is still night and the rest goes on; the step to six is the change that
    // OnDayToNight answers.
    DayNightModule->SetDayTimeM(5 * 60);
    EXPECT_TRUE(evening->GetIsInRestState());
    DayNightModule->SetDayTimeM(6 * 60);    // the sun wakes them, too
    EXPECT_FALSE(evening->GetIsInRestState());
}

/// What stands on another's island is neither his bed nor his finished house.
TEST_F(Evening, AGuestHasTheBedThatHeHasAtHome) {
    // CanRest also asks for an unlock. The experience comes first so that the refusals below are
    // due to the missing tent.
    PlayerModule->AddExp(100000);
    SceneBuildModule->isFriendMode = true;
    EXPECT_FALSE(evening->CanRest());
    PlayerModule->AddBuildingObjectToStorage(BuildingObjectId::Tent);
    EXPECT_FALSE(evening->CanRest());    // he still builds it
    PlayerModule->CompleteBuilding(PlayerModule->GetBuildingObjectUIdList(BuildingObjectId::Tent)[0]);
    EXPECT_TRUE(evening->CanRest());
}

TEST_F(Evening, APartyThatCannotBeTakesNothing) {
    HeardLog log{"scenePerformanceVo not find"};
    auto lost = New<EveningPartyValue>();
    lost->performanceId = "Lost";
    record->AddPerformance(lost);
    evening->SetToRestState();    // off work already: they get up for it
    EXPECT_FALSE(evening->HoldEveningParty());
    // The party is called off, yet the rest ended for it does not come back.
    EXPECT_FALSE(evening->GetIsInRestState());
    // The vitality taken at the start has been returned, and the show below still waits in the
    // queue.
    EXPECT_TRUE(evening->CheckIsVITEnough());
    EXPECT_FALSE(evening->GetIsInEveningPartyState());
    EXPECT_EQ(evening->GetCurrentPerformanceId(), "Lost");
}

TEST_F(Evening, TheWindowOfTheGreatFireIsLetGo) {
    // The reference is weak so that the test itself does not keep the window alive; after a fresh
    // game nobody else may hold it either.
    const Weak<RestAndPartyWindow> window = RestAndPartyWindow::Instance();
    window->Show();
    ASSERT_TRUE(window->Control());
    Core::BeginFreshGame();
    EXPECT_EQ(window.Lock().Get(), nullptr);
}
