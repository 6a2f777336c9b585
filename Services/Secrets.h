#pragma once
#include "Basics.h"

/// What keeps passwords, tokens and codes safe.
struct Secrets {
    static string Token();                       // 32 random bytes; fits into an address unescaped
    static string Code();                        // six random digits
    static string Password();                    // for a person to type
    static string Digest(const string& text);    // SHA-256, for what is random already
    static string Hash(const string& password, const string& salt, int lanes);    // scrypt: slow on purpose, 40 ms for each lane
    static inline int lanes = 5;                                                  // of new hashes
    static bool AreEqual(const string& a, const string& b);                       // takes as long whatever differs
    static string Md5(const string& text);                                        // the game signs its calls with it
    static string Base64(const string& bytes);                                    // of the kind for addresses
};
