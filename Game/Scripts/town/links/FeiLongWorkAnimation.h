#pragma once
#include "modules/ModuleControl.h"
#include "town/links/WorkAnimation.h"

struct BehaviorTree;

/// The fountain's dragon. He comes when wishes are granted, and brings them; his tree says when.
struct FeiLongWorkAnimation : WorkAnimation, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnClickRoll();
    void OnSkip();
    void OnCellViewChanged();
    void OnChangeCamera();
    void OnShowWindow() { ShowWindow(false); }
    void OnPlayShadow();

    Ref<Entity> cmObject;    // a camera close to him
    Ref<Entity> cmObjectFar;
    Ref<::BehaviorTree> behaviorTree;
    Ref<SkeletonAnimation> shadowAnim;
private:
    void ShowWindow(bool isSkip);
    void SetShown(bool isShown);
};
