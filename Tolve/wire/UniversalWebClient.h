#pragma once
#include "Tolve/wire/TolveCommand.h"
#include "net/Web.h"

/// Sends a request by the engine's network. Whatever status comes back is an answer; none throws.
struct UniversalWebClient : Object {
    virtual Task<WebReply> ExecuteAsync(
        Ref<TolveCommand> command, Action<DataTransferLevel> uploaded = {}, Action<DataTransferLevel> downloaded = {});
};
