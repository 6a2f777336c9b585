/*
 * Fits rods, lines, hooks, slot items and gadgets, raises their levels and sells them in the shop.
 * The fitted gear is summed by SaveEquipmentStatus from rod, line, slot items and temp items, and
 * the sum is kept in FishingDiskData, where the GetInit getters read it. It is not worked out
 * again on reading, so a change to fitted gear or its level must be followed by
 * SaveEquipmentStatus. A purchase runs from BuyItem through CheckBuy and OnBuyEnd to OnGearBought,
 * which also looks after the running errand.
 */
#include "fishing/FishingModule.h"
#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/rod/FishingSkillModule.h"
#include "items/ItemModule.h"
#include "items/shop/BaseShopItemDetailWindow.h"
#include "localization/LocalizationManager.h"
#include "progress/GameStatisticsModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "ui/TopMiddleMessage.h"
#include "util/FloatEx.h"

using Tag = FishingShopItemTag;

// ---- fitting, and taking off again

void FishingModule::EquipItem(string shopItemId, int slotIndex, int count) {
    const auto row = FishingShopItemCfg::Instance()->GetData(shopItemId);
    const string itemId = row->GetItemId();
    // A copy, taken from the old rod before SetRod can change which rod is current. The stored
    // links stay untouched until SetFishingRodLinks writes the copy back.
    auto links = New<FishingRodLinks>(*GetFishingRodLinks());    // a new rod takes line and hook over
    if (row->ShopTag == Tag::Rod) SetRod(itemId);
    else if (row->ShopTag == Tag::RodLine) links->lineId = itemId;
    else if (row->ShopTag == Tag::RodHook) links->hookId = itemId;
    else if (row->ShopTag == Tag::SlotItem) AddFishingRodSlotItem(ItemCount::Of(itemId, 1), slotIndex);
    else if (row->ShopTag == Tag::TempItem) AddTempItem(ItemCount::Of(itemId, count));
    // Links are stored under the current rod, so this has to come after SetRod; earlier they would
    // go to the rod being put away.
    SetFishingRodLinks(links);
    // Comes last of the changes, because the sum reads the rod, its links and its items back from
    // the store.
    SaveEquipmentStatus();
    // The event carries the id of the shop row, not the itemId that was fitted.
    FishingEvent->PostEvent(FishingEventName::OnEquipItem, ItemCount::Of(shopItemId, count));
}
void FishingModule::AddFishingRodSlotItem(const Ref<ItemCount>& item, int slotIndex) {
    FishingDiskData()->AddFishingRodSlotItem(GetCurrentFishingRodId(), item, slotIndex);
}
void FishingModule::AddTempItem(const Ref<ItemCount>& item) { FishingDiskData()->AddTempItem(item); }
void FishingModule::SetFishingRodLinks(const Ref<FishingRodLinks>& links) {
    FishingDiskData()->SetRodLinks(GetCurrentFishingRodId(), links);
}
Ref<FishingRodLinks> FishingModule::GetFishingRodLinks() const {
    return FishingDiskData()->GetFishingRodLinks(GetCurrentFishingRodId());
}
bool FishingModule::GetSkillStatus(const string& itemId) const { return FishingSkillModule->GetSkillStatus(itemId); }

void FishingModule::CancelSlotItem(const Ref<ItemCount>& item) {
    RemoveFishingRodSlotItem(item);
    FishingEvent->PostEvent(FishingEventName::OnCancelItem, item->ItemId);
}
void FishingModule::RemoveFishingRodSlotItem(const Ref<ItemCount>& item) {
    FishingDiskData()->RemoveFishingRodSlotItem(GetCurrentFishingRodId(), item);
    SaveEquipmentStatus();
}
// Changes the store only. The saved sum still contains the item until the caller runs
// SaveEquipmentStatus.
void FishingModule::RemoveFishingRodSlotItemByIndex(int index) {
    FishingDiskData()->RemoveFishingRodSlotItemByIndex(GetCurrentFishingRodId(), index);
}
void FishingModule::RemoveFishingRodAllSlotItems(const string& rodId) { FishingDiskData()->RemoveFishingRodAllSlotItems(rodId); }

// Fitted gadgets still count as owned, so using one up takes it from both places. For an item of
// count 1, with 5 owned and 2 fitted, 4 and 1 remain, and GetNotEquippedItemCount stays at 3.
void FishingModule::RemoveTempItem(const Ref<ItemCount>& item) {
    CancelTempItem(item);
    ItemModule->RemoveItem(item, CurrencyConsumptionType::FishingCost);
}
void FishingModule::CancelTempItem(const Ref<ItemCount>& item) {
    // Takes off one piece, however many are fitted; the bag is not touched, so the piece is free
    // to be fitted again.
    FishingDiskData()->RemoveTempItem(item->ItemId, 1);
    SaveEquipmentStatus();
    FishingEvent->PostEvent(FishingEventName::OnCancelItem, item->ItemId);
}
void FishingModule::CancelTempItemImmediately(const string& itemId) {
    RemoveTempItemImmediately(itemId);
    SaveEquipmentStatus();
    FishingEvent->PostEvent(FishingEventName::OnCancelItem, itemId);
}
// Neither this nor ResetTempItems renews the saved sum. CancelTempItemImmediately is the way that
// also saves and posts the event.
void FishingModule::RemoveTempItemImmediately(const string& itemId) { FishingDiskData()->RemoveTempItemImmediately(itemId); }
void FishingModule::ResetTempItems() { FishingDiskData()->ResetTempItems(); }

// ---- what is fitted

string FishingModule::GetCurrentFishingRodId() const { return FishingDiskData()->GetCurrentFishingRodId(); }
List<Ref<ItemCount>> FishingModule::GetFishingRodSlotItems() const {
    return FishingDiskData()->GetFishingRodSlotItems(GetCurrentFishingRodId());
}
List<Ref<ItemCount>> FishingModule::GetEquippedTempItems() const { return FishingDiskData()->GetTempItems(); }
Ref<ItemCount> FishingModule::GetTempItemById(const string& itemId) const { return FishingDiskData()->GetTempItemById(itemId); }
bool FishingModule::IsCanAddSlotItem() const {
    return GetFishingRodSlotItems().Count() < FishingDiskData()->GetFishingRodVO(GetCurrentFishingRodId())->Slot;
}
int FishingModule::GetPropMaxCount() const { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingPropMaxCount; }
// Counts entries and not pieces: a gadget fitted three times over in one entry takes one place.
bool FishingModule::IsEquipFull() const { return FishingDiskData()->GetTempItems().Count() >= GetPropMaxCount(); }
bool FishingModule::HasEquippedTempItem(const string& itemId) const { return GetEquippedTempItemCount(itemId) > 0; }
int FishingModule::GetEquippedTempItemCount(const string& itemId) const {
    const auto item = GetTempItemById(itemId);
    return item ? item->Count : 0;
}
int FishingModule::GetNotEquippedItemCount(const string& itemId) const {
    return ItemModule->GetItemCount(itemId) - GetEquippedTempItemCount(itemId);
}
List<string> FishingModule::GetEquippedItemIds() const {
    return FishingDiskData()->GetTempItems().Select([](auto& item) { return item->ItemId; });
}
// Looks at temp items alone, while IsEquippedItem also takes in the slots, the rod and its line.
bool FishingModule::IsItemEquipped(const string& itemId) const { return EquippedTempItem(itemId); }
bool FishingModule::EquippedTempItem(const string& itemId) const { return bool(GetTempItemById(itemId)); }
bool FishingModule::EquippedSlotItem(const string& itemId) const {
    return FishingDiskData()->GetFishingRodSlotItems(GetCurrentFishingRodId()).Any([&](auto& item) {
        // An entry of the slot list can be null, so it is tested before its id is read; StatusOf
        // does the same.
        return item && item->ItemId == itemId;
    });
}
bool FishingModule::IsEquippedItem(const string& itemId) const {
    return EquippedSlotItem(itemId) || EquippedTempItem(itemId) || itemId == GetCurrentFishingRodId() ||
           itemId == GetFishingRodLinks()->lineId;
}

// ---- what it all makes together

static void AddTo(FishingEquipmentStatus& sum, const FishingEquipmentStatus& part) {
    // A value that should count in the saved sum has to be added here and also copied in StatusOf;
    // if either is missing, it gets lost on the way.
    sum.strength += part.strength;
    sum.throwDistance += part.throwDistance;
    sum.throwSpeed += part.throwSpeed;
    sum.takeupSpeed += part.takeupSpeed;
    sum.brokenValue += part.brokenValue;
}
static Ref<FishingEquipmentStatus> StatusOf(const string& itemId) {
    const auto row = FishingShopItemCfg::Instance()->GetData(itemId);
    // A new object each time, so callers can add level bonuses to it without changing the table
    // row.
    auto status = New<FishingEquipmentStatus>();
    status->strength = row->Strength;
    status->throwDistance = row->ThrowDistance;
    status->throwSpeed = row->ThrowSpeed;
    status->takeupSpeed = row->TakeupSpeed;
    status->brokenValue = float(row->BrokenValue);
    return status;
}
static Ref<FishingEquipmentStatus> StatusOf(const List<Ref<ItemCount>>& items) {
    auto status = New<FishingEquipmentStatus>();
    // Each entry counts once, whatever its Count: three pieces of a gadget in one entry bring no
    // more than one.
    for (auto& item : items)
        if (item) AddTo(*status, *StatusOf(item->ItemId));
    return status;
}
Ref<FishingEquipmentStatus> FishingModule::GetFishingRodStatus(const string& rodId) const {
    const string id = rodId.empty() ? GetCurrentFishingRodId() : rodId;
    auto status = StatusOf(id);
    // Levels lengthen the throw: a base of 20 with an UpgradeDistance of 1.5 at level 4 gives 26.
    // An empty rodId stands for the current rod.
    status->throwDistance += FishingShopItemCfg::Instance()->GetData(id)->UpgradeDistance * float(GetItemLevel(id));
    return status;
}
Ref<FishingEquipmentStatus> FishingModule::GetFishingLinesStatus(const string& lineId) const {
    auto status = StatusOf(lineId);
    // For a line the levels go into brokenValue instead: a base of 10 with an UpgradeLine of 2 at
    // level 3 gives 16.
    status->brokenValue += FishingShopItemCfg::Instance()->GetData(lineId)->UpgradeLine * float(GetItemLevel(lineId));
    return status;
}
Ref<FishingEquipmentStatus> FishingModule::GetRodSlotItemsStatus() const { return StatusOf(GetFishingRodSlotItems()); }
Ref<FishingEquipmentStatus> FishingModule::GetFishingTempItemsStatus() const {
    auto status = StatusOf(GetEquippedTempItems());
    status->brokenValue = 0;    // no gadget makes a line stronger
    return status;
}
Ref<FishingEquipmentStatus> FishingModule::GetFishingEquipmentStatus() const {
    return FishingDiskData()->GetFishingEquipmentStatus();
}
void FishingModule::SaveEquipmentStatus() {
    auto sum = New<FishingEquipmentStatus>();
    // Helping animals are left out on purpose of this sum: their factor depends on the turns they
    // have left, and the getters apply it on each reading.
    for (auto& part : {GetFishingRodStatus(""), GetFishingLinesStatus(GetFishingRodLinks()->lineId), GetRodSlotItemsStatus(),
             GetFishingTempItemsStatus()})
        AddTo(*sum, *part);
    FishingDiskData()->SaveFishingEquipmentStatus(sum);
}
float FishingModule::GetInitThrowDistance(float holdingTime) const {
    // Grows in step with the holding time: a summed distance of 20 held for 0.5 gives 10.
    // GetThrowDistance then applies the bonus of the animals.
    return GetFishingEquipmentStatus()->throwDistance * holdingTime;
}
float FishingModule::GetInitBrokenValue() const { return GetFishingEquipmentStatus()->brokenValue; }
int FishingModule::GetInitTakeUpSpeed() const { return GetFishingEquipmentStatus()->takeupSpeed; }
string FishingModule::GetAddedStringValue(float initValue, float newValue) const {
    return FloatEx::ToDisplayString(GetAddedValue(initValue, newValue), true);
}

// ---- levels of rods and lines

static Ref<FishingShopItemVO> GearRow(const string& itemId) { return FishingShopItemCfg::Instance()->GetData(itemId); }

int FishingModule::GetItemLevel(const string& itemId) const { return FishingDiskData()->GetItemLevel(itemId); }
void FishingModule::AddItemLevel(const string& itemId) { FishingDiskData()->AddItemLevel(itemId); }
int FishingModule::GetItemMaxLevel(const string& itemId) const { return GearRow(itemId)->UpgradeCount; }
// An exact comparison, so a level must not get past the maximum. LevelUpItem keeps to that by
// asking IsCanLevelUpItem before each step.
bool FishingModule::IsItemFullLevel(const string& itemId) const { return GetItemLevel(itemId) == GetItemMaxLevel(itemId); }
string FishingModule::GetLevelUpCurrencyItemId(const string& itemId) const { return GearRow(itemId)->UpgradeCurrencyId; }
int FishingModule::GetLevelUpNeedCurrencyCount(const string& itemId) const {
    // Each level costs more than the one before: at a value of 100, going from level 0 to 1 costs
    // 100 and from 2 to 3 costs 300. At full level the answer is 0.
    return IsItemFullLevel(itemId) ? 0 : GearRow(itemId)->UpgradeCurrencyValue * (GetItemLevel(itemId) + 1);
}
bool FishingModule::IsCanLevelUpItem(const string& itemId, bool showTip) const {
    if (itemId.empty()) return LogError("itemId is null"), false;
    const string currency = GetLevelUpCurrencyItemId(itemId);
    const bool isFull = IsItemFullLevel(itemId);
    // The full level has to be tested apart from the price, because its price of 0 could always be
    // paid.
    if (!isFull && ItemModule->GetItemCount(currency) >= GetLevelUpNeedCurrencyCount(itemId)) return true;
    if (showTip)
        TopMiddleMessage::Show(isFull ? Localized("已满级", "UI_Fishing_FullLevel")
                                      : Format(Localized("{0}不足"), ItemModule->GetItemName(currency)));
    return false;
}
bool FishingModule::LevelUpItem(string itemId, bool showTip) {
    if (!IsCanLevelUpItem(itemId, showTip)) return false;
    // Paid before the level rises, since the price is worked out from the level: at a value of 100
    // and level 2 it is 300, but after AddItemLevel it would be another amount.
    ItemModule->RemoveItem(
        GetLevelUpCurrencyItemId(itemId), GetLevelUpNeedCurrencyCount(itemId), CurrencyConsumptionType::FishingCost, itemId);
    AddItemLevel(itemId);
    // The rod and line statuses include the level, so the saved sum is out of date as soon as it
    // rises.
    SaveEquipmentStatus();
    if (showTip) {
        TopMiddleMessage::Show("升级成功");
        AudioModule->PlayEffect(AudioKey::Fishing_ToolLevelUp);
    }
    FishingEvent->PostEvent(FishingEventName::OnLevelUpItem);
    return true;
}

// ---- the shop

void FishingModule::BuyItem(const string& shopItemId, int count, int shopType, int buyMaxCount) {
    auto param = New<BaseShopItemDetailUIParam>();
    param->shopItemId = shopItemId;
    param->itemCount = count;
    param->cfgShopType = CfgShopType(shopType);
    param->buyMaxCount = buyMaxCount;
    param->showSlider = buyMaxCount > 1;
    param->autoCloseAfterCallBack = true;
    // Nothing is bought until the window answers, and an answer of 0 buys nothing. The id is
    // captured as a copy, because the caller's string may be gone by then.
    param->callBack = {this, [this, shopItemId](int chosen) {
        if (chosen != 0) CheckBuy(shopItemId, chosen);
    }};
    BaseShopItemDetailWindow::Instance()->Show(param);
}
void FishingModule::CheckBuy(string shopItemId, int buyCount, const Action<>& onBuyEnd) {
    const auto row = FishingShopItemCfg::Instance()->GetData(shopItemId);
    // Asked again at the moment of buying, as the row may have closed while the window stood open.
    // When this or the money check stops the purchase, onBuyEnd is not called.
    if (const string whyNot = row->WhyClosed(); !whyNot.empty()) return TopMiddleMessage::Show(whyNot);    // a second tap
    const string currency = row->GetCurrencyItemId();
    if (row->CurrencyValue * float(buyCount) > float(ItemModule->GetItemCount(currency)))
        return TopMiddleMessage::Show("道具不足");
    ItemModule->RemoveItem(currency, row->GetPrice(buyCount), CurrencyConsumptionType::FishingCost, shopItemId);
    OnBuyEnd(shopItemId, buyCount);
    onBuyEnd();
}
void FishingModule::OnBuyEnd(const string& shopItemId, int count) {
    const auto row = FishingShopItemCfg::Instance()->GetData(shopItemId);
    const auto goods = row->GetGoods(count);
    ItemModule->AddItem(goods, CurrencySourceType::FishingReward, shopItemId);
    // The goods are in the bag before anyone is told. OnGearBought depends on that, because a
    // BuyItem errand is measured by the bag.
    OnFishingItemPropChangde(goods);
    OnGearBought(row->GetItemId());
}
void FishingModule::OnGearBought(const string& itemId) {
    // Runs before the return below, so an errand can be finished by any goods and not only by a
    // rod.
    CheckIsCompleteRunningQuest();    // it may have asked for this
    const auto row = FishingShopItemCfg::Instance()->FindFishingShopVOByItemId(itemId);
    // Only rods go into the statistics and tasks that follow; an item without a shop row ends here
    // too.
    if (!row || row->ShopTag != Tag::Rod) return;
    GameStatisticsModule->AddNumber(GameStatisticsKey::CollectFishingRod, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::CollectFishingRod, {EventActionType::Statistics});
}
