#include "views/hud/ChatButton.h"
#include "account/anti/AntiAddictionSystem.h"
#include "localization/LocalizationManager.h"
#include "social/FriendWindow.h"
#include "social/chat/ChatModule.h"
#include "social/chat/ChatWindow.h"
#include "sound/AudioModule.h"
#include "ui/AlertWindow.h"

DESCRIBE(ChatButton, BuildingHideUI, redPoint, OpenChatWindow, OpenFriendWindow);

constexpr int YoungestChatter = 12;

void ChatButton::OnEnable() {
    BuildingHideUI::OnEnable();
    Listen(ChatModule->OnReadMessage, {this, &ChatButton::CheckNewMessages});
    Listen(ChatModule->ChatEvent, ChatEventName::ChatMessageCountChanged, {this, &ChatButton::CheckNewMessages});
    CheckNewMessages();
}
void ChatButton::CheckNewMessages() { redPoint->SetActive(ChatModule->CountNewMessages() > 0); }

void ChatButton::OpenChatWindow() {
    if (AntiAddictionSystem::Instance()->CurrentAge() >= YoungestChatter) ChatWindow::Instance()->Show();
    else AlertWindow::Tell(Localized("未满12周岁，无法使用该功能", "UI_Chat_AgeLimit"));
}
void ChatButton::OpenFriendWindow() {
    AudioModule->PlayEffect(AudioKey::FriendButtonClick);
    FriendWindow::Instance()->Show();
}
