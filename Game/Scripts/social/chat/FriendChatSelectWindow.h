#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct GuildeInviteFriendSelectUI;

/// The player's friends: with whom would he like to chat?
struct FriendChatSelectUI : BaseObject, ModuleControl {
    void Open();
    Ref<GuildeInviteFriendSelectUI> guildeInviteFriendSelectUI;
    Ref<Entity> nullTip;    // he has none yet
private:
    Task<> ShowFriends();
};
struct FriendChatSelectWindow : WindowOf<FriendChatSelectWindow, FriendChatSelectUI> {};
