/*
 * Awaits the given task, drops its result and turns NoAnswer into a logged warning; other
 * exceptions are not caught here.
 */
#include "guild/GuildDeed.h"
#include "account/service/NetDataModule.h"
#include "guild/GuildItemInfo.h"

template <class T> static Task<> Finish(Task<T> deed) {
    try {
        co_await deed;
    } catch (const WendleGameService::NoAnswer& silence) { LogWarning("{0}", silence.what()); }
}
Task<> GuildDeed(Task<> deed) { return Finish(deed); }
Task<> GuildDeed(Task<bool> deed) { return Finish(deed); }
Task<> GuildDeed(Task<Ref<GuildItemInfo>> deed) { return Finish(deed); }
