/*
 * Moves the game's clock and runs each frame. Parts of the engine register work per phase through
 * InFrame; Frame::Step advances the time fields and runs the phases between the calls to the scene
 * and the routines. Scaled time also builds a debt that is paid in fixed steps. BeginFreshGame
 * first ends running work, then renews what was used, and resets clock and seed last.
 */
#include "core/SceneLoop.h"
#include "core/Whim.h"

namespace {

struct Work {
    void (*run)();
    int order;
};
// Initialized before any constructor runs, so static InFrame objects can register during start-up
// in whatever order. The size relies on EndOfFrame being the last phase.
constinit std::array<std::vector<Work>, size_t(Phase::EndOfFrame) + 1> works;

PerGame<double> fixedDebt;    // what the fixed steps are behind

void Do(Phase phase) {
    for (auto& work : works[size_t(phase)]) Guard(work.run);
}

/// At high speed a frame would last many fixed steps: beyond this many the rest is dropped.
constexpr int MostFixedSteps = 60;

// A scaled frame of 0.05 s runs two steps and leaves a debt of 0.01, so stepShare becomes 0.5. The
// delta comes by value because Frame::deltaTime is overwritten for the steps and restored from it
// afterwards.
void RunFixedSteps(float scaledDelta) {
    double& debt = fixedDebt.Get();
    debt += scaledDelta;
    Frame::isFixedStep = true;
    Frame::deltaTime = Frame::FixedStep;
    int step = 0;
    // The tolerance lets a step run when rounding leaves the debt a hair short. The debt may then
    // end just below zero, which Clamp01 evens out.
    for (; debt > Frame::FixedStep - 1e-5 && step < MostFixedSteps; ++step) {
        debt -= Frame::FixedStep;
        Frame::fixedTime += Frame::FixedStep;
        SceneLoop::Get().RunUpdates(0);
        Do(Phase::Fixed);
        Do(Phase::Physics);
    }
    if (step == MostFixedSteps) debt = 0;
    Frame::stepShare = Clamp01(float(debt / Frame::FixedStep));
    Frame::isFixedStep = false;
    Frame::deltaTime = scaledDelta;
}

}    // namespace

Core::InFrame::InFrame(Phase phase, void (*work)(), int order) {
    auto& list = works[size_t(phase)];
    // Work of equal order runs as it was registered, because upper_bound inserts behind its
    // equals.
    list.insert(
        std::upper_bound(list.begin(), list.end(), order, [](int value, const Work& other) { return value < other.order; }),
        {work, order});
}

double Frame::RealTime() {
    static const auto start = std::chrono::steady_clock::now();
    return isVirtual ? unscaledTime : std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Frame::Step(float seconds) {
    SceneLoop::Get().ForgetTheDead();
    ++count;
    // Input work sees the new count, but still the times and deltas of the frame before.
    Do(Phase::Input);
    unscaledDeltaTime = seconds;
    deltaTime = seconds * timeScale;
    unscaledTime += seconds;
    time += deltaTime;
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

// Runs whole frames only: 0.1 s takes three of 0.04.
void Frame::Run(float seconds) {
    const double end = unscaledTime + seconds;
    while (unscaledTime < end - 1e-4) {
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
// Equal bounds use up no random number. The high half of the 128-bit product scales the throw to
// the range: for -2 and 3 the range is 5, and a throw of 2^63 gives 2, so the result is 0.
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
// Only the outermost Whim swaps the states, and its end swaps them back, so throws in between do
// not shift the ordinary sequence.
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
    // Each round takes the whole list off first; what enters during Renew waits for the next
    // round.
    for (int round = 0; used && round < 10; ++round)    // the end of one may use another again
        for (auto* one = std::exchange(used, nullptr); one;) {
            // Read before Renew, because entering again overwrites next.
            auto* after = one->next;
            one->isEntered = false;
            Guard([&] { one->Renew(); });
            one = after;
        }
    Frame::time = Frame::unscaledTime = Frame::fixedTime = 0;
    Frame::deltaTime = Frame::unscaledDeltaTime = Frame::stepShare = 0;
    Frame::timeScale = 1;
    Frame::count = 1;
    Dice::Seed(FirstSeed);
    if (Frame::isVirtual) WallClock::Set(DateTime(2026, 5, 1, 10, 0, 0, TimeZone::Utc));
}
