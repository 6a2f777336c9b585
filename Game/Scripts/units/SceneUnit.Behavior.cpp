/*
 * Chooses the behaviour tree a scene unit runs and hands it to the unit's AIDirectorTree.
 * LoadBehavior creates the director, so it has to come first; until then the other methods that
 * need it do nothing or give an empty or false answer. CheckBehavior picks a tree from wishes and
 * running tasks for the TaskEventBehavior track, the one IsNotAutoHide asks about.
 */
#include "behaviour/BehaviorTree.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "player/PlayerModule.h"
#include "production/WishModule.h"
#include "progress/LoadingMapModule.h"
#include "tasks/TaskModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/ai/AIDirectorTree.h"

static Ref<ExternalBehavior> LoadTree(const string& name) { return Load<ExternalBehavior>("AI/" + name); }

// Can be called again: the tree component and the director are reused if they exist.
void SceneUnit::LoadBehavior(bool isCheckOverride) {
    auto own = LoadTree(sceneUnitId);
    if (!own) own = LoadTree("_Default");
    auto tree = GetOrAdd<BehaviorTree>();
    if (tree->startWhenEnabled) {    // his director starts it
        // Clearing the flag means a later call does not disable a tree that the director has
        // started since.
        tree->startWhenEnabled = false;
        tree->DisableBehavior();
    }
    if (!aiDirectorTree) aiDirectorTree = New<AIDirectorTree>(this, tree);
    if (isCheckOverride) CheckBehavior();
    // CheckBehavior may already have led to a tree being set, so the unit's own fills the place
    // just when it is empty.
    if (!tree->External()) tree->External(own);
    aiDirectorTree->Init(tree, own);
    aiDirectorTree->CheckIsCanRun();
}

void SceneUnit::CheckBehavior() {
    if (!aiDirectorTree) return;
    const auto row = SceneUnitVO();
    if (!row) return LogError("SceneUnitVO为空 => {0}", sceneUnitId);
    // While the map's objects are still being set up, the wish board may not be found yet, so the
    // present choice is left as it is.
    if (LoadingMapModule->IsInitingCellObject()) return;
    SetTaskBehavior(FindTaskBehavior(*row));
}

/// What keeps him busy: a wish, a task that names him, one that his own row names.
Ref<ExternalBehavior> SceneUnit::FindTaskBehavior(const ::SceneUnitVO& row) const {
    const auto boards = SceneBuildModule->GetCellObjects(BuildingObjectId::WishBoard);
    // The first match wins, so a wish goes before tasks. The empty test also guards boards[0].
    if (!boards.IsEmpty() && PlayerModule->IsBuildingComplete(boards[0]->GetUId()) && WishModule->IsWishSceneUnit(sceneUnitId))
        return LoadTree("WishTaskEvent");
    for (auto& taskId : TaskModule->GetRuningTaskEventListByNPCId(sceneUnitId)) {
        const auto task = TaskEventCfg::Instance()->GetData(taskId);
        // An entry for this unit goes before the tree the task names for its units in general; a
        // task with neither leaves the choice to the next one.
        if (auto own = task->OverridingNPCBehaviorTreeList.Find([this](auto& entry) { return entry->unitId == sceneUnitId; }))
            return LoadTree(own->behaviorTreeUrl);
        if (!task->OverridingNPCBehaviorTrees.empty()) return LoadTree(task->OverridingNPCBehaviorTrees);
    }
    const auto own = row.TaskOverrideBehavior.Find(
        [](auto& entry) { return ModuleControl::TaskModule->CheckTaskMatchState(entry->taskEventId, TaskEventState::Running); });
    // Null means that nothing keeps him busy; SetTaskBehavior passes it on to the track like a
    // tree.
    return own ? LoadTree(own->behaviorName) : nullptr;
}
void SceneUnit::SetTaskBehavior(const Ref<ExternalBehavior>& tree) {
    unClickable = false;
    SetOverwriteBehavior(TreeTrackIndex::TaskEventBehavior, tree);
}
void SceneUnit::SetOverwriteBehavior(int track, const Ref<ExternalBehavior>& tree) {
    if (aiDirectorTree) aiDirectorTree->SetBehavior(track, tree);
}
void SceneUnit::SetOverwriteBehavior(const Ref<ExternalBehavior>& tree) {
    if (aiDirectorTree) aiDirectorTree->SetOverwriteBehavior(tree);
}
void SceneUnit::SetStopAI(bool isStop) {
    if (aiDirectorTree) aiDirectorTree->SetStopAI(isStop);
}
void SceneUnit::CheckAI() {
    if (aiDirectorTree) aiDirectorTree->CheckIsCanRun();
}
bool SceneUnit::IsNotAutoHide() const {
    return aiDirectorTree && aiDirectorTree->GetTreeTrackIndex() == TreeTrackIndex::TaskEventBehavior;
}

void SceneUnit::SetMark(const string& key, const string& value) {
    if (aiDirectorTree) aiDirectorTree->SetMark(key, value);
}
void SceneUnit::RemoveMark(const string& key) {
    if (aiDirectorTree) aiDirectorTree->RemoveMark(key);
}
string SceneUnit::GetMark(const string& key) const { return aiDirectorTree ? aiDirectorTree->GetMark(key) : string(); }
bool SceneUnit::HasMark(const string& key) const { return aiDirectorTree && aiDirectorTree->HasMark(key); }
