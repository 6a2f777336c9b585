// What trees remember and ask: marks, pauses, what happens once, how the island is.
#include "config/story/BehaviorContentData.h"
#include "frame/LevelManager.h"
#include "navigation/Navigation.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "town/build/BuildEvents.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkFarmNPC.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/PlayModule.h"
#include "units/ai/UnitTasks.h"
#include "util/TransformEx.h"

namespace {

/// The figure remembers a word.
struct BDAIMark : BaseBDAIMotion {
    void OnActionStart() override;
    // The word is kept by the figure under this key, so another tree or a later run can ask for it
    // with BDAIHasAIMark.
    Shared<string> key, value;
};
/// Without a value: whether there is none.
struct BDAIHasAIMark : BaseBDAIConditional {
    TaskStatus OnActionUpdate() override;
    Shared<string> key, value;
};
struct BDAICCheckMarkValue : BaseStaticObjectCondition {};

/// Whether it walks on the surface where friends can walk, or is carried.
struct BDSetNAVMeshAgent : BaseBDAIMotion {
    void OnActionStart() override;
    // A tree that leaves this out switches the agent off.
    bool isActive = false;
};

/// Yes at most once in so many seconds.
struct BDCDTimeCheck : BaseBDConditional {
    TaskStatus OnActionUpdate() override;
    void EnterCD() { lastCheckTime = Frame::time; }
    // Seconds that must pass after a yes before the next one.
    Shared<float> cdTime = 1.0f;
    // Used up by the first check, which then fails and starts the interval as if it had said yes.
    bool firstEnterFailure = false;
    // Zero means that no interval has begun, so the first check isn't held back. It is described
    // below, so a tree can preset it.
    double lastCheckTime = 0;
};
/// Yes once in the player's life.
struct BDOneRunCondition : BaseBDConditional, ModuleControl {
    TaskStatus OnActionUpdate() override;
    // Filled at the first check when the tree gives none. Tasks that are given the same word share
    // a single yes.
    Shared<string> runtimeUId;
};

/// About the friend on whose object the tree runs.
struct AboutHolder : BaseBDConditional, ModuleControl {
    // Looks on the object that holds the tree, not in the variable Target, so these conditions
    // don't depend on that variable.
    Ref<SceneUnit> Unit() const { return Holder()->GetComponent<SceneUnit>(); }
    static TaskStatus Answer(bool yes) { return yes ? TaskStatus::Success : TaskStatus::Failure; }
};
struct BDIsBuildingCompleteCondition : AboutHolder {
    TaskStatus OnActionUpdate() override;
};
/// His house has just been opened.
struct BDIsOnClipEndCondition : AboutHolder {
    TaskStatus OnActionUpdate() override;
};
/// Nothing keeps him from a stroll.
struct BDIsStrollingCondition : AboutHolder {
    TaskStatus OnActionUpdate() override;
};
struct BDIsStroyCondition : AboutHolder {
    TaskStatus OnActionUpdate() override { return Answer(PlayModule->IsPlayCGMode()); }
};

/// A page of help; it ends when the player has closed it.
struct BaseTutoria : BDAction, ModuleControl {
    // Start only opens the page. The task runs on until the callback ends it, so the nodes after
    // it in a sequence wait for the player.
    void OnActionStart() override { TutorialModule->OpenTutorialPageWindow(tutorialId, {this, &BaseTutoria::TaskSuccess}); }
    string tutorialId;
};
struct BDPlaytutorial : BaseTutoria {};

/// What the helper on the fields does. Without him they fail, and the tree goes on with something else.
template <void (SceneBuildLinkFarmNPC::*work)()> struct FarmTask : BaseBDAIMotion {
    // The method to call is a template argument, so the tasks below share this check for the
    // helper. Success comes as soon as the call returns; a motion that it begins isn't waited for.
    void OnActionStart() override {
        auto& helper = SceneBuildLinkModule->farmNPCLinkObject;
        if (!helper) return TaskFailure();
        (*helper.*work)();
        TaskSuccess();
    }
};
struct BDFarmNPCPropHide : FarmTask<&SceneBuildLinkFarmNPC::WorkPropHide> {};
struct BDFarmNPCPropShow : FarmTask<&SceneBuildLinkFarmNPC::WorkPropShow> {};
struct NewBehaviourScript : FarmTask<&SceneBuildLinkFarmNPC::WorkPropPlayWork> {};    // he uses what he holds
struct BDFarmNPCStartWork : FarmTask<&SceneBuildLinkFarmNPC::SetToFarmPoint> {};
template <void (SceneBuildLinkFarmNPC::*walk)(const string&, const Action<>&, const Action<>&)> struct FarmWalk : BaseBDAIMotion {
    // A walk takes time: here the task stays running until the helper calls one of the two
    // callbacks, and that one decides between success and failure.
    void OnActionStart() override {
        auto& helper = SceneBuildLinkModule->farmNPCLinkObject;
        if (!helper) return TaskFailure();
        (*helper.*walk)(animationName, {this, &FarmWalk::TaskSuccess}, {this, &FarmWalk::TaskFailure});
    }
    string animationName;
};
struct BDFarmNPCWalkToPloughingPoint : FarmWalk<&SceneBuildLinkFarmNPC::WalkToPloughingPoint> {};
struct BDFarmNPCWalkToWateringPoint : FarmWalk<&SceneBuildLinkFarmNPC::WalkToWateringPoint> {};
struct BDFarmNPCHasPloughingPoint : BaseBDConditional, ModuleControl {
    TaskStatus OnActionUpdate() override {
        auto& helper = SceneBuildLinkModule->farmNPCLinkObject;
        // A missing helper is answered like a missing point: failure, without a log.
        return helper && helper->HasPloughingPoint() ? TaskStatus::Success : TaskStatus::Failure;
    }
};

}    // namespace

DESCRIBE(BDAIMark, BaseBDAIMotion, key, value);
DESCRIBE(BDAIHasAIMark, BaseBDAIConditional, key, value);
DESCRIBE(BDAICCheckMarkValue, BaseStaticObjectCondition);
DESCRIBE(BDSetNAVMeshAgent, BaseBDAIMotion, isActive);
DESCRIBE(BDCDTimeCheck, BaseBDConditional, cdTime, firstEnterFailure, lastCheckTime);
DESCRIBE(BDOneRunCondition, BaseBDConditional, runtimeUId);
// AboutHolder isn't described itself, so its conditions name the base behind it.
DESCRIBE(BDIsBuildingCompleteCondition, BaseBDConditional);
DESCRIBE(BDIsOnClipEndCondition, BaseBDConditional);
DESCRIBE(BDIsStrollingCondition, BaseBDConditional);
DESCRIBE(BDIsStroyCondition, BaseBDConditional);
DESCRIBE(BaseTutoria, BDAction, tutorialId);
DESCRIBE(BDPlaytutorial, BaseTutoria);
DESCRIBE(BDFarmNPCPropHide, BaseBDAIMotion);
DESCRIBE(BDFarmNPCPropShow, BaseBDAIMotion);
DESCRIBE(NewBehaviourScript, BaseBDAIMotion);
DESCRIBE(BDFarmNPCStartWork, BaseBDAIMotion);
// The field lives in the FarmWalk template, which isn't described, so each walk lists it again;
// otherwise a tree couldn't set it.
DESCRIBE(BDFarmNPCWalkToPloughingPoint, BaseBDAIMotion, animationName);
DESCRIBE(BDFarmNPCWalkToWateringPoint, BaseBDAIMotion, animationName);
DESCRIBE(BDFarmNPCHasPloughingPoint, BaseBDConditional);

void BDAIMark::OnActionStart() {
    // When the target is no SceneUnit nothing is remembered, yet the task succeeds and the
    // sequence goes on.
    if (auto unit = SceneUnit()) unit->SetMark(key, value);
    TaskSuccess();
}
TaskStatus BDAIHasAIMark::OnActionUpdate() {
    auto unit = SceneUnit();
    // No unit counts as no mark. So without a value the answer is yes for a missing unit, and with
    // a value it is no.
    return (unit ? unit->GetMark(key) : string()) == value.Get() ? TaskStatus::Success : TaskStatus::Failure;
}
void BDSetNAVMeshAgent::OnActionStart() {
    auto figure = Target();
    // A figure without an agent is left as it is, and the task still succeeds.
    if (auto agent = figure ? figure->GetComponent<NavMeshAgent>() : nullptr) agent->Enabled(isActive);
    TaskSuccess();
}

// With cdTime=0.5 and a yes at 10.0, a check at 10.3 fails and one at 10.6 succeeds. A check at
// exactly 10.5 still fails.
TaskStatus BDCDTimeCheck::OnActionUpdate() {
    const bool isTooEarly =
        std::exchange(firstEnterFailure, false) ? (EnterCD(), true) : lastCheckTime != 0 && Frame::time <= lastCheckTime + cdTime;
    if (isTooEarly) return TaskStatus::Failure;
    // Only a yes renews the time here. If a refusal did so too, a tree that asks often enough
    // would wait for ever.
    EnterCD();
    return TaskStatus::Success;
}

TaskStatus BDOneRunCondition::OnActionUpdate() {
    if (runtimeUId.Get().empty()) {
        // Level, place of the object and task make up the key. When one of them changes, the old
        // mark is no longer found and the condition says yes once more.
        runtimeUId.Set(Format("{0}_{1}_{2}", Visitor::Level()->CurrentLevel(), TransformEx::DebugTransform(Holder()), Id()));
        Log("UpdateMark");
    }
    // Must be read before the mark is set in the next step, or the first run would already find it
    // and fail.
    const bool wasThere = ObjectStateModule->HasMark(runtimeUId);
    ObjectStateModule->Mark(runtimeUId);
    return wasThere ? TaskStatus::Failure : TaskStatus::Success;
}

TaskStatus BDIsBuildingCompleteCondition::OnActionUpdate() {
    auto unit = Unit();
    // These two are logged, because without a unit and its cell object there is no building to ask
    // about.
    if (!unit) return LogError("BDIsBuildingCompleteCondition: sceneUnit is null"), TaskStatus::Failure;
    if (!unit->ownerCellObject) return LogError("BDIsBuildingCompleteCondition: ownerCellObject is null"), TaskStatus::Failure;
    return Answer(PlayerModule->IsBuildingComplete(unit->ownerCellObject->GetUId()));
}
TaskStatus BDIsOnClipEndCondition::OnActionUpdate() {
    auto unit = Unit();
    // Here a missing unit or cell object is simply a no, without a log.
    return Answer(unit && unit->ownerCellObject && PlayerModule->IsFirstClip(unit->ownerCellObject->GetUId()));
}
TaskStatus BDIsStrollingCondition::OnActionUpdate() {
    auto unit = Unit();
    // Without a unit or a cell object nobody counts as working. The answer is then yes, unless the
    // player is building.
    const bool isWorking = unit && unit->ownerCellObject && unit->ownerCellObject->HasWorking();
    return Answer(!isWorking && !BuildingNow::IsBuildingMode());
}
