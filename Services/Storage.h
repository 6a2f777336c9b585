#pragma once
#include "Schema.h"

struct Database;

/// How many bytes each player keeps here. Counted once when he first writes something large, then kept up to date.
struct Storage {
    explicit Storage(Database& database) : database(database) {}

    static bool Counts(const Table& table) { return table.mostBytes > (1 << 20); }    // all others are small
    void Check(const Table& table, const string& row, const map<string, json::value>& values, const string& player);
    void Forget(const string& player) { sizes.erase(player); }    // counted anew when needed

private:
    using Sizes = map<string, size_t>;    // by table, row and column
    Sizes& Of(const string& player);

    Database& database;
    map<string, Sizes> sizes;
};
