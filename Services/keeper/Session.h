#pragma once
#include "../Basics.h"

/// A keeper who has signed in with the operator's password. It comes from the terminal or standard input, never from the command
/// line, and neither it nor the token is written anywhere.
struct Session {
    explicit Session(const string& folder);    // of the services that run
    void SignIn(const string& password);

    struct Answer {
        string code, text;
    };    // "100": this would happen; "200": done; none: no answer came; all else is a refusal
    Answer Ask(const string& work, const json::object& form);

private:
    json::object Post(const string& path, const json::object& body);

    string address, port;
    json::object keys;
    string password, token;    // in memory alone
};
