#pragma once
#include "units/StaticObject.h"

struct BehaviorTree;
struct FishGroupArea;
struct FishRandomPathController;
struct FishUnitVO;
struct LineRenderer;
struct ParticleSystem;
struct VokPlayTween;
enum class FishStatus : int;
enum class FishType : int;

/// Where a fish lives.
ENUM(FishState, None, Scene, Aquarium);
ENUM(FishStruggleType, Dive, Surround, Circle);

/// Has the figure of a fish and moves it.
struct BaseFishUnit : StaticObject {
    void OnAwake() override;
    void OnDestroy() override;
    void OnPlayAnimation(const string& name, const Action<>& success, bool isLoop) override;
    Ref<BaseSpineAnimSystem> AnimSystem() const override { return animCtl; }
    Ref<BaseSpineAnimSystem> animCtl;
};

/// One fish: what it is, where it swims, and what has happened to it.
struct FishUnit : BaseFishUnit {
    ~FishUnit() override;
    void Init();    // figure and mind, once it knows its kind
    void ChangeStatus(::FishStatus status);
    ::FishStatus FishStatus() const;
    void UpdateSpeed();    // the line is pulled, or let go
    Ref<FishRandomPathController> PathController() const;
    Ref<::FishUnitVO> FishUnitVO() const;
    ::FishType FishType() const;
    float Speed() const;
    bool IsStatic() const;
    void SendEvent(const string& name);    // to its tree: BDFishEventName
    Ref<AIDirectorTree> OnGetDirector() const override { return aiDirectorTree; }

    void PlayIdleAnim(bool isLoop, const Action<>& onEnd = {});
    void PlaySwimAnim(bool isLoop, const Action<>& onEnd = {});
    void PlayStruggleAnim(bool isLoop, const Action<>& onEnd = {});
    void PlayFindTween();    // it has noticed the hook
    void UpdateQuestTip();
    void ShowRange(bool isOn);    // how far it notices a hook
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void LateUpdate() override;

    string fishUnitId;
    ::FishState fishState = ::FishState::None;
    Weak<FishGroupArea> ownArea;
    bool isLoadAI = false, isReloadAnima = true;
    float spineTimeScale = 1;

    Ref<Entity> unitTransform, unitBackTransform;    // what swims, and its tail
    Ref<Entity> hookPoint, headEffect;               // its mouth; over its head
    Ref<ParticleSystem> bubble, rareParticle, medalParticle;
    Ref<Entity> questTip;
    Ref<VokPlayTween> findTween;
    Ref<LineRenderer> circleLineRenderer;
    Ref<BehaviorTree> behaviorTree;
    Ref<AIDirectorTree> aiDirectorTree;

    bool isHooked = false, isOnFreed = false, isStruggling = false, isOutOfWater = false, isDied = false;
    bool hideCircle = false, isQuestTarget = false;
    Vector3 originPos{0}, originUnitPos{0};    // of its body and its own, when it came
    Action<> onDestroyAction;                  // once
private:
    void LoadAnima();
    void LoadAI();
    void OnHookedStateChanged(Ref<FishUnit> fish);
    void OnLureChanged();
    void Play(string name, bool isLoop, const Action<>& onEnd);
    mutable Ref<::FishUnitVO> row;    // of fishUnitId
    mutable Ref<FishRandomPathController> path;
};
