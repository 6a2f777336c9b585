/*
 * Connects the tweeners with the components whose values they lead. A Begin gets or reuses the
 * tweener on an object, notes the two ends and, in most kinds, samples the end at once when there
 * is no duration; later steps arrive in OnUpdate with a factor, which becomes a value and goes to
 * the component. TweenAlpha and TweenColor look for their component once and remember it, while
 * the others that need one ask for it at each access. Options that change how a value is read must
 * therefore be set before that first read.
 */
#include "tweens/Tweeners.h"
#include "audio/AudioSource.h"
#include "figures/SkeletonAnimation.h"
#include "graphics/Camera.h"
#include "graphics/Light.h"
#include "graphics/Lines.h"
#include "graphics/Volume.h"
#include "text/Label.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"
#include "ui/Layout.h"
#include "ui/widgets/CurveEffect.h"
#include "util/VokRendererGroup.h"

DESCRIBE(TweenPosition, VokTweener, from, to, worldSpace);
DESCRIBE(TweenScale, VokTweener, from, to);
DESCRIBE(TweenRotation, VokTweener, from, to, quaternionLerp);
DESCRIBE(TweenAlpha, VokTweener, from, to, isAutoShowImage);
DESCRIBE(TweenColor, VokTweener, from, to);
DESCRIBE(TweenFill, VokTweener, from, to);
DESCRIBE(TweenSize, VokTweener, from, to);
DESCRIBE(TweenWidth, VokTweener, from, to, updateTable);
DESCRIBE(TweenHeight, VokTweener, from, to, updateTable);
DESCRIBE(TweenFOV, VokTweener, from, to);
DESCRIBE(TweenOrthoSize, VokTweener, from, to);
DESCRIBE(TweenVolume, VokTweener, from, to);
DESCRIBE(TweenTransform, VokTweener, (from), to, parentWhenFinished);
DESCRIBE(TweenBezier, VokTweener, (target), start, middle1, middle2, end, worldSpace);
DESCRIBE(TweenCurveText, VokTweener, curveEffect, from, to);
DESCRIBE(TweenGridCell, VokTweener, from, to);
DESCRIBE(TweenPostVolume, VokTweener, from, to);
DESCRIBE(TweenScrollbar, VokTweener, toValue);
DESCRIBE(TweenScrollbarValue, VokTweener, fromValue, toValue);
DESCRIBE(TweenScrollbarSize, VokTweener, fromSize, toSize);
DESCRIBE(TweenValue, VokTweener, from, to, (OnValueHandle));

// ---- place

Ref<TweenPosition> TweenPosition::Begin(const Ref<Entity>& object, float duration, Vector3 end, bool worldSpace) {
    // worldSpace has to be set before Finish, which reads the starting place through value() and,
    // without a duration, also writes the end through it. The other way round, a local place could
    // be taken for a world one.
    auto tweener = VokTweener::Begin<TweenPosition>(object, duration);
    tweener->worldSpace = worldSpace;
    return Finish(tweener, end);
}
Vector3 TweenPosition::value() const { return worldSpace ? entity->Position() : entity->localPosition; }
void TweenPosition::value(Vector3 position) {
    if (worldSpace) entity->Position(position);
    else entity->localPosition = position;
}

// Through a turn and back, so that different angles for one turn get the same form: -90 degrees
// become 270.
static Vector3 Normalized(Vector3 degrees) { return DegreesOf(TurnOf(degrees)); }

// Goes along the arc between two turns instead of along three separate angles: from 350 to 10
// degrees about one axis it covers 20 degrees through 0, not 340 back. The factor is clamped, so
// an ease that overshoots rests at the end here.
static Vector3 ShortestWay(Vector3 from, Vector3 to, float factor) {
    return DegreesOf(glm::mat4_cast(glm::slerp(glm::quat_cast(TurnOf(from)), glm::quat_cast(TurnOf(to)), Clamp01(factor))));
}

Ref<TweenRotation> TweenRotation::Begin(const Ref<Entity>& object, float duration, Vector3 end) {
    return Begin(object, duration, Normalized(object->localRotation), Normalized(end));
}
Ref<TweenRotation> TweenRotation::Begin(const Ref<Entity>& object, float duration, Vector3 from, Vector3 to) {
    // Finish puts the present rotation into from, so the caller's own start must be written after
    // it. Without a duration the object is already at the end by then, where from no longer
    // counts.
    auto tweener = Finish(VokTweener::Begin<TweenRotation>(object, duration), to);
    tweener->from = from;
    return tweener;
}
// Replaces the inherited step, which would let the factor run past the ends; both ways clamp it
// here. Without quaternionLerp the angles are led as plain numbers, so from 350 to 10 passes 180.
void TweenRotation::OnUpdate(float factor, bool) {
    value(quaternionLerp ? ShortestWay(from, to, factor) : VokTweenMath::GetValueFromFactor(from, to, Clamp01(factor)));
}

Ref<TweenTransform> TweenTransform::Begin(
    const Ref<Entity>& object, float duration, const Ref<Entity>& from, const Ref<Entity>& to) {
    auto tweener = VokTweener::Begin<TweenTransform>(object, duration);
    tweener->from = from;
    tweener->to = to;
    // A tweener that is used again still holds the place of its last run; without the reset it
    // would start from there.
    tweener->start.reset();
    if (duration <= 0) {
        tweener->Sample(1, true);
        tweener->Enabled(false);
    }
    return tweener;
}
void TweenTransform::OnUpdate(float factor, bool isFinished) {
    if (!to) return;
    // Taken at the first step and not in Begin, so whatever moves the object during a delay still
    // counts. It is kept for the rest of the run, while from and to are read anew at each step and
    // may move meanwhile.
    if (!start) start = Place{entity->Position(), entity->Rotation(), entity->localScale};
    const Place first = from ? Place{from->Position(), from->Rotation(), from->localScale} : *start;
    // Place and scale follow a factor beyond 0 to 1, but the rotation stops at its ends because
    // ShortestWay clamps. Position and rotation are those of the world, the scale is the local
    // one.
    entity->Position(VokTweenMath::GetValueFromFactor(first.position, to->Position(), factor));
    entity->localScale = VokTweenMath::GetValueFromFactor(first.scale, to->localScale, factor);
    entity->Rotation(ShortestWay(first.rotation, to->Rotation(), factor));
    if (isFinished && parentWhenFinished) entity->SetParent(to);
}

// ---- look

void TweenAlpha::Cache() {
    // Looks once, even if nothing is found: a component that is added later goes unnoticed.
    if (std::exchange(mCached, true)) return;
    // Gathered before the returns below, which would otherwise skip it. isAutoShowImage must be
    // set before the first value() call, and Begin already makes one.
    if (isAutoShowImage) images = FindComponents<Image>(true);
    if ((mCanvasGroup = GetComponent<Group>())) return;
    // The search ends at the first hit, so at most one of these members is set and value() may ask
    // for them in any order. The particular kinds come before the general Renderer, whose material
    // is the way for what is left.
    if ((mImage = GetComponent<Image>()) || (mRawImage = GetComponent<RawImage>()) || (mSr = GetComponent<SpriteRenderer>()))
        return;
    if ((spineSkeleton = GetComponent<SkeletonAnimation>()) || (trailRenderer = GetComponent<TrailRenderer>())) return;
    if (auto renderer = GetComponent<Renderer>()) mMat = renderer->OwnMaterial();
    else vokRendererGroup = GetComponent<VokRendererGroup>();
}

float TweenAlpha::value() {
    Cache();
    if (mCanvasGroup) return mCanvasGroup->alpha;
    if (mImage) return mImage->color.a;
    if (mRawImage) return mRawImage->color.a;
    if (mSr) return mSr->color.a;
    if (spineSkeleton) return spineSkeleton->skeleton->color.a;
    if (trailRenderer) return trailRenderer->colors.alphas.empty() ? 1 : trailRenderer->colors.alphas.front().second;
    if (vokRendererGroup) return vokRendererGroup->TweenDeltaAlpha();
    // With nothing to fade it reads 1, and writing does nothing.
    return mMat ? mMat->GetColor("_Color").a : 1;
}

void TweenAlpha::value(float alpha) {
    Cache();
    // Exactly 0 switches off; 0.001 still shows. An image may have gone since the list was made.
    for (auto& image : images)
        if (image) image->Enabled(alpha != 0);
    if (mCanvasGroup) mCanvasGroup->alpha = alpha;
    else if (mImage) mImage->color.a = alpha;
    else if (mRawImage) mRawImage->color.a = alpha;
    else if (mSr) mSr->color.a = alpha;
    else if (spineSkeleton) spineSkeleton->skeleton->color.a = alpha;
    else if (trailRenderer) {
        auto& alphas = trailRenderer->colors.alphas;
        // A trail without alpha keys gets one at its beginning, as there would be nothing to write
        // to. Keys that exist keep their times but all take the same alpha, so a trail that faded
        // along its length becomes even.
        if (alphas.empty()) alphas = {{0.0f, alpha}};
        for (auto& key : alphas) key.second = alpha;
    } else if (mMat) mMat->SetColor("_Color", mMat->GetColor("_Color").WithAlpha(alpha));
    else if (vokRendererGroup) vokRendererGroup->TweenDeltaAlpha(alpha);
}

// As in TweenAlpha, the first hit wins and is kept. A Light is asked for last, when there is no
// Renderer either.
void TweenColor::Cache() {
    if (std::exchange(mCached, true)) return;
    if ((mSr = GetComponent<SpriteRenderer>()) || (mImage = GetComponent<Image>()) || (mRichText = GetComponent<SdfText>()))
        return;
    if ((lineRenderer = GetComponent<LineRenderer>()) || (trailRenderer = GetComponent<TrailRenderer>())) return;
    if (auto renderer = GetComponent<Renderer>()) mMat = renderer->OwnMaterial();
    else mLight = GetComponent<Light>();
}

Color TweenColor::value() {
    Cache();
    if (mSr) return mSr->color;
    if (mImage) return mImage->color;
    if (mRichText) return mRichText->color;
    // Read at the start but written to both ends: a line with two colours becomes one colour at
    // the first step.
    if (lineRenderer) return lineRenderer->startColor;
    if (trailRenderer) return trailRenderer->colors.Evaluate(0);
    if (mMat) return mMat->GetColor("_Color");
    return mLight ? mLight->color : Color(0, 0, 0);
}

void TweenColor::value(Color color) {
    Cache();
    if (mSr) mSr->color = color;
    else if (mImage) mImage->color = color;
    else if (mRichText) mRichText->color = color;
    else if (lineRenderer) lineRenderer->startColor = lineRenderer->endColor = color;
    else if (trailRenderer) {
        // Replaces the whole gradient by a single key, so the trail has one colour and one alpha
        // along its length.
        trailRenderer->colors.colors = {{0.0f, color}};
        trailRenderer->colors.alphas = {{0.0f, color.a}};
    } else if (mMat) mMat->SetColor("_Color", color);
    else if (mLight) {
        mLight->color = color;
        // A light that is nearly black is switched off and comes back when it gets brighter: three
        // channels of 0.003 add up to 0.009 and are off, three of 0.004 are on. Alpha has no part
        // in it.
        mLight->Enabled(color.r + color.g + color.b > 0.01f);
    }
}

float TweenFill::value() const {
    auto image = GetComponent<Image>();
    return image ? image->fill : 0;
}
void TweenFill::value(float share) {
    if (auto image = GetComponent<Image>()) image->Fill(share);
}

// ---- rectangles

Ref<TweenSize> TweenSize::Begin(const Ref<RectTransform>& rect, float duration, Vector2 end) {
    // Named with its base, because the Begin here hides the inherited one.
    return ValueTweener::Begin(rect->entity, duration, end);
}
Vector2 TweenSize::value() const { return entity->rect->SizeDelta(); }
void TweenSize::value(Vector2 size) { entity->rect->SizeDelta(size); }

// Rebuilds within the call, so the layout fits the new size in the same step. With Parent and no
// parent nothing happens.
static void UpdateTable(const Ref<Entity>& object, UpdateTableType whose) {
    if (whose == UpdateTableType::Self) LayoutTool::Rebuild(object);
    else if (whose == UpdateTableType::Parent && object->Parent()) LayoutTool::Rebuild(object->Parent());
}

Ref<TweenWidth> TweenWidth::Begin(const Ref<RectTransform>& rect, float duration, int width) {
    return ValueTweener::Begin(rect->entity, duration, float(width));
}
float TweenWidth::value() const { return entity->rect->SizeDelta().x; }
// The other side is read back and kept, so a width and a height tweener can run on one object
// together. The layout is rebuilt for every value written, thus at every step.
void TweenWidth::value(float width) {
    entity->rect->SizeDelta({width, entity->rect->SizeDelta().y});
    UpdateTable(entity, updateTable);
}

Ref<TweenHeight> TweenHeight::Begin(const Ref<RectTransform>& rect, float duration, int height) {
    return ValueTweener::Begin(rect->entity, duration, float(height));
}
float TweenHeight::value() const { return entity->rect->SizeDelta().y; }
void TweenHeight::value(float height) {
    entity->rect->SizeDelta({entity->rect->SizeDelta().x, height});
    UpdateTable(entity, updateTable);
}

// ---- cameras and sounds

float TweenFOV::value() const { return GetComponent<Camera>()->fieldOfView; }
// The component is used without a check here and in the orthographic pair: a Camera must be on the
// object before Begin, which reads the value.
void TweenFOV::value(float fieldOfView) { GetComponent<Camera>()->fieldOfView = fieldOfView; }
float TweenOrthoSize::value() const { return GetComponent<Camera>()->orthographicSize; }
void TweenOrthoSize::value(float size) { GetComponent<Camera>()->orthographicSize = size; }

Ref<TweenVolume> TweenVolume::Begin(const Ref<Entity>& object, float duration, float targetVolume) {
    auto tweener = VokTweener::Begin<TweenVolume>(object, duration);
    tweener->from = tweener->value();
    tweener->to = targetVolume;
    auto source = object->GetComponent<AudioSource>();
    // An earlier fade may have left the source switched off, so it is switched on and started
    // again. A fade towards 0 leaves it as it is.
    if (source && targetVolume > 0) {
        source->Enabled(true);
        source->Play();
    }
    return tweener;
}
void TweenVolume::OnUpdate(float factor, bool isFinished) {
    auto source = GetComponent<AudioSource>();
    if (!source) {
        LogError("TweenVolume needs an AudioSource on {0}", entity->Path());
        // Switched off so that the message does not come again at each frame.
        return Enabled(false);
    }
    ValueTweener::OnUpdate(factor, isFinished);
    // After the new volume is written, since it decides: 0.01 and below counts as silent.
    source->Enabled(source->volume > 0.01f);
}
float TweenVolume::value() const {
    auto source = GetComponent<AudioSource>();
    return source ? source->volume : 0;
}
void TweenVolume::value(float volume) {
    if (auto source = GetComponent<AudioSource>()) source->volume = volume;
}

// ---- curves, grids, scroll bars

Vector3 TweenBezier::Value() const {
    const auto moved = target ? target : Ref<Entity>(entity);
    return worldSpace ? moved->Position() : moved->localPosition;
}
void TweenBezier::Value(Vector3 place) {
    const auto moved = target ? target : Ref<Entity>(entity);
    if (worldSpace) moved->Position(place);
    else moved->localPosition = place;
}
float TweenCurveText::value() const { return curveEffect->strength(); }
// curveEffect must be assigned before the strength is read or written; nothing here looks for it.
void TweenCurveText::value(float strength) { curveEffect->strength(strength); }
Vector2 TweenGridCell::value() const { return GetComponent<Layout>()->CellSize(); }
void TweenGridCell::value(Vector2 size) {
    auto grid = GetComponent<Layout>();
    grid->cellWidth = size.x;
    grid->cellHeight = size.y;
}
float TweenPostVolume::value() const { return GetComponent<Volume>()->weight; }
void TweenPostVolume::value(float weight) { GetComponent<Volume>()->weight = weight; }

void TweenScrollbar::OnUpdate(float factor, bool) {
    // Starts from the present value each time, so steps add up: towards 1 from 0, two steps with
    // factor 0.5 give 0.5 and then 0.75. At factor 1 it is exactly at toValue.
    if (auto bar = GetComponent<ScrollBar>()) bar->Value(Lerp(bar->Value(), toValue, Clamp01(factor)));
}
void TweenScrollbarValue::OnUpdate(float factor, bool) {
    if (auto bar = GetComponent<ScrollBar>()) bar->Value(Lerp(fromValue, toValue, Clamp01(factor)));
}
void TweenScrollbarSize::OnUpdate(float factor, bool) {
    if (auto bar = GetComponent<ScrollBar>()) bar->size = Lerp(fromSize, toSize, Clamp01(factor));
}

Ref<TweenValue> TweenValue::Begin(const Ref<Entity>& object, float duration, float fromValue, float toValue) {
    auto tweener = VokTweener::Begin<TweenValue>(object, duration);
    tweener->from = fromValue;
    tweener->to = toValue;
    // There is no component to read from or write to, so the end goes to the listeners at once.
    // One that is added after Begin misses it.
    if (duration <= 0) {
        tweener->Sample(1, true);
        tweener->Enabled(false);
    }
    return tweener;
}
