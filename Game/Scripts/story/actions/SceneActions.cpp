/*
 * Carries out the story actions that touch the scene as a whole: its view, buildings, light, clock
 * and control. OnTriggerAct reads the fields named in DESCRIBE, hands them to a module and reports
 * the end with ActionSuccess or ActionFail. Jumping, building, shaking and the clock report at
 * once; a performance, a screen effect and story mode pass these methods on as callbacks and last
 * until the module calls back.
 */
#include "story/actions/SceneActions.h"
#include "config/town/BuildingObjectCfg.h"
#include "scene/CameraModule.h"
#include "scene/DayNightModule.h"
#include "town/build/InputControlModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "units/UnitModule.h"

// A record finds them by these names
DESCRIBE(ActionJumpToBuilding, ActionObject, buildingId);
DESCRIBE(ActionAddBuildingToScene, ActionObject, buildingId);
DESCRIBE(ActionScenePerformance, ActionObject, performanceId, actionPoint);
DESCRIBE(ActionScreenEffect, ActionObject, playType, (duration), (lightCurveFadeType));
DESCRIBE(ActionShakeScreen, ActionObject, duration, magnitude, frequency);
DESCRIBE(ActionSetTimeLock, ActionObject, timeHours);
DESCRIBE(ActionStoryMode, ActionObject, isEnter, (showToDownLine), (isCloseUI), (showSkip));

void ActionJumpToBuilding::OnTriggerAct() {
    InputControlModule->JumpToBuildingObject(buildingId);
    ActionSuccess();
}

void ActionAddBuildingToScene::OnTriggerAct() {
    const string before = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->LastLevelBuilding;
    // buildingId names the new building, but the scene is searched for its predecessor from the
    // config, since the change starts from the one that stands.
    const auto standing = SceneBuildModule->GetCellObject(before);
    // Neither error fails the action: it is logged and the story goes on.
    if (before.empty()) LogError("功能未实现");
    else if (!standing) LogError("场景中不存在建筑 => {0}", before);
    else InputControlModule->FixUpBuilding(standing);
    ActionSuccess();
}

void ActionScenePerformance::OnTriggerAct() {
    if (performanceId.empty()) {
        LogError("ActionScenePerformance error: performanceId is null");
        return ActionFail();
    }
    auto param = New<ScenePerformanceParam>();
    // The point is optional. Without an id, or with one that is not found, param stays as it was
    // made.
    if (auto point = actionPoint.empty() ? nullptr : UnitModule->GetIdObject<ActionPoint>(actionPoint)) {
        param->isResetPoint = true;
        param->resetPoint = point->entity->Position();
    }
    SceneActionModule->PlayScenePerformance(
        performanceId, param, {this, &ActionScenePerformance::ActionSuccess}, {this, &ActionScenePerformance::ActionFail});
}

void ActionScreenEffect::OnTriggerAct() {
    auto effect = New<PlayEffectData>();
    effect->screenEffectPlayType = playType;
    effect->duration = duration;
    effect->lightCurveFadeType = lightCurveFadeType;
    effect->ActionSuccess = {this, &ActionScreenEffect::ActionSuccess};
    effect->ActionFail = {this, &ActionScreenEffect::ActionFail};
    EffectModule->PlayScreenEffect(effect);
}
void ActionShakeScreen::OnTriggerAct() {
    CameraModule->ShakeScreen(duration, magnitude, frequency);
    Log("ActionShakeScreen success!");
    ActionSuccess();
}

void ActionSetTimeLock::OnTriggerAct() {
    // With 20 the clock is set to 20 and then stopped; with 0 the time stays as it is and the stop
    // is lifted.
    if (timeHours > 0) DayNightModule->SetDayNightTimeH(float(timeHours));
    DayNightModule->SetStop(timeHours > 0);
    ActionSuccess();
}

void ActionStoryMode::OnTriggerAct() {
    const bool isOpen = isEnter == StoryModeType::Open;
    // Close, too, is reported by the callback, so no ActionSuccess follows here.
    PlayModule->SetStoryMode(isOpen, showToDownLine, isCloseUI, {this, &ActionStoryMode::ActionSuccess});
    if (isOpen && showSkip) SceneActionModule->ShowSkipWindowOnEnterStoryMode();
}
