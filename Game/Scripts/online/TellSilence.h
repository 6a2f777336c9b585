#pragma once
#include "core/Routine.h"

/// For what a tap begins: where no answer comes, the player hears so and may try again.
/// deleting = TellSilence(FriendModule->DeleteFriend(id));
/// A button that keeps the task begins nothing new until it IsDone.
Task<> TellSilence(Task<> deed);
Task<> TellSilence(Task<bool> deed);
