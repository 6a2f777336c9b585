/*
 * Declares a cover that fades to dark or back and calls an action when the fade is done.
 */
#pragma once
#include "ui/VokLogic.h"

struct Glide;
struct Group;

/// A cover over the whole screen, for the change of levels.
struct CameraFade : VokComponent {
    void OnInitialize() override;
    void LightToDark(float time, Action<> complete = {}) { Play(true, time, complete); }
    void DarkToLight(float time, Action<> complete = {}) { Play(false, time, complete); }
    void ShowTarget(bool show) { Asset()->SetActive(show); }
    void StopEffect();
    bool IsBusy() const { return _isBusy; }
    bool IsShow() const { return _isShow; }
private:
    void Play(bool show, float time, Action<> complete);
    void OnPlayed();
    Action<> _completeHandle;
    // _isShow tells where the latest fade leads, not that it has arrived: during LightToDark both
    // flags are true.
    bool _isShow = false, _isBusy = false;
    Ref<Group> _canvasGroup;
};
