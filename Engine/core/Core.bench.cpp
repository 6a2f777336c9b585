/*
 * Measures three costs: a save record turned into JSON and back, a frame with 10,000 components,
 * and a frame with 1,000 waiting routines. Each Budget names the function to time; the first two
 * also name a rival in plain C++ that does comparable work, the third a number of seconds. What a
 * benchmark builds before its loop over state is not timed.
 */
#include "Tests/Budget.h"
#include <nlohmann/json.hpp>

namespace {

// ---- a save record

struct Slot : Object {
    string item;
    int count = 0;
    float progress = 0;
    bool isDone = false;
};
struct Store : Object {
    string owner;
    int level = 0;
    List<Ref<Slot>> slots;
    Dictionary<string, int> stock;
};

struct PlainSlot {
    string item;
    int count = 0;
    float progress = 0;
    bool isDone = false;
};
struct PlainStore {
    string owner;
    int level = 0;
    std::vector<PlainSlot> slots;
    std::map<string, int> stock;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(PlainSlot, item, count, progress, isDone)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(PlainStore, owner, level, slots, stock)

void SaveAndLoad(benchmark::State& state) {
    auto store = New<Store>();
    store->owner = "潮栖岛";
    for (int i = 0; i < 200; ++i) {
        auto slot = store->slots.Add(New<Slot>());
        slot->item = Text(1000 + i);
        slot->progress = float(i) * 0.25f;
        store->stock[slot->item] = i;
    }
    for (auto _ : state) benchmark::DoNotOptimize(FromJson<Ref<Store>>(ToJson(store)));
}

void SaveAndLoadPlain(benchmark::State& state) {
    PlainStore store{"潮栖岛", 0, {}, {}};
    // The same 200 slots as in SaveAndLoad. Keys run from 1000 to 1199, all of four digits, so the
    // sorted map and the order of insertion agree.
    for (int i = 0; i < 200; ++i) {
        store.slots.push_back({std::to_string(1000 + i), 0, float(i) * 0.25f, false});
        store.stock[std::to_string(1000 + i)] = i;
    }
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::json::parse(nlohmann::json(store).dump()).get<PlainStore>());
}

// ---- updates

struct Walker : Component {
    void Update() override { place += Frame::deltaTime; }
    float place = 0;
};

void UpdateComponents(benchmark::State& state) {
    Core::BeginFreshGame();
    for (int i = 0; i < 10'000; ++i) New<Entity>()->AddComponent<Walker>();
    // One step ahead of the loop, so that what the first frame does for new components isn't
    // timed.
    Frame::Step();
    for (auto _ : state) Frame::Step(0.001f);
    Core::BeginFreshGame();
}

struct PlainWalker {
    virtual ~PlainWalker() = default;
    virtual void Update() { place += Frame::deltaTime; }
    // With 8-byte pointers and a Walker of 64 bytes this is 48: 8 for the virtual table pointer,
    // 48 here, 4 for place and 4 of padding make 64 again.
    char otherFields[sizeof(Walker) - 2 * sizeof(void*)];    // both fill the same memory
    float place = 0;
};

void CallPlainOnes(benchmark::State& state) {
    std::vector<std::unique_ptr<PlainWalker>> walkers;
    for (int i = 0; i < 10'000; ++i) walkers.push_back(std::make_unique<PlainWalker>());
    for (auto _ : state)
        for (auto& walker : walkers) walker->Update();
}

// ---- routines

struct Waiter : Component {
    Routine Wait() {
        // Does nothing between two waits, so the time goes into resuming and waiting.
        for (;;) co_await NextFrame();
    }
};

void WaitingRoutines(benchmark::State& state) {
    Core::BeginFreshGame();
    auto waiter = New<Entity>()->AddComponent<Waiter>();
    for (int i = 0; i < 1000; ++i) waiter->StartRoutine(waiter->Wait());
    for (auto _ : state) Frame::Step(0.001f);
    Core::BeginFreshGame();
}

}    // namespace

DESCRIBE(Slot, Object, item, count, progress, isDone);
DESCRIBE(Store, Object, owner, level, slots, stock);

static Budget json{"save record to JSON and back", {.work = SaveAndLoad, .rival = SaveAndLoadPlain, .times = 3}};
static Budget updates{"10,000 components with an update hook", {.work = UpdateComponents, .rival = CallPlainOnes, .times = 0.5}};
// Spread over 1,000 routines, 0.00012 seconds is 120 nanoseconds for each.
static Budget routines{"1,000 routines that wait for the next frame", {.work = WaitingRoutines, .seconds = 0.00012}};
