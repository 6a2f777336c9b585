#pragma once
#include "town/grid/CellObject.h"
#include "units/BaseSceneUnit.h"

struct BehaviorTree;
struct BoxCollider;
struct CreatureEffectSystem;
struct ExternalBehavior;
struct PlayUnitAnimationData;
struct SceneUnitVO;
struct SkeletonAnimation;
struct SkeletonData;

ENUM(SceneUnitSpineResourcesType, Scene, Work, Sport);
ENUM(FaceDirType, None, Left, Right);

NAMES(SpineAnimationName, act_greet, act_emoji_surprise, act_emoji_happy, act_emoji_grieve, act_emoji_anger, act_emoji_heart,
    act_click1, act_click2, act_click3);
NAMES(ActionPointId, P_CellObject_WishlistPoint, P_StartPoint, (Default, "LevelScene_GridSystem_P_码头演出点"));

/// A friend of the island, or a group of them. He lives by his behaviour trees, greets whom he meets and answers taps.
struct SceneUnit : BaseSceneUnit, IOptionalUnit {
    void OnAwake() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override;

    Point2D WholeSize() const override { return {1, 1}; }
    ::OptionalUnitType OptionalUnitType() const override { return ::OptionalUnitType::Animal; }
    Ref<CellObject> CellObjectSelf() const override { return ownerCellObject; }
    Ref<Entity> Transform() const override { return entity; }

    /// Takes the looks and the life of the friend whom sceneUnitId names.
    void Init(bool isCheckOverride);
    Ref<::SceneUnitVO> SceneUnitVO() const;    // none: no such friend
    Vector3 Position() const { return entity->Position(); }
    bool HasChildGroup() const;
    const List<Ref<SceneUnit>>& ChildUnits() const { return childUnits; }

    // His looks and motions: SceneUnit.Looks.cpp
    void ReloadAnimation();
    void CheckReloadAnimation() {
        if (isReloadAnima) ReloadAnimation();
    }
    static void UpdateAnim(const Ref<SkeletonAnimation>& figure, const Ref<SkeletonData>& data);
    /// One action at a time: whoever waited for the last one hears that it is over.
    void PlayAnimation(const string& name, const Action<>& onEnd = {}, bool isLoop = false, bool isSilent = false);
    void PlayAction(const string& name) { PlayAnimation(name, {this, &SceneUnit::AnimFinish}); }
    virtual void PlayTumbroClickAnim(const string& name) { PlayAction(name); }
    void AnimFinish() { animCtl->SetAction(AvatarActionType::Idle); }
    void CheckEndPlayAnimation() { std::exchange(onPlayAnimationEnd, {})(); }
    List<Ref<PlayUnitAnimationData>> GetPlayAnimationMap() const;    // those that a talk can show and his figure has
    void SetHeight(float height);
    void SetFade(bool isOut);
    bool IsFade() const { return isFade; }
    Ref<CreatureEffectSystem> Effects();    // what happens to his look alone

    // Which tree he follows: SceneUnit.Behavior.cpp
    Ref<AIDirectorTree> Director() const { return aiDirectorTree; }
    Ref<AIDirectorTree> OnGetDirector() const override { return aiDirectorTree; }
    void CheckBehavior();    // the tasks, the wish board or his own life
    void SetTaskBehavior(const Ref<ExternalBehavior>& tree);
    void SetOverwriteBehavior(int track, const Ref<ExternalBehavior>& tree);
    void SetOverwriteBehavior(const Ref<ExternalBehavior>& tree);
    void ResetOverwriteBehavior() { SetOverwriteBehavior(nullptr); }
    void StopAI() { SetStopAI(true); }
    void SetStopAI(bool isStop);
    void CheckAI();
    bool IsNotAutoHide() const;    // a task keeps him on the scene
    bool CanAutoSetPosition() const { return !IsNotAutoHide(); }
    void SetMark(const string& key, const string& value);
    void RemoveMark(const string& key);
    string GetMark(const string& key) const;
    bool HasMark(const string& key) const;

    // Taps and meetings: SceneUnit.Clicks.cpp
    void ClickSceneUnit();
    void PlayClickAction();
    void ResetClickCount() { currentClickCount = 0; }
    bool UnClickable() const { return unClickable; }
    bool CanPlayMeetAnim() const { return canPlayMeetAnim; }
    void ProhibitInteraction(bool isStopAI);    // he is busy
    virtual void RecoverInteraction(bool isKeepAIStopped);
    void UnProhibitInteraction() { RecoverInteraction(true); }
    void Meet(const Ref<SceneUnit>& other);
    void PlayMeetAnim(const Action<Ref<SceneUnit>>& onEnd = {});
    bool WaitsForHello() const;    // once a day
    // What the tree of a tap chooses from; the first two say whether they had an answer
    bool TriggerFirstClickAction();
    bool TriggerTaskEventClickAction();
    bool HasSquenceAnimation() const { return squenceAnimationIndex != -1; }
    void TriggerInteractionAnimationClick();
    void TriggerIdleAnimation();
    void TriggerFavorabilityAnimation();

    void OnAIFlashTo(Vector3 position, const Action<>& success) override {
        if (isCanInvokeAIFlash) BaseSceneUnit::OnAIFlashTo(position, success);
    }
    void UnlockUnitCheckChanged();
    void OnTaskChanged(string taskEventId) { CheckBehavior(); }
    void CheckToWishlistPoint();
    void SetAutoMovePoint();     // anywhere near, where it is free
    bool IsAstray() const;       // in a house, a ruin or the water
    Vector3 FindRoom() const;    // the nearest place where he and nobody else can stand
    void MakeRoom();             // something was built where he stands, or another friend came to stand there

    string sceneUnitId;
    bool isReloadAnima = true;
    SceneUnitSpineResourcesType resourcesType = SceneUnitSpineResourcesType::Scene;
    bool isLoadAI = true;
    Ref<CellObject> ownerCellObject;    // where he lives
    Ref<AIDirectorTree> aiDirectorTree;
    Ref<Entity> moveTarget, goal;    // for stories
    bool notToGoal = false;
    Ref<Entity> meetCheckPos;    // who comes near it is greeted
    int layerMask = -1;
    Ref<Entity> showActiveObj;    // only for single friends
    Ref<Entity> childGroupParent;
    FaceDirType startFaceDir = FaceDirType::None;
    bool unClickable = false, prohibitInteraction = false;
    bool isCanCheckIsMeet = false, isCanInvokeAIFlash = true, canPlayMeetAnim = false;
    bool LastIsShowing = true;    // before others were introduced
    float Variable = 0;           // for the tasks of trees
protected:
    virtual void CheckIsMeet();
    virtual bool LivesHere() const { return bool(aiDirectorTree); }    // others are placed by whoever needs them
private:
    Ref<CreatureEffectSystem> effects;
    Vector3 BesideOthers(Vector3 place, float step) const;
    void LoadBehavior(bool isCheckOverride);
    void SetSceneUnitMoveSpeed();
    Ref<ExternalBehavior> FindTaskBehavior(const ::SceneUnitVO& row) const;
    void InitChildGroup();
    void OnCheckMeet();
    void Say(const List<string>& talks, const string& missing);

    List<Ref<SceneUnit>> childUnits;
    int maxClickCount = 3, currentClickCount = 0;
    optional<double> lastClickTime;
    Action<> onPlayAnimationEnd;
    int playedAnimations = 0;
    float initAgentMoveSpeed = 0;
    float lastCheckCDTime = 30;    // of meetings
    double lastCheckTime = 0;
    Ref<BehaviorTree> clickBehaviorTree;
    int squenceAnimationIndex = -1, squenceAnimationClickIndex = 0;
    int knownWays = 0;    // the version of the ground when he last looked
    bool isFade = false;
};
