/*
 * Ends or shortens waiting times and turns finished products into items. Countdowns are shortened
 * by moving their start back, so the usual check finds them over. HarvestProduce takes a ready
 * slot, makes sure the store has room, hands out the goods through HarvestItem, frees the slot and
 * then tells statistics, tasks and listeners. HarvestItem also serves the fields, which bring
 * their own bonus. Changes to slots are made only in the player's own town.
 */
#include "config/KeyRecords.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskModule.h"
#include "ui/TipsModule.h"

bool SLGModule::JumpProduceCountdownTime(string buildingUId) {
    if (!IsOwnTown()) return false;
    // Takes the first slot that is not complete and has a countdown. Slots that merely wait have
    // none and are passed over. The result tells whether there was one.
    auto slot = GetProduceSequenceDatas(buildingUId).Find([&](auto& one) {
        return !one->isComplete && HasProduceCountdownTime(buildingUId, one->slotIndex);
    });
    if (slot) JumpProduceCountdownTime(buildingUId, slot->slotIndex);
    return bool(slot);
}
void SLGModule::JumpProduceCountdownTime(string buildingUId, int slotIndex) {
    if (!IsOwnTown()) return;
    auto slot = SlotOf(buildingUId, slotIndex);
    if (!slot || slot->isComplete || !HasProduceCountdownTime(buildingUId, slotIndex)) return;
    // The start is put one full duration into the past: at 10000 with 300 seconds needed it
    // becomes 9700, so nothing remains. The check that follows does the completing, not this
    // function.
    GetSlgDiskData()->SetProduceCountdownStartTime(
        GetProduceTimeId(buildingUId, slotIndex), Now() - GetProduceCountdownTimeMax(buildingUId, slotIndex));
    CheckProduceSequenceCountdownTime(buildingUId);
}

void SLGModule::CompleteAllProduction() {
    for (auto& field : GetFarmKeys()) JumpFarmCountdownTime(field);
    // Each round jumps one countdown and looks again, since the set of running slots may have
    // changed. The number of slots bounds the rounds, so a countdown that does not go away cannot
    // keep the loop running.
    for (auto& building : GetBuildingKeys())
        for (int rest = GetProduceSequenceDatas(building).Count(); rest > 0 && JumpProduceCountdownTime(building); --rest) {}
    for (int ship = 0; ship < GetShipDatas().Count(); ++ship) JumpShipTimeEnd(ship);
}

void SLGModule::CompleteProducePercent(const string& buildUId, const Ref<BaseCombineData>& data, float value) {
    if (!IsOwnTown()) return;
    const int slot = data->SlotIndex();
    if (!HasProduceCountdownTime(buildUId, slot)) return LogError("加速失败，找不到：{0}", buildUId);
    // The value is a share of the full duration, not of what remains. With 600 seconds in full and
    // 0.25, the start moves back by 150. Completing is left to a later check, even if nothing
    // remains now.
    const float full = GetProduceCountdownTimeMax(buildUId, slot), shift = full * value;
    Log("生产时间：{0} = {1} * {2}", shift, full, value);
    GetSlgDiskData()->SetProduceCountdownStartTime(
        GetProduceTimeId(buildUId, slot), GetProduceCountdownStartTime(buildUId, slot) - shift);
}

List<Ref<ItemCount>> SLGModule::HarvestItem(const string& combineId, const string& buildObjectUId, int exCount) {
    List<Ref<ItemCount>> goods;
    // An empty or unknown recipe gives an empty list and adds nothing.
    if (combineId.empty() || !BuildingObject_CombineCfg::Instance()->HasData(combineId)) return goods;
    const auto recipe = BuildingObject_CombineCfg::Instance()->GetData(combineId);
    const string building = PlayerModule->GetBuildingObjectId(buildObjectUId);
    const BuffType twice = recipe->IsFarmCombine() ? BuffType::DoubleProduce_Farm : BuffType::DoubleProduce_Build;
    for (auto& product : recipe->Production) {
        // The extra comes on top after doubling and is not doubled itself. If a count of 2 comes
        // back as 4, an extra of 1 makes 5. It is added to each product of the recipe.
        const int count = exCount + BuffModule->CheckDoubleProducePercentage(twice, building, product->Count);
        ItemModule->AddItem(product->ItemId, count, CurrencySourceType::ProduceHarvest, building);
        goods.Add(ItemCount::Of(product->ItemId, count));
    }
    return goods;
}

bool SLGModule::HarvestProduce(string buildingUId, int slotIndex, const Ref<Entity>& transform) {
    if (!IsOwnTown()) return false;
    auto slot = SlotOf(buildingUId, slotIndex);
    if (!slot || !slot->IsReady()) return false;
    // A copy, because the slot's own recipe is cleared below while statistics and tasks still need
    // it.
    const string combineId = slot->combineId;
    // Room is checked before anything is given or cleared, so with a full store the product stays
    // in its slot and can be collected later.
    if (!IsCanAddToStoreByCombineId(combineId, buildingUId, 0)) return CheckStoreLevelUp(), false;
    BuffModule->TriggerBuffEvent(BuffEventType::ProduceHarvest, buildingUId, slot);
    const auto goods = HarvestItem(combineId, buildingUId, 0);
    const int points = CheckAddProductionPointsAsync(buildingUId, slot);
    // The slot is freed after the buff event and the points, as both are handed the slot and may
    // read what it held. Listeners are told last, when it is already free.
    slot->combineId = {};
    slot->IsComplete(false);
    GetSlgDiskData()->SetDirty();
    if (transform) {
        for (auto& item : goods) TipsModule->ShowGetItemTips(item, transform->Position());
        if (points > 0) TipsModule->ShowProductionPointsTips(points, transform->Position());
    }
    GameStatisticsModule->AddNumber(GameStatisticsKey::Production, combineId, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Production, {combineId, 1, int(EventActionType::Complete)});
    ProduceStateDatasChanged(buildingUId);
    return true;
}
