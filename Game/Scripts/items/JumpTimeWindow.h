#pragma once
#include "production/views/JumpTimeCountdownUI.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;
struct Toggle;

struct JumpTimeWindowParam : Object, IUIParam {
    Action<> OnClickJump;
    string jumpTarget;
    Weak<JumpTimeCountdownUI> panel;    // knows the time
    JumpStepType jumpStepType{};
};

/// How long it still takes, and how much time the player has to give.
struct JumpTimeUI : JumpTimeCountdownUI {
    void Open(Ref<JumpTimeWindowParam> param);
    void UpdateRemainTime();
    void OnUpdateShowData() override;
    void OnTriggerJumpTime() override;
    void OnClickJumpByWindow();
    void OnClickClose();
    void OnClosed();

    Ref<Image> jumpTimeFillImage;
    Ref<LocalizationLabel> itemRemainderTimeLabel, jumpTargetLabel;
    Ref<Toggle> jumpToggle;    // do not ask again
private:
    Action<> checkActionEnd;
    bool clickedJump = false;
};
struct JumpTimeWindow : WindowOf<JumpTimeWindow, JumpTimeUI, JumpTimeWindowParam> {
    bool NeedsParam() const override { return true; }
    void OnClosed() override;
};
