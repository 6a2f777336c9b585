/*
 * Swaps two sets of friends: those who play at the building, below activeChild, and
 * staticCharacters, who are elsewhere in the town. Opening the wish or gacha view of the building
 * fades the characters out and shows the child. The end of a behaviour tree leads back through
 * OnTreeEnd, a short fade and OnPlayEnd; if MayReturn forbids the return then, a later update
 * makes up for it. areAway holds the state that the characters should have, even while a fade is
 * still running. Characters are gathered from several sources, in whatever order these appear.
 */
#include "town/links/InteractiveUnits.h"
#include "animation/SpineAnimControl.h"
#include "behaviour/BehaviorTree.h"
#include "config/town/BuildingObjectCfg.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "production/WishModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellObject.h"
#include "town/links/NoBuildLinkSceneUnit.h"
#include "town/links/SceneBuildLinkFarmNPC.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

DESCRIBE(InteractiveUnits, BaseSceneBuildLinkObject, activeChild);

List<string> InteractiveUnits::GetInteractiveSceneUnits(const Ref<CellObject>& building) {
    // Without a building the list is empty, so loops over it do nothing and no unit matches.
    return building ? building->ConfigData()->InteractiveSceneUnit : List<string>();
}

// ---- its life

void InteractiveUnits::OnAwake() {
    BaseSceneBuildLinkObject::OnAwake();
    activeChild->SetActive(false);
}
void InteractiveUnits::OnEnable() {
    BaseSceneBuildLinkObject::OnEnable();
    ListenToScene({this, &InteractiveUnits::UpdateState});
    Listen(WishModule->WishEventCenter, WishEventName::SelectBuilding, {this, [this](string uid) {
        if (!uid.empty()) OnUpdateState();
    }});
    Listen(WishModule->WishEventCenter, WishEventName::BDSetInteract, {this, &InteractiveUnits::UpdateIsActiveInStoryMode});
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::NotBuildLinkSceneUnitChanged,
        {this, &InteractiveUnits::OnAddNotBuildLinkSceneUnit});
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::InitHangingAnimals,
        {this, [this](List<Ref<SceneUnit>>) { CheckHaningAnimals(); }});
}
/// Put away while they play: they are about again.
void InteractiveUnits::OnDestroy() {
    // The base class clears ownerCellObject, but the event at the end still needs the building.
    const auto building = ownerCellObject;
    BaseSceneBuildLinkObject::OnDestroy();
    if (!std::exchange(areAway, false)) return;
    for (auto& unit : staticCharacters)
        if (unit) {
            unit->entity->SetActive(true);
            // The opacity is set at once: the callback of a fade holds this object weakly and
            // would not run after it is gone.
            if (auto figure = unit->animCtl->skAnim; figure && figure->skeleton) figure->skeleton->color.a = 1;
        }
    WishModule->OnWishAnimPlayEnd(building);
}
void InteractiveUnits::OnInit() {
    OnUpdateState();
    Log("Interactive Init");
}

void InteractiveUnits::AddUnit(const Ref<WishBuildingInteractLinkAnim>& unit) {
    sceneUnits.Add(unit);
    if (auto tree = unit->GetComponent<BehaviorTree>()) {
        behaviorTrees.Add(tree);
        tree->onBehaviorEnd += {Weak(this), &InteractiveUnits::OnTreeEnd};
    }
    // The sources are asked again for each new unit. That is harmless, since AddCharacter drops
    // those already known.
    CheckHaningAnimals();
    CheckNoBuildLinkUnits();
    CheckFarmNPC();
}

// ---- who is seen

void InteractiveUnits::OnUpdateState() {
    if (!ownerCellObject) return;
    const auto selected = BuildingNow::GetSelectingCellObject_UI();
    if (!selected) {    // the player has turned away: whoever still plays finishes first
        // If the play is still going on, OnPlayEnd brings the characters back later.
        if (!CheckIsPlaying() && MayReturn()) ShowCharacters(true);
        return;
    }
    if (PlayModule->IsPlayCGMode()) return SetActiveChild(false);
    // Another building's selection counts as no view here. The child is then hidden, but the
    // characters are left as they are: if they were away, they stay away until nothing is selected
    // any more.
    const auto view =
        selected == ownerCellObject ? BuildingNow::GetCellViewSystem()->GetCellViewType(selected) : BuildingViewType::None;
    const bool isShow = view == BuildingViewType::WishBuilding || view == BuildingViewType::GachaBuilding;
    Log("{0} isShow: {1}", Name(), isShow);
    if (selected == ownerCellObject) ShowCharacters(!isShow);
    SetActiveChild(isShow);
}
bool InteractiveUnits::MayReturn() const {
    return !BuildingNow::GetSelectingCellObject_UI() && !BuildingNow::IsBuildingMode() && !PlayModule->IsPlayCGMode();
}
void InteractiveUnits::ShowCharacters(bool isShown) {
    // Nothing to do if the wanted state is already set. With areAway true, a call with true goes
    // on and a call with false returns here.
    if (areAway != isShown) return;
    areAway = !isShown;
    for (auto& unit : staticCharacters) {
        if (!unit) continue;
        const Ref<Entity> object = unit->entity;
        // To fade in, a character must be active first; to fade out, it stays active until the
        // callback.
        if (isShown) object->SetActive(true);
        SceneBuildLinkModule->SetLinkObjectFade(object, FadeDuration::Fast, isShown ? 0.0f : 1.0f, isShown ? 1.0f : 0.0f,
            unit->animCtl->skAnim, {Weak(this), [this, object = Weak(object)] {
            auto there = object.Lock();
            if (!there) return;
            // This reads areAway as it is now, not as it was when the fade began. If the player
            // comes back within the 0.2 seconds, the callback of the older fade does not undo the
            // newer state.
            there->SetActive(!areAway);
            Log(" 设置场景动物状态：{0} => {1}", there->name, !areAway);
        }});
    }
}
void InteractiveUnits::SetActiveChild(bool isActive) {
    if (!activeChild) return;
    // Interact mode lifts this ban, so the friends can play during a story. The line can only turn
    // a wish to show into hiding, not the reverse.
    if (!WishModule->IsInInteractMode && (BuildingNow::IsBuildingMode() || PlayModule->IsPlayCGMode())) isActive = false;
    if (activeChild->IsActive() == isActive) return;
    activeChild->SetActive(isActive);
    Log("{0} SetActiveChild {1}", Name(), isActive);
}
void InteractiveUnits::UpdateIsActiveInStoryMode(string buildingId) {
    // The comparison is by buildingObjectId, not by the uid of one building, so buildings that
    // share the id all respond.
    const bool isShown = WishModule->IsInInteractMode && ownerCellObject && ownerCellObject->buildingObjectId == buildingId;
    SetActiveChild(isShown);
    Log("{0} UpdateIsActiveInStoryMode => {1}", Name(), isShown);
}

// ---- they have played enough

/// Several friends end together: once is enough.
void InteractiveUnits::OnTreeEnd(Ref<BehaviorTree>) {
    if (std::exchange(isEnding, true)) return;
    if (CheckIsPlaying())
        for (auto& unit : sceneUnits)
            if (unit) unit->FadeAnim(false, FadeDuration::Fast);
    ::BehaviorActionModule::Instance()->WaitDelay(FadeDuration::Fast, {Weak(this), [this] {
        // A tree that runs again cancels this end. The flag must be cleared here, or the next end
        // would be ignored.
        if (behaviorTrees.Any([](auto& tree) { return tree && tree->IsRunning(); }))
            return void(isEnding = false);    // the player has come back meanwhile
        OnPlayEnd();
        if (ownerCellObject)
            for (auto& data : ownerCellObject->skAnimDatas) {
                SpineAnimControl::ClearTracks(data->skAnimCtl);
                SpineAnimControl::ReloadAnimation(data->skAnimCtl);
            }
    }});
}
void InteractiveUnits::OnPlayEnd() {
    if (activeChild) activeChild->SetActive(false);
    isEnding = false;    // after it: hiding them ends their trees
    // If something else is selected or the player builds, the characters stay away for now, but
    // the end of the play is reported all the same.
    if (MayReturn()) ShowCharacters(true);
    WishModule->OnWishAnimPlayEnd(ownerCellObject);
}

// ---- the same friends elsewhere

void InteractiveUnits::AddCharacter(const Ref<SceneUnit>& unit) {
    // Friends are told apart by sceneUnitId, and destroyed entries do not count. A second living
    // unit with the same id is left out, while a friend created anew after the old one was
    // destroyed is taken in.
    if (!unit || staticCharacters.Any([&](auto& known) { return known && known->sceneUnitId == unit->sceneUnitId; })) return;
    staticCharacters.RemoveWhere([](auto& known) { return !known; });
    staticCharacters.Add(unit);
    // Whoever joins during the play is hidden at once, without a fade.
    if (areAway) unit->entity->SetActive(false);
}
void InteractiveUnits::CheckHaningAnimals() {
    for (auto& id : GetInteractiveSceneUnits()) AddCharacter(SceneBuildLinkModule->GetHangingAnimal(id));
}
void InteractiveUnits::CheckNoBuildLinkUnits() {
    for (auto& id : GetInteractiveSceneUnits())
        for (auto& unit : UnitModule->GetSceneUnits(id)) OnAddNotBuildLinkSceneUnit(unit);
}
void InteractiveUnits::OnAddNotBuildLinkSceneUnit(Ref<SceneUnit> unit) {
    if (!unit || !GetInteractiveSceneUnits().Contains(unit->sceneUnitId)) return;
    AddCharacter(unit);
    Log("添加闲逛动物： {0}", Join(GetInteractiveSceneUnits(), ","));
}
void InteractiveUnits::CheckFarmNPC() {
    const auto farm = SceneBuildLinkModule->farmNPCLinkObject;
    // The farm's NPC alone decides: if its id is listed, all units of the farm are taken in,
    // whatever their own ids.
    if (farm && farm->FarmNpc() && GetInteractiveSceneUnits().Contains(farm->FarmNpc()->sceneUnitId))
        for (auto& unit : farm->sceneUnit) AddCharacter(unit);
}
