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

constexpr size_t JournalHeader = 32, FrameHeader = 24, Piece = 1 << 20;

static uint32_t Number(const unsigned char* bytes) {
    return uint32_t(bytes[0]) << 24 | uint32_t(bytes[1]) << 16 | uint32_t(bytes[2]) << 8 | bytes[3];
}

Twin::Twin(const string& file)
    : file(file), original(open(file.c_str(), O_RDONLY | O_CLOEXEC)),
      copy(open(Of(file).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    unsigned char header[18];
    if (original < 0 || copy < 0 || pread(original, header, sizeof header, 0) != sizeof header)
        throw std::runtime_error("cannot read " + file + " or write beside it");
    pageSize = size_t(header[16] << 8 | header[17]);
    if (pageSize == 1) pageSize = 65536;
    worker = std::thread([this] { Work(); });
}

Twin::~Twin() {
    Rest();
    close(original);
    close(copy);
}

void Twin::Rest() {
    {
        std::lock_guard guard(lock);
        isEnding = true;
    }
    news.notify_one();
    if (worker.joinable()) worker.join();
}

vector<uint32_t> Twin::JournalPages(int first, int end) const {
    vector<uint32_t> pages;
    int journal = open((file + "-wal").c_str(), O_RDONLY | O_CLOEXEC);
    const size_t frame = FrameHeader + pageSize, together = Piece / frame;
    vector<unsigned char> bytes(together * frame);
    for (int i = first; i < end && journal >= 0; i += int(together)) {
        auto size =
            pread(journal, bytes.data(), std::min(together, size_t(end - i)) * frame, off_t(JournalHeader + size_t(i) * frame));
        for (size_t place = 0; size > 0 && place + frame <= size_t(size); place += frame) pages.push_back(Number(&bytes[place]));
    }
    if (journal >= 0) close(journal);
    std::sort(pages.begin(), pages.end());
    pages.erase(std::unique(pages.begin(), pages.end()), pages.end());
    return pages;
}

void Twin::EmptyJournal(int pages) {
    {
        std::lock_guard guard(lock);
        wanted = pages;
        isBusy = true;
    }
    news.notify_one();
}

int Twin::Moved() { return isBusy ? 0 : moved.exchange(0); }

void Twin::Follow(const vector<uint32_t>& pages) {
    if (!worker.joinable()) return Copy(pages);
    {
        std::lock_guard guard(lock);
        changed.insert(changed.end(), pages.begin(), pages.end());
    }
    news.notify_one();
}

void Twin::Work() {
    CopyAll();    // the last time may have ended in the middle
    std::unique_lock guard(lock);
    while (true) {
        news.wait(guard, [this] { return isEnding || wanted || !changed.empty(); });
        if (!wanted && changed.empty()) return;
        int pages = std::exchange(wanted, 0);
        auto known = std::exchange(changed, {});
        guard.unlock();
        Copy(known);
        if (pages) Move(pages);
        guard.lock();
    }
}

void Twin::Move(int pages) {
    auto numbers = JournalPages(0, pages);
    sqlite3* database = nullptr;
    int all = 0, done = 0;
    if (!sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr))
        sqlite3_wal_checkpoint_v2(database, nullptr, SQLITE_CHECKPOINT_PASSIVE, &all, &done);
    sqlite3_close(database);
    moved = done;
    isBusy = false;
    Copy(numbers);
}

void Twin::Copy(const vector<uint32_t>& pages) {
    string piece;
    for (size_t i = 0, next; i < pages.size(); i = next) {    // neighbours go together
        for (next = i + 1; next < pages.size() && pages[next] == pages[i] + (next - i) && (next - i) * pageSize < Piece;) ++next;
        piece.resize((next - i) * pageSize);
        auto place = off_t(pages[i] - 1) * off_t(pageSize);
        auto size = pread(original, piece.data(), piece.size(), place);
        if (size > 0 && pwrite(copy, piece.data(), size_t(size), place) != size)
            return Log::Write("failed: " + Of(file) + " can't be written");
    }
    if (!pages.empty()) fdatasync(copy);
}

void Twin::CopyAll() {
    string now(Piece, '\0'), before(Piece, '\0');
    off_t place = 0;
    while (true) {
        {
            std::lock_guard guard(lock);
            if (isEnding && place) break;    // the next start goes on
        }
        auto size = pread(original, now.data(), Piece, place);
        if (size <= 0) break;
        if (pread(copy, before.data(), size_t(size), place) != size || memcmp(now.data(), before.data(), size_t(size)))
            if (pwrite(copy, now.data(), size_t(size), place) != size)
                return Log::Write("failed: " + Of(file) + " can't be written");
        place += size;
    }
}

/// Whether SQLite can walk through all of it. The journal stays as it is.
static bool IsSound(const string& file) {
    sqlite3* database = nullptr;
    sqlite3_stmt* check = nullptr;
    bool isSound = !sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr) &&
                   !sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr) &&
                   !sqlite3_prepare_v2(database, "PRAGMA quick_check(1)", -1, &check, nullptr) &&
                   sqlite3_step(check) == SQLITE_ROW &&
                   string_view(reinterpret_cast<const char*>(sqlite3_column_text(check, 0))) == "ok";
    sqlite3_finalize(check);
    sqlite3_close(database);
    return isSound;
}

void Twin::Mend(const string& file) {
    namespace files = std::filesystem;
    if (!files::exists(file) || !files::file_size(file) || IsSound(file)) return;
    string damaged = file + ".damaged";
    if (files::exists(Of(file))) {
        files::rename(file, damaged);
        files::copy_file(Of(file), file);
        if (IsSound(file)) return Log::Write("mended: " + file + " was damaged; its twin has taken its place");
        files::rename(damaged, file);
    }
    throw std::runtime_error(file + " is damaged.");
}
