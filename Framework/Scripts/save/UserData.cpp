/*
 * Keeps volumes and language in the global store and makes each change known.
 */
#include "save/UserData.h"
#include "frame/Visitor.h"
#include "save/SaveDataManager.h"

// Asked for at each call, so a global store set later is used at once.
static Ref<BaseSaveData> Store() { return Visitor::SaveData()->Global(); }

float UserData::SoundVolume() const { return Store()->GetFloat("SoundVolume", 1); }
void UserData::SoundVolume(float value) {
    // Stored before the event, because AudioSystem reads the value back when it hears of the
    // change.
    Store()->SetFloat("SoundVolume", value);
    DispatchEvent(EventName::SOUND_VOLUME_CHANGED);
}
float UserData::MusicVolume() const { return Store()->GetFloat("MusicVolume", 1); }
void UserData::MusicVolume(float value) {
    Store()->SetFloat("MusicVolume", value);
    DispatchEvent(EventName::MUSIC_VOLUME_CHANGED);
}
// -1 is the answer while no language is stored.
LanguageId UserData::LanguageId() const { return ::LanguageId(Store()->GetInt("Current_Language", -1)); }
void UserData::LanguageId(::LanguageId value) {
    Store()->SetEnum("Current_Language", value);
    Visitor::Localization()->ChangeLanguage(value);
}
