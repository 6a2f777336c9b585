#pragma once
#include "core/Routine.h"

struct GuildItemInfo;

/// For what a tap on a guild's window begins. Who got no answer has been told so by then: it only goes into the log.
/// A window that keeps the task begins nothing new until it IsDone.
Task<> GuildDeed(Task<> deed);
Task<> GuildDeed(Task<bool> deed);
Task<> GuildDeed(Task<Ref<GuildItemInfo>> deed);
