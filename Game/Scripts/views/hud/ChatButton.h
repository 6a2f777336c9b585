#pragma once
#include "views/hud/BuildingHideUI.h"

/// The way to the chat and to the friends, also on a friend's island. It shows that somebody has written.
struct ChatButton : BuildingHideUI {
    void OnEnable() override;
    bool ShowInFriendMode() const override { return true; }
    void OpenChatWindow();
    void OpenFriendWindow();
    Ref<Entity> redPoint;
private:
    void CheckNewMessages();
};
