#include "online/KeptSave.h"
#include "net/Gzip.h"
#include "resources/Profile.h"

namespace {
struct KeptFile : Object {
    string player;
    List<string> stamps;
    Dictionary<string, string> texts;
};
}  // namespace
DESCRIBE(KeptFile, Object, player, stamps, texts);

/// Ids come from outside: none may name another file.
static string PathFor(const string& playerId) {
    const bool isPlain = !playerId.empty() && playerId.size() <= 36 && std::all_of(playerId.begin(), playerId.end(), [](unsigned char letter) { return std::isalnum(letter); });
    return isPlain ? Profile::Path("unsent_" + playerId + ".json") : string();
}

/// The one that was written before.
static string Before(const string& path) { return path + ".before"; }

void KeptSave::Keep(const string& playerId, const List<string>& stamps, Dictionary<string, string> texts) {
    waiting = Order{PathFor(playerId), playerId, stamps, std::move(texts)};
    if (!isWriting) Write();
}
void KeptSave::Forget(const string& playerId) {
    const string path = PathFor(playerId);
    if (isWriting || std::filesystem::exists(path) || std::filesystem::exists(Before(path))) Keep(playerId, {}, {});
}

Task<> KeptSave::Write() {
    isWriting = true;
    while (waiting) {
        auto order = std::make_shared<Order>(std::move(*waiting));
        waiting.reset();
        if (order->path.empty()) continue;
        try {
            const bool isKept = !order->texts.IsEmpty();
            const bool isDone = co_await InBackground<bool>({nullptr, [order] {
                std::error_code problem;
                if (order->texts.IsEmpty()) {
                    std::filesystem::remove(Before(order->path), problem);
                    return std::filesystem::remove(order->path, problem);
                }
                auto file = New<KeptFile>();
                file->player = order->player;
                file->stamps = order->stamps;
                file->texts = std::move(order->texts);
                std::filesystem::rename(order->path, Before(order->path), problem);
                return WriteFileSafely(order->path, Gzip::Pack(ToJson(file)));
            }});
            hasFile = isKept && isDone;
        } catch (const std::exception& error) { LogException(error); }
    }
    isWriting = false;
}

KeptSave::Found KeptSave::Take(const string& playerId, const string& stamp, Dictionary<string, string>& save) {
    Found found;
    const string newest = PathFor(playerId);
    if (newest.empty()) return found;
    for (auto& path : {newest, Before(newest)}) {
        auto text = ReadFile(path);
        if (!text) continue;
        if (Gzip::IsPacked(*text)) text = Gzip::Unpack(*text).value_or("");          // older games wrote it as it is
        Ref<KeptFile> file;
        try { file = FromJson<Ref<KeptFile>>(*text); }
        catch (const std::exception& error) { LogException(error, path); }
        if (!file || file->player != playerId) {
            std::error_code ignored;
            std::filesystem::rename(path, path + ".broken", ignored);
            LogError("{0} can't be read; it lies in {0}.broken now", path);
            found.wasBroken = true;
            continue;
        }
        found.hasTexts = file->stamps.Contains(stamp);
        if (!found.hasTexts) Log("{0} has played on another device since: what was kept here is outdated", playerId);
        else for (auto& [key, record] : file->texts) save[key] = std::move(record);
        break;
    }
    return found;
}
