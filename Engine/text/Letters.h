#pragma once

/// What belongs to words in any language: letters, the marks on them, digits and "_".
bool IsWordCharacter(char32_t character);
