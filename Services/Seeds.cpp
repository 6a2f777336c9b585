#include "Seeds.h"
#include "Clock.h"
#include "Design.h"
#include <sstream>

constexpr const char* Helper = "GM001";    // Ripple looks after the islands, and is everybody's first friend

static void Sow(Tables& tables, const string& name, const map<string, json::value>& values, string id = "") {
    auto& table = Table::Get(name);
    if (id.empty()) id = tables.database.NewId();
    auto now = Clock::Now();
    tables.database.Write("INSERT INTO \"" + name +
                              "\" (objectId, _version, createdAt, updatedAt, createUserId) VALUES (?, 0, ?, ?, '')",
                          {id, now, now});
    tables.Set(table, {{"objectId", id}}, values, "");
}

/// "5001#100;5301#2"
static json::value Gifts(const string& cell) {
    json::array items;
    std::istringstream entries(cell);
    for (string entry; std::getline(entries, entry, ';');) {
        auto mark = entry.find('#');
        items.push_back({{"ItemId", entry.substr(0, mark)}, {"Count", atoi(entry.c_str() + mark + 1)}});
    }
    return json::value{{"itemList", items}};
}

/// What waits for every newcomer. Letters and news that are not for the beginning are the operator's to send.
static void SowMail(Tables& tables) {
    auto text = [](const json::value& value) { return json::value(json::serialize(value)); };
    for (auto& row : Design::Rows(Design::Mail))
        if (row.at("IsToAll") == "1")
            Sow(tables, "LCEmailData",
                {{"Title", json::value(row.at("Title"))},
                 {"Sender", json::value(row.at("Sender"))},
                 {"Info", json::value(row.at("Info"))},
                 {"Items", text(Gifts(row.at("Items")))},
                 {"EffectDayCount", json::value(row.at("EffectDayCount"))},
                 {"ExpirationDate", text("2999-12-31T00:00:00Z")},
                 {"InfoMembers", text(json::array())},
                 {"IsToAll", true}});
    for (auto& row : Design::Rows(Design::News))
        if (row.at("IsFromStart") == "1")
            Sow(tables, "Announcement",
                {{"Title", json::value(row.at("Title"))},
                 {"AnnouncementInfo", json::value(row.at("AnnouncementInfo"))},
                 {"IsInfoTypeAnnouncement", row.at("IsInfoTypeAnnouncement") == "1"}});
}

/// Guilds that anyone can join on the first evening. Ripple keeps them; others win their members with guilds of their own.
static void SowGuilds(Tables& tables, Messages& messages) {
    int number = 0;
    for (auto& row : Design::Rows(Design::Guilds)) {
        auto id = tables.database.NewId();
        Sow(tables, "LCGuildData",
            {{"GuildPresidentID", Helper},
             {"GuildMembers", json::value(json::serialize(json::array{Helper}))},
             {"GuildName", json::value(row.at("GuildName"))},
             {"GuildDesc", json::value(row.at("GuildDesc"))},
             {"GuildLabel", json::value(row.at("GuildLabel"))},
             {"GuildAvatarItemID", json::value(row.at("GuildAvatarItemID"))},
             {"UIDNum", json::value("0" + std::to_string(++number))},    // numbers from the counter never begin so
             {"IsNeedPermission", false},
             {"GuildIntegral", "0"},
             {"GuildRankType", "None"},
             {"LastGuildRankType", "None"}},
            id);
        messages.Greet("Guild_" + id, Helper, row.at("FirstMessage"));
    }
}

/// Ripple's island: everybody's first one, and what she has built and planted since.
static void SowIsland(Tables& tables) {
    auto island = json::parse(Design::FirstIsland).as_object();
    auto& things = island["dynamicCellObjectSaveDatas"].as_object();
    auto next = int64_t(things.size());
    for (auto& row : Design::Rows(Design::Island))
        things[std::to_string(next++)] = {{"point", {{"x", atoi(row.at("X").c_str())}, {"y", atoi(row.at("Y").c_str())}}},
                                          {"offset", {{"x", 0}, {"y", 0}}},
                                          {"buildingObjectId", row.at("BuildingId")},
                                          {"buildingSkinId", nullptr},
                                          {"flip", false}};
    json::object record{{"SaveDataVer", 0}, {"buildingSaveDatas", {{"0", island}}}, {"buildUId", next}};
    Sow(tables, "GameSaveData",
        {{"UserName", Helper},
         {"SystemUserName", Helper},
         {"WendleGameSystemUserId", Helper},
         {"DataFactory_BuildingDiskData", json::value(json::serialize(record))}},
        Helper);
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

/// True only once in a world's life, so that a world from before gets what is new.
static bool IsNew(Tables& tables, const char* seed) {
    if (!tables.database.ReadOne("SELECT value FROM Settings WHERE name = ?", {seed}).is_null()) return false;
    tables.database.Write("INSERT INTO Settings VALUES (?, 'sown')", {seed});
    return true;
}

void Seeds::Sow(Tables& tables, Messages& messages) {
    if (IsNew(tables, "Mail")) SowMail(tables);
    if (IsNew(tables, "Island")) SowIsland(tables);
    if (IsNew(tables, "Guilds")) SowGuilds(tables, messages);
    if (tables.Count(Table::Get("UIDTable"))) return;
    for (auto* counter : {"UserUIDNumber", "BlueprintCode"}) ::Sow(tables, "UIDTable", {{"UIDKey", counter}, {"UID", 0}});
    ::Sow(tables, "UserData",
          {{"UserName", Helper},
           {"WendleGameSystemUserId", Helper},
           {"SystemUserName", Helper},
           {"PlayerName", "小潮 Ripple"},
           {"PlayerAvatarId", "YuXue"},
           {"Level", 30},
           {"Signature", "有什么需要帮忙的，随时找我！"}});
    SowTeams(tables);
}
