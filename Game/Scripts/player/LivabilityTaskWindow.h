#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseGamePopupWindow.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel; struct TaskEventVO;

struct LivabilityTaskRewardSelectData : SelectItemData {
    string rewardId;
    int count = 0;
};
struct LivabilityTaskRewardSelectItemUI : PlaySelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> countText;
};
struct LivabilityTaskRewardSelecUI : GameSelectUIAT<LivabilityTaskRewardSelectItemUI, LivabilityTaskRewardSelectData> {};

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
    Ref<::LivabilityTaskRewardSelecUI> livabilityTaskRewardSelecUI;
    Ref<Entity> jumpToBtn, collectRewardBtn, canCollectTip, endTips;
    Ref<Image> taskStateImage;
    Color activeColor, completeColor;
    bool isUnfold = false;
    Ref<TaskEventVO> taskEventVO;
};
struct LivabilityTaskItemSelectUI : GameSelectUIAT<LivabilityTaskItemSelectItemUI, LivabilityTaskItemSelectData> {
    bool Asyn() const override { return true; }
    int AsynStep() const override { return 1; }
    void OnSetOneDataHandle(Ref<SelectItemUI>, Ref<ISelectItemData>, int index) override { if (index == firstChoice) SetSelectIndex(index); }
    int firstChoice = -1;                                // chosen as soon as it is there
};

struct LivabilityTaskUIParam : Object, IUIParam {
    string sceneUnit;                                    // whose wish is chosen first
};
/// All wishes of those who live here, and the building that the chosen one wants.
struct LivabilityTaskUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Show(const Ref<LivabilityTaskUIParam>& newParam);
    void BuildData();
    Ref<::LivabilityTaskItemSelectUI> livabilityTaskItemSelectUI;
    Ref<VokPlayTween> buildingAlphaTween;
    Ref<Image> buildingIcon;
    Ref<LocalizationLabel> livabilityLabel, buildingName;
    Ref<Entity> emptyTip;
    Ref<LivabilityTaskItemSelectItemUI> currentSelectNPC;
private:
    void OnChangedIndex(Ref<LivabilityTaskItemSelectItemUI> row);
    Ref<LivabilityTaskUIParam> param;
};
struct LivabilityTaskWindow : BaseGamePopupWindow {
    static Ref<LivabilityTaskWindow> Instance() { return InstanceOf<LivabilityTaskWindow>(); }
    bool UnUseCloseTween() const override { return true; }
    bool AutoHideOtherWindow() const override { return true; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
private:
    Ref<LivabilityTaskUIControl> control;
};
