#pragma once
#include "config/items/ShopCfg.h"
#include "events/EventCenter.h"
#include "items/ShopDiskData.h"
#include "modules/BaseModule.h"

/// Which table a thing for sale stands in.
ENUM(CfgShopType, NormalShop, BuildingMaterial, MuseumShop, FishingShop, GuildShop, AnimalSportShop);
NAMES(ShopTagId, Diamond, Discount, Item, Sport, Product, BattlePass, Debris, Fishing_Decorate);
NAMES(ShopItemId, (BuildingCard, "BuildProp_5111_1"));

struct ShopEvenName {
    static constexpr Event<> BoughtSearchProductStateChange = "BoughtSearchProductStateChange";
};

/// What the shops and the market offer, how often each thing may be bought, and the monthly card.
struct ShopModule : BaseModule {
    Ref<BaseShopItemVO> GetShopItemVO(const string& shopItemId, CfgShopType type = CfgShopType::NormalShop) const;
    int GetCanBuyCount(
        const string& shopItemId, CfgShopType type = CfgShopType::NormalShop);    // in this period; asks only for limited ones
    bool HasCountToBuy(const string& shopItemId, CfgShopType type = CfgShopType::NormalShop);
    void AddBuyCount(const string& shopItemId, int count) { ShopDiskData()->AddBoughtCount(shopItemId, count); }
    bool IsShopItemLevelEnough(const BaseShopItemVO& row, int level) const { return level >= row.UnlockLevel; }
    List<Ref<ShopItemVO>> GetShopItemVOsByConditions(List<Ref<ShopItemVO>> rows);    // of chains only those whose turn it is
    void OnShellNotEnoughJumpWindow(int shells, const Action<>& confirm, bool showAlert = false, bool hideOthers = true);

    // The market
    List<Ref<ShopItemVO>> GetProductShopItems();
    void RefreshProductShop();
    int UpdateProductListWithBuff() const;    // stalls, with those that a buff lends
    int GetProductCount() const { return ShopDiskData()->ProductCount; }
    int GetProductShopListCount() const { return ShopDiskData()->ProductShopList.Count(); }
    void UpdateProduceListWithBuff();
    void UpdateProductListCount();
    void AddProductShopItemCount();
    void CheckUnlockProductShopField(const Action<>& onConfirm);
    void UnlockProductShopField(const Action<>& onConfirm, int shells);

    // What somebody looks for the player
    void CheckResetSearchProduct();
    void SetBoughtSearchProduct(bool isBought);
    void CreateSearchProductData(const string& itemId);
    Ref<SearchProductData> GetSearchProductData() const { return ShopDiskData()->searchData; }
    bool IsSearchedProduct() const { return ShopDiskData()->isSearchedProduct; }
    bool IsBoughtSearchProduct() const { return ShopDiskData()->isBoughtSearchProduct; }

    /// Once a day while the player has the card, and with a new card at once; true when he has just got it.
    bool GiveDailyCardReward(bool isNewCard = false);

    Ref<EventCenter> ShopEventCenter = New<EventCenter>();
private:
    void AddStalls(int count);
};
