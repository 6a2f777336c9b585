#include "GuildWeeks.h"
#include "Clock.h"
#include "Design.h"
#include "Fields.h"
#include "Letters.h"
#include "People.h"
#include "Seasons.h"
#include <algorithm>
#include <random>

constexpr const char *Week = "RefreshDailyGuildRankReset", *Season = "RefreshGuildSeason";
constexpr int DaysOfWeek = 7;
static const Table& GuildTable() { return Table::Get("LCGuildData"); }
/// As the game names it, wherever the services are: PeriodicRefreshModule::FirstDay.
static string Monday(int64_t week) { return Clock::Text(week + 9 * 60 * Clock::Minute).substr(0, 10); }

// ---- with whom a guild is compared

namespace {
/// Guilds by their tier.
struct Pools {
    map<string, vector<string>> byTier;
    vector<string> company;                                   // Ripple's own
    std::mt19937_64 dice{uint64_t(Clock::Milliseconds())};    // a script repeats

    void Add(const string& guild, const string& tier, const string& number) {
        byTier[tier].push_back(guild);
        if (number.starts_with("0")) company.push_back(guild);    // those of players never begin so
    }

    /// Up to nine others of the same tier. Ripple's take the places that stay empty: a place means something in a small
    /// world, too.
    json::value Group(const string& guild, const string& tier) {
        constexpr size_t Most = 9;
        vector<string> drawn;
        auto& pool = byTier[tier];
        std::sample(pool.begin(), pool.end(), std::back_inserter(drawn), Most + 1, dice);
        std::shuffle(drawn.begin(), drawn.end(), dice);
        std::erase(drawn, guild);
        std::shuffle(company.begin(), company.end(), dice);
        for (auto& other : company)
            if (other != guild && std::find(drawn.begin(), drawn.end(), other) == drawn.end()) drawn.push_back(other);
        if (drawn.size() > Most) drawn.resize(Most);
        return json::value(json::serialize(json::value_from(drawn)));
    }
};
}

json::value GuildWeeks::DrawGroup(Tables& tables, const string& guild, const string& tier) {
    Pools pools;
    for (auto& row : tables.database.Read(
             "SELECT objectId, GuildRankType, UIDNum FROM LCGuildData WHERE GuildRankType = ? OR UIDNum LIKE '0%'", {tier}))
        pools.Add(TextOf(row[0]), TextOf(row[1]), TextOf(row[2]));
    return pools.Group(guild, tier);
}

// ---- the week

/// Each day Ripple's guilds gather a seventh of what they bring in a week, beside the points of players who have joined them.
static void Gather(Tables& tables, int day) {
    int number = 0;
    for (auto& design : Design::Rows(Design::Guilds)) {
        for (auto& row :
            tables.database.Read("SELECT objectId, GuildIntegral, GuildMembersIntegral FROM LCGuildData WHERE UIDNum = ?",
                {json::value("0" + std::to_string(++number))})) {
            auto points = Lists::Members(TextOf(row[2]), "MembersIntegral");
            int64_t before = atoll(TextOf(points, People::Ripple).c_str()),
                    now = atoll(design.at("WeekIntegral").c_str()) * day / DaysOfWeek;
            if (now == before) continue;
            points[People::Ripple] = now;
            tables.Set(GuildTable(), {{"objectId", row[0]}},
                {{"GuildIntegral", json::value(std::to_string(atoll(TextOf(row[1]).c_str()) + now - before))},
                    {"GuildMembersIntegral", json::value(json::serialize(json::object{{"MembersIntegral", points}}))}},
                "", false);
        }
    }
}

namespace {
struct Standing {
    string id, tier, number, past;
    vector<string> group, members;
    int64_t points = 0;
    int place = 1;
};
}
static const vector<string> Tiers{"Bronze", "Silver", "Gold", "Platinum", "Diamond"};
static int TierOf(const Standing& guild) {
    auto known = std::find(Tiers.begin(), Tiers.end(), guild.tier);
    return known == Tiers.end() ? 0 : int(known - Tiers.begin());    // who has none yet counts as the first
}

static vector<Standing> Standings(Tables& tables) {
    vector<Standing> guilds;
    map<string, int64_t> points;
    for (auto& row :
        tables.database.Read("SELECT objectId, GuildRankType, UIDNum, PastWeeks, GuildRankGroupIdList, GuildMembers, "
                             "GuildIntegral FROM LCGuildData ORDER BY objectId")) {
        auto& guild = guilds.emplace_back(Standing{TextOf(row[0]), TextOf(row[1]), TextOf(row[2]), TextOf(row[3]),
            Lists::Texts(TextOf(row[4])), Lists::Texts(TextOf(row[5])), atoll(TextOf(row[6]).c_str())});
        points[guild.id] = guild.points;
    }
    for (auto& guild : guilds)
        for (auto& other : guild.group) guild.place += points.contains(other) && points[other] > guild.points;
    return guilds;
}

/// All who are members now read it, whenever they come. A guild that has done nothing, or has met nobody, comes last.
static void Reward(Tables& tables, const vector<Standing>& guilds, int season) {
    constexpr int LastOfFirst = 3, LastOfSecond = 7, Last = 10;
    auto rewards = Design::Rows(Design::GuildSeasons);
    vector<Letters::Letter> letters;
    for (auto& guild : guilds) {
        auto members = Lists::Without(guild.members, {People::Ripple});
        if (members.empty()) continue;
        auto& row = *std::find_if(
            rewards.begin(), rewards.end(), [&](auto& one) { return one.at("RankRewardsID") == Tiers[size_t(TierOf(guild))]; });
        int place = guild.points > 0 && !guild.group.empty() ? guild.place : Last;
        auto* items = place <= LastOfFirst ? "L1RewardItems" : place <= LastOfSecond ? "L2RewardItems" : "L3RewardItems";
        letters.push_back({members,
            {"您的公会在第{0}赛季中取得了{1}组第{2}名的成绩，奖励已发放，请查收。\n感谢您在本赛季的付出。\n"
             "新的赛季请继续努力，祝您游戏顺利。",
                std::to_string(season), row.at("Name"), std::to_string(place)},
            row.at(items)});
    }
    Letters::Send(tables, "公会赛季奖励", letters);
}

/// What the end of a week changes. It is kept until the next one: the clock may have been ahead.
constexpr const char* Turned =
    "GuildIntegral, GuildMembersIntegral, PastWeeks, GuildRankType, LastGuildRankType, GuildRankGroupIdList";
static void Note(Database& database, int64_t week) {
    database.Write("DROP TABLE IF EXISTS GuildsBefore");    // older services may have kept less
    database.Write(string("CREATE TABLE GuildsBefore (objectId PRIMARY KEY, ") + Turned + ")");
    database.Write(string("INSERT INTO GuildsBefore SELECT objectId, ") + Turned + " FROM LCGuildData");
    database.Write("INSERT OR REPLACE INTO Settings VALUES ('GuildWeekEnded', ?)", {json::value(std::to_string(week))});
}
/// That week still runs. Who has earned more since then keeps that.
static void TakeBack(Database& database, int64_t week) {
    if (!database.Write("DELETE FROM Settings WHERE name = 'GuildWeekEnded' AND value = ?", {json::value(std::to_string(week))}))
        return;
    const string before = " FROM GuildsBefore AS old WHERE old.objectId = LCGuildData.objectId)";
    database.Write(string("UPDATE LCGuildData SET _version = _version + 1, _changed = NULL, (") + Turned + ") = (SELECT " +
                   Turned + before + " WHERE GuildIntegral + 0 <= (SELECT GuildIntegral + 0" + before);
}

/// The points of the last weeks, by their Mondays: who comes later still gets what they have brought.
static json::value Past(const Standing& guild, int64_t week) {
    constexpr int Weeks = 4;
    json::object past;
    for (auto& [monday, points] : Lists::Members(guild.past))
        if (string(monday) > Monday(week - Weeks * DaysOfWeek * Clock::Day)) past[monday] = points;
    past[Monday(week)] = guild.points;
    return json::value(json::serialize(past));
}

/// Each guild rises, falls or stays by its place, meets new ones, and begins at 0. Who has done nothing does not rise,
/// though many may share a first place.
static void BeginAnew(Tables& tables, vector<Standing>& guilds, int64_t week) {
    constexpr int LastToRise = 3, FirstToFall = 8;
    Note(tables.database, week);
    map<string, map<string, json::value>> changes;
    Pools pools;
    for (auto& guild : guilds) {
        int step = guild.group.empty() ? 0 : guild.place <= LastToRise ? guild.points > 0 : guild.place >= FirstToFall ? -1 : 0;
        if (step) {
            int tier = TierOf(guild);
            changes[guild.id]["LastGuildRankType"] = json::value(Tiers[size_t(tier)]);
            guild.tier = Tiers[size_t(std::clamp(tier + step, 0, int(Tiers.size()) - 1))];
            changes[guild.id]["GuildRankType"] = json::value(guild.tier);
        }
        pools.Add(guild.id, guild.tier, guild.number);
    }
    for (auto& guild : guilds) {
        changes[guild.id]["GuildRankGroupIdList"] = pools.Group(guild.id, guild.tier);
        changes[guild.id]["PastWeeks"] = Past(guild, week);
        tables.Set(GuildTable(), {{"objectId", guild.id}}, changes[guild.id], "", false);
    }
    tables.SetAll(GuildTable(), {{"GuildIntegral", "0"}, {"GuildMembersIntegral", R"({"MembersIntegral":{}})"}});
}

// ---- the calendar

static void Announce(Tables& tables, const string& id, const Seasons::Season& season) {
    auto& table = Table::Get("LCPeriodicRefreshData");
    auto row =
        tables.database.ReadOne("SELECT objectId FROM LCPeriodicRefreshData WHERE PeriodicRefreshID = ?", {json::value(id)});
    map<string, json::value> values{{"PeriodicRefreshID", json::value(id)},
        {"SeasonStartTime", json::value(Seasons::Text(season.start))}, {"SeasonEndTime", json::value(Seasons::Text(season.end))},
        {"SeasonIndex", json::value(std::to_string(season.number))}};
    if (row.is_null()) tables.Add(table, values);
    else tables.Set(table, {{"objectId", row}}, values, "");
}

void GuildWeeks::CatchUp(Tables& tables) {
    auto& database = tables.database;
    auto now = Clock::Milliseconds();
    auto week = *Seasons::Now(Week);
    int day =
        std::min(int((now - week.start) / Clock::Day) + 1, DaysOfWeek);    // a week with another summer time is an hour longer
    auto today = std::to_string(week.start) + "#" + std::to_string(day);
    if (TextOf(database.ReadOne("SELECT value FROM Settings WHERE name = 'GuildDay'")) == today) return;

    database.Atomically([&] {
        auto announced = [&](const char* column) {
            return Seasons::Read(TextOf(database.ReadOne(
                string("SELECT ") + column + " FROM LCPeriodicRefreshData WHERE PeriodicRefreshID = ?", {Week})));
        };
        auto end = announced("SeasonEndTime");
        auto season = Seasons::Now(Season);
        if (auto last = end && *end <= now ? Seasons::At(Season, *end - 1) : std::nullopt) {
            Gather(tables, DaysOfWeek);
            auto guilds = Standings(tables);
            if (!season || season->number != last->number) Reward(tables, guilds, last->number);
            BeginAnew(tables, guilds, announced("SeasonStartTime").value_or(0));
        }
        bool isSettled = end && *end > week.end && *end <= Seasons::At(Week, week.end)->end;    // the clock has gone back since
        if (!isSettled) {
            TakeBack(database, week.start);
            Announce(tables, Week, week);
        }
        if (season) {
            Announce(tables, Season, *season);
            Gather(tables, day);
        }
        Fields::ReapRipples(tables);
        database.Write("INSERT OR REPLACE INTO Settings VALUES ('GuildDay', ?)", {json::value(today)});
    });
}
