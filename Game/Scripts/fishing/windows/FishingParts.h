/*
 * Declares the list of places on the rod, where each entry holds the part that is fitted, if there
 * is one, and offers to change it or take it off.
 */
#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct ItemInfoWindowParam; struct LocalizationLabel;

/// A place on the rod, and the part that is fitted there.
struct FishingSlotItemSelectData : SelectItemData {
    Ref<ItemCount> itemCount;
    // When set, the place is drawn as empty even if itemCount is there; a null itemCount has the
    // same effect without it.
    bool emptySlot = false;
};
struct FishingSlotItemSelectItemUI : PlaySelectItemUIAT<FishingSlotItemSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void OnClickCancel();
    Ref<Entity> unlockPanel, equipItemPanel;
    Ref<LocalizationLabel> itemDes;
};
struct FishingSlotItemSelectUI : GameSelectUIAT<FishingSlotItemSelectItemUI, FishingSlotItemSelectData> {};
