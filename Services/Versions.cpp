#include "Versions.h"
#include "Clock.h"

constexpr int Kept = 5;
constexpr int64_t Apart = Clock::Day / 24;

static void Store(Database& world, const string& player, int64_t time) {
    world.Write("INSERT INTO SaveVersions SELECT row, ?, name, value FROM GameSaveData_Records WHERE row = ?", {time, player});
}

void Versions::Prepare(Database& world) {
    world.Write("CREATE TABLE IF NOT EXISTS SaveVersions (player TEXT, time INTEGER, name TEXT, value TEXT, "
                "PRIMARY KEY (player, time, name)) WITHOUT ROWID");
}

void Versions::Keep(Database& world, const string& player) {
    auto now = Clock::Milliseconds();
    auto last = world.ReadOne("SELECT max(time) FROM SaveVersions WHERE player = ?", {player});
    if (last.is_int64() && std::abs(now - last.get_int64()) < Apart) return;
    Store(world, player, now);
    auto oldest = world.ReadOne("SELECT DISTINCT time FROM SaveVersions WHERE player = ? ORDER BY time DESC LIMIT 1 OFFSET ?",
                                {player, Kept});
    if (!oldest.is_null()) world.Write("DELETE FROM SaveVersions WHERE player = ? AND time <= ?", {player, oldest});
}

vector<string> Versions::Times(Database& world, const string& player) {
    vector<string> times;
    for (auto& row : world.Read("SELECT DISTINCT time FROM SaveVersions WHERE player = ? ORDER BY time DESC", {player}))
        times.push_back(Clock::Text(row[0].get_int64()));
    return times;
}

void Versions::GoBack(Database& world, const string& player, const string& text) {
    auto time = Clock::Read(text);
    world.Atomically([&] {
        if (!time || world.ReadOne("SELECT 1 FROM SaveVersions WHERE player = ? AND time = ?", {player, *time}).is_null()) {
            string known;
            for (auto& one : Times(world, player)) known += "\n  " + one;
            throw std::runtime_error("this player has no such version of his save" +
                                     (known.empty() ? "." : ", but these:" + known));
        }
        auto last = world.ReadOne("SELECT max(time) FROM SaveVersions WHERE player = ?", {player}).get_int64();
        Store(world, player, std::max(Clock::Milliseconds(), last + 1));    // so that this can be undone as well
        world.Write("DELETE FROM GameSaveData_Records WHERE row = ?", {player});
        world.Write("INSERT INTO GameSaveData_Records SELECT player, name, value FROM SaveVersions WHERE player = ? AND time = ?",
                    {player, *time});
    });
}

void Versions::Erase(Database& world, const string& player) {
    world.Write("DELETE FROM SaveVersions WHERE player = ?", {player});
}
