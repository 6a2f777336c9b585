#pragma once
#include "core/Macros.h"
#include "core/Types.h"

/// The members of an enumeration, in the order of their declaration.
struct EnumNames {
    EnumNames(const char* name, const char* members);    // "Calm, Merry, Dry = 10"
    const string* Find(int value) const;
    optional<int> Find(string_view member) const;    // exact case; a number in digits counts too

    string name;
    std::vector<std::pair<string, int>> members;
};

namespace Core {
template <class E>
concept Described = requires(E value) { requires __is_same(decltype(NamesOfEnum(value)), const EnumNames&); };
string EnumText(const EnumNames& names, int value);
}

/// An enumeration that knows its names: ENUM(WellMood, Calm, Merry, Dry = 10, Wet = Merry | Dry);
/// The values are numbers or earlier members: the names are read from the text when they are first needed.
#define ENUM(Name, ...)                                                                                                          \
    enum class Name : int { __VA_ARGS__ };                                                                                       \
    [[maybe_unused]] inline const EnumNames& NamesOfEnum(Name) {                                                                 \
        static const EnumNames names(#Name, #__VA_ARGS__);                                                                       \
        return names;                                                                                                            \
    }                                                                                                                            \
    static_assert(true)

/// The member's name; its number when no member has that value.
template <Core::Described E> string NameOf(E value) { return Core::EnumText(NamesOfEnum(value), int(value)); }

/// The member of that name or number; none when there is none.
template <Core::Described E> optional<E> ValueOf(string_view name) {
    auto value = NamesOfEnum(E{}).Find(name);
    return value ? optional(E(*value)) : std::nullopt;
}
template <Core::Described E> E ValueOf(string_view name, E otherwise) { return ValueOf<E>(name).value_or(otherwise); }

/// All members, in the order of their declaration.
template <class T> struct List;
template <Core::Described E> List<E> ValuesOf() {
    List<E> result;
    for (auto& [name, value] : NamesOfEnum(E{}).members) result.Add(E(value));
    return result;
}

template <Core::Described E> constexpr E operator|(E a, E b) { return E(int(a) | int(b)); }
template <Core::Described E> constexpr E operator&(E a, E b) { return E(int(a) & int(b)); }
template <Core::Described E> constexpr E operator~(E a) { return E(~int(a)); }
template <Core::Described E> constexpr E& operator|=(E& a, E b) { return a = a | b; }
template <Core::Described E> constexpr E& operator&=(E& a, E b) { return a = a & b; }
/// All of these flags; any of them.
template <Core::Described E> constexpr bool Has(E value, E flags) { return (int(value) & int(flags)) == int(flags); }
template <Core::Described E> constexpr bool HasAny(E value, E flags) { return (int(value) & int(flags)) != 0; }

#define CORE_TEXT_MEMBER(_, member) IF_BRACKETED(member)(CORE_TEXT_PAIR member)(CORE_TEXT_PLAIN(member))
#define CORE_TEXT_PLAIN(member) static constexpr const char* member = #member;
#define CORE_TEXT_PAIR(member, text) static constexpr const char* member = text;
/// Texts that equal their names: NAMES(AudioKey, Click, (Coin, "5001"));
#define NAMES(Name, ...)                                                                                                         \
    struct Name {                                                                                                                \
        FOR_EACH(CORE_TEXT_MEMBER, _, __VA_ARGS__)                                                                               \
    }
