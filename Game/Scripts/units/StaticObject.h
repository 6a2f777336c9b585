#pragma once
#include "events/EventCenter.h"
#include "modules/ModuleControl.h"
#include "town/grid/Point2D.h"
#include "ui/BaseObject.h"

struct AIDirectorTree;
struct BaseSpineAnimSystem;

struct StaticObjectEventName {
    static constexpr Event<string> OnAnimationEnd = "OnAnimationEnd";    // the name of the motion
    static constexpr Event<> ChangedShader = "ChangedShader",
                             Animation_OnMeshAndMaterialsUpdated = "Animation_OnMeshAndMaterialsUpdated";
};

/// A walk that somebody orders.
struct AIMoveData {
    Vector3 position{0};
    float moveSpeed = 0;     // 0: as fast as ever
    string animationName;    // instead of the usual steps
};

/// Whatever behaviour trees and stories can send about, animate and let talk: friends, fish.
/// Everybody calls the methods of the first block; a class says in its On.. hooks what they mean for it.
struct StaticObject : BaseObject, ModuleControl {
    void AIMoveTo(Vector3 position, const Action<>& success = {});
    void AIMoveTo(const AIMoveData& data, const Action<>& success = {});
    void AIRunTo(Vector3 position, const Action<>& success = {});
    void AIMoveStop() { OnAIMoveStop(); }
    void CheckDo() { OnCheckDo(); }
    void AIFlashTo(Vector3 position, const Action<>& success = {}) { OnAIFlashTo(position, success); }    // it is there at once
    void PlayAnimation(const string& name, const Action<>& success = {}, bool isLoop = false) {
        OnPlayAnimation(name, success, isLoop);
    }
    bool HasAnimation(const string& name) const { return OnGetAnimationNames().Contains(name); }
    List<string> GetAnimationNames() const { return OnGetAnimationNames(); }
    Ref<AIDirectorTree> GetDirector() const { return OnGetDirector(); }

    virtual Ref<BaseSpineAnimSystem> AnimSystem() const { return nullptr; }
    virtual float RunSpeed() { return runSpeed; }
    virtual void OnAIMoveTo(const AIMoveData& data, const Action<>& onMoveEnd) {}
    virtual void OnCheckDo() {}    // stands or walks, as it is
    virtual void OnAIMoveStop() {}
    virtual void OnAIFlashTo(Vector3 position, const Action<>& success) {}
    virtual void OnPlayAnimation(const string& name, const Action<>& success, bool isLoop) {}
    virtual List<string> OnGetAnimationNames() const { return {}; }
    virtual Ref<AIDirectorTree> OnGetDirector() const { return nullptr; }

    Ref<Entity> GetAvatar() const { return avatar ? avatar : Ref<Entity>(entity); }
    int FaceDir() const { return -int(entity->localScale.x); }    // 1: mirrored
    void SetOnRoad(bool isOn, Point2D cell) {
        isOnRoad = isOn;
        roadGridPos = cell;
    }
    bool IsRunMode() const { return isRunMode; }
    void IsRunMode(bool value) { isRunMode = value; }

    // Bubbles over its head
    void ShowTalk(const string& dialogueId, float showTime = 3, bool forceShow = false);
    void ShowTalkLC(float showTime, string message, bool forceShow = false);
    void ShowTalkByMsg(const string& message);
    void HideTalk();
    Ref<Entity> GetTalkTransform() const;
    Vector3 GetTalkPoint() const { return GetTalkTransform()->Position(); }

    void ClearInjects() { CheckInjectsDead(); }

    Ref<Entity> avatar;    // what is mirrored; none: the object itself
    Ref<EventCenter> StaticObjectEvent = New<EventCenter>();
    bool isOnRoad = false;
    Point2D roadGridPos;
    float runSpeed = 0;
    Action<> CheckInjectsDead;    // what it has set off ends
    bool isRunMode = false;
};
