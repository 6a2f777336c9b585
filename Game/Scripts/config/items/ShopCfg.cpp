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

string BaseShopItemVO::WhyClosed() const {
    const bool isOpen =
        !IsDynamicItem || ModuleControl::ShopModule->IsShopItemLevelEnough(*this, ModuleControl::PlayerModule->GetLevel());
    return isOpen ? string() : Format(Localized("{0}级解锁"), UnlockLevel);
}
/// Of rods, lines and their parts one is enough, and the better ones come after those before them.
string ShopItemVO::WhyClosed() const {
    const auto gear = FishingShopItemCfg::Instance()->FindFishingShopVOByItemId(GetItemId());
    if (gear && gear->IsAlreadyHave()) return Localized("已拥有");
    if (gear && !gear->IsCanBuy()) return Format(Localized("需要{0}"), ModuleControl::ItemModule->GetItemName(gear->PreItemId));
    const bool isGood = CurrencyType != ShopType::Building && ShopItems.Count() == 1;
    if (isGood && ModuleControl::ItemModule->GetRoomFor(GetItemId()) == 0) return Localized("已拥有");
    return BaseShopItemVO::WhyClosed();
}

string BaseShopItemVO::GetCurrencyItemId() const {
    switch (CurrencyType) {
    case ShopType::Diamond: return ItemId::Diamond;
    case ShopType::Shell: return ItemId::Shell;
    case ShopType::FishingMedal: return ItemId::FishingMedal;
    case ShopType::Item:
    case ShopType::Building: return CurrencyTypeId;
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
    throw Error("{0} is paid with nothing known", ShopItemId);
}
Ref<Sprite> BaseShopItemVO::GetCurrencyIcon() const {
    const string id = GetCurrencyItemId();
    return id.empty() ? nullptr : ItemCfg::Instance()->GetData(id)->GetIcon();
}
Ref<Sprite> BaseShopItemVO::GetIcon() const {
    if (ShopItemId.empty()) return nullptr;
    if (const string own = "Icon/ShopIcon/" + ShopItemId; FindFile(own, ".png") || FindFile(own, ".svg"))
        return Load<Sprite>(own);
    return ShopItems.IsEmpty() ? nullptr : ItemCfg::Instance()->GetData(GetItemId())->GetIcon();
}
List<Ref<ItemCount>> BaseShopItemVO::GetGoods(int count) const {
    return ShopItems.Select([=](auto& item) { return ItemCount::Of(item->ItemId, item->Count * count); });
}
