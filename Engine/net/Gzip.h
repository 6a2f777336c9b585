#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Texts made small, as gzip does it: a save repeats itself, and takes a tenth. The services pack with it, too, so it
/// knows nothing else of the engine.
struct Gzip {
    static constexpr size_t Longest = size_t(64) << 20;

    static std::string Pack(std::string_view text);
    static std::optional<std::string> Unpack(std::string_view packed);    // none when it is damaged, or longer than that
    static size_t Size(std::string_view packed);                          // of the text, as it says; 0 when that can't be
    static bool IsPacked(std::string_view text) { return text.starts_with("\x1f\x8b"); }
};
