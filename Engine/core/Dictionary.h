/*
 * Finds entries by key while keeping them in the order of insertion. Each entry is one allocation,
 * a Place: the links of a Node, then the key and the value. NodeTable handles links and hashes
 * without knowing the types, KeyTable adds hashing and comparing of keys, and Dictionary makes and
 * deletes the entries. A lookup hashes the key once and walks one chain; iteration follows the
 * list and never touches the table.
 */
#pragma once
#include "core/List.h"

namespace Core {

/// An entry's place in its dictionary. The entry itself follows it in memory.
struct alignas(16) Node {
    // Kept so that growing and removing need not hash the key again, and so that most unequal keys
    // are ruled out without comparing them.
    size_t hash;
    Node* next = nullptr;    // in the order of insertion
    Node* previous = nullptr;
    Node* chained = nullptr;    // in the same part of the table
};

/// What all dictionaries share: the order of their entries, and a table that finds them by the hash of their key.
struct NodeTable {
    int Count() const noexcept { return count; }
    size_t size() const noexcept { return size_t(count); }
    bool IsEmpty() const noexcept { return count == 0; }
    bool empty() const noexcept { return count == 0; }
protected:
    NodeTable() = default;
    NodeTable(const NodeTable&) = delete;
    ~NodeTable() { delete[] table; }
    void Enter(Node* node);
    void Leave(Node* node);
    Node* LeaveAll() noexcept;    // gives the first of them
    void Swap(NodeTable& other) noexcept;
    // Table sizes are powers of two, so the mask keeps the low bits of the hash: with 32 chains
    // the mask is 31, and hash 70 goes to chain 6. The reference is to the head itself, which
    // Enter and Leave overwrite.
    Node*& Chain(size_t hash) const { return table ? table[hash & mask] : few; }

    Node* first = nullptr;
    Node* last = nullptr;
    int count = 0;
private:
    void Grow(size_t size);
    // Mutable because Chain is const, yet hands out a head that can be written.
    mutable Node* few = nullptr;    // up to eight need no table
    Node** table = nullptr;
    size_t mask = 0;
};

/// What dictionaries with the same type of key share.
template <class K> struct KeyTable : NodeTable {
protected:
    // Reads the key directly behind the Node. That holds only while the key is the first member of
    // Entry and Entry needs no stricter alignment than Node, or padding would come between them.
    Node* FindNode(const K& key, size_t hash) const {
        for (auto* node = Chain(hash); node; node = node->chained)
            if (node->hash == hash && *reinterpret_cast<const K*>(node + 1) == key) return node;
        return nullptr;
    }
    static size_t Hash(const K& key) {
        size_t value;
        if constexpr (__is_enum(K)) value = size_t(key);
        else value = std::hash<K>()(key);
        // Chain looks at the low bits only. The product spreads the differences between keys into
        // the high bits, and the shift below folds those back down, so that keys such as multiples
        // of 32 do not all share one chain.
        value *= 0x9E3779B97F4A7C15ull;
        return value ^ (value >> 32);
    }
    [[noreturn]] static void ThrowMissingKey(const K& key) {
        if constexpr (requires { Text(key); }) throw Error("no entry \"{0}\"", key);
        else throw Error("no such entry");
    }
};

}    // namespace Core

/// A dictionary in the order of insertion, which no standard one keeps. A reference to a value lives until its key goes.
template <class K, class V> struct Dictionary : Core::KeyTable<K> {
    struct Entry {
        const K first;
        V second;
    };
    template <class Item> struct Walker {
        using iterator_category = std::forward_iterator_tag;
        using value_type = Entry;
        using difference_type = std::ptrdiff_t;
        using pointer = Item*;
        using reference = Item&;
        Item& operator*() const noexcept { return *reinterpret_cast<Item*>(node + 1); }
        Item* operator->() const noexcept { return &**this; }
        Walker& operator++() noexcept {
            node = node->next;
            return *this;
        }
        Walker operator++(int) {
            auto old = *this;
            node = node->next;
            return old;
        }
        bool operator==(const Walker& other) const noexcept { return node == other.node; }
        // Null is the end, so end() needs no dictionary. The next node is read only on stepping,
        // so entries added during a walk are still reached, but the entry an iterator stands on
        // must not be removed before it steps on.
        Core::Node* node = nullptr;
    };
    using iterator = Walker<Entry>;
    using const_iterator = Walker<const Entry>;
    using key_type = K;
    using mapped_type = V;
    using value_type = Entry;

    Dictionary() = default;
    Dictionary(std::initializer_list<Entry> items) : Dictionary() {
        // A key given twice keeps its first place and takes the last value.
        for (auto& item : items) (*this)[item.first] = item.second;
    }
    Dictionary(const Dictionary& other) : Dictionary() {
        for (auto& item : other) (*this)[item.first] = item.second;
    }
    Dictionary(Dictionary&& other) noexcept { this->Swap(other); }
    // Taken by value: the copy is complete before anything changes here, and the old entries are
    // deleted with the parameter. Assigning a dictionary to itself therefore works too.
    Dictionary& operator=(Dictionary other) noexcept {
        this->Swap(other);
        return *this;
    }
    ~Dictionary() { Clear(); }

    iterator begin() noexcept { return {this->first}; }
    iterator end() noexcept { return {}; }
    const_iterator begin() const noexcept { return {this->first}; }
    const_iterator end() const noexcept { return {}; }

    V& operator[](const K& key) {
        const size_t hash = this->Hash(key);
        auto* node = static_cast<Place*>(this->FindNode(key, hash));
        // V() gives numbers and pointers zero, so a counter can be raised at once.
        if (!node) this->Enter(node = new Place{{hash}, {key, V()}});
        return node->entry.second;
    }
    V* Find(const K& key) {
        auto* node = static_cast<Place*>(this->FindNode(key, this->Hash(key)));
        return node ? &node->entry.second : nullptr;
    }
    const V* Find(const K& key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Contains(const K& key) const { return this->FindNode(key, this->Hash(key)) != nullptr; }
    V Get(const K& key, V otherwise = V()) const {
        auto* value = Find(key);
        return value ? *value : otherwise;
    }
    V& At(const K& key) {
        auto* value = Find(key);
        if (!value) [[unlikely]]
            this->ThrowMissingKey(key);
        return *value;
    }
    const V& At(const K& key) const { return const_cast<Dictionary*>(this)->At(key); }
    bool Add(const K& key, V value) {    // false, and no change, when the key is there
        if (Contains(key)) return false;
        (*this)[key] = std::move(value);
        return true;
    }
    bool Remove(const K& key) {
        auto* node = this->FindNode(key, this->Hash(key));
        if (node) End(node);
        return node != nullptr;
    }
    template <class F> int RemoveWhere(F test) {    // test(key, value)
        const int before = this->count;
        for (auto* node = this->first; node;) {
            // Taken before the test, because End deletes the node. The test must therefore not
            // remove entries itself.
            auto* next = node->next;
            auto& entry = static_cast<Place*>(node)->entry;
            if (test(entry.first, entry.second)) End(node);
            node = next;
        }
        return before - this->count;
    }
    void Clear() noexcept {
        // The table is empty before the first entry is deleted, so a destructor that looks in here
        // finds nothing instead of a node already gone.
        for (auto* node = this->LeaveAll(); node;) {
            auto* next = node->next;
            delete static_cast<Place*>(node);
            node = next;
        }
    }
    List<K> Keys() const {
        List<K> keys;
        keys.reserve(this->size());
        for (auto& item : *this) keys.Add(item.first);
        return keys;
    }
    List<V> Values() const {
        List<V> values;
        values.reserve(this->size());
        for (auto& item : *this) values.Add(item.second);
        return values;
    }
    bool operator==(const Dictionary& other) const {    // same entries, in any order
        // Keys are unique, so with equal counts it is enough to look in one direction.
        if (this->count != other.count) return false;
        for (auto& item : *this) {
            auto* found = other.Find(item.first);
            if (!found || !(*found == item.second)) return false;
        }
        return true;
    }

private:
    struct Place : Core::Node {
        Entry entry;
        static_assert(alignof(Entry) <= alignof(Core::Node));    // here, so that a record may hold a dictionary of its own kind
    };
    void End(Core::Node* node) {
        // Leave needs the node's hash and links, so deleting comes second.
        this->Leave(node);
        delete static_cast<Place*>(node);
    }
};
// Nodes point to each other but never back to the dictionary, so nothing in it depends on its own
// address.
template <class K, class V> constexpr bool Core::MovesAsBytes<Dictionary<K, V>> = true;
