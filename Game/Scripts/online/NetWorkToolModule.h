#pragma once
#include "modules/BaseModule.h"
#include "online/BaseVokLCObject.h"

NAMES(NetWorkUIDKey, UserUIDNumber, BlueprintCode);

/// A counter that all players share.
struct LCUIDTable : BaseVokLCObject {
    LCUIDTable() : BaseVokLCObject(LCClassName::UIDTable) {}
    string UIDKey() const { return GetString("UIDKey"); }
    void UIDKey(const string& value) { SetString("UIDKey", value); }
    int UID() const { return GetInt("UID"); }            // the last number that was given out
    void UID(int value) { Set("UID", value); }
};

/// Gives out numbers, each of them once.
struct NetWorkToolModule : BaseModule {
    virtual Task<int> BuildUID(string counter);
};
