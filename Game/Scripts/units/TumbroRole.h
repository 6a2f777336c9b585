#pragma once
#include "units/SceneUnit.h"

/// The player's own figure.
struct TumbroRole : SceneUnit {
    void FadeTo(Vector3 place);                              // too far to walk: it vanishes here and appears there
};
