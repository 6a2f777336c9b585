/*
 * Runs the trade ships from the goods they ask for to the products they bring home. A ship gets
 * its list of goods, is loaded slot by slot and sails by itself when the last slot is filled. The
 * countdown check brings it home, after which its products are collected one at a time; the last
 * one clears the ship and gives it a new list. Callers address ships by their index among the open
 * berths. Changes to the player's ships are marked for saving and announced by events, while a
 * friend's ships can be looked at but not loaded or emptied.
 */
#include "config/KeyRecords.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/TradeCfg.h"
#include "flow/BehaviorActionModule.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "progress/GameStatisticsModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "progress/TimeModule.h"
#include "social/SocialModule.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/links/SceneBuildLinkShips.h"
#include "town/map/SceneBuildModule.h"

// Below this level GetShipDatas leaves ships without a list of goods.
static constexpr int FirstTradeLevel = 3;

static Ref<ShipDataChangedEvent> ChangeOf(const Ref<ShipData>& ship, int index) {
    auto changed = New<ShipDataChangedEvent>();
    changed->shipData = ship;
    changed->shipIndex = index;
    return changed;
}

// ---- the berths

int SLGModule::GetUnlockShipCount() const {
    if (SceneBuildModule->isFriendMode) return friendSLGDiskData ? friendSLGDiskData->GetUnlockShipCount() : 0;
    const int comfort = PlayerModule->GetLivability();
    const int count =
        GlobalSettingCfg::Instance()->GetGlobalSettingData()->UnlockShipLevels.Where([&](int level) {
        return level <= comfort;
    }).Count();
    GetPlayerSlgDiskData()->SetUnlockShipCount(count);
    return count;
}

List<Ref<ShipData>> SLGModule::GetShipDatas() {
    const bool isOwn = !SceneBuildModule->isFriendMode;
    if (!isOwn && !friendSLGDiskData) return {};    // what he owns is not known
    // The list is a new one, so cutting it down to the open berths leaves the stored ships alone.
    // A ship whose berth closes keeps its cargo and shows up again when the berth reopens.
    auto ships = List(isOwn ? GetPlayerShipDatas() : friendSLGDiskData->GetShipDatas());
    const int open = GetUnlockShipCount();
    while (ships.Count() > open) ships.RemoveAt(ships.Count() - 1);
    if (isOwn && PlayerModule->GetLevel() >= FirstTradeLevel)
        for (auto& ship : ships)
            if (ship->needItems.IsEmpty()) InitShipData(ship);
    return ships;
}
// Gives null for an index outside the open berths, which the methods below rely on to refuse it.
Ref<ShipData> SLGModule::GetShipDataByIndex(int index) {
    const auto ships = GetShipDatas();
    return index >= 0 && index < ships.Count() ? ships[index] : nullptr;
}

void SLGModule::InitShipData(const Ref<ShipData>& ship) {
    ship->needItems.Clear();
    // A ship takes a trade number once and keeps it until it is cleared, so making its list again
    // doesn't use up another one.
    if (ship->tradeSubmitIndex < 0) {
        ship->tradeSubmitIndex = PlayerModule->GetTradeSubmitCount();
        PlayerModule->AddTradeSubmitCount();
    }
    List<string> goods;
    const auto& first = NoviceTradeCfg::Instance()->ConfigList();
    // The first trades follow a fixed table, one row for each number. With 5 rows, numbers 0 to 4
    // use the table and 5 onwards get drawn goods.
    if (ship->tradeSubmitIndex < first.Count()) {
        auto row = first[ship->tradeSubmitIndex];
        goods = row->NeedItemList.Select([](auto& item) { return item->ItemId; });
        ship->productItems = row->RewardList.Select([](auto& item) { return ItemCount::Of(item->ItemId, item->Count); });
        ship->needTime = double(row->Time);
    } else
        goods =
            OrderModule->CreateOrderItemDatas(PlayerModule->GetLevel() - 1, ShipData::Places, false, {}).Select([](auto& item) {
            return item->itemId;
        });
    for (auto& itemId : goods) ship->needItems.Add(New<ShipDataCellItem>())->itemCount = ItemCount::Of(itemId, 1);
    // This comes after the goods are in place. The table's trades have their products already.
    if (ship->tradeSubmitIndex >= first.Count()) ship->CheckProduct();
    MarkShipDataDirty();
}

// ---- loading

bool SLGModule::IsAllPuted(const List<Ref<ShipDataCellItem>>& slots) {
    return !slots.Any([](auto& slot) { return !slot->isPuted; });
}

bool SLGModule::ShipFillProp(int shipIndex, int propIndex, bool isDelivery) {
    auto ship = SceneBuildModule->isFriendMode ? nullptr : GetShipDataByIndex(shipIndex);
    if (!ship || propIndex < 0 || propIndex >= ship->needItems.Count()) return false;
    auto slot = ship->needItems[propIndex];
    if (slot->isPuted || slot->itemCount->ItemId.empty()) return false;
    // Taking the goods is the last check, so a refused call costs the player nothing. A delivery
    // has been paid for by somebody else and skips it.
    if (!isDelivery && !ItemModule->RemoveItem(slot->itemCount)) return false;
    slot->isPuted = true;
    if (auto harbour = SceneBuildLinkModule->shipsLinkObject)
        if (auto there = harbour->GetShip(shipIndex)) there->PlayFull(propIndex, slot->itemCount);

    const bool isFull = IsAllPuted(ship->needItems);
    if (isFull) {
        // A drawn trade has a negative time until now. If the draw gives 4, it becomes 120
        // minutes, and 7200 seconds on the next line.
        if (ship->needTime < 0) ship->needTime = 100 + 5 * Random(0, 9);    // minutes
        // Minutes up to here, seconds from here on. It must happen once per trade, which holds
        // because a filled slot is refused above and so the last slot can't be filled twice.
        ship->needTime *= 60;
        ship->startTime = Now();
        ship->isTransporting = true;
        GameStatisticsModule->AddNumber(GameStatisticsKey::Trade, 1);
        TaskModule->TriggerTaskEvent(TaskEventType::Trade, {int(EventActionType::Start)});
        if (!ship->needHelpIndexs.IsEmpty())
            SocialModule->MarkShipItemHelpeComplete(shipIndex);    // now: he may not stay until it has sailed
    }
    MarkShipDataDirty();
    const auto changed = ChangeOf(ship, shipIndex);
    SLGEventCenter->PostEvent(SLGEventName::Ship_DataChanged, changed);
    // The voyage is already counting from startTime; only the departure event and its sound come
    // 1.5 seconds later.
    if (isFull) ::BehaviorActionModule::Instance()->WaitDelay(1.5f, {this, [this, changed] { ShipStartTrade(changed); }});
    return true;
}

/// First those that can be filled, then those that want least.
List<int> SLGModule::GetShipsToLoad() {
    List<std::tuple<bool, int, int>> order;
    const auto ships = GetShipDatas();
    for (int i = 0; i < ships.Count(); ++i) {
        int wanted = 0;
        bool isShort = false;
        for (int place = 0; place < ships[i]->needItems.Count(); ++place) {
            const auto& slot = ships[i]->needItems[place];
            // Neither a filled slot nor one with a friend's good waiting draws on the player's own
            // stock.
            if (slot->isPuted || ships[i]->GetPropHelpState(place) == ShipPropHelpType::ExistHelp) continue;
            ++wanted;
            isShort |= !IsItemEnough(slot->itemCount->ItemId, slot->itemCount->Count);
        }
        // Ships that can be filled all get 0 here, so they stay in the order of their berths.
        order.Add({isShort, isShort ? wanted : 0, i});
    }
    return order.Sort().Select([](auto& ship) { return std::get<2>(ship); });
}

void SLGModule::ShipStartTrade(const Ref<ShipDataChangedEvent>& changed) {
    if (!GetShipDatas().Contains(changed->shipData) || !changed->shipData->isTransporting)
        return;    // the player has left meanwhile, or it is back already
    SLGEventCenter->PostEvent(SLGEventName::Ship_StartTrade, changed);
    AudioModule->PlayEffect(AudioKey::Effect_Departure_Dock);
}

// ---- at sea

double SLGModule::GetShipNeedTimeWithBuff(const Ref<ShipData>& ship) const {
    return double(BuffModule->GetBuffValueByType(BuffType::Accelerate_Ship, float(ship->needTime) / TimeModule->GetOrderSpeed()));
}
bool SLGModule::IsShipTimeEnd(const Ref<ShipData>& ship) const {
    // A needTime of 0 means there is no voyage, so it doesn't count as ended.
    return ship->needTime != 0 && Now() >= ship->startTime + GetShipNeedTimeWithBuff(ship);
}
double SLGModule::GetShipTimeRemainder(const Ref<ShipData>& ship) const {
    return double(TimeModule->GetTimeRemainder(ship->startTime, GetShipNeedTimeWithBuff(ship)));
}

void SLGModule::CheckProduceShipCountdownTime(const Ref<ShipData>& ship, int index) {
    if (!ship->isTransporting || SceneBuildModule->isFriendMode || GetShipTimeRemainder(ship) > 0) return;
    ship->isTransporting = false;
    // With a needTime of 120 halved by a buff, a ship that left at 1000 is home at 1060. Its start
    // moves to 940, so 940 + 120 has passed even without the buff, and its products stay
    // collectable.
    ship->startTime =
        std::min(ship->startTime, Now() - double(ship->needTime));    // home is home, also when what made it faster ends
    MarkShipDataDirty();
    SLGEventCenter->PostEvent(SLGEventName::Ship_EndTrade, ChangeOf(ship, index));
}
/// Whoever sped it up tells the tasks.
void SLGModule::JumpShipTimeEnd(int shipIndex) {
    auto ship = IsOwnTown() ? GetShipDataByIndex(shipIndex) : nullptr;
    if (!ship || !ship->isTransporting) return;
    // A start later than now is pulled back to now first; taking off the whole voyage then makes
    // it end at this moment, and the check below brings it home at once.
    ship->startTime = std::min(ship->startTime, Now()) - GetShipNeedTimeWithBuff(ship);
    MarkShipDataDirty();
    CheckProduceShipCountdownTime(ship, shipIndex);
}

// ---- home again

bool SLGModule::IsCanRecycleShipProduct(int shipIndex, int productIndex) {
    // The product at an index belongs to the slot at the same index. A ship whose time is up still
    // refuses until the countdown check has cleared isTransporting.
    auto ship = GetShipDataByIndex(shipIndex);
    return ship && productIndex >= 0 && productIndex < ship->needItems.Count() && !ship->needItems[productIndex]->isRecycled &&
           !ship->isTransporting && IsShipTimeEnd(ship) && IsAllPuted(ship->needItems);
}
bool SLGModule::IsCanRecycleByShipIndex(int shipIndex) {
    auto ship = GetShipDataByIndex(shipIndex);
    if (ship)
        for (int i = 0; i < ship->needItems.Count(); ++i)
            if (IsCanRecycleShipProduct(shipIndex, i)) return true;
    return false;
}

bool SLGModule::RecycleShipProduct(int shipIndex, int productIndex) {
    if (SceneBuildModule->isFriendMode || !IsCanRecycleShipProduct(shipIndex, productIndex)) return false;
    auto ship = GetShipDataByIndex(shipIndex);
    const auto product = ship->GetProductItems()[productIndex];
    // Without room the product stays on board and can be collected later, because the slot isn't
    // marked yet.
    if (!ItemModule->HasRoomFor(product->ItemId, product->Count)) return false;
    ItemModule->AddItem(product->ItemId, product->Count, CurrencySourceType::TradeReward, "");
    ship->needItems[productIndex]->isRecycled = true;
    const auto changed = ChangeOf(ship, shipIndex);
    SLGEventCenter->PostEvent(SLGEventName::Ship_DataChanged, changed);
    if (!ship->needItems.Any([](auto& slot) { return !slot->isRecycled; })) {
        TaskModule->TriggerTaskEvent(TaskEventType::Trade, {int(EventActionType::Complete)});
        // Clear has to come before the new list: it lets go of the old trade number, so that
        // InitShipData takes the next one.
        ship->Clear();
        InitShipData(ship);
        // The event holds the same ship, so its listeners already find the new goods on it.
        SLGEventCenter->PostEvent(SLGEventName::Ship_HarvestCompleted, changed);
    }
    MarkShipDataDirty();
    return true;
}
