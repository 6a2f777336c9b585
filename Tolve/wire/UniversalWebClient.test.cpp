#include "Tolve/wire/UniversalWebClient.h"
#include "Tests/OneAnswer.h"

namespace {
struct Exchange : OneAnswer {
    using OneAnswer::OneAnswer;
    string Ask(Ref<TolveCommand> command, WebReply& reply) {
        command->Resource = url;
        const auto sending =
            New<UniversalWebClient>()->ExecuteAsync(command, {nullptr, [this](float level) { levels += Format("u{0} ", level); }},
                {nullptr, [this](float level) { levels += Format("d{0} ", level); }});
        const string heard = HeardFrom(sending);
        reply = sending.Result();
        return heard;
    }
    string levels;
};
}    // namespace

TEST(UniversalWebClient, SaysWhatTheStoreExpects) {
    WallClock::Set(DateTime(2026, 5, 1, 9, 8, 7, TimeZone::Utc));
    WebReply reply;
    Exchange store("HTTP/1.1 503 Busy\r\nContent-Length: 4\r\n\r\nbusy");
    const string heard = store.Ask(
        New<TolveCommand>("classes/Item", "POST", "t0", Dictionary<string, string>{}, Value::Fields{{"a", "潮"}}), reply);
    EXPECT_EQ(Format("{0} {1}", reply.status, reply.body), "503 busy");
    for (auto* part : {"POST /classes/Item HTTP/1.1\r\n", "\r\ntoken: t0\r\n", "\r\nContent-Type: application/json\r\n",
             "\r\nCache-Control: no-cache\r\n", "\r\nIf-Modified-Since: Fri, 01 May 2026 09:08:07 GMT\r\n",
             "\r\n\r\n{\"a\":\"潮\"}"})
        EXPECT_TRUE(Contains(heard, part)) << part << "\n" << heard;
    EXPECT_EQ(store.levels, "u0 u1 d1 ");

    Exchange other("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    const string bytes =
        other.Ask(New<TolveCommand>("files/a", "POST", "", Dictionary<string, string>{}, optional<string>("\x01"), ""), reply);
    EXPECT_FALSE(Contains(bytes, "Content-Type")) << bytes;
    EXPECT_EQ(other.levels, "u0 u1 ");
    Exchange third("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    EXPECT_TRUE(Contains(third.Ask(New<TolveCommand>("logout", "POST"), reply), "\r\nContent-Length: 0\r\n"));
}
