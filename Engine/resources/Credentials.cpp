#include "resources/Credentials.h"
#include "resources/Preferences.h"
#include "resources/Profile.h"
#include <libsecret/secret.h>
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

string OwnFile() { return Profile::Path("credentials.json"); }
Dictionary<string, string> ReadOwnFile() {
    auto text = ReadFile(OwnFile());
    try {
        if (text) return FromJson<Dictionary<string, string>>(*text);
    } catch (const std::exception& error) { LogException(error, OwnFile()); }    // then he signs in once more
    return {};
}
bool StoreInOwnFile(const string& name, const string& secret) {
    auto all = ReadOwnFile();
    if (all.Get(name) == secret) return true;
    if (secret.empty()) all.Remove(name);
    else all[name] = secret;
    return WriteFileSafely(OwnFile(), ToJson(all), nullptr, 0600);
}

string ReadSafe(const string& name) {
    if (!HasSafe()) return {};
    GError* error = nullptr;
    char* found = secret_password_lookup_sync(
        &schema, nullptr, &error, "profile", Profile::Folder().c_str(), "name", name.c_str(), nullptr);
    const string secret = Succeeded(error) && found ? found : "";
    if (found) secret_password_free(found);
    return secret;
}

bool StoreInSafe(const string& name, const string& secret) {
    if (!HasSafe()) return false;
    GError* error = nullptr;
    if (secret.empty())
        secret_password_clear_sync(&schema, nullptr, &error, "profile", Profile::Folder().c_str(), "name", name.c_str(), nullptr);
    else
        secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, name.c_str(), secret.c_str(), nullptr, &error, "profile",
            Profile::Folder().c_str(), "name", name.c_str(), nullptr);
    return Succeeded(error);
}

}    // namespace

bool Credentials::Store(const string& name, const string& secret, bool isToken) {
    const bool isInSafe = StoreInSafe(name, secret), mayLieInFile = isToken || Profile::IsForTests();
    const bool isInFile = StoreInOwnFile(name, isInSafe || !mayLieInFile ? "" : secret);
    return isInSafe || (isInFile && (mayLieInFile || secret.empty()));
}

string Credentials::Read(const string& name) {
    string secret = ReadOwnFile().Get(name);    // it was written later, when no safe answered
    if (secret.empty()) secret = ReadSafe(name);
    if (!Preferences::Has(name)) return secret;
    if (secret.empty()) {
        secret = Preferences::Get(name);    // from a time when it lay there in the clear
        Store(name, secret);
    }
    Preferences::Delete(name);
    Preferences::Flush();
    return secret;
}
