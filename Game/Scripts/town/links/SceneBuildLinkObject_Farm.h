#pragma once
#include "town/links/BaseSceneBuildLinkObject.h"

struct AnimationCurveValue;
struct FarmItemChangedData;
struct FarmWaterState;
struct ParticleSystem;
struct ProduceSequenceDataChangedData;
struct Sprite;
struct SpriteRenderer;
struct TweenScale;

/// What grows on a field.
struct SceneBuildLinkObject_Farm : BaseSceneBuildLinkObject {
    void OnStart() override;
    void OnEnable() override;
    void OnInit() override;
    void OnUpdateState() override;
    void StartTween();

    Ref<Entity> completeShow, unCompleteShow;
    Ref<AnimationCurveValue> animationCurveValue;
    Ref<TweenScale> tweenScale;    // it sways when it is ripe
private:
    void OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> changed);
};

/// The head of the friend who has watered a field.
struct FarmWateredTip : BaseObject, ModuleControl {
    void OnEnable() override;
    void Init(Ref<FarmWaterState> state) { farm = std::move(state); }
    void SetActive(bool isShown) { entity->SetActive(isShown); }
    Ref<FarmWaterState> farm;
    Ref<SpriteRenderer> render, renderFrame;
private:
    Routine ShowFriend();
};

/// Tells visitors that a field wants water, and its owner who gave it.
struct FarmWaterState : BaseSceneBuildLinkObject {
    void OnEnable() override;
    void OnInit() override { OnCheckWateredState(); }
    void OnCheckWateringState();
    void OnCloseWateringState();
    void OnCheckWateredState();
    Ref<Entity> tween;
    Ref<FarmWateredTip> wateredShow;
private:
    void OnHarvest(Ref<FarmItemChangedData> farm);
};

/// A picture that pops out of the ground: what has been sown.
struct PlayItemParticle : BaseObject {
    void Play(Ref<Sprite> picture, Action<> ended);
    void Update() override;
    Ref<ParticleSystem> particleSystem;
private:
    Action<> onPlayEnd;
    bool isPlaying = false;
    double lastPlayTime = 0;
};

/// Shows on the island what is sown and harvested.
struct SceneBuildLink : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnAddFarmItem(Ref<FarmItemChangedData> farm);
    void OnHarvestFarmItem(Ref<FarmItemChangedData> farm);
private:
    Ref<PlayItemParticle> TakeParticle();
    List<Ref<PlayItemParticle>> resting;
};
