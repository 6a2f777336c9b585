/*
 * Picks the virtual camera that counts, blends towards it and writes the result to the Camera
 * beside the brain. Enabled cameras and brains sit in lists per game; once a frame MoveCameras
 * advances the brains, and each brain advances the enabled cameras before it reads the live one's
 * state. Shaking comes last, as a separate offset, so it never enters a blend.
 */
#include "graphics/VirtualCamera.h"
#include "graphics/Screen.h"

DESCRIBE(Lens, void, fieldOfView, orthographicSize, nearPlane, farPlane, mode);
DESCRIBE(VirtualCamera, Component, (priority), (lens), (follow), (distance), (offset), (damping), (blendTime));
DESCRIBE(CameraBrain, Component);
DESCRIBE(ImpulseSource, Component, (amplitude), (frequency), (duration));
DESCRIBE(ImpulseListener, Component, (gain));

static PerGame<List<Ref<VirtualCamera>>> enabled;    // the latest one last
static PerGame<List<Ref<CameraBrain>>> brains;

// Added at the end, which is what lets it win over others of equal priority. Without a state its
// first Advance goes straight to the target.
void VirtualCamera::OnEnable() {
    enabled.Get().Add(this);
    hasState = false;
}
void VirtualCamera::OnDisable() { enabled.Get().Remove(this); }

bool VirtualCamera::IsLive() const {
    return brains.Get().Any([this](auto& brain) { return brain->Active() == this; });
}

/// From the target to the camera. Who looks down on the ground stands farther back on a narrow screen, to see as far aside as
/// on one of 4:3. Painted backdrops, seen from the front, would end there.
static Vector3 WayBack(const VirtualCamera& camera, Vector3 rotation) {
    const Vector3 forward(TurnOf(rotation) * Vector4(0, 0, 1, 0));
    // 1 on a 4:3 screen. 1080 x 1920 gives 7680 / 3240, about 2.4 times the distance; 1920 x 1080
    // gives 0.75, which is raised to 1. It counts when the view falls by more than about 6
    // degrees.
    const float narrow = float(Screen::Height()) * 4 / (float(Screen::Width()) * 3);
    return -forward * camera.distance * (forward.y < -0.1f ? std::max(1.0f, narrow) : 1);
}

void VirtualCamera::Advance(float seconds) {
    const Vector3 rotation = entity->Rotation();
    if (!follow) state.position = entity->Position();
    else {
        const Vector3 target = follow->Position() + offset;
        // At most a third of the gap a frame: whoever moves the target by what he saw would drive a quicker camera ever further
        const float share = hasState && damping > 0 ? std::min(1.0f / 3, 1 - std::exp(-seconds / damping)) : 1;
        // The followed point is damped, not the camera's place, so a new rotation or distance
        // shows at once. With damping 0.1 a frame of 1/60 s closes about 15% of the gap; one of
        // 0.1 s would close 63% and is held to a third.
        followed += (target - followed) * share;
        state.position = followed + WayBack(*this, rotation);
    }
    state.rotation = rotation;
    state.lens = lens;
    hasState = true;
}

// With distance 30, a field of view of 30 degrees and nothing behind, half the height is 30 *
// tan(15°), about 8; at 16:9 half the width is about 14.3.
Vector2 VirtualCamera::HalfView(float behind) const {
    const float high = (distance + behind) * std::tan(glm::radians(lens.fieldOfView) / 2);
    return {high * float(Screen::Width()) / float(Screen::Height()), high};
}

void VirtualCamera::OnTargetJumped(const Ref<Entity>& target, Vector3 jump) {
    if (target != follow) return;
    // Both move alike, so the gap still to be closed stays as it was and no swing is seen.
    followed += jump;
    state.position += jump;
}
void VirtualCamera::ForcePosition(Vector3 position, Vector3 rotation) {
    entity->Position(position);
    entity->Rotation(rotation);
    state.position = position;
    state.rotation = rotation;
    // The reverse of what Advance does: followed plus the way back gives this position again, and
    // damping goes on from there.
    if (follow) followed = position - WayBack(*this, rotation);
}

// ---- the main camera

void CameraBrain::OnEnable() { brains.Get().AddOnce(this); }
void CameraBrain::OnDisable() { brains.Get().Remove(this); }

// Takes the shorter way round: from 350 to 10 is +20, not -340, so half way is 360.
static float Turn(float from, float to, float share) { return from + std::remainder(to - from, 360.0f) * share; }

void CameraBrain::Advance(float seconds) {
    Ref<VirtualCamera> best;
    for (auto& camera : enabled.Get())
        if (!best || camera->priority >= best->priority) best = camera;
    auto camera = GetComponent<Camera>();
    if (!best || !camera) {
        // Whichever camera comes next then takes over without a blend.
        live = nullptr;
        blendLeft = 0;
        return;
    }

    // Must be asked before the cameras advance, since that sets hasState. It is true when the live
    // camera was enabled again or told to forget its last frame.
    const bool isCut = !best->hasState && best == live;
    if (best != live) {
        const bool hadOne = bool(live) && hasShown;
        live = best;
        // Starts from what was last shown, so a change in the middle of a blend does not jump.
        from = shown;
        blendTime = hadOne ? best->blendTime : 0;
        blendLeft = blendTime;
    }
    // Those that are not live keep up with their targets too, and are in place when their turn
    // comes.
    for (auto& other : enabled.Get()) other->Advance(seconds);
    if (isCut) blendLeft = 0;
    blendLeft = std::max(0.0f, blendLeft - seconds);

    shown = live->state;
    if (blendLeft > 0) {
        // blendLeft starts at blendTime and only falls, so blendTime is above 0 here. The next
        // line eases both ends: a quarter of the time gives about 0.16 of the way, half gives
        // half.
        float share = 1 - blendLeft / blendTime;
        share = share * share * (3 - 2 * share);
        shown.position = Lerp(from.position, live->state.position, share);
        for (int i = 0; i < 3; ++i) shown.rotation[i] = Turn(from.rotation[i], live->state.rotation[i], share);
        // Just these two lens values blend; near and far plane and the mode change at once.
        shown.lens.fieldOfView = Lerp(from.lens.fieldOfView, live->state.lens.fieldOfView, share);
        shown.lens.orthographicSize = Lerp(from.lens.orthographicSize, live->state.lens.orthographicSize, share);
    }
    hasShown = true;

    camera->entity->Position(shown.position);
    camera->entity->Rotation(shown.rotation);
    camera->fieldOfView = shown.lens.fieldOfView;
    camera->orthographicSize = shown.lens.orthographicSize;
    camera->nearPlane = shown.lens.nearPlane;
    camera->farPlane = shown.lens.farPlane;
    if (shown.lens.mode != LensMode::None) camera->isOrthographic = shown.lens.mode == LensMode::Orthographic;
}

// ---- shaking

namespace {
struct Impulse {
    float amplitude, frequency, duration;
    double start;
};
}
static PerGame<std::vector<Impulse>> impulses;

void ImpulseSource::GenerateImpulse() {
    // The shortest duration keeps Offset from dividing by zero. The values are copied, so later
    // changes to the source leave this shake alone.
    impulses.Get().push_back({amplitude, frequency, std::max(duration, 0.01f), Frame::time});
}

Vector3 ImpulseSource::Offset() {
    Vector3 offset(0);
    // Ended ones go first, so `left` below never drops under 0.
    std::erase_if(impulses.Get(), [](auto& impulse) { return Frame::time > impulse.start + impulse.duration; });
    for (auto& [amplitude, frequency, duration, start] : impulses.Get()) {
        const float age = float(Frame::time - start), left = 1 - age / duration, angle = age * frequency * 40;
        // The second axis runs at another pace and phase, so the path is no straight line.
        // Strength falls with the square of the time left: amplitude 1 at half time gives at most
        // 0.075.
        offset += Vector3(std::sin(angle), std::sin(angle * 1.37f + 1), 0) * (amplitude * left * left * 0.3f);
    }
    return offset;
}

static void MoveCameras() {
    // Goes over a copy of the list, which may change while brains advance.
    for (auto& brain : List(brains.Get())) Guard([&] { brain->Advance(Frame::deltaTime); });
    if (auto camera = Camera::Main()) {
        auto listener = camera->GetComponent<ImpulseListener>();
        const Vector3 offset = listener ? ImpulseSource::Offset() * listener->gain : Vector3(0);
        // The offset is along the camera's own axes and is turned into the world's, by the
        // rotation the brains have just set.
        camera->shake = offset == Vector3(0) ? offset : Vector3(TurnOf(camera->entity->Rotation()) * Vector4(offset, 0));
    }
}
static const Core::InFrame moving(Phase::Cameras, &MoveCameras);
