/*
 * Decides when the residents of a building and their work animation can be seen. Events from many
 * modules lead to UpdateState, and OnUpdateState then either hides everything or shows the units
 * and works out whether they are at work. OnInit must come before InitUnit and needs
 * ownerCellObject, since it sets buildingVO and the parent of the units. isInitWorkAnim ties the
 * parts together: clearing it makes the next ChangeWorkAnim apply its state even if the state is
 * the same as before.
 */
#include "town/links/SceneUnitLinkObject.h"
#include "behaviour/BehaviorTree.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonAnimation.h"
#include "player/PlayerModule.h"
#include "production/WishModule.h"
#include "progress/OrderModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "util/TransformEx.h"

DESCRIBE(SceneUnitLinkObject, BaseSceneBuildLinkObject, (showChild));

// ---- its life

void SceneUnitLinkObject::OnAwake() {
    BaseSceneBuildLinkObject::OnAwake();
    workAnimations = FindComponents<WorkAnimation>(true);
}

void SceneUnitLinkObject::OnInit() {
    BaseSceneBuildLinkObject::OnInit();
    auto& owner = ownerCellObject;
    buildingVO = owner->ConfigData();
    if (buildingVO->HasLinkSceneUnit()) {
        // The parent of the units is made once and kept on the building, so a later link object
        // for the same building finds it again. It stands beside the building in the scene and not
        // beneath it.
        if (!owner->hangingAnimals) {
            owner->hangingAnimals = New<Entity>(buildingVO->BuildingName + "_HangingAnimals", owner->entity->Parent());
            owner->entity->localScale = Vector3(1);
        }
        sceneUnitsParent = owner->hangingAnimals;
    }
    behaviorTree = GetComponent<BehaviorTree>();
}

void SceneUnitLinkObject::InitUnit(const List<string>&, const List<Ref<LinkUnitBones>>&) {
    if (!ShowChild()) return LogError("showChild is null {0}", entity->Path());
    // Hidden first, so that nothing shows before OnUpdateState has decided.
    ShowChild()->SetActive(false);
    try {
        if (auto main = MainController()) {
            main->AddAnimationEventListener({Weak(this), &SceneUnitLinkObject::OnFade});
            for (auto& id : ownerCellObject->GetSkAnimIds()) cellObjectWorkAnims.Add(New<CellObjectWorkAnim>())->skAnimId = id;
        }
        OnUpdateState();
    } catch (const std::exception& error) {
        LogException(error);
        LogError("建筑物连接初始化失败，请检查：{0} {1}", ownerCellObject->GetUId(), ownerCellObject->Name());
    }
}

void SceneUnitLinkObject::OnEnable() {
    BaseSceneBuildLinkObject::OnEnable();
    const Action<> update{this, &SceneUnitLinkObject::UpdateState};
    // WishModule sends a string with SelectBuilding; it is ignored, because the update reads the
    // whole state anyway.
    const Action<string> updateFor{this, [this](string) { UpdateState(); }};
    ListenToScene(update);
    Listen(PlayModule->PlayEventCenter, PlayEventName::ClipBuildingChanged, update);
    Listen(OrderModule->OrderEvent, OrderEventName::OrderMarkChanged, {this, &SceneUnitLinkObject::OnOrderMarkChanged});
    Listen(UnitModule->UnitEvent, UnitEventName::UnlockUnitCheckChanged, update);
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::InitingCellObjectEnd, update);
    Listen(WishModule->WishEventCenter, WishEventName::SelectBuilding, updateFor);
    Listen(WishModule->WishEventCenter, WishEventName::AnimStateChanged, update);
    Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, &SceneUnitLinkObject::MoveIn});
    isInitWorkAnim = false;
    UpdateState();
}
void SceneUnitLinkObject::MoveIn(string uid) {
    // The event carries the uid of the finished building, and only the link object of that
    // building checks its residents.
    if (ownerCellObject && ownerCellObject->GetUId() == uid) SceneBuildLinkModule->CheckResidents(*ownerCellObject);
}
void SceneUnitLinkObject::OnDisable() {
    BaseSceneBuildLinkObject::OnDisable();
    if (auto main = MainController()) main->RemoveAnimationEventListener({Weak(this), &SceneUnitLinkObject::OnFade});
}
void SceneUnitLinkObject::OnDestroy() {
    BaseSceneBuildLinkObject::OnDestroy();
    for (auto& work : workAnimations)
        if (work) work->Destroy();
    for (auto& unit : sceneUnit)
        if (unit) {
            unit->ownerCellObject = nullptr;    // each holds the other
            unit->entity->Destroy();
        }
}

// ---- what shows

void SceneUnitLinkObject::SetShowChildActive(bool isActive) {
    if (auto shown = ShowChild()) shown->SetActive(isActive);
    if (ownerCellObject) ownerCellObject->SetPartOfBuildingsActive(!isActive);
}
void SceneUnitLinkObject::SetUnitsParentActive(const string& key, bool isActive) {
    activeUnitsParentActiveKeys[key] = isActive;
    // Each key is a vote, and a single false hides the units. With AllActive true and another key
    // false they stay hidden until that key turns true as well.
    if (sceneUnitsParent) sceneUnitsParent->SetActive(!activeUnitsParentActiveKeys.Values().Contains(false));
}
void SceneUnitLinkObject::CheckBothActiveState(bool isActive) {
    // Turning on only gives this vote back; the work animation is left to CheckWorkAnim, which
    // OnUpdateState calls next.
    if (isActive) return SetUnitsParentActive(UnitsParentActiveKey::AllActive, true);
    SetBothActiveStateFalse();
    SceneBuildLinkModule->SetSceneUnitPlayingAnimInBuilding(SceneUnitBuildingAnimKeys::Work, UnitIds(), false);
}
void SceneUnitLinkObject::SetBothActiveStateFalse() {
    // Work is stopped below without going through ChangeWorkAnim, so the next call there must not
    // be skipped as unchanged.
    isInitWorkAnim = false;
    SetUnitsParentActive(UnitsParentActiveKey::AllActive, false);
    if (auto shown = ShowChild()) shown->SetActive(false);
    StopWorkSkAnim();
}

/// Not in stories, nor while new friends introduce themselves or the player builds.
bool SceneUnitLinkObject::MayShow() const {
    // The view system can be null, which counts as the fountain's view being closed. The owner
    // must be set; OnUpdateState checks that before it calls.
    auto views = BuildingNow::GetCellViewSystem();
    return PlayerModule->IsBuildingComplete(ownerCellObject->GetUId()) && !PlayModule->IsPlayCGMode() &&
           !PlayModule->IsClipBuilding() && !UnitModule->IsUnlockNPCCheck() && !BuildingNow::IsBuildingMode() &&
           !BuildingNow::HasPickUpCellObject() && !(views && views->IsCellViewType(BuildingViewType::Fountain));
}
void SceneUnitLinkObject::OnUpdateState() {
    BaseSceneBuildLinkObject::OnUpdateState();
    if (!ownerCellObject) return;
    // A unit that is just moving in is shown although MayShow refuses during the introduction of
    // new friends. A building chosen for a wish is hidden even then.
    const bool isMovingIn = UnitModule->IsUnlockUnitCheck(buildingVO->BuildingId) &&
                            UnitIds().Any([](auto& id) { return UnitModule->HasUnlcokingUnitActive(id); });
    if (CheckClickedWishBuilding() || (!isMovingIn && !MayShow())) {
        isPause = true;
        return CheckBothActiveState(false);
    }
    CheckBothActiveState(true);
    CheckWorkAnim();
}
bool SceneUnitLinkObject::CheckClickedWishBuilding() const { return WishModule->CheckInteractWithBuilding(UnitIds()); }
List<string> SceneUnitLinkObject::UnitIds() const {
    return sceneUnit.Where([](auto& unit) { return bool(unit); }).Select([](auto& unit) { return unit->sceneUnitId; });
}

// ---- at work

void SceneUnitLinkObject::CheckWorkAnim() {
    const auto units = UnitIds();
    // The first unit speaks for the whole building: if it cannot walk, the building counts as
    // working even when HasWorking says no. OnCheckIsPlayWork then has the last word.
    const bool isStanding = !units.IsEmpty() && SceneUnitCfg::Instance()->GetData(units[0])->NotWalkable;
    const bool isPlaying = OnCheckIsPlayWork(isStanding || ownerCellObject->HasWorking());
    SceneBuildLinkModule->SetSceneUnitPlayingAnimInBuilding(SceneUnitBuildingAnimKeys::Work, units, isPlaying);
    ChangeWorkAnim(isPlaying);
}
void SceneUnitLinkObject::ChangeWorkAnim(bool isOn) {
    // An unchanged state is skipped only once it has been applied. After OnEnable, a false on top
    // of a false still goes through, because isInitWorkAnim was cleared.
    if (isOn == isActiveWork && isInitWorkAnim) return;
    // Skeletons that were at work go back to their setup pose before the new state is applied, so
    // that no half-finished pose remains.
    if (isActiveWork && ownerCellObject)
        for (auto& data : ownerCellObject->skAnimDatas)
            if (data->skAnimCtl && data->skAnimCtl->skeleton) data->skAnimCtl->skeleton->SetToSetupPose();
    isActiveWork = isOn;
    isInitWorkAnim = true;
    OnChangeWorkAnim();
}

void SceneUnitLinkObject::OnOrderMarkChanged(string unitId) {
    // The mark belongs to a unit, so the unit is traced to its building type and other buildings
    // ignore it.
    if (!ownerCellObject ||
        BuildingObjectSceneInfoCfg::Instance()->GetUnitLinkBuildingId(unitId) != ownerCellObject->buildingObjectId)
        return;
    Log("OnOrderMarkChanged => {0} {1} {2}", unitId, ownerCellObject->Name(), ownerCellObject->buildingObjectId);
    UpdateState();
}
void SceneUnitLinkObject::OnFade(Ref<SpineEventData> event) {
    // The fade is left to the behaviour tree; a building without one ignores the event.
    if (event->eventName == "opacitystart" && behaviorTree) behaviorTree->SendEvent("opacitystart");
}
