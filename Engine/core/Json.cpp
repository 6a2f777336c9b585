/*
 * Writes described values as JSON and reads JSON back into them, guided by a ValueType whose kind
 * picks the branch. WriteJson runs a Writer, whose Write calls itself for fields, items and
 * entries and appends to one text. ReadJson parses the whole text first; then Read descends
 * through the parsed elements and the type side by side, and a chain of Place records tells an
 * error where it happened. Objects go through Class::AllFields in both directions, so a field that
 * is not saved is neither written nor read.
 */
#include "core/Core.h"
#include <simdjson.h>

DESCRIBE(UnreadJson, void, text);

using simdjson::dom::element;
using simdjson::dom::element_type;

namespace {

/// The objects that are being written, innermost last: none may contain itself.
struct Writer {
    void Write(const ValueType& type, const void* value);

private:
    template <class T> void Number(T number) {
        // The longest 64-bit number has 20 characters, sign included.
        char digits[32];
        text.append(digits, std::to_chars(digits, digits + sizeof(digits), number).ptr);
    }
    template <class T> void Decimal(T number) {
        // JSON has no numbers for NaN and infinity, so they go out as quoted text.
        if (!std::isfinite(number)) return Quoted(Text(number));
        // Fixed notation is longest for the tiniest doubles, with over 300 zeros behind the point
        // before some 17 digits: 400 is enough for them.
        char digits[400];
        // Without a point or an exponent it is a whole number, and readers refuse those of more than 64 bits
        const auto format = std::abs(number) < T(1e18) ? std::chars_format::fixed : std::chars_format::scientific;
        text.append(digits, std::to_chars(digits, digits + sizeof(digits), number, format).ptr);
    }
    /// So many quotation marks more, to be written over.
    char* Grow(size_t size) {
        // The pointer holds only until the text is appended to again, which may move it.
        const size_t place = text.size();
        text.append(size, '"');
        return text.data() + place;
    }
    /// As Class::Of, which many threads may ask: thousands of objects have few classes.
    const Class& ClassOf(const Object& object) {
        const std::type_info& info = typeid(object);
        // One of 32 slots, picked by the address of the type_info; the division drops low bits
        // that tend to be alike. Two classes that meet in one slot push each other out, which
        // costs another Class::Of but never gives a wrong class, since the address is compared.
        auto& [known, type] = classes[std::hash<const void*>()(&info) / 16 % classes.size()];
        if (known != &info) {
            known = &info;
            type = &Class::Of(info);
        }
        return *type;
    }
    void Integer(const ValueType& type, const void* value);
    void Quoted(string_view words);
    void Fields(const Class& type, const void* object);
    void Any(const Value& value);

public:
    // The caller's text. It is only appended to, so after an error it holds what was written until
    // then.
    string& text;
    std::vector<const void*> open;
    std::array<std::pair<const std::type_info*, const Class*>, 32> classes{};
};

void Writer::Quoted(string_view words) {
    static constexpr auto isPlain = [] {
        std::array<bool, 256> plain{};
        // Signs below 32, the quotation mark and the backslash need an escape. Bytes from 128 up
        // are parts of UTF-8 signs and pass unchanged.
        for (int i = 32; i < 256; ++i) plain[size_t(i)] = i != '"' && i != '\\';
        return plain;
    }();
    const size_t plain = size_t(
        std::find_if_not(words.begin(), words.end(), [](char sign) { return isPlain[(unsigned char)sign]; }) - words.begin());
    if (plain == words.size()) {    // nearly always: then one step instead of three
        // For "Calm", Grow adds six quotation marks and the four letters overwrite the middle
        // ones, so the outer two are in place already.
        std::memcpy(Grow(plain + 2) + 1, words.data(), plain);
        return;
    }
    text += '"';
    size_t start = 0;
    for (size_t i = 0; i < words.size(); ++i) {
        const auto sign = (unsigned char)words[i];
        if (isPlain[sign]) continue;
        // Copies the run of plain signs since the last escape in one go. For a"b this appends a,
        // then the escaped mark; b follows after the loop.
        text.append(words, start, i - start);
        start = i + 1;
        switch (sign) {
        case '"': text += "\\\""; break;
        case '\\': text += "\\\\"; break;
        case '\n': text += "\\n"; break;
        case '\r': text += "\\r"; break;
        case '\t': text += "\\t"; break;
        case '\b': text += "\\b"; break;
        case '\f': text += "\\f"; break;
        default: text += Format("\\u{0:x4}", int(sign));
        }
    }
    text.append(words, start);
    text += '"';
}

void Writer::Integer(const ValueType& type, const void* value) {
    // The argument only names the type T; its value is overwritten with the bytes of the field.
    auto as = [&]<class T>(T number) {
        std::memcpy(&number, value, sizeof(T));
        return number;
    };
    switch (type.size) {
    case 1: Number(type.isSigned ? int(as(int8_t())) : int(as(uint8_t()))); break;
    case 2: Number(type.isSigned ? int(as(int16_t())) : int(as(uint16_t()))); break;
    case 4:
        if (type.isSigned) Number(as(int32_t()));
        else Number(as(uint32_t()));
        break;
    default:
        if (type.isSigned) Number(as(int64_t()));
        else Number(as(uint64_t()));
        break;
    }
}

void Writer::Fields(const Class& type, const void* object) {
    text += '{';
    bool isFirst = true;
    for (auto* field : type.AllFields()) {
        // Left out with their names, while an item of such a kind in a list becomes null so that
        // the others keep their index.
        if (!field->isSaved || field->type->kind == ValueKind::Callback || field->type->kind == ValueKind::Opaque) continue;
        // Two quotation marks and a colon make three signs beside the name, a comma four: for Id
        // after another field that is six, ,"Id": in full. Only the comma and the colon are set by
        // hand, as Grow has supplied the marks. The name is copied without escapes, so it must not
        // need any.
        char* place = Grow(field->name.size() + (isFirst ? 3 : 4));
        if (!std::exchange(isFirst, false)) *place++ = ',';
        std::memcpy(place + 1, field->name.data(), field->name.size());
        place[field->name.size() + 2] = ':';
        if (field->offset >= 0) Write(*field->type, static_cast<const char*>(object) + field->offset);
        else {
            // A negative offset means that the value has no place in the object's memory, so the
            // field's read function fills a temporary one, which is written instead.
            auto value = field->type->Make();
            field->read(object, value.get());
            Write(*field->type, value.get());
        }
    }
    text += '}';
}

void Writer::Any(const Value& value) {
    // Contents held by a pointer are written as what they point to, the others as themselves.
    std::visit([&]<class T>(const T& content) {
        if constexpr (std::same_as<T, std::monostate>) text += "null";
        else if constexpr (std::same_as<T, string>) Quoted(content);
        else if constexpr (requires { *content.get(); })
            Write(TypeOf<std::remove_const_t<typename T::element_type>>(), content.get());
        else Write(TypeOf<T>(), &content);
    }, value.content);
}

void Writer::Write(const ValueType& type, const void* value) {
    switch (type.kind) {
    case ValueKind::Flag: text += *static_cast<const bool*>(value) ? "true" : "false"; break;
    case ValueKind::Integer: Integer(type, value); break;
    case ValueKind::Enumeration: Number(*static_cast<const int*>(value)); break;
    case ValueKind::Decimal:
        if (type.size == sizeof(float)) Decimal(*static_cast<const float*>(value));
        else Decimal(*static_cast<const double*>(value));
        break;
    case ValueKind::Text: Quoted(*static_cast<const string*>(value)); break;
    case ValueKind::Date: Quoted(static_cast<const DateTime*>(value)->ToIso()); break;
    case ValueKind::Any: Any(*static_cast<const Value*>(value)); break;
    case ValueKind::Reference: {
        const auto object = type.object(value);
        if (!object) {
            text += "null";
            break;
        }
        // Looks only at the objects around this one. An object that appears twice side by side is
        // written twice, as it was taken off the list in between; one that leads back to itself
        // would never end, so it throws.
        if (std::find(open.begin(), open.end(), object.pointer) != open.end())
            throw Error("a {0} contains itself", Class::Of(*object).name);
        open.push_back(object.pointer);
        // The object's actual class decides, so fields of a derived class are written too. Its
        // name is not, and Read makes an object of the declared class.
        Fields(ClassOf(*object), object.pointer);
        open.pop_back();
        break;
    }
    case ValueKind::Record:
        // Goes out unchanged, so it must be a JSON value already.
        if (*type.info == typeid(UnreadJson)) text += static_cast<const UnreadJson*>(value)->text;
        else Fields(type.Record(), value);
        break;
    case ValueKind::List: {
        text += '[';
        const int count = type.count(value);
        for (int i = 0; i < count; ++i) {
            if (i) text += ',';
            // The cast is only for the signature of item; nothing is changed here.
            Write(*type.element, type.item(const_cast<void*>(value), i));
        }
        text += ']';
        break;
    }
    case ValueKind::Dictionary: {
        // The callback captures nothing, so all it needs reaches it through the context pointer.
        struct Walk {
            Writer& writer;
            const ValueType& type;
            bool isFirst;
        } walk{*this, type, true};
        text += '{';
        type.walk(value, [](void* context, const void* key, const void* item) {
            auto& [writer, type, isFirst] = *static_cast<Walk*>(context);
            if (!std::exchange(isFirst, false)) writer.text += ',';
            // A JSON key must be a text. Other keys are printed, and Read parses them back with
            // the same key type.
            if (type.key->kind == ValueKind::Text) writer.Quoted(*static_cast<const string*>(key));
            else writer.Quoted(type.key->Print(key));
            writer.text += ':';
            writer.Write(*type.element, item);
        }, &walk);
        text += '}';
        break;
    }
    case ValueKind::Optional:
        if (type.count(value)) Write(*type.element, type.item(const_cast<void*>(value), 0));
        else text += "null";
        break;
    case ValueKind::Callback:
    case ValueKind::Opaque: text += "null"; break;
    }
}

/// Where the reader stands, for the message when something does not fit.
struct Place {
    // Points to a Place in a calling function, so a Place must not outlive the call that made it.
    const Place* outer = nullptr;
    string_view name = {};
    int index = -1;
    // Builds the path from the outside in: wells, then index 2, then depth gives wells[2].depth.
    // The outermost Place has neither name nor index and adds nothing.
    string ToText() const {
        string text = outer ? outer->ToText() : "";
        if (index >= 0) return text + Format("[{0}]", index);
        return name.empty() ? text : text + (text.empty() ? "" : ".") + string(name);
    }
};

[[noreturn]] void Refuse(const Place& place, string_view wanted, const element& given) {
    string text = simdjson::minify(given);
    // Keeps the message short when a whole object or list stands where a number was wanted.
    if (text.size() > 40) text = Utf16Cut(text, 0, 40) + "…";
    const string where = place.ToText();
    throw Error("{0}{1}{2} is no {3}", where, where.empty() ? "" : ": ", text, wanted);
}

Value ReadAny(const element& json) {
    switch (json.type()) {
    case element_type::BOOL: return bool(json);
    case element_type::INT64: return (long long)int64_t(json);
    // simdjson uses this type only for numbers beyond the signed range. As a double they are
    // rounded: 18446744073709551615 becomes 18446744073709551616.
    case element_type::UINT64: return double(uint64_t(json));
    case element_type::DOUBLE: return double(json);
    case element_type::STRING: return string_view(json);
    case element_type::ARRAY: {
        Value::Items items;
        for (auto item : simdjson::dom::array(json)) items.Add(ReadAny(item));
        return items;
    }
    case element_type::OBJECT: {
        Value::Fields fields;
        for (auto [key, item] : simdjson::dom::object(json)) fields[string(key)] = ReadAny(item);
        return fields;
    }
    default: return {};
    }
}

// Declared ahead because ReadFields and Read call each other.
void Read(const element& json, const ValueType& type, void* value, const Place& place);

bool EqualIgnoringCase(string_view a, string_view b) {
    return a.size() == b.size() && std::equal(a.begin(), a.end(), b.begin(), [](char x, char y) {
        return std::tolower((unsigned char)x) == std::tolower((unsigned char)y);
    });
}

// Fills an object that exists already: fields the text does not mention keep their values, and
// keys that match no field are skipped. A key that comes twice is read twice, so the later one is
// applied last.
void ReadFields(const element& json, const Class& type, void* object, const Place& place) {
    if (!json.is_object()) Refuse(place, type.name, json);
    auto& fields = type.AllFields();
    int next = 0;    // texts that we wrote have our order
    for (auto [key, item] : simdjson::dom::object(json)) {
        // Tries the field after the last match first, which makes texts in our order cost one
        // comparison per key. With fields A, B and C and a text of A and C, the guess after A is
        // B; the search then finds C and goes on behind it. The exact search runs through all
        // fields before case is ignored, so fields that differ only in case are kept apart.
        int found = next < fields.Count() && fields[next]->name == key ? next : -1;
        for (int i = 0; found < 0 && i < fields.Count(); ++i)
            if (fields[i]->name == key) found = i;
        for (int i = 0; found < 0 && i < fields.Count(); ++i)
            if (EqualIgnoringCase(fields[i]->name, key)) found = i;
        if (found < 0) continue;
        next = found + 1;
        auto& field = *fields[found];
        if (!field.isSaved) continue;
        const Place inner{&place, key};
        if (field.offset >= 0) Read(item, *field.type, static_cast<char*>(object) + field.offset, inner);
        else if (field.write) {
            // The field's write function gets a finished value, and is not called when reading it
            // fails. A field with neither an offset nor such a function is passed over.
            auto given = field.type->Make();
            Read(item, *field.type, given.get(), inner);
            field.write(object, given.get());
        }
    }
}

// Copies the first bytes of the number, which on a little-endian machine are the low ones. The
// caller checks the range first, or high bits would be lost without notice.
template <class T> void Store(const ValueType& type, void* value, T number) { std::memcpy(value, &number, type.size); }

// Takes 3.0 and flags as whole numbers but refuses 3.5. The limit of 9.2e18 for doubles lies just
// below 2 to the power of 63, so the conversion cannot overflow. A text is left to Parse, which
// stores the value itself; hence the return without Store.
void ReadInteger(const element& json, const ValueType& type, void* value, const Place& place) {
    const int bits = int(type.size) * 8;
    long long number = 0;
    if (json.is_int64()) number = int64_t(json);
    else if (json.is_uint64() && bits == 64 && !type.isSigned) return Store(type, value, uint64_t(json));
    else if (json.is_double() && double(json) == std::trunc(double(json)) && std::abs(double(json)) < 9.2e18)
        number = (long long)double(json);
    else if (json.is_bool()) number = bool(json);
    else if (json.is_string() && type.Parse(value, string_view(json))) return;
    else Refuse(place, "whole number", json);
    // For a signed type of 8 bits this allows -128 to 127, for an unsigned one 0 to 255. Types of
    // 64 bits are left out, since shifting by 64 is undefined.
    if (bits < 64 &&
        (type.isSigned ? number < -(1LL << (bits - 1)) || number >= 1LL << (bits - 1) : number < 0 || number >= 1LL << bits))
        Refuse(place, Format("number of {0} bits", bits), json);
    Store(type, value, number);
}

void Read(const element& json, const ValueType& type, void* value, const Place& place) {
    switch (type.kind) {
    case ValueKind::Flag:
        if (json.is_bool()) *static_cast<bool*>(value) = bool(json);
        else if (json.is_int64()) *static_cast<bool*>(value) = int64_t(json) != 0;
        else if (!json.is_string() || !type.Parse(value, string_view(json))) Refuse(place, "flag", json);
        break;
    case ValueKind::Integer:
    case ValueKind::Enumeration: ReadInteger(json, type, value, place); break;
    case ValueKind::Decimal: {
        // NaN and the infinities arrive as texts and are recognized before Parse is asked. Parse
        // fills the value itself, so that branch leaves at once and number is not stored over it.
        double number = 0;
        if (json.is_number()) number = json.is_int64() ? double(int64_t(json)) : double(json);
        else if (json.is_string() && string_view(json) == "NaN") number = std::nan("");
        else if (json.is_string() && EndsWith(string_view(json), "Infinity"))
            number = string_view(json).starts_with('-') ? -INFINITY : INFINITY;
        else if (json.is_string() && type.Parse(value, string_view(json))) break;
        else Refuse(place, "number", json);
        if (type.size == sizeof(float)) *static_cast<float*>(value) = float(number);
        else *static_cast<double*>(value) = number;
        break;
    }
    case ValueKind::Text:
        // Null empties the text, and numbers and flags become their text; only objects and lists
        // are refused.
        if (json.is_string()) *static_cast<string*>(value) = string_view(json);
        else if (json.is_null()) static_cast<string*>(value)->clear();
        else if (json.is_object() || json.is_array()) Refuse(place, "text", json);
        else *static_cast<string*>(value) = ReadAny(json).ToText();
        break;
    case ValueKind::Date:
        if (json.is_null()) *static_cast<DateTime*>(value) = {};
        else if (!json.is_string() || !type.Parse(value, string_view(json))) Refuse(place, "date", json);
        break;
    case ValueKind::Any: *static_cast<Value*>(value) = ReadAny(json); break;
    case ValueKind::Reference: {
        if (json.is_null()) {
            type.assign(value, nullptr);
            break;
        }
        auto& wanted = type.Record();
        if (!wanted.make) throw Error("{0}: no {1} can be made from a text", place.ToText(), wanted.name);
        // A new object is filled and assigned only when complete. If a field does not fit, the
        // reference still has its old object, whereas a record is read in place and may be left
        // half filled.
        auto object = wanted.make();
        ReadFields(json, wanted, object.pointer, place);
        type.assign(value, object);
        break;
    }
    case ValueKind::Record:
        // Keeps this part as compact JSON without interpreting it, ready to be written again or
        // read later.
        if (*type.info == typeid(UnreadJson)) static_cast<UnreadJson*>(value)->text = simdjson::minify(json);
        else ReadFields(json, type.Record(), value, place);
        break;
    case ValueKind::List: {
        // The old items go before the kind of the element is checked, so a refused text leaves the
        // list empty. Null counts as an empty list.
        type.clear(value);
        if (json.is_null()) break;
        if (!json.is_array()) Refuse(place, "list", json);
        int index = 0;
        // Each item is read straight into the place that add has just made for it, and its index
        // goes into the path for errors.
        for (auto item : simdjson::dom::array(json)) Read(item, *type.element, type.add(value), Place{&place, {}, index++});
        break;
    }
    case ValueKind::Dictionary:
        type.clear(value);
        if (json.is_null()) break;
        if (!json.is_object()) Refuse(place, "dictionary", json);
        for (auto [name, item] : simdjson::dom::object(json)) {
            const Place inner{&place, name};
            if (type.key->kind == ValueKind::Text) {
                const string key(name);
                Read(item, *type.element, type.put(value, &key), inner);
            } else {
                // Keys that are no texts are parsed from the name into a temporary key, and put
                // then gives the place for the item.
                auto key = type.key->Make();
                if (!type.key->Parse(key.get(), name))
                    throw Error("{0} is no key of the kind {1}", inner.ToText(), type.key->name);
                Read(item, *type.element, type.put(value, key.get()), inner);
            }
        }
        break;
    case ValueKind::Optional:
        // The item gets the same Place, because an optional adds no step to the path.
        if (json.is_null()) type.clear(value);
        else Read(json, *type.element, type.add(value), place);
        break;
    case ValueKind::Callback:
    case ValueKind::Opaque: break;
    }
}

}    // namespace

// The Writer lives for this one call, so its open objects and its remembered classes start out
// empty.
void Core::WriteJson(string& text, const ValueType& type, const void* value) { Writer{text, {}}.Write(type, value); }

void Core::ReadJson(string_view text, const ValueType& type, void* value) {
    static thread_local bool isParserBusy = false;    // a setter may read another text
    static thread_local simdjson::dom::parser kept;
    simdjson::dom::parser spare;
    // Only the outermost call on a thread uses the kept parser, whose memory is reused from text
    // to text. A call from within a setter gets the spare one: parsing again with the kept one
    // would invalidate the elements that the outer call is still reading.
    const bool usesKept = !std::exchange(isParserBusy, true);
    // Clears the mark on errors too. Only the call that set it may do so, or a nested call would
    // free the parser while the outer one still needs it.
    struct Free {
        bool frees;
        ~Free() {
            if (frees) isParserBusy = false;
        }
    } free{usesKept};
    element json;
    // The element refers to memory of its parser, so both parsers are declared where they outlive
    // Read.
    const auto problem = (usesKept ? kept : spare).parse(text.data(), text.size()).get(json);
    if (problem) throw Error("this is no valid JSON ({0}): {1}", simdjson::error_message(problem), Utf16Cut(text, 0, 60));
    Read(json, type, value, {});
}
