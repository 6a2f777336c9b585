#pragma once
#include "ui/BaseObject.h"

struct LocalizationLabel;

/// How long something takes, in its two largest units: 1天1时
struct BaseTimeShow : BaseObject {
    virtual void UpdateShowDataText();
    virtual void OnUpdateShowData() {}
    void SetTimeRemainderTime(double seconds);    // begun ones count
    void UpdateShowData();
    static constexpr float HShowTime = 3600;
    Ref<LocalizationLabel> timeLabel;
    float remainderTime = 0;
};
struct NeedTimeUI : BaseTimeShow {};

/// Counts down with the clock of the game.
struct TimeCountdownUI : BaseTimeShow {
    void OnTimeCountdown();
    void AskOwner();
    /// Tells it the time anew, each second and before anything is paid: the computer may have slept, or a charm ended.
    /// Tells nothing when all is done.
    Action<> owner;
    void OnEnable() override;
};
