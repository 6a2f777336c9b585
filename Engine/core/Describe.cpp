/*
 * Registers the basic value types, Entity and Component by name, and turns values of a type known
 * only at run time into text and back. Parse and Print switch on the kind; Parse calls itself for
 * the fields of a record and the elements of a list or optional, while Print leaves compound
 * values to the JSON writer. Make supplies an empty value on the heap to fill.
 */
#include "core/Core.h"

DESCRIBE(Vector2, void, x, y);
DESCRIBE(Vector3, void, x, y, z);
DESCRIBE(Vector4, void, x, y, z, w);
DESCRIBE(Color, void, r, g, b, a);
DESCRIBE(Rect, void, x, y, width, height);
DESCRIBE(Entity, Object, name, tag, layer, localPosition, localRotation, localScale);
DESCRIBE(Component, Object, (Enabled));

std::shared_ptr<void> ValueType::Make() const {
    if (!construct) throw Error("{0} can't be made without values", name);
    void* value = ::operator new(size);
    construct(value);
    // A pointer to void doesn't know how to destroy its value, so the deleter carries its own copy
    // of destroy and needs no ValueType later.
    return std::shared_ptr<void>(value, [destroy = destroy](void* made) {
        destroy(made);
        ::operator delete(made);
    });
}

static bool ParseInteger(const ValueType& type, void* value, string_view text) {
    auto number = ParseNumber<long long>(text);
    if (!number) return false;
    const int bits = int(type.size) * 8;
    if (bits < 64) {
        // A signed byte gets 127 and a floor of -128, an unsigned one 255 and 0. Shifting by 64
        // would be undefined, hence the test for narrower types.
        const long long most = type.isSigned ? (1LL << (bits - 1)) - 1 : (1LL << bits) - 1;
        if (*number > most || *number < (type.isSigned ? -most - 1 : 0)) return false;
    }
    std::memcpy(value, &*number, type.size);    // the low bytes come first on all machines we play on
    return true;
}

bool ValueType::Parse(void* value, string_view text) const {
    const string trimmed = Trim(text);
    // Writes only on success, so a text that fails leaves the old value.
    auto take = [&]<class T>(optional<T> parsed) {
        if (parsed) *static_cast<T*>(value) = *parsed;
        return parsed.has_value();
    };
    switch (kind) {
    // Keeps blanks at the ends, which the other kinds mostly lose through trimming.
    case ValueKind::Text: *static_cast<string*>(value) = text; return true;
    case ValueKind::Flag: {
        const string word = ToLower(trimmed);
        *static_cast<bool*>(value) = word == "true" || word == "1";
        return word == "true" || word == "false" || word == "1" || word == "0";
    }
    case ValueKind::Integer: return ParseInteger(*this, value, trimmed);
    case ValueKind::Decimal:
        return size == sizeof(float) ? take(ParseNumber<float>(trimmed)) : take(ParseNumber<double>(trimmed));
    case ValueKind::Enumeration: {
        int all = 0;
        for (auto& part : Split(trimmed, "|")) {    // flags: "Fish|Rare"
            auto member = members->Find(Trim(part));
            if (!member) return false;
            // Names with the values 1 and 4 give 5; nothing is stored until all names are known.
            all |= *member;
        }
        *static_cast<int*>(value) = all;
        return true;
    }
    case ValueKind::Date: return take(DateTime::Parse(trimmed));
    case ValueKind::Any: *static_cast<Value*>(value) = Value(text); return true;
    case ValueKind::Optional: return element->Parse(add(value), text);
    case ValueKind::Record: {
        // These forms must be tried before the general one, which would split them into fields.
        if (*info == typeid(Color) && trimmed.starts_with('#')) return take(Color::Parse(trimmed));
        if (*info == typeid(Curve)) return take(Curve::Parse(trimmed));
        if (*info == typeid(Gradient)) return take(Gradient::Parse(trimmed));
        auto parts = Split(Replace(trimmed, ",", " "), " ", true);
        auto& fields = Record().AllFields();
        const bool isOneForAll = parts.size() == 1 && (*info == typeid(Vector2) || *info == typeid(Vector3));
        if (fields.IsEmpty() || parts.empty() || parts.size() > fields.size()) return false;
        // "2" fills a Vector3 as 2 2 2 and "1 2" as 1 2 0; other records need one part per field.
        if (!isOneForAll && parts.size() < fields.size() && !(*info == typeid(Vector3) && parts.size() == 2)) return false;
        for (size_t i = 0; i < fields.size(); ++i) {
            const string_view part = i < parts.size() ? string_view(parts[i])
                                     : isOneForAll    ? string_view(parts[0])
                                                      : string_view("0");
            // A negative offset gives no place in the record to write to.
            if (fields[int(i)]->offset < 0 ||
                !fields[int(i)]->type->Parse(static_cast<char*>(value) + fields[int(i)]->offset, part))
                return false;
        }
        return true;
    }
    case ValueKind::List: {
        // Old items go first, and after a failure those already read remain.
        clear(value);
        // A semicolon anywhere takes precedence, so elements may contain commas: "1,2;3,4" is two
        // Vector2.
        for (auto& part : Split(trimmed, trimmed.find(';') != string::npos ? ";" : ",", true))
            if (!element->Parse(add(value), Trim(part))) return false;
        return true;
    }
    // References, dictionaries, callbacks and opaque values can't be read from a text.
    default: return false;
    }
}

string ValueType::Print(const void* value) const {
    switch (kind) {
    case ValueKind::Text: return *static_cast<const string*>(value);
    case ValueKind::Enumeration: return Core::EnumText(*members, *static_cast<const int*>(value));
    case ValueKind::Flag: return Text(*static_cast<const bool*>(value));
    case ValueKind::Date: return static_cast<const DateTime*>(value)->ToIso();
    case ValueKind::Any: return static_cast<const Value*>(value)->ToText();
    case ValueKind::Reference: return Core::DescribeObject(object(value).pointer);
    case ValueKind::Callback:
    case ValueKind::Opaque: return name;
    // Numbers, records, lists, dictionaries and optionals.
    default: {
        string text;
        Core::WriteJson(text, *this, value);
        return text;
    }
    }
}
