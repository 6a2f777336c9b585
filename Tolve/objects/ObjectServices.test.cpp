/*
 * Runs the services for many objects against a store double: Say lines up replies, and heard keeps
 * the requests as text. The tests compare these requests word for word, since their number and
 * order show how objects are grouped and which go first. They then look at the objects themselves,
 * to see what a success or a refusal has left in them.
 */
#include "Tolve/objects/ObjectServices.h"
#include "Tests/StoreDouble.h"
#include "Tolve/objects/ObjectController.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/wire/JsonUtilities.h"
#include "Tolve/wire/TolveCommand.h"

namespace {

// A store double with a client of its own for each test. The store must be declared before the
// client, whose initializer uses it.
struct ManyObjects {
    Ref<TolveObject> Made(const char* className) { return New<TolveObject>(className, client); }
    Ref<TolveObject> Stored(const char* className, const string& id) {
        return ObjectServiceExtensions::CreateObjectWithoutData(client, className, id);
    }
    // Result waits for the task and throws what it threw, so tests can expect errors from this
    // call.
    void Save(const List<Ref<TolveObject>>& objects) { ObjectServiceExtensions::SaveObjectsAsync(client, objects).Result(); }
    void GiveIds(const List<string>& ids) {
        for (auto& id : ids) store->Say(201, JsonUtilities::Encode(Value::Fields{{"objectId", id}}));
    }
    Ref<StoreDouble> store = New<StoreDouble>();
    Ref<TolveClient> client = store->Client();
};

}    // namespace

TEST(ObjectServices, SaveChildrenBeforeTheirParents) {
    ManyObjects many;
    const auto parent = many.Made("Pond"), child = many.Made("Fish"), last = many.Made("Boat");
    parent->Item("fish", List<Value>{child});
    // Ids are handed out in the order of the requests: Fish and Boat make the first wave, and the
    // Pond waits for the id of its Fish.
    many.GiveIds({"f1", "b1", "p1"});
    many.Save({parent, child, last});    // the child is known already when its turn comes
    EXPECT_EQ(many.store->heard, (List<string>{"POST classes/Fish {}", "POST classes/Boat {}",
                                     R"(POST classes/Pond {"fish":[{"__type":"Pointer","className":"Fish","objectId":"f1"}]})"}));
    EXPECT_FALSE(parent->IsDirty() || child->IsDirty() || last->IsDirty());

    const auto one = many.Made("Fish"), other = many.Made("Fish");
    one->Item("friend", other);
    other->Item("friend", one);
    EXPECT_THROW(many.Save({one}), Error);
    // Still the three requests from before: the circle was noticed before anything was sent.
    EXPECT_EQ(many.store->heard.Count(), 3);
    // Takes back the only change of this one, so the two no longer refer to each other.
    other->Revert();

    const auto born = many.Made("Fish");    // a stored one in between makes it possible
    child->Item("friend", born);
    born->Item("friend", child);
    // The new one can go first, because its friend has an id. The friend can name it only once it
    // is f2, and so follows with a PUT.
    many.GiveIds({"f2", "f1"});
    born->SaveAsync().Result();
    EXPECT_EQ(many.store->heard.Range(3, 9),
        (List<string>{R"(POST classes/Fish {"friend":{"__type":"Pointer","className":"Fish","objectId":"f1"}})",
            R"(PUT classes/Fish/f1 {"friend":{"__type":"Pointer","className":"Fish","objectId":"f2"}})"}));
    EXPECT_FALSE(born->IsDirty());
    // Ends the circle between these two as well, which by now lies in the saved data.
    child->MutateState([](auto& state) { state.ServerData.Clear(); });
}

TEST(ObjectServices, GiveBackWhatWasNotSaved) {
    ManyObjects many;
    const auto refused = many.Made("Fish"), saved = many.Made("Fish");
    refused->Item("name", "Ru");
    // The first save uses up the refusal and f2, the second the reply without an id, and the third
    // f1.
    many.store->Say(400, R"({"code":142,"error":"no"})");
    many.GiveIds({"f2"});
    many.store->Say(201, "{}");    // without an id it is no row
    many.GiveIds({"f1"});
    EXPECT_THROW(many.Save({refused, saved}), TolveFailureException);
    EXPECT_TRUE(refused->IsKeyDirty("name"));
    EXPECT_THROW(many.Save({refused}), Error);
    EXPECT_TRUE(refused->IsKeyDirty("name"));
    // Its neighbour's refusal made the whole call throw, yet this one has kept its id.
    EXPECT_EQ(saved->ObjectId(), "f2");
    many.Save({refused, saved});
    // One request only: the object saved earlier has no changes and isn't sent again.
    EXPECT_EQ(many.store->heard.Range(3, 9), (List<string>{R"(POST classes/Fish {"name":"Ru"})"}));
    EXPECT_EQ(refused->ObjectId(), "f1");
}

TEST(ObjectServices, KeepWhatTheReplyDoesNotMention) {
    ManyObjects many;
    // One is saved by itself and the other through the save for many, as both ways have to drop
    // the coder's own values.
    const auto alone = many.Stored("Fish", "a"), together = many.Stored("Fish", "b");
    for (auto& fish : {alone, together}) {
        fish->Item("code", 7);
        fish->Item("emailVerified", true);
    }
    many.store->Say(200, R"({"updatedAt":"2024-05-06 08:00:00"})");
    alone->SaveAsync().Result();
    many.Save({together});
    for (auto& fish : {alone, together})
        EXPECT_TRUE(!fish->IsDirty() && fish->Get<int>("code") == 7 && fish->Get<bool>("emailVerified")) << fish->ObjectId();
}

TEST(ObjectServices, DeleteFiftyInARequest) {
    ManyObjects many;
    // With this one left out, 120 rows remain, which makes three requests.
    List<Ref<TolveObject>> fish{many.Made("Fish")};    // has no row
    for (int i = 0; i < 120; ++i) fish.Add(many.Stored("Fish", Text(i)));
    for (int count : {50, 50, 20})
        many.store->Say(200, JsonUtilities::Encode(Value::Fields{
                                 {"results", List<Value>(size_t(count), Value::Fields{{"success", Value::Fields{}}})}}));
    ObjectServiceExtensions::DeleteObjectsAsync(many.client, fish).Result();
    // Splitting at DELETE gives one piece more than there are deletions, hence the minus one.
    EXPECT_EQ(
        many.store->heard.Select([](auto& request) { return Split(request, "DELETE").Count() - 1; }), (List<int>{50, 50, 20}));
    EXPECT_TRUE(many.store->heard[0].starts_with(R"(POST batch {"requests":[{"method":"DELETE","path":"/1/classes/Fish/0"},)"))
        << many.store->heard[0];
    EXPECT_TRUE(fish.Last()->IsDirty());

    // An empty list still sends one request, with no entries in it.
    many.store->Say(200, R"({"results":[]})");
    ObjectServiceExtensions::DeleteObjectsAsync(many.client, {}).Result();
    EXPECT_EQ(many.store->heard.Last(), R"(POST batch {"requests":[]})");
    // One success, one error with a code, and one entry that is neither: each must end its own
    // task in its own way.
    many.store->Say(200, R"({"results":[{"success":{}},{"error":{"code":101,"error":"gone"}},7]})");
    const auto results = many.client->ObjectController()->DeleteAllAsync({fish[1]->State, fish[2]->State, fish[3]->State}, "");
    EXPECT_NO_THROW(results[0].Result());
    try {
        results[1].Result();
        FAIL();
    } catch (const TolveFailureException& error) { EXPECT_EQ(error.Code, ErrorCode::ObjectNotFound); }
    EXPECT_THROW(results[2].Result(), Error);
    EXPECT_THROW(ObjectServiceExtensions::DeleteObjectsAsync(many.client, {fish[1]}).Result(), Error);    // three answers to one
}

TEST(ObjectServices, FetchOnceForEachClass) {
    ManyObjects many;
    const auto one = many.Stored("Fish", "a"), other = many.Stored("Fish", "b");
    one->Item("size", 3);
    // The reply has a row for a and none for b.
    many.store->Say(200, R"({"results":[{"objectId":"a","name":"Ru"}]})");
    ObjectServiceExtensions::FetchObjectsIfNeededAsync(many.client, {one, other}).Result();
    EXPECT_EQ(many.store->heard,
        (List<string>{"GET classes/Fish?where=%7B%22objectId%22%3A%7B%22%24in%22%3A%5B%22a%22%2C%22b%22%5D%7D%7D"}));
    EXPECT_EQ(one->Get<string>("name"), "Ru");
    EXPECT_TRUE(one->IsKeyDirty("size") && one->Get<int>("size") == 3);    // what isn't saved yet stays
    // The object that wasn't found stays without data, and the call doesn't throw for it.
    EXPECT_FALSE(other->IsDataAvailable());
    ObjectServiceExtensions::FetchObjectsIfNeededAsync(many.client, {one}).Result();
    // The object has its data by now, so no second request goes out.
    EXPECT_EQ(many.store->heard.Count(), 1);
    EXPECT_THROW(ObjectServiceExtensions::FetchObjectsAsync(many.client, {many.Made("Fish")}).Result(), Error);
}

TEST(ObjectServices, StayWithTheirRow) {
    ManyObjects many;
    many.store->Say(200, "{}");
    many.Stored("Fish", "../Boat/b 1")->DeleteAsync().Result();
    // The slashes and the space are escaped, so the whole id remains one segment under Fish.
    EXPECT_EQ(many.store->heard.Last(), "DELETE classes/Fish/..%2FBoat%2Fb%201");
    // Two dots would lead out of the class even without a slash, so such an id throws.
    EXPECT_THROW(many.Stored("Fish", "..")->DeleteAsync().Result(), Error);
    // The status is 200, but an error code in the body still makes it a refusal.
    many.store->Say(200, R"({"code":119,"error":"not yours"})");
    const auto kept = many.Stored("Fish", "a");
    EXPECT_THROW(kept->DeleteAsync().Result(), TolveFailureException);
    EXPECT_THROW(kept->FetchAsync().Result(), TolveFailureException);
    // A deletion that failed doesn't mark the object dirty, and a fetch that failed brings no
    // data.
    EXPECT_FALSE(kept->IsDirty() || kept->IsDataAvailable());
}

TEST(ObjectServices, RelateObjects) {
    ManyObjects many;
    const auto pond = many.Stored("Pond", "p"), fish = many.Stored("Fish", "f");
    const auto relation = pond->GetRelation<TolveObject>("fish");
    // While the class of the related objects is unknown, the query names the Pond and asks the
    // store to redirect by the key.
    EXPECT_EQ(JsonUtilities::Encode(relation->Query()->BuildParameters(true)),
        R"({"where":{"$relatedTo":{"object":{"__type":"Pointer","className":"Pond","objectId":"p"},"key":"fish"}},"className":"Pond","redirectClassNameForKey":"fish"})");
    relation->Add(fish);
    // The first object added tells the relation its class, and a relation asked for anew knows it
    // too.
    EXPECT_EQ(pond->GetRelation<TolveObject>("fish")->Query()->ClassName, "Fish");
    EXPECT_THROW(relation->Add(many.Made("Fish")), Error);
    many.store->Say(200, "{}");
    pond->SaveAsync().Result();
    EXPECT_EQ(many.store->heard.Last(), R"(PUT classes/Pond/p {"fish":["f"]})");
}
