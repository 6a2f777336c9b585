/*
 * Describes a query as a chain of calls that each copy it, change the copy and return it, so a
 * query can be kept and refined in several directions. The untyped base holds the parts, merges
 * conditions and does the asking; the template adds the calls and turns the objects found into T.
 * Nearly all conditions run through Where and WhereEqualTo into one merge, which is where
 * conflicts on a key are noticed. Nothing is sent until one of the asynchronous calls is made.
 */
#pragma once
#include "Tolve/objects/TolveObject.h"
#include "Tolve/wire/TolveValues.h"

/// What is looked for among the objects of one class. It never changes: each of its calls gives a new query.
struct BaseTolveQuery : Object {
    // Throws if the class name is empty.
    BaseTolveQuery(Ref<IServiceHub> hub, string className);
    Task<List<Value>> FindAsyncLC();    // the rows as they come; none for what is no row
    Task<int> CountAsync();
    // The class name is only needed when the query is nested in another; a request of its own has
    // it in the address.
    Value::Fields BuildParameters(bool includeClassName) const;
    // A null value if there are no filters or none for this key.
    Value GetConstraint(const string& key) const { return Filters ? Filters->Get(key) : Value(); }
    bool Equals(const BaseTolveQuery& other) const;

    Ref<IServiceHub> Services;
    string ClassName;
    optional<Value::Fields> Filters;    // by key: the value, or its conditions by operator
    optional<List<string>> Orderings, Includes, KeySelections;
    // Names a relation's key when the class of its target isn't known yet. ClassName is then that
    // of the relation's parent.
    string RedirectClassNameForKey;
    // Unset is not the same as 0: only a number that was set is sent.
    optional<int> SkipAmount, LimitAmount;

protected:
    // Throws if a key gets two plain values, a plain value and conditions, or the same condition
    // twice.
    void MergeWhereClauses(const Value::Fields& where);
    // Throws unless an ordering is already there, so ThenBy can't come first.
    void AddOrdering(const string& key);
    static void AddKey(optional<List<string>>& keys, const string& key);
    static string RegexQuote(const string& text);    // matches nothing but itself
    Task<List<Ref<TolveObject>>> FindObjects();
    Task<Ref<TolveObject>> FirstObject();
    [[noreturn]] static void TellNotFound(const string& why);
};

/// GetQuery(hub, "UserData")->WhereContains("PlayerName", "ru")->Limit(5)
template <class T> struct TolveQuery : BaseTolveQuery {
    using BaseTolveQuery::BaseTolveQuery;
    using Query = Ref<TolveQuery>;
    using Point = Ref<TolveGeoPoint>;

    // Equality is stored as the bare value, so it can't share a key with any other condition:
    // WhereEqualTo("age", 5) followed by WhereLessThan("age", 9) throws.
    Query WhereEqualTo(const string& key, const Value& value) const {
        return With([&](auto& query) { query.MergeWhereClauses({{key, value}}); });
    }
    Query WhereNotEqualTo(const string& key, const Value& value) const { return Where(key, "$ne", value); }
    Query WhereGreaterThan(const string& key, const Value& value) const { return Where(key, "$gt", value); }
    Query WhereGreaterThanOrEqualTo(const string& key, const Value& value) const { return Where(key, "$gte", value); }
    Query WhereLessThan(const string& key, const Value& value) const { return Where(key, "$lt", value); }
    Query WhereLessThanOrEqualTo(const string& key, const Value& value) const { return Where(key, "$lte", value); }
    Query WhereContainedIn(const string& key, const List<Value>& values) const { return Where(key, "$in", values); }
    Query WhereNotContainedIn(const string& key, const List<Value>& values) const { return Where(key, "$nin", values); }
    Query WhereContainsAll(const string& key, const List<Value>& values) const { return Where(key, "$all", values); }
    Query WhereExists(const string& key) const { return Where(key, "$exists", true); }
    Query WhereDoesNotExist(const string& key) const { return Where(key, "$exists", false); }
    // This, the next two and WhereMatches all use "$regex", so a key can have only one of them. A
    // second one throws.
    Query WhereContains(const string& key, const string& text) const { return Where(key, "$regex", RegexQuote(text)); }
    // The anchor stays outside the quoted part, or it would be matched as a character of the text.
    Query WhereStartsWith(const string& key, const string& text) const { return Where(key, "$regex", "^" + RegexQuote(text)); }
    Query WhereEndsWith(const string& key, const string& text) const { return Where(key, "$regex", RegexQuote(text) + "$"); }
    /// An ECMAScript pattern. Modifiers: "i" ignores case, "m" takes each line by itself.
    Query WhereMatches(const string& key, const string& pattern, const string& modifiers = {}) const {
        const auto query = Where(key, "$regex", pattern);
        // The modifiers are a second condition on the same key, merged beside the pattern:
        // {"$regex":"^ru","$options":"i"}. Without any the entry is left out.
        return modifiers.empty() ? query : query->Where(key, "$options", modifiers);
    }
    Query WhereMatchesQuery(const string& key, const Ref<BaseTolveQuery>& query) const {
        // The inner query is written out here, with its class name, because the outer address
        // names only the outer class.
        return Where(key, "$inQuery", query->BuildParameters(true));
    }
    Query WhereDoesNotMatchQuery(const string& key, const Ref<BaseTolveQuery>& query) const {
        return Where(key, "$notInQuery", query->BuildParameters(true));
    }
    Query WhereMatchesKeyInQuery(const string& key, const string& keyInQuery, const Ref<BaseTolveQuery>& query) const {
        // Compares this key with the values that another key has in the rows of the inner query,
        // so both the query and that key are sent.
        return Where(key, "$select", Value::Fields{{"query", query->BuildParameters(true)}, {"key", keyInQuery}});
    }
    Query WhereDoesNotMatchesKeyInQuery(const string& key, const string& keyInQuery, const Ref<BaseTolveQuery>& query) const {
        return Where(key, "$dontSelect", Value::Fields{{"query", query->BuildParameters(true)}, {"key", keyInQuery}});
    }
    Query WhereNear(const string& key, const Point& point) const { return Where(key, "$nearSphere", point); }
    Query WhereWithinDistance(const string& key, const Point& point, TolveGeoDistance most) const {
        // Two conditions on one key: the point and the greatest distance from it, in radians.
        // WhereNear can't be called on the same key again.
        return WhereNear(key, point)->Where(key, "$maxDistance", most.Radians);
    }
    Query WhereWithinGeoBox(const string& key, const Point& southwest, const Point& northeast) const {
        // The order of the corners matters: southwest first, then northeast.
        return Where(key, "$within", Value::Fields{{"$box", List<Value>{southwest, northeast}}});
    }
    Query WhereRelatedTo(const Ref<TolveObject>& parent, const string& key) const {
        // Filed under "$relatedTo" instead of a field name, so a query can be tied to only one
        // relation. A second call finds "object" already there and throws.
        return With(
            [&](auto& query) { query.MergeWhereClauses({{"$relatedTo", Value::Fields{{"object", parent}, {"key", key}}}}); });
    }

    Query OrderBy(const string& key) const {
        // Starts the ordering anew and drops earlier keys, while ThenBy adds to them:
        // OrderBy("a"), then ThenByDescending("b") is sent as "a,-b".
        return With([&](auto& query) { query.Orderings = List<string>{key}; });
    }
    Query OrderByDescending(const string& key) const { return OrderBy("-" + key); }
    Query ThenBy(const string& key) const {
        return With([&](auto& query) { query.AddOrdering(key); });
    }
    Query ThenByDescending(const string& key) const { return ThenBy("-" + key); }
    Query Include(const string& key) const {
        return With([&](auto& query) { AddKey(query.Includes, key); });
    }    // whole objects, not mere pointers
    Query Select(const string& key) const {
        return With([&](auto& query) { AddKey(query.KeySelections, key); });
    }    // nothing but these keys
    Query Skip(int count) const {
        // Adds up, unlike Limit: Skip(10) and then Skip(5) skips 15.
        return With([&](auto& query) { query.SkipAmount = SkipAmount.value_or(0) + count; });
    }
    Query Limit(int count) const {
        // The last call counts; an earlier limit is replaced.
        return With([&](auto& query) { query.LimitAmount = count; });
    }
    Query RedirectClassName(const string& key) const {
        return With([&](auto& query) { query.RedirectClassNameForKey = key; });
    }

    Task<List<Ref<T>>> FindAsync() {
        co_return (co_await FindObjects()).Select([](auto& object) { return Cast<T>(object); });
    }
    // Null if nothing is found, where FirstAsync throws.
    Task<Ref<T>> FirstOrDefaultAsync() { co_return As<T>(co_await FirstObject()); }
    Task<Ref<T>> FirstAsync() {
        const auto found = co_await FirstOrDefaultAsync();
        // Doesn't return, so what is handed out below is there.
        if (!found) TellNotFound("No results matched the query.");
        co_return found;
    }
    /// Whatever else this query asks for doesn't count.
    Task<Ref<T>> GetAsync(string objectId) {
        // A fresh query of the same class, so that filters, skips or includes of this one can't
        // hide or alter the object asked for.
        const auto found =
            co_await New<TolveQuery>(Services, ClassName)->WhereEqualTo("objectId", objectId)->Limit(1)->FindAsync();
        if (found.IsEmpty()) TellNotFound("Object with the given objectId not found.");
        co_return found.First();
    }

private:
    template <class F> Query With(F change) const {
        // The change is made on the copy. If it throws, the half-changed copy is dropped and this
        // query is as before.
        auto query = New<TolveQuery>(*this);
        change(*query);
        return query;
    }
    Query Where(const string& key, const char* condition, const Value& value) const {
        // Wraps the value as {"$gt":3}, so that the merge recognizes it as a condition and can
        // join it with others on the same key.
        return WhereEqualTo(key, Value::Fields{{condition, value}});
    }
};
