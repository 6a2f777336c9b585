#pragma once
#include "Accounts.h"
#include "Tables.h"

/// One work of a keeper, in one transaction. It looks first and tells what it would do; it writes once he has said yes to exactly
/// that text. So what has changed meanwhile is shown to him again, and what was lost on its way isn't done twice.
struct Keeping {
    Keeping(Tables& tables, Accounts& accounts) : tables(tables), accounts(accounts), database(tables.database) {}
    static void Prepare(Database& world);
    static void Erase(Database& world, const string& player);    // he has closed his account

    /// Besides what the work needs stand in the form "job", the number of this wish, and "seen", the text that he has
    /// said yes to.
    /// Throws a Refusal with the code `NotYet` and the text that he has to see first.
    json::value Do(const string& work, const json::object& form);
    static constexpr const char* NotYet = "100";    // a question, and nothing that players ever read

private:
    void Tell(const string& line) { TellAll(line + "\n"); }
    void TellAll(const string& lines);     // whatever a player has written there: a terminal would obey some signs
    void TellWords(const string& text);    // what players will read, in English
    void Agree();    // ends the work here unless he has said yes to what was told. Only then it may write, and by these:
    string Add(const string& table, const map<string, json::value>& values, const string& id = "");    // its id
    void Change(const string& table, const string& id, const map<string, json::value>& values);
    void Remove(const string& table, const string& id);
    void Copy(const string& table, const string& id, const json::value& before, const json::value& after);    // for `undo`
    optional<json::object> Row(const string& table, const string& id);    // also of "Settings"

    json::object Player(const string& who);            // his row, by login name, public number or id
    static string OwnerOf(const json::object& row);    // whose row or save it is
    string SaveOf(const string& player);               // the id of the row that his game finds; empty when there is none
    string NameOf(const string& table, const json::object& row);    // what a keeper calls it
    static string Quoted(const string& text);                       // in English
    static string DayText(int64_t time);                            // 2026-06-01, or 2026-06-01 08:30
    static int64_t ReadDay(const string& text);                     // the same, still to come

    static constexpr const char* Settings = "Settings";    // is no table of the game
    using Work = void (Keeping::*)(const json::object& form);
    static const map<string, Work>& Works();

    // Keeping.Letters.cpp: letters and news
    void Letter(const json::object& form);
    void AllLetters(const json::object& form);
    void Correct(const json::object& form);
    void News(const json::object& form);
    void CheckCode(const string& code, const string& letter = "");    // that no other letter has it
    vector<string> Receivers(const string& to);
    json::object FindLetter(const string& which);

    // Keeping.Opening.cpp: who may come in
    void Close(const json::object& form);
    void Open(const json::object& form);
    void Contact(const json::object& form);
    void Version(const json::object& form);

    // Keeping.Teams.cpp: what all players share
    void Season(const json::object& form);
    void Teams(const json::object& form);

    // Keeping.Rows.cpp: what players have done, their saves, rows that nobody uses
    void Look(const json::object& form);
    void Saves(const json::object& form);
    void SaveBack(const json::object& form);
    void SaveCopy(const json::object& form);
    void ReplaceSave(const string& player, map<string, json::value> records);
    void MendStarts(const json::object& form);
    void MendRows(const json::object& form);

    // Keeping.Undo.cpp: what was done, and taking it back
    void Done(const json::object& form);
    void Undo(const json::object& form);
    struct Step {
        string table, row;
        json::value before, after;    // null: it wasn't there
    };
    vector<Step> StepsOf(const string& job);    // the last one first
    bool TellBack(const Step& step);            // false: there is nothing to take back
    void TellChange(const string& column, const string& before, const string& after);
    static string Shown(const string& text);    // a long one is only told apart
    void TakeBack(const Step& step);

    Tables& tables;
    Accounts& accounts;
    Database& database;
    string work, job, seen;
    string told;    // what he reads
    int copies = 0;
};
