/*
 * Takes a field from planting through growing to harvest. AddFarmItem makes the record, gives it
 * helpers and starts its countdown, and CheckProduceFarmCountdownTime moves it to complete when
 * the time is over. Harvests can be queued with MarkHarvestFarmItem and run by InvokHarvestFarm.
 * What was harvested gathers in markHarvestFarmItems until CheckHarvestFarmItemsAsync reports it
 * and clears the watering marks in one go. Complete is the common ending for a crop that ran its
 * time and one that was jumped.
 */
#include "config/KeyRecords.h"
#include "config/town/BuildingTypes.h"
#include "items/BuffModule.h"
#include "production/SLGModule.h"
#include "production/TownHallModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TimeModule.h"
#include "scene/CameraModule.h"
#include "social/FriendModule.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "ui/TipsModule.h"

// A field is empty, then something grows, then it is ripe until it is harvested. Its slot is number 0.

static Ref<FarmItemChangedData> News(const string& field, const string& combineId, const Ref<FarmData>& farm = nullptr) {
    // The crop is left null for a harvest, when it no longer lies in the field.
    auto news = New<FarmItemChangedData>();
    news->buildObjectUId = field;
    news->combineId = combineId;
    news->farmData = farm;
    return news;
}

void SLGModule::AddFarmItem(string buildObjectUId, string combineId) {
    if (!IsOwnTown()) return;
    GetSlgDiskData()->AddFarmItem(buildObjectUId, combineId, TownHallModule->GetCanWorkingTownHallBuildingSlotDatas(combineId));
    // The crop must be in the record before the helpers and the countdown are attached, as both
    // work on the entry read back here.
    auto farm = GetFarmData(buildObjectUId);
    TownHallModule->OnProduceAddUnit(buildObjectUId, farm);
    CheckStartProduceCountdownTime(buildObjectUId, Now(), farm, true);
    Log("生产农田物品: {0}", combineId);
    SLGEventCenter->PostEvent(SLGEventName::AddFarmItem, News(buildObjectUId, combineId, farm));
    InputControlModule->AddNeedTriggerFarmItem(buildObjectUId);
    AudioModule->PlayEffect(AudioKey::Effect_Farmland_Planting);
}

void SLGModule::CheckTriggerFarm(const List<string>& buildObjectUIds) {
    if (!IsOwnTown()) return;
    for (auto& field : buildObjectUIds) {
        auto farm = GetFarmData(field);
        // A field may have been emptied since its id was collected. It is passed over and counts
        // neither for statistics nor for tasks.
        if (!farm) continue;
        CheckProduceFarmCountdownTime(field);
        GameStatisticsModule->AddNumber(GameStatisticsKey::Plant, farm->combineId, 1);
        TaskModule->TriggerTaskEvent(TaskEventType::Plant, {farm->combineId, int(EventActionType::Start)});
    }
}

void SLGModule::Complete(const string& buildingUId, const Ref<BaseCombineData>& data) {
    // Complete comes first, so whoever is told below finds the thing finished. The start time goes
    // before the listeners are told, so they find no countdown for it either. For a crop SlotIndex
    // gives 0.
    data->IsComplete(true);
    TownHallModule->OnProduceTimeEnd(buildingUId, data);
    GetSlgDiskData()->RemoveProduceCountdownTime(GetProduceTimeId(buildingUId, data->SlotIndex()));
    ProduceStateDatasChanged(buildingUId);
}

void SLGModule::CheckProduceFarmCountdownTime(const string& buildObjectUId) {
    auto farm = GetFarmData(buildObjectUId);
    // A crop whose recipe this game does not know is left as it is, since it has no duration to
    // measure against.
    if (!farm || farm->isComplete || farm->IsOfNewerGame()) return;
    // A growing crop without a start time gets one now and grows from the beginning. Otherwise it
    // is complete once the remaining time is 0 or less.
    if (!HasProduceCountdownTime(buildObjectUId, 0)) CheckStartProduceCountdownTime(buildObjectUId, Now(), farm, false);
    else if (CheckProduceCountdownTime(buildObjectUId, farm->combineId, 0) <= 0) Complete(buildObjectUId, farm);
}

void SLGModule::JumpFarmCountdownTime(const string& buildingUId) {
    if (!IsOwnTown()) return;
    auto farm = GetFarmData(buildingUId);
    if (!farm || farm->isComplete) return;
    Log("生产时间：跳过农田：{0} 所需时间：{1}", buildingUId, GetProduceCountdownTimeMax(buildingUId, 0));
    // Completes the crop directly instead of moving its start back as the slots do, so no
    // countdown needs to exist.
    Complete(buildingUId, farm);
}

// ---- the harvest

void SLGModule::MarkHarvestFarmItem(const string& buildObjectUId, const Ref<Entity>& transform) {
    // A field marked twice keeps its first place and is harvested once.
    if (!harvestQueue.Contains(buildObjectUId)) harvestQueue[buildObjectUId] = transform;
}
Task<> SLGModule::InvokHarvestFarm() {
    // The queue is emptied before the first wait, so fields marked during the harvest go into a
    // new one and do not disturb this loop.
    const auto fields = std::exchange(harvestQueue, {});
    for (auto& [field, place] : fields) co_await MarkHarvestFarmItemAsync(field, place);
}

Task<> SLGModule::MarkHarvestFarmItemAsync(string buildObjectUId, Ref<Entity> transform) {
    if (!IsOwnTown()) co_return;
    auto farm = GetFarmData(buildObjectUId);
    // Also stops a second harvest of the same field, as the first one has removed the crop.
    if (!farm || !farm->IsReady()) co_return;
    const string combineId = farm->combineId;
    // A watered field gives one more of each product. The bonus is settled before the room check
    // so that the store is asked about the full amount.
    const int bonus = FriendModule->IsWateredFarmInCache(buildObjectUId) ? 1 : 0;
    if (!IsCanAddToStoreByCombineId(combineId, buildObjectUId, bonus)) {
        // The crop stays ripe in its field and nothing has been given yet.
        CheckStoreLevelUp();
        co_return;
    }
    Harvesting = true;
    BuffModule->TriggerBuffEvent(BuffEventType::ProduceHarvest, buildObjectUId, farm);
    // Removed before the goods are handed out, so the field already counts as empty while items
    // are added. The local reference keeps the crop alive for the points below.
    GetSlgDiskData()->RemoveFarmItem(buildObjectUId);
    const auto goods = HarvestItem(combineId, buildObjectUId, bonus);
    if (bonus > 0) FriendModule->RewardWatering(buildObjectUId, combineId);
    const int points = CheckAddProductionPointsAsync(buildObjectUId, farm);
    if (transform) {
        // The field lies in the world and the tips are placed on the screen, so its position is
        // converted.
        const Vector3 place = CameraModule->WorldToScreenPoint(transform->Position());
        for (auto& item : goods) TipsModule->ShowGetItemTips(item, place);
        if (points > 0) TipsModule->ShowProductionPointsTips(points, place);
    }
    GameStatisticsModule->AddNumber(GameStatisticsKey::Harvest, combineId, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Harvest, {combineId, int(EventActionType::Complete)});
    // Remembered until CheckHarvestFarmItemsAsync. One entry for a field, so a second harvest
    // before then replaces the first.
    markHarvestFarmItems[buildObjectUId] = combineId;
    SLGEventCenter->PostEvent(SLGEventName::HarvestFarmItem, News(buildObjectUId, combineId));
    AudioModule->PlayEffect(AudioKey::Effect_Harvesting);
    Harvesting = false;
}

Task<> SLGModule::CheckHarvestFarmItemsAsync() {
    // Must come before the exchange below, which empties the map it reads.
    TriggerTaskFarmEvent();
    // The map is taken and emptied before waiting, so a harvest made meanwhile is kept for the
    // next call.
    const auto fields = std::exchange(markHarvestFarmItems, {}).Keys();
    if (!fields.IsEmpty()) co_await FriendModule->RemoveMarkWatering(fields);
}
void SLGModule::TriggerTaskFarmEvent() {
    // Goes over a copy, because a task's handler may lead to another harvest that changes the map.
    for (auto& [field, combineId] : Dictionary(markHarvestFarmItems))
        TaskModule->TriggerTaskEvent(TaskEventType::Plant, {combineId, int(EventActionType::Complete)});
}
