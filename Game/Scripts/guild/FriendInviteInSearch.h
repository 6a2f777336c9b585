#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct GuildItemInfo;
struct LCUserData;
struct RedPointItem;

struct FriendInviteSelectItemData : SelectItemData {
    string Key() const;    // under which he has seen it
    Ref<GuildItemInfo> guildInfo;
    string inviterUserId, inviterPlayerName, inviterAvatarId;
    Action<> OnClickAgOrRe;    // it has been answered
};
/// A friend would like the player in his guild.
struct FriendInviteSelectItem : BaseDragPlaySelectItemUIAT<FriendInviteSelectItemData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    string CheckPath() const;    // of its mark
    void OnClickAgreeButton() { Answer(true); }
    void OnClickRefuseButton() { Answer(false); }
    Ref<Image> inviterHeadImage;
    Ref<LocalizationLabel> inviterName, guildName;
    Ref<RedPointItem> redPoint;
private:
    void Answer(bool isAgreed);
    Task<> Reply(Ref<FriendInviteSelectItemData> invitation, bool isAgreed);
    Task<> answering;
};
struct FriendInviteSelectUI : ScrollSelectUIAT<FriendInviteSelectItem, FriendInviteSelectItemData> {};

/// The page of all invitations.
struct FriendInviteInSearch : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void OnClickRefuseAllButton();
    static void CheckMarks(const Ref<LCUserData>& own);    // of the invitations that he has not looked at
    Ref<FriendInviteSelectUI> friendInviteSelectUI;
    Ref<Entity> nullShowObj, refuseAll;
private:
    void LoadFriendInviteGuilds();
    Task<> Load();
    Task<> RefuseAll();
    void CheckUpdataShow();
    void ShowInvitations(const List<Ref<FriendInviteSelectItemData>>& invitations);
    int loads = 0;    // only the last one is shown
    Task<> refusing;
};
