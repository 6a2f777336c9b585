/*
 * Keeps the friends of the scene and the objects known by id, and posts on UnitEvent when ids or
 * the selection change. CreateSceneUnit does not list the new friend itself; that is the task of
 * AddUnit. A selected friend has his behaviour stopped, and he goes on when another is chosen or
 * the selection is cleared.
 */
#include "units/UnitModule.h"
#include "animals/AnimalModule.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/SceneUnit.h"

SUPPLY(UnitModule);

void UnitModule::AddIdObject(const Ref<IDObject>& object) {
    IDObjects[object->id].AddOnce(object);
    UnitEvent->PostEvent(UnitEventName::IdObjectChanged);
}
void UnitModule::RemoveIdObject(const Ref<IDObject>& object) {
    if (auto* objects = IDObjects.Find(object->id)) {
        objects->Remove(object);
        // The last object to go takes its id with it, so no empty list stays behind.
        if (objects->IsEmpty()) IDObjects.Remove(object->id);
    }
    UnitEvent->PostEvent(UnitEventName::IdObjectChanged);
}

// ---- friends

Ref<Entity> UnitModule::LoadSceneUnitPrefab(const string& unitId) const {
    if (!SceneUnitCfg::Instance()->HasData(unitId)) return LogError("SceneUnitCfg中不存在ID为 {0} 的配置", unitId), nullptr;
    // A friend's own prefab goes first: id 7 with the name Fox looks for 7_Fox. Failing that, the
    // common one serves.
    if (auto own = Load<Entity>(
            Format("Prefabs/Scene/SceneUnits/{0}_{1}", unitId, SceneUnitCfg::Instance()->GetData(unitId)->SceneUnitName)))
        return own;
    auto common = Load<Entity>("Prefabs/Scene/SceneUnit");
    if (!common) LogError("无法加载默认SceneUnit预制体: Prefabs/Scene/SceneUnit");
    return common;
}

Ref<SceneUnit> UnitModule::CreateSceneUnit(
    const string& unitId, Ref<Entity> parent, Vector3 position, bool hasAI, bool overrides) {
    auto pattern = LoadSceneUnitPrefab(unitId);
    if (!pattern) return LogError("无法创建SceneUnit，预制体加载失败: {0}", unitId), nullptr;
    auto unit = Instantiate(pattern)->GetComponent<SceneUnit>();
    unit->sceneUnitId = unitId;
    if (parent) unit->entity->SetParent(parent, false);
    // A position at the origin counts as not given and leaves the unit where it is. The limit
    // applies to the squared length, so 1e-10 means a distance of 0.00001.
    if (glm::dot(position, position) >= 1e-10f) unit->entity->Position(position);
    unit->isLoadAI = hasAI;
    unit->Init(overrides);
    return unit;
}

void UnitModule::RemoveUnit(const Ref<SceneUnit>& unit) {
    // Only a unit that was listed is announced, so removing it twice posts one event.
    if (SceneUnits.Remove(unit))
        SceneBuildLinkModule->SceneBuildLinkEvent->PostEvent(SceneBuildLinkEventName::NotBuildLinkSceneUnitChanged, unit);
}
List<Ref<SceneUnit>> UnitModule::GetSceneUnits(const string& unitId) const {
    return SceneUnits.Where([&](auto& unit) { return unit && unit->sceneUnitId == unitId; });
}
Ref<SceneUnit> UnitModule::GetSceneUnit(const string& unitId) const {
    const auto units = GetSceneUnits(unitId);
    auto active = units.Find([](auto& unit) { return unit->IsActiveAndEnabled(); });
    // With nobody active the first listed friend is returned, so a caller who needs an active one
    // must check. Null means that no friend has this id.
    return active || units.IsEmpty() ? active : units[0];
}
void UnitModule::CheckAllAI() {
    // Walks a copy, so the list may change while CheckAI runs.
    for (auto& unit : List(SceneUnits))
        if (unit && unit->IsActiveAndEnabled()) unit->CheckAI();
}

void UnitModule::SelectSceneUnit(const Ref<SceneUnit>& unit) {
    if (!unit || unit->unClickable) return;
    unit->StopAI();
    // The same friend chosen again must not be released, for he has just been stopped.
    if (selectedSceneUnit && selectedSceneUnit != unit) selectedSceneUnit->SetStopAI(false);
    selectedSceneUnit = unit;
    UnitEvent->PostEvent(UnitEventName::OnSelectedUnitChanged);

    // Of whom no panel tells more, he goes on when he has spoken
    static constexpr float SpeaksFor = 3.5f;
    // An earlier wait is dropped even when this friend has a panel. Otherwise one begun 2 seconds
    // ago would clear him after 1.5.
    const Action<> goOn{this, &UnitModule::ClearSelectedSceneUnit};
    ::BehaviorActionModule::Instance()->StopWaitDelay(goOn);
    if (HasPanel(unit->sceneUnitId)) return;
    ::BehaviorActionModule::Instance()->WaitDelay(SpeaksFor, goOn);
}
bool UnitModule::HasPanel(const string& unitId) const {
    return AnimalModule->CheckIsUnlockAnimal(unitId) && !SceneUnitCfg::Instance()->GetData(unitId)->NotManual;
}
void UnitModule::ClearSelectedSceneUnit() {
    // The selection is already empty when he goes on, so whatever that sets off finds nobody
    // selected.
    if (auto unit = std::exchange(selectedSceneUnit, nullptr)) unit->SetStopAI(false);
    UnitEvent->PostEvent(UnitEventName::OnSelectedUnitChanged);
}
bool UnitModule::HasSpMark(const SceneUnit& unit) const {
    return marks.Any([&](auto& mark) { return unit.GetMark(mark) == "1"; });
}
bool UnitModule::HasWorking(const string& unitId) const {
    auto building = SceneBuildLinkModule->GetNPCLinkBuilding(unitId);
    return building && building->HasWorking();
}

void UnitModule::SetUnlockUnitActive(const List<string>* unitIds, const string& building) {
    buildingId = building;
    unlockNPC = unitIds ? *unitIds : List<string>();
    if (std::exchange(isUnlockNPCCheck, unitIds != nullptr) != isUnlockNPCCheck)
        UnitEvent->PostEvent(UnitEventName::UnlockUnitCheckChanged);
}
void UnitModule::OnPlayerLeft() {
    // Unlike ClearSelectedSceneUnit, this neither sets him going nor posts an event.
    selectedSceneUnit = nullptr;
    SceneUnits.RemoveWhere([](auto& unit) { return !unit; });
    sceneUnitHasClickTipsUIList.Clear();
    SetUnlockUnitActive(nullptr, "");
}
