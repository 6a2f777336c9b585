#pragma once
#include "core/Core.h"

struct ICacheController;

/// The id of this copy of the game: made once, kept in the cache.
struct TolveInstallationController : Object {
    explicit TolveInstallationController(Ref<ICacheController> storageController)
        : storageController(std::move(storageController)) {}
    virtual Task<string> GetAsync();    // 32 hex digits in five groups
    Task<> SetAsync(string id);         // empty: the next GetAsync makes another one
    Task<> ClearAsync() { return SetAsync({}); }
private:
    Task<string> FindOrMake();
    const Ref<ICacheController> storageController;
    string installationId;
    Task<string> making;
};
