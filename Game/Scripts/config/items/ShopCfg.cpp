/*
 * Answers for each shop row how it is paid, how it looks, what a purchase gives and whether buying
 * makes sense. WhyClosed asks GetMostUseful first and the virtual WhatIsMissing second, so a kind
 * of shop with its own conditions overrides only the latter. Names and pictures come from ItemCfg,
 * while the player's level and belongings are asked from the modules on each call. Those modules
 * must therefore be set before the answers about closing are wanted.
 */
#include "config/items/ShopCfg.h"
#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "items/shop/ShopModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"

DESCRIBE(BaseShopItemVO, Object, ShopItemId, ShopTag, ShopItemName, LastShopItemId, UnlockLevel, CurrencyType, CurrencyTypeId,
    CurrencyValue, ShopItems, AdjustableQuantity, PurchaseQuantityLimit, PeriodicID);
DESCRIBE(ShopItemVO, BaseShopItemVO);
DESCRIBE(ShopItemCfg, BaseConfig);
DESCRIBE(MuseumShopVO, BaseShopItemVO);
DESCRIBE(MuseumShopCfg, BaseConfig);
DESCRIBE(BuildingMaterialsExcVO, BaseShopItemVO);
DESCRIBE(BuildingMaterialsExcCfg, BaseConfig);
DESCRIBE(ShopTagVO, Object, ShopTagId, ShopTagName, CurrencyIdList, PeriodicID);
DESCRIBE(ShopTagCfg, BaseConfig);
DESCRIBE(MonthlyCardVO, Object, MonthlyCardId, MonthlyCardName, NeedRMB, Duration, Price, LinkBuffId, BuyReward, DailyReward,
    LinkBuilding, LinkSkin, Desc);
DESCRIBE(MonthlyCardCfg, BaseConfig);

string BaseShopItemVO::ShopTagName() const { return ShopTagCfg::Instance()->GetData(ShopTag)->ShopTagName; }

/// Of a box so many as any of its things needs.
int BaseShopItemVO::GetMostUseful() const {
    constexpr int Endless = std::numeric_limits<int>::max();
    if (CurrencyType == ShopType::Building) return Endless;    // it gives houses
    // Stays 0 for a row without goods, which WhyClosed then takes as closed.
    int most = 0;
    for (auto& item : ShopItems) {
        const int need = ModuleControl::ItemModule->GetNeedFor(item->ItemId);
        // Rounds up: a need of 5 from boxes of 2 gives (5 + 2 - 1) / 2 = 3 purchases. An endless
        // need is passed on as it is, since adding to the largest int would overflow. Count
        // divides here, so it must not be 0.
        most = std::max(most, need == Endless ? need : (need + item->Count - 1) / item->Count);
    }
    return most;
}
string BaseShopItemVO::WhyClosed() const {
    // Only the first item decides between the two texts, "already owned" and "no longer of use".
    if (GetMostUseful() == 0) return Localized(ModuleControl::ItemModule->HasItem(GetItemId()) ? "已拥有" : "用不上了");
    return WhatIsMissing();
}
string BaseShopItemVO::WhatIsMissing() const {
    const bool isOpen = ModuleControl::ShopModule->IsShopItemLevelEnough(*this, ModuleControl::PlayerModule->GetLevel());
    return isOpen ? string() : Format(Localized("{0}级解锁"), UnlockLevel);
}
/// The better rods and lines come after those before them.
string ShopItemVO::WhatIsMissing() const {
    // Goods that are no fishing gear find nothing here and go straight to the level check. For
    // gear the missing forerunner is named first, even if the level is too low as well.
    const auto gear = FishingShopItemCfg::Instance()->FindFishingShopVOByItemId(GetItemId());
    if (gear && !gear->IsCanBuy()) return Format(Localized("需要{0}"), ModuleControl::ItemModule->GetItemName(gear->PreItemId));
    return BaseShopItemVO::WhatIsMissing();
}

string BaseShopItemVO::GetCurrencyItemId() const {
    switch (CurrencyType) {
    case ShopType::Diamond: return ItemId::Diamond;
    case ShopType::Shell: return ItemId::Shell;
    case ShopType::FishingMedal: return ItemId::FishingMedal;
    case ShopType::Item:
    case ShopType::Building: return CurrencyTypeId;
    // Money and points are no items; the empty id makes GetCurrencyIcon return null.
    default: return {};
    }
}
string BaseShopItemVO::GetCurrencyName() const {
    switch (CurrencyType) {
    case ShopType::Money: return Localized("免费");    // nothing here costs money
    case ShopType::Diamond: return Localized("钻石");
    case ShopType::Shell: return Localized("贝壳");
    case ShopType::FishingMedal: return Localized("奖牌");
    case ShopType::FishingPoint: return Localized("积分");
    case ShopType::Item:
    case ShopType::Building: return ItemCfg::Instance()->GetData(CurrencyTypeId)->Name;
    }
    // Every ShopType has a case above, so only a value outside the enum gets here.
    throw Error("{0} is paid with nothing known", ShopItemId);
}
Ref<Sprite> BaseShopItemVO::GetCurrencyIcon() const {
    const string id = GetCurrencyItemId();
    return id.empty() ? nullptr : ItemCfg::Instance()->GetData(id)->GetIcon();
}
Ref<Sprite> BaseShopItemVO::GetIcon() const {
    if (ShopItemId.empty()) return nullptr;
    // A picture named after the row goes before that of its first item. Looking for the file first
    // lets a row without its own picture fall through to the item's.
    if (const string own = "Icon/ShopIcon/" + ShopItemId; FindFile(own, ".png") || FindFile(own, ".svg"))
        return Load<Sprite>(own);
    return ShopItems.IsEmpty() ? nullptr : ItemCfg::Instance()->GetData(GetItemId())->GetIcon();
}
List<Ref<ItemCount>> BaseShopItemVO::GetGoods(int count) const {
    // Multiplies each count, so a box of 3 bought 4 times gives 12.
    return ShopItems.Select([=](auto& item) { return ItemCount::Of(item->ItemId, item->Count * count); });
}
