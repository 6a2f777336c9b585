#pragma once
#include "core/Types.h"

struct Object;

/// Thrown for a caller's mistake. It tells where it was made; the engine catches and logs it.
struct Error;
[[noreturn]] void ThrowMissing(const std::type_info* wanted);

namespace Core {

/// What weak references and callbacks know of an object. It outlives the object.
struct Link {
    std::atomic<int> holders = 1;
    std::atomic_flag busy = ATOMIC_FLAG_INIT;
    Object* object = nullptr;
    int bonds = 0;    // callbacks that keep the object alive together, by one count

    void Hold() noexcept { holders.fetch_add(1, std::memory_order_relaxed); }
    void Drop() noexcept {
        if (holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
    }
    Object* Lock() noexcept;    // counted, or null
    void AddBond();
    void RemoveBond();
};

}    // namespace Core

/// The base of everything that others refer to. Its memory lives as long as somebody refers to it.
struct Object {
    Object() = default;
    Object(const Object&) {}    // a copy starts its own life
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    virtual void Created() {}    // runs once, when the whole object is made

    bool IsDestroyed() const noexcept { return isDestroyed; }
    void MarkDestroyed();    // from now on every reference reads as none; callbacks let go
    Core::Link* GetLink();
    int Owners() const noexcept { return owners.load(std::memory_order_relaxed); }

    void AddOwner() noexcept { owners.fetch_add(1, std::memory_order_relaxed); }
    void RemoveOwner() noexcept {
        if (owners.fetch_sub(1, std::memory_order_acq_rel) == 1) Dispose();
    }

private:
    friend struct Core::Link;
    void Dispose() noexcept;
    std::atomic<int> owners = 1;    // whoever makes it owns it: a Ref in a constructor must not end it
    bool isDestroyed = false;
    std::atomic<Core::Link*> link = nullptr;
};

template <class T> struct Weak;

namespace Core {
/// What counts the owners of a thing: none for one that isn't made by New.
template <class T> [[gnu::always_inline]] inline Object* AsObject(T* object) noexcept {
    if constexpr (Is<T, Object>) return const_cast<std::remove_const_t<T>*>(object);
    else return dynamic_cast<Object*>(object);
}
inline void Hold(Object* owner) noexcept {
    if (owner) owner->AddOwner();
}
}

/// A counted reference. False when empty or destroyed; a call through an empty one throws.
template <class T> struct Ref {
    using Target = T;
    Ref() = default;
    Ref(std::nullptr_t) noexcept {}
    Ref(T* object) noexcept : pointer(object), owner(Core::AsObject(object)) { Core::Hold(owner); }
    Ref(const Ref& other) noexcept : pointer(other.pointer), owner(other.owner) { Core::Hold(owner); }
    Ref(Ref&& other) noexcept : pointer(other.pointer), owner(other.owner) {
        other.pointer = nullptr;
        other.owner = nullptr;
    }
    template <class U>
        requires Core::Fits<U*, T*>
    Ref(const Ref<U>& other) noexcept : pointer(other.pointer), owner(other.owner) {
        Core::Hold(owner);
    }
    template <class U>
        requires Core::Fits<U*, T*>
    Ref(Ref<U>&& other) noexcept : pointer(other.pointer), owner(other.owner) {
        other.pointer = nullptr;
        other.owner = nullptr;
    }
    Ref(T* object, Object* counted) noexcept : pointer(object), owner(counted) { Core::Hold(owner); }
    ~Ref() {
        if (owner) owner->RemoveOwner();
    }
    Ref& operator=(Ref other) noexcept {
        Object* const old = owner;
        pointer = other.pointer;
        owner = other.owner;
        other.owner = old;    // it lets go when all is done
        return *this;
    }

    T* operator->() const {
        if (!pointer) [[unlikely]] {
            if constexpr (requires { sizeof(T); }) ThrowMissing(&typeid(T));
            else ThrowMissing(nullptr);
        }
        return pointer;
    }
    T& operator*() const { return *operator->(); }
    T* Get() const noexcept { return pointer; }
    explicit operator bool() const noexcept { return owner && !owner->IsDestroyed(); }
    template <class U> bool operator==(const Ref<U>& other) const noexcept { return owner == other.owner; }
    bool operator==(const T* other) const noexcept { return pointer == other; }
    bool operator==(std::nullptr_t) const noexcept { return !*this; }    // a destroyed one counts as none

    T* pointer = nullptr;
    Object* owner = nullptr;    // counted apart, so that T may be unknown or an interface
};
template <class T> Ref(T*) -> Ref<T>;

/// Refers without keeping alive: empty once the object has gone or was destroyed.
template <class T> struct Weak {
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object) : Weak(Ref<T>(object)) {}
    template <class U>
        requires Core::Fits<U*, T*>
    Weak(const Ref<U>& other) : pointer(other.pointer), link(other.owner ? other.owner->GetLink() : nullptr) {
        if (link) link->Hold();
    }
    template <class U>
        requires Core::Fits<U*, T*>
    Weak(const Weak<U>& other) : pointer(other.pointer), link(other.link) {
        if (link) link->Hold();
    }
    Weak(const Weak& other) : pointer(other.pointer), link(other.link) {
        if (link) link->Hold();
    }
    Weak(Weak&& other) noexcept : pointer(other.pointer), link(other.link) { other.link = nullptr; }
    ~Weak() {
        if (link) link->Drop();
    }
    Weak& operator=(Weak other) noexcept {
        Core::Link* const old = link;
        pointer = other.pointer;
        link = other.link;
        other.link = old;
        return *this;
    }

    Ref<T> Lock() const {
        Object* object = link ? link->Lock() : nullptr;
        if (!object) return {};
        Ref<T> result(pointer, object);
        object->RemoveOwner();
        return result;
    }
    operator Ref<T>() const { return Lock(); }
    Ref<T> operator->() const { return Lock(); }
    explicit operator bool() const { return bool(Lock()); }
    template <class U> bool operator==(const Ref<U>& other) const { return Lock() == other; }
    template <class U> bool operator==(const Weak<U>& other) const { return link == other.link; }
    bool operator==(std::nullptr_t) const noexcept { return !*this; }

    T* pointer = nullptr;
    Core::Link* link = nullptr;
};
template <class T> Weak(T*) -> Weak<T>;
template <class T> Weak(Ref<T>) -> Weak<T>;

/// A link from a part to its owner: not counted, emptied by the owner when that goes.
template <class T> struct Back {
    Back() = default;
    Back(T* object) : pointer(object) {}
    T* operator->() const {
        if (!pointer) [[unlikely]]
            ThrowMissing(nullptr);
        return pointer;
    }
    T& operator*() const { return *operator->(); }
    T* Get() const noexcept { return pointer; }
    operator Ref<T>() const { return Ref<T>(pointer); }
    explicit operator bool() const { return pointer && !pointer->IsDestroyed(); }
    bool operator==(const Back&) const = default;
    bool operator==(const Ref<T>& other) const { return pointer == other.pointer; }
    bool operator==(std::nullptr_t) const noexcept { return !*this; }
    T* pointer = nullptr;
};

struct Component;
namespace Core {
void Begin(Object* made);    // runs its hook Created; lets go of it if that throws
void Begin(Component* made, unsigned char steps, Ref<Object> (*make)());
template <class T> consteval unsigned char StepsOf();
template <class T> consteval auto Maker() -> Ref<Object> (*)();
}

/// Makes an object; then its hook Created runs.
template <class T, class... A> Ref<T> New(A&&... arguments) {
    T* made;
    if constexpr (__is_constructible(T, A...)) made = new T(std::forward<A>(arguments)...);
    else made = new T{std::forward<A>(arguments)...};
    if constexpr (Core::Is<T, Component>) Core::Begin(made, Core::StepsOf<T>(), Core::Maker<T>());
    else Core::Begin(made);
    Ref<T> result;
    result.pointer = made;
    result.owner = made;    // that one has counted since it was made
    return result;
}

/// The object as its other class; empty when it is none.
template <class T, class U> Ref<T> As(const Ref<U>& object) {
    if constexpr (Core::Fits<U*, T*>) return object;
    else {
        T* const found = dynamic_cast<T*>(object.pointer);
        return Ref<T>(found, found ? object.owner : nullptr);
    }
}
template <class T, class U> Ref<T> As(const Weak<U>& object) { return As<T>(object.Lock()); }
template <class T, class U> Ref<T> As(const Back<U>& object) { return As<T>(Ref<U>(object)); }
template <class T, class U>
    requires Core::Is<U, Object>
Ref<T> As(U* object) {
    return As<T>(Ref<U>(object));
}

/// The same, but throws when it is none.
template <class T, class U> Ref<T> Cast(const U& object) {
    auto result = As<T>(object);
    if (!result.pointer) ThrowMissing(&typeid(T));
    return result;
}

template <class T> struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& object) const { return std::hash<const void*>()(object.owner) >> 4; }
};
