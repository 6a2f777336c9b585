#pragma once

struct ParserState;

/// What the splitter has read so far.
struct ParserContext {
    void AddChar(char character) { _currentValue += character; }
    void AddValue() { _currentLine.Add(std::exchange(_currentValue, {})); }
    void AddLine() { _lines.Add(std::exchange(_currentLine, {})); }
    List<List<string>> GetAllLines();
    string _currentValue;
    List<string> _currentLine;
    List<List<string>> _lines;
};

/// Splits a text of comma-separated cells into rows.
struct CsvParser {
    static constexpr char CommaCharacter = ',';
    static constexpr char QuoteCharacter = '"';
    static List<List<string>> Parse(string_view text);
};

/// The columns of a table, shared by its rows. Notes, whose names begin with "#", are left out.
struct CSVColumns {
    List<string> names;
    List<int> places;    // of their cells
};

/// One row: its cells by the names of their columns.
struct CSVRow {
    const string* Find(string_view column) const;
    string Get(string_view column) const {
        auto* cell = Find(column);
        return cell ? *cell : string();
    }
    const List<string>& Keys() const { return columns->names; }
    std::shared_ptr<const CSVColumns> columns;
    List<string> cells;
    mutable int next = 0;    // decoders ask in the order of the columns
};

/// A design table as text: a header row, then rows by their first cell.
struct CSV : Object {
    CSV(string assetName, string content);
    static List<List<string>> ParseCSV(string_view text, char separator = CsvParser::CommaCharacter) {
        return CsvParser::Parse(text);
    }
    static List<string> CheckRemoveBlank(const List<string>& cells);

    int Count() const { return int(_csvLineDatas.size()); }
    const List<string>& Headers() const { return _headers; }
    const optional<List<string>>& Comments() const { return _comments; }
    const optional<List<string>>& HeaderTypes() const { return _headerTypes; }
    const Dictionary<string, string>& HeaderTypeData() const { return _headerTypeDatas; }
    const Dictionary<string, int>& Datas() const { return _csvDatas; }    // the row's place; the last one of a key
    const std::deque<CSVRow>& LineDatas() const { return _csvLineDatas; }
    const string& Content() const { return content; }
    const string& AssetName() const { return assetName; }
    /// None when there is no such row.
    const CSVRow* GetLineText(const string& key) const;
    const CSVRow* GetLineText(int key) const { return GetLineText(Text(key)); }
    string GetValueByLineAndRow(const string& key, string_view column) const;
    string GetValueByLineAndRow(int key, string_view column) const { return GetValueByLineAndRow(Text(key), column); }
    const CSVRow& GetDataByLine(int index) const;

private:
    void Init(string_view text);
    string content, assetName;
    Dictionary<string, int> _csvDatas;
    std::deque<CSVRow> _csvLineDatas;
    Dictionary<string, string> _headerTypeDatas;
    List<string> _headers;
    optional<List<string>> _comments, _headerTypes;
};

/// A row as decoders read it. What does not read is 0, false, the empty text or the first member.
struct CSVLine {
    void SetData(const CSVRow& row) { data = &row; }
    string Get(string_view column, const string& otherwise) const {
        auto* cell = data->Find(column);
        return cell ? *cell : otherwise;
    }
    string GetString(string_view column) const { return data->Get(column); }
    int GetInt(string_view column) const;
    float GetFloat(string_view column) const;
    bool GetBool(string_view column) const;
    template <class E> E GetStringEnum(string_view column) const {
        auto* cell = data->Find(column);
        auto member = cell ? ValueOf<E>(*cell) : std::nullopt;
        return member ? *member : E(GetInt(column));
    }
    template <class E> E GetIntEnum(string_view column) const { return GetStringEnum<E>(column); }
    List<string> GetKeys() const { return data->Keys(); }
    const CSVRow* data = nullptr;
};
