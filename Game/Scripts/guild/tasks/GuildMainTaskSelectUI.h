#pragma once
#include "guild/tasks/GuildTaskWindow.h"

/// What he is doing for the guild, in its main window.
struct GuildMainTaskSelectData : GuildTaskItemData {};
struct GuildMainTaskSelectItemUI : PlaySelectItemUIAT<GuildMainTaskSelectData>, ModuleControl {
    void OnLoadData() override;
    void JumpToTask();
    void ReceiveGuildTaskReward();
    Ref<LocalizationLabel> addIntegral, addStoreCoin, taskProcess;
    Ref<Entity> jumpToTaskBtn, cpRewardBtn, getedRewardTip;
};
struct GuildMainTaskSelectUI : GameSelectUIAT<GuildMainTaskSelectItemUI, GuildMainTaskSelectData> {};
