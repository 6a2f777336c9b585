/*
 * Checks what field changes do to a value and to each other. The small functions below each make
 * one kind of change, and tables run them two ways: Apply works out a new value from an old one,
 * and MergeWithPrevious folds a later change into an earlier one, so that one stands for both. The
 * last test covers objects as items, where two with the same class and id count as the same row.
 */
#include "Tolve/objects/FieldOperations.h"
#include "Tests/StoreDouble.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/wire/JsonUtilities.h"

using FieldChange = Ref<ITolveFieldOperation>;
static FieldChange Setting(const Value& value) { return New<TolveSetOperation>(value); }
static FieldChange Raising(const Value& amount) { return New<TolveIncrementOperation>(amount); }
static FieldChange Adding(const List<Value>& items) { return New<TolveAddOperation>(items); }
static FieldChange AddingOnce(const List<Value>& items) { return New<TolveAddUniqueOperation>(items); }
static FieldChange Removing(const List<Value>& items) { return New<TolveRemoveOperation>(items); }

TEST(FieldOperations, ChangeAValue) {
    struct Case {
        Value before;
        FieldChange change;
        string after;
    };
    // Adding skips what is there and takes its own items once: [2,3] with 1, 1, 2 gives [2,3,1]. A
    // 2.0 is still added, as it doesn't equal the int 2.
    for (auto& [before, change, after] : List<Case>{{{}, Raising(5), "5"}, {1.5, Raising(5), "6.5"}, {10, Raising(0.5), "10.5"},
             {{}, Adding({1, 1, 2}), "[1,2]"}, {List<Value>{2, 3}, Adding({1, 1, 2}), "[2,3,1]"},
             {List<Value>{2, 3}, Adding({2.0}), "[2,3,2]"}, {List<Value>{1, 1, 2}, Removing({2}), "[1]"},
             {{}, Removing({2}), "[]"}, {List<Value>{1}, AddingOnce({1, 4}), "[1,4]"}})
        EXPECT_EQ(JsonUtilities::Encode(*change->Apply(before, "key")), after);
    // A deleted field has no value, so Apply gives nothing that could be dereferenced.
    EXPECT_FALSE(New<TolveDeleteOperation>()->Apply(7, "key"));
    for (auto& [before, change] :
        List<std::pair<Value, FieldChange>>{{"text", Raising(1)}, {true, Raising(1)}, {7, Adding({1})}, {"text", Removing({1})}})
        EXPECT_THROW(change->Apply(before, "key"), Error);
}

TEST(FieldOperations, BecomeOneWithTheChangeBefore) {
    const FieldChange gone = New<TolveDeleteOperation>();
    struct Case {
        FieldChange before, change;
        string sent;
    };
    // After a deletion a raise starts from nothing and gives 3, while a removal leaves the field
    // deleted. With no change before, a removal stays itself, and its Value is the items to take
    // away.
    for (auto& [before, change, sent] :
        List<Case>{{Setting(10), Raising(5), "15"}, {Raising(2), Raising(3), "5"}, {gone, Raising(3), "3"},
            {Raising(2), Setting("x"), "\"x\""}, {Raising(2), gone, "null"}, {Setting(List<Value>{1}), Adding({1, 2}), "[1,1,2]"},
            {Adding({1}), Adding({2, 1}), "[1,2]"}, {gone, AddingOnce({1}), "[1]"},
            {Setting(List<Value>{1}), AddingOnce({1, 2}), "[1,2]"}, {gone, Removing({1}), "null"},
            {Setting(7), Removing({1}), "[]"}, {Setting(List<Value>{1, 2}), Removing({1}), "[2]"}, {{}, Removing({1}), "[1]"}})
        EXPECT_EQ(JsonUtilities::Encode(change->MergeWithPrevious(before)->Value()), sent);
    // Raising after Setting({}) throws, although Apply takes a missing value as a start from zero.
    for (auto& [before, change] : List<std::pair<FieldChange, FieldChange>>{{Setting("x"), Raising(1)}, {Setting({}), Raising(1)},
             {Adding({1}), Raising(1)}, {Adding({1}), AddingOnce({1})}, {Setting({}), Adding({1})}})
        EXPECT_THROW(change->MergeWithPrevious(before), Error);
}

TEST(FieldOperations, KnowCopiesOfAnObject) {
    const auto client = New<StoreDouble>()->Client();
    auto stored = [&](const char* id) { return ObjectServiceExtensions::CreateObjectWithoutData(client, "Fish", id); };
    const auto older = stored("a"), newer = stored("a"), other = stored("b");
    // The newer copy takes the place of the older one at index 0, so the count stays two.
    const auto items = AddingOnce({newer})->Apply(List<Value>{older, other}, "key")->To<List<Value>>();
    EXPECT_EQ(items.Count(), 2);
    EXPECT_EQ(items[0].To<Ref<TolveObject>>(), newer);
    EXPECT_EQ(Removing({newer})->Apply(List<Value>{older, other}, "key")->To<List<Value>>().Count(), 1);
    // Without ids nothing shows that two objects are the same row.
    const auto born = New<TolveObject>("Fish", client), twin = New<TolveObject>("Fish", client);
    EXPECT_EQ(AddingOnce({born, twin})->Apply(List<Value>(), "key")->To<List<Value>>().Count(), 2);    // neither is lost

    const auto classes = client->ClassController();
    auto relate = [&](List<Ref<TolveObject>> added, List<Ref<TolveObject>> removed) -> FieldChange {
        return New<TolveRelationOperation>(classes, added, removed);
    };
    // The later change wins: adding a cancels its earlier removal, and only b is left to remove.
    const auto both = relate({older}, {})->MergeWithPrevious(relate({}, {older, other}));
    EXPECT_EQ(JsonUtilities::Encode(both->ConvertToJSON(client)),
        R"({"__op":"Batch","ops":[{"__op":"AddRelation","objects":[{"__type":"Pointer","className":"Fish","objectId":"a"}]},)"
        R"({"__op":"RemoveRelation","objects":[{"__type":"Pointer","className":"Fish","objectId":"b"}]}]})");
    EXPECT_THROW(relate({born}, {}), Error);
    EXPECT_THROW(relate({older}, {ObjectServiceExtensions::CreateObjectWithoutData(client, "Bird", "c")}), Error);
}
