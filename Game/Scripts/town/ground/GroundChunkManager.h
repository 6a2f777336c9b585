#pragma once
#include "town/ground/GroundObjectSaveData.h"

struct GroundMap;

/// A cell and the grounds on it, the lowest first.
using GroundUpdate = std::pair<Point2D, List<Ref<GroundObjectBlendSaveData>>>;

/// Shows the island's ground.
struct GroundChunkManager : Object {
    static Ref<GroundChunkManager> Instance() { return InstanceOf<GroundChunkManager>(); }

    bool IsPointInValidMapArea(Point2D cell) const;
    void NotifyGroundObjectUpdate(Point2D cell, const List<Ref<GroundObjectBlendSaveData>>& grounds, bool isIniting);
    void NotifyGroundObjectUpdateBatch(const List<GroundUpdate>& updates, bool isIniting);
    bool IsChunkPointsInitialized(Point2D cell);             // it is shown already
    void ClearAllChunks();

    // While the player paints, it remembers what was there
    bool IsEditingGroundMode() const { return isEditingGroundMode; }
    void SetEditingGroundMode(bool isEditing);
    void RestoreAllBackupTextures();
    void ClearAllBackupTextures() { backups.Clear(); }

private:
    Ref<GroundMap> Picture();
    unsigned KindsOf(Point2D cell, const List<Ref<GroundObjectBlendSaveData>>& grounds) const;
    Weak<GroundMap> picture;
    Dictionary<string, unsigned> kinds;                      // each ground's bit in the picture
    Dictionary<Point2D, unsigned> backups;
    bool isEditingGroundMode = false;
};
