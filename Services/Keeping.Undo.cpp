/*
 * Takes a former job back with the copies that its writes have left. Undo reads the steps from the
 * newest to the oldest, TellBack tells what becomes of each row and drops the steps that have
 * nothing left to do, and after Agree the others go through TakeBack. That writes with the same
 * Add, Change and Remove as other works, so an undo leaves copies of its own and can be undone by
 * its number.
 */
#include "Keeping.h"
#include "Rights.h"
#include "Seasons.h"
#include "Secrets.h"

// Left out when rows are compared and when values are written back; TakeBack restores three of
// them by a statement of its own.
static const set<string> SystemColumns{"objectId", "_version", "createdAt", "updatedAt", "createUserId"};

static string FirstLine(const string& text) { return text.substr(0, text.find('\n')); }

void Keeping::Done(const json::object&) {
    for (auto& row : database.Read("SELECT id, time, told, undoneBy FROM KeeperJobs ORDER BY rowid DESC LIMIT 50"))
        Tell(TextOf(row[0]) + "  " + Clock::LocalText("%Y-%m-%d %H:%M", row[1].get_int64()) + "  " + FirstLine(TextOf(row[2])) +
             (TextOf(row[3]).empty() ? "" : "  (undone)"));
    if (told.empty()) Tell("Nothing was done in the last 30 days.");
}

/// Whether the columns that a work has written still hold what it wrote.
static bool IsAsLeft(const json::object& now, const json::value& after) {
    for (auto& [column, value] : after.as_object())
        if (!SystemColumns.contains(column) && (now.contains(column) ? TextOf(now.at(column)) : "") != TextOf(value))
            return false;
    return true;
}

// A long text is told by its size and the start of its digest, so that another text of the same
// size still changes what the keeper has to agree to.
string Keeping::Shown(const string& text) {
    return text.size() < 100 ? Quoted(text)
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

vector<Keeping::Step> Keeping::StepsOf(const string& job) {
    // A null in the table stays null and means that the row wasn't there; TellBack and TakeBack
    // decide by it.
    auto value = [](const json::value& kept) { return kept.is_null() ? kept : json::parse(TextOf(kept)); };
    vector<Step> steps;
    for (auto& copy :
        database.Read("SELECT name, row, before, after FROM KeeperCopies WHERE job = ? ORDER BY number DESC", {job}))
        steps.push_back({TextOf(copy[0]), TextOf(copy[1]), value(copy[2]), value(copy[3])});
    return steps;
}

bool Keeping::TellBack(const Step& step) {
    auto& [table, id, before, after] = step;
    auto now = Row(table, id);
    // A removed row (after is null) that is found again gives true == true, and an added or
    // changed one that is missing gives false == false; neither leaves anything to take back.
    if (after.is_null() == now.has_value()) {    // it should be gone, or there
        Tell("  " + NameOf(table, now ? *now : after.as_object()) + (now ? " is there again and stays" : " is gone already"));
        return false;
    }
    bool isSave = table == "GameSaveData";
    string fate = " is as it was before";
    if (after.is_null()) fate = " comes back";
    else if (before.is_null()) fate = table == "LCEmailData" ? " goes; who has taken its presents keeps them" : " goes";
    if (now && !IsAsLeft(*now, after))
        fate += isSave && before.is_object() ? "; what was played since is kept among the older ones"
                                             : "; what has changed there since is lost";
    Tell("  " + NameOf(table, now ? *now : before.as_object()) + fate);
    if (!now || isSave || !before.is_object()) return true;
    for (auto& [column, value] : before.get_object())
        if (TextOf(*now, column) != TextOf(value) && (table != Settings || !value.is_null()))
            TellChange(column, TextOf(*now, column), TextOf(value));
    return true;
}

void Keeping::TakeBack(const Step& step) {
    auto& [table, id, before, after] = step;
    bool wasReplaced = table == "GameSaveData" && !after.is_null() && !TextOf(after.as_object(), "UploadDateTime").empty();
    // The owner is read before the row may be removed below. He is signed out because his running
    // game would write its own state over the save that comes back.
    if (wasReplaced) accounts.SignOutEverywhere(OwnerOf(*Row(table, id)));
    if (before.is_null()) return Remove(table, id);
    map<string, json::value> values;
    // A row that is added anew needs no nulls, but a change does: they empty the columns that the
    // job has filled.
    for (auto& [column, value] : before.as_object())
        if (!SystemColumns.contains(column) && !(after.is_null() && value.is_null())) values[column] = value;
    if (!after.is_null()) return Change(table, id, values);
    Add(table, values, id);
    // The former dates and creator are put back here, since the loop above has left them out.
    database.Write(
        "UPDATE \"" + Table::Get(table).name + "\" SET createdAt = ?, updatedAt = ?, createUserId = ? WHERE objectId = ?",
        {before.at("createdAt"), before.at("updatedAt"), before.at("createUserId"), id});
}

void Keeping::Undo(const json::object& form) {
    auto which = TextOf(form, "number");
    auto jobs = database.Read(string("SELECT id, told, undoneBy FROM KeeperJobs WHERE ") +
                                  (which.empty() ? "undoneBy = '' AND work != 'undo' ORDER BY rowid DESC LIMIT 1" : "id = ?"),
        {which});
    if (jobs.empty())
        throw Refusal("404", which.empty() ? "Nothing is left to undo." : "There is no work " + which + "; `done` lists them.");
    auto id = TextOf(jobs[0][0]), undoneBy = TextOf(jobs[0][2]);
    if (!undoneBy.empty()) throw Refusal("409", "Work " + id + " is undone already, by " + undoneBy + ".");
    Tell("Undo " + id + ": " + FirstLine(TextOf(jobs[0][1])));
    auto steps = StepsOf(id);
    std::erase_if(steps, [&](auto& step) { return !TellBack(step); });
    for (auto& [table, row, before, after] : steps) {    // another letter may have the code by now
        if (table != "LCEmailData" || !before.is_object()) continue;
        // This is the letter as it will be: the present row with the former values laid over it.
        // One that has ended needs no check, and its own id is passed so that it doesn't stand in
        // its own way.
        auto letter = Row(table, row).value_or(json::object());
        for (auto& [column, value] : before.get_object()) letter[column] = value;
        bool isGood = Seasons::Read(TextOf(letter, "ExpirationDate")).value_or(0) > Clock::Milliseconds();
        if (auto code = TextOf(letter, "RedeemCode"); isGood && !code.empty()) CheckCode(code, row);
    }
    Agree();
    for (auto& step : steps) TakeBack(step);
    // This matters when an undo is undone: if job2 has undone job1 and job3 undoes job2, job1 is
    // cleared here and can be undone again, while job2 gets job3 below.
    database.Write("UPDATE KeeperJobs SET undoneBy = '' WHERE undoneBy = ?", {id});
    database.Write("UPDATE KeeperJobs SET undoneBy = ? WHERE id = ?", {job, id});
}
