/*
 * Passes the typed reads and writes of a save file on to the device's preferences. The keys arrive
 * whole, with prefix and account already in front, so nothing may be added to them here.
 * SaveNowImplement flushes all preferences, not just the keys of this file.
 */
#include "account/SmallSaveFile.h"
#include "resources/Preferences.h"

void SmallSaveFileForPrefs::SetStringImplement(const string& key, const string& value) { Preferences::Set(key, value); }
string SmallSaveFileForPrefs::GetStringImplement(const string& key, const string& otherwise) {
    return Preferences::Get(key, otherwise);
}
void SmallSaveFileForPrefs::SetFloatImplement(const string& key, float value) { Preferences::Set(key, value); }
float SmallSaveFileForPrefs::GetFloatImplement(const string& key, float otherwise) { return Preferences::Get(key, otherwise); }
void SmallSaveFileForPrefs::SetIntImplement(const string& key, int value) { Preferences::Set(key, value); }
int SmallSaveFileForPrefs::GetIntImplement(const string& key, int otherwise) { return Preferences::Get(key, otherwise); }
void SmallSaveFileForPrefs::SaveNowImplement() { Preferences::Flush(); }
