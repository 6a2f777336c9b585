/*
 * Checks that one player's excess is refused without slowing, shutting out or spoiling the others.
 * The tests on Network and QuietNetwork speak through connections, with a second account or silent
 * callers as the burden. Those on Storing use a town directly and look at what it keeps, how long
 * a question may work and how many parts a text may have. The one on Schema goes through the table
 * definitions alone.
 */
#include "Limits.h"
#include "Network.test.h"
#include "Rights.h"
#include <atomic>
#include <chrono>
#include <sys/socket.h>
#include <thread>

using Time = std::chrono::steady_clock;

/// These measure, so `./test` plays them when all others have ended.
struct QuietNetwork : Network {};

// Times russet's calls alone, then again while twenty threads press on the same service. Only the
// difference is judged, so the speed of the machine matters little.
TEST_F(QuietNetwork, OneAtHisLimitsDoesNotSlowAnother) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    for (int i = 0; i < 10; ++i) Meet("player" + std::to_string(i));
    EXPECT_EQ(Save(russet, string(100'000, 'x')), "200");

    auto query = [](const string& sql, const json::array& values) {
        return json::serialize(json::object{{"sql", sql}, {"placeholderParamList", values}});
    };
    string where;
    json::array many;
    // Two placeholders in each of 6000 conditions: 12,000 values for one question.
    for (int i = 0; i < 6000; ++i) {
        where += string(i ? " OR " : "") + "(PlayerName != ? And Level >= ?)";
        many.push_back("x"), many.push_back(i);
    }
    // Each is costly in its own way: a large text, whole tables, a long condition, a random order.
    // A quotation mark takes two bytes in JSON, so the first body is about 7.8 MB.
    const std::pair<const char*, string> calls[] = {
        {"update", query("UPDATE GameSaveData SET DataFactory_ItemDiskData = ? WHERE objectId = ?",
                       {string(3'900'000, '"'), thief.first})},
        {"query", query("SELECT * FROM GameSaveData", {})}, {"query", query("SELECT * FROM UserData WHERE " + where, many)},
        {"create", query("INSERT INTO PlayerBugSaveData (objectId, DataFactory_ItemDiskData) VALUES (?, ?)",
                       {nullptr, string(3'900'000, 'x')})},
        {"query", query("SELECT * FROM UserData ORDER BY RAND() LIMIT 100", {})}};

    // Fifty rounds of two calls give a hundred times; sorted, the fourth from the end is index 96.
    // All go through one connection, so connecting isn't measured.
    auto slowest = [&] {    // of a hundred but the last three: the machine has other work too
        vector<double> times;
        auto wire = Connect();
        auto ask = [&](const char* verb, const string& body) {
            auto start = Time::now();
            auto reply = wire->Ask("POST", string("/cloud-storage/execute/") + verb, Headers(russet.second), body);
            EXPECT_NE(reply.find("\"code\":\"200\""), string::npos) << reply.substr(0, 200);
            times.push_back(std::chrono::duration<double>(Time::now() - start).count());
        };
        for (int i = 0; i < 50; ++i) {
            ask("update", query("UPDATE GameSaveData SET DataFactory_ItemDiskData = ? WHERE objectId = ?",
                              {std::to_string(i), russet.first}));
            ask("query", query("SELECT * FROM GameSaveData WHERE objectId = ?", {russet.first}));
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
        std::sort(times.begin(), times.end());
        return times[times.size() - 4];
    };
#if __has_feature(address_sanitizer)
    constexpr double Longer = 0.5;    // each step is checked, and takes so much more
#else
    constexpr double Longer = 0.05;
#endif
    // Must come before the threads start, since it is the measure for the rest.
    auto alone = slowest();
    std::atomic<bool> isOver = false;
    vector<std::thread> attacks;
    // Ten threads over five calls: each call is sent by two of them. They use `calls` by
    // reference, so they have to be joined before it goes out of scope.
    for (int i = 0; i < 10; ++i)
        attacks.emplace_back([&, i] {
            while (!isOver)
                Connect()->Ask(
                    "POST", string("/cloud-storage/execute/") + calls[i % 5].first, Headers(thief.second), calls[i % 5].second);
        });
    // These name the very account whose calls are being timed.
    for (int i = 0; i < 10; ++i)
        attacks.emplace_back([&] {
            while (!isOver) Ask("/wendle/playerLogin", {{"account", "russet01"}, {"password", "password_2"}});
        });
    auto attacked = slowest();
    // Measured up to twice more, and the best counts: a passing load on the machine goes away, a
    // real slowdown stays.
    for (int i = 0; i < 2 && attacked > alone + Longer; ++i)
        attacked = std::min(attacked, slowest());    // others may keep the machine busy
    // Set before joining, or the loops would run on and join would wait forever.
    isOver = true;
    for (auto& one : attacks) one.join();
    RecordProperty("milliseconds", int(attacked * 1000));
    EXPECT_LE(attacked, alone + Longer) << "alone " << alone << " s";
}

// 300 connections, twice what one computer may have. Every second one announces a million bytes
// and sends none of them; the others say nothing. Russet's save must still get through.
TEST_F(Network, SilentAndEmptyCallersShutNobodyOut) {
    auto russet = Meet("russet01");
    string announced = "POST /cloud-storage/execute/update HTTP/1.1\r\nHost: town\r\nContent-Length: 1000000\r\n\r\n";
    vector<std::unique_ptr<Wire>> silent;
    for (int i = 0; i < Limits::Connections * 2; ++i) {
        silent.push_back(Connect());
        if (i % 2) silent.back()->Send(announced);
    }
    EXPECT_EQ(Save(russet, "mine"), "200");
    int open = 0;
    for (auto& wire : silent) {
        char byte;
        // Without waiting, recv gives less than 0 while nothing has come and 0 once the other side
        // has closed, so closed ones add nothing.
        open += recv(wire->socket, &byte, 1, MSG_DONTWAIT) < 0;    // nothing has come, not even the end
    }
    EXPECT_LE(open, Limits::Connections + 1);
}

TEST_F(Network, EachLimitHasItsSentence) {
    auto russet = Meet("russet01");
    auto wire = Connect();
    string code;
    // 3000 calls are saved up and 200 a second come back, so 9000 calls must meet the refusal if
    // they take less than 30 seconds.
    for (int i = 0; i < Limits::CallsAtOnce * 3 && code != "4290"; ++i)
        code = TextOf(
            json::parse(wire->Ask("POST", "/wendle/user/getAccountInfo", Headers(russet.second), "{}")).as_object(), "code");
    EXPECT_EQ(code, "4290");
    // Just above LargestSave, which is 4,194,304 bytes.
    EXPECT_EQ(Save(russet, string(4'300'000, 'x')), "413");
    // In 100 ms some twenty calls come back, enough for the next save.
    usleep(100'000);
    EXPECT_EQ(Save(russet, "small"), "200");

    services->Order({{"order", "full"}});
    EXPECT_EQ(Save(russet, "no room"), "507");
    services->Order({{"order", "room"}});
    // The refused save has left the earlier one whole.
    EXPECT_EQ(Saved(), "small");
    EXPECT_EQ(Save(russet, "room"), "200");
}

TEST_F(Network, OneAccountNeitherSpoilsNorUsesUpWhatAllShare) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    auto run = [&](const auto& who, const string& verb, const string& sql, const json::array& values) {
        return Ask("/cloud-storage/execute/" + verb, {{"sql", sql}, {"placeholderParamList", values}}, who.second);
    };
    // Gives the new guild's id, or an empty text when the founding was refused.
    auto found = [&](const auto& who, const string& name) {
        auto reply =
            run(who, "create", "INSERT INTO LCGuildData (objectId, GuildName) VALUES (?, ?)", {nullptr, json::value(name)});
        return reply["data"].is_array() ? TextOf(reply["data"].get_array().at(0).as_object(), "objectId") : "";
    };
    auto read = [&](const auto& who, const string& id) {
        return run(who, "query", "SELECT * FROM LCGuildData WHERE objectId = ?", {json::value(id)})["data"]
            .as_array()
            .at(0)
            .as_object();
    };
    auto guild = found(russet, "Reds");
    auto before = read(russet, guild);
    // One value that is no plain number and one that would put somebody else in the list of
    // members. The answers aren't looked at: what counts is that russet reads the same row as
    // before.
    for (auto& [column, value] : {std::pair("GuildIntegral", "0 evil"), std::pair("GuildMembers", "[1]")}) {
        read(thief, guild);
        run(thief, "update", string("UPDATE LCGuildData SET ") + column + " = ? WHERE objectId = ?", {value, json::value(guild)});
    }
    EXPECT_EQ(read(russet, guild), before);
    int guilds = 0;
    for (int i = 0; i < 30; ++i) guilds += !found(thief, "G" + std::to_string(i)).empty();
    EXPECT_LE(guilds, 5);
    auto all = run(russet, "query", "SELECT * FROM LCGuildData", {})["data"].as_array();
    // However many foundings were answered with an id, the thief leads just one guild in the end.
    EXPECT_EQ(std::count_if(
                  all.begin(), all.end(), [&](auto& one) { return TextOf(one.as_object(), "GuildPresidentID") == thief.first; }),
        1);
}

struct Storing : TownTest {};

TEST_F(Storing, WhatAPlayerKeepsHasAnEnd) {
    auto russet = Meet("russet01");
    string code;
    int kept = 0;
    // Add gives an id of twelve characters, or a code of four when it refuses, and that ends the
    // loop. The refused picture is counted too: 17 of 3,900,000 bytes fit into 67,108,864, and the
    // 18th doesn't.
    for (; kept < 30 && code.size() != 4; ++kept)
        code = russet.Add("TextureData",
            {{"TextureID", "UserMap_" + russet.id + "_" + std::to_string(kept)}, {"ImageBase64", string(3'900'000, 'x')}});
    EXPECT_EQ(code, "4133");
    EXPECT_EQ(kept, 18) << "64 MB";
    EXPECT_EQ(russet.Change("GameSaveData", russet.id, {{"DataFactory_ItemDiskData", "{}"}}), "200")
        << "the save has its own room";
    // Reports are still taken when the player's room is full, and all six succeed though only
    // three rows remain.
    for (int i = 0; i < 6; ++i) EXPECT_EQ(russet.Add("PlayerBugSaveData", {{"BugInfo", "x"}}).size(), 12u);
    EXPECT_EQ(town->world.ReadOne("SELECT count(*) FROM PlayerBugSaveData"), 3) << "the oldest make room";
    // The longest condition allowed lies somewhere between these two; 4132 is the code for one
    // beyond it.
    for (auto& [code, many] : {std::pair("200", 250), std::pair("4132", 400)}) {
        string where;
        json::array values;
        for (int i = 0; i < many; ++i) where += string(i ? " OR " : "") + "Level >= ?", values.push_back(i);
        EXPECT_EQ(TextOf(russet.Run("query", "SELECT * FROM UserData WHERE " + where, values), "code"), code);
    }
}

/// A slow machine takes longer for the same question, and its players ask no less.
TEST_F(Storing, WhatTheGameAsksIsAnsweredHoweverSlowly) {
    const string count = "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ?) SELECT count(*) FROM n";
    // With no time allowed at all, ten thousand steps still pass and ten million don't: a question
    // is refused only when it is also a lot of work.
    Database::Allowance noTime(town->world, Limits::LongestAnswer, 0);
    EXPECT_EQ(town->world.ReadOne(count, {10'000}), 10'000);
    EXPECT_THROW(town->world.ReadOne(count, {10'000'000}), Refusal);
}

/// However little a row holds: without end they would fill the disk.
TEST(Schema, GivesEachPlayerOnlySoManyRows) {
    for (auto& table : Table::All()) {
        // Where the player is the whole key, or the key is a single column without owners, the key
        // itself is taken as the bound. Any other table that players may write needs mostRows or
        // newADay, so a new one without them fails here by its name.
        bool isOneForEach = table.key.size() == 1 && (table.owners.empty() || table.key == table.owners);
        bool isMadeByPlayers = table.check != May::OperatorsOnly && table.name != "GameSaveData";    // that has the player's id
        EXPECT_TRUE(!isMadeByPlayers || isOneForEach || table.mostRows || table.newADay) << table.name;
    }
}

/// One thread serves all, and many small things take it a hundred times as long as one large one.
TEST_F(Storing, CallsInAMillionPartsAreNotTakenApart) {
    auto thief = Meet("thief01");
    // Makes as many commas as `many` says, and one element more; Parse counts the commas.
    auto zeros = [](size_t many, const char* zero = ",0") {
        string text = "[0";
        for (size_t i = 0; i < many; ++i) text += zero;
        return text + "]";
    };
    auto design = thief.Add("LandscapingData", {{"UId", "u"}});
    auto store = [&](const string& text) {
        return thief.Change("LandscapingData", design, {{"LandscapingData", json::value(text)}});
    };
    EXPECT_EQ(store("{\"a\":" + zeros(150'000) + "}"), "200") << "an island where each cell is painted";
    EXPECT_EQ(store("{\"a\":" + zeros(1'000'000) + "}"), "413");
    // As many commas as in the refused text, but inside one string, where they aren't parts.
    EXPECT_EQ(store("{\"a\":\"" + string(1'000'000, ',') + "\"}"), "200") << "a single text";
    // The first word makes the text be written anew. It must not grow by that: 1e300 written out
    // has 301 digits, and a hundred thousand of them would make 30 MB.
    EXPECT_EQ(store("{\"a\":\"fuck\",\"b\":" + zeros(100'000, ",1e300") + "}"), "200");
    EXPECT_LT(TextOf(thief.Row("LandscapingData", design), "LandscapingData").size(), 1'000'000u)
        << "written anew, but no longer";
    EXPECT_EQ(thief.Code("/wendle/replaceSensitiveWords", {{"content", "x"}, {"more", json::parse(zeros(1'000'000))}}), "413");
}

TEST_F(Storing, ADamagedRecordLeavesTheOthersAlone) {
    auto russet = Meet("russet01");
    russet.Change("GameSaveData", russet.id, {{"DataFactory_ItemDiskData", string(5000, 'x')}});
    // Spoils the last four bytes straight in the database, past the town's own calls, and Open()
    // follows before the record is used again.
    town->world.Write("UPDATE GameSaveData_Records SET value = CAST(substr(value, 1, length(value) - 4) || x'ffffffff' AS BLOB)");
    Open();
    // Another column of the same row can still be written, and it is read back whole beside the
    // damaged one.
    EXPECT_EQ(russet.Change("GameSaveData", russet.id, {{"DataFactory_TaskDiskData", "{}"}}), "200");
    auto save = russet.Row("GameSaveData", russet.id);
    EXPECT_EQ(save["DataFactory_ItemDiskData"], "damaged") << "no JSON: the game writes nothing over it";
    EXPECT_EQ(save["DataFactory_TaskDiskData"], "{}");
}
