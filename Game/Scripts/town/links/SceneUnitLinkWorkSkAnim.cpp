/*
 * Switches a building's friends between strolling and working. Production and rest events ask for
 * UpdateState; OnCheckIsPlayWork can veto the work, and ChangeSkAnimOnUpdate carries out the
 * change. ChangeWork makes the side that is to appear transparent, SetAnimFadeAndActive fades the
 * two sides across each other, and a delayed call then hides the one that has faded. InitUnit must
 * come first, as it creates the friends and gives the work figures their ids. The links at the end
 * replace single steps of this, mostly the start and end of work.
 */
#include "town/links/SceneUnitLinkWorkSkAnim.h"
#include "animals/AnimalModule.h"
#include "behaviour/BehaviorTree.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/WishModule.h"
#include "progress/OrderModule.h"
#include "scene/EffectModule.h"
#include "scene/EveningPartyModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "units/ai/AIDirectorTree.h"
#include "units/ai/TreeNames.h"
#include "util/ListEx.h"

DESCRIBE(SceneUnitLinkWorkSkAnim, SceneUnitLinkObject, startWork, endWork, working, act_greet);
DESCRIBE(SceneUnitLinkBaiMao, SceneUnitLinkWorkSkAnim, work);
DESCRIBE(SceneUnitLinkLiHuaMao, SceneUnitLinkWorkSkAnim, work);
DESCRIBE(SceneUnitLinkCats, SceneUnitLinkWorkSkAnim, work);
DESCRIBE(SceneUnitLinkMonkey, SceneUnitLinkWorkSkAnim, work1to2, work2to1, work1, work2, cellWork1to2, cellWork2to1, cellwork1,
    cellwork2);
DESCRIBE(SceneUnitLinkDog, SceneUnitLinkWorkSkAnim, idle, work);
DESCRIBE(SceneUnitLinkFountainSkAnim, SceneUnitLinkDog, (viewCMObject));
DESCRIBE(SceneUnitLinkOtter, SceneUnitLinkWorkSkAnim);

// ---- its life

void SceneUnitLinkWorkSkAnim::OnInit() {
    SceneUnitLinkObject::OnInit();
    // Set again at each init; the bear and the otter use it up at their first start of work.
    isFirstWorking = true;
    if (!behaviorTree) return;
    behaviorTree->AddEventListener(BDWorkEventName::ChangeWorkAnim, {Weak(this), &SceneUnitLinkWorkSkAnim::OnChangeWorkAnim});
    behaviorTree->AddEventListener(BDWorkEventName::StopWorkSkAnim, {Weak(this), &SceneUnitLinkWorkSkAnim::StopWorkSkAnim});
}
void SceneUnitLinkWorkSkAnim::OnEnable() {
    SceneUnitLinkObject::OnEnable();
    Listen(SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged,
        {this, &SceneUnitLinkWorkSkAnim::OnProduceStateDatasChanged});
    Listen(EveningPartyModule->EveningPartyEvent, EveningPartyEventName::OnChangeRestState,
        {this, &SceneUnitLinkWorkSkAnim::OnChangeRestState});
}
void SceneUnitLinkWorkSkAnim::OnDisable() {
    SceneUnitLinkObject::OnDisable();
    if (!behaviorTree) return;
    behaviorTree->RemoveEventListener(BDWorkEventName::ChangeWorkAnim, {Weak(this), &SceneUnitLinkWorkSkAnim::OnChangeWorkAnim});
    behaviorTree->RemoveEventListener(BDWorkEventName::StopWorkSkAnim, {Weak(this), &SceneUnitLinkWorkSkAnim::StopWorkSkAnim});
}
void SceneUnitLinkWorkSkAnim::OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> data) {
    // The event comes for any building, so the others are sorted out by their id.
    if (ownerCellObject && data->buildingUId == ownerCellObject->GetUId()) UpdateState();
}
void SceneUnitLinkWorkSkAnim::OnChangeRestState() {
    // Rest forbids work, so the work is settled first; then the friends are scattered, or put back
    // at the house when the rest is over.
    UpdateState();
    InitHangingAnimalsPoses();
}

void SceneUnitLinkWorkSkAnim::InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) {
    // A template for everybody shows at work who works here
    for (int i = 0; i < workAnimations.Count() && i < unitIds.Count(); ++i)
        if (workAnimations[i]->unitId.empty()) {
            // Matched by position: with the ids A and B, and a first work animation that already
            // names somebody, the second gets B. The id must be there before InitSkRes is called.
            workAnimations[i]->unitId = unitIds[i];
            workAnimations[i]->InitSkRes();
        }
    SceneUnitLinkObject::InitUnit(unitIds, bones);
    for (auto& unitId : unitIds) {
        // A friend who can't be created is left out, so sceneUnit may be shorter than unitIds. If
        // the second of three is missing, the third moves up to place 1, and places at the house
        // are counted from this list.
        auto unit = UnitModule->CreateSceneUnit(unitId, nullptr, Vector3(0), true, true);
        if (!unit) continue;
        unit->ownerCellObject = ownerCellObject;
        unit->Init(true);
        sceneUnit.Add(unit);
    }
    InitHangingAnimalsPoses();
    SceneBuildLinkModule->AddCellObjectLinkSceneUnits(ownerCellObject->GetUId(), sceneUnit);
    SceneBuildLinkModule->OnInitHangingAnimals(sceneUnit);
    // Comes after the friends exist, because the vetoes and the fading both go through sceneUnit.
    CheckWorkAnim();
    RefreshNotWalkableAnim(true);
}

// ---- where they are

void SceneUnitLinkWorkSkAnim::InitHangingAnimalsPoses() {
    bool isScattered = false;
    for (int i = 0; i < sceneUnit.Count(); ++i)
        Guard([&] {
            auto unit = sceneUnit[i];
            if (!unit) return;
            unit->entity->SetParent(sceneUnitsParent, true);
            // A friend who may not be placed automatically stays where he is; his rotation and
            // scale are still reset below.
            if (unit->CanAutoSetPosition()) {
                if (!IsInRestState()) PlaceAtHouse(unit, i);
                else if (!lastIsInRest) {
                    InitPos(unit);
                    isScattered = true;
                }
            }
            unit->entity->localRotation = Vector3(0);
            unit->entity->localScale = Vector3(1);
        });
    lastIsInRest = isScattered;
}
void SceneUnitLinkWorkSkAnim::PlaceAtHouse(const Ref<SceneUnit>& unit, int place) {
    auto& anchors = ownerCellObject->npcAnchors;
    // With index 1, the friend at place 1 stands at anchor 2. If the building has only two
    // anchors, the error is logged and he is not moved. If it has just one, this link has no
    // anchor at all, and he is put beside the building, 3 across and 5 back.
    const int number = index + place;    // links of one friend count on from each other
    if (anchors.Count() < index + 1)
        unit->SetPosition(ownerCellObject->entity->Position() + Vector3(float(index) * 3, 0, -5), false);
    else if (number < anchors.Count() && anchors[number]->point) unit->SetPosition(anchors[number]->point->Position(), false);
    else LogError("角色位置设置错误：{0} {1}", ownerCellObject->Name(), number);
}
Vector3 SceneUnitLinkWorkSkAnim::FindRandomWalkablePoint(float, Vector3 position) {
    const auto free = SceneBuildModule->GetCanPoints(position, -1);
    // No free cell gives the zero point. Otherwise the half added below hits the middle of the
    // cell: (4, 7) becomes 4.5 and 7.5.
    if (free.IsEmpty()) return Vector3(0);
    const Point2D cell = ListEx::GetRandom(free);
    return SceneBuildModule->GetCellLayout(BuildingType::SceneObject)
        ->GetWorldPosition(float(cell.x) + 0.5f, float(cell.y) + 0.5f);
}
void SceneUnitLinkWorkSkAnim::InitPos(const Ref<SceneUnit>& unit) {
    // The search starts at his house, or where he stands if he has none.
    const auto house = unit->ownerCellObject;
    unit->SetPosition(FindRandomWalkablePoint(0, house ? house->entity->Position() : unit->entity->Position()), false);
}

/// A task brings them all out: each to his own place before the house.
void SceneUnitLinkWorkSkAnim::PlaceForTask() {
    if (!ownerCellObject || !ownerCellObject->hangingAnimals) return;
    auto& anchors = ownerCellObject->npcAnchors;
    for (auto& unit : ownerCellObject->hangingAnimals->FindComponents<SceneUnit>()) {
        const int place = buildingVO->LinkSceneUnit.IndexOf(unit->sceneUnitId);
        if (place < 0) continue;
        if (place < anchors.Count()) {
            unit->SetPosition(anchors[place]->point->Position(), false);
            continue;
        }
        LogWarning("请检查{0}的解锁动物锚点配置！", ownerCellObject->buildingObjectId);
        // Friends beyond the last anchor are lined up 3 apart: place 3 stands 9 across from the
        // building.
        unit->SetPosition(ownerCellObject->entity->Position() + Vector3(float(place) * 3, -3, 0), false);
    }
}

// Now and then lets a strolling friend vanish and appear again, for as long as he exists. The
// friend may be gone after any of the waits, so he is tested after each one before he is touched.
Routine SceneUnitLinkWorkSkAnim::RefreshLinkObjectPosition(Ref<SceneUnit> unit) {
    co_await Until([this] { return PlayerModule->IsBuildingComplete(ownerCellObject->GetUId()); });
    for (;;) {
        // Asked anew in each round: no flashing while the building works or while the player
        // builds.
        co_await Until([this] { return !ownerCellObject->HasWorking() && !BuildingNow::IsBuildingMode(); });
        co_await Seconds(ChooseRandomFlashTime());
        if (!unit) co_return;
        if (auto director = unit->aiDirectorTree) director->SendEvent("FlashEvent");
        Fade(unit, 1, 0, FadeDuration::Fast);
        co_await Seconds(1);
        if (!unit) co_return;
        Fade(unit, 0, 1, FadeDuration::Fast);
    }
}

// ---- why they don't work

bool SceneUnitLinkWorkSkAnim::OnCheckIsPlayWork(bool isPlayWork) {
    // These hold whatever the production says. After them the argument is only a wish, which a
    // waiting wish, a task, the rest or a friend's task tree can each turn down.
    if (PlayModule->IsPlayCGMode() || BuildingNow::IsBuildingMode() ||
        !PlayerModule->IsBuildingComplete(ownerCellObject->GetUId()))
        return false;
    return isPlayWork && !HasWishWait() && !HasBuildingNPCTask() && !IsInRestState() && !HasTaskBehaviorTree();
}
bool SceneUnitLinkWorkSkAnim::HasWishWait() const {
    // Missing building data counts as waiting, so nobody works without it.
    return !buildingVO || buildingVO->LinkSceneUnit.Contains(WishModule->GetWishWaitSceneUnitId());
}
bool SceneUnitLinkWorkSkAnim::HasBuildingNPCTask() const {
    if (ownerCellObject) return OrderModule->HasBuildingNPCTask(ownerCellObject->buildingObjectId);
    LogError("ownerCellObject is null: {0}", Name());
    return false;
}
bool SceneUnitLinkWorkSkAnim::IsInRestState() const { return EveningPartyModule->GetIsInRestState(); }
bool SceneUnitLinkWorkSkAnim::HasTaskBehaviorTree() const {
    // One friend in his task tree is enough to keep them all from work.
    return sceneUnit.Any([](auto& unit) {
        return unit && unit->aiDirectorTree && unit->aiDirectorTree->GetTreeTrackIndex() == TreeTrackIndex::TaskEventBehavior;
    });
}
// The first friend speaks for all: the result tells whether he is one who doesn't walk. For such
// friends the work is checked at init and after a pause, and the pause is then used up; other
// calls only report.
bool SceneUnitLinkWorkSkAnim::RefreshNotWalkableAnim(bool isInit) {
    if (sceneUnit.IsEmpty() || !SceneUnitCfg::Instance()->GetData(sceneUnit[0]->sceneUnitId)->NotWalkable) return false;
    if (isInit || isPause) {
        CheckWorkAnim();
        isPause = false;
    }
    return true;
}

// ---- from rest to work and back

void SceneUnitLinkWorkSkAnim::ChangeSkAnimOnUpdate(bool hasWork) {
    // The motion is started before the fade, so the figures already move as they appear. The tree
    // hears of the end last, when the change back has been set going.
    if (hasWork) PlayStartWorkSkAnim();
    ChangeWork(hasWork);
    if (!hasWork && behaviorTree) behaviorTree->SendEvent(BDWorkEventName::EndWork);
}

/// A friend who has not been seen yet has no figure before that.
static Ref<SkeletonAnimation> FigureOf(const SceneUnit& unit) {
    auto figure = unit.animCtl->skAnim;
    // With false, a figure that is already set up is left as it is.
    if (figure) figure->Initialize(false);
    return figure;
}
static void SetAlpha(const Ref<SkeletonAnimation>& figure, float alpha) {
    figure->skeleton->color.a = alpha;
    figure->Redraw();
}

void SceneUnitLinkWorkSkAnim::ChangeWork(bool isOn) {
    const bool hasTask = HasBuildingNPCTask();
    // A task outweighs the work: even with isOn true the friends are then brought out through the
    // lower half.
    if (isOn && !hasTask) {
        // The work figures are switched on and made transparent first, so the fade has something
        // to bring up from 0. The friends stay active until the fade is over.
        SetShowChildActive(true);
        for (auto& work : workAnimations) {
            if (work && work->skAnimation && work->skAnimation->skeleton) SetAlpha(work->skAnimation, 0);
            else LogError("工作动画缺失：{0}", entity->Path());
        }
        return SetAnimFadeAndActive();
    }
    SetUnitsParentActive(UnitsParentActiveKey::IsWork, true);    // while the player builds, the other vote hides them
    for (auto& unit : sceneUnit) {
        if (!unit) continue;
        const auto figure = FigureOf(*unit);
        // With a task the friends are not blanked first.
        if (!hasTask && figure && figure->skeleton) SetAlpha(figure, 0);
        if (unit->aiDirectorTree) unit->aiDirectorTree->CheckIsCanRun();
    }
    // Done at the end of the frame, so the places are set after the loop above has let the trees
    // run.
    if (hasTask) BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), &SceneUnitLinkWorkSkAnim::PlaceForTask});
    SetAnimFadeAndActive();
}

void SceneUnitLinkWorkSkAnim::Fade(const Ref<SceneUnit>& unit, float from, float to, float duration) const {
    SceneBuildLinkModule->SetLinkObjectFade(unit->entity, duration, from, to, FigureOf(*unit));
}
void SceneUnitLinkWorkSkAnim::SetAnimFadeAndActive() {
    // For work the figures go from 0 to 1 and the friends from 1 to 0; without work it is the
    // other way round.
    const float work = isActiveWork ? 1.0f : 0.0f;
    for (auto& animation : workAnimations)
        if (animation)
            SceneBuildLinkModule->SetLinkObjectFade(
                animation->entity, FadeDuration::Normal, 1 - work, work, animation->skAnimation);
    for (auto& unit : sceneUnit)
        if (unit) Fade(unit, work, 1 - work, FadeDuration::Normal);
    if (sceneUnit.IsEmpty() && sceneUnitsParent) sceneUnitsParent->SetActive(false);
    const Action<> hide{Weak(this), &SceneUnitLinkWorkSkAnim::SetUnitOrWorkActiveFalse};
    // A hide left over from the last change must go. If work stopped and began again within one
    // fade, the old call would come due early and take the friends away before they had faded.
    BehaviorActionModule::Instance()->StopWaitDelay(hide);
    BehaviorActionModule::Instance()->WaitDelay(FadeDuration::Normal, hide);
}
void SceneUnitLinkWorkSkAnim::SetUnitOrWorkActiveFalse() {
    if (!IsActiveAndEnabled()) return;
    // Looks at the state as it is now, not as it was when the delay began.
    if (isActiveWork) SetUnitsParentActive(UnitsParentActiveKey::IsWork, false);
    else if (auto shown = ShowChild()) shown->SetActive(false);
}

void SceneUnitLinkWorkSkAnim::StartTree() {
    if (!behaviorTree) return;
    // Off and on again, so the tree begins from its root at each start of work.
    behaviorTree->DisableBehavior();
    behaviorTree->EnableBehavior();
}
void SceneUnitLinkWorkSkAnim::PlayStartWorkSkAnim() {
    StartTree();
    // Links that play their motions themselves, such as the wharf, get the tree and nothing more.
    if (!AutoPlayWorkAnim()) return;
    for (auto& anim : cellObjectWorkAnims) {
        auto figure = ownerCellObject->GetSkAnim(anim->skAnimId);
        if (!figure) {
            LogError("配置的动画缺失：{0}", entity->Path());
            continue;
        }
        SpineAnimControl::ReloadAnimation(figure);
        SetAlpha(figure, 1);
    }
    for (auto& work : workAnimations)
        if (auto ctl = work->Controller()) ctl->Reset();
}
void SceneUnitLinkWorkSkAnim::PlayEndWorkSkAnim() {
    if (!AutoPlayWorkAnim()) return;
    ownerCellObject->SetPartOfBuildingsActive(true);
    for (auto& anim : cellObjectWorkAnims)
        if (auto figure = ownerCellObject->GetSkAnim(anim->skAnimId))
            SpineAnimControl::PlayAnimation(figure, anim->endWork, false);
    for (auto& work : workAnimations)
        if (auto ctl = work->Controller()) {
            ctl->Reset();
            // The work is checked again when the end motion is through. This hangs on each figure,
            // so with two figures it is checked twice, and without a controller not at all.
            ctl->SetAnimation(0, endWork, false, {Weak(this), &SceneUnitLinkWorkSkAnim::CheckWorkAnim});
        }
}
void SceneUnitLinkWorkSkAnim::StopWorkSkAnim() {
    if (!ownerCellObject || !ownerCellObject->hasWorkAnim) return;
    if (!cellObjectWorkAnims.IsEmpty())
        BehaviorActionModule::Instance()->WaitDelay(FadeDuration::Normal, {Weak(this), [this] {
            for (auto& anim : cellObjectWorkAnims)
                if (auto figure = ownerCellObject ? ownerCellObject->GetSkAnim(anim->skAnimId) : nullptr) {
                    SpineAnimControl::ReloadAnimation(figure);
                    SpineAnimControl::Remove(figure);
                }
        }});
    for (auto& work : workAnimations) SpineAnimControl::Remove(work->skAnimation);
}

// ---- friends with ways of their own

void SceneUnitLinkCats::PlayStartWorkSkAnim() {
    // Replaces the inherited start, so neither the tree nor the building's own figures are
    // touched.
    for (auto& animation : workAnimations) SpineAnimControl::PlayAnimation(animation->skAnimation, work, true);
}

void SceneUnitLinkDog::OnEnable() {
    SceneUnitLinkWorkSkAnim::OnEnable();
    BehaviorActionModule::Instance()->NextFrame({Weak(this), &SceneUnitLinkDog::UpdateState});
}
void SceneUnitLinkDog::OnDisable() {
    SceneUnitLinkWorkSkAnim::OnDisable();
    if (behaviorTree) behaviorTree->DisableBehavior();
}
void SceneUnitLinkDog::InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) {
    SceneUnitLinkWorkSkAnim::InitUnit(unitIds, bones);
    // InitUnit has just checked the work, so a child that shows means that the tree is wanted now.
    if (ShowChild() && ShowChild()->IsActive()) PlayStoreAnim();
}
void SceneUnitLinkDog::OnUpdateState() {
    // A single friend who is still locked hides both the strolling and the working side, whatever
    // the production says.
    if (UnitIds().All([](auto& id) { return AnimalModule->CheckIsUnlockAnimal(id); })) SceneUnitLinkWorkSkAnim::OnUpdateState();
    else CheckBothActiveState(false);
}
void SceneUnitLinkDog::PlayStoreAnim() {
    if (behaviorTree) behaviorTree->EnableBehavior();
}

void SceneUnitLinkFountainSkAnim::OnEnable() {
    SceneUnitLinkDog::OnEnable();
    Listen(
        BuildingNow::Events(), InputControlEventName::OnCellViewChanged, {this, &SceneUnitLinkFountainSkAnim::OnCellViewChanged});
}
void SceneUnitLinkFountainSkAnim::OnDisable() {
    SceneUnitLinkDog::OnDisable();
    // If the link goes away while the fountain is looked at, the buildings in front would
    // otherwise stay hidden.
    EffectModule->RestoreFrontBuildingsVisibility();
}
void SceneUnitLinkFountainSkAnim::OnCellViewChanged() {
    auto views = BuildingNow::GetCellViewSystem();
    const bool isLookedAt = views->GetCellViewType() == BuildingViewType::Fountain;
    if (viewCMObject) viewCMObject->SetActive(isLookedAt);
    // Leaving the view brings the buildings back. In the view with no building selected, their
    // visibility stays as it was.
    if (!isLookedAt) EffectModule->RestoreFrontBuildingsVisibility();
    else if (auto fountain = views->GetSelectingCellObject_UI()) EffectModule->SetFrontBuildingsHide(fountain);
}

void SceneUnitLinkOtter::OnInit() {
    SceneUnitLinkWorkSkAnim::OnInit();
    // The rod is a figure of the building and may be missing; FadeRod then does nothing.
    fishingRod = ownerCellObject->GetSkAnim("WorkAnim1");
}
void SceneUnitLinkOtter::FadeRod(float from, float to) const {
    if (fishingRod) SceneBuildLinkModule->SetLinkObjectFade(fishingRod->entity, FadeDuration::Normal, from, to, fishingRod);
}
void SceneUnitLinkOtter::PlayStartWorkSkAnim() {
    // The rod is faded at the first start and after a pause; at other starts it is left as it is.
    if (isFirstWorking || isPause) {
        FadeRod(1, 0.01f);
        isFirstWorking = false;
    }
    SceneUnitLinkWorkSkAnim::PlayStartWorkSkAnim();
}
// The inherited end is left out: no endWork motion is played, and so no check of the work follows
// from one.
void SceneUnitLinkOtter::PlayEndWorkSkAnim() { FadeRod(0, 1); }
