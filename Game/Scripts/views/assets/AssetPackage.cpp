/*
 * Keeps a folder of downloaded files in line with a manifest on a server. The steps go in order:
 * Initialize takes up the manifest and files of the last run, RequestPackageVersion learns the
 * version and the manifest's hash, UpdatePackageManifest fetches that manifest, and Download
 * brings what is missing. The version file vouches for the manifest, and the manifest for its
 * files, by SHA-256. FindMissing and KeepSome update the missing list and the ready names
 * together.
 */
#include "views/assets/AssetPackage.h"
#include "resources/Profile.h"
#include "resources/Resources.h"
#include <openssl/evp.h>

namespace {
struct PackageVersion {
    string version, manifest;
};
}
DESCRIBE(PackageFile, void, location, size, sha256);
DESCRIBE(PackageManifest, void, version, files);
DESCRIBE(PackageVersion, void, version, manifest);

constexpr int AtATime = 10, Tries = 4;
constexpr float Patience = 60;    // seconds

static string Sha256(const string& content) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (EVP_Digest(content.data(), content.size(), digest, &size, EVP_sha256(), nullptr) != 1) return {};
    string text;
    for (unsigned i = 0; i < size; ++i) text += Format("{0:x2}", int(digest[i]));
    return text;
}
// A SHA-256 has 32 bytes, so 64 digits; lower case only, because hashes are compared as text with
// what Sha256 writes.
static bool IsHash(const string& text) { return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == string::npos; }
/// A plain path below a folder.
static bool StaysInside(const string& location) {
    if (location.find_first_of("\\:") != string::npos || location.find('\0') != string::npos) return false;
    // A leading or double slash gives an empty part, and the test for a dot catches both ".." and
    // hidden names, so a package cannot name the folder's own .manifest either.
    for (auto& part : Split(location, "/"))
        if (part.empty() || part[0] == '.') return false;
    return true;
}
static string WithoutEnding(const string& location) { return location.substr(0, location.rfind('.')); }

AssetPackage::AssetPackage(string name, RemoteServices servers)
    : name(name), folder(Profile::Path("packages/" + name)), servers(std::move(servers)) {}

Task<bool> AssetPackage::Initialize() {
    std::error_code problem;
    std::filesystem::create_directories(folder, problem);
    if (problem) {
        error = problem.message();
        co_return false;
    }
    if (auto known = ReadFile(folder + "/.manifest")) Guard([&] { manifest = FromJson<PackageManifest>(*known); });
    version = manifest.version;
    co_await FindMissing();
    AssetFolders::Add(folder);
    co_return true;
}

Task<WebReply> AssetPackage::Ask(string url) {
    auto request = New<WebRequest>("GET", url);
    request->patience = Patience;
    co_return co_await request->Send();
}
/// The body of a file; empty, with the reason in `error`, when neither server has it as it must be.
Task<string> AssetPackage::Get(string file, string sha256) {
    for (int i = 0; i < Tries; ++i) {
        // Even tries go to the main server and odd ones to the fallback, so the four tries
        // alternate.
        const auto reply = co_await Ask(i % 2 == 0 ? servers.GetRemoteMainURL(file) : servers.GetRemoteFallbackURL(file));
        if (!reply.IsOk()) error = file + ": " + reply.error;
        else if (!sha256.empty() && Sha256(reply.body) != sha256) error = file + " is damaged";
        else co_return reply.body;
    }
    co_return string();
}
Task<bool> AssetPackage::RequestPackageVersion() {
    // The time in the query keeps caches from answering with an old version file.
    const string text = co_await Get(Format("{0}.version?{1}", name, (long long)DateTime::UtcNow().ToUnixSeconds()), {});
    if (text.empty()) co_return false;
    try {
        const auto latest = FromJson<PackageVersion>(text);
        if (latest.version.empty() || !IsHash(latest.manifest) || !StaysInside(latest.version) || Contains(latest.version, "/"))
            throw Error("{0}.version makes no sense", name);
        version = latest.version;
        manifestHash = latest.manifest;
        co_return true;
    } catch (const std::exception& problem) { error = problem.what(); }
    co_return false;
}
Task<bool> AssetPackage::UpdatePackageManifest() {
    if (manifest.version == version) co_return true;
    const string text = co_await Get(Format("{0}_{1}.manifest", name, version), manifestHash);
    if (text.empty()) co_return false;
    try {
        auto latest = FromJson<PackageManifest>(text);
        // The files are checked before the manifest is replaced, so one bad entry leaves the
        // former manifest whole.
        for (auto& file : latest.files)
            if (!StaysInside(file.location) || !IsHash(file.sha256)) throw Error("the package wants to write {0}", file.location);
        manifest = std::move(latest);
    } catch (const std::exception& problem) {
        error = problem.what();
        co_return false;
    }
    // Set to the version that was asked for, so the next start finds both equal and needs no new
    // manifest.
    manifest.version = version;
    co_await FindMissing();
    co_return WriteFileSafely(folder + "/.manifest", ToJson(manifest), &error);
}

Task<> AssetPackage::FindMissing() {
    // Works on copies, as the hashing runs in the background. The size is compared first, so a
    // file of another size is never read for hashing.
    missing = co_await InBackground<List<PackageFile>>({nullptr, [folder = folder, files = manifest.files] {
        return files.Where([&](auto& file) {
            const string path = folder + "/" + file.location;
            std::error_code problem;
            return (long long)std::filesystem::file_size(path, problem) != file.size || problem ||
                   Sha256(ReadFile(path).value_or("")) != file.sha256;
        });
    }});
    ready.clear();
    // Names go in for the whole manifest and out for the missing files; if two files differ only
    // in their ending, one missing takes the shared name out.
    for (auto& file : manifest.files) ready.insert(WithoutEnding(file.location));
    for (auto& file : missing) ready.erase(WithoutEnding(file.location));
}

Task<bool> AssetPackage::Download(Action<int, long long> onProgress) {
    this->onProgress = onProgress;
    waiting = missing;
    keptCount = 0;
    keptBytes = 0;
    error.clear();
    List<Task<>> tasks;
    for (int i = 0; i < AtATime; ++i) tasks.Add(KeepSome());
    for (auto& task : tasks) co_await task;
    this->onProgress = {};
    // The result counts, not the error text: a failed try writes error even when a later one
    // succeeds.
    co_return missing.IsEmpty();
}
Task<> AssetPackage::KeepSome() {
    // The tasks share one queue, and TakeAt comes before the first wait, so no two of them get the
    // same file.
    while (!waiting.IsEmpty()) {
        const PackageFile file = waiting.TakeAt(0);
        if (!co_await Keep(file)) continue;
        missing.RemoveWhere([&](auto& other) { return other.location == file.location; });
        ready.insert(WithoutEnding(file.location));
        keptBytes += file.size;
        onProgress(++keptCount, keptBytes);
    }
}
Task<bool> AssetPackage::Keep(PackageFile file) {
    const string content = co_await Get(file.sha256, file.sha256);
    // An empty body is the sign of failure in Get, but right for a file of size 0.
    if (content.empty() && file.size != 0) co_return false;
    const string problem = co_await InBackground<string>({nullptr, [path = folder + "/" + file.location, content] {
        std::error_code none;
        std::filesystem::create_directories(std::filesystem::path(path).parent_path(), none);
        string why;
        // An empty string means success, so a write that fails without a reason returns the path
        // instead.
        return WriteFileSafely(path, content, &why) ? string() : why.empty() ? path : why;
    }});
    if (!problem.empty()) error = problem;
    co_return problem.empty();
}
