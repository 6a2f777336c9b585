/*
 * Fills a world with what it needs at the start: letters, news, guilds, teams, counters, and
 * Ripple with her island, card and deeds. Seeds::Sow runs the steps, most of them under a name
 * that IsNew notes in Settings, so a world that exists already gets only the steps it lacks. Most
 * rows come from the design tables and go through the local Sow into Tables. The order matters:
 * SowFields reads the island that SowIsland has stored, and JoinOwnGuild needs both the guilds and
 * Ripple's own row.
 */
#include "Seeds.h"
#include "Clock.h"
#include "Design.h"
#include "Letters.h"
#include "People.h"

// Callers give an id only where they must know it themselves, as for a guild's channel or Ripple's
// save. Table::Get throws if the name of the table is wrong.
static void Sow(Tables& tables, const string& name, const map<string, json::value>& values, const string& id = "") {
    tables.Add(Table::Get(name), values, id);
}

/// What waits for every newcomer. Letters and news that are not for the beginning are the operator's to send.
static void SowMail(Tables& tables) {
    for (auto& row : Design::Rows(Design::Mail))
        if (row.at("IsToAll") == "1")
            Letters::SendToAll(tables, row.at("Title"), {row.at("Info")}, row.at("Items"), atoi(row.at("EffectDayCount").c_str()),
                row.at("Sender"));
    for (auto& row : Design::Rows(Design::News))
        if (row.at("IsFromStart") == "1")
            Sow(tables, "Announcement",
                {{"Title", json::value(row.at("Title"))}, {"AnnouncementInfo", json::value(row.at("AnnouncementInfo"))},
                    {"IsInfoTypeAnnouncement", row.at("IsInfoTypeAnnouncement") == "1"}});
}

/// Guilds that anyone can join on the first evening. Ripple keeps them; others win their members with guilds of their own.
static void SowGuilds(Tables& tables, Messages& messages) {
    // The guilds get 01, 02 and so on in the order of the design table. JoinOwnGuild looks for 01,
    // so the first row there decides which guild Ripple belongs to.
    int number = 0;
    for (auto& row : Design::Rows(Design::Guilds)) {
        // Drawn before the row is made, because the name of the guild's channel below contains it
        // too.
        auto id = tables.database.NewId();
        Sow(tables, "LCGuildData",
            {{"GuildPresidentID", People::Ripple}, {"GuildMembers", json::value(json::serialize(json::array{People::Ripple}))},
                {"GuildName", json::value(row.at("GuildName"))}, {"GuildDesc", json::value(row.at("GuildDesc"))},
                {"GuildLabel", json::value(row.at("GuildLabel"))},
                {"GuildAvatarItemID", json::value(row.at("GuildAvatarItemID"))},
                {"UIDNum", json::value("0" + std::to_string(++number))},    // numbers from the counter never begin so
                {"IsNeedPermission", false}, {"GuildIntegral", "0"}, {"GuildRankType", "None"}, {"LastGuildRankType", "None"}},
            id);
        messages.Greet("Guild_" + id, People::Ripple, row.at("FirstMessage"));
    }
}

/// Ripple's island: everybody's first one, and what she has built and planted since.
static void SowIsland(Tables& tables) {
    auto island = json::parse(Design::FirstIsland).as_object();
    auto& things = island["dynamicCellObjectSaveDatas"].as_object();
    // Things are keyed by numbers written as text, and new ones go on from the count. If the first
    // island has 40 things, the first addition gets "40". This needs keys that run from 0 without
    // a gap, or an addition could replace a thing. In the end next is the first free number and is
    // stored as buildUId.
    auto next = int64_t(things.size());
    for (auto& row : Design::Rows(Design::Island))
        things[std::to_string(next++)] = {{"point", {{"x", atoi(row.at("X").c_str())}, {"y", atoi(row.at("Y").c_str())}}},
            {"offset", {{"x", 0}, {"y", 0}}}, {"buildingObjectId", row.at("BuildingId")}, {"buildingSkinId", nullptr},
            {"flip", false}};
    json::object record{{"SaveDataVer", 0}, {"buildingSaveDatas", {{"0", island}}}, {"buildUId", next}};
    auto& saves = Table::Get("GameSaveData");
    // A world may have her save already when this step runs, so the row is made only if it is
    // missing. The record is written in both cases.
    if (!tables.Row(saves, People::Ripple))
        Sow(tables, "GameSaveData",
            {{"UserName", People::Ripple}, {"SystemUserName", People::Ripple}, {"WendleGameSystemUserId", People::Ripple}},
            People::Ripple);
    tables.Set(
        saves, {{"objectId", People::Ripple}}, {{"DataFactory_BuildingDiskData", json::value(json::serialize(record))}}, "");
}

/// What grows in her fields, so that whoever visits her can water them: wheat, where the table doesn't say.
static void SowFields(Tables& tables) {
    // Reads the stored island, so that the fields get the very keys that the things have there.
    // Without that record as_string throws, which is why SowIsland must run before.
    auto island = json::parse(tables.database
            .ReadOne("SELECT value FROM GameSaveData_Records WHERE row = ? AND name = ?",
                {People::Ripple, "DataFactory_BuildingDiskData"})
            .as_string());
    auto things = island.at("buildingSaveDatas").at("0").at("dynamicCellObjectSaveDatas").as_object();
    json::object fields;
    for (auto& thing : things) {
        if (thing.value().at("buildingObjectId") != "2010") continue;
        string crop = "1101";
        // A row counts if it names a crop and both coordinates fit the thing's. There is no break,
        // so of several such rows the last one wins; with none the crop stays 1101.
        for (auto& row : Design::Rows(Design::Island))
            if (!row.at("Crop").empty() && thing.value().at("point").at("x") == atoi(row.at("X").c_str()) &&
                thing.value().at("point").at("y") == atoi(row.at("Y").c_str()))
                crop = row.at("Crop");
        // The key is the thing's own: the field with key "40" on the island is entry "40" here
        // too.
        fields[thing.key()] = {{"combineId", crop}};
    }
    json::object record{{"SaveDataVer", 1}, {"farmDataList", fields}};
    tables.Set(Table::Get("GameSaveData"), {{"objectId", People::Ripple}},
        {{"DataFactory_SLGDiskData", json::value(json::serialize(record))}}, "");
}

/// Her card: the first one that anybody sees, so it shows what can be made of them.
static void SowCard(Tables& tables) {
    // PortraitData and Stickers are JSON kept as text. Their members are those that the table
    // PlayerCustomization lists for them, with the four numbers from Placed.
    Sow(tables, "PlayerCustomization",
        {{"SystemUserName", People::Ripple}, {"BackgroundId", "BG5"},
            {"PortraitData", R"({"portraitId":"YuXue","skinName":"","pos_x":0,"pos_y":0,"rotation":0,"scale":1})"},
            {"Stickers",
                R"([{"stickerId":"ST11","displaying":true,"isPortrait":false,"pos_x":10,"pos_y":205,"rotation":0,"scale":1.3},)"
                R"({"stickerId":"ST06","displaying":true,"isPortrait":false,"pos_x":205,"pos_y":10,"rotation":352,"scale":0.8},)"
                R"({"stickerId":"ST09","displaying":true,"isPortrait":false,"pos_x":-300,"pos_y":-205,"rotation":12,"scale":1},)"
                R"({"stickerId":"ST10","displaying":true,"isPortrait":false,"pos_x":285,"pos_y":-215,"rotation":350,"scale":0.9}])"}});
}

/// What she has done so far: the first two stamps of each of these, and much of everything.
static map<string, json::value> Deeds() {
    json::array stamps;
    // 25 kinds with two levels make 50 stamps, from ATFarm1 and ATFarm2 to ATMate2.
    // CompletedAchievements has room for 200.
    for (auto* kind : {"Farm", "Sow", "Wheat", "Berry", "Pumpkin", "Bake", "Bread", "Pie", "Breeze", "Jam", "Clean", "Wish",
             "Boat", "Store", "Settle", "Hello", "Gift", "Star", "Party", "Hook", "Gacha", "Walk", "Water", "Share", "Mate"})
        for (auto* level : {"1", "2"}) stamps.push_back(json::value(string("AT") + kind + level));
    json::object numbers{{"Harvest", 2140}, {"LoginDays", 365}, {"CleanObstacle", 31}, {"Order", 486}, {"Trade", 152},
        {"HoldParty", 48}, {"Socializing_Watering", 903}, {"GuildMission", 77}, {"Production", 1630}};
    return {{"Livability", 640}, {"Statistics", json::value(json::serialize(numbers))},
        {"CompletedAchievements", json::value(json::serialize(stamps))}};
}

static void SowTeams(Tables& tables) {
    for (auto& team : Seeds::Teams()) Sow(tables, "ParticipateAnimal", team);
}

// Reads the design table anew at each call and returns rows ready for ParticipateAnimal, without
// storing anything; SowTeams does that.
vector<map<string, json::value>> Seeds::Teams() {
    // The place in this list is the number of the rank: Gold becomes 3. A name that isn't in it
    // leaves the rank at 0, the same as None.
    static const vector<string> ranks{"None", "Bronze", "Silver", "Gold", "Platinum", "Diamond"};
    vector<map<string, json::value>> teams;
    for (auto& row : Design::Rows(Design::Teams)) {
        json::object animals;
        for (int i = 1; i <= 5; ++i) {
            auto animal = row.at("NpcUnit_" + std::to_string(i));
            // Empty places are left out, so a team may have fewer than five animals. They are
            // keyed by their unit, so one named twice appears once, with the later level.
            if (!animal.empty())
                animals[animal] = {{"npcUnit", animal}, {"level", atoi(row.at("Level_" + std::to_string(i)).c_str())}};
        }
        int64_t points = atoi(row.at("Integral").c_str()), rank = 0;
        for (size_t i = 0; i < ranks.size(); ++i)
            if (ranks[i] == row.at("RankType")) rank = int64_t(i);
        json::object team{{"avatar", row.at("Avatar")}, {"avatarFrame", ""}, {"playerName", row.at("Username")},
            {"integral", points}, {"rankType", rank}, {"animalInfo", animals}};
        // The points go into the row twice, as text in OverlayIntegralValue and as integral within
        // the team, both from the same number.
        teams.push_back({{"UserName", json::value(row.at("Username"))},
            {"WendleGameSystemUserId", json::value(row.at("UsernameID"))}, {"UserType", 1},
            {"OverlayIntegralValue", json::value(std::to_string(points))}, {"AnimalTeam", json::value(json::serialize(team))}});
    }
    return teams;
}

static void SowPeople(Tables& tables) {
    // These rows also tell Seeds::Sow that the people are there, since it looks whether UIDTable
    // is empty.
    for (auto* counter : {"UserUIDNumber", "BlueprintCode"}) ::Sow(tables, "UIDTable", {{"UIDKey", counter}, {"UID", 0}});
    auto ripple = Deeds();
    ripple.insert({{"UserName", People::Ripple}, {"WendleGameSystemUserId", People::Ripple}, {"SystemUserName", People::Ripple},
        {"PlayerName", "小潮 Ripple"}, {"PlayerAvatarId", "YuXue"}, {"Level", 30},
        {"Signature", "有什么需要帮忙的，随时找我！"}});
    ::Sow(tables, "UserData", ripple);
    SowTeams(tables);
}

/// She leads the first of the guilds, so nobody invites her into another.
static void JoinOwnGuild(Tables& tables) {
    auto guild = tables.database.ReadOne("SELECT objectId FROM LCGuildData WHERE UIDNum = '01'");
    // If her row or the guild is missing, nothing happens. The step is noted by then, so it isn't
    // tried again at a later start.
    if (auto ripple = tables.User(People::Ripple); ripple && !guild.is_null())
        tables.Set(Table::Get("UserData"), *ripple, {{"JoinGuildId", guild}}, "", false);
}

/// True only once in a world's life, so that a world from before gets what is new.
static bool IsNew(Tables& tables, const char* seed) {
    // The name of the seed is all that counts. A new name makes the step run once more in worlds
    // that had it under the old one.
    if (!tables.database.ReadOne("SELECT value FROM Settings WHERE name = ?", {seed}).is_null()) return false;
    tables.database.Write("INSERT INTO Settings VALUES (?, 'sown')", {seed});
    return true;
}

void Seeds::Sow(Tables& tables, Messages& messages) {
    if (IsNew(tables, "Mail")) SowMail(tables);
    // Under another text here, older worlds would get the island and the fields again, written
    // over those records of Ripple's save.
    if (IsNew(tables, "Island with eight fields")) {
        SowIsland(tables);
        SowFields(tables);
    }
    if (IsNew(tables, "Guilds")) SowGuilds(tables, messages);
    if (IsNew(tables, "Card")) SowCard(tables);
    // This step has no note in Settings: one row in UIDTable is enough to skip it.
    if (!tables.Count(Table::Get("UIDTable"))) SowPeople(tables);
    // Stays last, since the guild comes from SowGuilds and Ripple's row from SowPeople.
    if (IsNew(tables, "Guild of Ripple")) JoinOwnGuild(tables);
}
