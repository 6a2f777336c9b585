#pragma once
#include "figures/Clip.h"
#include "resources/Resources.h"

/// Named clips for the parts of an object, from a .anim file. The first one plays as soon as the animator is switched on.
///   state ToDay 3              its name and seconds; "loop" may follow
///     sun pos 0:0,-200 3:0,80   parts by their paths, "." is the object itself; else as in Clip. Degrees turn about z
///     title alpha 0:0 1:1
///     @3 call OnAnimationPlayEnd
struct AnimatorStates : Resource {
    struct State : Clip {
        bool loop = false;
    };
    void Read(string_view text);    // throws with all that is wrong
    std::vector<State> states;
};

struct Animator : Component {
    void OnEnable() override;
    void Update() override;

    /// From a share of its length, 0 to 1. False when there is no such state. All share one layer.
    bool Play(const string& state, int layer = 0, float start = 0);
    const string& StateName() const;    // that plays or has ended; empty when there is none
    bool HasEnded() const { return hasEnded; }

    Ref<AnimatorStates> states;
    float speed = 1;

private:
    void Show();
    int current = -1;
    float time = 0;
    bool isNew = false, hasEnded = false;
    std::vector<Weak<Entity>> parts;    // by the lines of the state
};
