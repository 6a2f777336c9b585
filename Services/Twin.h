#pragma once
#include "Basics.h"
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

/// A second copy of a database's file, page by page. When the file is found damaged, its twin takes its place: nothing is lost.
/// New pages stand in the journal first. Moving them into both files takes a while, so a thread of its own does that.
struct Twin {
    explicit Twin(const string& file);
    ~Twin();    // after the database has been closed: whoever closes a file drops all locks that SQLite holds on it
    Twin(const Twin&) = delete;

    void EmptyJournal();    // beside the work
    bool IsBusy() const { return isBusy; }
    void Wait() const { isBusy.wait(true); }
    int Moved() const;    // how many of its pages are in the file by now
    vector<uint32_t> JournalPages(int first, int end) const;
    void Follow(const vector<uint32_t>& pages);    // the database itself has moved them into its file
    void Rest();                                   // ends its work; from then on Follow does it at once

    /// Before the database is opened. What the journal holds is kept, so the last moments are there too. False when the file is
    /// damaged and its twin can't help. Throws, with all in its place, when a full disk leaves that open.
    static bool Mend(const string& file);
    /// The first value that the file answers, if any; its journal stays as it is. Throws when it can't be asked.
    static optional<string> Ask(const string& file, const string& question);
    static bool HasBytes(const string& file);    // else it is lost
    static bool Settle(const string& file);      // on the disk
    static inline bool isSuspicious = false;     // part of a file couldn't be read: it may be an index that forgot a row
    static string Of(const string& file) { return file + ".twin"; }
    size_t PageBytes() const { return pageSize; }

private:
    void Work();
    void Move();
    void Copy(const vector<uint32_t>& pages);
    bool CopyNext();                // a piece; false when there is no more
    uint64_t Generation() const;    // of the journal: another one each time it begins anew

    string file;
    int original = -1, copy = -1, journal = -1;
    size_t pageSize = 0;
    off_t copied = 0;    // so far. The last time may have ended in the middle
    std::mutex lock;
    std::condition_variable news;
    vector<uint32_t> changed;
    bool isEnding = false;
    std::atomic<bool> isBusy = false;
    int moved = 0;    // of the pages of this generation. Both are the worker's while it is busy
    uint64_t generation = 0;
    std::thread worker;
};
