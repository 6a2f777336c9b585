#pragma once
#include "resources/Markup.h"

/// Where an object stands: what `left`, `width`, `at` and the like say, as its rectangle or its place in the scene.
struct Placer {
    /// Everything on the object itself is filled; its children are not there yet.
    static void Place(Entity& entity, const Piece& piece, const Piece* above, FaultList& faults);
    /// Boxes that catch taps get the size of what is seen. The whole tree is there.
    static void FitBoxes(Entity& root, const Piece& piece);
};
