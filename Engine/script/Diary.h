#pragma once
#include "core/Core.h"

/// What the player of a story has met in all his games, each a line as "window MailWindow". It lies in his profile, as
/// stories go on over weeks.
struct Diary {
    static void Note(string_view kind, const string& name);
    static int Times(string_view kind, const string& name);
};

/// All that there is of a kind, beside the code that shows it. `tell unmet` names what nobody has noted, and what `met` lacks.
struct DiaryKind {
    DiaryKind(const char* kind, List<string> (*all)(), List<string> (*met)() = nullptr);
};
