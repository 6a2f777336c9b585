#pragma once
#include "Database.h"
#include "Tries.h"

/// Who may sign in, and who is signed in. Keeps passwords and tokens only as hashes, in a file that no statement of a client reaches.
struct Accounts {
    Accounts(const string& file, bool asksRealNames);

    void Register(const json::object& form, const Caller& caller);
    json::value SignIn(const string& account, const string& password, const Caller& caller);
    json::value SignInByPhone(const string& phone, const string& code, const Caller& caller);
    json::value SignInByToken(const string& token, const Caller& caller);
    json::value SignInOperator(const string& account, const string& password, const Caller& caller);
    string NewOperatorPassword();
    bool HasOperator();

    /// Who bears the token. It ends a month after the last use, and with the next sign-in elsewhere: then 401 with 720 or 450.
    Caller Identify(const string& token);
    bool IsSignedIn(const string& session);

    string SendCode(const string& phone, const string& account,
                    const Caller& caller);    // the code itself, for this machine's own player
    void ChangePhone(const string& phone, const string& code, const Caller& caller);
    json::value Info(const Caller& caller);
    void Delete(const Caller& caller);
    json::value VerifyRealName(const string& player, const string& card, const string& name, const Caller& caller);
    string Find(const string& idOrName);    // the id; empty for nobody
    string Latest();    // who signed in last

    std::function<void(const string& session)> onEnded;
    std::function<void(const string& phone, const string& code)> showCode;    // to the host, who passes it on

private:
    struct Code {
        string code;
        int64_t until = 0;
        int tries = 0;
    };
    void SpendHash(const Caller& caller);
    void TakeCode(const string& phone, const string& code, const Caller& caller);
    json::value Start(const string& account, const Caller& caller);
    json::value Welcome(const string& account, const string& token);
    string FindBy(const string& account, const string& password, bool isOperator, const Caller& caller);

    Database database;
    bool asksRealNames;
    map<string, Code> codes;    // by phone; gone after a restart
    Tries failures{5, 5 * Clock::Minute}, failuresOfAddress{50, 5 * Clock::Minute}, hashes{60, Clock::Minute},
        sent{10, 5 * Clock::Minute};
};
