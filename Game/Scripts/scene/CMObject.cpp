/*
 * Ties a virtual camera to the life of its scene object: it gets its lens planes and name on
 * waking, its mode on each enabling, and is known to CameraModule until destroyed. The setters
 * pass their values on to that camera, so CVM must be set before they are used. CMShock separately
 * keeps one weak reference through which static calls find the source of shakes.
 */
#include "scene/CMObject.h"
#include "scene/CameraModule.h"
#include "tweens/VokTweenPro.h"

DESCRIBE(CMObject, BaseObject, (mixedType), (mixedTypeValue), CVM);
DESCRIBE(CMShock, BaseObject, (impulseSource));

constexpr float NearPlane = 5, FarPlane = 450;
constexpr int FollowPriority = 200;

void CMObject::OnAwake() {
    BaseObject::OnAwake();
    CVM->lens.nearPlane = NearPlane;
    CVM->lens.farPlane = FarPlane;
    UpdateTypeName();
    CameraModule->AddCMObject(this);
}
void CMObject::OnStart() {
    BaseObject::OnStart();
    CameraModule->AddCMObject(this);
}
void CMObject::OnEnable() {
    BaseObject::OnEnable();
    // Taken anew at each enabling, since the mode may have changed while this view was off.
    CVM->lens.mode = CameraModule->GetCameraMode();
}
void CMObject::OnDestroy() {
    BaseObject::OnDestroy();
    CameraModule->RemoveCMObject(this);
}

int CMObject::Priority() const {
    if (!CVM) LogError("摄像机关联丢失:{0}", Name());
    return CVM->priority;
}
void CMObject::Priority(int value) { CVM->priority = value; }
const string& CMObject::Id() {
    // Made from the entity's id at the first call and kept, so that a reference can be returned.
    if (id.empty()) id = Text(entity->Id());
    return id;
}
void CMObject::SetOrthographicSize(float size) { CVM->lens.orthographicSize = size; }
float CMObject::GetOrthographicSize() const { return CVM->lens.orthographicSize; }
void CMObject::SetTarget(const Ref<Entity>& target) { CVM->follow = target; }
void CMObject::UpdatePointToFollow() {
    if (CVM->follow) CVM->entity->Position(CVM->follow->Position());
}
void CMObject::SetFollowCellObject(const Ref<Entity>& target) {
    // Priority and target come before activation, so the view doesn't start with its old ones.
    Priority(FollowPriority);
    SetTarget(target);
    SetActive(true);
}
void CMObject::SetMixedType(CMObjectMixedType type) {
    mixedType = type;
    UpdateTypeName();
}
void CMObject::SetMixedTypeValue(const string& type) {
    mixedTypeValue = type;
    UpdateTypeName();
}
void CMObject::UpdateTypeName() {
    // With mixedTypeValue "Shop" and the type MiniGame the name is "Shop"; without the value it is
    // "MiniGame". With neither, the entity keeps its name.
    const string name = !mixedTypeValue.empty()                ? mixedTypeValue
                        : mixedType != CMObjectMixedType::None ? NameOf(mixedType)
                                                               : string();
    if (!name.empty()) CVM->entity->name = name;
}

// ---- shaking

static PerGame<Weak<CMShock>> shock;

void CMShock::OnAwake() {
    BaseObject::OnAwake();
    if (!impulseSource) impulseSource = GetComponent<ImpulseSource>();
    // The source that woke last is the one that shakes. Being weak, the reference doesn't keep it
    // alive, and ShakeCamera does nothing once it is gone.
    shock = Weak(this);
}
void CMShock::ShakeCamera(float duration, float amplitudeGain, float frequencyGain) {
    auto instance = shock.Get().Lock();
    if (!instance) return;
    auto& source = *instance->impulseSource;
    source.duration = duration, source.amplitude = amplitudeGain, source.frequency = frequencyGain;
    source.GenerateImpulse();
}

Ref<VokTweener> CMObjectTween::TweenOrthographicSize(const Ref<CMObject>& cmObject, float duration, float from, float to) {
    return VokTweenPro::To(
        cmObject->entity, duration, from, to, {cmObject, &CMObject::SetOrthographicSize}, TweenClassType::floatTween);
}
