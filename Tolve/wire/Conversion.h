#pragma once
#include "core/Core.h"

/// Reads a stored value as a wanted kind: numbers also from texts, lists and dictionaries also entry by entry.
struct Conversion {
    /// None when there is no value, or it is of another kind.
    template <class T> static optional<T> As(const Value& value) {
        if constexpr (__is_same(T, Value)) return value;
        else if constexpr (__is_same(T, string)) return value.IsText() ? optional(value.ToText()) : std::nullopt;
        else if constexpr (__is_arithmetic(T)) return AsNumber<T>(value);
        else if constexpr (Core::IsReference<T>) {
            auto object = value.To<T>();
            return object ? optional(object) : std::nullopt;
        } else if constexpr (Core::IsList<T>) return AsList<T>(value);
        else if constexpr (Core::IsDictionary<T>) return AsDictionary<T>(value);
        else {
            auto* known = std::get_if<T>(&value.content);
            return known ? optional(*known) : std::nullopt;
        }
    }
    /// Nothing is an empty text, an empty list or no object. It is no number and no date.
    template <class T> static T To(const Value& value) {
        if constexpr (!__is_arithmetic(T) && !__is_same(T, DateTime))
            if (value.IsNull()) return T();
        auto fitting = As<T>(value);
        if (!fitting) throw Error("{0} is no {1}", value.IsNull() ? "nothing" : value.ToText(), TypeOf<T>().name);
        return *fitting;
    }

private:
    template <class T> static optional<T> AsNumber(const Value& value) {
        if (value.IsNull() || !(value.IsNumber() || value.IsText() || std::holds_alternative<bool>(value.content))) return {};
        if (value.IsText() && Trim(value.ToText()).empty()) return {};
        try {
            if constexpr (__is_integral(T) && !__is_same(T, bool)) {
                if (value.IsText()) return ParseNumber<T>(Trim(value.ToText()));
                if (double(value.To<T>()) != std::trunc(value.To<double>())) return {};    // too large
            }
            return value.To<T>();
        } catch (const std::exception&) { return {}; }
    }
    template <class T> static optional<T> AsList(const Value& value);
    template <class T> static optional<T> AsDictionary(const Value& value);
};

/// Values as a list of one kind. It holds none itself: each is converted as it is read or written.
template <class T> struct FlexibleListWrapper {
    explicit FlexibleListWrapper(Value::Items& toWrap) : toWrap(toWrap) {}
    int Count() const { return toWrap.Count(); }
    T operator[](int index) const { return Conversion::To<T>(toWrap[index]); }
    void Set(int index, const T& item) { toWrap[index] = item; }
    void Add(const T& item) { toWrap.Add(item); }
    void Insert(int index, const T& item) { toWrap.Insert(index, item); }
    void RemoveAt(int index) { toWrap.RemoveAt(index); }
    bool Remove(const T& item) { return toWrap.Remove(item); }
    void Clear() { toWrap.Clear(); }
    int IndexOf(const T& item) const { return toWrap.IndexOf(item); }
    bool Contains(const T& item) const { return toWrap.Contains(item); }
    List<T> Copy() const {
        return toWrap.Select([](auto& item) { return Conversion::To<T>(item); });
    }
private:
    Value::Items& toWrap;
};

/// The same for a dictionary.
template <class T> struct FlexibleDictionaryWrapper {
    explicit FlexibleDictionaryWrapper(Value::Fields& toWrap) : toWrap(toWrap) {}
    int Count() const { return toWrap.Count(); }
    T operator[](const string& key) const { return Conversion::To<T>(toWrap.At(key)); }
    void Set(const string& key, const T& value) { toWrap[key] = value; }
    bool Add(const string& key, const T& value) { return toWrap.Add(key, value); }
    bool Remove(const string& key) { return toWrap.Remove(key); }
    void Clear() { toWrap.Clear(); }
    bool ContainsKey(const string& key) const { return toWrap.Contains(key); }
    List<string> Keys() const { return toWrap.Keys(); }
    Dictionary<string, T> Copy() const {
        Dictionary<string, T> copy;
        for (auto& [key, value] : toWrap) copy[key] = Conversion::To<T>(value);
        return copy;
    }
private:
    Value::Fields& toWrap;
};

template <class T> optional<T> Conversion::AsList(const Value& value) {
    if (!std::holds_alternative<std::shared_ptr<const Value::Items>>(value.content)) return {};
    auto items = value.To<Value::Items>();
    try {
        return FlexibleListWrapper<typename T::value_type>(items).Copy();
    } catch (const Error&) { return {}; }
}
template <class T> optional<T> Conversion::AsDictionary(const Value& value) {
    if (!std::holds_alternative<std::shared_ptr<const Value::Fields>>(value.content)) return {};
    auto fields = value.To<Value::Fields>();
    try {
        return FlexibleDictionaryWrapper<typename T::mapped_type>(fields).Copy();
    } catch (const Error&) { return {}; }
}
