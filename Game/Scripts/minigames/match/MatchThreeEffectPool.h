#pragma once
#include "minigames/match/MatchThreeGridData.h"
#include "ui/BaseObject.h"

struct Image;
struct LocalizationLabel;
struct MatchThreeItemCreator;
struct ParticleSystem;
namespace Vokworks {
struct SceneObjectPool;
}

/// Something that flashes or flies. When it has ended it hides, and its pool takes it back.
struct MatchThreeEffectObject : BaseObject {
    virtual void OnPlay(float) {}    // how far it is, 0 to 1
    void OnAwake() override;
    void OnEnable() override;
    void Update() override;
    float duration = 0.2f;    // at least: its last sparks may fly longer
    List<Ref<ParticleSystem>> particleSystems;
private:
    float age = 0;
};

/// It flies from here to there, in a bow.
struct MatchThreeLineToEffectObject : MatchThreeEffectObject {
    void PlayLineTo(Vector3 start, Vector3 end);
    void OnPlay(float factor) override;
    Ref<Entity> lineParent;    // what is gone when it has arrived
    float bow = 0;             // as a share of the way
private:
    Vector2 start{0}, end{0};
};
/// A piece on its way to whom it helps; where it lay, sparks of its colour stay behind.
struct MatchThreeRemoveLineToEffectObject : MatchThreeLineToEffectObject {
    void PlayRemoveLineTo(const Ref<Sprite>& picture, Color color, Vector3 start, Vector3 end);
    Ref<Image> icon;
    Ref<ParticleSystem> cubePts;
};
/// A ray, until the ball goes off.
struct MatchThreeLightLineToEffectObject : MatchThreeEffectObject {
    void PlayLineTo(Vector3 start, Vector3 end, float seconds);
    void OnPlay(float factor) override;
    Ref<Entity> lineParent;
};
/// What a piece was worth.
struct ScoreEffect : MatchThreeEffectObject {
    void SetScore(int score, Color color);
    Ref<LocalizationLabel> scoreLabel;
};

/// All that flies over the board. Each kind has its own pool.
struct MatchThreeEffectPool : BaseObject {
    static constexpr float LightBallTime = 1.2f, BounceTime = 0.5f, LineTime = 0.3f,
                           RemoveTime = 0.45f;    // seconds, as the templates have them

    void ShootTipEffect(Vector3 place, bool isVertical);
    void ShootGetScoreEffect(Vector3 place, int score, Color color);
    void ShootRemoveEffect(Vector3 place) { Take(removeEffect, place); }
    void ShootLineToEffect(Vector3 start, Vector3 end);
    void ShootRemoveLineToEffect(const Ref<Sprite>& picture, Color color, Vector3 start, Vector3 end);
    void ShootToolEffect(const MatchThreeShot& shot, const MatchThreeItemCreator& board);
    void ShootFeast() { Take(feastEffect, entity->Position()); }

    Ref<Entity> effectParent;
    Ref<MatchThreeEffectObject> tipEffect, removeEffect, verticalBombEffect, horizontalBombEffect, rangeBombEffect, wRangeEffect,
        ligthBallStartEffect, feastEffect;
    Ref<MatchThreeLineToEffectObject> lineToEffect;
    Ref<MatchThreeRemoveLineToEffectObject> removeLineToEffect, bounceBombEffect;
    Ref<MatchThreeLightLineToEffectObject> lightLineToEffect;
    Ref<ScoreEffect> scoreEffect;
private:
    template <class T> Ref<T> Take(const Ref<T>& pattern, Vector3 place);
    Routine ShootLightTo(Ref<MatchThreeEffectObject> ball, List<Vector3> targets);
    Dictionary<int, Ref<Vokworks::SceneObjectPool>> pools;    // by their pattern
};
