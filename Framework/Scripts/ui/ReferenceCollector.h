#pragma once

struct ReferenceCollectorData {
    string key;
    Ref<Object> target;    // an object of the template or one of its components
};

/// Finds the parts of a template by their names. A key is an entry of its own list, else the object of that name below,
/// else a component of that class on its own object.
struct ReferenceCollector : Component {
    template <class T> Ref<T> Get(const string& key) const {
        auto found = GetObject(key);
        if constexpr (!__is_same(T, Entity)) {
            if (auto object = As<Entity>(found)) return object->GetComponent<T>();
            if (!found) return GetComponentNamed<T>(key);
        }
        return As<T>(found);
    }
    Ref<Object> GetObject(const string& key) const;    // none when there is none
    List<ReferenceCollectorData> data;                 // the first of a key counts
private:
    template <class T> Ref<T> GetComponentNamed(const string& key) const {
        auto own = GetComponent<T>();
        return own && ClassOf(own).name == key ? own : nullptr;
    }
};
