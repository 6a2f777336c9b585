/*
 * Keeps each value as one alternative of a variant and converts it only when it is read. The Set
 * overloads choose the alternative; the readers look for their own kind first and then try what
 * else can be converted. ToDecimal is the common fallback for flags and whole numbers, and it
 * throws when nothing fits. Lists and fields sit behind pointers to const, so copies of a Value
 * share them.
 */
#include "core/Core.h"

Value::Value() = default;
Value::Value(const Value&) = default;
// A list or fields value that was moved from keeps its kind but holds an empty pointer: assign to
// it before reading it again.
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

void Value::Set(bool value) { content = value; }
void Value::Set(long long value) { content = value; }
// A plain cast would give 0.10000000149, which does not equal the double 0.1.
void Value::Set(float value) { content = std::stod(Text(value)); }    // 0.1f is 0.1
void Value::Set(double value) { content = value; }
void Value::Set(string_view value) { content = string(value); }
void Value::Set(const DateTime& value) { content = value; }
void Value::Set(const Items& value) { content = std::make_shared<const Items>(value); }
void Value::Set(const Fields& value) { content = std::make_shared<const Fields>(value); }
void Value::Set(const Ref<Object>& value) { content = value; }

bool Value::IsText() const { return std::holds_alternative<string>(content); }
bool Value::IsNumber() const { return std::holds_alternative<long long>(content) || std::holds_alternative<double>(content); }
// Any other kind, null included, gives an empty list instead of an error.
Value::Items Value::ToItems() const {
    auto* items = std::get_if<std::shared_ptr<const Items>>(&content);
    return items ? **items : Items();
}
Value::Fields Value::ToFields() const {
    auto* fields = std::get_if<std::shared_ptr<const Fields>>(&content);
    return fields ? **fields : Fields();
}
Ref<Object> Value::ToObject() const {
    auto* object = std::get_if<Ref<Object>>(&content);
    return object ? *object : nullptr;
}

string Value::ToText() const {
    if (auto* text = std::get_if<string>(&content)) return *text;
    if (auto* flag = std::get_if<bool>(&content)) return Text(*flag);
    if (auto* number = std::get_if<long long>(&content)) return Text(*number);
    if (auto* number = std::get_if<double>(&content)) return Text(*number);
    if (auto* date = std::get_if<DateTime>(&content)) return date->ToIso();
    if (IsNull()) return "";
    return ToJson(*this);
}

// Text is compared without regard to case, and other text must be a number: "2" is true, "0" is
// false, "yes" throws.
bool Value::ToFlag() const {
    if (auto* flag = std::get_if<bool>(&content)) return *flag;
    if (auto* text = std::get_if<string>(&content)) {
        if (ToLower(*text) == "true") return true;
        if (text->empty() || ToLower(*text) == "false") return false;
    }
    return ToDecimal() != 0;
}

// Text is tried as a whole number first, because a double would turn "9007199254740993" into
// ...992. "7.9" fails there, goes through ToDecimal and is cut to 7.
long long Value::ToInteger() const {
    if (auto* number = std::get_if<long long>(&content)) return *number;
    if (auto* text = std::get_if<string>(&content))
        if (auto number = ParseNumber<long long>(*text)) return *number;
    const double value = ToDecimal();
    return value >= -9.3e18 && value <= 9.2e18 ? (long long)value : std::numeric_limits<long long>::min();
}

// Null and empty text count as 0 and a true flag as 1. Spaces around a number are trimmed; dates,
// lists, fields and objects throw.
double Value::ToDecimal() const {
    if (IsNull()) return 0;
    if (auto* number = std::get_if<double>(&content)) return *number;
    if (auto* number = std::get_if<long long>(&content)) return double(*number);
    if (auto* flag = std::get_if<bool>(&content)) return *flag;
    if (auto* text = std::get_if<string>(&content)) {
        if (text->empty()) return 0;
        if (auto number = ParseNumber<double>(Trim(*text))) return *number;
    }
    throw Error("\"{0}\" is no number", ToText());
}

DateTime Value::ToDate() const {
    if (IsNull()) return {};
    if (auto* date = std::get_if<DateTime>(&content)) return *date;
    if (auto* text = std::get_if<string>(&content))
        if (auto date = DateTime::Parse(*text)) return *date;
    throw Error("\"{0}\" is no date", ToText());
}

// Across kinds only numbers can be equal: 7 equals 7.0, but neither "7" nor true equals 1 or 7.
bool Value::operator==(const Value& other) const {
    if (content.index() != other.content.index()) return IsNumber() && other.IsNumber() && ToDecimal() == other.ToDecimal();
    // Compares the contents; comparing the variants would only compare the pointers.
    if (auto* items = std::get_if<std::shared_ptr<const Items>>(&content))
        return **items == *std::get<std::shared_ptr<const Items>>(other.content);
    if (auto* fields = std::get_if<std::shared_ptr<const Fields>>(&content))
        return **fields == *std::get<std::shared_ptr<const Fields>>(other.content);
    return content == other.content;
}
