/*
 * Plays a friend's animation inside a building in place of the building's own parts. Enabling
 * fades the child figures in, hides those parts and starts the behaviour tree; disabling fades
 * out, stops the tree, resets the building's skeletons and shows the parts again. How long the
 * play lasts is up to BDPlayRounds, an action for the tree that asks at the end of a round whether
 * it is still being watched.
 */
#include "town/links/WishBuildingInteractLinkAnim.h"
#include "behaviour/BehaviorTree.h"
#include "figures/Animator.h"
#include "figures/SkeletonAnimation.h"
#include "production/WishModule.h"
#include "town/build/BuildEvents.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"

DESCRIBE(WishBuildingInteractLinkAnim, SceneUnitLinkObject);

namespace {
/// One round after the other while the player looks at the building, or a story shows it. The last one is played to its end.
struct BDPlayRounds : BehaviorAction, ModuleControl {
    void OnStart() override { roundEnd = Frame::time + Seconds(); }
    TaskStatus OnUpdate() override {
        if (Frame::time < roundEnd) return TaskStatus::Running;
        if (!IsWatched()) return TaskStatus::Success;
        // Counted on from the planned end, not from Frame::time, so late frames do not add up:
        // rounds of 5 s begun at 10 end at 15, 20 and 25, even if the first check comes at 15.02.
        roundEnd += Seconds();
        return TaskStatus::Running;
    }
private:
    float Seconds() const {
        const auto motion = Holder()->FindComponent<Animator>();
        // Only the first state counts. Without an Animator or any state a round lasts 5 s.
        return motion && motion->states && !motion->states->states.empty() ? motion->states->states[0].seconds : 5;
    }
    bool IsWatched() const {
        if (WishModule->IsInInteractMode) return true;    // a story shows it
        const auto link = Holder()->GetComponent<BaseSceneBuildLinkObject>();
        const auto selected = BuildingNow::GetSelectingCellObject_UI();
        // With nothing selected or no link object on the holder this is false, so the action ends
        // with the current round.
        return selected && link && link->ownerCellObject == selected;
    }
    double roundEnd = 0;
};
}
DESCRIBE(BDPlayRounds, BehaviorAction);

void WishBuildingInteractLinkAnim::InitUnit(const List<string>&, const List<Ref<LinkUnitBones>>&) {
    if (auto shown = ShowChild()) shown->SetActive(true);
    ownerCellObject->SetPartOfBuildingsActive(true);
    // Neither argument is used: the ids come from the building. Entries are appended without
    // clearing, so a second call would add a second set.
    for (auto& id : ownerCellObject->GetSkAnimIds()) cellObjectWorkAnims.Add(New<CellObjectWorkAnim>())->skAnimId = id;
}
void WishBuildingInteractLinkAnim::OnStart() {
    SceneUnitLinkObject::OnStart();
    childAnimations = FindComponents<SkeletonAnimation>(false);
}

void WishBuildingInteractLinkAnim::OnEnable() {
    SceneUnitLinkObject::OnEnable();
    for (auto& figure : childAnimations) figure->Initialize();    // from its first step on, as all that moves with it
    FadeAnim(true);
    // With a mix of 0 one animation cuts straight to the next instead of blending.
    for (auto& figure : childAnimations) SpineAnimControl::SetDefaultMix(figure, 0);
    if (!ownerCellObject || !behaviorTree) return;       // only being made
    ownerCellObject->SetPartOfBuildingsActive(false);    // its own copies of them move
    behaviorTree->EnableBehavior();
}
void WishBuildingInteractLinkAnim::OnDisable() {
    SceneUnitLinkObject::OnDisable();
    FadeAnim(false);
    if (behaviorTree) behaviorTree->DisableBehavior();
    if (!ownerCellObject) return;
    for (auto& data : ownerCellObject->skAnimDatas) {
        // Tracks are cleared before the reload, since clearing afterwards would drop whatever the
        // reload had started.
        SpineAnimControl::GetOrCreateAnimCtl(data->skAnimCtl)->ClearTracks();
        SpineAnimControl::ReloadAnimation(data->skAnimCtl);
    }
    ownerCellObject->SetPartOfBuildingsActive(true);
}

void WishBuildingInteractLinkAnim::FadeAnim(bool fadeIn, float duration) {
    for (auto& figure : childAnimations)
        if (figure)
            SceneBuildLinkModule->SetLinkObjectFade(figure->entity, duration, fadeIn ? 0.0f : 1.0f, fadeIn ? 1.0f : 0.0f, figure);
}
