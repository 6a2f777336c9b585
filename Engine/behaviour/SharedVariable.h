#pragma once
#include "core/Core.h"

struct BehaviorTree;

/// What a field of a task is bound to: a value, "$name" of a variable of the tree, "@child/path" or "#id" of an object.
struct SharedField {
    virtual ~SharedField() = default;
    virtual bool Parse(string_view text) = 0;
    Value FromTree() const;    // asked at each read: the variable may be new or hold another thing
    void ToTree(const Value& value) const;

    string variable;    // with its sign; none: the value itself
    Back<BehaviorTree> tree;
};

namespace Core {
/// A component of that class on the object, if the value is an object or another component.
Ref<Object> FindPart(const Ref<Object>& object, const ValueType& wanted);

template <class T> T FromValue(const Value& value) {
    if constexpr (IsReference<T>) {
        T result;
        const auto object = value.To<Ref<Object>>();
        if (!object.pointer || TypeOf<T>().assign(&result, object)) return result;
        return FindPart(object, TypeOf<T>()).pointer && TypeOf<T>().assign(&result, FindPart(object, TypeOf<T>())) ? result : T();
    } else if constexpr (IsList<T>) {
        T result;
        if (std::holds_alternative<Ref<Object>>(value.content))
            result.Add(FromValue<typename T::value_type>(value));    // one thing is a list, too
        else
            for (auto& item : value.To<Value::Items>()) result.Add(FromValue<typename T::value_type>(item));
        return result;
    } else return value.To<T>();
}
template <class T> Value ToValue(const T& value) {
    if constexpr (IsList<T>) {
        Value::Items items;
        for (auto& item : value) items.Add(ToValue(item));
        return items;
    } else return Value(value);
}
void KnowShared(const std::type_info& type);
bool IsShared(const ValueType& type);
}    // namespace Core

/// A field of a task that may be bound to a variable: Shared<string> id; Shared<Ref<StaticObject>> Target;
template <class T> struct Shared : SharedField {
    Shared() { (void)isKnown; }
    Shared(T value) : value(std::move(value)) { (void)isKnown; }
    T Get() const { return variable.empty() ? value : Core::FromValue<T>(FromTree()); }
    void Set(T fresh) {
        if (variable.empty()) value = std::move(fresh);
        else ToTree(Core::ToValue(fresh));
    }
    operator T() const { return Get(); }
    bool Parse(string_view text) override { return TypeOf<T>().Parse(&value, text); }
    T value{};
private:
    static inline const bool isKnown = (Core::KnowShared(typeid(Shared)), true);
};
