#pragma once

namespace Vokworks {

/// A list whose buffer is open to its users: only the first `size` places count.
template <class T> struct BetterList : Object {
    List<T> buffer;
    int size = 0;

    T& operator[](int index) { return buffer[index]; }
    auto begin() { return buffer.begin(); }
    auto end() { return buffer.begin() + size; }

    void Add(T item) {
        if (size == buffer.Count()) AllocateMore();
        buffer[size++] = std::move(item);
    }
    void Insert(int index, T item) {
        if (index < 0 || index >= size) return Add(std::move(item));
        if (size == buffer.Count()) AllocateMore();
        std::move_backward(begin() + index, end(), end() + 1);
        buffer[index] = std::move(item);
        ++size;
    }
    int IndexOf(const T& item) {
        const auto found = std::find(begin(), end(), item);
        return found == end() ? -1 : int(found - begin());
    }
    bool Contains(const T& item) { return IndexOf(item) >= 0; }
    bool Remove(const T& item) {
        const int index = IndexOf(item);
        RemoveAt(index);
        return index >= 0;
    }
    void RemoveAt(int index) {
        if (index < 0 || index >= size) return;
        std::move(begin() + index + 1, end(), begin() + index);
        buffer[--size] = T();
    }
    T Pop() { return size > 0 ? std::exchange(buffer[--size], T()) : T(); }
    void Clear() { size = 0; }    // what lay there stays until something takes its place
    void Release() {
        size = 0;
        buffer = {};
    }
    void Trim() { buffer.resize(size_t(size)); }
    List<T>& ToArray() {
        Trim();
        return buffer;
    }
    /// Positive when the left one belongs behind. Equal ones keep their order.
    void Sort(const Func<int, T, T>& compare) {
        std::stable_sort(begin(), end(), [&](const T& left, const T& right) { return compare(left, right) < 0; });
    }
    void AllocateMore() { buffer.resize(size_t(std::max(buffer.Count() * 2, 32))); }
};

}    // namespace Vokworks
using Vokworks::BetterList;
