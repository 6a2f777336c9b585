#pragma once
#include "Basics.h"

/// Texts made small, as gzip does it: a save repeats itself, and takes a tenth.
struct Packed {
    static string Pack(string_view text);
    static size_t Size(string_view packed);    // of the text, as it says; 0 when this is no such thing
    static optional<string> Unpack(string_view packed);    // none when it is damaged, or longer than it says
};
