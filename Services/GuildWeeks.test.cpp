/*
 * Plays guild weeks and seasons through the calls of several players while the tests move the
 * clock. Nothing turns a week by itself: the first call after a change of time does, so the order
 * of SetTime, reads and writes is part of each test. The helpers found guilds, earn points and
 * boil rows down to short texts, which the tests compare with places, tiers and letters worked out
 * by hand.
 */
#include "Seasons.h"
#include "Rights.h"
#include "Visitors.test.h"

namespace {
// Friday lies in the week that began on 2026-04-27 at 04:00, and Monday is the first moment of the
// next. LastSunday is the last evening of season 5, and NextSeason the first moment of season 6.
constexpr const char *Friday = "2026-05-01T10:00:00Z", *Monday = "2026-05-04T04:00:00Z", *LastSunday = "2026-05-24T20:00:00Z",
                     *NextSeason = "2026-05-25T04:00:00Z";

struct GuildWeek : TownTest {
    string Found(const Player& who) {
        // The guild is called after its founder without the two digits: "russet01" founds
        // "russet".
        auto id = who.Add("LCGuildData", {{"GuildName", who.name.substr(0, who.name.size() - 2)}, {"IsNeedPermission", false}});
        who.Row("LCGuildData", id);
        EXPECT_EQ(who.Change("LCGuildData", id, {{"GuildRankGroupIdList", Of({id})}}), "200") << "the services draw the others";
        return id;
    }
    void Earn(const Player& who, const string& guild, int points) {
        // The whole map is read first and one entry replaced, so the points of other members
        // survive. Only this map is written; Stands reads the total from GuildIntegral, which has
        // to follow from it.
        auto all = Lists::Members(TextOf(who.Row("LCGuildData", guild), "GuildMembersIntegral"), "MembersIntegral");
        all[who.id] = points;
        who.Change("LCGuildData", guild, {{"GuildMembersIntegral", json::serialize(json::object{{"MembersIntegral", all}})}});
    }
    void SetMembers(const Player& who, const string& guild, const vector<string>& members) {
        who.Row("LCGuildData", guild);
        EXPECT_EQ(who.Change("LCGuildData", guild, {{"GuildMembers", Of(members)}}), "200");
    }
    static json::value Of(const vector<string>& ids) { return json::value(json::serialize(json::value_from(ids))); }
    // Former tier, present tier and total, such as "Bronze>Silver 0". A guild that has never risen
    // or fallen shows "None>None".
    static string Stands(const Player& reader, const string& guild) {
        auto row = reader.Row("LCGuildData", guild);
        return TextOf(row, "LastGuildRankType") + ">" + TextOf(row, "GuildRankType") + " " + TextOf(row, "GuildIntegral");
    }
    static vector<int64_t> PointsOfGroup(const Player& reader, const string& guild) {
        vector<int64_t> points;
        for (auto& id : Lists::Texts(TextOf(reader.Row("LCGuildData", guild), "GuildRankGroupIdList")))
            points.push_back(atoll(TextOf(reader.Row("LCGuildData", id), "GuildIntegral").c_str()));
        // The group is stored in shuffled order, so only sorted points, highest first, can be
        // compared.
        std::sort(points.rbegin(), points.rend());
        return points;
    }
    /// Season, place and guild coins of each letter.
    static string Letters(const Player& who) {
        string all;
        for (auto& row : who.Find("LCEmailData")) {
            if (TextOf(row.as_object(), "Title") != "公会赛季奖励") continue;
            EXPECT_GT(
                Seasons::Read(TextOf(row.as_object(), "ExpirationDate")).value_or(0), Clock::Milliseconds() + 100 * Clock::Day)
                << "it waits for who stays away for long";
            // The text itself is at 0, followed by what fills its gaps: season, name of the tier,
            // place.
            auto words = Lists::Texts(TextOf(row.as_object(), "Info"));
            auto gifts = Lists::Members(TextOf(row.as_object(), "Items")).at("itemList").as_array();
            all += words.at(1) + " " + words.at(2) + " " + words.at(3) + ": " + TextOf(gifts.at(0).as_object(), "Count") + ";";
        }
        return all;
    }
    /// Season and the hours in which it counts.
    static string Season(const Player& who) {
        auto row = who.First("LCPeriodicRefreshData", "PeriodicRefreshID = ?", {"RefreshGuildSeason"});
        // The stored time carries its own quotation marks, so character 0 is a quote and the next
        // 13 are date and hour, as in 2026-04-27T04.
        return TextOf(row, "SeasonIndex") + ": " + TextOf(row, "SeasonStartTime").substr(1, 13) + " " +
               TextOf(row, "SeasonEndTime").substr(1, 13);
    }
};
}

TEST_F(GuildWeek, HasRipplesGuildsForCompany) {
    SetTime(Friday);
    auto russet = Meet("russet01");
    EXPECT_EQ(Season(russet), "5: 2026-04-27T04 2026-05-25T03");
    auto guild = Found(russet);
    // Friday 10:00 is 4 days and 6 hours after the week began, which makes it day 5. The division
    // drops fractions: 120 * 5 / 7 is 85 and 100 * 5 / 7 is 71.
    EXPECT_EQ(PointsOfGroup(russet, guild), (vector<int64_t>{85, 71, 60, 50, 39, 28, 21, 14, 7}))
        << "five sevenths of their week";
    Earn(russet, guild, 25);    // seventh today, but each day they have more
    SetTime(Monday);
    // On Friday six guilds are above her 25, the lowest of them with 28. By the end the one with
    // 30 has passed her too, so she is eighth and falls. No tier counts as Bronze, and nothing is
    // below it, hence Bronze twice.
    EXPECT_EQ(Stands(russet, guild), "Bronze>Bronze 0") << "120 100 85 70 55 40 30, then she: the last three fall";
}

TEST_F(GuildWeek, EndsOnceWhoeverComesFirst) {
    SetTime(Friday);
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    auto best = Found(russet), last = Found(slate);
    Earn(russet, best, 110);
    SetTime("2026-05-04T03:59:59Z");
    EXPECT_EQ(Stands(thief, best), "None>None 110");
    SetTime(Monday);
    auto turn = [&] {    // a changed game that would like to turn it again
        auto period = thief.First("LCPeriodicRefreshData", "PeriodicRefreshID = ?", {"RefreshDailyGuildRankReset"});
        thief.Change("LCPeriodicRefreshData", TextOf(period, "objectId"),
            {{"SeasonEndTime", "\"2026-05-04T04:00:00Z\""}, {"SeasonIndex", "99"}});
        for (auto& id : {best, last}) thief.Change("LCGuildData", id, {{"GuildRankType", "Diamond"}, {"GuildIntegral", "900"}});
    };
    // turn() runs after each check. The second pass therefore reads what the first attempt left
    // behind, and the checks after the loop follow a second attempt.
    for (int i = 0; i < 2; ++i, turn())
        EXPECT_EQ(Stands(thief, best) + ", " + Stands(thief, last), "Bronze>Silver 0, Bronze>Bronze 0");
    EXPECT_EQ(PointsOfGroup(russet, best).size(), 9u) << "nobody else is in its new league, so Ripple's keep it company";
    EXPECT_EQ(Letters(russet), "") << "the season goes on";
    // Back in the week before, the announced end is only that of the following week. CatchUp takes
    // this as settled and restores nothing, unlike after the 20 days in
    // IsNotLostWhileTheClockIsAhead.
    Pass(-Clock::Day);
    EXPECT_EQ(Stands(thief, best), "Bronze>Silver 0") << "the clock was wrong for a day";
    SetTime("2026-05-04T12:00:00Z");
    EXPECT_EQ(Stands(thief, best), "Bronze>Silver 0");
}

/// Four guilds: one member stays away, one comes on the last day, one changes his guild before he looks.
TEST_F(GuildWeek, SendsEachMemberOneLetterWhenTheSeasonEnds) {
    SetTime("2026-05-18T10:00:00Z");
    vector<Player> chiefs;
    vector<string> guilds;
    for (auto* name : {"russet01", "slate01", "amber01", "maple01"}) guilds.push_back(Found(chiefs.emplace_back(Meet(name))));
    auto away = Meet("away01"), late = Meet("late01"), restless = Meet("restless1"), newcomer = Meet("newcomer1");
    for (size_t i = 0; i < 4; ++i) {
        Earn(chiefs[i], guilds[i], 40 - 10 * int(i));
        // Written straight into the database, since the services would draw a group of their own.
        // With only each other to meet, 40, 30, 20 and 10 points give the places 1 to 4.
        town->world.Write("UPDATE LCGuildData SET GuildRankGroupIdList = ? WHERE objectId = ?",
            {Of(Lists::Without(guilds, {guilds[i]})), json::value(guilds[i])});
    }
    SetMembers(away, guilds[1], {chiefs[1].id, away.id});
    SetMembers(restless, guilds[2], {chiefs[2].id, restless.id});
    SetTime(LastSunday);
    SetMembers(late, guilds[3], {chiefs[3].id, late.id});

    SetTime("2026-05-25T03:30:00Z");
    EXPECT_EQ(Season(newcomer), "5: 2026-04-27T04 2026-05-25T03") << "the last hour counts for nobody";
    EXPECT_EQ(Letters(chiefs[0]), "");
    SetTime(NextSeason);
    // This is the first call of the new season. Its read of the row ends the old one and sends the
    // letters by Sunday's members, and only then is restless moved. So his letter names the third
    // place of guilds[2].
    SetMembers(restless, guilds[0], {chiefs[0].id, restless.id});
    EXPECT_EQ(Season(newcomer), "6: 2026-05-25T04 2026-06-22T03");
    SetTime("2026-05-26T10:00:00Z");
    SetMembers(newcomer, guilds[0], {chiefs[0].id, restless.id, newcomer.id});

    EXPECT_EQ(Letters(chiefs[0]), "5 沙滩 1: 60;");
    EXPECT_EQ(Letters(chiefs[1]) + Letters(chiefs[2]), "5 沙滩 2: 60;5 沙滩 3: 60;");
    // Places 1 to 3 bring 60 coins and 4 to 7 bring 40. Having joined on the last Sunday is enough
    // for late.
    EXPECT_EQ(Letters(chiefs[3]) + Letters(late), "5 沙滩 4: 40;5 沙滩 4: 40;");
    EXPECT_EQ(Letters(restless), "5 沙滩 3: 60;") << "of the guild that he was in";
    EXPECT_EQ(Letters(newcomer), "");
    SetTime("2026-05-28T10:00:00Z");
    Open();
    EXPECT_EQ(Letters(away), "5 沙滩 2: 60;") << "with the place of Sunday";
    // Fourth place neither rises nor falls, so no tier is written, though the points start again
    // at 0.
    EXPECT_EQ(Stands(away, guilds[3]), "None>None 0");
}

TEST_F(GuildWeek, LiftsNobodyWhoHasDoneNothing) {
    SetTime(LastSunday);
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto idle = Found(russet), other = Found(slate);
    for (auto& [one, rival] : {std::pair(idle, other), {other, idle}})
        town->world.Write("UPDATE LCGuildData SET GuildRankGroupIdList = ? WHERE objectId = ?", {Of({rival}), json::value(one)});
    SetTime(NextSeason);
    // Neither has more points than the other, so both stand first. A rise also needs points above
    // 0, and so they stay without a tier.
    EXPECT_EQ(Stands(russet, idle) + ", " + Stands(russet, other), "None>None 0, None>None 0");
    EXPECT_EQ(Letters(russet) + Letters(slate), "5 沙滩 10: 20;5 沙滩 10: 20;") << "they share the last place, not the first";
}

TEST_F(GuildWeek, WaitsForWhoeverComesBack) {
    SetTime(Friday);
    auto russet = Meet("russet01");
    auto guild = Found(russet);
    Earn(russet, guild, 110);
    SetTime("2026-08-12T10:00:00Z");    // three seasons later
    SignIn(russet);
    // The letter is for season 5, the one in which the last announced week ended. With 110 she was
    // behind only the guild with 120. The seasons that passed without a call bring no letters.
    EXPECT_EQ(Letters(russet), "5 沙滩 2: 60;");
    EXPECT_EQ(Stands(russet, guild), "Bronze>Silver 0") << "one step for the week in which somebody was here";
    EXPECT_EQ(Season(russet), "8: 2026-07-20T04 2026-08-17T03");
}

/// The table has to end with a whole season: one that it cuts short gets no letters.
TEST_F(GuildWeek, RewardsTheLastSeasonOfTheTable) {
    SetTime("2036-01-18T10:00:00Z");
    auto russet = Meet("russet01");
    Earn(russet, Found(russet), 110);
    SetTime("2036-01-21T04:00:00Z");
    SignIn(russet);
    // Seasons last 28 days. From the start of season 5 on 2026-04-27, 127 of them reach
    // 2036-01-21, so the one that ends there is 131.
    EXPECT_EQ(Letters(russet), "131 沙滩 2: 60;");
}

/// For one call it is 20 days later. What was earned by then still counts, as does what each week has brought in the end.
TEST_F(GuildWeek, IsNotLostWhileTheClockIsAhead) {
    SetTime(Friday);
    auto russet = Meet("russet01");
    auto guild = Found(russet);
    auto past = [&] { return TextOf(russet.Row("LCGuildData", guild), "PastWeeks"); };
    Earn(russet, guild, 110);
    Pass(20 * Clock::Day);
    EXPECT_EQ(Stands(russet, guild) + past(), R"(Bronze>Silver 0{"2026-04-27":110})");
    Pass(-20 * Clock::Day);
    // The announced week now ends too far ahead to be settled, so the values noted before the turn
    // come back: the 110 points, no tier and no past weeks. This happens only where a guild has
    // not earned more since.
    EXPECT_EQ(Stands(russet, guild) + past(), "None>None 110");
    Earn(russet, guild, 130);
    SetTime(Monday);
    EXPECT_EQ(Stands(russet, guild) + past(), R"(Bronze>Silver 0{"2026-04-27":130})");
    // Each round earns in one week and moves on to the next: 1 point in the week of 2026-05-04, up
    // to 5 in that of 2026-06-01.
    for (int week = 1; week < 6; ++week) {
        Earn(russet, guild, week);
        Pass(7 * Clock::Day);
    }
    // Four weeks are kept. When the week of 2026-06-01 ends, only Mondays after 2026-05-04 stay,
    // which drops the 1 point; the 130 went a week earlier.
    EXPECT_EQ(past(), R"({"2026-05-11":2,"2026-05-18":3,"2026-05-25":4,"2026-06-01":5})");
}
