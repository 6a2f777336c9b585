#include "views/hud/ChatButton.h"
#include "social/FriendWindow.h"
#include "social/chat/ChatModule.h"
#include "social/chat/ChatWindow.h"
#include "sound/AudioModule.h"

DESCRIBE(ChatButton, BuildingHideUI, redPoint, OpenChatWindow, OpenFriendWindow);

void ChatButton::OnEnable() {
    BuildingHideUI::OnEnable();
    Listen(ChatModule->OnReadMessage, {this, &ChatButton::CheckNewMessages});
    Listen(ChatModule->ChatEvent, ChatEventName::ChatMessageCountChanged, {this, &ChatButton::CheckNewMessages});
    CheckNewMessages();
}
void ChatButton::CheckNewMessages() { redPoint->SetActive(ChatModule->CountNewMessages() > 0); }

void ChatButton::OpenChatWindow() {
    if (ChatWindow::MayTalk()) ChatWindow::Instance()->Show();
}
void ChatButton::OpenFriendWindow() {
    AudioModule->PlayEffect(AudioKey::FriendButtonClick);
    FriendWindow::Instance()->Show();
}
