#pragma once
#include "online/BaseVokLCObject.h"

/// The kinds of messages. All but lines that a player has typed belong to the game itself.
struct LCMessageType {
    static constexpr int Text = -1, ItemHelp = 1, ItemHelp_Ship = 2, OperationNotify = 3, HideOperation = 4;
};

/// What rides in a message.
struct VokLCIMMessageData : Object {
    static Ref<VokLCIMMessageData> Of(int type, const string& value);
    int MessageType = LCMessageType::Text;
    string Value;
};

/// What somebody has said in a channel.
struct VokLCIMMessage : BaseVokLCObject {
    VokLCIMMessage() : BaseVokLCObject(LCClassName::IMMessage) {}
    string FromClientId() const { return senderId; }
    void FromClientId(const string& value) { senderId = value; }
    int64_t SentTimestamp() const;    // milliseconds since 1970; 0: nobody knows
    bool IsHideOperation() const { return param && param->MessageType == LCMessageType::HideOperation; }

    string senderId, createTime;
    Ref<VokLCIMMessageData> param;    // none: what others than this game have written
    string id;                        // the later, the higher
};

struct VokLCIMTextMessage : VokLCIMMessage {
    explicit VokLCIMTextMessage(string text = {}) : content(std::move(text)) {}
    string Text() const { return content; }
    void Text(const string& value) { content = value; }
    virtual int MessageType() const { return param ? param->MessageType : LCMessageType::Text; }
    string Value() const { return param ? param->Value : string(); }
    string content;
};
