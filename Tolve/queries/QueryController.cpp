/*
 * Runs queries as GET requests and turns the replies into rows, object states or a count. A
 * query's parameters become the address, the command runner sends it with the user's session, and
 * the reply's fields are taken apart here. The two ways of finding many rows share one check, so
 * that a refusal isn't mistaken for an empty result. The conditions of an or query are also
 * gathered here.
 */
#include "Tolve/queries/QueryController.h"
#include "Tolve/TolveClient.h"
#include "Tolve/objects/ObjectState.h"
#include "Tolve/users/TolveUser.h"
#include "Tolve/wire/Conversion.h"
#include "Tolve/wire/TolveCommand.h"
#include "net/Web.h"

Task<TolveReply> TolveQueryController::Ask(string className, Value::Fields parameters, Ref<TolveUser> user) {
    // Both parts are escaped on their own, since the class name and the filters may hold
    // characters that mean something in an address.
    const string path = "classes/" + Web::Escape(className) + "?" + TolveClient::BuildQueryString(parameters);
    // Without a user the session token is empty.
    return commandRunner->RunCommandAsync(New<TolveCommand>(path, "GET", user ? user->SessionToken() : ""));
}

/// The rows of a reply. Without any it has to be a good one.
static List<Value> RowsOf(const TolveReply& reply, const Value& rows) {
    const auto fields = reply.data.value_or({});
    // Looked at before the rows, so that this code gets its own message instead of the general one
    // from Check.
    if (fields.Get("code") == Value(102)) throw Error("Cannot query on ACL. Ensure your query does not filter by ACL.");
    auto found = rows.To<List<Value>>();
    // Only an empty result is checked: "no rows" is believed if the reply itself is good, while
    // rows that did arrive are used as they are.
    if (found.IsEmpty()) reply.Check();
    return found;
}

Task<List<Value>> TolveQueryController::FindAsyncLC(Ref<BaseTolveQuery> query, Ref<TolveUser> user) {
    const auto reply = co_await Ask(query->ClassName, query->BuildParameters(false), user);
    const auto fields = reply.data.value_or({});
    // The rows are at {"results":[...]} or at {"data":{"results":[...]}}. When "data" is there, it
    // alone is searched.
    auto* wrapped = fields.Find("data");
    const auto rows = RowsOf(reply, (wrapped ? wrapped->To<Value::Fields>() : fields).Get("results"));
    // A row without fields becomes a null value instead of being dropped, so positions stay:
    // [{...}, 7] gives [{...}, null].
    co_return rows.Select(
        [](auto& row) { return std::holds_alternative<std::shared_ptr<const Value::Fields>>(row.content) ? row : Value(); });
}

Ref<IObjectState> TolveQueryController::StateOf(const Value& row, const Ref<IServiceHub>& hub) const {
    return TolveObjectCoder::Decode(row, *decoder, hub);
}
Task<List<Ref<IObjectState>>> TolveQueryController::FindAsync(Ref<BaseTolveQuery> query, Ref<TolveUser> user) {
    const auto reply = co_await Ask(query->ClassName, query->BuildParameters(false), user);
    co_return RowsOf(reply, reply.data.value_or({}).Get("results")).Select([&](auto& row) {
        return StateOf(row, query->Services);
    });
}
Task<Ref<IObjectState>> TolveQueryController::FirstAsync(Ref<BaseTolveQuery> query, Ref<TolveUser> user) {
    auto parameters = query->BuildParameters(false);
    // Replaces the query's own limit in this copy of the parameters: a query with Limit(20) still
    // asks for one row here, and itself stays unchanged.
    parameters["limit"] = 1;
    const auto reply = co_await Ask(query->ClassName, parameters, user);
    const auto rows = reply.data.value_or({}).At("results").To<List<Value>>();
    // An empty list gives null, which the query passes on as "nothing found".
    const auto first = rows.IsEmpty() ? std::nullopt : Conversion::As<Value::Fields>(rows.First());
    co_return first ? StateOf(*first, query->Services) : nullptr;
}
Task<int> TolveQueryController::CountAsync(Ref<BaseTolveQuery> query, Ref<TolveUser> user) {
    auto parameters = query->BuildParameters(false);
    // The store is to count all matches but send no rows. A limit set on the query is overridden,
    // so it doesn't cap the count.
    parameters["limit"] = 0;
    parameters["count"] = 1;
    const auto reply = co_await Ask(query->ClassName, parameters, user);
    co_return reply.data.value_or({}).At("count").To<int>();
}

string QueryServiceExtensions::ClassNameOf(const Ref<IServiceHub>& hub, const TolveObjectClass& type) {
    return hub->ClassController()->GetClassName(type);
}

List<Value> QueryServiceExtensions::ConditionsOf(const List<Ref<BaseTolveQuery>>& queries) {
    List<Value> conditions;
    for (auto& query : queries) {
        // Compared with the first query, whose class is also the one the combined query is made
        // for.
        if (query->ClassName != queries.First()->ClassName)
            throw Error("All of the queries in an or query must be on the same class.");
        // Built without the class name, which would otherwise be a second entry beside "where" and
        // fail the test below.
        const auto parameters = query->BuildParameters(false);
        if (parameters.IsEmpty()) continue;
        // Conditions with Limit(5) make two entries, and Limit(5) alone makes one that isn't
        // "where". Both are refused, as one branch can't have a limit of its own.
        if (parameters.Count() > 1 || !parameters.Contains("where"))
            throw Error("None of the queries in an or query can have non-filtering clauses");
        conditions.Add(parameters.At("where"));
    }
    return conditions;
}
