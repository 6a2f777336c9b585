#pragma once
#include "core/Describe.h"
#include "core/Time.h"

struct Component;
struct RoutineLoop;

namespace Core {

/// What a waiting routine or task waits for. The frame asks it and goes on with the coroutine.
enum class WaitKind { Frame, Time, RealTime, EndOfFrame, Condition };
struct Strand;

/// A coroutine under way: a routine of a component, or a task. It keeps its object alive.
struct Strand : Object {
    Strand();
    ~Strand() override;
    void Resume(std::coroutine_handle<> innermost);
    void Wait(std::coroutine_handle<> innermost, WaitKind kind, double seconds = 0, std::function<bool()> condition = {});
    void WaitFor(Strand& other, std::coroutine_handle<> innermost);
    void End();    // unwinds it: now, or as soon as its running step waits
    void Finish();

    std::coroutine_handle<> handle;    // the outermost; it owns the nested ones
    Ref<Object> owner;
    Component* host = nullptr;    // whose hiding ends it; none for tasks
    const char* name = "";
    bool isDone = false;
    bool isRunning = false;
    bool isEnding = false;
    bool isHeard = false;    // somebody takes the error
    std::exception_ptr error;

private:
    friend struct ::RoutineLoop;
    void Unwind();
    void Unlink();
    std::vector<std::pair<Ref<Strand>, std::coroutine_handle<>>> followers;
    Strand* next = nullptr;    // all that are under way
    Strand* previous = nullptr;
};

struct Promise {
    void unhandled_exception() { error = std::current_exception(); }
    Ref<Strand> strand;                // of the outermost coroutine
    std::coroutine_handle<> caller;    // the routine that awaits this one inside itself
    std::exception_ptr error;
};

/// The end of a coroutine: the one around it goes on, or its strand is done.
struct LastStep {
    bool await_ready() noexcept { return false; }
    template <class P> std::coroutine_handle<> await_suspend(std::coroutine_handle<P> handle) noexcept {
        return End(handle, handle.promise());
    }
    void await_resume() noexcept {}
    static std::coroutine_handle<> End(std::coroutine_handle<> handle, Promise& promise) noexcept;
};

struct Waiter {
    WaitKind kind;
    double seconds = 0;
    std::function<bool()> condition = {};
    bool await_ready() const { return false; }
    template <class P> void await_suspend(std::coroutine_handle<P> handle) {
        handle.promise().strand->Wait(handle, kind, seconds, std::move(condition));
    }
    void await_resume() const {}
};

/// Finds the object of a member coroutine among its parameters, and refuses what would be gone after the first wait.
template <class... A> constexpr bool KeepsItsValues = true;
template <class First, class... Rest> constexpr bool KeepsItsValues<First, Rest...> =
    (!__is_reference(First) || Core::Is<__remove_cvref(First), Object>) && !(__is_reference(Rest) || ...);

template <class... A> Ref<Object> OwnerOf(A&...) { return nullptr; }
template <class First, class... A> Ref<Object> OwnerOf(First& first, A&...) {
    if constexpr (Core::Is<First, Object>) return Ref<Object>(const_cast<std::remove_const_t<First>*>(&first));
    else return nullptr;
}

}    // namespace Core

/// Steps over several frames: auto run = StartRoutine(Blink(3));
/// It ends by itself, by Stop, and when its object is hidden or destroyed.
struct Routine {
    struct promise_type : Core::Promise {
        promise_type() = default;
        template <class... A> promise_type(A&... arguments) : owner(Core::OwnerOf(arguments...)) {}
        Routine get_return_object(const char* name = __builtin_FUNCTION()) noexcept {
            this->name = name;
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        Core::LastStep final_suspend() noexcept { return {}; }
        void return_void() {}
        Ref<Object> owner;
        const char* name = "";
    };

    Routine() = default;
    Routine(std::nullptr_t) {}
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle(handle) {}
    Routine(Routine&&) noexcept = default;
    Routine& operator=(Routine&&) noexcept = default;
    explicit operator bool() const { return handle.value != nullptr; }

    /// Awaited inside another one it runs as a part of it.
    struct Nested {
        bool await_ready() const { return !inner; }
        template <class P> std::coroutine_handle<> await_suspend(std::coroutine_handle<P> outer) {
            inner.promise().strand = outer.promise().strand;
            inner.promise().caller = outer;
            return inner;
        }
        void await_resume() const {
            if (inner && inner.promise().error) std::rethrow_exception(inner.promise().error);
        }
        ~Nested() {
            if (inner) inner.destroy();
        }
        std::coroutine_handle<promise_type> inner;
    };
    Nested operator co_await() && { return {std::exchange(handle.value, nullptr)}; }

    struct Handle {    // destroys a routine that nobody started
        Handle(std::coroutine_handle<promise_type> value = nullptr) : value(value) {}
        Handle(Handle&& other) noexcept : value(other.value) { other.value = nullptr; }
        Handle& operator=(Handle&& other) noexcept {
            std::swap(value, other.value);
            return *this;
        }
        ~Handle() {
            if (value) value.destroy();
        }
        std::coroutine_handle<promise_type> value;
    } handle;
};

/// A routine that was started.
struct RunningRoutine {
    void Stop() const {
        if (strand) strand->End();
    }
    bool IsDone() const { return !strand.pointer || strand->isDone; }
    explicit operator bool() const { return !IsDone(); }
    bool operator==(const RunningRoutine&) const = default;
    Ref<Core::Strand> strand;

    struct Awaiter {
        bool await_ready() const { return !strand.pointer || strand->isDone; }
        template <class P> void await_suspend(std::coroutine_handle<P> handle) {
            handle.promise().strand->WaitFor(*strand, handle);
        }
        void await_resume() const {}
        Ref<Core::Strand> strand;
    };
    Awaiter operator co_await() const { return {strand}; }
};

namespace Core {
RunningRoutine StartRoutine(Routine routine, Component* host);

template <class T> struct TaskState : Strand {
    optional<T> value;
};
template <> struct TaskState<void> : Strand {};

template <class T> struct TaskPromiseBase : Promise {
    template <class V> void return_value(V&& value) noexcept(__is_nothrow_constructible(T, V)) {
        static_cast<TaskState<T>&>(*strand).value.emplace(std::forward<V>(value));
    }
};
template <> struct TaskPromiseBase<void> : Promise {
    void return_void() {}
};
}    // namespace Core

/// An operation with a late result. It runs at once up to its first wait, and always to its end.
template <class T = void> struct Task {
    struct promise_type : Core::TaskPromiseBase<T> {
        promise_type() { Begin(nullptr); }
        template <class... A> promise_type(A&... arguments) { Begin(Core::OwnerOf(arguments...)); }
        void Begin(Ref<Object> owner) {
            auto state = New<Core::TaskState<T>>();
            state->owner = std::move(owner);
            state->handle = std::coroutine_handle<promise_type>::from_promise(*this);
            state->isRunning = true;
            this->strand = state;
        }
        Task get_return_object(const char* name = __builtin_FUNCTION()) noexcept {
            this->strand->name = name;
            return Task(Ref(static_cast<Core::TaskState<T>*>(this->strand.pointer)));
        }
        std::suspend_never initial_suspend() noexcept { return {}; }
        Core::LastStep final_suspend() noexcept { return {}; }
    };

    Task() = default;    // none: counts as done, without a result
    explicit Task(Ref<Core::TaskState<T>> state) noexcept : state(std::move(state)) {}

    bool IsDone() const noexcept { return !state.pointer || state.pointer->isDone; }
    bool HasFailed() const { return state.pointer && state->isDone && state->error; }
    /// The result; throws what the task threw, and while it still runs.
    T Result() const {
        if (!state.pointer) throw Error("an empty task has no result");
        state->isHeard = true;
        if (!state->isDone) throw Error("the task is still running");
        if (state->error) std::rethrow_exception(state->error);
        if constexpr (!__is_void(T)) return *state->value;
    }
    /// Ends the task where it waits. Who awaits it gets an error.
    void Cancel() const {
        if (state.pointer) state->End();
    }

    bool await_ready() const noexcept { return IsDone(); }
    template <class P> void await_suspend(std::coroutine_handle<P> handle) const {
        handle.promise().strand->WaitFor(*state, handle);
    }
    T await_resume() const { return Result(); }
    Task&& operator co_await() && noexcept { return std::move(*this); }
    Task operator co_await() const& noexcept { return *this; }    // a variable may have another task by the end

    Ref<Core::TaskState<T>> state;
};

template <class... A> struct std::coroutine_traits<Routine, A...> {
    static_assert(Core::KeepsItsValues<A...>,
        "a routine takes its parameters by value, and is no lambda: references would be gone after the first wait");
    using promise_type = Routine::promise_type;
};
template <class T, class... A> struct std::coroutine_traits<Task<T>, A...> {
    static_assert(Core::KeepsItsValues<A...>,
        "a task takes its parameters by value, and is no lambda: references would be gone after the first wait");
    using promise_type = typename Task<T>::promise_type;
};

inline Core::Waiter NextFrame() { return {Core::WaitKind::Frame}; }
/// Scaled seconds, to the first frame at or after them; 0 still means a later frame.
inline Core::Waiter Seconds(float seconds) { return {Core::WaitKind::Time, seconds}; }
/// Seconds on the wall, whatever the time scale.
inline Core::Waiter RealSeconds(float seconds) { return {Core::WaitKind::RealTime, seconds}; }
inline Core::Waiter EndOfFrame() { return {Core::WaitKind::EndOfFrame}; }
/// Asked once a frame.
inline Core::Waiter Until(std::function<bool()> condition) { return {Core::WaitKind::Condition, 0, std::move(condition)}; }

namespace Core {
/// Runs on a worker; the strand goes on in the next frame.
void RunInBackground(std::function<void()> work, const Ref<Strand>& strand, std::coroutine_handle<> innermost);
}

/// Work on another thread: co_await InBackground<string>({nullptr, [name] { return Read(name); }}). Give it copies only.
template <class T> struct InBackground {
    explicit InBackground(Func<T> work) : state(std::make_shared<State>()) { state->work = std::move(work); }
    struct State {
        Func<T> work;
        std::conditional_t<__is_void(T), bool, optional<T>> result{};
        std::exception_ptr error;
    };
    bool await_ready() const { return false; }
    template <class P> void await_suspend(std::coroutine_handle<P> handle) {
        Core::RunInBackground([state = state] {
            try {
                if constexpr (__is_void(T)) state->work();
                else state->result.emplace(state->work());
            } catch (...) { state->error = std::current_exception(); }
        }, handle.promise().strand, handle);
    }
    T await_resume() const {
        if (state->error) std::rethrow_exception(state->error);
        if constexpr (!__is_void(T)) return std::move(*state->result);
    }
    std::shared_ptr<State> state;
};
