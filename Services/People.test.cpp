/*
 * Lets several players of one test town act on each other's rows and checks what the other then
 * finds there. Meet brings a player in, Change and Add write as he would, and UserOf, Row and Find
 * read as he would. Change gives back a code; Add gives the new row's id, or a code when it is
 * refused. Time moves only through Pass and PassDays, so limits by the day or the second can be
 * tried without waiting.
 */
#include "Rights.h"
#include "Visitors.test.h"

/// What a changed game would do to others.
struct Manners : TownTest {
    static string Text(const json::object& row, const char* column) { return TextOf(row, column); }
    // Lists lie in columns as JSON text, so the array is serialized and that text becomes the
    // value.
    static json::value List(const string& id) { return json::value(json::serialize(json::array{json::value(id)})); }
};

TEST_F(Manners, WhoIsBannedNeitherEntersNorSaysNorSavesAnything) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    // He joins before the ban, so the refusal further down is about the ban and not about a
    // channel he isn't in.
    auto channel =
        TextOf(thief.Message("JOIN_CHANNEL", {{"channelName", "Island_" + russet.id}}).at("data").as_object(), "channelId");
    // The ban comes as an order to the town itself, not as a write by a player.
    town->Order(R"({"order":"row","player":"thief01","table":"UserData","column":"IsBan","value":true})");
    EXPECT_EQ(thief.Change("GameSaveData", thief.id, {{"DataFactory_ItemDiskData", "{}"}}), "4031");
    EXPECT_EQ(TextOf(thief.Message("SEND_MESSAGE", {{"conversationId", channel}, {"content", "hello"}}), "code"), "4031");
    // His own row stays closed to him too, or he could lift the ban himself.
    EXPECT_EQ(thief.Change("UserData", UserId(thief), {{"IsBan", false}}), "4031");
    EXPECT_EQ(Text(UserOf(thief, thief), "IsBan"), "true") << "he can read why";
    EXPECT_EQ(thief.Code("/wendle/getUserInfoByToken", {{"token", thief.token}}), "4031");
    // A newcomer without a token, but with the right password: the ban holds for the account, not
    // just for the old session.
    EXPECT_EQ(Nobody().Code("/wendle/playerLogin", {{"account", "thief01"}, {"password", "password_1"}}), "4031");
}

TEST_F(Manners, ABlockHoldsForAllThatReachesTheOther) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    // Only russet blocks. The thief's own list stays empty, and still each of his four ways to
    // reach russet is refused.
    russet.Change("UserData", UserId(russet), {{"BlockedList", List(thief.id)}});
    auto id = UserId(russet);
    UserOf(thief, russet);
    EXPECT_EQ(thief.Change("UserData", id, {{"Likes", 1}}), "403");
    EXPECT_EQ(thief.Change("UserData", id,
                  {{"FriendInviteGuilds", json::serialize(json::array{{{"friendUserId", thief.id}, {"guildId", "g"}}})}}),
        "403");
    EXPECT_EQ(thief.Add("FriendData", {{"WendleGameSystemUserId_Friend", russet.id}, {"FriendState", "Pending"}}), "403");
    EXPECT_EQ(thief.Add("FriendShipWateringData", {{"WateredUserUId", russet.id}}), "403");
}

TEST_F(Manners, RudeWordsAreStarredOutWhereOthersRead) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    russet.Change("UserData", UserId(russet), {{"PlayerName", "Fuck"}, {"Signature", "nice, 傻逼"}});
    // One star for each character, not for each byte: four for the name, two for the two Chinese
    // signs. Both texts are joined without a gap, hence "****nice, **".
    EXPECT_EQ(Text(UserOf(slate, russet), "PlayerName") + Text(UserOf(slate, russet), "Signature"), "****nice, **");
    auto message = russet.Add("PlayerMessage", {{"ReceiverId", slate.id}, {"Content", "you bitch"}});
    EXPECT_EQ(Text(slate.Row("PlayerMessage", message), "Content"), "you *****");
    // Both paths must report the word as dirty, whether they only check or also replace.
    for (auto* work : {"/wendle/checkSensitiveWords", "/wendle/replaceSensitiveWords"})
        EXPECT_TRUE(russet.Say(work, {{"content", "傻逼"}}).at("data").at("isDirty").as_bool()) << work;
    auto channel =
        TextOf(russet.Message("JOIN_CHANNEL", {{"channelName", "Island_" + russet.id}}).at("data").as_object(), "channelId");
    auto say = [&](const string& text) {
        return TextOf(russet.Message("SEND_MESSAGE", {{"conversationId", channel}, {"content", text}}), "code");
    };
    // In the chat a rude word is refused with a code of its own, while names and messages are kept
    // and starred.
    EXPECT_EQ(say("shit"), "400");
    EXPECT_EQ(say(string(81, 'x')), "4130");
    // Counts the lines that get through in a row. Only a refusal ends the loop, so it relies on
    // there being a limit.
    int said = 0;
    while (say("hello") == "200") ++said;
    EXPECT_EQ(said, 4) << "then he has to wait";
    Pass(5 * Clock::Second);
    EXPECT_EQ(say("hello"), "200");
}

TEST_F(Manners, OnlyPlayersThemselvesApplyAndOnlyTheServicesMakeThemWait) {
    auto chief = Meet("chief01"), slate = Meet("slate01"), amber = Meet("amber01");
    auto guild = chief.Add("LCGuildData", {{"GuildName", "Reds"}, {"UIDNum", "12"}, {"IsNeedPermission", false}});
    // Wraps states by player as the column holds them: {"memberPermissonStateDict":{"id":2}},
    // again as text.
    auto applicants = [](const json::object& all) {
        return json::value(json::serialize(json::object{{"memberPermissonStateDict", all}}));
    };
    chief.Row("LCGuildData", guild);
    // Slate has not asked to join, so the chief can't put him on the waiting list.
    EXPECT_EQ(chief.Change("LCGuildData", guild, {{"WaitForPermissionMembers", applicants({{slate.id, 2}})}}), "1310");
    UserOf(chief, slate);
    // The chief tries to write a guild and a waiting time far in the future into slate's row. Both
    // must still read empty for slate.
    chief.Change("UserData", UserId(slate),
        {{"JoinGuildId", json::value(guild)}, {"GuildQuitCD", R"({"inCDState":true,"quitTime":"9000-01-01T00:00:00Z"})"}});
    EXPECT_EQ(Text(UserOf(slate, slate), "JoinGuildId") + Text(UserOf(slate, slate), "GuildQuitCD"), "");

    auto members = [](const vector<string>& ids) { return json::value(json::serialize(json::value_from(ids))); };
    amber.Row("LCGuildData", guild);
    // The guild was founded with IsNeedPermission false, so amber may add herself.
    EXPECT_EQ(amber.Change("LCGuildData", guild, {{"GuildMembers", members({chief.id, amber.id})}}), "200");
    chief.Row("LCGuildData", guild);
    EXPECT_EQ(chief.Change("LCGuildData", guild, {{"GuildMembers", members({chief.id})}}), "200");
    // The chief changed only the member list; the mark in amber's own row was written by the
    // services.
    EXPECT_EQ(Text(UserOf(amber, amber), "GuildQuitCD"), R"({"inCDState":true,"quitTime":"2026-05-01T02:00:00.000Z"})")
        << "removed, so she waits";

    // Amber tries to end her wait by writing to her own row. The join below shows that it had no
    // effect.
    amber.Change("UserData", UserId(amber), {{"GuildQuitCD", R"({"inCDState":false,"quitTime":"0001-01-01T00:00:00Z"})"}});
    auto join = [&] {
        // The chief has changed the guild since her last look, so she reads it again before each
        // try.
        amber.Row("LCGuildData", guild);
        return amber.Change("LCGuildData", guild, {{"GuildMembers", members({chief.id, amber.id})}});
    };
    EXPECT_EQ(join(), "1310") << "she can't shorten it";
    Pass(Clock::Day);
    SignIn(amber);
    EXPECT_EQ(join(), "200");
}

TEST_F(Manners, GiftsForOthersAreWhatTheGameGives) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    auto id = UserId(russet);
    // Strangers' invitations would be dropped whole, and then the limits below would not be
    // tested.
    Befriend(russet, thief);
    UserOf(thief, russet);
    // The entry carries a member that no invitation has, 50,000 letters long. Thirty of them make
    // about 1.5 million.
    json::object entry{{"friendUserId", thief.id}, {"guildId", "g1"}, {"rest", string(50'000, 'x')}};
    thief.Change("UserData", id, {{"FriendInviteGuilds", json::serialize(json::array(30, json::value(entry)))}});
    auto invitations = Lists::Entries(Text(UserOf(russet, russet), "FriendInviteGuilds"));
    // Of the thirty entries ten remain, and of each only the two known members, so "rest" is gone.
    EXPECT_EQ(invitations.size(), 10u);
    EXPECT_EQ(invitations[0].as_object().size(), 2u);
}

static json::value FieldList(const vector<string>& ids) {
    return json::value(json::serialize(json::object{{"UIds", json::value_from(ids)}}));
}

TEST_F(Manners, WhoHasWateredGetsAHarvestForEachFieldAndNothingElse) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    EXPECT_EQ(russet.Add("FriendShipWateringData", {{"WateredUserUId", thief.id}, {"FarmUId", FieldList({"f1"})}}), "403")
        << "a stranger";
    Befriend(russet, thief);
    // Russet waters three fields of the thief, who later owes a share for those he has reaped.
    auto water = russet.Add("FriendShipWateringData", {{"WateredUserUId", thief.id}, {"FarmUId", FieldList({"f1", "f2", "f3"})}});
    // The thief writes a reward into russet's row; what comes back is what russet then reads
    // there.
    auto leave = [&](const json::array& items) {
        UserOf(thief, russet);
        thief.Change("UserData", UserId(russet),
            {{"WaterRewardItems", json::serialize(json::array{{{"fromUserId", thief.id}, {"itemCounts", items}}})}});
        return Text(UserOf(russet, russet), "WaterRewardItems");
    };
    auto wheat = [](int count) { return json::object{{"ItemId", "1101"}, {"Count", count}}; };
    // The entry expected in russet's row, with wheat alone. The checks compare parsed values,
    // since the order of members in an object doesn't matter.
    auto left = [&](int count) {
        return json::serialize(json::array{{{"fromUserId", thief.id}, {"itemCounts", json::array{wheat(count)}}}});
    };
    EXPECT_EQ(leave({wheat(2)}), "") << "he has not reaped yet";
    thief.Row("FriendShipWateringData", water);
    // The list shrinks from f1, f2, f3 to f3, which means that two fields have been reaped.
    EXPECT_EQ(thief.Change("FriendShipWateringData", water, {{"FarmUId", FieldList({"f3"})}}), "200");
    // He claims a debt of 1000. The 4 that comes out below shows that this number isn't believed.
    thief.Change("FriendShipWateringData", water, {{"Owed", 1000}});
    EXPECT_EQ(leave({{{"ItemId", "5002"}, {"Count", 2}}, {{"ItemId", "1201"}, {"Count", 1}}}), "")
        << "shells and flour don't grow";
    // He offers 10,000 wheat and gets 4 through, two for each of the two fields; the other item
    // falls away.
    EXPECT_EQ(json::parse(leave({wheat(10'000), {{"ItemId", "5001"}, {"Count", 3}}})), json::parse(left(4))) << "two fields";
    // The two fields are paid for by now, so another 6 add nothing.
    EXPECT_EQ(json::parse(leave({wheat(6)})), json::parse(left(4))) << "once";
    // An empty list from the thief doesn't take away what russet has already been given.
    EXPECT_EQ(json::parse(leave({})), json::parse(left(4))) << "what lies there is his";
}

TEST_F(Manners, AFieldIsWateredOnceAndRipplesByEveryGuestEachDay) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), maple = Meet("maple01");
    // Maple has both guests as friends, without which neither could water there.
    maple.Change(
        "UserData", UserId(maple), {{"Friends", json::serialize(json::array{json::value(russet.id), json::value(slate.id)})}});
    // Makes an empty row first and asks for the fields in a second step, then returns those that
    // were granted.
    auto pour = [&](const Player& guest, const string& host, const vector<string>& fields) {
        auto row = guest.Add("FriendShipWateringData", {{"WateredUserUId", json::value(host)}});
        guest.Row("FriendShipWateringData", row);
        EXPECT_EQ(guest.Change("FriendShipWateringData", row, {{"FarmUId", FieldList(fields)}}), "200");
        return Text(guest.Row("FriendShipWateringData", row), "FarmUId");
    };
    EXPECT_EQ(pour(russet, maple.id, {"f1", "f2"}), R"({"UIds":["f1","f2"]})");
    // Russet has watered f2 already, so of f2 and f3 slate gets f3 alone.
    EXPECT_EQ(pour(slate, maple.id, {"f2", "f3"}), R"({"UIds":["f3"]})");
    EXPECT_EQ(pour(russet, "GM001", {"I1"}), R"({"UIds":["I1"]})");
    // The same field I1 is granted to the second guest too, since for this host each guest counts
    // by himself.
    EXPECT_EQ(pour(slate, "GM001", {"I1"}), R"({"UIds":["I1"]})");
    auto ofRipple = [&] { return slate.Find("FriendShipWateringData", "WateredUserUId = ?", {"GM001"}); };
    ASSERT_EQ(ofRipple().size(), 1u) << "each sees his own";
    Pass(Clock::Day);
    // The row is still there a day later, but its list is empty, so the guest can water again.
    EXPECT_EQ(Text(ofRipple()[0].as_object(), "FarmUId"), R"({"UIds":[]})");
    auto ofMaple = [&](const Player& reader) {
        // All rows as one text, so that an id would be found in whatever column it stood.
        return json::serialize(reader.Find("FriendShipWateringData", "WateredUserUId = ?", {json::value(maple.id)}));
    };
    auto seen = ofMaple(slate);
    EXPECT_NE(seen.find("f1"), string::npos) << "all see which fields are wet";
    EXPECT_EQ(seen.find(russet.id), string::npos) << "but not who has watered them";
    // Searching by the hidden column finds nothing either, or a guess could be confirmed that way.
    EXPECT_TRUE(slate.Find("FriendShipWateringData", "UserUId = ?", {json::value(russet.id)}).empty());
    // Maple, whose fields they are, does read who came.
    EXPECT_NE(ofMaple(maple).find(russet.id), string::npos);
}

TEST_F(Manners, WhatIsTakenIsToldAndWhatIsDeletedIsGone) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto plan = [](int index, const char* code) { return json::object{{"ShowIndex", index}, {"Code", code}, {"IsShare", true}}; };
    // Both ask for the same code. The first keeps it, the second gets the next number with the
    // same ending: 00000001 becomes 00000002, and a1 stays.
    auto first = russet.Add("BuildBlueprint", plan(1, "00000001a1")), second = slate.Add("BuildBlueprint", plan(1, "00000001a1"));
    EXPECT_EQ(Text(russet.Row("BuildBlueprint", first), "Code"), "00000001a1");
    EXPECT_EQ(Text(slate.Row("BuildBlueprint", second), "Code"), "00000002a1") << "the first has the other";

    auto channel =
        TextOf(slate.Message("JOIN_CHANNEL", {{"channelName", "Island_" + slate.id}}).at("data").as_object(), "channelId");
    russet.Message("SEND_MESSAGE", {{"conversationId", channel}, {"content", "I was here"}});
    // Lines by GM001 are left out, so only what russet said is counted.
    auto said = [&] { return town->world.ReadOne("SELECT count(*) FROM ChatMessages WHERE sender != 'GM001'"); };
    EXPECT_EQ(said(), 1);
    Close(russet);
    // Closing the account leaves the line standing for now; it is gone after the fifteen days.
    EXPECT_EQ(said(), 1);
    PassDays(15);
    EXPECT_EQ(said(), 0);
    // The tables come from the database's own schema, so one that is added later is searched as
    // well.
    for (auto& row : town->world.Read("SELECT name FROM sqlite_schema WHERE type = 'table'"))
        for (auto& cells : town->world.Read("SELECT * FROM \"" + TextOf(row[0]) + "\"")) {
            cells[0] = nullptr;    // its own id, which may be the same by chance
            EXPECT_EQ(json::serialize(cells).find(russet.id), string::npos) << row[0];
        }
}
