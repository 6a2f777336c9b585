#pragma once
#include "core/List.h"

namespace Core {

/// Holds a callback's target: alive until it is destroyed, or not at all.
struct Target {
    Target() = default;
    Target(Object* object, bool keepsAlive) : link(object ? object->GetLink() : nullptr), isBond(keepsAlive) { Hold(); }
    Target(const Target& other) : link(other.link), isBond(other.isBond) { Hold(); }
    Target(Target&& other) noexcept : link(std::exchange(other.link, nullptr)), isBond(other.isBond) {}
    Target& operator=(Target other) noexcept { std::swap(link, other.link); std::swap(isBond, other.isBond); return *this; }
    ~Target() {
        if (!link) return;
        if (isBond) link->RemoveBond();
        link->Drop();
    }
    Link* link = nullptr;
    bool isBond = true;
private:
    void Hold() {
        if (!link) return;
        link->Hold();
        if (isBond) link->AddBond();
    }
};

/// One handler of a callback, whatever it takes and gives.
struct Handler {
    using Caller = void (*)();                                     // cast to the callback's own type by who calls it
    bool operator==(const Handler& other) const {
        return target.link == other.target.link && self == other.self && call == other.call && closure == other.closure
            && std::memcmp(method, other.method, sizeof(method)) == 0;
    }
    Target target;
    void* self = nullptr;
    Caller call = nullptr;
    unsigned char method[2 * sizeof(void*)] = {};
    std::shared_ptr<void> closure;
};

/// The handlers of a callback. The list never changes: a changed one takes its place, so a running call goes on undisturbed.
struct Handlers {
    using Items = std::vector<Handler>;
    void Set(Handler handler);
    void Add(const Handlers& other);
    void Remove(const Handlers& other);                            // the last equal ones
    bool operator==(const Handlers& other) const;
    int Count() const { return items ? int(items->size()) : 0; }
    Ref<Object> FirstTarget() const;
    size_t HashCode() const;
    std::shared_ptr<const Items> items;
};

/// Keeps a handler's object for the time of a call: it may end itself in it.
struct KeptTarget {
    explicit KeptTarget(const Handler& handler) : object(handler.target.link ? handler.target.link->Lock() : nullptr), isThere(object || !handler.target.link) {}
    ~KeptTarget() { if (object) object->RemoveOwner(); }
    Object* object;
    bool isThere;
};

template <class T> Object* AsObject(T* object) {
    if constexpr (std::derived_from<T, Object>) return object;
    else return dynamic_cast<Object*>(object);
}
/// How an argument travels to each of several handlers.
template <class A> using Passed = std::conditional_t<std::is_reference_v<A> || std::is_arithmetic_v<A> || std::is_enum_v<A>, A, const A&>;

/// The class that a method stands in: whoever names it through a derived one means the same handler.
template <class F> struct ClassOfMethod;
template <class M, class C> struct ClassOfMethod<M C::*> { using Type = C; };

template <class F, class... A> concept Closure = !std::is_member_pointer_v<F> && std::invocable<F&, A...>;
template <class F, class T, class... A> concept MethodOf = std::is_member_function_pointer_v<F> && std::invocable<F, T*, A...>;

}  // namespace Core

/// A callback with a result, or several. Equal are those of the same object and method.
/// {this, &Tips::Close}   {this, [this, id] { .. }}   {Weak(this), &Tips::Close}   {nullptr, [id] { .. }}
template <class R, class... A> struct Func {
    Func() = default;
    Func(std::nullptr_t) {}

    template <class T, class F> requires(Core::MethodOf<F, T, A...> && std::convertible_to<std::invoke_result_t<F, T*, A...>, R>)
    Func(T* target, F method) { SetMethod(Core::AsObject(target), target, method, true); }
    template <class T, class F> requires(Core::MethodOf<F, T, A...> && std::convertible_to<std::invoke_result_t<F, T*, A...>, R>)
    Func(const Ref<T>& target, F method) { SetMethod(target.owner, target.pointer, method, true); }
    template <class T, class F> requires(Core::MethodOf<F, T, A...> && std::convertible_to<std::invoke_result_t<F, T*, A...>, R>)
    Func(const Weak<T>& target, F method) { auto object = target.Lock(); SetMethod(object.owner, object.pointer, method, false); }

    template <class T, class F> requires(Core::Closure<F, A...> && std::convertible_to<std::invoke_result_t<F&, A...>, R>)
    Func(T* target, F closure) { SetClosure(Core::AsObject(target), std::move(closure), true); }
    template <class T, class F> requires(Core::Closure<F, A...> && std::convertible_to<std::invoke_result_t<F&, A...>, R>)
    Func(const Ref<T>& target, F closure) { SetClosure(target.owner, std::move(closure), true); }
    template <class T, class F> requires(Core::Closure<F, A...> && std::convertible_to<std::invoke_result_t<F&, A...>, R>)
    Func(const Weak<T>& target, F closure) { SetClosure(target.Lock().owner, std::move(closure), false); }
    template <class F> requires(Core::Closure<F, A...> && std::convertible_to<std::invoke_result_t<F&, A...>, R>)
    Func(std::nullptr_t, F closure) { SetClosure(nullptr, std::move(closure), true); }

    /// A function, or a closure that captures nothing.
    template <class F> requires(!std::same_as<F, Func> && std::convertible_to<F, R (*)(A...)>)
    Func(F function) { SetFunction(function); }

    /// Calls all, in their order, and gives the last result. What changes during the call counts from the next one on.
    R operator()(A... arguments) const {
        const auto running = handlers.items;
        if constexpr (std::is_void_v<R>) {
            if (running) for (auto& handler : *running) Call(handler, arguments...);
        } else {
            if (!running) throw Error("an empty callback has no result");
            for (size_t i = 0; i + 1 < running->size(); ++i) Call((*running)[i], arguments...);
            return Call(running->back(), arguments...);
        }
    }
    /// The same, but an exception of one is logged and the others go on.
    void CallGuarded(Core::Passed<A>... arguments) const requires std::is_void_v<R> {
        const auto running = handlers.items;
        if (running) for (auto& handler : *running) {
            try { Call(handler, arguments...); }
            catch (...) { Core::LogCurrentException(); }
        }
    }

    explicit operator bool() const { return handlers.items != nullptr; }
    bool operator==(std::nullptr_t) const { return !handlers.items; }
    bool operator==(const Func& other) const { return handlers == other.handlers; }
    Func& operator+=(const Func& other) { handlers.Add(other.handlers); return *this; }
    Func& operator-=(const Func& other) { handlers.Remove(other.handlers); return *this; }      // the last equal one
    int Count() const { return handlers.Count(); }
    /// Each handler as a callback of its own.
    List<Func> Each() const {
        List<Func> result;
        if (handlers.items) for (auto& handler : *handlers.items) { Func one; one.handlers.Set(handler); result.Add(one); }
        return result;
    }
    /// The object that the first handler belongs to; none for free functions.
    Ref<Object> TargetObject() const { return handlers.FirstTarget(); }
    size_t HashCode() const { return handlers.HashCode(); }

private:
    using Caller = R (*)(const Core::Handler&, Core::Passed<A>...);

    static R Call(const Core::Handler& handler, Core::Passed<A>... arguments) {
        const Core::KeptTarget kept(handler);
        if (!kept.isThere) {
            if constexpr (std::is_void_v<R>) return;
            else throw Error("the object of this callback has gone");
        }
        return reinterpret_cast<Caller>(handler.call)(handler, arguments...);
    }
    template <class T, class F> void SetMethod(Object* owner, T* target, F method, bool keepsAlive) {
        using Owner = typename Core::ClassOfMethod<F>::Type;
        using Self = std::conditional_t<std::is_const_v<T>, const Owner, Owner>;
        Self* self = target;
        Core::Handler handler;
        static_assert(sizeof(F) <= sizeof(handler.method));
        handler.target = Core::Target(owner, keepsAlive);
        handler.self = const_cast<void*>(static_cast<const void*>(self));
        std::memcpy(handler.method, &method, sizeof(F));
        SetCaller(handler, &CallMethod<Self, F>);
    }
    template <class Self, class F> static R CallMethod(const Core::Handler& handler, Core::Passed<A>... arguments) {
        F method;
        std::memcpy(&method, handler.method, sizeof(F));
        return (static_cast<Self*>(handler.self)->*method)(arguments...);
    }
    template <class F> void SetClosure(Object* owner, F closure, bool keepsAlive) {
        Core::Handler handler;
        handler.target = Core::Target(owner, keepsAlive);
        handler.closure = std::make_shared<F>(std::move(closure));
        SetCaller(handler, [](const Core::Handler& handler, Core::Passed<A>... arguments) -> R {
            return (*static_cast<F*>(handler.closure.get()))(arguments...);
        });
    }
    void SetFunction(R (*function)(A...)) {
        Core::Handler handler;
        std::memcpy(handler.method, &function, sizeof(function));
        SetCaller(handler, [](const Core::Handler& handler, Core::Passed<A>... arguments) -> R {
            R (*function)(A...);
            std::memcpy(&function, handler.method, sizeof(function));
            return function(arguments...);
        });
    }
    void SetCaller(Core::Handler& handler, Caller caller) {
        handler.call = reinterpret_cast<Core::Handler::Caller>(caller);
        handlers.Set(std::move(handler));
    }
    Core::Handlers handlers;
};

/// A callback without a result; calling an empty one does nothing.
template <class... A> using Action = Func<void, A...>;

template <class R, class... A> struct std::hash<Func<R, A...>> {
    size_t operator()(const Func<R, A...>& callback) const { return callback.HashCode(); }
};
