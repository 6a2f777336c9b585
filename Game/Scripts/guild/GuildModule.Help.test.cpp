/*
 * Plays requests for help between two players of one guild: asking, giving, fetching, leaving, and
 * the closing of old requests by letter. Begin sets up the state for all tests but the one on
 * counting and leaves Russet as the current player; Change switches to the other. NextDay does not
 * wait but moves the start of the period, so that requests just made count as old. Goods are added
 * up over bag and letters where they may come either way, so that both loss and doubling show.
 */
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "guild/help/ChatItemHelpUI.h"
#include "items/ItemModule.h"
#include "online/LCUserData.h"
#include "online/VokLCIMMessage.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "social/HelpItems.h"
#include "social/SocialModule.h"
#include "social/mail/EmailModule.h"
#include "social/mail/LCEmailData.h"

namespace {
constexpr const char *Wheat = "1101", *Bread = "1102";

/// Russet and Slate are in one guild. Both have asked for wheat, and both have got one.
struct Requests : Online {
    string Meet(const string& name) {
        SignUp(name);
        Change(name);
        ItemModule->AddItem(Wheat, 5);
        return NetModule->SystemId();
    }
    string Ask(const string& item = Wheat, int count = 3) {
        auto request = New<HelpItems>();
        request->userUId = NetModule->SystemId();
        request->itemId = item;
        request->itemCount = count;
        OwnServices::Get(SocialModule->PublishHelpItems(request));
        return request->helpId;
    }
    // Each player gets 5 wheat and gives 1 away, and each has 1 of the 3 asked for waiting to be
    // fetched.
    void Begin() {
        Meet(Russet);
        auto plan = New<GuildItemInfo>();
        plan->guildName = "Snails";
        plan->guildLabel = "GT1";
        OwnServices::Get(GuildModule->CreateGuild(plan));
        russets = Ask();
        // Read while Russet is still the current player; after Meet(Slate) the record is hers, and
        // she is in no guild yet.
        const string guild = BaseModule::GuildData()->guildItemInfo->guildID;
        Meet(Slate);
        OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
        slates = Ask();
        EXPECT_TRUE(OwnServices::Get(SocialModule->ClickHelp(russets, 1)));
        Change(Russet);
        EXPECT_TRUE(OwnServices::Get(SocialModule->ClickHelp(slates, 1)));
    }
    static void LetPass() {
        OwnServices::Get(TimeModule->UpdateOATime());
        PeriodicRefreshModule->Init();
        // Set to a day after the start of the login period, not added to the old value, so calling
        // this twice does not go two days on. What was asked until now lies before that start.
        BaseModule::PeriodicRefreshDiskData()->refreshTime[PeriodicID::RefreshDailyGuildItemHelp]->startTime =
            PeriodicRefreshModule->GetStartTime(PeriodicID::RefreshDailyLogin).AddDays(1);
    }
    static void NextDay() {
        LetPass();
        // Without this, the "Closed" mark of an earlier run would keep CloseOldRequests from going
        // through again.
        BaseModule::PeriodicRefreshDiskData()->ResetRefreshID(PeriodicID::RefreshDailyGuildItemHelp);
        OwnServices::Get(GuildModule->CheckGuildItemHelp());
        EXPECT_TRUE(IsSaved());
    }
    /// How much lies in the player's letters.
    static int Mailed() {
        int count = 0;
        for (auto& letter : OwnServices::Get(EmailModule->CheckEmailReceived(true)))
            for (auto& item : letter->items->itemList) count += item->Count;
        return count;
    }
    static Ref<HelpItems> Stored(const string& id) { return OwnServices::Get(SocialModule->GetItemData(id)); }
    string russets, slates;
};
}    // namespace

TEST_F(Requests, OfYesterdayGoAndEachGetsWhatWasGivenForHim) {
    Begin();
    EXPECT_EQ(OwnServices::Get(GuildModule->GetHelpMessages()).Count(), 2);
    const int before = Mailed();
    NextDay();
    // Slate gave 1 wheat and Russet has fetched none, so 1 comes by letter.
    EXPECT_EQ(Mailed(), before + 1);
    EXPECT_TRUE(Stored(russets)->isReceived && Stored(russets)->isComplete);
    EXPECT_FALSE(Stored(slates)->isReceived) << "her game will see to that";
    const auto left = OwnServices::Get(GuildModule->GetHelpMessages());
    ASSERT_EQ(left.Count(), 1);
    EXPECT_EQ(left[0]->Value(), slates);
    NextDay();
    EXPECT_EQ(Mailed(), before + 1) << "once";
    Change(Slate);
    NextDay();
    // The number was taken from Russet's letters but has to fit Slate as well: she was given 1
    // too, and both began with the same.
    EXPECT_EQ(Mailed(), before + 1);
}

TEST_F(Requests, WhatWasGivenForThemComesOnceWhateverFails) {
    const HeardLog log{"保存数据失败", "JSON解析失败"};
    // A refused insert never arrives; a garbled one arrives and only its answer is lost. In each
    // round the first fault strikes before there is a letter, the second strikes the letter
    // itself.
    for (auto* fault : {"refuse", "garble"}) {
        SCOPED_TRACE(fault);
        if (russets.empty()) Begin();
        else {
            russets = Ask(Bread);
            Play(1);
            Change(Slate);
            ItemModule->AddItem(Bread, 1);
            EXPECT_TRUE(OwnServices::Get(SocialModule->ClickHelp(russets, 1)));
            Change(Russet);
        }
        const int before = Mailed();
        Fault(fault, "insert");
        NextDay();
        EXPECT_EQ(Mailed(), before);
        Fault(fault, "insert");    // now it is the letter
        NextDay();
        // The comparison adds 0 or 1. Refused, the letter is still missing; garbled, it is already
        // there, and the next try must not bring a second.
        EXPECT_EQ(Mailed(), before + (fault == string("garble")));
        NextDay();
        EXPECT_EQ(Mailed(), before + 1);
        NextDay();
        EXPECT_EQ(Mailed(), before + 1);
    }
}

TEST_F(Requests, WhatHeFetchesHimselfNeedsNoLetter) {
    const HeardLog log{"保存数据失败"};
    Begin();
    const string id = Ask(Bread);
    Play(1);
    Change(Slate);
    ItemModule->AddItem(Bread, 1);
    EXPECT_TRUE(OwnServices::Get(SocialModule->ClickHelp(id, 1)));
    Change(Russet);
    OwnServices::Get(SocialModule->AddHelpItems(Stored(russets), 1));    // only the bread is left
    const int before = Mailed(), bread = ItemModule->GetItemCount(Bread);
    // Adds the bread in the bag to all that came by letter. One was given, so 1 is right whichever
    // way it comes, and 2 would mean that it came both ways.
    const auto brought = [&] { return ItemModule->GetItemCount(Bread) - bread + Mailed() - before; };
    Fault("refuse", "insert");
    NextDay();    // breaks off
    EXPECT_EQ(brought(), 0);
    // The run that broke off may have noted this bread for a letter. Fetching it now must keep
    // that note from bringing it again.
    OwnServices::Get(SocialModule->AddHelpItems(Stored(id), 1));
    EXPECT_EQ(ItemModule->GetItemCount(Bread), bread + 1);
    OwnServices::Get(GuildModule->CheckGuildItemHelp());
    EXPECT_TRUE(Stored(russets)->isComplete) << "the same day goes on with it";
    NextDay();
    EXPECT_EQ(brought(), 1) << "one was given";
}

TEST_F(Requests, WhatHeFetchesWhileTheyAreClosedComesOnce) {
    Begin();
    const List<string> goods{"1102", "1103", "1104", "1105"};
    const auto ids = goods.Select([&](auto& item) { return Ask(item, 1); });
    Change(Slate);
    for (int i = 0; i < goods.Count(); ++i) {
        ItemModule->AddItem(goods[i], 1);
        EXPECT_TRUE(OwnServices::Get(SocialModule->ClickHelp(ids[i], 1)));
    }
    Change(Russet);
    OwnServices::Get(SocialModule->AddHelpItems(Stored(russets), 1));
    // Read before the closing begins, so the fetches below start from rows that show nothing of
    // it.
    const auto requests = ids.Select([](auto& id) { return Stored(id); });
    const int mailed = Mailed();
    LetPass();
    BaseModule::PeriodicRefreshDiskData()->ResetRefreshID(PeriodicID::RefreshDailyGuildItemHelp);
    // This fetch starts ahead of the closing, and the loop below then asks for the same request a
    // second time.
    List<Task<>> work{SocialModule->AddHelpItems(requests[0], 1), GuildModule->CheckGuildItemHelp()};
    for (auto& request : requests) {
        work.Add(SocialModule->AddHelpItems(request, 1));
        // The short steps spread the fetches over different stages of the closing.
        Play(0.04f);
    }
    for (auto& task : work) OwnServices::Get(task);
    int brought = Mailed() - mailed;
    // Four goods were given, one of each, so the sum has to be 4 however it is split. Russet must
    // have had none of them before.
    for (auto& item : goods) brought += ItemModule->GetItemCount(item);
    EXPECT_EQ(brought, goods.Count());
}

TEST_F(Requests, EndWhenHeLeavesTheGuild) {
    Begin();
    Change(Slate);
    const string later = Ask(Bread);
    Change(Russet);
    ItemModule->AddItem(Bread, 1);
    EXPECT_EQ(OwnServices::Get(GuildModule->GetHelpMessages()).Count(), 3);
    Change(Slate);
    OwnServices::Get(GuildModule->ExitGuild());
    EXPECT_TRUE(Stored(later)->isComplete);
    Change(Russet);
    const auto left = OwnServices::Get(GuildModule->GetHelpMessages());
    ASSERT_EQ(left.Count(), 1);
    EXPECT_EQ(left[0]->Value(), russets);
    EXPECT_FALSE(Stored(later)) << "a card that is still open closes";
    EXPECT_FALSE(OwnServices::Get(SocialModule->ClickHelp(later, 1)));
    EXPECT_EQ(ItemModule->GetItemCount(Bread), 1);
    Change(Slate);
    const int mailed = Mailed();
    // Slate is in no guild now. The letter still comes because FilterHelpMessages mails before it
    // checks for one.
    NextDay();
    EXPECT_EQ(Mailed(), mailed + 1) << "what he had been given stays his";
}

TEST_F(Requests, TwoFetchedInTheSameMomentBothCome) {
    Begin();
    const string id = Ask(Bread);
    Change(Slate);
    ItemModule->AddItem(Bread, 1);
    EXPECT_TRUE(OwnServices::Get(SocialModule->ClickHelp(id, 1)));
    Change(Russet);
    const int goods = ItemModule->GetItemCount(Wheat) + ItemModule->GetItemCount(Bread);
    const auto wheat = Stored(russets), bread = Stored(id);
    // All three start before any is awaited. The bread is fetched twice but only one was given, so
    // wheat and bread together grow by 2, not 3.
    const auto one = SocialModule->AddHelpItems(wheat, 1), other = SocialModule->AddHelpItems(bread, 1),
               again = SocialModule->AddHelpItems(bread, 1);
    for (auto& task : {one, other, again}) OwnServices::Get(task);
    EXPECT_EQ(ItemModule->GetItemCount(Wheat) + ItemModule->GetItemCount(Bread), goods + 2);
    EXPECT_TRUE(IsSaved());
}

TEST_F(Requests, AGiftAndItsThanksAreSavedTogether) {
    Begin();
    const auto request = Stored(Ask(Bread));
    Play(1);
    Change(Slate);
    ItemModule->AddItem(Bread, 1);
    ASSERT_TRUE(IsSaved());
    const int gifts = BaseModule::GuildData()->GetDonateItemTimes();
    EXPECT_TRUE(OwnServices::Get(HelpDeeds::GiveOne(request)));
    Play(1);    // the game ends before it saves by itself
    // Looks into the stored save instead of the running game: if the gift had been saved without
    // its count, the old number would still stand there.
    EXPECT_TRUE(
        Contains(Online::Stored(Slate, "GameSaveData", "DataFactory_GuildData"), Format("\"DonateItemTimes\":{0}", gifts + 1)));
    EXPECT_TRUE(IsSaved());
}

TEST_F(Requests, TwoGiftsInTheSameMomentAreTwo) {
    Begin();
    const string one = Ask(), other = Ask(Bread);
    Change(Slate);
    ItemModule->AddItem(Bread, 1);
    while (GuildModule->GetDonateItemTimes() > 1) BaseModule::GuildData()->AddDonateItemTimes();
    const int wheat = ItemModule->GetItemCount(Wheat);
    // Both start with one gift left for today. Slate holds 4 wheat and 1 bread, so a single gift
    // leaves 4 goods, as many as the wheat counted above; two would leave 3.
    const auto first = SocialModule->ClickHelp(one, 1), second = SocialModule->ClickHelp(other, 1);
    EXPECT_NE(OwnServices::Get(first), OwnServices::Get(second)) << "he had one left today";
    EXPECT_EQ(ItemModule->GetItemCount(Wheat) + ItemModule->GetItemCount(Bread), wheat);
    EXPECT_TRUE(IsSaved());
}

TEST_F(Requests, AreCountedByDay) {
    Meet(Russet);
    NextDay();
    GuildModule->AddRequirementItemTimes();
    const int coins = ItemModule->GetItemCount(ItemId::GuildCoin);
    for (int i = 0; i < 5; ++i) GuildModule->AddDonateItemTimes();
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::GuildCoin), coins + 5);
    EXPECT_FALSE(GuildModule->CanDonateItem());
    EXPECT_EQ(GuildModule->GetRequirmentItemTimes(), 9);
    // Only the period of requests moves on. One of 10 was used and all 10 are back, while the five
    // gifts stay counted.
    NextDay();
    EXPECT_EQ(GuildModule->GetRequirmentItemTimes(), 10);
    EXPECT_FALSE(GuildModule->CanDonateItem()) << "gifts have a day of their own";
}
