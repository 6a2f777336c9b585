#include "Tests/Budget.h"
#include "figures/SkeletonAnimation.h"

namespace {

/// One friend moves on by a frame, fades between two motions, and is posed for the drawing.
void PoseAFriend(benchmark::State& state) {
    Core::BeginFreshGame();
    auto data = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
    auto motions = New<AnimationState>(data);
    auto skeleton = New<Skeleton>(data);
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % 30 == 0) motions->Set(0, frame % 60 < 30 ? "normal_walk" : "normal_idle", true);
        motions->Advance(0.016f);
        motions->Apply(*skeleton);
        skeleton->UpdateWorld();
        motions->Tell(nullptr);
        benchmark::DoNotOptimize(skeleton->Pieces().data());
    }
    Core::BeginFreshGame();
}

}    // namespace

static Budget posing{"a friend posed for a frame", {.work = PoseAFriend, .seconds = 0.0000007}};
