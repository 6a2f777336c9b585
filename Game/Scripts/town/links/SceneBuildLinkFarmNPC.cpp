/*
 * Keeps one friend busy on a shared set of fields. Production changes and building selection lead
 * to OnUpdateState, which first decides whether he may be seen, then whether something grows, and
 * swaps his behaviour to match. The walk methods pick a field and remember the spot in
 * CacheMoveTargetPos; WorkPropShow later puts the prop on that same spot, so a move has to come
 * before it. isWorking holds the last state that was acted on, so the start and stop marks are set
 * only on a change.
 */
#include "town/links/SceneBuildLinkFarmNPC.h"
#include "animation/SpineAnimControl.h"
#include "behaviour/BehaviorTree.h"
#include "figures/SkeletonAnimation.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/WishModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/ai/AIDirectorTree.h"
#include "util/ListEx.h"

DESCRIBE(SceneBuildLinkFarmNPC, SceneBuildLinkSceneUnits, OverwriteBehaviorList, propAniObject, propSk);

NAMES(FarmMark, StartWork, StopWork);
NAMES(FarmPropAnim, normal_work_PutDown, normal_work_idle, normal_work_PickUp, normal_work_ChangeWater);

void SceneBuildLinkFarmNPC::OnEnable() {
    SceneBuildLinkSceneUnits::OnEnable();
    Listen(SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged,
        {this, &SceneBuildLinkFarmNPC::OnProduceStateDatasChanged});
    Listen(WishModule->WishEventCenter, WishEventName::SelectBuilding, {this, [this](string) { OnUpdateState(); }});
    Listen(WishModule->WishEventCenter, WishEventName::AnimStateChanged,
        {this, &SceneBuildLinkFarmNPC::UpdateState});    // he has played enough
}
void SceneBuildLinkFarmNPC::OnDestroy() {
    SceneBuildLinkSceneUnits::OnDestroy();
    farmList.Clear();
    workingCellObject = nullptr;
}
void SceneBuildLinkFarmNPC::OnInit() {
    SceneBuildLinkSceneUnits::OnInit();
    // The prop stays out of sight until WorkPropShow puts it down.
    propAniObject->SetActive(false);
}

// ---- the fields

bool SceneBuildLinkFarmNPC::IsWorkingFarm(const Ref<CellObject>& farm) const {
    // A field has three states: without an item it is empty and can be ploughed, with an
    // unfinished item it is work, and with a finished one it is neither, so he doesn't walk to it.
    return farm && SLGModule->HasFarmItem(farm->GetUId()) && !SLGModule->IsFarmItemComplete(farm->GetUId());
}
List<Ref<CellObject>> SceneBuildLinkFarmNPC::EmptyFarms() const {
    return farmList.Where([](auto& farm) { return farm && !ModuleControl::SLGModule->HasFarmItem(farm->GetUId()); });
}
Ref<CellObject> SceneBuildLinkFarmNPC::WorkingCellObject() const {
    // Prefers the field last found growing. Without one, the first field that still exists stands
    // in, so he has a place even when nothing grows. Null means there is no field at all.
    return workingCellObject ? workingCellObject : farmList.Find([](auto& farm) { return bool(farm); });
}

/// He is at home on each of them.
void SceneBuildLinkFarmNPC::AddFarm(const Ref<CellObject>& farm) {
    // AddOnce is false for a field already in the list, so his units aren't registered twice. The
    // module takes whatever sceneUnit holds at this moment, which is why CheckFarmSceneUnit calls
    // InitUnit before it adds the first field.
    if (farmList.AddOnce(farm)) SceneBuildLinkModule->AddCellObjectLinkSceneUnits(farm->GetUId(), sceneUnit);
    // Once he works, another growing field changes nothing about his state, so the refresh is
    // skipped.
    if (isWorking || !IsWorkingFarm(farm)) return;
    RefreshHasWorkingObject();
    OnUpdateState();
}
void SceneBuildLinkFarmNPC::OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> changed) {
    if (!farmList.Any([&](auto& farm) { return farm && farm->GetUId() == changed->buildingUId; })) return;
    // The refresh goes first because OnUpdateState takes its field from workingCellObject.
    RefreshHasWorkingObject();
    OnUpdateState();
}
void SceneBuildLinkFarmNPC::RefreshHasWorkingObject() {
    // There is no break, so the last growing field wins: if A and C grow among A, B and C, C is
    // chosen. If none grows, the former choice stays.
    for (auto& farm : farmList)
        if (IsWorkingFarm(farm)) workingCellObject = farm;
}

// ---- at work

bool SceneBuildLinkFarmNPC::IsHidden(const Ref<CellObject>& farm) const {
    static constexpr const char* ViewOfAll = "1903";    // who looks at it wants to see it alone
    const auto chosen = BuildingNow::GetSelectingCellObject_UI();
    const auto views = BuildingNow::GetCellViewSystem();
    return WishModule->CheckInteractWithBuilding(sceneUnit.Select([](auto& unit) { return unit->sceneUnitId; })) ||
           (chosen && chosen->buildingObjectId == ViewOfAll) || PlayModule->IsPlayCGMode() || BuildingNow::IsBuildingMode() ||
           !PlayerModule->IsBuildingComplete(farm->GetUId()) || BuildingNow::HasPickUpCellObject() ||
           (views && views->IsCellViewType(BuildingViewType::Fountain));
}
void SceneBuildLinkFarmNPC::OnUpdateState() {
    const auto farm = WorkingCellObject();
    const auto npc = FarmNpc();
    if (!farm || !npc) return;
    // This comes before isWorking is touched. A crop that ends while he is hidden leaves isWorking
    // true, and the stop is handled by the first update that shows him again.
    if (IsHidden(farm)) {
        propAniObject->SetActive(false);    // he begins anew when he is back
        return sceneUnits->SetActive(false);
    }
    const bool hasWork = IsWorkingFarm(farm);
    if (hasWork != isWorking) {
        isWorking = hasWork;
        npc->SetMark(hasWork ? FarmMark::StartWork : FarmMark::StopWork, "1");
        hasWork ? StartWorking() : StopWorking();
    }
    // If he was in view all along, the change above was enough. Only on the way back from hiding
    // are the units switched on and his work or his AI started again.
    if (sceneUnits->IsActive()) return;
    sceneUnits->SetActive(true);
    for (auto& unit : sceneUnit) unit->entity->SetActive(true);
    if (isWorking) StartWorking();
    else npc->SetStopAI(false);
}
void SceneBuildLinkFarmNPC::StartWorking() {
    const auto npc = FarmNpc();
    npc->AIMoveStop();
    npc->ProhibitInteraction(false);
    // With an empty list he keeps the behaviour he has.
    if (!OverwriteBehaviorList.IsEmpty()) npc->SetOverwriteBehavior(TreeTrackIndex::WorkBehavior, OverwriteBehaviorList[0]);
}
void SceneBuildLinkFarmNPC::StopWorking() {
    const auto npc = FarmNpc();
    npc->AIMoveStop();
    npc->RecoverInteraction(false);
    // Null on the same track takes away what StartWorking put there.
    npc->SetOverwriteBehavior(TreeTrackIndex::WorkBehavior, nullptr);
    // The prop vanishes at once, without the pick-up animation, as the work can end at any step.
    propAniObject->SetActive(false);
}

// Puts him on the fixed work point directly, without a walk, and turns him to the field.
void SceneBuildLinkFarmNPC::SetToFarmPoint() {
    const auto farm = WorkingCellObject();
    const auto npc = FarmNpc();
    const auto place = farm ? farm->GetLinkAnchor(LinkAnchorId::WorkPoint) : nullptr;
    if (!place || !npc) return;
    npc->AIMoveStop();
    CacheMoveTargetPos = place->Position();
    npc->SetPosition(CacheMoveTargetPos, false);
    npc->LookToPoint(farm->entity->Position());
}
void SceneBuildLinkFarmNPC::WalkToWateringPoint(const string& animationName, const Action<>& success, const Action<>& failure) {
    WalkToCellObjectWorkPoint(
        farmList.Where([this](auto& farm) { return IsWorkingFarm(farm); }), animationName, success, failure);
}
void SceneBuildLinkFarmNPC::WalkToPloughingPoint(const string& animationName, const Action<>& success, const Action<>& failure) {
    WalkToCellObjectWorkPoint(EmptyFarms(), animationName, success, failure);
}
// Picks one field and one of its anchors at random. With nowhere to go, failure is called at once;
// otherwise success waits for the callback of AIMoveTo and comes after he has turned to the field.
void SceneBuildLinkFarmNPC::WalkToCellObjectWorkPoint(
    const List<Ref<CellObject>>& farms, const string& animationName, const Action<>& success, const Action<>& failure) {
    const auto farm = ListEx::GetRandom(farms);
    const auto place = farm ? farm->GetRandomLinkAnchor() : nullptr;
    const auto npc = FarmNpc();
    if (!place || !npc) return failure();
    CacheMoveTargetPos = place->Position();
    npc->AIMoveTo(AIMoveData{.position = CacheMoveTargetPos, .animationName = animationName}, {this, [npc, farm, success] {
        if (farm) npc->LookToPoint(farm->entity->Position());
        success();
    }});
}

// ---- what he works with

void SceneBuildLinkFarmNPC::WorkPropShow() {
    const auto npc = FarmNpc();
    if (!npc) return;
    propAniObject->Position(CacheMoveTargetPos);
    // Gives the prop the direction he faces and keeps its size: a scale of 0.8 becomes -0.8 when
    // his avatar's is negative, and abs brings it back to 0.8 when he faces the other way.
    propAniObject->localScale.x =
        npc->GetAvatar()->localScale.x < 0 ? -std::abs(propAniObject->localScale.x) : std::abs(propAniObject->localScale.x);
    propAniObject->SetActive(true);
    // Put down once, then idle in a loop. The follow-up is tied to Weak(this), because this object
    // may be gone when the animation ends.
    SpineAnimControl::PlayAnimation(propSk, FarmPropAnim::normal_work_PutDown, false,
        {Weak(this), [this] { SpineAnimControl::PlayAnimation(propSk, FarmPropAnim::normal_work_idle, true); }});
}
void SceneBuildLinkFarmNPC::WorkPropHide() {
    // The prop is switched off only when the pick-up has played out; doing it sooner would cut the
    // animation.
    SpineAnimControl::PlayAnimation(
        propSk, FarmPropAnim::normal_work_PickUp, false, {Weak(this), [this] { propAniObject->SetActive(false); }});
}
void SceneBuildLinkFarmNPC::WorkPropPlayWork() {
    SpineAnimControl::PlayAnimation(propSk, FarmPropAnim::normal_work_ChangeWater, false,
        {Weak(this), [this] { SpineAnimControl::PlayAnimation(propSk, FarmPropAnim::normal_work_idle, true); }});
}
