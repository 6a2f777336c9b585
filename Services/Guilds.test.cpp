/*
 * Tests the rules for guilds through players who send changes and read rows back. The fixture has
 * russet found a guild that needs permission; the other three begin as strangers to it. Write
 * fetches the row that the field guild names, edits it and sends it back, returning the answer's
 * code: "200" when taken, "1310" when a change is refused. As some values are corrected without an
 * error, tests often compare the stored row as well. Several move the clock to get past the wait
 * after leaving.
 */
#include "Rights.h"
#include "Visitors.test.h"

/// Members write the whole row of their guild, as the game does.
struct Guilds : TownTest {
    Guilds() {
        russet = Meet("russet01"), slate = Meet("slate01"), amber = Meet("amber01"), thief = Meet("thief01");
        // Points and rank are sent on purpose, so that TakeInApplicants can see them replaced by
        // "0" and "None".
        guild = russet.Add("LCGuildData", {{"GuildName", "Reds"}, {"UIDNum", "12"}, {"IsNeedPermission", true}, {"GuildDesc", ""},
                                              {"GuildIntegral", "9999"}, {"GuildRankType", "Diamond"}});
    }
    using Edit = std::function<void(json::object& row)>;
    string Write(const Player& who, const Edit& edit) {
        // Read anew for each write, so the edit starts from what earlier writes have left. A row
        // kept from before could undo them.
        auto row = who.Row("LCGuildData", guild);
        for (auto* system : {"objectId", "_version", "createdAt", "updatedAt", "createUserId", "GuildID"}) row.erase(system);
        edit(row);
        return who.Change("LCGuildData", guild, row);
    }
    // Reads the guild as russet sees it, even after he has left it. It follows the field guild,
    // which some tests point elsewhere.
    string Get(const char* column) { return TextOf(russet.Row("LCGuildData", guild), column); }
    // Lists are stored as text: two ids a and b become the string ["a","b"].
    static json::value List(std::initializer_list<string> ids) {
        json::array all;
        for (auto& id : ids) all.push_back(json::value(id));
        return json::value(json::serialize(all));
    }
    // Such columns hold an object within an object, again as text: {"MembersIntegral":{"a":5}} for
    // one member with 5 points.
    static json::value Inside(const char* name, const json::object& members) {
        return json::value(json::serialize(json::object{{name, members}}));
    }
    json::value Applicants(const json::object& all) { return Inside("memberPermissonStateDict", all); }

    Player russet, slate, amber, thief;
    string guild;
};

TEST_F(Guilds, WhoGoesOnToTheNextOneWaitsAsOthersDo) {
    vector<string> open;
    for (auto* one : {&russet, &slate, &thief}) {
        // russet has his guild from the fixture, while slate and thief found theirs here. All
        // three are opened below, so that only the wait can keep amber out.
        open.push_back(one == &russet ? guild : one->Add("LCGuildData", {{"GuildName", one->name}}));
        EXPECT_EQ(one->Row("LCGuildData", open.back()).empty(), false);
        EXPECT_EQ(one->Change("LCGuildData", open.back(), {{"IsNeedPermission", false}}), "200");
    }
    auto join = [&](size_t which, const Player& president) {
        // Write works on the field guild, so it has to be switched first.
        guild = open[which];
        return Write(amber, [&](auto& row) { row["GuildMembers"] = List({president.id, amber.id}); });
    };
    EXPECT_EQ(join(0, russet), "200");
    // The move itself is allowed, as amber has not left anything before. It takes her out of the
    // first guild and so starts the wait that stops the third join.
    EXPECT_EQ(join(1, slate), "200");
    EXPECT_EQ(join(2, thief), "1310");
    // Longer than the wait, so the same write now passes.
    Pass(2 * Clock::Day);
    EXPECT_EQ(join(2, thief), "200");
}

TEST_F(Guilds, TakeInApplicants) {
    EXPECT_EQ(Get("GuildIntegral") + Get("GuildRankType"), "0None") << "a new guild starts below";
    auto join = [&](json::object& row) { row["GuildMembers"] = List({russet.id, slate.id}); };
    // slate has not applied, and the guild is not open.
    EXPECT_EQ(Write(slate, join), "1310") << "not without permission";
    EXPECT_EQ(Write(slate, [&](auto& row) { row["WaitForPermissionMembers"] = Applicants({{slate.id, 3}}); }), "1310")
        << "nobody accepts himself";
    EXPECT_EQ(Write(thief, [&](auto& row) { row["WaitForPermissionMembers"] = Applicants({{slate.id, 2}}); }), "1310")
        << "nor applies for others";
    // 2 is the one state that a player may give himself; the 3 above is a leader's to give.
    EXPECT_EQ(Write(slate, [&](auto& row) { row["WaitForPermissionMembers"] = Applicants({{slate.id, 2}}); }), "200");

    auto user = UserId(slate);
    UserOf(thief, slate);
    // The answer isn't looked at, the row is: thief leads no guild, so the field must stay empty.
    thief.Change("UserData", user, {{"JoinGuildId", guild}});
    EXPECT_EQ(TextOf(UserOf(slate, slate), "JoinGuildId"), "");
    UserOf(russet, slate);
    // The same write by the president passes, because slate is waiting at his guild's door.
    EXPECT_EQ(russet.Change("UserData", user, {{"JoinGuildId", guild}}), "200");
    EXPECT_EQ(TextOf(UserOf(slate, slate), "JoinGuildId"), guild);
    // Withdrawing removes the entry, and with it the JoinGuildId that russet had set.
    EXPECT_EQ(Write(slate, [&](auto& row) { row["WaitForPermissionMembers"] = Applicants({}); }), "200");
    EXPECT_EQ(TextOf(UserOf(slate, slate), "JoinGuildId"), "") << "he has gone again, while he was let in";
    EXPECT_EQ(Write(slate, [&](auto& row) { row["WaitForPermissionMembers"] = Applicants({{slate.id, 2}}); }), "200");
    // Member list and state change together. That works because slate's entry already stands in
    // the old row.
    EXPECT_EQ(Write(russet, [&](auto& row) { join(row), row["WaitForPermissionMembers"] = Applicants({{slate.id, 3}}); }), "200");
    EXPECT_EQ(Write(russet, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id, thief.id}); }), "1310")
        << "who never applied";

    EXPECT_EQ(Write(russet, [&](auto& row) { row["IsNeedPermission"] = false; }), "200");
    // She has to send the others, too: leaving one out would count as removing him.
    EXPECT_EQ(Write(amber, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id, amber.id}); }), "200")
        << "an open one is joined at once";
}

TEST_F(Guilds, AreOpenToAllFromTheBeginning) {
    guild = TextOf(slate.First("LCGuildData", "UIDNum = ?", {"01"}), "objectId");
    EXPECT_EQ(TextOf(slate.First("UserData", "WendleGameSystemUserId = ?", {"GM001"}), "JoinGuildId"), guild)
        << "nobody invites Ripple";
    json::object channel{{"channelName", "Guild_" + guild}};
    // The channel is named after the guild and closed to slate until he is a member; the same
    // message passes below.
    EXPECT_EQ(TextOf(slate.Message("JOIN_CHANNEL", channel), "code"), "403");
    EXPECT_EQ(Write(slate, [&](auto& row) { row["GuildMembers"] = List({"GM001", slate.id}); }), "200");
    EXPECT_EQ(TextOf(slate.Message("JOIN_CHANNEL", channel), "code"), "200");
    auto words = slate.Message("QUERY_MESSAGE", channel).at("data").at("result").as_array();
    ASSERT_EQ(words.size(), 1u);
    EXPECT_EQ(TextOf(words[0].as_object(), "content"), "UI_Guild_Hello_G1");
    Open();
    EXPECT_EQ(slate.Find("LCGuildData", "UIDNum = ?", {"01"}).size(), 1u) << "sown once";
}

// One guild goes through all the cases, from a stranger's attempts to the founder's leaving. Each
// case that passes changes what the next ones meet, so their order matters.
TEST_F(Guilds, GiveEachRoleItsRights) {
    Write(russet, [&](auto& row) { row["IsNeedPermission"] = false; });
    Write(slate, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id}); });
    Write(amber, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id, amber.id}); });
    // An admin's cases come after russet has appointed slate, and leaving comes after the
    // handover, since a president can't go.
    struct {
        const Player& who;
        const char* code;
        Edit edit;
        const char* what;
    } cases[] = {
        {thief, "1310", [](auto& row) { row["GuildName"] = "Mine"; }, "a stranger renames it"},
        {slate, "1310", [](auto& row) { row["GuildName"] = "Mine"; }, "a member renames it"},
        {slate, "1310", [&](auto& row) { row["GuildPresidentID"] = json::value(slate.id); }, "a member takes over"},
        {slate, "1310", [&](auto& row) { row["GuildAdmins"] = List({slate.id}); }, "a member promotes himself"},
        {slate, "1310", [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id}); }, "a member removes another"},
        {thief, "1310", [&](auto& row) { row["GuildMembersIntegral"] = Inside("MembersIntegral", {{thief.id, 5}}); },
            "a stranger's points"},
        {slate, "200",
            [&](auto& row) {
        // Just the 30 are slate's to write. The 5 for amber and the total of 999 are ignored
        // without an error, as the check after the loop shows.
        row["GuildMembersIntegral"] = Inside("MembersIntegral", {{slate.id, 30}, {amber.id, 5}}), row["GuildIntegral"] = "999";
    }, "own points"},
        {slate, "200", [&](auto& row) { row["GuildRankGroupIdList"] = List({"g2"}); }, "the first group"},
        {slate, "1310", [&](auto& row) { row["GuildRankGroupIdList"] = List({"g3"}); }, "another group"},
        {russet, "200", [](auto& row) { row["GuildRankType"] = "Diamond", row["GuildIntegral"] = "500"; },
            "what the services compute"},
        {russet, "200",
            [&](auto& row) {
        // Both are the president's to write. The next case lets slate delete that notice, which he
        // may because it is his own.
        row["GuildAdmins"] = List({slate.id});
        row["GuildMembersIdentityInfo"] =
            Inside("MembersIdentityInfoDict", {{slate.id, {{"setByUserSystemId", russet.id}, {"identityInfoType", 0}}}});
    }, "an admin"},
        {slate, "200", [&](auto& row) { row["GuildMembersIdentityInfo"] = Inside("MembersIdentityInfoDict", {}); },
            "who has read the notice"},
        {slate, "1310", [&](auto& row) { row["GuildMembers"] = List({slate.id, amber.id}); }, "an admin removes the president"},
        {slate, "200", [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id}); }, "an admin removes a member"},
        {russet, "200", [&](auto& row) { row["GuildPresidentID"] = json::value(slate.id), row["GuildAdmins"] = List({}); },
            "a new president"},
        {russet, "1310", [](auto& row) { row["GuildDesc"] = "still mine"; }, "the former one"},
        {russet, "200", [&](auto& row) { row["GuildMembers"] = List({slate.id}); }, "leaving"},
    };
    for (auto& [who, code, edit, what] : cases) EXPECT_EQ(Write(who, edit), code) << what;
    // slate's 30 points are the whole total. The 500 and "Diamond" that russet sent were answered
    // with "200" but left no trace.
    EXPECT_EQ(TextOf(slate.Row("LCGuildData", guild), "GuildMembersIntegral") + Get("GuildIntegral") + Get("GuildRankType"),
        R"({"MembersIntegral":{")" + slate.id + R"(":30}}30None)");
    EXPECT_EQ(Get("GuildRankGroupIdList").find("g2"), string::npos) << "the services draw it";
    // russet has handed over and left, so closing the guild is up to slate now.
    EXPECT_EQ(russet.Remove("LCGuildData", guild), "403");
    EXPECT_EQ(slate.Remove("LCGuildData", guild), "200");
}

TEST_F(Guilds, OutliveTheirPresident) {
    Write(russet, [&](auto& row) { row["IsNeedPermission"] = false; });
    Write(slate, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id}); });
    Write(amber, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id, amber.id}); });
    auto succeed = [&](auto& row) { row["GuildPresidentID"] = json::value(slate.id); };
    // russet still has his account, and slate is a plain member.
    EXPECT_EQ(Write(slate, succeed), "1310");
    Close(russet);
    EXPECT_EQ(Write(slate, succeed), "1310") << "he may come back";
    // No admins are left to inherit, so the members' points decide: amber has 20 and slate 0.
    // slate stands first in the list and would win if they were equal.
    Write(amber, [&](auto& row) { row["GuildMembersIntegral"] = Inside("MembersIntegral", {{amber.id, 20}}); });
    // Long enough for the closed account to go, and russet with it from the guild.
    PassDays(15);
    auto row = slate.Row("LCGuildData", guild);
    EXPECT_EQ(TextOf(row, "GuildMembers"), TextOf(List({slate.id, amber.id})));
    EXPECT_EQ(TextOf(row, "GuildPresidentID"), amber.id) << "who has brought most";
}

TEST_F(Guilds, AreNotChangedEveryDay) {
    // Founded without IsNeedPermission, so it is open, and only the wait can refuse russet.
    auto open = amber.Add("LCGuildData", {{"GuildName", "Ambers"}});
    EXPECT_EQ(russet.Remove("LCGuildData", guild), "200");
    EXPECT_EQ(russet.Add("LCGuildData", {{"GuildName", "Again"}}), "403") << "who has closed his own waits, too";
    guild = open;
    auto join = [&](auto& row) { row["GuildMembers"] = List({amber.id, russet.id}); };
    auto knock = [&](auto& row) { row["WaitForPermissionMembers"] = Applicants({{russet.id, 2}}); };
    // Two codes in one string: neither joining nor applying works during the wait.
    EXPECT_EQ(Write(russet, join) + Write(russet, knock), "13101310");
    Pass(Clock::Day);
    SignIn(russet);
    // Applying comes first, while he is still outside.
    EXPECT_EQ(Write(russet, knock) + Write(russet, join), "200200");

    Pass(3 * Clock::Day);
    SignIn(russet);
    EXPECT_EQ(Write(russet, [&](auto& row) { row["GuildMembers"] = List({amber.id}); }), "200");
    // He left at a time that now lies 3 days ahead. That is further than the wait is long, so it
    // doesn't count, and he joins at once.
    Pass(-3 * Clock::Day);
    SignIn(russet);
    EXPECT_EQ(Write(russet, join), "200") << "the clock was wrong when he left";
}

TEST_F(Guilds, GetNoMorePointsFromAMemberThanAWeekCanBring) {
    // 900 is cut to 8 * 20 = 160, and the total grows by just that. The entry for slate
    // disappears, as russet can write no points but his own.
    Write(
        russet, [&](auto& row) { row["GuildMembersIntegral"] = Inside("MembersIntegral", {{russet.id, 900}, {slate.id, 900}}); });
    EXPECT_EQ(Get("GuildIntegral") + Get("GuildMembersIntegral"), "160" + TextOf(Inside("MembersIntegral", {{russet.id, 160}})));
}

/// Whoever reads a guild must understand it: else all its members would think that it is gone.
TEST_F(Guilds, TakeOnlyWhatCanBeRead) {
    auto stored = [&] {
        auto row = russet.Row("LCGuildData", guild);
        // These two say when and how often a row was written, not what is in it.
        for (auto* system : {"_version", "updatedAt"}) row.erase(system);
        return json::serialize(row);
    };
    auto before = stored();
    // Numbers with something behind them, lists with the wrong contents, a wrong type inside, a
    // key that stands there twice: none may reach the row.
    for (auto& [column, value] : vector<std::pair<const char*, const char*>>{{"GuildIntegral", "0 evil"}, {"GuildIntegral", "0x"},
             {"GuildMembers", "[1]"}, {"GuildMembers", "null"}, {"GuildMembers", ""}, {"GuildMembers", R"(["ID",1])"},
             {"GuildAdmins", "[1]"}, {"GuildRankGroupIdList", "[{}]"}, {"GuildRankType", "none"},
             {"WaitForPermissionMembers", R"({"memberPermissonStateDict":[]})"},
             {"WaitForPermissionMembers", R"({"memberPermissonStateDict":{"THIEF":"2 evil"}})"},
             {"GuildMembersIntegral", R"({"MembersIntegral":{},"MembersIntegral":1})"},
             {"GuildMembersIdentityInfo", R"({"MembersIdentityInfoDict":null})"}}) {
        string text = value;
        // The ids are known only at run time, so the texts carry marks that are replaced here.
        for (auto& [mark, id] : {std::pair("ID", russet.id), std::pair("THIEF", thief.id)})
            if (auto place = text.find(mark); place != string::npos) text.replace(place, strlen(mark), id);
        // The answer may differ from case to case; what counts is that the row stays the same.
        Write(thief, [&](auto& row) { row[column] = text; });
        EXPECT_EQ(stored(), before) << column << "=" << value;
    }
    // A proper application, but with spaces and a key that doesn't belong. It is taken, and stored
    // without either.
    Write(thief, [&](auto& row) {
        row["WaitForPermissionMembers"] = R"({ "evil":[1], "memberPermissonStateDict":{")" + thief.id + R"(":2}})";
    });
    EXPECT_EQ(Get("WaitForPermissionMembers"), TextOf(Applicants({{thief.id, 2}}))) << "written anew";
}

TEST_F(Guilds, AreFoundedOneByOne) {
    int founded = 0;
    // An id has 12 characters and a refusal's code has fewer, so the length tells which attempts
    // succeeded.
    for (int i = 0; i < 50; ++i) founded += thief.Add("LCGuildData", {{"GuildName", "G" + std::to_string(i)}}).size() == 12;
    EXPECT_LE(founded, 5) << "a day";
    auto mine = [&](const Player& who) {
        // Counts the guilds whose member list contains the id.
        return town->world.ReadOne("SELECT count(*) FROM LCGuildData WHERE instr(GuildMembers, ?)", {json::value(who.id)});
    };
    EXPECT_EQ(mine(thief), 1) << "nobody is in two";

    for (auto& row : amber.Find("LCGuildData", "GuildName != ?", {""})) {
        auto id = TextOf(row.as_object(), "objectId");
        auto members = Lists::Texts(TextOf(row.as_object(), "GuildMembers"));
        members.push_back(amber.id);
        // Sends just the member list, not the whole row. Some of these are refused; what matters
        // is where she ends up.
        amber.Change("LCGuildData", id, {{"GuildMembers", json::serialize(json::value_from(members))}});
    }
    EXPECT_EQ(mine(amber), 1) << "or one player would take a place in each";
    // russet's guild needs permission, so amber's attempt there changed nothing for him.
    EXPECT_EQ(mine(russet), 1);
}
