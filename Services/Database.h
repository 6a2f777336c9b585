#pragma once
#include "Basics.h"

struct sqlite3;
struct sqlite3_stmt;

/// One SQLite file. What Atomically has changed is on the disk when it returns.
struct Database {
    using Values = json::array;

    explicit Database(const string& path);
    ~Database();
    Database(const Database&) = delete;

    vector<Values> Read(const string& sql, const Values& values = {});
    json::value ReadOne(const string& sql, const Values& values = {});    // the first value of the first row, or null
    int Write(const string& sql, const Values& values = {});    // how many rows it changed
    void Atomically(const std::function<void()>& work);    // all or nothing, also when the power fails

    /// Writing to the disk takes longer than the work itself, so calls that come together share it: then Atomically leaves
    /// that to Commit, and nobody may be answered before.
    bool isShared = false;
    void Commit();
    bool HasChanges() const;

    string NewId();    // twelve characters. Later ones are greater, also when the clock goes back

private:
    sqlite3_stmt* Prepare(const string& sql, const Values& values);
    [[noreturn]] void Fail(const string& what);

    sqlite3* file = nullptr;
    map<string, sqlite3_stmt*> prepared;
    bool isWriting = false;    // inside Atomically
    bool isOpen = false, isLost = false;    // what Commit will write
    int64_t changesBefore = 0;
};

/// Two rows would share what only one may have.
struct Duplicate : std::runtime_error {
    using runtime_error::runtime_error;
};
