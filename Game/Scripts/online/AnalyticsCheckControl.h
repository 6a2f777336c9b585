#pragma once
#include "account/service/TrackingPointModule.h"
#include "modules/ModuleControl.h"

/// How far a player has come when he reaches a level.
struct AnalyticsEventParam_LevelUp : WendleGameService::EventParam {
    int level = 0;
    float playGameTime = 0;    // seconds
    int Shell_Cost = 0, Shell_Get = 0, Coin_Get = 0, Coin_Cost = 0;
    int loginDays = 0, playGameStartDay = 0;
};

/// Tells it each time.
struct AnalyticsCheckControl : BaseObject, ModuleControl {
    void OnEnable() override;
private:
    void OnLevelUp();
};
