/*
 * Draws the fishing line, either as a simulated rope or as a straight stroke between two points.
 * The base shows the line at a cast, hides it when it breaks, and turns places in the world into
 * places relative to the parent. For the rope, FixedUpdate moves the points and Update only draws
 * them, while the straight line is set anew in each Update.
 */
#include "fishing/rod/FishingLines.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishUnit.h"
#include "graphics/Lines.h"

DESCRIBE(BaseFishingLine, BaseObject, originColor);
DESCRIBE(FishingRealRope, BaseFishingLine, m_SegmentNumber, m_SegmentLength, m_Gravity, m_LoopTimes, rod, hook, ropeColor);
DESCRIBE(FishingRodLine, BaseFishingLine, rodPoint, hookPoint, point1, point2);

void BaseFishingLine::OnAwake() {
    BaseObject::OnAwake();
    m_Line = GetComponent<LineRenderer>();
    m_Line->isWorld = false;
}
void BaseFishingLine::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnThrowingForward, {this, [this] { EnableLine(true); }});
    Listen(FishingModule->FishingEvent, FishingEventName::OnDisconnectFishingLine,
        {this, [this](const Ref<FishUnit>&) { EnableLine(false); }});
}
void BaseFishingLine::EnableLine(bool isOn) { m_Line->Enabled(isOn); }
// Only the parent's position is taken off, so this counts on a parent that is neither turned nor
// scaled.
Vector2 BaseFishingLine::PlaceOf(const Ref<Entity>& end) const { return Vector2(end->Position() - entity->Parent()->Position()); }
void BaseFishingLine::SetColor(Color color) { m_Line->startColor = m_Line->endColor = color; }

void FishingRealRope::OnAwake() {
    BaseFishingLine::OnAwake();
    ResetProperty();
}
void FishingRealRope::ResetProperty() {
    const Vector2 start = PlaceOf(rod);
    points.Clear();
    for (int i = 0; i < m_SegmentNumber; ++i) points.Add(start + Vector2(m_SegmentLength * float(i), 0));
    // Both lists start out equal, which means that no point has any speed at first.
    m_PreviosPoints = points;
}
void FishingRealRope::FixedUpdate() {
    const int last = points.Count() - 1;
    points[0] = PlaceOf(rod);
    points[last] = PlaceOf(hook);
    for (int i = 1; i <= last; ++i) {
        const Vector2 now = points[i];
        // Speed is not stored: a point repeats the way it made in the last step, less gravity. At
        // a step of 0.02 and a gravity of 8 that is 0.0032 downwards.
        points[i] += now - m_PreviosPoints[i] - Vector2(0, m_Gravity * Frame::deltaTime * Frame::deltaTime);
        m_PreviosPoints[i] = now;
    }
    for (int pass = 0; pass < int(m_LoopTimes); ++pass)
        for (int i = 0; i < last; ++i) {
            const Vector2 gap = points[i + 1] - points[i];
            const float length = glm::length(gap);
            // Two points in one place have no direction to be pushed in, and the division below
            // would be by zero.
            if (length < 1e-6f) continue;
            // Each side takes half of the error: a gap of 0.14 with a segment length of 0.1 moves
            // both points by 0.02. The ends are not moved, so what is left beside them is worked
            // off in later passes.
            const Vector2 correction = gap * ((length - m_SegmentLength) / length / 2);
            if (i > 0) points[i] += correction;
            if (i + 1 < last) points[i + 1] -= correction;
        }
}
/// Draws it with both ends where they are in this picture: its points only move in steps.
void FishingRealRope::Update() {
    const Vector2 atRod = PlaceOf(rod) - points[0], atHook = PlaceOf(hook) - points.Last();
    const float last = float(points.Count() - 1), depth = hook->Position().z;
    m_Line->points.Clear();
    // The number of points already added serves as the index. Of 15 points the first takes the
    // whole offset at the rod, the middle one half of each, and the last the whole offset at the
    // hook.
    for (auto& point : points)
        m_Line->points.Add(Vector3(point + Lerp(atRod, atHook, float(m_Line->points.Count()) / last), depth));
    SetColor(FishingModule->HasHookFish() ? ropeColor.Evaluate(FishingModule->StrengthPercent()) : originColor);
}

void FishingRodLine::Update() {
    const Vector3 origin = entity->Parent()->Position();
    rodPoint->localPosition = point1->Position() - origin;
    hookPoint->localPosition = point2->Position() - origin;
    m_Line->points = {rodPoint->localPosition, hookPoint->localPosition};
    const auto fish = FishingModule->GetHookedFish();
    // A struggling fish turns the line from white to red: at a strength of 0.25 the colour is (1,
    // 0.75, 0.75).
    const float calm = 1 - FishingModule->StrengthPercent();
    SetColor(fish && fish->isStruggling ? Color(1, calm, calm) : originColor);
}
