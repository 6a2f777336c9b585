#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct FishingEquipLevelUpTipSelectUI;
struct FishingEquipmentPropSelectUI;
struct Image;
struct LocalizationLabel;
struct PropCurrencyList;

/// Their names are the tabs of the shop.
ENUM(FishingWindowTypeEnum, Rod, TempItem, RodLine, SlotItem);

struct FishingParam : Object, IUIParam {
    int selectIndex = 0;    // the slot to fit into
    FishingWindowTypeEnum type = FishingWindowTypeEnum::Rod;
};

/// Something for rod or line: to buy, to fit, to take off.
struct FishingBaseItemSelectData : SelectItemData {
    string itemId;    // of the shop
    int index = 0;    // the slot to fit into
};
struct FishingBaseItemSelectItemUI : PlaySelectItemUIAT<FishingBaseItemSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClickEquip();
    void OnClickUnEquip();
    void OnClickBuy();
    void EquipItem(int count);

    Ref<LocalizationLabel> count, cannotBuyLabel, buyOrUpgradeLabel, buyNeedItemCount, descLabel, itemNameLabel, itemValueLabel;
    Ref<Entity> unEquipBtn, equipBtn, buyBtn, cannotBuyTip, itemDetailHeaderPanel, maxLevelTip;
    List<Ref<Entity>> equippedTips;
    Ref<Image> buyNeedItemIcon;
    Ref<FishingEquipLevelUpTipSelectUI> levelUpSelectUI;
private:
    string itemId;          // what the offer gives
    int remainCount = 0;    // that are not fitted
};
struct FishingBaseItemSelectUI : GameSelectUIAT<FishingBaseItemSelectItemUI, FishingBaseItemSelectData> {};

/// All of one kind, from the first to the best.
struct FishingItemUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<FishingParam> param);
    Ref<LocalizationLabel> descLabel;
    Ref<FishingBaseItemSelectUI> gameSelectUI;
    Ref<PropCurrencyList> currencyList;
    Ref<FishingParam> fishingParam;
private:
    void LoadData();
};
struct FishingItemWindow : WindowOf<FishingItemWindow, FishingItemUIControl, FishingParam> {
    bool UseDnyBlur() const override { return true; }
};

struct FishingItemWindowV2Param : Object, IUIParam {
    FishingWindowTypeEnum type = FishingWindowTypeEnum::Rod;
    int selectIndex = 0;
};
/// What goes into a place of the rod: one button for each does all.
struct FishingItemUIControlV2 : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<FishingItemWindowV2Param> opened);
    Ref<FishingEquipmentPropSelectUI> selectUI;
    Ref<FishingItemWindowV2Param> param;
private:
    void LoadData();
};
struct FishingItemWindowV2 : WindowOf<FishingItemWindowV2, FishingItemUIControlV2, FishingItemWindowV2Param> {};
