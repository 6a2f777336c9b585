#include "resources/Credentials.h"
#include "resources/Preferences.h"
#include "resources/Profile.h"
#include <libsecret/secret.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

const SecretSchema schema = {"game.credentials", SECRET_SCHEMA_NONE, {{"profile", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"name", SECRET_SCHEMA_ATTRIBUTE_STRING}},
                             0, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr};

/// Whether a safe can be asked at all. Without this test the library would start a message bus of its own.
bool HasSafe() {
    if (const char* address = std::getenv("DBUS_SESSION_BUS_ADDRESS"); address && *address) return true;
    return std::filesystem::exists(Format("/run/user/{0}/bus", int(getuid())));
}

/// Says once that nothing is remembered, and why. The secret itself is in no message.
bool Succeeded(GError* error) {
    if (!error) return true;
    static bool isReported = false;
    if (!std::exchange(isReported, true)) LogWarning("the desktop's safe does not answer, so no password is remembered: {0}", string(error->message));
    g_error_free(error);
    return false;
}

string TestFile() { return Profile::Path("credentials.json"); }
Dictionary<string, string> ReadTestFile() {
    auto text = ReadFile(TestFile());
    return text ? FromJson<Dictionary<string, string>>(*text) : Dictionary<string, string>();
}

string ReadSafe(const string& name) {
    if (Profile::IsForTests()) return ReadTestFile().Get(name);
    if (!HasSafe()) return {};
    GError* error = nullptr;
    char* found = secret_password_lookup_sync(&schema, nullptr, &error, "profile", Profile::Folder().c_str(), "name", name.c_str(), nullptr);
    const string secret = Succeeded(error) && found ? found : "";
    if (found) secret_password_free(found);
    return secret;
}

}  // namespace

bool Credentials::Store(const string& name, const string& secret) {
    if (Profile::IsForTests()) {
        auto all = ReadTestFile();
        if (secret.empty()) all.Remove(name);
        else all[name] = secret;
        return WriteFileSafely(TestFile(), ToJson(all)) && chmod(TestFile().c_str(), 0600) == 0;
    }
    if (!HasSafe()) return secret.empty();
    GError* error = nullptr;
    if (secret.empty()) secret_password_clear_sync(&schema, nullptr, &error, "profile", Profile::Folder().c_str(), "name", name.c_str(), nullptr);
    else secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, name.c_str(), secret.c_str(), nullptr, &error,
                                    "profile", Profile::Folder().c_str(), "name", name.c_str(), nullptr);
    return Succeeded(error);
}

string Credentials::Read(const string& name) {
    string secret = ReadSafe(name);
    if (!Preferences::Has(name)) return secret;
    if (secret.empty()) {
        secret = Preferences::Get(name);                     // from a time when it lay there in the clear
        Store(name, secret);
    }
    Preferences::Delete(name);
    Preferences::Flush();
    return secret;
}
