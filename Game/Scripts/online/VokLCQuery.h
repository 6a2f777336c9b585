/*
 * Builds a query step by step and runs it. The base class holds the conditions, the limit and the
 * order, and works with untyped objects; the template on top adds the chainable calls and casts
 * the results to T. Calls such as WhereEqualTo or Limit only change the query and return it; the
 * services are asked by Find, First, GetAllTable, WhereContainsFind and GetTotalCount. Conditions
 * added one after another must all hold; for alternatives there is Or.
 */
#pragma once
#include "account/service/SQLCMDTool.h"
#include "online/BaseVokLCObject.h"

/// Finds rows of a table. An empty result means that there are none; when no answer came, it throws NoAnswer.
struct BaseVokLCQuery : Object {
    explicit BaseVokLCQuery(string className) : findClassName(std::move(className)) {}
    Task<int> GetTotalCount() const;    // of all rows, whatever is asked for
    SQLCMDData GetCmdInfos() const;     // the conditions
    SQLCMDData CheckSQLCMD() const;
    SQLCMDData CheckSQLCMD(int offset, int pageSize) const;

    bool isSortByTime = false;    // the newest first
protected:
    using Make = VokLCObjectUtil::Factory;
    static constexpr int PageSize = 100;
    // The sql needs one question mark for each value, in the same order.
    void Add(string sql, List<Value> values = {}) { sqlCmds.Add({std::move(sql), std::move(values)}); }
    void AddContained(const string& column, const List<string>& values);
    // The word goes between the parts as it is, so it brings its own blanks, as in " OR ".
    void AddCombined(const List<Ref<BaseVokLCQuery>>& queries, const string& word);
    Task<List<Ref<BaseVokLCObject>>> FindRows(Make make);
    Task<List<Ref<BaseVokLCObject>>> FindContaining(string column, string text, int count, Make make);
    Task<List<Ref<BaseVokLCObject>>> Ask(SQLCMDData command, Make make);
    List<Ref<BaseVokLCObject>> MakeRows(List<Dictionary<string, Value>> rows, Make make);    // without those that can't be read
    [[noreturn]] void TellUnread() const;

    string findClassName;
    List<SQLCMDData> sqlCmds;
    int limitCount = 0;    // 0: all
    bool isRandom = false;
    int rowsFound = 0;         // by the last question
    bool hasUnread = false;    // there is a row, but nobody knows what it says
};

/// auto user = co_await New<VokLCQuery<LCUserData>>(LCClassName::UserData)->IdEqualTo(id)->First();
template <class T> struct VokLCQuery : BaseVokLCQuery {
    using BaseVokLCQuery::BaseVokLCQuery;
    using Query = Ref<VokLCQuery>;
    using Rows = List<Ref<T>>;

    // IdEqualTo and WhereContains go through this method, so an override, as in VokIMQuery, sees
    // their conditions, too.
    virtual Query WhereEqualTo(const string& column, const Value& value) { return With(column + " = ?", {value}); }
    virtual Query IdEqualTo(const string& objectId) { return WhereEqualTo(VokLCObjectKey::objectId, objectId); }
    // The value is sent as text. In SQL a comparison with NULL is never true, so rows whose column
    // is NULL are not found.
    Query WhereNotEqualTo(const string& column, const Value& value) { return With(column + " != ?", {value.ToText()}); }
    Query WhereGreaterThanOrEqualTo(const string& column, const Value& value) { return With(column + " >= ?", {value}); }
    Query IsNull(const string& column) { return With(column + " IS NULL", {}); }
    // Adds the same condition as WhereEqualTo: the whole column has to match. WhereContainsFind
    // looks for a part of it.
    Query WhereContains(const string& column, const string& text) { return WhereEqualTo(column, text); }
    Query WhereContainedIn(const string& column, const List<string>& values) {
        AddContained(column, values);
        return this;
    }
    Query WhereNotContainedIn(const string& column, const List<string>& values) {
        // One condition for each value, and all must hold. An empty list shuts nobody out.
        for (auto& value : values) WhereNotEqualTo(column, value);
        return this;
    }
    Query Limit(int count) {
        limitCount = count;
        return this;
    }
    Query Random() {
        isRandom = true;
        return this;
    }
    Query SortByTime() {
        isSortByTime = true;
        return this;
    }

    virtual Task<Rows> Find() { co_return Typed(co_await FindRows(&Create)); }
    Task<Ref<T>> First() {
        // Replaces an earlier Limit, and stays in the query afterwards.
        limitCount = 1;
        const auto rows = co_await FindRows(&Create);
        // Without this a row that is there but can't be read would come back as nullptr, which
        // means that there is none.
        if (rows.IsEmpty() && hasUnread) TellUnread();
        co_return rows.IsEmpty() ? nullptr : Cast<T>(rows.First());
    }
    Task<Rows> GetAllTable() {
        // The count makes FindRows go page by page: 240 rows are fetched from offsets 0, 100 and
        // 200. It covers the whole table, so with conditions in the query it is only an upper
        // bound.
        limitCount = co_await GetTotalCount();
        co_return co_await Find();
    }
    /// Rows whose column has the text somewhere in it. The conditions of this query don't count.
    Task<Rows> WhereContainsFind(string column, string text, int count) {
        co_return Typed(co_await FindContaining(column, text, count, &Create));
    }

    // Both need at least one query, and all of them for the same table, since the first one names
    // it. Only their conditions are taken over; a limit or an order has to be set on the result.
    static Query AND(const List<Query>& queries) { return Combine(queries, " AND "); }
    static Query Or(const List<Query>& queries) { return Combine(queries, " OR "); }

private:
    static Ref<BaseVokLCObject> Create() { return New<T>(); }
    static Rows Typed(const List<Ref<BaseVokLCObject>>& rows) {
        // A factory registered for the class name must therefore make a T, or something derived
        // from it.
        return rows.Select([](auto& row) { return Cast<T>(row); });
    }
    Query With(string sql, List<Value> values) {
        Add(std::move(sql), std::move(values));
        return this;
    }
    static Query Combine(const List<Query>& queries, const string& word) {
        auto combined = New<VokLCQuery>(queries.First()->findClassName);
        combined->AddCombined(List<Ref<BaseVokLCQuery>>(queries), word);
        return combined;
    }
};
