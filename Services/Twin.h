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

    void EmptyJournal(int pages);    // so many stand in it
    int Moved();    // how many the last time has moved, told once; 0 while it is at work or has nothing to do
    bool IsBusy() const { return isBusy; }
    vector<uint32_t> JournalPages(int first, int end) const;
    void Follow(const vector<uint32_t>& pages);    // the database itself has moved them into its file
    void Rest();    // ends its work; from then on Follow does it at once

    /// Before the database is opened. What the journal holds is kept, so the last moments are there too.
    static void Mend(const string& file);
    static string Of(const string& file) { return file + ".twin"; }
    size_t PageBytes() const { return pageSize; }

private:
    void Work();
    void Move(int pages);
    void Copy(const vector<uint32_t>& pages);
    void CopyAll();

    string file;
    int original = -1, copy = -1;
    size_t pageSize = 0;
    std::mutex lock;
    std::condition_variable news;
    int wanted = 0;    // pages of the journal
    vector<uint32_t> changed;
    bool isEnding = false;
    std::atomic<bool> isBusy = false;
    std::atomic<int> moved = 0;
    std::thread worker;
};
