#pragma once
#include "Accounts.h"
#include "Copies.h"
#include "Faults.h"
#include "Leaving.h"

/// A call as it came over the network.
struct Call {
    string method, path, query, body;
    string token, appId, timestamp, sign, clientTag;
    string address;                 // of the machine that calls
    string url;                     // at which it reached us
    bool isPacked = false;          // the body
    bool isLocal = false;           // it is who plays here alone
    optional<Password> password;    // hashed before; without it that is done on the way
    bool hasWaited = false;         // it was to be done later, and now is the time
};

struct Reply {
    int status = 200;
    string body;
    string type = "application/json;charset=utf-8";
    // By order of a scripted play:
    bool isHeld = false;      // no answer comes
    int64_t delay = 0;        // it comes so many milliseconds later
    bool isUndone = false;    // and what was asked for is done only then
};

/// Answers the calls of the games: the one place where accounts, rows, messages and rules meet.
struct Town {
    struct Options {
        string folder;
        bool asksRealNames = false;
    };
    explicit Town(const Options& options);

    Reply Answer(const Call& call);
    static Reply Failure();                         // what it did could not be kept
    static Reply Refuse(const Refusal& refusal);    // before there is a call to answer
    Reply AnswerMessage(
        const string& text, const Caller& caller, bool isTooMuch = false, bool hasWaited = false);    // over a WebSocket
    size_t MostBytes(const Call& call, bool isSignedIn);    // of the body that will follow
    string WhoCalls(const Call& call);                      // the account; empty for nobody
    static bool SendsCode(const Call& call);
    bool ChecksPassword(const Call& call);                   // of somebody of the house: strangers don't stand in the line for it
    optional<Password> PreparePassword(const Call& call);    // not yet hashed; empty when the call will be refused
    string Order(const string& line);                        // of the conductor of a scripted play: Town.Orders.cpp

    string folder;        // where its files lie
    json::object keys;    // "appId", "appKey", "masterKey": they mark the application and give no rights
    Database world;
    Accounts accounts;
    Tables tables;
    Faults faults;
    Messages messages;
    Leaving leaving;
    Copies copies;
    bool HasChanges() const { return world.HasChanges() || accounts.database.HasChanges(); }
    void Commit();    // of all calls since the last time. Before it, nobody may be answered
    bool HasWork() const { return copies.IsAtWork() || leaving.IsAtWork(); }             // that goes on between calls
    void Work() { copies.Go(), leaving.Go(); }                                           // a moment of it
    bool IsDamaged() const { return world.isDamaged || accounts.database.isDamaged; }    // beginning anew mends it

private:
    struct Visit {
        const Call& call;
        const json::object& body;
        Caller caller;
        optional<Statement> statement;
    };
    struct Door;
    static const vector<Door>& Doors();
    const Door* FindDoor(const Call& call);
    bool IsSigned(const Call& call);
    Password ReadPassword(const Call& call, const json::object& form, const Caller& caller);

    json::value Register(Visit& visit);
    json::value SignIn(Visit& visit);
    json::value SignInByPhone(Visit& visit);
    json::value SignInByToken(Visit& visit);
    json::value SignInOperator(Visit& visit);
    json::value SignOut(Visit& visit);
    json::value SendCode(Visit& visit);
    json::value ChangePhone(Visit& visit);
    json::value AccountInfo(Visit& visit);
    json::value DeletePlayer(Visit& visit);
    json::value CleanWords(Visit& visit);
    json::value ServerTime(Visit& visit);
    json::value Configuration(Visit& visit);
    json::value ChangeConfiguration(Visit& visit);
    json::value Keep(Visit& visit);
    json::value Track(Visit& visit);
    json::value RulesForMinors(Visit& visit);
    json::value Holiday(Visit& visit);
    json::value VerifyRealName(Visit& visit);
    json::value Execute(Visit& visit);
    json::value Classes(Visit& visit);
    json::value NotYet(Visit& visit);

    Tries giftCodes{10, 10 * Clock::Minute};
    int64_t requests = 0;
};
