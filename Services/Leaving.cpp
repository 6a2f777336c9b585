#include "Leaving.h"
#include "Guilds.h"
#include "Log.h"

constexpr int64_t Patience = 15 * Clock::Day;

Leaving::Leaving(Accounts& accounts, Tables& tables, Messages& messages)
    : accounts(accounts), tables(tables), messages(messages) {
    accounts.database.Write("CREATE TABLE IF NOT EXISTS Leaving (account TEXT PRIMARY KEY, since INTEGER)");
}

void Leaving::Begin(const Caller& caller) {
    accounts.database.Atomically([&] {
        accounts.database.Write("INSERT OR REPLACE INTO Leaving VALUES (?, ?)", {caller.id, Clock::Milliseconds()});
        accounts.Close(caller);
    });
}

void Leaving::End(const string& account) {
    if (accounts.database.ReadOne("SELECT 1 FROM Leaving WHERE account = ?", {account}).is_null()) return;
    accounts.database.Write("DELETE FROM Leaving WHERE account = ?", {account});
}

void Leaving::EraseDue() {
    for (auto& row : accounts.database.Read("SELECT account FROM Leaving WHERE since <= ?", {Clock::Milliseconds() - Patience})) {
        try {
            Erase(TextOf(row[0]));
        } catch (const std::exception& error) {    // he is still due tomorrow
            Log::Write(string("failed: a closed account is still there: ") + error.what());
        }
    }
}

/// The account goes last: if this ends in the middle, it begins anew the next day.
void Leaving::Erase(const string& account) {
    auto& world = tables.database;
    world.Atomically([&] {
        Guilds::LeaveOthers(tables, account, "");
        tables.Erase(account);
        messages.Erase(account);
    });
    world.Commit();
    accounts.database.Atomically([&] {
        accounts.Erase(account);
        accounts.database.Write("DELETE FROM Leaving WHERE account = ?", {account});
    });
    Log::Write("erased: a closed account");
}
