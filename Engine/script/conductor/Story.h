#pragma once
#include "script/Step.h"

/// A step, and where it stands.
struct StoryLine {
    string file;
    int number = 0;
    string text;
    ScriptStep step;
    string Place() const { return Format("{0}:{1}", file, number); }
};

/// All steps of a script, with those that it includes. Throws all that is wrong with them, a line each.
List<StoryLine> ReadStory(const string& file);
