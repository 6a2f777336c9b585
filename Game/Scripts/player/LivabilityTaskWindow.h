#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/widgets/RewardSelectUI.h"

struct LocalizationLabel; struct TaskEventVO;

struct LivabilityTaskItemSelectData : SelectItemData {
    string taskId, buildingId;
};
/// What a friend wishes for. The chosen one unfolds.
struct LivabilityTaskItemSelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClickJumpTo();
    void OnClickGetReward();
    void SetUnfold(bool unfolds);
    Ref<LocalizationLabel> descriptionLabel;
    Ref<VokPlayTween> foldTween;
    Ref<Group> folderCanvasGroup;
    Ref<RewardSelectUI> rewardList;
    Ref<Entity> jumpToBtn, collectRewardBtn, canCollectTip, endTips;
    Ref<Image> taskStateImage;
    Color activeColor, completeColor;
    bool isUnfold = false;
    Ref<TaskEventVO> taskEventVO;
};
struct LivabilityTaskItemSelectUI : GameSelectUIAT<LivabilityTaskItemSelectItemUI, LivabilityTaskItemSelectData> {
    bool Asyn() const override { return true; }
    int AsynStep() const override { return 1; }
    void OnSetDataHandle(Ref<SelectItemUI>, Ref<ISelectItemData>, int index) override { if (index == firstChoice) SetSelectIndex(index); }
    int firstChoice = -1;                                // chosen as soon as it is there
};

struct LivabilityTaskUIParam : Object, IUIParam {
    string sceneUnit;                                    // whose wish is chosen first
};
/// All wishes of those who live here, and the building that the chosen one wants.
struct LivabilityTaskUIControl : BaseObject, ModuleControl {
    void Open(Ref<LivabilityTaskUIParam> param) { BuildData(param->sceneUnit); }
    void OnEnable() override;
    void BuildData(const string& wisher = {});
    Ref<::LivabilityTaskItemSelectUI> livabilityTaskItemSelectUI;
    Ref<VokPlayTween> buildingAlphaTween;
    Ref<Image> buildingIcon;
    Ref<LocalizationLabel> livabilityLabel, buildingName;
    Ref<Entity> emptyTip;
    Ref<LivabilityTaskItemSelectItemUI> currentSelectNPC;
private:
    void OnChangedIndex(Ref<LivabilityTaskItemSelectItemUI> row);
};
struct LivabilityTaskWindow : WindowOf<LivabilityTaskWindow, LivabilityTaskUIControl, LivabilityTaskUIParam> {
    bool UnUseCloseTween() const override { return true; }
    bool AutoHideOtherWindow() const override { return true; }
};
