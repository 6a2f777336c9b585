#include "Tolve/wire/TolveCommand.h"
#include "Tolve/TolveClient.h"
#include "Tolve/device/TolveInstallationController.h"
#include "Tolve/hub/HostMetadata.h"
#include "Tolve/users/UserControllers.h"
#include "Tolve/wire/JsonUtilities.h"
#include "Tolve/wire/UniversalWebClient.h"
#include <openssl/evp.h>

// ---- one request

TolveCommand::TolveCommand(
    string relativeUri, string method, string sessionToken, Dictionary<string, string> headers, optional<Value::Fields> data)
    : TolveCommand(std::move(relativeUri), std::move(method), std::move(sessionToken), std::move(headers), optional<string>(),
          data ? "application/json" : "") {
    DataObject = std::move(data);
}
TolveCommand::TolveCommand(string relativeUri, string method, string sessionToken, Dictionary<string, string> headers,
    optional<string> bytes, string contentType)
    : Path(std::move(relativeUri)), Method(std::move(method)), Headers(std::move(headers)), data(std::move(bytes)) {
    if (!sessionToken.empty()) AddHeader("token", sessionToken);
    if (!contentType.empty()) AddHeader("Content-Type", contentType);
}

void TolveCommand::AddHeader(const string& name, const string& value) {
    string& all = Headers[name];
    all += (all.empty() ? "" : ", ") + value;    // as HTTP has several of one name
}
const optional<string>& TolveCommand::Data() {
    if (!data && DataObject) data = JsonUtilities::Encode(*DataObject);
    return data;
}
string TolveCommand::Segment(const string& name) {
    if (name == "." || name == "..") throw Error("\"{0}\" leads elsewhere", name);
    return "/" + Web::Escape(name);
}
string TolveCommand::PlainSegment(const string& name) {
    string step = Segment(name);
    for (const char sign : string_view("!$&'()*+,;=:@"))
        step = Replace(step, Web::Escape(string_view(&sign, 1)), string(1, sign));
    return step;
}
string TolveCommand::Target() const {
    if (Contains(Path.substr(0, Path.find_first_of("/?")), ":")) return Path;    // an address of its own
    const size_t root = std::min(Resource.size(), Resource.find('/', Resource.find("://") + 3));
    if (Path.starts_with('/')) return Resource.substr(0, root) + Path;
    return root == Resource.size() ? Resource + "/" + Path : Resource.substr(0, Resource.rfind('/') + 1) + Path;
}

void TolveReply::Check(bool needsData) const {
    const auto fields = data.value_or({});
    const string code = fields.Get("code").ToText();
    const bool isRefusal = !fields.Contains("objectId") &&
                           (fields.Contains("error") || (!code.empty() && code != "200"));    // a row may have such fields itself
    if (status < 300 && !isRefusal && (data || !needsData)) return;
    throw TolveFailureException(ErrorCode(ParseNumber<int>(code).value_or(int(ErrorCode::OtherCause))),
        Format("the store refuses: {0} {1} {2}{3}", status, code, fields.Get("error").ToText(), fields.Get("message").ToText()));
}

// ---- sending it

TolveCommandRunner::TolveCommandRunner(Ref<UniversalWebClient> webClient, Ref<TolveInstallationController> installationController,
    Ref<MetadataController> metadataController, Ref<ServerConnectionData> serverConnectionData, Weak<IServiceHub> hub)
    : webClient(std::move(webClient)), installationController(std::move(installationController)),
      metadataController(std::move(metadataController)), serverConnectionData(std::move(serverConnectionData)),
      hub(std::move(hub)) {}

string TolveCommandRunner::createSign(const string& key, bool isMasterMode, const string& timestamp) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    const string text = timestamp + key;
    string sign;
    if (EVP_Digest(text.data(), text.size(), digest, &size, EVP_md5(), nullptr) == 1)
        for (unsigned i = 0; i < size; ++i) sign += Format("{0:x2}", int(digest[i]));
    return sign + "," + timestamp + (isMasterMode ? ",master" : "");
}

/// Shows the store which application asks.
static void addRequestHeaderCredentialInfo(TolveCommand& command, const ServerConnectionData& connection) {
    if (command.Headers.Contains("App-Id")) return;
    const string id = connection.ApplicationID.value_or(""), master = connection.MasterKey.value_or("");
    if (id.empty()) throw TolveFailureException(ErrorCode::OtherCause, "AppId不能为空!");
    const string key = master.empty() ? connection.Key.value_or("") : master;
    if (key.empty()) throw TolveFailureException(ErrorCode::OtherCause, "Key不能为空!");
    const string timestamp = Text((long long)(DateTime::UtcNow().ToUnixSeconds() * 1000));
    command.AddHeader("App-Id", id);
    command.AddHeader("Sign", TolveCommandRunner::createSign(key, !master.empty(), timestamp));
    command.AddHeader("Timestamp", timestamp);
}

Task<Ref<TolveCommand>> TolveCommandRunner::PrepareCommand(Ref<TolveCommand> command) {
    Log("PrepareCommand");
    command->Data();    // written once, however often it is sent
    auto prepared = New<TolveCommand>(*command);
    auto& connection = *serverConnectionData;
    prepared->Resource = connection.ServerURI.value_or("");
    try {
        co_await installationController->GetAsync();
    } catch (const std::exception&) {}    // the store can do without
    addRequestHeaderCredentialInfo(*prepared, connection);

    auto add = [&](const char* name, const optional<string>& value) {
        if (value && !value->empty()) prepared->AddHeader(name, *value);
    };
    add("X-Tolve-Application-Id", connection.ApplicationID);
    add("X-Tolve-Client-Version", string(TolveClient::Version));
    if (connection.Headers)
        for (auto& [name, value] : *connection.Headers) prepared->AddHeader(name, value);
    add("X-Tolve-App-Build-Version", metadataController->HostManifestData.Version);
    add("X-Tolve-App-Display-Version", metadataController->HostManifestData.ShortVersion);
    add("X-Tolve-OS-Version", metadataController->EnvironmentData.OSVersion);
    if (connection.MasterKey.value_or("").empty()) add("X-Tolve-Windows-Key", connection.Key);
    else add("X-Tolve-Master-Key", connection.MasterKey);
    const auto users = hub ? hub->UserController() : nullptr;
    if (users && users->RevocableSessionEnabled) prepared->AddHeader("X-Tolve-Revocable-Session", "1");
    co_return prepared;
}

Task<TolveReply> TolveCommandRunner::RunCommandAsync(
    Ref<TolveCommand> command, Action<DataTransferLevel> uploaded, Action<DataTransferLevel> downloaded) {
    const auto prepared = co_await PrepareCommand(command);
    const auto reply = co_await webClient->ExecuteAsync(prepared, uploaded, downloaded);
    if (!reply.status) throw Error("the store gives no answer: {0}", reply.error);
    if (reply.status == 410) co_return TolveReply{410, Value::Fields{{"error", "Page is no longer valid"}}};
    if (reply.status == 404) throw TolveFailureException(ErrorCode::ERROR404, "Error 404");
    if (reply.status >= 500) throw TolveFailureException(ErrorCode::InternalServerError, reply.body);
    if (reply.body.empty()) co_return TolveReply{reply.status, {}};
    try {
        const Value parsed = JsonUtilities::Parse(reply.body);
        if (reply.body.starts_with('[')) co_return TolveReply{reply.status, Value::Fields{{"results", parsed}}};
        if (!std::holds_alternative<std::shared_ptr<const Value::Fields>>(parsed.content)) co_return TolveReply{reply.status, {}};
        auto fields = parsed.To<Value::Fields>();
        if (fields.Contains("username")) fields["className"] = "_User";
        co_return TolveReply{reply.status, std::move(fields)};
    } catch (const std::exception& error) {
        co_return TolveReply{400, Value::Fields{{"error", "Invalid or alternatively-formatted response received from server."},
                                      {"exception", error.what()}}};
    }
}
