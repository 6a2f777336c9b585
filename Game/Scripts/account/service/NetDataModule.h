#pragma once
#include "account/service/ServiceModule.h"

namespace WendleGameService {

struct GameCustomInfoConfig;

/// Thrown when the data service gave no answer. Nobody knows then whether a row exists, so nothing may be made or
/// changed for want of it.
struct NoAnswer : Error {
    using Error::Error;
};

using RowMap = Dictionary<string, Value>;    // a row: each column with its value

struct NamingStyle {
    static constexpr const char *LOWER_CAMEL = "LOWER_CAMEL", *UPPER_CAMEL = "UPPER_CAMEL", *NONE = "NONE";
};
struct FindTableDataKey {
    static constexpr const char* Count = "count";
};

/// A statement on its way.
struct NetDataAPIParam : Object {
    string sql;
    optional<List<Value>> placeholderParamList;    // a value for each "?"
    optional<List<string>> classList;              // the tables it touches
    string namingStyle;
    bool useCache = false, usePage = false;
    int pageNum = 0, pageSize = 0;
    string projectName;
    optional<string> className;
    optional<int> version;    // of the row on which a change was built
};

/// A reply whose values can be read by column. What is missing or of another kind gives the empty value.
struct BaseNetDataAPIResult : BaseResponse {
    virtual const RowMap* GetResultMap(int index) const { return nullptr; }

    template <class T> T GetResult() const { return GetResult<T>(0, {}); }
    template <class T> T GetResult(const string& key) const { return GetResult<T>(0, key); }
    template <class T> T GetResultByIndex(int index) const { return GetResult<T>(index, {}); }
    template <class T> T GetResult(int index, const string& key) const {    // without a key: the first column
        const Value* value = FindValue(index, key);
        if (!value) return T();
        if constexpr (std::same_as<T, Value>) return *value;
        else {
            try {
                if (IsList(*value)) return WendleGameService::BaseModule::FromJson<T>(value->ToText());
                if constexpr (!requires { typename T::value_type; } || std::same_as<T, string> || std::same_as<T, RowMap>)
                    if (value->IsText() == std::same_as<T, string>) return value->To<T>();
            } catch (const std::exception&) {}
            TellWrongType(key, *value, TypeOf<T>().name);
            return T();
        }
    }

    string errorMessage;
private:
    const Value* FindValue(int index, const string& key) const;
    static bool IsList(const Value& value);
    static void TellWrongType(const string& key, const Value& value, const string& wanted);
};

/// What messages carry besides.
struct IMAPINetBaseData : BaseNetDataAPIResult {
    string originalEventType, eventType;
    Value ownerData, additionalData;
};
/// One row.
struct NetDataAPIResult : IMAPINetBaseData {
    const RowMap* GetResultMap(int) const override { return &data; }
    RowMap data;
};
/// Several rows.
struct NetDatasAPIResult : IMAPINetBaseData {
    const RowMap* GetResultMap(int index) const override { return index >= 0 && index < data.Count() ? &data[index] : nullptr; }
    List<RowMap> data;
    int count = 0;    // of all rows of a table, when asked for
};

ENUM(EVENTMESSAGEType, EVENT_Email = 0, EVENT_ChatTo = 1);
/// News that the services bring by themselves.
struct EventData : Object {
    string eventId, sender;
    EVENTMESSAGEType eventType = EVENTMESSAGEType::EVENT_Email;
    RowMap params;
    string sendTime;
};
struct NetDataEvenResult : IMAPINetBaseData {
    List<Ref<EventData>> data;
};

struct GameCustomInfoConfigAPIResult : BaseNetDataAPIResult {
    Ref<GameCustomInfoConfig> data;
};

/// The rows of all players, by statements that each carry a signature and the player's token.
struct NetDataModule : BaseModule {
    /// The reply; none when the call failed or was refused.
    template <class T> Task<Ref<T>> API(string apiKey, Ref<NetDataAPIParam> param = nullptr) {
        const auto answer = co_await Ask(apiKey, param, &Class::Of<T>());
        co_return As<T>(answer.reply);
    }
    /// Makes the row when there is no id yet. None: no answer came, and it may be saved all the same.
    /// A refusal comes back with its code and without rows: "1310" says that the row has changed since that version.
    Task<Ref<NetDatasAPIResult>> SaveTableData(string tableName, string objectId, RowMap data, optional<int> version = {});
    Task<> DeleteTableData(string className, string objectId);
    /// The rows that a statement finds, perhaps none. Throws NoAnswer when that can't be told.
    Task<List<RowMap>> FindTableDatas(string tableName, string sqlCmd, List<Value> placeholders = {});
    /// How many rows a table has. Throws NoAnswer when that can't be told.
    Task<int> FindTableDataCount(string findClassName);

    /// Lower-case hex MD5 of timestamp and key, then the timestamp.
    static string CreateSign(const string& appKey, bool isMasterMode, const string& timestamp);
    static Dictionary<string, string> SignedHeaders();    // without them the services hear nobody
    /// The network itself: a test answers here.
    virtual Task<RequestOverData> Send(string apiKey, Ref<JsonRequest> request);
    virtual Task<WebReply> SendGet(Ref<WebRequest> request) { return request->Send(); }
    template <class T> static Ref<T> ProcessResponse(const string& url, const WebReply& reply) {
        return Cast<T>(ProcessResponse(url, reply, Class::Of<T>()));
    }

private:
    struct Answer {
        Ref<BaseResponse> reply;
        Ref<FailResponse> refusal;
    };    // neither: no answer that makes sense
    Task<Answer> Ask(string apiKey, Ref<NetDataAPIParam> param, const Class* type);
    static Ref<BaseNetDataAPIResult> ProcessResponse(const string& url, const WebReply& reply, const Class& type);
};

}    // namespace WendleGameService
