/*
 * Writes each registered text into its record, at once and at every change of language. It starts
 * from the kept cell, so no translation is translated again, and it listens only once however
 * often Show is called.
 */
#include "config/animals/InnerTexts.h"
#include "localization/LocalizationManager.h"

void InnerTexts::Show() {
    if (!std::exchange(isListening, true))
        LocalizationManager::Instance()->AddListener(EventName::CHANGED, {Weak(this), &InnerTexts::Translate});
    Translate();
}
void InnerTexts::Translate() {
    auto language = LocalizationManager::Instance();
    for (auto& text : texts) *text.place = language->IsInit() ? language->CheckLocalization(text.cell, text.key) : text.cell;
}
