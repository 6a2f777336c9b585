/*
 * The parts of a list that need no knowledge of its item type work here on raw memory and
 * positions. The templates pass in a function that moves or compares items.
 */
#include "core/Core.h"

void* Core::ListBase::Grow(void* items, size_t wanted, size_t itemSize, Mover move) {
    // Doubling keeps repeated adding cheap: a full list of 8 asked for 9 gets room for 16.
    const size_t size = std::max(wanted, size_t(room) * 2);
    if (size > size_t(std::numeric_limits<int>::max())) throw Error("a list of {0} items", wanted);
    void* memory = ::operator new(size * itemSize);
    // The items must leave the old memory before it is released.
    move(memory, items, count);
    ::operator delete(items);
    room = int(size);
    return memory;
}

List<int> Core::SortedOrder(int count, const void* question, bool (*isLess)(const void* question, int a, int b)) {
    List<int> order(size_t(count), 0), merged = order;
    std::iota(order.begin(), order.end(), 0);
    // Sorted runs double in width, so five items take three passes: 1, 2, 4. On a tie std::merge
    // takes from the left run, which keeps equal items in order.
    for (long long width = 1; width < count; width *= 2) {
        for (long long start = 0; start < count; start += 2 * width) {
            int* const first = order.begin() + start;
            int* const middle = order.begin() + std::min<long long>(start + width, count);
            int* const last = order.begin() + std::min<long long>(start + 2 * width, count);
            std::merge(first, middle, middle, last, merged.begin() + start, [&](int a, int b) { return isLess(question, a, b); });
        }
        std::swap(order, merged);
    }
    return order;
}

void Core::ListBase::ThrowIndex(int index) const { throw Error("index {0} in a list of {1}", index, count); }

string Join(const List<string>& texts, string_view separator) {
    string result;
    for (auto& text : texts) {
        if (&text != &texts.front()) result += separator;
        result += text;
    }
    return result;
}
