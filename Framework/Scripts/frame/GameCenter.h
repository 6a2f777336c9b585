#pragma once
#include "events/EventCenter.h"

/// News about the application as a whole, the game's pause and the back key.
struct GameCenter : EventDispatcher {
    static Ref<GameCenter> Create() { return New<GameCenter>(); }
    void Created() override;

    void PauseGame();
    void ResumeGame();
    bool IsGamePause() const { return _isGamePause; }
    float GameSpeed() const { return Frame::timeScale; }
    void GameSpeed(float value) { Frame::timeScale = value; }
    void ResetGameSpeed() { Frame::timeScale = 1; }
    bool RunInBackground() const;
    void RunInBackground(bool value);
    bool NeverSleep() const { return neverSleep; }
    void NeverSleep(bool value);
    void Quit();
    /// The top window or the view takes the back key. False when there is neither.
    bool UIBack();
    void LowMemoryHandle();
private:
    bool _isGamePause = false;
    float _mGameSpeedBeforePause = 1;
    bool neverSleep = false;
};
