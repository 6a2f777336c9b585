#pragma once
#include "localization/LocalizationManager.h"

/// The player's volumes and language, in the global store.
struct UserData : EventDispatcher {
    float SoundVolume() const;
    void SoundVolume(float value);
    float MusicVolume() const;
    void MusicVolume(float value);
    ::LanguageId LanguageId() const;
    void LanguageId(::LanguageId value);
};
