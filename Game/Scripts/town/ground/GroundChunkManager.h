#pragma once
#include "town/ground/GroundObjectSaveData.h"

struct GroundMap;

/// A cell and the grounds on it, the lowest first.
using GroundUpdate = std::pair<Point2D, List<Ref<GroundObjectBlendSaveData>>>;
/// What was painted on a cell before and is now, the lowest first.
struct GroundChange {
    Point2D cell;
    List<string> before, now;
};

/// Shows the island's ground, in pieces of many cells: who paints one only draws that piece anew.
struct GroundChunkManager : Object {
    static Ref<GroundChunkManager> Instance() { return InstanceOf<GroundChunkManager>(); }

    bool IsPointInValidMapArea(Point2D cell) const;
    void NotifyGroundObjectUpdate(Point2D cell, const List<Ref<GroundObjectBlendSaveData>>& grounds);
    void NotifyGroundObjectUpdateBatch(const List<GroundUpdate>& updates);
    bool IsChunkPointsInitialized(Point2D cell);             // it is shown already
    void ClearAllChunks();

    /// The layers that have changed are painted as pictures, which go to the services with the next save.
    Task<> MarkTexturesToSave(List<GroundChange> changes);

private:
    Ref<GroundMap> Picture();
    void AddKinds(GroundMap& made);
    unsigned SeenOf(const List<string>& groundIds) const;
    Weak<GroundMap> picture;
    Dictionary<string, unsigned> kinds;                      // each ground's bit in the picture
};
