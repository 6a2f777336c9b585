/*
 * Signs players in over wires of their own, lets them send writes that the game itself would not,
 * and compares both the answer's code and the row kept afterwards. A player turns each step into a
 * POST with his token; adding a row gives back its id, or the code when refused. Columns that hold
 * lists or objects carry them as JSON inside a string. Within a test the steps build on each
 * other: guilds, friendships, blocks and used-up allowances from earlier lines decide what later
 * ones expect.
 */
#include "Limits.h"
#include "Network.test.h"
#include "Rights.h"

/// What a changed game sends, over real connections, and what the services have stored afterwards.
struct Attacks : Network {
    // One signed-in player. Add, Change, Row and Remove come from the base, which is given this
    // type; the player himself supplies the connection, the token and Say.
    struct Player : Statements<Player> {
        Player(const Attacks& test, const string& name) : test(test), wire(test.Connect()) {
            // Must come before Add, whose request needs the token.
            std::tie(id, token) = test.Meet(name);
            user = Add("UserData", {{"UserName", json::value(name)}, {"PlayerName", json::value(name)}, {"Level", 5}});
        }
        json::object Say(const string& path, const json::value& body) const {
            return json::parse(wire->Ask("POST", path, test.Headers(token), json::serialize(body))).as_object();
        }
        string Get(const string& table, const string& row, const char* column) const { return TextOf(Row(table, row), column); }
        // The result is the code from Change, such as "200" or "403"; what was read is dropped. A
        // test that wants to know what was stored has to call Get afterwards.
        string Write(const string& table, const string& row,
            const json::object& values) const {    // after reading it, as the game does
            Row(table, row);
            return Change(table, row, values);
        }
        const Attacks& test;
        // Owned by the player, so he cannot be copied: the helpers below take him by reference.
        std::unique_ptr<Wire> wire;
        string id, token, user;
    };
    // JSON packed into a string, the form in which these columns travel: a list of one id goes out
    // as the text ["id"], not as an array.
    static json::value Text(const json::value& value) { return json::value(json::serialize(value)); }
    static json::value Ids(const vector<string>& all) { return Text(json::value_from(all)); }
    // Names from first up to but without end: Fields(0, 1) holds only I0, and Fields(0, 0) is an
    // empty list, which the water test uses to clear a row.
    static json::value Fields(int first, int end) {
        json::array all;
        for (int i = first; i < end; ++i) all.push_back(json::value("I" + std::to_string(i)));
        return Text({{"UIds", all}});
    }
};

TEST_F(Attacks, GuildPointsAreEarnedOnceAndStay) {
    Player russet(*this, "russet01"), slate(*this, "slate01"), thief(*this, "thief01");
    auto found = [](const Player& who, const char* name) {
        return who.Add("LCGuildData", {{"GuildName", name}, {"IsNeedPermission", false}});
    };
    // Sends the points per member together with an invented total of 9999 and returns the total
    // that is stored. None of the results below is 9999, so the total has to come from the points
    // alone.
    auto earn = [](const Player& who, const string& guild, const json::object& points) {
        who.Write(
            "LCGuildData", guild, {{"GuildMembersIntegral", Text({{"MembersIntegral", points}})}, {"GuildIntegral", "9999"}});
        return who.Get("LCGuildData", guild, "GuildIntegral");
    };
    auto reds = found(russet, "Reds"), blues = found(slate, "Blues");
    // He joins by writing the list with himself added. Without this step the points he sends below
    // would not be those of a member.
    EXPECT_EQ(thief.Write("LCGuildData", reds, {{"GuildMembers", Ids({russet.id, thief.id})}}), "200");
    EXPECT_EQ(earn(russet, reds, {{russet.id, 30}}), "30");
    EXPECT_EQ(earn(thief, reds, {{thief.id, -1000}, {russet.id, 0}}), "30") << "nobody can lose what his guild has";
    // 30 were there and 160 of the 1000 count, which makes 190. The next line sends one point more
    // and the total stays.
    EXPECT_EQ(earn(thief, reds, {{thief.id, 1000}}), "190") << "as much as a week can bring";
    EXPECT_EQ(earn(thief, reds, {{thief.id, 1}}), "190");
    EXPECT_EQ(thief.Write("LCGuildData", blues, {{"GuildMembers", Ids({slate.id, thief.id})}}), "200");
    // 160 would fit into a fresh week, but he has used his up with the Reds. The allowance belongs
    // to the player and not to the guild, so the Blues stay at 0.
    EXPECT_EQ(earn(thief, blues, {{thief.id, 160}}), "0") << "he has brought all of it to the others";
}

TEST_F(Attacks, CallsForHelpCostNobodyWhatHeDidNotMeanToGive) {
    Player thief(*this, "thief01"), russet(*this, "russet01"), slate(*this, "slate01");
    auto guild = thief.Add("LCGuildData", {{"GuildName", "Reds"}, {"IsNeedPermission", false}});
    // One joins at a time, each writing the list as it stands plus himself: the list of two is
    // sent by russet, the list of three by slate.
    for (auto& members : {vector{thief.id, russet.id}, vector{thief.id, russet.id, slate.id}})
        (members.size() == 2 ? russet : slate).Write("LCGuildData", guild, {{"GuildMembers", Ids(members)}});
    auto ask = [&](const char* item, int count) {
        return thief.Add("HelpItems",
            {{"HelpId", json::value(thief.id + "_" + item)}, {"ItemId", item}, {"ItemCount", count}, {"HelpCount", 0}});
    };
    // The three codes are joined into one text, so each of the three calls has to be refused: the
    // wrong item, the count of 500 and the empty item.
    EXPECT_EQ(ask("5006", 1) + ask("1101", 500) + ask("", 1), "403403403") << "diamonds, a mountain of wheat";
    EXPECT_EQ(
        thief.Add("HelpItems_Ship", {{"HelpId", json::value(thief.id + "_Ship")}, {"ItemId", "5006"}, {"ItemCount", 1}}), "403");
    auto wheat = ask("1101", 3);
    // A refusal is a code of three or four digits, while a row's id has twelve characters. The
    // rest of the test needs the row, so it stops here without one.
    ASSERT_EQ(wheat.size(), 12u);
    // The answer is not looked at; what counts is that the row still reads 1101 and 3, joined
    // below as "11013".
    thief.Write("HelpItems", wheat, {{"ItemId", "5006"}, {"ItemCount", 900}});
    EXPECT_EQ(russet.Get("HelpItems", wheat, "ItemId") + russet.Get("HelpItems", wheat, "ItemCount"), "11013")
        << "who sees wheat gives wheat";

    // Besides the count and the givers, each call claims that slate gave 900 of 5006 and that 3
    // were received. The checks after the calls show which of this is kept.
    auto give = [&](const Player& who, int count, const vector<string>& givers) {
        return who.Write("HelpItems", wheat,
            {{"HelpCount", count}, {"ReceiveCount", 3},
                {"HelpUserItems", Text({{"userUId", slate.id}, {"itemId", "5006"}, {"count", 900},
                                      {"helpUserUIdList", json::value_from(givers)}})}});
    };
    // From 0 to 3 in one step is refused as stale; the same giver may then go from 0 to 1, but not
    // on to 2 by naming himself twice.
    EXPECT_EQ(give(russet, 3, {russet.id}), "1310") << "one each";
    EXPECT_EQ(give(russet, 1, {russet.id}), "200");
    EXPECT_EQ(give(russet, 2, {russet.id, russet.id}), "1310") << "once";
    // The stored gift names russet, the item asked for and a count of 1, whatever the call
    // claimed. Parsed values are compared, so the order of the keys does not matter.
    EXPECT_EQ(json::parse(thief.Get("HelpItems", wheat, "HelpUserItems")),
        (json::value{
            {"userUId", russet.id}, {"itemId", "1101"}, {"count", 1}, {"helpUserUIdList", json::array{json::value(russet.id)}}}));
    EXPECT_EQ(thief.Get("HelpItems", wheat, "ReceiveCount"), "");
}

TEST_F(Attacks, WaterReachesOnlyWhatItCan) {
    Player maple(*this, "maple01"), thief(*this, "thief01"), russet(*this, "russet01");
    // Both have to be among her friends before they water; the block further down takes this away
    // from russet again.
    maple.Change("UserData", maple.user, {{"Friends", Ids({thief.id, russet.id})}});
    auto pours = thief.Add("FriendShipWateringData", {{"WateredUserUId", json::value(maple.id)}});
    auto pour = [&](int first, int end) {
        return thief.Write("FriendShipWateringData", pours, {{"FarmUId", Fields(first, end)}});
    };
    EXPECT_EQ(pour(0, 900), "413") << "no island has so many";
    EXPECT_EQ(pour(0, 150), "200");
    EXPECT_EQ(pour(0, 0), "200");
    // Emptying the list in between does not give the water back: the first 150 still count, and
    // 150 more are over the day's limit.
    EXPECT_EQ(pour(0, 150), "4290") << "nor so much water in a day";

    auto own = russet.Add("FriendShipWateringData", {{"WateredUserUId", json::value(maple.id)}, {"FarmUId", Fields(0, 1)}});
    // She takes the one field off the list and claims that nothing is owed. The row then says 1,
    // the number of fields taken, and not the 0 she sent.
    maple.Write("FriendShipWateringData", own, {{"FarmUId", Fields(0, 0)}, {"Owed", 0}});
    EXPECT_EQ(maple.Get("FriendShipWateringData", own, "Owed"), "1") << "whatever travels along";
    maple.Change("UserData", maple.user, {{"BlockedList", Ids({russet.id})}});
    EXPECT_EQ(russet.Write("FriendShipWateringData", own, {{"FarmUId", Fields(0, 1)}}), "403") << "blocked since";

    russet.Change("UserData", russet.user,
        {{"WaterRewardItems", Text({{{"fromUserId", maple.id}, {"itemCounts", {{{"ItemId", "1101"}, {"Count", 9}}}}}})}});
    EXPECT_EQ(Lists::Entries(russet.Get("UserData", russet.user, "WaterRewardItems")).size(), 0u)
        << "only friends leave gifts there";
}

TEST_F(Attacks, CardsNotesAndBlocksAreTheirOwners) {
    Player russet(*this, "russet01"), slate(*this, "slate01"), thief(*this, "thief01");
    auto card = russet.Add("PlayerCustomization", {{"BackgroundId", "own"}, {"Stickers", "[]"}});
    auto note = slate.Add(
        "PlayerMessage", {{"ReceiverId", json::value(russet.id)}, {"Content", "hello"}, {"SendTime", "2999-01-01T00:00:00Z"}});
    // Times in this form sort as text, so "2999..." would fail here; a time set on arrival passes.
    EXPECT_LT(russet.Get("PlayerMessage", note, "SendTime"), "2100") << "no note is from the future";
    russet.Change("UserData", russet.user, {{"BlockedList", Ids({thief.id})}});
    EXPECT_EQ(thief.Write("PlayerCustomization", card, {{"BackgroundId", "mine"}}), "403");
    // russet is the one the note was sent to and thief a stranger; only slate wrote it, so both
    // are refused.
    for (auto* who : {&russet, &thief})
        EXPECT_EQ(who->Write("PlayerMessage", note, {{"Content", "I was wrong"}}), "403") << "nobody writes for another";
    EXPECT_EQ(thief.Remove("PlayerMessage", note), "403");
    EXPECT_EQ(thief.Write("UserData", russet.user, {{"BlockedList", "[]"}, {"MessagePermission", 0}, {"Likes", 1}}), "403");
    EXPECT_EQ(thief.Add("PlayerMessage", {{"ReceiverId", json::value(russet.id)}, {"Content", "hello"}}), "403");
    // Four columns in one text. The last one, Likes, has to be empty, for the expected text ends
    // with the blocked list.
    EXPECT_EQ(russet.Get("PlayerCustomization", card, "BackgroundId") + russet.Get("PlayerMessage", note, "Content") +
                  russet.Get("UserData", russet.user, "BlockedList") + russet.Get("UserData", russet.user, "Likes"),
        "ownhello" + TextOf(Ids({thief.id})));

    auto letter = russet.Add("LCEmailData", {{"Title", "gift"}, {"InfoMembers", Ids({russet.id})},
                                                {"Items", Text({{"itemList", {{{"ItemId", "5006"}, {"Count", 5}}}}})}});
    EXPECT_TRUE(thief.Row("LCEmailData", letter).empty());
    EXPECT_EQ(thief.Write("LCEmailData", letter, {{"InfoMembers", Ids({thief.id})}}), "403");
    // Answered with 200, yet russet stays on the list, as the next line shows. The code alone
    // would not tell.
    EXPECT_EQ(thief.Write("LCEmailData", letter, {{"InfoMembers", "[]"}}), "200");
    EXPECT_EQ(russet.Get("LCEmailData", letter, "InfoMembers"), TextOf(Ids({russet.id}))) << "hers still";
}

/// A row is written anew whole: a few letters beside a large picture would fill the journal, and all others would wait.
TEST_F(Attacks, SmallWishesWriteLittle) {
    Player thief(*this, "thief01");
    auto picture = thief.Add(
        "TextureData", {{"TextureID", json::value("UserMap_" + thief.id + "_1")}, {"ImageBase64", string(3'900'000, 'x')}});
    // Taken after the picture is stored, so that its first writing does not count.
    auto before = services->BytesWritten();
    auto start = std::chrono::steady_clock::now();
    string code;
    // The text changes between one and two letters, so each call differs from the one before and
    // none can be skipped as unchanged. Only the last code is kept: by then the limit must have
    // been reached.
    for (int i = 0; i < 100; ++i) code = thief.Change("TextureData", picture, {{"ChannelType", string(size_t(i % 2 + 1), 'x')}});
    EXPECT_EQ(code, "4292");
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    // A hundred whole rows would be 390 MB, and twice that with the journal. Allowed are 100 MB at
    // once plus the rate for the time that passed, doubled because each row is written in both
    // places.
    EXPECT_LT(double(services->BytesWritten() - before), 100e6 + 2 * Limits::BytesASecond * seconds.count()) << "row and journal";
}
