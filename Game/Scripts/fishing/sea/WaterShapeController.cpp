/*
 * Simulates the surface of the sea as a chain of damped springs and draws a picture along it. In
 * each physics step every spring is pulled towards its resting height and writes its height into
 * the outline; then neighbours exchange speed, which takes effect in the next step. Hook and wind
 * only add speed. Spring i of the list belongs to outline point i + 1, as point 0 is the lower
 * left corner. When the view moves, the chain jumps by whole points and its waves are shifted back
 * by as many.
 */
#include "fishing/sea/WaterShapeController.h"
#include "core/Whim.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "graphics/Camera.h"
#include "physics/Physics2D.h"

DESCRIBE(WaterShape, Renderer, size, edge, edgeHeight, edgeRise, shore);
DESCRIBE(WaterSpring, BaseObject);
DESCRIBE(WaterShapeController, BaseObject, spriteShapeController, wavePointPref, wavePoints, CorsnersCount, WavesCount,
    springStiffness, dampening, spread);

void WaterShape::Draw(DrawList& list, const Brush& brush) {
    constexpr int Pieces = 3;    // straight ones, from one point to the next
    Brush own = brush;
    own.pixels = Sprite::SceneScale() * edge->pixelsPerUnit;
    // The height follows a cubic Bezier curve: its control points are the two ends plus their
    // tangents. The horizontal place is interpolated in a straight line, so only the y of a
    // tangent matters here.
    auto heightAt = [](const ShapePoint& a, const ShapePoint& b, float t) {
        const float u = 1 - t, from = a.position.y, to = b.position.y;
        return from * u * u * u + (from + a.rightTangent.y) * 3 * u * u * t + (to + b.leftTangent.y) * 3 * u * t * t +
               to * t * t * t;
    };
    // The first and the last point are lower corners, so the last pair drawn ends one before the
    // last. Adding on the left instead of subtracting from size() keeps a very short outline from
    // wrapping round.
    for (size_t i = 1; i + 2 < spline.size(); ++i)
        for (int piece = 0; piece < Pieces; ++piece) {
            const float from = float(piece) / Pieces, to = float(piece + 1) / Pieces;
            const auto &a = spline[i], &b = spline[i + 1];
            auto place = [&](float t) { return Vector2(Lerp(a.position.x, b.position.x, t), heightAt(a, b, t) + edgeRise); };
            const Vector2 left = place(from), right = place(to), down(0, edgeHeight);
            if (left.x + brush.matrix[3].x < shore) continue;
            // Maps a piece into the middle third of the picture: the first piece runs from 1/3 to
            // 4/9, the last one ends at 2/3.
            const float u = (1 + from) / 3, v = (1 + to) / 3;
            list.Add(own, edge, {left - down, left, right, right - down}, {{u, 0}, {u, 1}, {v, 1}, {v, 0}});
        }
}

// ---- one point

void WaterSpring::Init(const Ref<WaterShape>& shape) {
    // This relies on the points being created in order under an empty parent: sibling 0 is outline
    // point 1, the upper left corner.
    waveIndex = entity->SiblingIndex() + 1;
    spriteShapeController = shape;
    velocity = 0;
    height = target_height = entity->localPosition.y;
}
void WaterSpring::WaveSpringUpdate(float stiffness, float slow) {
    height = entity->localPosition.y;
    // With stiffness 0.1 and dampening 0.03, a still point 1 above rest gets speed -0.1 and sinks
    // to 0.9; in the next step the force is -0.087, the speed -0.187 and the height 0.713. No time
    // is multiplied in, so the constants hold for one length of physics step only.
    force = -stiffness * (height - target_height) - slow * velocity;
    velocity += force;
    entity->localPosition.y += velocity;
}
void WaterSpring::WavePointUpdate() {
    if (auto shape = spriteShapeController.Lock()) shape->spline[size_t(waveIndex)].position.y = entity->localPosition.y;
}

// ---- all of them

void WaterShapeController::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnHookTouchedWater, {this, &WaterShapeController::OnHookTouchedWater});
    StartRoutine(BeginAnew());
}
Routine WaterShapeController::BeginAnew() {
    // While the list is empty, FixedUpdate and LateUpdate return early, so nobody touches springs
    // that are about to be destroyed.
    springs.Clear();
    co_await NextFrame();
    // They must be gone at once, since Init counts siblings. The loop runs over a copy because
    // destroying changes the children.
    for (auto& point : List(wavePoints->Children())) point->DestroyNow();
    SetWaves();
}

void WaterShapeController::SetWaves() {
    auto& spline = spriteShapeController->spline;
    const Vector2 half = spriteShapeController->size / 2.0f;
    if (spline.empty())
        for (auto corner : {-half, Vector2(-half.x, half.y), half, Vector2(half.x, -half.y)})
            spline.push_back({Vector3(corner, 0)});
    // Only the corners remain, so that a repeated call does not add waves to the old ones.
    spline.erase(spline.begin() + CorsnersCount, spline.end() - CorsnersCount);
    const Vector3 left = spline[1].position, right = spline[2].position;
    // Inserting from right to left at one and the same place leaves them in order from left to
    // right. Three waves between -2 and 2 go in as 1, 0, -1.
    for (int i = WavesCount; i > 0; --i)
        spline.insert(
            spline.begin() + CorsnersCount, {{left.x + (right.x - left.x) / float(WavesCount + 1) * float(i), left.y, left.z}});
    springs.Clear();
    // The two upper corners swing as well, hence two more springs than waves.
    for (int i = 1; i <= WavesCount + 2; ++i) {
        Smoothen(spline, i);
        const auto point = Instantiate(wavePointPref, wavePoints);
        point->localPosition = spline[size_t(i)].position;
        springs.Add(point->GetComponent<WaterSpring>());
        springs.Last()->Init(spriteShapeController);
    }
    spriteShapeController->Redraw();
}
/// Its outline passes straight on from the point before to the point after.
void WaterShapeController::Smoothen(std::vector<ShapePoint>& spline, int index) {
    const auto place = [&](int i) { return spline[size_t(i)].position; };
    // An upper corner takes itself for the neighbour it lacks, because the next point would be a
    // lower corner and bend the surface down. One distance is then 0, and so is the tangent.
    const Vector3 own = place(index), before = index < 2 ? own : place(index - 1),
                  after = index - 1 > WavesCount ? own : place(index + 1), way = after - before;
    const float scale = 0.33f * std::min(glm::distance(own, before), glm::distance(own, after)), length = glm::length(way);
    const Vector3 tangent = length > 0 ? way / length * scale : Vector3(0);
    spline[size_t(index)].leftTangent = -tangent;
    spline[size_t(index)].rightTangent = tangent;
}

void WaterShapeController::FixedUpdate() {
    if (springs.IsEmpty()) return;
    constexpr float Ripples = 0.04f, Swell = 0.006f;    // how often the wind moves a point; how much
    {
        const Whim whim;
        if (Random(0.0f, 1.0f) < Ripples) Splash(Random(0, springs.Count()), Random(-Swell, Swell));
    }
    for (auto& spring : springs) {
        spring->WaveSpringUpdate(springStiffness, dampening);
        spring->WavePointUpdate();
    }
    UpdateSprings();
    spriteShapeController->Redraw();
}
void WaterShapeController::UpdateSprings() {
    for (int i = 0; i < springs.Count(); ++i) {
        // Heights are those from before this step's move and do not change here, so the order
        // along the chain has no influence. At spread 0.006 a point 1 above its neighbour gives it
        // 0.006 of speed and loses as much.
        if (i > 0) springs[i - 1]->velocity += spread * (springs[i]->height - springs[i - 1]->height);
        if (i < springs.Count() - 1) springs[i + 1]->velocity += spread * (springs[i]->height - springs[i + 1]->height);
    }
}
void WaterShapeController::Splash(int index, float speed) {
    // A hook beyond either end of the chain gives an index outside it and makes no wave.
    if (index >= 0 && index < springs.Count()) springs[index]->velocity += speed;
}

float WaterShapeController::Spacing() const { return spriteShapeController->size.x / float(WavesCount + 1); }
int WaterShapeController::PointAt(float x) const {
    // Counted from the left end, in the same way as the list of springs. With a width of 10 and 4
    // waves the spacing is 2, so 1 to the right of the middle is (1 + 5) / 2 = point 3.
    return int(std::lround((x - entity->Position().x + spriteShapeController->size.x / 2) / Spacing()));
}

void WaterShapeController::OnHookTouchedWater() {
    constexpr float Speed = 0.12f;
    const auto& hook = FishingModule->hookTransform;
    if (!hook) return;
    const bool isFalling = hook->GetComponent<Rigidbody2D>()->velocity.y < 0;    // else it is pulled out
    Splash(PointAt(hook->Position().x), isFalling ? -Speed : Speed);
}

/// By whole points, so that each wave stays where it is.
void WaterShapeController::LateUpdate() {
    const auto camera = Camera::Main();
    if (!camera || springs.IsEmpty()) return;
    const int steps = int(std::lround((camera->entity->Position().x - entity->Position().x) / Spacing()));
    if (steps == 0) return;
    entity->localPosition.x += float(steps) * Spacing();
    // A copy of the old state, since the loop below overwrites heights that later points may still
    // need.
    std::vector<std::pair<float, float>> waves;
    for (auto& spring : springs) waves.push_back({spring->entity->localPosition.y, spring->velocity});
    for (int i = 0; i < springs.Count(); ++i) {
        // After 2 steps to the right, point 0 takes over the wave of point 2, and the last two,
        // which have nobody to take from, begin at rest.
        const int from = i + steps;
        const bool isKnown = from >= 0 && from < springs.Count();
        springs[i]->entity->localPosition.y = isKnown ? waves[size_t(from)].first : springs[i]->target_height;
        springs[i]->velocity = isKnown ? waves[size_t(from)].second : 0;
        springs[i]->WavePointUpdate();
    }
    spriteShapeController->Redraw();
}
