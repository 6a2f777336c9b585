/*
 * Holds small independent behaviours for objects of the scene: motions in sequence, timed
 * switches, shadows, dust, touch areas, walking units and repeating rows. Most hook up when
 * enabled or awake and then react to events, timers or frames. Handlers added to a skeleton's
 * animation state are taken off again on disable, because that state belongs to another component.
 */
#include "scene/SceneDecorations.h"
#include "behaviour/BehaviorTree.h"
#include "config/town/BuildingObjectCfg.h"
#include "core/Whim.h"
#include "figures/SkeletonAnimation.h"
#include "graphics/Particles.h"
#include "physics/Physics.h"
#include "settings/SettingsModule.h"
#include "town/grid/CellObject.h"
#include "tweens/Tweeners.h"
#include "ui/Graphic.h"
#include "ui/UIExtensionModule.h"
#include "units/SceneUnit.h"

DESCRIBE(SpineAnimLoopData, Object, loopTime, loopOnce);
DESCRIBE(SpineAnimPlayInOrder, BaseObject, skAnim, animNameOrder, playLoopTimes, (linkSkAnim), playLinkAnimByCurrentName,
    linkAnimName);
DESCRIBE(SetTargetActiveState, BaseObject, target, randomTime, startActiveState, (skAnim), stateType, Toggle);
DESCRIBE(StaticShadow, BaseObject, (targetRenderer), (shadowRenderer));
DESCRIBE(ParticleSystemSizeByCellObject, BaseObject, (clenedPlay), particleSystems, hideEffBuildings);
DESCRIBE(SceneObjCollider2D, BaseObject, onClick, windowId);
DESCRIBE(PVPerformance, BaseObject, (behaviorTree), otherResetUnits, StartPVShow, PlayBehaviorTree);
DESCRIBE(PassingRow, BaseObject, span);
DESCRIBE(StartGameActive, BaseObject, child, startActive, triggetTime);
DESCRIBE(FadeCanvas, BaseObject, tweenAlpha);
DESCRIBE(RenderTextureSizeController, BaseObject, rtTag);

// ---- motions in their order

void SpineAnimPlayInOrder::OnEnable() {
    BaseObject::OnEnable();
    skAnim->state->onComplete += {Weak(this), &SpineAnimPlayInOrder::OnComplete};
    InitPlayList();
    PlayInOrder();
}
void SpineAnimPlayInOrder::OnDisable() {
    if (skAnim && skAnim->state) skAnim->state->onComplete -= {Weak(this), &SpineAnimPlayInOrder::OnComplete};
    BaseObject::OnDisable();
}
// Begins a new round. A motion without an entry in playLoopTimes, or with a loopTime below 1,
// plays once.
void SpineAnimPlayInOrder::InitPlayList() {
    playList = animNameOrder;
    loopTimesList.Clear();
    for (int i = 0; i < animNameOrder.Count(); ++i)
        loopTimesList.Add(i < playLoopTimes.Count() ? std::max(playLoopTimes[i]->loopTime, 1) : 1);
}
// Starts one play of the first motion in the round; OnComplete calls it again for the next. With A
// twice and B once it plays A, A, B: the count of A falls from 2 to 1, then to 0, and at 0 A
// leaves the round. An empty round is refilled first.
void SpineAnimPlayInOrder::PlayInOrder() {
    if (playList.IsEmpty()) InitPlayList();
    if (playList.IsEmpty()) return LogError("{0} => 请设置动画名称列表", skAnim->Name());
    const string name = playList[0];
    const int i = animNameOrder.IndexOf(name);
    if (--loopTimesList[i] <= 0) {
        playList.TakeAt(0);
        // A motion for the first round only leaves all three lists at the same index, so that the
        // rest still match. As rounds are refilled from animNameOrder, it does not come back.
        if (i < playLoopTimes.Count() && playLoopTimes[i]->loopOnce) {
            animNameOrder.TakeAt(i);
            playLoopTimes.TakeAt(i);
            loopTimesList.TakeAt(i);
        }
        // Decided at the last play of the motion, but carried out when that play completes.
        startsLink = linkSkAnim && name == playLinkAnimByCurrentName;
    }
    playing = skAnim->state->Set(0, name, false);
    // Without mixing, the motion cuts in at once instead of blending with the one before.
    playing->mixDuration = 0;
}
void SpineAnimPlayInOrder::OnComplete(Ref<TrackEntry> entry) {
    // Other entries of the same skeleton complete here too; only the one started last moves the
    // order on.
    if (entry != playing) return;
    // Taken before PlayInOrder, which may set the flag anew for the motion it starts.
    const bool hasLink = std::exchange(startsLink, false);
    PlayInOrder();
    if (!hasLink) return;
    linkSkAnim->entity->SetActive(true);
    linkSkAnim->state->Set(0, linkAnimName, false)->mixDuration = 0;
}

// ---- switches

void SetTargetActiveState::OnEnable() {
    BaseObject::OnEnable();
    if (stateType == SpineTargetActiveState::ActiveOnStart || stateType == SpineTargetActiveState::ActiveOnBoth) {
        target->SetActive(startActiveState);
        ToggleSoon();
    }
    // Counts on the order of the enum: ActiveOnPlayEnd and ActiveOnBoth are its last values.
    if (skAnim && stateType >= SpineTargetActiveState::ActiveOnPlayEnd)
        skAnim->state->onComplete += {Weak(this), &SetTargetActiveState::OnComplete};
}
void SetTargetActiveState::OnDisable() {
    if (IsInvoking("Toggle")) Toggle();    // else it would be the wrong way round from now on
    CancelInvoke();
    if (skAnim && skAnim->state) skAnim->state->onComplete -= {Weak(this), &SetTargetActiveState::OnComplete};
    BaseObject::OnDisable();
}
void SetTargetActiveState::ToggleSoon() {
    const Whim whim;
    Invoke("Toggle", Random(randomTime.x, randomTime.y));
}
void SetTargetActiveState::Toggle() {
    if (!target) return;
    // The field holds the present state, not just the first one, so the next OnEnable in a start
    // mode goes on from the last switch.
    startActiveState = !startActiveState;
    target->SetActive(startActiveState);
}
// Switches at the end of a motion and back after a random time from randomTime, by default 1 to 2
// seconds.
void SetTargetActiveState::OnComplete(Ref<TrackEntry>) {
    Toggle();
    ToggleSoon();
}

void FadeCanvas::OnEnable() {
    BaseObject::OnEnable();
    tweenAlpha->Replay(true);
}
void FadeCanvas::OnDisable() {
    tweenAlpha->Stop(true);
    BaseObject::OnDisable();
}

// ---- shadows and dust

void StaticShadow::OnEnable() {
    BaseObject::OnEnable();
    if (!shadowRenderer) shadowRenderer = FindComponent<SpriteRenderer>(true);
    Listen(SettingsModule->SettingsEvent, SettingeEvenName::ShadowModeChange, {this, &StaticShadow::CheckShadowState});
    CheckShadowState(SettingsModule->GetShadowMode());
}
void StaticShadow::CheckShadowState(ShadowMode mode) {
    if (shadowRenderer) shadowRenderer->Enabled(mode != ShadowMode::Off);
}
// Makes the shadow 1.2 times as wide as its target and flattens it by the golden ratio: a target
// 10 wide gets a shadow of 12 by about 7.4.
void StaticShadow::AdjustShadowSize() {
    if (!targetRenderer) targetRenderer = FindComponentAbove<Renderer>();
    if (!targetRenderer || !shadowRenderer) return;
    const float width = targetRenderer->WorldBounds().Size().x * 1.2f;
    shadowRenderer->size = {width, width / GoldenRatio};
}

void ParticleSystemSizeByCellObject::CheckSize(const CellObject& building) {
    // The final cloud is kept out of the gathered list, so it is neither resized here nor stopped
    // in Clened.
    if (particleSystems.IsEmpty())
        particleSystems = FindComponents<ParticleSystem>(true).Where([&](auto& one) { return one != clenedPlay; });
    entity->SetActive(!hideEffBuildings.Contains(building.buildingObjectId));
    const auto space = building.ConfigData()->FloorSpace;
    // Each cell of floor counts 5 across and 3 in depth: a floor of 2 by 3 gives 10 by 9.
    for (auto& particles : particleSystems) particles->shapeScale = {space->X * 5, space->Y * 3, 0};
}
void ParticleSystemSizeByCellObject::Clened() {
    for (auto& particles : particleSystems) particles->Stop(true);
    if (clenedPlay) clenedPlay->Play();
    entity->Destroy(2);
}

// ---- touches

void SceneObjCollider2D::OnAwake() {
    BaseObject::OnAwake();
    // A collider that the object already has is kept as it is.
    if (GetComponent<BoxCollider>()) return;
    auto box = AddComponent<BoxCollider>();
    box->isTrigger = true;
    if (auto picture = GetComponent<SpriteRenderer>(); picture && picture->sprite) {
        const auto bounds = picture->WorldBounds();
        box->center = entity->ToLocal(bounds.Center());
        // The size of a collider is local while the bounds are in the world: a picture 4 wide on
        // an object scaled by 2 needs a box 2 wide.
        box->size = bounds.Size() / entity->WorldScale();
    }
}
void SceneObjCollider2D::OnPointerDown(Ref<PointerEvent>) {
    // Listeners run before the window opens.
    onClick();
    OnMouseDownHandler();
}
void SceneObjCollider2D::OnMouseDownHandler() {
    if (!windowId.empty()) UIExtensionModule->ShowWindow(windowId);
}

// ---- shows

void PVPerformance::OnAwake() {
    BaseObject::OnAwake();
    // Starting places are noted once, from direct children only. Units with notToGoal are left
    // out, and otherResetUnits are put back but not sent walking by StartPVShow.
    for (auto& child : entity->Children())
        if (auto unit = child->GetComponent<SceneUnit>(); unit && !unit->notToGoal)
            sceneUnits.push_back({unit, unit->Position()});
    for (auto& unit : otherResetUnits) others.push_back({unit, unit->Position()});
}
void PVPerformance::StartPVShow() {
    for (auto& [unit, place] : sceneUnits)
        if (unit && unit->goal) unit->AIMoveTo(unit->goal->Position());
}
void PVPerformance::ResetPosition() {
    for (auto* units : {&sceneUnits, &others})
        for (auto& [unit, place] : *units)
            if (unit) {
                // Stopped before it is moved, so that a walk still under way does not lead it off
                // its mark.
                unit->AIMoveStop();
                unit->entity->Position(place);
            }
}
void PVPerformance::PlayBehaviorTree() {
    ResetPosition();
    if (!behaviorTree) return;
    // Disabled and enabled again so that the tree starts over, with the units already back in
    // place.
    behaviorTree->DisableBehavior();
    behaviorTree->EnableBehavior();
}

void RenderTextureSizeController::OnEnable() {
    BaseObject::OnEnable();
    ResizeRenderTexture();
}
void RenderTextureSizeController::ResizeRenderTexture() {
    const auto picture = CameraModule->ResizeRenderTexture(rtTag);
    // The object may carry the camera, the image or both; each gets the same texture.
    if (auto camera = GetComponent<Camera>()) camera->target = picture;
    if (auto image = GetComponent<RawImage>()) image->texture = picture;
}

void PassingRow::LateUpdate() {
    const auto camera = Camera::Main();
    if (!camera) return;
    const float middle = camera->entity->Position().x - entity->Position().x;
    // Moves a child by whole spans until it is within half a span of the camera. With a span of 80
    // and the middle at 100, a child at 10 is -1.125 spans away, rounded to -1, and lands at 90.
    for (auto& thing : entity->Children()) thing->localPosition.x -= span * std::round((thing->localPosition.x - middle) / span);
}
