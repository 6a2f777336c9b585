#pragma once

struct BuildingSaveData;
struct LCUserData;
struct SLGDiskData;

/// Somebody else's island, as his save tells it: copies, never records of the player's own save.
struct VisitedTown : Object {
    Ref<LCUserData> host;
    Ref<BuildingSaveData> island;
    Ref<::SLGDiskData> production;
    bool isFriend = false;
};

/// The way there. FriendModule asks the services first, and leads home again.
struct Visit {
    static void Arrive(const Ref<VisitedTown>& town);    // from wherever he is, in one frame
};
