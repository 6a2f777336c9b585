#pragma once
#include "guild/GuildInviteFriendItem.h"
#include "ui/WindowOf.h"

/// He invites friends into his guild: whoever is ticked gets a letter.
struct GuildInviteFriendUI : BaseObject, ModuleControl {
    void Open();
    void OnClickConfirnBtn();
    Ref<GuildeInviteFriendSelectUI> guildeInviteFriendSelectUI;
    Ref<LocalizationLabel> localizationLabel;    // how many of them are ticked
    Ref<Entity> nullTip, send;
private:
    Task<> UpdateMemberInfo();
    void OnSelect(Ref<GuildInviteFriendItem> item);
    void ShowCount();
    Task<> Send(List<string> friendIds, string guildId);
    List<string> selectIdList;
    Task<> busy;
};
struct GuildInviteFriendWindow : WindowOf<GuildInviteFriendWindow, GuildInviteFriendUI> {};
