/*
 * Keeps the progress of all buffs: whether one is active, its stage, when it began, and its place
 * in the laboratory. The unlock flag lives in ObjectStateModule, the rest in the disk data, and
 * the two must be changed together. Upgrade, Activate and Update lead to AddBuff, which writes the
 * record and tells the listeners. An ended buff loses its flag but keeps its record, so the
 * periodic check can wake it again. Players' data may be exchanged during a wait for the network,
 * so the coroutines compare the record before they go on.
 */
#include "items/BuffModule.h"
#include "config/items/BuffInstituteCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "tasks/TaskModule.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"

SUPPLY(BuffModule);

// ---- how far it is

bool BuffModule::GetBuffIsUnlock(const string& buffId) const { return ObjectStateModule->IsUnlock(buffId); }

// Locked is 0, and a buff that is not dynamic knows only 0 and 1. forShow gives 1 even for a
// locked one, so that a preview does not show a value of nothing.
int BuffModule::GetBuffStage(const string& buffId, bool forShow) const {
    if (forShow) return 1;
    if (!GetBuffIsUnlock(buffId)) return 0;
    return GetBuffVO(buffId)->IsDynamic ? BuffDiskData()->GetBuffStage(buffId) : 1;
}

bool BuffModule::IsReachedMaxStage(const string& buffId) const {
    if (!BuffCfg::Instance()->HasData(buffId)) return LogError("Buff: {0} 不存在！", buffId), false;
    const auto row = GetBuffVO(buffId);
    // A buff with a duration never counts as finished, so it can be bought again at its highest
    // stage.
    return GetBuffStage(buffId) >= row->MaxStage && row->Duration_S() < 1;
}
bool BuffModule::IsResearchBuff(const string& buffId) const {
    return bool(BuffResearchLabCfg::Instance()->GetDataByBuffId(buffId));
}
bool BuffModule::IsCanUnlockBuff(const string& buffId) const {
    auto lesson = BuffInstituteCfg::Instance()->GetBuffVOByBuffId(buffId);
    // Level and livability both have to be reached, equal is enough. A buff that the academy does
    // not teach has no such limits.
    return !lesson || (PlayerModule->GetLevel() >= lesson->UnlockLevel && PlayerModule->GetLivability() >= lesson->UnlockLiv);
}
bool BuffModule::IsTargetBuilt(const string& buffId) const {
    // Only the first target is looked at, so the buff must have at least one.
    const auto building = SceneBuildModule->GetCellObject(GetBuffVO(buffId)->TargetBuildingId[0]);
    return building && PlayerModule->IsBuildingComplete(building->GetUId());
}
// Of the lessons that can be paid now, the one with the lowest stage wins: with stages 2, 0 and 1
// it is the one at 0. A lesson with anything in UnlockCondition is passed over, and so is one
// whose upgrade still runs.
string BuffModule::NextLesson() const {
    auto open = BuffInstituteCfg::Instance()->ConfigList().Where([this](auto& lesson) {
        const string& id = lesson->BuffId;
        return lesson->UnlockCondition.IsEmpty() && !IsReachedMaxStage(id) && !IsUpgrading(id) && IsCanUnlockBuff(id) &&
               IsTargetBuilt(id) && ItemModule->ItemEnough(lesson->GetNeedItemsByStage());
    });
    open.SortBy([this](auto& lesson) { return GetBuffStage(lesson->BuffId); });
    return open.IsEmpty() ? string() : open[0]->BuffId;
}
bool BuffModule::CheckIsInstituteLevelUpItem(const string& itemId) const {
    return itemId == ItemId::BuffPoint || itemId == ItemId::Coin;
}
List<Ref<ItemVO>> BuffModule::GetLinkedItems(const string& buffId) const {
    return ItemCfg::Instance()->ConfigList().Where([&](auto& item) { return item->LinkBuff.Contains(buffId); });
}
List<Ref<ItemCount>> BuffModule::GetBuffItems() const {
    return SLGModule->GetItems().Where([](auto& item) { return ItemCfg::Instance()->IsBuffItem(item->ItemId); });
}
List<Ref<BuffVO>> BuffModule::GetActiveBuffList() const {
    return BuffCfg::Instance()->ConfigList().Where([this](auto& buff) { return GetBuffIsUnlock(buff->BuffId); });
}

// ---- changes

Ref<BuffValueData> BuffModule::StateOf(const string& buffId, int stage, DateTime start) const {
    auto state = New<BuffValueData>();
    state->buffId = buffId;
    state->stage = stage;
    state->startTime = start;
    return state;
}

void BuffModule::AddBuff(const Ref<BuffValueData>& data) {
    const auto row = GetBuffVO(data->buffId);
    auto state = StateOf(data->buffId, data->stage, data->startTime);
    // A buff that is not dynamic and already has a record ignores the stage asked for: it stays at
    // 1 while unlocked.
    if (!row->IsDynamic && BuffDiskData()->GetBuffValueData(data->buffId)) state->stage = GetBuffStage(data->buffId);
    // Dynamic buffs grow with the stage: 5 per stage at stage 3 is 15. Others stay at 5.
    state->currentValue = row->PerValue * float(row->IsDynamic ? state->stage : 1);
    BuffDiskData()->AddBuffData(state);
    if (IsResearchBuff(state->buffId)) BuffDiskData()->AddResearchBuff(state->buffId, state);
    // Posted last, so that listeners find the new record and the laboratory already up to date.
    BuffEventCenter->PostEvent(BuffEventName::OnBuffChanged);
}
void BuffModule::UpdateBuff(const string& buffId, int toStage, DateTime startTime) {
    AddBuff(StateOf(buffId, toStage, startTime));
}

void BuffModule::UnlockBuff(const string& buffId) { Activate(buffId); }
// The id is taken by value, here and in the other coroutines: a reference could point to a string
// that is gone after the wait.
Task<> BuffModule::Activate(string buffId) {
    if (!IsCanUnlockBuff(buffId) || GetBuffIsUnlock(buffId)) co_return;
    // The flag has to come before the record. AddBuff asks GetBuffStage for a buff that has run
    // before, and while it is locked the answer, and so the saved stage, would be 0.
    ObjectStateModule->SetUnlock(buffId, true);
    UpdateBuff(buffId, 1, TimeModule->GetDateTime());    // paid: it must not wait for an answer that comes late or never
    const auto begun = BuffDiskData()->GetBuffValueData(buffId);
    const DateTime now = co_await NetModule->GetNetWorkTime();
    // begun was fetched before the wait, so the network's time goes to the record that was written
    // above, even if other data has been loaded since. Until then the local clock counts.
    if (begun) begun->startTime = now;
}

// More than a question: a value of zero or less removes the buff.
bool BuffModule::CheckIsCanUpdateBuff(const string& buffId, float toValue) {
    if (toValue > 0) return true;
    RemoveBuff(buffId);
    return false;
}
void BuffModule::UpdateBuff(const string& buffId, int toValue, UpdateBuffType type) {
    if (CheckIsCanUpdateBuff(buffId, float(toValue))) Update(buffId, toValue, type, !GetBuffIsUnlock(buffId));
}
Task<> BuffModule::Update(string buffId, int toValue, UpdateBuffType type, bool isNew) {
    const auto record = BuffDiskData();
    if (isNew) co_await Activate(buffId);
    const DateTime now = co_await NetModule->GetNetWorkTime();
    // After the wait another player's data may be in place, which this change must not touch.
    if (record != BuffDiskData()) co_return;
    auto known = BuffDiskData()->GetBuffValueData(buffId);
    // A new stage keeps the old start, so the remaining time is not refilled. Otherwise the stage
    // stays and the time starts anew; toValue then only had to be above zero.
    if (type == UpdateBuffType::Stage) UpdateBuff(buffId, toValue, known ? known->startTime : now);
    else UpdateBuff(buffId, GetBuffStage(buffId), now);
}

void BuffModule::UpgradeBuff(const string& buffId, int addStage) { Upgrade(buffId, addStage); }
Task<> BuffModule::Upgrade(string buffId, int addStage) {
    // Takes the id out again however the coroutine ends, by an early return, an exception or the
    // last line. Otherwise IsUpgrading would stay true and block the buff for good.
    struct Running {
        std::set<string>& ids;
        string id;
        ~Running() { ids.erase(id); }
    } running{upgrading, buffId};
    upgrading.insert(buffId);
    const auto record = BuffDiskData();
    // A locked buff starts at stage 1, whatever addStage says.
    if (!GetBuffIsUnlock(buffId)) co_await Activate(buffId);
    else if (IsReachedMaxStage(buffId)) {
        TopMiddleMessage::Show("已达层数上限！");
        co_return;
    } else {
        const DateTime now = TimeModule->GetDateTime();    // paid, too
        const auto row = GetBuffVO(buffId);
        auto known = BuffDiskData()->GetBuffValueData(buffId);
        const bool getsLonger = row->Duration_S() > 0 && row->IsTimeAdditive;
        // What is left is put before the new start: with 600 seconds left at 12:00, the start
        // becomes 12:10 and the new duration counts from there. The seconds are added in UTC, so
        // that a change to summer time does not shift the result.
        const DateTime start = getsLonger ? now.ToUtc().AddSeconds(GetBuffRemainTime(buffId)).ToLocal()
                               : known    ? known->startTime
                                          : now;
        UpdateBuff(buffId, GetBuffStage(buffId) + addStage, start);
    }
    // The study is counted only for the player who began it.
    if (record != BuffDiskData()) co_return;
    GameStatisticsModule->AddNumber(GameStatisticsKey::ScientificResearch, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::ScientificResearch, {});
}

/// What got ready with the help of a buff, or was hurried, stays so when the buff ends.
static void KeepReadyBuildings() {
    auto& player = *ModuleControl::PlayerModule;
    for (auto& uid : player.GetStartBuildingTimeList())
        if (!player.IsBuildingComplete(uid) && player.IsBuildingTimeEnd(uid))
            player.SetStartBuildingTime(
                uid, player.GetStartBuildingTime(uid) - double(player.GetBuildingTimeMax(player.GetLinkParentBuildingUId(uid))));
}
// Rest alone would leave the record, from which the buff could wake again. The id is a copy, as
// the caller's string may belong to the record that goes.
void BuffModule::RemoveBuff(string buffId) {
    Rest(buffId);
    BuffDiskData()->RemoveBuff(buffId);
}
void BuffModule::Rest(const string& buffId) {
    // A buff that already rests is left alone, so the event and the message come once for each
    // end.
    if (!GetBuffIsUnlock(buffId)) return;
    // Must happen while the buff still counts: once the flag is gone, a building that is ready
    // only thanks to the buff would no longer be found.
    if (IsMatchedBuffType(buffId, BuffType::Accelerate_Build)) KeepReadyBuildings();
    ObjectStateModule->SetUnlock(buffId, false);
    if (IsResearchBuff(buffId)) BuffDiskData()->RemoveResearchBuff(buffId);
    BuffEventCenter->PostEvent(BuffEventName::OnBuffChanged);
    Log("【Buff】移除Buff: {0}", buffId);
    TopMiddleMessage::Show(Format(Localized("{0}的效果结束了"), GetBuffVO(buffId)->BuffName));
}

void BuffModule::CheckTempBuffTimeCountdown() {
    if (SceneBuildModule->IsFriendMode()) return;    // what has got ready meanwhile is seen at home
    for (auto& buff : BuffCfg::Instance()->ConfigList()) {
        const string& id = buff->BuffId;
        const bool lasts = GetBuffRemainTime(id) > 0;
        // Acts only where flag and time disagree. Unlocked with nothing left, it rests; locked
        // with 30 seconds left, it wakes. Buffs without a duration are never touched.
        if (buff->Duration_S() < 1 || lasts == GetBuffIsUnlock(id)) continue;
        if (!lasts) {
            Rest(id);    // its place in the laboratory is free again
            continue;
        }
        // Only the flag is set. Activate would write a new start and so give away a full duration.
        ObjectStateModule->SetUnlock(id, true);
        if (IsResearchBuff(id)) BuffDiskData()->AddResearchBuff(id, BuffDiskData()->GetBuffValueData(id));
        BuffEventCenter->PostEvent(BuffEventName::OnBuffChanged);
    }
}

// ---- the device

void BuffModule::DrawingTempBuff(const string& buffId) {
    // Set before the event, since listeners ask for the id and its needs.
    drawingTempBuffId = buffId;
    BuffEventCenter->PostEvent(BuffEventName::DrawingTempBuff);
}
List<Ref<ItemCount>> BuffModule::GetDrawingBuffNeedItems() const {
    auto research = IsDrawingTempBuff() ? BuffResearchLabCfg::Instance()->GetDataByBuffId(drawingTempBuffId) : nullptr;
    return research ? research->NeedItems : List<Ref<ItemCount>>();
}
bool BuffModule::IsTempBuffNeedItemEnough() const {
    const auto needs = GetDrawingBuffNeedItems();
    // An empty list means that nothing is dragged or the buff has no recipe, so it must not pass
    // as paid.
    return !needs.IsEmpty() && ItemModule->ItemEnough(needs);
}
// The needs belong to the buff being dragged, so call this before the id changes, and after
// IsTempBuffNeedItemEnough has agreed: a refusal by RemoveItem is not passed on.
void BuffModule::RemoveBuffNeedItems() { ItemModule->RemoveItem(GetDrawingBuffNeedItems()); }

// ---- research

List<Ref<BuffResearchLabUnlockData>> BuffModule::GetBuffResearchSlotInfo() const {
    return GlobalSettingCfg::Instance()->GetGlobalSettingData()->BuffResearchLabUnlockInfo;
}
// Neither looks at the level nor takes a price: that is up to the caller.
void BuffModule::UnlockBuffResearchSlot() {
    BuffDiskData()->UnlockSlot();
    BuffEventCenter->PostEvent(BuffEventName::UnlockSlot);
}
// A slot is just a position among the running ids, so a buff's index can change when another ends.
// An index past them gives null.
Ref<BuffValueData> BuffModule::GetResearchingBuff(int slotIndex) const {
    const auto ids = GetBuffResearchRunningBuffIds();
    return slotIndex < ids.Count() ? BuffDiskData()->GetResearchingBuff().Get(ids[slotIndex]) : nullptr;
}
BuffResearchSlotState BuffModule::GetBuffResearchSlotState(const string& buffId, int slotIndex) const {
    // In an unlocked slot the buff decides, not the index: Running means that it runs in any slot.
    // Beyond those, the index must still lie within the configured slots.
    if (slotIndex < GetBuffResearchSlotCount())
        return GetBuffResearchRunningBuffIds().Contains(buffId) ? BuffResearchSlotState::Running : BuffResearchSlotState::Idle;
    return PlayerModule->GetLevel() < GetBuffResearchSlotInfo()[slotIndex]->unlockLevel ? BuffResearchSlotState::Lock
                                                                                        : BuffResearchSlotState::CanUnlock;
}
void BuffModule::AddResearchBuff(string buffId) {
    auto research = BuffResearchLabCfg::Instance()->GetDataByBuffId(buffId);
    if (IsUpgrading(buffId)) return;    // a second tap
    if (NotUnlockAnySlot()) return TopMiddleMessage::Show("尚未解锁槽位！");
    if (!HasUnoccupiedResearchSlot()) return TopMiddleMessage::Show("槽位数量已满！");
    // Paying is the last test, so that nothing is taken when no slot is free. A buff without a
    // laboratory recipe costs nothing here.
    if (research && !ItemModule->RemoveItem(research->NeedItems)) return TopMiddleMessage::Show("材料不足！");
    UpgradeBuff(buffId, 1);
}
