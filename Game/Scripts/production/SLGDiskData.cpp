/*
 * Keeps the record of production: crops by field, products by building and slot, queues of slot
 * numbers, start times and ships. A thing is put in with its recipe, its start time lies apart
 * under a text key, and it is marked complete before it is collected. Slots and queues meet in the
 * slot number, which is also the position in the building's list. A crop or slot does not know the
 * record it lies in, so whoever changes one directly must call SetDirty on the record. Older
 * records get their queues rebuilt, and lists that hold nothing are dropped after loading.
 */
#include "production/SLGDiskData.h"
#include "config/KeyRecords.h"
#include "config/items/BuffParam.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "production/ShipData.h"
#include "progress/TimeModule.h"
#include "util/ListEx.h"

DESCRIBE(BaseCombineData, Object, combineId, isComplete, maxActionCountMap, trggerActionsMap, IsComplete, SlotIndex);
DESCRIBE(FarmData, BaseCombineData);
DESCRIBE(ProduceSequenceData, BaseCombineData, slotIndex);
DESCRIBE(SLGTimeData, Object, startTime);
DESCRIBE(SLGDiskData, BaseDiskData, farmDataList, produceSequenceDataMap, produceSequenceProductsIndexMap, productionRewardIds,
    timeDataMap, productionPoints, productionSeason, shipDatas, unlockShipCount, AnimalIdentityLink, animalSkinLink,
    produceSequenceIndexMap, NowSaveDataVer);

// ---- one thing

void BaseCombineData::IsComplete(bool value) {
    // This marks nothing dirty. Set combineId before calling it, or the log line names the old
    // recipe.
    isComplete = value;
    Log("设置生产完成状态: {0} => {1}", combineId, value);
}

// An empty slot is not of a newer game, though its recipe is not in the table either. A recipe the
// table lacks makes IsReady false, so the thing stays where it is instead of being collected for
// nothing.
bool BaseCombineData::IsOfNewerGame() const { return !IsEmpty() && !BuildingObject_CombineCfg::Instance()->HasData(combineId); }

List<Ref<BuffParam_Value>> BaseCombineData::CheckTriggerActionValues(
    const string& ownerUnitId, int effectGroupIndex, const List<Ref<BuffParam_Value>>& values) {
    const auto limits = maxActionCountMap.Get(ownerUnitId);
    // No limit for this helper and effect group means that every value applies.
    if (!limits.Contains(effectGroupIndex)) return values;
    auto& picks = trggerActionsMap[ownerUnitId];
    // The picks are drawn at the first question and kept, so later questions in the same run get
    // the same answer. OnProduceTimeStart forgets them. With 4 values and a limit of 2 the draw is
    // made from 0, 1, 2, 3; if it gives 3 and 0, the result is values[3] and values[0], in that
    // order.
    if (!picks.Contains(effectGroupIndex)) {
        List<int> all;
        for (int i = 0; i < values.Count(); ++i) all.Add(i);
        picks[effectGroupIndex] = ListEx::GetRandoms(all, limits.Get(effectGroupIndex));
    }
    List<Ref<BuffParam_Value>> chosen;
    for (const int index : picks.Get(effectGroupIndex)) {
        // The positions are kept and not the values, and the list may be shorter by the time they
        // are used. A position of 3 with 3 values left is logged and passed over, so the result
        // can be smaller than the limit.
        if (index < values.Count()) chosen.Add(values[index]);
        else
            LogError("触发效果索引超出范围: 随机到的索引：{0}，效果最大数: {1} 效果详情：{2}", index, values.Count(),
                Join(values.Select([](auto& value) { return value->GetEffectDetail(); }), ", "));
    }
    return chosen;
}

// ---- slots and queues

static Ref<ProduceSequenceData> EmptySlot(int index) {
    auto slot = New<ProduceSequenceData>();
    slot->slotIndex = index;
    return slot;
}

List<Ref<ProduceSequenceData>>& SLGDiskData::GetProduceSequenceDatas(const string& buildingUId) {
    // A building that is known gets its list as it stands, even if the usual number has changed
    // since. The list comes by reference, so what a caller adds or changes lands in the record.
    if (auto* known = produceSequenceDataMap.Find(buildingUId)) return *known;
    auto& slots = produceSequenceDataMap[buildingUId];
    const int count = GlobalSettingCfg::Instance()->GetGlobalSettingData()->DefaultUnlockProductFields;
    // With a usual number of 3, a new building gets empty slots 0, 1 and 2. Nothing is marked
    // dirty for this, as they can be made again at the next question.
    for (int i = 0; i < count; ++i) slots.Add(EmptySlot(i));
    return slots;
}
void SLGDiskData::UnlockProductField(const string& buildingUId, int) {
    auto& slots = GetProduceSequenceDatas(buildingUId);
    // The new slot takes the next free number: a building with slots 0 to 2 gets slot 3. The index
    // handed in is not used, so numbers and positions stay the same without gaps.
    slots.Add(EmptySlot(slots.Count()));
    SetDirty();
}
void SLGDiskData::AddProduceSequenceDatas(const string& buildingUId, const List<Ref<ProduceSequenceData>>& slots) {
    for (auto& slot : slots) produceSequenceDataMap[buildingUId].AddOnce(slot);
}
Ref<BaseCombineData> SLGDiskData::GetRunning(const string& buildingUId, int slotIndex) const {
    Ref<BaseCombineData> made = GetFarmData(buildingUId);
    // A slot wins over a crop under the same id. If the building has no slots or the number is out
    // of range, the crop, if there is one, remains the answer.
    if (auto* slots = produceSequenceDataMap.Find(buildingUId); slots && slotIndex >= 0 && slotIndex < slots->Count())
        made = (*slots)[slotIndex];
    return made && !made->IsEmpty() && !made->isComplete ? made : nullptr;
}

void SLGDiskData::AddproduceSequenceProductsIndex(const string& buildingUId, int index) {
    // The queue keeps the order in which slot numbers came in, and a number that already waits is
    // not put in twice.
    produceSequenceProductsIndexMap[buildingUId].AddOnce(index);
    SetDirty();
}
int SLGDiskData::GetproduceSequenceProductsIndex(const string& buildingUId) const {
    auto* queue = produceSequenceProductsIndexMap.Find(buildingUId);
    // 0 stands for an empty queue and also for slot 0. Use CheckSequenceProductsIndex where the
    // difference matters.
    return queue && !queue->IsEmpty() ? queue->First() : 0;
}
bool SLGDiskData::CheckSequenceProductsIndex(const string& buildingUId) const {
    auto* queue = produceSequenceProductsIndexMap.Find(buildingUId);
    auto* slots = produceSequenceDataMap.Find(buildingUId);
    // True only when the queue has a head and the slot it names exists and holds nothing. A head
    // whose product is still being made or waits to be collected gives false.
    return queue && !queue->IsEmpty() && slots && queue->First() < slots->Count() && (*slots)[queue->First()]->IsEmpty();
}
void SLGDiskData::RemoveproduceSequenceProductsIndex(const string& buildingUId) {
    auto* queue = produceSequenceProductsIndexMap.Find(buildingUId);
    if (!queue || queue->IsEmpty()) return;
    // Takes away the head alone, so the next number moves up. An empty or unknown queue is left as
    // it is, with nothing to save.
    queue->RemoveAt(0);
    SetDirty();
}

void SLGDiskData::OnUpdateDataVer(int version) {
    BaseDiskData::OnUpdateDataVer(version);
    // Only the step to version 1 has work to do here. A later version needs its own branch before
    // this return.
    if (version != 1) return;
    produceSequenceProductsIndexMap.Clear();
    for (auto& [building, slots] : produceSequenceDataMap) {
        auto& queue = produceSequenceProductsIndexMap[building];
        // Slots still at work go in by number, then the one that the old record named as current
        // is moved to the front. If 1, 2 and 3 are at work and the old index is 2, the queue goes
        // from 1, 2, 3 to 2, 1, 3. An old index whose slot is empty or complete is not in the
        // queue, so Remove fails and it is not put in.
        for (int i = 0; i < slots.Count(); ++i)
            if (!slots[i]->IsEmpty() && !slots[i]->isComplete) queue.AddOnce(i);
        auto* first = produceSequenceIndexMap.Find(building);
        if (first && queue.Remove(*first)) queue.Insert(0, *first);
    }
    SetDirty();
}

/// Slots are made for whoever asks, so those that hold nothing need not be kept. Fields have some from older games.
void SLGDiskData::OnLoadAfterHandle() {
    BaseDiskData::OnLoadAfterHandle();
    const int usual = GlobalSettingCfg::Instance()->GetGlobalSettingData()->DefaultUnlockProductFields;
    produceSequenceDataMap.RemoveWhere([&](auto& building, auto& slots) {
        // A list longer than usual has slots that were bought and must stay even when they are
        // empty. With a usual number of 3, three empty slots go and four empty ones stay.
        return slots.Count() <= usual && slots.All([](auto& slot) { return !slot || slot->IsEmpty(); });
    });
    produceSequenceProductsIndexMap.RemoveWhere([](auto& building, auto& queue) { return queue.IsEmpty(); });
}

// ---- times

double SLGDiskData::GetStartTime(const string& timeId) const {
    // A missing entry gives -1 and an error in the log, so ask HasTimeData first where a missing
    // time is normal.
    if (auto data = timeDataMap.Get(timeId)) return data->startTime;
    LogError("没有找到对应的时间数据: {0}", timeId);
    return -1;
}
void SLGDiskData::SetStartTime(const string& timeId, double time) {
    // An earlier entry under this id is replaced, which starts the count anew.
    auto data = timeDataMap[timeId] = New<SLGTimeData>();
    data->startTime = time;
    SetDirty();
}
void SLGDiskData::RemoveTimeData(const string& timeId) {
    // Without this test GetStartTime would log an error for the line below whenever there is
    // nothing to remove.
    if (!HasTimeData(timeId)) return;
    Log("移除生产倒计时数据: {0} => {1}", timeId, GetStartTime(timeId));
    ResetTimeData(timeId);
}
void SLGDiskData::SetItemHelpTime() { SetStartTime(ItemHelpKey, ModuleControl::TimeModule->GetOATimeValue_S()); }

// ---- fields and ships

void SLGDiskData::AddFarmItem(const string& buildObjectUId, const string& itemId, const List<string>& unitsId) {
    // A field that has a crop keeps it, ripe or not. It must be removed before another can be
    // planted.
    if (HasFarmItem(buildObjectUId)) return;
    auto farm = farmDataList[buildObjectUId] = New<FarmData>();
    farm->combineId = itemId;
    farm->IsComplete(false);
    farm->InitUnits(unitsId);
    SetDirty();
}
void SLGDiskData::RemoveFarmItem(const string& buildObjectUId) {
    if (farmDataList.Remove(buildObjectUId)) SetDirty();
}
int SLGDiskData::GetPlantingCount(const string& combineId) const {
    int count = 0;
    // An empty combineId counts every crop, and ripe ones count too. With two fields of one recipe
    // and one of another, asking for the first gives 2 and asking for an empty one gives 3.
    for (auto& [uid, farm] : farmDataList) count += combineId.empty() || farm->combineId == combineId;
    return count;
}
List<Ref<ShipData>>& SLGDiskData::GetShipDatas() {
    // The callback is set at each call because ships come in by loading and through
    // CheckShipsCount without one. It lets a ship mark this record dirty, and it holds the record
    // weakly so that the two do not keep each other alive.
    for (auto& ship : shipDatas) ship->onSetDirty = {Weak(this), [this] { SetDirty(); }};
    return shipDatas;
}
void SLGDiskData::CheckShipsCount(int count) {
    // The list grows but does not shrink: with 2 ships, a count of 3 adds one and a count of 1
    // changes nothing.
    if (shipDatas.Count() >= count) return;
    while (shipDatas.Count() < count) shipDatas.Add(New<ShipData>());
    SetDirty();
}
void SLGDiskData::SetUnlockShipCount(int count) {
    if (unlockShipCount == count) return;
    unlockShipCount = count;
    SetDirty();
}
