#include "Tolve/wire/JsonUtilities.h"
#include "Tolve/objects/ObjectState.h"

namespace {

constexpr int MostLevels = 1000;    // a reply of brackets alone must not overflow the stack

/// Reads a text once, from front to back. An entry that is cut off before its value is left out; anything else that
/// doesn't fit throws.
struct JsonStringParser {
    explicit JsonStringParser(string_view text) : text(text) {}
    Value ReadAll() {
        const bool isWhole = text.starts_with('{') || text.starts_with('[');
        auto value = ParseValue();
        if (!isWhole || !value || place != text.size()) Refuse();
        return *value;
    }

private:
    [[noreturn]] void Refuse() const { throw Error("this is no JSON from byte {0} on", place); }
    char Next() const { return place < text.size() ? text[place] : '\0'; }
    bool IsDigit() const { return Next() >= '0' && Next() <= '9'; }
    void SkipBlanks() { place = std::min(text.find_first_not_of(" \t\n\r", place), text.size()); }
    bool Accept(string_view word) {
        SkipBlanks();
        if (!text.substr(place).starts_with(word)) return false;
        place += word.size();
        SkipBlanks();
        return true;
    }

    /// None: no value begins here.
    optional<Value> ParseValue() {
        if (Accept("{")) return Inside(&JsonStringParser::ParseObject, "}");
        if (Accept("[")) return Inside(&JsonStringParser::ParseArray, "]");
        if (Accept("false")) return Value(false);
        if (Accept("true")) return Value(true);
        if (Accept("null")) return Value();
        if (Next() == '"') return Value(ParseString());
        return ParseNumber();
    }
    Value Inside(Value (JsonStringParser::*read)(), string_view end) {
        if (++levels > MostLevels) Refuse();
        Value value = (this->*read)();
        if (!Accept(end)) Refuse();
        --levels;
        return value;
    }
    Value ParseObject() {
        Value::Fields fields;
        do {
            if (Next() != '"') break;
            const string key = ParseString();
            if (!Accept(":")) break;
            auto value = ParseValue();
            if (!value) break;
            fields[key] = std::move(*value);
        } while (Accept(","));
        return fields;
    }
    Value ParseArray() {
        Value::Items items;
        do {
            auto value = ParseValue();
            if (!value) break;
            items.Add(std::move(*value));
        } while (Accept(","));
        return items;
    }

    optional<Value> ParseNumber() {
        const size_t start = place;
        auto digits = [&] {
            const size_t first = place;
            while (IsDigit()) ++place;
            return place > first;
        };
        if (Next() == '-') ++place;
        if (Next() == '0') ++place;
        else if (!digits()) {
            place = start;
            return {};
        }
        const size_t whole = place;
        if (Next() == '.') {
            ++place;
            if (!digits()) place = whole;
        }
        const size_t broken = place;
        if (Next() == 'e' || Next() == 'E') {
            ++place;
            if (Next() == '+' || Next() == '-') ++place;
            if (!digits()) place = broken;
        }
        const string_view number = text.substr(start, place - start);
        if (place == whole)
            if (auto value = ::ParseNumber<long long>(number)) return Value(*value);
        if (auto value = ::ParseNumber<double>(number)) return Value(*value);
        Refuse();    // too large for any
    }

    string ParseString() {
        string read;
        ++place;
        for (; Next() != '"'; ++place) {
            if (place >= text.size()) Refuse();
            if (Next() != '\\') {
                read += Next();
                continue;
            }
            ++place;
            static constexpr string_view signs = "\"\\/bfnrt", meant = "\"\\/\b\f\n\r\t";
            if (const size_t found = signs.find(Next()); found != string_view::npos) read += meant[found];
            else if (Next() == 'u') read += FromCharacters(std::u32string(1, ReadCode()));
            else Refuse();
        }
        ++place;
        return read;
    }
    /// The character of \u and four digits; one beyond U+FFFF takes two of them.
    char32_t ReadCode() {
        const char32_t first = ReadUnit();
        const bool isHigh = first >= 0xD800 && first < 0xDC00, isLow = first >= 0xDC00 && first < 0xE000;
        if (isHigh && text.substr(place + 1).starts_with("\\u")) {
            const size_t here = place;
            place += 2;
            const char32_t second = ReadUnit();
            if (second >= 0xDC00 && second < 0xE000) return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
            place = here;
        }
        return isHigh || isLow ? U'\uFFFD' : first;    // half a character
    }
    char32_t ReadUnit() {
        const string_view digits = text.substr(std::min(place + 1, text.size()), 4);
        unsigned unit = 0;
        const auto [end, problem] = std::from_chars(digits.data(), digits.data() + digits.size(), unit, 16);
        if (problem != std::errc() || end != digits.data() + 4) Refuse();
        place += 4;
        return unit;
    }

    const string_view text;
    size_t place = 0;
    int levels = 0;
};

/// What a page says, if it says it in plain words.
string ExtractTextFromHtml(const string& html) {
    const string lower = ToLower(html);
    const size_t start = lower.find("<pre>"), end = lower.find("</pre>");
    if (start == string::npos || end == string::npos) return html;
    return end < start + 5 ? "Unable to extract meaningful content from HTML." : Trim(html.substr(start + 5, end - start - 5));
}

}    // namespace

Value JsonUtilities::Parse(const string& input) {
    const string text = Trim(input);
    if (text.empty()) return Value::Fields();
    try {
        return JsonStringParser{text}.ReadAll();
    } catch (const std::exception&) {}
    const string start = ToLower(text.substr(0, 14));
    if (!start.starts_with("<!doctype html") && !start.starts_with("<html"))
        throw Error("Input data is neither valid JSON nor recognizable HTML.");
    return Value::Fields{{"error", "Non-JSON response"}, {"type", "HTML"}, {"content", ExtractTextFromHtml(text)}};
}

string JsonUtilities::Encode(const Value& value) {
    auto joined = [](const auto& entries, const auto& encode) {
        string text;
        for (auto& entry : entries) text += (text.empty() ? "" : ",") + encode(entry);
        return text;
    };
    if (auto* fields = std::get_if<std::shared_ptr<const Value::Fields>>(&value.content))
        return "{" + joined(**fields, [](auto& entry) { return ToJson(entry.first) + ":" + Encode(entry.second); }) + "}";
    if (auto* items = std::get_if<std::shared_ptr<const Value::Items>>(&value.content))
        return "[" + joined(**items, [](auto& item) { return Encode(item); }) + "]";
    if (std::holds_alternative<DateTime>(value.content)) return "null";
    if (!std::holds_alternative<Ref<Object>>(value.content)) return ToJson(value);
    const auto state = value.To<Ref<MutableObjectState>>();
    if (!state) return "null";
    auto named = [](const string& name) { return name.empty() ? Value() : Value(name); };
    return Encode(Value::Fields{{"ObjectId", named(state->ObjectId)}, {"ClassName", named(state->ClassName)}, {"CreatedAt", {}},
        {"UpdatedAt", {}}, {"ServerData", state->ServerData}});
}
