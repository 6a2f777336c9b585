#include "online/NetModule.h"
#include "script/Script.h"
#include "social/FriendModule.h"

/// let visit GM001: he is on his way there, without looking for the player's card first.
static const ScriptWish visit("visit", [](const string& playerId) { ModuleControl::FriendModule->RequestVisitFriend(playerId); });
