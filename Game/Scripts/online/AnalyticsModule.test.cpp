/*
 * Checks what a level-up sends and that no name or password gets into it, then the order and limit
 * of the remembered devices. The first test runs signed in, with a module in the slot that notes
 * each event before it is sent as usual.
 */
#include "online/AnalyticsModule.h"
#include <gtest/gtest.h>
#include "Tests/OnlineGame.h"
#include "online/AnalyticsCheckControl.h"
#include "online/AnalyticsDiskData.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "resources/Device.h"

namespace {
struct HeardAnalytics : AnalyticsModule {
    void Send(Ref<WendleGameService::TrackingPointData> data) override {
        sent.Add(data);
        // Passing it on keeps the real way to the service under test, whose answer is awaited in
        // the log below.
        AnalyticsModule::Send(data);
    }
    List<Ref<WendleGameService::TrackingPointData>> sent;
};
}    // namespace

TEST_F(Online, ALevelUpIsToldWithElevenDescriptionsAndNoName) {
    const HeardLog log;
    const auto analytics = New<HeardAnalytics>();
    ModuleControl::AnalyticsModule = Ref<::AnalyticsModule>(analytics);
    SignUp(Russet);
    SignIn(Russet);
    // The component starts to listen when it is enabled, so it must be there before the event is
    // posted.
    driver->entity->AddComponent<AnalyticsCheckControl>();
    DataFactory::Instance()->PlayerDiskData->SetPlayerName("栗子");
    SetLevel(4);
    GameStatisticsModule->AddNumber(GameStatisticsKey::Item_Get, "5001", 300);
    GameStatisticsModule->AddNumber(GameStatisticsKey::Item_Cost, "5002", 7);
    // The event is posted by hand after the figures are set, since they are read at that moment.
    // Exactly one event may have been sent.
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::LevelUp);
    ASSERT_EQ(analytics->sent.Count(), 1);
    const auto data = analytics->sent.First();
    int numbers = 0;
    for (auto& [name, info] : *data->fieldType) numbers += info->type == "number";
    // Eight figures of the level-up, all numbers, and the three texts that TriggerEvent() adds
    // make 11.
    EXPECT_EQ(data->fieldType->Count(), 11);
    EXPECT_EQ(numbers, 8);
    const auto figures = Cast<AnalyticsEventParam_LevelUp>(data->eventParams);
    EXPECT_EQ(figures->level, 4);
    EXPECT_EQ(figures->Coin_Get, 300);
    EXPECT_EQ(figures->Shell_Cost, 7);
    EXPECT_EQ(figures->playGameStartDay, 1);
    EXPECT_EQ(figures->userUID.ToText(), NetModule->SystemId());
    EXPECT_TRUE(Wait([&] { return log.Count("发送成功") == 1; }));

    AnalyticsModule->RecordDeviceLogin();
    // The log counts only from the event's own line on, so whatever signing in wrote before isn't
    // searched.
    const string stored =
        ToJson(data) + ToJson(BaseModule::AnalyticsDiskData()) + log.All().substr(log.All().find("发送埋点数据"));
    for (auto& secret : {string(Russet), string(Password), string("栗子"), Device::Name()})
        EXPECT_FALSE(Contains(stored, secret)) << secret;
}

TEST(AnalyticsDiskData, KnowsTheLastThreeDevices) {
    const auto data = New<AnalyticsDiskData>();
    // Starts from a clean record, so that the empty name can be seen to leave it so.
    data->ClearDirty();
    data->AddLoginDevice("");
    EXPECT_FALSE(data->GetDirty());
    // The fourth device pushes out A, the oldest.
    for (auto* device : {"A", "B", "C", "D"}) data->AddLoginDevice(device);
    EXPECT_EQ(Join(data->GetLastLoginDevices(), ""), "DCB");
    // The first B moves to the front, the second finds itself there already: the order stays B, D,
    // C.
    for (int i = 0; i < 2; ++i) data->AddLoginDevice("B");
    EXPECT_EQ(Join(data->GetLastLoginDevices(), ""), "BDC");
    EXPECT_TRUE(data->GetDirty());
}
