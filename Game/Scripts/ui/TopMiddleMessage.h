#pragma once
#include "ui/messages/BaseMessage.h"

/// The short notice in the upper middle: TopMiddleMessage::Show("道具不足");
struct TopMiddleMessage : BaseLogsMessage {
    static void Show(const string& message);    // the same words at most every two seconds
    static bool Refuse(const string& why) {
        Show(why);
        return false;
    }
    static Ref<TopMiddleMessage> This();    // none before there is an interface
    void LeaveRoom(bool isNeeded);          // above, for what comes there, too
    /// Moves a strip below the upper edge: there a minor reads how long she has played.
    static void KeepOffEdge(const Ref<Entity>& strip, float& lowered, float more = 0);
private:
    void Place();
    bool hasRoom = false;
    float lowered = 0;
};
