#pragma once
#include "net/Web.h"
#include "util/JsonUtil.h"

namespace WendleGameService {

/// The envelope of every reply.
struct BaseResponse : Object {
    string requestId, code, message;
    string responseText;     // the whole reply
    string responseBytes;    // of a download
};
struct SuccessResponse : BaseResponse {};
struct FailResponse : BaseResponse {
    /// What the player is told, in his language.
    string Sentence() const;
    /// The services have said no, and will say so again.
    bool IsFinal() const { return !code.empty() && code != "500" && code != "503"; }
    bool isOutdated = false;    // it was asked with the token of a sign-in that has ended since
};

/// The base of what is sent as JSON.
struct BasePostForm : Object {};

NAMES(HttpMethodConstants, POST, PUT, GET, DELETE, PATCH);

/// What became of an exchange.
struct RequestOverData {
    string ErrorMessage() const;    // empty: an answer came, with an HTTP status from 200 to 299
    optional<WebReply> message;     // none when no answer came
    string responseText, responseBytes;
    string error;    // why none came
};

/// Who waits for a reply, and the class it is read into.
struct Receiver {
    const Class* type = nullptr;
    Action<Ref<BaseResponse>> success;
    Action<Ref<FailResponse>> fail;

    template <class T> static Receiver Of(const Action<Ref<T>>& success, const Action<Ref<FailResponse>>& fail) {
        Receiver receiver{&Class::Of<T>(), {}, fail};
        if (success) receiver.success = {nullptr, [success](const Ref<BaseResponse>& reply) { success(Cast<T>(reply)); }};
        return receiver;
    }
};

/// One exchange. Each is sent once.
struct BaseRequest : Object {
    virtual Task<RequestOverData> OnSendImplement(string url) = 0;
    virtual void OnParserResponseImplement(const RequestOverData& complete, const Receiver& receiver);
    Task<RequestOverData> SendPost(string url) { return OnSendImplement(std::move(url)); }
    string Token;    // goes along unless it is empty
};

/// JSON by POST.
struct JsonRequest : BaseRequest {
    explicit JsonRequest(string jsonData = {}) : jsonData(std::move(jsonData)) {}
    Task<RequestOverData> OnSendImplement(string url) override;
    virtual void OnSetHeader(Dictionary<string, string>& headers) {}
    string jsonData;
    Dictionary<string, string> headers;
};

/// A form of several parts by POST.
struct MultiRequest : BaseRequest {
    Task<RequestOverData> OnSendImplement(string url) override;
    Dictionary<string, string> fields;
    Dictionary<string, string> headers;
};

ENUM(DownLoadType, String = 0, ByteArray = 1);

/// A file by GET.
struct DownLoadRequest : BaseRequest {
    explicit DownLoadRequest(DownLoadType type) : type(type) {}
    Task<RequestOverData> OnSendImplement(string url) override;
    void OnParserResponseImplement(const RequestOverData& complete, const Receiver& receiver) override;
    const DownLoadType type;
};

/// Sends requests to the account service, with the player's token, and takes the replies apart.
/// A refusal is an answer with another code than "200"; only a failed exchange reaches the global handler.
struct RequestManager {
    static string ServerUrl();
    static string SuccessCode();
    /// An answer without that code is a refusal, whatever else stands in it.
    static bool IsSuccess(const Ref<BaseResponse>& reply) { return reply && reply->code == SuccessCode(); }
    static Action<Ref<FailResponse>>& OnGlobalFailResponseHandle();

    template <class T> static void Post(const string& url, const string& method, Ref<BaseRequest> request,
        const Action<Ref<T>>& success = {}, const Action<Ref<FailResponse>>& fail = {}) {
        Send(url, method, request, Receiver::Of<T>(success, fail));
    }
    template <class T> static void Get(const string& url, const string& method, Ref<BaseRequest> request,
        const Action<Ref<T>>& success = {}, const Action<Ref<FailResponse>>& fail = {}) {
        Post<T>(url, method, request, success, fail);    // the request knows its verb
    }
    template <class T> static void Post(const string& method, Ref<BaseRequest> request, const Action<Ref<T>>& success = {},
        const Action<Ref<FailResponse>>& fail = {}) {
        Post<T>(ServerUrl(), method, request, success, fail);
    }
    template <class T> static void PostWithCfgUrl(const string& method, Ref<BaseRequest> request,
        const Action<Ref<T>>& success = {}, const Action<Ref<FailResponse>>& fail = {}) {
        Post<T>(CombineUrlAndProjectName(ServerUrl()), method, request, success, fail);
    }
    template <class T> static void JsonPost(const string& url, const string& method, const string& jsonData,
        const Action<Ref<T>>& success = {}, const Action<Ref<FailResponse>>& fail = {}) {
        Post<T>(url, method, New<JsonRequest>(jsonData), success, fail);
    }
    template <class T> static void JsonPostWithCfgUrl(const string& method, const string& jsonData,
        const Action<Ref<T>>& success = {}, const Action<Ref<FailResponse>>& fail = {}) {
        PostWithCfgUrl<T>(method, New<JsonRequest>(jsonData), success, fail);
    }

    /// Completes the address, adds the token, and asks.
    static Task<RequestOverData> Exchange(string url, string method, Ref<BaseRequest> request);
    static Task<> PostTo(string url, Ref<BaseRequest> request, Action<RequestOverData> complete);    // as it is
    static Task<> GetTo(string url, Ref<BaseRequest> request, Action<RequestOverData> complete) {
        return PostTo(url, request, complete);
    }
    static Task<> SendPostRequest(string url, string method, Ref<BaseRequest> request, Action<RequestOverData> complete);
    static Task<> SendGetRequest(string url, string method, Ref<BaseRequest> request, Action<RequestOverData> complete) {
        return SendPostRequest(url, method, request, complete);
    }
    static Task<> SendRequestWithCfgUrl(string method, Ref<BaseRequest> request, Action<RequestOverData> complete) {
        return SendPostRequest(CombineUrlAndProjectName(ServerUrl()), method, request, complete);
    }
    static Task<> Send(string url, string method, Ref<BaseRequest> request, Receiver receiver);

    static string CombineUrl(const string& url, const string& method) { return url + (url.ends_with('/') ? "" : "/") + method; }
    static string CombineUrlAndProjectName(const string& url);

    static void ResponseDispose(const Ref<BaseRequest>& request, const RequestOverData& complete, const Receiver& receiver);
    static void ParserJsonResponse(const string& responseText, const Receiver& receiver);
    static void ParserCommonResponse(const RequestOverData& complete, const Receiver& receiver);
};

/// Replies as JSON.
struct JsonUtils {
    static string ToJson(const Ref<Object>& data) { return JsonUtil::ToJson(data); }
    template <class T> static T FromJson(const string& json) { return JsonUtil::FromJson<T>(json); }
    /// A text that is no such reply is logged, and gives an empty one that holds it. "null" and the empty text give none.
    static Ref<BaseResponse> ParserResponse(const string& text, const Class& type);
    template <class T> static Ref<T> ParserResponse(const string& text) { return As<T>(ParserResponse(text, Class::Of<T>())); }
};

/// The trace of all exchanges, for whoever looks for a fault.
struct LogUtils {
    static bool IsOn();
    static void Log(const string& message) {
        if (IsOn()) ::Log("{0}", message);
    }
    /// JSON without what nobody else may know: passwords, tokens, codes, real names.
    static string WithoutSecrets(string text);
};

}    // namespace WendleGameService
