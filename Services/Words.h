#pragma once
#include "Basics.h"

/// Words that nobody should have to read.
struct Words {
    static string Clean(const string& text);    // with a star for each of their letters; byte-equal when there are none
};
