/*
 * Moves the town's camera: it pans the rig over the ground, zooms around a pointer, tilts, and
 * jumps to places. The entity is the rig that the virtual camera follows. cameraActionType tells
 * which gesture is going on, and Update carries on what a gesture leaves behind, the glide after a
 * pan or the settling after a zoom. The zoom fraction is kept in CameraModule; distance and pan
 * limits are derived from it, so whoever changes it has to call CheckDistance to make it visible.
 * Jumps are numbered, and one that has been overtaken gives up.
 */
#include "scene/CameraMoveControl.h"
#include "config/town/BuildingTypes.h"
#include "frame/Visitor.h"
#include "graphics/VirtualCamera.h"
#include "player/PlayerModule.h"
#include "scene/CameraModule.h"
#include "scene/EffectModule.h"
#include "settings/SettingsModule.h"
#include "town/build/InputControlModule.h"
#include "tweens/Tweeners.h"
#include "units/PlayModule.h"
#include "util/Glide.h"
#include "views/LevelSceneView.h"

DESCRIBE(CameraMoveControl, BaseObject, virtualCamera, moveSpeed, maxMoveSpeed, leftDownDistanceMoveOffset_Min,
    rightUpDistanceMoveOffset_Min, leftDownDistanceMoveOffset_Max, rightUpDistanceMoveOffset_Max, startCameraDistanceLerp,
    cameraDistanceMin, cameraDistanceMax, cameraDistanceMax_play, cameraDistanceSpeed, cameraDistanceCurve, startRotate,
    rotateMin, rotateMax, rotateSpeed, maxAutoMoveTime);

constexpr float FarFocus = 35;     // world units: beyond them one does not glide
constexpr float SettleTime = 1;    // seconds in which the ground comes back under the finger after a zoom

// ---- its life

void CameraMoveControl::OnStart() {
    BaseObject::OnStart();
    // The player's saved distance replaces the value from the scene, and ResetCameraParam returns
    // to it.
    startCameraDistanceLerp = SettingsModule->GetCameraDistanceValue();
    Log("初始startCameraDistanceLerp: {0}", startCameraDistanceLerp);
    cameraDistanceLerp(startCameraDistanceLerp);
    CheckDistance();
    InItRotate();
    // Registering hooks the module's bubble fade to the end of a zoom, so it must come before the
    // call below, which would otherwise not reach the bubbles.
    CameraModule->SetCameraControl(this);
    OnZoomEndAction();    // the last town may have been left from near by
}
void CameraMoveControl::OnEnable() {
    BaseObject::OnEnable();
    if (Visitor::IsReady())
        Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, {this, &CameraMoveControl::OnBuildingModeChanged});
}
void CameraMoveControl::OnDestroy() {
    BaseObject::OnDestroy();
    if (CameraModule->MoveControl() == this) CameraModule->SetCameraControl(nullptr);    // the next town may have its own already
}

void CameraMoveControl::Update() {
    sinceMove += Frame::unscaledDeltaTime;
    // Settling goes before gliding, since both move the rig.
    if (needUpdateToPointTime > 0) {
        needUpdateToPointTime -= Frame::deltaTime;
        UpdateToZonePoint();
    } else if (cameraActionType == CameraActionType::Move) {    // it glides on
        autoMoveTime -= Frame::deltaTime;
        // Falls in a straight line: with .6 seconds in all and .3 left, half the speed of the last
        // move remains. A glide time of 0 would divide by zero and means no glide.
        autoMoveSpeed = maxAutoMoveTime > 0 ? stopTouchMoveSpeed * Clamp01(autoMoveTime / maxAutoMoveTime) : 0;
        if (autoMoveTime <= 0) cameraActionType = CameraActionType::None;
        else AddMoveOffset(-autoMoveDirection * autoMoveSpeed * Frame::deltaTime * 60.0f);
    }
}

// ---- values

float CameraMoveControl::MoveSpeed() const {
    // A setting of 0 counts as not chosen, and the scene's own value is used; ZoomSpeed does the
    // same.
    const float own = SettingsModule->GetMoveSensitivity();
    return own != 0 ? own : maxMoveSpeed;
}
float CameraMoveControl::ZoomSpeed() const {
    const float own = SettingsModule->GetZoomSensitivity();
    return own != 0 ? own : cameraDistanceSpeed;
}
float CameraMoveControl::cameraDistanceLerp() const { return CameraModule->CameraDistanceLerp(); }
void CameraMoveControl::cameraDistanceLerp(float value) { CameraModule->CameraDistanceLerp(value); }
float CameraMoveControl::CameraDistance() const { return DistanceAt(cameraDistanceLerp()); }
float CameraMoveControl::DistanceAt(float fraction) const {
    // The curve bends the fraction before it is measured out. With 25 as the least, 75 for playing
    // and 90 for building, a curve value of 0.5 gives 50 or 57.5.
    const float most = InputControlModule->IsBuildingMode() ? cameraDistanceMax : cameraDistanceMax_play;
    return Lerp(cameraDistanceMin, most, Clamp01(cameraDistanceCurve.Evaluate(fraction)));
}
// What the camera has at this moment; during a glide it differs from CameraDistance(), which is
// the goal.
float CameraMoveControl::GetCameraDistance() const { return virtualCamera->distance; }
void CameraMoveControl::CheckDistance() {
    // A glide still running would overwrite the distance set on the next line.
    Glide::KillAll(this);
    virtualCamera->distance = CameraDistance();
}
/// Whoever builds may go farther away. The view stays, measured anew, or the next turn of the wheel would leap; from
/// too far away it comes back.
void CameraMoveControl::OnBuildingModeChanged() {
    constexpr float Seconds = 0.3f, Exact = 0.001f;
    // Halves the range until it finds the fraction whose distance is the present one, about ten
    // rounds down to 0.001. This needs a curve that rises.
    float near = 0, far = 1;
    while (far - near > Exact) {
        const float middle = (near + far) / 2;
        (DistanceAt(middle) < virtualCamera->distance ? near : far) = middle;
    }
    // On a straight curve from 25, a distance of 75 is fraction 1 while playing and about 0.77
    // while building. Coming back from 90 each middle is too near, so far stays 1 and the camera
    // glides to 75.
    cameraDistanceLerp(far);
    OnZoomEndAction();
    Glide::KillAll(this);
    Glide::Start(this, virtualCamera->distance, CameraDistance(), Seconds,
        {Weak(this), [this](float distance) { virtualCamera->distance = distance; }});
}
Vector3 CameraMoveControl::GetPointByPlane(Vector2 point) const { return CameraModule->ScreenToWorldPoint(point); }

// ---- panning

void CameraMoveControl::MoveRig(Vector3 place) {
    entity->Position(place);
    LockToPosition();
}
/// A jump may have led beyond the limits, to the harbour: from there it comes back without a leap.
void CameraMoveControl::AddMoveOffset(Vector3 offset) {
    const Vector3 before = entity->Position(), place = before + offset;
    const auto [low, high] = Limits();
    // The range is widened to include the present place. With a limit of 40 and the rig at 60, a
    // move to 65 stays at 60 and one to 55 is taken. MoveRig, in contrast, pulls the rig inside at
    // once.
    entity->Position({std::clamp(place.x, std::min(low.x, before.x), std::max(high.x, before.x)), place.y,
        std::clamp(place.z, std::min(low.y, before.z), std::max(high.y, before.z))});
}
std::pair<Vector2, Vector2> CameraMoveControl::Limits() const {
    // The same curve as for the distance. Limits of 80 from near and 40 from far give 60 at a
    // share of 0.5. The y of these vectors is the z of the ground.
    const float share = Clamp01(cameraDistanceCurve.Evaluate(cameraDistanceLerp()));
    return {Lerp(leftDownDistanceMoveOffset_Min, leftDownDistanceMoveOffset_Max, share),
        Lerp(rightUpDistanceMoveOffset_Min, rightUpDistanceMoveOffset_Max, share)};
}
void CameraMoveControl::LockToPosition() {
    const auto [low, high] = Limits();
    const Vector3 place = entity->Position();
    // Should low ever exceed high, low wins; std::clamp would be undefined there.
    entity->Position({std::max(std::min(place.x, high.x), low.x), place.y, std::max(std::min(place.z, high.y), low.y)});
}

void CameraMoveControl::OnPointDown(Vector2 point) {
    // Touching the ground stops a glide, but a zoom or a tilt goes on.
    if (cameraActionType == CameraActionType::Move) cameraActionType = CameraActionType::None;
    autoMoveSpeed = sinceMove = 0;
    needUpdateToPointTime = 0;    // a new hand: the zoom before it has settled
    _lastPoint = point;
}

void CameraMoveControl::OnPointMove(Vector2 point) {
    // While a special view is shown, the finger doesn't move the town behind it.
    if (!CameraModule->IsActiveCamera(virtualCamera)) return;
    if (cameraActionType == CameraActionType::None) cameraActionType = CameraActionType::Move;
    if (cameraActionType != CameraActionType::Move) return;
    // Both points are cast anew, because the rig has moved since the last one was stored.
    const Vector3 way = GetPointByPlane(point) - GetPointByPlane(_lastPoint);
    // Also the case when both rays miss the ground and return the same last hit. sinceMove is not
    // taken here, so the time adds up until the next real move.
    if (glm::length(way) <= 0) return;
    // A fast display has frames in which the pointer tells nothing new. After a rest it has only now set out
    constexpr float Rest = 0.025f;
    // A mouse at 60 a second on a display of 240 counts 0.0167 seconds, not one frame's 0.0042. A
    // rest of 0.2 counts 0.025, and a slow frame of 0.1 counts in full.
    const float seconds = std::max(Frame::unscaledDeltaTime, std::min(std::exchange(sinceMove, 0.0f), Rest));
    const float frames = std::max(seconds * 60, 0.1f);    // speeds are meant for a sixtieth of a second
    // The speed of the step before decides: above the limit the rig keeps its direction at
    // MoveSpeed(), otherwise it follows the pointer. A flat tilt slows that down: at 35 degrees or
    // more the factor is 1, at 20 it is 30 / 45.
    const Vector3 step = autoMoveSpeed > MoveSpeed() ? autoMoveDirection * MoveSpeed() * frames
                                                     : way * moveSpeed * std::clamp(_rotateValue + 10, 10.0f, 45.0f) / 45.0f;
    const float length = glm::length(step);
    autoMoveTime = maxAutoMoveTime;
    // Measured per sixtieth of a second, so 3 units in 1.5 sixtieths are a speed of 2.
    // stopTouchMoveSpeed stays as the height from which the glide falls.
    autoMoveSpeed = stopTouchMoveSpeed = length / frames;
    autoMoveDirection = length > 1e-5f ? step / length : Vector3(0);
    AddMoveOffset(-step);
    _lastPoint = point;
}

// ---- distance

void CameraMoveControl::StartZoom(Vector2 point, float scroll) {
    constexpr float Seconds = 0.04f;    // for which a notch of the wheel zooms, however long a frame lasts
    // Set first, as the zoom casts this point onto the ground.
    _zoomPosition = point;
    ZoomCameraAndAutoMoveToPoint(ZoomSpeed() * scroll * Seconds);
    cameraActionType = CameraActionType::Zoom;
}
void CameraMoveControl::ZoomTo(Vector2 point, float fraction) {
    _zoomPosition = point;
    ZoomCameraToAndAutoMoveToPoint(fraction);
    cameraActionType = CameraActionType::Zoom;
}
void CameraMoveControl::StartZoomByTouch(Vector2 point, float distance) {
    _zoomPosition = point;
    _lastTouchZoomSize = distance;
    cameraActionType = CameraActionType::Zoom;
}
void CameraMoveControl::ZoomByTouch(Vector2 a, Vector2 b) {
    const float distance = glm::distance(a, b);
    // Fingers moving apart bring the camera nearer: 100 pixels take a tenth of ZoomSpeed() off the
    // fraction.
    ZoomCamera(ZoomSpeed() * (distance - _lastTouchZoomSize) / 1000);
    _lastTouchZoomSize = distance;
    UpdateToZonePoint();
}
void CameraMoveControl::ZoomCamera(float delta) { ZoomCameraTo(cameraDistanceLerp() - delta); }
void CameraMoveControl::ZoomCameraTo(float fraction) {
    // Remembers the ground under the pointer before the distance changes; UpdateToZonePoint
    // measures the drift from here.
    _lastZoomPositionByPlane = GetPointByPlane(_zoomPosition);
    cameraDistanceLerp(Clamp01(fraction));
    CheckDistance();
}
void CameraMoveControl::ZoomCameraAndAutoMoveToPoint(float delta) {
    ZoomCamera(delta);
    UpdateToZonePoint();
    // The picture follows only in the coming frames, so one correction isn't enough and Update
    // repeats it for this long.
    needUpdateToPointTime = SettleTime;
}
void CameraMoveControl::ZoomCameraToAndAutoMoveToPoint(float fraction) {
    ZoomCameraTo(fraction);
    UpdateToZonePoint();
    needUpdateToPointTime = SettleTime;
}
void CameraMoveControl::UpdateToZonePoint() {
    const Vector3 place = GetPointByPlane(_zoomPosition);
    MoveRig(
        entity->Position() - 2.0f * (place - _lastZoomPositionByPlane));    // the camera trails the rig, so it goes twice as far
    // The place measured before this correction is the next reference, so each call answers only
    // the drift since the last one. If the ground slid from x = 10 to 12, the rig went 4 to the
    // left, unless a limit held it.
    _lastZoomPositionByPlane = place;
}
void CameraMoveControl::EndZoom() {
    // Lets listeners hear one end for each zoom, even if several inputs report it.
    if (cameraActionType != CameraActionType::Zoom) return;
    cameraActionType = CameraActionType::None;
    OnZoomEndAction();
}

// ---- tilt

void CameraMoveControl::SetRotate(float angle) {
    _rotateValue = angle;
    // Reported relative to the start: 60 degrees with a start of 45 is an offset of 15. The angle
    // isn't limited here, so callers clamp it.
    InputControlModule->SetCameraRotateOffset(_rotateValue - startRotate);
    virtualCamera->entity->localRotation = {_rotateValue, 0, 0};
}
void CameraMoveControl::OnRotatePointDown(Vector2 point) {
    _lastRotatePoint = point;
    cameraActionType = CameraActionType::Rotate;
}
void CameraMoveControl::OnRotatePointMove(Vector2 point) {
    const float offset = _lastRotatePoint.y - point.y;
    // Dragging down tilts further: 50 pixels at a rotateSpeed of 1 are 5 degrees.
    if (offset != 0) SetRotate(std::clamp(_rotateValue + offset * rotateSpeed * 0.1f, rotateMin, rotateMax));
    _lastRotatePoint = point;
}
void CameraMoveControl::SetRotateByLerp(float angle) { SetRotate(std::clamp(angle, rotateMin, rotateMax)); }
void CameraMoveControl::InItRotate() {
    _rotateValue = startRotate;
    virtualCamera->entity->localRotation = {startRotate, 0, 0};
}
float CameraMoveControl::CameraRotateLerp() const {
    // Equal limits would divide by zero. Between 30 and 60, an angle of 45 is 0.5.
    return rotateMin == rotateMax ? 0 : Clamp01((_rotateValue - rotateMin) / (rotateMax - rotateMin));
}
void CameraMoveControl::CameraRotateLerp(float value) { SetRotateByLerp(Lerp(rotateMin, rotateMax, Clamp01(value))); }

void CameraMoveControl::ResetCameraParam(bool resetDistance) {
    if (resetDistance) {
        cameraDistanceLerp(startCameraDistanceLerp);
        SetRotate(startRotate);
        OnZoomEndAction();
    }
    CheckDistance();
    // Comes last, because the limits depend on the fraction that may just have been reset.
    LockToPosition();
}

// ---- to a place

void CameraMoveControl::Focus(Vector3 point, bool useTween, Action<> onComplete, bool useScreenEffect) {
    const Vector3 place(point.x, 0, point.z);
    ++jumps;    // whoever is still on the way somewhere else doesn't arrive
    if (!useTween) {
        MoveRig(place);
        CameraModule->CutToPoint();
        // A jump overtaken by this one no longer clears the flag, so it is done here.
        isFocusing = false;
        return onComplete();
    }
    isFocusing = true;
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::JumpToCellObject, Ref<CellObject>());
    // Measured from where the rig is now: 60 units away go behind the dark, 5 are glided.
    if (useScreenEffect && glm::distance(entity->Position(), place) >= FarFocus) {
        StartRoutine(FocusBehindDark(place, onComplete));
        return;
    }
    // The tween sets the place without MoveRig, so a goal beyond the limits is reached and kept.
    auto tween = TweenPosition::Begin(entity, 0.3f, place, true);
    tween->SetOnFinished({this, [this, onComplete] {
        // Cleared before the callback, which may start the next jump and set it again.
        isFocusing = false;
        onComplete();
    }});
}

Routine CameraMoveControl::FocusBehindDark(Vector3 place, Action<> onComplete) {
    constexpr float Fade = 0.5f;
    const int own = jumps;
    const double patience = Frame::time + 3 * Fade;    // for the jump before this one: else the dark would begin anew
    co_await Until([=] { return !ModuleControl::EffectModule->IsPlayingScreenEffect || Frame::time > patience; });
    // The flag now belongs to the newer jump, so it is left alone.
    if (own != jumps) co_return;
    isFocusing = true;
    EffectModule->PlayScreenEffect(ScreenEffectPlayType::Teal, LightCurveFadeType::In, Fade);
    co_await Seconds(Fade);
    // Overtaken while it grew dark: the rig stays with the newer jump, but the light below must
    // still return, or the screen would remain dark.
    if (own == jumps) {
        MoveRig(place);
        CameraModule->CutToPoint();
    }
    co_await Seconds(0.1f);
    EffectModule->PlayScreenEffect(ScreenEffectPlayType::Teal, LightCurveFadeType::Out, Fade);
    // Checked again because the pause above gave another jump time to begin. Whoever is still the
    // latest reports arrival as the light starts to return, not after it.
    if (own != jumps) co_return;
    isFocusing = false;
    onComplete();
}
