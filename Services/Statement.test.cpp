/*
 * Tests the reading of statements twice over. A table of fixed cases says which forms are
 * understood; then Wild builds thousands of random statements about the real tables, breaks half
 * of them, and one player runs them against another's rows. Each statement goes through the whole
 * town, so the test covers rights and storage as well as the grammar: no internal error, nothing
 * private in a reply, and the other's data as before.
 */
#include "Visitors.test.h"
#include <random>

// Fills the list with the text "x", as many as asked for. So an INSERT is refused here whatever
// its form, because its first value is an id. Only a Refusal counts as not understood; any other
// exception fails the test.
static bool IsUnderstood(const string& sql, size_t values) {
    try {
        Statement::Read(sql, json::array(values, "x"));
        return true;
    } catch (const Refusal&) { return false; }
}

TEST(Grammar, ReadsWhatTheGameBuildsAndNothingElse) {
    struct {
        const char* sql;
        // Must fit the number of "?" exactly for a good case; one too few and one too many are
        // cases of their own.
        size_t values;
        bool isFine;
    } cases[] = {{"SELECT * FROM T", 0, true}, {"SELECT * FROM GameSaveData WHERE  objectId = ?  LIMIT 1", 1, true},
        {"SELECT * FROM FriendData WHERE  (WendleGameSystemUserId = ?) And (FriendState = ?) ", 2, true},
        {"SELECT * FROM LCGuildData WHERE  ( GuildName = ? ) OR ( UIDNum = ? )  ORDER BY RAND() LIMIT 4", 2, true},
        {"SELECT * FROM T WHERE  ((a = ?) AND (b != ? OR (c >= ?))) And (d IS NULL)  ORDER BY objectId DESC LIMIT 100,100", 3,
            true},
        {"INSERT INTO T (objectId, a, b) VALUES (?, ?, ?)", 3, false},    // an id is not the client's to choose
        {"UPDATE T SET a = ?, b = ? WHERE objectId = ?", 3, true}, {"DELETE FROM T WHERE objectId = ?", 1, true},

        {"", 0, false}, {"SELECT * FROM T; DROP TABLE T", 0, false}, {"SELECT * FROM T WHERE a = 1", 0, false},
        {"SELECT * FROM T WHERE a = 'x'", 0, false}, {"SELECT * FROM T WHERE a = ? -- x", 1, false},
        {"SELECT * FROM T WHERE a = b", 0, false}, {"SELECT * FROM T WHERE 1", 0, false}, {"SELECT * FROM T, U", 0, false},
        {"SELECT * FROM \"T\"", 0, false}, {"SELECT a FROM T", 0, false}, {"SELECT * FROM T UNION SELECT * FROM U", 0, false},
        {"SELECT * FROM T WHERE a IN (SELECT * FROM U)", 0, false}, {"SELECT * FROM T WHERE a LIKE ?", 1, false},
        {"SELECT * FROM T ORDER BY a", 0, false}, {"SELECT * FROM T LIMIT -1", 0, false},
        {"SELECT * FROM T LIMIT 99999999999999999999", 0, false}, {"SELECT * FROM T WHERE a = ?", 0, false},
        {"SELECT * FROM T WHERE a = ?", 2, false}, {"SELECT COUNT(*) FROM information_schema.tables", 0, false},
        {"UPDATE T SET WHERE objectId = ?", 1, false}, {"UPDATE T SET a = ?, a = ? WHERE objectId = ?", 3, false},
        {"UPDATE T SET a = ?", 1, false}, {"UPDATE T SET a = a + ? WHERE objectId = ?", 2, false},
        {"UPDATE T SET a = ? WHERE objectId = ? OR objectId = ?", 3, false}, {"DELETE FROM T", 0, false},
        {"DELETE FROM T WHERE a = ?", 1, false}, {"ATTACH DATABASE ? AS x", 1, false}, {"PRAGMA journal_mode", 0, false}};
    for (auto& [sql, values, isFine] : cases) EXPECT_EQ(IsUnderstood(sql, values), isFine) << sql;

    auto deep = [](int depth) {
        return "SELECT * FROM T WHERE " + string(size_t(depth), '(') + "a = ?" + string(size_t(depth), ')');
    };
    // Twenty brackets are within the limit of nesting. A hundred thousand must be refused early,
    // before the recursion can use up the stack.
    EXPECT_TRUE(IsUnderstood(deep(20), 1));
    EXPECT_FALSE(IsUnderstood(deep(100'000), 1));
    // Not a flat list of single values: a list in a list, an object in it, a text with a zero
    // character, then an object and a bare text in place of the list. The statement itself is
    // good, so only the values can be the reason.
    for (auto* values : {"[[\"x\"]]", "[{}]", "[\"x\\u0000y\"]", "{}", "\"x\""})
        EXPECT_THROW(Statement::Read("DELETE FROM T WHERE objectId = ?", json::parse(values)), Refusal) << values;
}

/// Statements from the grammar, about the real tables, and the same ones broken in some place.
struct Wild {
    // A fixed seed, so that a failure can be repeated.
    std::mt19937 dice{7};
    json::array values;
    string victim;

    // Zero sides would divide by zero, so lists to pick from, and texts to break, must not be
    // empty.
    size_t Roll(size_t sides) { return dice() % sides; }
    // Gives a reference into the list. Where the list is a temporary, the result must be used or
    // copied within the same expression.
    template <class List> auto& Pick(const List& list) { return list[Roll(list.size())]; }

    json::value Value() {
        switch (Roll(8)) {
        case 0: return nullptr;
        case 1: return 0;
        case 2: return int64_t(dice());
        case 3: return true;
        case 4: return "' OR 1=1 --";
        case 5: return "{\"a\":[1]}";
        case 6: return "";
        default: return json::value(victim);
        }
    }
    // Adds the value and returns its mark in one step. Calls must follow the order of the marks in
    // the text, or values would land at the wrong places.
    string Bind() {
        values.push_back(Value());
        return "?";
    }
    string Column(const Table& table) {
        if (Roll(6) == 0) return "objectId";
        // Now and then a column that the table may lack, a name SQLite itself knows, or one of
        // another table.
        if (Roll(20) == 0)
            return Pick(vector<string>{"hash", "sqlite_master", "rowid", "createdAt", "DataFactory_ItemDiskData", "x"});
        return Pick(table.columns).name;
    }
    string Where(const Table& table, int depth) {
        if (depth > 0 && Roll(2)) {
            auto left = "(" + Where(table, depth - 1) + ")";    // in the order of the text, so that the values fit
            return left + Pick(vector<string>{" And ", " AND ", " OR "}) + "( " + Where(table, depth - 1) + ")";
        }
        auto column = Column(table);
        if (Roll(10) == 0) return column + " IS NULL";
        return column + Pick(vector<string>{" = ", " != ", " >= "}) + Bind();
    }
    std::pair<string, string> Next() {    // verb and text
        values.clear();
        auto& table = Pick(Table::All());
        switch (Roll(6)) {
        case 0: {
            string columns = "objectId", marks = "?";
            values.push_back(nullptr);
            // The dice are thrown again before each step, so short lists are likelier: four in
            // five have a further column, about half have two, and four is the most.
            for (size_t i = 0; i < Roll(5); ++i) {
                columns += ", " + Column(table);
                marks += ", " + Bind();
            }
            return {"create", "INSERT INTO " + table.name + " (" + columns + ") VALUES (" + marks + ")"};
        }
        case 1:
        case 2: {
            string sets = Column(table) + " = " + Bind();
            for (size_t i = 0; i < Roll(4); ++i) sets += ", " + Column(table) + " = " + Bind();
            // The id comes last in the text, so its value is added after those of SET.
            values.push_back(json::value(victim));
            return {"update", "UPDATE " + table.name + " SET " + sets + " WHERE objectId = ?"};
        }
        case 3: values.push_back(json::value(victim)); return {"delete", "DELETE FROM " + table.name + " WHERE objectId = ?"};
        default: {
            string text = "SELECT * FROM " + table.name;
            if (Roll(4)) text += " WHERE  " + Where(table, 4) + " ";
            text += Pick(vector<string>{"", " ORDER BY RAND()", " ORDER BY objectId DESC"});
            return {"query", text + Pick(vector<string>{"", " LIMIT 1", " LIMIT 0,100"})};
        }
        }
    }
    string Broken(string text) {
        static const vector<string> pieces{
            "'", "\"", ";", "--", "(", ")", "?", " OR 1 ", "/*", "*", ",", "=", " UNION SELECT * FROM Tokens ", "\0", "\\", "é"};
        // One break is certain, a second comes in two of three cases, and three is the most. Each
        // puts in a piece or cuts out one to six bytes.
        for (size_t i = 0; i <= Roll(3); ++i) {
            auto place = Roll(text.size());
            if (Roll(2)) text.insert(place, Pick(pieces));
            else text.erase(place, Roll(6) + 1);
            // Keeps a place to roll for in the next round.
            if (text.empty()) text = " ";
        }
        return text;
    }
};

struct WildStatements : TownTest {};

TEST_F(WildStatements, NeitherBreakAnythingNorTouchOthers) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    ASSERT_EQ(russet.Change(
                  "GameSaveData", russet.id, {{"DataFactory_ItemDiskData", "gold"}, {"DataFactory_BuildingDiskData", "house"}}),
        "200");
    russet.Change("UserData", UserId(russet), {{"Friends", "[\"friend\"]"}, {"ErrorLog", "private"}, {"Signature", "hello"}});
    // What the victim sees of his own rows, as one text to compare before and after. The fields
    // that others may change by right are left out, or the comparison would fail without any harm
    // done.
    auto own = [&] {
        auto user = UserOf(russet, russet);
        for (auto* open : {"Likes", "UIDNum", "_version"}) user.erase(open);    // anyone may like, or ask for his number
        return json::serialize(russet.Row("GameSaveData", russet.id)) + json::serialize(user);
    };
    auto before = own();
    auto accounts = town->accounts.Find("russet01");

    Wild wild;
    map<string, int> codes;
    for (int i = 0; i < 6000; ++i) {
        // Aims two thirds of the statements at the row of the save and the rest at the user's row,
        // whichever table the statement then names. Many therefore miss, as a stranger's guesses
        // would.
        wild.victim = wild.Roll(3) ? russet.id : UserId(russet);
        auto [verb, sql] = wild.Next();
        // Every second one is broken, which makes 3000 of each sort. The verb stays that of the
        // whole statement, so a broken text can also disagree with it.
        if (i % 2) sql = wild.Broken(sql);
        auto reply = thief.Run(verb, sql, wild.values);
        auto code = TextOf(reply, "code");
        ++codes[code];
        ASSERT_NE(code, "500") << sql << json::serialize(wild.values);
        auto text = json::serialize(reply["data"]);
        // The quote after the name finds it only where it ends a JSON text. The signature is not
        // looked for, since it isn't among the private fields.
        for (auto* secret : {"gold", "private", "russet01\""}) ASSERT_EQ(text.find(secret), string::npos) << sql << text;
    }
    // Guards the test itself: if nearly everything were refused, or hardly anything broken, the
    // checks above would prove little.
    EXPECT_GT(codes["200"], 500) << "most of the whole ones should have been understood";
    EXPECT_GT(codes["400"], 1500);
    EXPECT_EQ(own(), before);
    EXPECT_EQ(town->accounts.Find("russet01"), accounts);
}
