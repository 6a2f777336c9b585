/*
 * Keeps the client's entries in memory and on the disk as JSON in UTF-16, and settles where that
 * file lies. Changes take effect in memory at once, while the writes go through a queue, one after
 * the other, with the disk work in the background. Loading waits for that queue first, so that an
 * old file can't undo newer entries. The transient cache has no files and refuses whatever needs
 * one. The generators and mutators at the end only choose the path.
 */
#include "Tolve/device/CacheController.h"
#include "Tolve/hub/HostMetadata.h"
#include "Tolve/wire/JsonUtilities.h"
#include "resources/Profile.h"
#include "script/Program.h"

namespace {

// The file has UTF-16, the lower byte first, unless a mark in front says otherwise.
string ToUtf16(string_view text) {
    string bytes;
    auto add = [&](char32_t unit) {
        bytes += char(unit);
        bytes += char(unit >> 8);
    };
    for (char32_t sign : ToCharacters(text)) {
        // Signs above 0xFFFF take two units. 0x1F600 less 0x10000 is 0xF600; its upper bits give
        // 0xD83D and its lower ten 0xDE00, so the bytes are 3D D8 00 DE.
        if (sign > 0xFFFF) add(0xD800 + ((sign - 0x10000) >> 10));
        add(sign > 0xFFFF ? 0xDC00 + (sign & 0x3FF) : sign);
    }
    return bytes;
}
string FromUtf16(string_view bytes) {
    // This mark means UTF-8, which is the form of our strings already, so only the mark goes.
    if (bytes.starts_with("\xEF\xBB\xBF")) return string(bytes.substr(3));
    const bool isTurned = bytes.starts_with("\xFE\xFF");
    std::u32string signs;
    // Starts behind the mark if there is one. A single byte left over at the end is ignored.
    for (size_t i = isTurned || bytes.starts_with("\xFF\xFE") ? 2 : 0; i + 1 < bytes.size(); i += 2) {
        // isTurned serves as 0 or 1 and picks which byte of the pair is the higher one.
        const char32_t unit = (unsigned char)bytes[i + !isTurned] << 8 | (unsigned char)bytes[i + isTurned];
        // Joins a second half only to a first half just before it: 0xD83D and 0xDE00 become
        // 0x1F600 again. A half without its partner is kept as a sign of its own.
        if (unit >= 0xDC00 && unit < 0xE000 && !signs.empty() && signs.back() >= 0xD800 && signs.back() < 0xDC00)
            signs.back() = 0x10000 + ((signs.back() - 0xD800) << 10) + (unit - 0xDC00);
        else signs += unit;
    }
    return FromCharacters(signs);
}
constexpr const char* Mark = "\xFF\xFE";

}    // namespace

// ---- one file

void FileBackedCache::Load() {
    const auto content = ReadFile(file);
    if (!content) return;    // not there yet, or the disk is in trouble: what is known still holds
    // Cleared before the parsing, so that a damaged file leaves no entries rather than those from
    // before.
    entries.Clear();
    try {
        entries = JsonUtilities::Parse(FromUtf16(*content)).To<Value::Fields>();
    } catch (const std::exception& error) { LogWarning("{0} is damaged and begins anew: {1}", file, error.what()); }
}
Task<> FileBackedCache::AddAsync(string key, Value value) {
    entries[key] = value;
    return SaveAsync();
}
Task<> FileBackedCache::RemoveAsync(string key) {
    entries.Remove(key);
    return SaveAsync();
}
Task<> FileBackedCache::SaveAsync() { return writing.Enqueue<void>({this, &FileBackedCache::Write}); }
Task<> FileBackedCache::Write(Task<> before) {
    co_await before;
    // The content is taken when the turn comes, not when the save was asked for, so it has all
    // changes made while waiting. The background work gets copies and never touches entries, which
    // may change meanwhile.
    const string content = ToUtf16(JsonUtilities::Encode(entries)), path = file;
    co_await InBackground<bool>({nullptr, [path, content] { return WriteFileSafely(path, content); }});
}

// ---- the usual place

const Ref<FileBackedCache>& CacheController::Cache() {
    if (!cache) cache = New<FileBackedCache>(AbsoluteCacheFilePath());
    return cache;
}
Task<Ref<IDataCache>> CacheController::LoadAsync() {
    // A reference of its own keeps this cache alive during the waits, even if the controller drops
    // it.
    const Ref<FileBackedCache> loaded = Cache();
    while (!loaded->Written().IsDone()) co_await loaded->Written();    // also what has changed while this waits
    loaded->Load();
    co_return loaded;
}
Task<Ref<IDataCache>> CacheController::SaveAsync(Value::Fields contents) {
    const Ref<FileBackedCache> saved = Cache();
    // Replaces all entries; nothing is merged with those from before.
    saved->entries = std::move(contents);
    co_await saved->SaveAsync();
    co_return saved;
}
void CacheController::Clear() { std::filesystem::remove(FallbackRelativeCacheFilePath()); }

// When path is absolute the folder in front is dropped, as the / of filesystem paths does, so a
// full path comes out unchanged.
static string InProfile(const string& path) { return (std::filesystem::path(Profile::Folder()) / path).string(); }
string CacheController::GetRelativeFile(const string& path) {
    const string file = InProfile(path);
    // Makes the folders above the file, but not the file itself.
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    return file;
}
/// Always the same: a name drawn anew would be forgotten at the next start.
string CacheController::FallbackRelativeCacheFilePath() { return InProfile("Tolve/_fallback/0.cachefile"); }
string CacheController::AbsoluteCacheFilePath() {
    // An absolute path goes before a relative one, and the fallback is used when neither is set.
    if (!absolutePath.empty()) return absolutePath;
    return RelativeCacheFilePath.empty() ? FallbackRelativeCacheFilePath() : InProfile(RelativeCacheFilePath);
}
Task<> CacheController::TransferAsync(string originFilePath, string targetFilePath) {
    // With a blank path or an origin that can't be read nothing happens, and the target stays as
    // it was.
    const auto content = Trim(originFilePath).empty() || Trim(targetFilePath).empty() ? std::nullopt : ReadFile(originFilePath);
    // Whichever of the known forms the origin has, the target gets UTF-16 with the lower byte
    // first and a mark that says so.
    if (content) WriteFileSafely(targetFilePath, Mark + ToUtf16(FromUtf16(*content)));
    co_return;
}

Task<Ref<IDataCache>> TransientCacheController::SaveAsync(Value::Fields contents) {
    // Adds to what is there, unlike the file's cache, and a key that exists already is an error.
    for (auto& [key, value] : contents)
        if (!cache->entries.Add(key, value)) throw Error("there is an entry \"{0}\" already", key);
    co_return cache;
}
[[noreturn]] static void TellNoFiles() { throw Error("this cache has no files"); }
string TransientCacheController::GetRelativeFile(const string&) { TellNoFiles(); }
Task<> TransientCacheController::TransferAsync(string, string) {
    TellNoFiles();
    // Never reached, but it makes this a coroutine, so the error is kept in the task instead of
    // being thrown at the call.
    co_return;
}

// ---- other places

string IdentifierBasedRelativeCacheLocationGenerator::GetRelativeCacheFilePath(const Ref<IServiceHub>& hub) const {
    return hub->CacheController()->GetRelativeFile("Tolve/_global/" + Identifier + ".cachefile");
}
Ref<MetadataBasedRelativeCacheLocationGenerator> MetadataBasedRelativeCacheLocationGenerator::Inferred() {
    return New<MetadataBasedRelativeCacheLocationGenerator>("", Program::title);
}
string MetadataBasedRelativeCacheLocationGenerator::GetRelativeCacheFilePath(const Ref<IServiceHub>& hub) const {
    const auto metadata = hub->MetadataController();
    // With no company, product or metadata this gives Tolve/_global/1.0.0.0.pc, to be taken from
    // the profile's folder.
    return Format("{0}/{1}/{2}.pc", Company.empty() ? "Tolve" : Company, Product.empty() ? "_global" : Product,
        metadata ? metadata->HostManifestData.ShortVersion.value_or("1.0.0.0") : "1.0.0.0");
}

void AbsoluteCacheLocationMutator::Mutate(Ref<IMutableServiceHub>& target, const Ref<IServiceHub>&) {
    const auto cache = As<CacheController>(target->CacheController());
    // Only a CacheController has a path to set; any other cache is left as it is.
    if (!cache) return;
    cache->AbsoluteCacheFilePath(CustomAbsoluteCacheFilePath);
    cache->RefreshPaths();
}
void RelativeCacheLocationMutator::Mutate(Ref<IMutableServiceHub>& target, const Ref<IServiceHub>& referenceHub) {
    // Here a missing controller is put in first, whereas one of another kind stays and gets no
    // path.
    if (!target->CacheController()) target->Set<ICacheController>(New<CacheController>());
    if (const auto cache = As<CacheController>(target->CacheController()))
        cache->RelativeCacheFilePath = RelativeCacheLocationGenerator->GetRelativeCacheFilePath(referenceHub);
}
