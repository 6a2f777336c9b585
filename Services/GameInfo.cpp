/*
 * Keeps one JSON object in a settings row and completes it on the way out: empty addresses are
 * filled in, and a maintenance whose opening time has passed is lifted. Read makes these changes
 * only in the copy it returns, so the stored row stays as Write left it.
 */
#include "GameInfo.h"
#include "Clock.h"

static void OpenIfDue(json::object& closed, const char* flag) {
    auto* opens = closed.if_contains("OpensAt");
    // A time equal to now counts as reached. Without a whole number here the flag and message stay
    // as stored.
    if (!opens || !opens->is_int64() || opens->get_int64() > Clock::Milliseconds()) return;
    closed[flag] = false;
    closed["MaintenanceMessage"] = "";
    closed.erase("OpensAt");
}

json::object GameInfo::Read(Database& world, const string& url) {
    auto stored = world.ReadOne("SELECT value FROM Settings WHERE name = ?", {Name});
    if (!stored.is_string())
        return {{"GameVersion", "0.0.0"}, {"UpdateGameUrl", url}, {"UpdateGameUrlList", json::array()}, {"data", ""},
            {"IsInMaintenance", false}, {"MaintenanceMessage", ""}};
    auto info = json::parse(TextOf(stored)).as_object();
    if (TextOf(info, "UpdateGameUrl").empty()) info["UpdateGameUrl"] = url;
    OpenIfDue(info, "IsInMaintenance");
    auto* platforms = info.if_contains("UpdateGameUrlList");
    if (!platforms || !platforms->is_array()) return info;
    for (auto& one : platforms->get_array()) {
        if (!one.is_object()) continue;
        OpenIfDue(one.get_object(), "isInMaintenance");
        // The common address was settled above, so `url` reaches a platform only if none was
        // stored.
        if (TextOf(one.get_object(), "url").empty()) one.get_object()["url"] = info["UpdateGameUrl"];
    }
    return info;
}

void GameInfo::Write(Database& world, const json::object& info) {
    world.Write("INSERT OR REPLACE INTO Settings VALUES (?, ?)", {Name, json::serialize(info)});
}
