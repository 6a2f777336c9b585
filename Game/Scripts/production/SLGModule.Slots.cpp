/*
 * Runs the production slots of buildings: filling them with recipes, timing them, finishing them
 * and selling more of them. In a shop the slots form a queue and only its head is started, while
 * in other buildings each slot runs by itself. A running product is a start time stored under the
 * building and slot; what remains is worked out from the recipe, the helpers and the buffs
 * whenever it is asked for. A new product therefore gets its helpers before its time starts. A
 * farm's crop is kept apart from the slots but shares the time calculations.
 */
#include "config/KeyRecords.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingTypes.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/TownHallModule.h"
#include "progress/TimeModule.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "ui/AlertWindow.h"
#include "ui/messages/UIBubblesMessage.h"
#include "util/FloatEx.h"

static Ref<BuildingObject_CombineVO> Recipe(const string& combineId) {
    return BuildingObject_CombineCfg::Instance()->GetData(combineId);
}
// Covers a product that is running as well as one still in line; HasProduceCountdownTime tells the
// two apart.
static bool IsWaiting(const ProduceSequenceData& slot) { return !slot.IsEmpty() && !slot.isComplete; }

List<Ref<ProduceSequenceData>> SLGModule::GetProduceSequenceDatas(const string& buildingUId) const {
    // A field has none: an empty slot beside its crop would end the crop's time
    if (IsOwnTown() && PlayerModule->GetBuildingObjectId(buildingUId) == BuildingObjectId::Farm) return {};
    auto& slots = GetSlgDiskData()->GetProduceSequenceDatas(buildingUId);
    // Numbered again on each call, because the stored start times are found by building and
    // slotIndex.
    for (int i = 0; i < slots.Count(); ++i) slots[i]->slotIndex = i;
    return slots;
}
// Gives null for an index out of range, and so for any slot of the player's own farm, whose list
// is empty.
Ref<ProduceSequenceData> SLGModule::SlotOf(const string& buildingUId, int slotIndex) const {
    const auto slots = GetProduceSequenceDatas(buildingUId);
    return slotIndex >= 0 && slotIndex < slots.Count() ? slots[slotIndex] : nullptr;
}
bool SLGModule::IsShop(const string& buildingUId) const {
    return BuildingObjectSceneInfoCfg::Instance()->GetData(PlayerModule->GetBuildingObjectId(buildingUId))->BuildingTag ==
           "XiaoFei";
}

// The crop goes first, then the first slot that isn't empty, even if its product is finished. With
// nothing there the result is an empty string.
string SLGModule::GetBuildingCombineId(const string& buildingUId) const {
    if (auto farm = GetFarmData(buildingUId); farm && !farm->IsEmpty()) return farm->combineId;
    auto slot = GetProduceSequenceDatas(buildingUId).Find([](auto& one) { return !one->IsEmpty(); });
    return slot ? slot->combineId : string();
}
bool SLGModule::HasWorking(const string& buildingUId) const {
    auto record = GetSlgDiskData();    // without making slots for every bench and tree
    auto* slots = record->produceSequenceDataMap.Find(buildingUId);
    return slots && slots->Any([](auto& slot) { return IsWaiting(*slot); });
}

// Running products come first, then waiting ones, empty slots and finished products. The slotIndex
// was set before the sorting, so it still names the real slot and not the place in this list.
List<Ref<ProduceSequenceData>> SLGModule::GetProduceSequenceDatasBySort(const string& buildingUId) const {
    auto slots = GetProduceSequenceDatas(buildingUId);
    slots.SortBy([&](auto& slot) {
        return slot->isComplete ? 3 : slot->IsEmpty() ? 2 : HasProduceCountdownTime(buildingUId, slot->slotIndex) ? 0 : 1;
    });
    return slots;
}

// ---- to begin

bool SLGModule::CheckProduceItemEnough(const string& combineId) const {
    return ItemModule->ItemEnough(Recipe(combineId)->GetStuffList());
}
bool SLGModule::ConsumeItem(const string& combineId) { return ItemModule->RemoveItem(Recipe(combineId)->GetStuffList()); }
void SLGModule::OnProduceAddUnit(const string& buildingUId, const Ref<BaseCombineData>& data) {
    TownHallModule->OnProduceAddUnit(buildingUId, data);
}

// Puts the recipes into the chosen slots and returns how many were left out for want of materials;
// those that can be paid for still go ahead. unitsMap gets the helpers of each slot that was
// filled.
int SLGModule::AddProduceSequenceDatas(
    string buildingUId, const List<string>& combineSequenceCache, const List<int>& slotIndexList, List<List<string>>& unitsMap) {
    if (!IsOwnTown()) return 0;
    const string name =
        BuildingObjectSceneInfoCfg::Instance()->GetData(PlayerModule->GetBuildingObjectId(buildingUId))->BuildingName;
    const bool isShop = IsShop(buildingUId);
    const auto slots = GetProduceSequenceDatas(buildingUId);

    List<Ref<ProduceSequenceData>> chosen, filled, started;
    for (const int wanted : slotIndexList) {
        // A shop takes the first empty slots whatever index was asked for: with slots 1 and 2
        // empty, a request for 4 and 5 fills 1 and 2. The check of chosen keeps one slot from
        // being picked twice. Elsewhere the index is meant literally.
        auto slot =
            isShop ? slots.Find([&](auto& one) { return one->IsEmpty() && !chosen.Contains(one); }) : SlotOf(buildingUId, wanted);
        if (slot && !slot->IsEmpty()) slot = nullptr;    // what is made there must not be lost
        if (slot) chosen.Add(slot);
    }
    int missing = 0;
    for (int i = 0; i < chosen.Count() && i < combineSequenceCache.Count(); ++i) {
        const string& combineId = combineSequenceCache[i];
        // The materials are taken before the slot is touched, so a recipe that fails leaves its
        // slot empty.
        if (!ConsumeItem(combineId)) {
            ++missing;
            continue;
        }
        auto slot = chosen[i];
        slot->combineId = combineId;
        slot->IsComplete(false);
        // The order of these entries is the order in which the shop works them off.
        if (isShop) AddproduceSequenceProductsIndex(buildingUId, slot->slotIndex);
        Log("{0}设置生产槽位数据: {1} combineId: {2} isComplete: {3}", name, slot->slotIndex, combineId, slot->isComplete);
        TaskModule->TriggerTaskEvent(TaskEventType::Production, {combineId, 1, int(EventActionType::Start)});
        // The helpers have to be set before the start below, as the length of the production
        // depends on them.
        slot->InitUnits(TownHallModule->GetCanWorkingTownHallBuildingSlotDatas(combineId));
        unitsMap.Add(slot->unitsId);
        OnProduceAddUnit(buildingUId, slot);
        filled.Add(slot);
    }
    GetSlgDiskData()->SetDirty();

    // One moment for all slots, so that equal recipes begun together also end together.
    const double now = Now();
    const auto start = [&](const Ref<ProduceSequenceData>& slot) {
        // A shop's head may be running already when new products join the queue. It must not start
        // over or be announced again.
        if (!slot || !IsWaiting(*slot) || HasProduceCountdownTime(buildingUId, slot->slotIndex)) return;
        CheckStartProduceCountdownTime(buildingUId, now, slot, false);
        started.Add(slot);
    };
    if (!isShop)
        for (auto& slot : filled) start(slot);
    else if (!filled.IsEmpty()) start(SlotOf(buildingUId, GetproduceSequenceProductsIndex(buildingUId)));
    // Run after the starts, so a product that needs no time is finished right away.
    CheckProduceSequenceCountdownTime(buildingUId);
    SLGEventCenter->PostEvent(SLGEventName::ProduceSequenceDatasChanged);
    if (isShop && !started.IsEmpty()) Log("生产效率发送！");
    // Sent when all slots are set and checked, so listeners don't see a half-filled building.
    for (auto& slot : started) {
        auto news = New<AddProduceSequenceEndData>();
        news->buildingUId = buildingUId;
        news->produceSequenceData = slot;
        SLGEventCenter->PostEvent(SLGEventName::AddProduceSequenceEnd, news);
    }
    if (!filled.IsEmpty()) AudioModule->PlayEffect(AudioKey::Effect_Start_Production);
    return missing;
}

// ---- how long

float SLGModule::GetProduceCountdownTimeMax(const string& buildingUId, int slotIndex) const {
    Ref<BaseCombineData> data = GetFarmData(buildingUId);
    if (!data) data = SlotOf(buildingUId, slotIndex);
    if (!data || data->IsEmpty()) return 0;
    return Recipe(data->combineId)->GetNeedTimeS() / (1 + GetUnitEfficiency(data->unitsId, data->combineId));
}
// Stops at 0 and leaves out the order speed, so it can't tell how long ago something was finished;
// CheckProduceCountdownTime can.
float SLGModule::GetProduceCountdownTime(const string& buildingUId, int slotIndex) const {
    return std::max(
        GetProduceCountdownTimeMax(buildingUId, slotIndex) - float(Now() - GetProduceCountdownStartTime(buildingUId, slotIndex)),
        0.0f);
}
// May be negative, which CompleteHead uses: 400 seconds at an order speed of 2 are 200, and 230
// seconds after the start this gives -30. It also gives 0 when nothing is running, so callers must
// ask HasProduceCountdownTime first or they would take that for finished.
float SLGModule::CheckProduceCountdownTime(const string& buildingUId, const string& combineId, int slotIndex) const {
    if (combineId.empty() || !HasProduceCountdownTime(buildingUId, slotIndex)) return 0;
    return float(GetProduceCountdownTimeMax(buildingUId, slotIndex) / TimeModule->GetOrderSpeed() -
                 (Now() - GetProduceCountdownStartTime(buildingUId, slotIndex)));
}

void SLGModule::CheckStartProduceCountdownTime(
    const string& buildObjectUId, double currentTime, const Ref<BaseCombineData>& data, bool forceTrigger) {
    const string place = GetProduceTimeId(buildObjectUId, data->SlotIndex());
    // A time that is running is kept unless the caller forces a new start, so asking twice doesn't
    // lengthen the production.
    if (GetSlgDiskData()->HasProduceCountdownTime(place) && !forceTrigger) return;
    TownHallModule->OnProduceTimeStart(buildObjectUId, data);
    GetSlgDiskData()->SetProduceCountdownStartTime(place, currentTime);
    BuffModule->TriggerBuffEvent(BuffEventType::ProduceTimeStart, buildObjectUId, data);
    ProduceStateDatasChanged(buildObjectUId);
}
void SLGModule::CheckStartProduceSequenceXiaoFei(
    const string& buildingUId, int, const Ref<ProduceSequenceData>& data, double exTime) {
    // A negative exTime sets the start into the past, as if the product had begun that much
    // earlier. A missing, empty or finished slot is left alone.
    if (data && IsWaiting(*data)) CheckStartProduceCountdownTime(buildingUId, Now() + exTime, data, false);
}

// ---- is it done?

void SLGModule::CheckProduceSequenceCountdownTime(const string& buildingUId) {
    if (IsShop(buildingUId)) return CompleteHead(buildingUId);
    for (auto& slot : GetProduceSequenceDatas(buildingUId)) {
        // A slot without a start time has to be passed over here, since its remaining time of 0
        // would look like a finished product.
        if (slot->isComplete || !HasProduceCountdownTime(buildingUId, slot->slotIndex)) continue;
        if (CheckProduceCountdownTime(buildingUId, slot->combineId, slot->slotIndex) > 0) continue;
        Log("生产完成: {0} {1}", GetProduceTimeId(buildingUId, slot->slotIndex), slot->combineId);
        Complete(buildingUId, slot);
    }
}

/// One step of a shop's queue. What a product took too long counts for the next one: all of the night's work is done by morning.
void SLGModule::CompleteHead(const string& buildingUId) {
    const auto* queue = GetSlgDiskData()->produceSequenceProductsIndexMap.Find(buildingUId);
    if (!queue || queue->IsEmpty()) return;
    auto head = SlotOf(buildingUId, GetproduceSequenceProductsIndex(buildingUId));
    double over = 0;
    if (head && IsWaiting(*head)) {
        // The head hasn't begun yet, so this step only starts it, from now on.
        if (!HasProduceCountdownTime(buildingUId, head->slotIndex))
            return CheckStartProduceSequenceXiaoFei(buildingUId, head->slotIndex, head, 0);
        // Read before the start time is removed below, because without that time the result would
        // be 0 and the surplus lost.
        over = CheckProduceCountdownTime(buildingUId, head->combineId, head->slotIndex);
        if (over > 0) return;
        head->IsComplete(true);
        TownHallModule->OnProduceTimeEnd(buildingUId, head);
        GetSlgDiskData()->RemoveProduceCountdownTime(GetProduceTimeId(buildingUId, head->slotIndex));
    }
    // A head that is empty or already finished comes straight here and just leaves the queue. The
    // surplus is then 0.
    RemoveproduceSequenceProductsIndex(buildingUId);
    // If the head was done 30 seconds ago, over is -30 and the next product starts 30 seconds in
    // the past. Each further one passes on its own surplus in a later step.
    if (!queue->IsEmpty())
        CheckStartProduceSequenceXiaoFei(buildingUId, 0, SlotOf(buildingUId, GetproduceSequenceProductsIndex(buildingUId)), over);
    ProduceStateDatasChanged(buildingUId);
}

void SLGModule::ProduceStateDatasChanged(const string& buildingUId) {
    auto news = New<ProduceSequenceDataChangedData>();
    news->buildingUId = buildingUId;
    SLGEventCenter->PostEvent(SLGEventName::ProduceStateDatasChanged, news);
}

// ---- who helps

float SLGModule::GetUnitEfficiency(const List<string>& unitsId, const string& combineId) const {
    const auto recipe = Recipe(combineId);
    const BuffType type = recipe->IsFarmCombine() ? BuffType::Accelerate_Farm
                          : recipe->IsProduce()   ? BuffType::Accelerate_Produce
                                                  : BuffType::Accelerate_Processing;
    return TownHallModule->GetAnimalEfficiency(unitsId) + BuffModule->GetBuffValueByType(type);
}
void SLGModule::ShowEfficiency(const Ref<BaseCombineData>& data, Vector3 point) const {
    // No data counts as no efficiency, and then no message appears. An efficiency of 0.3 is shown
    // as 30%.
    const float efficiency = data ? GetUnitEfficiency(data->unitsId, data->combineId) : 0;
    if (efficiency > 0)
        UIBubblesMessage::Instance()->ShowMessage(
            {point, Format(Localized("效率提升: {0}%"), FloatEx::ToDisplayString(efficiency * 100, false)), {0, 50}});
}

// More slots, for shells

int SLGModule::GetUnlockProductFieldNeedDiamond(int slotIndex) const {
    const auto settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    // The price list begins after the slots that are open by default: with 2 of those, slot 3
    // finds its price at entry 1. The index must therefore lie at or past the default count and
    // within the list.
    return settings->UnlockProductFieldsNeedDiamond[slotIndex - settings->DefaultUnlockProductFields];
}
void SLGModule::CheckUnlockProductField(const string& buildingUId, int slotIndex) {
    if (!IsOwnTown() || AlertWindow::Instance()->IsOpen()) return;    // it asks already
    const int price = GetUnlockProductFieldNeedShell(slotIndex);
    // The answer comes after this method has returned, so the closure holds copies of its values.
    // The price he was shown is also the one he pays.
    AlertWindow::Show({.content = LocalizationManager::Instance()->CheckLocalizationReplace(
                           "是否花费{count}贝壳解锁栏位？", "UI_Workshop_BuySlot", "{count}", Text(price)),
        .confirmAction = {this, [=, this] { UnlockProductField(buildingUId, slotIndex, price); }}});
}
void SLGModule::UnlockProductField(string buildingUId, int slotIndex, int shellCount) {
    // Slots open one after another: with 3 slots only index 3 can be bought. A second confirmation
    // for the same slot finds 4 by then and costs nothing.
    if (!IsOwnTown() || slotIndex != GetProduceSequenceDatas(buildingUId).Count()) return;    // it is the player's already
    // Handed to Pay as the way to try this purchase again. It enters at the top, so the checks for
    // the town and the slot are made anew.
    const Action<> again = {this, [=, this] { UnlockProductField(buildingUId, slotIndex, shellCount); }};
    if (!ItemModule->Pay({ItemCount::Of(ItemId::Shell, shellCount)}, again, CurrencyConsumptionType::UnlockFeature, buildingUId))
        return;
    // Reached only once Pay has succeeded; the event follows the change, so listeners find the new
    // slot in place.
    GetSlgDiskData()->UnlockProductField(buildingUId, slotIndex);
    SLGEventCenter->PostEvent(SLGEventName::UnlockProductField, buildingUId);
}
