#include "online/VokLCQuery.h"
#include "account/service/NetDataModule.h"
#include "account/service/VokDatabaseConfig.h"
#include "frame/Visitor.h"

using WendleGameService::NoAnswer, WendleGameService::RequestManager, WendleGameService::RowMap;

Task<int> BaseVokLCQuery::GetTotalCount() const { return Visitor::NetDataModule->FindTableDataCount(findClassName); }

// ---- the statement

void BaseVokLCQuery::AddContained(const string& column, const List<string>& values) {
    if (values.IsEmpty()) return;
    List<Value> placeholders(values);
    Add("(" + Join(List<string>(size_t(values.Count()), column + " = ?"), " OR ") + ")", placeholders);
}
void BaseVokLCQuery::AddCombined(const List<Ref<BaseVokLCQuery>>& queries, const string& word) {
    SQLCMDData whole;
    for (auto& query : queries) {
        const auto part = query->GetCmdInfos();
        whole.sql += (whole.sql.empty() ? "(" : word + "(") + part.sql + ")";
        whole.placeholderParamList.AddRange(part.placeholderParamList);
    }
    sqlCmds.Add(whole);
}
SQLCMDData BaseVokLCQuery::GetCmdInfos() const {
    SQLCMDData whole;
    for (auto& condition : sqlCmds) {
        if (sqlCmds.Count() == 1) whole.sql = " " + condition.sql + " ";
        else whole.sql += (whole.sql.empty() ? " (" : "And (") + condition.sql + ") ";
        whole.placeholderParamList.AddRange(condition.placeholderParamList);
    }
    return whole;
}
SQLCMDData BaseVokLCQuery::CheckSQLCMD() const {
    auto command = CheckSQLCMD(0, 0);
    if (isSortByTime) command.sql += " ORDER BY objectId DESC";
    if (limitCount > 0) command.sql += Format(" LIMIT {0}", limitCount);
    return command;
}
SQLCMDData BaseVokLCQuery::CheckSQLCMD(int offset, int pageSize) const {
    auto command = GetCmdInfos();
    command.sql = "SELECT * FROM " + findClassName + (command.sql.empty() ? "" : " WHERE ") + command.sql;
    if (isRandom) command.sql += " ORDER BY RAND()";
    if (pageSize > 0) command.sql += Format(" LIMIT {0},{1}", offset, pageSize);
    return command;
}

// ---- the rows

Task<List<Ref<BaseVokLCObject>>> BaseVokLCQuery::FindRows(Make make) {
    if (limitCount <= PageSize) co_return co_await Ask(CheckSQLCMD(), make);
    List<Ref<BaseVokLCObject>> rows;
    try {
        rowsFound = PageSize;                            // fewer: there are no more for this player
        for (int offset = 0; offset < limitCount && rowsFound == PageSize; offset += PageSize) rows.AddRange(co_await Ask(CheckSQLCMD(offset, PageSize), make));
    } catch (const std::exception&) {
        LogError("数据加载失败！");                        // some of them are as good as none
        throw;
    }
    co_return rows;
}
Task<List<Ref<BaseVokLCObject>>> BaseVokLCQuery::Ask(SQLCMDData command, Make make) {
    auto rows = co_await Visitor::NetDataModule->FindTableDatas(findClassName, command.sql, command.placeholderParamList);
    rowsFound = rows.Count();
    co_return MakeRows(std::move(rows), make);
}
List<Ref<BaseVokLCObject>> BaseVokLCQuery::MakeRows(List<RowMap> rows, Make make) {
    if (auto known = VokLCObjectUtil::CreateVokLCObjectFunc(findClassName)) make = known;
    else LogWarning("未找到类名对应的VokLCObject类：{0}", findClassName);
    List<Ref<BaseVokLCObject>> made;
    for (auto& row : rows) {
        auto object = make();
        if (Guard([&] { object->Load(std::move(row)); })) made.Add(object);
        else {
            LogError("加载失败: {0}", findClassName);
            hasUnread = true;
        }
    }
    return made;
}
void BaseVokLCQuery::TellUnread() const { throw NoAnswer("the row of {0} can't be read", findClassName); }

namespace {
/// The answer to a search for a text.
struct FoundRows : WendleGameService::BaseNetDataAPIResult {
    List<RowMap> results;
};
}  // namespace
DESCRIBE(FoundRows, WendleGameService::BaseNetDataAPIResult, results);

Task<List<Ref<BaseVokLCObject>>> BaseVokLCQuery::FindContaining(string column, string text, int count, Make make) {
    const auto database = VokDatabaseConfig::Instance()->GetDatabaseData();
    if (!database) throw Error("the settings name no database for this platform");
    const Dictionary<string, Dictionary<string, string>> condition{{column, {{"$regex", "\\Q" + Replace(text, "\\E", "\\E\\\\E\\Q") + "\\E"}}}};
    string url = RequestManager::ServerUrl();
    while (url.ends_with('/')) url.pop_back();
    auto request = New<WebRequest>("GET", Format("{0}/{1}/{2}?where={3}&limit={4}", url, NetAPIKey::FindCount, findClassName, Web::Escape(ToJson(condition)), count));
    const string timestamp = Text((long long)(DateTime::UtcNow().ToUnixSeconds() * 1000));
    request->headers = {{"App-Id", database->appId}, {"Timestamp", timestamp},
        {"Sign", WendleGameService::NetDataModule::CreateSign(database->appKey, false, timestamp)}};
    const auto reply = co_await Visitor::NetDataModule->SendGet(request);
    const auto found = WendleGameService::NetDataModule::ProcessResponse<FoundRows>(request->url, reply);
    if (!found->errorMessage.empty()) throw NoAnswer("no answer about rows of {0} with a text: {1}", findClassName, found->errorMessage);
    co_return MakeRows(std::move(found->results), make);
}
