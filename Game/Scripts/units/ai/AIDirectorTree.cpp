/*
 * Keeps the candidate trees in a table by track number and loads the one on the highest filled
 * track into the BehaviorTree component. Which tree is loaded and whether it runs are settled
 * apart: UpdateBehavior does the first, CheckIsCanRun the second, and isRuning carries the last
 * verdict between them. The setters change the table before they ask for UpdateBehavior. Nothing
 * here polls the conditions of running, so CheckIsCanRun must be called again when one of them
 * changes.
 */
#include "units/ai/AIDirectorTree.h"
#include "behaviour/BehaviorTree.h"
#include "figures/SkeletonAnimation.h"
#include "frame/TestDebugLog.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

void BaseDirector::SetMark(const string& key, const string& value) {
    TestDebugLog::AILog([&] { return Format("{0} SetMark {1} {2}", Owner() ? Owner()->entity->name : "", key, value); });
    AIMark[key] = value;
}

AIDirectorTree::AIDirectorTree(const Ref<StaticObject>& owner, const Ref<BehaviorTree>& tree) : BaseDirector(owner) {
    Init(tree);
}

void AIDirectorTree::Init(const Ref<BehaviorTree>& tree, Ref<ExternalBehavior> ownerBehavior) {
    behaviorTree = tree;
    externalBehaviors[TreeTrackIndex::OwnerBehavior] = ownerBehavior || !tree ? ownerBehavior : tree->External();
    if (tree && tree->External()) UpdateBehavior();
}
Ref<SceneUnit> AIDirectorTree::Unit() const { return As<SceneUnit>(Owner()); }

// ---- which tree

int AIDirectorTree::GetTreeTrackIndex() const {
    // An empty track is skipped, not removed: with a tree on 0 and null on 5 and 10 the answer is
    // 0, as it is for an empty table.
    int best = 0;
    for (auto& [track, behavior] : externalBehaviors)
        if (behavior) best = std::max(best, track);
    return best;
}

static bool IsFaded(const SceneUnit& unit) {
    auto figure = unit.animCtl->skAnim;
    return figure && figure->skeleton && figure->skeleton->color.a < 1;
}
void AIDirectorTree::SetBehavior(int track, const Ref<ExternalBehavior>& behavior) {
    if (!Owner()) return;
    if (auto unit = Unit(); unit && IsFaded(*unit)) unit->SetFade(false);
    externalBehaviors[track] = behavior;
    if (behaviorTree && behaviorTree->Enabled()) UpdateBehavior();
}
void AIDirectorTree::SetOverwriteBehavior(const Ref<ExternalBehavior>& behavior) {
    if (!Owner()) return;
    // The table changes at once, the component a frame later. In between GetTreeTrackIndex may say
    // 10 while the old tree is still loaded.
    externalBehaviors[TreeTrackIndex::OverwriteBehavior] = behavior;
    if (behaviorTree && behaviorTree->Enabled())
        BehaviorActionModule::Instance()->NextFrame({Weak(this), &AIDirectorTree::UpdateBehavior});
}

void AIDirectorTree::UpdateBehavior() {
    if (!behaviorTree) return;
    const auto winner = externalBehaviors.Get(GetTreeTrackIndex());
    if (behaviorTree->External() != winner) {
        // The old tree is stopped while it is still the loaded one. The new one starts only under
        // isRuning, so a change during a story loads it and leaves it still.
        behaviorTree->DisableBehavior();
        behaviorTree->External(winner);
        if (isRuning) behaviorTree->EnableBehavior();
    }
    CheckTarget();
}
void AIDirectorTree::CheckTarget() { behaviorTree->SetVariable("Target", Owner()); }

// ---- whether it runs

void AIDirectorTree::SetStopAI(bool isStop) {
    isSetStopAI = isStop;
    CheckIsCanRun();
}
void AIDirectorTree::CheckIsCanRun() {
    if (!behaviorTree || !behaviorTree->External()) return;
    const auto owner = Owner();
    const bool canRun =
        !PlayModule->IsPlayCGMode() && !isSetStopAI && owner && owner->IsActiveAndEnabled() && !UnitModule->IsUnlockUnitCheck("");
    // The exchange stores the new verdict and yields the old one. A figure that ran and may still
    // run gets no second EnableBehavior.
    if (std::exchange(isRuning, canRun) != canRun) CheckRun();
}
void AIDirectorTree::CheckRun() {
    if (!behaviorTree) return;
    if (isRuning) return behaviorTree->EnableBehavior();
    if (auto unit = Unit()) unit->AIMoveStop();
    behaviorTree->DisableBehavior();
}
void AIDirectorTree::SendEvent(const string& name) {
    if (behaviorTree) behaviorTree->SendEvent(name);
}
