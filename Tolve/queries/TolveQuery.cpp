/*
 * Builds up what a query asks for and hands the finished query to the query controller. Conditions
 * are merged key by key, and contradictory ones throw while the query is being built, before
 * anything is sent. BuildParameters turns the collected parts into what the store reads, for a
 * request as well as for a query nested in another. Each way of asking first finds out the current
 * user, then calls the controller, and makes objects of the states that come back.
 */
#include "Tolve/queries/TolveQuery.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/queries/QueryController.h"
#include "Tolve/users/TolveUser.h"
#include "Tolve/wire/TolveCommand.h"

BaseTolveQuery::BaseTolveQuery(Ref<IServiceHub> hub, string className)
    : Services(std::move(hub)), ClassName(std::move(className)) {
    if (ClassName.empty()) throw Error("Must specify a TolveObject class name when creating a TolveQuery.");
}

// ---- what is asked for

static const Value::Fields* ConditionsOf(const Value& constraint) {
    // Null for a plain value, which means equality and can't be joined with other conditions.
    auto* conditions = std::get_if<std::shared_ptr<const Value::Fields>>(&constraint.content);
    return conditions ? conditions->get() : nullptr;
}
// Joins {"age":{"$gt":3}} and {"age":{"$lt":9}} into {"age":{"$gt":3,"$lt":9}}. A second "$gt", or
// a plain value beside conditions, throws. Keys handled before the throw stay merged, which does
// no harm to callers that work on a copy.
void BaseTolveQuery::MergeWhereClauses(const Value::Fields& where) {
    if (!Filters) Filters.emplace();
    for (auto& [key, constraint] : where) {
        // Add refuses a key that is already there, so only repeated keys go on to be joined.
        if (Filters->Add(key, constraint)) continue;
        auto *older = ConditionsOf((*Filters)[key]), *added = ConditionsOf(constraint);
        if (!older || !added) throw Error("More than one where clause for the given key provided.");
        // A copy, because the older conditions are shared and constant, and the query this one was
        // copied from may still hold them.
        auto merged = *older;
        for (auto& [condition, value] : *added)
            if (!merged.Add(condition, value)) throw Error("More than one condition for the given key provided.");
        (*Filters)[key] = merged;
    }
}
void BaseTolveQuery::AddOrdering(const string& key) {
    if (!Orderings) throw Error("You must call OrderBy before calling ThenBy.");
    AddKey(Orderings, key);
}
void BaseTolveQuery::AddKey(optional<List<string>>& keys, const string& key) {
    if (!keys) keys.emplace();
    // A key given twice is kept once, at its first place.
    keys->AddOnce(key);
}
// Quotes the text between \Q and \E. A \E inside it would end the quoting early, so it is closed,
// matched by itself and opened again: a\Eb becomes \Qa\E\\E\Qb\E.
string BaseTolveQuery::RegexQuote(const string& text) { return "\\Q" + Replace(text, "\\E", "\\E\\\\E\\Q") + "\\E"; }

Value::Fields BaseTolveQuery::BuildParameters(bool includeClassName) const {
    Value::Fields parameters;
    // Encoded here and not when the condition is added, so the filters keep the values as they
    // were given, and objects among them become pointers only now.
    if (Filters) parameters["where"] = PointerOrLocalIdEncoder::Instance.Encode(*Filters, Services);
    // Parts that were not set are left out altogether; ConstructOrQuery relies on that to tell a
    // query with nothing but conditions.
    if (Orderings) parameters["order"] = Join(*Orderings, ",");
    if (SkipAmount) parameters["skip"] = *SkipAmount;
    if (LimitAmount) parameters["limit"] = *LimitAmount;
    if (Includes) parameters["include"] = Join(*Includes, ",");
    if (KeySelections) parameters["keys"] = Join(*KeySelections, ",");
    if (includeClassName) parameters["className"] = ClassName;
    if (!RedirectClassNameForKey.empty()) parameters["redirectClassNameForKey"] = RedirectClassNameForKey;
    return parameters;
}
bool BaseTolveQuery::Equals(const BaseTolveQuery& other) const {
    return ClassName == other.ClassName && Filters == other.Filters && Orderings == other.Orderings &&
           Includes == other.Includes && KeySelections == other.KeySelections && SkipAmount == other.SkipAmount &&
           LimitAmount == other.LimitAmount;
}

// ---- asking

static Task<Ref<TolveUser>> WhoAsks(Ref<BaseTolveQuery> query) {
    // Every way of asking comes through here first, so this throws before the user is looked up or
    // a request is made.
    if (query->ClassName == "_Installation") throw Error("Cannot directly query the Installation class.");
    return UserServiceExtensions::GetCurrentUser(query->Services);
}
Task<List<Value>> BaseTolveQuery::FindAsyncLC() {
    const auto user = co_await WhoAsks(this);
    co_return co_await Services->QueryController()->FindAsyncLC(this, user);
}
Task<int> BaseTolveQuery::CountAsync() {
    const auto user = co_await WhoAsks(this);
    co_return co_await Services->QueryController()->CountAsync(this, user);
}
Task<List<Ref<TolveObject>>> BaseTolveQuery::FindObjects() {
    const auto user = co_await WhoAsks(this);
    const auto states = co_await Services->QueryController()->FindAsync(this, user);
    // The query's class name goes along with each state, to make the object from.
    co_return states.Select(
        [&](auto& state) { return ObjectServiceExtensions::GenerateObjectFromState(Services, state, ClassName); });
}
Task<Ref<TolveObject>> BaseTolveQuery::FirstObject() {
    const auto user = co_await WhoAsks(this);
    const auto state = co_await Services->QueryController()->FirstAsync(this, user);
    // Null stays null, so that FirstAsync and FirstOrDefaultAsync can each decide what finding
    // nothing means.
    co_return state ? ObjectServiceExtensions::GenerateObjectFromState(Services, state, ClassName) : nullptr;
}
void BaseTolveQuery::TellNotFound(const string& why) { throw TolveFailureException(ErrorCode::ObjectNotFound, why); }
