#pragma once
#include "town/ground/BaseGroundObjectMap.h"

/// The ground of the town that is loaded.
struct GroundObjectMap : BaseGroundObjectMap {
    static Ref<GroundObjectMap> Instance();    // none while no town is loaded
    void OnAwake() override;
    void OnDestroy() override;
    void OnChangeBlueprint() { InitGroundMap(); }
    /// All cells that show the same ground as the first and hang together with it. An empty ground id: whatever lies there.
    void RecursionCollect(string groundId, Point2D start, List<Point2D>& result) const;
    List<Ref<GroundObjectSaveData>> GetGroundObjectsByPoints(const List<Point2D>& cells) const;
};
