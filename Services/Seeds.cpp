#include "Seeds.h"
#include "Clock.h"
#include "Design.h"

static void Sow(Tables& tables, const string& name, const map<string, json::value>& values) {
    auto& table = Table::Get(name);
    auto id = tables.database.NewId();
    auto now = Clock::Now();
    tables.database.Write("INSERT INTO \"" + name +
                              "\" (objectId, _version, createdAt, updatedAt, createUserId) VALUES (?, 0, ?, ?, '')",
                          {id, now, now});
    tables.Set(table, {{"objectId", id}}, values, "");
}

static void SowTeams(Tables& tables) {
    static const vector<string> ranks{"None", "Bronze", "Silver", "Gold", "Platinum", "Diamond"};
    for (auto& row : Design::Rows(Design::Teams)) {
        json::object animals;
        for (int i = 1; i <= 5; ++i) {
            auto animal = row.at("NpcUnit_" + std::to_string(i));
            if (!animal.empty())
                animals[animal] = {{"npcUnit", animal}, {"level", atoi(row.at("Level_" + std::to_string(i)).c_str())}};
        }
        int64_t points = atoi(row.at("Integral").c_str()), rank = 0;
        for (size_t i = 0; i < ranks.size(); ++i)
            if (ranks[i] == row.at("RankType")) rank = int64_t(i);
        json::object team{{"avatar", row.at("Avatar")}, {"avatarFrame", ""}, {"playerName", row.at("Username")},
                          {"integral", points},         {"rankType", rank},  {"animalInfo", animals}};
        Sow(tables, "ParticipateAnimal",
            {{"UserName", json::value(row.at("Username"))},
             {"WendleGameSystemUserId", json::value(row.at("UsernameID"))},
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
