#pragma once
#include "modules/BaseModule.h"
#include "online/BaseVokLCObject.h"

NAMES(NetWorkUIDKey, UserUIDNumber, BlueprintCode);

/// A counter that all players share.
struct LCUIDTable : BaseVokLCObject {
    LCUIDTable() : BaseVokLCObject(LCClassName::UIDTable) {}
    COLUMNS(string, UIDKey);
    COLUMNS(int, UID);    // the last number that was given out
};

/// Gives out numbers, each of them once.
struct NetWorkToolModule : BaseModule {
    virtual Task<int> BuildUID(string counter);
};
