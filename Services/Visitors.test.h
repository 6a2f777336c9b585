/*
 * Runs a whole Town inside the test process, with a clock that the test moves by hand and players
 * who talk to it without a socket. Each TownTest has its own folder and Town, while the clock's
 * mapped page is shared by the tests of one process. Meet gives a registered and signed-in Player,
 * Nobody one without a token. A Player's statements go through Run to Say and Ask, which sign the
 * call with the Town's own keys and hand it to Town::Answer.
 */
#pragma once
#include "Clock.h"
#include "Design.h"
#include "Limits.h"
#include "Secrets.h"
#include "Town.h"
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <unistd.h>

/// A folder that goes when the test ends.
struct TemporaryFolder {
    TemporaryFolder() {
        string pattern = std::filesystem::temp_directory_path() / "services-XXXXXX";
        // mkdtemp writes the real name over the X's in place, so the path is taken from the
        // pattern only afterwards.
        if (!mkdtemp(pattern.data())) abort();
        path = pattern;
    }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
    string path;
};

/// Rows as the game reads and writes them. `Who` can Say something to the services.
template <class Who> struct Statements {
    json::object Run(const string& verb, const string& sql, const json::array& values) const {
        // The cast finds Say in the derived type at compile time, so Who has to derive from
        // Statements<Who>.
        return static_cast<const Who*>(this)->Say(
            "/cloud-storage/execute/" + verb, {{"sql", sql}, {"placeholderParamList", values}});
    }
    json::array Find(const string& table, const string& where = "", const json::array& values = {}) const {
        auto reply = Run("query", "SELECT * FROM " + table + (where.empty() ? "" : " WHERE " + where), values);
        // A refusal becomes two strings, "refused" and the code. First finds no object in front
        // then, and returns an empty one.
        return reply["data"].is_array() ? reply["data"].get_array() : json::array{"refused", TextOf(reply, "code")};
    }
    json::object First(const string& table, const string& where, const json::array& values) const {
        auto rows = Find(table, where, values);
        return rows.empty() || !rows[0].is_object() ? json::object() : rows[0].get_object();
    }
    json::object Row(const string& table, const string& id) const { return First(table, "objectId = ?", {id}); }
    string Change(const string& table, const string& id, const json::object& values) const {
        // {"Level", 6} becomes "UPDATE UserData SET Level = ? WHERE objectId = ?" with the values
        // 6 and the id. The id has to be pushed last, as its mark is the last one. At least one
        // column is needed.
        string sql = "UPDATE " + table + " SET ";
        json::array all;
        for (auto& [column, value] : values) {
            sql += (all.empty() ? "" : ", ") + string(column) + " = ?";
            all.push_back(value);
        }
        all.push_back(json::value(id));
        return TextOf(Run("update", sql + " WHERE objectId = ?", all), "code");
    }
    string Add(const string& table, const json::object& values) const {    // the id, or the code of a refusal
        string columns = "objectId", marks = "?";
        // The null stands for objectId, so columns, marks and values stay equally many: {"Level",
        // 5} gives (objectId, Level), (?, ?) and null, 5. The id is then read from the first row
        // of the reply.
        json::array all{nullptr};
        for (auto& [column, value] : values) {
            columns += ", " + string(column);
            marks += ", ?";
            all.push_back(value);
        }
        auto reply = Run("create", "INSERT INTO " + table + " (" + columns + ") VALUES (" + marks + ")", all);
        return reply["data"].is_array() ? TextOf(reply["data"].get_array().at(0).get_object(), "objectId")
                                        : TextOf(reply, "code");
    }
    string Remove(const string& table, const string& id) const {
        return TextOf(Run("delete", "DELETE FROM " + table + " WHERE objectId = ?", {id}), "code");
    }
};

/// A town without a network, at a time that the test sets.
struct TownTest : testing::Test {
    TownTest() {
        // Made once for the process, by the first test. The folder is deleted when the lambda
        // returns, but the mapping outlives its file, so Clock::Follow has to open it before that.
        // Later tests reuse the page, which is why each constructor sets the time again.
        static int64_t* place = [] {
            TemporaryFolder folder;
            string file = folder.path + "/clock";
            int handle = open(file.c_str(), O_RDWR | O_CREAT, 0600);
            // The file needs its 8 bytes before the mapping is written to: touching a page behind
            // the end of a file kills the process.
            EXPECT_EQ(ftruncate(handle, 8), 0);
            auto* ticks = static_cast<int64_t*>(mmap(nullptr, 8, PROT_READ | PROT_WRITE, MAP_SHARED, handle, 0));
            close(handle);
            *ticks = 700'000'000'000'000'000;
            Clock::Follow(file);
            return ticks;
        }();
        ticks = place;
        setenv("TZ", "UTC", 1);
        Limits::isEachLocalAddressAnother = true;
        Secrets::lanes = 1;    // hashing is slow on purpose
        SetTime("2026-05-01T02:00:00Z");
        Open();
    }
    void Open() {
        // The old Town has to be gone before the new one opens the same folder; assigning alone
        // would have both alive for a moment. Called again by a test, it is a restart with the
        // files kept.
        town.reset();
        town = std::make_unique<Town>(Town::Options{.folder = folder.path});
    }
    // A millisecond is 10'000 ticks, so Pass(1'000) adds 10'000'000. The large number is the tick
    // count at which Clock::Read's own count is zero.
    void SetTime(const string& text) { *ticks = *Clock::Read(text) * 10'000 + 621'355'968'000'000'000; }
    void Pass(int64_t milliseconds) { *ticks += milliseconds * 10'000; }

    /// One player's game, or somebody who only pretends to be one.
    struct Player : Statements<Player> {
        // Points to the test and not to its Town, so a player still works after Open() has put
        // another Town there.
        TownTest* test = nullptr;
        string name, id, token, address = "127.0.0.1";

        Reply Ask(const string& path, const json::value& body, const string& method = "POST", const string& query = "") const {
            auto& keys = test->town->keys;
            Call call{.method = method,
                .path = path,
                .query = query,
                .body = body.is_null() ? "" : json::serialize(body),
                .token = token,
                .appId = TextOf(keys, "appId"),
                .timestamp = "1",
                .address = address,
                .url = "http://127.0.0.1",
                .isLocal = address.starts_with("127.")};
            // The "1" in the hash and in the middle has to be the same text as the call's
            // timestamp.
            call.sign = Secrets::Md5("1" + TextOf(keys, "masterKey")) + ",1,master";
            return test->town->Answer(call);
        }
        json::object Say(const string& path, const json::value& body = nullptr) const {
            return json::parse(Ask(path, body).body).as_object();
        }
        string Code(const string& path, const json::value& body = nullptr) const { return TextOf(Say(path, body), "code"); }

        json::object Message(const string& event, const json::object& body) const {
            auto reply =
                test->town->AnswerMessage(json::serialize(json::object{{"event", event}, {"requestId", "r"}, {"body", body}}),
                    test->town->accounts.Identify(token));
            return json::parse(reply.body).as_object();
        }
    };

    Player Nobody(const string& address = "127.0.0.1") { return {{}, this, "", "", "", address}; }

    /// Signed up, signed in, with a user row.
    Player Meet(const string& name) {
        auto player = Nobody("127.0.0." + std::to_string(++met + 1));
        player.name = name;
        EXPECT_EQ(player.Code("/wendle/register",
                      {{"operateType", 0}, {"account", name}, {"password", "password_1"}, {"phone", nullptr}}),
            "200");
        SignIn(player);
        // The last two characters of the name give way: "russet01" plays as "russet cat".
        player.Add("UserData", {{"UserName", name}, {"PlayerName", name.substr(0, name.size() - 2) + " cat"},
                                   {"WendleGameSystemUserId", player.id}, {"Level", 5}});
        return player;
    }
    void SignIn(Player& player) {
        // The login goes out without the old token. If it is refused, a missing field throws here
        // and ends the test.
        player.token.clear();
        auto data =
            player.Say("/wendle/playerLogin", {{"account", player.name}, {"password", "password_1"}}).at("data").as_object();
        player.token = TextOf(data, "token");
        player.id = TextOf(data.at("data").as_object(), "userId");
    }
    void Close(const Player& player) { EXPECT_EQ(player.Code("/wendle/deletePlayer", json::object()), "200"); }
    void PassDays(int count) {    // on each somebody plays
        while (count--) {
            // One day at a time, so that the copies are looked at on each day and not just on the
            // last. The work that is due is emptied before Finish().
            Pass(Clock::Day);
            town->copies.Look();
            while (town->HasWork()) town->Work();
            town->copies.Finish();
        }
    }
    void Befriend(const Player& one, const Player& other) {
        // Each of the two writes his own row, and the whole list in it: after Befriend(a, b) and
        // Befriend(a, c), a lists c alone.
        for (auto& [who, whom] : {std::pair(&one, &other), std::pair(&other, &one)})
            who->Change("UserData", UserId(*who), {{"Friends", json::serialize(json::array{json::value(whom->id)})}});
    }
    json::object UserOf(const Player& reader, const Player& player) {
        return reader.First("UserData", "WendleGameSystemUserId = ?", {player.id});
    }
    // The id of the row, which Change and Row want; player.id is the account's and stands in
    // WendleGameSystemUserId.
    string UserId(const Player& player) { return TextOf(UserOf(player, player), "objectId"); }

    // Stands before town, as members are destroyed in reverse: the Town closes its files before
    // the folder is removed.
    TemporaryFolder folder;
    int64_t* ticks;
    std::unique_ptr<Town> town;
    int met = 0;
};
