#pragma once
// What the game itself says in the channels, and how it is written there.
#include "config/ConfigUtil.h"
#include "online/VokLCIMMessage.h"

ENUM(HeadChannelType, None = 0, Guild = 1, Friend = 2, Island = 3);

ENUM(ChatInfoType, VisitIsland = 1, LeaveIsland = 2, JoinGuild = 3, LeaveGuild = 4, AppointAdmin = 5, RemoveAdmin = 6,
    TransferLeader = 7, KickMembers = 8);
ENUM(HideOperationType, HelpStateChange = 0, Hide = 1, KickOutGuild = 2, DissolveGuild = 3, Watered = 4);

/// "3#u7##": u7 has joined. All can read it as a line of its own.
struct ChatInfoMessage : BaseKeyData {
    static Ref<ChatInfoMessage> Create(
        ChatInfoType operationType, const string& operatorId, const string& targetId = {}, const string& extraData = {});
    void OnRead() override;
    void OnWrite() override;
    string ToSendString() { return GetTableStringData(); }

    ChatInfoType operationType = ChatInfoType(0);
    string operatorId, targetId, extraData;
};

/// "2#{u3;u9}": u3 and u9 are out of the guild. Nobody sees it; the games of those concerned act on it.
struct HideOperationMessage : BaseKeyData {
    static Ref<HideOperationMessage> Create(HideOperationType hideOperationType, const string& text);
    void OnRead() override;
    void OnWrite() override;
    string ToSendString() { return GetTableStringData(); }

    HideOperationType hideOperationType = HideOperationType(0);
    string Text;
};

struct LCIMTextMessage_Tumbro_ItemHelp : VokLCIMTextMessage {
    using VokLCIMTextMessage::VokLCIMTextMessage;
    int MessageType() const override { return LCMessageType::ItemHelp; }
};
struct LCIMTextMessage_Tumbro_ItemHelp_Ship : LCIMTextMessage_Tumbro_ItemHelp {
    using LCIMTextMessage_Tumbro_ItemHelp::LCIMTextMessage_Tumbro_ItemHelp;
    int MessageType() const override { return LCMessageType::ItemHelp_Ship; }
};
struct LCIMTextMessage_Tumbro_OperationNotify : VokLCIMTextMessage {
    using VokLCIMTextMessage::VokLCIMTextMessage;
    int MessageType() const override { return LCMessageType::OperationNotify; }
};
struct LCIMTextMessage_Tumbro_HideOperation : VokLCIMTextMessage {
    using VokLCIMTextMessage::VokLCIMTextMessage;
    int MessageType() const override { return LCMessageType::HideOperation; }
};
