/*
 * Checks how the data module tells rows, refusals and outages apart, how it writes statements and
 * reads values, and what becomes of an answer after the player has changed. Most of these cases
 * use FakeNetData, which replaces Send and SendGet, keeps the last request in asked and returns
 * what Say has set. Others talk to services started through OwnServices, so there the real
 * requests and the sign-in are used. The platform settings and the tracking tag have cases of
 * their own.
 */
#include "account/service/NetDataModule.h"
#include "Tests/HeardLog.h"
#include "Tests/OwnServices.h"
#include "account/service/GameCustomInfoConfig.h"
#include "account/service/SQLCMDTool.h"
#include "account/service/TrackingPointModule.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"

using namespace WendleGameService;

namespace {
/// Answers itself, with one text for all.
struct FakeNetData : NetDataModule {
    Task<RequestOverData> Send(string apiKey, Ref<JsonRequest> request) override {
        asked = apiKey + " " + request->jsonData;
        co_return answer;
    }
    Task<WebReply> SendGet(Ref<WebRequest> request) override {
        asked = request->url;
        // Without a message there was no HTTP reply at all, so the GET gets a WebReply that
        // carries just the error.
        co_return answer.message.value_or(WebReply{.error = answer.error});
    }
    // Fills message and responseText alike, so one call prepares both ways of asking. A status
    // other than 200 also gets an error text.
    void Say(int status, const string& body) {
        answer = {.message = WebReply{.status = status, .error = status == 200 ? "" : "Bad", .body = body}, .responseText = body};
    }
    RequestOverData answer;
    string asked;
};
}    // namespace

TEST(NetData, TellsNoRowFromNoAnswer) {
    const HeardLog log{"未找到数据", "JSON解析失败"};
    auto net = New<FakeNetData>();
    auto find = [&] { return net->FindTableDatas("UserData", "SELECT * FROM UserData", {}); };
    net->Say(200, R"({"code":"200","data":[]})");
    EXPECT_EQ(find().Result().Count(), 0);
    // The code may come as a number as well as text.
    net->Say(200, R"({"code":200,"data":[{"Level":7}]})");
    EXPECT_EQ(find().Result()[0]["Level"].To<int>(), 7);
    net->Say(200, R"({"code":"503","message":"服务暂时繁忙"})");
    EXPECT_THROW(find().Result(), NoAnswer);
    net->Say(200, "<<< nonsense");
    EXPECT_THROW(find().Result(), NoAnswer);
    // The body alone would mean an empty table; status 500 has to outweigh it, for rows and for
    // the count.
    net->Say(500, R"({"code":"200","data":[]})");
    EXPECT_THROW(find().Result(), NoAnswer);
    EXPECT_THROW(net->FindTableDataCount("UserData").Result(), NoAnswer);
    // Replaces the whole answer, so no message of the case before is left: the network itself
    // failed.
    net->answer = {.error = "refused"};
    EXPECT_THROW(find().Result(), NoAnswer);
    // Here count is 0 beside a refusal. Returning that 0 would hide that the number isn't known.
    net->Say(200, R"({"code":"503","message":"服务暂时繁忙","count":0,"results":[]})");
    EXPECT_THROW(net->FindTableDataCount("UserData").Result(), NoAnswer);
    net->Say(200, R"({"code":"200","count":249,"results":[]})");
    EXPECT_EQ(net->FindTableDataCount("User Data").Result(), 249);
    EXPECT_TRUE(net->asked.ends_with("/cloud-storage/1.1/classes/User%20Data?count=true&limit=1"));
}

TEST(NetData, SavesAndTellsOfConflicts) {
    auto net = New<FakeNetData>();
    net->Say(200, R"({"code":"200","data":[{"objectId":"n1"}]})");
    EXPECT_EQ(
        net->SaveTableData("T", "", {{"A", List<Value>{1, "b"}}, {"B", true}}).Result()->GetResult<string>("objectId"), "n1");
    // An empty id goes along as the first value, the list turns into JSON text and the flag stays
    // a flag. The three columns, question marks and values must keep one order.
    EXPECT_TRUE(Contains(net->asked,
        R"x(execute/create {"sql":"INSERT INTO T (objectId, A, B) VALUES (?, ?, ?)","placeholderParamList":["","[1,\"b\"]",true],"classList":["T"],"namingStyle":"NONE")x"))
        << net->asked;
    net->Say(200, R"({"code":"1310","message":"changed"})");
    // The data names objectId too, yet it may appear just in the WHERE: the values are 1 for A,
    // then "n1" for the row.
    auto refused = net->SaveTableData("T", "n1", {{"A", 1}, {"objectId", "n1"}}).Result();
    EXPECT_TRUE(Contains(
        net->asked, R"x(execute/update {"sql":"UPDATE T SET A = ? WHERE objectId = ?","placeholderParamList":[1,"n1"])x"))
        << net->asked;
    EXPECT_EQ(refused->code + refused->message, "1310changed");
    // The same refusal gives null through API, whereas SaveTableData hands back its code.
    EXPECT_FALSE(net->API<NetDatasAPIResult>(NetAPIKey::SQLQuery).Result());
    // Unlike 1310, a code that comes with HTTP 401 is no refusal, so the result is null.
    net->Say(401, R"({"code":"720"})");
    EXPECT_FALSE(net->SaveTableData("T", "n1", {{"A", 1}}).Result());
    net->asked.clear();
    EXPECT_EQ(net->SaveTableData("T", "n1", {}).Result()->code, "200");    // nothing to change is nothing to ask
    EXPECT_EQ(net->asked, "");
}

TEST(NetData, ReadsValuesByTheirKind) {
    // The second row is empty and there is no row 3, so index and column can both miss.
    auto result = JsonUtils::ParserResponse<NetDatasAPIResult>(
        R"({"data":[{"first":"x","count":5,"text":"5","list":["a","b"],"none":null},{}]})");
    HeardLog log;
    EXPECT_EQ(result->GetResult<int>("count"), 5);
    EXPECT_EQ(result->GetResult<string>(), "x");
    EXPECT_EQ(result->GetResult<List<string>>("list"), (List<string>{"a", "b"}));
    EXPECT_EQ(result->GetResult<int>("none"), 0);
    EXPECT_EQ(result->GetResultByIndex<string>(3), "");
    EXPECT_EQ(log.Count("类型转换错误"), 0);
    // Text isn't turned into a number, even when it looks like one: "5" gives 0 and one log entry.
    // The null above gave 0 in silence.
    EXPECT_EQ(result->GetResult<int>("text"), 0);
    EXPECT_EQ(log.Count("类型转换错误：text"), 1);
    EXPECT_EQ(NetDataModule::CreateSign("key", true, "1700000000000"), "9726187ba433a8a198771413fd8b5e93,1700000000000,master");
}

TEST(NetData, TalksToTheServices) {
    OwnServices services;
    auto config = OwnServices::Get(
        Visitor::NetDataModule->API<GameCustomInfoConfigAPIResult>("/cloud-storage/application/config/customInfo"));
    ASSERT_TRUE(config);
    EXPECT_EQ(config->data->GetGameVersion(), "0.0.0");

    // Login waits for the success of Register, since the account has to exist first.
    Visitor::user->Register(New<AccountPasswordRegisterForm>("russet01", "acorn_2026", ""),
        {nullptr, [](const auto&) { Visitor::user->Login("russet01", "acorn_2026"); }});
    ASSERT_TRUE(OwnServices::WaitUntil([] { return Visitor::user->IsLoginOnline(); }));
    const string id = Visitor::user->UserId();
    auto rows = [&] {
        return OwnServices::Get(Visitor::NetDataModule->FindTableDatas(
            "UserData", "SELECT * FROM UserData WHERE  WendleGameSystemUserId = ?  LIMIT 1", {id}));
    };
    // No rows yet, and no NoAnswer: the service did answer. This makes the later row surely the
    // one saved here.
    EXPECT_EQ(rows().Count(), 0);
    const auto saved =
        OwnServices::Get(Visitor::NetDataModule->SaveTableData("UserData", "", {{"WendleGameSystemUserId", id}, {"Level", 3}}));
    ASSERT_TRUE(saved);
    EXPECT_EQ(rows()[0]["objectId"].ToText(), saved->GetResult<string>("objectId"));
    EXPECT_GE(OwnServices::Get(Visitor::NetDataModule->FindTableDataCount("UserData")), 1);
}

TEST(GameConfig, EachPlatformMayDiffer) {
    // The expectations hold where Device::Platform() gives "Linux". The Android entry would
    // otherwise supply 9.0.0, and its place at the front shows that foreign entries are passed
    // over.
    auto config = FromJson<Ref<GameCustomInfoConfig>>(
        R"({"gameversion":"1.0.0","UpdateGameUrl":"all","MaintenanceMessage":"later","UpdateGameUrlList":[
        {"platform":"Android","isInMaintenance":true,"minVersion":"9.0.0"}, {"platform":"Linux","url":"","maintenanceOpenTime":"2026-5-1 8:30"},
        {"platform":"Linux","minVersion":"1.2.0","isInMaintenance":true}]})");
    EXPECT_TRUE(config->GetIsInMaintenance());
    // The second Linux entry is in maintenance but has no message, so the general one is used.
    EXPECT_EQ(config->GetMaintenanceMessage(), "later");
    EXPECT_EQ(config->GetGameVersion(), "1.2.0");
    // The first Linux entry has an empty url, and that still beats "all".
    EXPECT_EQ(config->GetUpdateGameUrl(), "");
    EXPECT_EQ(config->GetMaintenanceOpenTime(), "2026-5-1 8:30");
    config->UpdateGameUrlList.Clear();
    EXPECT_FALSE(config->GetIsInMaintenance());
    EXPECT_EQ(config->GetUpdateGameUrl(), "all");
}

TEST(Tracking, KeepsTheFirstTag) {
    OwnServices services;
    auto post = [] {
        auto event = New<TrackingPointData>();
        event->eventParams = New<EventParam>();
        event->eventId = "test";
        event->projectName = "Tumbrovale";
        bool isDone = false;
        // The callback writes to a local by reference, so the wait below must see it done before
        // this function returns.
        Visitor::TrackingPointModule->PostEvent(event, {nullptr, [&](const auto&) { isDone = true; }});
        EXPECT_TRUE(OwnServices::WaitUntil([&] { return isDone; }));
        return TrackingJsonRequest::ClientTag();
    };
    const string tag = post();
    EXPECT_FALSE(tag.empty());
    EXPECT_EQ(post(), tag);
}

// Counts a step if the caller gets to go on, be it with rows or after an outage. GivenUp must pass
// this catch, or the step would be counted for a player who has left.
static Task<> AskAndGoOn(Ref<NetDataModule> net, std::shared_ptr<int> steps) {
    try {
        co_await net->FindTableDatas("UserData", "SELECT * FROM UserData", {});
    } catch (const std::exception&) {}    // an outage would not stop him
    ++*steps;
}
TEST(NetData, WhoHasSignedOutGetsNoAnswer) {
    struct SlowNetData : FakeNetData {
        Task<RequestOverData> Send(string, Ref<JsonRequest>) override {
            // Holds the answer back, which gives the test time to change the token while the
            // question is under way.
            co_await Until([this] { return hasArrived; });
            co_return answer;
        }
        bool hasArrived = false;
    };
    // In the first case nothing changes and the answer arrives. The others are signing out,
    // another player, and the same player signing in anew: a new token counts as somebody else.
    for (auto* next : {"russet's", "", "slate's", "russet's second"}) {
        auto net = New<SlowNetData>();
        net->Say(200, R"({"code":"200","data":[{"Level":7}]})");
        Visitor::user->Token("russet's");
        const auto steps = std::make_shared<int>();
        // Not awaited: it runs until Send waits, with the asker already taken under the first
        // token.
        AskAndGoOn(net, steps);
        Visitor::user->Token(next);
        net->hasArrived = true;
        Frame::Run(0.1f);
        // One step for the unchanged token, none for the other three. Comparing with a string
        // compares the text, not the pointers.
        EXPECT_EQ(*steps, next == string("russet's")) << next;
    }
}
