#pragma once
#include "core/List.h"

namespace Core {

/// Holds a callback's target: alive until it is destroyed, or not at all.
struct Target {
    Target() = default;
    Target(Object* object, bool keepsAlive) : link(object ? object->GetLink() : nullptr), isBond(keepsAlive) { Hold(); }
    Target(const Target& other) : link(other.link), isBond(other.isBond) { Hold(); }
    Target(Target&& other) noexcept : link(other.link), isBond(other.isBond) { other.link = nullptr; }
    Target& operator=(Target other) noexcept {
        std::swap(link, other.link);
        std::swap(isBond, other.isBond);
        return *this;
    }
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
    using Caller = void (*)();    // cast to the callback's own type by who calls it
    bool operator==(const Handler& other) const {
        return target.link == other.target.link && self == other.self && call == other.call && closure == other.closure &&
               std::memcmp(method, other.method, sizeof(method)) == 0;
    }
    Target target;
    Caller call = nullptr;
    void* self = nullptr;
    unsigned char method[2 * sizeof(void*)] = {};    // of self; or a plain function
    std::shared_ptr<void> closure;
};
template <> inline constexpr bool MovesAsBytes<Handler> = true;    // a town that is left takes thousands out of long lists

/// The handlers of a callback. The list never changes: a changed one takes its place, so a running call goes on undisturbed.
/// All that doesn't depend on the callback's type is done here, and compiled once.
struct Handlers {
    Handlers() noexcept;
    Handlers(const Handlers&) noexcept;
    Handlers(Handlers&&) noexcept;
    Handlers& operator=(const Handlers&) noexcept;
    Handlers& operator=(Handlers&&) noexcept;
    ~Handlers();

    void SetMethod(Object* owner, bool keepsAlive, void* self, const void* method, size_t size, Handler::Caller call);
    void SetClosure(Object* owner, bool keepsAlive, void* closure, void (*end)(void*), Handler::Caller call);
    void Add(const Handlers& other);
    void Remove(const Handlers& other);         // the last equal ones
    void RemoveEach(const Handlers& others);    // wherever they stand
    Handlers Single(int index) const;
    bool operator==(const Handlers& other) const;
    explicit operator bool() const noexcept { return items != nullptr; }
    int Count() const noexcept { return items ? items->Count() : 0; }
    const Handler* begin() const noexcept { return items ? items->begin() : nullptr; }
    const Handler* end() const noexcept { return items ? items->end() : nullptr; }
    const Handler& Last() const;    // throws if there is none
    Ref<Object> FirstTarget() const;
    size_t HashCode() const;
private:
    using Items = List<Handler>;
    void Set(Handler handler);
    std::shared_ptr<const Items> items;
};

/// Keeps a handler's object for the time of a call: it may end itself in it.
struct KeptTarget {
    explicit KeptTarget(const Handler& handler) noexcept
        : object(handler.target.link ? handler.target.link->Lock() : nullptr), isThere(object || !handler.target.link) {}
    ~KeptTarget() {
        if (object) object->RemoveOwner();
    }
    Object* object;
    bool isThere;
};
[[noreturn]] void ThrowTargetGone();

/// How an argument travels to each of several handlers.
template <class A> using Passed = std::conditional_t<__is_reference(A) || __is_arithmetic(A) || __is_enum(A), A, const A&>;

/// A method of T, or a closure, that takes what a callback takes and gives what it gives.
template <class F, class T, class R, class... A>
concept Handles = requires(F method, T* self, A&&... arguments) {
    requires Fits<decltype((self->*method)(static_cast<A&&>(arguments)...)), R>;
} || requires(F closure, A&&... arguments) { requires Fits<decltype(closure(static_cast<A&&>(arguments)...)), R>; };

}    // namespace Core

/// A callback with a result, or several. Equal are those of the same object and method; std::function can't compare them.
/// {this, &Tips::Close}   {this, [this, id] { .. }}   {Weak(this), &Tips::Close}   {nullptr, [id] { .. }}
template <class R, class... A> struct Func {
    Func() = default;
    Func(std::nullptr_t) noexcept {}
    explicit Func(Core::Handlers handlers) : handlers(std::move(handlers)) {}

    template <class T, class F>
        requires Core::Handles<F, T, R, A...>
    Func(T* target, F handler) {
        Set(Core::AsObject(target), target, handler, true);
    }
    template <class T, class F>
        requires Core::Handles<F, T, R, A...>
    Func(const Ref<T>& target, F handler) {
        Set(target.owner, target.pointer, handler, true);
    }
    template <class T, class F>
        requires Core::Handles<F, T, R, A...>
    Func(const Weak<T>& target, F handler) {
        if (auto object = target.Lock()) Set(object.owner, object.pointer, handler, false);
    }
    template <class F>
        requires Core::Handles<F, Object, R, A...>
    Func(std::nullptr_t, F closure) {
        Set(nullptr, nullptr, closure, true);
    }

    /// A function, or a closure that captures nothing.
    template <class F>
        requires(!__is_same(F, Func) && Core::Fits<F, R (*)(A...)>)
    Func(F function) {
        R (*plain)(A...) = function;
        handlers.SetMethod(nullptr, true, nullptr, &plain, sizeof(plain), reinterpret_cast<Core::Handler::Caller>(&CallFunction));
    }

    /// Calls all, in their order, and gives the last result. What changes during the call counts from the next one on.
    R operator()(A... arguments) const {
        const Core::Handlers running = handlers;
        if constexpr (__is_same(R, void)) {
            for (auto& handler : running) Call(handler, arguments...);
        } else {
            auto& last = running.Last();
            for (auto* handler = running.begin(); handler != &last; ++handler) Call(*handler, arguments...);
            return Call(last, arguments...);
        }
    }
    /// The same, but an exception of one is logged and the others go on.
    void CallGuarded(Core::Passed<A>... arguments) const
        requires __is_same
    (R, void) {
        CallGuarded(handlers, arguments...);
    }
    static void CallGuarded(const Core::Handlers running, Core::Passed<A>... arguments)
        requires __is_same
    (R, void) {
        for (auto& handler : running) {
            try {
                Call(handler, arguments...);
            } catch (...) { Core::LogCurrentException(); }
        }
    }

    explicit operator bool() const noexcept { return bool(handlers); }
    bool operator==(std::nullptr_t) const { return !handlers; }
    bool operator==(const Func& other) const { return handlers == other.handlers; }
    Func& operator+=(const Func& other) {
        handlers.Add(other.handlers);
        return *this;
    }
    Func& operator-=(const Func& other) {
        handlers.Remove(other.handlers);
        return *this;
    }    // the last equal one
    int Count() const noexcept { return handlers.Count(); }
    /// Each handler as a callback of its own.
    List<Func> Each() const {
        List<Func> result;
        for (int i = 0; i < Count(); ++i) result.Add(Func(handlers.Single(i)));
        return result;
    }
    /// The object that the first handler belongs to; none for free functions.
    Ref<Object> TargetObject() const { return handlers.FirstTarget(); }
    size_t HashCode() const { return handlers.HashCode(); }

    Core::Handlers handlers;

private:
    using Caller = R (*)(const Core::Handler&, Core::Passed<A>...);

    static R Call(const Core::Handler& handler, Core::Passed<A>... arguments) {
        const Core::KeptTarget kept(handler);
        if (!kept.isThere) {
            if constexpr (__is_same(R, void)) return;
            else Core::ThrowTargetGone();
        }
        return reinterpret_cast<Caller>(handler.call)(handler, arguments...);
    }
    /// `self` is of the class that the method stands in: whoever names it through a derived one means the same handler.
    template <class T, class M, class Self> void Set(Object* owner, T* target, M Self::*& method, bool keepsAlive) {
        const Self* self = target;
        handlers.SetMethod(owner, keepsAlive, const_cast<Self*>(self), &method, sizeof(method),
            reinterpret_cast<Core::Handler::Caller>(&CallMethod<M, Self>));
    }
    template <class F> void Set(Object* owner, const void*, F& closure, bool keepsAlive) {
        handlers.SetClosure(owner, keepsAlive, new F(std::move(closure)), [](void* kept) { delete static_cast<F*>(kept); },
            reinterpret_cast<Core::Handler::Caller>(&CallClosure<F>));
    }
    template <class M, class Self> static R CallMethod(const Core::Handler& handler, Core::Passed<A>... arguments) {
        if (!handler.self) [[unlikely]]
            ThrowMissing(nullptr);
        M Self::* method;
        std::memcpy(&method, handler.method, sizeof(method));
        return (static_cast<Self*>(handler.self)->*method)(arguments...);
    }
    template <class F> static R CallClosure(const Core::Handler& handler, Core::Passed<A>... arguments) {
        return (*static_cast<F*>(handler.closure.get()))(arguments...);
    }
    static R CallFunction(const Core::Handler& handler, Core::Passed<A>... arguments) {
        R (*function)(A...);
        std::memcpy(&function, handler.method, sizeof(function));
        return function(arguments...);
    }
};

/// A callback without a result; calling an empty one does nothing.
template <class... A> using Action = Func<void, A...>;

template <class R, class... A> struct std::hash<Func<R, A...>> {
    size_t operator()(const Func<R, A...>& callback) const { return callback.HashCode(); }
};
template <class R, class... A> constexpr bool Core::MovesAsBytes<Func<R, A...>> = true;
