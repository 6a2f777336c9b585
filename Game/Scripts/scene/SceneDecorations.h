#pragma once
#include "modules/ModuleControl.h"
#include "scene/CameraModule.h"
#include "ui/BaseObject.h"
#include "ui/EventList.h"
#include "ui/Events.h"

struct BehaviorTree;
struct CellObject;
struct ParticleSystem;
struct Renderer;
struct SceneUnit;
struct SkeletonAnimation;
struct SpriteRenderer;
struct TrackEntry;
struct TweenAlpha;
enum class ShadowMode : int;

// Small things that templates put on objects of the town and of shows

struct SpineAnimLoopData : Object {
    int loopTime = 1;         // so often in a row
    bool loopOnce = false;    // in the first round only
};
/// Plays some motions in their order, round and round.
struct SpineAnimPlayInOrder : BaseObject {
    void OnEnable() override;
    void OnDisable() override;
    void PlayInOrder();
    void InitPlayList();
    Ref<SkeletonAnimation> skAnim;
    List<string> animNameOrder;
    List<Ref<SpineAnimLoopData>> playLoopTimes;
    Ref<SkeletonAnimation> linkSkAnim;    // answers with one motion
    string playLinkAnimByCurrentName, linkAnimName;
private:
    void OnComplete(Ref<TrackEntry> entry);
    List<string> playList;
    List<int> loopTimesList;
    Ref<TrackEntry> playing;
    bool startsLink = false;
};

ENUM(SpineTargetActiveState, None, ActiveOnStart, ActiveOnPlayEnd, ActiveOnBoth);
/// Switches something for a while, now and then or after a motion.
struct SetTargetActiveState : BaseObject {
    void OnEnable() override;
    void OnDisable() override;
    void Toggle();
    Ref<Entity> target;
    Vector2 randomTime{1, 2};    // seconds, from and to
    bool startActiveState = true;
    Ref<SkeletonAnimation> skAnim;
    SpineTargetActiveState stateType = SpineTargetActiveState::None;
private:
    void ToggleSoon();
    void OnComplete(Ref<TrackEntry> entry);
};

/// A painted shadow, until the player switches shadows off.
struct StaticShadow : BaseObject, ModuleControl {
    static constexpr float GoldenRatio = 1.618f;
    void OnEnable() override;
    void CheckShadowState(ShadowMode mode);
    void AdjustShadowSize();    // to what throws it
    Ref<Renderer> targetRenderer;
    Ref<SpriteRenderer> shadowRenderer;
};

/// Dust over a building that nobody has cared for: as large as the building, and gone with one last cloud.
struct ParticleSystemSizeByCellObject : BaseObject {
    void CheckSize(const CellObject& building);
    void Clened();
    Ref<ParticleSystem> clenedPlay;
    List<Ref<ParticleSystem>> particleSystems;    // none: all below it
    List<string> hideEffBuildings;
};

/// Something of the scene that opens a window when it is touched.
struct SceneObjCollider2D : BaseObject, PointerHandler, ModuleControl {
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Down; }
    void OnPointerDown(Ref<PointerEvent>) override;
    virtual void OnMouseDownHandler();
    void OnAwake() override;
    EventList<> onClick;
    string windowId;
};

/// Friends who walk to their marks, and begin anew as often as wanted.
struct PVPerformance : BaseObject {
    void OnAwake() override;
    void StartPVShow();
    void PlayBehaviorTree();
    void ResetPosition();
    Ref<BehaviorTree> behaviorTree;
    List<Ref<SceneUnit>> otherResetUnits;
private:
    struct Mark {
        Ref<SceneUnit> unit;
        Vector3 place;
    };
    std::vector<Mark> sceneUnits, others;
};

/// Things along a way. What was left behind stands ahead again: a few are enough for all of it.
struct PassingRow : BaseObject {
    void LateUpdate() override;
    float span = 80;    // the way from one appearance to the next
};

ENUM(StartGameActiveTriggerTime, Awake, Enable, Start);
/// Shows or hides its child at the beginning, whatever it looked like while it was made.
struct StartGameActive : BaseObject {
    void OnAwake() override {
        BaseObject::OnAwake();
        Check(StartGameActiveTriggerTime::Awake);
    }
    void OnEnable() override {
        BaseObject::OnEnable();
        Check(StartGameActiveTriggerTime::Enable);
    }
    void OnStart() override {
        BaseObject::OnStart();
        Check(StartGameActiveTriggerTime::Start);
    }
    Ref<Entity> child;
    bool startActive = true;
    StartGameActiveTriggerTime triggetTime = StartGameActiveTriggerTime::Start;
private:
    void Check(StartGameActiveTriggerTime time) {
        if (time == triggetTime && child) child->SetActive(startActive);
    }
};

/// Fades in whenever it is shown.
struct FadeCanvas : BaseObject {
    void OnEnable() override;
    void OnDisable() override;
    Ref<TweenAlpha> tweenAlpha;
};

/// Leads what its camera sees to its picture.
struct RenderTextureSizeController : BaseObject, ModuleControl {
    void OnEnable() override;
    void ResizeRenderTexture();
    RTTag rtTag = RTTag::Fishing;
};
