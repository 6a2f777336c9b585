#pragma once
#include "account/SmallSaveFile.h"

namespace WendleGameService {

NAMES(AccountSystemKey, AccountSystem_account, AccountSystem_password);

using AccountSystemBaseSaveFile = SmallSaveFile;
struct AccountSystemSaveFileForPrefs : SmallSaveFileForPrefs {
    explicit AccountSystemSaveFileForPrefs(const string& account = {}) : SmallSaveFileForPrefs("AccountSystem_", account) {}
};
struct AccountSystemDictionarySaveFile : SmallDictionarySaveFile {
    AccountSystemDictionarySaveFile() : SmallDictionarySaveFile("AccountSystem_", {}) {}
};

/// What signing in needs at the next start: the account's name and, if the player wants it, the password. That lies in
/// the protected store.
struct AccountSystemSaveSystem : SmallSaveSystem<AccountSystemSaveFileForPrefs> {
    static void SetString(const string& key, const string& value);
    static string GetString(const string& key, const string& otherwise = {});
};

}    // namespace WendleGameService
