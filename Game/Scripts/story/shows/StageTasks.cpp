// How a story's tree sets its stage: cameras, tweens, light and music, and other trees. It waits there for the rest of
// the game, too.
#include "animals/AnimalModule.h"
#include "config/ConfigUtil.h"
#include "flow/BehaviorActionModule.h"
#include "flow/BehaviorTreeUtils.h"
#include "production/views/CombineViewUI.h"
#include "progress/ObjectStateModule.h"
#include "scene/CMObject.h"
#include "scene/CameraModule.h"
#include "scene/DayNightModule.h"
#include "sound/AudioModule.h"
#include "town/build/InputControlModule.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokPlayTweenGroup.h"
#include "ui/InputTextWindow.h"
#include "units/UnitModule.h"
#include "units/ai/UnitTasks.h"
#include "util/CheckActionList.h"

namespace {

using SharedVokPlayTween = Shared<Ref<VokPlayTween>>;
using SharedVokPlayTweenGroup = Shared<Ref<VokPlayTweenGroup>>;

// ---- cameras

struct BDCameraFocusAction : BaseBDAIMotion {
    void OnActionStart() override;
    Vector3 offset{0};
};
struct BDFocusToBuildingObject : BDAction, ModuleControl {
    void OnActionStart() override;
    string buildingId;
};
/// As long as it runs, a camera of its own follows the figure.
struct BDSetCMCamera : BaseBDAIMotion {
    void OnActionStart() override;
    void OnActionEnd() override;
    string cmObjectPath = CMObjectPath::ShuiTunTask;
private:
    Ref<CMObject> cmObject;
};
struct BDSetMainCameraToThePoint : BDAction, ModuleControl {
    void OnActionStart() override;
};
struct BDWaitCameraBlendComplete : BDAction, ModuleControl {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
private:
    Ref<CameraBrain> brain;
    bool hasWaitedOneFrame = false;
};

// ---- things of the scene

struct BDPlayTween : BDAction {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    // With useGroup the tween is looked up in playTweenGroup by the number in group; without it
    // playTween is taken and the other two are ignored.
    bool useGroup = false, forward = true;
    SharedVokPlayTween playTween;
    SharedVokPlayTweenGroup playTweenGroup;
    int group = 0;
private:
    // The tween chosen at the start, kept so that OnActionUpdate can see whether it has been
    // switched off.
    Ref<VokPlayTween> tween;
};
struct BDSetTweenToBeginning : BDAction {
    void OnActionStart() override;
    SharedVokPlayTweenGroup playTween;
};
struct BDSetActiveByID : BDAction, ModuleControl {
    void OnActionStart() override;
    string objectId;
    Shared<bool> isActive;
};
struct BDSetNavBuildingObsIsActive : BaseBDAction, ModuleControl {
    void OnActionStart() override;
    Shared<bool> isActive;
};

// ---- the whole island

struct BDSetBGM : BDAction, ModuleControl {
    void OnActionStart() override;
    string audioId;
};
struct BDSetTimeH : BDAction, ModuleControl {
    void OnActionStart() override;
    int hTime = 0;
    bool lockTime = false;
};
/// The player names the island. Who leaves it as it is, or may not change it this month, lets the tree go another way.
struct BDShowRenameInput : BDAction, ModuleControl {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    bool hideCancelBtn = false;
private:
    // Unscaled time at which the input window was last seen open; the patience in OnActionUpdate
    // counts from here.
    double lastSeen = 0;
};
struct BDUnlockAnimals : BDAction, ModuleControl {
    void OnActionStart() override;
    List<string> npcUnits;
};

// ---- others

using SharedExternalBehavior = Shared<Ref<ExternalBehavior>>;

/// "Speed#3;Friend#$Target": what else another tree is told. $name is a variable of this one, @path an object below it.
struct SetVariableData : BaseKeyData {
    // The value is kept as text. PassVariables decides by its first character how it is to be
    // read.
    string name, value;
};

/// Runs another tree to its end. It knows what this one knows.
struct BDRunExternalBehaviorTree : BDAction {
    void OnActionStart() override;
    void OnActionEnd() override;
    string OnCheckNodeComment() const override { return external ? external->name : string(); }
    // Asked only when overrideExternaBehaviorUrl holds nothing.
    Shared<string> externaBehaviorUrl;
    SharedExternalBehavior overrideExternaBehaviorUrl;
    Shared<string> sharedVariableSet;
private:
    Ref<ExternalBehavior> Resolve() const;
    void PassVariables();
    Ref<ExternalBehavior> external;
    // The tree that was started, null as long as none runs. It gets the variables and is disabled
    // when this task ends.
    Ref<BehaviorTree> runExternalBehavior;
};
struct BDWaitingStateSwitch : BDAction, ModuleControl {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    void OnActionEnd() override;
    string OnCheckNodeComment() const override;
    Shared<string> stateId;
    Shared<int> stateIndex;
private:
    void OnChanged(string id, int index);
    // Once true it stays so for this run: a state that reaches the index and moves on before the
    // next update still counts.
    bool isChanged = false;
};
/// Until nothing of the tasks' shows is under way.
struct BDWaitTaskListRunEnd : BaseBDAction {
    void OnActionStart() override;
};

}    // namespace

// The names listed here are the ones by which a tree's text sets the fields, as in "BDSetTimeH
// hTime=20 lockTime=1". Whoever renames a field has to change the texts that use it.
DESCRIBE(SetVariableData, BaseKeyData, name, value);
DESCRIBE(BDCameraFocusAction, BaseBDAIMotion, offset);
DESCRIBE(BDFocusToBuildingObject, BDAction, buildingId);
DESCRIBE(BDSetCMCamera, BaseBDAIMotion, cmObjectPath);
DESCRIBE(BDSetMainCameraToThePoint, BDAction);
DESCRIBE(BDWaitCameraBlendComplete, BDAction);
DESCRIBE(BDPlayTween, BDAction, useGroup, forward, playTween, playTweenGroup, group);
DESCRIBE(BDSetTweenToBeginning, BDAction, playTween);
DESCRIBE(BDSetActiveByID, BDAction, objectId, isActive);
DESCRIBE(BDSetNavBuildingObsIsActive, BaseBDAction, isActive);
DESCRIBE(BDSetBGM, BDAction, audioId);
DESCRIBE(BDSetTimeH, BDAction, hTime, lockTime);
DESCRIBE(BDShowRenameInput, BDAction, hideCancelBtn);
DESCRIBE(BDUnlockAnimals, BDAction, npcUnits);
DESCRIBE(BDRunExternalBehaviorTree, BDAction, externaBehaviorUrl, overrideExternaBehaviorUrl, sharedVariableSet);
DESCRIBE(BDWaitingStateSwitch, BDAction, stateId, stateIndex);
DESCRIBE(BDWaitTaskListRunEnd, BaseBDAction);

void BDCameraFocusAction::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    CameraModule->FocusToPoint(figure->entity->Position() + offset, true);
    TaskSuccess();
}
void BDFocusToBuildingObject::OnActionStart() {
    InputControlModule->FocusToObject(buildingId);
    TaskSuccess();
}
// Doesn't report success: the camera is meant to follow the figure until the task is ended from
// elsewhere, and OnActionEnd then closes it.
void BDSetCMCamera::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    CameraModule->CheckCMObject(cmObjectPath, {this, [this, figure](Ref<CMObject> camera) {
        cmObject = camera;
        camera->SetFollowCellObject(figure->entity);
    }});
}
void BDSetCMCamera::OnActionEnd() {
    // Closes by path and not through cmObject, so it doesn't depend on whether the camera has been
    // handed over yet.
    CameraModule->CloseCMObject(cmObjectPath);
    cmObject = nullptr;
}
void BDSetMainCameraToThePoint::OnActionStart() {
    CameraModule->SetMainCameraToThePoint();
    TaskSuccess();
}
void BDWaitCameraBlendComplete::OnActionStart() {
    brain = CameraModule->CameraBrain();
    // Lowered at each start, so that a task run again waits its one frame again.
    hasWaitedOneFrame = false;
    if (brain) return;
    LogError("BDWaitCameraBlendComplete: 未找到 {0} 组件！", Class::Of<CameraBrain>().name);
    TaskFailure();
}
TaskStatus BDWaitCameraBlendComplete::OnActionUpdate() {
    if (!brain) return TaskStatus::Failure;
    // The first update answers Running whatever the brain says. A blend set off just before this
    // task may not show in IsBlending yet, and the task would be over before the blend began.
    if (!std::exchange(hasWaitedOneFrame, true)) return TaskStatus::Running;
    return brain->IsBlending() ? TaskStatus::Running : TaskStatus::Success;
}

void BDPlayTween::OnActionStart() {
    auto tweens = playTweenGroup.Get();
    tween = !useGroup ? playTween.Get() : tweens ? tweens->GetPlayTweenByGroup(group) : nullptr;
    // With no tween nobody would ever report an end, so the task fails instead of waiting.
    if (!tween) return TaskFailure();
    // Set before Play, so that even a tween that is over at once is heard.
    tween->SetOnFinished({Weak(this), &BDPlayTween::TaskSuccess});
    tween->SetupToBeginning();
    tween->Play(forward);
}
// A tween on an object that is switched off doesn't move and so doesn't report its end. It counts
// as done, which lets the tree go on.
TaskStatus BDPlayTween::OnActionUpdate() {
    if (tween && !tween->IsActiveAndEnabled()) TaskSuccess();
    return Status();
}
void BDSetTweenToBeginning::OnActionStart() {
    if (auto tweens = playTween.Get())
        for (auto& tween : tweens->GetPlayTweens()) tween->Stop(true);
    TaskSuccess();
}
void BDSetActiveByID::OnActionStart() {
    // An id that nobody has is passed over, and the task succeeds all the same.
    if (auto object = UnitModule->GetIdObject<IDObject>(objectId)) object->entity->SetActive(isActive);
    TaskSuccess();
}
// Success comes a frame later, so the tasks that follow don't run in the same frame as the switch.
void BDSetNavBuildingObsIsActive::OnActionStart() {
    SceneBuildModule->SetNavBuildingObsIsActive(isActive);
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &BDSetNavBuildingObsIsActive::TaskSuccess});
}

void BDSetBGM::OnActionStart() {
    AudioModule->SetBGM(audioId);
    TaskSuccess();
}
void BDSetTimeH::OnActionStart() {
    DayNightModule->SetDayNightTimeH(float(hTime));
    // Set either way: with lockTime false, a clock that was stopped before goes on.
    DayNightModule->SetStop(lockTime);
    TaskSuccess();
}

// Only success comes by callback. That the window was closed without a new name is found out by
// OnActionUpdate, through the time since it was last open.
void BDShowRenameInput::OnActionStart() {
    // A value left at 0 or from an earlier run could lie more than 10 seconds back and fail the
    // task at the first update.
    lastSeen = Frame::unscaledTime;
    InputControlModule->ShowRenameInput({Weak(this), &BDShowRenameInput::TaskSuccess}, nullptr, hideCancelBtn);
    if (!InputTextWindow::Instance()->IsOpen()) TaskFailure();
}
TaskStatus BDShowRenameInput::OnActionUpdate() {
    static constexpr float Patience = 10;    // the services look at the new name
    // Moves along while the window is open, so the player may think for as long as he likes.
    // Closed at second 100, the task still waits at 110 and fails just after, unless success comes
    // first.
    if (InputTextWindow::Instance()->IsOpen()) lastSeen = Frame::unscaledTime;
    // Only a task still running may fail here, as the callback may have reported success already.
    if (Status() == TaskStatus::Running && Frame::unscaledTime - lastSeen > Patience) TaskFailure();
    return Status();
}
void BDUnlockAnimals::OnActionStart() {
    AnimalModule->UnlockAnimal(npcUnits, true, {}, {Weak(this), &BDUnlockAnimals::TaskSuccess});
}

// ---- trees within trees

Ref<ExternalBehavior> BDRunExternalBehaviorTree::Resolve() const {
    // A tree given as a variable goes before the one named by the url.
    auto given = overrideExternaBehaviorUrl.Get();
    if (!given) return BehaviorTreeUtils::GetExternalBehavior(externaBehaviorUrl);
    // Works on a copy, so the new name and the flag set in OnActionStart don't touch the tree that
    // was given. The name tells who runs it: "inner" started by "outer" becomes "inner_outer".
    auto copy = New<ExternalBehavior>(*given);
    copy->name = given->name + "_" + Owner()->External()->name;
    return copy;
}
void BDRunExternalBehaviorTree::OnActionStart() {
    external = Resolve();
    if (external) external->isInitialized = true;
    else LogError("找不到行为树: {0}", externaBehaviorUrl.Get());
    runExternalBehavior = external ? BehaviorTreeUtils::instance()->RunExternalBehavior(
                                         external, {Weak(this), [this](Ref<BehaviorTree>) { TaskSuccess(); }})
                                   : nullptr;
    if (!runExternalBehavior) return TaskFailure();
    // Comes after the start, because the values go into the running tree and not into its asset.
    PassVariables();
}
// First come the variables that both trees have, then the settings of sharedVariableSet, which
// therefore win: with a Speed of 2 here and "Speed#3" in the settings, the other tree gets 3.
// Names that the other tree lacks are left out of the first round.
void BDRunExternalBehaviorTree::PassVariables() {
    auto own = Owner();
    for (auto& name : own->VariableNames())
        if (runExternalBehavior->HasVariable(name)) runExternalBehavior->SetValue(name, own->GetValue(name));
    for (auto& set : ConfigUtil::ParserToKeyDatas<SetVariableData>(sharedVariableSet.Get())) {
        // The blank stands for an empty value, which has no first character to read; it is then
        // passed on as plain text.
        const char sign = set->value.empty() ? ' ' : set->value[0];
        // "$Target" loses its sign and gives this tree's variable Target. "@Sun" goes to
        // FindObject with its sign still on. Anything else stays text, such as "3".
        runExternalBehavior->SetValue(set->name, sign == '$'   ? own->GetValue(set->value.substr(1))
                                                 : sign == '@' ? Value(own->FindObject(set->value))
                                                               : Value(set->value));
    }
}
void BDRunExternalBehaviorTree::OnActionEnd() {
    // Takes the other tree down with this task, also when this one is stopped in the middle. The
    // field is emptied first, so a call that comes back here finds nothing more to disable.
    if (auto tree = std::exchange(runExternalBehavior, nullptr)) tree->DisableBehavior();
}

// ---- waiting for others

void BDWaitingStateSwitch::OnActionStart() {
    // Listens first and then reads the present state, so no change is missed in between, and a
    // state that is already right ends the wait at the first update.
    ObjectStateModule->OnChangedStateHandle += {Weak(this), &BDWaitingStateSwitch::OnChanged};
    isChanged = ObjectStateModule->GetState(stateId) == stateIndex;
}
TaskStatus BDWaitingStateSwitch::OnActionUpdate() { return isChanged ? TaskStatus::Success : TaskStatus::Running; }
void BDWaitingStateSwitch::OnActionEnd() {
    // Has to name the same object and method as the += at the start, or OnChanged would still be
    // called when the wait is over.
    ObjectStateModule->OnChangedStateHandle -= {Weak(this), &BDWaitingStateSwitch::OnChanged};
}
void BDWaitingStateSwitch::OnChanged(string id, int index) {
    if (id != stateId.Get() || index != stateIndex) return;
    Log("状态索引改变完成:{0} === {1}", id, index);
    isChanged = true;
}
// For the state "bridge" and the index 2 this gives "bridge" and below it " To 2".
string BDWaitingStateSwitch::OnCheckNodeComment() const { return Format("{0}\n To {1}", stateId.Get(), stateIndex.Get()); }

void BDWaitTaskListRunEnd::OnActionStart() {
    // Takes a place in the queue of the task list; its turn comes when the actions before it have
    // called their end.
    CheckActionList::AddAction(CheckActionKey::TaskList, {Weak(this), [this](CheckActionEnd end) {
        // Gives its turn back at once, before the tree goes on, so it holds up nobody who waits
        // behind it.
        end();
        TaskSuccess();
    }});
}
