// What each question of the game takes when 100,000 people live here.
#include "Clock.h"
#include "Crowd.bench.h"
#include <chrono>
#include <mutex>
#include <set>
#include <thread>

constexpr double Longest = 0.02, LongestOfRare = 0.5;    // seconds
constexpr int Askers = 7;                                // the calmest moment counts: others may keep the machine busy
constexpr int Visitors = 200, Visits = 5;
constexpr double VisitorsPatience = 0.01;
using Time = std::chrono::steady_clock;

namespace {
// One thing to ask. Ask looks at the first letter of the path: with a slash it is an address and
// sql and values stay unused, otherwise it is a verb for the statement in sql, whose question
// marks are filled from values in order.
struct Question {
    // Printed with the result, and MeasureVisitors also picks its questions by this text: a name
    // changed here has to be changed there too, or the visitors silently leave it out.
    string name;
    string path;    // or a verb: query, create, update
    string sql = {};
    json::array values = {};
    bool isRare = false;    // and asked only once
};
}

// Writes each byte as a percent sign and two hex digits, even plain letters: "A" becomes %41 and
// "潮" becomes %E6%BD%AE. The bytes are read as unsigned, or those above 127 would turn negative
// and print as more than two digits.
static string Escape(const string& text) {
    string escaped;
    // The percent sign, two digits and the closing zero.
    char code[4];
    for (unsigned char byte : text) {
        snprintf(code, sizeof code, "%%%02X", byte);
        escaped += code;
    }
    return escaped;
}
// Address of a search for text anywhere in a column. \Q and \E make the pattern take the text
// literally; their backslashes are doubled once for JSON and once more for C++. The text goes in
// as it is, so it must hold no quotes or backslashes.
static string Containing(const string& table, const string& column, const string& text) {
    auto where = "{\"" + column + "\":{\"$regex\":\"\\\\Q" + text + "\\\\E\"}}";
    return "/cloud-storage/1.1/classes/" + table + "?limit=10&where=" + Escape(where);
}

// All questions of one player, worked out from his number alone, so his id, guild and neighbours
// fit the crowd that was settled. Each player gets the same questions in the same order, which
// lets MeasureCalls compare them by index.
static vector<Question> Questions(const Player& player) {
    // Numbers 50 to 99 share guild 1. For player 50 the host is 49 * 57,143 = 2,800,007, of which
    // the last five digits leave number 7.
    const string &me = player.id, other = Crowd::IdOf(player.number + 1), guild = Crowd::GuildOf(player.number / 50),
                 host = Crowd::IdOf((player.number - 1) * 57'143 % 100'000);    // has him among his friends
    string people, strangers = "(UserName != ?) And (Level >= ?) And (updatedAt >= ?) ";
    // The first three values belong to the name, the level and the time in strangers; the loop
    // below adds the hundred ids to leave out.
    json::array ids, day{"", 5, json::value(Clock::Text(Clock::Milliseconds() - Clock::Day))},
        month{"", 5, json::value(Clock::Text(Clock::Milliseconds() - 30 * Clock::Day))};
    // Each round adds one placeholder and one value to both statements, so they stay in step: 100
    // for the players, and 3 + 100 for the strangers. The ids lie 900 apart, so the hundred
    // players are spread over the crowd.
    for (int i = 0; i < 100; ++i) {
        people += string(i ? " OR " : "") + "WendleGameSystemUserId = ?";
        ids.push_back(json::value(Crowd::IdOf(i * 900)));
        strangers += "And (objectId != ?) ";
        for (auto* since : {&day, &month}) since->push_back(json::value("u" + Crowd::IdOf(i * 40)));
    }
    string someStrangers = "SELECT * FROM UserData WHERE  " + strangers + " ORDER BY RAND() LIMIT 100",
           endSeason = "UPDATE LCPeriodicRefreshData SET SeasonEndTime = ? WHERE objectId = ?";
    // The order matters. The first question has to meet services that have answered nothing yet,
    // the guild may end only after all that asks about it, and the account goes last because
    // nothing can be asked with it afterwards.
    return {
        {"the first one after a season of guilds", "query", "SELECT * FROM LCPeriodicRefreshData", {}, true},
        {"his letters", "query", "SELECT * FROM LCEmailData LIMIT 0,100"},
        {"a letter to himself", "create", "INSERT INTO LCEmailData (objectId, Title, InfoMembers) VALUES (?, ?, ?)",
            {nullptr, "x", "[\"" + me + "\"]"}},
        {"a gift code", "query", "SELECT * FROM LCEmailData WHERE  RedeemCode = ? ", {"MAPLE77"}},
        {"a wrong gift code", "query", "SELECT * FROM LCEmailData WHERE  RedeemCode = ? ", {"OAK"}},
        {"how many letters there are", "/cloud-storage/1.1/classes/LCEmailData?count=true&limit=1"},

        {"the best runners", "query", "SELECT * FROM AnimalSportRankingData LIMIT 0,100"},
        {"the best anglers", "query", "SELECT * FROM FishingRankingData LIMIT 0,100"},
        {"the best workshops", "query", "SELECT * FROM ProductionRankingData LIMIT 0,100"},
        {"a hundred players", "query", "SELECT * FROM UserData WHERE  (" + people + ") ", ids},
        {"his own place", "query", "SELECT * FROM AnimalSportRankingData WHERE  SystemUserName = ?  LIMIT 1", {me}},
        {"teams to race against", "query", "SELECT * FROM ParticipateAnimal LIMIT 0,100"},
        {"his team", "query", "SELECT * FROM ParticipateAnimal WHERE  WendleGameSystemUserId = ?  LIMIT 1", {me}},

        {"strangers of the day", "query", someStrangers, day},
        {"strangers of the month", "query", someStrangers, month},
        {"a player by name", "query", "SELECT * FROM UserData WHERE  ( PlayerName = ? ) OR ( UIDNum = ? )  LIMIT 100",
            {"大潮77", "100077"}},
        {"a part of many names", Containing("UserData", "PlayerName", "潮")},
        {"a part of no name", Containing("UserData", "PlayerName", "xyz")},
        {"a part of a number", Containing("UserData", "UIDNum", "199")},
        {"requests to him", "query", "SELECT * FROM FriendData WHERE  (FriendState = ?) And (WendleGameSystemUserId_Friend = ?) ",
            {"Pending", me}},
        {"his own requests", "query", "SELECT * FROM FriendData WHERE  (FriendState = ?) And (WendleGameSystemUserId = ?) ",
            {"Pending", me}},
        {"asking a friend", "create",
            "INSERT INTO FriendData (objectId, WendleGameSystemUserId_Friend, FriendState) VALUES (?, ?, ?)",
            {nullptr, other, "Pending"}},
        {"a visit", "query", "SELECT * FROM GameSaveData WHERE  objectId = ?  LIMIT 1", {other}},
        {"his board", "query", "SELECT * FROM PlayerMessage WHERE  ReceiverId = ? ", {me}},
        {"a line on a friend's board", "create", "INSERT INTO PlayerMessage (objectId, ReceiverId, Content) VALUES (?, ?, ?)",
            {nullptr, other, "你好"}},
        {"who has watered his fields", "query", "SELECT * FROM FriendShipWateringData WHERE  WateredUserUId = ? ", {me}},
        {"watering a friend's field", "create",
            "INSERT INTO FriendShipWateringData (objectId, WateredUserUId, FarmUId) VALUES (?, ?, ?)",
            {nullptr, host, R"({"UIds":["1"]})"}},

        {"some guilds", "query", "SELECT * FROM LCGuildData WHERE  GuildName != ?  ORDER BY RAND() LIMIT 100", {""}},
        {"a part of a guild's name", Containing("LCGuildData", "GuildName", "77")},
        {"his guild", "query", "SELECT * FROM LCGuildData WHERE  objectId = ?  LIMIT 1", {guild}},
        {"points for his guild", "update", "UPDATE LCGuildData SET GuildMembersIntegral = ? WHERE objectId = ?",
            {"{\"MembersIntegral\":{\"" + me + "\":7}}", guild}},
        {"a call for help", "query", "SELECT * FROM HelpItems WHERE  HelpId = ?  LIMIT 1", {other + "_1"}},
        {"a gift to a guild mate", "update", "UPDATE HelpItems SET HelpCount = ?, HelpUserItems = ? WHERE objectId = ?",
            {3, "{\"helpUserUIdList\":[\"" + me + "\"]}", "h" + other}},

        {"the end of his guild", "delete", "DELETE FROM LCGuildData WHERE objectId = ?", {guild}},

        {"the seasons", "query", "SELECT * FROM LCPeriodicRefreshData"},
        {"the end of a season of harvests", "update", endSeason, {"\"2026-01-08T00:00:00Z\"", "harvests"}, true},
        {"deleting his account", "/wendle/deletePlayer", "", {}, true},
    };
}

/// Seconds. More than any budget when he was refused.
static double Ask(Player& player, const Question& question) {
    // Sends one question and waits for the whole answer. A refusal comes back as 1e9 seconds, so
    // it fails any budget without a case of its own.
    bool isRow = question.path[0] != '/';
    auto call = isRow ? player.Call("/cloud-storage/execute/" + question.path,
                            {{"sql", question.sql}, {"placeholderParamList", question.values}})
                      : player.Call(question.path, {});
    // The request is built as a POST; its first four letters give way to GET for the addresses
    // that carry their question in the address itself.
    if (question.path.starts_with("/cloud-storage/1.1")) call.replace(0, 4, "GET");
    // Started once the request is ready, so that building it is not measured.
    auto start = Time::now();
    player.wire->Send(call);
    auto answer = player.wire->ReadReply();
    return answer.find("\"code\":\"200\"") == string::npos ? 1e9 : std::chrono::duration<double>(Time::now() - start).count();
}

/// They visit, look at cards and boards, water, and give to guild mates; one thing a quarter of a second.
static void MeasureVisitors(Judge& judge, World<Player>& world) {
    // Deeds are done only in the first visit, looks in each of them. That makes 9 questions in the
    // first round and 5 in each of the other four, 29 for each visitor.
    const std::set<string> deeds{
        "watering a friend's field", "a gift to a guild mate", "a line on a friend's board", "points for his guild"},
        looks{"a visit", "his board", "who has watered his fields", "a call for help", "his guild"};
    vector<double> times[Visits];
    int refused = 0;
    std::mutex lock;
    vector<std::thread> threads;
    const size_t first = world.players.size();
    for (int i = 0; i < Visitors; ++i) {
        // 49 of each 50 numbers are used: the 49th visitor is 1048 and the next is 1050. Gifts go
        // to the number after one's own, so 1048 still reaches 1049 in the same guild. From 1000
        // on they are also clear of the askers, whose guilds are gone by now.
        auto& player = world.Add(1000 + i / 49 * 50 + i % 49);    // the last of a guild has no mate behind him
        player.id = Crowd::IdOf(player.number);
        player.token = Crowd::TokenOf(player.number);
        player.wire = player.Connect();
    }
    // A second ahead, so that all threads are running before the first question is due.
    auto begin = Time::now() + std::chrono::seconds(1);
    for (int i = 0; i < Visitors; ++i)
        threads.emplace_back([&, i] {
            auto& player = world.players[first + size_t(i)];
            // Spreads the visitors over the quarter of a second, about a millisecond apart.
            // Together they ask some 800 questions a second, evenly instead of 200 at once.
            auto next = begin + std::chrono::milliseconds(250) * i / Visitors;
            for (int visit = 0; visit < Visits; ++visit)
                for (auto& question : Questions(player)) {
                    if (!looks.contains(question.name) && (visit || !deeds.contains(question.name))) continue;
                    // The due times are fixed in advance: a slow answer does not push back the
                    // questions after it, and the load stays the same.
                    std::this_thread::sleep_until(next += std::chrono::milliseconds(250));
                    double time = Ask(player, question);
                    // Taken only after the answer is in, so waiting for the other threads is not
                    // measured.
                    std::lock_guard guard(lock);
                    // Refused ones stay out of the times, where 1e9 would spoil the 99 %, and are
                    // judged by themselves below.
                    if (time > 1e6) ++refused;
                    else times[visit].push_back(time);
                }
        });
    for (auto& thread : threads) thread.join();
    double slowest = 1e9;    // of the calmest round
    // Each round has its own 99 % and the lowest counts, so a busy moment of the machine spoils
    // one round and not the result.
    for (auto& some : times) slowest = std::min(slowest, Within(some, 0.99));
    string what = "services: 100,000 people, 200 who visit and help, ";
    judge(slowest <= VisitorsPatience, what + "99 % of answers", "%.1f ms, at most %.0f ms", slowest * 1000,
        VisitorsPatience * 1000);
    judge(!refused, what + "refused", "%d, at most 0", refused);
}

void MeasureCalls(Judge& judge) {
    World<Player> world(0);
    // The crowd has to be in the folder before the services start on it.
    Crowd::Settle(world.folder);
    world.Start();
    vector<vector<Question>> questions;
    for (int i = 0; i < Askers; ++i) {
        // Numbers 50, 100 and so on to 350, in guilds 1 to 7. As each of them ends his guild, two
        // in the same one would get in each other's way.
        auto& player = world.Add(i * 50 + 50);    // each leads another guild
        player.id = Crowd::IdOf(player.number);
        player.token = Crowd::TokenOf(player.number);
        player.wire = player.Connect();
        questions.push_back(Questions(player));
    }
    // All askers finish one question before the next begins, so the order within the list holds
    // for all of them together.
    for (size_t i = 0; i < questions[0].size(); ++i) {
        auto& question = questions[0][i];
        // A rare question changes something that cannot be done again, or is slow only once. It
        // gets a single asker and half a second instead of 20 ms.
        double fastest = 1e9, most = question.isRare ? LongestOfRare : Longest;
        for (size_t asker = 0; asker < (question.isRare ? 1 : Askers); ++asker)
            fastest = std::min(fastest, Ask(world.players[asker], questions[asker][i]));
        judge(fastest <= most, "services: 100,000 people, " + question.name, "%.1f ms, at most %.0f ms", fastest * 1000,
            most * 1000);
    }
    MeasureVisitors(judge, world);
    // Measured last, when the questions and the visitors have written all they will.
    double journal = JournalBytes(world.folder);
    judge(journal <= MostJournal, "services: 100,000 people, their journal", "%.0f MB, at most %.0f MB", journal / 1e6,
        MostJournal / 1e6);
}
