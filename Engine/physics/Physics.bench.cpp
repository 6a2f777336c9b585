#include "Tests/Budget.h"
#include "physics/Physics.h"

namespace {

/// The full town, each object with the box that taps look for, some objects deep.
void Town() {
    Core::BeginFreshGame();
    auto grid = New<Entity>("grid", New<Entity>("island"));
    grid->localRotation = {90, 0, 0};
    for (int i = 0; i < 3000; ++i) {
        auto object = New<Entity>("house", grid);
        object->localPosition = {float(i % 60) * 4, float(i / 60) * 4, 0};
        New<Entity>("input", object)->AddComponent<BoxCollider>()->size = {3, 3, 4};
    }
}

void Tap(benchmark::State& state) {
    Town();
    for (auto _ : state) benchmark::DoNotOptimize(Physics::RaycastAll({{120, 50, 0}, {0, -1, 1}}, 1000));
    Core::BeginFreshGame();
}

}    // namespace

static Budget tapping{"a tap among 3,000 boxes", {.work = Tap, .seconds = 0.0002}};
