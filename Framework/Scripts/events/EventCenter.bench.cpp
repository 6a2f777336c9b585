/*
 * Times one post of an int to eight listeners through EventCenter against the same call through a
 * boost signal. Set-up stays outside the timed loop, and a listener's sum is read afterwards so
 * that the calls can't be optimized away.
 */
#include <boost/signals2.hpp>
#include "Tests/Budget.h"
#include "events/EventCenter.h"

namespace {
struct Ear : Object {
    void Hear(int number) { sum += number; }
    long long sum = 0;
};
constexpr Event<int> CoinsChanged = "CoinsChanged";

void Post(benchmark::State& state) {
    auto center = New<EventCenter>();
    List<Ref<Ear>> ears;
    for (int i = 0; i < 8; ++i) center->AddListener(CoinsChanged, {ears.Add(New<Ear>()), &Ear::Hear});
    for (auto _ : state) center->PostEvent(CoinsChanged, 3);
    benchmark::DoNotOptimize(ears[7]->sum);
}
void PostSignal(benchmark::State& state) {
    boost::signals2::signal<void(int)> signal;
    std::vector<std::shared_ptr<Ear>> ears;    // kept alive during a call, as ours are
    for (int i = 0; i < 8; ++i) {
        ears.push_back(std::make_shared<Ear>());
        // The slot itself holds a raw pointer; track_foreign makes the signal lock the shared_ptr
        // for the length of each call.
        signal.connect(
            decltype(signal)::slot_type(&Ear::Hear, ears.back().get(), boost::placeholders::_1).track_foreign(ears.back()));
    }
    for (auto _ : state) signal(3);
    benchmark::DoNotOptimize(ears[7]->sum);
}
}    // namespace

static const Budget posting{"event posted to 8 listeners", {.work = Post, .rival = PostSignal, .times = 3}};
