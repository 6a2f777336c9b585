#pragma once
#include "Tolve/queries/TolveQuery.h"

struct TolveReply;
struct TolveUser;

/// Makes a query an address, and takes the reply apart. Nobody is found only when the store says so: a refusal or
/// nonsense throws.
struct TolveQueryController : Object {
    TolveQueryController(Ref<TolveCommandRunner> commandRunner, Ref<TolveDataDecoder> decoder)
        : commandRunner(std::move(commandRunner)), decoder(std::move(decoder)) {}
    virtual Task<List<Value>> FindAsyncLC(
        Ref<BaseTolveQuery> query, Ref<TolveUser> user);    // also understands rows inside "data"
    virtual Task<List<Ref<IObjectState>>> FindAsync(Ref<BaseTolveQuery> query, Ref<TolveUser> user);
    virtual Task<Ref<IObjectState>> FirstAsync(Ref<BaseTolveQuery> query, Ref<TolveUser> user);
    virtual Task<int> CountAsync(Ref<BaseTolveQuery> query, Ref<TolveUser> user);
private:
    Task<TolveReply> Ask(string className, Value::Fields parameters, Ref<TolveUser> user);
    Ref<IObjectState> StateOf(const Value& row, const Ref<IServiceHub>& hub) const;

    const Ref<TolveCommandRunner> commandRunner;
    const Ref<TolveDataDecoder> decoder;
};

struct QueryServiceExtensions {
    template <class T> static Ref<TolveQuery<T>> GetQuery(const Ref<IServiceHub>& hub) {
        return New<TolveQuery<T>>(hub, ClassNameOf(hub, T::Declared));
    }
    /// What any of them finds. They may have conditions, and nothing else.
    template <class T> static Ref<TolveQuery<T>> ConstructOrQuery(
        const Ref<IServiceHub>& hub, const List<Ref<TolveQuery<T>>>& queries) {
        const auto all = List<Ref<BaseTolveQuery>>(queries);
        auto combined = New<TolveQuery<T>>(hub, queries.IsEmpty() ? "" : queries.First()->ClassName);
        combined->Filters = Value::Fields{{"$or", ConditionsOf(all)}};
        return combined;
    }
private:
    static string ClassNameOf(const Ref<IServiceHub>& hub, const TolveObjectClass& type);
    static List<Value> ConditionsOf(const List<Ref<BaseTolveQuery>>& queries);
};
