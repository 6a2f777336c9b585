/*
 * Applies the background and sleep settings when the object is created, then turns pausing,
 * resuming and low memory into events for listeners. Pausing works through the shared
 * Frame::timeScale, which GameSpeed writes too, so the earlier speed is kept aside until the game
 * resumes.
 */
#include "frame/GameCenter.h"
#include "frame/Visitor.h"
#include "frame/VokSetting.h"
#include "resources/Device.h"
#include "script/Program.h"
#include "ui/WindowManager.h"

void GameCenter::Created() {
    if (auto settings = Visitor::Settings()) {
        RunInBackground(settings->gameSetting.runInBackground);
        NeverSleep(settings->gameSetting.neverSleep);
    }
    Device::LowMemory() += {Weak(this), &GameCenter::LowMemoryHandle};
}
void GameCenter::PauseGame() {
    // A second pause would store the 0 set by the first as the speed to return to, and ResumeGame
    // would leave the game frozen.
    if (_isGamePause) return;
    _isGamePause = true;
    _mGameSpeedBeforePause = Frame::timeScale;
    Frame::timeScale = 0;
    DispatchEvent(EventName::GAME_PAUSE);
}
void GameCenter::ResumeGame() {
    if (!_isGamePause) return;
    _isGamePause = false;
    // A game paused at speed 2 goes on at 2; a speed set during the pause is overwritten here.
    Frame::timeScale = _mGameSpeedBeforePause;
    DispatchEvent(EventName::GAME_RESUME);
}
bool GameCenter::RunInBackground() const { return Device::runsInBackground; }
void GameCenter::RunInBackground(bool value) { Device::runsInBackground = value; }
void GameCenter::NeverSleep(bool value) {
    neverSleep = value;
    Device::NeverSleep(value);
}
void GameCenter::Quit() { Program::Quit(); }
bool GameCenter::UIBack() {
    // An open window takes the key before the view does, so one press never goes to both.
    if (Visitor::Window && Visitor::Window->HasShowWindow()) {
        Visitor::Window->TopWindow()->Internal_Back();
        return true;
    }
    auto view = Visitor::View ? Visitor::View->CurrentView() : nullptr;
    if (view) view->Internal_Back();
    return bool(view);
}
void GameCenter::LowMemoryHandle() {
    Log("内存不足，正在清理内存...");
    DispatchEvent(EventName::LOW_MEMORY);
    UnloadUnused();
    Log("清理内存完毕.");
}
