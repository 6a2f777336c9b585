#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct BoxCollider2D; struct FishUnit;

ENUM(FishStatus, None, Swimming, Stop, CatchHook, Struggling, BeforeStopStruggle, StopStruggle, StartStruggle, OnHook, GoBack, Static_Swimming, Static_Stop, Died, HookedSuccess);

/// Moves a fish's body: on its round, to the hook, against the line, and home. Who gives it a status also says ChangeSpeed, or FishUnit::ChangeStatus.
struct FishRandomPathController : BaseObject, ModuleControl {
    void ChangeSpeed();
    void InitPath();
    void SetStruggleColl(const Ref<Entity>& box);
    void GenerateStrugglePath();

    FishStatus fishStatus = FishStatus::None;
    Weak<FishUnit> fishUnit;
    float speed = 0;
    float inRadius = 0, outRadius = 0;                       // how far it swims at once
    bool randomSpeed = false;
    int pathLength = 100;
    List<Vector3> pathPoints;
    Vector3 originPathPosition{0};
};
