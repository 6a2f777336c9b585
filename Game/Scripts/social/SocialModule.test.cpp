/*
 * Checks that goods given on a guild request leave the giver and reach the asker once, and only
 * after the request's row has changed. The first test follows one request from publishing through
 * giving to fetching, and breaks the answer at each stage. SettledGift lets a new tap run into
 * SettleHelp at different moments. Both need the right player signed in before each step, because
 * gifts, goods and saves go by that player.
 */
#include "social/SocialModule.h"
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "online/BaseVokLCObject.h"
#include "online/VokLCQuery.h"
#include "social/HelpItems.h"

struct Help : Online {};

TEST_F(Help, GoodsGoAndComeOnlyWithTheirRow) {
    const HeardLog log{"保存数据失败", "JSON解析失败", "there is no channel", "nobody has read the request"};
    SignUp(Slate);
    SignIn(Slate);
    const string slate = NetModule->GetUserWendleGameSystemId();
    OwnServices::Get(NetModule->CheckLogOut());
    SignUp(Russet);
    SignIn(Russet);
    const string russet = NetModule->GetUserWendleGameSystemId();
    auto guild = New<BaseVokLCObject>(LCClassName::LCGuildData);
    guild->SetString("GuildName", "Snails");
    guild->SetString("GuildPresidentID", russet);
    guild->SetJsonObject("GuildMembers", List{russet});
    ASSERT_TRUE(OwnServices::Get(guild->TrySave()));
    Store(Russet, "LCGuildData", "GuildMembers", ToJson(List{russet, slate}));

    auto wish = New<HelpItems>();
    wish->userUId = russet;
    wish->itemId = "1101";
    wish->itemCount = 2;
    // Not waited for with Get, which would throw here: without a channel the chat message fails,
    // and PublishHelpItems closes the row and throws NoAnswer. That text goes to the log, where
    // HeardLog names it.
    SocialModule->PublishHelpItems(wish);
    Play(1);
    EXPECT_TRUE(wish->helpId.starts_with(russet + "_Help_" + russet + "_Prop_1101")) << wish->helpId;
    EXPECT_TRUE(OwnServices::Get(SocialModule->GetItemData(wish->helpId))->isComplete)
        << "nobody can read it, so he will ask again";
    // Opens the row again by hand, with 0 of 2 given, so that Slate has something to answer.
    Store(Russet, "HelpItems", "IsComplete", false);
    OwnServices::Get(NetModule->CheckLogOut());

    SignIn(Slate);
    EXPECT_FALSE(OwnServices::Get(SocialModule->ClickHelp(wish->helpId, 1))) << "she has none";
    ItemModule->AddItem("1101", 5);
    const int before = ItemModule->GetItemCount("1101");
    Fault("refuse", "insert");
    EXPECT_THROW(OwnServices::Get(SocialModule->ClickHelp(wish->helpId, 1)), WendleGameService::NoAnswer);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), before);
    EXPECT_TRUE(OwnServices::Get(SocialModule->ClickHelp(wish->helpId, 1)));
    // The row stands at 1 of 2 and is still open, so it is her id among the givers that stops her.
    EXPECT_FALSE(OwnServices::Get(SocialModule->ClickHelp(wish->helpId, 1))) << "once each";
    EXPECT_EQ(ItemModule->GetItemCount("1101"), before - 1);
    OwnServices::Get(NetModule->CheckLogOut());

    SignIn(Russet);
    const int owned = ItemModule->GetItemCount("1101");
    Play(2);
    OwnServices::Get(NetModule->UploadPlayerSaveData(true));    // nothing else is on its way
    Fault("garble", "insert");                                  // it is done, and nobody hears of it
    EXPECT_THROW(OwnServices::Get(SocialModule->AddHelpItems(wish, 1)), WendleGameService::NoAnswer);
    EXPECT_EQ(ItemModule->GetItemCount("1101"), owned);
    EXPECT_TRUE(Contains(Stored(Russet, "GameSaveData", "DataFactory_GuildData"), "\"fetchedHelp\":{\"" + wish->helpId))
        << "if the game ends here, the next one goes on";
    // Both taps share one task in taking. The row already says 1 fetched, and 1 + 1 would exceed
    // the 1 given, so it stays as it is. fetchedHelp still holds the 0 from before the lost
    // answer, and BringHome adds 1 - 0 = 1.
    const auto first = SocialModule->AddHelpItems(wish, 1), second = SocialModule->AddHelpItems(wish, 1);    // two quick taps
    Wait([&] { return first.IsDone() && second.IsDone(); });
    EXPECT_EQ(ItemModule->GetItemCount("1101"), owned + 1);
    EXPECT_TRUE(IsSaved());
    EXPECT_FALSE(Contains(Stored(Russet, "GameSaveData", "DataFactory_GuildData"), "\"fetchedHelp\":{\""))
        << "or the next start would bring it once more";
    const auto row = OwnServices::Get(SocialModule->GetItemData(wish->helpId));
    EXPECT_EQ(row->receiveCount, 1);
    EXPECT_FALSE(row->isComplete || row->isReceived);
    EXPECT_EQ(OwnServices::Get(SocialModule->GetHelpUserNamess(row)).Count(), 1);
}

/// Only the answer to his gift was lost. The game settles that, and he taps again in each moment of it.
struct SettledGift : Help, testing::WithParamInterface<int> {};
// Range leaves out its end, so the tap comes 0 to 4 frames after SettleHelp has begun.
INSTANTIATE_TEST_SUITE_P(After, SettledGift, testing::Range(0, 5));    // frames
TEST_P(SettledGift, IsPaidForOnce) {
    const HeardLog log{"JSON解析失败", "保存数据失败"};
    SignUp(Russet);
    Change(Russet);
    auto plan = New<GuildItemInfo>();
    plan->guildName = "Snails";
    plan->guildLabel = "GT1";
    OwnServices::Get(GuildModule->CreateGuild(plan));
    auto wish = New<HelpItems>();
    wish->userUId = NetModule->SystemId();
    wish->itemId = "1101";
    // With 4 wanted and 1 given the request stays open, so a second gift would still fit. Only the
    // giver's id in the row and the list of running gifts can prevent it.
    wish->itemCount = 4;
    OwnServices::Get(SocialModule->PublishHelpItems(wish));
    const string guild = BaseModule::GuildData()->guildItemInfo->guildID;
    SignUp(Slate);
    Change(Slate);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    ItemModule->AddItem("1101", 5);
    ASSERT_TRUE(IsSaved());
    Fault("garble", "insert");
    EXPECT_THROW(OwnServices::Get(SocialModule->ClickHelp(wish->helpId, 1)), WendleGameService::NoAnswer);
    ASSERT_TRUE(IsSaved());
    const auto settling = SocialModule->SettleHelp();
    Play(Frame::TestStep * float(GetParam()));
    const auto again = SocialModule->ClickHelp(wish->helpId, 1);
    // Either of the two may finish the gift, so what the tap returns is not checked. What counts
    // is that 5 wheat become 4, not 5 or 3.
    ASSERT_TRUE(Wait([&] { return settling.IsDone() && again.IsDone(); }));
    ASSERT_TRUE(IsSaved());
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 4);
}
