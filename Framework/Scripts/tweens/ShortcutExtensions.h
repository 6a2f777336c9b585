#pragma once
#include "tweens/ShortcutProperties.h"
#include "tweens/VokTweenPro.h"

struct AudioSource;
struct Camera;
struct Graphic;
struct Group;
struct Image;
struct LayoutItem;
struct Light;
struct LineRenderer;
struct Outline;
struct RawImage;
struct RectTransform;
struct ScrollBar;
struct ScrollView;
struct Slider;
struct SpriteRenderer;
struct TrailRenderer;
struct VokCanvasGroup;
struct VokUIProgressBar;
struct VokRendererGroup;

#define TWEEN(Name, Target, V, ...) static Ref<VokTweener> Tween##Name(const Ref<Target>& target, float duration, V from, V to);
#define TWEEN_VECTOR(Name, Target, V, ...)                                                                                       \
    static Ref<VokTweener> Tween##Name(const Ref<Target>& target, float duration, V from, V to, bool snapping = false);
#define TWEEN_AXIS(Name, Target, ...) TWEEN_VECTOR(Name, Target, float)
#define TWEEN_ANGLES(Name, ...) TWEEN(Name, Entity, Vector3)
#define TWEEN_ALPHA(Name, Target, ...) TWEEN(Name, Target, float)

/// Tweens of things in the scene, one call each:
/// ShortcutExtensions::TweenMove(entity, 0.3f, here, there)->SetEasyType(EaseMethod::easeOutQuad);
/// TweenToShortCutExtensions::TweenMoveTo(entity, 0.3f, there) begins where it is.
struct ShortcutExtensions {
    SCENE_PROPERTIES(TWEEN, TWEEN_VECTOR, TWEEN_AXIS, TWEEN_ANGLES)

    static Ref<VokTweener> TweenVolume(const Ref<AudioSource>& target, float duration, float to);
    static Ref<VokTweener> TweenPitch(const Ref<AudioSource>& target, float duration, float to);
    static Ref<VokTweener> TweenColor(const Ref<LineRenderer>& target, float duration, Color from,
        Color to);    // its far end has the end's colour from the start
    static Ref<VokTweener> TweenResize(const Ref<TrailRenderer>& target, float duration, float toStartWidth, float toEndWidth);
    /// To where the other object is by then; never beyond it.
    static Ref<VokTweener> TweenMove(const Ref<Entity>& target, float duration, Vector3 from, const Ref<Entity>& to);
    static Ref<VokTweener> TweenScale(const Ref<Entity>& target, float duration, float from, float to);
    static Ref<VokTweener> TweenLookAt(const Ref<Entity>& target, float duration, Vector3 towards);    // degrees
    static Ref<VokTweener> TweenBezierPosition(
        const Ref<Entity>& target, float duration, Vector3 from, Vector3 middle1, Vector3 middle2, Vector3 to);
    static Ref<VokTweener> TweenBezierLocalPosition(
        const Ref<Entity>& target, float duration, Vector3 from, Vector3 middle1, Vector3 middle2, Vector3 to);

    static Ref<VokTweener> TweenShakePosition(const Ref<Entity>& target, float duration, Vector3 from, Vector3 strength,
        int vibrato = 10, float randomness = 90, bool snapping = false, bool fadeOut = true, bool horizontal = false,
        bool vertical = false);
    static Ref<VokTweener> TweenShakeRotation(const Ref<Entity>& target, float duration, Vector3 from, Vector3 strength,
        int vibrato = 10, float randomness = 90, bool fadeOut = true);
    static Ref<VokTweener> TweenShakeScale(const Ref<Entity>& target, float duration, Vector3 from, Vector3 strength,
        int vibrato = 10, float randomness = 90, bool snapping = false, bool fadeOut = true, bool horizontal = false,
        bool vertical = false);
    static Ref<VokTweener> TweenPunchPosition(const Ref<Entity>& target, float duration, Vector3 from, Vector3 punch,
        int vibrato = 10, float elasticity = 1, bool snapping = false);
    static Ref<VokTweener> TweenPunchScale(
        const Ref<Entity>& target, float duration, Vector3 from, Vector3 punch, int vibrato = 10, float elasticity = 1);
    static Ref<VokTweener> TweenPunchRotation(
        const Ref<Entity>& target, float duration, Vector3 from, Vector3 punch, int vibrato = 10, float elasticity = 1);

    /// Any value of one's own, which lives as long as the object.
    static Ref<VokTweener> TweenTo(float from, const Ref<Entity>& object, float duration, float to, DOSetter<float> setter);
    static Ref<VokTweener> TweenTo(int from, const Ref<Entity>& object, float duration, int to, DOSetter<int> setter);
    static Ref<VokTweener> TweenTo(Color from, const Ref<Entity>& object, float duration, Color to, DOSetter<Color> setter);
    static Ref<VokTweener> TweenTo(Rect from, const Ref<Entity>& object, float duration, Rect to, DOSetter<Rect> setter);

    // All code tweens of an object, whatever they change
    static void TweenKill(const Ref<Entity>& target) { VokTweenPro::Kill(target); }
    static void TweenStop(const Ref<Entity>& target, bool resetToBegining = false) { VokTweenPro::Stop(target, resetToBegining); }
    static void TweenFlip(const Ref<Entity>& target) { VokTweenPro::Flip(target); }
    static void TweenPause(const Ref<Entity>& target) { VokTweenPro::Pause(target); }
    static void TweenUnPause(const Ref<Entity>& target) { VokTweenPro::UnPause(target); }
    static void TweenTogglePause(const Ref<Entity>& target) { VokTweenPro::TogglePause(target); }
    static void TweenPlay(const Ref<Entity>& target) { VokTweenPro::Play(target); }
    static void TweenRestart(const Ref<Entity>& target) { VokTweenPro::Restart(target); }
    static void TweenTogglePlay(const Ref<Entity>& target) { VokTweenPro::TogglePlay(target); }
    static void TweenGoto(const Ref<Entity>& target, float factor) { VokTweenPro::Goto(target, factor); }
};

/// Tweens of the interface.
struct VokTweenModuleUI {
    UI_PROPERTIES(TWEEN, TWEEN_VECTOR, TWEEN_AXIS, TWEEN_ALPHA)
    TWEEN(FillAmount, Image, float)    // ends within 0 to 1
    static Ref<VokTweener> TweenPivot(const Ref<RectTransform>& target, float duration, Vector2 to);
    static Ref<VokTweener> TweenPivotX(const Ref<RectTransform>& target, float duration, float to);
    static Ref<VokTweener> TweenPivotY(const Ref<RectTransform>& target, float duration, float to);
};

/// Tweens of pictures in the scene.
struct VokTweenModuleSprite {
    static Ref<VokTweener> TweenColor(const Ref<SpriteRenderer>& target, float duration, Color from, Color to);
    static Ref<VokTweener> TweenColor(const Ref<SpriteRenderer>& target, float duration, Color to);
    static Ref<VokTweener> TweenFade(const Ref<SpriteRenderer>& target, float duration, float from, float to);
    static Ref<VokTweener> TweenFade(const Ref<SpriteRenderer>& target, float duration, float to);
};
#undef TWEEN
#undef TWEEN_VECTOR
#undef TWEEN_AXIS
#undef TWEEN_ANGLES
#undef TWEEN_ALPHA

#define TWEEN_TO(Name, Target, V, ...)                                                                                           \
    static Ref<VokTweener> Tween##Name##To(const Ref<Target>& target, float duration, V toValue);
#define TWEEN_AXIS_TO(Name, Target, ...) TWEEN_TO(Name, Target, float)
#define TWEEN_ANGLES_TO(Name, ...) TWEEN_TO(Name, Entity, Vector3)
/// The same from the present value to another.
struct TweenToShortCutExtensions {
    SCENE_PROPERTIES(TWEEN_TO, TWEEN_TO, TWEEN_AXIS_TO, TWEEN_ANGLES_TO)
    UI_PROPERTIES(TWEEN_TO, TWEEN_TO, TWEEN_AXIS_TO, TWEEN_AXIS_TO)
    TWEEN_TO(FillAmount, Image, float)
    TWEEN_TO(Color, SpriteRenderer, Color)
    TWEEN_TO(Fade, SpriteRenderer, float)
    TWEEN_TO(Move, Entity, const Ref<Entity>&)
    // Around the present value, with this strength
    TWEEN_ANGLES_TO(ShakePosition)
    TWEEN_ANGLES_TO(ShakeRotation)
    TWEEN_ANGLES_TO(ShakeScale)
    TWEEN_ANGLES_TO(PunchPosition)
    TWEEN_ANGLES_TO(PunchScale)
    TWEEN_ANGLES_TO(PunchRotation)
};
#undef TWEEN_TO
#undef TWEEN_AXIS_TO
#undef TWEEN_ANGLES_TO

#define TWEEN_FROM(Name, Target, V, ...)                                                                                         \
    static Ref<VokTweener> Tween##Name##From(const Ref<Target>& target, float duration, V fromValue);
#define TWEEN_AXIS_FROM(Name, Target, ...) TWEEN_FROM(Name, Target, float)
#define TWEEN_ANGLES_FROM(Name, ...) TWEEN_FROM(Name, Entity, Vector3)
/// The same from another value back to the present one.
struct TweenFromShortCutExtensions {
    SCENE_PROPERTIES(TWEEN_FROM, TWEEN_FROM, TWEEN_AXIS_FROM, TWEEN_ANGLES_FROM)
    UI_PROPERTIES(TWEEN_FROM, TWEEN_FROM, TWEEN_AXIS_FROM, TWEEN_AXIS_FROM)
    TWEEN_FROM(FillAmount, Image, float)
    TWEEN_FROM(Color, SpriteRenderer, Color)
    TWEEN_FROM(Fade, SpriteRenderer, float)
    // Around this value, with the present one as strength
    TWEEN_ANGLES_FROM(ShakePosition)
    TWEEN_ANGLES_FROM(ShakeRotation)
    TWEEN_ANGLES_FROM(ShakeScale)
    TWEEN_ANGLES_FROM(PunchPosition)
    TWEEN_ANGLES_FROM(PunchScale)
    TWEEN_ANGLES_FROM(PunchRotation)
};
#undef TWEEN_FROM
#undef TWEEN_AXIS_FROM
#undef TWEEN_ANGLES_FROM

/// What such a tween needs beside its target: param.toValue = 0.5f; TweenParamShortCutExtensions::TweenFade(group, param);
struct BaseTweenerParam {
    EaseMethod easeMethod = EaseMethod::linear;
    VokTweenerStyle style = VokTweenerStyle::Once;
    Curve animationCurve;
    bool ignoreTimeScale = true, useFixedTime = false;
    float delay = 0, duration = 1;
};
template <class V> struct TweenParam : BaseTweenerParam {
    V fromValue{}, toValue{};
};
struct FloatTweenParam : TweenParam<float> {};
struct Vector3TweenParam : TweenParam<Vector3> {};
struct ColorTweenParam : TweenParam<Color> {};
struct RectTweenParam : TweenParam<Rect> {};

#define TWEEN_PARAM(Name, Target, V, ...)                                                                                        \
    static Ref<VokTweener> Tween##Name(const Ref<Target>& target, const TweenParam<V>& param);
#define TWEEN_AXIS_PARAM(Name, Target, ...) TWEEN_PARAM(Name, Target, float)
#define TWEEN_ANGLES_PARAM(Name, ...) TWEEN_PARAM(Name, Entity, Vector3)
/// The same with all settings in a record.
struct TweenParamShortCutExtensions {
    SCENE_PROPERTIES(TWEEN_PARAM, TWEEN_PARAM, TWEEN_AXIS_PARAM, TWEEN_ANGLES_PARAM)
    UI_PROPERTIES(TWEEN_PARAM, TWEEN_PARAM, TWEEN_AXIS_PARAM, TWEEN_AXIS_PARAM)
    TWEEN_PARAM(FillAmount, Image, float)
    TWEEN_PARAM(Color, SpriteRenderer, Color)
    TWEEN_PARAM(Fade, SpriteRenderer, float)
    TWEEN_PARAM(Scale, Entity, float)
    TWEEN_PARAM(Resize, TrailRenderer, float)    // to these widths at its start and its end
    // The second value is the strength
    TWEEN_ANGLES_PARAM(ShakePosition)
    TWEEN_ANGLES_PARAM(ShakeRotation)
    TWEEN_ANGLES_PARAM(ShakeScale)
    TWEEN_ANGLES_PARAM(PunchPosition)
    TWEEN_ANGLES_PARAM(PunchScale)
    TWEEN_ANGLES_PARAM(PunchRotation)
};
#undef TWEEN_PARAM
#undef TWEEN_AXIS_PARAM
#undef TWEEN_ANGLES_PARAM
