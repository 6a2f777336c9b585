#include "Copies.h"
#include "Versions.h"
#include "Clock.h"
#include "Log.h"
#include "Twin.h"
#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <sqlite3.h>
#include <unistd.h>
#include <utility>

namespace files = std::filesystem;
constexpr size_t DaysKept = 7;
static const vector<string> Names{"accounts.db", "world.db"};

// ---- making them

void Copies::Look() {
    for (auto* database : databases) database->CheckJournal();    // also of the one that was seldom written
    auto hour = Clock::LocalText("%Y-%m-%d %H"), today = hour.substr(0, 10);
    if (std::exchange(lived, today) != today && onNewDay) onNewDay();
    if (hour == tried || IsAtWork()) return;
    tried = hour;
    day = today;
    auto unfinished = folder + "/copies/unfinished";
    if (files::exists(folder + "/copies/" + day)) return;
    if (worker.joinable()) worker.join();
    std::error_code ignored;
    files::remove_all(unfinished, ignored);
    files::create_directories(unfinished, ignored);
    size_t needed = 0;
    for (auto& name : Names) needed += files::file_size(folder + "/" + name, ignored);
    if (files::space(folder, ignored).available < 2 * needed) return Keep(false);    // players' progress needs the rest
    for (size_t i = 0; i < Names.size(); ++i)
        copying.push_back(std::make_unique<Database::Copy>(*databases[i], unfinished + "/" + Names[i]));
}

static bool Settle(const string& file) {
    int handle = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    bool isSettled = handle >= 0 && !fsync(handle);
    if (handle >= 0) close(handle);
    return isSettled;
}

void Copies::Go() {
    constexpr int Few = 20, Many = 500;    // pages: at a time; until they are settled on the disk
    constexpr int Share = 5;               // a fifth of the time is enough: players wait meanwhile
    auto begin = Time::now();
    if (!IsAtWork() || begin < next ||
        (settling.valid() && settling.wait_for(std::chrono::seconds(0)) != std::future_status::ready))
        return;
    bool isReady = true;
    for (auto& copy : copying) isReady &= copy->Go(Few);
    if (isReady) return End();
    next = begin + (Time::now() - begin) * Share;
    if ((unsettled += Few) < Many) return;
    unsettled = 0;
    settling =
        std::async(std::launch::async, [folder = folder] {    // whoever saves waits for the same disk, so it never has much to do
        for (auto& name : Names) Settle(folder + "/copies/unfinished/" + name);
    });
}

void Copies::End() {
    bool isWhole = true;
    for (auto& copy : copying) isWhole &= copy->End();    // all show the same moment
    for (auto* database : databases) isWhole &= !database->isDamaged;
    copying.clear();
    Keep(isWhole);
}

void Copies::Finish() {
    if (IsAtWork()) End();
    if (worker.joinable()) worker.join();
}

void Copies::Keep(bool isWhole) {
    worker = std::thread([folder = folder + "/copies/", day = day, isWhole]() mutable {
        std::error_code problem;
        for (auto& name : Names) isWhole = isWhole && Settle(folder + "unfinished/" + name);
        if (isWhole) files::rename(folder + "unfinished", folder + day, problem);
        if (!isWhole || problem) {
            files::remove_all(folder + "unfinished", problem);
            return Log::Write("failed: no copy of today could be made; is the disk full?");
        }
        auto days = Days(files::path(folder).parent_path().parent_path());
        for (size_t i = DaysKept; i < days.size(); ++i) files::remove_all(folder + days[i], problem);
        Log::Write("copied: " + day);
    });
}

// ---- going back

/// The latest first. Those of the future come last: a clock was wrong once.
static vector<string> CopiesLike(const string& folder, size_t length, const char* now) {
    vector<string> all;
    std::error_code ignored;
    for (auto& entry : files::directory_iterator(folder + "/copies", ignored))
        if (auto name = entry.path().filename().string();
            name.size() == length && Clock::Read(length == 10 ? name + "T00:00:00Z" : name))
            all.push_back(name);
    std::sort(all.begin(), all.end(), [now = Clock::LocalText(now)](auto& one, auto& other) {
        return std::pair(one <= now, one) > std::pair(other <= now, other);
    });
    return all;
}
vector<string> Copies::Days(const string& folder) { return CopiesLike(folder, 10, "%Y-%m-%d"); }
vector<string> Copies::Replaced(const string& folder) { return CopiesLike(folder, 19, "%Y-%m-%dT%H:%M:%S"); }

static string Ways(const string& folder) {
    auto days = Copies::Days(folder);
    if (days.empty()) return "There is no copy yet.";
    string text;
    for (auto& day : days) text += (text.empty() ? "" : ", ") + day;
    return "Go back to a copy with: services --restore " + days[0] + "\nThere are copies of " + text + ".";
}

static void Change(const string& file, const string& sql) {
    sqlite3* database = nullptr;
    bool isDone = !sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr) &&
                  !sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr);
    if (sqlite3_close(database) || !isDone) throw std::runtime_error("cannot write " + file + "; is the disk full?");
}
/// Games that are still open know a later world. Everybody signs in anew, and nobody adds the rest of that one to his older save.
static void BeginAnew(const string& folder) {
    auto accounts = folder + Names[0], world = folder + Names[1];
    if (files::exists(accounts)) Change(accounts, "UPDATE Tokens SET ended = 'left' WHERE ended = ''");
    if (files::exists(world)) Change(world, "UPDATE GameSaveData SET UploadDateTime = '" + Versions::Stamp() + "'");
}

string Copies::Restore(const string& folder, const string& which) {
    auto known = Days(folder), replaced = Replaced(folder);
    known.insert(known.end(), replaced.begin(), replaced.end());
    if (std::find(known.begin(), known.end(), which) == known.end())
        throw std::runtime_error("no copy of \"" + which + "\". " + Ways(folder));
    constexpr const char* Journal = "-wal";
    auto fresh = folder + "/restored/";
    files::remove_all(fresh);    // of a try that found no room
    files::create_directories(fresh);
    for (auto& name : Names)
        for (auto* end : {"", Journal})
            if (auto from = folder + "/copies/" + which + "/" + name + end; files::exists(from))
                files::copy_file(from, fresh + name + end);
    BeginAnew(fresh);

    string kept;
    for (auto now = Clock::Milliseconds(); kept.empty() || !files::create_directories(folder + "/copies/" + kept);
        now += Clock::Second)
        kept = Clock::LocalText("%Y-%m-%dT%H:%M:%S", now);
    auto leave = [&](const string& name) {
        for (auto* end : {"", Journal, "-shm"})
            if (files::exists(folder + "/" + name + end))
                files::rename(folder + "/" + name + end, folder + "/copies/" + kept + "/" + name + end);
    };
    for (auto& name : Names) files::remove(Twin::Of(folder + "/" + name));    // first: it would take the place of what is missing
    for (auto& name : Names) leave(name);    // if this ends in the middle, one is missing and the next start says so
    for (auto& name : Names)
        if (files::exists(fresh + name)) files::rename(fresh + name, folder + "/" + name);
    files::remove_all(fresh);
    return kept;
}

/// What one number of a database says; 0 when it isn't there.
static int64_t Number(const string& file, const char* question) {
    sqlite3* database = nullptr;
    sqlite3_stmt* statement = nullptr;
    int64_t number = 0;
    if (!sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr) &&
        !sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr) &&
        !sqlite3_prepare_v2(database, question, -1, &statement, nullptr) && sqlite3_step(statement) == SQLITE_ROW)
        number = sqlite3_column_int64(statement, 0);
    sqlite3_finalize(statement);
    sqlite3_close(database);
    return number;
}

void Copies::CheckWhole(const string& folder) {
    auto accounts = folder + "/accounts.db", world = folder + "/world.db";
    try {
        Twin::Mend(accounts);
        Twin::Mend(world);
    } catch (const std::exception& error) { throw std::runtime_error(string(error.what()) + " " + Ways(folder)); }
    if (!files::exists(accounts) && !files::exists(world) && !Days(folder).empty())
        throw std::runtime_error("accounts.db and world.db are lost, though there are copies of them. " + Ways(folder) +
                                 "\nWho wants to begin anew moves the folder \"copies\" away.");

    auto players = Number(accounts, "SELECT count(*) FROM Accounts WHERE isOperator = 0");
    if (players && !Number(world, "SELECT count(*) FROM UIDTable"))
        throw std::runtime_error("world.db is lost, though accounts.db knows " + std::to_string(players) +
                                 " players. If they played on, their towns would begin anew. " + Ways(folder));
    if (!players && Number(world, "SELECT count(*) FROM GameSaveData WHERE objectId != 'GM001'"))
        throw std::runtime_error("accounts.db is lost, though world.db holds the towns of its players. " + Ways(folder));
}
