#include "Rights.h"
#include "Visitors.test.h"

/// What a changed game would do to others.
struct Manners : TownTest {
    static string Text(const json::object& row, const char* column) { return TextOf(row, column); }
    static json::value List(const string& id) { return json::value(json::serialize(json::array{json::value(id)})); }
};

TEST_F(Manners, WhoIsBannedNeitherEntersNorSaysNorSavesAnything) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    auto channel =
        TextOf(thief.Message("JOIN_CHANNEL", {{"channelName", "Island_" + russet.id}}).at("data").as_object(), "channelId");
    town->Order(R"({"order":"row","player":"thief01","table":"UserData","column":"IsBan","value":true})");
    EXPECT_EQ(thief.Change("GameSaveData", thief.id, {{"DataFactory_ItemDiskData", "{}"}}), "4031");
    EXPECT_EQ(TextOf(thief.Message("SEND_MESSAGE", {{"conversationId", channel}, {"content", "hello"}}), "code"), "4031");
    EXPECT_EQ(thief.Change("UserData", UserId(thief), {{"IsBan", false}}), "4031");
    EXPECT_EQ(Text(UserOf(thief, thief), "IsBan"), "true") << "he can read why";
    EXPECT_EQ(thief.Code("/wendle/getUserInfoByToken", {{"token", thief.token}}), "4031");
    EXPECT_EQ(Nobody().Code("/wendle/playerLogin", {{"account", "thief01"}, {"password", "password_1"}}), "4031");
}

TEST_F(Manners, ABlockHoldsForAllThatReachesTheOther) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    russet.Change("UserData", UserId(russet), {{"BlockedList", List(thief.id)}});
    auto id = UserId(russet);
    UserOf(thief, russet);
    EXPECT_EQ(thief.Change("UserData", id, {{"Likes", 1}}), "403");
    EXPECT_EQ(
        thief.Change("UserData", id,
                     {{"FriendInviteGuilds", json::serialize(json::array{{{"friendUserId", thief.id}, {"guildId", "g"}}})}}),
        "403");
    EXPECT_EQ(thief.Add("FriendData", {{"WendleGameSystemUserId_Friend", russet.id}, {"FriendState", "Pending"}}), "403");
    EXPECT_EQ(thief.Add("FriendShipWateringData", {{"WateredUserUId", russet.id}}), "403");
}

TEST_F(Manners, RudeWordsAreStarredOutWhereOthersRead) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    russet.Change("UserData", UserId(russet), {{"PlayerName", "Fuck"}, {"Signature", "nice, 傻逼"}});
    EXPECT_EQ(Text(UserOf(slate, russet), "PlayerName") + Text(UserOf(slate, russet), "Signature"), "****nice, **");
    auto message = russet.Add("PlayerMessage", {{"ReceiverId", slate.id}, {"Content", "you bitch"}});
    EXPECT_EQ(Text(slate.Row("PlayerMessage", message), "Content"), "you *****");
    auto channel =
        TextOf(russet.Message("JOIN_CHANNEL", {{"channelName", "Island_" + russet.id}}).at("data").as_object(), "channelId");
    auto say = [&](const string& text) {
        return TextOf(russet.Message("SEND_MESSAGE", {{"conversationId", channel}, {"content", text}}), "code");
    };
    EXPECT_EQ(say("shit"), "400");
    EXPECT_EQ(say(string(81, 'x')), "4130");
    int said = 0;
    while (say("hello") == "200") ++said;
    EXPECT_EQ(said, 4) << "then he has to wait";
    Pass(5 * Clock::Second);
    EXPECT_EQ(say("hello"), "200");
}

TEST_F(Manners, OnlyPlayersThemselvesApplyAndOnlyTheServicesMakeThemWait) {
    auto chief = Meet("chief01"), slate = Meet("slate01"), amber = Meet("amber01");
    auto guild = chief.Add("LCGuildData", {{"GuildName", "Reds"}, {"UIDNum", "12"}, {"IsNeedPermission", false}});
    auto applicants = [](const json::object& all) {
        return json::value(json::serialize(json::object{{"memberPermissonStateDict", all}}));
    };
    chief.Row("LCGuildData", guild);
    EXPECT_EQ(chief.Change("LCGuildData", guild, {{"WaitForPermissionMembers", applicants({{slate.id, 2}})}}), "1310");
    UserOf(chief, slate);
    chief.Change(
        "UserData", UserId(slate),
        {{"JoinGuildId", json::value(guild)}, {"GuildQuitCD", R"({"inCDState":true,"quitTime":"9000-01-01T00:00:00Z"})"}});
    EXPECT_EQ(Text(UserOf(slate, slate), "JoinGuildId") + Text(UserOf(slate, slate), "GuildQuitCD"), "");

    auto members = [](const vector<string>& ids) { return json::value(json::serialize(json::value_from(ids))); };
    amber.Row("LCGuildData", guild);
    EXPECT_EQ(amber.Change("LCGuildData", guild, {{"GuildMembers", members({chief.id, amber.id})}}), "200");
    chief.Row("LCGuildData", guild);
    EXPECT_EQ(chief.Change("LCGuildData", guild, {{"GuildMembers", members({chief.id})}}), "200");
    EXPECT_EQ(Text(UserOf(amber, amber), "GuildQuitCD"), R"({"inCDState":true,"quitTime":"2026-05-01T02:00:00.000Z"})")
        << "removed, so she waits";
}

TEST_F(Manners, GiftsForOthersAreWhatTheGameGives) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    auto id = UserId(russet);
    russet.Add("FriendShipWateringData", {{"WateredUserUId", thief.id}, {"FarmUId", R"({"UIds":["f1"]})"}});
    auto leave = [&](const char* column, const json::object& entry) {
        UserOf(thief, russet);
        json::object own = entry;
        own[string_view(column) == "WaterRewardItems" ? "fromUserId" : "friendUserId"] = thief.id;
        thief.Change("UserData", id, {{column, json::serialize(json::array(30, json::value(own)))}});
        return Text(UserOf(russet, russet), column);
    };
    Befriend(russet, thief);
    auto invitations = Lists::Entries(leave("FriendInviteGuilds", {{"guildId", "g1"}, {"rest", string(50'000, 'x')}}));
    EXPECT_EQ(invitations.size(), 10u);
    EXPECT_EQ(invitations[0].as_object().size(), 2u);
    auto gift =
        leave("WaterRewardItems",
              {{"itemCounts", json::array{{{"ItemId", "5001"}, {"Count", 3}}, {{"ItemId", "5002"}, {"Count", 2'000'000'000}}}}});
    EXPECT_EQ(json::parse(gift),
              json::parse(R"([{"fromUserId":")" + thief.id + R"(","itemCounts":[{"ItemId":"5001","Count":3}]}])"));
}

TEST_F(Manners, WhatIsTakenIsToldAndWhatIsDeletedIsGone) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto plan = [](int index, const char* code) { return json::object{{"ShowIndex", index}, {"Code", code}, {"IsShare", true}}; };
    auto first = russet.Add("BuildBlueprint", plan(1, "00000001a1")), second = slate.Add("BuildBlueprint", plan(1, "00000001a1"));
    EXPECT_EQ(Text(russet.Row("BuildBlueprint", first), "Code"), "00000001a1");
    EXPECT_EQ(Text(slate.Row("BuildBlueprint", second), "Code"), "00000002a1") << "the first has the other";

    auto channel =
        TextOf(slate.Message("JOIN_CHANNEL", {{"channelName", "Island_" + slate.id}}).at("data").as_object(), "channelId");
    russet.Message("SEND_MESSAGE", {{"conversationId", channel}, {"content", "I was here"}});
    auto said = [&] { return town->world.ReadOne("SELECT count(*) FROM ChatMessages WHERE sender != 'GM001'"); };
    EXPECT_EQ(said(), 1);
    russet.Say("/wendle/deletePlayer", json::object());
    EXPECT_EQ(said(), 0);
    for (auto& row : town->world.Read("SELECT name FROM sqlite_schema WHERE type = 'table'"))
        for (auto& cells : town->world.Read("SELECT * FROM \"" + TextOf(row[0]) + "\"")) {
            cells[0] = nullptr;    // its own id, which may be the same by chance
            EXPECT_EQ(json::serialize(cells).find(russet.id), string::npos) << row[0];
        }
}
