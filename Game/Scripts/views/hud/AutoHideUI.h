#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

/// Who only looks at the town for a while sees nothing else: the edges of the screen fade, until the next press anywhere.
struct AutoHideUI : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void OnShow() override;
    void OnClose() override;
    bool OnUpdateIsActive(bool isActive) override;
    void Update() override;
    bool CheckIsActive() const;    // the player has nothing else to do
private:
    void CheckCoroutineStart();
    void CheckCoroutineStop();
    void OnStartPlaying() { isInit = true; }
    void OnUIChanged();
    void OnPointerDown() { CheckCoroutineStop(); }
    void OnPointerUp() { CheckCoroutineStart(); }
    void PlayTween(bool isHidden);
    void StartCountdown();
    Routine Countdown();
    RunningRoutine countdown;
    bool isInit = false;    // the town is to be seen, no longer the picture of the journey
    bool isCoroutineRunning = false;
    bool wasTouched = false;
};

/// A piece of the town screen that fades then, and comes back.
struct AutoHideUIView : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    void OnClose() override;
    bool OnUpdateIsActive(bool isActive) override;
private:
    void OnUIHide();
    bool isHide = false;
};
