/*
 * Runs statements on one SQLite connection, groups them into calls that succeed or fail as a
 * whole, and keeps the write-ahead journal short and a twin file in step. Statements of the
 * services pass through Read, which takes them from a cache filled by Prepare. Atomically opens a
 * transaction if there is none and gives the outermost call a savepoint; Commit ends the
 * transaction, at once or, with isShared, when the caller asks for it. After a successful commit
 * CheckJournal decides whether pages are moved into the file.
 */
#include "Database.h"
#include "Clock.h"
#include "Log.h"
#include "net/Gzip.h"
#include "Twin.h"
#include <sqlite3.h>
#include <utility>

constexpr int PageBytes = 4096;
constexpr size_t LongJournal = 8 << 20,
                 LongestJournal = 16 << 20;    // bytes: time to move it; nobody may write before that is done
constexpr int FewPages = 500;                  // that are moved at once
constexpr int StepsAtOnce = 1000;
constexpr int64_t FewSteps = 1'200'000;    // the game's own questions need no more, however long a slow machine takes for them
constexpr size_t WorthPacking = 1000;      // bytes

/// The same order for the same seed: random rows that a scripted play meets again.
static void Mix(sqlite3_context* context, int, sqlite3_value** values) {
    uint64_t number = uint64_t(sqlite3_value_int64(values[0])) ^ 14695981039346656037u;
    // The text is fetched before its length, since fetching may convert the value and so change
    // the number of bytes.
    auto* text = sqlite3_value_text(values[1]);
    for (int i = 0, size = sqlite3_value_bytes(values[1]); i < size; ++i) number = (number ^ text[i]) * 1099511628211u;
    number = (number ^ number >> 30) * 0xbf58476d1ce4e5b9u;
    number = (number ^ number >> 27) * 0x94d049bb133111ebu;
    sqlite3_result_int64(context, int64_t(number ^ number >> 31));
}

/// Long texts are stored packed; Read gives them back as they were. All that is no text here is such a one.
static void Pack(sqlite3_context* context, int, sqlite3_value** values) {
    auto size = size_t(sqlite3_value_bytes(values[0]));
    // Numbers, nulls, blobs and short texts pass unchanged: 999 bytes stay text, 1000 are packed.
    // As a blob passes too, packing twice does no harm.
    if (sqlite3_value_type(values[0]) != SQLITE_TEXT || size < WorthPacking) return sqlite3_result_value(context, values[0]);
    auto packed = Gzip::Pack({reinterpret_cast<const char*>(sqlite3_value_text(values[0])), size});
    // SQLite must take its own copy here, for the packed string ends with this function.
    sqlite3_result_blob64(context, packed.data(), packed.size(), SQLITE_TRANSIENT);
}
/// The bytes of a text, packed or not.
static void Size(sqlite3_context* context, int, sqlite3_value** values) {
    auto bytes = size_t(sqlite3_value_bytes(values[0]));
    if (sqlite3_value_type(values[0]) == SQLITE_BLOB)
        bytes = Gzip::Size({static_cast<const char*>(sqlite3_value_blob(values[0])), bytes});
    sqlite3_result_int64(context, int64_t(bytes));
}
/// What can't be read is no JSON either: the game then leaves that record alone, and tells the player.
static string Unpack(string_view packed) {
    auto text = Gzip::Unpack(packed);
    if (!text) Log::Write("failed: a stored text is damaged");
    return text.value_or("damaged");
}

Database::Database(const string& path) : path(path), emptied(Clock::Milliseconds()) {
    if (sqlite3_open_v2(path.c_str(), &file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOFOLLOW, nullptr))
        Fail("open " + path);
    sqlite3_busy_timeout(file, 5000);
    sqlite3_create_function(file, "mix", 2, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr, Mix, nullptr, nullptr);
    sqlite3_create_function(file, "pack", 1, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr, Pack, nullptr, nullptr);
    sqlite3_create_function(file, "size", 1, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr, Size, nullptr, nullptr);
    // The page size must come before WAL mode, in which SQLite no longer changes it.
    Read("PRAGMA page_size = " + std::to_string(PageBytes));    // a small change writes whole pages
    Read("PRAGMA cache_size = -64000");
    Read("PRAGMA journal_mode = WAL");
    Read("PRAGMA synchronous = FULL");
    Read("PRAGMA secure_delete = FAST");    // what is deleted is wiped where that costs no further writing
    Read("PRAGMA temp_store = MEMORY");     // else each call begins with a file to undo it
    Write("CREATE TABLE IF NOT EXISTS LastId (value INTEGER)");
    Write("INSERT INTO LastId SELECT 0 WHERE NOT EXISTS (SELECT 1 FROM LastId)");
    // A hook of our own takes the place of SQLite's automatic checkpoint, so the journal shrinks
    // only through EmptyJournal and the twin. The count is that of the whole journal, not of the
    // last commit.
    sqlite3_wal_hook(file, [](void* self, sqlite3*, const char*, int pages) {
        return static_cast<Database*>(self)->journalPages = pages, SQLITE_OK;
    }, this);
    sqlite3_progress_handler(file, StepsAtOnce, [](void* data) {
        auto* self = static_cast<Database*>(data);
        self->steps += StepsAtOnce;
        // Anything but 0 interrupts the statement, which Read turns into a refusal. Both limits
        // must be passed: up to 1,200,000 steps the time doesn't matter, and beyond them a
        // question goes on while it has time left.
        return int(self->workUntil && self->steps > FewSteps && Clock::Worked() > self->workUntil);
    }, this);
    // CheckJournal needs the twin. The writes above don't get there, since isShared is still false
    // and Write then runs the bare statement.
    twin = std::make_unique<Twin>(path);
}

Database::~Database() {
    // SQLite doesn't close a connection that still has statements, so they go first. EmptyJournal
    // needs the file open, so closing comes last.
    for (auto& [sql, statement] : prepared) sqlite3_finalize(statement);
    prepared.clear();
    if (twin) twin->Rest();
    EmptyJournal();
    sqlite3_close(file);
}

void Database::Fail(const string& what) {
    // The code is that of the latest call on this connection, so Fail must come before another
    // call replaces it.
    int code = file ? sqlite3_errcode(file) : SQLITE_NOMEM;
    if (code == SQLITE_FULL) throw DiskFull();
    string text = "SQLite: " + what + ": " + (file ? sqlite3_errmsg(file) : "no memory");
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) isDamaged = Twin::isSuspicious = true;
    throw std::runtime_error(text);
}

/// Moves what stands in the journal into the file itself, and into its twin. To its end: nothing is left there, not even room.
void Database::EmptyJournal(bool isToEnd) {
    if (!file || !twin) return;
    twin->Wait();
    // The pages are taken from the journal before the checkpoint, after which it may be cut off or
    // written over.
    auto pages = twin->JournalPages(twin->Moved(), journalPages);
    int all = 0, moved = 0;
    sqlite3_wal_checkpoint_v2(file, nullptr, isToEnd ? SQLITE_CHECKPOINT_TRUNCATE : SQLITE_CHECKPOINT_PASSIVE, &all, &moved);
    if (moved == all) journalPages = 0, emptied = Clock::Milliseconds();
    twin->Follow(pages);
}

/// Most of it is moved beside our work. Only when nothing is left does the journal begin anew, so we move the last few pages.
void Database::CheckJournal() {
    auto bytes = size_t(journalPages) * twin->PageBytes();
    if (bytes >= LongestJournal) twin->Wait();
    if (!journalPages || twin->IsBusy()) return;
    int moved = twin->Moved();
    // The distance counts in both directions, so a clock that was set back can't put this off for
    // long.
    bool isOld = std::abs(Clock::Milliseconds() - emptied) >= Clock::Day;
    // With 2300 pages in the journal and 2000 moved by the twin, 300 are left, fewer than 500, and
    // we finish here. With none moved yet, the twin is set to work at 8 MiB or after a day.
    if (bytes >= LongestJournal || (moved && journalPages - moved < FewPages)) EmptyJournal(isOld);
    else if (bytes >= LongJournal || isOld) twin->EmptyJournal();
}

Database::Allowance::Allowance(Database& database, size_t bytes, int64_t microseconds) : database(database) {
    database.bytesLeft = bytes;
    database.steps = 0;
    database.workUntil = Clock::Worked() + microseconds;
}
// Zero lifts the limits for the whole database, so two allowances must not overlap: the end of one
// would end the other.
Database::Allowance::~Allowance() { database.workUntil = 0; }

sqlite3_stmt* Database::Prepare(const string& sql, const Values& values) {
    // The whole cache can go because Read runs a statement to its end before it returns, so none
    // is in use here. Just the first statement of a text is prepared; what follows it is ignored.
    if (prepared.size() > 500) {    // filters come in many shapes
        for (auto& [text, statement] : prepared) sqlite3_finalize(statement);
        prepared.clear();
    }
    auto& statement = prepared[sql];
    if (!statement && sqlite3_prepare_v3(file, sql.c_str(), -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr)) {
        prepared.erase(sql);
        Fail("prepare");
    }
    int wanted = sqlite3_bind_parameter_count(statement);
    // Values beyond the last parameter are ignored, and parameters without a value are null, since
    // Read clears the bindings after use.
    for (int i = 0; i < int(values.size()) && i < wanted; ++i) {
        // Strings are bound without a copy, so the values must outlive the run. Unsigned numbers
        // become doubles, as SQLite's integers are signed; lists and objects become null.
        auto& value = values[size_t(i)];
        if (value.is_string())
            sqlite3_bind_text64(
                statement, i + 1, value.get_string().data(), value.get_string().size(), SQLITE_STATIC, SQLITE_UTF8);
        else if (value.is_int64()) sqlite3_bind_int64(statement, i + 1, value.get_int64());
        else if (value.is_uint64()) sqlite3_bind_double(statement, i + 1, double(value.get_uint64()));
        else if (value.is_double()) sqlite3_bind_double(statement, i + 1, value.get_double());
        else if (value.is_bool()) sqlite3_bind_int(statement, i + 1, value.get_bool());
        else sqlite3_bind_null(statement, i + 1);
    }
    return statement;
}

vector<Database::Values> Database::Read(const string& sql, const Values& values) {
    auto* statement = Prepare(sql, values);
    vector<Values> rows;
    int state;
    // The statement stays in the cache, so it must be reset before a throw as well. Otherwise it
    // would keep its read open and point to values that are gone.
    auto end = [&] {
        sqlite3_reset(statement);
        sqlite3_clear_bindings(statement);
    };
    while ((state = sqlite3_step(statement)) == SQLITE_ROW) {
        auto& row = rows.emplace_back();
        size_t size = 100;    // names and marks around it
        for (int i = 0, count = sqlite3_column_count(statement); i < count; ++i) {
            switch (sqlite3_column_type(statement, i)) {
            case SQLITE_INTEGER: row.emplace_back(int64_t(sqlite3_column_int64(statement, i))); break;
            case SQLITE_FLOAT: row.emplace_back(sqlite3_column_double(statement, i)); break;
            case SQLITE_NULL: row.emplace_back(nullptr); break;
            case SQLITE_BLOB: {
                auto* packed = static_cast<const char*>(sqlite3_column_blob(statement, i));
                row.emplace_back(Unpack({packed, size_t(sqlite3_column_bytes(statement, i))}));
                size += row.back().get_string().size();
                break;
            }
            default:
                auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
                row.emplace_back(string_view(text, size_t(sqlite3_column_bytes(statement, i))));
                size += row.back().get_string().size();
            }
        }
        if (!workUntil) continue;
        // Compared before subtracting, as an unsigned number would wrap round. With 1000 bytes
        // left, a row with 950 bytes of text counts 1050 and is refused.
        if (size > bytesLeft) {
            end();
            throw Refusal("4131", "一次要的内容太多了，请缩小范围再试。");
        }
        bytesLeft -= size;
    }
    end();
    if (state == SQLITE_CONSTRAINT) throw Duplicate(sqlite3_errmsg(file));
    if (state == SQLITE_INTERRUPT) throw Refusal("4132", "要找的范围太大了，请缩小范围再试。");
    if (state != SQLITE_DONE) Fail("run");
    return rows;
}

json::value Database::ReadOne(const string& sql, const Values& values) {
    auto rows = Read(sql, values);
    return rows.empty() ? json::value() : rows[0][0];
}

int Database::Write(const string& sql, const Values& values) {
    if (isShared && !isWriting) {    // else it would wait for the disk alone
        int changed = 0;
        Atomically([&] { changed = Write(sql, values); });
        return changed;
    }
    Read(sql, values);
    // SQLite counts the latest INSERT, UPDATE or DELETE; after another kind of statement this is
    // still the older number.
    return sqlite3_changes(file);
}

void Database::Atomically(const std::function<void()>& work) {
    // An inner call joins the outer one without a savepoint. If the outer one catches its
    // exception, what the inner one had changed stays.
    if (isWriting) return work();
    if (!isOpen) {
        Read("BEGIN IMMEDIATE");
        isOpen = true;
        changesBefore = sqlite3_total_changes64(file);
    }
    // With isShared, calls follow each other in one transaction. When the second of three throws,
    // its savepoint alone is undone, and the first and third can still be committed.
    Read("SAVEPOINT call");
    isWriting = true;
    try {
        work();
        isWriting = false;
        Read("RELEASE call");
    } catch (...) {
        isWriting = false;
        // Autocommit is on again when SQLite itself has rolled back everything, as it may on a
        // full disk. The savepoint is gone then, and Commit must throw the reason to those who
        // wait for it.
        if (sqlite3_get_autocommit(file)) lost = std::current_exception();    // the calls before this one are undone as well
        else {
            // Rolling back to a savepoint leaves it standing, so it is released as well.
            Read("ROLLBACK TO call");
            Read("RELEASE call");
        }
        if (!isShared) Commit();
        throw;
    }
    if (!isShared) Commit();
}

void Database::Commit() {
    if (!isOpen) return;
    isOpen = false;
    try {
        if (auto why = std::exchange(lost, nullptr)) std::rethrow_exception(why);
        bool hasChanges = sqlite3_total_changes64(file) != changesBefore;
        if (!hasRoom && hasChanges) throw DiskFull();
        Read("COMMIT");
        // A commit without changes proves nothing about room on the disk, so it leaves isFull as
        // it was.
        isFull = isFull && !hasChanges;
    } catch (const DiskFull&) {
        isFull = true;
        // SQLite may have rolled back already; a second ROLLBACK would fail and hide the first
        // reason.
        if (!sqlite3_get_autocommit(file)) Read("ROLLBACK");
        EmptyJournal(true);
        throw;
    } catch (...) {
        if (!sqlite3_get_autocommit(file)) Read("ROLLBACK");
        throw;
    }
    CheckJournal();
}

// A lost transaction counts too, for Commit still has to report it.
bool Database::HasChanges() const { return isOpen && (lost || sqlite3_total_changes64(file) != changesBefore); }

Database::Copy::Copy(Database& database, const string& path) {
    if (sqlite3_open_v2(path.c_str(), &copy, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr)) return;
    sqlite3_exec(copy, "PRAGMA synchronous = OFF; PRAGMA journal_mode = OFF", nullptr, nullptr, nullptr);
    // SQLite carries changes into a running backup if they come through this same source
    // connection; a write through another makes it start over.
    work = sqlite3_backup_init(copy, "main", database.file, "main");
}
Database::Copy::~Copy() {
    sqlite3_backup_finish(work);
    sqlite3_close(copy);
}

bool Database::Copy::Go(int pages) {
    constexpr int Few = 50;
    if (!work) return true;
    // A step of 0 pages copies nothing but brings the remaining count up to date. Busy means try
    // again later; with other errors the caller goes on to End, which reports them.
    if (int state = sqlite3_backup_step(work, 0)) return state != SQLITE_BUSY;    // somebody writes just now
    int left = sqlite3_backup_remaining(work);
    // The last 50 pages are left for End. With 120 left and 100 asked for, 70 are copied and the
    // answer is true; with 200 left, 100 are copied and it is false.
    if (left > Few) sqlite3_backup_step(work, std::min(pages, left - Few));
    return left <= Few + pages;
}
bool Database::Copy::End() {
    bool isWhole = work && sqlite3_backup_step(work, -1) == SQLITE_DONE;
    // Finishing reports success even without a backup, so isWhole must hold too. The pointer is
    // cleared, or the destructor would finish it again.
    return sqlite3_backup_finish(std::exchange(work, nullptr)) == SQLITE_OK && isWhole;
}

string Database::NewId() {
    // If the clock shows 900 and the last value was 1000, the next is 1001. The fixed width makes
    // the order of the texts that of the numbers.
    auto number = ReadOne("UPDATE LastId SET value = max(value + 1, ?) RETURNING value", {Clock::Milliseconds()}).get_int64();
    char text[20];
    snprintf(text, sizeof text, "%012llx", static_cast<unsigned long long>(number));
    return text;
}
