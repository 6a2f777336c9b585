#pragma once
// The standard library as the whole game knows it.
#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <charconv>
#include <chrono>
#include <cmath>
#include <concepts>
#include <coroutine>
#include <cstdint>
#include <cstring>
#include <deque>
#include <exception>
#include <filesystem>
#include <fstream>
#include <functional>
#include <initializer_list>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <numeric>
#include <optional>
#include <set>
#include <source_location>
#include <span>
#include <sstream>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <variant>
#include <vector>

using std::string;
using std::string_view;

namespace Core {
// Templates that nearly every file uses ask the compiler itself, also as __is_same(A, B): the classes of <type_traits>
// would have to be made for each question, which was a tenth of all compiling.
template <class From, class To>
concept Fits = __is_convertible(From, To);
template <class T, class Base>
concept Is = __is_base_of(Base, T);
}

/// A value that may be missing. std::optional asks dozens of questions about each type that it holds: a twentieth of
/// all compiling.
template <class T> struct optional {
    using value_type = T;
    optional() noexcept {}
    optional(std::nullopt_t) noexcept {}
    optional(const optional& other) {
        if (other.isThere) emplace(other.content);
    }
    optional(optional&& other) noexcept {
        if (other.isThere) emplace(std::move(other.content));
    }
    template <class U = T>
        requires(Core::Fits<U, T> && !__is_same(__remove_cvref(U), optional))
    optional(U&& value) {
        emplace(std::forward<U>(value));
    }
    ~optional() { reset(); }
    optional& operator=(optional other) noexcept {
        if (other.isThere) emplace(std::move(other.content));
        else reset();
        return *this;
    }

    explicit operator bool() const noexcept { return isThere; }
    bool has_value() const noexcept { return isThere; }
    T& operator*() noexcept { return content; }
    const T& operator*() const noexcept { return content; }
    T* operator->() noexcept { return &content; }
    const T* operator->() const noexcept { return &content; }
    T value_or(T otherwise) const { return isThere ? content : otherwise; }
    template <class... A> T& emplace(A&&... values) {
        reset();
        new (&content) T(std::forward<A>(values)...);
        isThere = true;
        return content;
    }
    void reset() noexcept {
        if (isThere) {
            isThere = false;
            content.~T();
        }
    }
    bool operator==(const optional& other) const { return isThere == other.isThere && (!isThere || content == other.content); }
private:
    union {
        T content;
    };
    bool isThere = false;
};
template <class T> optional(T) -> optional<T>;
