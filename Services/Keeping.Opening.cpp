/*
 * Changes what games are told at the start: whether they may come in, what they read if not, and
 * how old they may be. Closing, opening and versions read the whole JSON object, change it in
 * memory, tell what will be different and write the whole back after `Agree`. What holds for one
 * platform stands in that platform's entry of a list inside the object, the rest at its top. The
 * contact text is a setting of its own.
 */
#include "Keeping.h"
#include "GameInfo.h"
#include "Rights.h"

// Closing and opening, and which versions may come in: games hear it at the start.

static map<string, json::value> Info(const json::object& info) { return {{"value", json::value(json::serialize(info))}}; }

/// What is said for one platform alone.
static void ForEachPlatform(json::object& info, const std::function<void(json::object& item)>& change) {
    if (auto* list = info.if_contains("UpdateGameUrlList"); list && list->is_array())
        for (auto& item : list->get_array())
            if (item.is_object()) change(item.get_object());
}

static string PlatformOf(const json::object& form) {
    static const set<string> platforms{"Android", "iOS", "Windows", "MacOS", "Linux"};
    auto platform = TextOf(form, "platform");
    if (!platform.empty() && !platforms.contains(platform))
        throw Refusal("400", "A platform is Android, iOS, Windows, MacOS or Linux.");
    return platform;
}
/// Made when nothing was said for it yet.
static json::object& Own(json::object& info, const string& platform) {
    json::object* own = nullptr;
    ForEachPlatform(info, [&](auto& item) {
        if (!own && TextOf(item, "platform") == platform) own = &item;
    });
    if (own) return *own;
    // `info[...]` makes the key when it is missing, and anything but a list is replaced by an
    // empty one. The reference handed back points into `info`, and adding another entry to the
    // list could move what it points to.
    auto& all = info["UpdateGameUrlList"];
    if (!all.is_array()) all = json::array();
    return all.get_array().emplace_back(json::object{{"platform", platform}}).as_object();
}

void Keeping::Close(const json::object& form) {
    auto info = GameInfo::Read(database);
    auto message = TextOf(form, "message"), platform = PlatformOf(form);
    if (message.empty()) throw Refusal("400", "Say what players shall read, as: close \"We are changing planks.\"");
    // A reference either way, so what is set on `closed` lands in `info`, which is what gets
    // written.
    auto& closed = platform.empty() ? info : Own(info, platform);
    Tell("Close the island" + (platform.empty() ? "" : " for " + platform) + ": whoever wants to come in reads");
    Tell("  " + message);
    // Else a day left by an earlier closing would stand under one that has no end.
    closed.erase("OpensAt");
    if (form.contains("until")) {
        auto until = ReadDay(TextOf(form, "until"));
        Tell("  " + DayText(until));
        Tell("It opens then by itself. Who is playing plays on.");
        closed["OpensAt"] = until;
        message += "\n" + DayText(until);
    } else Tell("It stays closed until you say `open`. Who is playing plays on.");
    // The flag begins with a capital at the top and with a small letter in a platform's entry;
    // `Open` deals with both spellings.
    closed[platform.empty() ? "IsInMaintenance" : "isInMaintenance"] = true;
    closed["MaintenanceMessage"] = message;
    Agree();
    Change(Settings, GameInfo::Name, Info(info));
}

void Keeping::Open(const json::object&) {
    auto info = GameInfo::Read(database), before = info;
    info["IsInMaintenance"] = false;
    info["MaintenanceMessage"] = "";
    info.erase("OpensAt");
    ForEachPlatform(info, [](auto& item) {
        // The entries themselves stay in the list, so a platform's `minVersion` and `url` outlive
        // the opening.
        for (auto* said : {"isInMaintenance", "MaintenanceMessage", "maintenanceOpenTime", "OpensAt"}) item.erase(said);
    });
    if (info == before) return Tell("The island is open.");
    Tell("Open the island again");
    Agree();
    Change(Settings, GameInfo::Name, Info(info));
}

void Keeping::Version(const json::object& form) {
    auto info = GameInfo::Read(database);
    auto version = TextOf(form, "version"), page = TextOf(form, "page"), platform = PlatformOf(form);
    int numbers[3], used = 0;
    // `%n` notes how many characters were read and isn't counted among the three. "1.2.0b" gives
    // three numbers but stops after 5 of its 6 characters and is refused. The digit test turns
    // away a leading blank or sign, which `%d` would take.
    if (sscanf(version.c_str(), "%3d.%3d.%3d%n", &numbers[0], &numbers[1], &numbers[2], &used) != 3 ||
        size_t(used) != version.size() || !isdigit(version[0]))
        throw Refusal("400", "A version has three numbers, as 1.2.0.");
    if (!page.empty() && !page.starts_with("https://") && !page.starts_with("http://"))
        throw Refusal("400", "The page begins with https://");

    Tell("Games " + (platform.empty() ? "" : "for " + platform + " ") + "older than " + version +
         " have to be updated before they can start");
    if (platform.empty()) {
        Tell("  until now: older than " + TextOf(info, "GameVersion"));
        ForEachPlatform(info, [&](auto& item) {
            if (!TextOf(item, "minVersion").empty())
                Tell("  " + TextOf(item, "platform") + " keeps its own: " + TextOf(item, "minVersion"));
        });
        info["GameVersion"] = version;
        if (!page.empty()) info["UpdateGameUrl"] = page;
    } else {
        auto& own = Own(info, platform);
        // A platform without a bound of its own has had the general one until now.
        Tell("  until now: older than " +
             (TextOf(own, "minVersion").empty() ? TextOf(info, "GameVersion") : TextOf(own, "minVersion")));
        own["minVersion"] = version;
        if (!page.empty()) own["url"] = page;
    }
    if (!page.empty()) Tell("  They find the new one at " + page);
    Agree();
    Change(Settings, GameInfo::Name, Info(info));
}

/// What players read behind "联系我们". Without it the line hides.
void Keeping::Contact(const json::object& form) {
    auto text = TextOf(form, "text");
    // Counted in bytes, not in letters: a Chinese character mostly takes three of them in UTF-8,
    // so about 166 fit.
    constexpr size_t Longest = 500;
    if (text.size() > Longest) throw Refusal("400", "That is too long for a small window.");
    Tell(text.empty() ? "Nobody reads any more how to reach you" : "Players read how to reach you: " + text);
    Agree();
    Change(Settings, "contact", {{"value", text.empty() ? json::value() : json::value(text)}});
}
