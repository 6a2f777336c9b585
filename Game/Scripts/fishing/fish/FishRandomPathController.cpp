/*
 * Moves a fish's body through the water and turns its figure to match, both according to
 * fishStatus. InitPath lays out the round and remembers home, and ChangeSpeed sets the pace for a
 * status. FixedUpdate then adjusts the speed and takes one step, during which Swim, Struggle and
 * Rest may change the status themselves. LateUpdate reads the resulting place to choose a heading,
 * and only then bends the figure and shows the stars. fishUnit must be set before any of this,
 * since even the area is reached through it.
 */
#include "fishing/fish/FishRandomPathController.h"
#include "config/fishing/FishCfg.h"
#include "figures/SkeletonAnimation.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/fish/FishUnit.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "graphics/Particles.h"
#include "physics/Physics2D.h"

DESCRIBE(FishRandomPathController, BaseObject, pathLength);

Ref<FishGroupArea> FishRandomPathController::Area() const {
    // The fish does not keep its area alive, so it is asked for anew each time and may be gone.
    const auto area = fishUnit->ownArea.Lock();
    return area && area->usePointPath ? area : nullptr;
}

// ---- its ways

void FishRandomPathController::InitPath() {
    constexpr int Points = 50, Tries = 50;
    pathPoints.Clear();
    pathCurrentIndex = 0;
    // Stored before the area is checked, so a fish without one still has a home to compare with.
    originPathPosition = entity->localPosition;
    const auto area = Area();
    if (!area) return;
    // Area points are brought into the body's own coordinates by taking off the place of the fish,
    // its parent.
    const Vector3 own = fishUnit->entity->localPosition;
    Vector3 last = originPathPosition;
    // At most 50 points, so the default pathLength of 100 gives 50.
    while (pathPoints.Count() < std::min(Points, pathLength)) {
        Vector3 next = last;
        // next starts at last, a distance of 0, so at least one draw is made even when inRadius is
        // 0. After 50 tries the latest draw is taken, though it may be too near.
        for (int i = 0; i < Tries && glm::distance(next, last) < std::max(inRadius, 0.01f); ++i)
            next = Vector3(area->RandomPoint(), 0) - Vector3(own.x, own.y, 0);
        pathPoints.Add(last = next);
    }
}

/// It dives, to one side and the other. At the ground it goes along, and before the shore it turns back.
void FishRandomPathController::GenerateStrugglePath() {
    strugglePathPoints.Clear();
    strugglePathCurrentIndex = 0;
    // Turns local places into world ones for the physics query, which holds while the parent is
    // only shifted, not turned or scaled.
    const Vector3 offset = entity->Position() - entity->localPosition;
    const auto area = Area();
    Vector3 last = entity->localPosition;
    // Without an area the list stays empty, and Struggle then stands still.
    for (int i = 0; area && i < area->strugglePointCount; ++i) {
        // To the left it goes only half to all of the distance: a draw of 4 with a side of -0.5
        // gives -2.
        const float side = Random(0, 2) ? 1 : Random(-1.0f, -0.5f);
        Vector3 next = last + Vector3(side * Random(inRadius, outRadius), -Random(0.0f, outRadius), 0);
        // Holds next by reference, so the second call tests the point as already corrected.
        auto isInGround = [&] {
            return Physics2D::OverlapPoint(Vector2(next + offset)).Any([](auto& ground) {
                return ground->entity->tag == "FishingObstacle";
            });
        };
        if (isInGround()) next.y = last.y;
        // Still in the ground when level, it is sent to the right: from 5, a point at 2 becomes 8.
        if (isInGround()) next.x = last.x + std::abs(next.x - last.x);
        strugglePathPoints.Add(last = next);
    }
}

// ---- how fast

void FishRandomPathController::SpeedUpTo(float goal, float seconds) {
    wantedSpeed = goal;
    // From 0 to 6 in 0.3 s is a change of 20 a second, or 0.4 in a step of 0.02 s. It starts from
    // the present speed, so a caller that wants a standing start sets speed to 0 first.
    speedChange = std::abs(goal - speed) / seconds;
}
void FishRandomPathController::ChangeSpeed() {
    const auto row = fishUnit->FishUnitVO();
    // Ends a change begun under the last status, which would go on pulling at the new speed.
    speedChange = 0;
    switch (fishStatus) {
    // Drawn again at each point of the round, but used only when randomSpeed is set.
    case Swimming: speed = Random(0.5f, 1.0f) * fishUnit->Speed(); break;
    case Stop:
    case OnHook:
    case HookedSuccess: speed = 0; break;
    case CatchHook: speed = float(row->CatchSpeed); break;
    case Struggling:
        speed = 0;
        SpeedUpTo(row->GetStruggleSpeed(), 0.3f);
        break;
    case StartStruggle:
        speed = 0;
        SpeedUpTo(row->GetStruggleSpeed(), 1);
        break;
    case BeforeStopStruggle:
    case StopStruggle:
    // It slows down from whatever speed it has, within a second, and Struggle waits for the 0.
    case Died: SpeedUpTo(0, 1); break;
    case GoBack: speed = fishUnit->IsStatic() ? float(row->CatchSpeed) : fishUnit->Speed(); break;
    case Static_Swimming: speed = 1; break;
    case None:
    case Static_Stop: break;
    }
}
void FishRandomPathController::ChangeStatusHandler() {
    if (fishStatus == StopStruggle) {
        hasStars = true;
        FishingModule->OnStopStruggle(fishUnit);
    } else if (fishStatus == Struggling) {
        // The path is made afresh from the present place before the others are told of the fight.
        GenerateStrugglePath();
        FishingModule->OnStartStruggle(fishUnit);
    }
}

// ---- each step

void FishRandomPathController::Approach(Vector3 goal, float pace) {
    Vector3& place = entity->localPosition;
    const Vector3 way = goal - place;
    const float length = glm::length(way), step = pace * Frame::deltaTime;
    // The last step lands on the goal itself, with no rounding left over. Swim and Struggle
    // compare places with ==, and would never see an arrival otherwise.
    place = length <= step ? goal : place + way / length * step;
}
void FishRandomPathController::FixedUpdate() {
    if (!Area()) return;
    if (speedChange > 0) {
        const float step = speedChange * Frame::deltaTime;
        // The clamp makes the last change as small as what is missing, so the speed does not swing
        // around its goal.
        speed += std::clamp(wantedSpeed - speed, -step, step);
    }
    switch (fishStatus) {
    case Swimming: Swim(randomSpeed ? speed : fishUnit->Speed()); break;
    case Static_Swimming: Swim(speed); break;
    case CatchHook:
        // The hook's place is a world one, while Approach works in the parent's coordinates.
        if (auto& hook = FishingModule->hookedHookTransform) Approach(entity->Parent()->ToLocal(hook->Position()), speed);
        break;
    case Struggling:
    case BeforeStopStruggle: Struggle(); break;
    case StopStruggle:
    case OnHook:
    case Died:
    case HookedSuccess:
        // Set anew at each step, so the body goes wherever the rod's hook goes.
        if (auto sea = FishingSceneController::Instance()) entity->Position(sea->fishingRod->rodHook->Position());
        break;
    case GoBack: Approach(originPathPosition, speed); break;
    case None:
    case Stop:
    case StartStruggle:
    case Static_Stop: break;
    }
}
void FishRandomPathController::Swim(float pace) {
    if (pathPoints.IsEmpty()) return;
    if (entity->localPosition == pathPoints[pathCurrentIndex]) {
        if (fishStatus == Static_Swimming) {
            // Rest changes the status before it waits, which keeps the following steps from
            // starting another rest.
            StartRoutine(Rest());
            return;
        }
        // After the last point it begins again at the first.
        pathCurrentIndex = (pathCurrentIndex + 1) % pathPoints.Count();
        ChangeSpeed();
    }
    Approach(pathPoints[pathCurrentIndex], pace);
}
Routine FishRandomPathController::Rest() {
    fishStatus = Static_Stop;
    fishUnit->PlayIdleAnim(true);
    co_await Seconds(float(Random(5, 10)));
    // Something else gave it a status while it rested, and that one must stand.
    if (fishStatus != Static_Stop) co_return;
    fishUnit->PlaySwimAnim(true);
    // Without moving on, Swim would find it still at the same point and send it to rest again.
    pathCurrentIndex = (pathCurrentIndex + 1) % pathPoints.Count();
    fishStatus = Static_Swimming;
    ChangeSpeed();
}
void FishRandomPathController::Struggle() {
    // Makes up for a path that was never made or has been cleared.
    if (strugglePathPoints.IsEmpty()) GenerateStrugglePath();
    if (strugglePathPoints.IsEmpty()) return;
    if (fishStatus == BeforeStopStruggle && speed <= 0) return fishUnit->ChangeStatus(StopStruggle);    // it gets no further
    const int last = strugglePathPoints.Count() - 1;
    if (entity->localPosition == strugglePathPoints[strugglePathCurrentIndex]) {
        if (strugglePathCurrentIndex == last) return fishUnit->ChangeStatus(StopStruggle);
        // The last leg is swum while slowing down. With five points, arriving at index 3 makes 4
        // the goal and starts the braking.
        if (++strugglePathCurrentIndex == last) fishUnit->ChangeStatus(BeforeStopStruggle);
    }
    Approach(strugglePathPoints[strugglePathCurrentIndex], speed);
}

// ---- where it looks

Vector3 FishRandomPathController::LooksAt() const {
    auto towards = [this](const Ref<Entity>& target) { return target ? target->Position() - entity->Position() : Vector3(0); };
    auto pointOf = [this](const List<Vector3>& points, int index) {
        return points.IsEmpty() ? Vector3(0) : points[index] - entity->localPosition;
    };
    switch (fishStatus) {
    case Swimming:
    case Static_Swimming: return pointOf(pathPoints, pathCurrentIndex);
    case CatchHook: return towards(FishingModule->hookedHookTransform);
    case Struggling:
        // No direction means that LateUpdate leaves the heading alone while the rod drags it.
        if (auto sea = FishingSceneController::Instance(); sea && sea->fishingRod->isDragging) return Vector3(0);
        [[fallthrough]];
    case BeforeStopStruggle: return pointOf(strugglePathPoints, strugglePathCurrentIndex);
    case StopStruggle:
    case Static_Stop: return {facing < 0 ? -1 : 1, 0, 0};
    case OnHook:
    case Died:
    case HookedSuccess: return towards(FishingModule->baseThrowPoint);
    case GoBack: return originPathPosition - entity->localPosition;
    case None:
    case Stop:
    case StartStruggle: return Vector3(0);
    }
    return Vector3(0);
}
void FishRandomPathController::LateUpdate() {
    if (Area())
        if (const Vector3 way = LooksAt(); way.x != 0) entity->localRotation.z = glm::degrees(std::atan2(way.y, way.x));
    // Comes after the heading is set, because the figure's angle is worked out against it.
    TurnFigure();
    if (hasStars) ShowStars();
}
// The 0 makes it a direction, which is turned but not shifted.
static Vector3 Turned(Vector3 way, float degrees) { return Vector3(TurnOf({0, 0, degrees}) * Vector4(way, 0)); }
/// Its figure follows like one of paper: it turns round, and never swims on its back.
void FishRandomPathController::TurnFigure() {
    constexpr float Rates[] = {5, 4, 4, 3};    // the larger, the slower
    constexpr float Thinnest = 0.08f;
    // FishType is used as an index, so its values must stay within the four rates.
    const float share = Clamp01(Rates[int(fishUnit->FishType())] * Frame::deltaTime),
                heading = glm::radians(entity->localRotation.z), ahead = std::cos(heading);
    // An even change, unlike the easing below: with a rate of 5 and a frame of 0.02 s it is 0.2,
    // so a full turn from 1 to -1 takes ten frames. Close to straight up or down the side is kept.
    if (std::abs(ahead) > 1e-3f) facing = std::clamp(facing + (ahead < 0 ? -2 : 2) * share, -1.0f, 1.0f);
    // Folds the heading into -90 to 90: both 10 and 170 become 10, and the side is left to facing.
    pitch += (glm::degrees(std::asin(std::sin(heading))) - pitch) * share;
    const auto& figure = fishUnit->avatar;
    // In the middle of its turn the figure keeps a little width instead of vanishing.
    const float width = facing < 0 ? std::min(facing, -Thinnest) : std::max(facing, Thinnest);
    figure->localScale.x = width;
    // The body's own rotation is taken off, as the figure hangs below it. At a heading of 170 the
    // pitch settles at 10 and the figure stands at -10; mirrored, its nose then points to 170.
    figure->localRotation.z = (facing < 0 ? -pitch : pitch) - entity->localRotation.z;

    hanging += ((fishUnit->isHooked ? 1 : 0) - hanging) * share;
    const auto& hook = FishingModule->hookedHookTransform;
    // Set before the early return, so a fish that hangs no longer is back in its place.
    figure->localPosition = Vector3(0);
    if (hanging < 0.01f || !hook) return;
    const Vector3 mouth = fishUnit->hookPoint->localPosition * Vector3(width, 1, 0);
    // Both are brought into the body's coordinates. At a hanging of 1 the mouth lies on the hook;
    // below that the figure is part of the way there.
    figure->localPosition =
        (Turned(hook->localPosition, -entity->localRotation.z) - Turned(mouth, figure->localRotation.z)) * hanging;
}

/// One that is tired sees stars. There is one ring of them, for the fish on the hook.
void FishRandomPathController::ShowStars() {
    const auto sea = FishingSceneController::Instance();
    if (!sea) return;
    const auto& stars = sea->starAroundParticle;
    // When this turns false the ring is stopped once, and LateUpdate does not call again, so this
    // fish leaves the ring to the next.
    hasStars = fishStatus == StopStruggle || fishStatus == OnHook;
    if (hasStars) {
        stars->entity->Position(fishUnit->headEffect->Position());
        stars->Play();
    } else stars->Stop(true);
}
void FishRandomPathController::OnEnable() {
    BaseObject::OnEnable();
    steppedPlace.Begin(entity.Get());
}
void FishRandomPathController::OnDisable() {
    BaseObject::OnDisable();
    steppedPlace.End();
    fishStatus = fishStatus == Static_Stop ? Static_Swimming : fishStatus;    // its rest has ended with its routine
    // Only the fish that has the stars may stop them, since the ring is shared.
    if (auto sea = FishingSceneController::Instance(); hasStars && sea) sea->starAroundParticle->Stop(true);
    hasStars = false;
}
