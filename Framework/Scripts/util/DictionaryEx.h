/*
 * Offers small templates over Dictionary: lookups, values and lists made on demand, and access by
 * position. They keep no state of their own and work on the dictionary they are given. The check
 * list at the end is a dictionary itself, from object ids to components, and is brought up to date
 * by comparing it with a list of objects.
 */
#pragma once

/// What dictionaries are asked for everywhere in the game, beside what Dictionary itself can do.
struct DictionaryEx {
    // type_identity_t leaves K to be deduced from the dictionary alone, so a key may be given as
    // anything that converts to it, such as a literal for a string.
    template <class K, class V> static V GetValue(const Dictionary<K, V>& dictionary, const std::type_identity_t<K>& key) {
        return dictionary.Get(key);
    }
    template <class K, class V> static V GetDataBy(const Dictionary<K, V>& dictionary, const std::type_identity_t<K>& key) {
        return dictionary.Get(key);
    }
    template <class K, class V> static void SetValue(
        Dictionary<K, V>& dictionary, const std::type_identity_t<K>& key, std::type_identity_t<V> value) {
        dictionary[key] = std::move(value);
    }
    /// The value of the key; a new one when there was none. Records are made, too.
    template <class K, class V> static V& AddCE(Dictionary<K, V>& dictionary, const std::type_identity_t<K>& key) {
        V& value = dictionary[key];
        // A key that was there with a null reference gets a new object as well. Plain values are
        // already made by the line above.
        if constexpr (Core::IsReference<V>)
            if (!value.pointer) value = New<typename V::Target>();
        return value;
    }
    template <class K, class V> static void AddList(
        Dictionary<K, List<V>>& dictionary, const std::type_identity_t<K>& key, std::type_identity_t<V> item) {
        dictionary[key].Add(std::move(item));
    }
    template <class K, class V> static void AddCEList(
        Dictionary<K, List<V>>& dictionary, const std::type_identity_t<K>& key, std::type_identity_t<V> item) {
        dictionary[key].AddOnce(std::move(item));
    }
    template <class K, class V> static void AddRangeCEList(
        Dictionary<K, List<V>>& dictionary, const std::type_identity_t<K>& key, const List<V>& items) {
        auto& list = dictionary[key];    // it is there also when nothing comes into it
        // Goes over a copy, since `items` may be the very list that grows here.
        for (auto& item : List<V>(items)) list.AddOnce(item);
    }
    /// The key stays, also without any item.
    template <class K, class V> static void RemoveListItem(
        Dictionary<K, List<V>>& dictionary, const std::type_identity_t<K>& key, const std::type_identity_t<V>& item) {
        // Find instead of [], so that a missing key is not created by the attempt to remove from
        // it.
        if (auto* list = dictionary.Find(key)) list->Remove(item);
    }
    /// By the place in the order of insertion; empty beyond the end.
    template <class K, class V> static K GetKeyByIndex(const Dictionary<K, V>& dictionary, int index) {
        auto* entry = At(dictionary, index);
        return entry ? entry->first : K();
    }
    template <class K, class V> static V GetValueByIndex(const Dictionary<K, V>& dictionary, int index) {
        auto* entry = At(dictionary, index);
        return entry ? entry->second : V();
    }
    template <class K, class V> static List<K> ToKeyList(const Dictionary<K, V>& dictionary) { return dictionary.Keys(); }
    template <class K, class V> static List<V> ToValueList(const Dictionary<K, V>& dictionary) { return dictionary.Values(); }

private:
    template <class K, class V> static const std::pair<const K, V>* At(const Dictionary<K, V>& dictionary, int index) {
        // std::next must not go beyond the end, so the range is checked first.
        if (index < 0 || index >= dictionary.Count()) return nullptr;
        return &*std::next(dictionary.begin(), index);
    }
};

ENUM(DictionaryCheckType, Add, Remove);

/// The components of one class on a changing set of objects. It tells who came and who went.
template <class T> struct DictionaryCheckList : Dictionary<int, Ref<T>> {
    using CheckItem = std::function<bool(const Ref<T>&)>;

    // Call it with the whole present set each time: what is missing from `objects` counts as gone.
    // An entry also goes when `check` no longer accepts its component.
    template <class Item> void CheckList(const List<Ref<Item>>& objects, const CheckItem& check = {}) {
        List<int> added, removed;
        for (auto& object : objects) {
            // An object listed twice is skipped the second time, as its id is already in by then.
            if (!object || this->Contains(object->Id())) continue;
            auto component = object->template GetComponent<T>();
            if (!component || (check && !check(component))) continue;
            (*this)[object->Id()] = component;
            added.Add(object->Id());
        }
        for (auto& [id, component] : *this) {
            const auto object = objects.Find([id = id](auto& object) { return object.pointer && object->Id() == id; });
            // Only noted here: removing while the loop runs over the same dictionary could break
            // it.
            if (!object || (check && !check(component))) removed.AddOnce(id);
        }
        // Listeners are called after both loops, so they may change the dictionary without
        // upsetting them. Those who came are told before those who went.
        for (int id : added) onCheckListChange(this->Get(id), DictionaryCheckType::Add);
        // The component is fetched before Remove, so the listener still gets it although its entry
        // is gone.
        for (int id : removed)
            if (auto component = this->Get(id); this->Remove(id)) onCheckListChange(component, DictionaryCheckType::Remove);
    }
    Action<Ref<T>, DictionaryCheckType> onCheckListChange;
};
