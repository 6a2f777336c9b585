#include "core/SceneLoop.h"
#include "core/Whim.h"

namespace {

struct Work {
    void (*run)();
    int order;
};
constinit std::array<std::vector<Work>, size_t(Phase::EndOfFrame) + 1> works;

/// Sums in double: a float that grows by 0.016 goes wrong after some hours.
struct Sums {
    double unscaledTime = 0, fixedTime = 0, fixedDebt = 0;
};
PerGame<Sums> sums;

void Do(Phase phase) {
    for (auto& work : works[size_t(phase)]) Guard(work.run);
}

/// At high speed a frame would last many fixed steps: beyond this many the rest is dropped.
constexpr int MostFixedSteps = 60;

void RunFixedSteps(float scaledDelta) {
    auto& clock = sums.Get();
    clock.fixedDebt += scaledDelta;
    Frame::isFixedStep = true;
    Frame::deltaTime = Frame::FixedStep;
    int step = 0;
    for (; clock.fixedDebt > Frame::FixedStep - 1e-5 && step < MostFixedSteps; ++step) {
        clock.fixedDebt -= Frame::FixedStep;
        clock.fixedTime += Frame::FixedStep;
        Frame::fixedTime = float(clock.fixedTime);
        SceneLoop::Get().RunUpdates(0);
        Do(Phase::Fixed);
        Do(Phase::Physics);
    }
    if (step == MostFixedSteps) clock.fixedDebt = 0;
    Frame::stepShare = Clamp01(float(clock.fixedDebt / Frame::FixedStep));
    Frame::isFixedStep = false;
    Frame::deltaTime = scaledDelta;
}

}    // namespace

Core::InFrame::InFrame(Phase phase, void (*work)(), int order) {
    auto& list = works[size_t(phase)];
    list.insert(
        std::upper_bound(list.begin(), list.end(), order, [](int value, const Work& other) { return value < other.order; }),
        {work, order});
}

double Frame::RealTime() {
    static const auto start = std::chrono::steady_clock::now();
    return isVirtual ? sums.Get().unscaledTime : std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Frame::Step(float seconds) {
    SceneLoop::Get().ForgetTheDead();
    ++count;
    Do(Phase::Input);
    auto& clock = sums.Get();
    unscaledDeltaTime = seconds;
    deltaTime = seconds * timeScale;
    clock.unscaledTime += seconds;
    unscaledTime = float(clock.unscaledTime);
    exactTime += double(deltaTime);
    time = float(exactTime);
    RoutineLoop::Get().RunFinishedWork();
    SceneLoop::Get().RunStarts();
    Do(Phase::Start);
    RunFixedSteps(deltaTime);
    SceneLoop::Get().RunStarts();
    Do(Phase::Pose);
    SceneLoop::Get().RunUpdates(1);
    SceneLoop::Get().RunInvokes();
    RoutineLoop::Get().RunFrame();
    Do(Phase::Update);
    Do(Phase::Behaviour);
    SceneLoop::Get().RunUpdates(2);
    Do(Phase::LateUpdate);
    SceneLoop::Get().RunDestruction();
    Do(Phase::Destruction);
    Do(Phase::Layout);
    Do(Phase::Cameras);
    Do(Phase::Draw);
    RoutineLoop::Get().RunEndOfFrame();
    Do(Phase::EndOfFrame);
}

void Frame::Run(float seconds) {
    const double end = sums.Get().unscaledTime + seconds;
    while (sums.Get().unscaledTime < end - 1e-4) {
        if (isVirtual && WallClock::IsSet())
            WallClock::Set(WallClock::Ticks() + (long long)(TestStep * DateTime::TicksPerSecond));
        Step(TestStep);
    }
}

// ---- chance

static constexpr unsigned long long FirstSeed = 7;
static Dice shared{FirstSeed};

unsigned long long Dice::Roll() {    // splitmix64
    unsigned long long value = state += 0x9E3779B97F4A7C15ull;
    value = (value ^ value >> 30) * 0xBF58476D1CE4E5B9ull;
    value = (value ^ value >> 27) * 0x94D049BB133111EBull;
    return value ^ value >> 31;
}
int Dice::Roll(int least, int below) {
    if (least == below) return least;
    if (least > below) std::swap(least, below);
    const auto range = (unsigned long long)((long long)below - least);
    return int(least + (long long)((unsigned __int128)Roll() * range >> 64));
}
float Dice::Roll(float least, float most) { return least + (most - least) * float(Roll() >> 40) / float((1 << 24) - 1); }

void Dice::Seed(unsigned long long seed) { shared.state = seed; }
unsigned long long Dice::Next() { return shared.Roll(); }
int Random(int least, int below) { return shared.Roll(least, below); }
float Random(float least, float most) { return shared.Roll(least, most); }

static PerGame<Dice> whims;
static int whimsNow = 0;    // one may lead to another
static void TakeOtherDice() { std::swap(shared.state, whims.Get().state); }
Whim::Whim() {
    if (whimsNow++ > 0) return;
    if (auto& own = whims.Get(); own.state == Dice().state)
        own.state = shared.state + 1;    // not thrown yet: others in each game
    TakeOtherDice();
}
Whim::~Whim() {
    if (--whimsNow == 0) TakeOtherDice();
}

// ---- a new game

static constinit Core::Renewable* used = nullptr;

void Core::Renewable::Enter() {
    isEntered = true;
    next = std::exchange(used, this);
}

void Core::BeginFreshGame() {
    RoutineLoop::Get().FinishWork();    // what is kept at the end reaches the disk
    RoutineLoop::Get().EndAll();
    SceneLoop::Get().Clear(true);
    SceneLoop::Get().ForgetTheDead();
    for (int round = 0; used && round < 10; ++round)    // the end of one may use another again
        for (auto* one = std::exchange(used, nullptr); one;) {
            auto* after = one->next;
            one->isEntered = false;
            Guard([&] { one->Renew(); });
            one = after;
        }
    Frame::time = Frame::deltaTime = Frame::unscaledTime = Frame::unscaledDeltaTime = Frame::fixedTime = Frame::stepShare = 0;
    Frame::exactTime = 0;
    Frame::timeScale = 1;
    Frame::count = 1;
    Dice::Seed(FirstSeed);
    if (Frame::isVirtual) WallClock::Set(DateTime(2026, 5, 1, 10, 0, 0, TimeZone::Utc));
}
