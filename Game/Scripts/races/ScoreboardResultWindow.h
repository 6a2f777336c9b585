#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;
struct RectTransform;
struct SkeletonGraphic;

struct ScoreboardResultUIParam : Object, IUIParam {
    bool isPlayerFail = false;
    void OnClosed() override;    // who has lost may train
};

/// What a race has brought, when nobody watched it.
struct ScoreboardResultUI : BaseObject, ModuleControl {
    void CloseWindow();
    void OnEnable() override;

    Ref<LocalizationLabel> Title, integralUpdateInfo, medalUpdateInfo, rankInfo, rankName, rankBarLabel;
    Ref<RectTransform> bg;
    Ref<LocalizationLabel> closeLabel;
    Color gainColor, lossColor;
    Ref<Image> rankIcon, rankBar;
    Ref<Entity> rankProgress;    // the bar with its number
    Ref<Entity> team;            // the friends on the window's edge
    static constexpr float bgDefaultHeight = 575, bgInsertRankInfoHeight = 687;
private:
    void UpdateValueInfo();
    void UpdateRankInfo();
};
struct ScoreboardResultWindow : WindowOf<ScoreboardResultWindow> {
    bool IsUseBlur() const override { return false; }
};
