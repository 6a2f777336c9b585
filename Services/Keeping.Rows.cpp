/*
 * Shows what players have done, lists their older saves, and gives a player another save in place
 * of his own. Both ways of replacing a save end in one method, which signs the player out before
 * it writes. The two menders at the end go through whole tables, gather what they would change
 * while they read, and write after `Agree`, or say that there is nothing to do.
 */
#include "Keeping.h"
#include "Figures.h"
#include "People.h"
#include "Versions.h"
#include <cmath>

/// As the game looks for it: older ones have stored it under other names.
string Keeping::SaveOf(const string& player) {
    // The order counts: the first column with a match decides, and within it the lowest objectId.
    // An empty string means that there is no save.
    for (auto* column : {"objectId", "WendleGameSystemUserId", "SystemUserName", "UserName"}) {
        auto id = database.ReadOne(
            string("SELECT objectId FROM GameSaveData WHERE ") + column + " = ? ORDER BY objectId LIMIT 1", {player});
        if (!id.is_null()) return TextOf(id);
    }
    return "";
}

// ---- what players have done

void Keeping::Look(const json::object& form) {
    if (form.contains("empty")) {
        int count = 0;
        // A save counts nothing when its statistics record is missing or blank. `People::Ripple`
        // is left out.
        for (auto& row : database.Read(
                 "SELECT objectId FROM GameSaveData WHERE objectId != ? AND NOT EXISTS (SELECT 1 FROM GameSaveData_Records "
                 "WHERE row = objectId AND name = 'DataFactory_StatisticsDiskData' AND value != '') ORDER BY objectId",
                 {People::Ripple})) {
            Tell("  " + NameOf("GameSaveData", *tables.Row(Table::Get("GameSaveData"), TextOf(row[0]))));
            ++count;
        }
        return Tell(std::to_string(count) + " saves count nothing.");
    }
    vector<string> players;
    if (form.contains("level"))
        for (auto& row : database.Read(
                 "SELECT WendleGameSystemUserId FROM UserData WHERE Level = ? AND WendleGameSystemUserId != ? ORDER BY objectId",
                 {atoi(TextOf(form, "level").c_str()), People::Ripple}))
            players.push_back(TextOf(row[0]));
    else {
        auto player = Player(TextOf(form, "player"));
        Tell(NameOf("UserData", player) + ", number " + TextOf(player, "UIDNum") + ", id " + OwnerOf(player));
        players.push_back(OwnerOf(player));
    }
    vector<PlayerStatisticsData> figures;
    for (auto& player : players) {
        PlayerStatisticsData one;
        // Players without a save, or whose figures can't be read, are passed over, so the average
        // and the number told are those of `figures`, not of `players`.
        auto save = SaveOf(player);
        if (!save.empty() && one.Read(*Row("GameSaveData", save))) figures.push_back(std::move(one));
    }
    if (figures.empty()) return Tell("Nothing has been counted there.");
    if (form.contains("level"))
        Tell("On average of " + std::to_string(figures.size()) + " players of level " + TextOf(form, "level"));
    TellAll(PlayerStatisticsData::Average(figures).Text());
}

// ---- their saves

static string TimeText(int64_t time) { return Clock::LocalText("%Y-%m-%d %H:%M:%S", time); }

void Keeping::Saves(const json::object& form) {
    auto player = Player(TextOf(form, "player"));
    int number = 0;
    Tell("Older saves of " + NameOf("UserData", player));
    // Numbered from 1 in the order of `Versions::Times`. `SaveBack` counts through the same list,
    // so it takes the numbers shown here.
    for (auto& time : Versions::Times(database, SaveOf(OwnerOf(player))))
        Tell("  " + std::to_string(++number) + "  until " + TimeText(*Clock::Read(time)));
    if (!number) Tell("  none yet");
}

/// Neither a game that is open nor a device that hasn't sent all may write over it: he signs in again, and loads what
/// stands there now.
void Keeping::ReplaceSave(const string& player, map<string, json::value> records) {
    auto id = SaveOf(player);
    // Set over any stamp that came along, so that an older or copied save counts as uploaded now.
    records["UploadDateTime"] = json::value(Versions::Stamp());
    // Done before the write, else a game still signed in could send its own save over the new one.
    accounts.SignOutEverywhere(player);
    if (id.empty()) {
        // A new row needs its owner's id in these columns, or `SaveOf` would not find it.
        for (auto* column : {"SystemUserName", "WendleGameSystemUserId"}) records[column] = json::value(player);
        records["UserName"] = TextOf(*tables.User(player), "UserName");
        Add("GameSaveData", records, player);
        return;
    }
    auto row = *Row("GameSaveData", id);
    // Columns that are filled now but missing from the new save are set to null, or the two saves
    // would mix. `try_emplace` leaves given values alone: a row with A and B that gets a save with
    // only A takes the new A and loses B.
    for (auto& [column, value] : row)
        if (Table::IsRecord(column) && !value.is_null()) records.try_emplace(column, nullptr);
    Change("GameSaveData", id, records);
}

void Keeping::SaveBack(const json::object& form) {
    auto player = Player(TextOf(form, "player"));
    auto id = OwnerOf(player), which = TextOf(form, "time"), save = SaveOf(id);
    optional<int64_t> found;
    int number = 0;
    for (auto& text : Versions::Times(database, save)) {
        auto time = *Clock::Read(text);
        // Takes the number or the time, to the second, as `Saves` prints them.
        if (std::to_string(++number) == which || TimeText(time) == which) found = time;
    }
    if (!found) throw Refusal("404", "There is no such save; `saves " + TextOf(player, "UserName") + "` lists them.");
    Tell("Give " + NameOf("UserData", player) + " the save that held until " + TimeText(*found));
    Tell("  What he has now is kept among the older ones. If he is playing, he signs in again.");
    Agree();
    ReplaceSave(id, Versions::Records(database, save, *found));
}

void Keeping::SaveCopy(const json::object& form) {
    auto from = Player(TextOf(form, "from")), to = Player(TextOf(form, "to"));
    auto source = OwnerOf(from), target = OwnerOf(to), save = SaveOf(source);
    if (source == target) throw Refusal("400", "That is the same player.");
    if (save.empty()) throw Refusal("404", NameOf("UserData", from) + " has no save yet.");
    Tell("Give " + NameOf("UserData", to) + " a copy of the save of " + NameOf("UserData", from));
    Tell("  What he has now is kept among the older ones. If he is playing, he signs in again.");
    Agree();
    map<string, json::value> records;
    auto row = *Row("GameSaveData", save);
    // Only filled record columns go over; the target's row keeps its other columns, and
    // `ReplaceSave` blanks the records it has beyond these.
    for (auto& [column, value] : row)
        if (Table::IsRecord(column) && !value.is_null()) records[column] = value;
    ReplaceSave(target, records);
}

// ---- mending

/// Days since 1899-12-30 on a clock in China, as the game keeps times.
static double HomeDays(int64_t time) { return 25569 + double(time + 8 * 60 * Clock::Minute) / Clock::Day; }
// The way back from `HomeDays`, but without taking off the eight hours, so the text shows the
// clock in China: 25569.5 gives noon on 1970-01-01. Sixteen characters end at the minutes.
static string HomeText(double days) { return Clock::Text(int64_t((days - 25569) * Clock::Day)).substr(0, 16); }

/// When a player began is noted on his own clock, seconds before his save was made here. More than a day apart, one of
/// them was wrong.
void Keeping::MendStarts(const json::object&) {
    constexpr const char* Times = "DataFactory_TimeData";
    map<string, json::value> mended;
    for (auto& row : database.Read("SELECT objectId, createdAt, value FROM GameSaveData JOIN GameSaveData_Records ON row = "
                                   "objectId WHERE name = ? ORDER BY objectId",
             {Times})) {
        boost::system::error_code error;
        auto record = json::parse(TextOf(row[2]), error);
        auto created = Clock::Read(TextOf(row[1]));
        // A record that can't be read as an object, or a row without a readable date, is left as
        // it is.
        if (error || !record.is_object() || !created) continue;
        auto& times = record.get_object()["_timeRecordData"];
        if (!times.is_object()) times = json::object();
        auto& start = times.get_object()["StartGameTime"];
        // A missing start counts as 0, which is far more than a day off, so it is mended too.
        double before = start.is_number() ? start.to_number<double>() : 0, now = HomeDays(*created);
        if (std::abs(before - now) <= 1) continue;
        auto id = TextOf(row[0]);
        Tell("  " + NameOf("GameSaveData", *tables.Row(Table::Get("GameSaveData"), id)) + ": " + HomeText(before) + " -> " +
             HomeText(now));
        start = now;
        mended[id] = json::value(Forms::Written(record));
    }
    if (mended.empty()) return Tell("All players began when their saves were made.");
    // The heading goes in front of the lines already told, since only the loop shows whether there
    // is anything to mend.
    told = "Mend when these players began. Whoever is playing now keeps his until another time\n" + told;
    Agree();
    for (auto& [id, record] : mended) Change("GameSaveData", id, {{Times, record}});
}

/// Who exists is known by his account, and which save is his by how his game finds it. Everything else is in nobody's use.
void Keeping::MendRows(const json::object&) {
    // `People::Ripple` is put into both sets by hand, so it isn't listed even if no account leads
    // to it.
    set<string> players{People::Ripple}, used{People::Ripple};
    for (auto& row : accounts.database.Read("SELECT id, name FROM Accounts WHERE isOperator = 0")) {
        auto id = TextOf(row[0]), save = SaveOf(id);
        players.insert(id);
        // The account's id is tried first and its name only when that finds no save, as a save can
        // be stored under either.
        used.insert(save.empty() ? SaveOf(TextOf(row[1])) : save);
    }
    vector<std::pair<string, string>> unused;
    // `column` is what is held against `known`: the save's own id in one table, the owner's id in
    // the other. Rows are only noted here and removed after `Agree`.
    auto look = [&](const char* table, const set<string>& known, const char* column) {
        for (auto& cells : database.Read(string("SELECT objectId, ") + column + " FROM " + table + " ORDER BY objectId")) {
            if (known.contains(TextOf(cells[1]))) continue;
            auto row = *tables.Row(Table::Get(table), TextOf(cells[0]));
            Tell("  " + NameOf(table, row) + ", of " + TextOf(row, "createdAt").substr(0, 10) + " (" + TextOf(cells[0]) + ")");
            unused.emplace_back(table, TextOf(cells[0]));
        }
    };
    look("GameSaveData", used, "objectId");
    look("UserData", players, "WendleGameSystemUserId");
    if (unused.empty()) return Tell("Every row is in use.");
    told = "Take away what nobody uses\n" + told;
    Agree();
    for (auto& [table, id] : unused) Remove(table, id);
}
