#pragma once

enum class LanguageId : int;

/// How wide a name may be: a Chinese character, a kana, a Hangul syllable and a digit count 2, all others 1.
struct StringValidator {
    /// Gives back what fits; false when something was left over. With replaceInvalidCharacters only letters, digits and
    /// _ . @ - stay.
    static bool ValidateString(const string& input, string& validatedInput, int lengthLimit, bool replaceInvalidCharacters);
    static string GetErrorMessage(LanguageId languageId);
    static bool IsAsianCharacter(char32_t c);
};
