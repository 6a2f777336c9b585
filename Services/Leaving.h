#pragma once
#include "Accounts.h"
#include "Messages.h"

/// Who closes his account can come back for 15 days, and all is still there. Then nothing is left of him, and others lead his guild.
struct Leaving {
    Leaving(Accounts& accounts, Tables& tables, Messages& messages);

    void Begin(const Caller& caller);    // he has closed his account
    void End(const string& account);    // he is back
    void EraseDue();    // the services do nothing by themselves: this follows the first call of a day

private:
    void Erase(const string& account);

    Accounts& accounts;
    Tables& tables;
    Messages& messages;
};
