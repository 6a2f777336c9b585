#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct LocalizationLabel;

/// How far he is.
struct MatchThreeGameSettingParamData : Object, IUIParam {
    int targetScore = 0, score = 0;
};

struct MatchThreeGameSettingControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void Open(Ref<MatchThreeGameSettingParamData> progress);
    void OnClickExitBtn() { exitTip->SetActive(true); }
    void OnClickExitTipBtn();
    void OnClickRestartBtn() { restartTip->SetActive(true); }
    void OnClickRestartTipBtn();
    void OnClickBackBtn();

    Ref<LocalizationLabel> targetScoreLabel, scoreLabel, costStart;
    Ref<Entity> exitTip, restartTip;
};
/// A rest on the way: the clock stands still. From here he can go back to the map, or start anew.
struct MatchThreeGameSettingWindows
    : WindowOf<MatchThreeGameSettingWindows, MatchThreeGameSettingControl, MatchThreeGameSettingParamData> {
    bool NeedsParam() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
    void OnBack() override { Control()->OnClickBackBtn(); }
};
