/*
 * Decides who is outdoors and who is at home, and remembers who is busy in a building. A change to
 * a house runs through CheckResidents to CheckNoBuildLinkSceneUnit, which takes a friend out of
 * the outdoor holder and puts him back in the next frame if LivesOutside says so. IsAtHome is the
 * common test and relies on the units registered for each building with
 * AddCellObjectLinkSceneUnits. The remaining methods answer questions from saved data and
 * configuration, or fade a figure.
 */
#include "animals/AnimalModule.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "player/PlayerModule.h"
#include "config/KeyRecords.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "town/links/NoBuildLinkSceneUnit.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "util/Glide.h"

// ---- friends without a house

Ref<NoBuildLinkSceneUnit> SceneBuildLinkModule::NoBuildLink() {
    // The holder is made on first use and kept until OnPlayerLeft drops it, so Init runs once for
    // each holder.
    if (noBuildLinkSceneUnit) return noBuildLinkSceneUnit;
    auto grid = GridSystem::Instance();
    auto parent = grid ? grid->dynamicObjectParent : nullptr;
    auto pattern = Load<Entity>("Prefabs/Scene/NoBuildLinkSceneUnit");
    // Without the prefab an empty entity takes its place; GetOrAdd supplies the component in
    // either case.
    auto holder = pattern ? Instantiate(pattern, parent) : New<Entity>("NoBuildLinkSceneUnit", parent);
    noBuildLinkSceneUnit = holder->GetOrAdd<NoBuildLinkSceneUnit>();
    noBuildLinkSceneUnit->Init();
    return noBuildLinkSceneUnit;
}

void SceneBuildLinkModule::CheckNoBuildLinkSceneUnit(const string& unitId, bool isFirstUnlock) {
    if (unitId.empty()) return;
    // He is taken away at once, but whether he comes back is asked in the next frame, by the
    // houses and units registered at that time.
    NoBuildLink()->RemoveSceneUnit(unitId);
    ::BehaviorActionModule::Instance()->NextFrame({this, [this, unitId, isFirstUnlock] {
        if (LivesOutside(unitId)) AddNotBuildLinkSceneUnit(unitId, isFirstUnlock);
    }});
}
bool SceneBuildLinkModule::LivesOutside(const string& unitId) const {
    // Outside are friends flagged NoBuildingLink, and friends with a linked building who aren't at
    // home in it. With neither flag nor linked building the answer is false. unitId needs a row in
    // SceneUnitCfg.
    return SceneUnitCfg::Instance()->GetData(unitId)->NoBuildingLink ||
           (!BuildingObjectSceneInfoCfg::Instance()->GetUnitLinkBuildingId(unitId).empty() && !IsAtHome(unitId));
}
/// His house stands, it is finished, and he is there.
bool SceneBuildLinkModule::IsAtHome(const string& unitId) const {
    // Several houses of the same kind may stand; one finished house with him registered in it is
    // enough.
    return SceneBuildModule->GetCellObjects(BuildingObjectSceneInfoCfg::Instance()->GetUnitLinkBuildingId(unitId))
        .Any([&](auto& house) {
        return PlayerModule->IsBuildingComplete(house->GetUId()) &&
               GetCellObjectLinkSceneUnits(house->GetUId()).Any([&](auto& unit) { return unit && unit->sceneUnitId == unitId; });
    });
}
void SceneBuildLinkModule::CheckResidents(const CellObject& house) {
    auto grid = GridSystem::Instance();
    if (!grid || grid->IsInitingCellObject()) return;    // all friends are looked after when the island stands
    for (auto& unitId : house.ConfigData()->LinkSceneUnit) {
        // Unlocked friends are judged anew. One who is still locked is only taken from outdoors
        // when he is at home, so that he isn't in both places.
        if (AnimalModule->CheckIsUnlockAnimal(unitId)) CheckNoBuildLinkSceneUnit(unitId, false);
        else if (IsAtHome(unitId)) NoBuildLink()->RemoveSceneUnit(unitId);    // a guest so far
    }
}
bool SceneBuildLinkModule::CheckAlreadyHasNotBuiltSceneUnit(const string& unitId) {
    return NoBuildLink()->CheckHasSceneUnit(unitId);
}
void SceneBuildLinkModule::AddNotBuildLinkSceneUnit(const string& unitId, bool isFirstUnlock) {
    // IsAtHome is asked here as well, because NoBuildingLink makes LivesOutside true even for a
    // friend who is in a finished house.
    if (!GridSystem::Instance() || IsAtHome(unitId)) return;
    Log("AddNotBuildLinkSceneUnit => {0}", unitId);
    NoBuildLink()->AddSceneUnit_P(unitId, isFirstUnlock);
}
/// A guest goes home. Whoever has moved in meanwhile stays.
void SceneBuildLinkModule::RemoveNotBuildLinkSceneUnit(const string& unitId) {
    if (AnimalModule->CheckIsUnlockAnimal(unitId) && LivesOutside(unitId)) return;
    NoBuildLink()->RemoveSceneUnit(unitId);
    SceneBuildLinkEvent->PostEvent(SceneBuildLinkEventName::RemoveNotBuildLinkSceneUnit, unitId);
}

// ---- friends at their houses

void SceneBuildLinkModule::OnInitHangingAnimals(const List<Ref<SceneUnit>>& units) {
    hangingAnimals.RemoveWhere([](auto& unit) { return !unit; });
    // Only the first unit for each id is kept, and units without an id are left out. The event
    // below still carries the whole list as it was given.
    for (auto& unit : units)
        if (!unit->sceneUnitId.empty() && !GetHangingAnimal(unit->sceneUnitId)) hangingAnimals.Add(unit);
    SceneBuildLinkEvent->PostEvent(SceneBuildLinkEventName::InitHangingAnimals, units);
}
Ref<SceneUnit> SceneBuildLinkModule::GetHangingAnimal(const string& unitId) const {
    return hangingAnimals.Find([&](auto& unit) { return unit && unit->sceneUnitId == unitId; });
}
void SceneBuildLinkModule::SetSceneUnitPlayingAnimInBuilding(const string& key, const List<string>& unitIds, bool isPlaying) {
    for (auto& unitId : unitIds) sceneUnitPlayingAnimInBuilding[key][unitId] = isPlaying;
}
bool SceneBuildLinkModule::GetIsSceneUnitsPlayingAnimInBuilding(const string& key, const List<string>& unitIds) const {
    return unitIds.Any([&](auto& unitId) { return GetIsSceneUnitPlayingAnimInBuilding(key, unitId); });
}
Ref<CellObject> SceneBuildLinkModule::GetNPCLinkBuilding(const string& unitId) const {
    return SceneBuildModule->GetCellObject(BuildingObjectSceneInfoCfg::Instance()->GetUnitLinkBuildingId(unitId));
}
string SceneBuildLinkModule::GetUseingSceneUnitIdByAnimalIdentityId(const string& animalIdentityId) const {
    auto record = SLGDiskData();
    string unitId = record->GetUseingSceneUnitIdByAnimalIdentityId(animalIdentityId);
    // The skin in use comes first, then the first unlocked one, then the first configured one:
    // with none in use and a and b unlocked, the answer is a. If all three are missing, an empty
    // id is returned after the error is logged.
    if (unitId.empty()) {
        auto skins = record->GetUnlockedAnimalSkinIds(animalIdentityId);
        if (skins.IsEmpty()) skins = SceneUnitCfg::Instance()->GetAnimalSkins(animalIdentityId);
        if (!skins.IsEmpty()) unitId = skins[0];
    }
    if (unitId.empty()) LogError("动物没有配置对应的皮肤，请检查SceneUnit表");
    return unitId;
}
bool SceneBuildLinkModule::HasNeedShipItem(const string& itemId) const {
    return SLGModule->GetShipDatas().Any([&](auto& ship) {
        // Filled slots don't count, so an item wanted by two slots is needed until both are
        // filled.
        return ship->needItems.Any([&](auto& slot) { return !slot->isPuted && slot->itemCount->ItemId == itemId; });
    });
}
bool SceneBuildLinkModule::IsBuildingNeedConstructionPlane(const string& buildingObjectId) const {
    return BuildingObjectSceneInfoCfg::Instance()->GetData(buildingObjectId)->NeedPlane;
}

void SceneBuildLinkModule::SetLinkObjectFade(
    const Ref<Entity>& object, float duration, float from, float to, const Ref<SkeletonAnimation>& skeleton, Action<> ended) {
    // Without a skeleton there is nothing to fade, yet ended is called so that whoever waits for
    // it can go on.
    if (!skeleton || !skeleton->skeleton) {
        LogError("{0}的骨架不存在", object->name);
        return ended();
    }
    // The fade holds the figure weakly: if it goes away halfway, the remaining steps do nothing.
    // The starting alpha is set right here and not left to the first step.
    const Weak<SkeletonAnimation> figure = skeleton;
    skeleton->skeleton->color.a = from;
    Glide::Start(object, from, to, duration,
        {nullptr,
            [figure](float alpha) {
        if (auto there = figure.Lock()) {
            there->skeleton->color.a = alpha;
            there->UpdateMesh();
        }
    }},
        std::move(ended), {.ease = GlideEase::Linear});
}
