/*
 * Awaits a deed and turns NoAnswer into a log line and a message on screen; other exceptions pass
 * on to whoever awaits.
 */
#include "online/TellSilence.h"
#include "account/service/NetDataModule.h"
#include "ui/TopMiddleMessage.h"

Task<> TellSilence(Task<> deed) {
    try {
        co_await deed;
        co_return;
    } catch (const WendleGameService::NoAnswer& silence) { LogWarning("{0}", silence.what()); }
    TopMiddleMessage::Show("暂时联系不上，请稍后再试。");
}

static Task<> WithoutResult(Task<bool> deed) { co_await deed; }
Task<> TellSilence(Task<bool> deed) { return TellSilence(WithoutResult(deed)); }
