/*
 * Measures names by width, cuts them at a limit and holds the notices for names that are too long.
 * ValidateString walks through the characters, and IsAsianCharacter tells it which of them count
 * double. GetErrorMessage stands apart from this: its texts speak of 12, whatever lengthLimit a
 * caller passes.
 */
#include "player/StringValidator.h"
#include "localization/LocalizationManager.h"
#include "text/Letters.h"

bool StringValidator::IsAsianCharacter(char32_t c) {
    // Both ends of each range belong to it. Digits count double too, so six of them fill a limit
    // of 12.
    return (c >= 0x4E00 && c <= 0x9FFF) || (c >= 0x3040 && c <= 0x309F) || (c >= 0xAC00 && c <= 0xD7AF) || (c >= '0' && c <= '9');
}

bool StringValidator::ValidateString(
    const string& input, string& validatedInput, int lengthLimit, bool replaceInvalidCharacters) {
    // Anything from 0x10000 up, such as most emoji, is turned away before IsWordCharacter is
    // asked.
    const auto belongs = [](char32_t c) { return c < 0x10000 && (IsWordCharacter(c) || c == '.' || c == '@' || c == '-'); };
    std::u32string taken;
    int width = 0;
    bool fits = true;
    for (char32_t c : ToCharacters(input)) {
        // A dropped character takes no width, so it can't make a name too long.
        if (replaceInvalidCharacters && !belongs(c)) continue;
        // Characters from 0x10000 up get this far only when nothing is being dropped; they count
        // 2.
        width += IsAsianCharacter(c) || c >= 0x10000 ? 2 : 1;
        // With a limit of 12, six Chinese characters fit. A seventh makes 14: the loop ends, the
        // six are given back and the result is false. A wide one at width 11 makes 13 and is left
        // out too.
        fits = width <= lengthLimit;
        if (!fits) break;
        taken += c;
    }
    // Written on failure as well, so a caller can go on with the shortened name. Empty input gives
    // an empty name and true, unless the limit is negative and a character follows.
    validatedInput = FromCharacters(taken);
    return fits;
}

string StringValidator::GetErrorMessage(LanguageId languageId) {
    static const std::map<LanguageId, const char*> notices{
        {LanguageId::Afrikaans, "Moet binne 12 karakters wees."},
        {LanguageId::Arabic, "يجب أن يكون داخل 12 حرفًا."},
        {LanguageId::Basque, "12 karaktere baino gutxiago izan behar du."},
        {LanguageId::Belarusian, "Павінна быць да 12 сiмвалаў."},
        {LanguageId::Bulgarian, "Трябва да бъде в рамките на 12 знака."},
        {LanguageId::Catalan, "Ha de ser dins de 12 caràcters."},
        {LanguageId::Chinese, "必须在6个汉字或12个字节以内。"},
        {LanguageId::Czech, "Musí být v rozmezí 12 znaků."},
        {LanguageId::Danish, "Skal være inden for 12 tegn."},
        {LanguageId::Dutch, "Moet binnen 12 tekens zijn."},
        {LanguageId::Estonian, "Peab olema 12 märki."},
        {LanguageId::Faroese, "Má vera innan 12 stafir."},
        {LanguageId::Finnish, "On oltava enintään 12 merkkiä."},
        {LanguageId::French, "Doit être dans les 12 caractères."},
        {LanguageId::German, "Muss innerhalb von 12 Zeichen liegen."},
        {LanguageId::Greek, "Πρέπει να είναι μέσα σε 12 χαρακτήρες."},
        {LanguageId::Hebrew, "חייב להיות תוך 12 תווים."},
        {LanguageId::Hungarian, "Legfeljebb 12 karaktert kell tartalmaznia."},
        {LanguageId::Icelandic, "Verður innan 12 stafa."},
        {LanguageId::Indonesian, "Harus dalam 12 karakter."},
        {LanguageId::Italian, "Deve essere entro 12 caratteri."},
        {LanguageId::Japanese, "6つの漢字または12文字以内で入力してください。"},
        {LanguageId::Korean, "6글자 또는 12글자 이내로 입력하십시오."},
        {LanguageId::Latvian, "Jābūt 12 rakstzīmēm."},
        {LanguageId::Lithuanian, "Turi būti ne daugiau kaip 12 simbolių."},
        {LanguageId::Norwegian, "Må være innenfor 12 tegn."},
        {LanguageId::Polish, "Muszą być w obrębie 12 znaków."},
        {LanguageId::Portuguese, "Tem de ter no máximo 12 caracteres."},
        {LanguageId::Romanian, "Trebuie să fie în 12 caractere."},
        {LanguageId::Russian, "Должно быть не более 12 символов."},
        {LanguageId::SerboCroatian, "Mora biti unutar 12 znakova."},
        {LanguageId::Slovak, "Musí byť do 12 znakov."},
        {LanguageId::Slovenian, "Mora biti znotraj 12 znakov."},
        {LanguageId::Spanish, "Debe estar dentro de 12 caracteres."},
        {LanguageId::Swedish, "Måste vara inom 12 tecken."},
        {LanguageId::Thai, "ต้องอยู่ใน 12 ตัวอักษร."},
        {LanguageId::Turkish, "12 karakter içinde olmalıdır."},
        {LanguageId::Ukrainian, "Повинно бути не більше 12 символів."},
        {LanguageId::Vietnamese, "Phải trong 12 ký tự."},
        {LanguageId::ChineseTraditional, "必須在6個漢字或12個字節以內。"},
    };
    const auto own = notices.find(languageId);
    // English has no row of its own: whatever language isn't found gets the English text.
    return own == notices.end() ? "Must be within 12 characters." : own->second;
}
