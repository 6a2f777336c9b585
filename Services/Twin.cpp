/*
 * Keeps a twin of a SQLite database file up to date and, before a start, puts it in the place of a
 * file that is lost or damaged. Callers only leave page numbers or a wish to empty the journal
 * under the lock; one worker thread copies those pages, moves the journal into the file and, in
 * between, compares the whole file with its twin piece by piece. Mend belongs before the database
 * is opened, the destructor after it is closed.
 */
#include "Twin.h"
#include "Log.h"
#include <algorithm>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

// Bytes before the first frame of SQLite's write-ahead journal, bytes before the page in each
// frame, and the most that is read at once.
constexpr size_t JournalHeader = 32, FrameHeader = 24, Piece = 1 << 20;

// SQLite writes the highest byte first: 0, 0, 1, 2 is 258.
static uint32_t Number(const unsigned char* bytes) {
    return uint32_t(bytes[0]) << 24 | uint32_t(bytes[1]) << 16 | uint32_t(bytes[2]) << 8 | bytes[3];
}

Twin::Twin(const string& file)
    : file(file), original(open(file.c_str(), O_RDONLY | O_CLOEXEC)),
      copy(open(Of(file).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)),
      journal(open((file + "-wal").c_str(), O_RDONLY | O_CLOEXEC)) {
    // The page size stands in bytes 16 and 17, so 16 and 0 make 4096. Only the twin is created
    // when missing; the file and its journal must be there.
    unsigned char header[18];
    if (original < 0 || copy < 0 || journal < 0 || pread(original, header, sizeof header, 0) != sizeof header)
        throw std::runtime_error("cannot read " + file + " or write beside it");
    pageSize = size_t(header[16] << 8 | header[17]);
    // 65536 doesn't fit into two bytes, so SQLite writes 1 for it.
    if (pageSize == 1) pageSize = 65536;
    worker = std::thread([this] { Work(); });
}

Twin::~Twin() {
    // The worker must have ended before its handles are closed.
    Rest();
    for (int handle : {original, copy, journal}) close(handle);
}

// Pages and a move already asked for are still done; comparing the rest of the file is not. A
// second call finds no thread to join and does no harm.
void Twin::Rest() {
    {
        std::lock_guard guard(lock);
        isEnding = true;
    }
    news.notify_one();
    if (worker.joinable()) worker.join();
}

// ---- the journal

uint64_t Twin::Generation() const {
    // These eight bytes are the salts, which SQLite changes when it begins the journal anew. They
    // are only compared, so their byte order doesn't matter; 0 means unreadable.
    uint64_t salt = 0;
    constexpr off_t Place = 16;
    return pread(journal, &salt, sizeof salt, Place) == sizeof salt ? salt : 0;
}

// Once the journal has begun anew, the old count speaks of frames that were written over, so it is
// 0.
int Twin::Moved() const { return moved && Generation() == generation ? moved : 0; }

// Frames count from 0, and end is not included. With pages of 4096 bytes, frame 3 begins at 32 + 3
// * 4120 = 12392. A page has a frame for each change, hence the sorting and the removal of
// doubles.
vector<uint32_t> Twin::JournalPages(int first, int end) const {
    vector<uint32_t> pages;
    const size_t frame = FrameHeader + pageSize, together = Piece / frame;
    vector<unsigned char> bytes(together * frame);
    for (int i = first; i < end; i += int(together)) {
        auto size =
            pread(journal, bytes.data(), std::min(together, size_t(end - i)) * frame, off_t(JournalHeader + size_t(i) * frame));
        for (size_t place = 0; size > 0 && place + frame <= size_t(size); place += frame) pages.push_back(Number(&bytes[place]));
    }
    std::sort(pages.begin(), pages.end());
    pages.erase(std::unique(pages.begin(), pages.end()), pages.end());
    return pages;
}

void Twin::EmptyJournal() {
    {
        // Though isBusy is atomic, it is set under the lock: else the worker could check it, miss
        // the change and fall asleep.
        std::lock_guard guard(lock);
        isBusy = true;
    }
    news.notify_one();
}

void Twin::Follow(const vector<uint32_t>& pages) {
    if (!worker.joinable()) return Copy(pages);
    {
        std::lock_guard guard(lock);
        changed.insert(changed.end(), pages.begin(), pages.end());
    }
    news.notify_one();
}

void Twin::Move() {
    // Moved compares with the old generation, so it must be asked before the next line replaces
    // that.
    int first = Moved(), all = 0, done = 0;
    generation = Generation();
    sqlite3* database = nullptr;
    if (!sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr) &&
        !sqlite3_exec(database, "SELECT 1 FROM LastId", nullptr, nullptr, nullptr))    // who has read nothing knows of no journal
        sqlite3_wal_checkpoint_v2(database, nullptr, SQLITE_CHECKPOINT_PASSIVE, &all, &done);
    sqlite3_close(database);
    auto pages = JournalPages(first, done);
    if (Generation() == generation) Copy(pages);
    else copied = 0;    // all was moved, and somebody has written over it since
    moved = std::max(done, 0);
}

// ---- the copy

void Twin::Work() {
    std::unique_lock guard(lock);
    for (bool hasMore = true;;) {
        // Sleeps only when CopyNext had nothing left or failed; otherwise new wishes are served
        // between two pieces.
        if (!hasMore) news.wait(guard, [this] { return isEnding || isBusy || !changed.empty(); });
        auto pages = std::exchange(changed, {});
        if (isEnding && !isBusy && pages.empty()) return;    // the next start goes on
        guard.unlock();
        Copy(pages);
        if (isBusy) {
            Move();
            // Only after Move: whoever waits for this may then read moved and generation.
            isBusy = false;
            isBusy.notify_all();
        }
        hasMore = CopyNext();
        guard.lock();
    }
}

void Twin::Copy(const vector<uint32_t>& pages) {
    string piece;
    for (size_t i = 0, next; i < pages.size(); i = next) {    // neighbours go together
        // Pages 4, 5, 6, 9 become one piece of three and one of a single page.
        for (next = i + 1; next < pages.size() && pages[next] == pages[i] + (next - i) && (next - i) * pageSize < Piece;) ++next;
        piece.resize((next - i) * pageSize);
        // SQLite counts pages from 1, so page 1 lies at 0.
        auto place = off_t(pages[i] - 1) * off_t(pageSize);
        auto size = pread(original, piece.data(), piece.size(), place);
        if (size > 0 && pwrite(copy, piece.data(), size_t(size), place) != size) {
            copied = std::min(copied, place);    // goes on from there when there is room
            return Log::Write("failed: " + Of(file) + " can't be written");
        }
    }
    if (!pages.empty()) fdatasync(copy);
}

bool Twin::CopyNext() {
    string now(Piece, '\0'), before(Piece, '\0');
    auto size = pread(original, now.data(), Piece, copied);
    if (size <= 0) return false;
    // Equal pieces cost no writing; a twin that is too short counts as different. When writing
    // fails, copied stays, and the same piece is tried again later.
    if (pread(copy, before.data(), size_t(size), copied) != size || memcmp(now.data(), before.data(), size_t(size))) {
        if (pwrite(copy, now.data(), size_t(size), copied) != size) {
            Log::Write("failed: " + Of(file) + " can't be written");
            return false;
        }
        fdatasync(copy);    // bit by bit: who saves waits for the same disk
    }
    copied += size;
    return true;
}

bool Twin::Settle(const string& file) {
    int handle = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    bool isSettled = handle >= 0 && !fsync(handle);
    if (handle >= 0) close(handle);
    return isSettled;
}

// ---- before the start

bool Twin::HasBytes(const string& file) { return std::filesystem::exists(file) && std::filesystem::file_size(file); }

optional<string> Twin::Ask(const string& file, const string& question) {
    sqlite3* database = nullptr;
    sqlite3_stmt* statement = nullptr;
    optional<string> answer;
    // Without this setting, closing the last connection would move the journal into the file and
    // delete it.
    if (!sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr) &&
        !sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr) &&
        !sqlite3_prepare_v2(database, question.c_str(), -1, &statement, nullptr) && sqlite3_step(statement) == SQLITE_ROW)
        answer = reinterpret_cast<const char*>(sqlite3_column_text(statement, 0));
    // Both belong to the connection and must be read before it is closed.
    int code = sqlite3_extended_errcode(database);
    string why = sqlite3_errmsg(database);
    sqlite3_finalize(statement);
    sqlite3_close(database);
    static const set<int> Answers{SQLITE_DONE, SQLITE_ERROR, SQLITE_CONSTRAINT, SQLITE_CORRUPT, SQLITE_NOTADB};
    bool isUnreadable = code == SQLITE_IOERR_READ || code == SQLITE_IOERR_CORRUPTFS;    // part of the disk is
    // The low byte is the general kind of an error: SQLITE_IOERR_READ is 266, and its low byte 10
    // is any input or output error. That is not among the answers, so unreadable places are told
    // apart by the full code.
    if (!answer && !isUnreadable && !Answers.contains(code & 0xff))
        throw std::runtime_error("cannot look into " + file + " (" + why + "); is the disk full? Nothing was changed.");
    return answer;
}

/// Whether SQLite can walk through all of it.
static bool IsSound(const string& file) {
    bool isSound = Twin::Ask(file, "PRAGMA quick_check(1)") == "ok";
    if (isSound && Twin::isSuspicious) Twin::Ask(file, "REINDEX");
    return isSound;
}

bool Twin::Mend(const string& file) {
    namespace files = std::filesystem;
    string fresh = file + ".new", damaged = file + ".damaged";
    files::remove(fresh);    // of a try that ended in the middle
    bool isLost = !HasBytes(file);
    if (!isLost && IsSound(file)) return true;
    // With no twin either, a lost file is simply a new beginning, but a damaged one can't be
    // helped.
    if (!HasBytes(Of(file))) return isLost;

    string what = file + " was " + (isLost ? "lost" : "damaged");
    std::error_code problem;
    // Copied and settled under another name first, so a full disk shows before anything has been
    // moved.
    files::copy_file(Of(file), fresh, problem);
    if (problem || !Settle(fresh)) {
        files::remove(fresh);
        throw std::runtime_error(what + ", and its twin cannot take its place; is the disk full? Nothing was changed.");
    }
    // Earlier damaged files are kept: the next are called .damaged2, .damaged3 and so on.
    for (int i = 2; files::exists(damaged); ++i) damaged = file + ".damaged" + std::to_string(i);
    if (!isLost) files::rename(file, damaged);
    files::rename(fresh, file);
    auto takeBack = [&] {
        files::remove(file);
        if (!isLost) files::rename(damaged, file);
    };
    try {
        // Checked only under its final name, because SQLite looks for the journal beside that
        // name.
        if (IsSound(file)) {
            Log::Write("mended: " + what + "; its twin has taken its place");
            return true;
        }
    } catch (...) {
        takeBack();
        throw;
    }
    takeBack();
    return isLost;
}
