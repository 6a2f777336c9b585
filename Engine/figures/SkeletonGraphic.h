#pragma once
#include "figures/SkeletonComponent.h"
#include "ui/Graphic.h"

/// A figure in a window. Its foot stands on the pivot of its rectangle.
struct SkeletonGraphic : Graphic, SkeletonComponent {
    void Awake() override;
    void OnEnable() override { Enter(); }
    void OnDisable() override { Leave(); }
    void Draw(DrawList& list, const Brush& brush) override;
    const Component& Self() const override { return *this; }
    float Unit() const override { return SkeletonData::PictureUnits; }

    /// The rectangle around its present pose, in units of the figure; one is PictureUnits of the interface.
    Rect PoseBounds() const { return skeleton ? skeleton->Bounds() : Rect(); }

    string startingAnimation;
    bool startingLoop = true;

protected:
    void Begin() override;
    void MeshChanged() override { SetDirty(); }
};
