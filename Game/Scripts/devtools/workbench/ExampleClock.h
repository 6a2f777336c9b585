#pragma once
#include "ui/widgets/VokDragInput.h"

struct LocalizationLabel;

/// Shows a time as 09:05.
struct ExampleClock : BaseObject {
    void OnAwake() override;
    void CheckUnlock(int hour, int minutes);
    Ref<LocalizationLabel> label;
};

/// A dial: who turns its long hand sets the time.
struct ClockDragControl : VokDragAround {
    void UpdateClock(int hour, int minutes);
    void ChangeHour(int hour, int minutes);
    void ChangeMinutes(int minutes);
    int CurrentHour() const;    // 0 to 11
    int CurrentMinutes() const { return curMinutes; }
    float CurrentAngle() const override;
    void OnDragAngleBeginHandle(float, int) override { cacheHour = curHour, isFresh = true; }
    void OnDragAngleMoveHandle(float angle, int count) override;

    Ref<Entity> hourStick, mimutesStick;
    Ref<ExampleClock> clock;
    int curHour = 0, curMinutes = 0, cacheHour = 0;    // curHour counts on
private:
    bool isFresh = false;    // a drag that hasn't moved yet
};
