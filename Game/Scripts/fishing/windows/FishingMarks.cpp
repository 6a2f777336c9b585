/*
 * Keeps two small marks on buttons up to date: a lock on a feature that is not open yet, and a
 * hint that the rod or line can be upgraded. Both work alike: OnEnable listens for whatever could
 * change the answer and checks once at the start, and the check simply shows or hides an entity.
 */
#include "fishing/windows/FishingMarks.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FishingButtonUnlockState, BaseObject, unlockId, notUnlock, unlockByBuilding, buildingId, onClick, OnClick);
DESCRIBE(FishingItemUpgradeTip, BaseObject, ItemType, child);

void FishingButtonUnlockState::OnEnable() {
    BaseObject::OnEnable();
    Listen(ObjectStateModule->OnChangedStateDataHandle, {this, [this](string, int) { CheckIsCanUnlock(); }});
    CheckIsCanUnlock();
}
void FishingButtonUnlockState::CheckIsCanUnlock() {
    // With unlockByBuilding the lock depends on the number of placed buildings alone: 0 shows it,
    // 1 or more hides it. Otherwise the state of unlockId decides.
    notUnlock->SetActive(
        unlockByBuilding ? PlayerModule->GetPlaceBuildingObjectCount(buildingId) == 0 : !ObjectStateModule->IsUnlock(unlockId));
}
void FishingButtonUnlockState::OnClick() {
    if (ObjectStateModule->IsUnlock(unlockId)) onClick();
    else TopMiddleMessage::Show("该功能未解锁……");
}

void FishingItemUpgradeTip::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnLevelUpItem, {this, &FishingItemUpgradeTip::Check});
    Listen(FishingModule->FishingEvent, FishingEventName::OnEquipItem, {this, [this](Ref<ItemCount>) { Check(); }});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { Check(); }});
    Check();
}
void FishingItemUpgradeTip::Check() {
    const auto can = [this](FishingUpgradeItemType type, const string& itemId) {
        // The order of the tests matters: an upgrade is asked about only for a kind this mark
        // covers and an id that is not empty. A mark set to Line never asks about the rod, and All
        // asks about the line only if the rod gives no hint.
        return (ItemType == type || ItemType == FishingUpgradeItemType::All) && !itemId.empty() &&
               FishingModule->IsCanLevelUpItem(itemId, false);
    };
    child->SetActive(can(FishingUpgradeItemType::Rod, FishingModule->GetCurrentFishingRodId()) ||
                     can(FishingUpgradeItemType::Line, FishingModule->GetFishingRodLinks()->lineId));
}
