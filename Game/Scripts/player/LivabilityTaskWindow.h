#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/widgets/RewardSelectUI.h"

struct LocalizationLabel;
struct TaskEventVO;

struct LivabilityTaskItemSelectData : SelectItemData {
    string taskId, buildingId;
    int level = 0;    // that brings it; 0: it is there
    bool isCalledFor = false, isJustGranted = false;
};
/// A friend's wish, pinned to the board. Once it is granted, a stamp says so.
struct LivabilityTaskItemSelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClickJumpTo();
    void OnClickGetReward();
    Ref<LocalizationLabel> descriptionLabel, levelLabel;
    Ref<Image> wishIcon;
    Ref<RewardSelectUI> rewardList;
    Ref<Entity> note, jumpToBtn, collectRewardBtn, endTips, laterTip;
    Ref<VokPlayTween> swingTween, stampTween;
    Ref<TaskEventVO> taskEventVO;
};
struct LivabilityTaskItemSelectUI : GameSelectUIAT<LivabilityTaskItemSelectItemUI, LivabilityTaskItemSelectData> {
    bool Asyn() const override { return true; }
    int AsynStep() const override { return 1; }
};

struct LivabilityTaskUIParam : Object, IUIParam {
    string sceneUnit;    // whose wish the player shall see
};
/// The wish board: what those who live here wish for, what they have got, and what they will wish for later.
/// A friend who still waits to tell his wish has not pinned it up yet.
struct LivabilityTaskUIControl : BaseObject, ModuleControl {
    void Open(Ref<LivabilityTaskUIParam> param) { BuildData(param->sceneUnit); }
    void OnEnable() override;
    void BuildData(const string& wisher = {});
    Ref<::LivabilityTaskItemSelectUI> livabilityTaskItemSelectUI;
    Ref<Entity> emptyTip;
private:
    void OnGranted(string taskId);
    List<Ref<LivabilityTaskItemSelectData>> wishes;
};
struct LivabilityTaskWindow : WindowOf<LivabilityTaskWindow, LivabilityTaskUIControl, LivabilityTaskUIParam> {
    bool UnUseCloseTween() const override { return true; }
    bool AutoHideOtherWindow() const override { return true; }
};
