#pragma once
#include "Forms.h"

struct Change;

struct Column {
    /// Sees the wish to change this column: lets it pass, corrects it, takes it away, or refuses the call. Rights has them all.
    using Rule = void (*)(Change& change, const string& column);
    enum Mark {
        Searched = 1,    // players may look for rows by it
        Private = 2,     // for the row's owner alone
        Named = 4,       // others see only what names themselves
        Large = 8        // counts as what its owner keeps here
    };
    bool Is(Mark mark) const { return marks & mark; }

    string name;
    Form form;              // what it may hold
    Rule rule = nullptr;    // who may change it, and by how much
    int marks = 0;
};

/// One table of rows that the game keeps here.
struct Table {
    string name;
    vector<Column> columns;
    void (*check)(Change& change) = nullptr;    // the row as a whole, after its columns: who may make and who may touch it
    vector<string> owners = {};                 // whose row it is: they hold an account's id
    vector<string> key = {};                    // there is one row for each value of these, unless the last is empty
    string unique = {};                         // no two rows have the same here, unless it is empty
    string order = "objectId";
    size_t mostBytes = 1 << 20;    // of one request that writes it
    int mostRows = 0;              // that one player may make; his oldest make room. 0: as many as he likes
    int newADay = 0;               // rows that one player may make in a day. 0: as many as he likes
    bool hasRecords = false;       // besides its columns one for each save record, "DataFactory_" and a name
    bool isShared = false;         // also owners must have read a row before they write it

    const Column* Find(const string& column) const;    // none when there is no such column
    static const Table& Get(const string& name);       // refuses unknown ones
    static const vector<Table>& All();
    static bool IsRecord(const string& column);
    static const vector<string>& Records();    // those that the game has today
};
