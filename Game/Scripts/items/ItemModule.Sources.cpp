/*
 * Answers what an item can be traded for and where it can be had. The first half reads the
 * conversion rows, works out costs from a ratio that means need items per target item, and fills
 * the parameters of the trade window. The second builds the list of sources, from configured rows
 * if any remain and otherwise from fixed rules by item id. The halves meet in
 * CheckConversionItemSourceBtn, which makes a conversion source open the trade window.
 */
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "config/items/ItemSourceCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "items/shop/ShopWindow.h"
#include "localization/LocalizationManager.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"

// ---- one thing for another

Ref<ItemConversionVO> ItemModule::GetItemConversionVO(const string& itemId) const {
    return ItemConversionCfg::Instance()->GetData(itemId);
}
Ref<ItemConversionVO> ItemModule::GetItemConversionVOByItemid(const string& itemId) const {
    return ItemConversionCfg::Instance()->GetVOByTargetId(itemId);
}

float ItemModule::GetConversionRatio(const string& needItemId, const string& targetItemId) const {
    // The target's own row decides; naming another need item than the one in it logs an error and
    // falls back to one for one.
    if (auto row = GetItemConversionVOByItemid(targetItemId)) {
        if (row->NeedItems == needItemId) return row->Ratio;
        LogError("未找到 {0} 与 {1} 的映射关系 {2}", targetItemId, needItemId, row->NeedItems);
        return 1;
    }
    // Without a row, shells and diamonds pay the buy price, cut to a whole number and at least 1:
    // 12.7 gives 12, and 0.4 gives 1.
    if (needItemId == ItemId::Shell || needItemId == ItemId::Diamond)
        return std::max(std::trunc(GetItemVO(targetItemId)->GetBuyPrice()), 1.0f);
    Log("未找到 {0} 对应的转换vo", targetItemId);
    return 1;
}

Ref<ItemConversionUIParam> ItemModule::GetConversionWindowParam(const string& itemId, string needItemId, bool useSlider) const {
    auto row = GetItemConversionVOByItemid(itemId);
    // Null means that no row trades for this item, so callers must check before they show the
    // window.
    if (!row) return nullptr;
    auto param = New<ItemConversionUIParam>();
    param->conversionItemId = needItemId.empty() ? row->NeedItems : needItemId;
    param->targetItems = {GetHasItemCount(itemId)};
    param->ratio = GetConversionRatio(param->conversionItemId, itemId);
    param->useSlider = useSlider;
    return param;
}

/// Whoever wants 38 more at ten for one pays four.
int ItemModule::GetConvertTargetItemNeedCount(const Ref<ItemCount>& targetItem, float ratio) const {
    // The target's Count is the number wanted in all, since the stock is taken off here. The 0.001
    // keeps a float product just above a whole number from rounding up: 3.0001 gives 3, while 3.8
    // gives 4.
    return ToInt(std::ceil(float(std::max(targetItem->Count - GetItemCount(targetItem->ItemId), 0)) * ratio - 0.001f));
}
int ItemModule::GetConvertTargetItemsNeedCount(const List<Ref<ItemCount>>& targetItems, float ratio) const {
    // Each item is rounded up on its own: 3.8 and 1.2 cost 4 + 2 = 6, not 5.
    return targetItems.Sum([&](auto& item) { return GetConvertTargetItemNeedCount(item, ratio); });
}

bool ItemModule::CheckConvertItemEnough(const Ref<ItemCount>& targetItem, bool triggerFailure, int convertionCount) const {
    auto row = GetItemConversionVOByItemid(targetItem->ItemId);
    if (!row || row->Id.empty()) return false;
    // The product of Count and convertionCount is a total that includes the stock: 3 times 10 with
    // 12 held asks payment for 18.
    const bool isEnough =
        GetItemCount(row->NeedItems) >=
        GetConvertTargetItemNeedCount(ItemCount::Of(targetItem->ItemId, targetItem->Count * convertionCount), row->Ratio);
    if (!isEnough && triggerFailure) OnConversionFail(row->NeedItems);
    return isEnough;
}

void ItemModule::OnConversionFail(const string& needItemId) const {
    TopMiddleMessage::Show("所需材料不足");
    // Only a lack of diamonds leads on to the shop; for other materials the message is all.
    if (needItemId != ItemId::Diamond) return;
    AlertWindow::Show({.content = LocalizationManager::Instance()->CheckLocalization(
                           "钻石不足，是否前往商店购买？", "UI_Shop_NotEnoughDiamond"),
        .confirmAction = {nullptr, [] { ShopWindow::ShowBuyDiamond(); }}});
}

// ---- where things come from

List<Ref<PropRequiredSelectData>> ItemModule::GetItemSourceData(const Ref<ItemVO>& item, int count, bool showBuy) const {
    List<Ref<PropRequiredSelectData>> sources;
    if (!item) return sources;
    const string& itemId = item->ItemId;
    // A count of 0 or showBuy false hides buying both in the configured rows and in the rules
    // further down.
    const bool isForSale = count > 0 && showBuy && item->GetBuyPrice() > 0;
    for (auto& row : ItemSourceCfg::Instance()->GetSourceVos(itemId)) {
        if (row->GetSourceType() == ItemSourceType::Currency && !isForSale) continue;
        auto source = sources.Add(New<PropRequiredSelectData>());
        source->itemSourceId = row->Id;
        source->sourceType = row->GetSourceType();
        source->targetId = row->GetSourceId();
        source->itemId = itemId;
        source->needCount = count;
    }
    // Runs before the return, because the conversion entries it looks for come from the configured
    // rows.
    CheckConversionItemSourceBtn(item, sources);
    if (!sources.IsEmpty()) return sources;

    // Reached only when no configured row is left, either because there was none or because all
    // were skipped as not for sale.
    const auto add = [&](PropRequiredType type, const string& target, const string& what, int needs = 0) {
        auto source = sources.Add(New<PropRequiredSelectData>());
        source->requiredType = type;
        source->targetId = target;
        source->itemId = what;
        source->needCount = needs;
    };
    if (itemId == ItemId::FriendShipCoin) add(PropRequiredType::UI, WindowId::FriendWindow, itemId, count);
    if (AnimalStarLevelUpCfg::Instance()->IsNeedItem(itemId)) add(PropRequiredType::UI, WindowId::StarShopWindow, itemId, count);
    const auto friends = AnimalGlobalSettingCfg::Instance()->AnimalGlobalData;
    if (friends->IsExpItem(itemId)) add(PropRequiredType::Building, BuildingObjectId::ExpeditionFlag, itemId);
    if (friends->IsAdvanceItem(itemId)) add(PropRequiredType::Building, BuildingObjectId::ExpeditionFlag, itemId);
    if (itemId == ItemId::Shell || itemId == ItemId::BuildingCard || itemId == ItemId::CharacterCard)
        add(PropRequiredType::UI, WindowId::ShopWindow, itemId, count);
    if (itemId == ItemId::BuffPoint) add(PropRequiredType::UI, WindowId::TodoListWindow, {});
    if (itemId == ItemId::Mushroom) add(PropRequiredType::UI, WindowId::BattlePassWindow, itemId);
    for (auto& building : BuildingObjectSceneInfoCfg::Instance()->GetDatasByItemId(itemId))
        add(PropRequiredType::Building, building->BuildingId, itemId);
    if (isForSale) add(PropRequiredType::Currency, ItemId::Shell, itemId, count);
    return sources;
}

void ItemModule::CheckConversionItemSourceBtn(
    const Ref<ItemVO>& item, const List<Ref<PropRequiredSelectData>>& sourceDatas) const {
    if (!IsItemCanBeConvert(item->ItemId)) return;
    // The list is const but its entries are shared, so setting OnClickJumpTo changes what the
    // caller holds.
    auto source = sourceDatas.Find(
        [&](auto& known) { return known->sourceType == ItemSourceType::Conversion && known->itemId == item->ItemId; });
    if (!source) return;
    // The id is copied because the click comes later. The conversion row is looked up at that
    // moment, and a null result opens nothing.
    source->OnClickJumpTo = {nullptr, [itemId = item->ItemId] {
        if (auto param = ModuleControl::ItemModule->GetConversionWindowParam(itemId, {}, true))
            ItemConversionWindow::Instance()->Show(param, true);
    }};
}
