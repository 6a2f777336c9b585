#include "Twin.h"
#include "Log.h"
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
    {
        std::lock_guard guard(lock);
        isEnding = true;
    }
    news.notify_one();
    if (worker.joinable()) worker.join();
    close(original);
    close(copy);
}

vector<uint32_t> Twin::ChangedPages(int count) const {
    vector<uint32_t> pages;
    int journal = open((file + "-wal").c_str(), O_RDONLY | O_CLOEXEC);
    unsigned char frame[4];
    for (int i = 0; i < count; ++i) {
        auto place = JournalHeader + size_t(i) * (FrameHeader + pageSize);
        if (pread(journal, frame, sizeof frame, off_t(place)) != sizeof frame) break;
        pages.push_back(Number(frame));
    }
    if (journal >= 0) close(journal);
    return pages;
}

void Twin::Follow(const vector<uint32_t>& pages) {
    {
        std::lock_guard guard(lock);
        waiting.insert(pages.begin(), pages.end());
    }
    news.notify_one();
}

void Twin::Work() {
    CopyAll();    // the last time may have ended in the middle
    std::unique_lock guard(lock);
    while (true) {
        news.wait(guard, [this] { return isEnding || !waiting.empty(); });
        if (waiting.empty()) return;
        auto pages = std::exchange(waiting, {});
        guard.unlock();
        Copy(pages);
        guard.lock();
    }
}

void Twin::Copy(const set<uint32_t>& pages) {
    string page(pageSize, '\0');
    for (auto number : pages) {
        auto place = off_t(number - 1) * off_t(pageSize);
        if (pread(original, page.data(), pageSize, place) != ssize_t(pageSize)) continue;
        if (pwrite(copy, page.data(), pageSize, place) != ssize_t(pageSize)) return Log::Write("failed: " + Of(file) + " can't be written");
    }
    fdatasync(copy);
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
            if (pwrite(copy, now.data(), size_t(size), place) != size) return Log::Write("failed: " + Of(file) + " can't be written");
        place += size;
    }
}

/// Whether SQLite can walk through all of it. The journal stays as it is.
static bool IsSound(const string& file) {
    sqlite3* database = nullptr;
    sqlite3_stmt* check = nullptr;
    bool isSound = !sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr) &&
                   !sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr) &&
                   !sqlite3_prepare_v2(database, "PRAGMA quick_check(1)", -1, &check, nullptr) && sqlite3_step(check) == SQLITE_ROW &&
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
