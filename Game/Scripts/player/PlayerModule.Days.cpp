/*
 * Remembers when the player last logged in and tells whether a new day has begun since, by network
 * time instead of the device clock. SetLoginToday stores the date as text with the month first,
 * and ReadDate turns it back. IsLoginToday has to be asked before SetLoginToday, which overwrites
 * the date it compares with. The remaining methods pass counters, the store level and the item
 * help time on to the disk data.
 */
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "items/ItemDiskData.h"
#include "online/NetModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "production/SLGDiskData.h"
#include "progress/ObjectStateModule.h"
#include "tasks/TaskModule.h"

/// "05/01/2026 10:00:00"
static optional<DateTime> ReadDate(const string& text) {
    int month, day, year, hour, minute, second;
    // The month comes first, so 05/01/2026 is the first of May. Text without all six numbers goes
    // to the general parser.
    if (std::sscanf(text.c_str(), "%d/%d/%d %d:%d:%d", &month, &day, &year, &hour, &minute, &second) != 6)
        return DateTime::Parse(text);
    // DaysInMonth stands last because it needs a valid year and month; 02/30/2026 ends here with
    // no date.
    if (month < 1 || month > 12 || year < 1 || day < 1 || day > DateTime::DaysInMonth(year, month)) return std::nullopt;
    return DateTime(year, month, day, hour, minute, second);
}

Task<> PlayerModule::SetLoginToday() {
    const DateTime now = co_await NetModule->GetNetWorkTime();
    PlayerDiskData()->SetLastLoginTime(now.ToText("MM/dd/yyyy HH:mm:ss"));
}
Task<bool> PlayerModule::IsLoginToday() {
    if (PlayerDiskData()->GetLastLoginTime().empty()) co_return true;
    const DateTime now = co_await NetModule->GetNetWorkTime();
    const auto last = ReadDate(PlayerDiskData()->GetLastLoginTime());
    // True means that the last login was on an earlier day, or that none is stored or readable.
    // From 04/30 to 05/01 the month decides, 4 < 5; a second login on 05/01 gives 1 < 1 and so
    // false.
    if (!last || last->Year() < now.Year() || last->Month() < now.Month()) co_return true;
    co_return last->Day() < now.Day();
}
Task<int> PlayerModule::GetLoginDays() {
    const DateTime now = co_await NetModule->GetNetWorkTime();
    const auto last = ReadDate(PlayerDiskData()->GetLastLoginTime());
    co_return last ? now.Day() - last->Day() : -1;
}

int PlayerModule::GetTradeSubmitCount() const { return PlayerDiskData()->GetTradeSubmitCount(); }
void PlayerModule::AddTradeSubmitCount() { PlayerDiskData()->AddTradeSubmitCount(); }
int PlayerModule::GetStoreLevel() const { return ItemDiskData()->GetStoreLevel(); }
void PlayerModule::AddStoreLevel() {
    ItemDiskData()->AddStoreLevel();
    // Sent after the level has gone up, so tasks that read it find the new one.
    TaskModule->TriggerTaskEvent(TaskEventType::StoreLevelUp, {});
}
void PlayerModule::RefreshDaily() { PlayerDiskData()->RefreshDailyLikes(); }
bool PlayerModule::IsTestMode() const {
    return ObjectStateModule->IsUnlock(UnlockId::TestMode) || GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsTestMode;
}

void PlayerModule::StartItemHelpCD() { SLGDiskData()->SetItemHelpTime(); }
bool PlayerModule::HasItemHelpCD() const { return SLGDiskData()->HasItemHelpCD(); }
double PlayerModule::GetItemHelpCD() const { return SLGDiskData()->GetItemHelpStartTime(); }
void PlayerModule::RemoveItemHelpCD() { SLGDiskData()->RemoveItemHelpCD(); }
