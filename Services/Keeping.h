#pragma once
#include "Accounts.h"
#include "Tables.h"

/// One work of a keeper, in one transaction. It looks first and tells what it would do; it writes once he has said yes to exactly
/// that text. So what has changed meanwhile is shown to him again, and what was lost on its way isn't done twice.
struct Keeping {
    Keeping(Tables& tables, Accounts& accounts) : tables(tables), accounts(accounts), database(tables.database) {}
    static void Prepare(Database& world);
    static void Erase(Database& world, const string& player);    // he has closed his account

    /// Besides what the work needs stand in the form "job", the number of this wish, and "seen", the text that he has said yes to.
    /// Throws a Refusal with the code `NotYet` and the text that he has to see first.
    json::value Do(const string& work, const json::object& form);
    static constexpr const char* NotYet = "100";    // a question, and nothing that players ever read

private:
    void Tell(const string& line) { told += line + "\n"; }
    void Agree();    // ends the work here unless he has said yes to what was told. Only then it may write, and by these:
    string Add(const string& table, const map<string, json::value>& values, const string& id = "");    // its id
    void Change(const string& table, const string& id, const map<string, json::value>& values);
    void Remove(const string& table, const string& id);
    void Copy(const string& table, const string& id, const json::value& before, const json::value& after);    // for `undo`
    optional<json::object> Row(const string& table, const string& id);    // also of "Settings"

    json::object Player(const string& who);    // his row, by login name, public number or id
    string SaveOf(const string& player);    // the id of the row that his game finds; empty when there is none
    string NameOf(const string& table, const json::object& row);    // what a keeper calls it
    void TellChange(const string& column, const string& before, const string& after);
    json::object FindLetter(const string& which);
    vector<string> Receivers(const string& to);
    void ReplaceSave(const string& player, map<string, json::value> records);

    using Work = void (Keeping::*)(const json::object& form);
    static const map<string, Work>& Works();

    void Letter(const json::object& form);    // Keeping.Letters.cpp: letters, news, closing and opening, the game's version
    void AllLetters(const json::object& form);
    void Correct(const json::object& form);
    void News(const json::object& form);
    void Close(const json::object& form);
    void Open(const json::object& form);
    void Version(const json::object& form);
    void Season(const json::object& form);    // Keeping.Teams.cpp
    void Teams(const json::object& form);
    void
    Look(const json::object& form);    // Keeping.Rows.cpp: what players have done, their saves, rows that are in nobody's use
    void Saves(const json::object& form);
    void SaveBack(const json::object& form);
    void SaveCopy(const json::object& form);
    void MendStarts(const json::object& form);
    void MendRows(const json::object& form);
    void Done(const json::object& form);    // Keeping.cpp
    void Undo(const json::object& form);

    Tables& tables;
    Accounts& accounts;
    Database& database;
    string work, job, seen;
    string told;    // what he reads
    int copies = 0;
};
