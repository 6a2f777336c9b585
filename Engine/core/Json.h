#pragma once
#include "core/Describe.h"

/// JSON that is passed on as it stands.
struct UnreadJson {
    string text = "null";
    bool operator==(const UnreadJson&) const = default;
};

namespace Core {
void WriteJson(string& text, const ValueType& type, const void* value);
void ReadJson(string_view text, const ValueType& type, void* value);
}

/// A value as compact JSON: records by their described fields, enumerations as numbers, dates in ISO 8601.
template <class T> string ToJson(const T& value) {
    string text;
    Core::WriteJson(text, TypeOf<T>(), &value);
    return text;
}

/// Reads a value. Fields that the text lacks keep what the constructor gave them; unknown ones are left out;
/// what does not fit throws, with its place.
template <class T> T FromJson(string_view text) {
    T value{};
    Core::ReadJson(text, TypeOf<T>(), &value);
    return value;
}
