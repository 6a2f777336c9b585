#pragma once
#include "Tables.h"

/// A write on its way: what is stored, what is asked for, and who asks. Rights take away what this caller may not change.
struct Change {
    Tables& tables;
    const Caller& caller;
    const Table& table;
    const json::object* old;    // none for a new row
    map<string, json::value> values;    // by column
    set<string> joined = {};    // columns that keep what others wrote: they can't be stale
    string sameAs = {};    // for a new row: the id of one that says the same already
    bool isSeen = true;    // it moves "updatedAt", by which others see who is online

    string Old(const string& column) const { return old ? TextOf(*old, column) : ""; }
    string New(const string& column) const;    // the old one where nothing is asked for
    bool Has(const string& column) const { return values.contains(column); }
    bool IsOwn() const { return old && Tables::Belongs(table, *old, caller.id); }
    void Drop(std::initializer_list<const char*> columns);
    void KeepOnly(std::initializer_list<const char*> columns);
    void Join(const string& column, const json::value& value);
    void KeepPublicNumber();    // it is given once, and to others only as the counter gave it
};

/// What players may see and change of each table. Operators may do everything, and are never asked.
struct Rights {
    static string Visible(const Table& table,
                          const Statement* statement);    // a condition in SQL; ?1 is the caller, ?2 a gift code
    static string Shown(const Table& table, const string& column);    // what stands in a column, likewise
    static bool Hide(Tables& tables, const Table& table, json::object& row,
                     const Caller& caller);    // false: not even that it exists
    static constexpr const char* VisitedRecords =
        "('DataFactory_BuildingDiskData', 'DataFactory_SLGDiskData')";    // what a visitor loads
    static string GiftCode(const Statement& statement);    // the one that a query asks for, or empty
    static void Check(Change& change);
    static void CheckDelete(const Change& change);

    static void StartGuildWait(Tables& tables, const string& player);    // who was removed can't join another at once
    static bool LeadsGuild(Tables& tables, const string& player, const string& guild);    // as president or admin
    static bool AreGuildMates(Tables& tables, const string& one, const string& other);
};

/// JSON in columns comes from clients. What does not read as expected is empty.
struct Lists {
    static vector<string> Texts(const string& text);    // ["a","b"]
    static json::array Entries(const string& text);
    static json::object Members(const string& text, const char* inside = nullptr);    // {..}, or what stands inside under a key
    static bool Contains(const string& text, const string& one);
    static vector<string> Without(const vector<string>& all, const vector<string>& some);
};
