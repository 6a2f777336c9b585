#include "Copies.h"
#include "Versions.h"
#include "Clock.h"
#include "Log.h"
#include "Twin.h"
#include <algorithm>
#include <filesystem>
#include <sqlite3.h>
#include <utility>

namespace files = std::filesystem;
constexpr size_t DaysKept = 7;
static const vector<string> Names{"accounts.db", "world.db"};
constexpr const char* Journal = "-wal";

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
    if (files::space(unfinished, ignored).available < 2 * needed) return Keep(false);    // players' progress needs the rest
    for (size_t i = 0; i < Names.size(); ++i)
        copying.push_back(std::make_unique<Database::Copy>(*databases[i], unfinished + "/" + Names[i]));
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
        for (auto& name : Names) Twin::Settle(folder + "/copies/unfinished/" + name);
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
        for (auto& name : Names) isWhole = isWhole && Twin::Settle(folder + "unfinished/" + name);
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

/// All of it comes to stand in the file itself, as only that moves on.
static void Change(const string& file, const string& sql) {
    sqlite3* database = nullptr;
    bool isDone = !sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr) &&
                  !sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr) &&
                  !sqlite3_wal_checkpoint_v2(database, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
    string why = sqlite3_errmsg(database);
    if (sqlite3_close(database) || !isDone || !Twin::Settle(file)) throw std::runtime_error("cannot write " + file + ": " + why);
}

static string Moment(int64_t time) { return Clock::LocalText("%Y-%m-%dT%H:%M:%S", time); }

/// To the copies, which may be a link to another disk. Under which name; none while that disk is full, or not there.
static string PutAway(const string& from, const string& copies) {
    auto unfinished = copies + "unfinished";
    try {
        string name = files::path(from).filename();
        for (auto now = Clock::Milliseconds(); files::exists(copies + name); now += Clock::Second)
            name = Moment(now);    // what bears its name may be another state, or half of this one
        files::create_directories(copies);
        std::error_code problem;
        files::rename(from, copies + name, problem);
        if (!problem) return name;
        if (problem != std::errc::cross_device_link) throw std::system_error(problem);
        files::remove_all(unfinished);
        files::copy(from, unfinished, files::copy_options::recursive);
        for (auto& file : files::directory_iterator(unfinished))
            if (!Twin::Settle(file.path())) throw std::runtime_error("cannot write " + file.path().string());
        files::rename(unfinished, copies + name);
        Twin::Settle(copies);    // the folder itself: the original goes now
        return name;
    } catch (const std::exception& error) {
        Log::Write("failed: " + from + " waits for room among the copies: " + error.what());
        std::error_code ignored;
        files::remove_all(unfinished, ignored);
        return "";
    }
}

/// Puts what Restore has made ready in the place of the present databases, also when that ended in the middle: the next start
/// goes on with it. Under which name those are kept.
static string Exchange(const string& folder) {
    auto fresh = folder + "/restored", ready = folder + "/ready/", before = ready + "before/", copies = folder + "/copies/";
    files::remove_all(fresh);    // never became ready, or has done its work
    string kept;
    if (!files::exists(ready)) return kept;
    for (auto& name : Names) {
        if (!files::exists(ready + name)) continue;    // it is in its place
        files::remove(Twin::Of(folder + "/" + name));
        for (auto* end : {"", Journal, "-shm"})
            if (files::exists(folder + "/" + name + end)) files::rename(folder + "/" + name + end, before + name + end);
        files::rename(ready + name, folder + "/" + name);
    }
    if (files::exists(before))
        files::rename(before, ready + Moment(Clock::Milliseconds()));    // it bears that name, however long it waits
    for (auto& waiting : files::directory_iterator(ready)) {
        kept = PutAway(waiting.path(), copies);
        if (kept.empty()) return waiting.path().filename();
    }
    files::rename(ready, fresh);    // at once: half of it would look like something that waits
    files::remove_all(fresh);
    return kept;
}

string Copies::Waiting(const string& folder) {
    if (!files::exists(folder + "/ready")) return "";
    return "What stood there until somebody went back still waits in " + folder + "/ready, as " + folder +
           "/copies can't take it. Is that disk full, or not there? The next start tries again.";
}

string Copies::Restore(const string& folder, const string& which) {
    Exchange(folder);
    if (auto waiting = Waiting(folder); !waiting.empty()) throw std::runtime_error(waiting + " Nothing was changed.");
    auto known = Days(folder), replaced = Replaced(folder);
    known.insert(known.end(), replaced.begin(), replaced.end());
    if (std::find(known.begin(), known.end(), which) == known.end())
        throw std::runtime_error("no copy of \"" + which + "\". " + Ways(folder));
    for (auto& name : Names) Twin::Mend(folder + "/" + name);    // else the latest may stand in a twin alone, and that goes
    auto fresh = folder + "/restored/";
    try {
        files::create_directories(fresh + "before");
        for (auto& name : Names)
            for (auto* end : {"", Journal})
                if (auto from = folder + "/copies/" + which + "/" + name + end; !*end || files::exists(from))
                    files::copy_file(from, fresh + name + end);
        // Games that are still open know a later world.
        // Everybody signs in anew, and nobody adds the rest of that one to his older save.
        Change(fresh + Names[0], "UPDATE Tokens SET ended = 'left' WHERE ended = ''");
        Change(fresh + Names[1], "UPDATE GameSaveData SET UploadDateTime = '" + Versions::Stamp() + "'");
        files::rename(fresh, folder + "/ready");
    } catch (const std::exception& error) {
        std::error_code ignored;
        files::remove_all(fresh, ignored);
        throw std::runtime_error(string(error.what()) + "\nIs the disk full? All is still as it was.");
    }
    return Exchange(folder);
}

void Copies::CheckWhole(const string& folder) {
    auto accounts = folder + "/accounts.db", world = folder + "/world.db";
    Exchange(folder);
    for (auto& file : {accounts, world})
        if (!Twin::Mend(file)) throw std::runtime_error(file + " is damaged. " + Ways(folder));
    if (!Twin::HasBytes(accounts) && !Twin::HasBytes(world) && !Days(folder).empty())
        throw std::runtime_error("accounts.db and world.db are lost, though there are copies of them. " + Ways(folder) +
                                 "\nWho wants to begin anew moves the folder \"copies\" away.");

    auto count = [](const string& file, const char* rows) {
        return files::exists(file) ? atoll(Twin::Ask(file, string("SELECT count(*) FROM ") + rows).value_or("0").c_str()) : 0;
    };
    auto players = count(accounts, "Accounts WHERE isOperator = 0");
    if (players && !count(world, "UIDTable"))
        throw std::runtime_error("world.db is lost, though accounts.db knows " + std::to_string(players) +
                                 " players. If they played on, their towns would begin anew. " + Ways(folder));
    if (!players && count(world, "GameSaveData WHERE objectId != 'GM001'"))
        throw std::runtime_error("accounts.db is lost, though world.db holds the towns of its players. " + Ways(folder));
}
