#pragma once
#include "Database.h"
#include "Tries.h"

/// A password on its way. Hashing takes a fifth of a second, so it is done beside the calls of others.
struct Password {
    void Hash();
    string text;
    string account, salt, known;       // whose it should be, and what is stored about his; empty for nobody
    string hash;                       // of the text, as the known one was made
    string newSalt, newHash;           // for a new password, or one that is kept in an older way
    optional<Refusal> refusal = {};    // instead of all that
    bool isOperator = false;           // his was drawn, and nobody guesses it: strangers who try can't lock him out
};

/// Who may sign in, and who is signed in. Keeps passwords and tokens only as hashes, in a file that no statement of a
/// client reaches.
struct Accounts {
    Accounts(const string& file, bool asksRealNames);

    /// First comes the password: refused here are those who try too often. Then it is hashed.
    Password PasswordOf(const string& account, const string& text, bool isOperator, const Caller& caller);
    Password NewPassword(const json::object& form, const Caller& caller);

    void Register(const json::object& form, const Password& password, const Caller& caller);
    json::value SignIn(const Password& password, const Caller& caller);
    json::value SignInByPhone(const string& phone, const string& code, const Caller& caller);
    json::value SignInByToken(const string& token, const Caller& caller);
    json::value SignInOperator(const Password& password, const Caller& caller);
    void SignOut(const Caller& caller);
    void SignOutEverywhere(const string& account);
    string NewOperatorPassword();
    bool HasOperator();

    /// Who bears the token. It ends a month after the last use, and with the next sign-in elsewhere: then 401 with 720 or 450.
    Caller Identify(const string& token);
    bool IsSignedIn(const string& session);

    string SendCode(const string& phone, const string& account,
        const Caller& caller);    // the code itself, for this machine's own player
    void ChangePhone(const string& phone, const string& code, const Caller& caller);
    json::value Info(const Caller& caller);
    void Close(const Caller& caller);    // he is signed out; nothing of his is gone
    void Erase(const string& account);
    json::value VerifyRealName(const string& card, const string& name, const Caller& caller);    // his own, and once
    string Find(const string& idOrName);                                                         // the id; empty for nobody
    string Latest();                                                                             // who signed in last

    std::function<void(const string& session)> onEnded;
    std::function<void(const string& account)> checkEntry;                                        // refuses who may not come in
    std::function<void(const string& phone, const string& code, const string& from)> showCode;    // to the host, who passes it on

    Database database;
    const bool asksRealNames;

private:
    struct Code {
        string code;
        int64_t until = 0;
        int tries = 0;
    };
    void TakeCode(const string& phone, const string& code, const Caller& caller);
    json::value Start(const string& account, const Caller& caller);
    json::value Welcome(const string& account, const string& token);
    string Owner(const Password& password, const Caller& caller);
    string Owner(const string& phone);
    bool Knows(const string& account, const Caller& caller);    // he has played at this computer before

    map<string, Code> codes;    // by phone and computer, so that strangers can't spoil them; gone after a restart
    Tries failures{5, 5 * Clock::Minute}, failuresOfAddress{50, 5 * Clock::Minute}, failuresOfStrangers{20, 60 * Clock::Minute},
        hashes{60, Clock::Minute}, names{20, 10 * Clock::Minute}, sent{10, 5 * Clock::Minute}, sentToAll{40, 5 * Clock::Minute};
};
