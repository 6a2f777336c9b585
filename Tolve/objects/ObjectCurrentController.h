#pragma once
#include "Tolve/device/CacheController.h"
#include "Tolve/wire/Conversion.h"
#include "Tolve/wire/JsonUtilities.h"

/// The one object of its class that stands for this player or this machine: in memory, and in the cache for the next start.
template <class T> struct ITolveObjectCurrentController : Object {
    ITolveObjectCurrentController(Ref<ICacheController> storageController, string key)
        : StorageController(std::move(storageController)), key(std::move(key)) {}
    virtual Task<Ref<T>> SetAsync(Ref<T> object) = 0;    // none: there is no such one any more
    virtual Task<Ref<T>> GetAsync(Ref<IServiceHub> hub) = 0;
    Task<bool> ExistsAsync() {
        if (current) co_return true;
        const auto cache = co_await StorageController->LoadAsync();
        co_return cache->ContainsKey(key);
    }
    bool IsCurrent(const Ref<T>& object) const { return current == object; }    // this very object
    void ClearFromMemory() { current = nullptr; }
    Task<> ClearFromDiskAsync() {
        current = nullptr;
        return TaskQueue.Enqueue<void>({this, [this](Task<> before) { return Forget(before); }});
    }

protected:
    virtual Ref<T> Decode(const Value::Fields& entry, const Ref<IServiceHub>& hub) = 0;
    Task<> Forget(Task<> before) {
        co_await before;
        current = nullptr;    // somebody before may have set it
        co_await Drop();
    }
    Task<> Drop() {
        const auto cache = co_await StorageController->LoadAsync();
        co_await cache->RemoveAsync(key);
    }
    Task<> Keep(Value::Fields entry) {
        const auto cache = co_await StorageController->LoadAsync();
        co_await cache->AddAsync(key, JsonUtilities::Encode(entry));
    }
    /// The one of an earlier start. What can't be read is none, and goes: each question would meet it again.
    Task<Ref<T>> Recall(Ref<IServiceHub> hub) {
        const auto cache = co_await StorageController->LoadAsync();
        const auto text = Conversion::As<string>(cache->Get(key));
        if (!text) co_return nullptr;
        try {
            co_return Decode(Conversion::To<Value::Fields>(JsonUtilities::Parse(*text)), hub);
        } catch (const std::exception& error) { LogWarning("{0} in the cache is damaged: {1}", key, error.what()); }
        co_await cache->RemoveAsync(key);
        co_return nullptr;
    }

    const Ref<ICacheController> StorageController;
    ::TaskQueue TaskQueue;
    Ref<T> current;
private:
    const string key;
};
