#include "Seasons.h"
#include "Design.h"
#include "Tables.h"
#include <ctime>

namespace {
/// "2#1": each Monday; "1#15": the fifteenth of each month. Numbered ones follow each other every so many days.
struct Rule {
    int kind = 0, day = 0, hour = 0, days = 0;
    tm first{}, last{};    // of numbered ones
};
enum { DayOfMonth = 1, DayOfWeek = 2, Numbered = 3 };
}

static tm Date(const string& text) {
    tm date{};
    if (sscanf(text.c_str(), "%d#%d#%d", &date.tm_year, &date.tm_mon, &date.tm_mday) == 3) date.tm_year -= 1900, --date.tm_mon;
    return date;
}

static const map<string, Rule>& Rules() {
    static const map<string, Rule> rules = [] {
        map<string, Rule> all;
        for (auto& row : Design::Rows(Design::Periods)) {
            Rule rule{.hour = atoi(row.at("RefreshTime").c_str()), .days = atoi(row.at("Days").c_str())};
            bool isShared = row.at("RefreshType") == "CheckOnlineTable" &&
                            sscanf(row.at("RefreshTypeStart").c_str(), "%d#%d", &rule.kind, &rule.day) == 2;
            bool isNumbered = row.at("RefreshType") == "RangeDays" && rule.days;
            if (isNumbered) rule.kind = Numbered, rule.first = Date(row.at("StartDate")), rule.last = Date(row.at("OverDate"));
            if (isShared || isNumbered) all[row.at("PeriodicID")] = rule;
        }
        return all;
    }();
    return rules;
}

static int64_t Beginning(const Rule& rule, tm day) {
    day.tm_hour = rule.hour;
    day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;    // whatever summer time is then
    return int64_t(mktime(&day)) * Clock::Second;
}
/// The beginning of the period that lies so many after the one of this day.
static int64_t Beginning(const Rule& rule, tm day, int periods) {
    if (rule.kind == DayOfWeek) day.tm_mday += (rule.day % 7 - day.tm_wday - 7) % 7 + 7 * periods;
    else if (rule.kind == DayOfMonth) day.tm_mday = rule.day, day.tm_mon += periods;
    else day.tm_mday += rule.days * periods;
    return Beginning(rule, day);
}

/// The last hour before the next one belongs to neither: what was earned is counted then.
static optional<Seasons::Season> NumberedAt(const Rule& rule, int64_t time) {
    auto first = Beginning(rule, rule.first);
    if (time < first || time >= Beginning(rule, rule.last)) return std::nullopt;
    int passed =
        int((time - first + Clock::Day / 2) / (rule.days * Clock::Day));    // half a day: summer time moves them by an hour
    if (Beginning(rule, rule.first, passed) > time) --passed;
    return Seasons::Season{
        Beginning(rule, rule.first, passed), Beginning(rule, rule.first, passed + 1) - 60 * Clock::Minute, passed + 1};
}

optional<Seasons::Season> Seasons::At(const string& id, int64_t time) {
    auto found = Rules().find(id);
    if (found == Rules().end()) return std::nullopt;
    auto& rule = found->second;
    if (rule.kind == Numbered) return NumberedAt(rule, time);
    time_t seconds = time / Clock::Second;
    tm day;
    localtime_r(&seconds, &day);
    int period = Beginning(rule, day, 0) > time ? -1 : 0;
    return Season{Beginning(rule, day, period), Beginning(rule, day, period + 1)};
}

void Seasons::End(Tables& tables, const string& id) {
    if (id == "ProductionLeaderboard") tables.SetAll(Table::Get("ProductionRankingData"), {{"ProductionPoints", 0}});
}

string Seasons::Text(int64_t time) { return json::serialize(json::value(Clock::Text(time))); }

optional<int64_t> Seasons::Read(const string& text) {
    boost::system::error_code error;
    auto value = json::parse(text, error);
    return Clock::Read(!error && value.is_string() ? string(value.get_string()) : text);
}
