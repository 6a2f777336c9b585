#pragma once
#include "online/BaseVokLCObject.h"

NAMES(WateringDataKey, (UserName, "UserUId"), WateredUserUId, (FarmUId, "FarmUId"));

struct FarmUIdData : Object {
    List<string> UIds;
};

/// Which fields of a player somebody has watered, and nobody has reaped since.
struct LCWateringData : BaseVokLCObject {
    LCWateringData() : BaseVokLCObject(LCClassName::FriendShipWateringData) {}
    COLUMNS(string, (userUId, "UserUId"), (wateredUserUId, "WateredUserUId"));
    COLUMNS(Ref<FarmUIdData>, (farmUId, "FarmUId"));
};
