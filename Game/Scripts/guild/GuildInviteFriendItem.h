#pragma once
// A friend in a list from which the player picks some: to invite them, or to chat.
#include "modules/ModuleControl.h"
#include "online/NetModule.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct AvatarHeadUI;

struct GuildInviteFriendItemData : SelectItemData {
    static Task<Ref<GuildInviteFriendItemData>> Of(Ref<LCUserData> user);
    Ref<LCUserData> userData;
    string membersID, userName, playerName, level, playerAvatarId, uidNumber;
    OnLinrStateData state;
};

struct GuildInviteFriendItem : BaseDragPlaySelectItemUIAT<GuildInviteFriendItemData>, ModuleControl {
    void OnLoadData() override;
    void OnClickChat();
    bool SeTSelect();    // true: he is chosen now
    Ref<AvatarHeadUI> avatarHeadUI;
    Ref<LocalizationLabel> levelText, stateText;
    Ref<Entity> hereDot, selectShow;
private:
    Task<> opening;
};
struct GuildeInviteFriendSelectUI : ScrollSelectUIAT<GuildInviteFriendItem, GuildInviteFriendItemData> {};
