#pragma once
#include "tweens/VokTweener.h"
#include "ui/EventList.h"

struct AudioSource;
struct Camera;
struct CurveEffect;
struct Group;
struct Image;
struct Light;
struct LineRenderer;
struct Material;
struct RawImage;
struct RectTransform;
struct SdfText;
struct SkeletonAnimation;
struct SpriteRenderer;
struct TrailRenderer;
struct VokRendererGroup;

/// Leads one value of its object from `from` to `to`. Self says where that value is: V value() and void value(V).
template <class Self, class V, bool isClamped = false> struct ValueTweener : VokTweener {
    void OnUpdate(float factor, bool) override {
        self().value(VokTweenMath::GetValueFromFactor(from, to, isClamped ? Clamp01(factor) : factor));
    }
    void SetStartToCurrentValue() override { from = self().value(); }
    void SetEndToCurrentValue() override { to = self().value(); }
    void SetCurrentValueToStart() { self().value(from); }
    void SetCurrentValueToEnd() { self().value(to); }

    /// From where the object is now to that value. Without a duration it is there at once.
    static Ref<Self> Begin(const Ref<Entity>& object, float duration, std::type_identity_t<V> end) {
        return Finish(VokTweener::Begin<Self>(object, duration), end);
    }

    V from = Self::Rest, to = Self::Rest;

protected:
    static Ref<Self> Finish(const Ref<Self>& tweener, V end) {
        tweener->from = tweener->value();
        tweener->to = end;
        if (tweener->duration <= 0) {
            tweener->Sample(1, true);
            tweener->Enabled(false);
        }
        return tweener;
    }
private:
    Self& self() { return static_cast<Self&>(*this); }
};

struct TweenPosition : ValueTweener<TweenPosition, Vector3> {
    static constexpr Vector3 Rest{0};
    static Ref<TweenPosition> Begin(const Ref<Entity>& object, float duration, Vector3 end, bool worldSpace = false);
    Vector3 value() const;
    void value(Vector3 position);
    bool worldSpace = false;
};

struct TweenScale : ValueTweener<TweenScale, Vector3> {
    static constexpr Vector3 Rest{1};
    Vector3 value() const { return entity->localScale; }
    void value(Vector3 scale) { entity->localScale = scale; }
};

/// Turns by angles in degrees, each on its own way; with quaternionLerp on the shortest way.
struct TweenRotation : ValueTweener<TweenRotation, Vector3> {
    static constexpr Vector3 Rest{0};
    static Ref<TweenRotation> Begin(const Ref<Entity>& object, float duration, Vector3 end);    // both ends from 0 to 360
    static Ref<TweenRotation> Begin(const Ref<Entity>& object, float duration, Vector3 from, Vector3 to);
    void OnUpdate(float factor, bool isFinished) override;
    Vector3 value() const { return entity->localRotation; }
    void value(Vector3 degrees) { entity->localRotation = degrees; }
    bool quaternionLerp = false;
};

/// Fades the first thing on its object that can fade.
struct TweenAlpha : ValueTweener<TweenAlpha, float, true> {
    static constexpr float Rest = 1;
    float value();
    void value(float alpha);
    bool isAutoShowImage = false;    // all pictures here and below are switched off at 0
private:
    void Cache();
    bool mCached = false;
    Ref<Group> mCanvasGroup;
    Ref<Image> mImage;
    Ref<RawImage> mRawImage;
    Ref<SpriteRenderer> mSr;
    Ref<SkeletonAnimation> spineSkeleton;
    Ref<Material> mMat;
    Ref<TrailRenderer> trailRenderer;
    Ref<VokRendererGroup> vokRendererGroup;
    List<Ref<Image>> images;
};

struct TweenColor : ValueTweener<TweenColor, Color, true> {
    static constexpr Color Rest{1, 1, 1, 1};
    Color value();
    void value(Color color);
private:
    void Cache();
    bool mCached = false;
    Ref<SpriteRenderer> mSr;
    Ref<Image> mImage;
    Ref<SdfText> mRichText;
    Ref<LineRenderer> lineRenderer;
    Ref<Material> mMat;
    Ref<TrailRenderer> trailRenderer;
    Ref<Light> mLight;
};

struct TweenFill : ValueTweener<TweenFill, float, true> {
    static constexpr float Rest = 1;
    float value() const;
    void value(float share);
};

struct TweenSize : ValueTweener<TweenSize, Vector2> {
    static constexpr Vector2 Rest{0};
    static Ref<TweenSize> Begin(const Ref<RectTransform>& rect, float duration, Vector2 end);
    Vector2 value() const;
    void value(Vector2 size);
};

ENUM(UpdateTableType, None, Self, Parent);

struct TweenWidth : ValueTweener<TweenWidth, float> {
    static constexpr float Rest = 100;
    static Ref<TweenWidth> Begin(const Ref<RectTransform>& rect, float duration, int width);
    float value() const;
    void value(float width);
    UpdateTableType updateTable = UpdateTableType::None;    // whose layout follows at once
};

struct TweenHeight : ValueTweener<TweenHeight, float> {
    static constexpr float Rest = 100;
    static Ref<TweenHeight> Begin(const Ref<RectTransform>& rect, float duration, int height);
    float value() const;
    void value(float height);
    UpdateTableType updateTable = UpdateTableType::None;
};

struct TweenFOV : ValueTweener<TweenFOV, float> {
    static constexpr float Rest = 45;
    float value() const;
    void value(float fieldOfView);
    float fov() const { return value(); }
    void fov(float fieldOfView) { value(fieldOfView); }
};

struct TweenOrthoSize : ValueTweener<TweenOrthoSize, float> {
    static constexpr float Rest = 1;
    float value() const;
    void value(float size);
};

/// A source that has become silent is switched off.
struct TweenVolume : ValueTweener<TweenVolume, float> {
    static constexpr float Rest = 1;
    static Ref<TweenVolume> Begin(const Ref<Entity>& object, float duration, float targetVolume);
    void OnUpdate(float factor, bool isFinished) override;
    float value() const;
    void value(float volume);
};

/// Goes where another object is: its place, turn and size.
struct TweenTransform : VokTweener {
    static Ref<TweenTransform> Begin(const Ref<Entity>& object, float duration, const Ref<Entity>& to) {
        return Begin(object, duration, nullptr, to);
    }
    static Ref<TweenTransform> Begin(const Ref<Entity>& object, float duration, const Ref<Entity>& from, const Ref<Entity>& to);
    void OnUpdate(float factor, bool isFinished) override;
    Ref<Entity> from, to;    // without from: where it stood at the first step
    bool parentWhenFinished = false;
private:
    struct Place {
        Vector3 position, rotation, scale;
    };
    optional<Place> start;
};

/// Along a curve. The middle points draw it towards them.
struct TweenBezier : VokTweener {
    void OnUpdate(float factor, bool) override { Value(GetPointAtTime(factor)); }
    Vector3 GetPointAtTime(float factor) const { return VokTweenMath::GetFromBezierFactor(start, middle1, middle2, end, factor); }
    Vector3 Value() const;
    void Value(Vector3 place);
    Ref<Entity> target;    // none: its own object
    Vector3 start{0}, middle1{0}, middle2{0}, end{0};
    bool worldSpace = false;
};

/// Bends a text; an ease that overshoots bends it further.
struct TweenCurveText : ValueTweener<TweenCurveText, float> {
    static constexpr float Rest = 0;
    TweenCurveText() { to = 1; }
    float value() const;
    void value(float strength);
    Ref<CurveEffect> curveEffect;
};

/// The cells of the grid on its object.
struct TweenGridCell : ValueTweener<TweenGridCell, Vector2, true> {
    static constexpr Vector2 Rest{0};
    Vector2 value() const;
    void value(Vector2 size);
};

/// How much a change of the scene's light counts.
struct TweenPostVolume : ValueTweener<TweenPostVolume, float, true> {
    static constexpr float Rest = 0;
    float value() const;
    void value(float weight);
};

/// From wherever the scroll bar is at each step: the faster, the more frames there are.
struct TweenScrollbar : VokTweener {
    void OnUpdate(float factor, bool) override;
    float toValue = 0;
};
struct TweenScrollbarValue : VokTweener {
    void OnUpdate(float factor, bool) override;
    float fromValue = 0, toValue = 0;
};
struct TweenScrollbarSize : VokTweener {
    void OnUpdate(float factor, bool) override;
    float fromSize = 0, toSize = 0;
};

/// A bare number, for whoever listens.
struct TweenValue : VokTweener {
    using ValueHandle = Action<float>;
    static Ref<TweenValue> Begin(const Ref<Entity>& object, float duration, float fromValue, float toValue);
    void OnUpdate(float factor, bool) override { UpdateValue(VokTweenMath::GetValueFromFactor(from, to, Clamp01(factor))); }
    void UpdateValue(float value) { OnValueHandle(value); }
    float from = 0, to = 1;
    EventList<float> OnValueHandle;
};
