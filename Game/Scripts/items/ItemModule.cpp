#include "items/ItemModule.h"
#include "config/items/ItemOrderCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "items/BuffModule.h"
#include "items/ItemDiskData.h"
#include "items/RequiredItemWindow.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"
#include "util/StringEx.h"

static const Supply<ItemModule> module(&NewAs<ItemModule>);

// A building that is kept as an item: it is added to the stock of buildings, counted there and taken from there.

string ItemModule::LinkedBuilding(const string& itemId) const {
    const string building = BuildingObject_UnlockCfg::Instance()->GetBuildingIdByItem(itemId);
    if (building.empty()) LogError("建筑物道具{0}未在BuildingObject_UnlockCfg中配置对应的建筑物ID", itemId);
    return building;
}

int ItemModule::GetItemCount(const string& itemId) const {
    if (!IsBuildingItem(*GetItemVO(itemId))) return ItemDiskData()->GetItemCount(itemId);
    const string building = LinkedBuilding(itemId);
    return building.empty() ? 0 : PlayerModule->GetBuildingObjectCount(building);
}

string ItemModule::GetItemName(const string& itemId) const {
    if (ItemCfg::Instance()->HasData(itemId)) return GetItemVO(itemId)->Name;
    LogError("请检查Item表是否配置 {0}", itemId);
    return {};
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

void ItemModule::Changed(const string& itemId, const char* statistic, int count) {
    GameStatisticsModule->AddNumber(statistic, itemId, count);
    ItemEventCenter->PostEvent(ItemEventName::PropChanged, itemId);
}

// ---- more

void ItemModule::AddItem(const string& itemId, int count, bool withBuff) {
    const auto item = GetItemVO(itemId);
    if (item->HasUpperLimit() && GetItemCount(itemId) + count > item->UpperLimit)
        return AlertWindow::Show({.content = Format("道具数量超过持有上限！{0}最多持有{1}个", item->Name, item->UpperLimit), .buttonType = AlertButtonType::confirm});
    const auto buffed = [&](BuffType type) { return withBuff ? ToInt(BuffModule->GetBuffValueByType(type, float(count))) : count; };
    if (itemId == ItemId::Exp) return PlayerModule->AddExp(buffed(BuffType::Experience), true);
    const int amount = itemId == ItemId::Coin ? buffed(BuffType::Income) : count;
    if (amount < 1) return LogError("添加道具失败，数量不能小于等于0，itemId: {0}, count: {1}", itemId, count);

    if (IsBuildingItem(*item)) {
        const int owned = GetItemCount(itemId), most = BuildingObject_UnlockCfg::Instance()->GetData(itemId)->UnlockCount;
        if (most == -1) AddBuilding(itemId, amount);         // as many as you like
        else if (owned < most) AddBuilding(itemId, std::min(amount, most - owned));
        else Log("{0} 对应建筑物数量已超过最大解锁数量，拥有数量：{1}", itemId, owned);
        return;
    }
    if (Has(item->ItemType, ItemType::TimingItem))
        ItemDiskData()->SetItemFloatValue(itemId, SLGModule->GetItemFloatValue(itemId) + SLGModule->GetItemTimeSRate(itemId) * float(count));
    else ItemDiskData()->AddItem(itemId, amount);
    for (int i = 0; i < count && !item->LinkBuff.IsEmpty(); ++i)
        ::BehaviorActionModule::Instance()->NextFrame({this, [item] { for (auto& buff : item->LinkBuff) BuffModule->UpgradeBuff(buff, 1); }});
    if (HasAny(item->ItemType, ItemType::TimeLimited) && !ItemDiskData()->IsItemExpired(itemId)) StartCountingItemTime(itemId, count);
    Changed(itemId, GameStatisticsKey::Item_Get, amount);
}

void ItemModule::AddBuilding(const string& itemId, int count) {
    if (const string building = LinkedBuilding(itemId); !building.empty()) {
        PlayerModule->AddBuildingObjectToStorage(building, count);
        Log("建筑物道具{0}x{1}自动转换为建筑物: {2}x{3}", itemId, count, building, count);
        auto row = BuildingObjectSceneInfoCfg::Instance()->HasData(building) ? BuildingObjectSceneInfoCfg::Instance()->GetData(building) : nullptr;
        const string name = row ? row->BuildingName : building;
        TopMiddleMessage::Show(count == 1 ? Format("获得建筑物道具{0}，自动转换为建筑物：{1}", GetItemName(itemId), name)
                                          : Format("获得建筑物道具{0}x{1}，自动转换为建筑物：{2}x{3}", GetItemName(itemId), count, name, count));
    }
    Changed(itemId, GameStatisticsKey::Item_Get, count);
}

// ---- less

void ItemModule::RemoveItem(const string& itemId, int count) {
    Log("移除道具：{0} 个数：{1}", itemId, count);
    const auto item = GetItemVO(itemId);
    if (IsBuildingItem(*item)) {
        const string building = LinkedBuilding(itemId);
        if (building.empty()) return;
        const int stored = PlayerModule->GetStorageBuildingObjectCount(building);
        if (stored < count) return Log("建筑物道具{0}移除失败，仓库中只有{1}个，但要求移除{2}个", itemId, stored, count);
        PlayerModule->RemoveStorageBuildingObjects(building, count);
        Log("建筑物道具{0}x{1}自动从建筑物存储中移除: {2}x{3}", itemId, count, building, count);
    } else if (Has(item->ItemType, ItemType::TimingItem))
        ItemDiskData()->SetItemFloatValue(itemId, SLGModule->GetItemFloatValue(itemId) - SLGModule->GetItemTimeSRate(itemId) * float(count));
    else ItemDiskData()->RemoveItem(itemId, count);
    Changed(itemId, GameStatisticsKey::Item_Cost, count);
}
void ItemModule::ClearItem(const string& itemId) { ItemDiskData()->ClearItem(itemId); }

// ---- time and money

void ItemModule::CostItemTime(const string& itemId, float seconds) {
    ItemDiskData()->SetItemFloatValue(itemId, SLGModule->GetItemFloatValue(itemId) - seconds);
    ItemEventCenter->PostEvent(ItemEventName::PropChanged, itemId);
}
int ItemModule::ItemTimeToItemCount(const string& itemId, float seconds) const { return int(std::ceil(seconds / SLGModule->GetItemTimeSRate(itemId))); }
void ItemModule::StartCountingItemTime(const string& itemId, int) {
    ItemDiskData()->SetItemStartTime(itemId);
    ItemEventCenter->PostEvent(ItemEventName::StartCountingItemTime, itemId);
}

int ItemModule::GetSellItemCoin(const string& itemId, int count) const { return count * ItemOrderCfg::Instance()->GetData(itemId)->RecoveryCoin; }
void ItemModule::SellItem(const string& itemId, int count) {
    AddItem(ItemId::Coin, GetSellItemCoin(itemId, count));
    RemoveItem(itemId, count);
}

void ItemModule::ShowRequiredItemWindow(const Ref<RequiredItemOpenData>& data) { RequiredItemWindow::Instance()->Show(data); }

string ItemModule::RemoveNumbersAndCharacters(const string& input) {
    string rest;
    for (const char c : input) if (c != '*' && !(c >= '0' && c <= '9')) rest += c;
    return rest;
}
