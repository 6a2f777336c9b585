/*
 * Plays the guild module with several accounts in turn against the test services, and compares
 * what the guild's row, the player's own row and his saved record say. Meet signs somebody up and
 * leaves him as the current player, Found lets that player create a guild, and Change signs
 * another one in, which loads his guild anew. Fault, Store and SetDaysAhead bring refusals,
 * unusual rows and other days. The tests at the end do without the services and call the choice of
 * an heir, the row conversion and the reward tables directly.
 */
#include "guild/GuildModule.h"
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "config/guild/GuildCfg.h"
#include "guild/GuildData.h"
#include "guild/LCGuildData.h"
#include "items/ItemModule.h"
#include "online/LCUserData.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"

using WendleGameService::NoAnswer;

namespace {
constexpr const char* Amber = "amber03";

// OwnServices::Get waits for a task and passes on what it throws, which is why the tests can
// expect NoAnswer from it.
struct Guild : Online {
    // The new player stays the current one, so the order of these calls decides who founds, knocks
    // or lets in.
    string Meet(const string& name) {
        SignUp(name);
        Change(name);
        return NetModule->SystemId();
    }
    static Ref<GuildItemInfo> Plan(const string& name, bool isNeedPermission) {
        auto plan = New<GuildItemInfo>();
        plan->guildName = name;
        plan->guildLabel = "GT1";
        plan->isNeedPermission = isNeedPermission;
        return plan;
    }
    static string Found(const string& name, bool isNeedPermission) {
        OwnServices::Get(GuildModule->CreateGuild(Plan(name, isNeedPermission)));
        // Plan sets no id, so it is read from the record, where the founding has put the guild.
        return Record()->guildItemInfo->guildID;
    }
    // Asks the row and not the record, so it shows what the other players would see. It is empty
    // when nobody answers.
    static Ref<GuildItemInfo> Stored(const string& guildId) { return OwnServices::Get(GuildModule->GetGuildDataById(guildId)); }
    static string JoinedGuild() { return OwnServices::Get(NetModule->GetReCachePlayerLC())->JoinGuildId(); }
    static Ref<GuildData> Record() { return BaseModule::GuildData(); }
    // A day has 86400000 ms. Without LL the product would overflow an int from 25 days on
    // (2160000000). The days count from the true time and not from the last call, so 0 takes the
    // clock back.
    void SetDaysAhead(int days) { services.Order(Format(R"({{"order":"clock","ahead":{0}}})", days * 86400000LL)); }
};
}    // namespace

TEST_F(Guild, OnlyTheFirstOneTakesAnApplicant) {
    // Declarators run from left to right: Russet is the current player when the first guild is
    // founded, and Amber when the second is.
    const string slate = Meet(Slate), russet = Meet(Russet), first = Found("Snails", true);
    const string amber = Meet(Amber), second = Found("Larks", true);
    EXPECT_EQ(Stored(first)->guildMembers, List<string>{russet});

    Change(Slate);
    // Both guilds want to be asked, so the join button knocks at each instead of letting him in.
    for (auto& guild : {first, second}) OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    EXPECT_EQ(Record()->ApplicationList, (List<string>{first, second}));
    EXPECT_FALSE(OwnServices::Get(GuildModule->CheckIsWaitingForPermission())) << "nobody has answered";
    EXPECT_FALSE(GuildModule->IsJoinGuild());

    Change(Russet);
    EXPECT_EQ(OwnServices::Get(GuildModule->GetguildVerificationMembers()), List<string>{slate});
    OwnServices::Get(GuildModule->AddGuildMember(slate));
    EXPECT_EQ(Stored(first)->guildMembers, (List<string>{russet, slate}));
    Change(Amber);
    // Slate already belongs to the first guild, so this adds nobody, but it still takes his
    // application off Amber's list.
    OwnServices::Get(GuildModule->AddGuildMember(slate));
    EXPECT_EQ(Stored(second)->guildMembers, List<string>{amber});
    EXPECT_EQ(OwnServices::Get(GuildModule->GetguildVerificationMembers()).Count(), 0);

    Change(Slate);
    // Here Slate learns that he is in. The call also ends his other application and removes the
    // accepted entry from the first guild's row.
    EXPECT_TRUE(OwnServices::Get(GuildModule->CheckIsWaitingForPermission()));
    EXPECT_EQ(Record()->guildItemInfo->guildID, first);
    EXPECT_FALSE(GuildModule->IsWaitPermission());
    EXPECT_EQ(Stored(first)->waitMembers.memberPermissonStateDict.Count(), 0);
}

TEST_F(Guild, WhoFoundsOneKnocksNowhereElse) {
    const string russet = Meet(Russet), first = Found("Snails", true), slate = Meet(Slate);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(first));
    // Founding his own guild withdraws the knock at Russet's, so her yes below finds nobody to let
    // in.
    const string own = Found("Larks", true);
    EXPECT_FALSE(GuildModule->IsWaitPermission());
    Change(Russet);
    OwnServices::Get(GuildModule->AddGuildMember(slate));
    EXPECT_EQ(Stored(first)->guildMembers, List<string>{russet});
}

TEST_F(Guild, LetsNobodyInHalfway) {
    const HeardLog log{"保存数据失败"};
    const string russet = Meet(Russet), guild = Found("Snails", true), slate = Meet(Slate);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    Change(Russet);
    // Without a number the fault strikes once: the second AddGuildMember goes through without a
    // reset.
    Fault("refuse", "insert");
    EXPECT_THROW(OwnServices::Get(GuildModule->AddGuildMember(slate)), NoAnswer);
    EXPECT_EQ(Stored(guild)->guildMembers, List<string>{russet});
    // Works only if the application has outlived the failed attempt.
    OwnServices::Get(GuildModule->AddGuildMember(slate));
    Change(Slate);
    EXPECT_TRUE(OwnServices::Get(GuildModule->CheckIsWaitingForPermission()));
    EXPECT_EQ(JoinedGuild(), guild);
}

TEST_F(Guild, WhatTheServicesRefuseHasNotHappened) {
    const HeardLog log{"保存数据失败"};
    Meet(Russet);
    // With so high a number the refusals go on until a 0 lifts them.
    Fault("refuse", "insert", 100);
    EXPECT_THROW(OwnServices::Get(GuildModule->CreateGuild(Plan("Snails", false))), NoAnswer);
    EXPECT_FALSE(GuildModule->IsJoinGuild());
    Fault("refuse", "insert", 0);
    const string guild = Found("Snails", false);
    Fault("refuse", "insert", 100);
    EXPECT_THROW(OwnServices::Get(GuildModule->DisbandGuild()), NoAnswer);
    EXPECT_TRUE(GuildModule->UserIsGuildPresident());
    // The edit must not work on the record's own object, or the name below would read Larks
    // although the row has refused it.
    EXPECT_THROW(
        OwnServices::Get(GuildModule->UpdateLcGuildItemInfo({nullptr, [](const auto& now) { now->guildName = "Larks"; }})),
        NoAnswer);
    EXPECT_EQ(Record()->guildItemInfo->guildName, "Snails");
    Fault("refuse", "insert", 0);

    Meet(Slate);
    Fault("refuse", "insert", 100);
    EXPECT_THROW(OwnServices::Get(GuildModule->CheckIsNeedPermission(guild)), NoAnswer);
    EXPECT_FALSE(GuildModule->IsJoinGuild());
    Fault("refuse", "insert", 0);
    // The refused attempt has left nothing behind that keeps him from trying again.
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    EXPECT_EQ(JoinedGuild(), guild);
    Fault("refuse", "insert", 100);
    EXPECT_THROW(OwnServices::Get(GuildModule->ExitGuild()), NoAnswer);
    EXPECT_TRUE(GuildModule->IsJoinGuild());
    Fault("refuse", "insert", 0);
    Play(1);    // he still looks for old requests
}

TEST_F(Guild, WhoseAnswerWasLostIsInAllTheSame) {
    const HeardLog log{"JSON解析失败", "保存数据失败"};
    Meet(Russet);
    const string guild = Found("Snails", false);
    Meet(Slate);
    // The row is written and only the answer is unreadable. So the guild counts two members while
    // Slate still thinks that he is in none.
    Fault("garble", "insert");
    EXPECT_THROW(OwnServices::Get(GuildModule->CheckIsNeedPermission(guild)), NoAnswer);
    EXPECT_FALSE(GuildModule->IsJoinGuild());
    EXPECT_EQ(Stored(guild)->guildMembers.Count(), 2);
    // Opening the panel reads the rows again, and there he finds that he has been let in.
    OwnServices::Get(GuildModule->ShwoGuildPanel());
    EXPECT_TRUE(GuildModule->IsJoinGuild()) << "else no other could let him in";
    Play(1);
}

/// They are there from the beginning, and nobody has written all of their columns yet.
TEST_F(Guild, RipplesTakeANewcomerOnTheFirstEvening) {
    Meet(Russet);
    const auto found = OwnServices::Get(GuildModule->GetGuildListBySearch(4, "Larks"));
    ASSERT_EQ(found.Count(), 1);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(found[0]->guildID));
    EXPECT_EQ(JoinedGuild(), found[0]->guildID);
    // One member was there before, and Russet is the second.
    EXPECT_EQ(Stored(found[0]->guildID)->guildMembers.Count(), 2);
    EXPECT_TRUE(OwnServices::Get(GuildModule->AddIntegral(20)));
    EXPECT_EQ(Stored(found[0]->guildID)->guildMembersIntegral.GetMemberIntegral(NetModule->SystemId()), 20);
    EXPECT_EQ(OwnServices::Get(GuildModule->GetGuildRankingList()).Count(), 9) << "it meets the others as soon as somebody looks";
    OwnServices::Get(GuildModule->ExitGuild());
    Play(1);
    EXPECT_EQ(JoinedGuild(), "");
}

TEST_F(Guild, WhatCantBeReadIsNotEmpty) {
    const HeardLog log{"has lost its members", "Json转换错误", "is no number", "加载失败"};
    Meet(Russet);
    const string guild = Found("Snails", false);
    Meet(Slate);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    Play(1);    // its window has read all
    // A list of the wrong type, broken JSON and a number with text behind it. Each has to count as
    // no answer: read as an empty list, it would look as if Slate had been sent away, and his own
    // row would be cleared.
    for (auto& [column, value] :
        {std::pair("GuildMembers", "[1]"), std::pair("GuildMembers", "{"), std::pair("GuildIntegral", "0 evil")}) {
        Store(Russet, "LCGuildData", column, value);
        EXPECT_THROW(OwnServices::Get(GuildModule->CheckIsInGuild(true)), NoAnswer) << column;
        EXPECT_EQ(Record()->guildItemInfo->guildMembers.Count(), 2) << "he keeps what he knew";
        EXPECT_EQ(JoinedGuild(), guild) << "and nothing is written";
        const auto others = OwnServices::Get(GuildModule->GetGuildItemInfoList());
        EXPECT_EQ(others.Count(), 4) << "the other guilds are there";
        EXPECT_FALSE(others.Any([](auto& other) { return other->guildName == "Snails"; }));
    }
}

TEST_F(Guild, TellsNobodyOfAWeekThatHeSpentElsewhere) {
    Meet(Russet);
    const string guild = Found("Snails", false);
    Meet(Slate);
    // Gives him tasks while he is in no guild, so that he joins with a week already begun
    // elsewhere.
    GuildModule->RefreshGuildTaskEvent();    // in the guild that he has left
    OwnServices::Get(GuildModule->JoinGuild(guild, false));
    GuildModule->CheckGuildTaskInit();
    Play(1);
    EXPECT_EQ(GuildModule->GetCanAcceptGuildTasks().Count(), 9);
    EXPECT_FALSE(Record()->NeedShowRankTip);
}

TEST_F(Guild, PaysATaskOnceThoughTheWeekEndsMeanwhile) {
    Meet(Russet);
    Found("Snails", false);
    GuildModule->CheckGuildTaskInit();
    const string task = GuildModule->GetCanAcceptGuildTasks()[0];
    // Looked up before the week turns, together with the count below, so that the end can be
    // compared with both.
    const auto reward = GuildTaskItemEventCfg::Instance()->GetData(task)->RewardItemList[0];
    GuildModule->AcceptGuildTask(task);
    GuildModule->SaveTaskData_Int(task, 10000);
    ASSERT_TRUE(GuildModule->IsCompleteGuildTask(task));
    const int before = ItemModule->GetItemCount(reward->ItemId);
    // Kept without waiting for it, so that the new week begins while the points are still on their
    // way.
    const auto paying = GuildModule->ReceiveGuildTaskReward(task);
    // Makes the weekly refresh due again, and the next CheckGuildTaskInit then begins a new week.
    BaseModule::PeriodicRefreshDiskData()->ResetRefreshID(PeriodicID::RefreshDailyGuildTask);
    GuildModule->CheckGuildTaskInit();
    OwnServices::Get(paying);
    // Exactly one reward: the new week has neither swallowed the payment under way nor doubled it.
    EXPECT_EQ(ItemModule->GetItemCount(reward->ItemId), before + reward->Count);
}

/// On Friday they see a guild without points. Then Russet brings 85, which are worth 10 and 20 guild coins.
TEST_F(Guild, HandsItsGiftsOverOnceWheneverSomebodyComes) {
    const string russet = Meet(Russet), guild = Found("Snails", false);
    // Days say when she comes back, and coins what she must own then. Both gifts make 10 + 20 =
    // 30; whoever was not a member while the points came in gets 0.
    const struct {
        const char *name, *what;
        int days, coins;
    } members[] = {
        {"monday01", "she comes on Monday", 3, 30},
        {"taker01", "one she has taken herself", 3, 20},
        {"older01", "so has she, in an older game", 3, 20},
        {"leaver01", "she was sent away on Friday", 3, 0},
        {"newcomer1", "she joins on Monday", 3, 0},
        {"away01", "she comes two weeks later", 17, 30},
    };
    string leaver;
    for (auto& [name, what, days, coins] : members) {
        const string id = Meet(name);
        // Signed up but not yet a member: she joins only in the second loop, after the week with
        // the points.
        if (name == string("newcomer1")) continue;
        OwnServices::Get(GuildModule->JoinGuild(guild, false));
        GuildModule->CheckGuildTaskInit();
        Play(1);
        if (name == string("leaver01")) leaver = id;
        // Only marks the first gift as taken and hands out nothing, so 30 - 10 = 20 coins are
        // still to come.
        if (coins == 20) GuildModule->CollectGuildReward("GP1");
        // An empty week is what Init finds in an older record, and it fills it in at the next
        // sign-in.
        if (name == string("older01")) Record()->rewardWeek.clear();
    }
    Change(Russet);
    OwnServices::Get(GuildModule->RemoveGuildMember({leaver}));
    OwnServices::Get(GuildModule->AddIntegral(85));
    for (auto& [name, what, days, coins] : members) {
        // The clock moves before she signs in, so that the sign-in already happens on the later
        // day.
        SetDaysAhead(days);
        Change(name);
        if (name == string("newcomer1")) OwnServices::Get(GuildModule->JoinGuild(guild, false));
        // The second round must leave the coins as they are, since the gifts come once.
        for (int times = 0; times < 2; ++times) {
            GuildModule->CheckGuildTaskInit();
            Play(1);
            EXPECT_EQ(ItemModule->GetItemCount(ItemId::GuildCoin), coins) << what;
        }
        // The new week has cleared the mark, also for those who had taken the gift themselves.
        EXPECT_FALSE(GuildModule->IsCollectGuildReward("GP1")) << what;
    }
}

/// Her computer has slept over Monday. She opens the lodge before the game knows what day it is. Then it turns out that the clock
/// of the services was wrong: the week goes on, and its gifts don't come again.
TEST_F(Guild, HandsItsGiftsOverThoughItsNewWeekIsSeenFirst) {
    Meet(Russet);
    Found("Snails", false);
    GuildModule->CheckGuildTaskInit();
    OwnServices::Get(GuildModule->AddIntegral(85));
    // First 20 days ahead, then back at the true time. The second round must bring nothing new, so
    // the 30 coins from the first one stay 30.
    for (const int days : {20, 0}) {
        SetDaysAhead(days);
        // The loaded guild already counts for the new week and shows 0 points, but the coins wait
        // until the game itself knows the day. With the clock set back, the 85 are there again.
        EXPECT_EQ(OwnServices::Get(GuildModule->GetLcGuildItemInfo(false))->guildIntegral, days ? 0 : 85);
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::GuildCoin), days ? 0 : 30);
        // These three steps teach the game the time and turn its periods; only after them does
        // CheckGuildTaskInit see the new week.
        OwnServices::Get(NetModule->AskWhetherTimeIsSure());
        OwnServices::Get(TimeModule->UpdateOATime());
        EXPECT_TRUE(OwnServices::Get(PeriodicRefreshModule->Turn()));
        GuildModule->CheckGuildTaskInit();
        EXPECT_TRUE(IsSaved());
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::GuildCoin), 30);
        // In the new week the gift can be earned again. Back in the old one it counts as taken, or
        // it would come a second time.
        EXPECT_EQ(GuildModule->IsCollectGuildReward("GP2"), !days);
    }
}

TEST_F(Guild, WhoIsSentAwayHearsOfItAndWaits) {
    const string russet = Meet(Russet), guild = Found("Snails", false), slate = Meet(Slate);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    // Slate is the current player and only a member, so the call changes nothing, and it doesn't
    // throw either.
    OwnServices::Get(GuildModule->RemoveGuildMember({russet}));
    EXPECT_EQ(Stored(guild)->guildMembers, (List<string>{russet, slate})) << "a member sends nobody away";

    Change(Russet);
    OwnServices::Get(GuildModule->SetGuildAdminAsync(slate, true));
    EXPECT_EQ(Stored(guild)->guildAdmins, List<string>{slate});
    // Sending him away also strikes him off the admins, or the guild would keep an admin who is no
    // member.
    OwnServices::Get(GuildModule->RemoveGuildMember({slate}));
    EXPECT_EQ(Stored(guild)->guildAdmins.Count(), 0);

    Change(Slate);
    // False because the record still has a guild whose row no longer names him. The call clears
    // the record and his row, so the same question further down gives true.
    EXPECT_FALSE(OwnServices::Get(GuildModule->CheckIsInGuild(false)));
    EXPECT_FALSE(GuildModule->IsJoinGuild());
    EXPECT_EQ(JoinedGuild(), "");
    // Being sent away starts the same waiting time as leaving.
    EXPECT_TRUE(OwnServices::Get(OwnServices::Get(NetModule->GetReCachePlayerLC())->IsInGuildQuitCD()));
    EXPECT_TRUE(OwnServices::Get(GuildModule->CheckIsInGuild(false))) << "told once";
}

TEST_F(Guild, WhoIsSentAwayBeforeHeHasLookedMayKnockAgain) {
    Meet(Russet);
    const string guild = Found("Snails", true), slate = Meet(Slate);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    Change(Russet);
    OwnServices::Get(GuildModule->AddGuildMember(slate));
    OwnServices::Get(GuildModule->RemoveGuildMember({slate}));
    Change(Slate);
    EXPECT_FALSE(OwnServices::Get(GuildModule->CheckIsInGuild(false)));
    // He was let in and sent away without ever looking, so his record still had the application.
    // It has to go, or he would seem to be waiting for an answer.
    EXPECT_FALSE(GuildModule->IsWaitingGuildId(guild));
}

/// A leader had begun to let him in when he withdrew.
TEST_F(Guild, WhoNeverCameInIsNotSentAway) {
    Meet(Russet);
    const string guild = Found("Snails", false);
    Meet(Slate);
    // His row names the guild, but the guild doesn't list him, as after an admission that stopped
    // halfway.
    Store(Slate, "UserData", "JoinGuildId", guild);
    Change(Slate);
    // The guild is returned but not kept, because he is no member and his record has none.
    // CheckIsInGuild then clears the id from his row.
    EXPECT_TRUE(OwnServices::Get(GuildModule->GetLcGuildItemInfo(false)));
    EXPECT_FALSE(GuildModule->IsJoinGuild());
    OwnServices::Get(GuildModule->CheckIsInGuild(false));
    EXPECT_EQ(JoinedGuild(), "");
}

TEST_F(Guild, ANewPresidentReadsWhoHasMadeHimOne) {
    const string russet = Meet(Russet), guild = Found("Snails", false), slate = Meet(Slate);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    Change(Russet);
    OwnServices::Get(GuildModule->SetGuildPresidentAsync(slate, true));
    EXPECT_FALSE(GuildModule->UserIsGuildPresident());
    Change(Slate);
    EXPECT_TRUE(GuildModule->UserIsGuildPresident());
    // Signing in loads the guild without showing tips and leaves the notice in the row. The call
    // with true below fetches it and removes it there.
    EXPECT_FALSE(GuildModule->OnShowTip) << "the town isn't there yet";
    OwnServices::Get(GuildModule->GetLcGuildItemInfo(true));
    EXPECT_TRUE(GuildModule->OnShowTip);
    EXPECT_FALSE(Stored(guild)->guildMembersIdentityInfo.HasInfo(slate));
}

TEST_F(Guild, WaitsForALeaderWhoMayComeBack) {
    const string russet = Meet(Russet), guild = Found("Snails", false);
    Meet(Slate);
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    Change(Russet);
    EXPECT_TRUE(OwnServices::Get(NetModule->DeleteAccount()));
    Change(Slate);
    // The sign-in runs CheckPresident, which must not pass the guild on although the president's
    // account has been deleted.
    EXPECT_FALSE(GuildModule->UserIsGuildPresident());
    EXPECT_EQ(Stored(guild)->guildPresidentID, russet);
    Change(Russet);
    EXPECT_TRUE(GuildModule->UserIsGuildPresident());
}

TEST_F(Guild, WhoSignsInLaterHearsOfItsNewLeague) {
    Meet(Russet);
    const string guild = Found("Snails", false);
    EXPECT_FALSE(Record()->NeedShowRankTip);
    // Changes only the row while the save still says Bronze, so the next sign-in has two leagues
    // to compare.
    Store(Russet, "LCGuildData", "GuildRankType", "Silver");
    Change(Russet);
    EXPECT_TRUE(Record()->NeedShowRankTip);
    EXPECT_EQ(GuildModule->GetLastGuildRankType(), RankType::Bronze);
    EXPECT_EQ(Record()->guildItemInfo->League(), RankType::Silver);
}

/// He leaves his guild, is thrown out before the answer comes, and his sister plays on.
TEST_F(Guild, WhoLeavesOneTakesNobodyElseAlong) {
    Meet(Slate);
    const string larks = Found("Larks", false);
    Meet(Russet);
    Found("Snails", false);
    ASSERT_TRUE(IsSaved());
    // Holds the answer back until the deliver order below, by which time Slate is signed in.
    services.Order(R"({"order":"late","kind":"query","delay":1})");
    const auto leaving = GuildModule->ExitGuild();
    // Long enough for the request to be on its way before he logs out.
    Play(0.5f);
    Visitor::user->Logout();
    SignIn(Slate);
    services.Order(R"({"order":"deliver"})");
    Play(1);
    // His task has to end in failure. If it went on, it would find Slate's id and guild in the
    // module and take her out of the Larks.
    EXPECT_TRUE(leaving.HasFailed());
    ASSERT_TRUE(GuildModule->GetCacheInfoData());
    EXPECT_EQ(GuildModule->GetCacheInfoData()->guildID, larks);
    EXPECT_EQ(JoinedGuild(), larks);
}

namespace {
// Knows only the ids in its list. For the others it gives none, as if their accounts were gone.
struct FewPlayers : NetModule {
    Task<Ref<LCUserData>> FindUserDataBySystemId(string systemId, bool) override {
        co_return players.Contains(systemId) ? New<LCUserData>() : nullptr;
    }
    List<string> players;
};
}    // namespace

TEST(GuildHeirs, StillPlayAndHelpersComeFirst) {
    const auto net = New<FewPlayers>();
    ModuleControl::NetModule = Ref<NetModule>(net);
    const auto guild = New<GuildItemInfo>();
    guild->guildMembersIntegral.MembersIntegral = {{"b", 10}, {"c", 10}, {"d", 12}, {"e", 90}};
    // The heir is looked for in this member, so the record can stay empty.
    ModuleControl::GuildModule->guildItemInfo = guild;
    // Without admins the most points decide: d has 12. Where b and c both have 10, the earlier
    // member wins. Admins go before members, so c leads although d has more, and c stands before b
    // among them. When the only admin no longer plays, d with 12 beats b with 10, while e doesn't
    // count despite 90. With nobody left the id is empty.
    const struct {
        List<string> admins, members, players;
        const char* heir;
    } cases[] = {
        {{}, {"a", "b", "c", "d"}, {"b", "c", "d"}, "d"},
        {{}, {"a", "b", "c"}, {"b", "c"}, "b"},
        {{"c", "b"}, {"b", "c", "d"}, {"b", "c", "d"}, "c"},
        {{"c"}, {"b", "c", "d", "e"}, {"b", "d"}, "d"},
        {{"c"}, {"c"}, {}, ""},
        {{}, {}, {}, ""},
    };
    for (auto& [admins, members, players, heir] : cases) {
        guild->guildAdmins = admins;
        guild->guildMembers = members;
        net->players = players;
        EXPECT_EQ(ModuleControl::GuildModule->GetNewPresidentID().Result(), heir) << Join(members, " ");
    }
}

TEST(GuildRows, SayTheSameThereAndBack) {
    auto row = New<LCGuildData>();
    // Columns arrive as text and most are absent: the points become the number 120, and an absent
    // league reads as None.
    row->Load({{"objectId", "g1"}, {"GuildName", "Snails"}, {"GuildIntegral", "120"}});
    auto guild = row->CastData();
    EXPECT_EQ(guild->guildIntegral, 120);
    EXPECT_EQ(guild->guildRankType, RankType::None);
    EXPECT_FALSE(guild->IsFullMembers());
    guild->guildMembers = {"a", "b"};
    guild->waitMembers.SetWaitForPermission("c");
    guild->waitMembers.SetWaitForPermission("d");
    // Moves d from waiting (2) to accepted (3). The same call for somebody who never knocked adds
    // no entry, as the text below shows.
    guild->waitMembers.CheckSetAccept("d");
    guild->waitMembers.CheckSetAccept("nobody");
    guild->guildMembersIdentityInfo.AddInfo("b", "a", IdentityInfoType::President);
    guild->guildRankType = RankType::Gold;
    row->LoadData(guild);
    EXPECT_EQ(row->GetString("WaitForPermissionMembers"), R"({"memberPermissonStateDict":{"c":2,"d":3}})");
    EXPECT_EQ(row->GetString("GuildMembersIdentityInfo"),
        R"({"MembersIdentityInfoDict":{"b":{"setByUserSystemId":"a","identityInfoType":1}}})");
    EXPECT_EQ(row->GetString("GuildRankType"), "Gold");
    // Compares the guilds as JSON, so a described field that is lost on the way there or back
    // would show.
    EXPECT_EQ(ToJson(row->CastData()), ToJson(guild));
    EXPECT_EQ(guild->waitMembers.GetPendingMembers(), List<string>{"c"});
}

TEST(GuildTables, GiveRewardsAndTasks) {
    const auto bronze = GuildSeasonRankRewardsCfg::Instance()->GetData("Bronze");
    // Places 1 to 3 bring 60, 4 to 7 bring 40 and 8 to 10 bring 20. On either side, 0 and 11 give
    // an empty list, so it is checked before its first entry is read.
    for (auto [rank, count] : {std::pair(0, 0), {1, 60}, {3, 60}, {4, 40}, {7, 40}, {8, 20}, {10, 20}, {11, 0}}) {
        const auto reward = bronze->GetRewardIdByRank(rank);
        EXPECT_EQ(reward.IsEmpty() ? 0 : reward[0]->Count, count) << rank;
    }
    const auto steps = GuildPointsRewardsCfg::Instance();
    for (auto& step : steps->ConfigList()) {
        // The next step is the first one not yet collected. Each round collects it, so the answer
        // moves on through the table in order and is empty at the end.
        EXPECT_EQ(steps->GetNextId(), step->RewardsID);
        BaseModule::GuildData()->CollectGuildReward(step->RewardsID);
    }
    EXPECT_EQ(steps->GetNextId(), "");
    const auto tasks = GuildTaskItemEventCfg::Instance();
    const auto drawn = tasks->GetRemdomTaskID(5);
    EXPECT_EQ(drawn.Count(), 5);
    for (auto& id : drawn) EXPECT_TRUE(tasks->taskList.Contains(id));
}
