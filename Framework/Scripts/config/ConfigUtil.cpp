/*
 * Turns the text of a table cell into lists, colours, vectors and records, and back again. SplitEx
 * does the splitting for lists and values and keeps groups in braces whole, which is what lets
 * records and lists nest. ReadCell picks the notation by the type of the value and calls itself
 * for the elements of a list. A BaseKeyData splits its cell in Init, then fills its described
 * fields by their order, and writes them in that same order.
 */
#include "config/ConfigUtil.h"

DESCRIBE(BaseKeyData, Object);

List<string> ConfigUtil::SplitEx(string_view text, char separator, bool leaveOutEmpty) {
    List<string> pieces;
    if (text.empty()) return pieces;
    int depth = 0;
    size_t start = 0;
    // Runs one step past the end, so that the end closes the last piece as a separator would.
    for (size_t i = 0; i <= text.size(); ++i) {
        if (i < text.size()) {
            if (text[i] == '{') ++depth;
            else if (text[i] == '}') --depth;
            // Inside braces a separator is plain text: "a;{b;c};;d" gives "a", "{b;c}" and "d"
            // when empty pieces are left out. The braces stay on the piece, and GetString takes
            // them off later.
            if (text[i] != separator || depth > 0) continue;
        }
        if (i > start || !leaveOutEmpty) pieces.Add(string(text.substr(start, i - start)));
        start = i + 1;
    }
    return pieces;
}

List<string> ConfigUtil::Parser2Hash(string_view cell) {
    List<string> result;
    for (auto& text : Parser2List(cell)) result.AddOnce(text);
    return result;
}
List<string> ConfigUtil::ParserValueList(string_view cell, ParserType type) {
    return type == ParserType::normal     ? ParserValueList(cell)
           : type == ParserType::subValue ? ParserSubValueList(cell)
                                          : List<string>();
}
// The empty text gives one empty value here, whereas SplitEx gives none.
List<string> ConfigUtil::ParserSubValueList(string_view cell) { return Split(cell, "$"); }

Color ConfigUtil::ParserToColor(string_view cell) {
    if (cell.empty()) return {};
    string hex = cell.starts_with('#') ? string(cell) : "#" + string(cell);
    // The sizes count the "#": "F00" has become "#F00", size 4, and turns into "#FF0000".
    if (hex.size() == 4 || hex.size() == 5) {    // #rgb and #rgba: each digit counts twice
        string twice = "#";
        for (char digit : hex.substr(1)) twice += string(2, digit);
        hex = twice;
    }
    if (auto color = Color::Parse(hex)) return *color;
    LogError("无法解析颜色字符串: {0}", hex);
    return {};
}
Vector3 ConfigUtil::Parser2Vector3(string_view cell) {
    auto values = ParserValueList(cell);
    // A single number is not taken as x: "2" gives the zero vector, "2#3" gives (2, 3, 0).
    if (values.Count() < 2) return Vector3(0);
    return {ToFloat(values[0]), ToFloat(values[1]), values.Count() > 2 ? ToFloat(values[2]) : 0.0f};
}
void ConfigUtil::InitKeyData(Ref<BaseKeyData> record, const string& cell) { record->Init(cell); }

// The casts matter because isspace is undefined for negative values, which bytes outside ASCII can
// be where char is signed.
static string_view Trimmed(string_view text) {
    while (!text.empty() && std::isspace((unsigned char)text.front())) text.remove_prefix(1);
    while (!text.empty() && std::isspace((unsigned char)text.back())) text.remove_suffix(1);
    return text;
}
int ConfigUtil::ToInt(string_view text) { return ParseNumber<int>(Trimmed(text)).value_or(0); }
float ConfigUtil::ToFloat(string_view text) { return ParseNumber<float>(Trimmed(text)).value_or(0.0f); }
bool ConfigUtil::ToBool(string_view text) { return !text.empty() && text != "0" && ToLower(text) != "false"; }

bool ConfigUtil::ReadCell(const ValueType& type, void* value, const string& cell) {
    if (type.kind == ValueKind::List) {
        bool isRead = true;
        // Without this, a second read would append to the old elements; an empty cell gives an
        // empty list.
        type.clear(value);
        // &= does not stop at a failure, so the later pieces are still read and keep their places.
        for (auto& piece : Parser2List(cell)) isRead &= ReadCell(*type.element, type.add(value), piece);
        return isRead;
    }
    if (type.kind == ValueKind::Reference) {    // a record; an empty cell gives an empty one
        auto record = Cast<BaseKeyData>(type.Record().make());
        // Init returns nothing, so a field inside the record that does not read goes unreported
        // here.
        record->Init(cell);
        return type.assign(value, record);
    }
    if (*type.info == typeid(Color)) {
        *static_cast<Color*>(value) = ParserToColor(cell);
        // Counts as read even when the colour is wrong, as ParserToColor has already logged that.
        return true;
    }
    // An empty cell is no error and leaves the value as it was.
    return cell.empty() || type.Parse(value, cell);
}

string ConfigUtil::ValueListToText(const List<string>& values, ParserType type) {
    if (type == ParserType::subValue) return SubValueListToText(values);
    if (type != ParserType::normal) return {};
    // A value that is itself a list gets braces, so "a;b" becomes "{a;b}" and a list around the
    // record does not cut it. One already in braces is a single piece and is not wrapped twice.
    return Join(values.Select([](auto& value) { return Parser2List(value).Count() > 1 ? "{" + value + "}" : value; }), "#");
}
string ConfigUtil::KeyDataToText(Ref<BaseKeyData> record, ParserType type) { return record->GetTableStringData(type); }

void BaseKeyData::Init(const string& text, ParserType type) {
    _text = text;
    _parserType = type;
    // The order matters: OnRead takes its texts from _values, and OnInit may rely on the fields
    // that OnRead has filled.
    _values = ConfigUtil::ParserValueList(text, type);
    OnRead();
    OnInit(_values);
}
string BaseKeyData::GetString(int index) const {
    if (!HasData(index)) return {};
    auto& value = _values[index];
    return value.size() >= 2 && value.starts_with('{') && value.ends_with('}') ? value.substr(1, value.size() - 2) : value;
}
// Reading and writing both walk the fields through here, which keeps a value's place the same in
// both directions.
template <class F> static void EachField(const BaseKeyData& record, F visit) {
    auto& type = Class::Of(record);
    if (type.isDescribed)
        for (auto* field : type.AllFields())
            if (field->isSaved && field->offset >= 0) visit(*field->type, field->offset);
}
void BaseKeyData::OnRead() {
    int index = 0;
    EachField(*this, [&](const ValueType& type, int offset) {
        void* value = reinterpret_cast<char*>(this) + offset;
        // Past the last value this is empty. So "1001#5" read into three number fields sets two
        // and leaves the third at its default, while a missing flag becomes false and a missing
        // list is cleared.
        const string text = GetString(index++);
        if (type.kind == ValueKind::Flag) *static_cast<bool*>(value) = ConfigUtil::ToBool(text);
        else ConfigUtil::ReadCell(type, value, string(Trimmed(text)));
    });
}
void BaseKeyData::OnWrite() {
    const auto own = GetValues();
    for (auto& value : own) WriteData(value);
    // The described fields are written only when GetValues gives nothing, so a value is not
    // written twice.
    if (own.IsEmpty())
        EachField(*this, [&](const ValueType& type, int offset) {
            const void* value = reinterpret_cast<const char*>(this) + offset;
            Write(type.kind == ValueKind::Flag ? *static_cast<const bool*>(value) ? "1" : "0" : type.Print(value));
        });
}
string BaseKeyData::GetTableStringData(ParserType type) {
    // Opens the buffer that Write adds to; while it is closed, Write drops what it gets, so
    // OnWrite has no effect outside this method.
    _tempStrings.emplace();
    OnWrite();
    const auto written = *std::exchange(_tempStrings, std::nullopt);
    // A record that wrote nothing gives back the text it was read from.
    return written.IsEmpty() ? _text : ConfigUtil::ValueListToText(written, type);
}
