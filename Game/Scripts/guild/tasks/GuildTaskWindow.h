#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct GuildTaskItemVO;
struct Image;
struct LocalizationLabel;
struct RectTransform;
struct RewardSelectUI;

struct GuildTaskItemData : SelectItemData {
    bool isCanClaim = false;    // nobody has taken it on yet
    string taskID, taskTitle;
    Ref<GuildTaskItemVO> guildTaskItemVO;
};
/// What could be done for the guild this week.
struct GuildTaskItem : BaseDragPlaySelectItemUIAT<GuildTaskItemData>, ModuleControl {
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    Ref<Button> selectBtn;
    Ref<Image> bg;
    Color selectColor, defaultColor;
    Ref<LocalizationLabel> rewardPoints;
    Ref<Entity> copmletedTip, getedRewardMask;    // done; paid
};
struct GuildTasktemSelectUI : ScrollSelectUIAT<GuildTaskItem, GuildTaskItemData> {
    Ref<RectTransform> thisTransform, content;
};

/// Two lists, what is free and what he does, and beside them all about the chosen one.
struct GuildTaskUI : BaseObject, ModuleControl {
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void Open();
    void ClickCanClaimTaskTag() { ShowTab(0); }
    void ClickOngoingTaskTag() { ShowTab(1); }
    void OpenGuildMemberRank();

    Ref<GuildTasktemSelectUI> canClaimTask, ongoingTask;
    Ref<LocalizationLabel> taskInfo, taskProcess, taskCount;
    Ref<Image> taskIcon;
    Ref<RectTransform> content;
    Ref<Button> claimTaskBtn, removeTaskBtn, receiveGuildTaskRewardBtn, jumpToTaskBtn;
    Ref<RewardSelectUI> rewardItemsSelectUI;
    Ref<Entity> detail;    // hidden while a list is empty
    Ref<Entity> noneFree, noneOngoing;
    List<Ref<Entity>> taskListTagSelect, taskListPanel;    // for each tab: its look when chosen, its list
private:
    void UpdateTaskItem();
    void ShowTab(int tab);
    void SelectGuildTask(Ref<GuildTaskItem> item);
    void ClickClaimTaskBtn();
    void ClickRemoveTaskBtn();
    void ReceiveGuildTaskReward();
    void ClickJumpToTaskBtn();
    int taskPanelIndex = 0;    // 0: free, 1: his own
    string tsakItemID;         // the chosen one
};
struct GuildTaskWindow : WindowOf<GuildTaskWindow, GuildTaskUI> {
    void ShowRuningTask(int index);    // what he does, whatever the index is
};
