/*
 * Runs coroutines over many frames. A Strand stands for one outermost coroutine with those nested
 * in it; each wait hands its innermost handle to the RoutineLoop, to another strand's followers or
 * to a worker's job, and Resume later goes on from there. Whether a strand stops by LastStep::End
 * or by Unwind, it passes through Finish, which takes it out of the lists, lets go of its object
 * and wakes those who await it. Worker threads only run the work; the loop's methods resume the
 * coroutines.
 */
#include "core/GivenUp.h"
#include "core/Log.h"
#include "core/SceneLoop.h"
#include <condition_variable>
#include <thread>

static PerGame<std::unique_ptr<RoutineLoop>> loop;

RoutineLoop& RoutineLoop::Get() {
    auto& known = loop.Get();
    if (!known) known = std::make_unique<RoutineLoop>();
    return *known;
}

namespace Core {

Strand::Strand() {
    auto& all = RoutineLoop::Get();
    next = std::exchange(all.first, this);
    if (next) next->previous = this;
}

Strand::~Strand() {
    Unlink();
    // A routine's error was already logged in LastStep::End, and one that somebody awaited or
    // asked for is theirs; what is left is the error of a forgotten task.
    if (!error || isHeard || host) return;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& problem) {
        LogException(problem, Format("{0}, which nobody awaits", name));
    } catch (const GivenUp&) {
    } catch (...) { LogError("{0}, which nobody awaits: an unknown exception", name); }
}

void Strand::Unlink() {
    auto& all = RoutineLoop::Get();
    // Finish and the destructor both come here. With nothing before it and not being first, the
    // strand is out of the list already.
    if (!previous && all.first != this) return;
    (previous ? previous->next : all.first) = next;
    if (next) next->previous = previous;
    next = previous = nullptr;
}

void Strand::Resume(std::coroutine_handle<> innermost) {
    if (isDone) return;
    // The step may drop the last reference to this strand, whose fields are still read after it.
    const Ref<Strand> self = this;
    if (!isEnding) {
        isRunning = true;
        innermost.resume();
        isRunning = false;
    }
    if (isEnding && !isDone) Unwind();
}

void Strand::Wait(std::coroutine_handle<> innermost, WaitKind kind, double seconds, std::function<bool()> condition) {
    isRunning = false;
    const double from = kind == WaitKind::RealTime ? Frame::RealTime() : Frame::time;
    auto& all = RoutineLoop::Get();
    (kind == WaitKind::EndOfFrame ? all.ends : all.waiting)
        .push_back({this, innermost, kind, Frame::count, from + seconds, std::move(condition)});
}

void Strand::WaitFor(Strand& other, std::coroutine_handle<> innermost) {
    isRunning = false;
    other.isHeard = true;
    other.followers.emplace_back(this, innermost);
}

void Strand::End() {
    if (isDone || isEnding) return;
    isEnding = true;
    // A coroutine can't be destroyed while it runs, so a running one is only marked and Resume
    // unwinds it after the step.
    if (!isRunning) Unwind();
}

void Strand::Unwind() {
    const Ref<Strand> self = this;
    isDone = true;
    // isDone is set and handle emptied first, because destroying the coroutine runs the
    // destructors of its locals, and those may call back into this strand.
    if (auto whole = std::exchange(handle, nullptr)) whole.destroy();
    if (!host) {
        error = std::make_exception_ptr(Ended("{0} was ended", name));
        isHeard = true;
    }
    Finish();
}

void Strand::Finish() {
    const Ref<Strand> self = this;
    isDone = true;
    Unlink();
    if (host) std::erase(host->routines, this);
    const auto kept = std::exchange(owner, nullptr);
    for (auto& [strand, innermost] : std::exchange(followers, {})) strand->Resume(innermost);
}

std::coroutine_handle<> LastStep::End(std::coroutine_handle<> handle, Promise& promise) noexcept {
    if (promise.caller) return promise.caller;
    // Strand and error are taken out before handle.destroy, since the promise that holds them goes
    // with the coroutine.
    const Ref<Strand> strand = std::move(promise.strand);
    strand->error = promise.error;
    if (strand->error && strand->owner.pointer &&
        !strand->owner)    // its object has gone during a wait: nobody is there to finish anything
        strand->error = std::make_exception_ptr(Ended("{0} has lost its object", strand->name));
    strand->handle = nullptr;
    handle.destroy();
    if (strand->error && strand->host) {
        try {
            std::rethrow_exception(strand->error);
        } catch (const std::exception& problem) { LogException(problem, strand->name); } catch (const GivenUp&) {
        } catch (...) { LogError("{0}: an unknown exception", strand->name); }
    }
    strand->isRunning = false;
    strand->Finish();
    return std::noop_coroutine();
}

RunningRoutine StartRoutine(Routine routine, Component* host) {
    if (!routine) return {};
    auto inner = std::exchange(routine.handle.value, nullptr);
    auto strand = New<Strand>();
    strand->handle = inner;
    strand->name = inner.promise().name;
    if (!host->entity.pointer || !host->entity->IsActiveInScene()) {
        LogError("{0} can't start: {1} is not active", strand->name, DescribeObject(host));
        // Set before End, so that Unwind takes this for a routine and makes no error.
        strand->host = host;
        strand->End();
        return {};
    }
    strand->host = host;
    strand->owner = inner.promise().owner.pointer ? inner.promise().owner : Ref<Object>(host);
    host->routines.push_back(strand.pointer);
    inner.promise().strand = strand;
    strand->Resume(inner);
    return {strand};
}

}    // namespace Core

bool RoutineLoop::Waiting::IsDue() const {
    // A wait made in frame 10 is first asked in frame 11, even if its time is up or its condition
    // holds at once.
    if (Frame::count <= since) return false;
    switch (kind) {
    case Core::WaitKind::Time: return IsTimeFor(until);
    case Core::WaitKind::RealTime: return Frame::RealTime() >= until;
    case Core::WaitKind::Condition: return condition();
    default: return true;
    }
}

void RoutineLoop::RunFrame() {
    auto now = std::exchange(waiting, {});
    size_t kept = 0;
    for (auto& one : now) {
        if (one.strand->isDone) continue;
        bool isDue = true;    // a condition that throws ends its routine, not the frame
        if (!Guard([&] { isDue = one.IsDue(); })) {
            one.strand->End();
            continue;
        }
        if (isDue) one.strand->Resume(one.innermost);
        else {
            // Of A, B and C with only B due, C moves to slot 1 and kept ends at 2; these older
            // waits then go in front of any that were added meanwhile.
            if (&now[kept] != &one) now[kept] = std::move(one);
            ++kept;
        }
    }
    now.resize(kept);
    if (waiting.empty()) waiting.swap(now);    // usual when little happens
    else waiting.insert(waiting.begin(), std::make_move_iterator(now.begin()), std::make_move_iterator(now.end()));
}

void RoutineLoop::RunEndOfFrame() {
    for (auto& one : std::exchange(ends, {})) one.strand->Resume(one.innermost);
}

void RoutineLoop::EndAll() {
    for (int round = 0; first && round < 1'000'000; ++round) {
        const Ref<Core::Strand> strand = first;
        // Both marks are cleared because End would otherwise refuse the strand or put it off. Each
        // End unlinks its strand, so first moves on; unwinding may start new ones, hence the bound
        // on the rounds.
        strand->isRunning = false;
        strand->isEnding = false;
        strand->End();
    }
    waiting.clear();
    ends.clear();
}

namespace {

/// A few threads for work that must not hold up a frame. What they finish is handed over in the order in which it was given.
struct Workers {
    struct Job {
        std::function<void()> work;
        Ref<Core::Strand> strand;
        std::coroutine_handle<> innermost;
        std::atomic<bool> isDone = false;
    };

    static Workers& Get() {
        static Workers workers;
        return workers;
    }

    Workers() {
        // A hardware_concurrency of 16 gives 7 threads, 4 gives 3, and 0, for unknown, gives 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1;
        for (unsigned i = 0; i < count; ++i) threads.emplace_back([this](std::stop_token stop) { Work(stop); });
    }
    ~Workers() {
        for (auto& thread : threads) thread.request_stop();
        wake.notify_all();
    }

    void Add(std::shared_ptr<Job> job) {
        std::lock_guard lock(mutex);
        given.push_back(job);
        queue.push_back(std::move(job));
        wake.notify_one();
    }

    void Work(std::stop_token stop) {
        for (;;) {
            std::shared_ptr<Job> job;
            {
                std::unique_lock lock(mutex);
                // After a stop this still returns true while jobs are queued, so the threads run
                // them before they leave.
                if (!wake.wait(lock, stop, [this] { return !queue.empty(); })) return;
                job = std::move(queue.front());
                queue.pop_front();
            }
            job->work();
            job->work = nullptr;
            std::lock_guard lock(mutex);
            // Under the mutex, or a waiter in TakeFinished could check just before and sleep
            // through the notice.
            job->isDone = true;
            job.reset();    // before anybody takes it: what hangs on it must not end on this thread
            finished.notify_all();
        }
    }

    std::vector<std::shared_ptr<Job>> TakeFinished(bool waitsForAll) {
        std::unique_lock lock(mutex);
        if (waitsForAll)
            finished.wait(
                lock, [this] { return std::all_of(given.begin(), given.end(), [](auto& job) { return job->isDone.load(); }); });
        std::vector<std::shared_ptr<Job>> taken;
        std::erase_if(given, [&](auto& job) {
            if (job->isDone) taken.push_back(job);
            return job->isDone.load();
        });
        return taken;
    }

    std::mutex mutex;
    std::condition_variable_any wake, finished;
    std::deque<std::shared_ptr<Job>> queue;
    std::vector<std::shared_ptr<Job>> given;
    // Declared last, so destroyed and joined first, while the mutex and the queue still exist.
    std::vector<std::jthread> threads;
};
bool hasWorked = false;    // no threads before somebody needs one

}    // namespace

void Core::RunInBackground(std::function<void()> work, const Ref<Strand>& strand, std::coroutine_handle<> innermost) {
    // From now on End may unwind the strand while the work runs; Resume then finds isDone and does
    // nothing.
    strand->isRunning = false;
    hasWorked = true;
    auto job = std::make_shared<Workers::Job>();
    job->work = std::move(work);
    job->strand = strand;
    job->innermost = innermost;
    Workers::Get().Add(std::move(job));
}

void RoutineLoop::RunFinishedWork() {
    if (!hasWorked) return;
    // With Frame::isVirtual it waits for all given work, so the frame in which a strand goes on
    // doesn't depend on the speed of the threads.
    for (auto& job : Workers::Get().TakeFinished(Frame::isVirtual)) job->strand->Resume(job->innermost);
}
void RoutineLoop::FinishWork() {
    // Resumed strands may give new work, so it asks again, ten times at most.
    for (int round = 0; hasWorked && round < 10; ++round) {
        const auto finished = Workers::Get().TakeFinished(true);
        if (finished.empty()) return;
        for (auto& job : finished) job->strand->Resume(job->innermost);
    }
}
