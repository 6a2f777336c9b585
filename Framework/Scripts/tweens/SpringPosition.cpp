#include "tweens/SpringPosition.h"

DESCRIBE(SpringPosition, BaseObject, target, strength, worldSpace, ignoreTimeScale);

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
    const float milliseconds = std::nearbyint(std::min(ignoreTimeScale ? Frame::unscaledDeltaTime : Frame::deltaTime, 1.0f) * 1000);
    place += (target - place) * (1 - std::pow(1 - Clamp01(strength * 0.001f), milliseconds));
    put(place);
    if (mThreshold < away()) return;
    put(target);
    Enabled(false);
    onFinished();
}
