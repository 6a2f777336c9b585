#pragma once
#include "core/DateTime.h"
#include "core/Dictionary.h"

/// A value of any simple type: what a row of the services or an unread record holds.
struct Value {
    using Items = List<Value>;
    using Fields = Dictionary<string, Value>;
    using Content = std::variant<std::monostate, bool, long long, double, string, DateTime, Ref<Object>, std::shared_ptr<const Items>, std::shared_ptr<const Fields>>;

    // Written out in Value.cpp, so that no other file has to work them out
    Value();
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();
    Value(std::nullptr_t) : Value() {}
    template <class T> Value(const T& value) : Value() {
        if constexpr (std::same_as<T, bool>) content = value;
        else if constexpr (std::is_enum_v<T> || std::integral<T>) content = (long long)value;
        else if constexpr (std::same_as<T, float>) content = std::stod(Text(value));          // 0.1f is 0.1
        else if constexpr (std::floating_point<T>) content = double(value);
        else if constexpr (std::same_as<T, DateTime>) content = value;
        else if constexpr (std::convertible_to<const T&, string_view>) content = string(string_view(value));
        else if constexpr (std::same_as<T, Items>) content = std::make_shared<const Items>(value);
        else if constexpr (std::same_as<T, Fields>) content = std::make_shared<const Fields>(value);
        else if constexpr (requires { value.has_value(); *value; }) { if (value) *this = Value(*value); }
        else content = Ref<Object>(value);
    }

    bool IsNull() const { return content.index() == 0; }
    explicit operator bool() const { return !IsNull(); }
    bool IsText() const { return std::holds_alternative<string>(content); }
    bool IsNumber() const { return std::holds_alternative<long long>(content) || std::holds_alternative<double>(content); }

    /// Converts where that loses nothing that matters: "7" is 7, 1 is true. Null gives the empty value; what does not fit throws.
    template <class T> T To() const {
        if constexpr (std::same_as<T, bool>) return ToFlag();
        else if constexpr (std::is_enum_v<T>) return T(ToNumber<long long>());
        else if constexpr (std::integral<T> || std::floating_point<T>) return ToNumber<T>();
        else if constexpr (std::same_as<T, string>) return ToText();
        else if constexpr (std::same_as<T, DateTime>) return ToDate();
        else if constexpr (std::same_as<T, Items>) { auto* items = std::get_if<std::shared_ptr<const Items>>(&content); return items ? **items : Items(); }
        else if constexpr (std::same_as<T, Fields>) { auto* fields = std::get_if<std::shared_ptr<const Fields>>(&content); return fields ? **fields : Fields(); }
        else return As<typename T::Target>(std::holds_alternative<Ref<Object>>(content) ? std::get<Ref<Object>>(content) : Ref<Object>());
    }
    string ToText() const;
    bool operator==(const Value& other) const;

    Content content;

private:
    bool ToFlag() const;
    DateTime ToDate() const;
    double ToDecimal() const;
    long long ToInteger() const;
    template <class T> T ToNumber() const {
        if constexpr (std::floating_point<T>) return T(ToDecimal());
        else return T(ToInteger());
    }
};
