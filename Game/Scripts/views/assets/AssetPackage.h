#pragma once
#include "net/Web.h"

/// Where the files of a package lie.
struct RemoteServices {
    string GetRemoteMainURL(const string& fileName) const { return _defaultHostServer + "/" + fileName; }
    string GetRemoteFallbackURL(const string& fileName) const { return _fallbackHostServer + "/" + fileName; }
    string _defaultHostServer, _fallbackHostServer;
};

/// One file of a package. The server keeps it under the name of its hash.
struct PackageFile {
    string location;    // where the game finds it, with its ending: "Game/Config/Item/Item.csv"
    long long size = 0;
    string sha256;
};
struct PackageManifest {
    string version;
    List<PackageFile> files;
};

/// Files from a server that stand in for those of Assets/. What does not have its hash is never used, and no file
/// leaves the folder.
///   V1.version                 {"version":"7","manifest":"the SHA-256 of the next"}
///   V1_7.manifest              a PackageManifest
struct AssetPackage : Object {
    AssetPackage(string name, RemoteServices servers);
    /// What this machine has already; false when nothing can be kept here.
    Task<bool> Initialize();
    Task<bool> RequestPackageVersion();
    Task<bool> UpdatePackageManifest();
    /// Those that are not here yet.
    const List<PackageFile>& Missing() const { return missing; }
    /// Ten at a time; each has four tries.
    Task<bool> Download(Action<int, long long> onProgress);

    /// The package has an asset of this path, without ending.
    bool CheckLocationValid(const string& location) const { return ready.contains(location); }

    string name, version, error;    // why the last step has failed
    string folder;
protected:
    virtual Task<WebReply> Ask(string url);
private:
    Task<string> Get(string file, string sha256);
    Task<bool> Keep(PackageFile file);
    Task<> KeepSome();
    Task<> FindMissing();
    RemoteServices servers;
    PackageManifest manifest;
    string manifestHash;
    List<PackageFile> missing, waiting;
    std::set<string> ready;
    Action<int, long long> onProgress;
    int keptCount = 0;
    long long keptBytes = 0;
};
