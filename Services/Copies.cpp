#include "Copies.h"
#include "Clock.h"
#include "Log.h"
#include "Twin.h"
#include <algorithm>
#include <ctime>
#include <filesystem>
#include <memory>
#include <sqlite3.h>

namespace files = std::filesystem;
constexpr size_t DaysKept = 7;
static const vector<string> Databases{"accounts.db", "world.db"};

struct Close {
    void operator()(sqlite3* file) const { sqlite3_close_v2(file); }
};
using File = std::unique_ptr<sqlite3, Close>;

static File Open(const string& path, int how) {
    sqlite3* file = nullptr;
    bool isOpen = !sqlite3_open_v2(path.c_str(), &file, how, nullptr);
    File owned(file);
    if (!isOpen) return nullptr;
    sqlite3_db_config(file, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    return owned;
}

/// The date where the services stand, and the hour if wanted.
static string LocalTime(const char* form) {
    time_t seconds = Clock::Milliseconds() / Clock::Second;
    tm parts;
    localtime_r(&seconds, &parts);
    char text[40];
    strftime(text, sizeof text, form, &parts);
    return text;
}

// ---- making them

Copies::~Copies() { Finish(); }

void Copies::Finish() {
    if (worker.joinable()) worker.join();
}

static bool Copy(sqlite3* from, const string& path) {
    auto to = Open(path, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
    auto* backup = to ? sqlite3_backup_init(to.get(), "main", from, "main") : nullptr;
    bool isDone = backup && sqlite3_backup_step(backup, -1) == SQLITE_DONE;
    return sqlite3_backup_finish(backup) == SQLITE_OK && isDone;
}

static void Make(const string& folder, const string& day, const vector<File>& from) {
    auto copies = folder + "/copies", unfinished = copies + "/unfinished";
    std::error_code ignored;
    files::remove_all(unfinished, ignored);
    files::create_directories(unfinished, ignored);
    size_t needed = 0;
    for (auto& name : Databases) needed += files::file_size(folder + "/" + name, ignored);
    bool isDone = files::space(folder, ignored).available > 2 * needed;    // players' progress needs the rest
    for (size_t i = 0; i < Databases.size() && isDone; ++i) isDone = Copy(from[i].get(), unfinished + "/" + Databases[i]);
    if (isDone) files::rename(unfinished, copies + "/" + day, ignored);
    if (!isDone || ignored) {
        files::remove_all(unfinished, ignored);
        return Log::Write("failed: no copy of today could be made; is the disk full?");
    }
    auto days = Copies::Days(folder);
    for (size_t i = DaysKept; i < days.size(); ++i) files::remove_all(copies + "/" + days[i], ignored);
    Log::Write("copied: " + day);
}

void Copies::Look() {
    auto hour = LocalTime("%Y-%m-%d %H"), day = hour.substr(0, 10);
    if (hour == tried) return;
    tried = hour;
    if (files::exists(folder + "/copies/" + day)) return;
    Finish();
    // Both are read as they stand at this moment, however long the copying takes.
    auto from = std::make_shared<vector<File>>();
    for (auto& name : Databases) {
        from->push_back(Open(folder + "/" + name, SQLITE_OPEN_READWRITE));
        if (!from->back() || sqlite3_exec(from->back().get(), "BEGIN; SELECT count(*) FROM LastId", nullptr, nullptr, nullptr))
            return Log::Write("failed: " + name + " can't be read for a copy");
    }
    worker = std::thread([folder = folder, day, from] { Make(folder, day, *from); });
}

// ---- going back

vector<string> Copies::Days(const string& folder) {
    vector<string> days;
    std::error_code ignored;
    for (auto& entry : files::directory_iterator(folder + "/copies", ignored))
        if (auto name = entry.path().filename().string(); Clock::Read(name + "T00:00:00Z")) days.push_back(name);
    std::sort(days.rbegin(), days.rend());
    return days;
}

static string Ways(const string& folder) {
    auto days = Copies::Days(folder);
    if (days.empty()) return "There is no copy yet.";
    string text;
    for (auto& day : days) text += (text.empty() ? "" : ", ") + day;
    return "Go back to a copy with: services --restore " + days[0] + "\nThere are copies of " + text + ".";
}

void Copies::Restore(const string& folder, const string& day) {
    auto days = Days(folder);
    if (std::find(days.begin(), days.end(), day) == days.end())
        throw std::runtime_error("no copy of \"" + day + "\". " + Ways(folder));
    auto replaced = folder + "/copies/replaced";
    files::remove_all(replaced);
    files::create_directories(replaced);
    for (auto& name : Databases) {
        auto file = folder + "/" + name, fresh = file + ".restored";
        files::copy_file(folder + "/copies/" + day + "/" + name, fresh, files::copy_options::overwrite_existing);
        for (auto* end : {"", "-wal", "-shm"})
            if (files::exists(file + end)) files::rename(file + end, replaced + "/" + name + end);
        files::remove(Twin::Of(file));
        files::rename(fresh, file);
    }
}

/// What one number of a database says; 0 when it isn't there.
static int64_t Number(const string& file, const char* question) {
    auto database = Open(file, SQLITE_OPEN_READWRITE);
    sqlite3_stmt* statement = nullptr;
    int64_t number = 0;
    if (database && !sqlite3_prepare_v2(database.get(), question, -1, &statement, nullptr) &&
        sqlite3_step(statement) == SQLITE_ROW)
        number = sqlite3_column_int64(statement, 0);
    sqlite3_finalize(statement);
    return number;
}

void Copies::CheckWhole(const string& folder) {
    auto accounts = folder + "/accounts.db", world = folder + "/world.db";
    try {
        Twin::Mend(accounts);
        Twin::Mend(world);
    } catch (const std::exception& error) { throw std::runtime_error(string(error.what()) + " " + Ways(folder)); }

    auto players = Number(accounts, "SELECT count(*) FROM Accounts WHERE isOperator = 0");
    if (players && !Number(world, "SELECT count(*) FROM UIDTable"))
        throw std::runtime_error("world.db is lost, though accounts.db knows " + std::to_string(players) +
                                 " players. If they played on, their towns would begin anew. " + Ways(folder));
    if (!players && Number(world, "SELECT count(*) FROM GameSaveData WHERE objectId != 'GM001'"))
        throw std::runtime_error("accounts.db is lost, though world.db holds the towns of its players. " + Ways(folder));
}
