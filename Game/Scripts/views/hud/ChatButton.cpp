/*
 * Opens the chat only if ChatWindow::MayTalk() allows it, and the friend window without such a
 * question, after its click sound.
 */
#include "views/hud/ChatButton.h"
#include "social/FriendWindow.h"
#include "social/chat/ChatWindow.h"
#include "sound/AudioModule.h"

DESCRIBE(ChatButton, BuildingHideUI, OpenChatWindow, OpenFriendWindow);

void ChatButton::OpenChatWindow() {
    if (ChatWindow::MayTalk()) ChatWindow::Instance()->Show();
}
void ChatButton::OpenFriendWindow() {
    AudioModule->PlayEffect(AudioKey::FriendButtonClick);
    FriendWindow::Instance()->Show();
}
