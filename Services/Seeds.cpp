#include "Seeds.h"
#include "Clock.h"
#include "Teams.h"    // made by CMake from the game's own design table
#include <sstream>

static void Sow(Tables& tables, const string& name, const map<string, json::value>& values) {
    auto& table = Table::Get(name);
    auto id = tables.database.NewId();
    auto now = Clock::Now();
    tables.database.Write("INSERT INTO \"" + name +
                              "\" (objectId, _version, createdAt, updatedAt, createUserId) VALUES (?, 0, ?, ?, '')",
                          {id, now, now});
    tables.Set(table, {{"objectId", id}}, values, "");
}

static vector<string> Split(const string& line) {
    vector<string> cells;
    std::istringstream parts(line);
    for (string cell; std::getline(parts, cell, ',');) cells.push_back(cell);
    return cells;
}

static void SowTeams(Tables& tables) {
    static const vector<string> ranks{"None", "Bronze", "Silver", "Gold", "Platinum", "Diamond"};
    std::istringstream lines(Teams);
    string line;
    std::getline(lines, line);
    auto header = Split(line);
    while (std::getline(lines, line)) {
        if (line.empty() || line[0] == '#' || line[0] == '!') continue;
        auto cells = Split(line);
        map<string, string> row;
        for (size_t i = 0; i < cells.size() && i < header.size(); ++i) row[header[i]] = cells[i];
        json::object animals;
        for (int i = 1; i <= 5; ++i) {
            auto animal = row["NpcUnit_" + std::to_string(i)];
            if (!animal.empty())
                animals[animal] = {{"npcUnit", animal}, {"level", atoi(row["Level_" + std::to_string(i)].c_str())}};
        }
        int64_t points = atoi(row["Integral"].c_str()), rank = 0;
        for (size_t i = 0; i < ranks.size(); ++i)
            if (ranks[i] == row["RankType"]) rank = int64_t(i);
        json::object team{{"avatar", row["Avatar"]}, {"avatarFrame", ""}, {"playerName", row["Username"]},
                          {"integral", points},      {"rankType", rank},  {"animalInfo", animals}};
        Sow(tables, "ParticipateAnimal",
            {{"UserName", json::value(row["Username"])},
             {"WendleGameSystemUserId", json::value(row["UsernameID"])},
             {"UserType", 1},
             {"OverlayIntegralValue", json::value(std::to_string(points))},
             {"AnimalTeam", json::value(json::serialize(team))}});
    }
}

void Seeds::Sow(Tables& tables) {
    if (tables.Count(Table::Get("UIDTable"))) return;
    for (auto* counter : {"UserUIDNumber", "BlueprintCode"}) ::Sow(tables, "UIDTable", {{"UIDKey", counter}, {"UID", 0}});
    ::Sow(tables, "UserData",
          {{"UserName", "GM001"},
           {"WendleGameSystemUserId", "GM001"},
           {"SystemUserName", "GM001"},
           {"PlayerName", "岛务员小潮"},
           {"Level", 30},
           {"Signature", "有什么需要帮忙的，随时找我！"}});
    SowTeams(tables);
}
