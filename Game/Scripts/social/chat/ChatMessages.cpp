/*
 * Builds the two kinds of message the game itself puts into a channel, and turns them into a row
 * of values and back. Create fills one for sending, OnWrite puts its fields down in order, and
 * OnRead takes them up by position. The two must change together, or a line is read into the wrong
 * fields.
 */
#include "social/chat/ChatMessages.h"

// Their numbers go over the line, not the names
DESCRIBE(ChatInfoMessage, BaseKeyData);
DESCRIBE(HideOperationMessage, BaseKeyData);

Ref<ChatInfoMessage> ChatInfoMessage::Create(
    ChatInfoType operationType, const string& operatorId, const string& targetId, const string& extraData) {
    auto message = New<ChatInfoMessage>();
    message->operationType = operationType;
    message->operatorId = operatorId;
    message->targetId = targetId;
    message->extraData = extraData;
    return message;
}
void ChatInfoMessage::OnRead() {
    operationType = GetIntEnum<ChatInfoType>(0);
    operatorId = GetString(1);
    targetId = GetString(2);
    extraData = GetString(3);
}
void ChatInfoMessage::OnWrite() {
    WriteData(int(operationType));
    // Empty texts are written too: without an empty targetId, extraData would move from position 3
    // to 2.
    for (auto* text : {&operatorId, &targetId, &extraData}) WriteData(*text);
}

Ref<HideOperationMessage> HideOperationMessage::Create(HideOperationType hideOperationType, const string& text) {
    auto message = New<HideOperationMessage>();
    message->hideOperationType = hideOperationType;
    message->Text = text;
    return message;
}
void HideOperationMessage::OnRead() {
    hideOperationType = GetIntEnum<HideOperationType>(0);
    Text = GetString(1);
}
void HideOperationMessage::OnWrite() {
    WriteData(int(hideOperationType));
    WriteData(Text);
}
