#include "navigation/Navigation.h"

/// So far it looks for the surface when it is switched on or something was built on it.
static constexpr float Rescue = 8;

/// Where many walk, few of them look for new ways in one frame: the others go on for a moment as before.
static bool MayLook() {
    constexpr int Most = 8;
    static int frame = -1, looked = 0;
    if (std::exchange(frame, Frame::count) != Frame::count) looked = 0;
    return ++looked <= Most;
}

void NavMeshAgent::OnEnable() {
    isStopped = false;
    corners.clear();
    const auto place = Navigation::Sample(entity->Position(), Rescue);
    isOnSurface = place.has_value();
    if (place) entity->Position(*place);
}
void NavMeshAgent::OnDisable() {
    corners.clear();
    isOnSurface = false;
}

bool NavMeshAgent::SetDestination(Vector3 point) {
    destination = point;
    if (!isOnSurface) return false;
    Find();
    return true;
}
void NavMeshAgent::ResetPath() { corners.clear(); }

void NavMeshAgent::Find() {
    version = Navigation::Version();
    corners = Navigation::FindPath(entity->Position(), destination);
    if (corners.empty()) corners = {entity->Position()};    // given up in the next frame: whoever waits for the end hears of it
}

bool NavMeshAgent::Warp(Vector3 point) {
    corners.clear();
    const auto place = Navigation::Sample(point, Rescue);
    entity->Position(place.value_or(point));
    if (IsActiveAndEnabled()) isOnSurface = place.has_value();
    return place.has_value();
}

float NavMeshAgent::RemainingDistance() const {
    float length = 0;
    for (size_t i = 1; i < corners.size(); ++i) length += glm::distance(corners[i - 1], corners[i]);
    return length;
}
Vector3 NavMeshAgent::SteeringTarget() const { return corners.size() > 1 ? corners[1] : entity->Position(); }

void NavMeshAgent::Update() {
    const Vector3 place = entity->Position();
    if (version != Navigation::Version() && MayLook()) {    // the ground has changed: perhaps under its feet
        const auto free = Navigation::Sample(place, Rescue);
        isOnSurface = free.has_value();
        if (free && glm::distance(*free, place) > 0.01f) entity->Position(*free);
        if (HasPath() && isOnSurface) Find();
        version = Navigation::Version();
    }
    if (!isOnSurface) {
        corners.clear();
        return;
    }
    if (corners.empty() || isStopped) return;
    corners[0] = entity->Position();    // somebody may have moved it
    float step = speed * Frame::deltaTime;
    const float rest = RemainingDistance() - stoppingDistance;
    step = std::min(step, std::max(rest, 0.0f));
    while (corners.size() > 1) {
        const float length = glm::distance(corners[0], corners[1]);
        if (length > step) {
            if (step > 0) corners[0] += (corners[1] - corners[0]) * (step / length);
            break;
        }
        step -= length;
        corners.erase(corners.begin());
    }
    entity->Position(corners[0]);
    if (RemainingDistance() <= stoppingDistance + 1e-3f) corners.clear();
}
