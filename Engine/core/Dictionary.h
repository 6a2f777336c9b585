#pragma once
#include "core/List.h"

/// A dictionary in the order of insertion. A reference to a value lives until its key goes.
template <class K, class V> struct Dictionary {
    struct Node {
        std::pair<const K, V> item;
        size_t hash;
        Node* next = nullptr;
        Node* previous = nullptr;
    };
    template <class N, class Item> struct Walker {
        using iterator_category = std::forward_iterator_tag;
        using value_type = std::pair<const K, V>;
        using difference_type = std::ptrdiff_t;
        using pointer = Item*;
        using reference = Item&;
        Item& operator*() const { return node->item; }
        Item* operator->() const { return &node->item; }
        Walker& operator++() { node = node->next; return *this; }
        Walker operator++(int) { auto old = *this; node = node->next; return old; }
        bool operator==(const Walker&) const = default;
        N* node = nullptr;
    };
    using iterator = Walker<Node, std::pair<const K, V>>;
    using const_iterator = Walker<const Node, const std::pair<const K, V>>;
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<const K, V>;

    Dictionary() = default;
    Dictionary(std::initializer_list<std::pair<K, V>> items) { for (auto& [key, value] : items) (*this)[key] = value; }
    Dictionary(const Dictionary& other) { for (auto& [key, value] : other) (*this)[key] = value; }
    Dictionary(Dictionary&& other) noexcept { Swap(other); }
    Dictionary& operator=(Dictionary other) noexcept { Swap(other); return *this; }
    ~Dictionary() { Clear(); }

    iterator begin() { return {first}; }
    iterator end() { return {}; }
    const_iterator begin() const { return {first}; }
    const_iterator end() const { return {}; }
    int Count() const { return count; }
    size_t size() const { return size_t(count); }
    bool IsEmpty() const { return count == 0; }
    bool empty() const { return count == 0; }

    V& operator[](const K& key) {
        const size_t hash = Hash(key);
        if (auto* node = FindNode(key, hash)) return node->item.second;
        return AddNode(new Node{{key, V()}, hash})->item.second;
    }
    V* Find(const K& key) { auto* node = FindNode(key, Hash(key)); return node ? &node->item.second : nullptr; }
    const V* Find(const K& key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Contains(const K& key) const { return Find(key) != nullptr; }
    V Get(const K& key, V otherwise = V()) const { auto* value = Find(key); return value ? *value : otherwise; }
    V& At(const K& key) {
        auto* value = Find(key);
        if (!value) [[unlikely]] ThrowMissingKey(key);
        return *value;
    }
    const V& At(const K& key) const { return const_cast<Dictionary*>(this)->At(key); }
    bool Add(const K& key, V value) {                                 // false, and no change, when the key is there
        if (Contains(key)) return false;
        (*this)[key] = std::move(value);
        return true;
    }
    bool Remove(const K& key) {
        auto* node = FindNode(key, Hash(key));
        if (!node) return false;
        Unlink(node);
        delete node;
        return true;
    }
    template <class F> int RemoveWhere(F test) {                      // test(key, value)
        int removed = 0;
        for (auto* node = first; node;) {
            auto* next = node->next;
            if (test(node->item.first, node->item.second)) { Unlink(node); delete node; ++removed; }
            node = next;
        }
        return removed;
    }
    void Clear() {
        auto* node = std::exchange(first, nullptr);
        last = nullptr;
        count = 0;
        table.clear();
        while (node) delete std::exchange(node, node->next);
    }
    List<K> Keys() const { List<K> keys; keys.reserve(size()); for (auto& [key, value] : *this) keys.push_back(key); return keys; }
    List<V> Values() const { List<V> values; for (auto& [key, value] : *this) values.push_back(value); return values; }
    bool operator==(const Dictionary& other) const {                  // same entries, in any order
        if (count != other.count) return false;
        for (auto& [key, value] : *this) { auto* found = other.Find(key); if (!found || !(*found == value)) return false; }
        return true;
    }

private:
    static constexpr int Few = 8;                                     // up to here walking is faster than a table

    static size_t Hash(const K& key) {
        if constexpr (std::is_enum_v<K>) return Mix(size_t(key));
        else return Mix(std::hash<K>()(key));
    }
    static size_t Mix(size_t value) { value *= 0x9E3779B97F4A7C15ull; return value ^ (value >> 32); }

    Node* FindNode(const K& key, size_t hash) const {
        if (table.empty()) {
            for (auto* node = first; node; node = node->next) if (node->hash == hash && node->item.first == key) return node;
            return nullptr;
        }
        for (size_t place = hash & (table.size() - 1); table[place]; place = (place + 1) & (table.size() - 1))
            if (table[place]->hash == hash && table[place]->item.first == key) return table[place];
        return nullptr;
    }
    Node* AddNode(Node* node) {
        node->previous = last;
        (last ? last->next : first) = node;
        last = node;
        ++count;
        if (count > Few || !table.empty()) {                          // a table stays, however few are left
            if (size_t(count) * 2 > table.size()) Rebuild(std::bit_ceil(size_t(count) * 4));
            else Enter(node);
        }
        return node;
    }
    void Enter(Node* node) {
        size_t place = node->hash & (table.size() - 1);
        while (table[place]) place = (place + 1) & (table.size() - 1);
        table[place] = node;
    }
    void Rebuild(size_t size) {
        table.assign(size, nullptr);
        for (auto* node = first; node; node = node->next) Enter(node);
    }
    void Unlink(Node* node) {
        (node->previous ? node->previous->next : first) = node->next;
        (node->next ? node->next->previous : last) = node->previous;
        --count;
        if (table.empty()) return;
        const size_t mask = table.size() - 1;
        size_t hole = node->hash & mask;
        while (table[hole] != node) hole = (hole + 1) & mask;
        for (size_t place = (hole + 1) & mask; table[place]; place = (place + 1) & mask) {
            const size_t home = table[place]->hash & mask;
            if (((place - home) & mask) >= ((place - hole) & mask)) { table[hole] = table[place]; hole = place; }
        }
        table[hole] = nullptr;
    }
    void Swap(Dictionary& other) noexcept {
        std::swap(first, other.first);
        std::swap(last, other.last);
        std::swap(count, other.count);
        table.swap(other.table);
    }
    [[noreturn]] static void ThrowMissingKey(const K& key) {
        if constexpr (requires { Text(key); }) throw Error("no entry \"{0}\"", key);
        else throw Error("no such entry");
    }

    Node* first = nullptr;
    Node* last = nullptr;
    int count = 0;
    std::vector<Node*> table;
};
