#pragma once
#include "town/grid/Point2D.h"

/// Where a thing of the player's stands. The saved map keeps these by unique id.
struct DynamicCellObjectSaveData : Object {
    Point2D point;
    V2D offset;
    string buildingObjectId, buildingSkinId;
    bool flip = false;
};

/// What has become of a thing that belongs to the island itself.
struct StaticCellObjectSaveData : Object {
    Point2D point;
    bool isRecovery = false;    // it was cleared or stored: the scene hides it
};
