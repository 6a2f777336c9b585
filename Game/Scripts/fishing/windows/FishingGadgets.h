#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct BaseUnlockBtn;
struct ItemCount;
struct LocalizationLabel;
struct UIColorItem;

/// A gadget of the shop, with a button that buys and one that fits. Parts of the rod have one button for all.
struct FishingEquipmentPropSelectData : SelectItemData {
    string shopItemId;
    bool isInOneBtn = false;
    int selectIndex = 0;    // the slot of the rod
};
struct FishingEquipmentPropSelectItemUI : PlaySelectItemUIAT<FishingEquipmentPropSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClickBuy();
    void OnClickEquip();
    void OnClickBuyAndEquip();

    Ref<LocalizationLabel> countLabel, descLabel, priceLabel, equipBtnLabel, singleBtnLabel;
    Ref<BaseUnlockBtn> equipMaskBtn;
    Ref<UIColorItem> equipBtnColor, singleBtnColor;
    Ref<Entity> btnStyle_both, btnStyle_single, singleItemIcon, equippedFrameTip, buyBtn;
    bool isCanBuy = false, isEquipped = false;
    string itemId;
private:
    void OnEquip();
    void OnBought();
};
struct FishingEquipmentPropSelectUI : GameSelectUIAT<FishingEquipmentPropSelectItemUI, FishingEquipmentPropSelectData> {};

/// One that is taken along, or room for another. A tap puts it back.
struct FishingEquipmentPropEquippedSelectData : SelectItemData {
    Ref<ItemCount> itemCount;
};
struct FishingEquipmentPropEquippedSelectItemUI : PlaySelectItemUIAT<FishingEquipmentPropEquippedSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
};
struct FishingEquipmentPropEquippedSelectUI
    : GameSelectUIAT<FishingEquipmentPropEquippedSelectItemUI, FishingEquipmentPropEquippedSelectData> {};

/// The page of gadgets.
struct FishingEquipmentView_Prop : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<FishingEquipmentPropSelectUI> selectUI;
    Ref<FishingEquipmentPropEquippedSelectUI> equippedSelectUI;
private:
    void ShowAll();
};
