/*
 * Checks the searches by a piece of text, for players and for guilds: which rows match, in what
 * order, and that a failed query throws instead of passing for an empty result. Tests of the
 * player search write names straight into the UserData rows, while the guild test founds guilds
 * through GuildModule. Faults are announced with Fault just before the call they should spoil, and
 * that call is expected to use them up.
 */
#include "Tests/OnlineGame.h"
#include "Tests/StoreDouble.h"
#include "Tolve/TolveClient.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/objects/TolveObject.h"
#include "account/service/NetDataModule.h"
#include "guild/GuildData.h"
#include "guild/GuildItemInfo.h"
#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "online/VokLCQuery.h"
#include "social/FriendModule.h"

namespace {
/// Looks for players by a part of their name, at services of its own.
struct Search : Online {
    void Meet() {
        for (auto* player : {Russet, Slate}) {
            SignUp(player);
            // Whoever is still signed in leaves first. After the loop Slate is the one who plays,
            // so the searches in these tests are his.
            if (NetModule->IsInited()) OwnServices::Get(NetModule->CheckLogOut());
            SignIn(player);
        }
    }
    void Set(const string& player, const char* column, const string& value) { Store(player, "UserData", column, value); }
    void Name(const string& player, const string& name) { Set(player, "PlayerName", name); }
    // Waits for the answer and counts its rows. A failed query comes out as an exception, so 0
    // really means that nobody matched.
    static int Found(const string& text) {
        return OwnServices::Get(
            New<VokLCQuery<LCUserData>>(LCClassName::UserData)->WhereContainsFind(UserDataKey::PlayerName, text, 5))
            .Count();
    }
};
}    // namespace

TEST_F(Search, TellsNobodyFromNoAnswer) {
    Meet();
    Name(Russet, "大潮");
    Name(Slate, "小潮汐");
    // Static, for the lambdas below become plain function pointers and can capture nothing. Each
    // call builds a fresh query, so Limit(2) in one of them doesn't reach the others.
    static const auto query = [] {
        return ObjectServiceExtensions::GetQuery(NetModule->TolveClient, LCClassName::UserData)
            ->WhereContains(UserDataKey::PlayerName, "潮");
    };
    struct Call {
        const char* name;
        int (*ask)();
        int answer;
    };
    for (auto& [name, ask, answer] : {Call{"FindAsyncLC", [] { return OwnServices::Get(query()->FindAsyncLC()).Count(); },
                                          3},    // Ripple has it in her name, too
             Call{"FindAsync", [] { return OwnServices::Get(query()->Limit(2)->FindAsync()).Count(); }, 2},
             Call{"FirstAsync", [] { return int(bool(OwnServices::Get(query()->FirstAsync()))); }, 1},
             Call{"CountAsync", [] { return int(OwnServices::Get(query()->CountAsync()) >= 2); }, 1}}) {
        EXPECT_EQ(ask(), answer) << name;
        for (auto* fault : {"refuse", "garble", "hang"}) {
            Fault(fault, "query");
            EXPECT_THROW(ask(), std::exception) << name << " " << fault;
        }
        // The same question must work again at once: three failures in a row may leave nothing
        // behind.
        EXPECT_EQ(ask(), answer) << name;
    }
    Fault("refuse", "query");
    EXPECT_THROW(Found("潮"), WendleGameService::NoAnswer);
    const auto store = New<StoreDouble>();
    // For one question the client is swapped for one whose store answers 200 with a 7 where a row
    // should be. Such an answer counts as none. The real client returns before the next query.
    const auto client = std::exchange(NetModule->TolveClient, store->Client());
    store->Say(200, R"({"results":[7]})");
    EXPECT_THROW(Found("潮"), WendleGameService::NoAnswer);
    NetModule->TolveClient = client;
    EXPECT_THROW(OwnServices::Get(query()->GetAsync("x")), std::exception);    // there is no such door
    EXPECT_THROW(OwnServices::Get(ObjectServiceExtensions::GetQuery(NetModule->TolveClient, "GameSaveData")->FindAsyncLC()),
        std::exception);
}

TEST_F(Search, TakesATextAsItStands) {
    Meet();
    // Holds signs that LIKE patterns and regular expressions treat as special. Were "%" read as a
    // wildcard, Slate would be found as well and the count would exceed 1.
    Name(Russet, "100%_\\E.*🐱");    // from before names had rules
    Name(Slate, "Slate");
    for (auto* text : {"%", "_", "\\E", "\\E.*", "🐱", "*🐱", "0%_\\E"}) EXPECT_EQ(Found(text), 1) << text;
    // Only ".*" stands in a name as written, so the comparison gives 1 for it and 0 for the rest.
    // "S_ate" would find Slate if "_" stood for any letter, and the dog shares its first three
    // UTF-8 bytes with the cat.
    for (auto* text : {".*", "\\Q", "a%", "S_ate", "🐶", "'", "\"}", "&limit=9"})
        EXPECT_EQ(Found(text), text == string(".*")) << text;
    for (auto* text : {"slate", "SLA"}) EXPECT_EQ(Found(text), 1) << text;
    EXPECT_EQ(Found(string(10'000, 'a')), 0);
    // A quote grows when it is escaped: in JSON 900 of them take 1,800 characters.
    EXPECT_EQ(Found(string(900, '"')), 0);
    EXPECT_GE(Found(""), 2);    // stands in every name
}

TEST_F(Search, FindsOthersOnce) {
    Meet();
    Name(Russet, "大潮777");
    // Russet matches "777" by name and by number and must still be listed once. Slate has it in
    // his name too, but he is the one who asks and must not find himself.
    Set(Russet, "UIDNum", "17777");
    Name(Slate, "小汐777");
    const auto find = [](const char* text) {
        return Join(OwnServices::Get(FriendModule->GetRandomFriendRecommendObject(10, text)).Select([](auto& user) {
            return user->PlayerName();
        }),
            ", ");
    };
    const string endless(10'000, 'a');
    EXPECT_EQ(OwnServices::Get(FriendModule->GetRandomFriendRecommendObject(10, endless)).Count(), 1);
    EXPECT_TRUE(OwnServices::Get(GuildModule->GetGuildListBySearch(4, endless)).IsEmpty());
    for (auto* text : {"777", "潮"})
        EXPECT_EQ(find(text), "小潮 Ripple, 大潮777") << text;    // whoever has no friend yet finds Ripple, too
}

TEST_F(Search, PutsTheGuildOfThatNameFirst) {
    for (auto& [player, name] : {std::pair(Russet, "鲸鱼湾"), std::pair(Slate, "鲸"), std::pair("amber03", "蓝鲸_")}) {
        SignUp(player);
        Change(player);
        const auto plan = New<GuildItemInfo>();
        plan->guildName = name;
        OwnServices::Get(GuildModule->CreateGuild(plan));
    }
    const auto find = [](const string& text) {
        return OwnServices::Get(GuildModule->GetGuildListBySearch(4, text)).Select([](auto& guild) { return guild->guildName; });
    };
    const auto found = find("鲸");
    EXPECT_EQ(found[0], "鲸");
    EXPECT_GE(found.Count(), 2);    // two of the three that have it in their names, and this one
    // The guild fits both as the exact name and as a part of itself, yet may appear only once.
    EXPECT_EQ(found.Where([](auto& name) { return name == "鲸"; }).Count(), 1);
    for (auto* part : {"鲸_", "蓝鲸_"}) EXPECT_EQ(find(part), List<string>{"蓝鲸_"});
    // As a pattern "鲸_湾" would find "鲸鱼湾". An empty text finds no guild, unlike the search for
    // players, where it fits every name.
    for (auto* nonsense : {"\\E.*", "鲸%", "鲸_湾", "🐳", ""}) EXPECT_EQ(find(nonsense), List<string>()) << nonsense;
    // The last one changed to was amber03, so this is the number of "蓝鲸_".
    const string number = BaseModule::GuildData()->guildItemInfo->UIDNumber;
    EXPECT_EQ(find(number)[0], "蓝鲸_") << number;
    for (auto* fault : {"refuse", "garble", "hang"}) {
        Fault(fault, "query");
        EXPECT_THROW(find("鲸"), WendleGameService::NoAnswer) << fault;
    }
}

TEST_F(Search, KeepsOneClient) {
    SignUp(Russet);
    // Weak, so the list itself keeps no client alive. One client used three times would count as
    // 3; the expected 1 means that each sign-in had its own and the earlier ones are gone.
    List<Weak<TolveClient>> clients;
    for (int i = 0; i < 3; ++i) {
        SignIn(Russet);
        Found("a");
        clients.Add(NetModule->TolveClient);
        OwnServices::Get(NetModule->CheckLogOut());
    }
    Play(1);
    EXPECT_EQ(clients.Where([](auto& client) { return bool(client); }).Count(), 1);
}
