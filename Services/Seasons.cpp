#include "Seasons.h"
#include "Design.h"
#include "Guilds.h"
#include <ctime>

namespace {
/// "2#1": each Monday; "1#15": the fifteenth of each month.
struct Rule {
    int kind = 0, day = 0, hour = 0;
};
enum { DayOfMonth = 1, DayOfWeek = 2 };
}

static const map<string, Rule>& Rules() {
    static const map<string, Rule> rules = [] {
        map<string, Rule> all;
        for (auto& row : Design::Rows(Design::Periods)) {
            Rule rule{.hour = atoi(row.at("RefreshTime").c_str())};
            if (row.at("RefreshType") == "CheckOnlineTable" &&
                sscanf(row.at("RefreshTypeStart").c_str(), "%d#%d", &rule.kind, &rule.day) == 2)
                all[row.at("PeriodicID")] = rule;
        }
        return all;
    }();
    return rules;
}

/// The day of the period's beginning, so many periods after the one of this day.
static int64_t Beginning(const Rule& rule, tm day, int periods) {
    day.tm_hour = rule.hour;
    day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;    // whatever summer time is then
    if (rule.kind == DayOfWeek) day.tm_mday += (rule.day % 7 - day.tm_wday - 7) % 7 + 7 * periods;
    else day.tm_mday = rule.day, day.tm_mon += periods;
    return int64_t(mktime(&day)) * Clock::Second;
}

optional<Seasons::Season> Seasons::Now(const string& id) {
    auto rule = Rules().find(id);
    if (rule == Rules().end()) return std::nullopt;
    auto now = Clock::Milliseconds();
    time_t seconds = now / Clock::Second;
    tm today;
    localtime_r(&seconds, &today);
    int period = Beginning(rule->second, today, 0) > now ? -1 : 0;
    return Season{Beginning(rule->second, today, period), Beginning(rule->second, today, period + 1)};
}

bool Seasons::IsOn(const string& id) {
    auto now = Clock::Milliseconds();
    for (auto& row : Design::Rows(Design::Periods)) {
        if (row.at("PeriodicID") != id) continue;
        auto day = [&](const char* column) {
            tm date{};
            sscanf(row.at(column).c_str(), "%d#%d#%d", &date.tm_year, &date.tm_mon, &date.tm_mday);
            date.tm_year -= 1900, date.tm_mon -= 1, date.tm_isdst = -1;
            return int64_t(mktime(&date)) * Clock::Second;
        };
        return day("StartDate") <= now && now < day("OverDate");
    }
    return false;
}

void Seasons::End(Tables& tables, const string& id) {
    if (id == "ProductionLeaderboard") tables.SetAll(Table::Get("ProductionRankingData"), {{"ProductionPoints", 0}});
    if (id == "RefreshDailyGuildRankReset" && IsOn("RefreshGuildSeason")) Guilds::EndSeason(tables);
}

string Seasons::Text(int64_t time) { return json::serialize(json::value(Clock::Text(time))); }

optional<int64_t> Seasons::Read(const string& text) {
    boost::system::error_code error;
    auto value = json::parse(text, error);
    return Clock::Read(!error && value.is_string() ? string(value.get_string()) : text);
}
