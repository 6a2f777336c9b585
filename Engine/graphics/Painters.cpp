/*
 * Splits each job in two: `paint` runs on a worker thread, `deliver` on the thread that calls
 * Finish. Add queues the job, a worker paints it and moves it to `done`, and Finish takes what is
 * there and delivers it. The mutex guards both lists; `pending`, the jobs added but not yet taken
 * by Finish, is also read outside it, so Add and Finish belong on one thread.
 */
#include "graphics/Painters.h"

#include <malloc.h>
#include <condition_variable>
#include <thread>

namespace {

struct Job {
    std::function<void()> paint, deliver;
    int height, number;
};

struct Studio {
    ~Studio() {
        for (auto& thread : threads) thread.request_stop();
    }

    void Work(const std::stop_token& stop) {
        for (;;) {
            Job job;
            {
                std::unique_lock lock(mutex);
                // After a stop this still gives true while jobs are queued, so a worker ends only
                // with an empty queue.
                if (!wake.wait(lock, stop, [this] { return !queue.empty(); })) return;
                job = std::move(queue.front());
                queue.pop_front();
            }
            Guard(job.paint);
            // Frees what the function captured on the worker, outside the lock.
            job.paint = nullptr;
            std::lock_guard lock(mutex);
            done.push_back(std::move(job));
            finished.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable_any wake, finished;
    std::deque<Job> queue;
    std::vector<Job> done;
    int pending = 0, count = 0;    // known to the main thread alone
    // Declared last and so destroyed first: the threads are joined while the mutex and the lists
    // still exist.
    std::vector<std::jthread> threads;
};
Studio& TheStudio() {
    static Studio studio;
    return studio;
}

}    // namespace

int Painters::Pending() { return TheStudio().pending; }

void Painters::Add(std::function<void()> paint, std::function<void()> deliver, int height) {
    auto& studio = TheStudio();
    std::lock_guard lock(studio.mutex);
    if (studio.threads
            .empty()) {    // large blocks come and go with each picture: fresh ones from the system cost more than the painting
        mallopt(M_MMAP_THRESHOLD, 64 << 20);
        mallopt(M_TRIM_THRESHOLD, 256 << 20);
    }
    // The system may answer 0 when it can't tell.
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 1u, 8u);
    while (studio.threads.size() < count)
        studio.threads.emplace_back([&studio](const std::stop_token& stop) { studio.Work(stop); });
    studio.queue.push_back({std::move(paint), std::move(deliver), height, ++studio.count});
    ++studio.pending;
    studio.wake.notify_one();
}

void Painters::Finish(optional<float> most) {
    auto& studio = TheStudio();
    if (studio.pending == 0) return;
    std::vector<Job> ready;
    {
        std::unique_lock lock(studio.mutex);
        const auto isReady = [&] { return int(studio.done.size()) == studio.pending; };
        if (!most) studio.finished.wait(lock, isReady);
        else if (*most > 0) studio.finished.wait_for(lock, std::chrono::duration<float>(*most), isReady);
        ready.swap(studio.done);
    }
    // Comes before delivering, as a `deliver` may add new jobs.
    studio.pending -= int(ready.size());
    // Heights 10, 30, 30 are delivered as second, third, first: equal ones keep the order of
    // adding.
    std::sort(
        ready.begin(), ready.end(), [](auto& a, auto& b) { return std::tie(b.height, a.number) < std::tie(a.height, b.number); });
    for (auto& job : ready) Guard(job.deliver);
}
