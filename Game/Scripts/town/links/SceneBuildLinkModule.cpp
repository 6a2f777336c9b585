/*
 * Hangs the extras onto a building when it enters the map and takes them off when it leaves.
 * AddSceneCellObject chooses by type: a field gets its crop and the shared farm friend, another
 * building its workers, bubbles, sights and interactive friends. AddLinkObject records what it
 * makes in sceneBuildLinkObjectDic, so that RemoveLinkObject can destroy it with the building.
 * Ships, the land house and the farm friend come from CreateLinkObject instead and are kept in
 * fields of their own. The residents are checked after the link objects, and listeners are told
 * last.
 */
#include "town/links/SceneBuildLinkModule.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "production/SLGModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "town/links/BuildingStateLinks.h"
#include "town/links/InteractiveUnits.h"
#include "town/links/NoBuildLinkSceneUnit.h"
#include "town/links/SceneBuildLinkFarmNPC.h"
#include "town/links/SceneBuildLinkObject_Farm.h"
#include "town/links/SceneBuildLinkShips.h"
#include "town/links/SceneUnitLinkWorkSkAnim.h"
#include "town/map/SceneBuildModule.h"
#include "ui/BubbleTips.h"

SUPPLY(SceneBuildLinkModule);

static Ref<Entity> Pattern(const string& name) { return Load<Entity>("Prefabs/Scene/" + name); }
static string NameWithoutClone(const Entity& object) {
    // An instance is named after its prefab plus a suffix: "FarmWaterState(Clone)" gives
    // "FarmWaterState". Without the suffix find returns npos, and substr keeps the whole name.
    const size_t end = object.name.find("(Clone)");
    return object.name.substr(0, end);
}

// ---- link objects

Ref<BaseSceneBuildLinkObject> SceneBuildLinkModule::CreateLinkObject(const Ref<CellObject>& object, const Ref<Entity>& pattern) {
    if (!object || !pattern) return LogError("CreateLinkObject {0} is null", object ? "template" : "_cellObject"), nullptr;
    auto made = Instantiate(pattern, object->entity);
    made->localPosition = made->localRotation = Vector3(0);
    made->localScale = {object->isFlip ? -1.0f : 1.0f, 1, 1};
    // The pattern may lack this component; then null comes back and AddLinkObject records nothing.
    auto link = made->GetComponent<BaseSceneBuildLinkObject>();
    if (link) link->Init(object);
    return link;
}

Ref<BaseSceneBuildLinkObject> SceneBuildLinkModule::AddLinkObject(const Ref<CellObject>& object, const Ref<Entity>& pattern) {
    auto link = CreateLinkObject(object, pattern);
    if (link) sceneBuildLinkObjectDic[object].AddOnce(link);
    return link;
}

List<Ref<SceneUnitLinkWorkSkAnim>> SceneBuildLinkModule::GetCellObjectLinkWorkUnits(const Ref<CellObject>& object) const {
    List<Ref<SceneUnitLinkWorkSkAnim>> units;
    for (auto& link : sceneBuildLinkObjectDic.Get(object))
        if (auto unit = As<SceneUnitLinkWorkSkAnim>(link)) units.Add(unit);
    return units;
}

void SceneBuildLinkModule::RemoveLinkObject(const Ref<CellObject>& object) {
    for (auto& link : sceneBuildLinkObjectDic.Get(object))
        if (link) link->entity->Destroy();
    sceneBuildLinkObjectDic.Remove(object);
    // The ships' object isn't in the dictionary, so the loop above doesn't reach it and it is
    // ended separately.
    if (!shipsLinkObject || object->buildingObjectId != BuildingObjectId::Ships) return;
    RemoveShipsLinkObject();
}

void SceneBuildLinkModule::RemoveLinkObject(const Ref<CellObject>& object, const Ref<Entity>& pattern) {
    auto* links = sceneBuildLinkObjectDic.Find(object);
    if (!links || !pattern) return;
    // Instances are matched by the name of their prefab, and only the first match is removed.
    const int at = links->FindIndex([&](auto& link) { return link && NameWithoutClone(*link->entity) == pattern->name; });
    if (at < 0) return;
    (*links)[at]->entity->Destroy();
    links->RemoveAt(at);
    // No empty list stays behind under the building's key.
    if (links->IsEmpty()) sceneBuildLinkObjectDic.Remove(object);
}

void SceneBuildLinkModule::RemoveShipsLinkObject() {
    if (!shipsLinkObject) return;
    shipsLinkObject->entity->Destroy();
    shipsLinkObject = nullptr;
    Log("重置shipsLinkObject");
}

// Reaches only what the dictionary holds; objects kept in fields of their own are left alone.
void SceneBuildLinkModule::Clear() {
    for (auto& [object, links] : sceneBuildLinkObjectDic)
        for (auto& link : links)
            if (link) link->entity->Destroy();
    sceneBuildLinkObjectDic.Clear();
}

// Objects in the dictionary are destroyed, while for the others only the references are dropped.
// The lists of sites are emptied without the events that Leave would post.
void SceneBuildLinkModule::OnPlayerLeft() {
    Clear();
    shipsLinkObject = nullptr;
    farmNPCLinkObject = nullptr;
    landHouseLinkPos = nullptr;
    noBuildLinkSceneUnit = nullptr;
    buildingConstructionSites.Clear();
    buildingConstructionPlanes.Clear();
    obstacleConstructionSites.Clear();
    cellObjectLinkSceneUnits.Clear();
    hangingAnimals.Clear();
    sceneUnitPlayingAnimInBuilding.Clear();
}

// ---- a building comes and goes

void SceneBuildLinkModule::AddSceneCellObject(const Ref<BaseCellObject>& any) {
    auto object = As<CellObject>(any);
    if (!object) return;
    auto row = object->ConfigData();
    if (row->BuildingObjectType == BuildingObjectType::Farm) {
        UpdateFarm(object);
        CheckFarmSceneUnit(object, *row);
    } else {
        AddWorkUnits(object, *row);
        if (StaticBubbleTipSO::Instance()->GetBubbleBuildings().Contains(object->buildingObjectId)) CreateBubbleTip(object, true);
        AddSights(object, *row);
        AddInteractiveUnits(object);
    }
    // Has to come after UpdateFarm, which on an empty field removes all link objects, a selection
    // frame included.
    SetSelectedFrame(object);
    CheckResidents(*object);
    SceneBuildLinkEvent->PostEvent(SceneBuildLinkEventName::AddSceneCellObject, object);
}

void SceneBuildLinkModule::AddWorkUnits(const Ref<CellObject>& object, const BuildingObjectSceneInfoVO& row) {
    const int count = row.LinkSceneUnit.Count();
    // A building without linked units ends here, so it gets neither the idle effect nor the
    // production bubble.
    if (count == 0) return;
    const bool isProduction = BuildingObject_CombineCfg::Instance()->HasConfigCombine(row.BuildingId);
    auto container = Pattern("WorkUnits") ? AddLinkObject(object, Pattern("WorkUnits")) : nullptr;
    int place = 0;
    for (auto& unitId : row.LinkSceneUnit) {
        auto own = Pattern("LinkObject/" + unitId);
        // A friend whose own prefab already hangs on this building isn't added a second time.
        if (own && GetSceneBuildLinkObjects(object).Any(
                       [&](auto& link) { return link && NameWithoutClone(*link->entity) == own->name; }))
            continue;
        if (own) object->hasWorkAnim = true;
        // A friend's own prefab comes first. The general one is used only in production buildings;
        // elsewhere a friend without a prefab gets no link object here.
        auto pattern = own ? own : isProduction ? Pattern("SceneUnitLinkObjectWork") : nullptr;
        auto link = pattern ? AddLinkObject(object, pattern) : nullptr;
        if (!link) continue;
        // Counts the links made, not the friends listed: if the second of three has no pattern,
        // the first gets 0 and the third gets 1. A lone friend gets no index.
        if (count > 1) link->InitIndex(place++);
        // The configured bones go only with a friend's own prefab; the general one gets an empty
        // list.
        link->InitUnit({unitId}, own ? row.LinkUnitBone : List<Ref<LinkUnitBones>>());
        if (container) link->entity->SetParent(container->entity, true);
    }
    if (!isProduction) return;
    if (auto idle = Load<Entity>("Prefabs/Effect/CombineIdleEffect")) AddLinkObject(object, idle);
    CreateBubbleTip(object, false);
}

void SceneBuildLinkModule::AddSights(const Ref<CellObject>& object, const BuildingObjectSceneInfoVO& row) {
    const auto add = [&](const char* name) {
        auto pattern = Pattern(name);
        if (auto link = pattern ? AddLinkObject(object, pattern) : nullptr) link->InitUnit(row.LinkSceneUnit, {});
    };
    // The ships go into shipsLinkObject and not into the dictionary, and RemoveLinkObject ends
    // them through that field. The figures made by add are recorded as usual.
    if (object->buildingObjectId == BuildingObjectId::Ships) {
        if (auto ships = Pattern("SceneBuildLinkShips"))
            shipsLinkObject = As<SceneBuildLinkShips>(CreateLinkObject(object, ships));
        add("SceneUnitLinkObjectShip");
    }
    if (object->buildingObjectId == BuildingObjectId::LandHouse)
        if (auto house = Pattern("SceneBuildLinkLandHouse"))
            landHouseLinkPos = As<SceneBuildLinkLandHouse>(CreateLinkObject(object, house));
    if (object->buildingObjectId == BuildingObjectId::Fountain) add("SceneUnitLinkObjectFountain");
}

void SceneBuildLinkModule::AddInteractiveUnits(const Ref<CellObject>& object) {
    const auto row = object->ConfigData();
    auto around = row->InteractiveSceneUnit.IsEmpty() ? nullptr : Pattern("interactiveUnits");
    auto container = around ? As<InteractiveUnits>(AddLinkObject(object, around)) : nullptr;
    if (!container) return;
    for (auto& unitId : row->InteractiveSceneUnit) {
        // Building 12 and friend 7 give "InteractiveLinkObject/12_7". A pair without such a prefab
        // is skipped.
        auto pattern = Pattern(Format("InteractiveLinkObject/{0}_{1}", row->BuildingId, unitId));
        auto link = pattern ? As<WishBuildingInteractLinkAnim>(AddLinkObject(object, pattern)) : nullptr;
        if (!link) continue;
        // A failure here is logged and concerns this friend only; the loop goes on with the next.
        try {
            link->entity->SetParent(container->ActiveChild(), true);
            container->AddUnit(link);
            link->InitUnit({unitId}, {});
        } catch (const std::exception& error) {
            LogError("建筑Id：{0} 动物Id：{1} 未找到父物体", row->BuildingId, unitId);
            LogException(error);
        }
    }
    // This is the full configured list, including friends whose prefab wasn't found.
    container->npcIds = row->InteractiveSceneUnit;
}

void SceneBuildLinkModule::CreateBubbleTip(const Ref<CellObject>& object, bool isStatic) {
    List<Ref<Entity>> patterns;
    // A static bubble can have several patterns for one building, a production bubble has a single
    // one.
    if (isStatic) patterns = StaticBubbleTipSO::Instance()->GetBubbleCanvas(object->buildingObjectId);
    else patterns.Add(Pattern("BubbleTip/CombineBubbleTip"));
    for (auto& pattern : patterns)
        if (pattern) AddLinkObject(object, pattern);
}

void SceneBuildLinkModule::RemoveSceneCellObject(const Ref<BaseCellObject>& any) {
    auto object = As<CellObject>(any);
    if (!object) return;
    RemoveLinkObject(object);
    // The units are struck off before CheckResidents runs, otherwise IsAtHome could still find
    // them in the house that is leaving.
    cellObjectLinkSceneUnits.Remove(object->GetUId());
    CheckResidents(*object);
    if (farmNPCLinkObject && object->buildingObjectId == BuildingObjectId::Farm) {
        farmNPCLinkObject->RemoveFarm(object);
        // The shared friend goes only with his last field; until then the other fields keep him.
        if (farmNPCLinkObject->ISNullFarm()) {
            farmNPCLinkObject->entity->Destroy();
            farmNPCLinkObject = nullptr;
        }
    }
    SceneBuildLinkEvent->PostEvent(SceneBuildLinkEventName::RemoveSceneCellObject, object);
}

// ---- fields

void SceneBuildLinkModule::UpdateCellObjectLink(const Ref<CellObject>& object) {
    if (object && object->ConfigData()->BuildingObjectType == BuildingObjectType::Farm) UpdateFarm(object);
}

void SceneBuildLinkModule::UpdateFarm(const Ref<CellObject>& farm) {
    // With nothing planted the field loses all its link objects, crop and water alike.
    if (!SLGModule->HasFarmItem(farm->GetUId())) return RemoveLinkObject(farm);
    auto crop = GetSceneBuildLinkObject<SceneBuildLinkObject_Farm>(farm);
    if (!crop) {
        auto pattern = Load<Entity>("Scene/Farm/Farm_" + SLGModule->GetFarmData(farm->GetUId())->combineId);
        // A crop without a prefab of its own falls back to the common one: combineId 12 asks for
        // Farm_12 first, then for Farm_0000.
        if (!pattern) pattern = Load<Entity>("Scene/Farm/Farm_0000");
        crop = As<SceneBuildLinkObject_Farm>(AddLinkObject(farm, pattern));
    }
    if (crop) crop->OnUpdateState();
    // UpdateCellObjectLink can bring the same field here again, and water states must not pile up
    // on it.
    if (farm->FindComponent<FarmWaterState>()) return;
    if (auto water = Pattern("FarmWaterState")) AddLinkObject(farm, water);
}

void SceneBuildLinkModule::CheckFarmSceneUnit(const Ref<CellObject>& farm, const BuildingObjectSceneInfoVO& row) {
    if (row.LinkSceneUnit.IsEmpty()) return;
    // The first field creates the friend, later ones only join him. He is made with
    // CreateLinkObject because an entry under this field would let RemoveLinkObject destroy him
    // along with it.
    if (!farmNPCLinkObject) {
        auto pattern = Pattern("SceneBuildLinkFarmNPC");
        farmNPCLinkObject = pattern ? As<SceneBuildLinkFarmNPC>(CreateLinkObject(farm, pattern)) : nullptr;
        if (!farmNPCLinkObject) return;
        farmNPCLinkObject->entity->SetParent(farm->entity->Parent(), true);    // it outlives this field
        // Runs once, and before AddFarm, which registers his units for the field.
        farmNPCLinkObject->InitUnit(row.LinkSceneUnit, row.LinkUnitBone);
    }
    farmNPCLinkObject->AddFarm(farm);
}

// ---- the frame of what can be chosen

void SceneBuildLinkModule::SetSelectedFrame(const Ref<CellObject>& object) {
    auto pattern = Pattern("SceneObjectSelectedFrame");
    auto views = BuildingNow::GetCellViewSystem();
    if (!pattern || !views) return;
    // The old frame goes first. Repeated calls thus leave at most one frame, and a building that
    // no longer matches the view loses it.
    RemoveLinkObject(object, pattern);
    if (IsMatchBuilding(views->GetCellViewType(object), BuildingViewType::SelectedFrame) && !object->NotSelectedFrame())
        AddLinkObject(object, pattern);
}
void SceneBuildLinkModule::SetSelectedFrame(const string& buildingObjectId) {
    for (auto& object : SceneBuildModule->GetCellObjects(buildingObjectId)) SetSelectedFrame(object);
}
