/*
 * Runs a real server and client on this machine and checks questions, whole texts and hanging up.
 * Answers come on other threads, so the tests wait for a condition instead of reading results at
 * once. Each test gets its own pair and its own port.
 */
#include "util/VokNet.h"
#include <gtest/gtest.h>
#include <thread>
#include "net/Link.h"

namespace {
struct Linked : testing::Test {
    Linked() {
        server->Config.ServerPort = FreePort();
        server->Init();
        client->Config = {VokGPTServerMode::Server, "127.0.0.1", server->Config.ServerPort};
    }
    // Port 0 lets the system choose a free one. The door is only there to learn its number, and
    // the server opens its own afterwards.
    static int FreePort() { return New<TextDoor>(0)->Port(); }
    // Gives up after 2000 rounds of at least 1 ms. Each round also steps a frame, so that waiting
    // tasks can get on.
    static bool Wait(const std::function<bool()>& isSo) {
        for (int i = 0; i < 2000 && !isSo(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Frame::Step();
        }
        return isSo();
    }
    Ref<VokNetServer> server = New<VokNetServer>();
    Ref<VokNetClient> client = New<VokNetClient>();
};
}    // namespace

TEST_F(Linked, AQuestionIsAnsweredOnce) {
    server->On("weather", {nullptr, [this](VokNetServerMessageInfo info) {
        // Neither the other name before the answer nor the second answer after it may reach the
        // question. The answer is in quotes because it is read as JSON.
        server->Send(info.client, "other", "nobody listens");
        server->Send(info.client, "weather", "\"" + info.message + ": 小雨\"");
        server->Send(info.client, "weather", "\"again\"");
    }});
    client->Init();
    ASSERT_TRUE(client->IsInit());
    const auto answer = client->NetAPI<string>("weather", "today");
    EXPECT_TRUE(Wait([&] { return answer.IsDone(); }));
    EXPECT_EQ(answer.Result(), "today: 小雨");
    EXPECT_TRUE(client->NetEvent["weather"].IsEmpty());
}

TEST_F(Linked, TextsArriveWholeHoweverTheyTravel) {
    List<string> heard;
    std::mutex mutex;
    server->On("line", {nullptr, [&](VokNetServerMessageInfo info) {
        const std::lock_guard lock(mutex);
        heard.Add(info.message);
    }});
    auto line = TextLine::Open("127.0.0.1", server->Config.ServerPort);
    const string long_ = string(5000, 'x') + "潮栖岛";    // longer than one reading, and cut within a letter
    // The broken text must neither count nor end the line: exactly the three after it are
    // expected.
    line->Say("{broken");
    for (auto& text : {string("one"), string("two"), long_}) line->Say(R"({"EventName":"line","Message":")" + text + "\"}");
    EXPECT_TRUE(Wait([&] {
        // The listener adds on the line's thread, so reading takes the lock too.
        const std::lock_guard lock(mutex);
        return heard.Count() == 3;
    }));
    EXPECT_EQ(Join(heard, " "), "one two " + long_);
}

TEST_F(Linked, WhoeverIsGoneIsToldApart) {
    client->Init();
    EXPECT_TRUE(client->IsInit());
    server->On("bye", {nullptr, [](VokNetServerMessageInfo info) { info.client->HangUp(); }});
    client->Send("bye", "");
    EXPECT_TRUE(Wait([this] { return !client->IsInit(); }));
    client->Send("bye", "");    // nobody hears it
    // Nobody listens on this port, so connecting fails, and isLink has to go back to false after
    // the earlier success.
    client->Config.ServerPort = FreePort();
    client->Init();
    EXPECT_FALSE(client->IsInit());
    EXPECT_FALSE(client->isLink);
}
