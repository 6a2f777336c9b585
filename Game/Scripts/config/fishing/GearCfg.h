#pragma once
#include "config/items/ShopCfg.h"

struct ItemVO;

/// What fishing medals buy, and what it does for a cast.
struct FishingShopItemVO : BaseShopItemVO {
    bool IsUnlocked() const { return true; }
    bool IsCanBuy() const;
    bool IsNeedUnlockByScore() const { return UnlockScore > 0; }
    Ref<ItemVO> GetItemVO() const;
    Ref<Sprite> GetIcon() const;
    bool IsOnlyCanBuyOnce() const;
    bool IsAlreadyHave() const;
    string GetEffect() const;    // of a gadget, in a few words; else empty

    string Description;    // {0} stands for its ThrowDistance, {1} for its TakeupSpeed, {2} for its HookRange
    int Strength = 0;
    float ThrowDistance = 0;
    int ThrowSpeed = 0, TakeupSpeed = 0, BrokenValue = 0;
    int HookRange = 0;                             // so much farther fish notice the hook
    int UpgradeCount = 0;                          // the highest level
    float UpgradeDistance = 0, UpgradeLine = 0;    // by each level
    string UpgradeCurrencyId;
    int UpgradeCurrencyValue = 0;
    bool HideInShop = false;
    int UnlockScore = 0;
    string PreItemId;    // must be owned first
};
struct FishingShopItemCfg : BaseShopCfg<FishingShopItemVO, FishingShopItemCfg> {
    static constexpr const char* File = "Config/Fishing/FishingShopItem";
    Ref<FishingShopItemVO> FindFishingShopVOByItemId(const string& itemId);
    static string Describe(const ItemVO& item);    // what a gadget does stands in a second line
};
struct FishingShopTagVO : Object {
    string ShopTagId, ShopTagName;
};
struct FishingShopTagCfg : CSVConfig<FishingShopTagVO, FishingShopTagCfg> {
    static constexpr const char* File = "Config/Fishing/FishingShopTag";
};

struct FishingRodVO : Object {
    string RodId, RodName, Price;
    int Strength = 0, ThrowSpeed = 0, TakeupSpeed = 0;
    int Slot = 0;    // for so many devices
    string Description;
};
struct FishingRodCfg : CSVConfig<FishingRodVO, FishingRodCfg> {
    static constexpr const char* File = "Config/Fishing/FishingRod";
};

struct FishingShipVO : Object {
    string ShipId, ShipName;
    int MaxCarryCount = 0;
    float Speed = 0;
    int Distance = 0;    // from the port, in tens
    string UnlockArea;
};
struct FishingShipCfg : CSVConfig<FishingShipVO, FishingShipCfg> {
    static constexpr const char* File = "Config/Fishing/FishingShip";
};

/// A place for a friend who helps.
struct FishingAnimalSlotVO : Object {
    string SlotId;
    int UnlockLevel = 0;
    Ref<ItemCount> NeedItem;
};
struct FishingAnimalSlotCfg : CSVConfig<FishingAnimalSlotVO, FishingAnimalSlotCfg> {
    static constexpr const char* File = "Config/Fishing/FishingAnimalSlot";
};
