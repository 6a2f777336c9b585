#pragma once
#include "Basics.h"

struct Column {
    string name;
    char kind = 't';    // t text, i whole number, f fraction, b truth, d date, J JSON as text
    bool isSearched = false;    // players may look for rows by it
    bool isRead = false;    // by others, so rude words are starred out
};

/// One table of rows that the game keeps here.
struct Table {
    string name;
    vector<Column> columns;
    vector<string> owners;    // whose row it is: they hold an account's id
    vector<string> key;    // there is one row for each value of these, unless the last is empty
    string unique;    // no two rows have the same here, unless it is empty
    string order = "objectId";
    size_t mostBytes = 1 << 20;    // of one request that writes it
    int mostRows = 0;    // that one player may make; his oldest make room. 0: as many as he likes
    bool hasRecords = false;    // besides its columns one for each save record, "DataFactory_" and a name
    bool isShared = false;    // also owners must have read a row before they write it

    const Column* Find(const string& column) const;    // none when there is no such column
    static const Table& Get(const string& name);    // refuses unknown ones
    static const vector<Table>& All();
    static bool IsRecord(const string& column);
    static const vector<string>& Records();    // those that the game has today
};
