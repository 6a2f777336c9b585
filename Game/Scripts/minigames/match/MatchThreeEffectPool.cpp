/*
 * Plays the short effects over the match board and takes each from a pool kept for its template.
 * Take spawns and places an effect, and the caller then gives it its text, picture or path. From
 * there it runs by itself: OnEnable resets its age, and Update starts the particles, passes the
 * progress to OnPlay and hides the object at the end. ShootToolEffect chooses the effects for a
 * tool that goes off.
 */
#include "minigames/match/MatchThreeEffectPool.h"
#include "graphics/Particles.h"
#include "minigames/match/MatchThreeItem.h"
#include "pools/EngineObjectPool.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(MatchThreeEffectObject, BaseObject, duration);
DESCRIBE(MatchThreeLineToEffectObject, MatchThreeEffectObject, (lineParent), bow);
DESCRIBE(MatchThreeRemoveLineToEffectObject, MatchThreeLineToEffectObject, icon, (cubePts));
DESCRIBE(MatchThreeLightLineToEffectObject, MatchThreeEffectObject, lineParent);
DESCRIBE(ScoreEffect, MatchThreeEffectObject, scoreLabel);
DESCRIBE(MatchThreeEffectPool, BaseObject, effectParent, tipEffect, removeEffect, verticalBombEffect, horizontalBombEffect,
    rangeBombEffect, wRangeEffect, ligthBallStartEffect, feastEffect, lineToEffect, removeLineToEffect, bounceBombEffect,
    lightLineToEffect, scoreEffect);

void MatchThreeEffectObject::OnAwake() {
    BaseObject::OnAwake();
    particleSystems = FindComponents<ParticleSystem>(true);
    // Set once on awake, so an effect keeps its seed when it is used again.
    for (auto& sparks : particleSystems) sparks->seed = entity->SiblingIndex() + 1;    // each its own way
}
void MatchThreeEffectObject::OnEnable() {
    BaseObject::OnEnable();
    // An effect from the pool still has the age of its last use; without this it would skip its
    // particles and could hide at once.
    age = 0;
}
void MatchThreeEffectObject::Update() {
    if (!age)
        for (auto& sparks : particleSystems) sparks->Play();    // by now it has its place and colour
    age += Frame::deltaTime;
    // The progress stays at 1 while the last particles fly, so OnPlay has to bear being called
    // with 1 repeatedly.
    OnPlay(std::min(age / duration, 1.0f));
    if (age >= duration && !particleSystems.Any([](auto& sparks) { return sparks->IsAlive(); })) entity->SetActive(false);
}

void MatchThreeLineToEffectObject::PlayLineTo(Vector3 from, Vector3 to) {
    // Both ends are taken into the space of the parent, because OnPlay writes a local position.
    start = Vector2(entity->Parent()->ToLocal(from));
    end = Vector2(entity->Parent()->ToLocal(to));
    // The last flight hid this part on arrival, so a reused effect must show it again.
    if (lineParent) lineParent->SetActive(true);
    OnPlay(0);
}
void MatchThreeLineToEffectObject::OnPlay(float factor) {
    // The way turned by a right angle, as long as the way times bow: (3, 4) gives (4, -3) before
    // the factor.
    const Vector2 way = end - start, side = Vector2(way.y, -way.x) * bow;
    // Starts and ends gently: a quarter of the time covers about 0.16 of the way, half the time
    // covers half.
    const float t = factor * factor * (3 - 2 * factor);
    // The last factor is 0 at both ends and 1 halfway, so a bow of 0.2 on a way of 100 swings out
    // by 20 in the middle.
    entity->localPosition = Vector3(start + way * t + side * (4 * t * (1 - t)), 0);
    if (factor >= 1 && lineParent) lineParent->SetActive(false);
}
void MatchThreeRemoveLineToEffectObject::PlayRemoveLineTo(const Ref<Sprite>& picture, Color color, Vector3 from, Vector3 to) {
    icon->sprite = picture;
    if (cubePts) cubePts->startColor = color;
    PlayLineTo(from, to);
}
void MatchThreeLightLineToEffectObject::PlayLineTo(Vector3 from, Vector3 to, float seconds) {
    const Vector2 way = Vector2(entity->Parent()->ToLocal(to)) - Vector2(entity->Parent()->ToLocal(from));
    duration = seconds;
    lineParent->rect->Size({glm::length(way), lineParent->rect->Size().y});
    entity->localRotation = {0, 0, glm::degrees(std::atan2(way.y, way.x))};
    OnPlay(0);
}
void MatchThreeLightLineToEffectObject::OnPlay(float factor) {
    // Factor times duration is the time gone by, so a ray reaches full length after 0.15 seconds
    // however long it lasts. With a duration of 1.2 that is at a factor of 0.125.
    lineParent->localScale = {Clamp01(factor * duration / 0.15f), 1, 1};
}
void ScoreEffect::SetScore(int score, Color color) {
    scoreLabel->ChangeText(Format("+{0}", score));
    scoreLabel->ChangeColor((color * 0.78f).WithAlpha(1));    // deeper than its tile: it stands on cream
}

template <class T> Ref<T> MatchThreeEffectPool::Take(const Ref<T>& pattern, Vector3 place) {
    auto& pool = pools[pattern->Id()];
    // The first use of a template finds an empty entry, and the reference puts the new pool right
    // into the dictionary.
    if (!pool) pool = New<SceneObjectPool>(Ref<Entity>(pattern->entity), effectParent);
    auto effect = pool->Spawn();
    effect->Position(place);
    return effect->template GetComponent<T>();
}

void MatchThreeEffectPool::ShootTipEffect(Vector3 place, bool isVertical) {
    Take(tipEffect, place)->entity->localRotation = {0, 0, isVertical ? 90 : 0};
}
void MatchThreeEffectPool::ShootGetScoreEffect(Vector3 place, int score, Color color) {
    Take(scoreEffect, place)->SetScore(score, color);
}
void MatchThreeEffectPool::ShootLineToEffect(Vector3 start, Vector3 end) { Take(lineToEffect, start)->PlayLineTo(start, end); }
void MatchThreeEffectPool::ShootRemoveLineToEffect(const Ref<Sprite>& picture, Color color, Vector3 start, Vector3 end) {
    Take(removeLineToEffect, start)->PlayRemoveLineTo(picture, color, start, end);
}

void MatchThreeEffectPool::ShootToolEffect(const MatchThreeShot& shot, const MatchThreeItemCreator& board) {
    const auto placeOf = [&](MatchIndex index) { return board.itemParent->ToWorld(Vector3(MatchThreeItem::PlaceOf(index), 0)); };
    const Vector3 from = placeOf(shot.from);
    using enum MatchThreeGridType;
    switch (shot.tool) {
    case ToolVerticalBomb: Take(verticalBombEffect, placeOf({4, shot.from.indexY})); break;    // along all of it
    case ToolHorizontalBomb: Take(horizontalBombEffect, placeOf({shot.from.indexX, 4})); break;
    case ToolRangeBomb: Take(shot.carries == ToolRangeBomb ? wRangeEffect : rangeBombEffect, from); break;
    case ToolBounceBomb:
        // One piece flies to each cell and shows the tool it carries, or the bounce bomb itself if
        // carries is OutRange.
        for (auto& cell : shot.cells)
            Take(bounceBombEffect, from)
                ->PlayRemoveLineTo(
                    board.GetImageShow(shot.carries == OutRange ? shot.tool : shot.carries), {}, from, placeOf(cell));
        break;
    case ToolLightBall:
        // A triggered ball sends all its lines at once, any other sends its rays in turn. That
        // routine outlives this call, so it gets a list of finished positions and not the shot.
        if (shot.isTriggered)
            for (auto& cell : shot.cells) ShootLineToEffect(from, placeOf(cell));
        else StartRoutine(ShootLightTo(Take(ligthBallStartEffect, from), shot.cells.Select(placeOf)));
        break;
    default: break;
    }
}
/// One after another, within a second.
Routine MatchThreeEffectPool::ShootLightTo(Ref<MatchThreeEffectObject> ball, List<Vector3> targets) {
    const Vector3 from = ball->entity->Position();
    const double start = Frame::time;
    for (int i = 0; i < targets.Count(); i++) {
        while (Frame::time < start + float(i) / float(targets.Count())) co_await NextFrame();
        // Each ray gets only the time left, so that all end together: one started at 0.75 lasts
        // 0.45 seconds, up to 1.2.
        Take(lightLineToEffect, from)->PlayLineTo(from, targets[i], float(start + LightBallTime - Frame::time));
        ball->entity->SetLast();    // it lies over them
    }
}
