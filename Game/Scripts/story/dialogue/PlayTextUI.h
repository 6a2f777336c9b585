#pragma once
#include "ui/lists/TextUI.h"

struct RectTransform;
struct Typer;

/// A line that is typed, character by character. A small cursor says that it has been read out.
struct PlayTextUI : TextUI {
    void ShowText(const string& message, bool play);    // off: whatever is being typed is finished
    void Jump();                                        // all of it at once
    void OnPlayEnd();                                   // the typer has come to the end
    void SpeedUp();
    void SpeedDown();
    void SetDownSpeed() { SetSpeed(downSpeed); }
    void SetTextSpeed(int speed) { SetSpeed(float(speed)); }
    void SetActiveCursor(bool isActive);
    bool IsPlaying() const { return isPlaying; }
    void IsPlaying(bool value) { isPlaying = value; }
    void Update() override;

    Ref<Entity> cursor;
    Ref<LocalizationLabel> localizationLabel;
    Ref<Typer> typer;
    float downSpeed = 1;
    bool needUpdateLayout = false;    // the line grows while it is typed
    Action<> OnPlayEndAction;
private:
    void SetSpeed(float speed);
    bool isPlaying = false, isSpeedUp = false;
    string message;
    Ref<RectTransform> updateLayoutTransform;
};
