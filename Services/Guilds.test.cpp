#include "Rights.h"
#include "Visitors.test.h"

/// Members write the whole row of their guild, as the game does.
struct Guilds : TownTest {
    Guilds() {
        russet = Meet("russet01"), slate = Meet("slate01"), amber = Meet("amber01"), thief = Meet("thief01");
        guild = russet.Add("LCGuildData", {{"GuildName", "Reds"},
                                           {"UIDNum", "12"},
                                           {"IsNeedPermission", true},
                                           {"GuildDesc", ""},
                                           {"GuildIntegral", "9999"},
                                           {"GuildRankType", "Diamond"}});
    }
    using Edit = std::function<void(json::object& row)>;
    string Write(const Player& who, const Edit& edit) {
        auto row = who.Row("LCGuildData", guild);
        for (auto* system : {"objectId", "_version", "createdAt", "updatedAt", "createUserId", "GuildID"}) row.erase(system);
        edit(row);
        return who.Change("LCGuildData", guild, row);
    }
    string Get(const char* column) { return TextOf(russet.Row("LCGuildData", guild), column); }
    static json::value List(std::initializer_list<string> ids) {
        json::array all;
        for (auto& id : ids) all.push_back(json::value(id));
        return json::value(json::serialize(all));
    }
    static json::value Inside(const char* name, const json::object& members) {
        return json::value(json::serialize(json::object{{name, members}}));
    }
    json::value Applicants(const json::object& all) { return Inside("memberPermissonStateDict", all); }

    Player russet, slate, amber, thief;
    string guild;
};

TEST_F(Guilds, TakeInApplicants) {
    EXPECT_EQ(Get("GuildIntegral") + Get("GuildRankType"), "0None") << "a new guild starts below";
    auto join = [&](json::object& row) { row["GuildMembers"] = List({russet.id, slate.id}); };
    EXPECT_EQ(Write(slate, join), "1310") << "not without permission";
    EXPECT_EQ(Write(slate,
                    [&](auto& row) {
                        row["WaitForPermissionMembers"] = Applicants({{slate.id, 3}});
                    }),
              "1310")
        << "nobody accepts himself";
    EXPECT_EQ(Write(thief,
                    [&](auto& row) {
                        row["WaitForPermissionMembers"] = Applicants({{slate.id, 2}});
                    }),
              "1310")
        << "nor applies for others";
    EXPECT_EQ(Write(slate, [&](auto& row) { row["WaitForPermissionMembers"] = Applicants({{slate.id, 2}}); }), "200");

    auto user = UserId(slate);
    UserOf(thief, slate);
    thief.Change("UserData", user, {{"JoinGuildId", guild}});
    EXPECT_EQ(TextOf(UserOf(slate, slate), "JoinGuildId"), "");
    UserOf(russet, slate);
    EXPECT_EQ(russet.Change("UserData", user, {{"JoinGuildId", guild}}), "200");
    EXPECT_EQ(TextOf(UserOf(slate, slate), "JoinGuildId"), guild);
    EXPECT_EQ(Write(russet, [&](auto& row) { join(row), row["WaitForPermissionMembers"] = Applicants({{slate.id, 3}}); }), "200");
    EXPECT_EQ(Write(russet,
                    [&](auto& row) {
                        row["GuildMembers"] = List({russet.id, slate.id, thief.id});
                    }),
              "1310")
        << "who never applied";

    EXPECT_EQ(Write(russet, [&](auto& row) { row["IsNeedPermission"] = false; }), "200");
    EXPECT_EQ(Write(amber,
                    [&](auto& row) {
                        row["GuildMembers"] = List({russet.id, slate.id, amber.id});
                    }),
              "200")
        << "an open one is joined at once";
}

TEST_F(Guilds, AreOpenToAllFromTheBeginning) {
    guild = TextOf(slate.First("LCGuildData", "UIDNum = ?", {"01"}), "objectId");
    json::object channel{{"channelName", "Guild_" + guild}};
    EXPECT_EQ(TextOf(slate.Message("JOIN_CHANNEL", channel), "code"), "403");
    EXPECT_EQ(Write(slate, [&](auto& row) { row["GuildMembers"] = List({"GM001", slate.id}); }), "200");
    EXPECT_EQ(TextOf(slate.Message("JOIN_CHANNEL", channel), "code"), "200");
    auto words = slate.Message("QUERY_MESSAGE", channel).at("data").at("result").as_array();
    ASSERT_EQ(words.size(), 1u);
    EXPECT_EQ(TextOf(words[0].as_object(), "content"), "UI_Guild_Hello_G1");
    Open();
    EXPECT_EQ(slate.Find("LCGuildData", "UIDNum = ?", {"01"}).size(), 1u) << "sown once";
}

TEST_F(Guilds, GiveEachRoleItsRights) {
    Write(russet, [&](auto& row) { row["IsNeedPermission"] = false; });
    Write(slate, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id}); });
    Write(amber, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id, amber.id}); });
    json::object points{{slate.id, 30}};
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
        {slate, "1310",
         [&](auto& row) {
             row["GuildMembers"] = List({russet.id, slate.id});
         },
         "a member removes another"},
        {russet, "1310", [](auto& row) { row["GuildRankType"] = "Diamond"; }, "the president raises the tier"},
        {russet, "1310", [](auto& row) { row["GuildIntegral"] = "500"; }, "points out of nothing"},
        {slate, "1310",
         [&](auto& row) {
             row["GuildMembersIntegral"] = Inside("MembersIntegral", {{amber.id, 5}}), row["GuildIntegral"] = "5";
         },
         "points for another"},
        {slate, "200",
         [&](auto& row) { row["GuildMembersIntegral"] = Inside("MembersIntegral", points), row["GuildIntegral"] = "30"; },
         "own points"},
        {slate, "200", [&](auto& row) { row["GuildRankGroupIdList"] = List({"g2"}); }, "the first group"},
        {slate, "1310", [&](auto& row) { row["GuildRankGroupIdList"] = List({"g3"}); }, "another group"},
        {russet, "200",
         [&](auto& row) {
             row["GuildAdmins"] = List({slate.id});
             row["GuildMembersIdentityInfo"] =
                 Inside("MembersIdentityInfoDict", {{slate.id, {{"setByUserSystemId", russet.id}, {"identityInfoType", 0}}}});
         },
         "an admin"},
        {slate, "200", [&](auto& row) { row["GuildMembersIdentityInfo"] = Inside("MembersIdentityInfoDict", {}); },
         "who has read the notice"},
        {slate, "1310",
         [&](auto& row) {
             row["GuildMembers"] = List({slate.id, amber.id});
         },
         "an admin removes the president"},
        {slate, "200",
         [&](auto& row) {
             row["GuildMembers"] = List({russet.id, slate.id});
         },
         "an admin removes a member"},
        {russet, "200", [&](auto& row) { row["GuildPresidentID"] = json::value(slate.id), row["GuildAdmins"] = List({}); },
         "a new president"},
        {russet, "1310", [](auto& row) { row["GuildDesc"] = "still mine"; }, "the former one"},
        {russet, "200", [&](auto& row) { row["GuildMembers"] = List({slate.id}); }, "leaving"},
    };
    for (auto& [who, code, edit, what] : cases) EXPECT_EQ(Write(who, edit), code) << what;
    EXPECT_EQ(russet.Remove("LCGuildData", guild), "403");
    EXPECT_EQ(slate.Remove("LCGuildData", guild), "200");
}

TEST_F(Guilds, OutliveTheirPresident) {
    Write(russet, [&](auto& row) { row["IsNeedPermission"] = false; });
    Write(slate, [&](auto& row) { row["GuildMembers"] = List({russet.id, slate.id}); });
    auto succeed = [&](auto& row) { row["GuildPresidentID"] = json::value(slate.id); };
    EXPECT_EQ(Write(slate, succeed), "1310");
    russet.Say("/wendle/deletePlayer", json::object());
    EXPECT_EQ(Write(slate, succeed), "200");
}

TEST_F(Guilds, AreSettledByWhoMovedThePeriodOn) {
    auto period = thief.Add("LCPeriodicRefreshData",
                            {{"PeriodicRefreshID", "RefreshDailyGuildRankReset"}, {"SeasonEndTime", "\"2026-05-04T04:00:00Z\""}});
    auto settle = [](auto& row) {
        row["GuildRankType"] = "Silver", row["LastGuildRankType"] = "Bronze", row["GuildIntegral"] = "0";
    };
    SetTime("2026-05-04T05:00:00Z");
    slate.Row("LCPeriodicRefreshData", period);
    EXPECT_EQ(Write(slate, settle), "1310");
    EXPECT_EQ(slate.Change("LCPeriodicRefreshData", period, {{"SeasonEndTime", "\"2026-05-11T04:00:00Z\""}}), "200");
    EXPECT_EQ(Write(slate, settle), "200");
    EXPECT_EQ(Write(slate, [](auto& row) { row["GuildName"] = "Mine"; }), "1310") << "that, and nothing else";
    Pass(Clock::Day);
    EXPECT_EQ(Write(slate, [](auto& row) { row["GuildRankType"] = "Gold"; }), "1310");
}
