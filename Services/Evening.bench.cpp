// 2,000 people play, each as the game does: a look for news every second, a save every six, and now and then the time.
#include "Crowd.bench.h"
#include <chrono>
#include <deque>
#include <queue>
#include <sys/epoll.h>
#include <sys/socket.h>
#include <thread>
#include <utility>

constexpr int Playing = 2000, Parts = 3;    // of the evening. The calmest counts: others may keep the machine busy
// Judged per kind of question in the calmest part; Share is judged over the whole time of play.
constexpr double Patience = 0.1, PatienceOfJoining = 0.2, Share = 0.6;    // seconds; of a processor
using Time = std::chrono::steady_clock;
using namespace std::chrono_literals;

namespace {
// Kinds and Join are both 3: arrays of size Kinds have no place for Join, while requests has one
// more.
enum Kind { Look, Save, AskTime, Kinds, Join = Kinds };    // the last one once, before his first save
constexpr const char* Names[Kinds]{"looks for news", "saves", "questions for the time"};
// Seconds between two of a kind: 60 / 56 = 1.07 for looks, 6.3 for saves, 11.1 for the time. 2,000
// players together ask about 2,363 times a second.
constexpr std::chrono::duration<double> Every[Kinds]{60s / 56.0, 60s / 9.5, 60s / 5.4};

struct Due {
    Time::time_point when;
    int player;
    Kind kind;
    // A priority_queue has the greatest on top, so the comparison is turned round.
    bool operator<(const Due& other) const { return when > other.when; }    // the next one first
};
/// A connection. What is asked next waits for the answer, as in the game.
struct Line {
    std::unique_ptr<Wire> wire;
    std::deque<Due> asked;    // the first one is on its way
    string received;
};
struct Neighbour : Player {
    Line calls, news;
    string requests[Kinds + 1];
    bool hasJoined = false, hasSaved = false;
};

/// All of them in one thread: the processors are for the services.
struct Evening {
    explicit Evening(vector<Neighbour>& players) : players(players) {
        for (auto& player : players) Enter(player);
    }
    ~Evening() { close(poll); }

    // The token comes first, since the line is opened with it. The requests are built once here
    // and sent again and again as they are.
    void Enter(Neighbour& player) {
        player.id = Crowd::IdOf(player.number);
        player.token = Crowd::TokenOf(player.number);
        player.calls.wire = player.Connect();
        player.news.wire = player.Connect();
        if (player.news.wire->OpenLine(player.token) != 101) throw std::runtime_error("no line");
        player.requests[Look] = Wire::Frame(Wire::Text, R"({"event":"QUERY_CONTACT_LIST","requestId":"r","body":{}})");
        player.requests[AskTime] = player.Call("/cloud-storage/common/server/getServerTimestamp", {});
        player.requests[Join] = player.Call("/wendle/getUserInfoByToken", {{"token", player.token}});
        player.requests[Save] = player.Call("/cloud-storage/execute/update",
            {{"sql", "UPDATE GameSaveData SET DataFactory_SLGDiskData = ?, DataFactory_ItemDiskData = ?, "
                     "DataFactory_TaskDiskData = ?, DataFactory_StatisticsDiskData = ?, UploadDateTime = ? WHERE objectId = ?"},
                {"placeholderParamList",
                    {string(10'000, 's'), string(5'000, 'i'), string(2'500, 't'), string(2'500, 'x'), "2026", player.id}}});
        for (auto* line : {&player.calls, &player.news}) {
            // The place of a line is the player's number doubled, plus one for news: player 7 has
            // 14 and 15. Hear takes it apart again, so the number must also be his index in
            // players.
            epoll_event event{.events = EPOLLIN, .data = {.u64 = uint64_t(player.number) * 2 + (line == &player.news)}};
            epoll_ctl(poll, EPOLL_CTL_ADD, line->wire->socket, &event);
        }
        // The first questions are spread over one pause, so that 2,000 don't come at once. 7919
        // shares no factor with 2,000, so each number below that gets a moment of its own: player
        // 1 begins after 1919 / 2000 of a pause, 1.03 s for a look.
        for (int kind = 0; kind < Kinds; ++kind)
            due.push({begin + Pause(Kind(kind)) * (player.number * 7919 % Playing) / Playing, player.number, Kind(kind)});
    }
    static Time::duration Pause(Kind kind) { return std::chrono::duration_cast<Time::duration>(Every[kind]); }

    // An idle line sends at once; else the question stays queued until Hear has taken the answers
    // before it. isIdle has to be read before the push, since afterwards the queue has something
    // in it.
    void Ask(const Due& one) {
        auto& player = players[size_t(one.player)];
        auto& line = one.kind == Look ? player.news : player.calls;
        bool isIdle = line.asked.empty();
        // The sign-in goes ahead of the first save with the same due time, so the time of that
        // save includes the sign-in.
        if (one.kind == Save && !std::exchange(player.hasJoined, true)) line.asked.push_back({one.when, one.player, Join});
        line.asked.push_back(one);
        if (isIdle) line.wire->Send(player.requests[line.asked.front().kind]);
    }
    /// One that has come whole; empty when more of it is on its way.
    static string TakeAnswer(Line& line, bool isNews) {
        auto& text = line.received;
        // While the length isn't known, size stays npos. No text is that long, so it counts as
        // incomplete.
        size_t size = string::npos, end = text.find("\r\n\r\n"), length = text.find("Content-Length: ");
        // The second byte of a frame is its length; 126 there means that the next two bytes hold
        // it, the high one first. 126, 1, 0 gives 256 + 4 = 260 bytes in all.
        if (isNews && text.size() >= 4)
            size = text[1] < 126 ? size_t(text[1]) + 2 : (size_t(uint8_t(text[2])) << 8 | uint8_t(text[3])) + 4;
        // Head, blank line and body: a blank line at 80 and a length of 20 give 80 + 4 + 20 = 104.
        // 16 is the size of the header's name with its colon and space.
        if (!isNews && end != string::npos) size = end + 4 + size_t(atoll(text.c_str() + length + 16));
        if (text.size() < size) return "";
        auto answer = text.substr(0, size);
        text.erase(0, size);
        return answer;
    }
    void Hear(uint64_t place) {
        auto& player = players[place / 2];
        auto& line = place % 2 ? player.news : player.calls;
        char bytes[16'384];
        // One read for each event. What doesn't fit into bytes isn't lost: epoll isn't
        // edge-triggered here and reports the socket again.
        auto size = recv(line.wire->socket, bytes, sizeof bytes, MSG_DONTWAIT);
        if (size <= 0) throw std::runtime_error("a player was thrown out");
        line.received.append(bytes, size_t(size));
        // One read may bring several answers, or a part of one that waits in received. The order
        // alone tells which question an answer belongs to.
        for (string answer; !(answer = TakeAnswer(line, place % 2)).empty();) {
            auto one = line.asked.front();
            line.asked.pop_front();
            if (!line.asked.empty()) line.wire->Send(player.requests[line.asked.front().kind]);
            // From when it was due, not from when it was sent: a wait behind earlier questions
            // counts as well.
            auto time = std::chrono::duration<double>(Time::now() - one.when).count();
            // Join must go to joining, as times has no place for it.
            bool isFirst = one.kind == Join || (one.kind == Save && !std::exchange(player.hasSaved, true));
            (isFirst ? joining : times[one.kind]).push_back(time);
            refused += answer.find("\"code\":\"200\"") == string::npos;
        }
    }
    // Only times begins anew; joining, refused and the schedule go on from part to part.
    void Play(Time::duration length) {
        for (auto& some : times) some.clear();
        for (auto end = Time::now() + length; Time::now() < end;) {
            // one is a copy, so it outlives the pop. It is put back before the next top, so due
            // doesn't run empty.
            for (auto one = due.top(); one.when <= Time::now(); one = due.top()) {
                due.pop();
                Ask(one);
                // Added to the due time, not to now: a question that was late doesn't push back
                // those after it.
                one.when += Pause(one.kind);
                due.push(one);
            }
            epoll_event events[256];
            for (int i = 0, count = epoll_wait(poll, events, 256, 1); i < count; ++i) Hear(events[i].data.u64);
        }
    }

    vector<Neighbour>& players;
    int poll = epoll_create1(EPOLL_CLOEXEC);
    // Set before the players enter, so the three seconds include the time for their connections.
    Time::time_point begin = Time::now() + 3s;    // when all have come
    std::priority_queue<Due> due;
    vector<double> times[Kinds], joining;
    int refused = 0;
};
}

void MeasureEvening(Judge& judge, int seconds) {
    World<Neighbour> world(0);
    Crowd::Settle(world.folder);
    world.Start();
    for (int i = 0; i < Playing; ++i) world.Add(i);
    auto& first = world.players[0];    // a season has ended: that is measured elsewhere
    first.token = Crowd::TokenOf(first.number);
    first.Ask("/cloud-storage/execute/query", {{"sql", "SELECT * FROM LCPeriodicRefreshData"}});
    Evening evening(world.players);
    std::this_thread::sleep_until(evening.begin);
    // Read at the moment play begins, so the work for connecting isn't counted. Real times are
    // below 1e9, so the first part replaces it.
    double before = world.services->SecondsAtWork(), slowest[Kinds]{1e9, 1e9, 1e9};
    size_t answers = 0;
    for (int part = 0; part < Parts; ++part) {
        evening.Play(std::chrono::seconds(seconds) / Parts);
        for (int kind = 0; kind < Kinds; ++kind) {
            // Each kind takes its own calmest part, so the three may come from different parts.
            slowest[kind] = std::min(slowest[kind], Within(evening.times[kind], 0.99));
            answers += evening.times[kind].size();
        }
    }
    // Processor seconds for each second of play: 9 in 30 would be 0.30.
    double share = (world.services->SecondsAtWork() - before) / seconds, journal = JournalBytes(world.folder);

    string what = "services: 2,000 players, ";
    double joined = Within(evening.joining, 0.99);
    judge(joined <= PatienceOfJoining, what + "all within seconds: 99 % of sign-ins and first saves", "%.1f ms, at most %.0f ms",
        joined * 1000, PatienceOfJoining * 1000);
    for (int kind = 0; kind < Kinds; ++kind)
        judge(slowest[kind] <= Patience, what + "99 % of their " + Names[kind], "%.1f ms, at most %.0f ms", slowest[kind] * 1000,
            Patience * 1000);
    judge(!evening.refused, what + "refused", "%d of %zu, at most 0", evening.refused, answers);
    judge(share <= Share, what + "their work", "%.2f of a processor, at most %.2f", share, Share);
    judge(journal <= MostJournal, what + "their journal", "%.0f MB, at most %.0f MB", journal / 1e6, MostJournal / 1e6);
}
