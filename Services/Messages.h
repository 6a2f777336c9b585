#pragma once
#include "Limits.h"
#include "Tables.h"

/// Chat channels and small events between players, asked for over their WebSockets.
struct Messages {
    explicit Messages(Tables& tables);
    void Prepare();

    json::object Answer(const json::object& request, const Caller& caller, bool isRefused = false);
    void Greet(const string& channel, const string& sender, const string& line);    // the first words in a new channel
    void Erase(const string& player);                                               // with all that he has said
    void Notify(const string& player);                                              // something new waits for him
    void Spread();                           // tells the events of a call that has succeeded
    string Waiting(const string& player);    // events not yet confirmed, as one text; empty when there are none

    /// An event has come for a player, who may be listening.
    std::function<void(const string& player, const string& text)> onEvent;
    std::function<set<string>()> whoPlays;    // just now; others look when they come

private:
    /// A channel is named after what it belongs to: "Island_" + id, "Guild_" + guild, "Friend_" + id + "_" + id.
    struct Channel {
        string id, name, kind, owner, other;
        int64_t endedAt = 0;    // disbanded; 0 while it lives
    };
    static Channel Parse(const string& name);
    optional<Channel> FindChannel(const json::object& body);
    void Check(const Channel& channel, const Caller& caller);          // may take part
    void CheckNew(const Channel& channel, const Caller& caller);       // may be the first there
    void CheckFriend(const Channel& channel, const Caller& caller);    // is one in the other's eyes
    void CheckOperation(const Channel& channel, int64_t type, const string& value, const Caller& caller);
    bool IsTrue(const Channel& channel, const vector<string>& notice, const Caller& caller);
    bool MayHide(const Channel& channel, const vector<string>& operation, const Caller& caller);
    void MakeRoom(const string& channel);

    string Found(const string& name);
    void Drop(const string& filter, const string& value);    // channels with all that was said there
    void Keep(const string& channel, const string& sender, int64_t type, const string& value, const string& content,
        const string& number = "");    // of its sender's game; accepted once

    json::value ChannelInfo(const json::object& body, const Caller& caller);
    json::value Join(const json::object& body, const Caller& caller);
    json::value Exit(const json::object& body, const Caller& caller);
    json::value Disband(const json::object& body, const Caller& caller);
    json::value Query(const json::object& body, const Caller& caller, json::object& additional);
    json::value Send(const json::object& body, const Caller& caller);
    json::value Contacts(const Caller& caller);
    json::value Tell(const json::object& body, const Caller& caller);
    json::value Confirm(const json::object& body, const Caller& caller);

    string EventText(const string& filter, const string& value);

    void CheckLine(string& line, const Caller& caller);    // what a player typed

    Tables& tables;
    Database& database;
    Flow lines{0.25, 4};         // that one player may say; the game waits five seconds after each
    Flow operations{1, 30};      // what his game says
    map<string, string> news;    // by event: for whom. Spread when the call has succeeded
};
