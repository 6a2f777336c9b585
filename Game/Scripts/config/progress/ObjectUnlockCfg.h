#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct Sprite;

/// A button or feature that opens later, and what opens it.
struct ObjectUnlockVO : Object {
    string GetDescription() const { return UnlockInfo.substr(UnlockInfo.rfind('/') + 1); }
    Ref<Sprite> GetIcon() const;
    int GetUnlockLevel() const;
    bool IsUnlocked() const;
    string GetMissingBuilding() const;    // what has to be built before it opens; empty: nothing

    string UnlockId;
    string UnlockInfo;    // "group/name"
    string LinkBuilding, UnlockTaskId;
    int UnlockLevel = 0;
    string Description, IconRes;
};
struct ObjectUnlockCfg : CSVConfig<ObjectUnlockVO, ObjectUnlockCfg> {
    static constexpr const char* File = "Config/Task/objectUnlock";
    void OnParserEndHandle() override;
    List<Ref<ObjectUnlockVO>> GetUnlockObjectByLevel(int level) const { return UnlockObjectByLevel.Get(level); }
    Dictionary<int, List<Ref<ObjectUnlockVO>>> UnlockObjectByLevel;
};
