#pragma once
#include "flow/ActionObject.h"
#include "modules/ModuleControl.h"
#include "scene/EffectModule.h"

// Story actions for the whole scene: its view, its light, who has the say.

ENUM(StoryModeType, Open, Close);

/// The view goes to a building, or to the menu that sells it.
struct ActionJumpToBuilding : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string buildingId;
};
/// A building becomes the next one of its line, where it stands.
struct ActionAddBuildingToScene : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string GetBehaviorInfo() const override { return "添加建筑到场景：" + buildingId; }
    string buildingId;
};
struct ActionScenePerformance : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string performanceId, actionPoint;
};
struct ActionScreenEffect : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    ScreenEffectPlayType playType = ScreenEffectPlayType::Black;
    float duration = 1;    // only in a behaviour tree
    LightCurveFadeType lightCurveFadeType = LightCurveFadeType::None;
};
struct ActionShakeScreen : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    float duration = 0, magnitude = 0, frequency = 0;
};
/// It stays 20:00, or with 0 the clock goes on.
struct ActionSetTimeLock : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string GetBehaviorInfo() const override { return timeHours < 1 ? string("解锁时间") : Format("锁定时间：{0}", timeHours); }
    int timeHours = 0;
};
/// From Open to Close the player only watches.
struct ActionStoryMode : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    StoryModeType isEnter = StoryModeType::Open;
    bool showToDownLine = false, isCloseUI = true, showSkip = true;    // only in a behaviour tree
};
