/*
 * Checks the client's configuration and addresses, how hubs make, share and release their members,
 * and the order kept by the task queue. The hub tests compare references rather than contents,
 * since what matters is whether two hubs hand out the same object. No request is sent here;
 * StoreDouble serves only as a web client that can be recognised again.
 */
#include "Tolve/TolveClient.h"
#include "Tests/StoreDouble.h"
#include "Tolve/device/CacheController.h"
#include "Tolve/hub/HostMetadata.h"
#include "Tolve/objects/TaskQueue.h"
#include "Tolve/queries/QueryController.h"
#include "Tolve/users/UserControllers.h"
#include "Tolve/wire/JsonUtilities.h"

TEST(TolveClient, NeedsToKnowItsStore) {
    auto connection = New<ServerConnectionData>();
    connection->ApplicationID = "";    // a text, if an empty one
    connection->ServerURI = "https://s.example/";
    // The empty ApplicationID passes; what is missing is a key, and the MasterKey alone makes up
    // for it below.
    EXPECT_THROW(New<TolveClient>(connection), Error);
    connection->MasterKey = "m";
    auto client = New<TolveClient>(connection);
    // The very object that was given, not a copy. Without a hub or configurators no layer is
    // added, so Services is the plain ServiceHub.
    EXPECT_EQ(client->ServerConnectionData(), connection);
    EXPECT_TRUE(As<ServiceHub>(client->Services));
    // Now only the address is at fault, as all else is filled in.
    connection->ServerURI = "https://api.tolve.invalid/1/";
    EXPECT_THROW(New<TolveClient>(connection), Error);
    EXPECT_THROW(New<TolveClient>(Ref<ServerConnectionData>()), Error);
    connection = New<ServerConnectionData>();
    // With Test set neither keys nor ID are asked for, and the missing address is filled in.
    connection->Test = true;
    EXPECT_EQ(New<TolveClient>(connection)->ServerConnectionData()->ServerURI, optional<string>("https://api.tolve.invalid/1/"));
}

TEST(TolveClient, WritesAndReadsAddresses) {
    // An object and a number are written as JSON, a text is only escaped, and none becomes null.
    EXPECT_EQ(TolveClient::BuildQueryString(
                  {{"where", Value::Fields{{"a", 1}}}, {"limit", 10}, {"order", "na me"}, {"none", {}}, {"empty", ""}}),
        "where=%7B%22a%22%3A1%7D&limit=10&order=na%20me&none=null&empty=%22%22");
    // The second a replaces the first, + becomes a space, %21 becomes "!", and %4 stays for want
    // of a second digit: "2" and "x y!%4".
    auto read = TolveClient::DecodeQueryString("a=1&b&c=x+y%21%4&a=2");
    EXPECT_EQ(*read["a"] + *read["c"], "2x y!%4");
    EXPECT_TRUE(read.Contains("b") && !read["b"]);
    EXPECT_FALSE(TolveClient::DeserializeJsonString("[1]"));
}

TEST(ServiceHub, MakesEachMemberOnce) {
    auto hub = New<ServiceHub>(New<ServerConnectionData>());
    // Nothing has been made yet, so there is nothing to drop; once the runner exists Reset says
    // true, and the next call makes another runner.
    EXPECT_FALSE(hub->Reset());
    const auto runner = hub->CommandRunner();
    EXPECT_EQ(hub->CommandRunner(), runner);
    EXPECT_EQ(runner->GetWebClient(), hub->WebClient());
    EXPECT_TRUE(hub->Reset());
    EXPECT_FALSE(hub->CommandRunner() == runner);

    // What was given is also what the others are made with
    auto store = New<StoreDouble>();
    auto given = New<MutableServiceHub>();
    given->Set<UniversalWebClient>(store);
    // The defaults fill only what is still empty: the store set before stays, and the command
    // runner is made with it.
    given->SetDefaults(New<ServerConnectionData>());
    EXPECT_EQ(given->CommandRunner()->GetWebClient(), store);
    EXPECT_TRUE(given->Cloner() && given->Decoder() && given->QueryController() && given->PushController() &&
                given->PushChannelsController() && given->InstallationDataFinalizer());
    EXPECT_TRUE(given->CloudCodeController() && given->ConfigurationController() && given->FileController() &&
                given->ObjectController() && given->SessionController() && given->AnalyticsController());

    // The upper layer is empty, so the question falls through to hub.
    auto layers = New<OrchestrationServiceHub>(New<MutableServiceHub>(), hub);
    EXPECT_EQ(layers->QueryController(), hub->QueryController());
}

TEST(ServiceHub, IsDerivedWithAUserOfItsOwn) {
    // Has to come before Publicize, while there is no client to derive from.
    EXPECT_THROW(New<TolveClient>(), Error);
    auto first = New<TolveClient>("app", "https://s.example/", "key");
    first->Publicize();
    auto second = New<TolveClient>();
    EXPECT_EQ(second->QueryController(), first->QueryController());
    EXPECT_FALSE(second->CurrentUserController() == first->CurrentUserController());
}

TEST(ServiceHub, TakesWhatConfiguratorsPutIn) {
    const auto incomplete = New<MetadataMutator>(HostManifestData{"1", "1", "id", {}}, EnvironmentData{"", "", ""}),
               whole = New<MetadataMutator>(*incomplete);
    // An empty name is still a name, and that is all that sets whole apart from incomplete.
    whole->HostManifestData.Name = "";
    auto client = New<TolveClient>("app", "https://s.example/", "key", nullptr, List<Ref<IServiceHubMutator>>{incomplete});
    // The configurator without a name was passed over; in the next client it is passed over again
    // and whole takes effect.
    EXPECT_FALSE(client->MetadataController() == incomplete);
    client = New<TolveClient>("app", "https://s.example/", "key", nullptr, List<Ref<IServiceHubMutator>>{incomplete, whole});
    EXPECT_EQ(client->MetadataController(), whole);
}

TEST(ServiceHub, EndsWithItsClient) {
    Weak<TolveQueryController> queries;
    Weak<TolveUserController> users;
    {
        // The client lives only in this block. If the hub and its members held each other by
        // strong references, the weak ones would still find them afterwards.
        auto client = New<TolveClient>("app", "https://s.example/", "key");
        queries = client->QueryController();
        users = client->UserController();
        EXPECT_TRUE(queries && users);
    }
    EXPECT_FALSE(queries || users);
}

namespace {
// Writes its number into the log when its turn comes and an "e" when its time is up, so the log
// shows both order and overlap.
struct Errands : Object {
    Task<int> Run(Task<> before, int number, float seconds) {
        co_await before;
        log += Format("{0}", number);
        co_await Seconds(seconds);
        log += "e";
        if (number == 1) throw Error("lost");
        co_return number;
    }
    Task<int> Add(int number, float seconds) {
        return queue.Enqueue<int>({this, [this, number, seconds](Task<> before) { return Run(before, number, seconds); }});
    }
    TaskQueue queue;
    string log;
};
}    // namespace

TEST(TaskQueue, KeepsTheOrderWhateverFails) {
    auto errands = New<Errands>();
    const auto first = errands->Add(1, 0.3f), second = errands->Add(2, 0.1f), third = errands->Add(3, 0);
    // The first errand starts within Enqueue, without a frame; the others wait.
    EXPECT_EQ(errands->log, "1");
    Frame::Run(0.2f);
    // At 0.2 s the first has 0.1 s to go. Cancelling the one between must not let the third start
    // early, so at 0.25 s the log is unchanged.
    second.Cancel();    // the third still waits for the first
    Frame::Run(0.05f);
    EXPECT_EQ(errands->log, "1");
    Frame::Run(1);
    // The first ends and then throws, yet the third still runs; the cancelled second never wrote
    // its 2.
    EXPECT_EQ(errands->log, "1e3e");
    EXPECT_THROW(first.Result(), Error);
    EXPECT_EQ(third.Result(), 3);
    // After a failure the queue takes new work, and even a wait of 0 seconds isn't over within the
    // call.
    EXPECT_EQ(errands->Add(4, 0).IsDone(), false);
}
