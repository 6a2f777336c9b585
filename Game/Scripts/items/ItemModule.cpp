/*
 * Keeps the player's stock and moves things in and out of it. A thing lives in one of three places
 * by its type: buildings with PlayerModule, timed items as a float value in ItemDiskData, the rest
 * there as counts; GetItemCount, AddItem and Take must agree on that choice. AddItem and Take
 * report stock changes through Changed, which feeds the statistics and tells listeners. Pay,
 * PayTime and BuyItem try to take the cost first and, when it falls short, tell the player or
 * offer a way to get the rest.
 */
#include "items/ItemModule.h"
#include "config/items/ItemOrderCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "items/BuffModule.h"
#include "items/GachaModule.h"
#include "items/ItemDiskData.h"
#include "items/RequiredItemWindow.h"
#include "items/shop/ShopModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"
#include "util/StringEx.h"

SUPPLY(ItemModule);

// A building that is kept as an item: it is added to the stock of buildings, counted there and taken from there.

string ItemModule::LinkedBuilding(const string& itemId) const {
    // An empty result means that no building is configured; the counting methods treat it as 0.
    const string building = BuildingObject_UnlockCfg::Instance()->GetBuildingIdByItem(itemId);
    if (building.empty()) LogError("建筑物道具{0}未在BuildingObject_UnlockCfg中配置对应的建筑物ID", itemId);
    return building;
}

int ItemModule::GetItemCount(const string& itemId) const {
    const auto item = GetItemVO(itemId);
    // Cut down to whole items: a value of 150 at 60 each counts as 2, though CostItemTime can
    // still spend the remaining 30.
    if (Has(item->ItemType, ItemType::TimingItem))
        return int(SLGModule->GetItemFloatValue(itemId) / SLGModule->GetItemTimeSRate(itemId));
    // An expired item with RemoveOnExpire counts as 0 even while the store still holds it.
    if (!IsBuildingItem(*item)) return item->RemoveOnExpire && IsItemExpired(itemId) ? 0 : ItemDiskData()->GetItemCount(itemId);
    const string building = LinkedBuilding(itemId);
    return building.empty() ? 0 : PlayerModule->GetBuildingObjectCount(building);
}

string ItemModule::GetItemName(const string& itemId) const {
    if (!ItemCfg::Instance()->HasData(itemId)) LogError("请检查Item表是否配置 {0}", itemId);
    return GetItemVO(itemId)->Name;
}
Ref<Sprite> StringEx::GetItemIcon(const string& itemId) { return ModuleControl::ItemModule->GetItemIcon(itemId); }
string StringEx::GetItemName(const string& itemId) {
    const auto row = ModuleControl::ItemModule->GetItemVO(itemId);
    if (row->ItemId.empty()) LogError("请检查id是否属于ItemId => {0}", itemId);
    return row->Name;
}

bool ItemModule::IsUnlockItem(const string& itemId) const {
    const int level = BuildingObject_CombineCfg::Instance()->GetUnlockLevel(itemId);
    return level <= 0 || PlayerModule->GetLevel() >= level;
}

// Belongs after the change to the stock, so that listeners who ask for the count get the new one.
void ItemModule::Changed(const string& itemId, const char* statistic, int count) {
    GameStatisticsModule->AddNumber(statistic, itemId, count);
    ItemEventCenter->PostEvent(ItemEventName::PropChanged, itemId);
}

// ---- more

int ItemModule::GetRoomFor(const string& itemId) const {
    constexpr int Endless = std::numeric_limits<int>::max();
    const auto item = GetItemVO(itemId);
    // The tighter of two limits applies: the item's own and, for buildings, UnlockCount, where -1
    // sets none. With 5 and 3 and 1 held there is room for 2; a stock above the limit gives 0.
    int most = item->HasUpperLimit() ? item->UpperLimit : Endless;
    if (IsBuildingItem(*item))
        if (const int allowed = BuildingObject_UnlockCfg::Instance()->GetData(itemId)->UnlockCount; allowed != -1)
            most = std::min(most, allowed);
    // Endless is returned whole, without taking off the stock, so that it stays recognisable as no
    // limit.
    return most == Endless ? most : std::max(most - GetItemCount(itemId), 0);
}
bool ItemModule::HasRoomFor(const string& itemId, int count) const {
    const int room = GetRoomFor(itemId);
    if (count <= room) return true;
    // Held plus room gives the limit for the message: 1 held and room for 2 make 3.
    AlertWindow::Tell(
        Format(Localized("道具数量超过持有上限！{0}最多持有{1}个"), GetItemName(itemId), GetItemCount(itemId) + room));
    return false;
}

static int StonesFor(const ItemVO& plan) {
    // At least one stone, so that a surplus plan still brings something when the table gives 0.
    return std::max(ModuleControl::GachaModule->GetRepeatedTurnToStoneCount(plan.Rarity), 1);
}
List<Ref<ItemCount>> ItemModule::WhatTheyBring(const List<Ref<ItemCount>>& gifts) const {
    Dictionary<string, int> planned;
    List<Ref<ItemCount>> rewards;
    for (auto& gift : gifts) {
        const auto item = GetItemVO(gift->ItemId);
        // Remembers what earlier entries of the same id will fill, as the stock does not change
        // here. With room for 3, two entries of 2 plans keep 2 and 1, and the last plan becomes
        // stones. The clamp needs counts of 0 or more.
        int& known = planned[gift->ItemId];
        const int kept = item->ItemType == ItemType::BuildingBlueprint
                             ? std::clamp(GetRoomFor(gift->ItemId) - known, 0, gift->Count)
                             : gift->Count;
        known += kept;
        if (kept == gift->Count) rewards.Add(gift);
        else if (kept > 0) rewards.Add(ItemCount::Of(gift->ItemId, kept));
        if (kept < gift->Count) rewards.Add(ItemCount::Of(ItemId::AnimalStone, (gift->Count - kept) * StonesFor(*item)));
    }
    return rewards;
}

int ItemModule::WithBuff(const string& itemId, int count) const {
    if (itemId != ItemId::Exp && itemId != ItemId::Coin) return count;
    return ToInt(BuffModule->GetBuffValueByType(itemId == ItemId::Exp ? BuffType::Experience : BuffType::Income, float(count)));
}
void ItemModule::AddItem(string itemId, int count, bool withBuff) {
    const auto item = GetItemVO(itemId);
    // Things with a limit of their own are refused whole, not cut to fit. The test uses the count
    // as given, before any buff.
    if (item->HasUpperLimit() && !HasRoomFor(itemId, count)) return;
    const int amount = withBuff ? WithBuff(itemId, count) : count;
    // Experience goes to the player and not into the stock, so Changed is not called for it here.
    if (itemId == ItemId::Exp) return PlayerModule->AddExp(amount, true);
    if (amount < 1) return LogError("添加道具失败，数量不能小于等于0，itemId: {0}, count: {1}", itemId, count);

    if (IsBuildingItem(*item)) {
        // Read before AddBuilding raises the stock, as the surplus below rests on it. Five plans
        // with room for 2 give 2 buildings, and the other 3 become stones through a second
        // AddItem; for other building items the surplus is only logged.
        const int room = GetRoomFor(itemId);
        if (room > 0) AddBuilding(itemId, std::min(amount, room));
        if (room >= amount) return;
        Log("{0} 对应建筑物数量已超过最大解锁数量，拥有数量：{1}", itemId, GetItemCount(itemId));
        if (item->ItemType == ItemType::BuildingBlueprint) AddItem(ItemId::AnimalStone, (amount - room) * StonesFor(*item));
        return;
    }
    if (Has(item->ItemType, ItemType::TimingItem))
        ItemDiskData()->SetItemFloatValue(
            itemId, SLGModule->GetItemFloatValue(itemId) + SLGModule->GetItemTimeSRate(itemId) * float(count));
    else ItemDiskData()->AddItem(itemId, amount);
    // One call for each item added, raising each linked buff by 1. They wait for the next frame,
    // so the buffs are not yet raised when Changed runs below.
    for (int i = 0; i < count && !item->LinkBuff.IsEmpty(); ++i)
        ::BehaviorActionModule::Instance()->NextFrame({this, [item] {
            for (auto& buff : item->LinkBuff) BuffModule->UpgradeBuff(buff, 1);
        }});
    if (HasAny(item->ItemType, ItemType::TimeLimited)) BeginLimit(itemId, count);
    Changed(itemId, GameStatisticsKey::Item_Get, amount);
}

void ItemModule::AddBuilding(string itemId, int count) {
    if (const string building = LinkedBuilding(itemId); !building.empty()) {
        PlayerModule->AddBuildingObjectToStorage(building, count);
        Log("建筑物道具{0}x{1}自动转换为建筑物: {2}x{3}", itemId, count, building, count);
        // A building without scene info is named by its id in the message.
        auto row = BuildingObjectSceneInfoCfg::Instance()->HasData(building)
                       ? BuildingObjectSceneInfoCfg::Instance()->GetData(building)
                       : nullptr;
        const string name = row ? row->BuildingName : building;
        TopMiddleMessage::Show(
            count == 1
                ? Format(Localized("获得建筑物道具{0}，自动转换为建筑物：{1}"), GetItemName(itemId), name)
                : Format(Localized("获得建筑物道具{0}x{1}，自动转换为建筑物：{2}x{3}"), GetItemName(itemId), count, name, count));
    }
    Changed(itemId, GameStatisticsKey::Item_Get, count);
}

/// A plan from a letter that an older game opened, which kept it like any other thing.
void ItemModule::HandOverBuildings() {
    // GetItemCount asks PlayerModule for buildings, so one left in the item store would not be
    // counted.
    for (auto& kept : ItemDiskData()->GetStoreItems())
        if (kept->Count > 0 && IsBuildingItem(*GetItemVO(kept->ItemId))) {
            ClearItem(kept->ItemId);
            AddItem(kept->ItemId, kept->Count);
        }
}

// ---- less

int ItemModule::GetSpendableCount(const string& itemId) const {
    // Only buildings in storage can be spent, as Take removes them from there. With 3 owned and 1
    // of them in storage, GetItemCount gives 3 and this gives 1.
    if (!IsBuildingItem(*GetItemVO(itemId))) return GetItemCount(itemId);
    const string building = LinkedBuilding(itemId);
    return building.empty() ? 0 : PlayerModule->GetStorageBuildingObjectCount(building);
}

// Merges entries of the same id and drops counts below 1. Checked one by one, two costs of 3 would
// each pass against a stock of 5, though together they take 6.
static Dictionary<string, int> Sums(const List<Ref<ItemCount>>& items) {
    Dictionary<string, int> sums;
    for (auto& item : items)
        if (item->Count > 0) sums[item->ItemId] += item->Count;
    return sums;
}
bool ItemModule::HasRoomFor(const List<Ref<ItemCount>>& items) const {
    // Surplus plans are turned into stones first, so they need no room as plans. The first thing
    // that does not fit raises the alert and ends the check.
    for (auto& [itemId, count] : Sums(WhatTheyBring(items)))
        if (!HasRoomFor(itemId, count)) return false;
    return true;
}
bool ItemModule::Fits(const List<Ref<ItemCount>>& items) const {
    // The same test as HasRoomFor, but without an alert.
    for (auto& [itemId, count] : Sums(WhatTheyBring(items)))
        if (count > GetRoomFor(itemId)) return false;
    return true;
}
List<Ref<ItemCount>> ItemModule::WhatFits(const List<Ref<ItemCount>>& gift) const {
    // HasRoomFor raises its alert for each thing left out here.
    return WhatTheyBring(gift).Where([this](auto& item) { return HasRoomFor(item->ItemId, item->Count); });
}
List<Ref<ItemCount>> ItemModule::GetMissing(const List<Ref<ItemCount>>& costs) const {
    List<Ref<ItemCount>> missing;
    for (auto& [itemId, count] : Sums(costs))
        if (const int lacking = count - GetSpendableCount(itemId); lacking > 0) missing.Add(ItemCount::Of(itemId, lacking));
    return missing;
}

/// To those who have the diamonds for them.
static bool OffersShells(int wanted, const Action<>& again) {
    // The whole sum is passed, not the shortfall, because CheckConvertItemEnough takes off the
    // shells held. The false keeps it from showing a message of its own.
    if (!ModuleControl::ItemModule->CheckConvertItemEnough(ItemCount::Of(ItemId::Shell, wanted), false, 1)) return false;
    ModuleControl::ShopModule->OnShellNotEnoughJumpWindow(wanted, again);
    return true;
}
bool ItemModule::Pay(const List<Ref<ItemCount>>& costs, Action<> again, CurrencyConsumptionType type, const string& relatedId) {
    // False from Pay means that nothing was taken; the caller has to stop there, as again has been
    // passed on for later.
    if (RemoveItem(costs, type, relatedId)) return true;
    const auto missing = GetMissing(costs);
    const bool areShells = missing.Count() == 1 && missing[0]->ItemId == ItemId::Shell;
    // With 300 shells held and a price of 500, 200 are missing and 300 + 200 is offered as the
    // total. Ask follows when anything else is missing or the diamonds fall short; again is moved
    // only then, after OffersShells is done with it.
    if (!areShells || !OffersShells(GetItemCount(ItemId::Shell) + missing[0]->Count, again)) Ask(missing, std::move(again));
    return false;
}
/// A second tap asks nothing: the window is open already.
void ItemModule::Ask(const List<Ref<ItemCount>>& missing, Action<> again, float seconds) const {
    if (RequiredItemWindow::Instance()->IsOpen()) return;
    auto offer = New<RequiredItemOpenData>();
    offer->needProp = missing;
    offer->needTime = seconds;
    offer->triggerBuyAllOrOnlyOne = std::move(again);
    RequiredItemWindow::Instance()->Show(offer);
}

bool ItemModule::RemoveItem(const List<Ref<ItemCount>>& items, CurrencyConsumptionType type, string relatedId) {
    // All or nothing: the whole list is checked before the first Take, so a shortage cannot leave
    // a cost half paid.
    if (!ItemEnough(items)) return false;
    for (auto& [itemId, count] : Sums(items)) {
        if (type != CurrencyConsumptionType::Unknown) RecordCurrencyConsumption(itemId, count, type, relatedId);
        Take(itemId, count);
    }
    return true;
}
// Makes no check of the stock itself; RemoveItem does that before. The branches must mirror those
// of AddItem, or a thing would be taken from another place than it was put.
void ItemModule::Take(string itemId, int count) {
    Log("移除道具：{0} 个数：{1}", itemId, count);
    const auto item = GetItemVO(itemId);
    if (IsBuildingItem(*item)) {
        const string building = LinkedBuilding(itemId);
        PlayerModule->RemoveStorageBuildingObjects(building, count);
        Log("建筑物道具{0}x{1}自动从建筑物存储中移除: {2}x{3}", itemId, count, building, count);
    } else if (Has(item->ItemType, ItemType::TimingItem))
        ItemDiskData()->SetItemFloatValue(
            itemId, SLGModule->GetItemFloatValue(itemId) - SLGModule->GetItemTimeSRate(itemId) * float(count));
    else ItemDiskData()->RemoveItem(itemId, count);
    Changed(itemId, GameStatisticsKey::Item_Cost, count);
}
void ItemModule::ClearItem(const string& itemId) { ItemDiskData()->ClearItem(itemId); }

// ---- time and money

bool ItemModule::PayTime(float seconds, Action<> again) {
    if (CostItemTime(ItemId::JumpTime, seconds)) return true;
    // Until the shop button is unlocked the player gets only a message and no window. The comma
    // makes the result false whatever Show returns.
    if (!ObjectStateModule->IsUnlock(UnlockId::ShopingButton))
        return TopMiddleMessage::Show(
                   LocalizationManager::Instance()->CheckLocalization("道具不足", "UI_JumpTimeCountdownUI_NotEnough")),
               false;
    const float lacking = seconds - SLGModule->GetItemFloatValue(ItemId::JumpTime);
    // At 60 per item, 300 needed and 130 held lack 170, which takes 3 items.
    Ask({ItemCount::Of(ItemId::JumpTime, std::max(ItemTimeToItemCount(ItemId::JumpTime, lacking), 1))}, std::move(again),
        seconds);
    return false;
}
// Works on the float value, so part of an item can be spent. It posts the event without Changed,
// so this use does not enter the Item_Cost statistic.
bool ItemModule::CostItemTime(const string& itemId, float seconds) {
    const float held = SLGModule->GetItemFloatValue(itemId);
    if (held < seconds) return false;
    ItemDiskData()->SetItemFloatValue(itemId, held - seconds);
    ItemEventCenter->PostEvent(ItemEventName::PropChanged, itemId);
    return true;
}
// Rounds up, unlike GetItemCount, because a shortfall must be covered in full: 170 at 60 each is 3
// items, not 2.
int ItemModule::ItemTimeToItemCount(const string& itemId, float seconds) const {
    return int(std::ceil(seconds / SLGModule->GetItemTimeSRate(itemId)));
}

int ItemModule::GetSellItemCoin(const string& itemId, int count) const {
    return count * ItemOrderCfg::Instance()->GetData(itemId)->RecoveryCoin;
}
bool ItemModule::SellItem(string itemId, int count) {
    // Coins come only after the goods are gone, so a failed removal earns nothing.
    if (count < 1 || !RemoveItem(itemId, count)) return false;
    AddItem(ItemId::Coin, GetSellItemCoin(itemId, count));
    return true;
}

int ItemModule::GetBuyPrice(const List<Ref<ItemCount>>& items) const {
    int price = 0;
    for (auto& [itemId, count] : Sums(items)) price += GetBuyPrice(itemId, count);
    return price;
}
bool ItemModule::BuyItem(const List<Ref<ItemCount>>& items, const Action<>& again) {
    const auto bought =
        items.Where([this](auto& item) { return GetBuyPrice(item->ItemId, item->Count) > 0; });    // the others are not for sale
    if (bought.IsEmpty()) return false;
    // Room is checked before the shells are taken, or the player could pay for things that AddItem
    // then refuses.
    if (!HasRoomFor(bought)) return false;
    const int price = GetBuyPrice(bought);
    if (!RemoveItem(ItemId::Shell, price, CurrencyConsumptionType::ShopBuyItem)) {
        // Shells are offered for diamonds only if the caller gave an again to go on with.
        // Otherwise, or with too few diamonds, only the shortfall is told: a price of 800 with 500
        // held is 300 short.
        if (!again || !OffersShells(price, again))
            TopMiddleMessage::Show(LocalizationManager::Instance()->CheckLocalizationReplace(
                "贝壳不足，还差{count}个", "UI_Item_ShellsMissing", "{count}", Text(price - GetItemCount(ItemId::Shell))));
        return false;
    }
    AddItem(bought, CurrencySourceType::ShopPurchaseRMB);
    return true;
}

void ItemModule::ShowRequiredItemWindow(const Ref<RequiredItemOpenData>& data) { RequiredItemWindow::Instance()->Show(data); }

// Drops only ASCII digits and the star: wood*12 becomes wood. The bytes of other UTF-8 characters
// lie outside that range and stay.
string ItemModule::RemoveNumbersAndCharacters(const string& input) {
    string rest;
    for (const char c : input)
        if (c != '*' && !(c >= '0' && c <= '9')) rest += c;
    return rest;
}
