/*
 * Keeps the swimming fish in step with the saved tank, with one area for each kind. UpdatePool
 * creates and removes areas and sets how many fish each should have; the event handlers then see
 * to single fish, creating those that are missing or destroying those that have gone.
 */
#include "fishing/tank/FishingPoolSceneController.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishGroupArea.h"
#include "resources/Resources.h"

DESCRIBE(FishingPoolSceneController, BaseObject, parentArea, fishInFront);

void FishingPoolSceneController::OnAwake() {
    BaseObject::OnAwake();
    FishingModule->InitFishingPoolController(this);
}
void FishingPoolSceneController::OnEnable() {
    BaseObject::OnEnable();
    for (auto& changed : {FishingEventName::OnAddFishToPool, FishingEventName::OnJumpToFishPool_UI})
        Listen(FishingModule->FishingEvent, changed, {this, &FishingPoolSceneController::OnJumpToFishPool});
    Listen(FishingModule->FishingEvent, FishingEventName::OnRemoveFishFromPool,
        {this, &FishingPoolSceneController::OnRemoveFishFromPool});
    // The tank may have been filled before anyone listened, so it is read once right away.
    OnJumpToFishPool();
}

/// Who swims here already is not disturbed by those who come.
void FishingPoolSceneController::OnJumpToFishPool() {
    const auto known = fishGroupAreas;    // new ones fill themselves
    UpdatePool();
    // An area that has not started yet is left alone, or it would get its fish twice. One that
    // should hold 5 and has 3 swimming gets 2 more.
    for (auto& area : known)
        if (const int missing = area->count - area->fishUnits.Count();
            area->IsStarted() && fishGroupAreas.Contains(area) && missing > 0)
            area->CreateFishGroup(missing);
}
void FishingPoolSceneController::UpdatePool() {
    Dictionary<string, int> kinds;
    // Entries of the same kind are added up, since they share an area.
    for (auto& fish : FishingModule->GetPoolFishes()) kinds[fish->fishId] += fish->count;
    // Goes through a copy, because RemoveArea takes from the list itself.
    for (auto& area : List(fishGroupAreas))
        if (!kinds.Contains(area->fishUnitId)) RemoveArea(area);
    for (auto& [fishId, count] : kinds) {
        if (auto area = fishGroupAreas.Find([&](auto& one) { return one->fishUnitId == fishId; })) area->count = count;
        else CreateNewFishArea(fishId, count);
    }
}
void FishingPoolSceneController::CreateNewFishArea(const string& fishId, int fishCount) {
    // Counts areas ever created here, not those present, so removing one moves no other to a
    // different layer. A kind that comes back may land on another.
    const bool isInFront = ++kindsSoFar % 3 == 0;
    const auto area =
        Instantiate(Load<Entity>("Prefabs/Scene/Fishing/Areas/FishingPoolGroups"), isInFront ? fishInFront : parentArea)
            ->GetComponent<FishGroupArea>();
    area->entity->localPosition = Vector3(0);
    area->fishUnitId = fishId;
    area->count = fishCount;
    area->fishState = FishState::Aquarium;
    area->staticLocalPos = false;
    area->spineTimeScale = 0.6f;
    fishGroupAreas.Add(area);
}
void FishingPoolSceneController::RemoveArea(const Ref<FishGroupArea>& area) {
    fishGroupAreas.Remove(area);
    area->entity->Destroy();
}
void FishingPoolSceneController::OnRemoveFishFromPool(Ref<FishValueData> gone) {
    const auto area = fishGroupAreas.Find([&](auto& one) { return one->fishUnitId == gone->fishId; });
    if (!area) return;
    // The area may have fewer fish swimming than have gone: if 5 leave and 3 are there, 3 are
    // destroyed.
    for (auto& fish : area->fishUnits.Range(0, std::min(gone->count, area->fishUnits.Count()))) {
        area->fishUnits.Remove(fish);
        fish->entity->Destroy();
    }
    // The tank is already reduced when the event arrives, so this corrects the area's count, or
    // removes the area if its last fish has gone.
    UpdatePool();
}
List<Ref<FishValueData>> FishingPoolSceneController::GetFishGroupInfos() const {
    return fishGroupAreas.Select([](auto& area) { return FishValueData::Of(area->fishUnitId, area->count); });
}
