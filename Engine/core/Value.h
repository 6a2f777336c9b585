/*
 * Holds one value of a changing kind and converts it on the way in and out. The constructor
 * template sorts a C++ type into one of the Set overloads, and To picks the matching reader by the
 * type asked for. Both decide at compile time, while the kind actually stored is examined at run
 * time.
 */
#pragma once
#include "core/DateTime.h"
#include "core/Dictionary.h"

/// A value of any simple type: what a row of the services or an unread record holds.
struct Value {
    using Items = List<Value>;
    using Fields = Dictionary<string, Value>;
    using Content = std::variant<std::monostate, bool, long long, double, string, DateTime, Ref<Object>,
        std::shared_ptr<const Items>, std::shared_ptr<const Fields>>;

    // Written out in Value.cpp, so that no other file has to work them out
    Value();
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();
    Value(std::nullptr_t) : Value() {}
    // The order of the tests matters: bool is also integral and float also floating point, so both
    // must be caught before the casts to long long and double.
    template <class T> Value(const T& value) : Value() {
        if constexpr (__is_same(T, bool) || __is_same(T, float) || __is_same(T, DateTime) || __is_same(T, Items) ||
                      __is_same(T, Fields))
            Set(value);
        else if constexpr (__is_enum(T) || __is_integral(T)) Set((long long)value);
        else if constexpr (__is_floating_point(T)) Set(double(value));
        else if constexpr (Core::Fits<const T&, string_view>) Set(string_view(value));
        else if constexpr (requires {
                               value.has_value();
                               *value;
                           }) {
            // An empty optional stays null; a full one is stored as its content.
            if (value) *this = Value(*value);
        } else Set(Ref<Object>(value));
    }

    // Relies on std::monostate staying first in Content.
    bool IsNull() const { return content.index() == 0; }
    // Asks whether there is a value, not whether it is true: a stored false or 0 gives true here.
    // To<bool>() reads the flag.
    explicit operator bool() const { return !IsNull(); }
    bool IsText() const;
    bool IsNumber() const;

    /// Converts where that loses nothing that matters: "7" is 7, 1 is true. Null gives the empty value; what does not fit throws.
    template <class T> T To() const {
        // An enum is read by number, so "3" works and a member's name throws. The last branch
        // needs a type with a Target.
        if constexpr (__is_same(T, bool)) return ToFlag();
        else if constexpr (__is_enum(T)) return T(ToNumber<long long>());
        else if constexpr (__is_integral(T) || __is_floating_point(T)) return ToNumber<T>();
        else if constexpr (__is_same(T, string)) return ToText();
        else if constexpr (__is_same(T, DateTime)) return ToDate();
        else if constexpr (__is_same(T, Items)) return ToItems();
        else if constexpr (__is_same(T, Fields)) return ToFields();
        else return As<typename T::Target>(ToObject());
    }
    string ToText() const;
    bool operator==(const Value& other) const;

    // Set never stores a null pointer for lists or fields, and the readers dereference without a
    // check; code that writes here directly must keep to that.
    Content content;

private:
    void Set(bool value);
    void Set(long long value);
    void Set(float value);
    void Set(double value);
    void Set(string_view value);
    void Set(const DateTime& value);
    void Set(const Items& value);
    void Set(const Fields& value);
    void Set(const Ref<Object>& value);
    Items ToItems() const;
    Fields ToFields() const;
    Ref<Object> ToObject() const;
    bool ToFlag() const;
    DateTime ToDate() const;
    double ToDecimal() const;
    long long ToInteger() const;
    template <class T> T ToNumber() const {
        if constexpr (__is_floating_point(T)) return T(ToDecimal());
        else return T(ToInteger());
    }
};
