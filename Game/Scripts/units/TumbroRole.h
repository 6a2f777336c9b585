#pragma once
#include "units/SceneUnit.h"

/// The player's own figure. It greets nobody by itself.
struct TumbroRole : SceneUnit {
    void FadeTo(Vector3 place);    // too far to walk: it vanishes here and appears there
protected:
    void CheckIsMeet() override {}
    bool LivesHere() const override { return true; }
};
