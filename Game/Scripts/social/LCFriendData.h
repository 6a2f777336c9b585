#pragma once
#include "online/BaseVokLCObject.h"

ENUM(FriendState, None = 0, Delete = 1, Pending = 2, Accept = 3);

/// One player asks another to be his friend, or is his friend no longer. The other one's game brings his own list in
/// line with it.
struct LCFriendData : BaseVokLCObject {
    LCFriendData() : BaseVokLCObject(LCClassName::FriendData) {}
    COLUMNS(string, WendleGameSystemUserId);    // who writes it
    COLUMNS(string, WendleGameSystemUserId_Friend, UserName, UserName_Friend);
    COLUMNS(::FriendState, FriendState);
};
