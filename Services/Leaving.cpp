/*
 * Erases closed accounts after enough lived days. Begin notes the number of the current day in
 * Leaving, CountDay numbers a new day and fills the list of those who are due, and Go takes them
 * from it one by one. The row in Leaving decides: End deletes only that, and Go looks for it again
 * before it erases.
 */
#include "Leaving.h"
#include "Guilds.h"
#include "Log.h"

constexpr int Patience = 15;    // days
constexpr const char* Today = "SELECT ifnull(max(number), 0) FROM LivedDays";

Leaving::Leaving(Accounts& accounts, Tables& tables, Messages& messages)
    : accounts(accounts), tables(tables), messages(messages) {
    auto& database = accounts.database;
    database.Write("CREATE TABLE IF NOT EXISTS Leaving (account TEXT PRIMARY KEY, since INTEGER)");
    database.Write("CREATE TABLE IF NOT EXISTS LivedDays (number INTEGER PRIMARY KEY, day TEXT UNIQUE)");
    constexpr int64_t NoNumber = 1'000'000'000;    // older services wrote a time: those days begin anew
    database.Write(string("UPDATE Leaving SET since = (") + Today + ") WHERE since > ?", {NoNumber});
}

void Leaving::Begin(const Caller& caller) {
    // Today needs its number first, or the account would be noted under an earlier day.
    CountDay();
    accounts.database.Atomically([&] {
        accounts.database.Write(string("INSERT OR REPLACE INTO Leaving VALUES (?, (") + Today + "))", {caller.id});
        accounts.Close(caller);
    });
}

void Leaving::End(const string& account) {
    if (accounts.database.ReadOne("SELECT 1 FROM Leaving WHERE account = ?", {account}).is_null()) return;
    accounts.database.Write("DELETE FROM Leaving WHERE account = ?", {account});
}

void Leaving::CountDay() {
    // The day is unique, so a second call on the same day adds no number. An account closed on day
    // 7 is due from day 22.
    accounts.database.Write("INSERT OR IGNORE INTO LivedDays (day) VALUES (?)", {json::value(Clock::LocalText("%Y-%m-%d"))});
    due.clear();
    for (auto& row : accounts.database.Read(string("SELECT account FROM Leaving WHERE since + ? <= (") + Today + ")", {Patience}))
        due.push_back(TextOf(row[0]));
}

void Leaving::Go() {
    constexpr int Share = 5;    // a fifth of the time is enough
    auto begin = std::chrono::steady_clock::now();
    if (due.empty() || begin < next) return;
    auto account = due.back();
    // Taken off before the attempt, so one that fails doesn't hold up the others; CountDay finds
    // it again.
    due.pop_back();
    if (accounts.database.ReadOne("SELECT 1 FROM Leaving WHERE account = ?", {account}).is_null())
        return;    // he has just come back
    try {
        Erase(account);
    } catch (const std::exception& error) {    // he is still due tomorrow
        Log::Write(string("failed: a closed account is still there: ") + error.what());
    }
    // If erasing took 200 ms, the next may go one second after this one began.
    next = begin + (std::chrono::steady_clock::now() - begin) * Share;
}

/// The account goes last: if this ends in the middle, it begins anew the next day.
void Leaving::Erase(const string& account) {
    auto& world = tables.database;
    world.Atomically([&] {
        Guilds::LeaveOthers(tables, account, "");
        tables.Erase(account);
        messages.Erase(account);
    });
    // The tables are committed before the row in Leaving goes, for without that row nobody would
    // come back to finish the work.
    world.Commit();
    accounts.database.Atomically([&] {
        accounts.Erase(account);
        accounts.database.Write("DELETE FROM Leaving WHERE account = ?", {account});
    });
    accounts.database.Commit();
    Log::Write("erased: a closed account");
}
