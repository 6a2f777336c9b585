#pragma once
#include "core/Core.h"

/// Gives the operations of one owner their place in line: each hears what it has to wait for. It may also begin at once.
struct TaskQueue {
    template <class T> Task<T> Enqueue(const Func<Task<T>, Task<>>& taskStart) {
        auto task = taskStart(Tail);
        Tail = After(Tail, task);
        return task;
    }
    Task<> Tail = Nothing();    // ends with all that was queued so far; it never fails

private:
    static Task<> Nothing() { co_return; }
    /// Waits without taking the error away from whoever needs the result.
    template <class T> struct End {
        bool await_ready() const { return task.IsDone(); }
        template <class P> void await_suspend(std::coroutine_handle<P> handle) {
            const bool isHeard = task.state->isHeard;
            handle.promise().strand->WaitFor(*task.state, handle);
            task.state->isHeard = isHeard;
        }
        void await_resume() const {}
        Task<T> task;
    };
    template <class T> static Task<> After(Task<> previous, Task<T> task) {
        co_await End<void>{previous};
        co_await End<T>{task};
    }
};
