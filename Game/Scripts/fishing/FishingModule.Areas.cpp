/*
 * Manages the shoals in the sea: places, finds and removes them, lets caught fish return after a
 * wait, and turns scattered bait into guests. The shoals are the FishGroupArea objects in
 * sceneFishAreas, and the fish present in one are its fishUnits. Bait moves from the bag to the
 * saved heap in AddBaitGroup; PushBait later rolls for guests, places an area for each that comes,
 * empties the heap and refreshes the sea. Caught fish are timed separately: RecordHookTime notes
 * the moment and CheckNeedRefreshFish reports and forgets those whose wait is over. Placing a
 * shoal needs the sea scene, as it is measured against the water, the bed and the angler.
 */
#include "fishing/FishingModule.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/sea/FishingSceneController.h"
#include "items/ItemModule.h"
#include "physics/Physics2D.h"
#include "progress/ObjectStateModule.h"
#include "resources/Resources.h"
#include "ui/TopMiddleMessage.h"

// ---- shoals

List<Ref<FishGroupArea>> FishingModule::GetSceneFishAreas(const string& fishId) const {
    // Where builds a list of its own, which lets RemoveFishUnitAreas take shoals away while it
    // walks the result.
    return sceneFishAreas.Where([&](auto& area) { return area->fishUnitId == fishId; });
}
int FishingModule::GetFishesSumCount() const {
    return sceneFishAreas.Sum([](auto& area) { return area->fishUnits.Count(); });
}

// Depth counts downward from the water surface, so a larger number is a lower place.
void FishingModule::AddFishUnitArea(const string& fishId, int count, float depth, FishState) {
    const string folder = "Prefabs/Scene/Fishing/Areas/";
    auto pattern = Load<Entity>(folder + "Area_" + fishId);
    // A kind without a pattern of its own shares the general one.
    if (!pattern) pattern = Load<Entity>(folder + "FishingPoolGroups");
    const auto& sea = *fishingSceneController;
    const auto area = Instantiate(pattern, sea.rareFishGroup)->GetComponent<FishGroupArea>();
    area->fishUnitId = fishId;
    // Half the height of the box is added so that its lower half stays above the bed. With the bed
    // at -100 and a box 20 high the limit is -90, and a call to depth 120 under a surface at 0
    // ends there.
    const float deepest = sea.seaBed->localPosition.y + area->BoxCollider2D()->size.y / 2;    // however far down it is called
    const float fromShore = area->FishUnitVO()->IsRare()
                                ? 0
                                : sea.role->Position().x - sea.originPlayerPos->Position().x;    // it is scattered from the boat
    area->entity->localPosition = {fromShore, std::max(sea.waterSurface->localPosition.y - depth, deepest), 0};
    area->count = count;
    area->staticLocalPos = area->needShow = true;    // who was called is there
    area->fishState = FishState::Scene;
    area->Rename();
    // Handed on last, when id, place and count are already set.
    AddFishUnitArea(area);
}
// Distance is in steps of ten: 3 becomes a depth of 30, the same scale PushBait uses.
void FishingModule::RefreshRareFish(const string& fishId, float distance, FishState state) {
    AddFishUnitArea(fishId, 1, distance * 10, state);
}
// Without isDestroy the shoals are taken off the books but their entities stay in the scene.
void FishingModule::RemoveFishUnitAreas(const string& fishId, bool isDestroy) {
    for (auto& area : GetSceneFishAreas(fishId)) {
        RemoveFishUnitArea(area);
        if (isDestroy) area->entity->Destroy();
    }
}
void FishingModule::RefreshFishAreas() {
    // Walks a copy, so a shoal that joins or leaves during its refresh cannot upset the loop.
    for (auto& area : List(sceneFishAreas)) area->RefreshFishAreas();
    TopMiddleMessage::Show("鱼群已刷新！");
}
// Hiding touches only the shoals; showing also opens the bait and the errands. Small fish are left
// alone both ways, and so are shoals with needShow, such as those AddFishUnitArea has placed.
void FishingModule::SetLargerFishGroupIsShow(bool isShow) {
    for (auto& area : sceneFishAreas)
        if (area->FishUnitVO()->FishType != FishType::Small && !area->needShow) area->entity->SetActive(isShow);
    if (!isShow) return;
    ObjectStateModule->SetUnlock(FishingUnlockId::Fishing_Bait, true);    // or they would vanish again with the first errand
    UnlockQuest(true);
}
// Returns the first fish of the nearest shoal that still has any, or null if there is none. Of two
// equally near shoals the earlier one wins, since only a smaller distance replaces it.
Ref<FishUnit> FishingModule::GetClosestFollowFish(const string& fishId, const Ref<Entity>& parent) const {
    Ref<FishGroupArea> closest;
    float least = std::numeric_limits<float>::infinity();
    for (auto& area : GetSceneFishAreas(fishId)) {
        if (area->fishUnits.IsEmpty()) continue;    // an earlier guest has left it
        const float away = glm::distance(area->entity->Position(), parent->Position());
        if (away < least) least = away, closest = area;
    }
    return closest ? closest->fishUnits[0] : nullptr;
}

// ---- caught ones come back

float FishingModule::RefreshTime() const { return fishingSceneController ? fishingSceneController->fishRefreshTime : 0; }
// Times are appended as they come, so the list runs from oldest to newest; CheckNeedRefreshFish
// relies on that order. The unscaled clock keeps the wait independent of slowed game time.
void FishingModule::RecordHookTime(const Ref<FishGroupArea>& area) { refreshFishMap[area].Add(Frame::unscaledTime); }
// Counts the waits that are over and drops them, so asking twice does not bring a fish back twice.
// With a wait of 60 and catches at 10, 30 and 90, a call at 95 returns 2 and keeps only the 90.
// Rare kinds do not return this way.
int FishingModule::CheckNeedRefreshFish(const Ref<FishGroupArea>& area) {
    auto* times = refreshFishMap.Find(area);
    if (!times || area->FishUnitVO()->IsRare()) return 0;
    int due = 0;
    while (due < times->Count() && Frame::unscaledTime > (*times)[due] + RefreshTime()) ++due;
    *times = times->Range(due, times->Count());
    return due;
}
// Gives up the oldest wait only; later catches of the same shoal keep theirs.
void FishingModule::ResetRefreshFish(const Ref<FishGroupArea>& area) {
    if (auto* times = refreshFishMap.Find(area); times && !times->IsEmpty()) times->TakeAt(0);
}

// ---- baits

bool FishingModule::GetIsHookedFishCanTurnToBait() const {
    return hookedFishUnit && GetIsHookedFishCanTurnToBait(hookedFishUnit->fishUnitId);
}
bool FishingModule::GetIsHookedFishCanTurnToBait(const string& fishId) const {
    const auto fish = FishUnitCfg::Instance()->GetData(fishId);
    // The comparison relies on the order of the FishType values: whatever stands before Large will
    // do, unless it is rare.
    return fish->FishType < FishType::Large && !fish->IsRare();
}
List<Ref<FishValueData>> FishingModule::GetCanTurnToBaitFishes() const {
    return GetStorageFishes().Where([this](auto& fish) { return GetIsHookedFishCanTurnToBait(fish->fishId); });
}

// The bag pays first; if it cannot, the heap stays as it was. The id is a copy, so it remains
// valid even if the caller's string belonged to the item being removed.
void FishingModule::AddBaitGroup(string itemId, int count) {
    if (ItemModule->RemoveItem(itemId, count)) FishingDiskData()->AddBaitGroup(itemId, count);
}
void FishingModule::RemoveBaitGroup(const string& itemId, int count) { FishingDiskData()->RemoveBaitGroup(itemId, count); }
int FishingModule::GetBaitProduceCount(const string& produceId) const {
    return FishingDiskData()->GetBaitProduceCount(produceId);
}
List<string> FishingModule::GetBaitGroups() const { return FishingDiskData()->baitGroup.Keys(); }
void FishingModule::ResetBaitGroup() { FishingDiskData()->ResetBaitGroup(); }
/// The more there is, the nearer they come.
void FishingModule::PushBait() {
    constexpr int Plenty = 6;
    for (auto& [itemId, count] : FishingDiskData()->baitGroup) {
        const auto bait = FishingProduceCfg::Instance()->GetData(itemId);
        // One piece gives AddLocation times 60, three give times 40, and six or more give times
        // 10; beyond Plenty more bait brings nobody nearer.
        const float depth = bait->AddLocation * float(Plenty + 1 - std::min(count, Plenty)) * 10;
        // Each possible guest is rolled once for the kind of bait, however many pieces lie there;
        // the number changes the depth, not the odds. Odds of 1 are certain.
        for (auto& guest : bait->LinkFish)
            if (Random(0.0f, 1.0f) <= guest->odds) {
                AddFishUnitArea(guest->fishId, 1, depth, FishState::Scene);
                // The depth is saved as asked for, before AddFishUnitArea's limit at the sea bed.
                FishingDiskData()->AddLuredFish(guest->fishId, depth);
            }
    }
    // Only after the loop, because it clears the very dictionary the loop walks.
    ResetBaitGroup();
    RefreshFishAreas();
}
