#pragma once
#include "Database.h"
#include "Limits.h"
#include "Schema.h"
#include "Statement.h"
#include "Storage.h"

/// The stored rows of all players, read and written within the rights of whoever asks.
/// Each write tells which version of its row it was built on. One that would undo what has changed since, also by an earlier
/// write of the same game, is refused as Stale. Each row notes in which version each of its columns changed last.
struct Tables {
    explicit Tables(Database& database) : database(database), storage(database) {}
    void Prepare();    // makes what is missing in the file

    json::array Find(const Statement& statement, const Caller& caller);
    json::array Search(const Table& table, const string& column, const string& text, int64_t most);    // for nobody signed in
    int64_t Count(const Table& table);

    // What players ask for: Tables.Wishes.cpp
    // Both tell what is stored otherwise than asked for, and the new version if the caller's copy is like the row then
    json::object Insert(const Statement& statement, const Caller& caller);    // and its id
    json::object Update(const Statement& statement, const Caller& caller);
    void Delete(const Statement& statement, const Caller& caller);

    void Forget(const string& session);    // it has ended
    void Erase(const string& player);      // with all that is only this player's

    // Without rights: for Rights, messages and the orders of a scripted play.
    optional<json::object> Row(const Table& table, const string& id, bool withRecords = false);
    optional<json::object> RowOf(const Table& table, const string& player);    // the newest that belongs to the player
    optional<json::object> User(const string& player) { return RowOf(Table::Get("UserData"), player); }
    bool AreBlocked(const string& one, const string& other);    // either has the other on the block list
    void Set(const Table& table, const json::object& row, const map<string, json::value>& values, const string& session,
        bool isSeen = true);
    void Add(const Table& table, const map<string, json::value>& values, string id = "");    // a new row that belongs to nobody
    void AddAll(const Table& table, const vector<map<string, json::value>>& rows);    // thousands, all with the same columns
    void SetAll(const Table& table, const map<string, json::value>& values);          // in each of its rows
    void Remove(const Table& table, const json::object& row);
    int64_t Draw(const string& counter, const Caller& caller);          // the next number
    int64_t Drawn(const string& counter);                               // the last one
    void CheckPace(const string& what, const string& who, int aDay);    // refuses whoever does it more often
    static json::value Fit(const Table& table, const string& column, const json::value& value);    // as the column keeps it
    bool HasSeen(const Table& table, const json::object& row, const Caller& caller);
    static bool Belongs(const Table& table, const json::object& row, const string& player);

    /// A guild has lost members, or is gone itself.
    std::function<void(const string& guild, const vector<string>& members, const string& president)> onLeftGuild;
    /// Another player has asked this one something, or has answered for him.
    std::function<void(const string& player)> onAsked;
    std::function<void()> onAllAsked;    // something has come for all who play

    Database& database;    // first: what follows uses it

private:
    json::array Select(const Table& table, const string& filter, const Database::Values& values, const string& rest,
        const Caller& caller, bool withRecords = true);
    struct Question {
        const Table& table;
        const Caller& caller;
        Database::Values values;
        size_t comparisons = 0;
    };
    void PrepareMembers(const Table& table, const string& column);
    string Filter(const Condition& condition, Question& question);
    void DropOldest(const Table& table, const string& player);
    void DeleteRow(const Table& table, const string& id);
    void Create(const Table& table, const string& id, const map<string, json::value>& values, const Caller& caller);
    optional<json::object> WithKeyOf(
        const Table& table, const map<string, json::value>& values);    // the row that is there already
    json::object InsertAgain(struct Change& change, const json::object& first, const Statement& statement);
    void Apply(struct Change& change);
    void TellAsked(const struct Change& change);
    void TellMembers(const struct Change& change);    // of a guild: who is out, and who is new
    void SetOrStale(const Table& table, const json::object& row, const map<string, json::value>& values, const string& session,
        bool isSeen = true);
    void NoteMade(const Table& table, const string& id, const Statement& statement);
    bool IsOlderTry(const Table& table, const string& id, const Statement& statement);
    void CheckWork(const json::object& row, const Caller& caller);
    void CheckFresh(const struct Change& change, optional<int64_t> version);
    void AddRecords(const Table& table, json::object& row, const Caller& caller);

    Storage storage;
    map<string, map<string, int64_t>> seen;    // by session, then row: its version when it was read last
    Flow rewritten{Limits::BytesASecond, Limits::BytesAtOnce};
};
