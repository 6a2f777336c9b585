#pragma once
#include "modules/ModuleControl.h"
#include "pools/CachePool.h"

struct InjectVO;
struct ParticleSystem;
struct SkeletonAnimation;
struct StaticObject;
struct VokPlayTween;

/// One shot: who, from where, where to.
struct InjectDataParam : Object {
    Ref<StaticObject> owner;
    Vector3 fromPos{0}, toPos{0}, direction{0};
    Ref<Entity> shootParent;
    string linkAnimationName;    // it ends with this motion of its owner
};

/// Something small that somebody sets off: sparks of a tap, a butterfly. The row of its id says how it flies and when
/// it ends; then it goes back to its pool.
struct BaseInject : PoolObject, ModuleControl {
    virtual float SpeedX() const { return speedX; }
    virtual float SpeedY() const { return speedY; }
    virtual float SpeedZ() const { return speedZ; }
    virtual bool NeedUpdateMove() const { return true; }
    virtual void OnInitHandle();
    virtual void OnShootHandle();
    virtual void OnShootEndHandle() {}
    virtual void OnUpdateHandle();
    virtual Vector3 OnAddDistance() { return GetDefaultAddDistance(); }
    virtual void OnCheckDead();
    virtual void OnInjectDeadHandle() {}

    void InitInjectParam(const Ref<InjectDataParam>& param) { injectParam = param; }
    void Shoot();
    void PlayFinish();    // it has ended; more than once is no fault
    void CancelDeadByTime() { CancelInvoke("OnDeadTimeEnd"); }
    void OnDeadTimeEnd() { PlayFinish(); }
    void OnAnimationEnd(string name);
    void SetLoopPlay(bool value) { loopPlay = value; }
    bool GetLoopPlay() const { return loopPlay; }
    Ref<StaticObject> ShootOwner() const { return injectParam ? injectParam->owner : nullptr; }
    Vector3 MovePosition() const { return entity->Position(); }
    void MovePosition(Vector3 place) { entity->Position(place); }
    Vector3 GetDefaultAddDistance() const;
    void Update() override {
        if (isFlying) OnUpdateHandle();
    }
    void OnDestroy() override;

    string injectId;
    Vector3 direction{0};
    Ref<InjectDataParam> injectParam;
    Ref<InjectVO> injectVo;
    float deadDistance = 0, speedX = 0, speedY = 0, speedZ = 0;
    Vector3 bornPos{0};
    bool loopPlay = false;
private:
    void SetDead();
    bool isFlying = false;
};

struct PrefabInject : BaseInject {
    bool NeedUpdateMove() const override { return needUpdateMove; }
    bool needUpdateMove = true;
};
/// It ends with its last particle.
struct ParticlePrefabInject : PrefabInject {
    void OnShootEndHandle() override;
    void OnCheckDead() override;
    void OnInjectDeadHandle() override;
    void StartToEnd() { isCheckEnding = true; }
    void OnPlayEnd() { PlayFinish(); }
    List<Ref<ParticleSystem>> particleSystems;    // none: all below it
    float checkEndingTime = 0.2f, deadIdle = 0.05f;
    bool isCheckEnding = false;
};
struct PrefabInject_PlayTween : PrefabInject {
    void OnShootHandle() override;
    Ref<VokPlayTween> playTween;
};
/// Comes, flutters about for a while and goes.
struct PrefabInject_Butterfly : PrefabInject {
    void OnShootHandle() override;
    void PlayEnd();
    Ref<SkeletonAnimation> skeleton;
    string playAnimationName;
    List<string> randomSkins;
    float playTimeMin = 4, playTimeMax = 8;
private:
    void Fade(float from, float to, const Action<>& onEnd);
};
/// Plays a motion.
struct PrefabInject_Spine : PrefabInject {
    void OnShootHandle() override;
    void FadeAway();
    void End();
    Ref<SkeletonAnimation> skeleton;
    string playAnimationName;
    List<string> randomAnimations, randomSkins;
    bool loop = false;
private:
    void PlayForAWhile();
};

/// Makes injects by their ids.
struct InjectCreaterUtil : Object {
    static Ref<InjectCreaterUtil> Instance() { return InstanceOf<InjectCreaterUtil>(); }
    Ref<BaseInject> ShootInject(const string& id, const Ref<StaticObject>& owner, Vector3 from);    // where the owner looks
    Ref<BaseInject> ShootInject(const string& id, const Ref<StaticObject>& owner, Vector3 from, const Ref<Entity>& parent);
    Ref<BaseInject> ShootInject(
        const string& id, const Ref<StaticObject>& owner, Vector3 from, Vector3 to, const Ref<Entity>& parent);
    Ref<BaseInject> ShootInjectByParamObject(const string& id, const Ref<InjectDataParam>& param);
    Ref<BaseInject> ShootInject(const string& id, const Ref<InjectDataParam>& param);
    static Vector3 GetOwnerFaceDir(const StaticObject& owner, Vector3 from);
    static Ref<Entity> DefaultParent();
private:
    static void InitInject(const string& id, const Ref<BaseInject>& inject, const Ref<InjectDataParam>& param);
};
