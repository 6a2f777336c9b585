#pragma once
#include "Tolve/hub/ServiceHub.h"

// The client of the object store. How a question goes:
//
//     auto rows = co_await ObjectServiceExtensions::GetQuery(client, "UserData")
//                     ->WhereContains("PlayerName", "ru")->Limit(5)->FindAsyncLC();
//
//     TolveQuery             what is looked for; each call gives a new one
//     TolveQueryController   makes it an address, and takes the reply apart
//     TolveCommandRunner     adds headers and signature, and tells replies from failures
//     UniversalWebClient     sends it
//
// hub/ServiceHub.h tells who works with whom. The engine is all that is used here; the town asks in
// BaseVokLCQuery::FindContaining.

/// Where the store is, and who asks. What is missing is none; an empty text is a text.
struct ServerConnectionData : Object {
    bool Test = false;    // nothing is checked
    optional<string> ApplicationID, ServerURI, Key, MasterKey;
    optional<Dictionary<string, string>> Headers;    // go along with every request
};

struct TolveClient : CustomServiceHub, IServiceHubComposer {
    TolveClient();    // shares all but the current user with the publicised one
    explicit TolveClient(Ref<::ServerConnectionData> configuration, Ref<IServiceHub> serviceHub = nullptr,
        List<Ref<IServiceHubMutator>> configurators = {});
    TolveClient(string applicationID, string serverURI, string key, Ref<IServiceHub> serviceHub = nullptr,
        List<Ref<IServiceHubMutator>> configurators = {});

    void Publicize() { Instance() = this; }
    static Ref<TolveClient>& Instance();    // the publicised one
    Ref<IServiceHub> BuildHub(
        Ref<IMutableServiceHub> target, Ref<IServiceHub> extension, const List<Ref<IServiceHubMutator>>& configurators) override;

    static string BuildQueryString(const Value::Fields& parameters);
    static Dictionary<string, optional<string>> DecodeQueryString(const string& queryString);
    static optional<Value::Fields> DeserializeJsonString(const string& jsonData);
    static string SerializeJsonString(const Value::Fields& jsonData);

    static constexpr const char* Version = "4.0.2";    // of this client
    static constexpr const char* DateFormat = "yyyy-MM-dd HH:mm:ss";
};
