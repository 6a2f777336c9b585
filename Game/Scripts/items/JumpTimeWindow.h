#pragma once
#include "production/views/JumpTimeCountdownUI.h"
#include "ui/BaseGamePopupWindow.h"

struct Image; struct LocalizationLabel; struct Toggle;

struct JumpTimeWindowParam : Object, IUIParam {
    Action<> OnClickJump;
    string jumpTarget;
    float remainderTime = 0, remainderTimeMax = 0;
    JumpStepType jumpStepType{};
};

/// How long it still takes, and how much time the player has to give.
struct JumpTimeUI : JumpTimeCountdownUI {
    void SetJumpTips(Ref<JumpTimeWindowParam> param);
    void UpdateRemainTime();
    void OnUpdateShowData() override;
    void OnTriggerJumpTime() override;
    void OnClickJumpByWindow();
    void OnClickClose();
    void OnClosed();

    Ref<Image> jumpTimeFillImage;
    Ref<LocalizationLabel> itemRemainderTimeLabel, jumpTargetLabel;
    Ref<Toggle> jumpToggle;                          // do not ask again
private:
    Action<> checkActionEnd;
    bool clickedJump = false;
};
struct JumpTimeWindow : BaseGamePopupWindow {
    static Ref<JumpTimeWindow> Instance() { return InstanceOf<JumpTimeWindow>(); }
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
};
