#pragma once
#include "core/Scene.h"

/// On a scrolling list: while all entries are seen, they share out the room of its bar.
struct BarRoom : Component {
    void LateUpdate() override;
    float room = 40;
    bool moves = false;    // entries of a fixed width do not widen, they go to the middle
private:
    int framesFree = 0;
    bool isTaken = false;
};
