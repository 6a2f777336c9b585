#include "Tolve/wire/JsonUtilities.h"
#include "Tolve/objects/ObjectState.h"

TEST(TolveJson, ReadsWhatStoresSend) {
    struct Case {
        const char *text, *read;
    };
    for (auto& [text, read] : std::initializer_list<Case>{{R"({"a":1,"b":2,"a":3})", R"({"a":3,"b":2})"}, {"[1, 2, ]", "[1,2]"},
             {R"({"a":1,})", R"({"a":1})"}, {R"({"a"})", "{}"}, {R"({"a":})", "{}"}, {" [ ] ", "[]"}, {"", "{}"}, {" \n", "{}"},
             {"[-0, 9223372036854775807, -1.5e3, 0.25]", "[0,9223372036854775807,-1500,0.25]"},
             {"[true,false,null]", "[true,false,null]"},
             {"[\"line\nbreak\\u0041\\/\\b\\t\\uD83D\\uDC31\"]", "[\"line\\nbreakA/\\b\\t🐱\"]"},
             {"{ \"a\" : [ { } , \"潮\" ] }", R"({"a":[{},"潮"]})"},
             {"<!DocType HTML><body><PRE> busy </PRE>", R"({"error":"Non-JSON response","type":"HTML","content":"busy"})"},
             {"<html></pre><pre>",
                 R"({"error":"Non-JSON response","type":"HTML","content":"Unable to extract meaningful content from HTML."})"}})
        EXPECT_EQ(JsonUtilities::Encode(JsonUtilities::Parse(text)), read) << text;
    const auto numbers = JsonUtilities::Parse("[1, 1.0, 9223372036854775808]").To<Value::Items>();
    EXPECT_TRUE(std::holds_alternative<long long>(numbers[0].content));
    for (int i : {1, 2}) EXPECT_TRUE(std::holds_alternative<double>(numbers[i].content)) << i;

    for (auto* text : {"7", "\"a\"", "[1 2]", "[01]", "[+1]", "[.5]", "[1.]", "[1e]", "[] x", "[\"\\x\"]", "[\"\\u12G4\"]",
             "{\"a\":1", "[{\"a\":1 ]", "[\"", "[\"\\", "[\"\\u00", "{'a':1}", "<p>"})
        EXPECT_THROW(JsonUtilities::Parse(text), Error) << text;
    EXPECT_THROW(JsonUtilities::Parse(string(1'000'000, '[')), Error);
    EXPECT_NO_THROW(JsonUtilities::Parse(string(1000, '[') + string(1000, ']')));
}

TEST(TolveJson, WritesOnlyPlainValues) {
    auto state = New<MutableObjectState>();
    state->ClassName = "Item";
    state->ServerData["Level"] = 7;
    EXPECT_EQ(
        JsonUtilities::Encode(List<Value>{DateTime(2026, 5, 1), Ref<Object>(New<Object>()), Ref<Object>(), "\t\"\x1f/é", 0.5}),
        R"([null,null,null,"\t\"\u001f/é",0.5])");
    EXPECT_EQ(JsonUtilities::Encode(Ref<Object>(state)),
        R"({"ObjectId":null,"ClassName":"Item","CreatedAt":null,"UpdatedAt":null,"ServerData":{"Level":7}})");
}
