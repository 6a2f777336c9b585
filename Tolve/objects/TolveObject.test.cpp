/*
 * Checks how objects change, save, refer to each other and get their class, against a store double
 * that is told its replies beforehand and keeps the requests it hears. Replies are used up in the
 * order they were queued, so the order of the requests decides which save gets which answer. With
 * the plain double a test can take the result of a save directly; with the slow one it has to run
 * frames before it looks. The dog and cat types exist for the class tests, where several types
 * compete for one class name.
 */
#include "Tolve/objects/TolveObject.h"
#include "Tests/StoreDouble.h"
#include "Tolve/objects/FieldOperations.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/users/TolveACL.h"

namespace {

/// Answers in the next frame, so that things happen meanwhile.
struct SlowStore : StoreDouble {
    // The base is asked only after the wait, so a request is heard a frame after the save began.
    // Edits and cancels made right after SaveAsync fall into that gap.
    Task<WebReply> ExecuteAsync(
        Ref<TolveCommand> command, Action<DataTransferLevel> uploaded, Action<DataTransferLevel> downloaded) override {
        co_await NextFrame();
        co_return co_await StoreDouble::ExecuteAsync(command, uploaded, downloaded);
    }
};
struct Dog : TolveObject {
    using TolveObject::TolveObject;
    static const TolveObjectClass Declared;
    const TolveObjectClass& Type() const override { return Declared; }
    // Makes one key read-only, so that setting "breed" through Item throws further down.
    bool CheckKeyMutable(const string& key) const override { return key != "breed"; }
};
struct Puppy : Dog {
    using Dog::Dog;
    static const TolveObjectClass Declared;
    const TolveObjectClass& Type() const override { return Declared; }
};
struct Cat : TolveObject {
    using TolveObject::TolveObject;
    static const TolveObjectClass Declared;
};
// All three claim the rows of "Dog". Puppy names Dog as its parent and may take its place; Cat
// descends from TolveObject directly and so conflicts with both.
const TolveObjectClass Dog::Declared = TolveObjectClass::Of<Dog>("Dog", &TolveObject::Declared, {{"Name", "name"}});
const TolveObjectClass Puppy::Declared = TolveObjectClass::Of<Puppy>("Dog", &Dog::Declared, {});
const TolveObjectClass Cat::Declared = TolveObjectClass::Of<Cat>("Dog", &TolveObject::Declared, {});

}    // namespace

TEST(TolveObject, SavesFailsAndSavesAgain) {
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    const auto fish = New<TolveObject>("Fish", client);
    fish->Item("name", "Ru");
    fish->Increment("count", 2);
    store->Say(201, R"({"objectId":"f1","createdAt":"2024-05-01 10:00:00"})");
    fish->SaveAsync().Result();
    // An increment of a field that had no value goes out as the plain number 2.
    EXPECT_EQ(store->heard.Last(), R"(POST classes/Fish {"name":"Ru","count":2})");
    EXPECT_EQ(fish->ObjectId(), "f1");
    // IsNew is still true after the save that created the row, so it can't be used to ask whether
    // an object has been saved. The id tells that.
    EXPECT_TRUE(fish->IsNew());
    EXPECT_FALSE(fish->IsDirty());
    fish->SaveAsync().Result();
    EXPECT_EQ(store->heard.Count(), 1);    // nothing to say

    fish->Item("name", "Ra");
    // Three ways to fail: an error status, a 200 whose body carries a code and a message, and no
    // connection at all. After each of them the change has to be pending again.
    store->Say(400, R"({"code":142,"error":"no"})");
    store->Say(200, R"({"code":"503","message":"busy","data":null})");
    store->Fail("the cable");
    for (int i = 0; i < 3; ++i) {
        fish->SaveAsync().Result();
        EXPECT_TRUE(fish->IsKeyDirty("name")) << i;
    }
    // The name from the failed saves and this increment travel together. The request carries the
    // amount 1, not the local sum of 2 + 1, and the 8 in the reply becomes the value.
    fish->Increment("count");
    store->Say(200, R"({"count":8})");
    fish->SaveAsync().Result();
    EXPECT_EQ(store->heard.Last(), R"(PUT classes/Fish/f1 {"name":"Ra","count":1})");
    // Read twice, because reading must leave the value where it is.
    EXPECT_EQ(fish->Get<string>("name") + fish->Get<string>("name"), "RaRa");
    EXPECT_EQ(fish->Get<int>("count"), 8);
    EXPECT_FALSE(fish->IsDirty());
}

TEST(TolveObject, SavesInTurn) {
    const auto store = New<SlowStore>();
    const auto client = store->Client();
    const auto fish = New<TolveObject>("Fish", client);
    fish->Item("name", "Ru");
    store->Say(201, R"({"objectId":"f1"})");
    // Refuses the second save. Its changes then have to go out again with the third, which is why
    // the last two requests expected below are the same.
    store->Say(400, R"({"error":"no"})");
    store->Say(200, "{}");
    const auto first = fish->SaveAsync();
    // Comes after the first save began but before its request is heard. The POST must still say
    // "Ru": a save sends what was set when it was called.
    fish->Item("name", "Ra");
    fish->AddToList("tags", 1);
    // Both are asked for while the first is under way. They have to wait for it, since only its
    // reply brings the id "f1" that their address needs.
    const auto second = fish->SaveAsync(), parent = ObjectServiceExtensions::SaveObjectsAsync(client, {fish});
    Frame::Run(0.5f);
    EXPECT_TRUE(first.IsDone() && second.IsDone() && parent.IsDone());
    EXPECT_EQ(store->heard, (List<string>{R"(POST classes/Fish {"name":"Ru"})", R"(PUT classes/Fish/f1 {"name":"Ra","tags":[1]})",
                                R"(PUT classes/Fish/f1 {"name":"Ra","tags":[1]})"}));

    fish->AddToList("tags", 2);
    const auto stopped = fish->SaveAsync();
    fish->AddUniqueToList("tags", 3);    // does not become one with the change before
    // The change that was being sent must come back and be put before the newer one: [1] with 2
    // and then 3 gives the [1,2,3] expected below.
    stopped.Cancel();
    Frame::Run(0.2f);
    EXPECT_FALSE(fish->IsSaving());
    // Goes through only if the cancelled save has given up its turn; otherwise this one would wait
    // for it forever.
    fish->SaveAsync();
    Frame::Run(0.2f);
    EXPECT_EQ(store->heard.Last(), R"(PUT classes/Fish/f1 {"tags":[1,2,3]})");
}

TEST(TolveObject, IsSavedOnceForAllThatReferToIt) {
    const auto store = New<SlowStore>();
    const auto client = store->Client();
    const auto child = New<TolveObject>("Fish", client), one = New<TolveObject>("Pond", client),
               other = New<TolveObject>("Pond", client);
    // Has an id from the start, so the ponds can point to it before it is saved, and its own save
    // is a PUT.
    const auto keeper = ObjectServiceExtensions::CreateObjectWithoutData(client, "Keeper", "k");
    for (auto& pond : {one, other}) {
        pond->Item("fish", child);
        pond->Item("keeper", keeper);
    }
    keeper->Item("ponds", List<Value>{one, other});    // can only be saved after both
    // One reply for each expected request, in the order fish, first pond, second pond, keeper. A
    // child saved twice would take an id meant for another object.
    for (auto* id : {"f", "p", "q", "k"}) store->Say(201, string(R"({"objectId":")") + id + "\"}");
    // Both saves need the same fish and the same keeper at the same time, and have to share the
    // work.
    const auto first = one->SaveAsync(), second = other->SaveAsync();
    Frame::Run(0.5f);
    EXPECT_TRUE(first.IsDone() && second.IsDone());
    // Cuts each request before its body, since only the order and the addresses matter here.
    EXPECT_EQ(store->heard.Select([](auto& request) { return request.substr(0, request.find(" {")); }),
        (List<string>{"POST classes/Fish", "POST classes/Pond", "POST classes/Pond", "PUT classes/Keeper/k"}));
    EXPECT_FALSE(one->IsDirty() || other->IsDirty() || keeper->IsDirty());
    // Ponds and keeper hold references to each other. Emptying the keeper breaks the ring, so that
    // they can be freed.
    keeper->MutateState([](auto& state) { state.ServerData.Clear(); });
}

TEST(TolveObject, TellsWhatChanges) {
    const auto client = New<StoreDouble>()->Client();
    const auto fish = New<TolveObject>("Fish", client);
    List<string> told;
    fish->PropertyChanged += {nullptr, [&](Ref<TolveObject>, string name) { told.Add(name); }};
    fish->ACL(New<TolveACL>());
    // The order is part of the check: first that the object became dirty, then the field. "ACL" is
    // told twice, around the "Item[]" that stands for access by key.
    EXPECT_EQ(told, (List<string>{"IsDirty", "ACL", "Item[]", "ACL"}));
    fish->SetIfDifferent("name", "Ru");
    told.Clear();
    fish->SetIfDifferent("name", "Ru");
    EXPECT_TRUE(told.IsEmpty());
    // If the comparison went through doubles, the second number would count as no change and the
    // field would stay at 9007199254740992.
    for (long long number : {9007199254740992, 9007199254740993}) {    // as doubles they are the same
        fish->SetIfDifferent("number", number);
        EXPECT_EQ(fish->Get<long long>("number"), number);
    }
    // Refused in turn: adding a key that is already there, storing an object that is no value,
    // counting up a text, and reading a text as a number. None of them may touch the field, as the
    // check after them shows.
    EXPECT_THROW(fish->Add("name", "Ra"), Error);
    EXPECT_THROW(fish->Set("name", Ref<Object>(New<Object>())), Error);
    EXPECT_THROW(fish->Increment("name"), Error);
    EXPECT_THROW(fish->Get<int>("name"), Error);
    EXPECT_EQ(fish->Get<string>("name"), "Ru");
    // The name was never saved, so going back to the saved state leaves no such field.
    fish->Revert();
    EXPECT_FALSE(fish->TryGetValue<string>("name"));

    const auto one = ObjectServiceExtensions::CreateObjectWithoutData(client, "Fish", "f1"),
               other = ObjectServiceExtensions::CreateObjectWithoutData(client, "Fish", "f2");
    // An object made from an id alone has no data and no changes. The shared CreatingPointer mark
    // must be off again afterwards, or objects made later would be taken for pointers.
    EXPECT_FALSE(one->IsDataAvailable() || one->IsDirty() || TolveObject::CreatingPointer);
    // Writing into the state bypasses the pending changes, so the reference counts as saved data
    // and doesn't make the object dirty.
    one->MutateState([&](auto& state) { state.ServerData["friend"] = other; });
    other->MutateState([&](auto& state) { state.ServerData["friend"] = one; });
    EXPECT_FALSE(one->IsDirty());    // although they refer to each other
    other->Item("name", "Ro");
    // The dirty check follows references: a change in the friend is enough, though nothing was set
    // on this object itself.
    EXPECT_TRUE(one->IsDirty());
    // The way leads from one to the other and back, yet the list holds the friend once and leaves
    // out the object that was asked.
    EXPECT_EQ(one->FindUnsavedChildren(), (List<Ref<TolveObject>>{other}));
    // Breaks the ring of references between the two, as in the test before.
    other->MutateState([](auto& state) { state.ServerData.Clear(); });
}

TEST(TolveObject, HasTheClassOfItsRows) {
    const auto client = New<StoreDouble>()->Client();
    const auto classes = client->ClassController();
    int count = 0;
    classes->AddRegisterHook(Dog::Declared, {nullptr, [&] { ++count; }});
    // Four calls, but the hook runs twice: once for Dog and once when the more derived Puppy
    // replaces it. Adding the base again must not undo that.
    for (auto* type : {&Dog::Declared, &Puppy::Declared, &Dog::Declared, &Puppy::Declared}) classes->AddValid(*type);
    EXPECT_EQ(count, 2);
    EXPECT_THROW(classes->AddValid(Cat::Declared), Error);
    // A name that has a registered type can't be queried by the bare name; the typed GetQuery is
    // meant for it.
    EXPECT_THROW(ObjectServiceExtensions::GetQuery(client, "Dog"), Error);
    // A name without a registered type matches the plain TolveObject. "Dog" no longer matches Dog,
    // because Puppy has taken over its rows.
    EXPECT_TRUE(classes->GetClassMatch("Fish", TolveObject::Declared) && !classes->GetClassMatch("Dog", Dog::Declared));

    // Asked for as Dog, made as Puppy: the registered type decides, and the result is still a Dog
    // to the caller.
    const auto dog = ObjectServiceExtensions::CreateObjectWithData<Dog>(client, {{"name", "Wu"}});
    EXPECT_TRUE(As<Puppy>(dog));
    // Puppy declares no properties, so "Name" is found in the table of its parent Dog and leads to
    // the key "name".
    EXPECT_EQ(dog->ClassName() + dog->GetProperty<string>("Name"), "DogWu");
    EXPECT_THROW(dog->Item("breed", "x"), Error);
    // A plain object needs a class name: with only a hub there is none to take, and a blank one is
    // refused as well.
    EXPECT_THROW(New<TolveObject>(Ref<IServiceHub>(client)), Error);
    EXPECT_THROW(New<TolveObject>(" ", client), Error);
    EXPECT_THROW(ObjectServiceExtensions::GetFieldForPropertyName(client, "Dog", "Tail"), Error);
    EXPECT_TRUE(As<TolveRelation<Puppy>>(RelationServiceExtensions::CreateRelation(client, nullptr, "", "Dog")));
}

TEST(TolveObject, ReadsAState) {
    // A date that can't be read is left out and an empty key is dropped, while " True " is read
    // despite its spaces and capital letter.
    const auto state = MutableObjectState::Decode(
        Value::Fields{{"className", "Fish"}, {"objectId", "f1"}, {"createdAt", "nonsense"}, {"isNew", " True "}, {"", 1}});
    EXPECT_TRUE(state->IsNew && !state->CreatedAt && state->ContainsKey("className") && !state->ContainsKey(""));
    // Unlike a bad date, a bad "isNew" makes the whole state unreadable, as does a value that has
    // no fields.
    EXPECT_FALSE(MutableObjectState::Decode(Value::Fields{{"isNew", "perhaps"}}));
    EXPECT_FALSE(MutableObjectState::Decode(7));
    // The error doesn't reach the caller. The copy keeps what was done before the throw, and the
    // original keeps "f1".
    const auto changed = state->MutatedClone([](auto& clone) {
        clone.ObjectId = "f2";
        throw Error("no further");
    });
    EXPECT_EQ(state->ObjectId + changed->ObjectId, "f1f2");
}
