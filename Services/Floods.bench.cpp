// What others wait while somebody asks for as much as he may, and while closed accounts are erased. 100,000 people live here.
#include "Crowd.bench.h"
#include <atomic>
#include <chrono>
#include <thread>

constexpr int Others = 50, Flooders = 10, Closed = 2000, Parts = 5;    // the calmest part counts: other programs are at work, too
constexpr double Patience = 0.02;                                      // seconds
constexpr auto Part = std::chrono::milliseconds(700);
using Time = std::chrono::steady_clock;

/// They have closed their accounts long ago: on the first call of today they are due.
static void CloseAccounts(const string& folder) {
    Database accounts(folder + "/accounts.db");
    accounts.Atomically([&] {
        for (int day = 10; day < 30; ++day)
            accounts.Write("INSERT INTO LivedDays (day) VALUES (?)", {json::value("2026-01-" + std::to_string(day))});
        for (int i = 0; i < Closed; ++i)
            accounts.Write("INSERT INTO Leaving VALUES (?, 0)", {json::value(Crowd::IdOf(50'000 + i))});
    });
}

/// As many comparisons as are allowed, about each of the 100,000.
static string HeavyCall(const Player& player) {
    constexpr int Comparisons = 250, NoLevel = 100'000;
    string where;
    json::array values;
    for (int i = 0; i < Comparisons; ++i) {
        where += string(i ? " OR " : "") + "Level >= ?";
        values.push_back(NoLevel + i);
    }
    return player.Call(
        "/cloud-storage/execute/query", {{"sql", "SELECT * FROM UserData WHERE " + where}, {"placeholderParamList", values}});
}

/// Seconds in which 99 of a hundred answers came.
static double Wait(vector<Player>& players) {
    double calmest = 1e9;
    for (int part = 0; part < Parts; ++part) {
        vector<vector<double>> times(Others);
        vector<std::thread> threads;
        auto end = Time::now() + Part;
        for (int i = 0; i < Others; ++i)
            threads.emplace_back([&, i] {
                auto& player = players[size_t(i)];
                for (int turn = i; Time::now() < end; ++turn) {
                    auto begin = Time::now();
                    if (turn % 2)
                        player.Ask("/cloud-storage/execute/update",
                            {{"sql", "UPDATE GameSaveData SET DataFactory_ItemDiskData = ? WHERE objectId = ?"},
                                {"placeholderParamList", {std::to_string(turn), player.id}}});
                    else player.Ask("/cloud-storage/execute/query", {{"sql", "SELECT * FROM LCEmailData LIMIT 0,100"}});
                    times[size_t(i)].push_back(std::chrono::duration<double>(Time::now() - begin).count());
                    std::this_thread::sleep_for(std::chrono::milliseconds(100));    // more than any game asks
                }
            });
        for (auto& thread : threads) thread.join();
        vector<double> all;
        for (auto& some : times) all.insert(all.end(), some.begin(), some.end());
        calmest = std::min(calmest, Within(all, 0.99));
    }
    return calmest;
}

void MeasureFloods(Judge& judge) {
    World<Player> world(0);
    Crowd::Settle(world.folder);
    CloseAccounts(world.folder);
    world.Start();
    for (int i = 0; i < Others + Flooders; ++i) {
        auto& player = world.Add(i);
        player.id = Crowd::IdOf(i);
        player.token = Crowd::TokenOf(i);
    }
    auto& players = world.players;
    players[Others].Ask("/cloud-storage/execute/query",
        {{"sql", "SELECT * FROM LCPeriodicRefreshData"}});    // a season has ended. Whoever hears of it first is not measured

    double erasing = Wait(players), quiet = Wait(players);
    auto report = [&](const string& cause, double time) {
        judge(time - quiet <= Patience, "services: 100,000 people, 99 % of answers while " + cause,
            "%.1f ms later than else, at most %.0f ms", std::max(0.0, time - quiet) * 1000, Patience * 1000);
    };
    report("closed accounts are erased", erasing);
    auto flood = [&](const string& cause, auto callOf) {
        std::atomic<bool> isOver = false;
        vector<std::thread> threads;
        for (int i = 0; i < Flooders; ++i)
            threads.emplace_back([&, i] {
                auto& player = players[size_t(Others + i)];
                auto wire = player.Connect();
                for (auto call = callOf(player); !isOver && wire->Send(call);) wire->ReadReply();
            });
        report(cause, Wait(players));
        isOver = true;
        for (auto& thread : threads) thread.join();
    };
    flood("ten ask for too much", HeavyCall);
    flood(
        "ten ask for long paths", [](const Player&) { return "GET " + string(15'000, '/') + " HTTP/1.1\r\nHost: town\r\n\r\n"; });
}
