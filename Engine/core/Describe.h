#pragma once
#include "core/Callback.h"
#include "core/Class.h"
#include "core/Value.h"

enum class ValueKind { Flag, Integer, Decimal, Text, Enumeration, Date, Any, Reference, Record, List, Dictionary, Optional, Callback, Opaque };

/// A method of an object that a template, a clip or a tree has bound, with its fixed argument if it has one.
struct BoundCall {
    void operator()() const { method->call(target.pointer, argument.get()); }
    /// Passes the caller's value on if the method wants one of that type and has none fixed.
    void operator()(const ValueType& type, const void* value) const {
        method->call(target.pointer, argument ? argument.get() : method->argument == &type ? value : nullptr);
    }
    Ref<Object> target;
    const MethodInfo* method = nullptr;
    std::shared_ptr<void> argument;
};

/// All that the engine must know of a type to save, read, copy and fill its values without knowing the type.
struct ValueType {
    ValueKind kind = ValueKind::Opaque;
    string name;
    const std::type_info* info = nullptr;                    // of a reference: the class it points to
    size_t size = 0;

    void (*construct)(void* value) = nullptr;
    void (*destroy)(void* value) = nullptr;
    void (*copy)(void* to, const void* from) = nullptr;

    const EnumNames* members = nullptr;                      // Enumeration
    bool isSigned = true;                                    // Integer
    const ValueType* element = nullptr;                      // List, Dictionary, Optional
    const ValueType* key = nullptr;                          // Dictionary

    Ref<Object> (*object)(const void* value) = nullptr;      // Reference
    bool (*assign)(void* value, const Ref<Object>& object) = nullptr;      // false when it is of another class

    int (*count)(const void* list) = nullptr;                // List, Optional, Dictionary
    void* (*item)(void* list, int index) = nullptr;          // List, Optional
    void* (*add)(void* list) = nullptr;
    void (*clear)(void* list) = nullptr;                     // also Dictionary
    void* (*put)(void* dictionary, const void* key) = nullptr;
    void (*walk)(const void* dictionary, void (*each)(void* context, const void* key, const void* value), void* context) = nullptr;

    void (*bind)(void* callback, const BoundCall& call) = nullptr;         // Callback

    const Class& Record() const { return Class::Of(*info); }
    /// Reads a text as templates and tables have it: numbers, names, "0 40" for a small record. False when it does not fit.
    bool Parse(void* value, string_view text) const;
    string Print(const void* value) const;
    std::shared_ptr<void> Make() const;                      // an empty value
};

template <class T> const ValueType& TypeOf();

namespace Core {

template <class T> inline constexpr bool IsList = false;
template <class T> inline constexpr bool IsList<List<T>> = true;
template <class T> inline constexpr bool IsDictionary = false;
template <class K, class V> inline constexpr bool IsDictionary<Dictionary<K, V>> = true;
template <class T> inline constexpr bool IsReference = false;
template <class T> inline constexpr bool IsReference<Ref<T>> = true;
template <class T> inline constexpr bool IsReference<Weak<T>> = true;
template <class T> inline constexpr bool IsOptional = false;
template <class T> inline constexpr bool IsOptional<optional<T>> = true;
template <class T> struct ActionBinder : std::false_type {};
template <class... A> struct ActionBinder<Func<void, A...>> : std::true_type {
    static void Bind(Func<void, A...>& callback, const BoundCall& call) {
        if constexpr (sizeof...(A) == 0) if (call.method->handler) { callback += call.method->handler(call.target.pointer); return; }
        callback += Func<void, A...>(call.target, [call](A... arguments) {
            if constexpr (sizeof...(A) == 1) (call(TypeOf<std::decay_t<A>>(), &arguments), ...);
            else call();
        });
    }
};
template <class T> concept Bindable = requires(T value, BoundCall call) { value.Bind(call); };
template <class T> struct TargetOf { using Type = void; };
template <class T> struct TargetOf<Ref<T>> { using Type = T; };
template <class T> struct TargetOf<Weak<T>> { using Type = T; };
string ReadableName(const std::type_info& type);

template <class T> ValueType MakeType() {
    ValueType type;
    type.info = &typeid(T);
    type.size = sizeof(T);
    if constexpr (std::is_default_constructible_v<T>) type.construct = [](void* value) { new (value) T(); };
    type.destroy = [](void* value) { static_cast<T*>(value)->~T(); };
    if constexpr (std::is_copy_assignable_v<T>) type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (std::same_as<T, bool>) type.kind = ValueKind::Flag;
    else if constexpr (std::integral<T>) { type.kind = ValueKind::Integer; type.isSigned = std::signed_integral<T>; }
    else if constexpr (std::floating_point<T>) type.kind = ValueKind::Decimal;
    else if constexpr (std::same_as<T, string>) type.kind = ValueKind::Text;
    else if constexpr (std::same_as<T, DateTime>) type.kind = ValueKind::Date;
    else if constexpr (std::same_as<T, Value>) type.kind = ValueKind::Any;
    else if constexpr (Described<T>) { type.kind = ValueKind::Enumeration; type.members = &NamesOfEnum(T{}); }
    else if constexpr (std::is_enum_v<T>) type.kind = ValueKind::Integer;
    else if constexpr (IsReference<T>) {
        using Target = typename TargetOf<T>::Type;
        type.kind = ValueKind::Reference;
        type.info = &typeid(Target);                         // an unknown class here: include its header
        type.object = [](const void* value) { Ref<Target> object = *static_cast<const T*>(value); return Ref<Object>(object.owner); };
        type.assign = [](void* value, const Ref<Object>& object) {
            auto fitting = As<Target>(object);
            *static_cast<T*>(value) = fitting;
            return fitting.pointer || !object.pointer;
        };
    } else if constexpr (IsList<T>) {
        using Item = typename T::value_type;
        type.kind = ValueKind::List;
        type.element = &TypeOf<Item>();
        type.count = [](const void* list) { return static_cast<const T*>(list)->Count(); };
        type.item = [](void* list, int index) -> void* { return &(*static_cast<T*>(list))[index]; };
        type.add = [](void* list) -> void* { return &static_cast<T*>(list)->Add(Item()); };
        type.clear = [](void* list) { static_cast<T*>(list)->clear(); };
    } else if constexpr (IsDictionary<T>) {
        using K = typename T::key_type;
        type.kind = ValueKind::Dictionary;
        type.key = &TypeOf<K>();
        type.element = &TypeOf<typename T::mapped_type>();
        type.count = [](const void* map) { return static_cast<const T*>(map)->Count(); };
        type.clear = [](void* map) { static_cast<T*>(map)->Clear(); };
        type.put = [](void* map, const void* key) -> void* { return &(*static_cast<T*>(map))[*static_cast<const K*>(key)]; };
        type.walk = [](const void* map, void (*each)(void*, const void*, const void*), void* context) {
            for (auto& [key, value] : *static_cast<const T*>(map)) each(context, &key, &value);
        };
    } else if constexpr (IsOptional<T>) {
        type.kind = ValueKind::Optional;
        type.element = &TypeOf<typename T::value_type>();
        type.count = [](const void* value) { return int(static_cast<const T*>(value)->has_value()); };
        type.item = [](void* value, int) -> void* { return &**static_cast<T*>(value); };
        type.add = [](void* value) -> void* { return &static_cast<T*>(value)->emplace(); };
        type.clear = [](void* value) { static_cast<T*>(value)->reset(); };
    } else if constexpr (ActionBinder<T>::value) {
        type.kind = ValueKind::Callback;
        type.bind = [](void* callback, const BoundCall& call) { ActionBinder<T>::Bind(*static_cast<T*>(callback), call); };
    } else if constexpr (Bindable<T>) {
        type.kind = ValueKind::Callback;
        type.bind = [](void* callback, const BoundCall& call) { static_cast<T*>(callback)->Bind(call); };
    } else if constexpr (std::is_class_v<T>) type.kind = ValueKind::Record;
    type.name = ReadableName(*type.info);
    return type;
}

void AddField(Class& type, const FieldInfo& field);
void AddMethod(Class& type, const MethodInfo& method);
template <class M> void TakesPointer(M);
template <class T> struct MethodTraits;
template <class R, class T, class... A> struct MethodTraits<R (T::*)(A...)> { using Result = R; using Arguments = std::tuple<std::decay_t<A>...>; static constexpr bool isConst = false; };
template <class R, class T, class... A> struct MethodTraits<R (T::*)(A...) const> { using Result = R; using Arguments = std::tuple<std::decay_t<A>...>; static constexpr bool isConst = true; };

/// Adds what a pointer to a member says: a field, a method, or a value that is only computed.
template <class T, auto pointer> void AddMember(Class& type, const char* name, bool isSaved) {
    using P = decltype(pointer);
    if constexpr (std::is_member_object_pointer_v<P>) {
        using V = std::decay_t<decltype(std::declval<T&>().*pointer)>;
        constexpr V T::*own = pointer;
        std::ptrdiff_t offset;
        static_assert(sizeof(own) == sizeof(offset));
        std::memcpy(&offset, &own, sizeof(offset));
        AddField(type, {name, &TypeOf<V>(), isSaved, int(offset)});
    } else {
        using Traits = MethodTraits<P>;
        using Arguments = typename Traits::Arguments;
        constexpr size_t count = std::tuple_size_v<Arguments>;
        if constexpr (Traits::isConst && count == 0 && !std::is_void_v<typename Traits::Result>) {
            using V = std::decay_t<typename Traits::Result>;
            FieldInfo field{name, &TypeOf<V>(), isSaved};
            field.read = [](const void* object, void* value) { *static_cast<V*>(value) = (static_cast<const T*>(object)->*pointer)(); };
            AddField(type, field);
        } else {
            static_assert(count <= 1, "a described method takes one value at most");
            MethodInfo method{name};
            if constexpr (count == 1) method.argument = &TypeOf<std::tuple_element_t<0, Arguments>>();
            else if constexpr (std::derived_from<T, Object> && std::is_void_v<typename Traits::Result>)
                method.handler = [](void* object) { return Action<>(static_cast<T*>(object), pointer); };
            method.call = [](void* object, [[maybe_unused]] const void* argument) {
                auto* self = static_cast<T*>(object);
                auto run = [&]() -> decltype(auto) {
                    if constexpr (count == 0) return (self->*pointer)();
                    else {
                        using A = std::tuple_element_t<0, Arguments>;
                        A value = argument ? *static_cast<const A*>(argument) : A();
                        return (self->*pointer)(value);
                    }
                };
                if constexpr (requires { self->StartRoutine(run()); }) self->StartRoutine(run());
                else run();
            };
            AddMethod(type, method);
        }
    }
}

/// Adds a property: V Name() const and, if it can be set, void Name(V).
template <class T, class Getter, class Setter> void AddProperty(Class& type, const char* name, bool isSaved, Getter, Setter) {
    using V = std::decay_t<std::invoke_result_t<Getter, const T&>>;
    FieldInfo field{name, &TypeOf<V>(), isSaved};
    field.read = [](const void* object, void* value) { *static_cast<V*>(value) = Getter()(*static_cast<const T*>(object)); };
    if constexpr (std::invocable<Setter, T&, const V&>)
        field.write = [](void* object, const void* value) { Setter()(*static_cast<T*>(object), *static_cast<const V*>(value)); };
    AddField(type, field);
}

template <class T> Ref<Object> MakeObject() { return New<T>(); }

/// Stands for one DESCRIBE line until the table of classes is first asked for something.
struct Description {
    Description(const char* name, const std::type_info& type, const std::type_info* base, Ref<Object> (*make)(), void (*fill)(Class&));
    const char* name;
    const std::type_info& type;
    const std::type_info* base;
    Ref<Object> (*make)();
    void (*fill)(Class&);
    Description* next;
};
template <class T> constexpr auto Maker() -> Ref<Object> (*)() {
    if constexpr (std::derived_from<T, Object> && std::is_default_constructible_v<T> && !std::is_abstract_v<T>) return &MakeObject<T>;
    else return nullptr;
}
template <class T> constexpr const std::type_info* BaseType() {
    if constexpr (std::is_void_v<T>) return nullptr;
    else return &typeid(T);
}

}  // namespace Core

template <class T> const ValueType& TypeOf() {
    static const ValueType type = Core::MakeType<T>();
    return type;
}
// Compiled once, in Class.cpp: nearly every file describes fields of these types.
extern template const ValueType& TypeOf<bool>();
extern template const ValueType& TypeOf<int>();
extern template const ValueType& TypeOf<float>();
extern template const ValueType& TypeOf<string>();
extern template const ValueType& TypeOf<List<string>>();

#define CORE_DESCRIBE_ITEM(T, item) IF_BRACKETED(item)(CORE_DESCRIBE_MEMBER(T, CORE_STRIP item, false))(CORE_DESCRIBE_MEMBER(T, item, true))
#define CORE_DESCRIBE_MEMBER(T, member, isSaved) CORE_DESCRIBE_NAMED(T, member, isSaved)
#define CORE_DESCRIBE_NAMED(T, member, isSaved)                                                                          \
    []<class X>(Class& type) {                                                                                           \
        if constexpr (requires { Core::TakesPointer(&X::member); }) Core::AddMember<X, &X::member>(type, #member, isSaved); \
        else Core::AddProperty<X>(type, #member, isSaved, [](const auto& object) { return object.member(); },            \
                                  []<class O, class V>(O& object, const V& value) requires requires { object.member(value); } { object.member(value); }); \
    }.template operator()<T>(type);
/// Lists what the game may reach by name: DESCRIBE(Wish, Object, text, price, (draft)); in brackets: not saved.
/// Small values have void as base. Stands in the .cpp of the class.
#define DESCRIBE(T, Base, ...)                                                                                           \
    static const Core::Description CORE_JOIN(description_, __COUNTER__)(#T, typeid(T), Core::BaseType<Base>(), Core::Maker<T>(), \
        []([[maybe_unused]] Class& type) { FOR_EACH(CORE_DESCRIBE_ITEM, T, __VA_ARGS__) })
