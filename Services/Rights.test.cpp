#include "Rights.h"
#include "Visitors.test.h"

struct Rows : TownTest {
    string Text(const json::object& row, const char* column) { return TextOf(row, column); }
    static string Both(const Player& a, const Player& b) { return "Friend_" + a.id + "_" + b.id; }
};

TEST_F(Rows, ShowOthersOnlyWhatTheyMaySee) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    russet.Change("UserData", UserId(russet),
                  {{"Friends", "[\"a\"]"},
                   {"ErrorLog", "log"},
                   {"GuildQuitCD", "{}"},
                   {"Signature", "hello"},
                   {"BlockedList", "[\"somebody\"]"},
                   {"FriendChatChannels", R"({"somebody":"Friend_x_y"})"}});
    russet.Change(
        "GameSaveData", russet.id,
        {{"DataFactory_ItemDiskData", "gold"}, {"DataFactory_BuildingDiskData", "house"}, {"DataFactory_SLGDiskData", "farm"}});

    auto seen = UserOf(slate, russet);
    EXPECT_EQ(Text(seen, "Signature"), "hello");
    EXPECT_EQ(Text(seen, "UserName"), russet.id) << "the login name is private";
    for (auto* column : {"Friends", "ErrorLog", "GuildQuitCD"}) EXPECT_EQ(Text(seen, column), "") << column;
    EXPECT_EQ(Text(seen, "BlockedList"), "[]");
    EXPECT_EQ(Text(seen, "FriendChatChannels"), "{}");
    EXPECT_EQ(Text(slate.First("UserData", "WendleGameSystemUserId = ?", {"GM001"}), "UserName"), "GM001");

    EXPECT_NE(Text(slate.Row("GameSaveData", "GM001"), "DataFactory_BuildingDiskData").find("buildingObjectId"), string::npos)
        << "her island can be visited from the first day";
    EXPECT_EQ(slate.Find("LCEmailData").size(), 1u) << "a letter for everybody";
    EXPECT_EQ(slate.Find("Announcement").size(), 1u);

    auto visited = slate.Row("GameSaveData", russet.id);
    EXPECT_EQ(Text(visited, "DataFactory_BuildingDiskData") + Text(visited, "DataFactory_SLGDiskData"), "housefarm");
    EXPECT_EQ(Text(visited, "DataFactory_ItemDiskData") + Text(visited, "UserName"), "");

    // What is hidden can't be found out by asking for it either.
    EXPECT_TRUE(slate.Find("UserData", "UserName = ?", {"russet01"}).empty());
    EXPECT_TRUE(slate.Find("GameSaveData", "UserName = ?", {"russet01"}).empty());
    EXPECT_EQ(slate.Find("UserData", "ErrorLog >= ?", {"l"}), (json::array{"refused", "403"}));
    EXPECT_EQ(slate.Find("UserData", "createUserId = ?", {russet.id}), (json::array{"refused", "403"}));
    EXPECT_EQ(slate.Find("GameSaveData", "DataFactory_ItemDiskData >= ?", {"g"}), (json::array{"refused", "404"}));
    for (auto* table : {"Accounts", "Tokens", "sqlite_master", "LastId", "Settings", "GameSaveData_Records", "Events"})
        EXPECT_EQ(slate.Find(table), (json::array{"refused", "404"})) << table;

    slate.Change("UserData", UserId(slate), {{"BlockedList", json::serialize(json::array{json::value(russet.id)})}});
    EXPECT_TRUE(slate.Row("GameSaveData", russet.id).empty()) << "neither visits the other";
    EXPECT_TRUE(russet.Row("GameSaveData", slate.id).empty());

    auto nobody = Nobody();
    EXPECT_EQ(nobody.Find("UserData"), (json::array{"refused", "401"}));
    EXPECT_EQ(nobody.Find("ParticipateAnimal").size(), Design::Rows(Design::Teams).size())
        << "the teams load before anybody signs in";
}

TEST_F(Rows, AreWrittenByTheirOwnersAlone) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    russet.Change("GameSaveData", russet.id, {{"DataFactory_ItemDiskData", "gold"}});
    EXPECT_EQ(thief.Change("GameSaveData", russet.id, {{"DataFactory_ItemDiskData", ""}}), "403");
    EXPECT_EQ(thief.Remove("GameSaveData", russet.id), "403");
    EXPECT_EQ(thief.Change("GameSaveData", "0123456789ab", {{"DataFactory_ItemDiskData", ""}}), "404");
    EXPECT_EQ(thief.Change("GameSaveData", thief.id, {{"DataFactory_Item'; --", ""}}), "400");
    EXPECT_EQ(thief.Change("GameSaveData", thief.id, {{"Gold", ""}}), "404");

    // Whose a row is stands in the token, whatever the columns claim.
    struct {
        const char *table, *owner;
        json::object values;
    } cases[] = {{"FishingRankingData", "SystemUserName", {{"PlayerScore", 5.5}}},
                 {"ProductionRankingData", "SystemUserName", {{"ProductionPoints", 7}}},
                 {"BuildBlueprint",
                  "WendleGameSystemUserId",
                  {{"ShowIndex", 1}, {"Code", "00000001b1"}, {"IsShare", true}, {"SLGDiskData", "farm"}}},
                 {"TextureData", "CreatorUserId", {{"ImageBase64", "x"}, {"TextureID", "Blueprint_00000001b1_0_0"}}},
                 {"LandscapingData", "CreatorUserId", {{"UId", "u"}, {"IsPublicShare", true}}},
                 {"ParticipateAnimal", "WendleGameSystemUserId", {{"UserName", "red"}, {"UserType", 1}}}};
    for (auto& [table, owner, values] : cases) {
        auto claimed = values;
        claimed[owner] = thief.id;
        auto id = russet.Add(table, claimed);
        ASSERT_EQ(id.size(), 12u) << table << id;
        EXPECT_EQ(Text(russet.Row(table, id), owner), russet.id) << table;
        auto column = values.begin()->key();
        auto& value = values.begin()->value();
        EXPECT_EQ(thief.Change(table, id, {{column, value}}), "403") << table;
        EXPECT_EQ(thief.Remove(table, id), "403") << table;
        EXPECT_EQ(russet.Add(table, claimed), id) << table << ": the answer was lost, so the row comes twice";
    }
    EXPECT_EQ(Text(thief.First("BuildBlueprint", "(Code = ?) And (IsShare = ?)", {"00000001b1", true}), "SLGDiskData"), "");
    EXPECT_EQ(thief.Add("TextureData", {{"TextureID", "UserMap_" + russet.id + "_0_0_0_0__MainTex"}}), "403");
    for (auto* taken : {"Blueprint_00000001b1_1_0", "Blueprint_00000002b2_0_0"})
        EXPECT_EQ(thief.Add("TextureData", {{"TextureID", taken}}), "403") << "a picture of what is not his";
    for (auto* table : {"Announcement", "LastTestUser"}) EXPECT_EQ(thief.Add(table, json::object()), "403") << table;

    auto user = thief.Add("UserData", {{"PlayerName", "again"}, {"WendleGameSystemUserId", russet.id}});
    EXPECT_EQ(user, UserId(thief)) << "one row for each account";
    thief.Change("UserData", user,
                 {{"IsBan", true}, {"Likes", 99}, {"UserName", "GM001"}, {"WendleGameSystemUserId", "GM001"}, {"Level", 6}});
    auto row = UserOf(thief, thief);
    EXPECT_EQ(Text(row, "IsBan") + Text(row, "Likes") + Text(row, "UserName") + Text(row, "Level"), "thief016");
}

TEST_F(Rows, LetVisitorsLeaveSmallThings) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto id = UserId(russet);
    russet.Change("UserData", id, {{"FriendInviteGuilds", R"([{"friendUserId":"other","guildId":"g1"}])"}});
    Pass(Clock::Minute);
    auto before = UserOf(slate, russet);
    EXPECT_EQ(
        slate.Change(
            "UserData", id,
            {{"Likes", 1},
             {"PlayerName", "stolen"},
             {"PlayerAvatarId", "default"},
             {"FriendChatChannels", json::serialize(json::object{{slate.id, Both(slate, russet)}, {"other", "Friend_a_b"}})},
             {"FriendInviteGuilds", json::serialize(json::array{{{"friendUserId", slate.id}, {"guildId", "g2"}}})},
             {"WaterRewardItems", json::serialize(json::array{{{"fromUserId", slate.id}, {"itemCounts", json::array()}}})},
             {"GuildQuitCD", "{}"},
             {"JoinGuildId", "g2"}}),
        "200");
    auto row = UserOf(russet, russet);
    EXPECT_EQ(Text(row, "Likes"), "1");
    EXPECT_EQ(Text(row, "PlayerName"), "russet01 the cat");
    EXPECT_EQ(Lists::Members(Text(row, "FriendChatChannels")).size(), 1u);
    EXPECT_EQ(Lists::Entries(Text(row, "FriendInviteGuilds")).size(), 2u) << "the other friend's invitation stays";
    EXPECT_EQ(Text(row, "WaterRewardItems") + Text(row, "GuildQuitCD") + Text(row, "JoinGuildId"), "") << "no watering, no guild";
    EXPECT_EQ(Text(row, "updatedAt"), Text(before, "updatedAt")) << "he was not online";
    EXPECT_EQ(slate.Change("UserData", id, {{"Likes", 50}}), "1310");

    // Russet has watered slate's farm, so slate shares the harvest.
    EXPECT_EQ(russet.Add("FriendShipWateringData", {{"WateredUserUId", slate.id}, {"FarmUId", R"({"UIds":["f1"]})"}}).size(),
              12u);
    slate.Change("UserData", id,
                 {{"WaterRewardItems", json::serialize(json::array{{{"fromUserId", slate.id}, {"itemCounts", json::array()}}})}});
    EXPECT_EQ(Lists::Entries(Text(UserOf(russet, russet), "WaterRewardItems")).size(), 1u);
    auto watering = Text(slate.First("FriendShipWateringData", "WateredUserUId = ?", {slate.id}), "objectId");
    EXPECT_EQ(slate.Change("FriendShipWateringData", watering, {{"FarmUId", R"({"UIds":["f1","f2"]})"}}), "403");
    EXPECT_EQ(slate.Change("FriendShipWateringData", watering, {{"FarmUId", R"({"UIds":[]})"}}), "200");
}

TEST_F(Rows, TellWhoWouldUndoAnothersChange) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto id = UserId(russet);
    auto change = [&](const char* column, const json::value& value) {
        auto order = json::parse(town->Order(json::serialize(json::object{
            {"order", "row"}, {"player", "russet01"}, {"table", "UserData"}, {"column", column}, {"value", value}})));
        EXPECT_EQ(order.at("ok"), true) << json::serialize(order);
    };
    UserOf(russet, russet);
    change("Level", 9);
    UserOf(slate, russet);
    slate.Change("UserData", id, {{"Likes", 1}});
    EXPECT_EQ(russet.Change("UserData", id, {{"Signature", "new"}}), "200") << "other columns do not matter";
    EXPECT_EQ(russet.Change("UserData", id, {{"Signature", "newer"}, {"Level", 6}}), "1310");
    EXPECT_EQ(Text(UserOf(russet, russet), "Signature"), "new") << "all or nothing";
    EXPECT_EQ(russet.Change("UserData", id, {{"Signature", "newer"}, {"Level", 10}}), "200") << "after reading it again";

    // After a restart nobody remembers: one's own row is accepted, a shared one must be read first.
    auto counter = Text(russet.First("UIDTable", "UIDKey = ?", {"UserUIDNumber"}), "objectId");
    Open();
    EXPECT_EQ(russet.Change("UserData", id, {{"Level", 11}}), "200");
    EXPECT_EQ(russet.Change("UIDTable", counter, {{"UID", 1}}), "1310");
    slate.Row("UIDTable", counter);
    russet.Row("UIDTable", counter);
    EXPECT_EQ(russet.Change("UIDTable", counter, {{"UID", 5}}), "1310") << "only the next number";
    EXPECT_EQ(russet.Change("UIDTable", counter, {{"UID", 1}}), "200");
    EXPECT_EQ(slate.Change("UIDTable", counter, {{"UID", 1}}), "1310") << "nobody gets the same one";

    EXPECT_EQ(russet.Change("UserData", id, {{"UIDNum", "835"}}), "200");
    EXPECT_EQ(slate.Change("UserData", UserId(slate), {{"UIDNum", "835"}}), "1310");
    EXPECT_EQ(russet.Change("UserData", id, {{"UIDNum", "1"}}), "200");
    EXPECT_EQ(Text(UserOf(russet, russet), "UIDNum"), "835") << "given once";
}

TEST_F(Rows, FriendsAgreeStepByStep) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    auto id = russet.Add("FriendData", {{"UserName", "russet01"},
                                        {"UserName_Friend", "slate01"},
                                        {"WendleGameSystemUserId", thief.id},
                                        {"WendleGameSystemUserId_Friend", slate.id},
                                        {"FriendState", "Pending"}});
    auto row = slate.Row("FriendData", id);
    EXPECT_EQ(Text(row, "WendleGameSystemUserId"), russet.id);
    EXPECT_EQ(Text(row, "UserName") + Text(row, "UserName_Friend"), "") << "login names stay private";
    EXPECT_TRUE(thief.Find("FriendData").empty());
    EXPECT_EQ(thief.Change("FriendData", id, {{"FriendState", "Accept"}}), "403");
    russet.Row("FriendData", id);
    EXPECT_EQ(russet.Change("FriendData", id, {{"FriendState", "Accept"}}), "1310") << "nobody accepts for the other";
    EXPECT_EQ(slate.Change("FriendData", id, {{"FriendState", "Accept"}}), "200");
    EXPECT_EQ(slate.Remove("FriendData", id), "403");
    russet.Row("FriendData", id);
    EXPECT_EQ(russet.Change("FriendData", id, {{"FriendState", "None"}}), "200");
    EXPECT_EQ(thief.Add("FriendData", {{"WendleGameSystemUserId_Friend", slate.id}, {"FriendState", "Accept"}}), "403");

    auto removal = slate.Add("FriendData", {{"WendleGameSystemUserId_Friend", russet.id}, {"FriendState", "Delete"}});
    auto found = russet.First("FriendData", "(WendleGameSystemUserId_Friend = ?) And (FriendState = ?)", {russet.id, "Delete"});
    EXPECT_EQ(Text(found, "UserName_Friend"), slate.id);
    EXPECT_EQ(russet.Change("FriendData", removal, {{"FriendState", "None"}}), "200");
    slate.Row("FriendData", removal);
    EXPECT_EQ(slate.Change("FriendData", removal, {{"FriendState", "Delete"}, {"UserName", russet.id}}), "200")
        << "the same row serves again";
}

TEST_F(Rows, MailAndGiftCodesReachWhoTheyAreFor) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    auto chief = Nobody("127.8.8.8");
    chief.token =
        TextOf(chief.Say("/wendle/userAdminLogin", {{"account", "operator"}, {"password", town->accounts.NewOperatorPassword()}})
                   .at("data")
                   .as_object(),
               "token");
    auto gift = chief.Add("LCEmailData", {{"Title", "gift"}, {"RedeemCode", "SPRING"}, {"InfoMembers", "[]"}});
    auto forAll = chief.Add("LCEmailData", {{"Title", "all"}, {"IsToAll", true}, {"InfoMembers", "[]"}});
    auto mine = json::serialize(json::array{json::value(russet.id)});
    auto own = russet.Add("LCEmailData", {{"Title", "own"}, {"InfoMembers", mine}, {"IsToAll", false}, {"RedeemCode", ""}});
    EXPECT_EQ(thief.Add("LCEmailData", {{"Title", "from the operator"}, {"InfoMembers", mine}}), "403");
    EXPECT_EQ(thief.Add("LCEmailData", {{"Title", "for all"},
                                        {"InfoMembers", json::serialize(json::array{json::value(thief.id)})},
                                        {"IsToAll", true}}),
              "403");

    auto mails = russet.Find("LCEmailData");
    ASSERT_EQ(mails.size(), 3u) << "and the one that greets everybody";
    EXPECT_EQ(TextOf(mails[0].as_object(), "objectId"), own) << "newest first";
    EXPECT_EQ(thief.Find("LCEmailData").size(), 2u);
    for (auto* guess : {"RedeemCode >= ?", "RedeemCode != ?", "(RedeemCode = ?) OR (objectId != ?)"})
        for (auto& row : thief.Find("LCEmailData", guess,
                                    string_view(guess).find("OR") == string::npos ? json::array{"A"} : json::array{"A", "A"}))
            EXPECT_NE(TextOf(row.as_object(), "objectId"), gift) << guess;
    EXPECT_EQ(thief.Change("LCEmailData", gift,
                           {{"InfoMembers", json::serialize(json::array{json::value(thief.id)})}, {"RedeemCode", ""}}),
              "1310")
        << "only who knew the code has seen the mail";

    auto found = russet.First("LCEmailData", "(RedeemCode = ?) And (objectId != ?) And (objectId != ?)", {"SPRING", forAll, own});
    EXPECT_EQ(Text(found, "objectId"), gift);
    EXPECT_EQ(russet.Change("LCEmailData", gift,
                            {{"Title", "stolen"}, {"RedeemCode", "SPRING"}, {"IsToAll", true}, {"InfoMembers", mine}}),
              "200");
    auto stored = chief.Row("LCEmailData", gift);
    EXPECT_EQ(Text(stored, "Title") + Text(stored, "InfoMembers"), "gift" + mine);

    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(thief.Find("LCEmailData", "RedeemCode = ?", {json::value("GUESS" + std::to_string(i))}).empty());
    EXPECT_EQ(thief.Find("LCEmailData", "RedeemCode = ?", {"SPRING"}), (json::array{"refused", "429"}));
}

TEST_F(Rows, MessagesFollowTheBoardsRule) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    auto post = [&](const Player& from) {
        return from.Add("PlayerMessage", {{"MessageId", from.id},
                                          {"SenderId", slate.id},
                                          {"ReceiverId", russet.id},
                                          {"Content", "hello"},
                                          {"SendTime", "2026-05-01T02:00:00Z"}});
    };
    auto allow = [&](const char* who, const json::value& friends) {
        EXPECT_EQ(russet.Change("UserData", UserId(russet), {{"MessagePermission", who}, {"Friends", json::serialize(friends)}}),
                  "200");
    };
    auto id = post(thief);
    EXPECT_EQ(Text(russet.Row("PlayerMessage", id), "SenderId"), thief.id);
    EXPECT_EQ(slate.Remove("PlayerMessage", id), "403");
    EXPECT_EQ(russet.Remove("PlayerMessage", id), "200");
    allow("1", json::array{json::value(slate.id)});
    EXPECT_EQ(post(thief), "403");
    EXPECT_EQ(post(slate).size(), 12u);
    allow("2", json::array{json::value(slate.id)});
    EXPECT_EQ(post(slate), "403");
}

TEST_F(Rows, GuildMatesHelpAndOthersDoNot) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    auto guild = russet.Add("LCGuildData", {{"GuildName", "Reds"}, {"UIDNum", "12"}});
    slate.Row("LCGuildData", guild);
    EXPECT_EQ(slate.Change("LCGuildData", guild,
                           {{"GuildMembers", json::serialize(json::array{json::value(russet.id), json::value(slate.id)})}}),
              "200");
    auto help =
        russet.Add("HelpItems", {{"HelpId", russet.id + "_Help_1"}, {"ItemId", "5001"}, {"ItemCount", 2}, {"HelpCount", 0}});
    EXPECT_EQ(thief.Add("HelpItems", {{"HelpId", russet.id + "_Help_2"}}), "403");
    auto give = [&](const Player& who, int count, const Player& named) {
        who.Row("HelpItems", help);
        return who.Change(
            "HelpItems", help,
            {{"HelpCount", count},
             {"IsComplete", false},
             {"ItemCount", 99},
             {"HelpUserItems", json::serialize(json::object{{"helpUserUIdList", json::array{json::value(named.id)}}})}});
    };
    EXPECT_EQ(give(thief, 1, thief), "403");
    EXPECT_EQ(give(slate, 1, thief), "1310");
    EXPECT_EQ(give(slate, 3, slate), "1310");
    EXPECT_EQ(give(slate, 2, slate), "200");
    auto row = russet.Row("HelpItems", help);
    EXPECT_EQ(Text(row, "HelpCount") + Text(row, "IsComplete") + Text(row, "ItemCount"), "2true2");
    EXPECT_EQ(give(slate, 1, slate), "1310") << "once";
}

TEST_F(Rows, SharedPeriodsMoveOnOnlyWhenTheyEnd) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto period = [](const char* end) {
        return json::object{{"PeriodicRefreshID", "ProductionLeaderboard"}, {"SeasonEndTime", "\"" + string(end) + "\""}};
    };
    auto id = russet.Add("LCPeriodicRefreshData", period("9999-01-01T00:00:00Z"));
    auto end = [&] { return Text(slate.Row("LCPeriodicRefreshData", id), "SeasonEndTime"); };
    EXPECT_EQ(end(), "\"2026-05-04T04:00:00.000Z\"") << "whatever a player's clock says";
    EXPECT_EQ(slate.Add("LCPeriodicRefreshData", period("2026-05-05T04:00:00Z")), id);
    EXPECT_EQ(slate.Add("LCPeriodicRefreshData", {{"PeriodicRefreshID", "Mine"}}), "403");
    auto points = slate.Add("ProductionRankingData", {{"ProductionPoints", 7}});
    russet.Row("ProductionRankingData", points);
    russet.Row("LCPeriodicRefreshData", id);
    EXPECT_EQ(russet.Change("LCPeriodicRefreshData", id, {{"SeasonEndTime", "\"2026-05-11T04:00:00Z\""}}), "1310");
    EXPECT_EQ(russet.Change("ProductionRankingData", points, {{"ProductionPoints", 0}}), "403");
    SetTime("2026-05-04T05:00:00Z");
    EXPECT_EQ(russet.Change("LCPeriodicRefreshData", id, {{"SeasonEndTime", "\"2027-05-11T04:00:00Z\""}}), "200");
    EXPECT_EQ(end(), "\"2026-05-11T04:00:00.000Z\"");
    EXPECT_EQ(russet.Change("ProductionRankingData", points, {{"ProductionPoints", 3}}), "403");
    EXPECT_EQ(russet.Change("ProductionRankingData", points, {{"ProductionPoints", 0}}), "200") << "who moved it on settles it";
}

TEST_F(Rows, ComeInAnOrderThatStays) {
    auto russet = Meet("russet01");
    vector<string> ids;
    for (int i = 0; i < 5; ++i) {
        ids.push_back(russet.Add("ReportPlayer", {{"Reported", "x"}}));
        Pass(i % 2 ? Clock::Day : -Clock::Day);
        if (i == 2) Open();
    }
    EXPECT_TRUE(std::is_sorted(ids.begin(), ids.end())) << "also when the clock goes back";
    auto random = [&] {
        return json::serialize(russet.Run("query", "SELECT * FROM ParticipateAnimal ORDER BY RAND() LIMIT 5", {})["data"]);
    };
    auto first = random();
    EXPECT_EQ(random(), first) << "a script repeats";
    Pass(40);
    EXPECT_NE(random(), first);

    // Friends and hidden mails can be very many.
    string where = "(UserName != ?)";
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
    auto found = russet.Find("ParticipateAnimal", "UserName = ?", {"acorns"});
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(TextOf(found[0].as_object(), "objectId"), team);
    Player stale = russet;
    stale.token = "gone";
    EXPECT_EQ(stale.Find("ParticipateAnimal").size(), Design::Rows(Design::Teams).size() + 2)
        << "they load before anybody signs in";
}

TEST_F(Rows, AreFoundByAPartOfTheirName) {
    auto russet = Meet("russet01");
    russet.Change("UserData", UserId(russet), {{"PlayerName", "100%_\\E.*cat"}});
    auto search = [&](const char* table, const string& where) {
        string query = "limit=5&where=";
        for (unsigned char c : where) {
            char hex[4];
            snprintf(hex, sizeof hex, "%%%02X", c);
            query += hex;
        }
        auto reply =
            json::parse(Nobody().Ask(string("/cloud-storage/1.1/classes/") + table, nullptr, "GET", query).body).as_object();
        return reply.contains("results") ? int(reply["results"].as_array().size()) : -1;
    };
    EXPECT_EQ(search("UserData", R"({"PlayerName":{"$regex":"\\Q100%_\\E"}})"), 1);
    EXPECT_EQ(search("UserData", R"({"PlayerName":{"$regex":"\\Q\\E\\\\E\\Q.*\\E"}})"), 1) << "the end mark itself";
    EXPECT_EQ(search("UserData", R"({"PlayerName":{"$regex":"\\QCAT\\E"}})"), 0);
    EXPECT_EQ(search("UserData", R"({"PlayerName":{"$regex":".*"}})"), -1) << "patterns are not run";
    EXPECT_EQ(search("UserData", R"({"UserName":{"$regex":"\\Qrusset\\E"}})"), -1);
    EXPECT_EQ(search("GameSaveData", R"({"UserName":{"$regex":"\\Qrusset\\E"}})"), -1);
}
