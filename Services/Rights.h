#pragma once
#include "Tables.h"

/// A write on its way: what is stored, what is asked for, and who asks. Rights take away what this caller may not change.
struct Change {
    Tables& tables;
    const Caller& caller;
    const Table& table;
    const json::object* old;            // none for a new row
    map<string, json::value> values;    // by column
    set<string> joined = {};            // columns that keep what others wrote: they can't be stale
    string sameAs = {};                 // for a new row: the id of one that says the same already
    bool isSeen = true;                 // it moves "updatedAt", by which others see who is online

    string Old(const string& column) const { return old ? TextOf(*old, column) : ""; }
    string New(const string& column) const;    // the old one where nothing is asked for
    bool Has(const string& column) const { return values.contains(column); }
    bool IsOwn() const { return old && Tables::Belongs(table, *old, caller.id); }
    bool IsMine() const;    // or will be
    void Drop(const string& column) { values.erase(column); }
    void Join(const string& column, const json::value& value);
    void Give(const string& column, const json::value& value);    // whatever was asked for
};

/// What players may see and change of each table. Operators may do everything, and are never asked.
struct Rights {
    static string Visible(const Table& table,
        const Statement* statement);                                  // a condition in SQL; ?1 is the caller, ?2 a gift code
    static string Shown(const Table& table, const string& column);    // what stands in a column, likewise
    static bool Hide(Tables& tables, const Table& table, json::object& row,
        const Caller& caller);    // false: not even that it exists
    static constexpr const char* VisitedRecords =
        "('DataFactory_BuildingDiskData', 'DataFactory_SLGDiskData')";    // what a visitor loads
    static string GiftCode(const Statement& statement);                   // the one that a query asks for, or empty
    static void Check(Change& change);                                    // column by column, then the row
    static void CheckDelete(const Change& change);
};

/// JSON that is stored here. What does not read as expected is empty.
struct Lists {
    static vector<string> Texts(const string& text);    // ["a","b"]
    static json::array Entries(const string& text);
    static json::object Members(const string& text, const char* inside = nullptr);    // {..}, or what stands inside under a key
    static bool Contains(const string& text, const string& one);
    static vector<string> Without(const vector<string>& all, const vector<string>& some);
};

/// Who may change a column, and by how much: the rules of Schema.
namespace May {
void Owner(Change& change, const string& column);           // of the row. Wishes of others are left out: defaults travel along
void Nobody(Change& change, const string& column);          // the services fill it
void AtFirst(Change& change, const string& column);         // whoever makes the row
void PublicNumber(Change& change, const string& column);    // once, and the services have drawn it
void PlanCode(Change& change, const string& column);        // likewise

// What others leave in a player's row
void OneMore(Change& change, const string& column);
void OwnChannel(Change& change, const string& column);    // of the two, for himself
void OwnInvitations(Change& change, const string& column);
void OwnRewards(Change& change, const string& column);      // for the fields that the other has watered
void OwnerOrGuild(Change& change, const string& column);    // where he has applied

void WaitIsOver(Change& change, const string& column);    // the owner, once he may join a guild again

void FriendStep(Change& change, const string& column);      // each belongs to one of the two
void Gift(Change& change, const string& column);            // of a guild mate, once
void Watering(Change& change, const string& column);        // who waters adds, whose farm it is takes away
void OneselfAlone(Change& change, const string& column);    // in or out

// Of a guild. Who may not is told to read it again
void President(Change& change, const string& column);
void Successor(Change& change, const string& column);
void Members(Change& change, const string& column);
void Admins(Change& change, const string& column);
void Applicants(Change& change, const string& column);
void Notices(Change& change, const string& column);
void OwnPoints(Change& change, const string& column);
void FirstGroup(Change& change, const string& column);    // the services draw it

// The row as a whole
void OwnRow(Change& change);
void NewRow(Change& change);    // that is never changed
void OperatorsOnly(Change& change);
void CheckUser(Change& change);
void CheckSave(Change& change);
void CheckCounter(Change& change);
void CheckFriend(Change& change);
void CheckGuild(Change& change);
void CheckHelp(Change& change);
void CheckWatering(Change& change);
void CheckMail(Change& change);
void CheckMessage(Change& change);
void CheckTexture(Change& change);
void CheckPlan(Change& change);
void CheckTeam(Change& change);
void CheckPeriod(Change& change);
}
