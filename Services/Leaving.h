#pragma once
#include "Accounts.h"
#include "Messages.h"
#include <chrono>

/// Who closes his account can come back for 15 days, and all is still there. Then nothing is left of him, and others
/// lead his guild.
/// Only days on which somebody plays count: a clock that is wrong for an hour brings one of them at most.
struct Leaving {
    Leaving(Accounts& accounts, Tables& tables, Messages& messages);

    void Begin(const Caller& caller);    // he has closed his account
    void End(const string& account);     // he is back
    void CountDay();                     // somebody plays today
    bool IsAtWork() const { return !due.empty(); }
    void Go();    // erases one of those whose days are over: others are waiting

private:
    void Erase(const string& account);

    Accounts& accounts;
    Tables& tables;
    Messages& messages;
    vector<string> due;
    std::chrono::steady_clock::time_point next;    // when the next one goes
};
