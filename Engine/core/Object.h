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
    int bonds = 0;                       // callbacks that keep the object alive together, by one count

    void Hold() { holders.fetch_add(1, std::memory_order_relaxed); }
    void Drop() { if (holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this; }
    Object* Lock();                      // counted, or null
    void AddBond();
    void RemoveBond();
};

}  // namespace Core

/// The base of everything that others refer to. Its memory lives as long as somebody refers to it.
struct Object {
    Object() = default;
    Object(const Object&) {}             // a copy starts its own life
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    virtual void Created() {}            // runs once, when the whole object is made

    bool IsDestroyed() const { return isDestroyed; }
    void MarkDestroyed();                // from now on every reference reads as none; callbacks let go
    Core::Link* GetLink();
    int Owners() const { return owners.load(std::memory_order_relaxed); }

    void AddOwner() { owners.fetch_add(1, std::memory_order_relaxed); }
    void RemoveOwner() { if (owners.fetch_sub(1, std::memory_order_acq_rel) == 1) Dispose(); }

private:
    friend struct Core::Link;
    void Dispose();
    std::atomic<int> owners = 1;         // whoever makes it owns it: a Ref in a constructor must not end it
    bool isDestroyed = false;
    std::atomic<Core::Link*> link = nullptr;
};

template <class T> struct Weak;

/// A counted reference. False when empty or destroyed; a call through an empty one throws.
template <class T> struct Ref {
    using Target = T;
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : pointer(object), owner(AsObject(object)) { Hold(); }
    Ref(const Ref& other) : pointer(other.pointer), owner(other.owner) { Hold(); }
    Ref(Ref&& other) noexcept : pointer(std::exchange(other.pointer, nullptr)), owner(std::exchange(other.owner, nullptr)) {}
    template <class U> requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : pointer(other.pointer), owner(other.owner) { Hold(); }
    template <class U> requires std::convertible_to<U*, T*>
    Ref(Ref<U>&& other) : pointer(std::exchange(other.pointer, nullptr)), owner(std::exchange(other.owner, nullptr)) {}
    Ref(T* object, Object* counted) : pointer(object), owner(counted) { Hold(); }
    ~Ref() { if (owner) owner->RemoveOwner(); }
    Ref& operator=(Ref other) noexcept { std::swap(pointer, other.pointer); std::swap(owner, other.owner); return *this; }

    T* operator->() const { if (!pointer) [[unlikely]] Missing(); return pointer; }
    T& operator*() const { if (!pointer) [[unlikely]] Missing(); return *pointer; }
    T* Get() const { return pointer; }
    explicit operator bool() const { return owner && !owner->IsDestroyed(); }
    template <class U> bool operator==(const Ref<U>& other) const { return owner == other.owner; }
    bool operator==(const T* other) const { return pointer == other; }
    bool operator==(std::nullptr_t) const { return !*this; }      // a destroyed one counts as none

    static Ref Adopt(T* object) { Ref result; result.pointer = object; result.owner = AsObject(object); return result; }

    T* pointer = nullptr;
    Object* owner = nullptr;             // counted apart, so that T may be unknown or an interface

private:
    void Hold() { if (owner) owner->AddOwner(); }
    static Object* AsObject(T* object) {
        if constexpr (std::derived_from<T, Object>) return const_cast<std::remove_const_t<T>*>(object);
        else return dynamic_cast<Object*>(object);
    }
    [[noreturn]] static void Missing() {
        if constexpr (requires { sizeof(T); }) ThrowMissing(&typeid(T));
        else ThrowMissing(nullptr);
    }
};
template <class T> Ref(T*) -> Ref<T>;

/// Refers without keeping alive: empty once the object has gone or was destroyed.
template <class T> struct Weak {
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object) : Weak(Ref<T>(object)) {}
    template <class U> requires std::convertible_to<U*, T*>
    Weak(const Ref<U>& other) : pointer(other.pointer), link(other.owner ? other.owner->GetLink() : nullptr) { if (link) link->Hold(); }
    template <class U> requires std::convertible_to<U*, T*>
    Weak(const Weak<U>& other) : pointer(other.pointer), link(other.link) { if (link) link->Hold(); }
    Weak(const Weak& other) : pointer(other.pointer), link(other.link) { if (link) link->Hold(); }
    Weak(Weak&& other) noexcept : pointer(std::exchange(other.pointer, nullptr)), link(std::exchange(other.link, nullptr)) {}
    ~Weak() { if (link) link->Drop(); }
    Weak& operator=(Weak other) noexcept { std::swap(pointer, other.pointer); std::swap(link, other.link); return *this; }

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
    bool operator==(std::nullptr_t) const { return !*this; }

    T* pointer = nullptr;
    Core::Link* link = nullptr;
};
template <class T> Weak(T*) -> Weak<T>;
template <class T> Weak(Ref<T>) -> Weak<T>;

/// A link from a part to its owner: not counted, emptied by the owner when that goes.
template <class T> struct Back {
    Back() = default;
    Back(T* object) : pointer(object) {}
    T* operator->() const { if (!pointer) [[unlikely]] ThrowMissing(nullptr); return pointer; }
    T& operator*() const { return *operator->(); }
    T* Get() const { return pointer; }
    operator Ref<T>() const { return Ref<T>(pointer); }
    explicit operator bool() const { return pointer && !pointer->IsDestroyed(); }
    bool operator==(const Back&) const = default;
    bool operator==(const Ref<T>& other) const { return pointer == other.pointer; }
    bool operator==(std::nullptr_t) const { return !*this; }
    T* pointer = nullptr;
};

namespace Core {
template <class T> void Prepare(T& object);          // see Class.h: what the engine notes of each new object
}

/// Makes an object; then its hook Created runs.
template <class T, class... A> Ref<T> New(A&&... arguments) {
    auto result = Ref<T>::Adopt([&] {
        if constexpr (std::constructible_from<T, A...>) return new T(std::forward<A>(arguments)...);
        else return new T{std::forward<A>(arguments)...};
    }());
    Core::Prepare(*result);
    result->Created();
    return result;
}

/// The object as its other class; empty when it is none.
template <class T, class U> Ref<T> As(const Ref<U>& object) {
    if constexpr (std::convertible_to<U*, T*>) return object;
    else return Ref<T>(dynamic_cast<T*>(object.pointer), dynamic_cast<T*>(object.pointer) ? object.owner : nullptr);
}
template <class T, class U> Ref<T> As(const Weak<U>& object) { return As<T>(object.Lock()); }
template <class T, class U> Ref<T> As(const Back<U>& object) { return As<T>(Ref<U>(object)); }
template <class T, class U> requires std::derived_from<U, Object> Ref<T> As(U* object) { return As<T>(Ref<U>(object)); }

/// The same, but throws when it is none.
template <class T, class U> Ref<T> Cast(const U& object) {
    auto result = As<T>(object);
    if (!result.pointer) ThrowMissing(&typeid(T));
    return result;
}

template <class T> struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& object) const { return std::hash<const void*>()(object.owner) >> 4; }
};
