/*
 * Turns reads, saves and deletions of rows into commands for the runner, and replies back into
 * states. Each reply is checked before its data is read, so a refusal ends the task with an
 * exception. Saves go out as one request per object, alone or many side by side, and share
 * SendChanges and SavedState. Deletions of many are packed into batch requests, whose single reply
 * is then split into one task per row.
 */
#include "Tolve/objects/ObjectController.h"
#include "Tolve/TolveClient.h"
#include "Tolve/objects/FieldOperations.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/objects/ObjectState.h"
#include "Tolve/wire/Conversion.h"
#include "Tolve/wire/TolveCommand.h"

// Without an id this is the path of the class, which a POST creates a row in; with one it is the
// row, as in classes/Fish/f1. Segment escapes each part, so a slash within an id starts no new
// segment.
static string PathOf(const IObjectState& state) {
    return "classes" + TolveCommand::Segment(state.ClassName) +
           (state.ObjectId.empty() ? "" : TolveCommand::Segment(state.ObjectId));
}

Task<Ref<IObjectState>> TolveObjectController::FetchAsync(Ref<IObjectState> state, string sessionToken, Ref<IServiceHub> hub) {
    const auto reply = co_await CommandRunner->RunCommandAsync(New<TolveCommand>(PathOf(*state), "GET", sessionToken));
    reply.Check();
    co_return TolveObjectCoder::Decode(*reply.data, *Decoder, hub);
}

static Task<TolveReply> SendChanges(Ref<TolveCommandRunner> runner, Ref<IObjectState> state, Ref<OperationSet> operations,
    string sessionToken, Ref<IServiceHub> hub) {
    const auto body = ObjectServiceExtensions::GenerateJSONObjectForSaving(hub, *operations);
    const auto reply = co_await runner->RunCommandAsync(New<TolveCommand>(
        PathOf(*state), state->ObjectId.empty() ? "POST" : "PUT", sessionToken, Dictionary<string, string>(), body));
    reply.Check();
    // A created row that can't be named is no success: the object would count as saved, yet no
    // later request could reach it.
    if (state->ObjectId.empty() && Conversion::As<string>(reply.data->Get("objectId")).value_or("").empty())
        throw Error("the store names no row of {0}", state->ClassName);
    co_return reply;
}
/// What the reply doesn't mention stays as it was sent: the coder gives every row these two.
static Ref<MutableObjectState> SavedState(const TolveReply& reply, const TolveDataDecoder& decoder, const Ref<IServiceHub>& hub) {
    const auto saved = TolveObjectCoder::Decode(*reply.data, decoder, hub);
    // Left in, the coder's own values would replace those just sent. An object that saved code as
    // 7 and hears only of updatedAt has to keep its 7.
    for (auto* key : {"code", "emailVerified"})
        if (!reply.data->Contains(key)) saved->ServerData.Remove(key);
    return saved;
}
Task<Ref<IObjectState>> TolveObjectController::SaveAsync(
    Ref<IObjectState> state, Ref<OperationSet> operations, string sessionToken, Ref<IServiceHub> hub) {
    const auto reply = co_await SendChanges(CommandRunner, state, operations, sessionToken, hub);
    const auto saved = SavedState(reply, *Decoder, hub);
    // 201 is the HTTP status for a created row; an update answers with another one.
    saved->IsNew = reply.status == 201;
    co_return saved;
}
// Takes the runner and the decoder as parameters, so the running task needs neither the controller
// nor the lists of SaveAllAsync, which are gone when that returns.
static Task<Ref<IObjectState>> SaveOneOfMany(Ref<TolveCommandRunner> runner, Ref<TolveDataDecoder> decoder,
    Ref<IObjectState> state, Ref<OperationSet> operations, string sessionToken, Ref<IServiceHub> hub) {
    const auto reply = co_await SendChanges(runner, state, operations, sessionToken, hub);
    co_return SavedState(reply, *decoder, hub);
}
List<Task<Ref<IObjectState>>> TolveObjectController::SaveAllAsync(
    List<Ref<IObjectState>> states, List<Ref<OperationSet>> operationsList, string sessionToken, Ref<IServiceHub> hub) {
    List<Task<Ref<IObjectState>>> saves;
    // States and operations belong together by index, and so do the results. Where one list is
    // longer, its surplus is left out.
    for (int i = 0; i < std::min(states.Count(), operationsList.Count()); ++i)
        saves.Add(SaveOneOfMany(CommandRunner, Decoder, states[i], operationsList[i], sessionToken, hub));
    return saves;
}

// ---- deleting

Task<> TolveObjectController::DeleteAsync(Ref<IObjectState> state, string sessionToken) {
    const auto reply = co_await CommandRunner->RunCommandAsync(New<TolveCommand>(PathOf(*state), "DELETE", sessionToken));
    reply.Check(false);
}

/// One request's part of the reply to all.
static Task<Value::Fields> ResultOf(Task<List<Value>> batch, int index) {
    // All tasks of a batch wait for the same reply, so if the request as a whole fails, each of
    // them throws.
    const auto results = co_await batch;
    const auto result = results[index].To<Value::Fields>();
    if (auto* success = result.Find("success")) co_return success->To<Value::Fields>();
    // An entry with neither key, such as a bare 7, ends only its own task.
    if (!result.Contains("error")) throw Error("Invalid batch command response.");
    const auto error = result.Get("error").To<Value::Fields>();
    throw TolveFailureException(ErrorCode(Conversion::As<int>(error.Get("code")).value_or(int(ErrorCode::OtherCause))),
        Conversion::As<string>(error.Get("error")).value_or(""));
}
List<Task<Value::Fields>> TolveObjectController::DeleteAllAsync(List<Ref<IObjectState>> states, string sessionToken) {
    // Because states without an id drop out, a result's index need not be that of its state. The
    // commands carry no token; the batch request around them does.
    const auto requests = states.Where([](auto& state) { return !state->ObjectId.empty(); }).Select([](auto& state) {
        return New<TolveCommand>(PathOf(*state), "DELETE");
    });
    List<Task<Value::Fields>> results;
    // 120 requests start at 0, 50 and 100 and make batches of 50, 50 and 20. No batch waits for
    // the one before.
    int start = 0;
    do {    // also when there is none
        const auto batch = requests.Range(start, MaximumBatchSize);
        const auto reply = ExecuteBatchRequest(batch, sessionToken);
        for (int i = 0; i < batch.Count(); ++i) results.Add(ResultOf(reply, i));
        start += MaximumBatchSize;
    } while (start < requests.Count());
    return results;
}
Task<List<Value>> TolveObjectController::ExecuteBatchRequest(List<Ref<TolveCommand>> requests, string sessionToken) {
    const auto entries = requests.Select([&](auto& request) -> Value {
        request->Resource = ServerConnectionData->ServerURI.value_or("");
        const string target = request->Target();
        // The path inside a batch begins at the first slash after the host, as in
        // /1/classes/Fish/0.
        Value::Fields entry{{"method", request->Method}, {"path", target.substr(target.find('/', target.find("://") + 3))}};
        if (request->DataObject) entry["body"] = *request->DataObject;
        return entry;
    });
    const auto reply = co_await CommandRunner->RunCommandAsync(
        New<TolveCommand>("batch", "POST", sessionToken, Dictionary<string, string>(), Value::Fields{{"requests", entries}}));
    reply.Check();
    const auto results = reply.data->Get("results").To<List<Value>>();
    // ResultOf finds its answer by position alone, so a different count would give rows the wrong
    // answer or none.
    if (results.Count() != requests.Count())
        throw Error("Batch command result count expected: {0} but was: {1}.", requests.Count(), results.Count());
    co_return results;
}
