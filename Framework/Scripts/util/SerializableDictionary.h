#pragma once

template <class Key, class Value> struct SerializableKeyValuePair {
    Key key{};
    Value value{};
};

/// A short list of names and what they stand for, in the order in which it was filled. A name may come twice: the first
/// one counts.
template <class Key, class Value> struct SerializableDictionary : Object {
    void Add(const Key& key, const Value& value) { keyValuePairs.Add({key, value}); }
    const Value& GetValue(const Key& key) const { return keyValuePairs[Known(key)].value; }
    bool ContainsKey(const Key& key) const { return Find(key) >= 0; }
    void Remove(const Key& key) { keyValuePairs.RemoveAt(Known(key)); }
    void Clear() { keyValuePairs.Clear(); }
    auto begin() const { return keyValuePairs.begin(); }
    auto end() const { return keyValuePairs.end(); }

    List<SerializableKeyValuePair<Key, Value>> keyValuePairs;
private:
    int Find(const Key& key) const {
        return keyValuePairs.FindIndex([&](auto& pair) { return pair.key == key; });
    }
    int Known(const Key& key) const {
        const int at = Find(key);
        if (at < 0) throw Error("Key '{0}' not found in dictionary.", key);
        return at;
    }
};
