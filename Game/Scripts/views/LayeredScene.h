#pragma once
#include "ui/BaseObject.h"

/// A picture in layers that covers the whole screen. Each child gives way a little as the player looks about: near ones
/// more than far ones.
struct LayeredScene : BaseObject {
    void Update() override;
    Vector2 size{2400, 1080};    // that the layers are drawn for
    List<float> shares;          // of the view's movement, one for each child
    float reach = 32;            // how far the nearest goes to each side
private:
    Vector2 look{0};    // -1 to 1
};
