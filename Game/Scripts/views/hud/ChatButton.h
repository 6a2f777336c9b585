#pragma once
#include "views/hud/BuildingHideUI.h"

/// The way to the chat, also on a friend's island. It shows that somebody has written.
struct ChatButton : BuildingHideUI {
    void OnEnable() override;
    bool ShowInFriendMode() const override { return true; }
    void OpenChatWindow();
    Ref<Entity> redPoint;
private:
    void CheckNewMessages();
};
