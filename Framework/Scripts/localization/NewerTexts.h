#pragma once
#include "core/Core.h"

/// Where the texts of a language lie once a download has brought newer ones: gives "Game/Config/localize/localize_EN"
/// for the built-in file.
struct NewerTexts {
    static Func<string, string>& Place();
};
