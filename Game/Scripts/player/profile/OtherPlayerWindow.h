#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct AvatarHeadUI;
struct LCUserData;
struct LocalizationLabel;

/// Another player, and his row if it is known.
struct OtherPlayerData : Object, IUIParam {
    string playerId;
    Ref<LCUserData> userData;
};

/// Somebody whom the player doesn't know yet.
struct OtherPlayerUI : BaseObject, ModuleControl {
    void Open(Ref<OtherPlayerData> param);
    void OnClickCopyId();
    void OnClickFollow();
    void OnClickVisit();
    void OnClickDeleteFriend();
    void OnClickReport();
    Ref<AvatarHeadUI> avatarHeadUI;
    Ref<LocalizationLabel> nameText, playerUId, levelText;
    Ref<Entity> content, followButton, deleteFriendButton;    // nothing is seen until it is known who he is
private:
    Task<> Load(string id, Ref<LCUserData> user);
    Task<> ShowInfo(string id, Ref<LCUserData> user);
    template <class F> void Begin(F deed);    // one after the other
    static Task<> Delete(string id);
    string playerId, uidNumber;
    Task<> busy;
};
struct OtherPlayerWindow : WindowOf<OtherPlayerWindow, OtherPlayerUI, OtherPlayerData> {
    bool NeedsParam() const override { return true; }
};
