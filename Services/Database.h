#pragma once
#include "Basics.h"
#include <memory>

struct sqlite3;
struct sqlite3_backup;
struct sqlite3_stmt;
struct Twin;

/// One SQLite file. What Atomically has changed is on the disk when it returns.
struct Database {
    using Values = json::array;

    explicit Database(const string& path);
    ~Database();
    Database(const Database&) = delete;

    vector<Values> Read(const string& sql, const Values& values = {});
    json::value ReadOne(const string& sql, const Values& values = {});    // the first value of the first row, or null
    int Write(const string& sql, const Values& values = {});              // how many rows it changed
    void Atomically(const std::function<void()>& work);                   // all or nothing, also when the power fails

    /// Writing to the disk takes longer than the work itself, so calls that come together share it: then Atomically leaves
    /// that to Commit, and nobody may be answered before.
    bool isShared = false;
    void Commit();
    bool HasChanges() const;
    void CheckJournal();    // what stands there alone for long, one bad page would take with it

    /// What one question of a player may cost; whoever wants more is refused. Holds while it lives.
    struct Allowance {
        Allowance(Database& database, size_t bytes, int64_t microseconds);    // of work: others wait for it
        ~Allowance();
        Allowance(const Allowance&) = delete;
        Database& database;
    };
    bool hasRoom = true;       // a scripted play may fill the disk
    bool isFull = false;       // the last change found no room there
    bool isDamaged = false;    // part of the file can't be read any more. The next start mends it

    /// A copy in the making. It follows all that changes until it ends, so it may take its time and holds up nobody.
    struct Copy {
        Copy(Database& database, const string& path);
        ~Copy();
        Copy(const Copy&) = delete;
        bool Go(int pages);    // copies so many more; true when only a few are left
        bool End();            // with these; false when something went wrong

    private:
        sqlite3* copy = nullptr;
        sqlite3_backup* work = nullptr;
    };

    string NewId();    // twelve characters. Later ones are greater, also when the clock goes back

private:
    sqlite3_stmt* Prepare(const string& sql, const Values& values);
    [[noreturn]] void Fail(const string& what);
    void EmptyJournal(bool isToEnd = false);

    string path;
    sqlite3* file = nullptr;
    std::unique_ptr<Twin> twin;
    int journalPages = 0;
    int64_t emptied = 0;      // when that was done last
    size_t bytesLeft = 0;     // of the allowance
    int64_t workUntil = 0;    // 0: there is none
    int64_t steps = 0;        // since it began
    map<string, sqlite3_stmt*> prepared;
    bool isWriting = false;     // inside Atomically
    bool isOpen = false;        // there is something that Commit will write
    std::exception_ptr lost;    // why it can't any more
    int64_t changesBefore = 0;
};

/// There is no room on the disk. Nothing was changed.
struct DiskFull : Refusal {
    DiskFull() : Refusal("507", "小岛的仓库满了，进度先存在你的设备上。请联系主人清理磁盘。") {}
};

/// Two rows would share what only one may have.
struct Duplicate : std::runtime_error {
    using runtime_error::runtime_error;
};
