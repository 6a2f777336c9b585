#pragma once
#include "Tolve/hub/ServiceHub.h"
#include "Tolve/objects/TaskQueue.h"

/// The few values that the client keeps on this machine, by their names.
struct IDataCache : Object {
    virtual Task<> AddAsync(string key, Value value) {
        entries[key] = value;
        co_return;
    }    // instead of an older one
    virtual Task<> RemoveAsync(string key) {
        entries.Remove(key);
        co_return;
    }
    Value Get(const string& key) const { return entries.Get(key); }
    bool ContainsKey(const string& key) const { return entries.Contains(key); }
    const Value::Fields& Entries() const { return entries; }
protected:
    friend struct CacheController;
    friend struct TransientCacheController;
    Value::Fields entries;
};

struct ICacheController : Object {
    virtual Task<Ref<IDataCache>> LoadAsync() = 0;
    virtual Task<Ref<IDataCache>> SaveAsync(Value::Fields contents) = 0;
    virtual void Clear() = 0;
    virtual string GetRelativeFile(const string& path) = 0;                            // its full path; its folder is made
    virtual Task<> TransferAsync(string originFilePath, string targetFilePath) = 0;    // copies a cache
};

/// Forgets everything at the end of the game.
struct TransientCacheController : ICacheController {
    Task<Ref<IDataCache>> LoadAsync() override { co_return cache; }
    Task<Ref<IDataCache>> SaveAsync(Value::Fields contents) override;    // adds them
    void Clear() override { cache->entries.Clear(); }
    string GetRelativeFile(const string& path) override;
    Task<> TransferAsync(string originFilePath, string targetFilePath) override;
private:
    const Ref<IDataCache> cache = New<IDataCache>();
};

/// Writes every change into its file at once. What can't be read is empty, and written anew.
struct FileBackedCache : IDataCache {
    explicit FileBackedCache(string file) : file(std::move(file)) {}
    Task<> AddAsync(string key, Value value) override;
    Task<> RemoveAsync(string key) override;
    void Load();
    Task<> SaveAsync();
    Task<> Written() const { return writing.Tail; }    // all that has changed so far
    const string file;
private:
    Task<> Write(Task<> before);
    TaskQueue writing;    // the last one holds
};

/// Keeps the values in a file of the player's profile, which every start finds again.
struct CacheController : ICacheController {
    CacheController() = default;
    explicit CacheController(const string& file) : cache(New<FileBackedCache>(file)) {}
    Task<Ref<IDataCache>> LoadAsync() override;    // reads the file again
    Task<Ref<IDataCache>> SaveAsync(Value::Fields contents) override;
    void Clear() override;    // deletes the usual file
    string GetRelativeFile(const string& path) override;
    Task<> TransferAsync(string originFilePath, string targetFilePath) override;

    void RefreshPaths() { cache = nullptr; }    // begins with the file that the paths name now
    string AbsoluteCacheFilePath();
    void AbsoluteCacheFilePath(string path) { absolutePath = std::move(path); }
    string FallbackRelativeCacheFilePath();    // where no other place was given
    string RelativeCacheFilePath;              // from the profile on
private:
    const Ref<FileBackedCache>& Cache();
    Ref<FileBackedCache> cache;
    string absolutePath;
};

// ---- other places for the file

struct IRelativeCacheLocationGenerator : Object {
    virtual string GetRelativeCacheFilePath(const Ref<IServiceHub>& hub) const = 0;
};
/// By a name.
struct IdentifierBasedRelativeCacheLocationGenerator : IRelativeCacheLocationGenerator {
    explicit IdentifierBasedRelativeCacheLocationGenerator(string identifier) : Identifier(std::move(identifier)) {}
    string GetRelativeCacheFilePath(const Ref<IServiceHub>& hub) const override;
    string Identifier;
};
/// By the application and its version.
struct MetadataBasedRelativeCacheLocationGenerator : IRelativeCacheLocationGenerator {
    explicit MetadataBasedRelativeCacheLocationGenerator(string company = {}, string product = {})
        : Company(std::move(company)), Product(std::move(product)) {}
    static Ref<MetadataBasedRelativeCacheLocationGenerator> Inferred();
    string GetRelativeCacheFilePath(const Ref<IServiceHub>& hub) const override;
    string Company, Product;
};

struct AbsoluteCacheLocationMutator : Object, IServiceHubMutator {
    explicit AbsoluteCacheLocationMutator(string path) : CustomAbsoluteCacheFilePath(std::move(path)) {}
    bool Valid() const override { return !CustomAbsoluteCacheFilePath.empty(); }
    void Mutate(Ref<IMutableServiceHub>& target, const Ref<IServiceHub>& composedHub) override;
    string CustomAbsoluteCacheFilePath;
};
struct RelativeCacheLocationMutator : Object, IServiceHubMutator {
    explicit RelativeCacheLocationMutator(Ref<IRelativeCacheLocationGenerator> generator)
        : RelativeCacheLocationGenerator(std::move(generator)) {}
    bool Valid() const override { return bool(RelativeCacheLocationGenerator); }
    void Mutate(Ref<IMutableServiceHub>& target, const Ref<IServiceHub>& referenceHub) override;
    Ref<IRelativeCacheLocationGenerator> RelativeCacheLocationGenerator;
};
