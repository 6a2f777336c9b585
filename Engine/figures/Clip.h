#pragma once
#include "core/Core.h"

/// What a line of keys changes.
ENUM(Channel, Rotation, Position, Scale, Picture, Color, Alpha, Active);

/// Values at times, "0:-20 0.4:20". Between two keys all eases in and out, or goes on evenly; texts change at once.
struct Keys {
    Vector4 At(float time) const;
    int IndexAt(float time) const;    // of the last key that has come; the first one also counts before its time

    std::vector<float> times;
    std::vector<Vector4> values;
    std::vector<string> texts;    // of pictures, instead of values
    bool isEven = false;
};

struct KeyLine {
    string target;    // a bone, a picture's place, or an object below
    Channel channel;
    Keys keys;
};

/// What a clip does on its way: it calls a method of its object by name, or tells whoever listens.
struct KeyedCall {
    float time = 0;
    string name;
    string argument;
    bool isEvent = false;
};

/// A named piece of motion, as .skel and .anim files write it:
///   leg rot 0:-20 0.4:20        degrees; also pos x,y[,z], scale x,y, color #rrggbb, alpha, active 0 or 1, show picture
///   leg move 0:-20,3,0 0.4:20   rot and pos in one: angle,x,y
///   leg rot even 0:-20 0.4:20   as fast at its keys as between them: a foot that stands on the ground
///   @0.5 call HoldStart         a method of the object's components or of those above, with a value if it takes one
///   @0.4 ShootInject fx01       an event
struct Clip {
    void Read(const std::vector<string>& words);    // one line; throws what is wrong with it

    string name;
    float seconds = 0;
    std::vector<KeyLine> lines;
    std::vector<KeyedCall> calls;    // by their times
};

/// The words of a line: "in quotes" is one, # or // begin a remark.
std::vector<string> WordsOf(string_view line);
float NumberOf(string_view word);    // throws when it is none

/// Runs a described method on the object's components, or else on the nearest above that has it. False when nobody has.
bool CallByName(const Ref<Entity>& object, string_view method, string_view argument = {});
