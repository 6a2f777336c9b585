/*
 * Items lie in one block of memory; an untyped base holds their count and the room there is.
 * Adding goes through reserve, which hands the item type's Move to Grow when the room runs out, so
 * references and iterators end whenever the block changes. Removing takes items out of the block
 * first and lets them end afterwards, because a destructor may look at this very list. Sorting
 * asks the base for an order of positions and then moves the items into a new list. Indices are
 * checked in the operators and in the methods built on them, but plain iterators are not.
 */
#pragma once
#include "core/Text.h"

namespace Core {

/// What all lists share, whatever their items are.
struct ListBase {
    int Count() const noexcept { return count; }
    bool IsEmpty() const noexcept { return count == 0; }
    size_t size() const noexcept { return size_t(count); }
    bool empty() const noexcept { return count == 0; }
    size_t capacity() const { return size_t(room); }
protected:
    using Mover = void (*)(void* to, void* from, int count);
    void* Grow(void* items, size_t wanted, size_t itemSize, Mover move);    // gives the new place of the items
    void Check(int index) const {
        // As unsigned, -1 becomes 4294967295, so one comparison catches negative indices as well
        // as those past the end.
        if (unsigned(index) >= unsigned(count)) [[unlikely]]
            ThrowIndex(index);
    }
    [[noreturn]] void ThrowIndex(int index) const;
    // The first count places hold living items, those from count up to room are raw memory.
    // Whoever changes count must build or end the items to match.
    int count = 0;
    int room = 0;
};

/// Values that can change their place byte by byte.
template <class T> constexpr bool MovesAsBytes = __is_trivially_copyable(T);
template <class T> constexpr bool MovesAsBytes<Ref<T>> = true;
template <class T> constexpr bool MovesAsBytes<Weak<T>> = true;
// A list is a pointer and two numbers, and none of them refers to its own address, so its bytes
// may simply be copied elsewhere.
template <class T> constexpr bool MovesAsBytes<List<T>> = true;

/// The places of a list's items in their right order; equal ones keep theirs.
List<int> SortedOrder(int count, const void* question, bool (*isLess)(const void* question, int a, int b));

}    // namespace Core

/// A list that checks its indices. It compares by its elements. Standard algorithms find their names here, too.
/// It stands on its own because the templates of std::vector were a third of all compiling.
template <class T> struct List : Core::ListBase {
    using value_type = T;
    using size_type = size_t;
    using difference_type = std::ptrdiff_t;
    using reference = T&;
    using const_reference = const T&;
    using iterator = T*;
    using const_iterator = const T*;

    List() = default;    // the others begin with it: if copying an item throws, the copied ones end
    List(const List& other) : List() { Append(other.items, other.count); }
    List(List&& other) noexcept { Take(other); }
    // Braces prefer this one: List<int>{3, 5} holds 3 and 5, while List<int>(3, 5) holds three
    // fives.
    List(std::initializer_list<T> given) : List() { Append(given.begin(), int(given.size())); }
    template <class A> List(const std::vector<T, A>& other) : List() { Append(other.data(), int(other.size())); }
    template <class U>
        requires(!__is_same(U, T) && Core::Fits<const U&, T>)
    List(const List<U>& other) : List(other.begin(), other.end()) {}
    // The condition keeps plain numbers out. Without it, List<int>(3, 5) would match here better
    // than the constructor with a count, and would try to dereference 3.
    template <class I>
        requires requires(I place) {
            *place;
            ++place;
        }
    List(I from, I to) : List() {
        for (; from != to; ++from) Add(*from);
    }
    explicit List(size_t count) : List() { resize(count); }
    List(size_t count, const T& value) : List() { resize(count, value); }
    ~List() {
        EndItems();
        ::operator delete(items);
    }

    // The copy is complete before the old items go, so a copy that throws leaves this list as it
    // was, and assigning a list to itself works.
    List& operator=(const List& other) { return *this = List(other); }
    List& operator=(List&& other) noexcept {
        const List old(std::move(*this));    // ends last: its items may ask for this list
        Take(other);
        return *this;
    }

    T& operator[](int index) {
        Check(index);
        return items[index];
    }
    const T& operator[](int index) const {
        Check(index);
        return items[index];
    }
    T& First() { return (*this)[0]; }
    const T& First() const { return (*this)[0]; }
    // On an empty list the index is -1, which the check refuses.
    T& Last() { return (*this)[count - 1]; }
    const T& Last() const { return (*this)[count - 1]; }

    // The item comes by value, so one that already lies in this list survives the growing. It is
    // counted only once it is built. The reference holds until the block next changes.
    T& Add(T item) {
        if (count == room) reserve(size() + 1);
        T* added = new (items + count) T(std::move(item));
        ++count;
        return *added;
    }
    void AddRange(const List& other) {    // it may be this very list, or belong to one of its items
        // Everything needed from the other list is read before reserve, since growing may move
        // that list object itself. Null stands for this very list, whose items are then found at
        // their new place.
        const T* const from = &other == this ? nullptr : other.items;
        const int length = other.count;
        reserve(size() + size_t(length));
        Append(from ? from : items, length);
    }
    // The range is copied in full first, so it may run over this list's own items.
    template <class Range> void AddRange(const Range& other) { AddRange(List(std::begin(other), std::end(other))); }
    bool AddOnce(T item) {
        if (Contains(item)) return false;
        Add(std::move(item));
        return true;
    }
    void Insert(int index, T item) {
        // An index equal to count is allowed and appends.
        if (index != count) Check(index);
        insert(items + index, std::move(item));
    }
    bool Remove(const T& item) {    // the first equal one
        const int index = IndexOf(item);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    void RemoveAt(int index) { TakeAt(index); }
    // Kept items swap places with rejected ones and stay in order; the rejected gather at the end
    // and are erased together. Removing the even ones from 1, 2, 3, 4 gives 1, 3, 2, 4 with two
    // kept, then 1, 3. No item ends while the test still runs.
    template <class F> int RemoveWhere(F test) {
        int kept = 0;
        for (int i = 0; i < count; ++i) {
            if (test(items[i])) continue;
            if (i != kept) {
                T item = std::move(items[i]);
                items[i] = std::move(items[kept]);
                items[kept] = std::move(item);
            }
            ++kept;
        }
        const int removed = count - kept;
        if (removed) erase(items + kept, end());
        return removed;
    }
    T TakeAt(int index) {
        Check(index);
        // The item is moved out, its empty shell ended and the gap closed before the caller
        // receives it, so the list is whole again when the item itself ends.
        T item = std::move(items[index]);
        items[index].~T();
        --count;
        Move(items + index, items + index + 1, count - index);
        return item;
    }
    void Clear() { clear(); }

    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    // Searches from the front with the items' own ==, so its time grows with the list; Contains,
    // AddOnce and Remove rest on it.
    int IndexOf(const T& item) const {
        for (int i = 0; i < count; ++i)
            if (items[i] == item) return i;
        return -1;
    }
    /// The first that fits; an empty T when none does.
    template <class F> T Find(F test) const {
        for (auto& item : *this)
            if (test(item)) return item;
        return T();
    }
    template <class F> int FindIndex(F test) const {
        for (int i = 0; i < count; ++i)
            if (test(std::as_const(items[i]))) return i;
        return -1;
    }
    template <class F> bool Any(F test) const {
        for (auto& item : *this)
            if (test(item)) return true;
        return false;
    }
    template <class F> bool All(F test) const {
        for (auto& item : *this)
            if (!test(item)) return false;
        return true;
    }
    template <class F> List Where(F test) const {
        List result;
        for (auto& item : *this)
            if (test(item)) result.Add(item);
        return result;
    }
    template <class F> auto Select(F change) const {
        // The type is that of the result without reference or const, so a function returning a
        // reference gives a list of copies.
        List<__decay(decltype(change(*begin())))> result;
        result.reserve(size());
        for (auto& item : *this) result.Add(change(item));
        return result;
    }
    template <class F> auto Sum(F value) const {
        // The sum has the type of a single value and begins at its zero, which is also the answer
        // for an empty list.
        __decay(decltype(value(*begin()))) result{};
        for (auto& item : *this) result += value(item);
        return result;
    }
    /// Keeps the order of equal ones. The key decides: SortBy([](auto& fish) { return fish->price; })
    template <class F> List& SortBy(F key) {
        // The key is worked out anew for both sides of each comparison, so it should be cheap and
        // give the same answer each time.
        return SortStable([&](const T& a, const T& b) { return key(a) < key(b); });
    }
    List& Sort() { return SortStable(std::less<T>()); }
    /// By a signed comparison, which may contradict itself: an insertion sort bears that.
    template <class F> List& SortCompare(F compare) {
        // The item is held outside while larger ones shift up by one place. Only a result above 0
        // shifts, so equal ones keep their order, and the bound on place ends the loop whatever
        // the comparison answers. The time grows with the square of the count.
        for (int i = 1; i < count; ++i) {
            T item = std::move(items[i]);
            int place = i;
            for (; place > 0 && compare(items[place - 1], item) > 0; --place) items[place] = std::move(items[place - 1]);
            items[place] = std::move(item);
        }
        return *this;
    }
    List Range(int start, int length) const {
        // Both ends are brought within the list instead of throwing: of five items, Range(3, 10)
        // gives the last two. A negative start becomes 0 and the length counts from there; a
        // negative length gives an empty list.
        start = std::clamp(start, 0, count);
        return List(items + start, items + std::clamp(start + length, start, count));
    }
    void Reverse() { std::reverse(begin(), end()); }
    bool operator==(const List& other) const {
        if (count != other.count) return false;
        for (int i = 0; i < count; ++i)
            if (!(items[i] == other.items[i])) return false;
        return true;
    }

    // As the standard library names it
    T* begin() noexcept { return items; }
    T* end() noexcept { return items + count; }
    const T* begin() const noexcept { return items; }
    const T* end() const noexcept { return items + count; }
    auto rbegin() { return std::reverse_iterator(end()); }
    auto rend() { return std::reverse_iterator(begin()); }
    auto rbegin() const { return std::reverse_iterator(end()); }
    auto rend() const { return std::reverse_iterator(begin()); }
    T* data() { return items; }
    const T* data() const { return items; }
    T& front() { return First(); }
    const T& front() const { return First(); }
    T& back() { return Last(); }
    const T& back() const { return Last(); }
    void push_back(T item) { Add(std::move(item)); }
    // The item is built before the list grows, so the arguments may refer to items of this list.
    template <class... A> T& emplace_back(A&&... values) { return Add(T(std::forward<A>(values)...)); }
    void pop_back() { RemoveAt(count - 1); }
    T* insert(const T* place, T item) {
        // The place is turned into an index first, because reserve may move the block and end the
        // pointer.
        const int index = int(place - items);
        reserve(size() + 1);
        // This leaves raw memory at the index, so the new item is constructed there, not assigned.
        Move(items + index + 1, items + index, count - index);
        ++count;
        return new (items + index) T(std::move(item));
    }
    T* erase(const T* place) {
        const int index = int(place - items);
        TakeAt(index);
        return items + index;
    }
    T* erase(const T* from, const T* to) {
        const int index = int(from - items), length = int(to - from);
        if (!length) return items + index;
        List gone;    // ends last: its items may ask for this list
        // The only step here that needs memory comes before any change, so if it fails the list is
        // untouched.
        gone.reserve(size_t(length));
        Move(gone.items, items + index, length);
        gone.count = length;
        count -= length;
        Move(items + index, items + index + length, count - index);
        return items + index;
    }
    void reserve(size_t wanted) {
        // Plain operator new promises no more than this alignment.
        static_assert(alignof(T) <= __STDCPP_DEFAULT_NEW_ALIGNMENT__);
        // Never shrinks. Items are moved to the new block, not copied.
        if (wanted > size_t(room)) items = static_cast<T*>(Grow(items, wanted, sizeof(T), &Move));
    }
    // When shrinking, erase does the work and the other two steps find nothing to do. When
    // growing, count rises with each item built, so a constructor that throws leaves only whole
    // items counted.
    void resize(size_t wanted) {
        if (wanted < size()) erase(items + wanted, end());
        reserve(wanted);
        for (; size() < wanted; ++count) new (items + count) T();
    }
    // The value is a copy of its own, so it may come from this list, whose items can move or end
    // here.
    void resize(size_t wanted, T value) {
        if (wanted < size()) erase(items + wanted, end());
        reserve(wanted);
        for (; size() < wanted; ++count) new (items + count) T(value);
    }
    void assign(size_t count, const T& value) { *this = List(count, value); }
    template <class I> void assign(I from, I to) { *this = List(from, to); }
    void clear() {
        List old(std::move(*this));    // its items may ask for this list while they end
        old.EndItems();
        // If an ending item has added to this list meanwhile, the list has a new block; that one
        // stays and the old one is released.
        if (!room) Take(old);    // the memory is kept
    }

private:
    template <class F> List& SortStable(const F& isLess) {
        struct Question {
            const T* items;
            const F& isLess;
        } question{items, isLess};
        // A lambda without captures fits the plain function pointer, so the base sorts without
        // knowing T. Item pointer and comparison travel through the untyped question, which lives
        // until the sorting is done.
        const auto order = Core::SortedOrder(count, &question, [](const void* asked, int a, int b) -> bool {
            auto& [items, isLess] = *static_cast<const Question*>(asked);
            return isLess(items[a], items[b]);
        });
        List sorted;
        sorted.reserve(size());
        // The order names each position once, so no item is moved from twice.
        for (int index : order) sorted.Add(std::move(items[index]));
        return *this = std::move(sorted);
    }
    // Overwrites without releasing, so this list must own no memory when it is called. The other
    // one is left empty and usable.
    void Take(List& other) noexcept {
        items = other.items;
        count = other.count;
        room = other.room;
        other.items = nullptr;
        other.count = other.room = 0;
    }
    // Copies into raw memory. The source must stay valid through reserve; AddRange sees to that
    // for its own items.
    void Append(const T* from, int length) {
        reserve(size() + size_t(length));
        for (int i = 0; i < length; ++i, ++count) new (items + count) T(from[i]);
    }
    void EndItems() noexcept {
        if constexpr (!__is_trivially_destructible(T))
            for (int i = 0; i < count; ++i) items[i].~T();
        count = 0;
    }
    /// The places may overlap.
    static void Move(void* to, void* from, int length) {
        // Afterwards the old places are raw memory and need no destructor, in both branches.
        if constexpr (Core::MovesAsBytes<T>) {
            if (length) std::memmove(to, from, size_t(length) * sizeof(T));
        } else
            for (int i = 0; i < length; ++i) {
                // Going down, the lowest item goes first; going up, the highest. Shifting a, b, c
                // up by one moves c into the free place, then b into the one c left, so no living
                // item is overwritten.
                const int index = to < from ? i : length - 1 - i;
                T& item = static_cast<T*>(from)[index];
                new (static_cast<T*>(to) + index) T(std::move(item));
                item.~T();
            }
    }
    // Owned by this list alone, and null as long as there is no room.
    T* items = nullptr;
};
// Lets List{1, 2} find out for itself that it is a List<int>.
template <class T> List(std::initializer_list<T>) -> List<T>;
template <class T> List(const std::vector<T>&) -> List<T>;

string Join(const List<string>& texts, string_view separator);
