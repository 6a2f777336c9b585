#pragma once
#include "graphics/Renderer.h"
#include "ui/BaseObject.h"

/// The tint of a footprint: its object is scaled to that, and the round corners keep their size.
struct FootprintTint : SpriteRenderer {
    void Draw(DrawList& list, const Brush& brush) override;
    Ref<Sprite> refused;    // striped, for who does not see the colour
};

/// Shows the one of its pictures that fits the building it stands on, as wide as that, at its foot.
struct FootprintPicture : BaseObject {
    void Fit();    // once it stands on its building
    List<Ref<Entity>> pictures;
    List<float> widths;        // in cells, the smallest first
    bool isAtFront = false;    // its own object is at the front edge already
};
