/*
 * Lets code that holds only an untyped pointer work with C++ values and objects. TypeOf builds a
 * ValueType once per type; MakeType picks the kind and sets the functions that go with it, asking
 * TypeOf in turn for elements and keys. Each DESCRIBE line makes a static Description, whose fill
 * function sorts the listed members into fields, methods and properties and adds them to a Class.
 * A method found there can be joined with a target and an argument in a BoundCall, which the bind
 * function of a callback type then attaches.
 */
#pragma once
#include "core/Callback.h"
#include "core/Class.h"
#include "core/Value.h"

// The kind tells which of the optional pointers in ValueType are set, so test it before calling
// through them. Opaque remains for types that fit no branch of MakeType, such as a raw pointer.
enum class ValueKind {
    Flag,
    Integer,
    Decimal,
    Text,
    Enumeration,
    Date,
    Any,
    Reference,
    Record,
    List,
    Dictionary,
    Optional,
    Callback,
    Opaque
};

/// A method of an object that a template, a clip or a tree has bound, with its fixed argument if it has one.
struct BoundCall {
    // Without a fixed argument this passes null, and the call made in AddMethod then uses a
    // default value.
    void operator()() const { method->call(target.pointer, argument.get()); }
    /// Passes the caller's value on if the method wants one of that type and has none fixed.
    void operator()(const ValueType& type, const void* value) const {
        // Comparing addresses is enough, since TypeOf returns the same object for a type each
        // time. On a mismatch null is passed: a method that wants an int, bound to a callback that
        // sends a string, runs with 0.
        method->call(target.pointer, argument ? argument.get() : method->argument == &type ? value : nullptr);
    }
    Ref<Object> target;
    // Only the address is kept, so the MethodInfo must stay in place as long as the call can run.
    const MethodInfo* method = nullptr;
    // Copies of the call share this one value; the shared pointer remembers how to destroy it, as
    // set up in ValueType::Make.
    std::shared_ptr<void> argument;
};

/// All that the engine must know of a type to save, read, copy and fill its values without knowing the type.
struct ValueType {
    ValueKind kind = ValueKind::Opaque;
    string name;
    const std::type_info* info = nullptr;    // of a reference: the class it points to
    // In bytes. Make allocates this much, and the parsing of integers derives the permitted range
    // from it.
    size_t size = 0;

    // Needs raw memory of the right size. Null for a type without a default constructor, which
    // Make answers with an error.
    void (*construct)(void* value) = nullptr;
    // Ends the value's life but does not free its memory; that is up to whoever allocated it.
    void (*destroy)(void* value) = nullptr;
    // Assigns, so the target must already hold a constructed value. Null if the type can't be
    // assigned.
    void (*copy)(void* to, const void* from) = nullptr;

    const EnumNames* members = nullptr;    // Enumeration
    bool isSigned = true;                  // Integer
    const ValueType* element = nullptr;    // List, Dictionary, Optional
    const ValueType* key = nullptr;        // Dictionary

    Ref<Object> (*object)(const void* value) = nullptr;                  // Reference
    bool (*assign)(void* value, const Ref<Object>& object) = nullptr;    // false when it is of another class

    int (*count)(const void* list) = nullptr;          // List, Optional, Dictionary
    // Gives the address of the element itself, so writing through it changes the container.
    void* (*item)(void* list, int index) = nullptr;    // List, Optional
    // Puts in a default element and returns its address to be filled. In an optional it replaces
    // the value that was there.
    void* (*add)(void* list) = nullptr;
    void (*clear)(void* list) = nullptr;    // also Dictionary
    // Returns the address of the value under that key, by way of the dictionary's own [] operator.
    void* (*put)(void* dictionary, const void* key) = nullptr;
    // A plain function pointer can't capture anything, so the caller's state travels as context
    // and is handed to each call unchanged.
    void (*walk)(
        const void* dictionary, void (*each)(void* context, const void* key, const void* value), void* context) = nullptr;

    void (*bind)(void* callback, const BoundCall& call) = nullptr;    // Callback

    // Looks the class up by its type info, so it is meant for kinds whose info names a class.
    const Class& Record() const { return Class::Of(*info); }
    /// Reads a text as templates and tables have it: numbers, names, "0 40" for a small record. False when it does not fit.
    bool Parse(void* value, string_view text) const;
    string Print(const void* value) const;
    std::shared_ptr<void> Make() const;    // an empty value
};

// Declared ahead because MakeType and TypeOf call each other.
template <class T> const ValueType& TypeOf();

namespace Core {

// These match the exact templates only: a class derived from List is not a list here and would end
// up as a record.
template <class T> inline constexpr bool IsList = false;
template <class T> inline constexpr bool IsList<List<T>> = true;
template <class T> inline constexpr bool IsDictionary = false;
template <class K, class V> inline constexpr bool IsDictionary<Dictionary<K, V>> = true;
template <class T> inline constexpr bool IsReference = false;
template <class T> inline constexpr bool IsReference<Ref<T>> = true;
// Weak references count too, so both kinds share the functions for reading and assigning.
template <class T> inline constexpr bool IsReference<Weak<T>> = true;
template <class T> inline constexpr bool IsOptional = false;
template <class T> inline constexpr bool IsOptional<optional<T>> = true;
// The false case is the general one; only a Func that returns void can be bound.
template <class T> struct ActionBinder : std::false_type {};
template <class... A> struct ActionBinder<Func<void, A...>> : std::true_type {
    static void Bind(Func<void, A...>& callback, const BoundCall& call) {
        if constexpr (sizeof...(A) == 0)
            if (call.method->handler) {
                // For a method without an argument on an Object, the handler builds the callback
                // straight from object and method, with no BoundCall in between.
                callback += call.method->handler(call.target.pointer);
                return;
            }
        // The callback holds its own copy of the call. A single argument is offered with its type;
        // with none or several, the method gets just its fixed argument, if there is one.
        callback += Func<void, A...>(call.target, [call](A... arguments) {
            if constexpr (sizeof...(A) == 1) (call(TypeOf<__decay(A)>(), &arguments), ...);
            else call();
        });
    }
};
// A class that is no Func becomes a callback type by having a Bind method that takes a BoundCall.
template <class T>
concept Bindable = requires(T value, BoundCall call) { value.Bind(call); };
template <class T> struct TargetOf {
    using Type = void;
};
template <class T> struct TargetOf<Ref<T>> {
    using Type = T;
};
template <class T> struct TargetOf<Weak<T>> {
    using Type = T;
};
string ReadableName(const std::type_info& type);

// The brackets after T matter: they set plain numbers and pointers to zero instead of leaving them
// undefined.
template <class T> void Construct(void* value) { new (value) T(); }
template <class T> void Destroy(void* value) { static_cast<T*>(value)->~T(); }
template <class T> void Copy(void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }

// What nearly every type needs are no lambdas: each would bring a class of its own and two more functions
template <class T> Ref<Object> ReadReference(const void* value) {
    // A Ref and a Weak both become a Ref here, so one function serves both. The result is built
    // from the owner, not from the typed pointer.
    const Ref<typename TargetOf<T>::Type> object = *static_cast<const T*>(value);
    return Ref<Object>(object.owner);
}
template <class T> bool AssignReference(void* value, const Ref<Object>& object) {
    auto fitting = As<typename TargetOf<T>::Type>(object);
    *static_cast<T*>(value) = fitting;
    // The field has been overwritten either way: an object of another class leaves it empty and
    // gives false, whereas an empty reference clears it and counts as success.
    return fitting.pointer || !object.pointer;
}
template <class T> int CountOf(const void* items) { return static_cast<const T*>(items)->Count(); }
template <class T> void Clear(void* items) { static_cast<T*>(items)->Clear(); }
template <class T> void* ItemOf(void* list, int index) { return &(*static_cast<T*>(list))[index]; }
template <class T> void* AddItem(void* list) { return &static_cast<T*>(list)->Add(typename T::value_type()); }

// The order of the tests matters. A bool is also an integral type, and text, dates, lists and
// callbacks are classes too, so the test for any class has to come last or they would all become
// records.
template <class T> ValueType MakeType() {
    ValueType type;
    // A reference gets its info further down, from the class it points to.
    if constexpr (!IsReference<T>) type.info = &typeid(T);
    type.size = sizeof(T);
    if constexpr (__is_constructible(T)) type.construct = &Construct<T>;
    type.destroy = &Destroy<T>;
    if constexpr (__is_assignable(T&, const T&)) type.copy = &Copy<T>;
    if constexpr (__is_same(T, bool)) type.kind = ValueKind::Flag;
    else if constexpr (__is_integral(T)) {
        type.kind = ValueKind::Integer;
        type.isSigned = __is_signed(T);
    } else if constexpr (__is_floating_point(T)) type.kind = ValueKind::Decimal;
    else if constexpr (__is_same(T, string)) type.kind = ValueKind::Text;
    else if constexpr (__is_same(T, DateTime)) type.kind = ValueKind::Date;
    else if constexpr (__is_same(T, Value)) type.kind = ValueKind::Any;
    else if constexpr (__is_enum(T)) {
        // An enum that isn't described has no names to offer and is handled as a plain number.
        if constexpr (Described<T>) {
            type.kind = ValueKind::Enumeration;
            type.members = &NamesOfEnum(T{});
        } else type.kind = ValueKind::Integer;
    } else if constexpr (IsReference<T>) {
        type.kind = ValueKind::Reference;
        type.info = &typeid(typename TargetOf<T>::Type);    // an unknown class here: include its header
        type.object = &ReadReference<T>;
        type.assign = &AssignReference<T>;
    } else if constexpr (IsList<T>) {
        type.kind = ValueKind::List;
        // May build the element's type on the spot. This comes to an end because a record doesn't
        // ask for the types of its fields here, so a struct can hold a list of itself.
        type.element = &TypeOf<typename T::value_type>();
        type.count = &CountOf<T>;
        type.item = &ItemOf<T>;
        type.add = &AddItem<T>;
        type.clear = &Clear<T>;
    } else if constexpr (IsDictionary<T>) {
        using K = typename T::key_type;
        type.kind = ValueKind::Dictionary;
        type.key = &TypeOf<K>();
        type.element = &TypeOf<typename T::mapped_type>();
        type.count = &CountOf<T>;
        type.clear = &Clear<T>;
        // Lambdas without captures turn into plain function pointers, which is all that ValueType
        // can store.
        type.put = [](void* map, const void* key) -> void* { return &(*static_cast<T*>(map))[*static_cast<const K*>(key)]; };
        type.walk = [](const void* map, void (*each)(void*, const void*, const void*), void* context) {
            for (auto& [key, value] : *static_cast<const T*>(map)) each(context, &key, &value);
        };
    } else if constexpr (IsOptional<T>) {
        type.kind = ValueKind::Optional;
        type.element = &TypeOf<typename T::value_type>();
        // An optional acts as a list of 0 or 1 elements.
        type.count = [](const void* value) { return int(static_cast<const T*>(value)->has_value()); };
        // The index is ignored; the optional must hold a value, so ask count first.
        type.item = [](void* value, int) -> void* { return &**static_cast<T*>(value); };
        type.add = [](void* value) -> void* { return &static_cast<T*>(value)->emplace(); };
        type.clear = [](void* value) { static_cast<T*>(value)->reset(); };
    } else if constexpr (ActionBinder<T>::value) {
        type.kind = ValueKind::Callback;
        type.bind = [](void* callback, const BoundCall& call) { ActionBinder<T>::Bind(*static_cast<T*>(callback), call); };
    } else if constexpr (Bindable<T>) {
        type.kind = ValueKind::Callback;
        type.bind = [](void* callback, const BoundCall& call) { static_cast<T*>(callback)->Bind(call); };
    } else if constexpr (__is_class(T)) type.kind = ValueKind::Record;
    // Works from info, so a reference bears the name of its target class. It has to run after the
    // branches that set info.
    type.name = ReadableName(*type.info);
    return type;
}

void AddField(Class& type, const FieldInfo& field);
void AddMethod(Class& type, const MethodInfo& method);
// Used only to ask whether the address of a member can be taken. For a name with overloads, such
// as a getter and a setter, the type can't be deduced and the answer is no.
template <class M> void TakesPointer(M);
template <class T> struct MethodTraits;
// The void at the end of the pack makes Argument valid for a method without parameters, where it
// would otherwise have no first element.
template <class R, class T, class... A> struct MethodTraits<R (T::*)(A...)> {
    using Result = R;
    using Argument = __type_pack_element<0, __decay(A)..., void>;
    static constexpr int count = sizeof...(A);
    static constexpr bool isConst = false;
};
template <class R, class T, class... A> struct MethodTraits<R (T::*)(A...) const> {
    using Result = R;
    using Argument = __type_pack_element<0, __decay(A)..., void>;
    static constexpr int count = sizeof...(A);
    static constexpr bool isConst = true;
};

void AddField(Class& type, const char* name, bool isSaved, const ValueType& value, size_t offset);
/// Adds a method, or a value that is only computed.
template <class T, auto pointer> void AddMethod(Class& type, const char* name, bool isSaved) {
    using Traits = MethodTraits<decltype(pointer)>;
    using A = typename Traits::Argument;
    constexpr int count = Traits::count;
    // A const method without parameters that returns something counts as a value: it can be read,
    // is computed anew on each read, and gets no write function.
    if constexpr (Traits::isConst && count == 0 && !__is_void(typename Traits::Result)) {
        using V = __remove_cvref(typename Traits::Result);
        FieldInfo field{name, &TypeOf<V>(), isSaved};
        field.read = [](const void* object, void* value) {
            *static_cast<V*>(value) = (static_cast<const T*>(object)->*pointer)();
        };
        AddField(type, field);
    } else {
        static_assert(count <= 1, "a described method takes one value at most");
        MethodInfo method{name};
        // The handler is set only for methods of an Object that take and return nothing;
        // ActionBinder falls back on a BoundCall where it is missing.
        if constexpr (count == 1) method.argument = &TypeOf<A>();
        else if constexpr (Is<T, Object> && __is_void(typename Traits::Result))
            method.handler = [](void* object) { return Action<>(static_cast<T*>(object), pointer); };
        method.call = [](void* object, [[maybe_unused]] const void* argument) {
            auto* self = static_cast<T*>(object);
            // Keeps the exact return type, which the test for StartRoutine below depends on.
            auto run = [&]() -> decltype(auto) {
                if constexpr (count == 0) return (self->*pointer)();
                else {
                    // The method works on a copy, so it can't change the bound argument for the
                    // next call. Null gives a default value, such as 0 for an int.
                    A value = argument ? *static_cast<const A*>(argument) : A();
                    return (self->*pointer)(value);
                }
            };
            // If the object has a StartRoutine that accepts the method's result, the result is
            // passed to it; otherwise it is dropped.
            if constexpr (requires { self->StartRoutine(run()); }) self->StartRoutine(run());
            else run();
        };
        AddMethod(type, method);
    }
}

/// Adds a property: V Name() const and, if it can be set, void Name(V).
template <class T, class Getter, class Setter> void AddProperty(Class& type, const char* name, bool isSaved, Getter, Setter) {
    using V = __remove_cvref(decltype(Getter()(*static_cast<const T*>(nullptr))));
    FieldInfo field{name, &TypeOf<V>(), isSaved};
    // Only the type of the getter is known in here. Having no captures, the lambda can be made
    // afresh in place, and the same goes for the setter.
    field.read = [](const void* object, void* value) { *static_cast<V*>(value) = Getter()(*static_cast<const T*>(object)); };
    // The setter's requires clause fails when the class has no overload that takes the value;
    // write is then not set.
    if constexpr (std::invocable<Setter, T&, const V&>)
        field.write = [](void* object, const void* value) { Setter()(*static_cast<T*>(object), *static_cast<const V*>(value)); };
    AddField(type, field);
}

template <class T> Ref<Object> MakeObject() {
    T* made = new T();
    // Begin gets the object before a reference to it is set up here. For a component it also gets
    // this function, a way to make another of the same class.
    if constexpr (Is<T, Component>) Begin(made, StepsOf<T>(), &MakeObject<T>);
    else Begin(made);
    Ref<Object> result;
    // Pointer and owner are the same, as the reference is to the whole object.
    result.pointer = result.owner = made;
    return result;
}

/// Stands for one DESCRIBE line until the table of classes is first asked for something.
struct Description {
    Description(
        const char* name, const std::type_info& type, const std::type_info* base, Ref<Object> (*make)(), void (*fill)(Class&));
    const char* name;
    // Keeping a reference is enough, since type info lives as long as the program.
    const std::type_info& type;
    const std::type_info* base;
    Ref<Object> (*make)();
    // Adds the members to the class; DESCRIBE supplies it as a lambda without captures.
    void (*fill)(Class&);
    Description* next;
};
// Gives null for abstract classes, for those without a default constructor and for small values
// such as Vector2, which are no Objects.
template <class T> consteval auto Maker() -> Ref<Object> (*)() {
    if constexpr (Is<T, Object> && __is_constructible(T) && !__is_abstract(T)) return &MakeObject<T>;
    else return nullptr;
}
// Small values pass void as their base, and that becomes null.
template <class T> consteval const std::type_info* BaseType() {
    if constexpr (__is_void(T)) return nullptr;
    else return &typeid(T);
}

}    // namespace Core

template <class T> const ValueType& TypeOf() {
    // Built on the first call, once even if several threads ask together. Its address never
    // changes, so types may be compared by pointer and kept in other types.
    static const ValueType type = Core::MakeType<T>();
    return type;
}
// Compiled once, in Class.cpp: nearly every file describes fields of these types.
extern template const ValueType& TypeOf<bool>();
extern template const ValueType& TypeOf<int>();
extern template const ValueType& TypeOf<float>();
extern template const ValueType& TypeOf<string>();
extern template const ValueType& TypeOf<List<string>>();

// An item in brackets loses them and is passed on with isSaved false; a bare one gets true.
#define CORE_DESCRIBE_ITEM(T, item)                                                                                              \
    IF_BRACKETED(item)(CORE_DESCRIBE_MEMBER(T, CORE_STRIP item, false))(CORE_DESCRIBE_MEMBER(T, item, true))
// This extra step makes the preprocessor expand the argument first. Otherwise #member below would
// turn (draft) into the text "CORE_STRIP (draft)" instead of "draft".
#define CORE_DESCRIBE_MEMBER(T, member, isSaved) CORE_DESCRIBE_NAMED(T, member, isSaved)
// Tries three readings in turn: a data member becomes a field, a name with a single method goes to
// AddMethod, and an overloaded name is taken as a property. X is the template parameter of the
// lambda in DESCRIBE; only inside a template are the branches that don't apply left uncompiled.
#define CORE_DESCRIBE_NAMED(T, member, isSaved)                                                                                  \
    if constexpr (requires { requires __is_member_object_pointer(decltype(&X::member)); })                                       \
        CORE_DESCRIBE_FIELD(X, member, isSaved)                                                                                  \
    else if constexpr (requires { Core::TakesPointer(&X::member); }) Core::AddMethod<X, &X::member>(type, #member, isSaved);     \
    else                                                                                                                         \
        Core::AddProperty<X>(type, #member, isSaved, [](const auto& object) { return object.member(); },                         \
            []<class O, class V>(O& object, const V& value)                                                                      \
                requires requires { object.member(value); }                                                                      \
        { object.member(value); });
// The offset is what lets ValueType::Parse write straight into a record's memory.
#define CORE_DESCRIBE_FIELD(X, member, isSaved)                                                                                  \
    Core::AddField(type, #member, isSaved, TypeOf<decltype(X::member)>(), __builtin_offsetof(X, member));
/// Lists what the game may reach by name: DESCRIBE(Wish, Object, text, price, (draft)); in brackets: not saved.
/// Small values have void as base. Stands in the .cpp of the class.
#define DESCRIBE(T, Base, ...)                                                                                                   \
    static const Core::Description CORE_JOIN(description_, __COUNTER__)(                                                         \
        #T, typeid(T), Core::BaseType<Base>(), Core::Maker<T>(), [](Class& type) {                                               \
        []<class X>([[maybe_unused]] Class& type) { FOR_EACH(CORE_DESCRIBE_ITEM, T, __VA_ARGS__) }.template operator()<T>(type); \
    })
