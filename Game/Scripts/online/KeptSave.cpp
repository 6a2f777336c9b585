#include "online/KeptSave.h"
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

void KeptSave::Keep(const string& playerId, const List<string>& stamps, Dictionary<string, string> texts) {
    waiting = Order{PathFor(playerId), playerId, stamps, std::move(texts)};
    if (!isWriting) Write();
}
void KeptSave::Forget(const string& playerId) {
    const string path = PathFor(playerId);
    if (isWriting || std::filesystem::exists(path)) Keep(playerId, {}, {});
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
                if (order->texts.IsEmpty()) return std::filesystem::remove(order->path, problem);
                auto file = New<KeptFile>();
                file->player = order->player;
                file->stamps = order->stamps;
                file->texts = std::move(order->texts);
                return WriteFileSafely(order->path, ToJson(file));
            }});
            hasFile = isKept && isDone;
        } catch (const std::exception& error) { LogException(error); }
    }
    isWriting = false;
}

bool KeptSave::Take(const string& playerId, const string& stamp, Dictionary<string, string>& save) {
    const string path = PathFor(playerId);
    const auto text = path.empty() ? std::nullopt : ReadFile(path);
    if (!text) return false;
    Ref<KeptFile> file;
    try { file = FromJson<Ref<KeptFile>>(*text); }
    catch (const std::exception& error) { LogException(error, path); }
    if (!file || file->player != playerId) return false;
    if (!file->stamps.Contains(stamp)) {
        Log("{0} has played on another device since: what was kept here is outdated", playerId);
        return false;
    }
    for (auto& [key, record] : file->texts) save[key] = std::move(record);
    return true;
}
