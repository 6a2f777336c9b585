#pragma once
#include "core/Core.h"

/// Texts made small, as gzip does it: the save repeats itself, and takes a tenth.
struct Gzip {
    static constexpr size_t Longest = size_t(64) << 20;

    static string Pack(string_view text);
    static optional<string> Unpack(string_view packed);          // none when it is damaged, or longer than that
    static bool IsPacked(string_view text) { return text.starts_with("\x1f\x8b"); }
};
