#pragma once
#include "core/Scene.h"

/// The place of an object that moves in fixed steps. It is seen between its last two: otherwise it would tremble beside
/// cameras and all else that moves in each frame. Only the steps themselves find it where it really is. Whoever else sets
/// it somewhere sets it there at once.
struct SteppedPlace {
    void Begin(Entity* of);    // in OnEnable
    void End();                // in OnDisable
private:
    friend struct SteppedPlaces;
    void Return();
    Entity* object = nullptr;
    Vector3 last{0}, step{0};    // in the world: before the next step; how far the latest one went
    Vector3 own{0}, shown{0};    // its localPosition: by its steps; as it is seen
};
