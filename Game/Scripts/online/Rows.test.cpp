/*
 * Checks how rows are saved, merged and read, and which SQL a query turns into. OneRow takes the
 * place of the services: it picks apart the SQL it is sent, keeps a single row, and can fail,
 * delay or refuse as a test tells it. The fixture puts it in Visitor::NetDataModule, so a test can
 * compare the row in memory with the one in the table.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "account/service/NetDataModule.h"
#include "frame/Visitor.h"
#include "online/LCUserData.h"
#include "online/VokLCQuery.h"

using WendleGameService::JsonRequest, WendleGameService::NetDataModule, WendleGameService::RequestOverData,
    WendleGameService::RowMap;

namespace {
/// A table of one row that others change as well. Every save is written down.
struct OneRow : NetDataModule {
    Task<RequestOverData> Send(string apiKey, Ref<JsonRequest> request) override {
        auto asked = FromJson<Dictionary<string, Value>>(request->jsonData);
        const string sql = asked["sql"].ToText();
        const auto values = asked["placeholderParamList"].To<Value::Items>();
        if (isSlow) co_await NextFrame();
        // Fails before anything is written down, so a lost save shows up neither in saves nor in
        // the row.
        if (failures > 0) {
            --failures;
            co_return RequestOverData{.error = "no answer"};
        }
        reads += sql.starts_with("SELECT");
        // WHERE and LIMIT aren't looked at: a SELECT gets the one row as often as copies says, or
        // an empty list while there is no row.
        if (sql.starts_with("SELECT"))
            co_return Say("200", row.IsEmpty() ? "[]" : "[" + Join(List<string>(size_t(copies), ::ToJson(row)), ",") + "]");
        saves.Add(sql + " " + ::ToJson(values));
        // The refused save is already in saves and counts there. others is emptied before it is
        // called, so one save is refused and the next try goes through.
        if (others) {    // somebody was faster
            std::exchange(others, {})(row);
            co_return Say("1310", "[]");
        }
        const bool isNew = sql.starts_with("INSERT");
        // Takes the column names from between the brackets of an INSERT, or from between SET and
        // WHERE of an UPDATE: "Level = ?, Livability = ?" becomes Level and Livability.
        auto names =
            Split(isNew ? sql.substr(sql.find('(') + 1, sql.find(')') - sql.find('(') - 1)
                        : Replace(sql.substr(sql.find("SET ") + 4, sql.find(" WHERE") - sql.find("SET ") - 4), " = ?", ""),
                ", ");
        // Runs over the names and not the values, because an UPDATE has one value more, the id for
        // its WHERE.
        for (int i = 0; i < int(names.size()); ++i) row[names[size_t(i)]] = values[i];
        // Replaces the empty id that the INSERT brought along.
        if (isNew) row["objectId"] = Format("n{0}", ++inserts);
        co_return Say("200", isNew            ? "[{\"objectId\":\"" + row["objectId"].ToText() + "\"}]"
                             : told.IsEmpty() ? "[]"
                                              : "[" + ::ToJson(std::exchange(told, {})) + "]");
    }
    Task<WebReply> SendGet(Ref<WebRequest>) override {
        co_return WebReply{.status = 200, .body = R"({"code":"200","count":30000})"};
    }
    static RequestOverData Say(const string& code, const string& data) {
        const string body = Format("{{\"code\":\"{0}\",\"data\":{1}}}", code, data);
        return {.message = WebReply{.status = 200, .body = body}, .responseText = body};
    }
    RowMap row;
    Action<RowMap&> others;
    RowMap told;    // what is stored otherwise than asked for
    int failures = 0, inserts = 0, reads = 0, copies = 1;
    bool isSlow = false;
    List<string> saves;
};
struct Rows : testing::Test {
    Rows() { Visitor::NetDataModule = Ref<NetDataModule>(table); }
    Ref<OneRow> table = New<OneRow>();
    Ref<LCUserData> user = New<LCUserData>();
};
template <class T> T Get(const Task<T>& task) {
    for (int i = 0; i < 100 && !task.IsDone(); ++i) Frame::Step();
    return task.Result();
}
}    // namespace

ENUM(RowMood, Calm, Merry = 2);

TEST_F(Rows, SendOnlyWhatHasChanged) {
    user->PlayerName("Russet");
    user->Level(3);
    // Each answer now takes a frame, so Livability changes while the INSERT is under way. The
    // second save then needs only that column and the id n1 from the first answer.
    table->isSlow = true;
    auto first = user->TrySave();
    user->Livability(9);
    auto second = user->TrySave();    // waits for the first: else there were two rows
    EXPECT_TRUE(Get(second));
    EXPECT_EQ(
        table->saves, (List<string>{R"(INSERT INTO UserData (objectId, PlayerName, Level) VALUES (?, ?, ?) ["","Russet",3])",
                          R"(UPDATE UserData SET Livability = ? WHERE objectId = ? [9,"n1"])"}));
    EXPECT_TRUE(Get(user->TrySave()));
    EXPECT_EQ(table->saves.Count(), 2);
}

TEST_F(Rows, KeepWhatHasNotArrived) {
    const HeardLog log{"保存数据失败: UserData objectId=n1"};
    user->Load({{"objectId", "n1"}, {"Level", 3}});
    user->Level(4);
    table->failures = 1;
    EXPECT_FALSE(Get(user->TrySave()));
    user->Livability(5);
    EXPECT_TRUE(Get(user->TrySave()));
    EXPECT_EQ(table->saves, (List<string>{R"(UPDATE UserData SET Level = ?, Livability = ? WHERE objectId = ? [4,5,"n1"])"}));
}

TEST_F(Rows, AnotherDeviceWinsOnlyWhereItWrote) {
    table->row = {{"objectId", "n1"}, {"Level", 3}, {"Signature", "old"}};
    user->Load(table->row);
    // The first try is refused, and Signature has become theirs meanwhile. The next try still
    // brings Level 4 but gives up mine.
    table->others = {nullptr, [](RowMap& row) { row["Signature"] = "theirs"; }};
    user->Level(4);
    user->Signature("mine");
    EXPECT_TRUE(Get(user->TrySave()));
    EXPECT_EQ(table->row["Level"].To<int>(), 4);
    EXPECT_EQ(table->row["Signature"].ToText(), "theirs");
    EXPECT_EQ(user->Signature(), "theirs");
}

TEST_F(Rows, SharedChangesAreMadeAgain) {
    table->row = {{"objectId", "n1"}, {"Friends", R"(["a"])"}, {"Likes", 7}};
    user->Load(table->row);
    // The first try sends a and c and is refused because b has come in; c is then added to the new
    // list.
    table->others = {nullptr, [](RowMap& row) { row["Friends"] = R"(["a","b"])"; }};
    Get(user->Follow("c"));
    EXPECT_EQ(user->Friends(), (List<string>{"a", "b", "c"}));
    EXPECT_EQ(table->row["Friends"].ToText(), R"(["a","b","c"])");
    Get(user->Follow("c"));
    EXPECT_EQ(table->saves.Count(), 2) << "nothing to change is nothing to send";

    // The first try makes 8 of 7 and is refused; made again on 20, it gives 21. The function may
    // run more than once, so it has to reckon from the current value.
    table->others = {nullptr, [](RowMap& row) { row["Likes"] = 20; }};
    EXPECT_TRUE(Get(user->ChangeShared({nullptr, [this] {
        user->Likes(user->Likes() + 1);
        return true;
    }})));
    EXPECT_EQ(table->row["Likes"].To<int>(), 21);
    table->others = {nullptr, [](RowMap&) {}};    // refused only because it was not read lately
    EXPECT_TRUE(Get(user->ChangeShared({nullptr, [this] {
        user->Likes(user->Likes() + 1);
        return true;
    }})));
    EXPECT_EQ(table->row["Likes"].To<int>(), 22);
}

TEST_F(Rows, KnowWhatTheServicesMadeOfIt) {
    user->Load({{"objectId", "n1"}});
    user->UIDNumber("210");
    user->Level(3);
    // The answer to a save may correct a column that was sent, so 210 becomes 410. Likes wasn't
    // sent, so its 99 is ignored. Taking over the 410 doesn't make the row dirty.
    table->told = {{"UIDNum", "410"}, {"Likes", 99}};
    EXPECT_TRUE(Get(user->TrySave()));
    EXPECT_EQ(user->UIDNumber(), "410") << "somebody else has that number";
    EXPECT_EQ(user->Level(), 3);
    EXPECT_EQ(user->Likes(), 0) << "nobody asked";
    EXPECT_FALSE(user->IsDirty());
}

TEST_F(Rows, AreReadToTheirEndAndNoFurther) {
    table->row = {{"objectId", "n1"}};
    // SendGet tells of 30,000 rows, but the first SELECT brings just one, and that ends the
    // reading.
    EXPECT_EQ(Get(New<VokLCQuery<LCUserData>>("UserData")->GetAllTable()).Count(), 1);
    EXPECT_EQ(table->reads, 1) << "the other 29,999 are not for this player";
    table->copies = 100;
    // Each SELECT brings 100 rows here, so 200 rows take two more reads: 1 + 2 = 3.
    EXPECT_EQ(Get(New<VokLCQuery<LCUserData>>("UserData")->Limit(200)->Find()).Count(), 200);
    EXPECT_EQ(table->reads, 3) << "and no more than were asked for";
}

TEST_F(Rows, ReadTheirColumnsByKind) {
    user->Load({{"n", 7}, {"t", "7"}, {"x", "many"}, {"e", "Merry"}, {"none", nullptr}, {"time", "\"2026-05-01T10:00:00Z\""},
        {"bad", "{"}});
    HeardLog log{"\"many\" is no number"};
    // The number 7 and the text 7 both count, while null and a missing column give 0: 7 + 7 + 0 +
    // 0 = 14.
    EXPECT_EQ(user->GetInt("n") + user->GetInt("t") + user->GetInt("none") + user->GetInt("absent"), 14);
    EXPECT_THROW(user->GetInt("x"), std::exception);
    EXPECT_EQ(user->Get<int>("x"), 0);
    EXPECT_EQ(log.Count("类型转换错误 x,many"), 1);
    EXPECT_EQ(user->GetEnum<RowMood>("e"), RowMood::Merry);
    EXPECT_EQ(user->GetJsonObject<List<string>>("bad").Count(), 0);
    EXPECT_EQ(log.Count("Json转换错误 bad"), 1);
    EXPECT_EQ(user->GetDateTime("time"), DateTime::FromUnixSeconds(1777629600).ToLocal());
    EXPECT_FALSE(user->IsDirty());
    EXPECT_EQ(user->Signature(), "小岛最近风平浪静。");
}

TEST(Queries, SpeakTheTablesLanguage) {
    using Query = VokLCQuery<LCUserData>;
    auto made = [] { return New<Query>("T"); };
    const auto ab = made()->WhereEqualTo("A", 1)->WhereEqualTo("B", "x"),
               cd = Query::Or({made()->IsNull("C"), made()->WhereGreaterThanOrEqualTo("D", 4)});
    // The values have to stand in the order of their question marks. WhereContainedIn becomes one
    // comparison for each value, joined by OR, and an empty list adds no condition, so C is
    // missing from the SQL.
    const struct {
        Ref<Query> query;
        const char *sql, *values;
    } cases[] = {
        {made(), "SELECT * FROM T", "[]"},
        {made()->IdEqualTo("x")->Limit(1), "SELECT * FROM T WHERE  objectId = ?  LIMIT 1", R"(["x"])"},
        {ab, "SELECT * FROM T WHERE  (A = ?) And (B = ?) ", R"([1,"x"])"},
        {made()->WhereContainedIn("A", {"x", "y"})->WhereNotContainedIn("B", {"z"})->WhereContainedIn("C", {}),
            "SELECT * FROM T WHERE  ((A = ? OR A = ?)) And (B != ?) ", R"(["x","y","z"])"},
        {made()->Random()->Limit(100), "SELECT * FROM T ORDER BY RAND() LIMIT 100", "[]"},
        {made()->SortByTime()->Limit(1), "SELECT * FROM T ORDER BY objectId DESC LIMIT 1", "[]"},
        {Query::AND({ab, cd}), "SELECT * FROM T WHERE  ( (A = ?) And (B = ?) ) AND ( ( C IS NULL ) OR ( D >= ? ) ) ",
            R"([1,"x",4])"},
    };
    for (auto& [query, sql, values] : cases) {
        const auto command = query->CheckSQLCMD();
        EXPECT_EQ(command.sql, sql);
        EXPECT_EQ(ToJson(command.placeholderParamList), values) << sql;
    }
    // In MySQL the first number after LIMIT is how many rows to skip: 200 are passed over and 100
    // are read.
    EXPECT_EQ(made()->Random()->CheckSQLCMD(200, 100).sql, "SELECT * FROM T ORDER BY RAND() LIMIT 200,100");
}

TEST(PublicNumber, IsNobodyElses) {
    // Divided by 1000.0 and not by 1000, else 305 milliseconds would become 0 seconds.
    const auto at = [](int milliseconds) { return DateTime(2026, 5, 1).AddSeconds(milliseconds / 1000.0); };
    const string one = LCUserData::MakeNumber(8, "russet01", at(305));
    EXPECT_EQ(one.size(), 3u);
    EXPECT_EQ(one.back(), '5');
    // These are all ten numbers from 80 to 89. They begin with the 8 that was counted above, so
    // digits merely strung together could make two numbers the same.
    for (int counted : {83, 84, 85, 86, 80, 81, 82, 87, 88, 89})
        EXPECT_NE(LCUserData::MakeNumber(counted, "russet01", at(42)), one);
}
