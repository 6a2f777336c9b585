#pragma once
#include "core/Core.h"

/// Where friends can walk: all surfaces without what obstacles take away. It is kept in tiles, which are made anew
/// beside the game when something changes there.
struct Navigation {
    /// The nearest point of the surface, at most so far away.
    static optional<Vector3> Sample(Vector3 point, float distance = 0.1f);
    /// The corners of the way, both ends included. Towards what can't be reached it ends as near as possible. Empty
    /// when the start is off the surface.
    static std::vector<Vector3> FindPath(Vector3 from, Vector3 to);
    /// Brings all tiles up to date now. Otherwise they follow some frames later.
    static void Refresh();
    static int Version();    // changes with the tiles
};

/// A flat piece of ground that can be walked on. Without a size it is what the mesh beside it shows.
struct NavMeshSurface : Component {
    void OnEnable() override;
    void OnDisable() override;
    Vector3 center{0};    // of a box whose outline, seen from above, is the ground
    Vector3 size{0};
private:
    friend struct NavigationTiles;
    std::shared_ptr<const std::vector<Vector3>> corners;    // three for each triangle; workers read them, too
};

/// Takes its box, seen from above, out of the surface as long as it is switched on and at rest.
struct NavMeshObstacle : Component {
    void OnEnable() override;
    void OnDisable() override;
    Vector3 center{0};
    Vector3 size{1};
    bool carving = true;
    bool carveOnlyStationary = true;
    float carvingMoveThreshold = 0.1f;
    float carvingTimeToStationary = 0.5f;
private:
    friend struct NavigationTiles;
    std::vector<Vector2> outline;    // x and z of what is carved now; empty: nothing
    Vector3 place{0};                // where it was last seen
    Vector3 carvedCenter{0}, carvedSize{0};
    double restSince = 0;
};

/// Walks on the surface. It never turns its object.
struct NavMeshAgent : Component {
    void OnEnable() override;    // puts it on the surface, if that is near
    void OnDisable() override;
    void Update() override;

    float speed = 3.5f;
    float stoppingDistance = 0;
    bool isStopped = false;    // rests with its path

    /// It has a path from this call on. One that leads nowhere is given up in the next frame.
    bool SetDestination(Vector3 point);
    void ResetPath();
    /// Puts the object there, also while the agent is switched off. False when there is no surface.
    bool Warp(Vector3 point);
    bool IsOnNavMesh() const { return isOnSurface; }
    bool PathPending() const { return false; }    // paths are found at once
    bool HasPath() const { return !corners.empty(); }
    float RemainingDistance() const;
    int CornerCount() const { return int(corners.size()); }    // still ahead, its own place included
    Vector3 SteeringTarget() const;                            // the next corner
    Vector3 Destination() const { return destination; }

private:
    void Find();
    std::vector<Vector3> corners;    // the first is where it stands
    Vector3 destination{0};
    int version = 0;    // of the surface when the path was found
    bool isOnSurface = false;
};
