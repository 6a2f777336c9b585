/*
 * Builds the checks for what players send. A Form is a letter for its kind and a function that
 * turns a JSON value into the one to keep, or gives nothing if it doesn't fit. Simple forms for
 * texts, numbers and dates go into List, ByKey and Record, which read their parts with them.
 * Form::Fit is where a column's value enters: it calls the function and refuses what gave nothing.
 * Excessive length is thrown from inside instead, past all of them.
 */
#include "Forms.h"
#include "Clock.h"
#include "Limits.h"
#include "Words.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <utility>

static const auto Nothing = std::nullopt;

// ---- texts

static vector<char32_t> Letters(const string& text) {
    // Takes UTF-8 apart. The first byte gives its low bits, and each following byte of the form
    // 10xxxxxx adds six: C3 A9 gives 3 * 64 + 41 = 233, an é.
    vector<char32_t> letters;
    for (size_t i = 0; i < text.size();) {
        auto first = static_cast<unsigned char>(text[i++]);
        char32_t letter = first < 0x80 ? first : first < 0xE0 ? first & 0x1F : first < 0xF0 ? first & 0x0F : first & 0x07;
        while (i < text.size() && (text[i] & 0xC0) == 0x80) letter = letter << 6 | (text[i++] & 0x3F);
        letters.push_back(letter);
    }
    return letters;
}
static size_t LengthOf(const vector<char32_t>& letters) {    // the game counts UTF-16
    // Letters from 0x10000 on take two units in UTF-16: one a and one such picture make 3.
    return letters.size() + size_t(std::count_if(letters.begin(), letters.end(), [](char32_t c) { return c >= 0x10000; }));
}
static bool IsControl(char32_t c) { return (c < 0x20 && c != '\n' && c != '\r' && c != '\t') || c == 0x7F; }

/// Too long is another refusal than not understood: players write long texts, only changed games write others.
static void CheckLength(size_t length, size_t most) {
    if (length > most) throw Limits::TooLong();
}

using Test = std::function<bool(const vector<char32_t>&)>;
// Numbers and truths pass as their text; arrays and objects don't. isFine sees the letters as they
// were sent, since cleaning comes last.
static Form TextForm(size_t most, const Test& isFine = {}, bool isCleaned = false) {
    return {'t', [=](const json::value& value) -> optional<json::value> {
        if (value.is_structured()) return Nothing;
        auto text = TextOf(value);
        // A letter takes at most four bytes in UTF-8, so nothing that would fit is lost here.
        CheckLength(text.size(), most * 4);    // before it is taken apart
        auto letters = Letters(text);
        CheckLength(LengthOf(letters), most);
        if (std::any_of(letters.begin(), letters.end(), IsControl) || (isFine && !isFine(letters))) return Nothing;
        return json::value(isCleaned ? ::Words::Clean(text) : text);
    }};
}
Form Forms::Text(size_t most) { return TextForm(most); }
Form Forms::Words(size_t most) { return TextForm(most, {}, true); }

// strchr also finds the zero at the end of signs, so a zero has to be ruled out first.
static bool IsOneOf(char32_t c, const char* signs) { return c && c < 0x80 && strchr(signs, int(c)); }

/// Letters and digits of any language, a few signs, and the stars of what was rude. No sign that could begin a tag.
static bool BelongsToName(char32_t c) {
    // Among ASCII only what is listed passes; beyond it, all but the ranges below. So é (0xE9)
    // passes, and a heart (0x2665) doesn't.
    if (c < 0x80) return isalnum(int(c)) || IsOneOf(c, "_.@- *");
    static const std::pair<char32_t, char32_t> others[] = {// marks that can't be seen, signs, arrows, pictures
        {0x80, 0xA9}, {0x2000, 0x203E}, {0x2041, 0x2053}, {0x2055, 0x206F}, {0x2190, 0x2BFF}, {0xD800, 0xF8FF}, {0xFEFF, 0xFEFF},
        {0xFFF0, 0xFFFFFF}};
    return std::none_of(std::begin(others), std::end(others), [c](auto& range) { return c >= range.first && c <= range.second; });
}
// Chinese signs, Hiragana, Hangul and also digits count double: Bo7 is 4 wide.
static size_t WidthOf(char32_t c) {
    bool isWide = (c >= 0x4E00 && c <= 0x9FFF) || (c >= 0x3040 && c <= 0x309F) || (c >= 0xAC00 && c <= 0xD7AF);
    return isWide || (c >= '0' && c <= '9') ? 2 : 1;
}
Form Forms::Name(size_t width) {
    return TextForm(width, [=](auto& letters) {
        size_t sum = 0;
        for (auto c : letters) sum += WidthOf(c);
        // Comes before the test of the signs, so a name that is both too wide and has wrong signs
        // is refused as too long.
        CheckLength(sum, width);
        return std::all_of(letters.begin(), letters.end(), BelongsToName);
    }, true);
}
Form Forms::Key(size_t most) {
    return TextForm(most, [=](auto& letters) {
        // Beyond ASCII each letter counts as 3, whatever its real size: two plain letters and one
        // Chinese sign make 5.
        size_t bytes = 0;    // they fill lists
        for (auto c : letters) bytes += c < 0x80 ? 1 : 3;
        CheckLength(bytes, most);
        // Stricter than other texts: tabs and line breaks are out as well, and so are the signs
        // that would need care inside JSON or a tag.
        return std::none_of(letters.begin(), letters.end(), [](char32_t c) { return c < ' ' || IsOneOf(c, "\"\\<>"); });
    });
}
Form Forms::Code() {
    return TextForm(60, [](auto& letters) {
        constexpr size_t Count = 8;    // digits of what was drawn. A letter of the player follows, and the plan's place
        auto isCounted = [](char32_t c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'F'); };
        auto isPlain = [](char32_t c) { return c < 0x80 && isalnum(int(c)); };
        // Empty is allowed. Else 10 or 11 signs: eight hexadecimal digits with capital letters,
        // such as 0A1B2C3D, then two or three plain letters or digits.
        return letters.empty() || ((letters.size() == Count + 2 || letters.size() == Count + 3) &&
                                      std::all_of(letters.begin(), letters.begin() + Count, isCounted) &&
                                      std::all_of(letters.begin() + Count, letters.end(), isPlain));
    });
}
Form Forms::Picture(size_t bytes) {
    return {'t', [=](const json::value& value) -> optional<json::value> {
        if (!value.is_string()) return Nothing;
        // The length is checked before the loop, so a huge text isn't read through. What passes is
        // kept unchanged.
        CheckLength(value.get_string().size(), bytes);
        for (unsigned char c : value.get_string())
            if (!isalnum(c) && c != '+' && c != '/' && c != '=') return Nothing;
        return value;
    }};
}
Form Forms::OneOf(const vector<string>& texts) {
    // The texts are copied into the form, so the caller's list needn't live on. A number matches
    // if its text is in the list, and is kept as text.
    return {'t', [=](const json::value& value) -> optional<json::value> {
        if (value.is_structured() || std::find(texts.begin(), texts.end(), TextOf(value)) == texts.end()) return Nothing;
        return json::value(TextOf(value));
    }};
}

// ---- numbers, truths, dates

static optional<double> Number(const json::value& value) {
    if (value.is_number()) return value.to_number<double>();
    if (!value.is_string()) return Nothing;
    auto text = TextOf(value);    // the game sends some as text
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: 1e3 is 1000, but an empty text or 12 with a space behind it
    // gives nothing.
    return error == std::errc() && end == text.data() + text.size() ? optional(number) : Nothing;
}
Form Forms::Whole(int64_t least, int64_t most) {
    return {'i', [=](const json::value& value) -> optional<json::value> {
        auto number = Number(value);
        // NaN isn't equal to itself and fails at the second test. The range is checked before the
        // cast, which has no defined result for numbers that are too large.
        if (!number || *number != std::floor(*number) || *number < double(least) || *number > double(most)) return Nothing;
        return int64_t(*number);
    }};
}
Form Forms::Fraction(double least, double most) {
    return {'f', [=](const json::value& value) -> optional<json::value> {
        auto number = Number(value);
        // Written as a negated yes, so that NaN, for which both comparisons are false, is refused.
        if (!number || !(*number >= least && *number <= most)) return Nothing;
        return *number;
    }};
}
Form Forms::Digits(int64_t least, int64_t most) {
    return {'t', [whole = Whole(least, most)](const json::value& value) -> optional<json::value> {
        // Empty stays empty, whatever the range. Other numbers are written anew: 007 and 7.0 both
        // become 7.
        if (TextOf(value).empty()) return json::value("");
        auto number = whole.read(value);
        return number ? optional(json::value(std::to_string(number->get_int64()))) : Nothing;
    }};
}
Form Forms::Truth() {
    return {'b', [](const json::value& value) -> optional<json::value> {
        if (value.is_bool()) return value;
        // 0 and 1 pass for false and true, but not as text.
        if (value != 0 && value != 1) return Nothing;
        return json::value(value == 1);
    }};
}
Form Forms::Date() {
    return {'d', [](const json::value& value) -> optional<json::value> {
        auto text = TextOf(value);
        auto time = value.is_string() ? Clock::Read(text) : Nothing;
        if (!time) return Nothing;
        // A date with only these signs is kept letter by letter. One with a space or with +08:00
        // is written anew from the time that was read.
        bool isPlain = text.find_first_not_of("0123456789-:.TZ") == string::npos;    // else it has a zone, or is written oddly
        return json::value(isPlain ? text : Clock::Text(*time));
    }};
}

// ---- JSON

Form Forms::List(const Form& entry, size_t most) {
    return {'J', [=](const json::value& value) -> optional<json::value> {
        if (!value.is_array()) return Nothing;
        // Checked before any entry is read. After that, one entry that doesn't fit refuses the
        // whole list.
        CheckLength(value.get_array().size(), most);
        json::array all;
        for (auto& one : value.get_array()) {
            auto read = entry.read(one);
            if (!read) return Nothing;
            all.push_back(std::move(*read));
        }
        return all;
    }};
}
Form Forms::ByKey(const Form& entry, size_t most) {
    return {'J', [=, key = Key()](const json::value& value) -> optional<json::value> {
        if (!value.is_object()) return Nothing;
        CheckLength(value.get_object().size(), most);
        json::object all;
        for (auto& [name, one] : value.get_object()) {
            auto read = entry.read(one);
            // The names come from the player as well, so each must pass as a Key. It is tested but
            // kept as it was sent.
            if (!read || !key.read(json::value(name))) return Nothing;
            all[name] = std::move(*read);
        }
        return all;
    }};
}
Form Forms::Record(const vector<std::pair<const char*, Form>>& members) {
    // The vector is copied into the form, but its names are bare pointers: they must live as long
    // as the form, as literals do.
    return {'J', [=](const json::value& value) -> optional<json::value> {
        if (!value.is_object()) return Nothing;
        json::object all;
        for (auto& [name, one] : value.get_object()) {    // in the order in which they came
            auto known = std::find_if(members.begin(), members.end(), [&](auto& member) { return name == member.first; });
            // Unknown members are dropped without a refusal, and missing ones aren't noticed. A
            // known one that doesn't fit refuses the whole record.
            if (known == members.end()) continue;
            auto read = known->second.read(one);
            if (!read) return Nothing;
            all[name] = std::move(*read);
        }
        return all;
    }};
}
Form Forms::OrNone(const Form& form) {
    // Matters inside lists and records: for a whole column, Fit has let null through before it
    // calls read.
    return {form.kind, [=](const json::value& value) { return value.is_null() ? optional(value) : form.read(value); }};
}
// With this kind Fit expects the JSON as text, and parses it before form sees it.
Form Forms::Json(const Form& form) { return {'J', form.read}; }
/// Long, and nothing but letters, digits and a few signs: stars would spoil it.
static bool IsPicture(string_view text) {
    constexpr size_t Shortest = 2000;
    return text.size() > Shortest && std::all_of(text.begin(), text.end(),
                                         [](char c) { return isalnum(static_cast<unsigned char>(c)) || strchr("+/=-_:;,.", c); });
}
Form Forms::Plan(size_t bytes) {
    // The kind is t although the text holds JSON, so Fit doesn't write it anew and an untouched
    // plan keeps its exact text.
    return {'t', [=](const json::value& value) -> optional<json::value> {
        auto text = TextOf(value);
        CheckLength(text.size(), bytes);
        if (text.empty()) return json::value(text);
        auto plan = Limits::Parse(text);
        constexpr size_t MostMembers = 200;
        if (!plan || !(plan->is_null() || (plan->is_object() && plan->get_object().size() <= MostMembers))) return Nothing;
        bool isClean = true;
        if (plan->is_object())
            for (auto& [name, one] : plan->get_object()) {    // what it is called, and what its owner says about it
                // Only texts directly in the plan are cleaned; what lies deeper stays as it is.
                if (!one.is_string() || IsPicture(one.get_string())) continue;
                // The leading :: is needed, as Words alone would be the member of Forms.
                auto words = ::Words::Clean(TextOf(one));
                isClean &= words == TextOf(one);
                one = words;
            }
        // If no word was changed, the sent text is returned, not a new writing of it.
        return json::value(isClean ? text : Written(*plan));
    }};
}

static void Write(const json::value& value, string& text) {
    auto each = [&](auto& all, char open, char close, auto write) {
        text += open;
        bool isFirst = true;
        for (auto& one : all) {
            // The first entry has no comma before it; exchange clears the mark in the same step.
            if (!std::exchange(isFirst, false)) text += ',';
            write(one);
        }
        text += close;
    };
    if (value.is_array()) return each(value.get_array(), '[', ']', [&](auto& one) { Write(one, text); });
    if (value.is_object())
        return each(value.get_object(), '{', '}', [&](auto& one) {
            // The name goes through serialize, which adds the quotes and escapes.
            text += json::serialize(json::value(one.key())) + ':';
            Write(one.value(), text);
        });
    if (!value.is_double()) return void(text += json::serialize(value));
    // JSON has no infinity or NaN, so they become 0.
    auto number = std::isfinite(value.get_double()) ? value.get_double() : 0, size = std::abs(number);
    // 2.5 is written as 2.5, and 1e300 as 1e+300. Without the second form that one would need 301
    // digits and not fit into digits.
    bool isUsual = !number || (size > 1e-20 && size < 1e20);    // others would take hundreds of digits
    auto format = isUsual ? std::chars_format::fixed : std::chars_format::scientific;
    char digits[50];
    text.append(digits, std::to_chars(digits, digits + sizeof digits, number, format).ptr);
}
string Forms::Written(const json::value& value) {
    string text;
    Write(value, text);
    return text;
}

json::value Form::Fit(const json::value& value, const string& column) const {
    // Null stays null for each kind. A form without a function checks nothing, and the value
    // becomes text.
    if (value.is_null() || !read) return value.is_null() ? value : json::value(TextOf(value));
    optional<json::value> fitting;
    if (kind != 'J') fitting = read(value);
    else if (TextOf(value).empty()) return json::value("");
    else {
        auto parsed = Limits::Parse(TextOf(value));
        if (parsed) fitting = read(*parsed);
        // Stored as written from what was read, so members that a Record dropped don't reach the
        // table.
        if (fitting) fitting = json::value(Forms::Written(*fitting));
    }
    // Text that can't be parsed ends here, too, as fitting is still empty. The column's name is
    // cut to 64 bytes for the message.
    if (!fitting) throw Refusal("400", "数据格式不对：" + column.substr(0, 64));
    return *fitting;
}
