/*
 * Plays several players against one running town and checks which rows each of them may see, make,
 * change or remove. Add answers an id of twelve characters or the code of a refusal, Change and
 * Remove answer a code, and Find gives rows or the pair "refused" and a code. Most tests write as
 * one player and read back as another, since an accepted change may still have lost some of its
 * columns. Whoever changes what others have touched must have read it before, or gets 1310; that
 * is why so many changes follow a Row or UserOf. Some rows go straight into town->tables or
 * town->world, past the rules that players meet.
 */
#include "Rights.h"
#include "Visitors.test.h"

struct Rows : TownTest {
    string Text(const json::object& row, const char* column) { return TextOf(row, column); }
    // The id of a comes first. The one test that uses it passes the visitor first and the owner of
    // the row second.
    static string Both(const Player& a, const Player& b) { return "Friend_" + a.id + "_" + b.id; }
};

// All private and public values are written by russet and then read by slate. A hidden column
// doesn't refuse the row: it reads as empty text while its neighbours still show.
TEST_F(Rows, ShowOthersOnlyWhatTheyMaySee) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    // Neither BlockedList nor FriendChatChannels names slate here. The checks that he reads both
    // as empty rest on that.
    russet.Change("UserData", UserId(russet),
        {{"Friends", "[\"a\"]"}, {"ErrorLog", "log"}, {"GuildQuitCD", "{}"}, {"Signature", "hello"},
            {"BlockedList", "[\"somebody\"]"}, {"FriendChatChannels", R"({"somebody":"Friend_x_y"})"}});
    russet.Change("GameSaveData", russet.id,
        {{"DataFactory_ItemDiskData", "gold"}, {"DataFactory_BuildingDiskData", "house"}, {"DataFactory_SLGDiskData", "farm"}});

    auto seen = UserOf(slate, russet);
    EXPECT_EQ(Text(seen, "Signature"), "hello");
    // This column isn't emptied like the others: the public id stands where the login name was.
    EXPECT_EQ(Text(seen, "UserName"), russet.id) << "the login name is private";
    for (auto* column : {"Friends", "ErrorLog", "GuildQuitCD"}) EXPECT_EQ(Text(seen, column), "") << column;
    for (auto* column : {"BlockedList", "FriendChatChannels"}) EXPECT_EQ(Text(seen, column), "") << "nothing about slate";
    EXPECT_EQ(Text(slate.First("UserData", "WendleGameSystemUserId = ?", {"GM001"}), "UserName"), "GM001");

    // No test has written this island or this farm. They come with a new town, like the one letter
    // and the one announcement counted below.
    EXPECT_NE(Text(slate.Row("GameSaveData", "GM001"), "DataFactory_BuildingDiskData").find("buildingObjectId"), string::npos)
        << "her island can be visited from the first day";
    EXPECT_NE(Text(slate.Row("GameSaveData", "GM001"), "DataFactory_SLGDiskData").find("1106"), string::npos)
        << "her pumpkins are thirsty";
    EXPECT_EQ(slate.Find("LCEmailData").size(), 1u) << "a letter for everybody";
    EXPECT_EQ(slate.Find("Announcement").size(), 1u);

    auto visited = slate.Row("GameSaveData", russet.id);
    // Joined texts check two columns at once: "house" and "farm" are the two records of
    // VisitedRecords, and the next line wants both others empty.
    EXPECT_EQ(Text(visited, "DataFactory_BuildingDiskData") + Text(visited, "DataFactory_SLGDiskData"), "housefarm");
    EXPECT_EQ(Text(visited, "DataFactory_ItemDiskData") + Text(visited, "UserName"), "");

    // What is hidden can't be found out by asking for it either.
    EXPECT_TRUE(slate.Find("UserData", "UserName = ?", {"russet01"}).empty());
    EXPECT_TRUE(slate.Find("GameSaveData", "UserName = ?", {"russet01"}).empty());
    // The stored "log" sorts after "l", so an answer to this condition would tell something of a
    // text that reading hides. A forbidden condition is refused as a whole here, while one on the
    // login name just finds nothing.
    EXPECT_EQ(slate.Find("UserData", "ErrorLog >= ?", {"l"}), (json::array{"refused", "403"}));
    EXPECT_EQ(slate.Find("UserData", "createUserId = ?", {russet.id}), (json::array{"refused", "403"}));
    EXPECT_EQ(slate.Find("GameSaveData", "DataFactory_ItemDiskData >= ?", {"g"}), (json::array{"refused", "404"}));
    // Tables that are not for players answer 404 and not 403, as if there were none of that name.
    for (auto* table : {"Accounts", "Tokens", "sqlite_master", "LastId", "Settings", "GameSaveData_Records", "Events"})
        EXPECT_EQ(slate.Find(table), (json::array{"refused", "404"})) << table;

    // One entry on one side is enough. Only slate blocks, yet each of the two loses the other's
    // save, and Row then gives an empty object.
    slate.Change("UserData", UserId(slate), {{"BlockedList", json::serialize(json::array{json::value(russet.id)})}});
    EXPECT_TRUE(slate.Row("GameSaveData", russet.id).empty()) << "neither visits the other";
    EXPECT_TRUE(russet.Row("GameSaveData", slate.id).empty());

    auto nobody = Nobody();
    EXPECT_EQ(nobody.Find("UserData"), (json::array{"refused", "401"}));
    // No player of this test has made a team, so the count is just that of the teams in Design.
    EXPECT_EQ(nobody.Find("ParticipateAnimal").size(), Design::Rows(Design::Teams).size())
        << "the teams load before anybody signs in";
}

TEST_F(Rows, GiveAnIslandOnlyToWhomItsOwnerLetsIn) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    russet.Change("GameSaveData", russet.id, {{"DataFactory_BuildingDiskData", "house"}});
    // Asks in two ways, by a condition on the owner and by the id of the row, because both lead to
    // the same island. A player's save has the player's own id, so russet.id serves for both.
    auto isSeen = [&](const Player& guest) {
        auto row = guest.First("GameSaveData", "WendleGameSystemUserId = ?", {russet.id});
        return Text(row, "DataFactory_BuildingDiskData") == "house" && !guest.Row("GameSaveData", russet.id).empty();
    };
    EXPECT_TRUE(isSeen(thief));
    russet.Change("UserData", UserId(russet), {{"RefusesVisitors", true}});
    // Friends is a text that each player writes into his own row, so naming russet there proves
    // nothing. What opens the island in the end is Befriend, which takes both.
    thief.Change("UserData", UserId(thief), {{"Friends", json::serialize(json::array{json::value(russet.id)})}});
    EXPECT_FALSE(isSeen(thief)) << "whatever he calls himself";
    EXPECT_EQ(Text(UserOf(thief, russet), "PlayerName"), "russet cat") << "rankings and cards still name him";
    EXPECT_TRUE(isSeen(russet));
    // The picture bears russet's id in its TextureID and follows the island's setting: closed to
    // thief, open to its owner.
    auto picture = russet.Add("TextureData", {{"TextureID", "UserMap_" + russet.id + "_0_Preview"}, {"ImageBase64", "x"}});
    EXPECT_TRUE(thief.Row("TextureData", picture).empty()) << "nor a picture of it";
    EXPECT_FALSE(russet.Row("TextureData", picture).empty());
    Befriend(russet, slate);
    EXPECT_TRUE(isSeen(slate));
}

TEST_F(Rows, OfOlderGamesAreStillTheirPlayers) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    // An older row may name its player in either of these columns, and each must be enough to make
    // it his.
    for (auto* column : {"WendleGameSystemUserId", "SystemUserName"}) {
        // The ids become "0W" and "0S", from the first letter of the column. Neither is the id of
        // russet, so ownership can't come from there.
        string id = string("0") + column[0];
        // This goes in through the tables and not through a player's Add, which would choose the
        // id and fill in the owner by itself.
        town->tables.Add(
            Table::Get("GameSaveData"), {{column, json::value(russet.id)}, {"DataFactory_ItemDiskData", "hers"}}, id);
        EXPECT_EQ(russet.First("GameSaveData", column + string(" = ?"), {russet.id})["DataFactory_ItemDiskData"], "hers");
        EXPECT_EQ(russet.Change("GameSaveData", id, {{"DataFactory_ItemDiskData", "new"}}), "200");
        EXPECT_EQ(thief.Change("GameSaveData", id, {{"DataFactory_ItemDiskData", "stolen"}}), "403");
        EXPECT_EQ(russet.Row("GameSaveData", id)["DataFactory_ItemDiskData"], "new");
    }
}

TEST_F(Rows, AreWrittenByTheirOwnersAlone) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    russet.Change("GameSaveData", russet.id, {{"DataFactory_ItemDiskData", "gold"}});
    EXPECT_EQ(thief.Change("GameSaveData", russet.id, {{"DataFactory_ItemDiskData", ""}}), "403");
    EXPECT_EQ(thief.Remove("GameSaveData", russet.id), "403");
    // Three ways to miss: an unknown row is 404, a column name with quotes and blanks in it is
    // 400, and a plain name that the table doesn't have is 404 again.
    EXPECT_EQ(thief.Change("GameSaveData", "0123456789ab", {{"DataFactory_ItemDiskData", ""}}), "404");
    EXPECT_EQ(thief.Change("GameSaveData", thief.id, {{"DataFactory_Item'; --", ""}}), "400");
    EXPECT_EQ(thief.Change("GameSaveData", thief.id, {{"Gold", ""}}), "404");

    // Whose a row is stands in the token, whatever the columns claim.
    struct {
        // The owner is the column that says whose the row is. The first of the values also serves
        // as the change that thief tries later.
        const char *table, *owner;
        json::object values;
    } cases[] = {{"FishingRankingData", "SystemUserName", {{"PlayerScore", 5.5}}},
        {"ProductionRankingData", "SystemUserName", {{"ProductionPoints", 7}}},
        {"BuildBlueprint", "WendleGameSystemUserId",
            {{"ShowIndex", 1}, {"Code", "00000001b1"}, {"IsShare", true}, {"SLGDiskData", "{}"}}},
        {"TextureData", "CreatorUserId", {{"ImageBase64", "x"}, {"TextureID", "Blueprint_00000001b1_0_0"}}},
        {"LandscapingData", "CreatorUserId", {{"UId", "u"}, {"IsPublicShare", true}}},
        {"ParticipateAnimal", "WendleGameSystemUserId", {{"UserName", "red"}, {"UserType", 1}}}};
    // The order of the cases counts: russet must have the blueprint with Code 00000001b1 before
    // the picture that names this code in its TextureID.
    for (auto& [table, owner, values] : cases) {
        auto claimed = values;
        // The request names thief as the owner, but it is sent with russet's token. The stored row
        // must name russet.
        claimed[owner] = thief.id;
        auto id = russet.Add(table, claimed);
        // Anything shorter than an id is the code of a refusal. The checks below need a real row,
        // so the test ends here without one.
        ASSERT_EQ(id.size(), 12u) << table << id;
        EXPECT_EQ(Text(russet.Row(table, id), owner), russet.id) << table;
        // For FishingRankingData this is PlayerScore with 5.5, the very value that russet has
        // sent. A change that would alter nothing is refused to a stranger all the same.
        auto column = values.begin()->key();
        auto& value = values.begin()->value();
        EXPECT_EQ(thief.Change(table, id, {{column, value}}), "403") << table;
        EXPECT_EQ(thief.Remove(table, id), "403") << table;
        // The same player sends the same content again and gets the first id back, so a repeated
        // request leaves no second row.
        EXPECT_EQ(russet.Add(table, claimed), id) << table << ": the answer was lost, so the row comes twice";
    }
    // Others can find a shared blueprint by its code, but the "{}" that russet stored in
    // SLGDiskData reads as empty for them.
    EXPECT_EQ(Text(thief.First("BuildBlueprint", "(Code = ?) And (IsShare = ?)", {"00000001b1", true}), "SLGDiskData"), "");
    EXPECT_EQ(thief.Add("TextureData", {{"TextureID", "UserMap_" + russet.id + "_0_0_0_0__MainTex"}}), "403");
    // The first code belongs to russet and the second to no blueprint at all. Both are refused, so
    // a picture can't be put in place before its blueprint exists.
    for (auto* taken : {"Blueprint_00000001b1_1_0", "Blueprint_00000002b2_0_0"})
        EXPECT_EQ(thief.Add("TextureData", {{"TextureID", taken}}), "403") << "a picture of what is not his";
    for (auto* table : {"Announcement", "LastTestUser"}) EXPECT_EQ(thief.Add(table, json::object()), "403") << table;

    // A second UserData row is never made: Add answers the id of the one that thief has, whoever
    // the request names.
    auto user = thief.Add("UserData", {{"PlayerName", "again"}, {"WendleGameSystemUserId", russet.id}});
    EXPECT_EQ(user, UserId(thief)) << "one row for each account";
    thief.Change("UserData", user,
        {{"IsBan", true}, {"Likes", 99}, {"UserName", "GM001"}, {"WendleGameSystemUserId", "GM001"}, {"Level", 6}});
    auto row = UserOf(thief, thief);
    // Four texts in a row: IsBan and Likes are still empty, UserName is still "thief01", and Level
    // is 6. What he may not write is left out without a word, and the rest of the same change is
    // stored.
    EXPECT_EQ(Text(row, "IsBan") + Text(row, "Likes") + Text(row, "UserName") + Text(row, "Level"), "thief016");
}

TEST_F(Rows, LetVisitorsLeaveSmallThings) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto id = UserId(russet);
    json::object invitation{
        {"FriendInviteGuilds", json::serialize(json::array{{{"friendUserId", slate.id}, {"guildId", "g2"}}})}};
    // The answer isn't looked at, only that nothing is stored. The same invitation gets through
    // further down, once the two are friends.
    slate.Change("UserData", id, invitation);
    EXPECT_EQ(Text(UserOf(russet, russet), "FriendInviteGuilds"), "") << "a stranger's";
    Befriend(russet, slate);
    // This puts another friend's invitation there first, so that the test can tell adding from
    // replacing.
    russet.Change("UserData", id, {{"FriendInviteGuilds", R"([{"friendUserId":"other","guildId":"g1"}])"}});
    // Without this minute "updatedAt" could stay the same by chance, and the comparison below
    // would prove nothing.
    Pass(Clock::Minute);
    // Reading does two things here: it keeps the old "updatedAt", and it lets slate change the row
    // as he now knows it.
    auto before = UserOf(slate, russet);
    // One request mixes what a friend may leave with what he may not. It is accepted as a whole,
    // and each column is judged by itself.
    EXPECT_EQ(
        slate.Change("UserData", id,
            {{"Likes", 1}, {"PlayerName", "stolen"}, {"PlayerAvatarId", "default"},
                {"FriendChatChannels", json::serialize(json::object{{slate.id, Both(slate, russet)}, {"other", "Friend_a_b"}})},
                {"FriendInviteGuilds", json::serialize(json::array{{{"friendUserId", slate.id}, {"guildId", "g2"}}})},
                {"WaterRewardItems", json::serialize(json::array{{{"fromUserId", slate.id}, {"itemCounts", json::array()}}})},
                {"GuildQuitCD", "{}"}, {"JoinGuildId", "g2"}}),
        "200");
    auto row = UserOf(russet, russet);
    EXPECT_EQ(Text(row, "Likes"), "1");
    EXPECT_EQ(Text(row, "PlayerName"), "russet cat");
    // Two channels were sent, but only the one under slate's own id is kept. The one for "other"
    // is not his to write.
    EXPECT_EQ(Lists::Members(Text(row, "FriendChatChannels")).size(), 1u);
    // One invitation was there and one was sent: 1 + 1 = 2, although slate's list held nothing but
    // his own.
    EXPECT_EQ(Lists::Entries(Text(row, "FriendInviteGuilds")).size(), 2u) << "the other friend's invitation stays";
    // WaterRewardItems needs a watering first, and slate has done none. That he names himself in
    // "fromUserId" is not enough.
    EXPECT_EQ(Text(row, "WaterRewardItems") + Text(row, "GuildQuitCD") + Text(row, "JoinGuildId"), "") << "no watering, no guild";
    EXPECT_EQ(Text(row, "updatedAt"), Text(before, "updatedAt")) << "he was not online";
    // Likes stand at 1, and a visitor may add one at a time. A jump to 50 is answered as if he had
    // to read the row again.
    EXPECT_EQ(slate.Change("UserData", id, {{"Likes", 50}}), "1310");

    // Here russet is the one who waters, and slate owns the farm "f1".
    EXPECT_EQ(
        russet.Add("FriendShipWateringData", {{"WateredUserUId", slate.id}, {"FarmUId", R"({"UIds":["f1"]})"}}).size(), 12u);
    auto watering = Text(slate.First("FriendShipWateringData", "WateredUserUId = ?", {slate.id}), "objectId");
    // Whose farm it is may only take entries away: adding "f2" is refused, while emptying the list
    // is fine.
    EXPECT_EQ(slate.Change("FriendShipWateringData", watering, {{"FarmUId", R"({"UIds":["f1","f2"]})"}}), "403");
    EXPECT_EQ(slate.Change("FriendShipWateringData", watering, {{"FarmUId", R"({"UIds":[]})"}}), "200");
}

TEST_F(Rows, TellWhoWouldUndoAnothersChange) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto id = UserId(russet);
    // An operator's order changes the row behind the players' backs. It is neither russet's own
    // write nor a visitor's, so it makes what russet has read stale.
    auto change = [&](const char* column, const json::value& value) {
        auto order = json::parse(town->Order(json::serialize(json::object{
            {"order", "row"}, {"player", "russet01"}, {"table", "UserData"}, {"column", column}, {"value", value}})));
        EXPECT_EQ(order.at("ok"), true) << json::serialize(order);
    };
    // From here on russet knows the old Level. He doesn't read again until the check for "all or
    // nothing", so the order of these lines is what the test is about.
    UserOf(russet, russet);
    change("Level", 9);
    UserOf(slate, russet);
    slate.Change("UserData", id, {{"Likes", 1}});
    // Since russet's last look Level and Likes have moved, but Signature has not. Staleness is
    // judged for the columns that are asked for, not for the whole row.
    EXPECT_EQ(russet.Change("UserData", id, {{"Signature", "new"}}), "200") << "other columns do not matter";
    // Level was 9 by then and russet never saw it. That one column is enough to refuse the
    // Signature beside it.
    EXPECT_EQ(russet.Change("UserData", id, {{"Signature", "newer"}, {"Level", 6}}), "1310");
    EXPECT_EQ(Text(UserOf(russet, russet), "Signature"), "new") << "all or nothing";
    EXPECT_EQ(russet.Change("UserData", id, {{"Signature", "newer"}, {"Level", 10}}), "200") << "after reading it again";

    // After a restart nobody remembers: one's own row is accepted, a shared one must be read first.
    auto guild = russet.Add("LCGuildData", {{"GuildName", "Reds"}});
    // The town starts again on the same data. Ids and tokens still hold, so russet goes on without
    // signing in.
    Open();
    EXPECT_EQ(russet.Change("UserData", id, {{"Level", 11}}), "200");
    EXPECT_EQ(russet.Change("LCGuildData", guild, {{"GuildDesc", "new"}}), "1310");
    russet.Row("LCGuildData", guild);
    EXPECT_EQ(russet.Change("LCGuildData", guild, {{"GuildDesc", "new"}}), "200");
}

/// Counters belong to all: nobody can use them up, nor hold others back.
TEST_F(Rows, GiveEachANumberOfHisOwn) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    auto counter = Text(russet.First("UIDTable", "UIDKey = ?", {"UserUIDNumber"}), "objectId");
    // If the answer brings a row, its UID is the number given instead of the one asked for. With
    // no row the asked number stands. A refusal comes back as its code, and the last loop of this
    // test waits for one.
    auto draw = [&](const Player& who, int asked) {    // what he has got
        auto reply = who.Run("update", "UPDATE UIDTable SET UID = ? WHERE objectId = ?", {asked, json::value(counter)});
        auto& rows = reply.at("data");
        if (TextOf(reply, "code") != "200") return TextOf(reply, "code");
        return rows.is_array() && !rows.get_array().empty() ? TextOf(rows.get_array()[0].as_object(), "UID")
                                                            : std::to_string(asked);
    };
    auto mine = draw(russet, 1);
    set<string> numbers;
    for (int i = 0; i < 300; ++i) {
        // Reading before each draw keeps the asked number close to the counter, as the game would
        // do it.
        thief.Row("UIDTable", counter);
        numbers.insert(draw(thief, i + 2));
    }
    EXPECT_EQ(numbers.size(), 300u) << "each once";
    EXPECT_FALSE(numbers.contains(mine));
    // By now 2 is long gone, and slate has not read the counter at all. He must still not end up
    // with a number that thief has drawn.
    EXPECT_FALSE(numbers.contains(draw(slate, 2))) << "though others were faster";

    // The thief has drawn so many since that russet's number looks old.
    auto numberOf = [&](const Player& who) { return Text(UserOf(thief, who), "UIDNum"); };
    // What is sent is the drawn number with "35" behind it. Even a draw of one digit makes three
    // characters, the least that the next line allows.
    EXPECT_EQ(russet.Change("UserData", UserId(russet), {{"UIDNum", mine + "35"}}), "200");
    EXPECT_GE(numberOf(russet).size(), 3u);
    UserOf(thief, slate);
    EXPECT_EQ(thief.Change("UserData", UserId(slate), {{"UIDNum", "99999999999"}}), "200")
        << "who looks at him first asks for him";
    // Eleven digits were asked for and fewer than eight are stored: the request only sets off the
    // giving, and the services choose the number.
    EXPECT_LT(numberOf(slate).size(), 8u);
    EXPECT_NE(numberOf(slate), numberOf(russet));
    auto given = numberOf(slate);
    // Once there, the number can't be changed by its owner either. The change is ignored and not
    // checked for its code.
    slate.Change("UserData", UserId(slate), {{"UIDNum", "1"}});
    EXPECT_EQ(numberOf(slate), given) << "for good";
    // The number in the request already belongs to slate. The guild is made nevertheless, because
    // what a request says there doesn't count.
    auto guild = russet.Add("LCGuildData", {{"GuildName", "Reds"}, {"UIDNum", given}});
    EXPECT_EQ(guild.size(), 12u) << "whatever number it comes with";

    string last;
    // After the 300 draws above at most 300 more are tried, so a missing limit makes the test fail
    // instead of running on.
    for (int i = 0; i < 300 && last != "4290"; ++i) last = draw(thief, 1);
    EXPECT_EQ(last, "4290") << "a day has an end";
}

/// What lists show is small, so no account can make them too large for everybody.
TEST_F(Rows, OfManyFatPlayersStillFitIntoOneList) {
    auto russet = Meet("russet01");
    string letter;
    // The size counts letters, not bytes. The second letter used below takes three bytes in UTF-8,
    // so the same size weighs three times as much.
    auto text = [&](size_t size) {
        string all;
        while (size--) all += letter;
        return all;
    };
    // The number in front keeps the entries apart: with "x", two entries of size 3 are "0xxx" and
    // "1xxx". Equal ones could be merged, and the list would shrink.
    auto ids = [&](size_t many, size_t size) {
        json::array all;
        for (size_t i = 0; i < many; ++i) all.push_back(json::value(std::to_string(i) + text(size)));
        return json::value(json::serialize(all));
    };
    // Keys need the number even more, since an object holds each key once.
    auto object = [&](size_t many, size_t size, const json::value& value) {
        json::object all;
        for (size_t i = 0; i < many; ++i) all[std::to_string(i) + text(size)] = value;
        return all;
    };
    auto fat = Meet("fat01");
    auto team = fat.Add("ParticipateAnimal", {{"UserName", "fat01"}});
    for (int i = 0; i < 10; ++i) {    // as much as gets in
        letter = i < 5 ? "x" : "一";
        // Each round goes from 10 entries up to 3,000, first with "x" and then with the wide
        // letter. The answers are not looked at: whatever is refused leaves the last accepted
        // value in place.
        size_t many = vector{10, 50, 150, 400, 3'000}[size_t(i % 5)];
        for (auto* column : {"Friends", "BlockedList", "CompletedAchievements", "NeedCancelFriends"})
            fat.Change("UserData", UserId(fat), {{column, ids(many, 50)}});
        fat.Change("UserData", UserId(fat), {{"Statistics", json::serialize(object(many, 50, 5))}});
        fat.Change("UserData", UserId(fat), {{"FriendChatChannels", json::serialize(object(many, 50, json::value(text(90))))}});
        fat.Change("UserData", UserId(fat), {{"ErrorLog", text(many * 60)}, {"Signature", text(many * 6)}});
        auto animals = object(many, 50, json::object{{"npcUnit", json::value(text(50))}});
        fat.Change("ParticipateAnimal", team, {{"OverlayIntegralValue", string(many * 60, '1')}});
        fat.Change("ParticipateAnimal", team,
            {{"AnimalTeam", json::serialize(json::object{{"playerName", "x"}, {"animalInfo", animals}})}});
    }
    for (string name : {"UserData", "ParticipateAnimal"}) {
        auto& table = Table::Get(name);
        map<string, json::value> values;
        // Copies every column of fat's row as it is stored, after all limits have been applied.
        for (auto& column : table.columns) values[column.name] = town->tables.RowOf(table, fat.id)->at(column.name);
        for (int i = 0; i < 100; ++i) {    // his friends do the same
            auto id = town->world.NewId();
            // Each copy needs an owner of its own, or a hundred rows would belong to one player.
            values["WendleGameSystemUserId"] = json::value(id);
            // A bare row goes in first, and Set then gives it its columns. None of this passes the
            // rules for players, but the values have already passed them once.
            town->world.Write("INSERT INTO " + name + " (objectId, _version) VALUES (?, 0)", {json::value(id)});
            town->tables.Set(table, {{"objectId", id}}, values, "");
        }
        // The order is random, but nearly all UserData rows are copies of fat's. Whichever hundred
        // are drawn, the answer is close to the largest.
        auto reply = russet.Run("query", "SELECT * FROM " + name + " ORDER BY RAND() LIMIT 100", {});
        EXPECT_EQ(TextOf(reply, "code"), "200") << name;
        EXPECT_LT(json::serialize(reply).size(), Limits::LongestAnswer / 2) << name;
    }
}

/// Also for columns that come later: whatever a changed game sends, all others can read what is stored.
TEST_F(Rows, StayReadableWhateverIsSent) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    russet.Add("LCGuildData", {{"GuildName", "Reds"}});
    town->world.Write(
        "UPDATE LCGuildData SET GuildName = 'first'");    // those of the beginning bear longer names than players may choose
    // These make rows of another player, so that thief has something to find and to try his
    // changes on.
    for (auto* table : {"ParticipateAnimal", "FishingRankingData", "PlayerCustomization"})
        russet.Add(table, {{"UserName", nullptr}});
    // Broken JSON, wrong kinds, numbers out of range, markup and null. Most of it will be refused,
    // and no answer is checked: what counts is what lies in the tables afterwards.
    const json::array wishes{"", "[1]", "{}", "null", "[null]", R"({"a":{"b":[]}})", "0 evil", "1e999", "<b>", "\\u0022]", "\n",
        -1, 1e300, true, 7, "99999999999999999999", "[[[[[[", "{", "\"", nullptr};
    for (auto& table : Table::All())
        for (auto& column : table.columns) {
            for (auto& wish : wishes) thief.Add(table.name, {{column.name, wish}});
            // From an owner to the id of one row. If he has several, the last one found remains,
            // which keeps the number of changes small. A refusal is a list of texts and not of
            // objects, so it leaves the map empty.
            map<string, string> one;    // of each player
            for (auto& row : thief.Find(table.name))
                if (row.is_object()) one[TextOf(row.as_object(), "createUserId")] = TextOf(row.as_object(), "objectId");
            for (auto& [owner, id] : one)
                for (auto& wish : wishes) thief.Change(table.name, id, {{column.name, wish}});
        }
    // Goes through the stored rows themselves, not through a player's view, so columns hidden from
    // thief are checked as well.
    for (auto& table : Table::All())
        for (auto& row : town->world.Read("SELECT objectId FROM " + table.name)) {
            auto stored = *town->tables.Row(table, TextOf(row[0]));
            for (auto& column : table.columns) {
                auto& value = stored.at(column.name);
                // A stored value must be one that its own form accepts and leaves as it is. If Fit
                // threw or changed it, something got in that reading or a later write would trip
                // over.
                EXPECT_NO_THROW(EXPECT_EQ(TextOf(column.form.Fit(value, column.name)), TextOf(value)))
                    << table.name << "." << column.name << " " << value;
            }
        }
}

/// What the game's own fields refuse, the services refuse, too.
TEST_F(Rows, HoldOnlyWhatTheGameCouldHaveWritten) {
    auto thief = Meet("thief01"), russet = Meet("russet01");
    auto user = UserId(thief);
    // Markup, a line break, a mark that turns the writing direction and an emoji are refused, and
    // so are ten digits or seven wide characters. "Ünal.K-2@" with its nine characters passes
    // below. Any code but 200 counts as a refusal here.
    for (auto* name : {"<RunAction=SetItem#Add#5001#777>", "<b>x", "a\nb", "1234567890", "一二三四五六七", "a\u202Eb", "😀"})
        EXPECT_NE(thief.Change("UserData", user, {{"PlayerName", name}}), "200") << name;
    for (auto* name : {"潮栖岛_1", "Ünal.K-2@", "さくら", "Islander"})
        EXPECT_EQ(thief.Change("UserData", user, {{"PlayerName", name}}), "200") << name;
    EXPECT_NE(thief.Add("LCGuildData", {{"GuildName", "<color=red>"}}).size(), 12u);

    auto team =
        thief.Add("ParticipateAnimal", {{"UserName", "thief"}, {"AnimalTeam", R"({"playerName":"\u0066uck","animalInfo":{}})"}});
    EXPECT_EQ(Text(russet.Row("ParticipateAnimal", team), "AnimalTeam"), R"({"playerName":"****","animalInfo":{}})")
        << "rude in any spelling";
    // Rankings are shared, so a single absurd score would stay on top for everybody. Text that
    // reads as a number is held to the same range as a number.
    for (auto& [table, column] : {std::pair("FishingRankingData", "PlayerScore"),
             std::pair("AnimalSportRankingData", "PlayerScore"), std::pair("ProductionRankingData", "ProductionPoints")})
        for (auto& score : {json::value(1e300), json::value(3e9), json::value("nan"), json::value("1e99")})
            EXPECT_NE(thief.Add(table, {{column, score}}).size(), 12u) << table << score;
    for (auto* level : {"-1", "1000000"}) EXPECT_NE(thief.Change("UserData", user, {{"Level", level}}), "200");

    // A code that reads like the id of another's blueprint would give its pictures away.
    auto plan = russet.Add("BuildBlueprint", {{"ShowIndex", 1}, {"Code", "00000001a1"}});
    // Whether this is refused or stored with another code is left open. What must not happen is
    // that thief now counts as the owner of pictures named after russet's plan.
    thief.Add("BuildBlueprint", {{"ShowIndex", 1}, {"Code", json::value(plan)}});
    EXPECT_EQ(thief.Add("TextureData", {{"TextureID", "Blueprint_" + plan + "_0"}}), "403");
}

TEST_F(Rows, FriendsAgreeStepByStep) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    // The request names thief as the first of the two. The row is russet's all the same, as he is
    // the one who sends it.
    auto id =
        russet.Add("FriendData", {{"UserName", "russet01"}, {"UserName_Friend", "slate01"}, {"WendleGameSystemUserId", thief.id},
                                     {"WendleGameSystemUserId_Friend", slate.id}, {"FriendState", "Pending"}});
    auto row = slate.Row("FriendData", id);
    EXPECT_EQ(Text(row, "WendleGameSystemUserId"), russet.id);
    EXPECT_EQ(Text(row, "UserName") + Text(row, "UserName_Friend"), "") << "login names stay private";
    // Who is neither of the two doesn't find the row at all. Changing it by its id is refused,
    // too.
    EXPECT_TRUE(thief.Find("FriendData").empty());
    EXPECT_EQ(thief.Change("FriendData", id, {{"FriendState", "Accept"}}), "403");
    // Having just read the row, russet can't be refused for being out of date. The 1310 that
    // follows is about who may accept.
    russet.Row("FriendData", id);
    EXPECT_EQ(russet.Change("FriendData", id, {{"FriendState", "Accept"}}), "1310") << "nobody accepts for the other";
    EXPECT_EQ(slate.Change("FriendData", id, {{"FriendState", "Accept"}}), "200");
    EXPECT_EQ(slate.Remove("FriendData", id), "403");
    // The state has changed since russet's last look, because slate has accepted. Without reading
    // again, ending the friendship would be refused as stale.
    russet.Row("FriendData", id);
    EXPECT_EQ(russet.Change("FriendData", id, {{"FriendState", "None"}}), "200");
    // A row can't begin as accepted, or anybody could make himself a friend without being asked.
    EXPECT_EQ(thief.Add("FriendData", {{"WendleGameSystemUserId_Friend", slate.id}, {"FriendState", "Accept"}}), "403");

    auto removal = slate.Add("FriendData", {{"WendleGameSystemUserId_Friend", russet.id}, {"FriendState", "Delete"}});
    auto found = russet.First("FriendData", "(WendleGameSystemUserId_Friend = ?) And (FriendState = ?)", {russet.id, "Delete"});
    // Here slate has sent the request and russet is the friend in it, yet UserName_Friend shows
    // russet the id of slate, the other one. In the pending row above both names were empty.
    EXPECT_EQ(Text(found, "UserName_Friend"), slate.id);
    EXPECT_EQ(russet.Change("FriendData", removal, {{"FriendState", "None"}}), "200");
    slate.Row("FriendData", removal);
    // Delete, None and Delete again on one row: a settled request can be opened once more by the
    // one who made it.
    EXPECT_EQ(slate.Change("FriendData", removal, {{"FriendState", "Delete"}, {"UserName", russet.id}}), "200")
        << "the same row serves again";
}

TEST_F(Rows, MailAndGiftCodesReachWhoTheyAreFor) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    auto chief = Nobody("127.8.8.8");
    // The operator begins as a Nobody and becomes one who may do everything by the token of this
    // login. The password is drawn just for it.
    chief.token =
        TextOf(chief.Say("/wendle/userAdminLogin", {{"account", "operator"}, {"password", town->accounts.NewOperatorPassword()}})
                   .at("data")
                   .as_object(),
            "token");
    // With no members and no IsToAll, this mail reaches nobody except by its code.
    auto gift = chief.Add("LCEmailData", {{"Title", "gift"}, {"RedeemCode", "SPRING"}, {"InfoMembers", "[]"}});
    auto forAll = chief.Add("LCEmailData", {{"Title", "all"}, {"IsToAll", true}, {"InfoMembers", "[]"}});
    auto mine = json::serialize(json::array{json::value(russet.id)});
    // Players may send themselves a mail. The two attempts by thief show the limits: one names
    // somebody else, the other names himself but asks for everybody.
    auto own = russet.Add("LCEmailData", {{"Title", "own"}, {"InfoMembers", mine}, {"IsToAll", false}, {"RedeemCode", ""}});
    EXPECT_EQ(thief.Add("LCEmailData", {{"Title", "from the operator"}, {"InfoMembers", mine}}), "403");
    EXPECT_EQ(
        thief.Add("LCEmailData",
            {{"Title", "for all"}, {"InfoMembers", json::serialize(json::array{json::value(thief.id)})}, {"IsToAll", true}}),
        "403");

    auto mails = russet.Find("LCEmailData");
    // His own, the one for all and the greeting. The gift is missing, and thief, who has no mail
    // of his own, counts one less.
    ASSERT_EQ(mails.size(), 3u) << "and the one that greets everybody";
    EXPECT_EQ(TextOf(mails[0].as_object(), "objectId"), own) << "newest first";
    EXPECT_EQ(thief.Find("LCEmailData").size(), 2u);
    // Each of these conditions is true for "SPRING" without knowing it: it is greater than "A" and
    // differs from it. The mail must be left out of the answer all the same. The third has two
    // question marks and so needs two values.
    for (auto* guess : {"RedeemCode >= ?", "RedeemCode != ?", "(RedeemCode = ?) OR (objectId != ?)"})
        for (auto& row : thief.Find(
                 "LCEmailData", guess, string_view(guess).find("OR") == string::npos ? json::array{"A"} : json::array{"A", "A"}))
            EXPECT_NE(TextOf(row.as_object(), "objectId"), gift) << guess;
    EXPECT_EQ(thief.Change("LCEmailData", gift,
                  {{"InfoMembers", json::serialize(json::array{json::value(thief.id)})}, {"RedeemCode", ""}}),
        "1310")
        << "only who knew the code has seen the mail";

    // The exact code opens the mail, also among the other conditions that the game adds. This read
    // is what allows the change after it.
    auto found = russet.First("LCEmailData", "(RedeemCode = ?) And (objectId != ?) And (objectId != ?)", {"SPRING", forAll, own});
    EXPECT_EQ(Text(found, "objectId"), gift);
    EXPECT_EQ(russet.Change(
                  "LCEmailData", gift, {{"Title", "stolen"}, {"RedeemCode", "SPRING"}, {"IsToAll", true}, {"InfoMembers", mine}}),
        "200");
    auto stored = chief.Row("LCEmailData", gift);
    // Of the four columns sent, only InfoMembers took effect, by which russet enters himself. The
    // title is still the operator's.
    EXPECT_EQ(Text(stored, "Title") + Text(stored, "InfoMembers"), "gift" + mine);

    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(thief.Find("LCEmailData", "RedeemCode = ?", {json::value("GUESS" + std::to_string(i))}).empty());
    // This time the code is right. After ten wrong ones it is refused nevertheless, so the answer
    // doesn't tell whether the guess was good.
    EXPECT_EQ(thief.Find("LCEmailData", "RedeemCode = ?", {"SPRING"}), (json::array{"refused", "429"}));
}

TEST_F(Rows, MessagesFollowTheBoardsRule) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    // Every message claims to come from slate, whoever sends it. The stored SenderId must be the
    // true one.
    auto post = [&](const Player& from) {
        return from.Add("PlayerMessage", {{"MessageId", from.id}, {"SenderId", slate.id}, {"ReceiverId", russet.id},
                                             {"Content", "hello"}, {"SendTime", "2026-05-01T02:00:00Z"}});
    };
    // Both columns are russet's own and are sent together, as the first decides whether the second
    // matters.
    auto allow = [&](const char* who, const json::value& friends) {
        EXPECT_EQ(russet.Change("UserData", UserId(russet), {{"MessagePermission", who}, {"Friends", json::serialize(friends)}}),
            "200");
    };
    auto id = post(thief);
    EXPECT_EQ(Text(russet.Row("PlayerMessage", id), "SenderId"), thief.id);
    // The request named slate as the sender, but the row doesn't, so he can't remove it. The
    // receiver can, though he didn't write it.
    EXPECT_EQ(slate.Remove("PlayerMessage", id), "403");
    EXPECT_EQ(russet.Remove("PlayerMessage", id), "200");
    // With "1" the board takes messages only from those in russet's own Friends: slate gets
    // through and thief doesn't. With "2" not even slate does.
    allow("1", json::array{json::value(slate.id)});
    EXPECT_EQ(post(thief), "403");
    EXPECT_EQ(post(slate).size(), 12u);
    allow("2", json::array{json::value(slate.id)});
    EXPECT_EQ(post(slate), "403");
}

TEST_F(Rows, GuildMatesHelpAndOthersDoNot) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    auto guild = russet.Add("LCGuildData", {{"GuildName", "Reds"}, {"UIDNum", "12"}});
    // A guild is shared, so slate must have read it before he can enter himself.
    slate.Row("LCGuildData", guild);
    // The whole list is sent, with russet still in it, though slate adds nobody but himself.
    EXPECT_EQ(slate.Change("LCGuildData", guild,
                  {{"GuildMembers", json::serialize(json::array{json::value(russet.id), json::value(slate.id)})}}),
        "200");
    auto help =
        russet.Add("HelpItems", {{"HelpId", russet.id + "_Help_1"}, {"ItemId", "1101"}, {"ItemCount", 1}, {"HelpCount", 0}});
    EXPECT_EQ(thief.Add("HelpItems", {{"HelpId", russet.id + "_Help_2"}, {"ItemId", "1101"}, {"ItemCount", 1}}), "403");
    // Reads the row first, so no refusal here is for being out of date. The person named as the
    // helper can differ from the one who sends it, and two false claims always travel along:
    // IsComplete and ItemCount.
    auto give = [&](const Player& who, int count, const Player& named) {
        who.Row("HelpItems", help);
        return who.Change("HelpItems", help,
            {{"HelpCount", count}, {"IsComplete", false}, {"ItemCount", 99},
                {"HelpUserItems", json::serialize(json::object{{"helpUserUIdList", json::array{json::value(named.id)}}})}});
    };
    EXPECT_EQ(give(thief, 1, thief), "403");
    // Helping in another's name is refused, and so is giving two where one is wanted.
    EXPECT_EQ(give(slate, 1, thief), "1310");
    EXPECT_EQ(give(slate, 2, slate), "1310");
    EXPECT_EQ(give(slate, 1, slate), "200");
    auto row = russet.Row("HelpItems", help);
    // HelpCount is 1 and ItemCount is still 1, not the 99 that was sent. IsComplete is true
    // although false was sent: one of one is given, so the call is fulfilled.
    EXPECT_EQ(Text(row, "HelpCount") + Text(row, "IsComplete") + Text(row, "ItemCount"), "1true1");
    EXPECT_EQ(give(slate, 2, slate), "1310") << "once";

    auto cargo =
        russet.Add("HelpItems_Ship", {{"HelpId", russet.id + "_Ship_1"}, {"ItemId", "1101"}, {"ItemCount", 3}, {"HelpCount", 0}});
    auto load = [&](int count) {
        slate.Row("HelpItems_Ship", cargo);
        return slate.Change("HelpItems_Ship", cargo,
            {{"HelpCount", count},
                {"HelpUserItems", json::serialize(json::object{{"helpUserUIdList", json::array{json::value(slate.id)}}})}});
    };
    // The call is for 3. One mate fills it completely or not at all: 1 is refused and 3 is
    // accepted.
    EXPECT_EQ(load(1), "1310") << "nobody else could fill that place";
    EXPECT_EQ(load(3), "200");
}

/// A visitor sees one good there, and gives what he sees.
TEST_F(Rows, APlaceOnABoatHasOneOpenCall) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    // The HelpId tells one call from another, and the place on the boat is ShipIndex with
    // PropIndex. Only the place and the player decide whether a call is in the way.
    auto call = [&](const Player& who, const char* id, int place) {
        return who.Add("HelpItems_Ship", {{"HelpId", who.id + id}, {"ItemId", "1101"}, {"ItemCount", 1}, {"ShipIndex", 0},
                                             {"PropIndex", place}, {"IsComplete", false}});
    };
    auto first = call(russet, "_Ship_1", 0);
    // The same HelpId again is a repeated request and gets the same row. A new HelpId for the same
    // place is a second call and is refused while the first is open.
    EXPECT_EQ(call(russet, "_Ship_1", 0), first) << "the answer was lost";
    EXPECT_EQ(call(russet, "_Ship_2", 0), "1310");
    EXPECT_NE(call(russet, "_Ship_3", 1), "1310");
    // Place 0 of slate's boat is not place 0 of russet's, so the two don't meet.
    EXPECT_NE(call(slate, "_Ship_4", 0), "1310");
    russet.Row("HelpItems_Ship", first);
    // A finished call gives its place free, which the next one takes at once.
    EXPECT_EQ(russet.Change("HelpItems_Ship", first, {{"IsComplete", true}}), "200");
    EXPECT_NE(call(russet, "_Ship_5", 0), "1310");
    // Opened again, the first call would share its place with "_Ship_5".
    EXPECT_EQ(russet.Change("HelpItems_Ship", first, {{"IsComplete", false}}), "1310");
}

TEST_F(Rows, SharedPeriodsMoveOnOnlyWhenTheyEnd) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    // The end is stored as JSON within a text, so the quotes are part of the value, both here and
    // in the comparisons.
    auto period = [](const char* end) {
        return json::object{{"PeriodicRefreshID", "ProductionLeaderboard"}, {"SeasonEndTime", "\"" + string(end) + "\""}};
    };
    auto id = russet.Add("LCPeriodicRefreshData", period("9999-01-01T00:00:00Z"));
    auto end = [&] { return Text(slate.Row("LCPeriodicRefreshData", id), "SeasonEndTime"); };
    // The end that was asked for lies thousands of years away. The services put the next one of
    // their own there.
    EXPECT_EQ(end(), "\"2026-05-04T04:00:00.000Z\"") << "whatever a player's clock says";
    // A period exists once for all. The second player gets the id of the first one's row, and his
    // own end is ignored.
    EXPECT_EQ(slate.Add("LCPeriodicRefreshData", period("2026-05-05T04:00:00Z")), id);
    EXPECT_EQ(slate.Add("LCPeriodicRefreshData", {{"PeriodicRefreshID", "Mine"}}), "403");
    auto points = slate.Add("ProductionRankingData", {{"ProductionPoints", 7}});
    auto stored = [&] { return Text(russet.Row("ProductionRankingData", points), "ProductionPoints"); };
    EXPECT_EQ(stored(), "7");
    russet.Row("LCPeriodicRefreshData", id);
    // The row was read just before, so this refusal is about the time: the period hasn't ended.
    EXPECT_EQ(russet.Change("LCPeriodicRefreshData", id, {{"SeasonEndTime", "\"2026-05-11T04:00:00Z\""}}), "1310");
    // Setting another's points back is refused before the end of the season and after it. Only
    // moving the period on does that.
    EXPECT_EQ(russet.Change("ProductionRankingData", points, {{"ProductionPoints", 0}}), "403");
    // One hour after the end, so the period may now move.
    SetTime("2026-05-04T05:00:00Z");
    // Asked for is an end a year later, but the period moves by exactly one week, as the next line
    // shows.
    EXPECT_EQ(russet.Change("LCPeriodicRefreshData", id, {{"SeasonEndTime", "\"2027-05-11T04:00:00Z\""}}), "200");
    EXPECT_EQ(end(), "\"2026-05-11T04:00:00.000Z\"");
    EXPECT_EQ(russet.Change("ProductionRankingData", points, {{"ProductionPoints", 3}}), "403");
    // Moving the period on has set slate's points to 0, and he still builds on his 7. Without this
    // refusal the old season's points would carry over into the new one.
    EXPECT_EQ(slate.Change("ProductionRankingData", points, {{"ProductionPoints", 9}}), "1310")
        << "still those of the last season";
    EXPECT_EQ(stored(), "0") << "all begin anew";
}

TEST_F(Rows, ComeInAnOrderThatStays) {
    auto russet = Meet("russet01");
    vector<string> ids;
    for (int i = 0; i < 5; ++i) {
        ids.push_back(russet.Add("ReportPlayer", {{"Reported", "x"}}));
        // The clock goes a day back, then forth, and so on. After the third row it is a day behind
        // the start, and just then the town is restarted, so the order of ids can't depend on the
        // clock or on memory alone.
        Pass(i % 2 ? Clock::Day : -Clock::Day);
        if (i == 2) Open();
    }
    EXPECT_TRUE(std::is_sorted(ids.begin(), ids.end())) << "also when the clock goes back";
    auto random = [&] {
        return json::serialize(russet.Run("query", "SELECT * FROM ParticipateAnimal ORDER BY RAND() LIMIT 5", {})["data"]);
    };
    auto first = random();
    // While the clock stands still the same query draws the same teams, so a recorded script can
    // be compared. Once time has passed the draw is another.
    EXPECT_EQ(random(), first) << "a script repeats";
    Pass(40);
    EXPECT_NE(random(), first);

    // Friends and hidden mails can be very many.
    string where = "(UserName != ?)";
    // One value for each question mark: the empty name and 5,000 ids make 5,001. None of the ids
    // exists, so russet and GM001 both remain.
    json::array values{""};
    for (int i = 0; i < 5000; ++i) {
        where += " And (objectId != ?)";
        values.push_back(json::value("id" + std::to_string(i)));
    }
    EXPECT_EQ(russet.Find("UserData", where, values).size(), 2u);
}

TEST_F(Rows, PlayersFindTheirOwnTeamByName) {
    auto russet = Meet("russet01"), slate = Meet("slate02");
    auto team = russet.Add("ParticipateAnimal", {{"UserName", "acorns"}});
    slate.Add("ParticipateAnimal", {{"UserName", "acorns"}});
    // Two teams bear this name. A player who asks by name means his own, so the other one is left
    // out.
    auto found = russet.Find("ParticipateAnimal", "UserName = ?", {"acorns"});
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(TextOf(found[0].as_object(), "objectId"), team);
    Player stale = russet;
    stale.token = "gone";
    // A token that is no longer good counts like none here, instead of being refused. The two
    // teams made above are added to those of Design.
    EXPECT_EQ(stale.Find("ParticipateAnimal").size(), Design::Rows(Design::Teams).size() + 2)
        << "they load before anybody signs in";
}

TEST_F(Rows, AreFoundByAPartOfTheirName) {
    auto russet = Meet("russet01");
    // Holds everything that could be taken for a pattern: the % and _ of SQL, the end mark \E and
    // the .* of regular expressions.
    town->world.Write(
        "UPDATE UserData SET PlayerName = ? WHERE UserName = 'russet01'", {"100%_\\E.*cat"});    // from before names had rules
    auto search = [&](const char* table, const string& where) {
        string query = "limit=5&where=";
        // Encodes every byte as % and two digits, so "{" becomes %7B. The char must be unsigned,
        // or bytes above 127 would print as longer negative numbers. Four places hold the sign,
        // both digits and the closing zero.
        for (unsigned char c : where) {
            char hex[4];
            snprintf(hex, sizeof hex, "%%%02X", c);
            query += hex;
        }
        auto reply =
            json::parse(Nobody().Ask(string("/cloud-storage/1.1/classes/") + table, nullptr, "GET", query).body).as_object();
        // Gives -1 for a refusal, which differs from 0, a search that ran and found nothing.
        return reply.contains("results") ? int(reply["results"].as_array().size()) : -1;
    };
    // Between \Q and \E each sign stands for itself, so % and _ must not turn into wildcards of
    // the database.
    EXPECT_EQ(search("UserData", R"({"PlayerName":{"$regex":"\\Q100%_\\E"}})"), 1);
    // A quoted part can't contain its own end mark, so the game closes it, writes \\E outside and
    // opens it again. Put together, this looks for \E.* letter by letter.
    EXPECT_EQ(search("UserData", R"({"PlayerName":{"$regex":"\\Q\\E\\\\E\\Q.*\\E"}})"), 1) << "the end mark itself";
    EXPECT_EQ(search("UserData", R"({"PlayerName":{"$regex":"\\QCAT\\E"}})"), 1) << "nobody remembers capitals";
    EXPECT_EQ(search("UserData", R"({"PlayerName":{"$regex":".*"}})"), -1) << "patterns are not run";
    // Login names can't be searched in either table, since a match on a part would reveal them
    // piece by piece.
    EXPECT_EQ(search("UserData", R"({"UserName":{"$regex":"\\Qrusset\\E"}})"), -1);
    EXPECT_EQ(search("GameSaveData", R"({"UserName":{"$regex":"\\Qrusset\\E"}})"), -1);
}
