#pragma once
#include "config/items/ItemCfg.h"
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct ItemConversionUIParam;
struct ItemConversionVO;
struct PropRequiredSelectData;
struct RequiredItemOpenData;

/// Where the player got something from.
ENUM(CurrencySourceType, Unknown, OrderReward, TradeReward, ActivityReward, DailyActivityReward, BattlePassReward,
    ShopPurchaseRMB, CurrencyConversion, SellItem, FriendGift, MailReward, AchievementReward, GachaCompensation, TaskReward,
    GuildReward, FishingReward, EveningPartyReward, SportsMeetingReward, AdventureReward, ProduceHarvest, MiningReward,
    MuseumReward, MatchThreeReward, MonthlyCardReward, SocialHelpReward, GachaReward, SystemInit, PackageUse, GMCommand = 99);
/// What it went into.
ENUM(CurrencyConsumptionType, Unknown, ShopBuyItem, CurrencyConversion, SpeedUp, UpgradeBuilding, Gacha, ResearchUpgrade,
    RemoveObstacle, BuyVIT, ExpandStorage, BuyBuildingSlot, FishingCost, Rename, UnlockFeature, BuyDecoration, OrderCost,
    CultivateCost);

struct ItemEventName {
    static constexpr Event<string> PropChanged = "PropChanged";    // how many of an item there are
    static constexpr Event<string> StartCountingItemTime = "StartCountingItemTime";
};

/// Everything that the player gets, has and gives away goes through here.
struct ItemModule : BaseModule {
    int GetItemCount(const string& itemId) const;
    int GetCoin() const { return GetItemCount(ItemId::Coin); }
    bool HasItem(const string& itemId) const { return GetItemCount(itemId) > 0; }
    Ref<ItemCount> GetHasItemCount(const string& itemId) const { return ItemCount::Of(itemId, GetItemCount(itemId)); }
    int GetSpendableCount(const string& itemId) const;    // of buildings only those in the store
    bool ItemEnough(const List<Ref<ItemCount>>& items) const { return GetMissing(items).IsEmpty(); }
    bool IsCurrencyItem(const string& itemId) const { return CurrencyItems.Contains(itemId); }
    Ref<ItemVO> GetItemVO(const string& itemId) const { return ItemCfg::Instance()->GetData(itemId); }
    string GetItemName(const string& itemId) const;
    Ref<Sprite> GetItemIcon(const string& itemId) const { return GetItemVO(itemId)->GetIcon(); }
    bool IsUnlockItem(const string& itemId) const;

    int GetRoomFor(const string& itemId) const;                // how many more the player may have
    int GetNeedFor(const string& itemId) const;                // how many more are good for something: ItemModule.Needs.cpp
    bool HasRoomFor(const string& itemId, int count) const;    // else the player hears of the limit
    bool HasRoomFor(const List<Ref<ItemCount>>& items) const;
    bool Fits(const List<Ref<ItemCount>>& items) const;    // the same without a word
    List<Ref<ItemCount>> WhatFits(
        const List<Ref<ItemCount>>& gift) const;    // a full shelf keeps nobody from the rest; the player hears of it
    /// A plan that he has already, and may have no other of, brings star stones, as at the fountain.
    List<Ref<ItemCount>> WhatTheyBring(const List<Ref<ItemCount>>& gifts) const;
    int WithBuff(const string& itemId, int count) const;    // coins and experience grow with the player's buffs
    void AddItem(string itemId, int count, bool withBuff = false);
    void AddItem(const string& itemId, int count, CurrencySourceType sourceType, const string& relatedId, bool withBuff = false) {
        RecordCurrencySource(itemId, count, sourceType, relatedId);
        AddItem(itemId, count, withBuff);
    }
    void AddItem(const Ref<ItemCount>& item) { AddItem(item->ItemId, item->Count); }
    void AddItem(const Ref<ItemCount>& item, CurrencySourceType sourceType, const string& relatedId = {}) {
        AddItem(item->ItemId, item->Count, sourceType, relatedId);
    }
    void AddItem(const List<Ref<ItemCount>>& items) {
        for (auto& item : List(items)) AddItem(item);
    }
    void AddItem(const List<Ref<ItemCount>>& items, CurrencySourceType sourceType, string relatedId = {}) {
        for (auto& item : List(items)) AddItem(item, sourceType, relatedId);
    }
    void HandOverBuildings();

    /// Takes all of it at once, or nothing: then the window of missing items opens, and `again` runs once the player
    /// has bought them there.
    /// Shells he may change diamonds for.
    bool Pay(const List<Ref<ItemCount>>& costs, Action<> again = {},
        CurrencyConsumptionType type = CurrencyConsumptionType::Unknown, const string& relatedId = {});
    List<Ref<ItemCount>> GetMissing(const List<Ref<ItemCount>>& costs) const;    // each item once, with the number that lacks

    // False, and nothing is taken, if there is not enough
    bool RemoveItem(const List<Ref<ItemCount>>& items, CurrencyConsumptionType consumptionType = CurrencyConsumptionType::Unknown,
        string relatedId = {});
    bool RemoveItem(const Ref<ItemCount>& item, CurrencyConsumptionType consumptionType = CurrencyConsumptionType::Unknown,
        const string& relatedId = {}) {
        return RemoveItem(List{item}, consumptionType, relatedId);
    }
    bool RemoveItem(const string& itemId, int count, CurrencyConsumptionType consumptionType = CurrencyConsumptionType::Unknown,
        const string& relatedId = {}) {
        return RemoveItem(ItemCount::Of(itemId, count), consumptionType, relatedId);
    }
    void RemoveAllItem(const string& itemId) { RemoveItem(itemId, GetSpendableCount(itemId)); }
    void ClearItem(const string& itemId);
    bool CostCoin(int count) { return RemoveItem(ItemId::Coin, count); }

    // Items that are seconds
    bool PayTime(float seconds, Action<> again = {});    // Pay, with the time that speeds things up
    bool CostItemTime(const string& itemId, float seconds);
    int ItemTimeToItemCount(const string& itemId, float seconds) const;

    // Items that end, and what money does: ItemModule.Limits.cpp
    void StartCountingItemTime(string itemId, int count);
    long long GetItemRemainTime(const string& itemId) const;    // seconds
    Task<long long> GetItemRemainTimeAsync(string itemId);      // by the clock of the services
    bool HasTimeRemainItem(const string& itemId) const;
    bool IsItemExpired(const string& itemId) const;
    bool IsTimeLimitItemRunning(const string& itemId) const { return HasTimeRemainItem(itemId) && !IsItemExpired(itemId); }
    List<string> GetAllTimeLimitedItems() const;
    List<string> GetAllTimeLimitedNotExpiredItems() const;
    void ResetExpiredItems();    // and all that still run: they begin with the next one
    void RecordCurrencySource(const string& itemId, int amount, CurrencySourceType sourceType, const string& relatedId) const;
    void RecordCurrencyConsumption(
        const string& itemId, int amount, CurrencyConsumptionType consumptionType, const string& relatedId) const;
    void PrintCurrencyFlowReport(const string& currencyId) const;
    void PrintAllCurrencyFlowReports() const;

    int GetSellItemCoin(const string& itemId, int count) const;
    bool SellItem(string itemId, int count);    // false: there are not so many
    bool BuyItem(const List<Ref<ItemCount>>& items,
        const Action<>& again = {});    // for shells; false: nothing has changed, and the player knows why
    int GetBuyPrice(const string& itemId, int count) const { return GetItemVO(itemId)->GetBuyPrice(count); }
    int GetBuyPrice(const List<Ref<ItemCount>>& items) const;
    bool CheckCanUseShellBuyItem(const string& itemId, int count) const {
        return GetItemCount(ItemId::Shell) >= GetBuyPrice(itemId, count);
    }
    bool CheckCanUseDiamondBuyItem(const string& itemId, int count) const {
        return GetItemCount(ItemId::Diamond) >= GetBuyPrice(itemId, count);
    }

    // Packs: ItemModule.Packs.cpp
    void UseItem(const string& itemId);
    void OnUseUniqueRandomPackItem(string itemId, int count);
    bool BringsNews(const string& packId, int count) const;    // some packs give only what the player doesn't have

    void ShowRequiredItemWindow(const Ref<RequiredItemOpenData>& data);
    Ref<::ItemDiskData> GetItemRecord() const { return ItemDiskData(); }
    static string RemoveNumbersAndCharacters(const string& input);

    // One thing for another, and where things come from: ItemModule.Sources.cpp
    Ref<ItemConversionVO> GetItemConversionVO(const string& itemId) const;
    Ref<ItemConversionVO> GetItemConversionVOByItemid(const string& itemId) const;
    bool IsItemCanBeConvert(const string& itemId) const { return bool(GetItemConversionVOByItemid(itemId)); }
    float GetConversionRatio(const string& needItemId, const string& targetItemId) const;
    Ref<ItemConversionUIParam> GetConversionWindowParam(const string& itemId, string needItemId, bool useSlider) const;
    int GetConvertTargetItemNeedCount(const Ref<ItemCount>& targetItem, float ratio) const;    // for those that lack
    int GetConvertTargetItemsNeedCount(const List<Ref<ItemCount>>& targetItems, float ratio) const;
    int GetHasConversionItemCount() const { return GetItemCount(ItemId::Mushroom); }
    bool CheckConvertItemEnough(const Ref<ItemCount>& targetItem, bool triggerFailure, int convertionCount) const;
    void OnConversionFail(const string& needItemId) const;
    List<Ref<PropRequiredSelectData>> GetItemSourceData(const Ref<ItemVO>& item, int count, bool showBuy) const;
    void CheckConversionItemSourceBtn(const Ref<ItemVO>& item, const List<Ref<PropRequiredSelectData>>& sourceDatas) const;

    Ref<EventCenter> ItemEventCenter = New<EventCenter>();
    List<string> CurrencyItems{ItemId::Coin, ItemId::Shell, ItemId::Diamond};

private:
    static bool IsBuildingItem(const ItemVO& item) {
        return HasAny(item.ItemType, ItemType(int(ItemType::Building) | int(ItemType::BuildingBlueprint)));
    }
    string LinkedBuilding(const string& itemId) const;    // told in the log when there is none
    void AddBuilding(string itemId, int count);
    void BeginLimit(const string& itemId, int count);
    void Take(string itemId, int count);
    void Ask(const List<Ref<ItemCount>>& missing, Action<> again, float seconds = 0) const;
    void Changed(const string& itemId, const char* statistic, int count);
};
