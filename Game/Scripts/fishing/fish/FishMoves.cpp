// How fish swim, when it is not their daily round that moves them.
#include "config/fishing/FishCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/fish/FishTasks.h"
#include "fishing/sea/FishingSceneController.h"

namespace {

/// Swims behind the nearest fish of a kind, each in its own place.
struct BDFishFollowTarget : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    virtual Vector3 PlaceBeside(const FishUnit& leader);

    string followTo;
    Ref<FishUnit> closestFish;
    float offsetX = 15, offsetY = 5;    // at most so far behind it, above or below
    // Drawn once when the task starts, so the fish keeps one place while its leader moves.
    Vector3 randomOffset{0};
};
/// Swims around it.
struct BDFishFollowTargetAround : BDFishFollowTarget {
    void OnActionStart() override;
    Vector3 PlaceBeside(const FishUnit& leader) override;
    // Half the side of the square around the leader from which a place is drawn.
    float range = 5;
};

struct BDFishGoBack : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    float rotateSpeed = 0;
};
/// Down and away.
struct BDFishRunaway : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    // The share of the remaining turn made at each update: 1 faces the goal at once, 0 keeps the
    // heading.
    float rotateSpeed = 0;
};
/// Its daily round.
struct BDFishSwimming : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    void OnUseSkill(const Ref<FishSkillParam>& param) override;
private:
    void Swim();
    // A moment on the Frame::time clock; 0 means it is not dazed.
    double dazedUntil = 0;
};

/// Looks at the rod.
struct BDFishFolowPoint : BaseFishingAct {
    TaskStatus OnActionUpdate() override;
};
// These three add nothing to their base but a name that a tree can use.
struct BDFishHooked : BDFishFolowPoint {};
struct BDFishSetPoint : BDFishFolowPoint {};
struct BDFishStay : BDFishFolowPoint {};
/// Turns to it little by little.
struct BDFishTakeBackHook : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    // The share of the remaining turn made in a second, since the update multiplies it by the
    // frame's time.
    float rotateSpeed = 0;
};

}    // namespace

DESCRIBE(BaseFishingAct, BaseStaticObjectAct);
// The fields listed here can be set in a tree's text, as in "followTo=Fish_1101 offsetX=3";
// closestFish and randomOffset are working state and stay out.
DESCRIBE(BDFishFollowTarget, BaseFishingAct, followTo, offsetX, offsetY);
DESCRIBE(BDFishFollowTargetAround, BDFishFollowTarget, range);
DESCRIBE(BDFishGoBack, BaseFishingAct, rotateSpeed);
DESCRIBE(BDFishRunaway, BaseFishingAct, rotateSpeed);
DESCRIBE(BDFishSwimming, BaseFishingAct);
DESCRIBE(BDFishFolowPoint, BaseFishingAct);
DESCRIBE(BDFishHooked, BDFishFolowPoint);
DESCRIBE(BDFishSetPoint, BDFishFolowPoint);
DESCRIBE(BDFishStay, BDFishFolowPoint);
DESCRIBE(BDFishTakeBackHook, BaseFishingAct, rotateSpeed);

static float AngleTo(Vector3 way) { return glm::degrees(std::atan2(way.y, way.x)); }
/// Some of the way from one angle to another, the shorter way round.
static float TurnTowards(float from, float to, float share) { return from + std::remainder(to - from, 360.0f) * Clamp01(share); }

void BaseFishingAct::OnActionStart() {
    fishUnit = As<FishUnit>(Target());
    // Paired with the removal in OnActionEnd, so a task that overrides either must call the base
    // too, or it hears no skills or goes on hearing them after its end.
    FishSkillModule->FishSkillEvent->AddListener(FishSkillEventName::OnUseSkill, {this, &BaseFishingAct::UseSkill});
}
void BaseFishingAct::OnActionEnd() {
    FishSkillModule->FishSkillEvent->RemoveListener(FishSkillEventName::OnUseSkill, {this, &BaseFishingAct::UseSkill});
}
void BaseFishingAct::UseSkill(Ref<FishSkillParam> param) {
    skillOwnerParam = param;
    OnUseSkill(param);
}
bool BaseFishingAct::IsGassed(const Ref<FishSkillParam>& param) const {
    // The range check comes last because it does more than ask: it tells the fish's tree and sends
    // it an event. A fish of the owner's own kind is turned away before that.
    return param->skillName == FishSkills::BoxPufferfishSkill && fishUnit && param->owner &&
           fishUnit->fishUnitId != param->owner->fishUnitId && FishSkillModule->CheckIsInSkillRange(param, fishUnit);
}
// Distance and step are measured flat, while z is taken over at once. At speed 3 and a frame of
// 0.02 s the step is 0.06; a fish nearer than that is put exactly on the place. This also keeps a
// length of zero out of the division.
bool BaseFishingAct::SwimTo(Vector3 place, float speed) const {
    const auto& body = fishUnit->unitTransform;
    const Vector2 way(place - body->Position());
    const float length = glm::length(way), step = speed * Frame::deltaTime;
    body->Position({length <= step ? Vector2(place) : Vector2(body->Position()) + way / length * step, place.z});
    return length <= step;
}
void FaceTowards(const FishUnit& fish, Vector3 place) {
    const Vector3 way = place - fish.unitTransform->Position();
    // On the spot itself there is no direction, and an angle of 0 would make the fish snap to the
    // right, so it keeps its heading.
    if (glm::length(Vector2(way)) > 1e-5f) fish.unitTransform->Rotation({0, 0, AngleTo(way)});
}

// ---- behind another fish

void BDFishFollowTarget::OnActionStart() {
    BaseFishingAct::OnActionStart();
    // The first number is zero or less, which puts the place behind the leader once it is
    // multiplied by the leader's direction.
    randomOffset = {Random(-offsetX, 0.0f), Random(-offsetY, offsetY), 0};
    if (!fishUnit) return;
    fishUnit->ChangeStatus(FishStatus::Stop);    // its own round waits
    fishUnit->PlaySwimAnim(true);
}
TaskStatus BDFishFollowTarget::OnActionUpdate() {
    // Looked up anew at each update, so the leader may change on the way.
    closestFish = fishUnit ? FishingModule->GetClosestFollowFish(followTo, fishUnit->entity) : nullptr;
    if (!closestFish || closestFish->isHooked) return TaskStatus::Failure;
    const Vector3 place = PlaceBeside(*closestFish);
    // Faces first: once SwimTo has put it on the place, there would be no direction left to read.
    FaceTowards(*fishUnit, place);
    SwimTo(place, 1.5f * float(fishUnit->FishUnitVO()->Speed));
    // Arriving is no end. The task runs until there is no leader or the leader is hooked.
    return TaskStatus::Running;
}
// Only the distance behind turns with the leader; the height stays upright. With the leader at (0,
// 0) heading 90 degrees and an offset of (-10, 2), the place is (0, -8).
Vector3 BDFishFollowTarget::PlaceBeside(const FishUnit& leader) {
    const float turn = glm::radians(leader.unitTransform->Rotation().z);
    return leader.unitTransform->Position() + Vector3(std::cos(turn), std::sin(turn), 0) * randomOffset.x +
           Vector3(0, randomOffset.y, 0);
}

void BDFishFollowTargetAround::OnActionStart() {
    // The base draws a place behind the leader, which the next line replaces with one on any side.
    BDFishFollowTarget::OnActionStart();
    randomOffset = {Random(-range, range), Random(-range, range), 0};
}
Vector3 BDFishFollowTargetAround::PlaceBeside(const FishUnit& leader) {
    const Vector3 middle = leader.unitTransform->Position();
    // SwimTo lands exactly on the place, so this holds at the next update if the leader has not
    // moved meanwhile. Then a new place is drawn.
    if (glm::distance(Vector2(middle + randomOffset), Vector2(fishUnit->unitTransform->Position())) < 1e-5f) {
        const float ahead = std::cos(glm::radians(leader.unitTransform->Rotation().z));
        // The new place lies on the side the leader heads for, in whole units: a draw of 3.7
        // becomes 3, or -3 when it heads left. With a range of 5 the height stays within about
        // 3.3.
        randomOffset = {std::copysign(std::floor(Random(0.0f, range)), ahead), Random(-range, range) / 1.5f, 0};
    }
    return middle + randomOffset;
}

// ---- away and home

void BDFishGoBack::OnActionStart() {
    BaseFishingAct::OnActionStart();
    // The status makes the path controller move the body; this task only waits for it to arrive.
    if (fishUnit) fishUnit->ChangeStatus(FishStatus::GoBack);
}
TaskStatus BDFishGoBack::OnActionUpdate() {
    if (!fishUnit) return TaskStatus::Failure;
    // Both are local places, so moving the fish's parent does not disturb the comparison.
    if (glm::distance(fishUnit->unitTransform->localPosition, fishUnit->PathController()->originPathPosition) > 1e-5f)
        return TaskStatus::Running;
    fishUnit->isOnFreed = fishUnit->hideCircle = false;
    return TaskStatus::Success;
}

void BDFishRunaway::OnActionStart() {
    BaseFishingAct::OnActionStart();
    if (!fishUnit) return;
    fishUnit->ChangeStatus(FishStatus::Stop);    // or its round would pull it the other way
    fishUnit->PlaySwimAnim(true);
}
TaskStatus BDFishRunaway::OnActionUpdate() {
    if (!fishUnit) return TaskStatus::Failure;
    const auto& body = fishUnit->unitTransform;
    Vector3 place = fishUnit->entity->Parent()->Position() + Vector3(10, -10, 0);
    // The sea bed is the lowest it may go, when there is a scene to ask.
    if (auto sea = FishingSceneController::Instance()) place.y = std::max(place.y, sea->seaBed->Position().y);
    const Vector3 way = place - body->Position();
    body->localRotation = {0, 0, TurnTowards(body->localRotation.z, AngleTo(way), rotateSpeed)};
    // It moves straight to the place at twice its listed speed, whatever its heading, so a slow
    // turn does not bend its way.
    return SwimTo(place, 2 * float(fishUnit->FishUnitVO()->Speed)) ? TaskStatus::Success : TaskStatus::Running;
}

// ---- as ever

void BDFishSwimming::OnActionStart() {
    BaseFishingAct::OnActionStart();
    // Clears what an earlier run of this task may have left.
    dazedUntil = 0;
    if (fishUnit) Swim();
}
void BDFishSwimming::Swim() { fishUnit->ChangeStatus(fishUnit->IsStatic() ? FishStatus::Static_Swimming : FishStatus::Swimming); }
TaskStatus BDFishSwimming::OnActionUpdate() {
    // The first test keeps a fish that is not dazed from being given its status again at each
    // update.
    if (dazedUntil > 0 && Frame::time >= dazedUntil) {
        dazedUntil = 0;
        Swim();
    }
    return TaskStatus::Running;
}
void BDFishSwimming::OnUseSkill(const Ref<FishSkillParam>& param) {
    if (!IsGassed(param)) return;
    // Fresh gas replaces the old end: 4 seconds from 10 last until 14, and a second cloud at 12
    // makes it 16.
    dazedUntil = Frame::time + param->duration;
    // Larger fish keep their status, so only their animation changes.
    if (fishUnit->FishType() == FishType::Small) fishUnit->ChangeStatus(FishStatus::Stop);
    fishUnit->PlayIdleAnim(true);
}

// ---- facing the rod

TaskStatus BDFishFolowPoint::OnActionUpdate() {
    if (fishUnit && FishingModule->baseThrowPoint) FaceTowards(*fishUnit, FishingModule->baseThrowPoint->Position());
    return TaskStatus::Running;
}
void BDFishTakeBackHook::OnActionStart() {
    BaseFishingAct::OnActionStart();
    if (fishUnit) FishingModule->OnStopStruggle(fishUnit);
}
TaskStatus BDFishTakeBackHook::OnActionUpdate() {
    if (!fishUnit || !FishingModule->baseThrowPoint) return TaskStatus::Running;
    const auto& body = fishUnit->unitTransform;
    // With a rotateSpeed of 2 and a frame of 0.02 s it makes 4 percent of the turn: 3.6 degrees of
    // 90, then less each time.
    body->Rotation({0, 0,
        TurnTowards(body->Rotation().z, AngleTo(FishingModule->baseThrowPoint->Position() - body->Position()),
            rotateSpeed * Frame::deltaTime)});
    return TaskStatus::Running;
}
