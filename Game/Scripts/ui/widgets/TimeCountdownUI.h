#pragma once
#include "ui/BaseObject.h"

struct LocalizationLabel;

/// How long something takes, in its two largest units: 1天1时
struct BaseTimeShow : BaseObject {
    virtual void UpdateShowDataText();
    virtual void OnUpdateShowData() {}
    void SetTimeRemainderTime(double seconds);       // begun ones count
    void UpdateShowData();
    static constexpr float HShowTime = 3600;
    Ref<LocalizationLabel> timeLabel;
    float remainderTime = 0;
};
struct NeedTimeUI : BaseTimeShow {};

/// Counts down with the clock of the game, or up to maxModeTime if that is set.
struct TimeCountdownUI : BaseTimeShow {
    void OnTimeCountdown();
    void SetMaxModeTime(float value) { maxModeTime = value; }
    void SetTimeScale(float value) { timeScale = value; }
    void OnEnable() override;
    float maxModeTime = 0;
    bool isStop = false;
    float timeScale = 1;                             // seconds for each tick
};
