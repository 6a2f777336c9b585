#include "resources/Credentials.h"
#include "resources/Preferences.h"
#include "resources/Profile.h"
#include <condition_variable>
#include <libsecret/secret.h>
#include <thread>
#include <unistd.h>

namespace {

const SecretSchema schema = {"game.credentials", SECRET_SCHEMA_NONE,
    {{"profile", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"name", SECRET_SCHEMA_ATTRIBUTE_STRING}}, 0, nullptr, nullptr, nullptr,
    nullptr, nullptr, nullptr, nullptr};

/// Whether a safe can be asked at all. Without this test the library would start a message bus of its own.
bool HasSafe() {
    if (Profile::IsForTests()) return false;
    if (const char* address = std::getenv("DBUS_SESSION_BUS_ADDRESS"); address && *address) return true;
    return std::filesystem::exists(Format("/run/user/{0}/bus", int(getuid())));
}

/// Says once that nothing is remembered, and why. The secret itself is in no message.
bool Succeeded(GError* error) {
    if (!error) return true;
    static bool isReported = false;
    if (!std::exchange(isReported, true))
        LogWarning("the desktop's safe does not answer, so no password is remembered: {0}", string(error->message));
    g_error_free(error);
    return false;
}

/// Ends a call that takes too long: until the safe answers, the whole game stands still.
class Patience {
public:
    ~Patience() {
        watch = {};
        g_object_unref(end);
    }
    bool IsOver() const { return g_cancellable_is_cancelled(end); }
    GCancellable* const end = g_cancellable_new();

private:
    std::jthread watch{[this](std::stop_token answered) {
        std::mutex mutex;
        std::unique_lock lock(mutex);
        std::condition_variable_any().wait_for(lock, answered, std::chrono::seconds(3), [] { return false; });
        if (!answered.stop_requested()) g_cancellable_cancel(end);
    }};
};

/// False if there is none that can be used now. A locked one is left alone: the desktop would ask for its password, and the
/// game would stand still behind that window.
bool AskSafe(const std::function<void(GCancellable* end, GError** error)>& ask) {
    static bool isSilent = false;
    if (isSilent || !HasSafe()) return false;
    Patience patience;
    GError* error = nullptr;
    auto* service = secret_service_get_sync(SECRET_SERVICE_NONE, patience.end, &error);
    auto* usual = service ? secret_collection_for_alias_sync(
                                service, SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE, patience.end, &error)
                          : nullptr;
    const bool isOpen = usual && !secret_collection_get_locked(usual);
    if (isOpen) ask(patience.end, &error);
    g_clear_object(&usual);
    g_clear_object(&service);
    isSilent = patience.IsOver();
    return Succeeded(error) && isOpen;
}

string OwnFile() { return Profile::Path("credentials.json"); }
Dictionary<string, string> ReadOwnFile() {
    auto text = ReadFile(OwnFile());
    try {
        if (text) return FromJson<Dictionary<string, string>>(*text);
    } catch (const std::exception& error) { LogException(error, OwnFile()); }    // then he signs in once more
    return {};
}
/// An empty one says that what a locked safe may still hold counts no more.
bool StoreInOwnFile(const string& name, const optional<string>& secret) {
    auto all = ReadOwnFile();
    if (secret ? all.Contains(name) && all[name] == *secret : !all.Contains(name)) return true;
    if (secret) all[name] = *secret;
    else all.Remove(name);
    return WriteFileSafely(OwnFile(), ToJson(all), nullptr, 0600);
}

string ReadSafe(const string& name) {
    string secret;
    AskSafe([&](GCancellable* end, GError** error) {
        char* found =
            secret_password_lookup_sync(&schema, end, error, "profile", Profile::Folder().c_str(), "name", name.c_str(), nullptr);
        if (found) secret = found;
        secret_password_free(found);
    });
    return secret;
}

bool StoreInSafe(const string& name, const string& secret) {
    return AskSafe([&](GCancellable* end, GError** error) {
        if (secret.empty())
            secret_password_clear_sync(&schema, end, error, "profile", Profile::Folder().c_str(), "name", name.c_str(), nullptr);
        else
            secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, name.c_str(), secret.c_str(), end, error, "profile",
                Profile::Folder().c_str(), "name", name.c_str(), nullptr);
    });
}

}    // namespace

bool Credentials::Store(const string& name, const string& secret, bool isToken) {
    const bool isInSafe = StoreInSafe(name, secret), mayLieInFile = isToken || Profile::IsForTests();
    const bool isInFile = StoreInOwnFile(name, isInSafe ? std::nullopt : optional(mayLieInFile ? secret : ""));
    return isInFile && (isInSafe || mayLieInFile || secret.empty());
}

string Credentials::Read(const string& name) {
    const auto own = ReadOwnFile();    // it was written later, when no safe answered
    string secret = own.Contains(name) ? own.Get(name) : ReadSafe(name);
    if (own.Contains(name) && secret.empty()) Store(name, {});    // the safe may be open by now
    if (!Preferences::Has(name)) return secret;
    if (secret.empty()) {
        secret = Preferences::Get(name);    // from a time when it lay there in the clear
        Store(name, secret);
    }
    Preferences::Delete(name);
    Preferences::Flush();
    return secret;
}
