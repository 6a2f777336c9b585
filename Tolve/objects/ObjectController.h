#pragma once
#include "Tolve/hub/ServiceHub.h"
#include "Tolve/wire/TolveValues.h"

struct OperationSet;
struct TolveCommand;

/// Reads, saves and deletes rows of the store, one or many at a time. What the store refuses throws.
struct TolveObjectController : Object {
    TolveObjectController(
        Ref<TolveCommandRunner> commandRunner, Ref<TolveDataDecoder> decoder, Ref<ServerConnectionData> serverConnectionData)
        : CommandRunner(std::move(commandRunner)), Decoder(std::move(decoder)),
          ServerConnectionData(std::move(serverConnectionData)) {}
    virtual Task<Ref<IObjectState>> FetchAsync(Ref<IObjectState> state, string sessionToken, Ref<IServiceHub> hub);
    virtual Task<Ref<IObjectState>> SaveAsync(
        Ref<IObjectState> state, Ref<OperationSet> operations, string sessionToken, Ref<IServiceHub> hub);
    /// All at once. Each has its own end: one that fails undoes no other.
    virtual List<Task<Ref<IObjectState>>> SaveAllAsync(
        List<Ref<IObjectState>> states, List<Ref<OperationSet>> operationsList, string sessionToken, Ref<IServiceHub> hub);
    virtual Task<> DeleteAsync(Ref<IObjectState> state, string sessionToken);
    /// Fifty in a request. Those without an id are left out.
    virtual List<Task<Value::Fields>> DeleteAllAsync(List<Ref<IObjectState>> states, string sessionToken);
private:
    Task<List<Value>> ExecuteBatchRequest(List<Ref<TolveCommand>> requests, string sessionToken);

    static constexpr int MaximumBatchSize = 50;
    const Ref<TolveCommandRunner> CommandRunner;
    const Ref<TolveDataDecoder> Decoder;
    const Ref<::ServerConnectionData> ServerConnectionData;
};
