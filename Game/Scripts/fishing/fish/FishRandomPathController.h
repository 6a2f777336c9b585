#pragma once
#include "modules/ModuleControl.h"
#include "physics/SteppedPlace.h"
#include "ui/BaseObject.h"

struct FishGroupArea;
struct FishUnit;

ENUM(FishStatus, None, Swimming, Stop, CatchHook, Struggling, BeforeStopStruggle, StopStruggle, StartStruggle, OnHook, GoBack,
    Static_Swimming, Static_Stop, Died, HookedSuccess);

/// Moves a fish's body: on its round, to the hook, against the line, and home. Who gives it a status also says
/// ChangeSpeed, or FishUnit::ChangeStatus.
struct FishRandomPathController : BaseObject, ModuleControl {
    void ChangeSpeed();
    void ChangeStatusHandler();     // tells the others what it does now
    void InitPath();                // its round, in its area
    void GenerateStrugglePath();    // from where it is, downwards
    void OnEnable() override;
    void FixedUpdate() override;
    void LateUpdate() override;
    void OnDisable() override;

    FishStatus fishStatus = FishStatus::None;
    Back<FishUnit> fishUnit;
    float speed = 0;                      // units a second
    float inRadius = 0, outRadius = 0;    // how far it swims at once
    bool randomSpeed = false;
    int pathLength = 100;
    List<Vector3> pathPoints, strugglePathPoints;    // places of its body, below the fish
    Vector3 originPathPosition{0};
private:
    using enum FishStatus;
    void Approach(Vector3 goal, float pace);
    void Swim(float pace);
    void Struggle();
    void SpeedUpTo(float goal, float seconds);
    Routine Rest();
    Vector3 LooksAt() const;    // a direction
    void TurnFigure();
    void ShowStars();
    Ref<FishGroupArea> Area() const;    // none: its fish swim by themselves

    SteppedPlace steppedPlace;
    int pathCurrentIndex = 0, strugglePathCurrentIndex = 0;
    float wantedSpeed = 0, speedChange = 0;    // by the second
    float facing = 1, pitch = 0;               // 1: right, -1: left, between them it turns round; degrees upwards
    float hanging = 0;                         // 1: by its mouth, on the hook
    bool hasStars = false;
};
