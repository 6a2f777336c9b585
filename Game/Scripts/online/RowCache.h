#pragma once
#include "online/BaseVokLCObject.h"

/// Rows that were found, by what was asked for. Who asks for one that somebody is looking for already waits for the same answer.
template <class T> struct RowCache : Object {
    Task<Ref<T>> Find(string id, bool isAnew, Func<Task<Ref<T>>, string> search) {
        if (auto known = rows.Get(id); known && !isAnew) {
            if (!known->objectId().empty()) co_return known;
            rows.Remove(id);
        }
        const int since = age;
        if (const auto other = searches.Get(id); !other.IsDone()) {
            auto row = co_await other;
            if (since != age) throw Error("the search for {0} was given up", id);
            co_return row;
        }
        const auto own = searches[id] = search(id);
        Ref<T> row;
        std::exception_ptr problem;
        try {
            row = co_await own;
        } catch (...) { problem = std::current_exception(); }
        if (searches.Get(id).state == own.state) {    // else everything has been forgotten meanwhile
            searches.Remove(id);
            if (row) rows[id] = row;
        }
        if (problem) std::rethrow_exception(problem);
        co_return row;
    }
    void Forget(const string& id) {
        rows.Remove(id);
        searches.Remove(id);
    }
    void Clear() {
        rows.Clear();
        searches.Clear();
        ++age;
    }
    Dictionary<string, Ref<T>> rows;
private:
    Dictionary<string, Task<Ref<T>>> searches;
    int age = 0;
};
