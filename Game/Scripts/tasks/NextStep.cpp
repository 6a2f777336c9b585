/*
 * Works out what the player could do next and can take him there. Of answers for one task and
 * Meanwhile for the time between tasks; both ask small rules that look at the town through the
 * modules and return a NextStep. A step is tested like a bool, so an empty one lets the caller try
 * the next rule. Rules lean on each other: a missing product leads to a workshop, its materials or
 * a field, and a full store to whatever empties it. Go then acts on the chosen step.
 */
#include "tasks/NextStep.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/town/BuildingTypes.h"
#include "graphics/Screen.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "modules/BaseModule.h"
#include "online/NetModule.h"
#include "player/LivabilityWindow.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "production/WishModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "scene/CameraModule.h"
#include "scene/EveningPartyModule.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "town/build/InputControlModule.h"
#include "town/build/JumpTo.h"
#include "town/build/ui/BuildingOffer.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Canvas.h"
#include "units/SceneActionModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

using Modules = ModuleControl;

static PerGame<optional<double>> followedAt;
void NextStep::HasFollowed() { followedAt = Frame::time; }
// Gives 0 up to level 5 and for 60 seconds after HasFollowed, otherwise 8. If a player of level 9
// followed a step at 100, he gets 0 until 160 and 8 from then on. Before the first call followedAt
// is empty, so it is tested before its time is read.
float NextStep::Patience() {
    constexpr int LastOfNewcomers = 5;
    constexpr float IsLedOn = 60;
    const bool isLed = *followedAt && Frame::time < **followedAt + IsLedOn;
    return isLed || Modules::PlayerModule->GetLevel() <= LastOfNewcomers ? 0 : 8;
}
// The members are tried in order of precedence: a place, then a unit, then a building to choose
// from the list. The result says whether there was anything to go to, not whether the jump worked;
// a step with nothing but byCard gives false.
bool NextStep::Go() const {
    if (place) JumpTo::Building(place);
    else if (unit) JumpTo::Point(unit->entity->Position());
    else if (!building.empty()) Modules::InputControlModule->OpenBuildingUIList(building);
    return place || unit || !building.empty();
}

// The key joins both ids, so a task shown to one player isn't held back for another.
static PerGame<Dictionary<string, double>> ledAt;    // by player and task
static string Led(const string& taskId) { return Modules::NetModule->SystemId() + taskId; }
void NextStep::HasLed(const string& taskId) { (*ledAt)[Led(taskId)] = Frame::time; }

/// Everybody is off work until the morning.
static NextStep Sleep() {
    return {.place = Modules::SceneBuildModule->GetCellObject(Modules::SceneActionModule->GetSleepHomeId())};
}

NextStep NextStep::Of(const string& taskId) {
    // This stands before the question of rest, so a finished task can be handed in at night too.
    if (Modules::TaskModule->IsCanCompleteTaskEvent(taskId)) return {.byCard = true};
    if (Modules::EveningPartyModule->GetIsInRestState()) return Sleep();
    const auto value = TaskEventCfg::Instance()->GetData(taskId)->TaskEventValue;
    const auto step = value && value->EventCompletionParameter ? value->EventCompletionParameter->OnNextStep() : NextStep{};
    constexpr float Rests = 600;
    const auto* led = ledAt->Find(Led(taskId));
    // A byCard step that names no building is held back for ten minutes after HasLed: led at 1000,
    // it comes again at 1600. Steps that name a building to buy pass at once, and so does a
    // finished task, which has returned above.
    return step.byCard && step.building.empty() && led && Frame::time < *led + Rests ? NextStep{} : step;
}

static NextStep LoadBoat(), UseUp(), BringBack(const string& buildingId);

/// There he makes it larger, or sells something.
static NextStep SeeToStore() {
    return {.place = Modules::SceneBuildModule->GetCellObject(BuildingObjectId::Store),
        .hasBubble = Modules::SLGModule->CheckIsStoreFull() || Modules::SLGModule->CanStoreLevelUp()};
}
/// What is ready there goes into the store. If that is full, something has to leave it first, or it has to grow.
static NextStep Take(const Ref<CellObject>& place) {
    // A null place passes through as an empty step, so callers can hand over the result of a
    // search unchecked.
    if (!place || Modules::SLGModule->HasRoomInStore())
        return {.place = place, .hasBubble = place && place->buildingObjectId != BuildingObjectId::Farm};
    // From here on the store is full, and the place itself is no longer offered: collecting there
    // has to wait until one of these steps has made room.
    for (auto* look : {&NextStep::Deliver, &LoadBoat, &UseUp})
        if (auto step = look()) return step;
    // This gives a step only if the town has no store at all. With a store that can't grow, the
    // answer stays empty.
    if (auto step = BringBack(BuildingObjectId::Store)) return step;
    return Modules::SLGModule->CanStoreLevelUp() ? SeeToStore() : NextStep{};
}

// ---- fields

bool NextStep::IsInSight(Vector3 point, bool hasBubble) {
    // The margins are shares of the screen: at 1920 by 1080, x must lie between 96 and 1824 and y
    // between 162 and 918. A point covered by UI doesn't count as seen, unless the caller says
    // there is a bubble.
    const Vector2 there(Modules::CameraModule->WorldToScreenPoint(point)), share = there / Screen::Size();
    return share.x > 0.05f && share.x < 0.95f && share.y > 0.15f && share.y < 0.85f && (hasBubble || !UIRaycast::IsOver(there));
}
// Prefers a field that is in sight, else takes the first that passes, else returns null. Fields
// with an obstacle and those whose building time still runs are dropped before the test, so the
// tests needn't check for them.
static Ref<CellObject> Field(const std::function<bool(const string& uid)>& test) {
    const auto fields = Modules::SceneBuildModule->GetCellObjects(BuildingObjectId::Farm).Where([&](auto& field) {
        return !field->HasObstacleObject() && Modules::PlayerModule->IsBuildingTimeEnd(field->GetUId()) && test(field->GetUId());
    });
    const auto seen = fields.Find([](auto& field) { return NextStep::IsInSight(field->entity->Position()); });
    return seen || fields.IsEmpty() ? seen : fields[0];
}
Ref<CellObject> NextStep::EmptyField() {
    return Field([](auto& uid) { return !Modules::SLGModule->HasFarmItem(uid); });
}
static Ref<CellObject> RipeField(const string& crop) {
    return Field([&](auto& uid) {
        // The crop is looked at only after the field is known to hold a ripe one, as an empty
        // field may have no data to read. The text "-1" accepts any crop.
        return Modules::SLGModule->IsFarmItemComplete(uid) &&
               (crop == "-1" || Modules::SLGModule->GetFarmData(uid)->combineId == crop);
    });
}

// BringBack offers something only when the town has no field. If there are fields but none is
// empty, a ripe one of any crop is harvested to free it; if nothing is ripe either, the step is
// empty.
NextStep NextStep::Sow(const string& crop) {
    if (auto field = EmptyField()) return {.place = field, .recipe = crop};
    if (auto step = BringBack(BuildingObjectId::Farm)) return step;
    return Take(RipeField("-1"));    // it makes room
}
NextStep NextStep::Reap(const string& crop) {
    if (auto field = RipeField(crop)) return Take(field);
    // Ripe fields have been dealt with above, so a match here is still growing. Then there is
    // nothing to do but wait, and sowing is left to callers that need more.
    const auto growing = Field([&](auto& uid) {
        return Modules::SLGModule->HasFarmItem(uid) && (crop == "-1" || Modules::SLGModule->GetFarmData(uid)->combineId == crop);
    });
    return growing ? NextStep{} : Sow(crop);
}
/// So many are missing: one field is seldom enough.
static NextStep Grow(const string& crop, int missing) {
    if (auto step = NextStep::Reap(crop)) return step;
    // What grows already is counted at one harvest a field: three fields of 2 bring 6, so with 6
    // missing nothing more is sown, and with 7 another field is.
    const int harvest = BuildingObject_CombineCfg::Instance()->GetData(crop)->Production[0]->Count;
    return Modules::SLGModule->GetPlayerSlgDiskData()->GetPlantingCount(crop) * harvest < missing ? NextStep::Sow(crop)
                                                                                                  : NextStep{};
}

// ---- shops and workshops

/// Whatever is missing comes from somewhere, too.
static NextStep Get(const List<Ref<ItemCount>>& things) {
    const auto recipes = BuildingObject_CombineCfg::Instance();
    // The first thing that leads to a step decides. Things without a recipe are passed over, and
    // so are those that can only be waited for, so one slow material doesn't block the others.
    for (auto& thing : things) {
        const int missing = thing->Count - Modules::ItemModule->GetItemCount(thing->ItemId);
        if (missing <= 0 || !recipes->HasData(thing->ItemId)) continue;
        if (auto step =
                recipes->IsFarmItem(thing->ItemId) ? Grow(thing->ItemId, missing) : NextStep::Make(thing->ItemId, missing))
            return step;
    }
    return {};
}

// Goes through the slots of all usable shops for the recipe. A ready slot ends the search at once,
// whatever it holds, as it has to be emptied anyway; a busy one with the same recipe lowers count
// by one. With count 2 and two such slots at work, nothing more is begun.
NextStep NextStep::Make(const string& recipe, int count) {
    const auto recipes = BuildingObject_CombineCfg::Instance();
    if (!recipes->HasData(recipe)) return {};
    const auto shops = recipes->GetData(recipe)->BuildingIds();
    Ref<CellObject> free;
    bool isThere = false;
    for (auto& buildingId : shops)
        for (auto& shop : Modules::SceneBuildModule->GetCellObjects(buildingId)) {
            if (shop->HasObstacleObject() || !Modules::PlayerModule->IsBuildingComplete(shop->GetUId())) continue;
            isThere = true;
            for (auto& slot : Modules::SLGModule->GetProduceSequenceDatas(shop->GetUId())) {
                if (slot->IsReady()) return Take(shop);
                if (slot->IsEmpty()) free = shop;
                else if (slot->combineId == recipe) --count;
            }
        }
    // A shop that stands but hasn't been opened also gets here, because the loop skips it; Build
    // tells it from one that has yet to be bought.
    if (!isThere) return shops.IsEmpty() ? NextStep{} : Build(shops[0]);
    if (count <= 0 || !free) return {};
    if (Modules::SLGModule->CheckProduceItemEnough(recipe)) return {.place = free, .recipe = recipe};
    // Get calls Make and Grow for the materials, so a chain of recipes is followed down to the
    // first thing that can be done now. The recipe table must not run in a circle, or this may not
    // end.
    return Get(recipes->GetData(recipe)->GetStuffList());
}

// ---- buildings and ruins

/// What is built waits for him to open it.
static NextStep Open() {
    // Two states are told apart here and in the other rules: the building time can be over while
    // the site isn't complete yet. Sites in between are the ones that can be opened.
    return {.place = Modules::SceneBuildModule->GetCellObjects().Find([](auto& site) {
        return site && !Modules::PlayerModule->IsBuildingComplete(site->GetUId()) &&
               Modules::PlayerModule->IsBuildingTimeEnd(site->GetUId());
    })};
}

/// Whether a thing of this size finds a place on land, beside all paths. What was found holds for some time.
static bool HasRoom(Point2D size) {
    constexpr float Holds = 20;
    struct Island {
        double until = 0;
        Point2D map;
        std::vector<int> taken;    // in each corner: how many cells below it and left of it are taken
        std::map<std::pair<int, int>, bool> answers;
    };
    static PerGame<Island> known;
    Island& island = *known;
    const Point2D map = Modules::SceneBuildModule->GetMapSize();
    // The grid has one row and one column more than the map. They stay zero, so the sums need no
    // special case at the edge.
    const auto taken = [&](int x, int y) -> int& { return island.taken[size_t(y * (map.x + 1) + x)]; };
    if (Frame::time >= island.until || island.map != map) {
        const auto layout = GridSystem::Layout(BuildingType::SceneObject);
        const auto isFree = [&](int x, int y) {
            return !layout->IsBlock(x, y) && !layout->IsRoad(x, y) && !layout->IsWater(x, y) &&
                   layout->IsCanPlaceBuilding(x, y, Vector2(0), Vector2(1));
        };
        // Replacing the whole struct also drops the remembered answers, which were true only for
        // the old grid.
        island = {Frame::time + Holds, map, std::vector<int>(size_t((map.x + 1) * (map.y + 1)))};
        // Each corner adds its left and lower neighbours, takes away the part counted twice and
        // adds its own cell. The loops go upwards, so both neighbours are ready by then.
        for (int y = 0; y < map.y; ++y)
            for (int x = 0; x < map.x; ++x) taken(x + 1, y + 1) = taken(x, y + 1) + taken(x + 1, y) - taken(x, y) + !isFree(x, y);
    }
    // A size asked before is found in answers, and isNew then keeps the loops from running. A size
    // larger than the map never enters them and stays false.
    const auto [answer, isNew] = island.answers.try_emplace({size.x, size.y}, false);
    // Here x and y are the upper right corner of the candidate, and four sums give the taken cells
    // inside. On a map of 2 by 2 with only the cell (1, 1) taken, a thing of 2 by 2 counts 1 and
    // fails, while one of 1 by 1 finds 0 at its first corner.
    for (int y = size.y; isNew && y <= map.y && !answer->second; ++y)
        for (int x = size.x; x <= map.x && !answer->second; ++x)
            answer->second = taken(x, y) - taken(x - size.x, y) - taken(x, y - size.y) + taken(x - size.x, y - size.y) == 0;
    return answer->second;
}

/// If he may have one more, can pay for it, and there is room.
static NextStep Buy(const string& buildingId) {
    const auto row = BuildingObject_DataCfg::Instance()->GetData(buildingId);
    const auto offer = BuildingOffer::Of(buildingId);
    const auto info = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId);
    if (info->IsComing() || !Modules::ObjectStateModule->IsUnlock(UnlockId::BuildButton)) return {};
    const bool canPay = Modules::ItemModule->GetCoin() >= row->NeedItem && Modules::ItemModule->ItemEnough(row->CompleteNeedItem);
    // An upgrade needs no free ground, so the step leads to the building of the level before
    // instead of the list. If it is missing or blocked, or something can't be paid, the place is
    // null and the step empty.
    if (offer.isUpgrade) {    // a broken one is mended where it stands
        const auto broken = Modules::SceneBuildModule->GetCellObject(info->LastLevelBuilding);
        return {.place = canPay && !offer.missing && broken && !broken->HasObstacleObject() &&
                                 !Modules::SLGModule->CheckHasObstacleObject(broken)
                             ? broken
                             : nullptr};
    }
    // Parts of a cell count as whole ones: 1.5 by 2 asks for 2 by 2. Without an entry one cell is
    // assumed.
    const Vector2 space = info->FloorSpace ? info->FloorSpace->ToV2D() : Vector2(1);
    // One from storage needs no coins, a new one needs both permission and payment. HasRoom stands
    // last, as it may have to go over the whole map.
    return !offer.IsAllPlaced() && (offer.stored > 0 || (offer.MayBuy() && canPay)) &&
                   HasRoom({ToInt(std::ceil(space.x)), ToInt(std::ceil(space.y))})
               ? NextStep{.building = buildingId, .byCard = true}
               : NextStep{};
}

NextStep NextStep::Build(const string& buildingId) {
    // An unfinished site keeps a second one from being bought. The step leads to a site whose time
    // is over and is empty while all of them are still being built.
    const auto sites = Modules::SceneBuildModule->GetCellObjects(buildingId).Where([](auto& site) {
        return !Modules::PlayerModule->IsBuildingComplete(site->GetUId());
    });
    if (sites.IsEmpty()) return Buy(buildingId);
    return {.place = sites.Find([](auto& site) { return Modules::PlayerModule->IsBuildingTimeEnd(site->GetUId()); })};
}

/// The town can't do without it, and none stands there.
static NextStep BringBack(const string& buildingId) {
    return Modules::SceneBuildModule->GetCellObjects(buildingId).IsEmpty() ? Buy(buildingId) : NextStep{};
}

/// The best of all that he may and can buy.
static NextStep BuyBest(const std::function<float(const BuildingObject_DataVO& row)>& worth) {
    // A worth of 0 rules a row out, and of equals the first wins: 3, 5, 5 picks the second row.
    // The comparison stands before Buy, so the costly checks run only for rows that would take the
    // lead.
    string best;
    float most = 0;
    for (auto& row : BuildingObject_DataCfg::Instance()->ConfigList())
        if (const float value = worth(*row); value > most && Buy(row->BuildingId) &&
                                             Modules::PlayerModule->IsCanShowBuilding(row->BuildingId,
                                                 BuildingObjectSceneInfoCfg::Instance()->GetData(row->BuildingId)->BuildingTag))
            best = row->BuildingId, most = value;
    return best.empty() ? NextStep{} : Buy(best);
}
/// What brings most comfort, and stands there seldom. What has stood there before brings none.
NextStep NextStep::Beautify() {
    return BuyBest([](auto& row) {
        const string stored = Modules::PlayerModule->GetStorageBuildingObjectUId(row.BuildingId);
        if (BaseModule::PlayerBuildingDiskData()->IsUnlockLivabilityBuilding(stored)) return 0.0f;
        // Dividing by those already there brings variety: 12 comfort with two standing counts 4,
        // less than 5 comfort with none.
        return float(LivabilityWindow::LivabilityOf(row.BuildingId)) /
               float(1 + Modules::PlayerModule->GetBuildingObjectCount(row.BuildingId));
    });
}
/// What the town lacks, the cheapest first; not for his last coins.
static NextStep Settle() {
    return BuyBest([](auto& row) {
        const string& tag = BuildingObjectSceneInfoCfg::Instance()->GetData(row.BuildingId)->BuildingTag;
        const bool isUseful = tag == "YuanLiao" || tag == "XiaoFei" || tag == "JiaGong" || tag == "MinJu" || tag == "GongNeng" ||
                              tag == BuildingTagId::XinYuan || tag == BuildingTagId::YinCang;
        // The inverse makes the lowest price win: 100 coins give 0.01 and 500 give 0.002. A price
        // of 500 needs a purse of 1000, and the test for a price above zero also guards the
        // division.
        return isUseful && row.NeedItem > 0 && Modules::ItemModule->GetCoin() >= 2 * row.NeedItem ? 1 / float(row.NeedItem)
                                                                                                  : 0.0f;
    });
}

/// What he doesn't need for anything else makes the island prettier: the finest things first, and seldom the same.
static NextStep Spend() {
    constexpr int Plenty = 6000;
    if (Modules::ItemModule->GetCoin() <= Plenty) return {};
    // A thing for 2400 with two standing counts 800, so one for 1000 that isn't there yet goes
    // first.
    return BuyBest([](auto& row) {
        return row.Livability > 0 ? float(row.NeedItem) / float(1 + Modules::PlayerModule->GetBuildingObjectCount(row.BuildingId))
                                  : 0.0f;
    });
}
/// Over the academy stands a bubble then.
NextStep NextStep::Study() {
    const auto academy = Modules::SceneBuildModule->GetCellObject(BuildingObjectId::Institute);
    // Build covers every stage up to the finished academy: buying it, waiting for it and opening
    // it.
    if (!academy || !Modules::PlayerModule->IsBuildingComplete(academy->GetUId())) return Build(BuildingObjectId::Institute);
    return {.place = Modules::BuffModule->NextLesson().empty() ? nullptr : academy, .hasBubble = true};
}

NextStep NextStep::Clear() {
    constexpr int AtOnce = 2;
    const auto worked = Modules::PlayerModule->GetStartCleanObstacleTimeList();
    if (const string done = worked.Find([](auto& uid) { return Modules::PlayerModule->IsCleanObstacleTimeEnd(uid); });
        !done.empty())
        return {.place = Modules::SceneBuildModule->GetCellObjectByUId(done, BuildingType::ObstacleObject)};
    // This has to come after the search for a finished ruin: with two at work, the limit would
    // otherwise hide the one that is done.
    if (worked.Count() >= AtOnce) return {};
    const auto ruin = Modules::SceneBuildModule->GetNextCleanObstacle();
    if (!ruin) {    // the last ones wait behind a bridge
        const string broken = BuildingObject_CleanObstacleCfg::Instance()->BridgesId.Find(
            [](auto& id) { return bool(Modules::SceneBuildModule->GetCellObject(id)); });
        // The next level is what can be bought, and the upgrade branch of Buy can then lead to the
        // broken bridge itself.
        return broken.empty() ? NextStep{} : Buy(BuildingObjectSceneInfoCfg::Instance()->GetNextLevelBuilding(broken));
    }
    const auto row = BuildingObject_CleanObstacleCfg::Instance()->GetData(ruin->GetUId());
    // Each unmet need has its own answer: for the level he can only wait, for comfort he buys
    // something pretty, and for materials he makes them. Too few coins give a null place, so the
    // step is empty.
    if (Modules::PlayerModule->GetLevel() < row->CleanNeedLevel) return {};
    if (Modules::PlayerModule->GetLivability() < row->CleanNeedLivability) return Beautify();
    if (!Modules::ItemModule->ItemEnough(row->CleanNeedProp)) return Get(row->CleanNeedProp);
    return {.place = Modules::ItemModule->GetItemCount(ItemId::Coin) >= row->CleanNeedGold ? ruin : nullptr};
}

// ---- friends and boats

NextStep NextStep::Deliver() {
    return {.place = Modules::OrderModule->CheckHasComplete() ? Modules::SceneBuildModule->GetCellObject(BuildingObjectId::Order)
                                                              : nullptr,
        .hasBubble = true};
}

/// What they lack, the nearest first.
static NextStep Gather() {
    auto orders = Modules::OrderModule->WaitingOrders();
    // The minus turns the order round: progress 0.8 sorts as -0.8 and comes before 0.2.
    orders.SortBy([](auto& order) { return -Modules::OrderModule->GetOrderProgress(order->orderItemDatas); });
    for (auto& order : orders)
        if (auto step =
                Get(order->orderItemDatas.Select([](auto& item) { return ItemCount::Of(item->itemId, item->itemCount); })))
            return step;
    return {};
}
static NextStep LoadBoat() {
    // One slot that is still open and whose goods are in stock is enough; the boat needn't be
    // filled in one go.
    const bool canLoad = Modules::SLGModule->GetShipDatas().Any([](auto& ship) {
        return ship->needItems.Any(
            [](auto& slot) { return !slot->isPuted && Modules::ItemModule->ItemEnough({slot->itemCount}); });
    });
    return {.place = canLoad ? Modules::SceneBuildModule->GetCellObject(BuildingObjectId::Ships) : nullptr};
}
/// A boat that has brought something, or can be loaded, or wants something.
static NextStep Trade() {
    const auto harbour = Modules::SceneBuildModule->GetCellObject(BuildingObjectId::Ships);
    const auto ships = Modules::SLGModule->GetShipDatas();
    if (!harbour) return {};
    // Cargo to collect comes before loading, and loading before making, so goods in stock are used
    // before more are produced.
    for (int i = 0; i < ships.Count(); ++i)
        if (Modules::SLGModule->IsCanRecycleByShipIndex(i)) return {.place = harbour};
    if (auto step = LoadBoat()) return step;
    List<Ref<ItemCount>> missing;
    for (auto& ship : ships)
        for (auto& slot : ship->needItems)
            if (!slot->isPuted) missing.Add(slot->itemCount);
    return Get(missing);
}
static bool WouldAnswer(const SceneUnit& unit) {
    return unit.entity->IsActiveInScene() && !unit.UnClickable() && !unit.prohibitInteraction && unit.WaitsForHello();
}
static NextStep Greet() {
    return {.unit = Modules::UnitModule->SceneUnits.Find([](auto& unit) { return unit && WouldAnswer(*unit); })};
}

/// A friend who waits at the board to tell his wish, or his thanks there, as what he wished for stands already.
static NextStep HearWish() {
    // A waiting friend goes before the board, which is offered only while an entertainment task
    // can be completed.
    if (const string wisher = Modules::WishModule->GetWishWaitSceneUnitId(); !wisher.empty())
        return {.unit = Modules::UnitModule->GetSceneUnit(wisher)};
    const bool isThanked = Modules::TaskModule->GetRuningTaskEventList().Any(
        [](auto& id) { return TaskEventCfg::RowOf(id)->IsEntertainment && Modules::TaskModule->IsCanCompleteTaskEvent(id); });
    return {.place = isThanked ? Modules::SceneBuildModule->GetCellObject(BuildingObjectId::WishBoard) : nullptr};
}

/// Most recipes take more out of the store than they bring: something of what he has least.
static NextStep UseUp() {
    const auto recipes = BuildingObject_CombineCfg::Instance();
    // Unlike Make, this offers only what can begin at once: the materials are there, the shop is
    // finished and a slot is empty. It never sends him to get materials, which would be no help
    // with a full store.
    auto goods = recipes->GetUnlockItemIds(Modules::PlayerModule->GetLevel()).Where([&](auto& id) {
        return !recipes->IsFarmItem(id) && Modules::SLGModule->CheckProduceItemEnough(id);
    });
    goods.SortBy([](auto& id) { return Modules::ItemModule->GetItemCount(id); });
    for (auto& id : goods)
        for (auto& buildingId : recipes->GetData(id)->BuildingIds())
            for (auto& shop : Modules::SceneBuildModule->GetCellObjects(buildingId))
                if (!shop->HasObstacleObject() && Modules::PlayerModule->IsBuildingComplete(shop->GetUId()) &&
                    Modules::SLGModule->GetProduceSequenceDatas(shop->GetUId()).Any([](auto& slot) { return slot->IsEmpty(); }))
                    return {.place = shop, .recipe = id};
    return {};
}

// A bit of everything, so that it is there when somebody wants it: first of what he has least

static NextStep MakeAnything() {
    constexpr int Enough = 4;
    const auto recipes = BuildingObject_CombineCfg::Instance();
    auto goods = recipes->GetUnlockItemIds(Modules::PlayerModule->GetLevel()).Where([&](auto& id) {
        return !recipes->IsFarmItem(id) && Modules::ItemModule->GetItemCount(id) < Enough;
    });
    goods.SortBy([](auto& id) { return Modules::ItemModule->GetItemCount(id); });
    // Make is asked for one, so goods already in a slot give no step and the next kind gets its
    // turn.
    for (auto& id : goods)
        if (auto step = NextStep::Make(id, 1)) return step;
    return {};
}
/// What grows long is for those with much else to do.
static NextStep SowAnything() {
    constexpr float Fullest = 0.8f, SoonOfEachLevel = 60;
    // Sowing stops above four fifths: with room for 100, 80 goods still allow it and 81 don't.
    if (float(Modules::SLGModule->GetStoreCount()) > Fullest * float(Modules::SLGModule->GetStoreMaxCount())) return {};
    const int level = Modules::PlayerModule->GetLevel();
    const auto recipes = BuildingObject_CombineCfg::Instance();
    // The longest growing time rises with the level: 60 seconds at level 1, 300 at level 5.
    auto crops = recipes->FarmCombines().Where([&](auto& crop) {
        return recipes->GetData(crop)->UnlockLevel <= level &&
               recipes->GetData(crop)->GetNeedTimeS() <= SoonOfEachLevel * float(level);
    });
    // What is planted weighs double: 3 in stock and 1 planted make 5, so a crop with 4 in stock
    // and none planted goes first.
    crops.SortBy([](auto& crop) {
        return Modules::ItemModule->GetItemCount(crop) + 2 * Modules::SLGModule->GetPlayerSlgDiskData()->GetPlantingCount(crop);
    });
    return {.place = NextStep::EmptyField(), .recipe = crops.IsEmpty() ? "" : crops[0]};
}

/// Of several things that could go on for ever, each has its turn for some minutes.
static int WhoseTurn(int things) {
    constexpr float Minutes = 5;
    // At 700 seconds two spans of 300 are over, which gives 2 of three things and 0 of two. The
    // number of things must not be zero, as it divides.
    return ToInt(Frame::time / (60 * Minutes)) % things;
}
/// Nothing else has taken anything out of the full store.
static NextStep Sell() { return Modules::SLGModule->HasRoomInStore() ? NextStep{} : SeeToStore(); }
/// All work takes its time: there are other places to be.
static NextStep Play() {
    const auto places = List<string>{BuildingObjectId::Fishing, BuildingObjectId::ExpeditionFlag, BuildingObjectId::Stadium}
                            .Select([](auto& id) {
        return Modules::SceneBuildModule->GetCellObject(id);
    }).Where([](auto& place) { return place && Modules::PlayerModule->IsBuildingComplete(place->GetUId()); });
    // The empty list is caught first, because WhoseTurn would divide by its count.
    return {.place = places.IsEmpty() ? nullptr : places[WhoseTurn(places.Count())]};
}

/// A full purse comes before the town's work, then for some minutes after it: else one of them would never be seen to.
/// If it fills up all the same, it has two turns of three.
static NextStep SpendFirst() {
    constexpr int TooMuch = 7000;
    // With two turns he spends in turn 0 and leaves turn 1 to the town; with three, turns 0 and 2
    // are for spending. Spend still has its own lower limit, so a small purse passes through.
    const int turns = Modules::ItemModule->GetCoin() > TooMuch ? 3 : 2;
    return WhoseTurn(turns) != 1 ? Spend() : NextStep{};
}

NextStep NextStep::Meanwhile() {
    if (Modules::EveningPartyModule->GetIsInRestState()) return Sleep();
    if (auto step = SpendFirst()) return step;
    if (auto step = Deliver()) return step;
    // With nothing ripe, Take gets null and the search goes on.
    if (auto step = Take(RipeField("-1"))) return step;
    if (auto step = BringBack(BuildingObjectId::Order)) return step;
    // The order is the priority, and the first step found hides all that follow. Play stands last
    // because it has an answer whenever one of its places is finished, so a rule behind it would
    // hardly get a turn.
    for (auto* look : {&Open, &HearWish, &Settle, &NextStep::Study, &Trade, &Gather, &NextStep::Clear, &MakeAnything,
             &SowAnything, &Sell, &Spend, &Greet, &Play})
        if (auto step = look()) return step;
    return {};
}
