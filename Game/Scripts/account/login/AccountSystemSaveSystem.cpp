/*
 * Sends one key, the password, to Credentials and leaves every other key to the plain preferences.
 */
#include "account/login/AccountSystemSaveSystem.h"
#include "resources/Credentials.h"
#include "resources/Preferences.h"

namespace WendleGameService {

using Plain = SmallSaveSystem<AccountSystemSaveFileForPrefs>;

void AccountSystemSaveSystem::SetString(const string& key, const string& value) {
    if (key != AccountSystemKey::AccountSystem_password) return Plain::SetString(key, value);
    const string whole = SaveFile()->ExchangeKey(key);
    Credentials::Store(whole, value);
    // A password that lies in the preferences under the same key must not outlive this call.
    Preferences::Delete(whole);
}
string AccountSystemSaveSystem::GetString(const string& key, const string& otherwise) {
    if (key != AccountSystemKey::AccountSystem_password) return Plain::GetString(key, otherwise);
    const string password = Credentials::Read(SaveFile()->ExchangeKey(key));
    // An empty password counts as none, so the caller gets its own default.
    return password.empty() ? otherwise : password;
}

}    // namespace WendleGameService
