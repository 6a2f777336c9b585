// What the trees of shows do with their actors.
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "player/PlayerModule.h"
#include "production/views/CombineViewUI.h"
#include "progress/UnlockNewNPCWindow.h"
#include "scene/CMObject.h"
#include "scene/CameraAnchors.h"
#include "scene/CameraModule.h"
#include "town/build/JumpTo.h"
#include "town/grid/CellObject.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/WindowManager.h"
#include "units/UnitModule.h"
#include "units/ai/UnitTasks.h"

namespace {

using SharedStringList = Shared<List<string>>;
using SharedSceneUnitList = Shared<List<Ref<SceneUnit>>>;

/// New friends stand at their house and greet, until the player has read who has come. Nobody else is about.
struct ActionUnlockNewNPC : BaseStaticObjectAct {
    void OnStart() override;
    void OnActionStart() override;
    void OnActionEnd() override;
    List<string> NPCIds() const { return npcIds; }
    string BuildingId() const { return buildingId; }
    SharedStringList npcIds;
    Shared<string> buildingId;
    // Who greets. If it is empty, PrepareCamera takes first, or looks the friends up by npcIds.
    SharedSceneUnitList units;
    string animName = SpineAnimationName::act_greet;
private:
    Ref<CellObject> House() const { return SceneBuildModule->GetCellObject(BuildingId()); }
    void PrepareCamera(Ref<CMObject> camera);
    void SetCameraAnchor();
    Ref<Entity> AnchorAmid(const List<Vector3>& places);
    Routine OpenAfterBlend();
    void OpenWindow();
    void PlaceAndGreet();
    void OnTaskSuccess();
    void Restore();

    // What the camera follows: a new entity amid several places, or one that exists already, such
    // as a friend or an anchor of the house.
    Ref<Entity> cmAnchor;
    Ref<::SceneUnit> first;
    List<Ref<::SceneUnit>> SceneUnits;
    // Set once the camera is prepared. Restore gives the view back only if it is there.
    Ref<CMObject> cmObject;
    // True from OnActionStart until Restore. Whatever comes later, from the camera, the routine,
    // the delay or the window, asks it first, because the tree may have been stopped meanwhile.
    bool isIntroducing = false;
};

}    // namespace

DESCRIBE(ActionUnlockNewNPC, BaseStaticObjectAct, npcIds, buildingId, units, animName);

// ---- new friends

constexpr const char* GreetingCamera = CMObjectPath::UnlockNewNPC;

void ActionUnlockNewNPC::OnStart() {
    Status(TaskStatus::Running);    // it needs no figure of its own
    OnActionStart();
}

// Sets off a chain: the friends are made active, the camera is asked for and prepared, its blend
// is awaited, and then the window opens. Closing the window ends the task.
void ActionUnlockNewNPC::OnActionStart() {
    cmAnchor = nullptr;
    first = nullptr;
    // Without ids the task's own unit is the newcomer. Its id goes into npcIds, because the window
    // and SetUnlockUnitActive work with ids.
    if (auto unit = SceneUnit(); unit && NPCIds().IsEmpty()) {
        npcIds.Set({unit->sceneUnitId});
        first = unit;
    }
    SceneUnits = units.Get();
    // Has to be true before the camera is asked for, as both callbacks do nothing without it.
    isIntroducing = true;
    const auto ids = NPCIds();
    UnitModule->SetUnlockUnitActive(&ids, BuildingId());
    CameraModule->CheckCMObject(
        GreetingCamera, {Weak(this), &ActionUnlockNewNPC::PrepareCamera}, {Weak(this), [this](Ref<CMObject>) {
        if (isIntroducing) Owner()->StartRoutine(OpenAfterBlend());
    }});
}

// ---- the camera

void ActionUnlockNewNPC::PrepareCamera(Ref<CMObject> camera) {
    if (!isIntroducing || !camera) return;
    // Takes over the lens of the camera that is active now, so the zoom doesn't jump when the view
    // changes to this one.
    if (auto active = CameraModule->GetActiveVirtualCamera()) camera->CVM->lens = active->lens;
    cmObject = camera;
    if (SceneUnits.IsEmpty() && first) SceneUnits = {first};
    else if (SceneUnits.IsEmpty())
        for (auto& id : NPCIds())
            if (auto unit = UnitModule->GetSceneUnit(id)) SceneUnits.Add(unit);
    SetCameraAnchor();
    if (cmAnchor) camera->SetFollowCellObject(cmAnchor);
}
// Without a building id the camera looks at the middle of the friends, and with an id that has no
// house, at the first friend. A house with npcAnchors gives their middle; one without them gives
// its work point, with "0" added to the name for two or more friends.
void ActionUnlockNewNPC::SetCameraAnchor() {
    const auto house = House();
    const auto ids = NPCIds();
    if (BuildingId().empty()) {
        if (SceneUnits.IsEmpty()) return LogError("没有动物");
        cmAnchor = AnchorAmid(
            SceneUnits.Where([](auto& unit) { return bool(unit); }).Select([](auto& unit) { return unit->Position(); }));
    } else if (!house) {
        const string id = ids.IsEmpty() ? string() : ids[0];
        if (auto unit = UnitModule->GetSceneUnit(id)) cmAnchor = unit->entity;
        else LogError("找不到NPC:{0}", id);
    } else if (house->npcAnchors.IsEmpty())
        cmAnchor =
            house->GetLinkAnchor(ids.Count() >= 2 ? string(LinkAnchorId::WorkPoint) + "0" : string(LinkAnchorId::WorkPoint));
    else cmAnchor = AnchorAmid(house->npcAnchors.Select([](auto& anchor) { return anchor->point->Position(); }));
}
// The average of the places: x at 0, 3 and 6 gives 3. The max keeps an empty list from dividing by
// zero; it then gives the origin.
Ref<Entity> ActionUnlockNewNPC::AnchorAmid(const List<Vector3>& places) {
    Vector3 sum(0);
    for (auto& place : places) sum += place;
    auto anchor = New<Entity>("CMAnchor", Holder());
    anchor->Position(sum / float(std::max(places.Count(), 1)));
    return anchor;
}

// Waits until the view is at rest and no other window is open or waiting. The wait for the blend
// ends after 3 seconds, about 60 looks of 0.05 each, so a blend that goes on and on can't keep the
// window away.
Routine ActionUnlockNewNPC::OpenAfterBlend() {
    static constexpr float Patience = 3, Step = 0.05f;
    const auto brain = CameraModule->CameraBrain();
    if (!brain) LogWarning("ActionUnlockNewNPC: no CameraBrain");
    else if (brain->IsBlending()) {
        float waited = 0;
        for (; waited < Patience && brain->IsBlending(); waited += Step) co_await Seconds(Step);
        if (brain->IsBlending()) LogWarning("等待镜头混合超时({0}秒)，强制执行回调", Patience);
        else co_await NextFrame();
    }
    // The player may have opened a window since the ribbon, or come back from the sea to its panel
    while (Visitor::Window->TopWindow() || Visitor::Window->HasWaiting()) co_await NextFrame();
    if (isIntroducing) OpenWindow();
}

// ---- the friends

void ActionUnlockNewNPC::OpenWindow() {
    auto param = New<UnlockNewNPCParam>();
    param->npcId = NPCIds();
    // Weak, as the window may still be open when the task is gone.
    param->closeAction = {Weak(this), &ActionUnlockNewNPC::OnTaskSuccess};
    UnlockNewNPCWindow::Instance()->Show(param);
    PlaceAndGreet();
}
// Each friend gets the anchor of his index; those beyond the last anchor stand in a row at the
// house. With three anchors the fourth friend has index 3 and stands 9 along x and -5 along z from
// it. Without a house they stay where they are.
void ActionUnlockNewNPC::PlaceAndGreet() {
    const auto house = House();
    int index = 0;
    for (auto& unit : SceneUnits) {
        if (!unit) {
            LogError("动物不存在: {0}", unit.pointer ? unit.pointer->sceneUnitId : string());
            continue;
        }
        // A walk already begun is stopped first, or it could lead him away from his new place.
        unit->AIMoveStop();
        unit->CheckAI();
        if (house) {
            const bool hasAnchor = index < house->npcAnchors.Count();
            unit->SetPosition(hasAnchor ? house->npcAnchors[index]->point->Position()
                                        : house->entity->Position() + Vector3(float(index) * 3, 0, -5),
                true);
        }
        // Friends who are gone don't get this far, so they use up no anchor and leave no gap in
        // the row.
        ++index;
        if (unit->HasAnimation(animName))
            ::BehaviorActionModule::Instance()->WaitDelay(0.5f, {Weak(this), [this, unit] {
                // Half a second has passed. After Restore a greeting would replace the idle
                // animation and go on in a loop.
                if (unit && isIntroducing) unit->animCtl->PlayAnimation(animName, true);
            }});
        else LogError("{0}不存在动画: {1}", unit->sceneUnitId, animName);
    }
}

void ActionUnlockNewNPC::OnTaskSuccess() {
    // A window closed after the tree was stopped must not end the task again.
    if (!isIntroducing) return;
    Restore();
    TaskSuccess();
}
/// Also when the tree is stopped in the middle: nobody stays away.
void ActionUnlockNewNPC::OnActionEnd() { Restore(); }
void ActionUnlockNewNPC::Restore() {
    // Lowers the flag before anything else, so the clearing up is done once, although both
    // OnTaskSuccess and OnActionEnd come here.
    if (!std::exchange(isIntroducing, false)) return;
    if (std::exchange(cmObject, nullptr)) {
        // Read while the greeting camera still shows the scene: the main view is moved to the
        // middle of the screen first, and only then is that camera closed.
        JumpTo::Point(CameraModule->ScreenToWorldPoint(Screen::Size() / 2.0f), false);
        CameraModule->CloseCMObject(GreetingCamera);
        Log("重置机位缩放");
        CameraModule->ResetCameraParam(false);
    }
    UnitModule->SetUnlockUnitActive(nullptr, "");
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::ExitUnlockNewNPCBuilding);
    for (auto& unit : SceneUnits) {
        if (!unit) {
            Log("动物不存在");
            continue;
        }
        unit->animCtl->PlayAnimation("normal_idle", true);
        unit->CheckAI();
    }
}
