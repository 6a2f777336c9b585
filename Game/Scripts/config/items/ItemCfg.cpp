/*
 * Answers what an item costs, how long it lasts and how it looks, partly from its own row and
 * partly from the order, buff and unlock tables, which must be filled before they are asked.
 * Reading a row turns the type number into a flag; once the table is read, ids are gathered by
 * flag and by name for the lookups.
 */
#include "config/items/ItemCfg.h"
#include "config/items/BuffCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "frame/TestDebugLog.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "util/DictionaryEx.h"
#include "util/ListEx.h"

DESCRIBE(ItemVO, Object, ItemId, Name, Desc, Rarity, RemoveOnExpire, LinkBuff, LimitTime, IsTimeAdditive, LimitDate, HideInStore,
    UpperLimit, ItemList);
DESCRIBE(ItemCfg, BaseConfig);

float ItemVO::GetBuyPrice() const { return ItemOrderCfg::Instance()->GetData(ItemId)->BuyNeedDiamond; }
// Rounds up the whole purchase, not the piece: three at 0.4 diamonds make 1.2 and cost 2, where
// rounding each would cost 3.
int ItemVO::GetBuyPrice(int count) const { return ToInt(std::ceil(GetBuyPrice() * float(count))); }
void ItemVO::GetItem() const { ModuleControl::ItemModule->AddItem(ItemId, 1, CurrencySourceType::GMCommand, ""); }
DateTime ItemVO::GetExpiredDateTime() const {
    auto date = DateTime::Parse(LimitDate);
    if (!date) throw Error("{0}的期限读不懂：{1}", ItemId, LimitDate);
    return date->ToUtc().ToLocal();    // without a zone it is the clock on the player's wall
}
long long ItemVO::GetLimitTime() const {
    if (!HasAny(ItemType, ::ItemType::TimeLimited)) return -1;
    if (ItemType == ::ItemType::DateLimitedItem) {
        const auto seconds = (long long)GetExpiredDateTime().SecondsSince(DateTime::Now());
        TestDebugLog::DataLog([&] { return Format("{0} {1}", ItemId, seconds); });
        return seconds;
    }
    // The first linked buff overrules the item's own minutes: with LimitTime 30 and a buff of 3600
    // seconds the answer is 3600, not 1800.
    return LinkBuff.IsEmpty() ? LimitTime_S() : BuffCfg::Instance()->GetData(LinkBuff[0])->Duration_S();
}
Ref<Sprite> ItemVO::GetIcon() const {
    if (ItemType == ::ItemType::Building || ItemType == ::ItemType::BuildingBlueprint)
        if (auto triggers = BuildingObject_UnlockCfg::Instance()->GetUnlockListByItemId(ItemId); !triggers.IsEmpty())
            if (auto icon = triggers[0]->GetUnlockIcon()) return icon;
    constexpr const char* Box = "5503";
    return Load<Sprite>("Icon/Item/" + (isWrapped ? Box : ItemId));
}

Ref<ItemVO> ItemCfg::Wrapped() {
    // ItemId stays empty and ItemType None, so it belongs to no kind and has no time limit.
    auto item = New<ItemVO>();
    item->isWrapped = true;
    item->Name = Localized("神秘包裹", "UI_NewerGame_Parcel");
    item->Desc = Localized("更新的游戏才认得它。它好好地留着；请先更新游戏，再来看看。", "UI_NewerGame_Wait");
    return item;
}

Ref<ItemVO> ItemCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    // Type 9 becomes 1 << 8 = 256, TimeLimitedItem. Type 0 gives -1, which as unsigned modulo 32
    // is bit 31; no named flag or mask contains it.
    row->ItemType = ItemType(1u << (unsigned(line.GetInt("Type") - 1) % 32));
    return row;
}
void ItemCfg::OnParserEndHandle() {
    ItemTypeDic.Clear();
    itemNameLinkItemId.Clear();
    for (auto& row : ConfigList()) {
        // The key is the row's single flag, so a mask such as TimeLimited finds no list here.
        DictionaryEx::AddCEList(ItemTypeDic, row->ItemType, row->ItemId);
        // With equal names the later row wins.
        itemNameLinkItemId[row->Name] = row->ItemId;
    }
}
string ItemCfg::GetRandomId(ItemType type) const { return ListEx::GetRandom(ItemTypeDic.Get(type)); }
Ref<ItemVO> ItemCfg::GetDataByName(const string& itemName) {
    auto* itemId = itemNameLinkItemId.Find(itemName);
    if (!itemId) LogError("没有找到物品名称：{0}", itemName);
    return itemId ? GetData(*itemId) : nullptr;
}
string ItemCfg::Several(const string& name, int count) { return Format(Localized("{0}x{1}", "UI_Shop_Several"), name, count); }
