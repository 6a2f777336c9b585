#pragma once
#include "Tolve/TolveClient.h"
#include "Tolve/device/CacheController.h"
#include "Tolve/wire/UniversalWebClient.h"

/// The result of a task that writes to the disk: that takes some frames.
template <class T> T Ended(const Task<T>& task) {
    for (int i = 0; i < 2000 && !task.IsDone(); ++i) {
        Frame::Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return task.Result();
}

/// The object store, for tests: says what it was told to, and writes down what it was asked.
/// auto store = New<StoreDouble>(); auto client = store->Client(); store->Say(200, R"({"results":[]})");
struct StoreDouble : UniversalWebClient {
    void Say(int status, string body) {
        answers.Add({.status = status, .body = std::move(body)});
    }    // one after the other; the last one holds
    void Fail(string error) { answers.Add({.error = std::move(error)}); }
    Task<WebReply> ExecuteAsync(
        Ref<TolveCommand> command, Action<DataTransferLevel> uploaded, Action<DataTransferLevel> downloaded) override {
        heard.Add(command->Method + " " + command->Path + (command->Data() ? " " + *command->Data() : ""));
        headers = command->Headers;
        if (std::exchange(hasSpoken, true) && answers.Count() > 1) answers.RemoveAt(0);
        co_return answers.First();
    }
    /// A client that asks this store, and keeps nothing on the disk unless it gets another cache.
    Ref<TolveClient> Client(const Ref<ICacheController>& cache = New<TransientCacheController>()) {
        auto hub = New<LateInitializedMutableServiceHub>();
        hub->Set<UniversalWebClient>(this);
        hub->Set<ICacheController>(cache);
        auto connection = New<ServerConnectionData>();
        connection->ApplicationID = "app";
        connection->ServerURI = "https://store.example/1/";
        connection->Key = "key";
        hub->Set<ServerConnectionData>(connection);
        return New<TolveClient>(connection, hub);
    }

    List<string> heard;                    // GET classes/UserData?limit=5
    Dictionary<string, string> headers;    // of the last question
private:
    List<WebReply> answers;
    bool hasSpoken = false;
};
