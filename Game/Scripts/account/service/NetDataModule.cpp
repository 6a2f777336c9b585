/*
 * Carries statements and their values to the data service and turns what comes back into rows, a
 * refusal or an exception. Saving, deleting and finding go through Ask, which fills in the common
 * fields, sends, and keeps a reply apart from a refusal. Counting builds a signed GET by itself
 * and reads the answer with ProcessResponse. Both ways remember the asker before they first wait
 * and check it afterwards, so an answer can't reach the next player.
 */
#include "account/service/NetDataModule.h"
#include "Tolve/wire/TolveCommand.h"
#include "account/service/Asker.h"
#include "account/service/GameCustomInfoConfig.h"
#include "account/service/SQLCMDTool.h"
#include "account/service/VokDatabaseConfig.h"
#include "frame/TumbroFrameWork.h"
#include "frame/Visitor.h"

DESCRIBE(WendleGameService::NetDataAPIParam, Object, sql, placeholderParamList, classList, namingStyle, useCache, usePage,
    pageNum, pageSize, projectName, className, version);
DESCRIBE(WendleGameService::BaseNetDataAPIResult, WendleGameService::BaseResponse, errorMessage);
DESCRIBE(WendleGameService::IMAPINetBaseData, WendleGameService::BaseNetDataAPIResult, originalEventType, eventType, ownerData,
    additionalData);
DESCRIBE(WendleGameService::NetDataAPIResult, WendleGameService::IMAPINetBaseData, data);
DESCRIBE(WendleGameService::NetDatasAPIResult, WendleGameService::IMAPINetBaseData, data, count);
DESCRIBE(WendleGameService::EventData, Object, eventId, sender, eventType, params, sendTime);
DESCRIBE(WendleGameService::NetDataEvenResult, WendleGameService::IMAPINetBaseData, data);
DESCRIBE(WendleGameService::GameCustomInfoConfigAPIResult, WendleGameService::BaseNetDataAPIResult, data);

namespace WendleGameService {

SUPPLY(NetDataModule);

// In seconds. A slower query is logged, not stopped.
constexpr float SlowQuery = 10;
constexpr size_t LongText = 1 << 16;    // a frame has no time to write more than this as JSON

// ---- values of a reply

const Value* BaseNetDataAPIResult::FindValue(int index, const string& key) const {
    // A missing row, an empty row, a missing column and a null value all give nullptr, which
    // GetResult turns into the empty value without a log entry. The pointer leads into the reply's
    // own row, so it must not outlive the reply.
    auto* row = GetResultMap(index);
    if (!row || row->IsEmpty()) return nullptr;
    auto* value = key.empty() ? &row->begin()->second : row->Find(key);
    return value && !value->IsNull() ? value : nullptr;
}
bool BaseNetDataAPIResult::IsList(const Value& value) {
    return std::holds_alternative<std::shared_ptr<const Value::Items>>(value.content);
}
void BaseNetDataAPIResult::TellWrongType(const string& key, const Value& value, const string& wanted) {
    // The index of the variant picks the name, so this order must follow the alternatives of
    // Value::content.
    static constexpr const char* kinds[] = {"null", "flag", "whole number", "number", "text", "date", "object", "list", "record"};
    LogError("类型转换错误：{0}({1})  ==>  {2}", key, kinds[value.content.index()], wanted);
}

// ---- statements

string NetDataModule::CreateSign(const string& appKey, bool isMasterMode, const string& timestamp) {
    return TolveCommandRunner::createSign(appKey, isMasterMode, timestamp);
}

Dictionary<string, string> NetDataModule::SignedHeaders() {
    auto database = VokDatabaseConfig::Instance()->GetDatabaseData();
    if (!database) throw Error("the settings name no database for this platform");
    // Milliseconds since 1970 in UTC. The very same text goes into the header and the signature;
    // taking the time twice could make them disagree.
    const string timestamp = Text((long long)(DateTime::UtcNow().ToUnixSeconds() * 1000));
    return {{"App-Id", database->appId}, {"timestamp", timestamp}, {"sign", CreateSign(database->masterKey, true, timestamp)}};
}

Task<RequestOverData> NetDataModule::Send(string apiKey, Ref<JsonRequest> request) {
    return RequestManager::Exchange(RequestManager::ServerUrl(), apiKey, request);
}

static string Short(const string& body) {
    // One UTF-16 unit takes at most three bytes of UTF-8, so 1500 bytes are enough for 500 units
    // and the rest of a huge body need not be looked at.
    return body.size() <= 500 ? body : Utf16Cut(string_view(body).substr(0, 1500), 0, 500) + "...";
}

static bool IsLong(const NetDataAPIParam& param) {
    size_t length = 0;
    // The lengths add up: two texts of 40000 bytes make 80000, which is over 65536, though neither
    // is long by itself.
    if (param.placeholderParamList)
        for (auto& value : *param.placeholderParamList)
            if (auto* text = std::get_if<string>(&value.content)) length += text->size();
    return length >= LongText;
}

Task<NetDataModule::Answer> NetDataModule::Ask(string apiKey, Ref<NetDataAPIParam> param, const Class* type) {
    // Must come before the first co_await, while the one who asks is still the one who plays.
    const Asker asker;
    if (!param) param = New<NetDataAPIParam>();
    // Written into the caller's own object, over whatever stood there.
    param->projectName = TumbroFrameWork::ProjectName;
    param->namingStyle = NamingStyle::NONE;
    string body;
    // The lambda holds a Ref, so the parameters live until the JSON is written. Nobody may change
    // them meanwhile.
    if (IsLong(*param)) body = co_await InBackground<string>({nullptr, [param] { return ToJson(param); }});
    else body = ToJson(param);
    asker.MustBeHere();    // it would be sent in the next player's name
    auto request = New<JsonRequest>(std::move(body));
    const string shown = Short(request->jsonData);

    Answer answer;
    try {
        const auto outcome = co_await Send(apiKey, request);
        // A failed exchange can carry a code too, but it must not pass for a refusal: callers act
        // on a refusal as the service's decision. The test's 401 with code 720 therefore ends with
        // neither reply nor refusal.
        const bool hasAnswered = outcome.ErrorMessage().empty();
        if (asker.IsHere())
            RequestManager::ResponseDispose(request, outcome,
                {type, {nullptr, [&](const Ref<BaseResponse>& reply) { answer.reply = reply; }},
                    {nullptr, [&](const Ref<FailResponse>& failure) {
                if (hasAnswered && !failure->code.empty()) answer.refusal = failure;
            }}});
    } catch (const std::exception& error) { LogException(error); }
    // The player may have changed while Send waited. Returning an empty Answer instead would look
    // like an outage, and the callers would go on.
    asker.MustBeHere();
    if (answer.refusal) LogWarning("{0}: {1} {2}", apiKey, answer.refusal->code, answer.refusal->message);
    if (auto result = As<BaseNetDataAPIResult>(answer.reply)) {
        if (LogUtils::IsOn()) LogUtils::Log("接受消息: " + LogUtils::WithoutSecrets(result->responseText));
        // A reply that counts as a success can still tell of an SQL error in a column of its first
        // row. It is logged, and the reply goes back as it is.
        if (auto* row = result->GetResultMap(0); row && row->Contains("errorMessage"))
            if (const string problem = result->GetResult<string>("errorMessage"); !problem.empty())
                LogError("NetSQL错误，{0}，接口：{1} 参数：{2} 。", problem, apiKey, shown);
    }
    co_return answer;
}

static Ref<NetDataAPIParam> Statement(SQLCMDData command, const string& table) {
    auto param = New<NetDataAPIParam>();
    param->sql = std::move(command.sql);
    param->placeholderParamList = std::move(command.placeholderParamList);
    param->classList = List<string>{table};
    return param;
}

Task<Ref<NetDatasAPIResult>> NetDataModule::SaveTableData(string tableName, string objectId, RowMap data, optional<int> version) {
    // With an id, data that is empty or holds just objectId leaves no column to set. Success is
    // returned without asking. Without an id the same data still makes a row.
    if (!objectId.empty() && !std::any_of(data.begin(), data.end(), [](auto& column) { return column.first != "objectId"; })) {
        auto nothing = New<NetDatasAPIResult>();    // there is nothing to change
        nothing->code = RequestManager::SuccessCode();
        co_return nothing;
    }
    auto param = Statement(SQLCMDTool::SaveTableDataCMD(tableName, objectId, std::move(data)), tableName);
    param->version = version;
    LogUtils::Log("存入数据库cmd： " + param->sql);
    const auto answer =
        co_await Ask(objectId.empty() ? NetAPIKey::SQLCreate : NetAPIKey::SQLUpdate, param, &Class::Of<NetDatasAPIResult>());
    // Three ends: a reply is returned as it came, no answer gives null, and a refusal becomes a
    // result with code and message but no rows, so that the caller can tell a conflict from an
    // outage.
    if (answer.reply || !answer.refusal) co_return As<NetDatasAPIResult>(answer.reply);
    auto refused = New<NetDatasAPIResult>();
    refused->code = answer.refusal->code;
    refused->message = answer.refusal->message;
    co_return refused;
}

Task<> NetDataModule::DeleteTableData(string className, string objectId) {
    co_await API<NetDatasAPIResult>(
        NetAPIKey::SQLDelete, Statement(SQLCMDTool::DeleteTableDataCMD(className, objectId), className));
}

Task<List<RowMap>> NetDataModule::FindTableDatas(string tableName, string sqlCmd, List<Value> placeholders) {
    const double start = Frame::RealTime();
    auto param = New<NetDataAPIParam>();
    param->sql = sqlCmd;
    param->placeholderParamList = placeholders;
    // API gives null for a refusal as well as for a failed call, so both end in NoAnswer below. An
    // empty list passes through and means that there are no such rows.
    const auto result = co_await API<NetDatasAPIResult>(NetAPIKey::SQLQuery, param);
    if (const double seconds = Frame::RealTime() - start; seconds > SlowQuery)
        LogError("云存储查询超时：查询表 [{0}] 耗时 {1:F2} 秒 (SQL: {2}) result：{3}", tableName, seconds, sqlCmd,
            result ? Short(result->responseText) : "null");
    if (!result) {
        LogError("未找到数据");
        throw NoAnswer("no answer about the rows of {0}", tableName);
    }
    co_return std::move(result->data);
}

// ---- the number of rows

Task<int> NetDataModule::FindTableDataCount(string findClassName) {
    // Slashes at the end are dropped, since the path below brings its own.
    string url = RequestManager::ServerUrl();
    while (url.ends_with('/')) url.pop_back();
    const Asker asker;
    auto request =
        New<WebRequest>("GET", Format("{0}/{1}/{2}?count=true&limit=1", url, NetAPIKey::FindCount, Web::Escape(findClassName)));
    // This request doesn't pass through Ask or Send, so it has to be signed here.
    request->headers = SignedHeaders();
    request->headers["Content-Type"] = "application/json";
    const auto reply = co_await SendGet(request);
    asker.MustBeHere();
    const auto result = ProcessResponse<NetDatasAPIResult>(request->url, reply);
    // A failed result has count 0, which would read as an empty table if it were returned.
    if (!result->errorMessage.empty())
        throw NoAnswer("no answer about the number of rows of {0}: {1}", findClassName, result->errorMessage);
    co_return result->count;
}

Ref<BaseNetDataAPIResult> NetDataModule::ProcessResponse(const string& url, const WebReply& reply, const Class& type) {
    auto fail = [&](const string& problem) {
        // Made from the wanted type, so that the Cast in the template holds for failures too and
        // callers get an object with errorMessage instead of null.
        auto result = Cast<BaseNetDataAPIResult>(type.make());
        result->errorMessage = problem;
        return result;
    };
    // The status comes first: a body that claims code 200 doesn't count when HTTP reports a
    // failure.
    if (!reply.IsOk()) return fail(Format("HTTP错误: {0} - {1}", reply.status, reply.error));
    auto result = As<BaseNetDataAPIResult>(JsonUtils::ParserResponse(reply.body, type));
    if (!RequestManager::IsSuccess(result))
        return fail(
            !result || result->code.empty() ? "JSON解析失败: " + Short(reply.body) : result->code + " " + result->message);
    LogUtils::Log(Format("请求成功: {0}\n响应内容: {1}", url, reply.body));
    return result;
}

}    // namespace WendleGameService
