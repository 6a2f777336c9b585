#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct ImpulseSource;
struct VirtualCamera;
struct VokTweener;

ENUM(CMObjectMixedType, None, CMObject, MiniGame);

/// A special view of the scene: a template with one virtual camera. While it is active its priority decides who is seen.
struct CMObject : BaseObject, ModuleControl {
    int Priority() const;
    void Priority(int value);
    const string& Id();
    void SetActive(bool value) { entity->SetActive(value); }
    void Close() { SetActive(false); }
    bool IsActive() const { return Enabled() && entity->IsActive(); }
    void SetOrthographicSize(float size);
    float GetOrthographicSize() const;
    void SetTarget(const Ref<Entity>& target);
    void UpdatePointToFollow();    // at once to what it follows
    void SetFollowCellObject(const Ref<Entity>& target);
    void SetMixedType(CMObjectMixedType type);
    void SetMixedTypeValue(const string& type);
    void UpdateTypeName();    // the camera is called after its kind

    void OnAwake() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDestroy() override;

    CMObjectMixedType mixedType = CMObjectMixedType::None;
    string mixedTypeValue;    // wins over mixedType
    Ref<VirtualCamera> CVM;
private:
    string id;
};

/// The scene's own source of shakes.
struct CMShock : BaseObject {
    void OnAwake() override;
    static void ShakeCamera(float duration, float amplitudeGain, float frequencyGain);
    Ref<ImpulseSource> impulseSource;
};

struct CMObjectTween {
    static Ref<VokTweener> TweenOrthographicSize(const Ref<CMObject>& cmObject, float duration, float from, float to);
};
