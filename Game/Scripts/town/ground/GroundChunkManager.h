#pragma once
#include "town/ground/GroundObjectSaveData.h"

struct GroundMap;
struct GroundObject;

/// A cell and the grounds on it, the lowest first.
using GroundUpdate = std::pair<Point2D, List<Ref<GroundObjectBlendSaveData>>>;

/// Shows the island's ground, in pieces of many cells: who paints one only draws that piece anew.
struct GroundChunkManager : Object {
    static Ref<GroundChunkManager> Instance() { return InstanceOf<GroundChunkManager>(); }

    bool IsPointInValidMapArea(Point2D cell) const;
    void NotifyGroundObjectUpdate(Point2D cell, const List<Ref<GroundObjectBlendSaveData>>& grounds);
    void NotifyGroundObjectUpdate(const Ref<GroundObject>& piece);    // it follows the ground of its cell from now on
    void NotifyGroundObjectUpdateBatch(const List<GroundUpdate>& updates);
    bool IsChunkPointsInitialized(Point2D cell);    // it is shown already
    void ClearAllChunks();
    void AddKinds(GroundMap& made);    // the grounds of the island, for a picture of it

private:
    Ref<GroundMap> Picture();
    unsigned SeenOf(const List<string>& groundIds) const;
    Weak<GroundMap> picture;
    Dictionary<Point2D, Weak<GroundObject>> pieces;
    Dictionary<string, unsigned> kinds;    // each ground's bit in the picture
};
