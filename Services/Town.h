#pragma once
#include "Accounts.h"
#include "Faults.h"
#include "Messages.h"

/// A call as it came over the network.
struct Call {
    string method, path, query, body;
    string token, appId, timestamp, sign, clientTag;
    string address;    // of the machine that calls
    string url;    // at which it reached us
    bool isLocal = false;
};

struct Reply {
    int status = 200;
    string body;
    string type = "application/json;charset=utf-8";
    bool isHeld = false;    // no answer comes, by order of a scripted play
};

/// Answers the calls of the games: the one place where accounts, rows, messages and rules meet.
struct Town {
    struct Options {
        string folder;
        bool asksRealNames = false;
    };
    explicit Town(const Options& options);

    Reply Answer(const Call& call);
    static Reply Failure();    // what it did could not be kept
    Reply AnswerMessage(const string& text, const Caller& caller);    // over a WebSocket
    size_t MostBytes(const Call& call);    // of the body that will follow
    string Order(const string& line);    // of the conductor of a scripted play

    json::object keys;    // "appId", "appKey", "masterKey": they mark the application and give no rights
    Database world;
    Accounts accounts;
    Tables tables;
    Messages messages;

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
    void CheckSign(const Call& call);

    json::value Register(Visit& visit);
    json::value SignIn(Visit& visit);
    json::value SignInByPhone(Visit& visit);
    json::value SignInByToken(Visit& visit);
    json::value SignInOperator(Visit& visit);
    json::value SendCode(Visit& visit);
    json::value ChangePhone(Visit& visit);
    json::value AccountInfo(Visit& visit);
    json::value DeletePlayer(Visit& visit);
    json::value CleanWords(Visit& visit);
    json::value ServerTime(Visit& visit);
    json::value Configuration(Visit& visit);
    json::value ChangeConfiguration(Visit& visit);
    json::value Track(Visit& visit);
    json::value RulesForMinors(Visit& visit);
    json::value Holiday(Visit& visit);
    json::value VerifyRealName(Visit& visit);
    json::value Execute(Visit& visit);
    json::value Classes(Visit& visit);
    json::value NotYet(Visit& visit);

    Faults faults;
    Tries giftCodes{10, 10 * Clock::Minute};
    int64_t requests = 0;
};
