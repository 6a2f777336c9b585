#pragma once

/// How the values of a record in a cell are parted: by "#", or by "$" inside another record.
ENUM(ParserType, normal, subValue, normalSub);

/// The notations of table cells. Nothing here fails: what does not read is 0, the empty text or the first member.
/// A group in braces stays whole: "a;{b;c}" is a list of two.
struct ConfigUtil {
    static List<string> SplitEx(string_view text, char separator, bool leaveOutEmpty);

    static List<string> Parser2List(string_view cell) { return SplitEx(cell, ';', true); }
    static List<string> Parser2Array(string_view cell) { return Parser2List(cell); }
    static List<string> Parser2Hash(string_view cell);    // each text once
    static List<int> Parser2IntList(string_view cell) {
        return Parser2List(cell).Select([](auto& piece) { return ToInt(piece); });
    }
    static List<float> Parser2FloatList(string_view cell) {
        return Parser2List(cell).Select([](auto& piece) { return ToFloat(piece); });
    }
    template <class E> static List<E> Parser2EnumList(string_view cell) {
        return Parser2List(cell).Select([](auto& piece) { return ToStringEnum<E>(piece); });
    }
    static List<string> ParserValueList(string_view cell) { return SplitEx(cell, '#', false); }
    static List<string> ParserValueList(string_view cell, ParserType type);
    static List<string> ParserSubValueList(string_view cell);
    static List<string> ParserValueListByChar(string_view cell, char mark) { return SplitEx(cell, mark, false); }
    static Color ParserToColor(string_view cell);
    static Vector3 Parser2Vector3(string_view cell);

    // A record, and a list of them. T comes from BaseKeyData
    template <class T> static Ref<T> ParserToKeyData(const string& cell, ParserType type = ParserType::normal) {
        auto record = New<T>();
        record->Init(cell, type);
        return record;
    }
    template <class T> static Ref<T> ParserToKeyData(const List<string>& values) {
        return ParserToKeyData<T>(ValueListToText(values));
    }
    template <class T> static List<Ref<T>> ParserToKeyDatas(string_view cell, ParserType type = ParserType::normal) {
        return Parser2List(cell).Select([&](auto& piece) { return ParserToKeyData<T>(piece, type); });
    }
    static void InitKeyData(Ref<BaseKeyData> record, const string& cell);

    static int ToInt(string_view text);
    static float ToFloat(string_view text);
    static bool ToBool(string_view text);    // only the empty text, "0" and "false" are false
    template <class E> static E ToIntEnum(string_view text) { return E(ToInt(text)); }
    /// A value of any type, in the notation of that type. One that does not read stays as it was made, and gives false.
    static bool ReadCell(const ValueType& type, void* value, const string& cell);
    template <class E> static E ToStringEnum(string_view text) { return ValueOf<E>(text, E(0)); }

    // Back into a cell
    static string Array2Text(const List<string>& texts) { return Join(texts, ";"); }
    static string ValueListToText(const List<string>& values, ParserType type = ParserType::normal);
    static string SubValueListToText(const List<string>& values) { return Join(values, "$"); }
    static string KeyDataToText(Ref<BaseKeyData> record, ParserType type = ParserType::normal);
    template <class T> static string KeyDatasToText(
        const List<T>& items, ParserType type = ParserType::normal, bool isChild = false) {
        List<string> texts;
        for (auto& item : items) {
            if constexpr (requires { item->GetTableStringData(ParserType::normal); })
                texts.Add(item->GetTableStringData(ParserType::normal));
            else texts.Add(Text(item));
        }
        const string text = Join(texts, type == ParserType::normal ? ";" : type == ParserType::subValue ? "$" : " ");
        return isChild ? "{" + text + "}" : text;
    }
    template <class T> static string KeyDatasChildToText(const List<T>& items) {
        return KeyDatasToText(items, ParserType::normal, true);
    }
    static string ColorToString(Color color) { return color.ToHex().substr(1); }
};

/// A record inside a table cell, such as "1001#5". It reads and writes the fields that its DESCRIBE lists, in their order.
/// One with rules of its own reads them in OnRead or OnInit and writes them in OnWrite; what it fills in OnInit stands
/// in brackets there.
struct BaseKeyData : Object {
    void Init(const string& text, ParserType type = ParserType::normal);

    string GetString(int index) const;    // without the braces around it
    int GetInt(int index) const { return ConfigUtil::ToInt(GetString(index)); }
    float GetFloat(int index) const { return ConfigUtil::ToFloat(GetString(index)); }
    bool GetBool(int index) const { return ConfigUtil::ToBool(GetString(index)); }
    template <class E> E GetIntEnum(int index) const { return ConfigUtil::ToIntEnum<E>(GetString(index)); }
    template <class E> E GetStringEnum(int index) const { return ConfigUtil::ToStringEnum<E>(GetString(index)); }
    List<string> GetStringList(int start) const { return _values.Range(start, _values.Count()); }
    bool HasData(int index) const { return index >= 0 && index < _values.Count(); }
    int ValueCount() const { return _values.Count(); }
    const List<string>& OwnerValues() const { return _values; }
    const string& CellText() const { return _text; }
    ParserType CellType() const { return _parserType; }

    string GetTableStringData(ParserType type = ParserType::normal);
    string GetCopyStringValue() { return GetTableStringData(); }

    virtual void OnInit(const List<string>& values) {}
    virtual void OnRead();
    virtual void OnWrite();
    virtual List<string> GetValues() { return {}; }
protected:
    template <class T> void WriteData(const T& value) {
        if constexpr (std::same_as<T, bool>) Write(value ? "1" : "0");
        else if constexpr (requires { value->GetTableStringData(); }) Write("{" + value->GetTableStringData() + "}");
        else if constexpr (Core::IsList<T>) Write(ConfigUtil::KeyDatasToText(value));
        else Write(Text(value));
    }
private:
    void Write(string value) {
        if (_tempStrings) _tempStrings->Add(std::move(value));
    }
    string _text;
    List<string> _values;
    ParserType _parserType = ParserType::normal;
    optional<List<string>> _tempStrings;    // only while it writes
};
