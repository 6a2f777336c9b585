#include "tasks/NextStep.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/town/BuildingTypes.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/OrderModule.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"

using Modules = ModuleControl;

bool NextStep::IsForNewcomer() {
    constexpr int LastLevel = 5;
    return Modules::PlayerModule->GetLevel() <= LastLevel;
}
NextStep NextStep::Of(const string& taskId) {
    if (Modules::TaskModule->IsCanCompleteTaskEvent(taskId)) return {.byCard = true};
    const auto value = TaskEventCfg::Instance()->GetData(taskId)->TaskEventValue;
    return value && value->EventCompletionParameter ? value->EventCompletionParameter->OnNextStep() : NextStep{};
}

/// To a friend whose wish is in store.
static NextStep Deliver() { return {.place = Modules::OrderModule->CheckHasComplete() ? Modules::SceneBuildModule->GetCellObject(BuildingObjectId::Order) : nullptr, .hasBubble = true}; }

/// What is ready there goes into the store. If that is full, he has to deliver something first, or to look after the store itself.
static NextStep Take(const Ref<CellObject>& place) {
    constexpr int Most = 2;
    if (!place || Modules::SLGModule->IsCanAddToStore(Most)) return {.place = place, .hasBubble = place && place->buildingObjectId != BuildingObjectId::Farm};
    if (auto step = Deliver()) return step;
    return {.place = Modules::SceneBuildModule->GetCellObject(BuildingObjectId::Store), .hasBubble = Modules::SLGModule->CheckIsStoreFull()};
}

// ---- fields

static Ref<CellObject> Field(const std::function<bool(const string& uid)>& test) {
    return Modules::SceneBuildModule->GetCellObjects(BuildingObjectId::Farm).Find([&](auto& field) {
        return !field->HasObstacleObject() && Modules::PlayerModule->IsBuildingTimeEnd(field->GetUId()) && test(field->GetUId());
    });
}
static Ref<CellObject> EmptyField() { return Field([](auto& uid) { return !Modules::SLGModule->HasFarmItem(uid); }); }
static Ref<CellObject> RipeField(const string& crop) {
    return Field([&](auto& uid) { return Modules::SLGModule->IsFarmItemComplete(uid) && (crop == "-1" || Modules::SLGModule->GetFarmData(uid)->combineId == crop); });
}

NextStep NextStep::Sow(const string& crop) {
    if (auto field = EmptyField()) return {.place = field, .recipe = crop};
    return Take(RipeField("-1"));                            // it makes room
}
NextStep NextStep::Reap(const string& crop) {
    if (auto field = RipeField(crop)) return Take(field);
    const auto growing = Field([&](auto& uid) { return Modules::SLGModule->HasFarmItem(uid) && (crop == "-1" || Modules::SLGModule->GetFarmData(uid)->combineId == crop); });
    return growing ? NextStep{} : Sow(crop);
}
NextStep NextStep::Meanwhile() {
    const bool isHalfFull = Modules::SLGModule->GetStoreCount() * 2 > Modules::SLGModule->GetStoreMaxCount();
    if (auto step = Deliver(); step && isHalfFull) return step;
    if (auto field = RipeField("-1")) return Take(field);
    // Of what he has least, so that a bit of everything is there when somebody wants it. What grows long is only sown on purpose: he would sit and wait
    constexpr float Soon = 60;
    const auto recipes = BuildingObject_CombineCfg::Instance();
    auto crops = recipes->FarmCombines().Where([&](auto& crop) { return recipes->GetData(crop)->UnlockLevel <= Modules::PlayerModule->GetLevel() && recipes->GetData(crop)->GetNeedTimeS() <= Soon; });
    crops.SortBy([](auto& crop) { return Modules::ItemModule->GetItemCount(crop) + 2 * Modules::SLGModule->GetPlayerSlgDiskData()->GetPlantingCount(crop); });
    if (auto field = EmptyField()) return {.place = field, .recipe = crops.IsEmpty() ? "" : crops[0]};
    const auto step = Deliver();
    return step ? step : Clear();
}

// ---- shops and workshops

/// Whatever is missing comes from somewhere, too.
static NextStep Get(const List<Ref<ItemCount>>& things) {
    const auto recipes = BuildingObject_CombineCfg::Instance();
    for (auto& thing : things) {
        const int missing = thing->Count - Modules::ItemModule->GetItemCount(thing->ItemId);
        if (missing <= 0) continue;
        if (!recipes->HasData(thing->ItemId)) return {};
        if (auto step = recipes->IsFarmItem(thing->ItemId) ? NextStep::Reap(thing->ItemId) : NextStep::Make(thing->ItemId, missing)) return step;
    }
    return {};
}

NextStep NextStep::Make(const string& recipe, int count) {
    const auto recipes = BuildingObject_CombineCfg::Instance();
    if (!recipes->HasData(recipe)) return {};
    Ref<CellObject> free;
    bool isThere = false;
    for (auto& buildingId : recipes->GetData(recipe)->BuildingIds()) for (auto& shop : Modules::SceneBuildModule->GetCellObjects(buildingId)) {
        if (shop->HasObstacleObject() || !Modules::PlayerModule->IsBuildingComplete(shop->GetUId())) continue;
        isThere = true;
        for (auto& slot : Modules::SLGModule->GetProduceSequenceDatas(shop->GetUId())) {
            if (slot->isComplete && !slot->IsEmpty()) return Take(shop);
            if (slot->IsEmpty()) free = shop;
            else if (slot->combineId == recipe) --count;
        }
    }
    if (!isThere) return {.byCard = true};
    if (count <= 0 || !free) return {};
    if (Modules::SLGModule->CheckProduceItemEnough(recipe)) return {.place = free, .recipe = recipe};
    return Get(recipes->GetData(recipe)->GetStuffList());
}

// ---- buildings and ruins

NextStep NextStep::Build(const string& buildingId) {
    const auto sites = Modules::SceneBuildModule->GetCellObjects(buildingId).Where([](auto& site) { return !Modules::PlayerModule->IsBuildingComplete(site->GetUId()); });
    if (sites.IsEmpty()) return {.byCard = true};
    return {.place = sites.Find([](auto& site) { return Modules::PlayerModule->IsBuildingTimeEnd(site->GetUId()); })};
}

NextStep NextStep::Clear() {
    constexpr int AtOnce = 2;
    const auto worked = Modules::PlayerModule->GetStartCleanObstacleTimeList();
    if (const string done = worked.Find([](auto& uid) { return Modules::PlayerModule->IsCleanObstacleTimeEnd(uid); }); !done.empty())
        return {.place = Modules::SceneBuildModule->GetCellObjectByUId(done, BuildingType::ObstacleObject)};
    if (worked.Count() >= AtOnce) return {};
    const auto ruin = Modules::SceneBuildModule->GetNextCleanObstacle();
    if (!ruin) return {};
    const auto row = BuildingObject_CleanObstacleCfg::Instance()->GetData(ruin->GetUId());
    if (!Modules::ItemModule->ItemEnough(row->CleanNeedProp)) return Get(row->CleanNeedProp);
    return {.place = Modules::ItemModule->GetItemCount(ItemId::Coin) >= row->CleanNeedGold ? ruin : nullptr};
}
