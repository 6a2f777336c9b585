#pragma once
#include "core/Core.h"

struct SdfText;

/// Lets the letters of a text come in one after another. Several of them on one text have names of their own.
struct TextMotion : Component {
    /// Plays the one of that name on an object, from its beginning.
    static void RestartTagged(const Ref<Entity>& object, string_view tag);
    void Restart();
    void OnEnable() override {
        if (playsAtOnce) Restart();
    }
    void LateUpdate() override;

    string tag;
    float duration = 0.35f;    // of each letter
    float delay = 0.04f;       // from one letter to the next
    float rise = 24;           // how far below its place a letter begins
    float swelling = 0.4f;     // how much smaller it is there
    Curve way;                 // from there to its place, 0 to 1
    bool playsAtOnce = true;
private:
    double start = -1;
};
