/*
 * Decides whose record is read, passes item questions on to the player's own store and lets
 * running work catch up. In a friend's town GetSlgDiskData hands out his record, so the methods
 * built on it work for both towns, while items stay the player's. The regular check settles
 * fields, slots, orders and ships at home but only ripens fields on a visit.
 */
#include "production/SLGModule.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "progress/TimeModule.h"
#include "town/map/SceneBuildModule.h"

SUPPLY(SLGModule);

bool SLGModule::IsOwnTown() const { return !SceneBuildModule->IsFriendMode(); }
Ref<::SLGDiskData> SLGModule::GetSlgDiskData() const {
    // In friend mode with no friend's record loaded yet this falls back to the player's own. Code
    // that writes must therefore ask IsOwnTown first and not rely on which record it gets.
    return SceneBuildModule->isFriendMode && friendSLGDiskData ? friendSLGDiskData : SLGDiskData();
}
double SLGModule::Now() const { return TimeModule->GetOATimeValue_S(); }

// ---- what the player has

List<Ref<ItemCount>> SLGModule::GetItems() const { return ItemDiskData()->GetStoreItems(); }
int SLGModule::GetItemCount(const string& itemId) const { return ItemDiskData()->GetItemCount(itemId); }
bool SLGModule::IsItemEnough(const string& itemId, int count) const { return ItemDiskData()->IsItemEnough(itemId, count); }
float SLGModule::GetItemFloatValue(const string& itemId, int itemCount) const {
    // A stored 0 means that no value is set yet. It is then derived from the count: 2 items at a
    // setting of 5 give 2 * 5 * 60 = 600, which is stored and from then on returned whatever
    // itemCount says.
    if (const float value = ItemDiskData()->GetItemFloatValue(itemId); value != 0) return value;
    const float value = float(itemCount) * GetItemTimeSRate(itemId);
    if (value != 0) ItemDiskData()->SetItemFloatValue(itemId, value);    // who only asks changes nothing
    return value;
}
float SLGModule::GetItemTimeSRate(const string&) const {
    return GlobalSettingCfg::Instance()->GetGlobalSettingData()->AccelerationScrollTime * 60;
}
bool SLGModule::IsUseItem(const string& itemId) const { return ItemCfg::Instance()->IsItemType(itemId, ItemType::UseItem); }

void SLGModule::AddExp(int count) { ItemModule->AddItem(ItemId::Exp, count, CurrencySourceType::ProduceHarvest, {}); }
void SLGModule::AddCoin(int count, bool uiUpdateNow) {
    if (!uiUpdateNow) PlayerModule->CheckUISubs(ItemId::Coin, count);    // the bar follows when the coins have flown there
    ItemModule->AddItem(ItemId::Coin, count, CurrencySourceType::ProduceHarvest, {});
}

void SLGModule::CheckAllProduceCountdownTime() {
    if (!IsOwnTown()) return RipenFields();    // the player's own goods catch up when he is home, as after a night
    for (auto& farm : GetFarmKeys()) CheckProduceFarmCountdownTime(farm);
    for (auto& building : GetBuildingKeys()) CheckProduceSequenceCountdownTime(building);
    for (auto& order : OrderDiskData()->GetOrders()) CheckNPCOrderCountdownTime(order);
    const auto ships = GetShipDatas();
    for (int i = 0; i < ships.Count(); ++i) CheckProduceShipCountdownTime(ships[i], i);
}

/// What grows on a friend's island gets ripe for the eye. Who works there, and what he has of it, is his own game's business.
void SLGModule::RipenFields() {
    for (auto& field : GetFarmKeys()) {
        const auto farm = GetFarmData(field);
        // The timer is looked for before the time left is asked, so a field without one is not
        // taken for ripe. A field uses slot 0.
        if (farm->isComplete || !HasProduceCountdownTime(field, 0) || CheckProduceCountdownTime(field, farm->combineId, 0) > 0)
            continue;
        farm->IsComplete(true);
        ProduceStateDatasChanged(field);
    }
}

void SLGModule::OnPlayerLeft() {
    // With this gone GetSlgDiskData returns the player's record even if friend mode is still on.
    friendSLGDiskData = nullptr;
    Harvesting = false;
    markHarvestFarmItems.Clear();
    harvestQueue.Clear();
    canRemoveCellObjectCache.Clear();
    rankingDataDic.Clear();
    InitRankData = InitingRankData = false;
}
