#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct SceneUnit;
struct SkeletonAnimation;

/// Hides its object in shows, at the fountain and in the harbour's own view.
struct StoryModeNotActive : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnStart() override;
    void OnDestroy() override;
    void UpdateState();
    Ref<Entity> child;
};

/// An actor whose part a template names. skAnimData, if there is one, looks like him, too.
struct InitUnitAndSk : BaseObject {
    void OnAwake() override;
    string sceneUnitId;
    Ref<SceneUnit> sceneUnit;
    Ref<SkeletonAnimation> skAnimData;
protected:
    void InitUnit();
};
/// Whoever has just come out of the fountain.
struct GachaInitUnitAndSk : InitUnitAndSk, ModuleControl {
    void OnEnable() override;
};
