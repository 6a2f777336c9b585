#include "Tests/StoreDouble.h"
#include "Tolve/objects/TolveObject.h"
#include "Tolve/wire/Conversion.h"
#include "Tolve/wire/JsonUtilities.h"
#include "Tolve/wire/TolveValues.h"

static string Written(const Value& value) {
    return JsonUtilities::Encode(PointerOrLocalIdEncoder::Instance.Encode(value, nullptr));
}

TEST(TolveValues, TravelThereAndBack) {
    const auto client = New<StoreDouble>()->Client();
    const auto decoder = client->Decoder();
    for (auto* json : {R"({"iso":"2024-05-01 13:45:07","__type":"Date"})", R"({"__type":"Bytes","base64":"AAH/"})",
             R"({"__type":"GeoPoint","latitude":45,"longitude":-180})", R"([null,1,"x",true,0.5,{"a":{"b":[]}}])",
             R"({"__type":"Else","iso":1})"})
        EXPECT_EQ(Written(decoder->Decode(JsonUtilities::Parse(json), client)), json);
    EXPECT_EQ(Written(DateTime(2024, 5, 1, 13, 45, 7.999)), R"({"iso":"2024-05-01 13:45:07","__type":"Date"})");

    auto decode = [&](const char* json) { return decoder->Decode(JsonUtilities::Parse(json), client); };
    EXPECT_TRUE(decode(R"({"__type":"Date","iso":"2024-05-01T13:45:07.000Z"})").IsNull());
    EXPECT_EQ(decode(R"({"__type":"GeoPoint","latitude":"45","longitude":10})").To<Ref<TolveGeoPoint>>()->Latitude, 45);
    for (auto* json :
        {R"({"__type":"Date"})", R"({"__type":"Bytes","base64":"?"})", R"({"__type":"GeoPoint","latitude":91,"longitude":0})",
            R"({"__type":"GeoPoint","latitude":1})", R"({"__type":"Pointer","className":"Item"})",
            R"({"__type":"File","name":"a","url":""})", R"({"__op":"Delete","__type":"Date","iso":""})"})
        EXPECT_THROW(decode(json), Error) << json;

    EXPECT_THROW(Written(Ref<Object>(New<Object>())), Error);
    EXPECT_THROW(Written(List<Value>{Ref<Object>(New<Object>())}), Error);
    const Ref<Object> unsaved = New<TolveObject>("Item", client);
    EXPECT_THROW(Written(unsaved), Error);
    EXPECT_THROW(NoObjectsEncoder::Instance.Encode(unsaved, client), Error);
}

TEST(TolveValues, MakeAStateOfARow) {
    const auto client = New<StoreDouble>()->Client();
    auto state = TolveObjectCoder::Decode(
        JsonUtilities::Parse(
            R"({"objectId":"a1","createdAt":"2024-05-01 10:00:00","className":"Item","name":"x","sessionToken":"t"})"),
        *client->Decoder(), client);
    EXPECT_EQ(state->ObjectId + state->ClassName + state->SessionToken, "a1t");
    EXPECT_EQ(state->UpdatedAt, optional(DateTime(2024, 5, 1, 10)));
    EXPECT_EQ(JsonUtilities::Encode(state->ServerData), R"({"name":"x","sessionToken":"t","code":0,"emailVerified":false})");
    EXPECT_FALSE(TolveObjectCoder::Decode(JsonUtilities::Parse(R"({"emailVerified":"true"})"), *client->Decoder(), client)
            ->Get("emailVerified")
            .To<bool>());
    for (auto& [code, read] :
        List<std::pair<string, Value>>{{"\"404\"", 404}, {"null", 0}, {"\"SPRING\"", "SPRING"}, {"3000000000", 3000000000LL}})
        EXPECT_EQ(
            TolveObjectCoder::Decode(JsonUtilities::Parse(R"({"code":)" + code + "}"), *client->Decoder(), client)->Get("code"),
            read)
            << code;
    EXPECT_THROW(TolveObjectCoder::Decode(7, *client->Decoder(), client), Error);
}

TEST(TolveValues, KnowTheGlobe) {
    const auto half = TolveGeoPoint(0, 0).DistanceTo(TolveGeoPoint(0, 180));
    EXPECT_NEAR(half.Kilometers(), 20015.09, 0.01);
    EXPECT_NEAR(half.Miles(), 12436.94, 0.01);
    EXPECT_NO_THROW(TolveGeoPoint(90, -180));
    EXPECT_THROW(TolveGeoPoint(90.0001, 0), Error);
}

TEST(Conversion, ReadsAValueAsAnotherKind) {
    EXPECT_EQ(Conversion::To<int>("12") + Conversion::To<int>(12), 24);
    EXPECT_FALSE(Conversion::As<string>(12));
    for (auto& none : List<Value>{"twelve", "", " ", "1.5", 1LL << 40, 1e300, {}})
        EXPECT_FALSE(Conversion::As<int>(none)) << none.ToText();
    EXPECT_FALSE(Conversion::As<long long>(1e300));
    EXPECT_EQ(Conversion::To<long long>("9007199254740993"), 9007199254740993);
    EXPECT_THROW(Conversion::To<int>(Value()), Error);
    EXPECT_EQ(Conversion::To<List<string>>(List<Value>{"a", {}}), (List<string>{"a", ""}));
    EXPECT_FALSE(Conversion::To<Ref<Object>>(Value()));
    EXPECT_EQ(Conversion::To<List<int>>(List<Value>{1, "2"}), (List<int>{1, 2}));
    EXPECT_FALSE(Conversion::As<List<int>>(List<Value>{1, "x"}));
    EXPECT_EQ((Conversion::To<Dictionary<string, double>>(Value::Fields{{"a", "0.5"}}).At("a")), 0.5);

    Value::Items items{1, "x"};
    FlexibleListWrapper<int> numbers(items);
    numbers.Add(7);
    EXPECT_EQ(numbers[0] + numbers[2], 8);
    EXPECT_THROW(numbers[1], Error);
    EXPECT_EQ(items.Count(), 3);
}
