/*
 * Runs a keeper's work by its name and keeps a record by which it can be answered again without
 * being done twice, and undone. Do first looks whether the job number is known and answers with
 * the stored text if so; otherwise it calls the work, which gathers its text in told and passes
 * through Agree before it writes. Add, Change and Remove then leave a copy of the row for each
 * write. The fields told and copies aren't reset, so an object serves for one Do.
 */
#include "Keeping.h"
#include "Design.h"
#include "Rights.h"
#include "Versions.h"
#include <sstream>

// Agree throws away older jobs together with their copies, so an undo reaches back about this far.
constexpr int64_t Kept = 30 * Clock::Day;

// The names are stored with the jobs: Do compares them when a number comes again, and Undo leaves
// out those called undo. A renamed work wouldn't match its former jobs.
const map<string, Keeping::Work>& Keeping::Works() {
    static const map<string, Work> works{{"letter", &Keeping::Letter}, {"letters", &Keeping::AllLetters},
        {"correct", &Keeping::Correct}, {"news", &Keeping::News}, {"close", &Keeping::Close}, {"open", &Keeping::Open},
        {"contact", &Keeping::Contact}, {"version", &Keeping::Version}, {"season", &Keeping::Season}, {"teams", &Keeping::Teams},
        {"look", &Keeping::Look}, {"saves", &Keeping::Saves}, {"save-back", &Keeping::SaveBack},
        {"save-copy", &Keeping::SaveCopy}, {"mend-starts", &Keeping::MendStarts}, {"mend-rows", &Keeping::MendRows},
        {"done", &Keeping::Done}, {"undo", &Keeping::Undo}};
    return works;
}

void Keeping::Prepare(Database& world) {
    // Agree and Copy insert without naming columns, so the order here has to match theirs.
    world.Write("CREATE TABLE IF NOT EXISTS KeeperJobs (id TEXT PRIMARY KEY, time INTEGER, work TEXT, told TEXT, undoneBy TEXT)");
    world.Write(
        "CREATE TABLE IF NOT EXISTS KeeperCopies (job TEXT, number INTEGER, name TEXT, row TEXT, before TEXT, after TEXT, "
        "PRIMARY KEY (job, number))");
}

void Keeping::Erase(Database& world, const string& player) {
    // A save or account row may lie under another id than the player's, so its former content is
    // searched for the id, too.
    world.Write(
        "DELETE FROM KeeperCopies WHERE row = ?1 OR (name IN ('UserData', 'GameSaveData') AND instr(before, ?1))", {player});
}

json::value Keeping::Do(const string& name, const json::object& form) {
    auto known = Works().find(name);
    if (known == Works().end()) throw Refusal("404", "There is no work \"" + name + "\".");
    work = name;
    job = TextOf(form, "job");
    seen = TextOf(form, "seen");
    if (auto before = database.Read("SELECT work, told FROM KeeperJobs WHERE id = ?", {job}); !before.empty()) {
        // A number that comes again must mean the same work and, if a text was agreed to, the same
        // text.
        if (before[0][0] != json::value(work) || (!seen.empty() && before[0][1] != json::value(seen)))
            throw Refusal("409", "The number " + job + " belongs to another work.");
        return json::value((seen.empty() ? "Done already:\n" : "") + TextOf(before[0][1]));    // the answer was lost on its way
    }
    try {
        (this->*known->second)(form);
    } catch (const Duplicate&) { throw Refusal("409", "Something else has taken its place meanwhile. Nothing was done."); }
    return json::value(told);
}

void Keeping::TellAll(const string& lines) {
    for (size_t i = 0; i < lines.size(); ++i) {
        // For the last byte the next one is the terminating zero, which std::string allows to
        // read. The two bytes C2 9B become a single question mark, while C2 A0 stays as it is.
        auto sign = static_cast<unsigned char>(lines[i]), next = static_cast<unsigned char>(lines[i + 1]);
        bool isHigh = sign == 0xC2 && next < 0xA0;    // U+0080 to U+009F
        if (isHigh) ++i;
        told += isHigh || (sign < ' ' && sign != '\n') || sign == 0x7F ? '?' : char(sign);
    }
}

void Keeping::TellWords(const string& text) {
    std::istringstream lines(Design::English(text));
    for (string line; std::getline(lines, line);) Tell("  | " + line);
}

void Keeping::Agree() {
    // The text is compared before the number is asked for, so a look works without a number.
    if (seen.empty() || seen != told) throw Refusal(NotYet, told);
    if (job.empty()) throw Refusal("400", "This work needs a number.");
    auto now = Clock::Milliseconds();
    // The copies go first, as they are found by the jobs that the next line deletes.
    database.Write("DELETE FROM KeeperCopies WHERE job IN (SELECT id FROM KeeperJobs WHERE time < ?)", {now - Kept});
    database.Write("DELETE FROM KeeperJobs WHERE time < ?", {now - Kept});
    database.Write("INSERT INTO KeeperJobs VALUES (?, ?, ?, ?, '')", {job, now, work, told});
}

// ---- writing

optional<json::object> Keeping::Row(const string& table, const string& id) {
    if (table != Settings) return tables.Row(Table::Get(table), id, true);
    // A setting that is missing still gives an object, so callers that test for a row find one
    // here even then.
    return json::object{{"value", database.ReadOne("SELECT value FROM Settings WHERE name = ?", {id})}};
}

void Keeping::Copy(const string& table, const string& id, const json::value& before, const json::value& after) {
    auto text = [](const json::value& row) { return row.is_null() ? row : json::value(json::serialize(row)); };
    database.Write("INSERT INTO KeeperCopies VALUES (?, ?, ?, ?, ?, ?)", {job, ++copies, table, id, text(before), text(after)});
}

string Keeping::Add(const string& table, const map<string, json::value>& values, const string& given) {
    auto id = given.empty() ? database.NewId() : given;
    tables.Add(Table::Get(table), values, id);
    // The row is read back, so that the copy also holds what was filled in besides the given
    // values.
    Copy(table, id, nullptr, *Row(table, id));
    return id;
}

void Keeping::Change(const string& table, const string& id, const map<string, json::value>& values) {
    auto row = *Row(table, id);
    json::object before, after;
    for (auto& [column, value] : values) {
        // A column that the row lacks gives null here, and an undo writes that null back.
        before[column] = row[column];
        after[column] = value;
    }
    if (table == Settings) {
        // Null takes a setting away, which is how an undo restores one that wasn't there before.
        auto& value = values.at("value");
        if (value.is_null()) database.Write("DELETE FROM Settings WHERE name = ?", {id});
        else database.Write("INSERT OR REPLACE INTO Settings VALUES (?, ?)", {id, value});
    } else {
        // The save has to be kept before it is overwritten, so that it stays among the older ones.
        if (table == "GameSaveData") Versions::Keep(database, id, true);
        tables.Set(Table::Get(table), row, values, "");
    }
    Copy(table, id, before, after);
}

void Keeping::Remove(const string& table, const string& id) {
    auto row = *Row(table, id);
    tables.Remove(Table::Get(table), row);
    Copy(table, id, row, nullptr);
}

// ---- names and dates

/// Older games haven't written down whose save it is.
string Keeping::OwnerOf(const json::object& row) {
    auto owner = TextOf(row, "WendleGameSystemUserId");
    return owner.empty() ? TextOf(row, "objectId") : owner;
}

json::object Keeping::Player(const string& who) {
    set<string> ids;
    // Without the second condition an empty name would match the accounts that have no number.
    for (auto& row : database.Read("SELECT WendleGameSystemUserId FROM UserData WHERE UIDNum = ? AND UIDNum != ''", {who}))
        ids.insert(TextOf(row[0]));
    if (auto id = accounts.Find(who); !id.empty()) ids.insert(id);
    if (ids.size() > 1)
        throw Refusal("409", who + " is the number of one player and the name of another: write his id, " + *ids.begin() +
                                 " or " + *ids.rbegin() + ".");
    auto user = ids.empty() ? std::nullopt : tables.User(*ids.begin());
    if (!user) throw Refusal("404", "There is no player \"" + who + "\".");
    return *user;
}

string Keeping::NameOf(const string& table, const json::object& row) {
    if (table == Settings) return "what games hear at the start";
    if (table == "UserData") return TextOf(row, "UserName") + " (" + TextOf(row, "PlayerName") + ")";
    if (table == "GameSaveData") {
        auto user = tables.User(OwnerOf(row));
        return "a save of " + (user ? NameOf("UserData", *user) : "nobody (" + OwnerOf(row) + ")");
    }
    if (table == "LCEmailData") return "the letter " + Quoted(TextOf(row, "Title"));
    if (table == "Announcement") return "the news " + Quoted(TextOf(row, "Title"));
    if (table == "ParticipateAnimal") return "the team " + Quoted(TextOf(row, "UserName"));
    return table + " " + TextOf(row, "PeriodicRefreshID");
}

string Keeping::Quoted(const string& text) { return "\"" + Design::English(text) + "\""; }

int64_t Keeping::ReadDay(const string& text) {
    auto time = Clock::ReadLocal(text);
    if (!time) throw Refusal("400", "\"" + text + "\" is no date. Write it like 2026-06-01, or \"2026-06-01 08:30\".");
    if (*time <= Clock::Milliseconds()) throw Refusal("400", text + " has passed already.");
    return *time;
}

string Keeping::DayText(int64_t time) {
    auto text = Clock::LocalText("%Y-%m-%d %H:%M", time);
    // "2026-06-01 00:00" becomes "2026-06-01", its first ten characters.
    return text.ends_with(" 00:00") ? text.substr(0, 10) : text;
}
