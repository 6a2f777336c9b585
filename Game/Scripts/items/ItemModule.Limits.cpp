/*
 * Handles items that run out and the record of where currencies come from and go to. Start times
 * live in ItemDiskData; the functions here add the rules of each item, such as a fixed end date or
 * time that adds up. BeginLimit clears an expired start before StartCountingItemTime sets a new
 * one. The currency functions pass tracked items on to the flow record and ignore the others.
 */
#include "items/CurrencyFlowDiskData.h"
#include "items/ItemDiskData.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "ui/TopMiddleMessage.h"
#include "util/FloatEx.h"

// ---- items that end

void ItemModule::StartCountingItemTime(string itemId, int count) {
    const auto item = GetItemVO(itemId);
    // Another piece of an item whose time does not add up leaves the running start alone. An
    // expired start would block it too, which is why BeginLimit removes that first.
    if (ItemDiskData()->HasTimeRemainItem(itemId) && !item->GetIsTimeAdditive()) return;
    ItemDiskData()->SetItemStartTime(itemId);
    ItemEventCenter->PostEvent(ItemEventName::StartCountingItemTime, itemId);
    // Serves the message only: 2 additive pieces of 3600 seconds are announced as 7200, other
    // items with the time of one piece.
    const long long limit = item->GetLimitTime() * (item->GetIsTimeAdditive() ? count : 1);
    TopMiddleMessage::Show(Format(Localized("{0}到手啦，能用{1}"), item->Name,
        FloatEx::ShortTime(float(ItemDiskData()->GetItemRemainTime(itemId, limit)))));
}
long long ItemModule::GetItemRemainTime(const string& itemId) const {
    // For a fixed date the recorded start only tells that he has had the item; the remaining time
    // comes from GetLimitTime and is held at 0 once negative.
    if (Has(GetItemVO(itemId)->ItemType, ItemType::DateLimitedItem))
        return HasTimeRemainItem(itemId) ? std::max(GetItemVO(itemId)->GetLimitTime(), 0LL) : 0;    // its day is fixed
    return ItemDiskData()->GetItemRemainTime(itemId, GetItemVO(itemId)->GetLimitTime());
}
Task<long long> ItemModule::GetItemRemainTimeAsync(string itemId) {
    // Works like GetItemRemainTime but with the time fetched from the network. itemId is taken by
    // value because it is needed again after the wait.
    const auto item = GetItemVO(itemId);
    if (!Has(item->ItemType, ItemType::DateLimitedItem))
        co_return co_await ItemDiskData()->GetItemRemainTimeAsync(itemId, item->GetLimitTime());
    const DateTime now = co_await NetModule->GetNetWorkTime();
    // Asked after the wait, so an item whose start was removed meanwhile gives 0.
    co_return HasTimeRemainItem(itemId) ? (long long)std::max(item->GetExpiredDateTime().SecondsSince(now), 0.0) : 0;
}
// Also true for expired items, until their start is removed.
bool ItemModule::HasTimeRemainItem(const string& itemId) const { return ItemDiskData()->HasTimeRemainItem(itemId); }
/// Never noted: a clock that is wrong for an hour would take it for good.
bool ItemModule::IsItemExpired(const string& itemId) const { return HasTimeRemainItem(itemId) && GetItemRemainTime(itemId) <= 0; }
// Contains expired items too; the next function filters them out.
List<string> ItemModule::GetAllTimeLimitedItems() const { return ItemDiskData()->GetRemainTimeItems(); }
List<string> ItemModule::GetAllTimeLimitedNotExpiredItems() const {
    return GetAllTimeLimitedItems().Where([this](auto& id) { return !IsItemExpired(id); });
}
// Clears the start of each timed item, running ones included. The counts are not touched.
void ItemModule::ResetExpiredItems() { ItemDiskData()->ResetRemainTimeItems(); }

/// What has ended begins anew with the next one.
void ItemModule::BeginLimit(const string& itemId, int count) {
    // Starts only from a clean record if the old time is over; a running one is left to
    // StartCountingItemTime.
    if (IsItemExpired(itemId)) {
        ItemDiskData()->RemoveRemainTimeItem(itemId);
        // The count is set, not added: 2 expired pieces and 1 new leave 1. Adding the new piece
        // after this call would count it twice.
        if (GetItemVO(itemId)->RemoveOnExpire) ItemDiskData()->SetStoreItem(itemId, count);
    }
    StartCountingItemTime(itemId, count);
}

// ---- where money comes from and goes

void ItemModule::RecordCurrencySource(
    const string& itemId, int amount, CurrencySourceType sourceType, const string& relatedId) const {
    auto record = CurrencyFlowDiskData();
    if (!record->IsTrackedItem(itemId)) return;
    // A missing source is logged as an error, but the amount is still recorded, so the totals stay
    // complete.
    if (sourceType == CurrencySourceType::Unknown)
        LogError("[CurrencyFlow] 道具 {0} 获得 {1} 个，但未指定来源类型！请补充 CurrencySourceType 参数。", itemId, amount);
    record->RecordSource(itemId, amount, sourceType, relatedId);
}
void ItemModule::RecordCurrencyConsumption(
    const string& itemId, int amount, CurrencyConsumptionType consumptionType, const string& relatedId) const {
    auto record = CurrencyFlowDiskData();
    if (!record->IsTrackedItem(itemId)) return;
    // As with sources, an unknown purpose is logged and recorded all the same.
    if (consumptionType == CurrencyConsumptionType::Unknown)
        LogError("[CurrencyFlow] 道具 {0} 消耗 {1} 个，但未指定消耗类型！请补充 CurrencyConsumptionType 参数。", itemId, amount);
    record->RecordConsumption(itemId, amount, consumptionType, relatedId);
}
void ItemModule::PrintCurrencyFlowReport(const string& currencyId) const { CurrencyFlowHelper::PrintReport(currencyId); }
void ItemModule::PrintAllCurrencyFlowReports() const { CurrencyFlowHelper::PrintAllReports(); }
