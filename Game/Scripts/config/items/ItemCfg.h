#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

/// What an item is: one flag each. The last four are masks to ask with.
ENUM(ItemType, None = 0, Product = 1, Currency = 2, BuildingMaterial = 4, RMBItem = 8, CultivateItem = 16, FishingItem = 32,
    Integral = 64, TimingItem = 128, TimeLimitedItem = 256, DateLimitedItem = 512, BattlePass = 1024, RandomPackage = 2048,
    ChoosePackage = 4096, Building = 8192, UniqueRandomPack = 16384, BuildingBlueprint = 32768, Package = 23036,
    TimeLimited = 768, FloatItem = 896, UseItem = 22528);

/// Items that the game knows by their id. "Level" stands for the player's level where an item could stand.
NAMES(ItemId, (Exp, "5003"), (Coin, "5001"), (Shell, "5002"), (Diamond, "5006"), (JumpTime, "5201"), (BuildingCard, "5202"),
    (CharacterCard, "5203"), (Livability, "5004"), (FriendShipCoin, "5005"), (Medal_AnimalSportsMeeting, "5207"),
    (FishingMedal, "5208"), (AquariumTicket, "8510"), (Column, "5104"), (Beam, "5105"), (Woodenwall, "5106"), Level,
    (BuffPoint, "5009"), (MonthlyCard, "5007"), (Mushroom, "5300"), (AdventureBadge1, "5321"), (AdventureBadge2, "5322"),
    (AdventureBadge3, "5323"), (AdventureBadge4, "5324"), (Pickaxe, "5218"), (Bomb, "5219"), (PrimingDevice, "5220"),
    (Hammer, "5221"), (CrossBomb, "5222"), (Gloves, "5223"), (FishingMasterMedal, "5225"), (FishingCoin, "5226"),
    (BattlePass_Advanced, "9302"), (BattlePass_Top, "9303"), (BattlePass_Primary, "9301"), (BattlePassCurrency, "9401"),
    (OriginalStone, "10001"), (FossilCurrency, "5010"), (GuildIntegral, "5013"), (ActivityPoints, "5016"), (GuildCoin, "5224"),
    (AnimalStone, "5217"), (FishingAnimalSlot, "8601"));

/// Something that the player can own a number of.
struct ItemVO : Object {
    bool HasUpperLimit() const { return UpperLimit > 0; }
    float GetBuyPrice() const;    // diamonds
    int GetBuyPrice(int count) const;
    void GetItem() const;    // one for the player: a developer's button
    bool IsExpired() const { return isExpired; }
    void IsExpired(bool value) { isExpired = value; }
    int LimitTime_S() const { return LimitTime * 60; }
    long long GetLimitTime() const;    // seconds that it lasts from now; -1: for ever
    DateTime GetExpiredDateTime() const;
    bool GetIsTimeAdditive() const { return HasAny(ItemType, ::ItemType::TimeLimited) && IsTimeAdditive; }
    Ref<Sprite> GetIcon() const;

    string ItemId, Name, Desc;
    ::ItemType ItemType = ::ItemType::None;
    ::Rarity Rarity = ::Rarity::White;
    bool RemoveOnExpire = false;
    List<string> LinkBuff;          // begin when the player gets it
    int LimitTime = 0;              // minutes
    bool IsTimeAdditive = false;    // another one lasts longer
    string LimitDate;               // "2026-05-01 10:00"
    bool HideInStore = false;
    int UpperLimit = 0;
    List<Ref<ItemCount>> ItemList;    // what is inside
    bool isExpired = false;
    bool isWrapped = false;    // only a newer game knows what it is
};
struct ItemCfg : CSVConfig<ItemVO, ItemCfg> {
    static constexpr const char* File = "Config/Item/Item";
    /// Saves, letters and others in the guild may bring what only a newer game knows. It is kept, and shown as this.
    static Ref<ItemVO> Wrapped();
    Ref<ItemVO> OnGetData(const string&, Ref<ItemVO> row) override { return row && row->ItemId.empty() ? Wrapped() : row; }
    Ref<ItemVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    string GetRandomId(ItemType type) const;
    bool IsItemType(const string& itemId, ItemType mask) { return IsItemType(GetData(itemId)->ItemType, mask); }
    static bool IsItemType(ItemType a, ItemType b) { return HasAny(a, b); }
    bool IsBuffItem(const string& itemId) { return !GetData(itemId)->LinkBuff.IsEmpty(); }
    Ref<ItemVO> GetDataByName(const string& itemName);
    static string Several(const string& name, int count);    // "3 x Wheat", as each language writes it

    Dictionary<ItemType, List<string>> ItemTypeDic;
    Dictionary<string, string> itemNameLinkItemId;    // by the names in the table
};
