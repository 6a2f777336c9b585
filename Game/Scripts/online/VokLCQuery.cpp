/*
 * Turns the conditions gathered in a query into one SELECT with placeholders, asks NetDataModule
 * for the rows and makes objects of them. The text and its values are built side by side, so the
 * values must stay in the order of the question marks. FindRows chooses between one question and
 * several pages; both ways lead through Ask to MakeRows. FindContaining goes another way, through
 * the Tolve client, and joins them at MakeRows.
 */
#include "online/VokLCQuery.h"
#include "Tolve/TolveClient.h"
#include "Tolve/objects/ObjectServices.h"
#include "account/service/Asker.h"
#include "account/service/NetDataModule.h"
#include "frame/Visitor.h"
#include "modules/ModuleControl.h"
#include "online/NetModule.h"

using WendleGameService::NoAnswer, WendleGameService::RowMap;

Task<int> BaseVokLCQuery::GetTotalCount() const { return Visitor::NetDataModule->FindTableDataCount(findClassName); }

// ---- the statement

void BaseVokLCQuery::AddContained(const string& column, const List<string>& values) {
    if (values.IsEmpty()) return;
    List<Value> placeholders(values);
    // Two values for a column Id give "(Id = ? OR Id = ?)". The brackets keep the ORs together
    // beside other conditions. An empty list adds no condition at all.
    Add("(" + Join(List<string>(size_t(values.Count()), column + " = ?"), " OR ") + ")", placeholders);
}
void BaseVokLCQuery::AddCombined(const List<Ref<BaseVokLCQuery>>& queries, const string& word) {
    SQLCMDData whole;
    for (auto& query : queries) {
        const auto part = query->GetCmdInfos();
        // Each part gets its own brackets: "a = ?" and "b = ?" with " AND " become "( a = ? ) AND
        // ( b = ? )". The result counts as a single condition of this query.
        whole.sql += (whole.sql.empty() ? "(" : word + "(") + part.sql + ")";
        whole.placeholderParamList.AddRange(part.placeholderParamList);
    }
    sqlCmds.Add(whole);
}
SQLCMDData BaseVokLCQuery::GetCmdInfos() const {
    SQLCMDData whole;
    for (auto& condition : sqlCmds) {
        // A lone condition needs no brackets. Two give " (a = ?) And (b = ?) ", so an OR inside
        // one of them can't reach into the other.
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
    // The offset comes first: " LIMIT 100,100" skips 100 rows and brings the next 100.
    if (pageSize > 0) command.sql += Format(" LIMIT {0},{1}", offset, pageSize);
    return command;
}

// ---- the rows

Task<List<Ref<BaseVokLCObject>>> BaseVokLCQuery::FindRows(Make make) {
    // A limit of 0 also takes this way: one question without LIMIT. Above PageSize the rows come
    // in pages: with a limit of 500 and 130 rows in the table, offset 0 brings 100, offset 100
    // brings 30, and the short page ends the loop.
    if (limitCount <= PageSize) co_return co_await Ask(CheckSQLCMD(), make);
    List<Ref<BaseVokLCObject>> rows;
    try {
        rowsFound = PageSize;    // fewer: there are no more for this player
        for (int offset = 0; offset < limitCount && rowsFound == PageSize; offset += PageSize)
            rows.AddRange(co_await Ask(CheckSQLCMD(offset, PageSize), make));
    } catch (const std::exception&) {
        LogError("数据加载失败！");    // some of them are as good as none
        throw;
    }
    co_return rows;
}
Task<List<Ref<BaseVokLCObject>>> BaseVokLCQuery::Ask(SQLCMDData command, Make make) {
    auto rows = co_await Visitor::NetDataModule->FindTableDatas(findClassName, command.sql, command.placeholderParamList);
    // Counted before MakeRows leaves out unreadable rows. Otherwise one bad row would make a full
    // page look short, and FindRows would stop too early.
    rowsFound = rows.Count();
    co_return MakeRows(std::move(rows), make);
}
List<Ref<BaseVokLCObject>> BaseVokLCQuery::MakeRows(List<RowMap> rows, Make make) {
    // A factory registered for the class name goes before the one that the caller brought.
    if (auto known = VokLCObjectUtil::CreateVokLCObjectFunc(findClassName)) make = known;
    else LogWarning("未找到类名对应的VokLCObject类：{0}", findClassName);
    List<Ref<BaseVokLCObject>> made;
    for (auto& row : rows) {
        auto object = make();
        // One bad row doesn't spoil the rest: it is logged, left out and remembered in hasUnread.
        if (Guard([&] { object->Load(std::move(row)); })) made.Add(object);
        else {
            LogError("加载失败: {0}", findClassName);
            hasUnread = true;
        }
    }
    return made;
}
void BaseVokLCQuery::TellUnread() const { throw NoAnswer("the row of {0} can't be read", findClassName); }

constexpr size_t LongestText = 1000;    // in bytes: no name is longer, and an address has room for it

Task<List<Ref<BaseVokLCObject>>> BaseVokLCQuery::FindContaining(string column, string text, int count, Make make) {
    const WendleGameService::Asker asker;
    List<Value> rows;
    std::exception_ptr silence;
    try {
        if (text.size() <= LongestText)
            rows = co_await ObjectServiceExtensions::GetQuery(ModuleControl::NetModule->TolveClient, findClassName)
                       ->WhereContains(column, text)
                       ->Limit(count)
                       ->FindAsyncLC();
        if (rows.Any([](auto& row) { return row.IsNull(); }))
            throw Error("a row is none");    // it would pass for somebody without a name
    } catch (const std::exception& problem) {
        // Whatever went wrong is kept as NoAnswer and thrown only further down, so that MustBeHere
        // has its say first, with or without an answer.
        silence =
            std::make_exception_ptr(NoAnswer("no answer about rows of {0} with a text: {1}", findClassName, problem.what()));
    }
    asker.MustBeHere();
    if (silence) std::rethrow_exception(silence);
    co_return MakeRows(rows.Select([](auto& row) { return row.template To<RowMap>(); }), make);
}
