/*
 * Builds the tweens for properties of entities, components and interface elements. Each ends in a
 * call to VokTweenPro with a start value, an end value and a setter that writes the value of the
 * moment to the target, and most are written by macros from lists of properties. Around such a
 * tween the macro ENDS adds three more: one that starts at the present value, one that ends there,
 * and one that takes its settings from a record. Options such as snapping, an axis or alpha alone
 * are put on the tweener after it has been made.
 */
#include "tweens/ShortcutExtensions.h"
#include "audio/AudioSource.h"
#include "ui/BasicControls.h"
#include "graphics/Camera.h"
#include "graphics/Light.h"
#include "graphics/Lines.h"
#include "ui/widgets/VokCanvasGroup.h"
#include "ui/widgets/VokUISlider.h"
#include "util/VokRendererGroup.h"

// The common settings stand here once; the four below name this one as their base and add only
// their two ends.
DESCRIBE(BaseTweenerParam, void, easeMethod, style, animationCurve, ignoreTimeScale, useFixedTime, delay, duration);
DESCRIBE(FloatTweenParam, BaseTweenerParam, fromValue, toValue);
DESCRIBE(Vector3TweenParam, BaseTweenerParam, fromValue, toValue);
DESCRIBE(ColorTweenParam, BaseTweenerParam, fromValue, toValue);
DESCRIBE(RectTweenParam, BaseTweenerParam, fromValue, toValue);

// These two go between angles and a turn. A turn doesn't tell 370 degrees from 10, so DegreesFrom
// may give other angles than those that went into TurnFrom.
static Quaternion TurnFrom(Vector3 degrees) { return glm::quat_cast(TurnOf(degrees)); }
static Vector3 DegreesFrom(Quaternion turn) { return DegreesOf(glm::mat4_cast(turn)); }
// Place and size are both multiplied: (0.5, 0, 0.5, 1) scaled by (200, 100) becomes (100, 0, 100,
// 100).
static Rect Scaled(Rect rect, Vector2 scale) {
    return {rect.x * scale.x, rect.y * scale.y, rect.width * scale.x, rect.height * scale.y};
}

// Two overloads, so the macros can write ObjectOf(it) whether the target is an entity or a
// component.
static const Ref<Entity>& ObjectOf(const Ref<Entity>& object) { return object; }
static Ref<Entity> ObjectOf(const Ref<Component>& component) { return component->entity; }
/// The position of an axis in a vector, and the vector that has only that one.
static int PlaceOf(AxisConstraint axis) { return axis == AxisConstraint::X ? 0 : axis == AxisConstraint::Y ? 1 : 2; }
// Along<Vector3>(AxisConstraint::Y, 3) gives (0, 3, 0). An axis other than X and Y takes place 2,
// so V needs three components for it.
template <class V> static V Along(AxisConstraint axis, float value) {
    V result(0);
    result[PlaceOf(axis)] = value;
    return result;
}

// Returns the tweener it was given, so the shortcuts with a record can wrap it around the call
// that makes the tween.
static Ref<VokTweener> SetBaseParam(const Ref<VokTweener>& tweener, const BaseTweenerParam& param) {
    tweener->easeMethod = param.easeMethod;
    tweener->style = param.style;
    tweener->animationCurve = param.animationCurve;
    tweener->IgnoreTimeScale(param.ignoreTimeScale);
    tweener->useFixedTime = param.useFixedTime;
    tweener->delay = param.delay;
    tweener->duration = param.duration;
    return tweener;
}

// ---- from one value to another, the two that know only one end, and the one with a record

#define ENDS(Owner, Name, Target, V, read)                                                                                       \
    Ref<VokTweener> TweenToShortCutExtensions::Tween##Name##To(const Ref<Target>& it, float duration, V toValue) {               \
        return Owner::Tween##Name(it, duration, V(read), toValue);                                                               \
    }                                                                                                                            \
    Ref<VokTweener> TweenFromShortCutExtensions::Tween##Name##From(const Ref<Target>& it, float duration, V fromValue) {         \
        return Owner::Tween##Name(it, duration, fromValue, V(read));                                                             \
    }                                                                                                                            \
    Ref<VokTweener> TweenParamShortCutExtensions::Tween##Name(const Ref<Target>& it, const TweenParam<V>& param) {               \
        return SetBaseParam(Owner::Tween##Name(it, param.duration, param.fromValue, param.toValue), param);                      \
    }
// In write, it is a bare pointer, and the Ref beside the lambda goes into the setter with it; in
// ENDS, it is the Ref itself, so read has to work with both. ENDS evaluates read when the shortcut
// is called, so a delay set afterwards doesn't change the start value that was passed. The last
// macro argument names the kind of the tween.
#define DEFINE_VALUE(Owner, Name, Target, V, kind, read, write)                                                                  \
    Ref<VokTweener> Owner::Tween##Name(const Ref<Target>& it, float duration, V from, V to) {                                    \
        return VokTweenPro::To(                                                                                                  \
            ObjectOf(it), duration, from, to, {it, [it = it.Get()](V value) { write; }}, TweenClassType::kind);                  \
    }                                                                                                                            \
    ENDS(Owner, Name, Target, V, read)
// As above, with snapping. The shortcuts from ENDS call this without it, so the declaration must
// give it a default.
#define DEFINE_VECTOR(Owner, Name, Target, V, kind, read, write)                                                                 \
    Ref<VokTweener> Owner::Tween##Name(const Ref<Target>& it, float duration, V from, V to, bool snapping) {                     \
        auto tweener =                                                                                                           \
            VokTweenPro::To(ObjectOf(it), duration, from, to, {it, [it = it.Get()](V value) { write; }}, TweenClassType::kind);  \
        tweener->plugOptions = {AxisConstraint::None, snapping};                                                                 \
        return tweener;                                                                                                          \
    }                                                                                                                            \
    ENDS(Owner, Name, Target, V, read)
// For one component of a vector. The setter reads the whole vector at each step and replaces only
// its own component, so tweens of X and Y can run on one target together: at (1, 2, 3), a step of
// (5, 0, 0) for X writes (5, 2, 3). The shortcuts take a plain float, and ENDS picks that
// component out of read. The constant only needs no capture because it is constexpr.
#define DEFINE_AXIS(Owner, Name, Target, V, axis, kind, read, write)                                                             \
    Ref<VokTweener> Owner::Tween##Name(const Ref<Target>& it, float duration, float from, float to, bool snapping) {             \
        constexpr auto only = AxisConstraint::axis;                                                                              \
        auto tweener = VokTweenPro::To(ObjectOf(it), duration, Along<V>(only, from), Along<V>(only, to),                         \
            {it,                                                                                                                 \
                [it = it.Get()](V now) {                                                                                         \
            V value = read;                                                                                                      \
            value[PlaceOf(only)] = now[PlaceOf(only)];                                                                           \
            write;                                                                                                               \
        }},                                                                                                                      \
            TweenClassType::kind);                                                                                               \
        tweener->plugOptions = {only, snapping};                                                                                 \
        return tweener;                                                                                                          \
    }                                                                                                                            \
    ENDS(Owner, Name, Target, float, (read)[PlaceOf(AxisConstraint::axis)])
// Only the alpha of the two black colours counts. Each step takes the present colour and replaces
// its alpha, so a change of the other channels meanwhile is kept: red (1, 0, 0, 1) at a step of
// 0.5 becomes (1, 0, 0, 0.5).
#define DEFINE_ALPHA(Owner, Name, Target, read, write)                                                                           \
    Ref<VokTweener> Owner::Tween##Name(const Ref<Target>& it, float duration, float from, float to) {                            \
        auto tweener = VokTweenPro::To(ObjectOf(it), duration, Color(0, 0, 0, from), Color(0, 0, 0, to),                         \
            {it,                                                                                                                 \
                [it = it.Get()](Color now) {                                                                                     \
            const Color value = (read).WithAlpha(now.a);                                                                         \
            write;                                                                                                               \
        }},                                                                                                                      \
            TweenClassType::alpha);                                                                                              \
        tweener->plugOptions.alphaOnly = true;                                                                                   \
        return tweener;                                                                                                          \
    }                                                                                                                            \
    ENDS(Owner, Name, Target, float, (read).a)

// These put the owning class in front, so the list of properties need not name it and the DEFINE
// macros serve the interface as well.
#define SCENE_VALUE(...) DEFINE_VALUE(ShortcutExtensions, __VA_ARGS__)
#define SCENE_VECTOR(...) DEFINE_VECTOR(ShortcutExtensions, __VA_ARGS__)
#define SCENE_AXIS(...) DEFINE_AXIS(ShortcutExtensions, __VA_ARGS__)
// Angles become turns before the tween is made, and the work goes to the method of the same name
// with Quaternion at its end, which therefore has to exist for each entry. Both ends are only
// orientations: from 0 to 360 degrees they are equal, and no full round is made.
#define SCENE_ANGLES(Name, read)                                                                                                 \
    Ref<VokTweener> ShortcutExtensions::Tween##Name(const Ref<Entity>& it, float duration, Vector3 from, Vector3 to) {           \
        return Tween##Name##Quaternion(it, duration, TurnFrom(from), TurnFrom(to));                                              \
    }                                                                                                                            \
    ENDS(ShortcutExtensions, Name, Entity, Vector3, read)
// This one line defines the methods for the whole list, so a search for their full names won't
// find them here. An entry called Name gives TweenName, TweenNameTo, TweenNameFrom and a TweenName
// that takes a record.
SCENE_PROPERTIES(SCENE_VALUE, SCENE_VECTOR, SCENE_AXIS, SCENE_ANGLES)

#define UI_VALUE(...) DEFINE_VALUE(VokTweenModuleUI, __VA_ARGS__)
#define UI_VECTOR(...) DEFINE_VECTOR(VokTweenModuleUI, __VA_ARGS__)
#define UI_AXIS(...) DEFINE_AXIS(VokTweenModuleUI, __VA_ARGS__)
#define UI_ALPHA(...) DEFINE_ALPHA(VokTweenModuleUI, __VA_ARGS__)
UI_PROPERTIES(UI_VALUE, UI_VECTOR, UI_AXIS, UI_ALPHA)

// ---- those with a way of their own

Ref<VokTweener> ShortcutExtensions::TweenVolume(const Ref<AudioSource>& target, float duration, float to) {
    // The start is the volume at the moment of this call.
    return TweenVolume(target, duration, target->volume, to);
}
Ref<VokTweener> ShortcutExtensions::TweenPitch(const Ref<AudioSource>& target, float duration, float to) {
    return TweenPitch(target, duration, target->pitch, to);
}
Ref<VokTweener> ShortcutExtensions::TweenColor(const Ref<LineRenderer>& target, float duration, Color from, Color to) {
    // Only the first colour of the pair moves, from the one to the other; the second has its final
    // value from the start.
    return TweenColor(target, duration, Color2{from, to}, Color2{to, to});
}
Ref<VokTweener> ShortcutExtensions::TweenResize(
    const Ref<TrailRenderer>& target, float duration, float toStartWidth, float toEndWidth) {
    // One vector carries both widths, x for the start of the trail and y for its end, so a single
    // tween keeps them in step. It begins at the present widths.
    return VokTweenPro::To(target->entity, duration, Vector2(target->startWidth, target->endWidth),
        Vector2(toStartWidth, toEndWidth),
        {target,
            [it = target.Get()](Vector2 value) {
        it->startWidth = value.x;
        it->endWidth = value.y;
    }},
        TweenClassType::resize);
}

// The tween runs over a share from 0 to 1 and asks for the goal's place at each step, so a goal
// that moves is followed. From 0 towards a goal at 10, a share of 0.5 gives 5; if the goal has
// gone to 20 by then, it gives 10. The clamp keeps an ease that overshoots from carrying the
// target past the goal.
Ref<VokTweener> ShortcutExtensions::TweenMove(const Ref<Entity>& target, float duration, Vector3 from, const Ref<Entity>& to) {
    return VokTweenPro::To(target, duration, 0.0f, 1.0f,
        {target, [it = target.Get(), from, to](float share) { it->Position(Lerp(from, to->Position(), Clamp01(share))); }},
        TweenClassType::floatTween);
}
Ref<VokTweener> TweenToShortCutExtensions::TweenMoveTo(const Ref<Entity>& target, float duration, const Ref<Entity>& to) {
    // The start is fixed at this call, while the goal is read anew at each step.
    return ShortcutExtensions::TweenMove(target, duration, target->Position(), to);
}
Ref<VokTweener> ShortcutExtensions::TweenScale(const Ref<Entity>& target, float duration, float from, float to) {
    // One number for all three axes: 2 becomes (2, 2, 2).
    return TweenScale(target, duration, Vector3(from), Vector3(to));
}
Ref<VokTweener> TweenParamShortCutExtensions::TweenScale(const Ref<Entity>& target, const TweenParam<float>& param) {
    return SetBaseParam(ShortcutExtensions::TweenScale(target, param.duration, param.fromValue, param.toValue), param);
}
Ref<VokTweener> TweenParamShortCutExtensions::TweenResize(const Ref<TrailRenderer>& target, const TweenParam<float>& param) {
    // The two values are the widths to reach at the trail's start and end, not two moments in
    // time. With 1 and 0 the trail goes from its present widths to 1 at its start and 0 at its
    // end.
    return SetBaseParam(ShortcutExtensions::TweenResize(target, param.duration, param.fromValue, param.toValue), param);
}
Ref<VokTweener> ShortcutExtensions::TweenLookAt(const Ref<Entity>& target, float duration, Vector3 towards) {
    // The value goes on to TweenRotate as the rotation to end at, of the same sort as the start;
    // no direction towards a point is worked out.
    return TweenRotate(target, duration, target->Rotation(), towards);
}

// Goes through the Position method, where SetLocal below writes a field directly.
static DOSetter<Vector3> SetPlace(const Ref<Entity>& target) {
    return {target, [it = target.Get()](Vector3 value) { it->Position(value); }};
}
// The field is a pointer to a member, so one setter serves the local position, rotation and scale.
// The lambda holds a bare pointer, and the Ref given with it names the object it belongs to.
static DOSetter<Vector3> SetLocal(const Ref<Entity>& target, Vector3 Entity::* field) {
    return {target, [it = target.Get(), field](Vector3 value) { it->*field = value; }};
}

Ref<VokTweener> ShortcutExtensions::TweenBezierPosition(
    const Ref<Entity>& target, float duration, Vector3 from, Vector3 middle1, Vector3 middle2, Vector3 to) {
    // The path starts at the first point and ends at the last; the middle two bend it and are as a
    // rule not touched. With x at 0, 0, 8, 8 a cubic curve is at (0 + 3 * 0 + 3 * 8 + 8) / 8 = 4
    // half way along its parameter.
    return VokTweenPro::BezierTo(target, duration, from, middle1, middle2, to, SetPlace(target), TweenClassType::position);
}
Ref<VokTweener> ShortcutExtensions::TweenBezierLocalPosition(
    const Ref<Entity>& target, float duration, Vector3 from, Vector3 middle1, Vector3 middle2, Vector3 to) {
    // The same curve, but its four points are local positions and are written to that field.
    return VokTweenPro::BezierTo(
        target, duration, from, middle1, middle2, to, SetLocal(target, &Entity::localPosition), TweenClassType::localPosition);
}

Ref<VokTweener> ShortcutExtensions::TweenShakePosition(const Ref<Entity>& target, float duration, Vector3 from, Vector3 strength,
    int vibrato, float randomness, bool snapping, bool fadeOut, bool horizontal, bool vertical) {
    // The options are given by position, so their order must match the fields of the struct. The
    // two fixed true values stand between the randomness and the caller's fadeOut, and swapping
    // flags here would still compile.
    auto tweener = VokTweenPro::Shake(target, duration, from, SetLocal(target, &Entity::localPosition),
        TweenClassType::localPosition, strength, {vibrato, randomness, true, true, fadeOut, horizontal, vertical});
    tweener->plugOptions.snapping = snapping;
    return tweener;
}
Ref<VokTweener> ShortcutExtensions::TweenShakeRotation(
    const Ref<Entity>& target, float duration, Vector3 from, Vector3 strength, int vibrato, float randomness, bool fadeOut) {
    // Here the options are named, and those left out keep the defaults of the struct, so a change
    // of those defaults reaches this shake but not the other two.
    return VokTweenPro::Shake(target, duration, from, SetLocal(target, &Entity::localRotation), TweenClassType::localRotation,
        strength, {.vibrato = vibrato, .randomness = randomness, .fadeOut = fadeOut});
}
Ref<VokTweener> ShortcutExtensions::TweenShakeScale(const Ref<Entity>& target, float duration, Vector3 from, Vector3 strength,
    int vibrato, float randomness, bool snapping, bool fadeOut, bool horizontal, bool vertical) {
    // The same options as for the position, again by place, so a new field in the struct has to be
    // followed in both.
    auto tweener = VokTweenPro::Shake(target, duration, from, SetLocal(target, &Entity::localScale), TweenClassType::scale,
        strength, {vibrato, randomness, true, true, fadeOut, horizontal, vertical});
    tweener->plugOptions.snapping = snapping;
    return tweener;
}

// Shared by the three punches, which differ only in the field and the kind. A negative duration
// becomes 0.1, so -1 gives 0.1, while 0 stays 0. It returns the concrete tweener, so the caller
// can still set its options.
static Ref<Vector3ArrayTweener> Punch(const Ref<Entity>& target, float duration, Vector3 from, Vector3 Entity::* field,
    TweenClassType kind, Vector3 punch, int vibrato, float elasticity) {
    return VokTweenPro::Punch(
        target, duration < 0 ? 0.1f : duration, from, SetLocal(target, field), kind, punch, vibrato, elasticity);
}
Ref<VokTweener> ShortcutExtensions::TweenPunchPosition(
    const Ref<Entity>& target, float duration, Vector3 from, Vector3 punch, int vibrato, float elasticity, bool snapping) {
    auto tweener =
        Punch(target, duration, from, &Entity::localPosition, TweenClassType::localPosition, punch, vibrato, elasticity);
    // Only the punch of the position takes snapping, so it is set here and not in the shared
    // helper.
    tweener->plugOptions.snapping = snapping;
    return tweener;
}
Ref<VokTweener> ShortcutExtensions::TweenPunchScale(
    const Ref<Entity>& target, float duration, Vector3 from, Vector3 punch, int vibrato, float elasticity) {
    return Punch(target, duration, from, &Entity::localScale, TweenClassType::scale, punch, vibrato, elasticity);
}
Ref<VokTweener> ShortcutExtensions::TweenPunchRotation(
    const Ref<Entity>& target, float duration, Vector3 from, Vector3 punch, int vibrato, float elasticity) {
    return Punch(target, duration, from, &Entity::localRotation, TweenClassType::localRotation, punch, vibrato, elasticity);
}
// For shakes and punches the fourth argument is a strength and not an end value.
// TweenShakePositionTo therefore starts at the present local position and takes its value as the
// strength; the count of swings and the rest come from the defaults in the declaration.
ENDS(ShortcutExtensions, ShakePosition, Entity, Vector3, it->localPosition)
ENDS(ShortcutExtensions, ShakeRotation, Entity, Vector3, it->localRotation)
ENDS(ShortcutExtensions, ShakeScale, Entity, Vector3, it->localScale)
ENDS(ShortcutExtensions, PunchPosition, Entity, Vector3, it->localPosition)
ENDS(ShortcutExtensions, PunchRotation, Entity, Vector3, it->localRotation)
ENDS(ShortcutExtensions, PunchScale, Entity, Vector3, it->localScale)

Ref<VokTweener> ShortcutExtensions::TweenTo(
    float from, const Ref<Entity>& object, float duration, float to, DOSetter<float> setter) {
    // The type of the start value helps to choose among these overloads: 0.0f with a float setter
    // gives a float tween, 0 with an int setter one of whole numbers. The target is known only to
    // the setter, so the entity has to be named separately.
    return VokTweenPro::To(object, duration, from, to, std::move(setter), TweenClassType::floatTween);
}
Ref<VokTweener> ShortcutExtensions::TweenTo(int from, const Ref<Entity>& object, float duration, int to, DOSetter<int> setter) {
    return VokTweenPro::To(object, duration, from, to, std::move(setter), TweenClassType::intTween);
}
Ref<VokTweener> ShortcutExtensions::TweenTo(
    Color from, const Ref<Entity>& object, float duration, Color to, DOSetter<Color> setter) {
    // Has a kind of its own, apart from the one for a sprite's colour, since the setter may write
    // the value anywhere.
    return VokTweenPro::To(object, duration, from, to, std::move(setter), TweenClassType::colorValueTween);
}
Ref<VokTweener> ShortcutExtensions::TweenTo(
    Rect from, const Ref<Entity>& object, float duration, Rect to, DOSetter<Rect> setter) {
    // As with the colour, the tween only hands out values; what becomes of the rectangle is up to
    // the setter.
    return VokTweenPro::To(object, duration, from, to, std::move(setter), TweenClassType::rectValueTween);
}

// ---- interface and pictures

Ref<VokTweener> VokTweenModuleUI::TweenFillAmount(const Ref<Image>& target, float duration, float from, float to) {
    // The end is held between 0 and 1, so a wish for 1.5 ends at 1 and the ease is spread over the
    // way to 1. The start is passed on as given.
    return VokTweenPro::To(target->entity, duration, from, Clamp01(to),
        {target, [it = target.Get()](float value) { it->fill = value; }}, TweenClassType::fillAmount);
}
// The clamp keeps this one out of the macro for plain values, so its three shortcuts are asked for
// here.
ENDS(VokTweenModuleUI, FillAmount, Image, float, it->fill)

static DOSetter<Vector2> SetPivot(const Ref<RectTransform>& target) {
    // Goes through the Pivot method and writes both components at once, also in the tweens of a
    // single axis.
    return {target, [it = target.Get()](Vector2 value) { it->Pivot(value); }};
}
// The start is the present pivot in both components. With an axis, the other component of the end
// value is only a filler, and since the setter writes both, it is the axis in plugOptions that
// says which one is meant.
static Ref<VokTweener> LeadPivot(
    const Ref<RectTransform>& target, float duration, Vector2 to, AxisConstraint axis, TweenClassType kind) {
    auto tweener = VokTweenPro::To(target->entity, duration, target->Pivot(), to, SetPivot(target), kind);
    tweener->plugOptions = {axis, false};
    return tweener;
}
Ref<VokTweener> VokTweenModuleUI::TweenPivot(const Ref<RectTransform>& target, float duration, Vector2 to) {
    return LeadPivot(target, duration, to, AxisConstraint::None, TweenClassType::pivot);
}
Ref<VokTweener> VokTweenModuleUI::TweenPivotX(const Ref<RectTransform>& target, float duration, float to) {
    // The 0 is the filler for Y, not a value to reach; AxisConstraint::X has to go with it.
    return LeadPivot(target, duration, {to, 0}, AxisConstraint::X, TweenClassType::pivotX);
}
Ref<VokTweener> VokTweenModuleUI::TweenPivotY(const Ref<RectTransform>& target, float duration, float to) {
    return LeadPivot(target, duration, {0, to}, AxisConstraint::Y, TweenClassType::pivotY);
}

// Colour and fade share this. The setter writes the whole colour in both cases, so a fade needs
// ends with the sprite's own red, green and blue, and alphaOnly marks it as one.
static Ref<VokTweener> LeadColor(
    const Ref<SpriteRenderer>& target, float duration, Color from, Color to, TweenClassType kind, bool alphaOnly) {
    auto tweener = VokTweenPro::To(
        target->entity, duration, from, to, {target, [it = target.Get()](Color value) { it->color = value; }}, kind);
    tweener->plugOptions.alphaOnly = alphaOnly;
    return tweener;
}
Ref<VokTweener> VokTweenModuleSprite::TweenColor(const Ref<SpriteRenderer>& target, float duration, Color from, Color to) {
    return LeadColor(target, duration, from, to, TweenClassType::color, false);
}
Ref<VokTweener> VokTweenModuleSprite::TweenColor(const Ref<SpriteRenderer>& target, float duration, Color to) {
    // The start is the sprite's colour at this call, also when the tween is delayed afterwards.
    return TweenColor(target, duration, target->color, to);
}
Ref<VokTweener> VokTweenModuleSprite::TweenFade(const Ref<SpriteRenderer>& target, float duration, float from, float to) {
    // Both ends take red, green and blue from the sprite as it is now: for a red one, 0 to 1 runs
    // from (1, 0, 0, 0) to (1, 0, 0, 1).
    return LeadColor(target, duration, target->color.WithAlpha(from), target->color.WithAlpha(to), TweenClassType::color, true);
}
Ref<VokTweener> VokTweenModuleSprite::TweenFade(const Ref<SpriteRenderer>& target, float duration, float to) {
    // The present colour is the start, alpha included, so a sprite at 0.3 fades from 0.3 without a
    // jump.
    return LeadColor(target, duration, target->color, target->color.WithAlpha(to), TweenClassType::alpha, true);
}
// The fade reads only the alpha, so its record and its ends are floats. At an alpha of 0.8,
// TweenFadeFrom with 0 goes from 0 up to 0.8.
ENDS(VokTweenModuleSprite, Color, SpriteRenderer, Color, it->color)
ENDS(VokTweenModuleSprite, Fade, SpriteRenderer, float, it->color.a)
