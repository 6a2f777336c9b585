/*
 * Declares the window that turns a stored fish into bait: a list whose entries carry nothing but a
 * fish id, and the control that fills it. Names, counts and stars are looked up when an entry
 * loads.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct BaseUnlockBtn;
struct FishUnit;
struct ItemIconBuildUIContainer;
struct LocalizationLabel;

struct FishingBaitFishUnitSelectData : SelectItemData {
    string fishId;
};
struct FishingBaitFishUnitSelectItemUI : PlaySelectItemUIAT<FishingBaitFishUnitSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClickUseAsLure();
    Ref<LocalizationLabel> carryCountLabel, typeLabel;
    Ref<ItemIconBuildUIContainer> typeStars;
    Ref<BaseUnlockBtn> turnToBaitBtnMask;
};
struct FishingBaitFishUnitSelectUI : GameSelectUIAT<FishingBaitFishUnitSelectItemUI, FishingBaitFishUnitSelectData> {};

/// A small fish from the basket goes on the hook, and larger ones come.
struct FishingBaitUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    // Builds the list from the storage as it is now; it does not follow later changes.
    void Open();
    Ref<FishingBaitFishUnitSelectUI> selectUI;
    Ref<LocalizationLabel> storageCountLabel;
    Ref<Entity> emptyTipLabel;
};
struct FishingBaitWindow : WindowOf<FishingBaitWindow, FishingBaitUIControl> {};
