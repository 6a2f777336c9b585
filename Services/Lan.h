#pragma once
#include "Basics.h"

/// Play with other machines of the house. They know this one by its certificate, which the join code names.
struct Lan {
    string certificate, key;    // files
    string fingerprint;         // SHA-256 of the certificate

    explicit Lan(const string& folder);                     // makes both at the first time
    static string Address(bool leadsOut = false);           // of this machine, as others see it; perhaps only one with a way out
    static constexpr const char* OnlyHere = "127.0.0.1";    // while there is no network
    string JoinCode(int port, const json::object& keys) const;
};
