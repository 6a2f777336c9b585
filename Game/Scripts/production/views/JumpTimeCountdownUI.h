#pragma once
#include "modules/ModuleControl.h"
#include "tweens/EventDelegate.h"
#include "ui/widgets/TimeCountdownUI.h"

enum class JumpStepType : int;
/// Marks that are set once, at the first speed-up of each kind.
NAMES(FirstSpeedUpType, Build, Production, Expand, Shipyard);

/// What is sped up, and a mark there while a task asks for it.
struct LinkJumpTipsPoint : Object, ModuleControl {
    void UpdateTipsPoint();
    Ref<Entity> tipsPoint;
    string targetId;
    JumpStepType jumpStepType{};
};

/// Counts down how long something takes, and lets the player pay to have it now.
struct JumpTimeCountdownUI : TimeCountdownUI, ModuleControl {
    void SetJumpTips(JumpStepType jumpStepType, const string& targetId, float remainderTimeMax);
    void OnClickJump();
    void OnJumpCheck();
    void MarkFirstSpeedUp();
    void OnUpdateShowData() override;
    virtual void OnTriggerJumpTime() { Log("OnTriggerJumpTime!"); }

    EventDelegates jumpEvent;    // ends it: the panel's own method
    Ref<Entity> tipsPoint;
    Ref<LinkJumpTipsPoint> linkJumpTipsPoint = New<LinkJumpTipsPoint>();
    float remainderTimeMax = 0, jumpNeedItemCount = 0;
};
