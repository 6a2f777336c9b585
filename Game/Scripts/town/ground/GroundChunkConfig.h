#pragma once
#include "resources/Resources.h"
#include "town/grid/Point2D.h"

/// A layer of painted ground: all grounds of one tag of the building table.
struct GroundChunkLayerConfig : Object {
    int LayerIndex() const;                                  // by the order in which its grounds are painted
    string buildingTagId;
};

/// Config/GroundChunkConfig.asset: the pieces into which the ground is cut, for drawing and for saving.
struct GroundChunkConfig : SettingsAsset {
    static Ref<GroundChunkConfig> Instance();
    Point2D WorldToChunkCoord(Point2D cell) const;           // the first cell of its chunk
    int GetLayerIndexByGroundId(const string& groundId) const;                          // 0: no painted ground
    int TileTextureSize() const;                             // pixels of a cell in a saved picture
    string ValidateConfig() const;                           // what is wrong; empty: nothing

    Point2D chunkSize{32, 32};                               // cells
    int atlasTextureSize = 2048, mobileAtlasTextureSize = 1024;                          // of a saved picture; the second one wins, if there is one
    string defaultGroundMaskTexturePath;
    List<Ref<GroundChunkLayerConfig>> layerConfigs;
};
