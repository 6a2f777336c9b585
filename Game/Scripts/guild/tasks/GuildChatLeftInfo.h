#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;

struct GuildTaskSelectData : SelectItemData {
    string guildTaskId;
    bool iscompleted = false;
};
/// A task that he is doing for the guild, beside its chat.
struct GuildTaskSelectItemUI : PlaySelectItemUIAT<GuildTaskSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClickShowTask();
    Ref<Entity> rewardTip;
};
struct GuildTaskSelectUI : GameSelectUIAT<GuildTaskSelectItemUI, GuildTaskSelectData>, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void CheckRuningTask();
    Ref<Entity> redPointTip, nullTip;    // one can be collected; he does nothing for it
};

/// The guild's board beside its chat: what all of them are at, and the way to ask for something.
struct GuildChatLeftInfo : BaseObject, ModuleControl {
    void OnEnable() override;
    void ClickGuildInfo();
    void ClickGuildTask();
    void ClickGuildHelp();
    void ClickHelpItemTga() { ShowTab(true); }
    void ClickTaskTga() { ShowTab(false); }
    Ref<LocalizationLabel> guildName;
    List<Ref<Entity>> itemHelpListShow, taskListShow;
private:
    Task<> ShowName();
    void ShowTab(bool isHelp);
};
