/*
 * Builds the client's hub of services in layers and translates between fields and address or JSON
 * text. A configuration is checked first; then the default hub is made from it, a hub given by the
 * caller is laid over that, and the configurators change the upper layer one after the other. The
 * constructor without arguments skips all this and derives its hub from the publicised client, so
 * Publicize must have been called before.
 */
#include "Tolve/TolveClient.h"
#include "Tolve/objects/ObjectState.h"
#include "Tolve/wire/JsonUtilities.h"
#include "net/Web.h"

/// Of a store that has shut down.
static constexpr const char* RetiredURI = "https://api.tolve.invalid/1/";

// Gives back the same object when it passes, so later changes to it reach the client too. Only a
// test configuration is copied, because an address may be filled in. An empty text counts as
// given, for only missing values are refused.
static Ref<ServerConnectionData> Accepted(const Ref<ServerConnectionData>& given) {
    if (!given) throw Error("the client needs a configuration");
    if (given->Test) {
        auto tested = New<ServerConnectionData>(*given);
        if (!tested->ServerURI) tested->ServerURI = RetiredURI;
        return tested;
    }
    if (given->ServerURI == optional<string>(RetiredURI))
        throw Error("Since the official tolve server has shut down, you must specify a URI that points to a hosted instance.");
    if (!given->ServerURI || !given->ApplicationID || (!given->Key && !given->MasterKey))
        throw Error("The IServerConnectionData implementation instance provided to the TolveClient constructor must be populated "
                    "with the information needed to connect to a Tolve server instance.");
    return given;
}
static Ref<ServerConnectionData> Connection(string applicationID, string serverURI, string key) {
    auto made = New<ServerConnectionData>();
    made->ApplicationID = std::move(applicationID);
    made->ServerURI = std::move(serverURI);
    made->Key = std::move(key);
    return made;
}

TolveClient::TolveClient(
    string applicationID, string serverURI, string key, Ref<IServiceHub> serviceHub, List<Ref<IServiceHubMutator>> configurators)
    : TolveClient(Connection(std::move(applicationID), std::move(serverURI), std::move(key)), std::move(serviceHub),
          std::move(configurators)) {}

TolveClient::TolveClient(
    Ref<::ServerConnectionData> configuration, Ref<IServiceHub> serviceHub, List<Ref<IServiceHubMutator>> configurators) {
    Services = New<ServiceHub>(Accepted(configuration));
    if (serviceHub) Services = New<OrchestrationServiceHub>(serviceHub, Services);
    if (!configurators.IsEmpty()) {
        // Null if the caller gave no hub or one that can't be changed; BuildHub then makes a new
        // upper layer.
        const auto target = As<IMutableServiceHub>(serviceHub);
        if (target && !target->ServerConnectionData()) target->Set<::ServerConnectionData>(Services->ServerConnectionData());
        Services = BuildHub(target, Services, configurators);
    }
    // Comes last, since the class controller is taken from the finished Services.
    ClassController()->AddIntrinsic();
}

TolveClient::TolveClient() {
    if (!Instance())
        throw Error("A TolveClient instance with an initializer service must first be publicized in order for the default "
                    "constructor to be used.");
    Services = Instance()->Cloner()->BuildHub(Instance()->Services, *this);
}
Ref<TolveClient>& TolveClient::Instance() {
    static PerGame<Ref<TolveClient>> publicised;
    return publicised;
}

Ref<IServiceHub> TolveClient::BuildHub(
    Ref<IMutableServiceHub> target, Ref<IServiceHub> extension, const List<Ref<IServiceHubMutator>>& configurators) {
    if (!target) target = New<MutableServiceHub>();
    auto built = New<OrchestrationServiceHub>(target, extension ? extension : New<ServiceHub>());
    for (auto& configurator : configurators) {
        // One that isn't valid is passed over without an error, and the next still has its turn.
        if (!configurator->Valid()) continue;
        configurator->Mutate(target, built);
        // Mutate gets target by reference and may put another hub in its place, so the upper layer
        // is set again before the next configurator looks at built.
        built->Custom = target;
    }
    return built;
}

// ---- addresses

string TolveClient::BuildQueryString(const Value::Fields& parameters) {
    string query;
    for (auto& [key, value] : parameters) {
        // A text goes in as it is, anything else as JSON: 10 gives limit=10. An empty text is
        // written as JSON too, %22%22, which tells it from a value left out.
        const string text = value.IsText() ? value.ToText() : "";
        query +=
            (query.empty() ? "" : "&") + Web::Escape(key) + "=" + Web::Escape(text.empty() ? JsonUtilities::Encode(value) : text);
    }
    return query;
}

static string Unescaped(string_view text) {
    string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const string_view digits = text[i] == '%' ? text.substr(i + 1, 2) : string_view();
        unsigned code = 0;
        // Both digits must be hexadecimal: %21 becomes "!", while a cut off %4 at the end stays as
        // it stands.
        if (digits.size() == 2 && std::from_chars(digits.begin(), digits.end(), code, 16).ptr == digits.end()) {
            plain += char(code);
            i += 2;
        } else plain += text[i] == '+' ? ' ' : text[i];
    }
    return plain;
}
Dictionary<string, optional<string>> TolveClient::DecodeQueryString(const string& queryString) {
    Dictionary<string, optional<string>> parameters;
    for (auto& piece : Split(queryString, "&")) {
        const size_t cut = piece.find('=');
        // "b" alone gives a key without a value, "b=" one with an empty text. When a key comes
        // twice the last one holds.
        parameters[piece.substr(0, cut)] =
            cut == string::npos ? std::nullopt : optional(Unescaped(string_view(piece).substr(cut + 1)));
    }
    return parameters;
}

optional<Value::Fields> TolveClient::DeserializeJsonString(const string& jsonData) {
    const Value parsed = JsonUtilities::Parse(jsonData);
    // JSON that is no object, such as [1], gives none.
    return std::holds_alternative<std::shared_ptr<const Value::Fields>>(parsed.content) ? optional(parsed.To<Value::Fields>())
                                                                                        : std::nullopt;
}
string TolveClient::SerializeJsonString(const Value::Fields& jsonData) { return JsonUtilities::Encode(jsonData); }
