/*
 * Sends requests to the account service and sorts what comes back into success, refusal or
 * failure. Each kind of request builds its own headers and body in OnSendImplement and hands them
 * to Ask, which records either the reply or the reason why there is none. Introduce has to run
 * before that, because it puts in the token and the signed headers; PostTo goes without it.
 * ResponseDispose then lets the request parse a good exchange, and turns a failed one into a
 * FailResponse for the receiver and the global handler.
 */
#include "account/service/RequestManager.h"
#include "account/service/NetDataModule.h"
#include "account/service/ServiceConfig.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"

DESCRIBE(WendleGameService::BaseResponse, Object, requestId, code, message, (responseText), (responseBytes));
DESCRIBE(WendleGameService::SuccessResponse, WendleGameService::BaseResponse);
DESCRIBE(WendleGameService::FailResponse, WendleGameService::BaseResponse, (isOutdated));
DESCRIBE(WendleGameService::BasePostForm, Object);

namespace WendleGameService {

/// The services speak Chinese. The tables of other languages have their sentences by the code, and those that say more
/// by the sentence itself.
string FailResponse::Sentence() const {
    string text = message;
    // ResponseDispose stores the whole body of a failed exchange in message, so the sentence has
    // to be taken out of it here. If that JSON cannot be read, the text ends up empty and the next
    // line answers.
    if (text.starts_with('{'))
        text = JsonUtils::ParserResponse<FailResponse>(text)->message;    // with an HTTP error comes the whole reply
    if (code.empty() || text.empty()) return Localized("暂时联系不上小岛，看看网络，稍后再试一次。", "UI_Service_NoAnswer");
    // The lookup by sentence is the outer one and wins; what the code gives is its fallback. Code
    // "401" with message "x" asks for "Service_401", then for "Service_x".
    return Localized(Localized(text, "Service_" + code), "Service_" + text);
}

// ---- requests

string RequestOverData::ErrorMessage() const {
    // An empty result means success, so the order matters: first the network's error, then the
    // check of the status, then the body of the refused reply. A 404 with no body and no error
    // text gives "404".
    if (!error.empty()) return error;
    if (!message || message->IsOk()) return {};
    if (!responseText.empty()) return responseText;
    if (!responseBytes.empty()) return responseBytes;
    return message->error.empty() ? Text(message->status) : message->error;
}

/// Addresses may carry a phone number or a code after the "?".
static string Shown(const string& url) { return url.substr(0, url.find('?')); }

/// Sends and writes down how it went.
static Task<RequestOverData> Ask(string kind, Ref<WebRequest> request, bool isText = true) {
    // Both parameters are taken by value, so they live in the coroutine and can still be read
    // after the wait.
    auto reply = co_await request->Send();
    RequestOverData outcome;
    if (reply.status) {
        // The body is moved out before the rest of the reply goes into message. Read it from
        // responseText, and use message for status and headers.
        outcome.responseText = std::move(reply.body);
        if (LogUtils::IsOn())
            LogUtils::Log(kind + Shown(request->url) +
                          (isText ? "请求返回：" + LogUtils::WithoutSecrets(outcome.responseText)
                                  : "请求返回byte数量：" + Text(outcome.responseText.size())));
        outcome.message = std::move(reply);
    } else {
        // The error must not stay empty here: with no message either, ErrorMessage would report
        // success.
        outcome.error = reply.error.empty() ? "no answer" : reply.error;
        if (kind == "[Json]") LogError("{0}: {1}", Shown(request->url), outcome.error);
        LogUtils::Log(kind + Shown(request->url) + "请求失败：" + outcome.error);
    }
    co_return outcome;
}

Task<RequestOverData> JsonRequest::OnSendImplement(string url) {
    // The body is moved into the web request, so this object has none left for a second sending.
    auto request = New<WebRequest>(HttpMethodConstants::POST, url, std::move(jsonData));
    request->isSentOnce = true;
    request->headers["Content-Type"] = "application/json";
    OnSetHeader(headers);
    if (!Token.empty()) request->headers["token"] = Token;
    // Copied last, so an entry in headers replaces a "token" or "Content-Type" of the same name
    // set above.
    for (auto& [name, value] : headers) request->headers[name] = value;
    if (LogUtils::IsOn()) {
        // A copy, so that taking the token out of the trace leaves it in the request.
        auto shown = request->headers;
        shown.Remove("token");
        LogUtils::Log(
            Format("[Json]url请求：{0} id:{1}\nBody:{2}", Shown(url), ToJson(shown), LogUtils::WithoutSecrets(request->body)));
    }
    return Ask("[Json]", request);
}

Task<RequestOverData> MultiRequest::OnSendImplement(string url) {
    static constexpr const char* Border = "----WendleGameForm";
    string body;
    // Each part opens with "--" and the border, and the last border also ends with "--". A quote
    // in a name becomes %22, since it would close the quoted name.
    for (auto& [name, value] : fields)
        body += Format(
            "--{0}\r\nContent-Disposition: form-data; name=\"{1}\"\r\n\r\n{2}\r\n", Border, Replace(name, "\"", "%22"), value);
    auto request = New<WebRequest>(HttpMethodConstants::POST, url, body + "--" + Border + "--\r\n");
    request->headers = headers;
    // Set after the caller's headers are copied, because the receiving side needs exactly this
    // border to split the body.
    request->headers["Content-Type"] = string("multipart/form-data; boundary=") + Border;
    if (!Token.empty()) request->headers.Add("token", Token);
    LogUtils::Log("[Multi]url请求：" + Shown(url));
    return Ask("[Multi]", request);
}

Task<RequestOverData> DownLoadRequest::OnSendImplement(string url) {
    LogUtils::Log("[Download]url请求：" + Shown(url));
    const bool isText = type == DownLoadType::String;
    auto outcome = co_await Ask("[Download]", New<WebRequest>(HttpMethodConstants::GET, url), isText);
    // Ask puts every body into responseText. Bytes are moved over even when the status is an
    // error, which is why ErrorMessage looks in both fields.
    if (!isText) outcome.responseBytes = std::exchange(outcome.responseText, {});
    co_return outcome;
}

void BaseRequest::OnParserResponseImplement(const RequestOverData& complete, const Receiver& receiver) {
    RequestManager::ParserJsonResponse(complete.responseText, receiver);
}
void DownLoadRequest::OnParserResponseImplement(const RequestOverData& complete, const Receiver& receiver) {
    RequestManager::ParserCommonResponse(complete, receiver);
}

// ---- the manager

string RequestManager::ServerUrl() { return ServicePlace::Here().url; }
string RequestManager::SuccessCode() {
    auto config = ServiceConfig::Instance();
    return config ? config->responseCode_Success : "200";
}
Action<Ref<FailResponse>>& RequestManager::OnGlobalFailResponseHandle() {
    static PerGame<Action<Ref<FailResponse>>> handle;
    return handle;
}

string RequestManager::CombineUrlAndProjectName(const string& url) {
    auto config = ServiceConfig::Instance();
    // The "/" at the end keeps CombineUrl from adding another: "host" becomes "host/wendle/", and
    // then "host/wendle/sendSms".
    const string combined = CombineUrl(url, (config ? config->projectName : string()) + "/");
    Log("url:{0}", combined);
    return combined;
}

/// Who asks, and that he belongs to the house.
static void Introduce(const string& method, const Ref<BaseRequest>& request) {
    if (auto json = As<JsonRequest>(request))
        for (auto& [name, value] : NetDataModule::SignedHeaders()) json->headers[name] = value;
    auto config = ServiceConfig::Instance();
    // Without the asset every method gets the token. For a method on the list, Token stays as the
    // caller left it.
    if (!config || !config->ignoreTokenMethods.Contains(method)) request->Token = Visitor::user->Token();
}
Task<RequestOverData> RequestManager::Exchange(string url, string method, Ref<BaseRequest> request) {
    Introduce(method, request);
    return request->SendPost(CombineUrl(url, method));
}
Task<> RequestManager::PostTo(string url, Ref<BaseRequest> request, Action<RequestOverData> complete) {
    complete(co_await request->SendPost(url));
}
Task<> RequestManager::SendPostRequest(string url, string method, Ref<BaseRequest> request, Action<RequestOverData> complete) {
    Introduce(method, request);
    return PostTo(CombineUrl(url, method), request, complete);
}
Task<> RequestManager::Send(string url, string method, Ref<BaseRequest> request, Receiver receiver) {
    const auto outcome = co_await Exchange(url, method, request);
    ResponseDispose(request, outcome, receiver);
}

static void TakeRequestId(BaseResponse& response, const RequestOverData& complete) {
    // The id in the header takes precedence; without one, the id read from the body stays.
    if (complete.message)
        if (string id = complete.message->Header("X-Request-ID"); !id.empty()) response.requestId = id;
}

void RequestManager::ResponseDispose(const Ref<BaseRequest>& request, const RequestOverData& complete, const Receiver& receiver) {
    const string problem = complete.ErrorMessage();
    if (problem.empty()) {
        auto told = receiver;
        // The wrapper captures by reference, so a parser must call it before it returns and not
        // keep it for later.
        told.success = {nullptr, [&](const Ref<BaseResponse>& reply) {
            TakeRequestId(*reply, complete);
            receiver.success(reply);
        }};
        return request->OnParserResponseImplement(complete, told);
    }
    Ref<FailResponse> failure;
    // Only an answer over HTTP is tried as JSON. An HTML error page gives a FailResponse with an
    // empty code, for which Sentence says that there was no answer.
    if (complete.message && !(failure = JsonUtils::ParserResponse<FailResponse>(problem)))
        LogError("ResponseDispose: {0}", problem);
    if (!failure) failure = New<FailResponse>();    // the network speaks no JSON
    failure->message = problem;
    // True when the player has signed out or in again while the request was under way. A request
    // sent without a token is never outdated.
    failure->isOutdated = !request->Token.empty() && request->Token != Visitor::user->Token();
    TakeRequestId(*failure, complete);
    Guard([&] { receiver.fail(failure); });
    OnGlobalFailResponseHandle().CallGuarded(failure);
}

void RequestManager::ParserJsonResponse(const string& responseText, const Receiver& receiver) {
    // A text that cannot be read gives an object with an empty code, and so ends as a refusal. The
    // refusal is parsed again as a FailResponse, since this object has the class meant for
    // success.
    auto reply = JsonUtils::ParserResponse(responseText, *receiver.type);
    if (IsSuccess(reply)) return receiver.success(reply);
    auto failure = JsonUtils::ParserResponse<FailResponse>(responseText);
    if (!failure) {
        failure = New<FailResponse>();
        failure->responseText = responseText;
    }
    receiver.fail(failure);
}

void RequestManager::ParserCommonResponse(const RequestOverData& complete, const Receiver& receiver) {
    auto reply = Cast<BaseResponse>(receiver.type->make());
    // A download has no envelope. Its HTTP status has already decided, so the success code is
    // filled in to make IsSuccess hold for this reply too.
    reply->code = SuccessCode();
    reply->responseText = complete.responseText;
    reply->responseBytes = complete.responseBytes;
    receiver.success(reply);
}

// ---- texts

Ref<BaseResponse> JsonUtils::ParserResponse(const string& text, const Class& type) {
    if (text.empty()) return nullptr;
    Ref<BaseResponse> response;
    try {
        auto wanted = TypeOf<Ref<BaseResponse>>();
        // The static type is a reference to the base; changing info makes the reader build the
        // class that the receiver wants.
        wanted.info = type.type;
        Core::ReadJson(text, wanted, &response);
        if (!response) return nullptr;
    } catch (const std::exception& error) {
        LogError("[JSON解析失败] 类型: {0}\n数据: {1}\n{2}", type.fullName, LogUtils::WithoutSecrets(text),
            LogUtils::WithoutSecrets(error.what()));
        // A fresh object, so that no half-read fields remain from the failed attempt.
        response = Cast<BaseResponse>(type.make());
    }
    response->responseText = text;
    return response;
}

bool LogUtils::IsOn() {
    auto config = ServiceConfig::Instance();
    return config && config->showLog;
}

// Works on the raw text, so it also covers JSON that cannot be parsed. {"token": "a\"b"} becomes
// {"token": "***"}.
string LogUtils::WithoutSecrets(string text) {
    // "data" that is a mere text is a code for a phone
    for (string_view key : {"\"data\"", "\"token\"", "\"password\"", "\"captcha\"", "\"identity\"", "\"cardNo\"", "\"realName\"",
             "\"idcard\"", "\"ai\""}) {
        for (size_t place = text.find(key); place != string::npos; place = text.find(key, place + key.size())) {
            size_t start = place + key.size();
            while (start < text.size() && (std::isspace((unsigned char)text[start]) || text[start] == ':')) ++start;
            // Numbers, lists and objects stay as they are; keys inside an object are still found
            // by the search.
            if (start >= text.size() || text[start] != '"') continue;
            // A backslash skips the character after it, so an escaped quote does not end the
            // value. That can carry end past the text, hence the std::min below.
            size_t end = ++start;
            while (end < text.size() && text[end] != '"') end += text[end] == '\\' ? 2 : 1;
            text.replace(start, std::min(end, text.size()) - start, "***");
        }
    }
    return text;
}

}    // namespace WendleGameService
