/*
 * Appends lines with their time to one file, a thread at a time; once that has ten million bytes
 * it is renamed to .old, in place of the one before, and a new one is begun.
 */
#include "Log.h"
#include "Clock.h"
#include <filesystem>
#include <fstream>
#include <mutex>

constexpr std::streamoff MostBytes = 10'000'000;
static std::ofstream file;
static string path;
static bool isThorough = false;
static std::mutex lock;    // copies are made beside

void Log::Open(const string& name, bool withCalls) {
    path = name;
    isThorough = withCalls;
    file.close();
    file.clear();
    file.open(path, std::ios::app);
}

void Log::Write(const string& line) {
    std::lock_guard guard(lock);
    // Lines written before Open are dropped.
    if (!file.is_open()) return;
    file << Clock::Now() << ' ' << line << std::endl;
    if (file.tellp() < MostBytes) return;
    file.close();
    std::error_code ignored;
    std::filesystem::rename(path, path + ".old", ignored);
    file.open(path, std::ios::trunc);
}

void Log::Call(const string& line) {
    if (isThorough) Write(line);
}
