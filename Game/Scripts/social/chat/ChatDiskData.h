/*
 * Keeps the player's chat state for the disk: a reading cursor, the friends in his chat list with
 * their channels, read counts by channel, and a list of filtered message ids. The methods that
 * change something call SetDirty, so writing to the public fields directly would leave the change
 * unmarked. An entry in the channel counts is also a sign by itself: the channel counts as waiting
 * even at 0.
 */
#pragma once
#include "tasks/TaskDiskData.h"

/// With whom the player chats, and how much of each channel he has read.
struct ChatDiskData : BaseTaskDiskData {
    const string& GetReadMessageCursorId() const { return readMessageCursorId; }
    void SetReadMessageCursorId(const string& id) {
        readMessageCursorId = id;
        SetDirty();
    }
    int GetReadMessageCount() const { return readMessageCount; }
    void SetReadMessageCount(int count) {
        readMessageCount = count;
        SetDirty();
    }

    int GetChannelMessageCount(const string& id);    // who asks for a channel's count lets its new messages be counted
    void SetChannelMessage(const string& id, int count) {
        channelMesageCpuntSaveDatas[id] = count;
        SetDirty();
    }
    bool IsWaitingChatChannel(const string& id) const { return channelMesageCpuntSaveDatas.Contains(id); }

    void AddToChatList(const string& friendId, const string& channelId) {
        friendChatSaveDatas[friendId] = channelId;
        SetDirty();
    }
    bool IsChatListContains(const string& friendId) const { return friendChatSaveDatas.Contains(friendId); }
    // The channel's read count stays behind, so IsWaitingChatChannel still answers true for it.
    void RemoveAtChatList(const string& friendId) {
        if (friendChatSaveDatas.Remove(friendId)) SetDirty();
    }
    const Dictionary<string, string>& GetChatList() const { return friendChatSaveDatas; }

    void AddChatFilteMessage(const string& id) {
        if (chatFilteMessageList.AddOnce(id)) SetDirty();
    }
    bool IsChatFilteMessage(const string& id) const { return chatFilteMessageList.Contains(id); }

    string readMessageCursorId;
    int readMessageCount = 0;
    Dictionary<string, string> friendChatSaveDatas;         // friend -> channel
    Dictionary<string, int> channelMesageCpuntSaveDatas;    // channel -> messages read
    List<string> chatFilteMessageList;
};
