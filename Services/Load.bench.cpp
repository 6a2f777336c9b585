// services_bench [WORD] [--seconds 30]: 200 players load and save every five seconds, while the services are killed and
// started again.
// Then they save as fast as they can, beside SQLite alone; and chat (Chat.bench.cpp). Then 100,000 people live there: what a
// question takes (Calls.bench.cpp), and an evening on which 2,000 play (Evening.bench.cpp). Prints each figure beside its budget;
// ends with "N within, M over".
#include "Players.bench.h"
#include <algorithm>
#include <atomic>
#include <chrono>
#include <iostream>
#include <mutex>
#include <poll.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <thread>

constexpr int Players = 200, SaveBytes = 100'000;
constexpr double Budget = 0.05;
constexpr double LeastSpeed = 0.8;    // of SQLite alone
constexpr int SmallChanges = 500;
constexpr double BytesOnce = 46'000;    // that a small change wrote before there were copies; at most half of that now
constexpr auto Rhythm = std::chrono::seconds(5);
using Time = std::chrono::steady_clock;

// One is shared by the threads of all players: the vectors are touched under the lock while they
// play, the two counters need none because they are atomic.
struct Measure {
    std::mutex lock;
    vector<double> loads, saves;
    std::atomic<int> lost = 0, repeated = 0;
};

struct Saver : Player {
    // An unanswered save may or may not have been stored, so the stored number may lie anywhere
    // from confirmed to sent; only one below confirmed is a loss.
    int confirmed = 0, sent = 0;    // each save bears a number

    json::object NextSave() {
        // The number rises when the body is built, so a repeated save bears a new one: after an
        // unanswered 7 the next try is 8.
        return {{"sql", "UPDATE GameSaveData SET DataFactory_ItemDiskData = ? WHERE objectId = ?"},
            {"placeholderParamList", {"save number " + std::to_string(++sent) + " " + string(SaveBytes, 'x'), id}}};
    }
    string Ask(const string& path, const json::object& body, double* seconds = nullptr) {
        auto start = Time::now();
        auto answer = Player::Ask(path, body);
        if (seconds) *seconds = std::chrono::duration<double>(Time::now() - start).count();
        return answer;
    }
    /// The number of the stored save; -1 when no answer came.
    int Load(double* seconds) {
        auto answer = Ask("/cloud-storage/execute/query",
            {{"sql", "SELECT * FROM GameSaveData WHERE  objectId = ?  LIMIT 1"}, {"placeholderParamList", {id}}}, seconds);
        if (answer.find("\"code\":\"200\"") == string::npos) return -1;
        auto place = answer.find("save number ");
        // The mark is 12 characters long, and atoi stops at the blank behind the digits. A row
        // without the mark counts as save 0, which is where confirmed begins.
        return place == string::npos ? 0 : atoi(answer.c_str() + place + 12);
    }
    bool Save(double* seconds) {
        auto answer = Ask("/cloud-storage/execute/update", NextSave(), seconds);
        if (answer.find("\"code\":\"200\"") == string::npos) return false;
        confirmed = sent;
        return true;
    }
    void Play(Time::time_point start, Time::time_point end, Measure& measure) {
        // Spreads the players evenly over the five seconds: 5000 ms * 40 / 200 lets number 40
        // begin after 1000 ms. The next turn is counted from the planned time, not from the
        // answer, so slow answers do not thin out the load.
        for (auto next = start + std::chrono::milliseconds(Rhythm) * number / Players; next < end; next += Rhythm) {
            std::this_thread::sleep_until(next);
            double loading = 0, saving = 0;
            int stored;
            while ((stored = Load(&loading)) < 0) Pause(measure);
            if (stored < confirmed) ++measure.lost;
            while (!Save(&saving)) Pause(measure);
            // Failed tries were overwritten on the way, so each turn adds one load and one save,
            // those that were answered.
            std::lock_guard guard(measure.lock);
            measure.loads.push_back(loading);
            measure.saves.push_back(saving);
        }
        // The last save has no later turn to read it back, so one more load checks it.
        int stored;
        while ((stored = Load(nullptr)) < 0) Pause(measure);
        if (stored < confirmed) ++measure.lost;
    }
    static void Pause(Measure& measure) {    // the services are just gone
        ++measure.repeated;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
};

/// Saves a second: of all players at once, each sending the next when the last is safe.
static double SavesASecond(vector<Saver>& players, int seconds) {
    vector<pollfd> sockets;
    vector<string> calls;
    for (auto& player : players) {    // one thread for all: the processors are for the services
        player.Load(nullptr);
        sockets.push_back({player.wire->socket, POLLIN, 0});
        // The call is built once and sent again as it is, so building 100 KB of text takes no time
        // from the measurement.
        calls.push_back(player.Call("/cloud-storage/execute/update", player.NextSave()));
        player.wire->Send(calls.back());
    }
    int saves = 0, waiting = int(players.size());
    auto begin = Time::now(), end = begin + std::chrono::seconds(seconds);
    // Ends when everyone is done, or when nothing arrives for five seconds. A socket set to -1 is
    // passed over by poll.
    while (waiting && poll(sockets.data(), sockets.size(), 5000) > 0)
        for (size_t i = 0; i < players.size(); ++i) {
            if (!sockets[i].revents) continue;
            saves += players[i].wire->ReadReply().find("\"code\":\"200\"") != string::npos;
            if (Time::now() < end) players[i].wire->Send(calls[i]);
            else sockets[i].fd = -1, --waiting;
        }
    // Answers that arrive after the end still count, and so does the time until the last of them.
    return saves / std::chrono::duration<double>(Time::now() - begin).count();
}

/// The same saves into a table with nothing around it, twenty to a transaction.
static double SavesOfSqlite(const string& folder, int seconds) {
    sqlite3* file = nullptr;
    sqlite3_stmt* save = nullptr;
    sqlite3_open((folder + "/alone.db").c_str(), &file);
    auto run = [&](const char* sql) { sqlite3_exec(file, sql, nullptr, nullptr, nullptr); };
    // The settings come first, because sqlite3_exec stops at the first error: when the file is
    // opened again the table exists and CREATE fails, but synchronous, which holds for one
    // connection only, has been set.
    run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; CREATE TABLE Saves (player INTEGER PRIMARY KEY, value TEXT)");
    sqlite3_prepare_v2(file, "INSERT OR REPLACE INTO Saves VALUES (?, ?)", -1, &save, nullptr);
    int saves = 0;
    auto begin = Time::now(), end = begin + std::chrono::seconds(seconds);
    // The clock is read between transactions only, so the count is a multiple of twenty.
    while (Time::now() < end) {
        run("BEGIN");
        for (int i = 0; i < 20; ++i) {
            auto text = "save number " + std::to_string(++saves) + " " + string(SaveBytes, 'x');
            // Keys run from 0 to 199, so from the 201st save on a row is replaced instead of
            // added.
            sqlite3_bind_int(save, 1, saves % Players);
            sqlite3_bind_text(save, 2, text.data(), int(text.size()), SQLITE_TRANSIENT);
            sqlite3_step(save);
            sqlite3_reset(save);
        }
        run("COMMIT");
    }
    sqlite3_finalize(save);
    sqlite3_close(file);
    return saves / std::chrono::duration<double>(Time::now() - begin).count();
}

static void MeasureSaves(Judge& judge, int seconds) {
    World<Saver> world(Players);
    auto& [folder, port, keys, services, players] = world;
    world.Start();

    Measure measure;
    auto begin = Time::now(), end = begin + std::chrono::seconds(seconds);
    vector<std::thread> threads;
    for (auto& player : players) threads.emplace_back([&] { player.Play(begin, end, measure); });
    for (int kill = 1; kill <= 2; ++kill) {
        // With 30 seconds the kills come after 10 and 20; the players repeat their calls
        // meanwhile.
        std::this_thread::sleep_until(begin + std::chrono::seconds(seconds) * kill / 3);
        services->Kill();
        world.Start();
    }
    for (auto& thread : threads) thread.join();

    services->Close();    // with an empty journal
    world.Start();
    // Asks until the services answer again; only then is it counted what they write.
    for (auto& player : players)
        while (player.Load(nullptr) < 0) {}
    auto before = services->BytesWritten();
    // Reads the count until two readings agree, then leaves the latest in before, as the start for
    // the small changes.
    for (size_t last = 0; last != before;
        std::this_thread::sleep_for(std::chrono::milliseconds(300)))    // the journal moves on for a while
        last = std::exchange(before, services->BytesWritten());
    // Taken in turn: of 500 changes the first 100 players get three each, the others two.
    for (int i = 0; i < SmallChanges; ++i)
        players[size_t(i) % players.size()].Ask("/cloud-storage/execute/update",
            {{"sql", "UPDATE GameSaveData SET DataFactory_TimeData = ? WHERE objectId = ?"},
                {"placeholderParamList", {std::to_string(i), players[size_t(i) % players.size()].id}}});
    double bytes = double(services->BytesWritten() - before) / SmallChanges;
    double speed = 0, alone = 0;
    for (int i = 0; i < 3; ++i) {    // in turn: the disk is not always as fast
        speed += SavesASecond(players, 3) / 3;
        alone += SavesOfSqlite(folder, 3) / 3;
    }

    double journal = JournalBytes(folder);    // it keeps its greatest length

    string what = "services: 200 players, ";
    auto answers = measure.loads;
    answers.insert(answers.end(), measure.saves.begin(), measure.saves.end());
    judge(Within(answers, 0.99) <= Budget, what + "99 % of answers",
        "%.1f ms, at most %.0f ms (%zu answers; loads half %.1f ms, saves half %.1f ms; slowest %.0f ms)",
        Within(answers, 0.99) * 1000, Budget * 1000, answers.size(), Within(measure.loads, 0.5) * 1000,
        Within(measure.saves, 0.5) * 1000, Within(answers, 1) * 1000);
    judge(measure.lost == 0, what + "confirmed saves lost, killed twice", "%d, at most 0 (%d exchanges repeated)",
        measure.lost.load(), measure.repeated.load());
    judge(speed >= LeastSpeed * alone, what + "saves of 100 KB",
        "%.0f a second, %.2f of what SQLite alone does (%.0f), at least %.1f", speed, speed / alone, alone, LeastSpeed);
    judge(journal <= MostJournal, what + "their journal", "%.0f MB, at most %.0f MB", journal / 1e6, MostJournal / 1e6);
    // The limit is 46,000 / 2 bytes, printed as 46,000 / 2000 = 23 KB.
    judge(bytes <= BytesOnce / 2, what + "a small change", "writes %.0f KB, at most %.0f KB", bytes / 1000, BytesOnce / 2000);
}

int main(int count, char** values) {
    // The soft limit is raised to the hard one, the most that a process may grant itself without
    // privileges.
    rlimit files;
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;    // two for each player
    setrlimit(RLIMIT_NOFILE, &files);
    int seconds = 30;
    string word;
    for (int i = 1; i < count; ++i) {
        // Less than 10 becomes 10, and so does a text that is no number, as atoi then gives 0.
        if (string_view(values[i]) == "--seconds" && i + 1 < count) seconds = std::max(10, atoi(values[++i]));
        else if (values[i][0] != '-') word = values[i];
    }
    Judge judge;
    // A measurement runs when the word is part of its name, and without a word all of them run.
    // "chatting" runs only the chat, "100,000" both the calls and the floods.
    if (string("services: 200 players").find(word) != string::npos) MeasureSaves(judge, seconds);
    if (string("services: 200 players chatting").find(word) != string::npos) MeasureChat(judge);
    if (string("services: 100,000 people").find(word) != string::npos) MeasureCalls(judge);
    if (string("services: 100,000 people, 99 % of answers while").find(word) != string::npos) MeasureFloods(judge);
    if (string("services: 2,000 players").find(word) != string::npos) MeasureEvening(judge, seconds);
    std::cout << judge.within << " within, " << judge.over << " over" << std::endl;
    return judge.over > 0;
}
