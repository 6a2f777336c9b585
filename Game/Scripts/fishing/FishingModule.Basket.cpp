/*
 * Moves fish between the hook, the basket, the aquarium and the player's medals, and keeps the
 * boats that widen the basket and open new waters. FishingDiskData holds the numbers; the methods
 * here add the limits, the pay and the events around them. A fish on the hook is let go with
 * ResetStateOnHookFishReset before anything is paid, just as a fish in the basket is removed
 * first. AddStorageFish does not look at the room left, so CheckIsCanMoveToStorage has to be asked
 * beforehand.
 */
#include "fishing/FishingModule.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishUnit.h"
#include "fishing/sea/FishingShip.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"

// ---- what lies in it

const List<Ref<FishValueData>>& FishingModule::GetStorageFishes() const { return FishingDiskData()->GetStorageFishes(); }
int FishingModule::GetStorageFishCount(const string& fishId) const { return FishingDiskData()->GetStorageFishCountById(fishId); }
// Sums the counts, because the basket has one entry for a whole kind.
int FishingModule::GetStorageFishCounts() const {
    return GetStorageFishes().Sum([](auto& fish) { return fish->count; });
}
void FishingModule::SetHookedFishCount(const string& fishId, int count) {
    // Read before the count is written, since writing it makes the kind known. What follows below
    // is for the first catch of a kind only.
    const bool isNew = GetIsFirstHookedFish(fishId);
    FishingDiskData()->SetHookedFishCount(fishId, count);
    if (!isNew) return;
    PlayerModule->OnLivabilityChanged();
    TaskModule->TriggerTaskEvent(TaskEventType::FishingCatalog, {FishUnitCfg::Instance()->GetData(fishId)->AreaId});
}

// Use resetHook for a fish that comes straight off the hook: it frees the hook and enters the
// catch in the tally. Without it the fish is only put in, as for one that was counted before. The
// id is a copy because letting the fish go may release the string it came from.
void FishingModule::AddStorageFish(string fishId, int count, bool resetHook) {
    if (resetHook) {
        // Posted while hookedFishUnit is still set; after the reset listeners would get no fish.
        FishingEvent->PostEvent(FishingEventName::OnAddStorageFish, hookedFishUnit);
        ResetStateOnHookFishReset();
        SetHookedFishCount(fishId, count);
    }
    FishingDiskData()->AddStorageFish(fishId, count);
}
// The event goes out even if the record held too few and removed none.
void FishingModule::RemoveStorageFish(const string& fishId, int count) {
    FishingDiskData()->RemoveStorageFish(fishId, count);
    FishingEvent->PostEvent(FishingEventName::OnRemoveStorageFish);
}
// Posts nothing, so that SellAllFishes can clear kind after kind and announce it once.
void FishingModule::RemoveAllStorageFishesById(const string& fishId) { FishingDiskData()->RemoveAllStorageFishesById(fishId); }
void FishingModule::RemoveAllStorageFishes() {
    FishingDiskData()->RemoveAllStorageFishes();
    FishingEvent->PostEvent(FishingEventName::OnRemoveStorageFish);
}
/// The one that has just been landed, and the one that hangs on the hook as a bait.
void FishingModule::SettleLandedFish() {
    // Both fish are taken out of the record before either is dealt with, so a repeated call finds
    // nothing. TakeLandedFish empties its own place; the bait has to be cleared by hand in the
    // next step.
    const auto landed = FishingDiskData()->TakeLandedFish(), bait = FishingDiskData()->baitFish;
    FishingDiskData()->SetBaitFish(nullptr);
    for (auto& fish : {landed, bait}) {
        if (!fish) continue;
        if (fish->isDied)
            AddMedalOnSell(GetDiedFishMedal(fish->fishId) * fish->count);    // none that is dead goes into the basket
        else AddStorageFish(fish->fishId, fish->count, false);
    }
    // Only a living landed fish enters the tally. The bait goes back or is paid for without being
    // counted as a catch here.
    if (landed && !landed->isDied) SetHookedFishCount(landed->fishId, landed->count);
}

// ---- how much fits in

int FishingModule::GetInitialFishingStorageCount() const {
    return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingInitialStorage;
}
// Without a boat this adds nothing, and the basket holds just the initial number.
int FishingModule::GetCurrentShipStorageCount() const {
    const auto ship = CurrentShip();
    return ship ? ship->GetFishingShipVO()->MaxCarryCount : 0;
}
int FishingModule::GetMaxStorageCount() const { return GetInitialFishingStorageCount() + GetCurrentShipStorageCount(); }
// Uses at least, not equal: the limit shrinks when there is no boat any more, so the basket can
// hold more than it allows.
bool FishingModule::CheckIsStorageFull() const { return GetStorageFishCounts() >= GetMaxStorageCount(); }
bool FishingModule::CheckIsCanMoveToStorage(int count, bool showTip) const {
    if (GetMaxStorageCount() >= GetStorageFishCounts() + count) return true;
    if (showTip) TopMiddleMessage::Show("仓库已满");
    return false;
}

int FishingModule::GetPoolFishCount() const { return FishingDiskData()->GetPoolFishes().Count(); }
int FishingModule::GetFishingPoolMaxStorage() const {
    return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingAquariumMaxFishCount;
}
// Moves as many of each kind as the tank still takes and leaves the others in the basket. Returns
// true only if the whole request was moved.
bool FishingModule::MoveFishToPool(const List<Ref<FishValueData>>& fishes) {
    bool isAll = true;
    SettleAquarium();
    // The list passed in may be the basket itself, which shrinks as fish are moved, hence the
    // copy.
    for (auto& fish : List(fishes)) {
        // Measured anew for each kind, as the one before has used some. With room for 12 and two
        // kinds of 8, the first moves whole and the second finds 4 places, so 4 stay behind and
        // the result is false. An overfull tank gives a negative room, which is raised to 0.
        const int room = GetFishingPoolMaxStorage() - GetPoolFishCount();
        const auto moved =
            FishValueData::Of(fish->fishId, std::max(0, std::min({room, fish->count, GetStorageFishCount(fish->fishId)})));
        isAll &= moved->count == fish->count;
        FishingDiskData()->AddFishToPool(moved);
        RemoveStorageFish(moved->fishId, moved->count);
    }
    FishingEvent->PostEvent(FishingEventName::OnAddFishToPool);
    return isAll;
}

// ---- the sale. The fish goes first: a second tap finds nothing to be paid for

static int MedalOf(const string& fishId) { return FishUnitCfg::Instance()->GetData(fishId)->Medal; }

int FishingModule::GetStorageFishMedals() const {
    return GetStorageFishes().Sum([](auto& fish) { return MedalOf(fish->fishId) * fish->count; });
}
int FishingModule::GetCurrentMedal() const { return BuiltInGameModule->GetCurrentMedal(BuiltInGameId::Fishing); }
int FishingModule::GetCurrentMedalWithStorage() const { return GetCurrentMedal() + GetStorageFishMedals(); }
// Half the price, rounded up: 3 brings 2, 4 brings 2, 7 brings 4.
int FishingModule::GetDiedFishMedal(const string& fishId) const { return (MedalOf(fishId) + 1) / 2; }
int FishingModule::AddMedalOnSell(int medals) {
    BuiltInGameModule->AddMedal(BuiltInGameId::Fishing, medals);
    return medals;
}

/// But none of a newer game, which alone knows what it brings.
int FishingModule::SellFish(string fishId, int count) {
    // Keeps hold of the entry itself, so it can still be sent with the event after it has left the
    // basket.
    const auto kind = GetStorageFishes().Find([&](auto& fish) { return fish->fishId == fishId; });
    // Asking for more than there are sells none at all, not as many as possible.
    if (!kind || count < 1 || kind->count < count) return 0;
    if (!FishUnitCfg::Instance()->HasData(fishId)) return TopMiddleMessage::Show(ItemCfg::Wrapped()->Desc), 0;
    RemoveStorageFish(fishId, count);
    const int medals = AddMedalOnSell(MedalOf(fishId) * count);
    FishingEvent->PostEvent(FishingEventName::OnSellFish, kind);    // what is left of them
    return medals;
}
int FishingModule::SellAllFishes() {
    const auto fishes = GetStorageFishes().Where([](auto& fish) { return FishUnitCfg::Instance()->HasData(fish->fishId); });
    if (GetStorageFishes().IsEmpty()) return TopMiddleMessage::Show("仓库没有鱼噢，出发去钓几条吧~"), 0;
    if (fishes.IsEmpty()) return TopMiddleMessage::Show(ItemCfg::Wrapped()->Desc), 0;
    // Both sums are taken before the removal; afterwards the basket would have nothing left to
    // count.
    const int count = fishes.Sum([](auto& fish) { return fish->count; }), medals = GetStorageFishMedals();
    // The selected list holds its own references, so the records outlive their removal and can go
    // out with the event.
    for (auto& fish : fishes) RemoveAllStorageFishesById(fish->fishId);
    FishingEvent->PostEvent(FishingEventName::OnRemoveStorageFish);
    AddMedalOnSell(medals);
    TopMiddleMessage::Show(Format(Localized("成功卖出{0}条鱼，共赚取{1}个奖牌！"), count, medals));
    FishingEvent->PostEvent(FishingEventName::OnSellAllFishes, fishes);
    return medals;
}
// Works only with a fish on the hook, and pays the reduced price without looking at isDied itself;
// SellHookFish does that before coming here.
int FishingModule::SellDiedFish(string fishId, int count) {
    if (!hookedFishUnit) return 0;
    ResetStateOnHookFishReset();
    const int medals = AddMedalOnSell(GetDiedFishMedal(fishId) * count);
    FishingEvent->PostEvent(FishingEventName::OnSellFish, FishValueData::Of(fishId, count, true));
    return medals;
}
int FishingModule::SellHookFish() {
    if (!hookedFishUnit) return 0;
    // Copied out now, because the fish is let go before its price is looked up.
    const string fishId = hookedFishUnit->FishUnitVO()->FishUnitId;
    if (hookedFishUnit->isDied) return SellDiedFish(fishId, 1);
    ResetStateOnHookFishReset();
    const int medals = AddMedalOnSell(MedalOf(fishId));
    FishingEvent->PostEvent(FishingEventName::OnSellFish, FishValueData::Of(fishId, 1));
    return medals;
}

// ---- boats, and where they lead

void FishingModule::UnlockShip(const string& shipId) { FishingDiskData()->AddFishingShip(shipId); }
void FishingModule::RemoveShip(const string& shipId) { FishingDiskData()->RemoveFishingShip(shipId); }
void FishingModule::ResetUnlockedFishingShips() { FishingDiskData()->ResetUnlockedFishingShips(); }
const List<string>& FishingModule::GetUnlockedFishingShips() const { return FishingDiskData()->GetUnlockedFishingShips(); }
// The waters are worked out from the boats and not saved, so removing a boat closes its area
// unless another leads there. AddOnce lists an area shared by two boats once.
List<string> FishingModule::GetUnlockedAreas() const {
    List<string> areas;
    for (auto& shipId : GetUnlockedFishingShips()) areas.AddOnce(FishingShipCfg::Instance()->GetData(shipId)->UnlockArea);
    return areas;
}
void FishingModule::BuyShip(string shipId) {
    // The boat is entered first, so the errand check at the end already finds it.
    UnlockShip(shipId);
    ItemModule->AddItem(FishingShopItemCfg::Instance()->GetData(shipId)->ShopItems, CurrencySourceType::FishingReward, shipId);
    string news = Localized("购买成功！");
    const string& area = FishingAreaCfg::Instance()->GetData(FishingShipCfg::Instance()->GetData(shipId)->UnlockArea)->AreaName;
    // An area without a name gets no second line; the purchase is announced alone.
    if (!area.empty()) news += "\n" + Format(Localized("{0}已解锁"), area);
    // Raised before the task event, so a task that reads the statistic on that event sees the new
    // number.
    GameStatisticsModule->AddNumber(GameStatisticsKey::CollectShip, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::CollectShip, {EventActionType::Statistics});
    AlertWindow::Show({.content = news, .buttonType = AlertButtonType::confirm, .isUseBlur = false});
    CheckIsCompleteRunningQuest();    // it may have asked for a boat
}
