#include "social/FriendModule.h"
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "online/LCUserData.h"
#include "online/VokLCQuery.h"
#include "progress/GameStatisticsModule.h"
#include "settings/GameSettingControl.h"
#include "settings/GameSettingWindow.h"
#include "settings/SettingItemUI_Select.h"
#include "settings/SettingsModule.h"
#include "social/LCFriendData.h"

namespace {
struct Friendship : Online {
    void Meet() {
        SignUp(Russet);
        SignUp(Slate);
        Change(Slate);
        slate = NetModule->GetUserWendleGameSystemId();
        Change(Russet);
        russet = NetModule->GetUserWendleGameSystemId();
    }
    void Befriend() {
        Meet();
        EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
        Change(Slate);
        OwnServices::Get(FriendModule->AcceptFriendRequest(russet));
        Change(Russet);
        EXPECT_EQ(Count(), 1);
    }
    static int Count() { return OwnServices::Get(FriendModule->GetFriendDataList()).Count(); }
    string russet, slate;
};
}    // namespace

TEST_F(Friendship, WhoPartsAndMeetsAgainIsFriendsOnBothSides) {
    Meet();
    EXPECT_FALSE(OwnServices::Get(FriendModule->RequestAddFriend(russet))) << "himself";
    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
    EXPECT_FALSE(OwnServices::Get(FriendModule->RequestAddFriend(slate))) << "asked already";
    Change(Slate);
    EXPECT_FALSE(OwnServices::Get(FriendModule->RequestAddFriend(russet))) << "he has asked her";
    OwnServices::Get(FriendModule->AcceptFriendRequest(russet));
    EXPECT_EQ(Count(), 1);
    OwnServices::Get(FriendModule->DeleteFriend(russet));
    EXPECT_EQ(Count(), 0);
    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(russet)));

    Change(Russet);    // he has not heard yet that she was his friend, nor that she no longer is
    OwnServices::Get(FriendModule->AcceptFriendRequest(slate));
    EXPECT_EQ(Count(), 1);
    Change(Slate);
    EXPECT_EQ(Count(), 1);
    OwnServices::Get(FriendModule->DeleteFriend(russet));
    const auto rows =
        OwnServices::Get(New<VokLCQuery<LCFriendData>>(LCClassName::FriendData)->WhereEqualTo("UserName", russet)->Find());
    EXPECT_EQ(rows.Count(), 1) << "a second goodbye is written over the first";
    Change(Russet);
    EXPECT_EQ(Count(), 0);
}

TEST_F(Friendship, WhoWantsNoRequestsGetsNone) {
    const HeardLog log{"保存数据失败"};
    Meet();
    Change(Slate);
    GameSettingWindow::Instance()->Show();
    const auto window = GameSettingWindow::Instance()->Asset();
    window->FindComponent<GameSettingControl>(true)->tagSelect->LoopIndex(3);
    Play(0.5f);
    const auto choice = window->FindComponent<SettingItemUI_FriendApplication>(true)->selectUI;
    Fault("refuse", "insert");
    choice->LoopIndex(1);
    Play(1);
    EXPECT_EQ(choice->SelectIndex(), 0) << "nobody has heard of it";
    choice->LoopIndex(1);
    Play(1);
    Change(Russet);
    EXPECT_FALSE(SettingsModule->GetBlockSocialRequests()) << "it is hers, not this device's";
    EXPECT_FALSE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
    auto forged = New<LCFriendData>();
    forged->WendleGameSystemUserId_Friend(slate);
    forged->FriendState(FriendState::Pending);
    EXPECT_FALSE(OwnServices::Get(forged->TrySave()));
    Change(Slate);
    EXPECT_TRUE(SettingsModule->GetBlockSocialRequests());
}

TEST_F(Friendship, WhoAskEachOtherInTheSameMomentNeedOneAnswer) {
    Meet();
    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
    Change(Slate);
    auto crossing = New<LCFriendData>();    // sent before his had arrived
    crossing->WendleGameSystemUserId(slate);
    crossing->WendleGameSystemUserId_Friend(russet);
    crossing->FriendState(FriendState::Pending);
    EXPECT_TRUE(OwnServices::Get(crossing->TrySave()));
    OwnServices::Get(FriendModule->AcceptFriendRequest(russet));
    Change(Russet);
    EXPECT_EQ(Count(), 1);
    EXPECT_EQ(OwnServices::Get(FriendModule->GetFriendRequestDataList()).Count(), 0) << "she is his friend already";
    Change(Slate);
    EXPECT_EQ(Count(), 1);
    EXPECT_EQ(OwnServices::Get(FriendModule->GetUserRequestDataList()).Count(), 0);
}

TEST_F(Friendship, AnAnswerThatDoesNotArriveCanBeGivenAgain) {
    const HeardLog log{"保存数据失败"};
    Meet();
    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
    Change(Slate);
    Fault("refuse", "insert");
    EXPECT_THROW(OwnServices::Get(FriendModule->AcceptFriendRequest(russet)), WendleGameService::NoAnswer);
    EXPECT_TRUE(OwnServices::Get(FriendModule->IsInRequestList(russet)));
    OwnServices::Get(FriendModule->AcceptFriendRequest(russet));
    EXPECT_EQ(Count(), 1);
    Change(Russet);
    EXPECT_EQ(Count(), 1);
}

TEST_F(Friendship, WhoIsRefusedAfterHalfAnAnswerIsNoFriend) {
    Meet();
    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
    Change(Slate);
    OwnServices::Get(OwnServices::Get(NetModule->GetPlayerLC())->Follow(russet));    // and then the power failed
    Change(Slate);
    OwnServices::Get(FriendModule->RefuseFriendRequest(russet));
    EXPECT_EQ(Count(), 0);
}

TEST_F(Friendship, AFarewellThatIsCutShortHoldsForBoth) {
    const HeardLog log{"保存数据失败"};
    Befriend();
    const string friends = Stored(Russet, "UserData", "Friends");
    const auto farewell = FriendModule->DeleteFriend(slate);
    Wait([&] {
        return Stored(Russet, "UserData", "Friends") != friends || Stored(Russet, "FriendData", "FriendState") == "Delete";
    });
    Fault("refuse", "insert");    // the first half has arrived
    EXPECT_THROW(OwnServices::Get(farewell), WendleGameService::NoAnswer);
    for (auto* name : {Slate, Russet}) {
        Change(name);
        EXPECT_EQ(Count(), 0) << name;
    }
}

TEST_F(Friendship, WhoHearsNothingAfterHisFarewellHasPartedAllTheSame) {
    const HeardLog log{"JSON解析失败", "保存数据失败"};
    Befriend();
    ASSERT_TRUE(IsSaved());
    Fault("garble", "insert");
    EXPECT_THROW(OwnServices::Get(FriendModule->DeleteFriend(slate)), WendleGameService::NoAnswer);
    for (auto* name : {Slate, Russet}) {    // she hears of it first
        Change(name);
        EXPECT_EQ(Count(), 0) << name;
    }

    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));    // and they meet again
    Change(Slate);
    OwnServices::Get(FriendModule->AcceptFriendRequest(russet));
    Change(Russet);
    for (int looks = 0; looks < 2; ++looks) EXPECT_EQ(Count(), 1);
}

TEST_F(Friendship, RippleCanBeAFriendAgain) {
    constexpr const char* Ripple = "GM001";
    SignUp(Russet);
    Change(Russet);
    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(Ripple)));
    OwnServices::Get(FriendModule->DeleteFriend(Ripple));
    EXPECT_EQ(Count(), 0);
    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(Ripple)));
    EXPECT_EQ(Count(), 1);
}

/// Stamps ask for friends, whoever has asked whom.
TEST_F(Friendship, CountsForBoth) {
    Meet();
    OwnServices::Get(FriendModule->RequestAddFriend(slate));
    Change(Slate);
    OwnServices::Get(FriendModule->AcceptFriendRequest(russet));
    for (auto* name : {Slate, Russet}) {
        Change(name);
        for (int looks = 0; looks < 2; ++looks) EXPECT_EQ(Count(), 1);
        EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::Friends), 1) << name;
    }
}

TEST_F(Friendship, TwoAnswersInTheSameMomentBothCount) {
    constexpr const char* Amber = "amber03";
    Meet();
    SignUp(Amber);
    for (auto* name : {Russet, Amber}) {
        Change(name);
        EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
    }
    const string amber = NetModule->SystemId();
    Change(Slate);
    const auto first = FriendModule->AcceptFriendRequest(russet), second = FriendModule->AcceptFriendRequest(amber);
    for (auto& answer : {first, second}) OwnServices::Get(answer);
    EXPECT_EQ(Count(), 2);
    EXPECT_EQ(OwnServices::Get(FriendModule->GetFriendRequestDataList()).Count(), 0);
}

TEST_F(Friendship, TheLastPlaceIsTakenOnce) {
    constexpr const char* Amber = "amber03";
    Meet();
    SignUp(Amber);
    for (auto* name : {Russet, Amber}) {
        Change(name);
        EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(slate)));
    }
    const string amber = NetModule->SystemId();
    const int most = GlobalSettingCfg::Instance()->GetGlobalSettingData()->FriendMaxCount;
    List<string> others;
    for (int i = 1; i < most; ++i) others.Add(Text(i));
    Store(Slate, "UserData", "Friends", ToJson(others));
    Change(Slate);
    const auto first = FriendModule->AcceptFriendRequest(russet), second = FriendModule->AcceptFriendRequest(amber);
    OwnServices::Get(first);
    OwnServices::Get(second);
    EXPECT_EQ(OwnServices::Get(NetModule->GetReCachePlayerLC())->Friends().Count(), most);
    EXPECT_EQ(OwnServices::Get(FriendModule->GetFriendRequestDataList()).Count(), 1) << "the other one still waits";
}

TEST(Recommendations, ShowEverybodyBeforeAnybodyTwice) {
    const DateTime now(2026, 5, 1, 10, 0, 0, TimeZone::Utc);
    const auto strangers = [&](int count, double days) {
        List<Ref<LCUserData>> users;
        for (int i = 0; i < count; ++i)
            users.Add(New<LCUserData>())
                ->Load({{"WendleGameSystemUserId", Format("{0}_{1}", days, i)}, {"updatedAt", now.AddDays(-days)}});
        return users;
    };
    auto module = New<FriendModule>();
    const auto all = strangers(25, 0.5);
    std::set<string> seen;
    for (int i = 0; i < 2; ++i)
        for (auto& user : module->PickNew(all, 10, now)) seen.insert(user->WendleGameSystemId());
    EXPECT_EQ(seen.size(), 20u);
    EXPECT_EQ(module->PickNew(all, 10, now).Count(), 10) << "from the beginning again";

    module = New<FriendModule>();
    auto few = strangers(3, 40);    // too long ago
    few.AddRange(strangers(2, 20));
    few.AddRange(strangers(4, 3));
    few.AddRange(strangers(1, 0.1));
    const auto picked = module->PickNew(few, 10, now);
    EXPECT_EQ(picked.Count(), 7);
    EXPECT_EQ(picked.First()->WendleGameSystemId(), "0.1_0") << "who was here today comes first";
    EXPECT_EQ(module->PickNew(few, 10, now).Count(), 7);
}
