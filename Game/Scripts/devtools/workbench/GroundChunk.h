/*
 * Describes a rectangular area of a GroundMap for developers in three ways: as text about its
 * layers and caches, as atlas pictures that can be saved to a folder, and as records of the
 * textures in a cell. The records are DebugTextureEntry objects in debugTextureEntries, found by
 * their cell. An entry holds lists of its own, so whoever edits the map has to call
 * InitializeDebugTextureMap again.
 */
#pragma once
#include "graphics/GroundMap.h"
#include "town/grid/Point2D.h"

struct Texture;

/// What was drawn for one cell, and of which grounds.
struct DebugTextureEntry : Object {
    DebugTextureEntry(Point2D position, const List<Ref<Texture>>& textures = {}) : position(position), textures(textures) {}
    void AddTexture(const Ref<Texture>& texture) {
        // Null is dropped, so an addition made here without a picture doesn't raise TextureCount.
        if (texture) textures.Add(texture);
    }
    bool RemoveTexture(const Ref<Texture>& texture) { return textures.Remove(texture); }
    void ClearTextures() { textures.Clear(); }
    int TextureCount() const { return textures.Count(); }
    // Replaces the whole list of names instead of adding to it.
    void UpdateBlendInfo(const List<string>& grounds) { blendGroundDatas = grounds; }
    Point2D position;
    List<Ref<Texture>> textures;
    List<string> blendGroundDatas;
};

/// Tells developers what a piece of a GroundMap is made of.
struct GroundChunk : Object {
    GroundChunk(const Ref<GroundMap>& map, GroundArea area) : map(map), area(area) {}

    // Cell by cell, while debugMode is on
    void InitializeDebugTextureMap();
    Ref<DebugTextureEntry> FindDebugTextureEntry(Point2D cell) const;
    Ref<DebugTextureEntry> GetOrCreateDebugTextureEntry(Point2D cell);
    void AddDebugTexture(Point2D cell, const Ref<Texture>& texture);
    List<Ref<Texture>> GetDebugTextures(Point2D cell) const;
    List<Ref<Texture>> GetDebugTexturesAtPosition(Point2D cell) const {
        // With debugMode off the answer is an empty list, even if debugTextureEntries still holds
        // entries.
        return debugMode ? GetDebugTextures(cell) : List<Ref<Texture>>();
    }
    Dictionary<Point2D, List<Ref<Texture>>> GetAllDebugTextures() const;
    bool ContainsDebugTexture(Point2D cell) const { return bool(FindDebugTextureEntry(cell)); }
    int GetDebugTextureMapCount() const { return debugTextureEntries.Count(); }
    void ClearDebugTextureMap() { debugTextureEntries.Clear(); }

    // All pictures of the grounds that lie here: "Layer0_0"
    Dictionary<string, Ref<Texture>> GetAllAtlasTextures() const;
    bool SaveAtlasTexture(const string& key, const string& path) const;
    int SaveAllAtlasTextures(
        const string& folder, const string& prefix, const Action<int, int, string>& progress = {}) const;    // how many

    string GetChunkInfo() const;
    string GetDetailedDebugInfo() const;
    string GetDebugModeInfo() const;
    string GetTextureCacheInfo() const;
    string GetDefaultTextureCacheInfo() const;
    string GetLayerInfo(int kind) const;
    // Only the corner counts, not the size: two areas that both begin at 0,0 share the name "0,0".
    string Name() const { return Format("{0},{1}", area.x, area.y); }

    // A bare flag: setting it neither fills nor empties debugTextureEntries, so
    // InitializeDebugTextureMap should follow each change.
    bool debugMode = false;
    List<Ref<DebugTextureEntry>> debugTextureEntries;
private:
    List<int> KindsIn(unsigned bits) const;
    List<int> Layers() const;    // which kinds lie here
    List<string> GroundsOf(Point2D cell) const;
    int DebugTextureCount() const;
    Ref<GroundMap> map;
    GroundArea area;
};
