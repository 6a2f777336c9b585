#pragma once
#include "Basics.h"
#include <condition_variable>
#include <mutex>
#include <thread>

/// A second copy of a database's file, page by page. When the file is found damaged, its twin takes its place: nothing is lost.
struct Twin {
    explicit Twin(const string& file);
    ~Twin();    // after the database has been closed: whoever closes a file drops all locks that SQLite holds on it
    Twin(const Twin&) = delete;

    vector<uint32_t> ChangedPages(int count) const;    // that stand in the journal, `count` of them
    void Follow(const vector<uint32_t>& pages);    // they have moved from the journal into the file

    /// Before the database is opened. What the journal holds is kept, so the last moments are there too.
    static void Mend(const string& file);
    static string Of(const string& file) { return file + ".twin"; }
    size_t PageBytes() const { return pageSize; }

private:
    void Work();
    void Copy(const set<uint32_t>& pages);
    void CopyAll();

    string file;
    int original = -1, copy = -1;
    size_t pageSize = 0;
    std::mutex lock;
    std::condition_variable news;
    set<uint32_t> waiting;
    bool isEnding = false;
    std::thread worker;    // copying holds nobody up
};
