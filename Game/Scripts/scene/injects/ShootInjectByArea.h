#pragma once
#include "config/story/ScenePerformanceCfg.h"
#include "units/StaticObject.h"

struct BoxCollider;

/// Sets something off anywhere in its box, again and again.
struct ShootInjectByArea : StaticObject {
    void OnEnable() override;
    void OnDisable() override;
    void CheckShoot();
    void WaitShoot();
    void ShootItem();
    void OnShootInject();

    string injectId;
    DayNightType checkDayNightType = DayNightType::None;
    float shootInterval = 0, randomIntervalMax = 0;    // seconds; with the latter anything between them
    bool startNotWait = true, needFlip = false, loopPlay = false;
    double lastEnableTime = -1;
    Ref<BoxCollider> boxCollider;
private:
    Dice dice;    // its own: what only looks nice must not change what the player gets
};

/// Sparks where a finger meets the interface.
struct ClickEffect_UI : StaticObject {
    void Update() override;
    void CheckUIDown(Vector2 position);
};
