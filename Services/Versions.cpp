/*
 * Keeps earlier states of the players' saves in a table of their own, one row for each named
 * record; the rows of one version share its time. Keep copies the current records there before
 * they change and drops the oldest versions, and GoBack puts a chosen version in place of the
 * current records. Prepare has to make the table first.
 */
#include "Versions.h"
#include "Clock.h"

constexpr int Kept = 5;
// An hour in milliseconds: 86,400,000 / 24 = 3,600,000.
constexpr int64_t Apart = Clock::Day / 24;

/// The latest first. Those of the future count as the oldest: a clock was wrong once.
static vector<int64_t> TimesOf(Database& world, const string& player) {
    // In SQLite a comparison is 0 or 1, so times up to now sort first. If now is 100, then 80, 120
    // and 90 come as 90, 80, 120, and 120 is the first to be dropped.
    vector<int64_t> times;
    for (auto& row : world.Read("SELECT DISTINCT time FROM SaveVersions WHERE player = ? ORDER BY time > ?, time DESC",
             {player, Clock::Milliseconds()}))
        times.push_back(row[0].get_int64());
    return times;
}

static void Store(Database& world, const string& player, int64_t time) {
    // A player without records gets no rows, and so no version.
    world.Write("INSERT INTO SaveVersions SELECT row, ?, name, value FROM GameSaveData_Records WHERE row = ?", {time, player});
}

static bool Exists(Database& world, const string& player, int64_t time) {
    return !world.ReadOne("SELECT 1 FROM SaveVersions WHERE player = ? AND time = ?", {player, time}).is_null();
}

/// Now, or a moment later when something was stored just now.
static int64_t NewTime(Database& world, const string& player) {
    // Two versions with the same time would clash in the primary key.
    auto now = Clock::Milliseconds();
    while (Exists(world, player, now)) ++now;
    return now;
}

void Versions::Prepare(Database& world) {
    world.Write("CREATE TABLE IF NOT EXISTS SaveVersions (player TEXT, time INTEGER, name TEXT, value TEXT, "
                "PRIMARY KEY (player, time, name)) WITHOUT ROWID");
}

void Versions::Keep(Database& world, const string& player, bool isAlways) {
    auto now = Clock::Milliseconds();
    // Times of the future are left out, else one would hold back new versions until the clock
    // reached it. Without any version max gives null, and the save is stored whatever the hour.
    auto last = world.ReadOne("SELECT max(time) FROM SaveVersions WHERE player = ? AND time <= ?", {player, now});
    if (last.is_int64() && now - last.get_int64() < Apart && !isAlways) return;
    Store(world, player, NewTime(world, player));
    // Read after storing, so the new version is among the five that stay.
    auto times = TimesOf(world, player);
    for (size_t i = Kept; i < times.size(); ++i)
        world.Write("DELETE FROM SaveVersions WHERE player = ? AND time = ?", {player, times[i]});
}

vector<string> Versions::Times(Database& world, const string& player) {
    vector<string> texts;
    for (auto time : TimesOf(world, player)) texts.push_back(Clock::Text(time));
    return texts;
}

map<string, json::value> Versions::Records(Database& world, const string& player, int64_t time) {
    map<string, json::value> records;
    for (auto& row : world.Read("SELECT name, value FROM SaveVersions WHERE player = ? AND time = ?", {player, time}))
        records[TextOf(row[0])] = row[1];
    return records;
}

void Versions::GoBack(Database& world, const string& player, const string& text) {
    auto time = Clock::Read(text);
    world.Atomically([&] {
        // The time must match to the millisecond. Throwing inside Atomically comes before any
        // write.
        if (!time || !Exists(world, player, *time)) {
            string known;
            for (auto& one : Times(world, player)) known += "\n  " + one;
            throw std::runtime_error(
                "this player has no such version of his save" + (known.empty() ? "." : ", but these:" + known));
        }
        Store(world, player, NewTime(world, player));    // so that this can be undone as well
        world.Write("DELETE FROM GameSaveData_Records WHERE row = ?", {player});
        // The version is copied, not moved, so one can go back to it again.
        world.Write("INSERT INTO GameSaveData_Records SELECT player, name, value FROM SaveVersions WHERE player = ? AND time = ?",
            {player, *time});
        // else a device that has not sent all yet would add it to this older save
        world.Write("UPDATE GameSaveData SET _version = _version + 1, _changed = NULL, UploadDateTime = ? WHERE objectId = ?",
            {json::value(Stamp()), player});
    });
}

string Versions::Stamp() { return "keeper " + Clock::Now(); }

// Only the versions go; the current save stays.
void Versions::Erase(Database& world, const string& player) {
    world.Write("DELETE FROM SaveVersions WHERE player = ?", {player});
}
