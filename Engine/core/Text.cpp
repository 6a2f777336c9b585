/*
 * Turns values into text and handles UTF-8 strings for the rest of the program. FormatText walks a
 * pattern and hands each placeholder to FormatValue, which sends numbers with a form on to
 * NumberText; from there they reach Decimal, directly or through ByPattern. Texts are stored as
 * UTF-8, and whatever counts characters or UTF-16 units reads them through NextCharacter. Upper
 * and lower case concern ASCII letters only.
 */
#include "core/Core.h"

namespace Core {

// The shortest digits that read back as the same number, without an exponent. A float must be
// converted as a float: 0.1f gives "0.1", as a double it would show the digits of its rounding
// error. Negative zero becomes "0".
static string Plain(double value, bool isSingle) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    if (value == 0) return "0";
    char digits[400];
    auto result = isSingle ? std::to_chars(digits, digits + sizeof(digits), float(value), std::chars_format::fixed)
                           : std::to_chars(digits, digits + sizeof(digits), value, std::chars_format::fixed);
    return string(digits, result.ptr);
}

/// "1234.5" with at least `whole` digits before the point and between `least` and `most` behind it. Halves go away from zero.
static string Decimal(double value, int whole, int least, int most, bool hasGroups) {
    char digits[400];
    auto scaled = std::abs(value) * std::pow(10.0, most);
    // The tiny extra share lifts halves that binary numbers hold a little too low: 1.005 with two
    // digits scales to 100.49999999999999 and still becomes 1.01. From about 9e15 on a double has
    // hardly any room for a fraction, so the value stays as it is.
    double rounded = scaled < 9e15 ? std::floor(scaled + 0.5 + scaled * 1e-15) / std::pow(10.0, most) : std::abs(value);
    auto end = std::to_chars(digits, digits + sizeof(digits), rounded, std::chars_format::fixed, most).ptr;
    string text(digits, end);
    size_t point = text.find('.');
    string front = text.substr(0, point);
    string back = point == string::npos ? "" : text.substr(point + 1);
    while (int(back.size()) > least && back.ends_with('0')) back.pop_back();
    // With "#.##" the zero before the point is not wanted: 0.5 becomes ".5". If nothing is left on
    // either side, the text is "0" after all.
    if (whole == 0 && front == "0") front.clear();
    while (int(front.size()) < whole) front.insert(front.begin(), '0');
    if (hasGroups)
        for (int place = int(front.size()) - 3; place > 0; place -= 3) front.insert(size_t(place), ",");
    string result = back.empty() ? front : front + "." + back;
    if (result.empty()) result = "0";
    // The sign is set last, and only if a digit other than 0 is left: -0.004 with two digits is
    // "0.00", not "-0.00".
    return value < 0 && result.find_first_of("123456789") != string::npos ? "-" + result : result;
}

// Only the part from the first to the last 0 or # is the number; the rest is copied around it.
// "#,##0.00" gives one whole digit, two behind the point and groups, so 1234.5 becomes "1,234.50".
static string ByPattern(double value, string_view form) {    // 0 # , . and words around them
    const size_t start = form.find_first_of("0#");
    if (start == string_view::npos) return string(form);
    const size_t end = form.find_last_of("0#") + 1;
    int whole = 0, least = 0, most = 0;
    bool hasGroups = false, isBehind = false;
    for (char sign : form.substr(start, end - start)) {
        if (sign == '.') isBehind = true;
        else if (sign == ',') hasGroups = true;
        else if (isBehind) {
            ++most;
            // A 0 also makes the places before it compulsory, a # only allows one more: "0.0#" has
            // at least one and at most two.
            if (sign == '0') least = most;
        } else if (sign == '0' || whole > 0) ++whole;
    }
    // The sign itself stays in the words around the number, so "0%" turns 0.25 into "25%".
    const bool isShare = form.find('%') != string_view::npos;
    return string(form.substr(0, start)) + Decimal(isShare ? value * 100 : value, whole, least, most, hasGroups) +
           string(form.substr(end));
}

// `form` must not be empty, as its first sign is read at once. One letter with nothing but digits
// behind it is a standard form such as "F2"; anything else is a pattern.
static string NumberText(double value, optional<long long> whole, string_view form) {
    const char kind = form[0];
    const bool isStandard = std::isalpha((unsigned char)kind) && form.find_first_not_of("0123456789", 1) == string_view::npos;
    if (!isStandard) return ByPattern(value, form);
    // -1 stands for a letter without digits, which F, N and P take as two places: "F" is like
    // "F2", while "F0" has none.
    const int digits = ParseNumber<int>(form.substr(1)).value_or(-1);
    switch (kind) {
    case 'F':
    case 'f': return Decimal(value, 1, std::max(digits, digits < 0 ? 2 : 0), digits < 0 ? 2 : digits, false);
    case 'N':
    case 'n': return Decimal(value, 1, digits < 0 ? 2 : digits, digits < 0 ? 2 : digits, true);
    case 'P':
    case 'p': return Decimal(value * 100, 1, digits < 0 ? 2 : digits, digits < 0 ? 2 : digits, true) + "%";
    case 'D':
    case 'd': return Decimal(value, std::max(digits, 1), 0, 0, false);
    case 'X':
    case 'x': {
        char text[20];
        // Whole numbers come in a second time as integers, since a double would lose low bits
        // beyond 2^53. Negative ones that fit an int are written with 32 bits: -1 is "ffffffff",
        // not sixteen digits.
        auto bits = whole ? *whole : (long long)value;
        auto end = std::to_chars(text, text + sizeof(text),
            bits < 0 && bits >= std::numeric_limits<int>::min() ? (unsigned)bits : (unsigned long long)bits, 16)
                       .ptr;
        string result(text, end);
        while (int(result.size()) < digits) result.insert(result.begin(), '0');
        return kind == 'X' ? ToUpper(result) : result;
    }
    default: return Plain(value, false);
    }
}

TextArgument::TextArgument(long long value) : value(value) {}
TextArgument::TextArgument(unsigned long long value) : value(value) {}
TextArgument::TextArgument(double value) : value(value) {}
TextArgument::TextArgument(float value) : value(value) {}
TextArgument::TextArgument(bool value) : value(value) {}
TextArgument::TextArgument(string_view value) : value(value) {}
TextArgument::TextArgument(string value) : value(std::move(value)) {}
TextArgument::TextArgument(const TextArgument&) = default;
TextArgument::~TextArgument() = default;

string FormatValue(const TextArgument& argument, string_view form) {
    return std::visit([&](const auto& value) -> string {
        using T = std::decay_t<decltype(value)>;
        // Has to come before the whole numbers, because bool counts as an integral type, too.
        if constexpr (std::same_as<T, bool>) return value ? "True" : "False";
        else if constexpr (std::same_as<T, string> || std::same_as<T, string_view>) return string(value);
        else if constexpr (std::integral<T>)
            return form.empty() ? std::to_string(value) : NumberText(double(value), (long long)value, form);
        else return form.empty() ? Plain(double(value), std::same_as<T, float>) : NumberText(double(value), {}, form);
    }, argument.value);
}

// "{0:F1} of {1}" with 2.25 and 3 gives "2.3 of 3". What cannot be resolved stays in the text as
// written: a single brace without its partner, or "{5}" when there are only two arguments.
string FormatText(string_view pattern, std::initializer_list<TextArgument> arguments) {
    string result;
    result.reserve(pattern.size() + arguments.size() * 8);
    for (size_t place = 0; place < pattern.size();) {
        const char sign = pattern[place];
        // Doubled braces stand for one, so "{{0}}" comes out as "{0}" and is not filled in.
        if ((sign == '{' || sign == '}') && pattern.substr(place + 1).starts_with(sign)) {
            result += sign;
            place += 2;
            continue;
        }
        const size_t end = sign == '{' ? pattern.find('}', place) : string_view::npos;
        if (end == string_view::npos) {
            result += sign;
            ++place;
            continue;
        }
        string_view inner = pattern.substr(place + 1, end - place - 1);
        const size_t colon = inner.find(':');
        auto index = ParseNumber<int>(inner.substr(0, colon));
        if (index && *index >= 0 && *index < int(arguments.size()))
            result +=
                FormatValue(arguments.begin()[*index], colon == string_view::npos ? string_view() : inner.substr(colon + 1));
        else result += pattern.substr(place, end + 1 - place);
        place = end + 1;
    }
    return result;
}

// For messages, so it also copes with no object and with a component that has lost its own: that
// one gives only its class name.
string DescribeObject(const Object* object) {
    if (!object) return "none";
    if (auto* entity = dynamic_cast<const Entity*>(object)) return entity->name;
    if (auto* component = dynamic_cast<const Component*>(object))
        return component->entity.pointer ? component->Name() + "." + Class::Of(*object).name : Class::Of(*object).name;
    return Class::Of(*object).name;
}

}    // namespace Core

// Reads one character and moves `place` behind it; `place` must lie inside the text. At least one
// byte is consumed even when it is broken, so the loops of the callers come to an end.
static char32_t NextCharacter(string_view text, size_t& place) {
    const auto first = (unsigned char)text[place++];
    if (first < 0x80) return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    if (more == 0) return 0xFFFD;
    // Keeps the payload of the first byte: five bits with one byte to follow, four with two, three
    // with three. C3 A9 gives 3, then 3 << 6 | 0x29 = 0xE9.
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        // The byte that does not fit is not consumed; it is read next as the start of a character
        // of its own.
        if (place >= text.size() || ((unsigned char)text[place] & 0xC0) != 0x80) return 0xFFFD;
        character = character << 6 | ((unsigned char)text[place++] & 0x3F);
    }
    const bool isHalf = character >= 0xD800 && character < 0xE000;    // of a pair: some programs copy their texts like that
    return isHalf || character > 0x10FFFF ? 0xFFFD : character;
}

std::u32string ToCharacters(string_view text) {
    std::u32string characters;
    for (size_t place = 0; place < text.size();) characters += NextCharacter(text, place);
    return characters;
}

// The way back, with six bits in each following byte: 0x20AC becomes E2 82 AC.
string FromCharacters(std::u32string_view characters) {
    string text;
    for (char32_t c : characters) {
        if (c < 0x80) text += char(c);
        else if (c < 0x800) {
            text += char(0xC0 | c >> 6);
            text += char(0x80 | (c & 0x3F));
        } else if (c < 0x10000) {
            text += char(0xE0 | c >> 12);
            text += char(0x80 | (c >> 6 & 0x3F));
            text += char(0x80 | (c & 0x3F));
        } else {
            text += char(0xF0 | c >> 18);
            text += char(0x80 | (c >> 12 & 0x3F));
            text += char(0x80 | (c >> 6 & 0x3F));
            text += char(0x80 | (c & 0x3F));
        }
    }
    return text;
}

int Utf16Length(string_view text) {
    int length = 0;
    for (size_t place = 0; place < text.size();) length += NextCharacter(text, place) > 0xFFFF ? 2 : 1;
    return length;
}

// Start and length count UTF-16 units, the cut itself is made in bytes and only between
// characters. A character of two units that fits only by half is left out, and a start in the
// middle of one moves on to the next. A start beyond the end gives an empty text.
string Utf16Cut(string_view text, int start, int length) {
    int units = 0;
    size_t from = string_view::npos, to = text.size();
    for (size_t place = 0; place < text.size();) {
        const size_t here = place;
        const int size = NextCharacter(text, place) > 0xFFFF ? 2 : 1;
        if (units >= start && from == string_view::npos) from = here;
        // Added as long long, so that a huge length meaning "to the end" does not overflow.
        if (from != string_view::npos && (long long)units + size > (long long)start + length) {
            to = here;
            break;
        }
        units += size;
    }
    return from == string_view::npos || to < from ? "" : string(text.substr(from, to - from));
}

bool StartsWith(string_view text, string_view start) { return text.starts_with(start); }
bool EndsWith(string_view text, string_view end) { return text.ends_with(end); }
bool Contains(string_view text, string_view part) { return text.find(part) != string_view::npos; }

string Replace(string text, string_view from, string_view to) {
    // An empty text would be found at every place and the loop would not end.
    if (from.empty()) return text;
    // Goes on behind what was put in, so replacing "a" by "aa" does not meet its own result again.
    for (size_t place = 0; (place = text.find(from, place)) != string::npos; place += to.size())
        text.replace(place, from.size(), to);
    return text;
}

string Trim(string_view text) {
    const size_t start = text.find_first_not_of(" \t\r\n");
    return start == string_view::npos ? "" : string(text.substr(start, text.find_last_not_of(" \t\r\n") - start + 1));
}

string ToLower(string_view text) {
    string result(text);
    // Bytes of characters beyond ASCII lie outside this range and stay whole.
    for (char& sign : result)
        if (sign >= 'A' && sign <= 'Z') sign = char(sign + 32);
    return result;
}

string ToUpper(string_view text) {
    string result(text);
    for (char& sign : result)
        if (sign >= 'a' && sign <= 'z') sign = char(sign - 32);
    return result;
}

// "a,,b" gives three parts, or two when empty ones are left out. An empty separator gives the
// whole text as one part, and a separator at the end is followed by an empty part.
List<string> Split(string_view text, string_view separator, bool leaveOutEmpty) {
    List<string> parts;
    for (size_t start = 0;;) {
        const size_t end = separator.empty() ? string_view::npos : text.find(separator, start);
        string_view part = text.substr(start, end == string_view::npos ? end : end - start);
        if (!part.empty() || !leaveOutEmpty) parts.Add(string(part));
        if (end == string_view::npos) return parts;
        start = end + separator.size();
    }
}
