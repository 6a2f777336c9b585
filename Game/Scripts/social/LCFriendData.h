#pragma once
#include "online/BaseVokLCObject.h"

ENUM(FriendState, None = 0, Delete = 1, Pending = 2, Accept = 3);

/// One player asks another to be his friend, or is his friend no longer. The other one's game brings his own list in line with it.
struct LCFriendData : BaseVokLCObject {
    LCFriendData() : BaseVokLCObject(LCClassName::FriendData) {}
    string WendleGameSystemUserId() const { return GetString("WendleGameSystemUserId"); }  // who writes it
    void WendleGameSystemUserId(const string& value) { SetString("WendleGameSystemUserId", value); }
    string WendleGameSystemUserId_Friend() const { return GetString("WendleGameSystemUserId_Friend"); }
    void WendleGameSystemUserId_Friend(const string& value) { SetString("WendleGameSystemUserId_Friend", value); }
    string UserName() const { return GetString("UserName"); }
    void UserName(const string& value) { SetString("UserName", value); }
    string UserName_Friend() const { return GetString("UserName_Friend"); }
    void UserName_Friend(const string& value) { SetString("UserName_Friend", value); }
    ::FriendState FriendState() const { return GetEnum<::FriendState>("FriendState"); }
    void FriendState(::FriendState value) { SetEnum("FriendState", value); }
};
