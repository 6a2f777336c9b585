/*
 * Covers the JSON form of rights, the refusal of users without an id, and a role from its name
 * check to its first save.
 */
#include "Tolve/users/TolveACL.h"
#include "Tests/StoreDouble.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/users/TolveUser.h"
#include "Tolve/wire/JsonUtilities.h"

// The hub may be null because ConvertToJSON doesn't use it.
static string TextOf(const Ref<TolveACL>& rights) { return JsonUtilities::Encode(rights->ConvertToJSON(nullptr)); }

TEST(TolveACL, SaysWhoMayDoWhat) {
    const auto client = New<StoreDouble>()->Client();
    const auto rights = New<TolveACL>();
    EXPECT_EQ(TextOf(rights), "{}");
    rights->SetRoleWriteAccess("elders", true);
    rights->SetWriteAccess("u1", true);
    rights->SetReadAccess("u1", true);
    rights->PublicReadAccess(true);
    // Readers are written before writers, so "role:elders" comes last though it was set first.
    EXPECT_EQ(TextOf(rights), R"({"u1":{"read":true,"write":true},"*":{"read":true},"role:elders":{"write":true}})");
    rights->PublicReadAccess(false);
    EXPECT_FALSE(rights->PublicReadAccess() || rights->GetReadAccess("u2") || !rights->GetRoleWriteAccess("elders"));

    const Value::Fields inner{{"u1", Value::Fields{{"read", false}}}, {"u2", true}};
    EXPECT_EQ(TextOf(New<TolveACL>(inner)), R"({"u1":{"read":true}})");
    EXPECT_EQ(TextOf(New<TolveACL>(Value::Fields{{"ACL", inner}})), R"({"u1":{"read":true}})");
    const auto stranger = New<TolveUser>(client);
    EXPECT_THROW(New<TolveACL>(stranger), Error);
    EXPECT_THROW(rights->SetReadAccess(stranger, true), Error);
}

TEST(TolveRole, HasAFixedName) {
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    client->Publicize();
    const auto role = New<TolveRole>("Elders of-the_isle 2", New<TolveACL>());
    // Empty text, a forbidden sign, a letter outside the list, a line break and a number: each
    // must fail.
    for (auto& name : List<Value>{"", "a!", "潮", "a\n", 7}) EXPECT_THROW(role->Item("name", name), Error);
    role->Users()->Add(ObjectServiceExtensions::CreateObjectWithoutData<TolveUser>(client, "u1"));
    store->Say(201, R"({"objectId":"r1"})");
    role->SaveAsync().Result();
    EXPECT_EQ(store->heard.Last(), R"(POST classes/_Role {"name":"Elders of-the_isle 2","ACL":{},"users":["u1"]})");
    // The save gave the role the id "r1", and from then on its name is fixed.
    EXPECT_THROW(role->Name("Others"), Error);
}
