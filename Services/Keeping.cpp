#include "Keeping.h"
#include "Design.h"
#include "Rights.h"
#include "Secrets.h"
#include "Versions.h"

constexpr int64_t Kept = 30 * Clock::Day;
constexpr const char* Settings = "Settings";    // is no table of the game
static const set<string> SystemColumns{"objectId", "_version", "createdAt", "updatedAt", "createUserId"};

const map<string, Keeping::Work>& Keeping::Works() {
    static const map<string, Work> works{{"letter", &Keeping::Letter},      {"letters", &Keeping::AllLetters},
                                         {"correct", &Keeping::Correct},    {"news", &Keeping::News},
                                         {"close", &Keeping::Close},        {"open", &Keeping::Open},
                                         {"version", &Keeping::Version},    {"season", &Keeping::Season},
                                         {"teams", &Keeping::Teams},        {"look", &Keeping::Look},
                                         {"saves", &Keeping::Saves},        {"save-back", &Keeping::SaveBack},
                                         {"save-copy", &Keeping::SaveCopy}, {"mend-starts", &Keeping::MendStarts},
                                         {"mend-rows", &Keeping::MendRows}, {"done", &Keeping::Done},
                                         {"undo", &Keeping::Undo}};
    return works;
}

void Keeping::Prepare(Database& world) {
    world.Write("CREATE TABLE IF NOT EXISTS KeeperJobs (id TEXT PRIMARY KEY, time INTEGER, work TEXT, told TEXT, undoneBy TEXT)");
    world.Write(
        "CREATE TABLE IF NOT EXISTS KeeperCopies (job TEXT, number INTEGER, name TEXT, row TEXT, before TEXT, after TEXT, "
        "PRIMARY KEY (job, number))");
}

void Keeping::Erase(Database& world, const string& player) {
    world.Write("DELETE FROM KeeperCopies WHERE row = ?1 OR (name IN ('UserData', 'GameSaveData') AND instr(before, ?1))",
                {player});
}

json::value Keeping::Do(const string& name, const json::object& form) {
    auto known = Works().find(name);
    if (known == Works().end()) throw Refusal("404", "There is no work \"" + name + "\".");
    work = name;
    job = TextOf(form, "job");
    seen = TextOf(form, "seen");
    if (auto before = database.Read("SELECT work, told FROM KeeperJobs WHERE id = ?", {job}); !before.empty()) {
        if (before[0][0] != json::value(work) || (!seen.empty() && before[0][1] != json::value(seen)))
            throw Refusal("409", "The number " + job + " belongs to another work.");
        return json::value((seen.empty() ? "Done already:\n" : "") + TextOf(before[0][1]));    // the answer was lost on its way
    }
    try {
        (this->*known->second)(form);
    } catch (const Duplicate&) { throw Refusal("409", "Something else has taken its place meanwhile. Nothing was done."); }
    return json::value(told);
}

void Keeping::Agree() {
    if (seen.empty() || seen != told) throw Refusal(NotYet, told);
    if (job.empty()) throw Refusal("400", "This work needs a number.");
    auto now = Clock::Milliseconds();
    database.Write("DELETE FROM KeeperCopies WHERE job IN (SELECT id FROM KeeperJobs WHERE time < ?)", {now - Kept});
    database.Write("DELETE FROM KeeperJobs WHERE time < ?", {now - Kept});
    database.Write("INSERT INTO KeeperJobs VALUES (?, ?, ?, ?, '')", {job, now, work, told});
}

// ---- writing

optional<json::object> Keeping::Row(const string& table, const string& id) {
    if (table != Settings) return tables.Row(Table::Get(table), id, true);
    return json::object{{"value", database.ReadOne("SELECT value FROM Settings WHERE name = ?", {id})}};
}

void Keeping::Copy(const string& table, const string& id, const json::value& before, const json::value& after) {
    auto text = [](const json::value& row) { return row.is_null() ? row : json::value(json::serialize(row)); };
    database.Write("INSERT INTO KeeperCopies VALUES (?, ?, ?, ?, ?, ?)", {job, ++copies, table, id, text(before), text(after)});
}

string Keeping::Add(const string& table, const map<string, json::value>& values, const string& given) {
    auto id = given.empty() ? database.NewId() : given;
    tables.Add(Table::Get(table), values, id);
    Copy(table, id, nullptr, *Row(table, id));
    return id;
}

void Keeping::Change(const string& table, const string& id, const map<string, json::value>& values) {
    auto row = *Row(table, id);
    json::object before, after;
    for (auto& [column, value] : values) {
        before[column] = row[column];
        after[column] = value;
    }
    if (table == Settings) {
        auto& value = values.at("value");
        if (value.is_null()) database.Write("DELETE FROM Settings WHERE name = ?", {id});
        else database.Write("INSERT OR REPLACE INTO Settings VALUES (?, ?)", {id, value});
    } else {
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

// ---- what was done, and undoing it

void Keeping::Done(const json::object&) {
    for (auto& row : database.Read("SELECT id, time, told, undoneBy FROM KeeperJobs ORDER BY rowid DESC LIMIT 50")) {
        auto text = TextOf(row[2]);
        Tell(TextOf(row[0]) + "  " + Clock::LocalText("%Y-%m-%d %H:%M", row[1].get_int64()) + "  " +
             text.substr(0, text.find('\n')) + (TextOf(row[3]).empty() ? "" : "  (undone)"));
    }
    if (told.empty()) Tell("Nothing was done in the last 30 days.");
}

/// Whether the columns that a work has written still hold what it wrote.
static bool IsAsLeft(const json::object& now, const json::value& after) {
    for (auto& [column, value] : after.as_object())
        if (!SystemColumns.contains(column) && (now.contains(column) ? TextOf(now.at(column)) : "") != TextOf(value))
            return false;
    return true;
}

/// Whose save it is; older games haven't written that down.
static string OwnerOf(const json::object& save) {
    auto owner = TextOf(save, "WendleGameSystemUserId");
    return owner.empty() ? TextOf(save, "objectId") : owner;
}

/// Long texts are only told apart.
static string Shown(const string& text) {
    return text.size() < 100 ? "\"" + Design::English(text) + "\""
                             : "a text of " + std::to_string(text.size()) + " bytes (" + Secrets::Digest(text).substr(0, 6) + ")";
}

/// Of a text with several members only those that differ.
void Keeping::TellChange(const string& column, const string& before, const string& after) {
    auto old = Lists::Members(before), now = Lists::Members(after);
    if (old.empty() || now.empty()) return Tell("    " + column + ": " + Shown(before) + " -> " + Shown(after));
    for (auto& [name, value] : old)
        if (TextOf(now, name) != TextOf(value))
            Tell("    " + string(name) + ": " + Shown(TextOf(value)) + " -> " + Shown(TextOf(now, name)));
    for (auto& [name, value] : now)
        if (!old.contains(name)) Tell("    " + string(name) + ": " + Shown("") + " -> " + Shown(TextOf(value)));
}

void Keeping::Undo(const json::object& form) {
    auto which = TextOf(form, "number");
    auto jobs = database.Read(string("SELECT id, told, undoneBy FROM KeeperJobs WHERE ") +
                                  (which.empty() ? "undoneBy = '' AND work != 'undo' ORDER BY rowid DESC LIMIT 1" : "id = ?"),
                              {which});
    if (jobs.empty())
        throw Refusal("404", which.empty() ? "Nothing is left to undo." : "There is no work " + which + "; `done` lists them.");
    auto id = TextOf(jobs[0][0]), text = TextOf(jobs[0][1]);
    if (!TextOf(jobs[0][2]).empty()) throw Refusal("409", "Work " + id + " is undone already, by " + TextOf(jobs[0][2]) + ".");
    Tell("Undo " + id + ": " + text.substr(0, text.find('\n')));

    struct Step {
        string table, row;
        json::value before, after;    // null: it wasn't there
    };
    vector<Step> steps;
    for (auto& copy :
         database.Read("SELECT name, row, before, after FROM KeeperCopies WHERE job = ? ORDER BY number DESC", {id})) {
        auto value = [](const json::value& kept) { return kept.is_null() ? kept : json::parse(TextOf(kept)); };
        Step step{TextOf(copy[0]), TextOf(copy[1]), value(copy[2]), value(copy[3])};
        auto now = Row(step.table, step.row);
        if (step.after.is_null() == now.has_value()) {    // it should be gone, or there
            Tell("  " + NameOf(step.table, now ? *now : step.after.as_object()) +
                 (now ? " is there again and stays" : " is gone already"));
            continue;
        }
        bool isLetter = step.table == "LCEmailData", isSave = step.table == "GameSaveData";
        string fate = " is as it was before";
        if (step.after.is_null()) fate = " comes back";
        else if (step.before.is_null()) fate = isLetter ? " goes; who has taken its presents keeps them" : " goes";
        if (now && !IsAsLeft(*now, step.after))
            fate += isSave && step.before.is_object() ? "; what was played since is kept among the older ones"
                                                      : "; what has changed there since is lost";
        Tell("  " + NameOf(step.table, now ? *now : step.before.as_object()) + fate);
        for (auto& [column, value] : now && !isSave && step.before.is_object() ? step.before.get_object() : json::object())
            if (TextOf(*now, column) != TextOf(value) && (step.table != Settings || !value.is_null()))
                TellChange(column, TextOf(*now, column), TextOf(value));
        steps.push_back(step);
    }
    Agree();
    for (auto& [table, row, before, after] : steps) {
        bool isReplaced = table == "GameSaveData" && !after.is_null() && !TextOf(after.as_object(), "UploadDateTime").empty();
        if (isReplaced) accounts.SignOutEverywhere(OwnerOf(*Row(table, row)));
        if (before.is_null()) {
            Remove(table, row);
            continue;
        }
        map<string, json::value> values;
        for (auto& [column, value] : before.as_object())
            if (!SystemColumns.contains(column) && !(after.is_null() && value.is_null())) values[column] = value;
        if (after.is_null()) {
            Add(table, values, row);
            database.Write("UPDATE \"" + Table::Get(table).name +
                               "\" SET createdAt = ?, updatedAt = ?, createUserId = ? WHERE objectId = ?",
                           {before.at("createdAt"), before.at("updatedAt"), before.at("createUserId"), row});
        } else Change(table, row, values);
    }
    database.Write("UPDATE KeeperJobs SET undoneBy = '' WHERE undoneBy = ?", {id});
    database.Write("UPDATE KeeperJobs SET undoneBy = ? WHERE id = ?", {job, id});
}

// ---- names

json::object Keeping::Player(const string& who) {
    set<string> ids;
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
    auto quoted = [&](const char* column) { return "\"" + Design::English(TextOf(row, column)) + "\""; };
    if (table == Settings) return "what games hear at the start";
    if (table == "UserData") return TextOf(row, "UserName") + " (" + TextOf(row, "PlayerName") + ")";
    if (table == "GameSaveData") {
        auto user = tables.User(OwnerOf(row));
        return "a save of " + (user ? NameOf("UserData", *user) : "nobody (" + OwnerOf(row) + ")");
    }
    if (table == "LCEmailData") return "the letter " + quoted("Title");
    if (table == "Announcement") return "the news " + quoted("Title");
    if (table == "ParticipateAnimal") return "the team " + quoted("UserName");
    return table + " " + TextOf(row, "PeriodicRefreshID");
}
