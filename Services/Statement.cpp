/*
 * Turns the text of a client's statement into a Statement or throws a Refusal. Read checks the
 * list of values, then a Reader eats the text from the front, word by word, with a method for each
 * verb and a recursive descent for conditions. Apart from the numbers of LIMIT, values come only
 * through "?", which takes the next of the list, so the methods must read in the order of the
 * text. In the end text and values must both be used up. Names are checked for their form, not for
 * whether such a table or column exists.
 */
#include "Statement.h"
#include <algorithm>
#include <charconv>

//  SELECT * FROM T [WHERE E] [ORDER BY RAND() | ORDER BY objectId DESC] [LIMIT n | LIMIT offset,size]
//  INSERT INTO T (objectId, c, ..) VALUES (?, ?, ..)
//  UPDATE T SET c = ?, .. WHERE objectId = ?
//  DELETE FROM T WHERE objectId = ?
//  E: c = ? | c != ? | c >= ? | c IS NULL | ( E ) | E AND E | E OR E
namespace {
// Each bracket costs several nested calls, so this bounds the stack: the 31st one open at a time
// is refused.
constexpr int DeepestNesting = 30;
constexpr size_t MostValues = 20'000, LongestName = 64;

struct Reader {
    // Shrinks from the front as words are taken. Both this and the values belong to the caller and
    // must outlive the reader.
    string_view text;
    const json::array& values;
    size_t used = 0;
    size_t comparisons = 0;
    int depth = 0;

    [[noreturn]] static void Refuse() { throw Refusal("400", "无法理解的请求。"); }

    static bool IsLetter(char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
    }
    static bool IsSpace(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; }

    // Drops leading space but leaves the word in place. Letters, digits and underscores run
    // together; any other sign stands alone, except "!=" and ">=". So "a>=?" gives "a", ">=" and
    // "?". Only the end of the text gives an empty word.
    string_view Peek() {
        while (!text.empty() && IsSpace(text[0])) text.remove_prefix(1);
        if (text.empty()) return text;
        size_t length = 0;
        while (length < text.size() && IsLetter(text[length])) ++length;
        if (!length) length = text.starts_with("!=") || text.starts_with(">=") ? 2 : 1;
        return text.substr(0, length);
    }
    string_view Next() {
        auto word = Peek();
        text.remove_prefix(word.size());
        return word;
    }
    bool Take(string_view word) {
        if (Peek() != word) return false;
        Next();
        return true;
    }
    void Expect(std::initializer_list<string_view> words) {
        for (auto word : words)
            if (!Take(word)) Refuse();
    }
    // A name that passes has no quotes, spaces or signs in it, so it can't end a quoted name in
    // SQL built from it later.
    string Name() {
        auto name = Next();
        if (name.empty() || !IsLetter(name[0]) || isdigit(name[0]) || name.size() > LongestName) Refuse();
        return string(name);
    }
    int64_t Number() {
        auto word = Next();
        int64_t number = 0;
        auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
        // Refuses "12a", where reading stops early, and numbers beyond 64 bits. A minus sign is a
        // word of its own, so no negative number gets through.
        if (word.empty() || error != std::errc() || end != word.data() + word.size()) Refuse();
        return number;
    }
    json::value Value() {
        Expect({"?"});
        if (used == values.size()) Refuse();
        return values[used++];
    }
    string Id() {
        Expect({"WHERE", "objectId", "="});
        auto value = Value();
        if (!value.is_string()) Refuse();
        return string(value.get_string());
    }

    Condition Comparison() {
        if (Take("(")) {
            if (++depth > DeepestNesting) Refuse();
            auto inner = Joined(Condition::Any);
            --depth;
            Expect({")"});
            return inner;
        }
        // IS NULL uses no value, so the limit on values alone wouldn't bound the length of a
        // condition.
        if (++comparisons > MostValues) Refuse();
        Condition one;
        one.column = Name();
        if (Take("IS")) {
            Expect({"NULL"});
            one.kind = Condition::IsNull;
            return one;
        }
        if (Take("!=")) one.kind = Condition::IsNot;
        else if (Take(">=")) one.kind = Condition::AtLeast;
        else Expect({"="});
        one.value = Value();
        return one;
    }
    // Called for Any, it gathers parts that are themselves joined by AND: "a = ? AND b = ? OR c =
    // ?" becomes Any of All(a, b) and c.
    Condition Joined(Condition::Kind kind) {    // AND binds closer than OR
        Condition all{.kind = kind};
        auto isMore = [&] { return kind == Condition::Any ? Take("OR") : Take("AND") || Take("And"); };
        do {
            auto part = kind == Condition::Any ? Joined(Condition::All) : Comparison();
            // A bracketed part of the same kind is merged, so "(a = ? OR b = ?) OR c = ?" is one
            // Any of three. With the next step, which unwraps a single part, All and Any have at
            // least two parts.
            if (part.kind == kind) std::move(part.parts.begin(), part.parts.end(), std::back_inserter(all.parts));
            else all.parts.push_back(std::move(part));
        } while (isMore());
        if (all.parts.size() == 1) return Condition(std::move(all.parts[0]));
        return all;
    }

    void Select(Statement& statement) {
        Expect({"*", "FROM"});
        statement.table = Name();
        if (Take("WHERE")) statement.where = Joined(Condition::Any);
        if (Take("ORDER")) {
            Expect({"BY"});
            if (Take("RAND")) {
                Expect({"(", ")"});
                statement.order = Statement::Random;
            } else {
                Expect({"objectId", "DESC"});
                statement.order = Statement::NewestFirst;
            }
        }
        if (!Take("LIMIT")) return;
        statement.limit = Number();
        if (!Take(",")) return;
        // With two numbers the first was the offset: "LIMIT 100,20" first sets limit to 100, then
        // moves it to offset and reads 20.
        statement.offset = statement.limit;
        statement.limit = Number();
    }
    void Insert(Statement& statement) {
        Expect({"INTO"});
        statement.table = Name();
        Expect({"(", "objectId"});
        vector<string> columns;
        while (Take(",")) columns.push_back(Name());
        Expect({")", "VALUES", "("});
        if (auto id = Value(); !id.is_null() && id != "") Refuse();    // ids are given here
        for (auto& column : columns) {
            Expect({","});
            // A column named twice is refused, as emplace won't replace the first.
            if (!statement.changes.emplace(column, Value()).second) Refuse();
        }
        Expect({")"});
    }
    void Update(Statement& statement) {
        statement.table = Name();
        Expect({"SET"});
        do {
            auto column = Name();
            Expect({"="});
            if (!statement.changes.emplace(column, Value()).second) Refuse();
        } while (Take(","));
        statement.id = Id();
    }
    void Delete(Statement& statement) {
        Expect({"FROM"});
        statement.table = Name();
        statement.id = Id();
    }
};
}

Statement Statement::Read(string_view text, const json::value& values) {
    // Static because the reader keeps a reference to it where the client sent null for its values.
    static const json::array none;
    if (!values.is_null() && !values.is_array()) Reader::Refuse();
    Reader reader{text, values.is_null() ? none : values.get_array()};
    if (reader.values.size() > MostValues) Reader::Refuse();
    // Values are single ones: no lists or objects, and no text with a zero character, at which C
    // strings end.
    for (auto& value : reader.values)
        if (value.is_structured() || (value.is_string() && value.get_string().find('\0') != json::string::npos)) Reader::Refuse();

    Statement statement;
    if (reader.Take("SELECT")) reader.Select(statement);
    else if (reader.Take("INSERT")) statement.verb = Insert, reader.Insert(statement);
    else if (reader.Take("UPDATE")) statement.verb = Update, reader.Update(statement);
    else if (reader.Take("DELETE")) statement.verb = Delete, reader.Delete(statement);
    else Reader::Refuse();
    if (!reader.Peek().empty() || reader.used != reader.values.size()) Reader::Refuse();
    return statement;
}
