/*
 * Checks queries from both ends: the request or parameters that a chain of calls builds, and the
 * rows, counts or errors that a reply turns into. Each test makes its own Store, sets a reply with
 * Say(), runs queries against it and compares the outcome, often as text. A reply stays in place
 * until the next Say(), and several expectations in a row rely on that.
 */
#include "Tests/StoreDouble.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/queries/QueryController.h"
#include "Tolve/wire/JsonUtilities.h"

namespace {
struct Store {
    Ref<StoreDouble> store = New<StoreDouble>();
    Ref<TolveClient> client = store->Client();
    Ref<TolveQuery<TolveObject>> query = ObjectServiceExtensions::GetQuery(client, "Item");
    /// Rows as text, or what went wrong.
    string Rows(int status, const string& body) {
        // Rows and exceptions both end up as text, so one comparison covers accepted and refused
        // replies.
        store->Say(status, body);
        try {
            return JsonUtilities::Encode(query->FindAsyncLC().Result());
        } catch (const std::exception& error) { return error.what(); }
    }
};
string Where(const Ref<TolveQuery<TolveObject>>& query) { return JsonUtilities::Encode(query->BuildParameters(false)["where"]); }
}    // namespace

TEST(TolveQuery, AsksForAPartOfAText) {
    Store store;
    store.store->Say(200, R"({"results":[]})");
    ObjectServiceExtensions::GetQuery(store.client, "User Data")
        ->WhereContains("PlayerName", "ab")
        ->Limit(20)
        ->FindAsyncLC()
        .Result();
    // Unescaped, the condition is {"PlayerName":{"$regex":"\\Qab\\E"}}: the text is quoted with \Q
    // and \E, so its characters stand for themselves. The space in the class name becomes %20.
    EXPECT_EQ(store.store->heard.Last(),
        "GET classes/User%20Data?where=%7B%22PlayerName%22%3A%7B%22%24regex%22%3A%22%5C%5CQab%5C%5CE%22%7D%7D&limit=20");
    // The text a\Eb holds the end mark itself. The quote is closed before it, the mark is matched
    // as an escaped backslash and an E, and a new quote starts for b.
    EXPECT_EQ(Where(store.query->WhereContains("a", "a\\Eb")), R"({"a":{"$regex":"\\Qa\\E\\\\E\\Qb\\E"}})");
}

TEST(TolveQuery, EachCallGivesANewOne) {
    Store store;
    auto query = store.query;
    const auto list = query->OrderBy("a")
                          ->ThenByDescending("b")
                          ->ThenBy("a")
                          ->Include("c")
                          ->Include("c")
                          ->Select("d")
                          ->Skip(10)
                          ->Skip(5)
                          ->Limit(20)
                          ->Limit(5)
                          ->RedirectClassName("e");
    // Skips add up, 10 + 5 = 15, while the later Limit replaces 20 with 5. The second sort by "a"
    // and the second Include are dropped, and true adds className.
    EXPECT_EQ(JsonUtilities::Encode(list->BuildParameters(true)),
        R"({"order":"a,-b","skip":15,"limit":5,"include":"c","keys":"d","className":"Item","redirectClassNameForKey":"e"})");
    EXPECT_EQ(JsonUtilities::Encode(query->BuildParameters(false)), "{}");
    EXPECT_TRUE(query->Limit(5)->Equals(*query->Limit(5)) && !query->Equals(*list));

    const auto point = New<TolveGeoPoint>(1, 2);
    // Conditions on one key are merged as long as their operators differ: $gt and $lt share "a".
    EXPECT_EQ(Where(query->WhereGreaterThan("a", 1)->WhereLessThan("a", 9)->WhereEqualTo("b", DateTime(2026, 5, 1))),
        R"({"a":{"$gt":1,"$lt":9},"b":{"iso":"2026-05-01 00:00:00","__type":"Date"}})");
    EXPECT_EQ(Where(query->WhereWithinDistance("p", point, TolveGeoDistance::FromRadians(0.5))),
        R"({"p":{"$nearSphere":{"__type":"GeoPoint","latitude":1,"longitude":2},"$maxDistance":0.5}})");
    EXPECT_EQ(Where(query->WhereMatches("a", "^b", "i")->WhereContainedIn("c", {1, "x"})->WhereDoesNotExist("d")),
        R"({"a":{"$regex":"^b","$options":"i"},"c":{"$in":[1,"x"]},"d":{"$exists":false}})");
    // The inner query carries its class name, and the ^ stays outside the quoted part so that it
    // still anchors.
    EXPECT_EQ(Where(query->WhereMatchesKeyInQuery("a", "b", query->WhereStartsWith("c", "d"))),
        R"({"a":{"$select":{"query":{"where":{"c":{"$regex":"^\\Qd\\E"}},"className":"Item"},"key":"b"}}})");
    // The first query has no conditions and adds no branch, so two queries leave one entry in $or.
    EXPECT_EQ(Where(QueryServiceExtensions::ConstructOrQuery<TolveObject>(store.client, {query, query->WhereEqualTo("a", 1)})),
        R"({"$or":[{"a":1}]})");

    EXPECT_THROW(query->ThenBy("a"), Error);
    // Repeating equality or the same operator on a key is refused instead of overwriting the first
    // value.
    EXPECT_THROW(query->WhereEqualTo("a", 1)->WhereEqualTo("a", 2), Error);
    EXPECT_THROW(query->WhereLessThan("a", 1)->WhereLessThan("a", 2), Error);
    EXPECT_THROW(query->WhereNear("p", point)->WhereWithinDistance("p", point, {}), Error);
    EXPECT_THROW(QueryServiceExtensions::ConstructOrQuery<TolveObject>(store.client, {query->Limit(1)}), Error);
    EXPECT_THROW(ObjectServiceExtensions::GetQuery(store.client, "_Installation")->CountAsync().Result(), Error);
}

TEST(TolveQuery, TakesNoRefusalForNobody) {
    Store store;
    // The 7 is no row, yet it keeps its place as null.
    EXPECT_EQ(store.Rows(200, R"({"results":[{"a":1},7]})"), R"([{"a":1},null])");
    // With both lists present, the one inside data wins over the outer results. The Date without
    // iso stays a plain object.
    EXPECT_EQ(store.Rows(200, R"({"code":200,"results":[1],"data":{"results":[{"b":{"__type":"Date"}}]}})"),
        R"([{"b":{"__type":"Date"}}])");
    for (auto* nobody : {"{}", R"({"code":"200","results":[]})", R"({"data":{}})", R"({"data":{"results":7}})"})
        EXPECT_EQ(store.Rows(200, nobody), "[]") << nobody;

    EXPECT_EQ(
        store.Rows(200, R"({"code":102,"results":[{}]})"), "Cannot query on ACL. Ensure your query does not filter by ACL.");
    EXPECT_EQ(store.Rows(200, R"({"code":"503","message":"busy","data":null})"), "the store refuses: 200 503 busy");
    // None of these may pass for an empty result, though four of the five come with status 200.
    for (auto& [status, body] : List<std::pair<int, string>>{{200, ""}, {200, "<<< nonsense"},
             {200, R"({"code":101,"error":"no such table"})"}, {429, "{}"}, {200, "<html>sign in to this network</html>"}})
        EXPECT_TRUE(store.Rows(status, body).starts_with("the store refuses")) << body;
    EXPECT_EQ(store.Rows(404, ""), "Error 404");
}

TEST(TolveQuery, FindsRowsThatReferToOthers) {
    Store store;    // nobody is signed in
    store.store->Say(200,
        R"({"results":[{"objectId":"a","owner":{"__type":"Pointer","className":"Keeper","objectId":"k"},"fish":{"__type":"Relation","className":"Fish"},"none":null}]})");
    for (auto& item : {store.query->FindAsync().Result().First(), store.query->FirstAsync().Result()}) {
        EXPECT_EQ(item->Get<Ref<TolveObject>>("owner")->ObjectId(), "k");
        EXPECT_EQ(item->GetRelation<TolveObject>("fish")->Query()->ClassName, "Fish");
        EXPECT_FALSE(item->Get<Ref<TolveObject>>("none"));
    }
}

TEST(TolveQuery, CountsAndTakesTheFirst) {
    Store store;
    store.store->Say(200, R"({"count":"7"})");
    // A count needs no rows, so the limit of 20 becomes 0; the skip is still sent.
    EXPECT_EQ(store.query->Limit(20)->Skip(1)->CountAsync().Result(), 7);
    EXPECT_EQ(store.store->heard.Last(), "GET classes/Item?skip=1&limit=0&count=1");
    store.store->Say(200, R"({"results":[]})");
    EXPECT_THROW(store.query->CountAsync().Result(), Error);
    EXPECT_FALSE(store.query->FirstOrDefaultAsync().Result());
    EXPECT_THROW(store.query->FirstAsync().Result(), TolveFailureException);
    // GetAsync drops the earlier condition on "a": the request below asks for objectId alone, with
    // limit 1.
    EXPECT_THROW(store.query->WhereEqualTo("a", 1)->GetAsync("x1").Result(), TolveFailureException);
    EXPECT_EQ(store.store->heard.Last(), "GET classes/Item?where=%7B%22objectId%22%3A%22x1%22%7D&limit=1");
}
