#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

/// In front of a button's own actions: as long as its feature is locked, it shows a lock and says so.
struct FishingButtonUnlockState : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClick();

    string unlockId;                  // of ObjectStateModule
    Ref<Entity> notUnlock;            // the lock
    bool unlockByBuilding = false;    // then it is gone with the first building of this kind
    string buildingId;
    EventList<> onClick;
private:
    void CheckIsCanUnlock();
};

ENUM(FishingUpgradeItemType, All, Rod, Line);

/// The mark of something that could be better, and the medals are there.
struct FishingItemUpgradeTip : BaseObject, ModuleControl {
    void OnEnable() override;
    FishingUpgradeItemType ItemType = FishingUpgradeItemType::All;
    Ref<Entity> child;
private:
    void Check();
};
