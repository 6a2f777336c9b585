#include "tweens/SpringPosition.h"
#include "util/VokMath.h"

DESCRIBE(SpringPosition, BaseObject, target, strength, worldSpace, ignoreTimeScale);

static PerGame<Ref<SpringPosition>> arriving;
Ref<SpringPosition> SpringPosition::current() { return arriving; }

Ref<SpringPosition> SpringPosition::Begin(const Ref<Entity>& object, Vector3 place, float strength) {
    auto spring = object->GetOrAdd<SpringPosition>();
    spring->target = place;
    spring->strength = strength;
    spring->onFinished = {};
    if (!spring->Enabled()) {
        spring->mThreshold = 0;
        spring->Enabled(true);
    }
    return spring;
}

void SpringPosition::Update() {
    const auto put = [this](Vector3 place) { worldSpace ? entity->Position(place) : void(entity->localPosition = place); };
    Vector3 place = worldSpace ? entity->Position() : entity->localPosition;
    const auto away = [&] { return glm::dot(target - place, target - place); };
    if (mThreshold == 0) mThreshold = away() * (worldSpace ? 0.001f : 0.00001f);
    place = VokMath::SpringLerp(place, target, strength, ignoreTimeScale ? Frame::unscaledDeltaTime : Frame::deltaTime);
    put(place);
    if (mThreshold < away()) return;
    put(target);
    Enabled(false);
    arriving = Ref<SpringPosition>(this);
    Guard([this] { onFinished(); });
    arriving = Ref<SpringPosition>();
}
