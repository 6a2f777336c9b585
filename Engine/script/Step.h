#pragma once
#include "core/Core.h"

ENUM(ScriptTargetKind, None, Text, Name, Place, Point);

/// What a step is about: "开始游戏", LoginBtn in LoginWindow, cell 60,38, or 900,500 on a screen of 1920 x 1080 from its
/// upper left corner.
struct ScriptTarget {
    ScriptTargetKind kind = ScriptTargetKind::None;
    string text;      // the text, the name, the kind of place
    string detail;    // which place of that kind; the point
    string inside;    // a window, view or entry by its name, or an entry by a text that it shows
    bool isInsideText = false;
    string ToText() const;
};

/// One line of a script.
struct ScriptStep {
    string verb;    // empty: nothing to do
    List<ScriptTarget> targets;
    List<string> words;    // what is asked, or the plain words after the verb
    string comparison;     // = != < <= > >=
    string text;           // what is typed or expected
    bool isQuoted = false;
    float amount = 0;            // notches, seconds, how far apart the fingers end, which finger
    float within = 10;           // seconds
    bool isDisturbed = false;    // in its middle, by what `let trouble` has named

    /// Throws a sentence when the line is no step.
    static ScriptStep Parse(const string& line);
    static optional<float> ParseSeconds(const string& text);    // 0.5s 30s 2m 1h 40d
    /// Whether one of the texts that stand for a value is as expected. An empty list is "none".
    bool Fits(const List<string>& found) const;
};

/// From the conductor to a game. One line of JSON each.
struct Turn {
    string order;               // play, explain, ask, shot, player, seed, ahead, quit
    long long clock = 0;        // before the first of these frames, in ticks
    List<int> frames;           // how long each lasts, in ticks
    bool isNew = false;         // begin this step; else go on with the last one
    bool isWatching = false;    // plays frames for others
    bool hasNews = false;       // others have spoken to the services since its last turn
    ScriptStep step;
    List<ScriptTarget> habits;    // pressed whenever they can be
    string text;
};
struct TurnReply {
    bool isDone = false;
    long long played = 0;    // ticks
    bool hasQuit = false;
    bool hasSpoken = false;    // to the services
    string error;
    string text;
};
