#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

/// What things are paid with.
ENUM(ShopType, Money, Diamond, Item, Shell, FishingMedal, FishingPoint, Building);

/// Something for sale.
struct BaseShopItemVO : Object {
    string ShopTagName() const;
    string GetCurrencyItemId() const;    // none for money and points
    string GetCurrencyName() const;
    Ref<Sprite> GetCurrencyIcon() const;
    Ref<Sprite> GetIcon() const;
    string GetItemId() const { return ShopItems.IsEmpty() ? string() : ShopItems[0]->ItemId; }
    int GetMostUseful() const;               // more purchases than that are good for nothing
    string WhyClosed() const;                // what speaks against buying any; empty: nothing
    virtual string WhatIsMissing() const;    // that the player needs first, in the same words
    int GetPrice(int count) const { return ToInt(CurrencyValue * float(count)); }    // what is shown is what is taken
    List<Ref<ItemCount>> GetGoods(int count) const;

    string ShopItemId, ShopTag, ShopItemName;
    string LastShopItemId;         // comes only when that one is sold out
    bool IsDynamicItem = false;    // one of such a chain
    int UnlockLevel = 0;
    ShopType CurrencyType = ShopType::Money;
    string CurrencyTypeId;
    float CurrencyValue = 0;
    List<Ref<ItemCount>> ShopItems;    // what one purchase gives
    bool AdjustableQuantity = false;
    int PurchaseQuantityLimit = 0;    // 0: none
    string PeriodicID;                // begins the limit anew
};

/// The table of a shop, by its tabs, and rows that only this run knows.
template <class VO, class Cfg> struct BaseShopCfg : CSVConfig<VO, Cfg> {
    List<Ref<VO>> GetDatasByTag(const string& shopTagId) const { return ShopItemDic.Get(shopTagId); }
    Ref<VO> OnGetData(const string& key, Ref<VO> row) override {
        auto* own = _dictionary.Find(key);
        return own ? *own : row;
    }
    void BuildExVO(const List<Ref<VO>>& rows) {
        _dictionary.Clear();
        for (auto& row : rows) AddbuildeExVO(row);
    }
    void AddbuildeExVO(const Ref<VO>& row) { _dictionary[row->ShopItemId] = row; }

    void OnParserEndHandle() override {
        ShopItemDic.Clear();
        List<string> followed;
        for (auto& row : this->ConfigList()) {
            ShopItemDic[row->ShopTag].AddOnce(row);
            if (!row->LastShopItemId.empty()) followed.AddOnce(row->LastShopItemId);
        }
        for (auto& row : this->ConfigList())
            row->IsDynamicItem = !row->LastShopItemId.empty() || followed.Contains(row->ShopItemId);
    }
    Dictionary<string, List<Ref<VO>>> ShopItemDic;
    Dictionary<string, Ref<VO>> _dictionary;
};

struct ShopItemVO : BaseShopItemVO {
    string WhatIsMissing() const override;
};
struct ShopItemCfg : BaseShopCfg<ShopItemVO, ShopItemCfg> {
    static constexpr const char* File = "Config/Item/ShopItem";
};
struct MuseumShopVO : BaseShopItemVO {};
struct MuseumShopCfg : BaseShopCfg<MuseumShopVO, MuseumShopCfg> {
    static constexpr const char* File = "Config/Item/MuseumShop";
};
struct BuildingMaterialsExcVO : BaseShopItemVO {};
struct BuildingMaterialsExcCfg : BaseShopCfg<BuildingMaterialsExcVO, BuildingMaterialsExcCfg> {
    static constexpr const char* File = "Config/Item/BuildingMaterialsExc";
};

struct ShopTagVO : Object {
    string ShopTagId, ShopTagName;
    List<string> CurrencyIdList;
    string PeriodicID;
};
struct ShopTagCfg : CSVConfig<ShopTagVO, ShopTagCfg> {
    static constexpr const char* File = "Config/Item/ShopTag";
};

struct MonthlyCardVO : Object {
    string MonthlyCardId, MonthlyCardName, NeedRMB, Duration;
    int Price = 0;    // yuan
    List<string> LinkBuffId;
    List<Ref<ItemCount>> BuyReward, DailyReward;
    string LinkBuilding, LinkSkin, Desc;
};
struct MonthlyCardCfg : CSVConfig<MonthlyCardVO, MonthlyCardCfg> {
    static constexpr const char* File = "Config/MonthlyCard/MonthlyCard";
};
