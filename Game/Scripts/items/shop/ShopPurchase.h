#pragma once
#include "items/shop/ShopModule.h"

/// One purchase, from the tap on "buy" to the thing in the store. It knows its row itself: the list it was chosen from
/// may have changed meanwhile.
struct ShopPurchase : Object, ModuleControl {
    static void Start(const string& shopItemId, CfgShopType type, int count, Action<> onBought = {});
    static string Question(const BaseShopItemVO& row, int count);    // whether to pay the price

    string shopItemId;
    CfgShopType type = CfgShopType::NormalShop;
    int count = 1;
    Action<> onBought;
private:
    Ref<BaseShopItemVO> Row() const { return ShopModule->GetShopItemVO(shopItemId, type); }
    bool IsPossible() const;    // the limit, the level, room for all of it; says why not
    void AskForShells();
    void Pay();
    void TellMissing() const;
    void Deliver();
};
