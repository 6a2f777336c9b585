#pragma once
#include "core/Enum.h"
#include "core/Object.h"

namespace Core {

/// One value of a Format call.
struct TextArgument {
    TextArgument(long long);    // written out in Text.cpp, so that no other file has to work out the variant
    TextArgument(unsigned long long);
    TextArgument(double);
    TextArgument(float);
    TextArgument(bool);
    TextArgument(string_view);
    TextArgument(string);
    TextArgument(const TextArgument&);
    ~TextArgument();
    std::variant<long long, unsigned long long, double, float, bool, string_view, string> value;
};
template <class T>
concept HasToText = requires(const T& value) { requires Fits<decltype(ToText(value)), string>; };
template <class T>
concept HasTextMethod = requires(const T& value) { requires Fits<decltype(value.ToText()), string>; };
string DescribeObject(const Object* object);

template <class T> TextArgument ToArgument(const T& value) {
    using D = __decay(T);
    if constexpr (__is_same(D, bool) || __is_same(D, float)) return {value};
    else if constexpr (__is_same(D, char)) return {string(1, value)};
    else if constexpr (__is_floating_point(D)) return {double(value)};
    else if constexpr (__is_integral(D) && __is_signed(D)) return {(long long)value};
    else if constexpr (__is_integral(D)) return {(unsigned long long)value};
    else if constexpr (Fits<const T&, const char*>)
        return {string_view(static_cast<const char*>(value) ? static_cast<const char*>(value) : "")};
    else if constexpr (Fits<const T&, string_view>) return {string_view(value)};
    else if constexpr (Described<D>) return {NameOf(value)};
    else if constexpr (__is_enum(D)) return {(long long)value};
    else if constexpr (HasTextMethod<D>) return {string(value.ToText())};
    else if constexpr (HasToText<D>) return {string(ToText(value))};
    else if constexpr (requires {
                           value.owner;
                           value.pointer;
                       })
        return {DescribeObject(value.owner)};
    else if constexpr (requires {
                           value.has_value();
                           *value;
                       })
        return value ? ToArgument(*value) : TextArgument{string_view()};
    else if constexpr (__is_pointer(D) && Fits<D, const Object*>) return {DescribeObject(value)};
    else static_assert(sizeof(T) == 0, "this type has no text: give it string ToText() const");
}
string FormatText(string_view pattern, std::initializer_list<TextArgument> arguments);
string FormatValue(const TextArgument& argument, string_view form);

}    // namespace Core

/// "{0} x {1:00}" filled with values. Forms: 00, 0.00, #.##, F2, X2, D3, N0. "{{" is a brace. A missing value stays as written.
template <class... A> string Format(string_view pattern, const A&... arguments) {
    return Core::FormatText(pattern, {Core::ToArgument(arguments)...});
}
/// One value as text: floats in their shortest form without exponent, flags as True and False.
template <class T> string Text(const T& value) { return Core::FormatValue(Core::ToArgument(value), {}); }

struct Error : std::exception {
    template <class... A> explicit Error(string_view pattern, const A&... arguments) : message(Format(pattern, arguments...)) {
        Trace();
    }
    const char* what() const noexcept override { return message.c_str(); }
    Error& Because(const std::exception& cause) {
        inner = cause.what();
        message += ": " + inner;
        return *this;
    }

    string message;
    string inner;     // what another error said that led here
    string source;    // free for whoever passes it on
    std::vector<void*> frames;
    string StackText() const;
private:
    void Trace();
};

ENUM(LogType, Error, Assert, Warning, Log, Exception);

/// One line of the log, as its listeners get it.
struct LogLine {
    bool IsError() const { return type != LogType::Warning && type != LogType::Log; }
    LogType type;
    string text;
    string stack;
    Object* context = nullptr;
};

namespace Core {
void WriteLog(LogType type, string text, Object* context = nullptr, string stack = {});
void LogCurrentException();    // inside a catch
}
template <class... A> void Log(string_view pattern, const A&... arguments) {
    Core::WriteLog(LogType::Log, Format(pattern, arguments...));
}
template <class... A> void LogWarning(string_view pattern, const A&... arguments) {
    Core::WriteLog(LogType::Warning, Format(pattern, arguments...));
}
template <class... A> void LogError(string_view pattern, const A&... arguments) {
    Core::WriteLog(LogType::Error, Format(pattern, arguments...));
}
void LogException(const std::exception& error, string_view where = {});

/// Runs work that must not stop what follows: an exception is logged, and false comes back.
template <class F> bool Guard(F&& work) {
    try {
        work();
        return true;
    } catch (...) { Core::LogCurrentException(); }
    return false;
}

/// Lengths as players count them in a form, in UTF-16 units. A cut never splits a character.
int Utf16Length(string_view text);
string Utf16Cut(string_view text, int start, int length = std::numeric_limits<int>::max());
std::u32string ToCharacters(string_view text);
string FromCharacters(std::u32string_view characters);

bool StartsWith(string_view text, string_view start);
bool EndsWith(string_view text, string_view end);
bool Contains(string_view text, string_view part);
string Replace(string text, string_view from, string_view to);
string Trim(string_view text);
string ToLower(string_view text);
string ToUpper(string_view text);
List<string> Split(string_view text, string_view separator, bool leaveOutEmpty = false);

/// The whole text as a number, with a point whatever the device's language; none when it is no number.
template <class T> optional<T> ParseNumber(string_view text) {
    T value{};
    if (text.starts_with('+')) text.remove_prefix(1);
    auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), value);
    return problem == std::errc() && end == text.data() + text.size() && !text.empty() ? optional(value) : std::nullopt;
}

/// Any number as an int: cut towards zero; what does not fit, and what is no number, gives the least int.
template <class T> int ToInt(T value) {
    if constexpr (__is_floating_point(T))
        return value > T(-2147483649.0) && value < T(2147483648.0) ? int(value) : std::numeric_limits<int>::min();
    else return int(value);
}
/// The nearest int, halves to the even one.
template <std::floating_point T> int RoundToInt(T value) { return ToInt(std::nearbyint(value)); }
