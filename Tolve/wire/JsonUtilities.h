#pragma once
#include "core/Core.h"

/// Texts on the wire and in the cache. Reads what stores really send: a comma too many, a line break in a text, an error page.
struct JsonUtilities {
    static Value Parse(const string& input);     // fields, or items
    static string Encode(const Value& value);    // compact; what JSON has no form for becomes null
};
