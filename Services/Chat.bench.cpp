// 200 players talk in their guilds as fast as the game lets them, and each game looks for news once a second, as it does.
#include "Players.bench.h"
#include <chrono>
#include <thread>

constexpr int Talkers = 200, Members = 25, Seconds = 20;
constexpr int BetweenLines = 5;    // seconds
constexpr double Share = 0.25;     // of a processor
using Time = std::chrono::steady_clock;

namespace {
// A player with a second connection for the chat. Gather has to come first, for it sets the
// channel that Talk and Look use; after that each player is played by a single thread, so his
// counters need no lock.
struct Talker : Player {
    /// Joins the guild of the first one, who founds it.
    void Gather(const Talker& first, string& guild, json::array& members) {
        // The list is shared by the whole guild and grows with each call: the founder sends none,
        // the second a list of two, the last one a list of 25.
        members.push_back(json::value(id));
        if (&first == this) {
            auto found = json::parse(Ask("/cloud-storage/execute/create",
                {{"sql", "INSERT INTO LCGuildData (objectId, GuildName, IsNeedPermission) VALUES (?, ?, ?)"},
                    {"placeholderParamList", {nullptr, "guild " + std::to_string(number), false}}}));
            if (!found.at("data").is_array()) throw std::runtime_error("no guild: " + json::serialize(found));
            guild = TextOf(found.at("data").at(0).as_object(), "objectId");
        } else {
            // The row is read before it is changed, as the game does. Neither answer is checked
            // here; one who did not get in is noticed when he has no channel id.
            Ask("/cloud-storage/execute/query",
                {{"sql", "SELECT * FROM LCGuildData WHERE objectId = ?"}, {"placeholderParamList", {guild}}});
            Ask("/cloud-storage/execute/update", {{"sql", "UPDATE LCGuildData SET GuildMembers = ? WHERE objectId = ?"},
                                                     {"placeholderParamList", {json::serialize(members), guild}}});
        }
        channel = "Guild_" + guild;
        line = Connect();
        // 101 is the HTTP answer that turns the connection into a WebSocket; from here on it
        // carries frames only.
        if (line->OpenLine(token) != 101) throw std::runtime_error("no line");
        channelId = TextOf(Say("JOIN_CHANNEL", {{"channelName", channel}}).at("data").as_object(), "channelId");
        if (channelId.empty()) throw std::runtime_error("not in the channel");
    }
    json::object Say(const char* event, const json::object& body) {
        // The next frame is taken for the answer, so there may be only one request under way, and
        // the same requestId will do for all. Anything but text gives an empty object.
        line->Send(Wire::Frame(Wire::Text, json::serialize(json::object{{"event", event}, {"requestId", "r"}, {"body", body}})));
        auto [kind, text] = line->ReadFrame();
        return kind == Wire::Text ? json::parse(text).as_object() : json::object();
    }
    void Look() {
        auto contacts = Say("QUERY_CONTACT_LIST", {});
        string newest;
        for (auto& one : contacts.at("data").as_array())
            if (TextOf(one.as_object(), "id") == channelId) newest = TextOf(one.as_object(), "newest");
        // Ids are compared as text. With nothing newer the second question is spared, which is
        // what happens in a quiet second.
        if (newest <= last) return;
        auto reply = Say("QUERY_MESSAGE",
            {{"conversationType", "CHANNEL"}, {"conversationId", channelId}, {"channelName", channel}, {"cursorId", last}});
        for (auto& one : reply.at("data").at("result").as_array()) {
            // The last id read becomes the cursor for the next look, so the lines have to come
            // oldest first.
            last = TextOf(one.as_object(), "id");
            ++heard;
        }
    }
    void Talk() {
        // Counted before the answer is known, so a refused line is also missing from what the
        // guild hears.
        string text = "第" + std::to_string(++said) + "句：晚上来我家吃面包吗？";
        Ask("/wendle/replaceSensitiveWords", {{"content", text}});
        auto reply =
            Say("SEND_MESSAGE", {{"conversationType", "CHANNEL"}, {"conversationId", channelId}, {"channelName", channel},
                                    {"content", text}, {"param", {{"MessageType", -1}, {"Value", text}}}});
        if (TextOf(reply, "code") != "200") ++refused;
    }
    void Play(Time::time_point start) {
        // Spreads the players over the second, 5 ms apart, instead of having all 200 ask at once.
        start += std::chrono::milliseconds(1000) * number / Talkers;
        for (int second = 0; second < Seconds; ++second) {
            std::this_thread::sleep_until(start + std::chrono::seconds(second));
            // A fifth of the players speak in any one second: number 7 does so in seconds 2, 7, 12
            // and 17. In 20 seconds each says 4 lines, 800 in all.
            if (second % BetweenLines == number % BetweenLines) Talk();
            Look();
        }
    }

    std::unique_ptr<Wire> line;
    string channel, channelId, last;
    int said = 0, heard = 0, refused = 0;
};
}

void MeasureChat(Judge& judge) {
    World<Talker> world(Talkers);
    world.Start();
    // Guilds are filled one player after the other, the founder first, because the others need his
    // guild's id and the list so far.
    for (int first = 0; first < Talkers; first += Members) {
        string guild;
        json::array members;
        for (int i = first; i < first + Members; ++i)
            world.players[size_t(i)].Gather(world.players[size_t(first)], guild, members);
    }
    // Taken after the guilds are founded, so that only the talking counts.
    double before = world.services->SecondsAtWork();
    auto start = Time::now();
    vector<std::thread> threads;
    for (auto& player : world.players) threads.emplace_back([&] { player.Play(start); });
    for (auto& thread : threads) thread.join();
    // Seconds of work for each second that passed. It is worked out before the last looks below,
    // which would add to it.
    double share = (world.services->SecondsAtWork() - before) / std::chrono::duration<double>(Time::now() - start).count();

    int said = 0, refused = 0, heard = 0;
    for (auto& player : world.players) {
        player.Look();    // what came at the very end
        said += player.said;
        refused += player.refused;
        heard += player.heard;
    }
    string what = "services: 200 players chatting";
    judge(share <= Share, what, "%.2f of a processor, at most %.2f (%d lines in %d s, %d heard)", share, Share, said, Seconds,
        heard);
    // Each line has to reach all 25 members, its speaker included: 800 lines make 20,000 heard. A
    // refused line weighs 26, once as refused and 25 times as not heard.
    judge(
        !refused && heard == said * Members, what + ", lines lost", "%d, at most 0", refused + std::abs(said * Members - heard));
}
