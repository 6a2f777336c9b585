/*
 * Reads a CSV text into rows that can be found by their first cell, and converts cells to numbers
 * and flags. Init strips the byte order mark, lets CsvParser split the text, takes the first row
 * as headers and sorts the others into comments, types and data. The parser is a state machine:
 * each character goes to the current state, which writes to the ParserContext and names the next
 * state. The data rows share one CSVColumns, through which CSVRow::Find gets from a column name to
 * a cell.
 */
#include "config/CSV.h"
#include "config/ConfigUtil.h"

/// What the next character means. Each step gives the state that follows.
struct ParserState {
    virtual const ParserState& AnyChar(char character, ParserContext& context) const = 0;
    virtual const ParserState& Comma(ParserContext& context) const = 0;
    virtual const ParserState& Quote(ParserContext& context) const = 0;
    virtual const ParserState& EndOfLine(ParserContext& context) const = 0;
protected:
    // Protected and not virtual: nobody can delete a state through this base, and the states are
    // constants that live as long as the program.
    ~ParserState() = default;
};

namespace {

// Nothing of the line has been read yet, so a line end here adds a line without cells, which Init
// skips.
struct LineStartState : ParserState {
    const ParserState& AnyChar(char character, ParserContext& context) const override;
    const ParserState& Comma(ParserContext& context) const override;
    const ParserState& Quote(ParserContext& context) const override;
    const ParserState& EndOfLine(ParserContext& context) const override;
};
// The state after a comma. It differs from the line start only at the line end, where the empty
// value still counts: "a," gives two cells, the second empty.
struct ValueStartState final : LineStartState {
    const ParserState& EndOfLine(ParserContext& context) const override;
};
struct ValueState final : ParserState {
    const ParserState& AnyChar(char character, ParserContext& context) const override;
    const ParserState& Comma(ParserContext& context) const override;
    const ParserState& Quote(ParserContext& context) const override;
    const ParserState& EndOfLine(ParserContext& context) const override;
};
struct QuotedValueState final : ParserState {
    const ParserState& AnyChar(char character, ParserContext& context) const override;
    const ParserState& Comma(ParserContext& context) const override;
    const ParserState& Quote(ParserContext& context) const override;
    const ParserState& EndOfLine(ParserContext& context) const override;
};
// A quote was met inside quotes, and the next character decides: a second quote stands for one
// quote in the text, a comma or line end closes the value.
struct QuoteState final : ParserState {
    const ParserState& AnyChar(char character, ParserContext& context) const override;
    const ParserState& Comma(ParserContext& context) const override;
    const ParserState& Quote(ParserContext& context) const override;
    const ParserState& EndOfLine(ParserContext& context) const override;
};
// The states hold no data of their own, as all of it is in the context, so one constant of each
// serves every parse and references to them stay valid.
const LineStartState lineStart;
const ValueStartState valueStart;
const ValueState inValue;
const QuotedValueState inQuotes;
const QuoteState afterQuote;

const ParserState& EndValue(ParserContext& context) {
    context.AddValue();
    return valueStart;
}
const ParserState& EndRow(ParserContext& context) {
    context.AddValue();
    context.AddLine();
    return lineStart;
}

const ParserState& LineStartState::AnyChar(char character, ParserContext& context) const {
    context.AddChar(character);
    return inValue;
}
const ParserState& LineStartState::Comma(ParserContext& context) const { return EndValue(context); }
const ParserState& LineStartState::Quote(ParserContext&) const { return inQuotes; }
const ParserState& LineStartState::EndOfLine(ParserContext& context) const {
    context.AddLine();
    return lineStart;
}
const ParserState& ValueStartState::EndOfLine(ParserContext& context) const { return EndRow(context); }

const ParserState& ValueState::AnyChar(char character, ParserContext& context) const {
    context.AddChar(character);
    return inValue;
}
const ParserState& ValueState::Comma(ParserContext& context) const { return EndValue(context); }
// Quotes enclose a value only at its start. Inside a plain value they are ordinary text, so 5"x
// stays 5"x.
const ParserState& ValueState::Quote(ParserContext& context) const {
    context.AddChar(CsvParser::QuoteCharacter);
    return inValue;
}
const ParserState& ValueState::EndOfLine(ParserContext& context) const { return EndRow(context); }

const ParserState& QuotedValueState::AnyChar(char character, ParserContext& context) const {
    context.AddChar(character);
    return inQuotes;
}
const ParserState& QuotedValueState::Comma(ParserContext& context) const {
    context.AddChar(CsvParser::CommaCharacter);
    return inQuotes;
}
const ParserState& QuotedValueState::Quote(ParserContext&) const { return afterQuote; }
// A line break inside quotes belongs to the value and is stored as \r\n, whichever kind the text
// has. Parse also calls this at the end of the text, so a quote left open leaves a value ending in
// \r\n, which Init looks for.
const ParserState& QuotedValueState::EndOfLine(ParserContext& context) const {
    context.AddChar('\r');
    context.AddChar('\n');
    return inQuotes;
}

const ParserState& QuoteState::AnyChar(char character, ParserContext& context) const {
    context.AddChar(character);
    return inQuotes;
}
const ParserState& QuoteState::Comma(ParserContext& context) const { return EndValue(context); }
// Two quotes in a row give one: "a""b" is read as a"b.
const ParserState& QuoteState::Quote(ParserContext& context) const {
    context.AddChar(CsvParser::QuoteCharacter);
    return inQuotes;
}
const ParserState& QuoteState::EndOfLine(ParserContext& context) const { return EndRow(context); }

}    // namespace

// The other states finish their line at the line end, so something is left here only when the text
// ends inside quotes. The lines are moved out, so call this once.
List<List<string>> ParserContext::GetAllLines() {
    if (!_currentValue.empty()) AddValue();
    if (!_currentLine.IsEmpty()) AddLine();
    return std::move(_lines);
}

List<List<string>> CsvParser::Parse(string_view text) {
    ParserContext context;
    const ParserState* state = &lineStart;
    // Each turn reads one line of the text, though a quoted value may carry a row over several
    // turns.
    for (size_t i = 0; i < text.size();) {
        for (; i < text.size() && text[i] != '\r' && text[i] != '\n'; ++i)
            state = text[i] == QuoteCharacter   ? &state->Quote(context)
                    : text[i] == CommaCharacter ? &state->Comma(context)
                                                : &state->AnyChar(text[i], context);
        // Also reached when the text ends without a line break, so the last row is not lost.
        state = &state->EndOfLine(context);
        // \r\n is stepped over as one break, a single \r or \n as one character; otherwise \r\n
        // would add an empty line.
        if (i < text.size()) i += text[i] == '\r' && i + 1 < text.size() && text[i + 1] == '\n' ? 2 : 1;
    }
    return context.GetAllLines();
}

// The search starts behind the last column found and wraps around, so reading columns in header
// order hits at the first comparison. With 3 names and next at 2, the places tried are 2, 0, 1. An
// unknown column gives null, while a row too short for a known one gives an empty string. That
// string is static, so the pointer stays valid.
const string* CSVRow::Find(string_view column) const {
    auto& names = columns->names;
    const int count = names.Count();
    for (int i = 0; i < count; ++i) {
        const int place = next + i < count ? next + i : next + i - count;
        if (names[place] != column) continue;
        next = place + 1 < count ? place + 1 : 0;
        static const string none;
        const int cell = columns->places[place];
        return cell < cells.Count() ? &cells[cell] : &none;
    }
    return nullptr;
}

// The parameter has been moved from by the time the body runs, so Init has to read the member.
CSV::CSV(string assetName, string content) : content(std::move(content)), assetName(std::move(assetName)) { Init(this->content); }

List<string> CSV::CheckRemoveBlank(const List<string>& cells) {
    return cells.Where([](auto& cell) { return !cell.empty(); });
}

void CSV::Init(string_view text) {
    if (text.size() < 3) return LogError("【CSV信息】表结构错误:{0}", assetName);
    // Must go before parsing, or these bytes would become part of the first header's name and that
    // column would not be found.
    if (text.starts_with("\xEF\xBB\xBF")) {
        text.remove_prefix(3);
        Log("【CSV信息】文件{0}含有BOM文件头，已自动去除！", assetName);
    }
    auto rows = CsvParser::Parse(text);
    // A last cell ending in a line break means an open quote, unless the text itself ends with a
    // quote that closes it. This only reports; reading goes on with the rows there are.
    if (!rows.IsEmpty() && !rows.Last().IsEmpty() && rows.Last().Last().ends_with("\r\n") && !Trim(text).ends_with('"'))
        LogError(
            "【CSV错误】{0}里“{1}”这一行少了一个引号，后面的行都读不到，请补上！", assetName, Utf16Cut(rows.Last()[0], 0, 20));
    if (!rows.IsEmpty()) _headers = CheckRemoveBlank(rows[0]);
    if (_headers.Count() < 2) return LogError("【CSV错误】{0}不是正确的csv文件！CSV文件必须包含至少两列！", assetName);

    auto columns = std::make_shared<CSVColumns>();
    // Headers starting with # get no entry, so places keeps the true cell number: id, #note, name
    // gives the places 0 and 2. A repeated header keeps one entry that points to its last column.
    for (int i = 0; i < _headers.Count(); ++i) {
        if (_headers[i].starts_with('#')) continue;
        if (const int known = columns->names.IndexOf(_headers[i]); known >= 0) columns->places[known] = i;
        else {
            columns->names.Add(_headers[i]);
            columns->places.Add(i);
        }
    }
    optional<List<string>> types;
    for (int i = 1; i < rows.Count(); ++i) {
        auto& cells = rows[i];
        if (cells.IsEmpty() || cells[0].empty()) continue;
        // Of each kind only the first row is kept, without its mark, and later ones are dropped.
        // Neither becomes data.
        if (cells[0][0] == '#' || cells[0][0] == '!') {
            auto& taken = cells[0][0] == '#' ? _comments : types;
            cells[0].erase(0, 1);
            if (!taken) taken = CheckRemoveBlank(cells);
            continue;
        }
        const string& key = cells[0];
        // A repeated key is reported and from then on leads to the later row; the earlier one can
        // still be reached by index.
        if (_csvDatas.Contains(key)) LogError("{0}表里有数据重复，重复值为{1}，请检查.", assetName, key);
        // Count is the index of the row about to be added, so this comes before push_back. The key
        // refers into cells and must be used before they are moved.
        _csvDatas[key] = Count();
        _csvLineDatas.push_back({columns, std::move(cells)});
    }
    if (!types) return;
    _headerTypes.emplace();
    for (int i = 0; i < _headers.Count(); ++i) {
        // Headers beyond the end of the type row count as string.
        auto& type = _headerTypes->Add(i < types->Count() ? (*types)[i] : "string");
        if (!_headerTypeDatas.Add(_headers[i], type)) LogError("文件{0}有key重复:{1}", assetName, _headers[i]);
    }
}

const CSVRow* CSV::GetLineText(const string& key) const {
    auto* place = _csvDatas.Find(key);
    return place ? &_csvLineDatas[size_t(*place)] : nullptr;
}
string CSV::GetValueByLineAndRow(const string& key, string_view column) const {
    auto* row = GetLineText(key);
    return row ? row->Get(column) : string();
}
// Unlike the lookup by key, which gives null for an unknown one, a wrong index throws.
const CSVRow& CSV::GetDataByLine(int index) const {
    if (index < 0 || index >= Count()) throw Error("row {0} of the {1} in {2}", index, Count(), assetName);
    return _csvLineDatas[size_t(index)];
}

int CSVLine::GetInt(string_view column) const {
    auto* cell = data->Find(column);
    return cell ? ConfigUtil::ToInt(*cell) : 0;
}
float CSVLine::GetFloat(string_view column) const {
    auto* cell = data->Find(column);
    return cell ? ConfigUtil::ToFloat(*cell) : 0;
}
// True for 1 and for true in any case, such as TRUE. Anything else is false, as are an empty cell
// and an unknown column.
bool CSVLine::GetBool(string_view column) const {
    auto* cell = data->Find(column);
    return cell && (*cell == "1" || ToLower(*cell) == "true");
}
