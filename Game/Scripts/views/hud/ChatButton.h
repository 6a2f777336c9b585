#pragma once
#include "views/hud/BuildingHideUI.h"

/// The way to the chat and to the friends, also on a friend's island.
struct ChatButton : BuildingHideUI {
    bool ShowInFriendMode() const override { return true; }
    void OpenChatWindow();
    void OpenFriendWindow();
};
