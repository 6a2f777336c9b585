#pragma once
#include "resources/Resources.h"
#include "town/grid/Point2D.h"

/// Config/GroundChunkConfig.asset: the pieces into which the ground is cut for drawing.
struct GroundChunkConfig : SettingsAsset {
    static Ref<GroundChunkConfig> Instance();
    string ValidateConfig() const;    // what is wrong; empty: nothing

    Point2D chunkSize{32, 32};    // cells
    string defaultGroundMaskTexturePath;
};
