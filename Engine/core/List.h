#pragma once
#include "core/Text.h"

/// A list that checks its indices. It compares by its elements.
template <class T> struct List : std::conditional_t<std::same_as<T, bool>, std::deque<bool>, std::vector<T>> {
    using Items = std::conditional_t<std::same_as<T, bool>, std::deque<bool>, std::vector<T>>;
    using Items::Items;
    List() = default;
    List(std::initializer_list<T> items) : Items(items) {}
    List(Items items) : Items(std::move(items)) {}
    template <class U> requires(!std::same_as<U, T> && std::convertible_to<const U&, T>)
    List(const List<U>& other) : Items(other.begin(), other.end()) {}

    int Count() const { return int(this->size()); }
    bool IsEmpty() const { return this->empty(); }
    T& operator[](int index) { Check(index); return Items::operator[](size_t(index)); }
    const T& operator[](int index) const { Check(index); return Items::operator[](size_t(index)); }
    T& First() { return (*this)[0]; }
    const T& First() const { return (*this)[0]; }
    T& Last() { return (*this)[Count() - 1]; }
    const T& Last() const { return (*this)[Count() - 1]; }

    T& Add(T item) { this->push_back(std::move(item)); return this->back(); }
    template <class Range> void AddRange(const Range& items) {
        const List copy(std::begin(items), std::end(items));          // it may be this very list
        this->insert(this->end(), copy.begin(), copy.end());
    }
    bool AddOnce(T item) {
        if (Contains(item)) return false;
        this->push_back(std::move(item));
        return true;
    }
    void Insert(int index, T item) {
        if (index != Count()) Check(index);
        this->insert(this->begin() + index, std::move(item));
    }
    bool Remove(const T& item) {                                      // the first equal one
        auto place = std::find(this->begin(), this->end(), item);
        if (place == this->end()) return false;
        this->erase(place);
        return true;
    }
    void RemoveAt(int index) { Check(index); this->erase(this->begin() + index); }
    template <class F> int RemoveWhere(F test) { return int(std::erase_if(static_cast<Items&>(*this), test)); }
    T TakeAt(int index) { T item = std::move((*this)[index]); this->erase(this->begin() + index); return item; }
    void Clear() { this->clear(); }

    bool Contains(const T& item) const { return std::find(this->begin(), this->end(), item) != this->end(); }
    int IndexOf(const T& item) const {
        auto place = std::find(this->begin(), this->end(), item);
        return place == this->end() ? -1 : int(place - this->begin());
    }
    /// The first that fits; an empty T when none does.
    template <class F> T Find(F test) const {
        auto place = std::find_if(this->begin(), this->end(), test);
        return place == this->end() ? T() : *place;
    }
    template <class F> int FindIndex(F test) const {
        auto place = std::find_if(this->begin(), this->end(), test);
        return place == this->end() ? -1 : int(place - this->begin());
    }
    template <class F> bool Any(F test) const { return std::any_of(this->begin(), this->end(), test); }
    template <class F> bool All(F test) const { return std::all_of(this->begin(), this->end(), test); }
    template <class F> List Where(F test) const {
        List result;
        for (auto& item : *this) if (test(item)) result.push_back(item);
        return result;
    }
    template <class F> auto Select(F change) const {
        List<std::decay_t<std::invoke_result_t<F, const T&>>> result;
        for (auto& item : *this) result.push_back(change(item));
        return result;
    }
    template <class F> auto Sum(F value) const {
        std::decay_t<std::invoke_result_t<F, const T&>> result{};
        for (auto& item : *this) result += value(item);
        return result;
    }
    /// Keeps the order of equal ones. The key decides: SortBy([](auto& fish) { return fish->price; })
    template <class F> List& SortBy(F key) { return SortStable([&](const T& a, const T& b) { return key(a) < key(b); }); }
    List& Sort() { return SortStable(std::less<T>()); }
    /// By a signed comparison, which may contradict itself: an insertion sort bears that.
    template <class F> List& SortCompare(F compare) {
        for (int i = 1; i < Count(); ++i) {
            T item = std::move((*this)[i]);
            int place = i;
            for (; place > 0 && compare((*this)[place - 1], item) > 0; --place) (*this)[place] = std::move((*this)[place - 1]);
            (*this)[place] = std::move(item);
        }
        return *this;
    }
    List Range(int start, int count) const {
        start = std::clamp(start, 0, Count());
        return List(this->begin() + start, this->begin() + std::clamp(start + count, start, Count()));
    }
    void Reverse() { std::reverse(this->begin(), this->end()); }

private:
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wdeprecated-declarations"     // what the standard library uses inside
    template <class F> List& SortStable(F isLess) { std::stable_sort(this->begin(), this->end(), isLess); return *this; }
#pragma clang diagnostic pop
    void Check(int index) const { if (index < 0 || index >= Count()) [[unlikely]] throw Error("index {0} in a list of {1}", index, Count()); }
};
template <class T> List(std::initializer_list<T>) -> List<T>;
template <class T> List(const List<T>&) -> List<T>;

inline string Join(const List<string>& texts, string_view separator) {
    string result;
    for (auto& text : texts) { if (&text != &texts.front()) result += separator; result += text; }
    return result;
}
