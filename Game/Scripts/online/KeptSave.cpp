/*
 * Keeps a player's unsent save in a file of his own, with the one written before beside it, and
 * judges on reading how it stands to the services' save. Keep fills a single slot that the Write
 * loop empties, so of several quick orders only the latest need reach the disk. Take lays the kept
 * texts over the services' save and picks the progress by the stamps.
 */
#include "online/KeptSave.h"
#include "net/Gzip.h"
#include "resources/Profile.h"
#include "util/FileControll.h"

namespace {
struct KeptFile : Object {
    string player;
    List<string> stamps;
    bool isPlayed = false;
    Dictionary<string, string> texts;
};
}    // namespace
DESCRIBE(KeptFile, Object, player, stamps, isPlayed, texts);

/// Ids come from outside: none may name another file.
static string PathFor(const string& playerId) {
    // An id with a slash or a dot gives an empty path, which Write skips and ReadKept answers with
    // null. std::isalnum is undefined for negative values, hence unsigned char.
    const bool isPlain = !playerId.empty() && playerId.size() <= 36 &&
                         std::all_of(playerId.begin(), playerId.end(), [](unsigned char letter) { return std::isalnum(letter); });
    return isPlain ? Profile::Path("unsent_" + playerId + ".json") : string();
}

/// The one that was written before.
static string Before(const string& path) { return path + ".before"; }

void KeptSave::Keep(const string& playerId, Save save) {
    waiting = Order{PathFor(playerId), playerId, std::move(save)};
    if (!isWriting) Write();
}
bool KeptSave::Has(const string& playerId) const {
    const string path = PathFor(playerId);
    return isWriting || std::filesystem::exists(path) || std::filesystem::exists(Before(path));
}
void KeptSave::Forget(const string& playerId) {
    // The removal goes through the same slot as the saves, so a write that is still running can't
    // bring the file back after it.
    if (Has(playerId)) Keep(playerId, {});
}

static bool WriteKept(const string& path, const Ref<KeptFile>& file) {
    std::error_code ignored;
    // The last file steps aside first, so ReadKept still finds it when the new one can't be
    // written. At the first save there is nothing to rename.
    std::filesystem::rename(path, Before(path), ignored);
    return WriteFileSafely(path, Gzip::Pack(ToJson(file)));
}
static bool RemoveKept(const string& path) {
    std::error_code ignored;
    // The older file goes first: left alone, it would pass for the current one in ReadKept.
    std::filesystem::remove(Before(path), ignored);
    return std::filesystem::remove(path, ignored);
}

Task<> KeptSave::Write() {
    isWriting = true;
    while (waiting) {
        auto order = std::make_shared<Order>(std::move(*waiting));
        // Emptied before the wait, so that a Keep in the meantime fills it again and the loop
        // takes another turn.
        waiting.reset();
        if (order->path.empty()) continue;
        try {
            // Asked before the job starts, because the job moves the texts out.
            const bool isKept = !order->save.texts.IsEmpty();
            const bool isDone = co_await InBackground<bool>({nullptr, [order] {
                if (order->save.texts.IsEmpty()) return RemoveKept(order->path);
                auto file = New<KeptFile>();
                file->player = order->player;
                file->stamps = order->save.stamps;
                file->isPlayed = order->save.isPlayed;
                file->texts = std::move(order->save.texts);
                return WriteKept(order->path, file);
            }});
            hasFile = isKept && isDone;
        } catch (const std::exception& error) { LogException(error); }
    }
    isWriting = false;
}

/// None: there is none that can be read.
static Ref<KeptFile> ReadKept(const string& playerId, bool& wasBroken) {
    const string newest = PathFor(playerId);
    if (newest.empty()) return nullptr;
    for (auto& path : {newest, Before(newest)}) {
        auto text = ReadFile(path);
        if (!text) continue;
        if (Gzip::IsPacked(*text)) text = Gzip::Unpack(*text).value_or("");    // older games wrote it as it is
        Ref<KeptFile> file;
        try {
            file = FromJson<Ref<KeptFile>>(*text);
        } catch (const std::exception& error) { LogException(error, path); }
        if (file && file->player == playerId) return file;
        std::error_code ignored;
        std::filesystem::rename(path, path + ".broken", ignored);
        LogError("{0} can't be read; it lies in {0}.broken now", path);
        wasBroken = true;
    }
    return nullptr;
}

KeptSave::Found KeptSave::Take(const string& playerId, const string& stamp, const Dictionary<string, string>& save) {
    Found found;
    const auto file = ReadKept(playerId, found.wasBroken);
    if (!file) return found;
    // With {a: 1, b: 2} from the services and only {a: 3} kept, b is missing, so the kept save
    // isn't whole. The merge gives {a: 3, b: 2}, which can still continue a known stamp but never
    // counts as a conflict.
    const bool isWhole = !save.Keys().Any([&](auto& key) { return !save.Get(key).empty() && !file->texts.Contains(key); });
    found.texts = save;
    found.stamps = file->stamps;
    for (auto& [key, text] : file->texts) found.texts[key] = std::move(text);    // older games kept only what had changed
    if (!found.texts.Keys().Any([&](auto& key) { return found.texts.Get(key) != save.Get(key); })) return found;
    if (file->stamps.Contains(stamp)) found.progress = Progress::Continues;
    else if (stamp.starts_with("keeper ")) {    // who runs the services has put another save there, as he was asked to
        // The kept files go only once their copy is written.
        if (PutAside(found.texts)) Remove(playerId);
    } else if (file->isPlayed && isWhole) found.progress = Progress::Conflict;
    else Log("{0} has played on another device since: what was kept here is outdated", playerId);
    return found;
}

void KeptSave::LetContinue(const string& playerId, const string& stamp) {
    bool wasBroken = false;
    const auto file = ReadKept(playerId, wasBroken);
    if (!file) return;
    // The old stamps are dropped, so the next Take with this stamp finds Continues instead of a
    // conflict.
    file->stamps = {stamp};
    WriteKept(PathFor(playerId), file);
}
void KeptSave::Remove(const string& playerId) { RemoveKept(PathFor(playerId)); }

bool KeptSave::PutAside(const Dictionary<string, string>& save) {
    constexpr int Days = 7;
    const string folder = Profile::Path("SaveData/"), name = folder + "另一份_";
    const auto path = [&](const DateTime& date) { return name + date.ToText("yyyyMMdd_HHmmss") + ".json"; };
    const DateTime now = DateTime::Now();
    // The time in the name has a fixed width from year to second, so comparing names compares
    // ages. A copy exactly seven days old stays, one a second older goes.
    for (auto& old : FileControll::GetFolderFiles(folder))
        if (old.starts_with(name) && old < path(now.AddDays(-Days))) FileControll::DeleteFile(old);
    return WriteFileSafely(path(now), ToJson(save));
}
