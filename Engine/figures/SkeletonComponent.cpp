/*
 * Drives all figures that have entered: the Pose phase advances their animations, and the Layout
 * phase computes the bones again, so that changes made by code in between are shown. Initialize
 * makes state and skeleton together; without them both steps do nothing.
 */
#include "figures/SkeletonComponent.h"

static PerGame<List<Ref<SkeletonComponent>>> figures;

template <class F> static void ForEach(F work) {
    // Goes through a copy of the list, since the work may make figures enter or leave.
    for (auto& figure : List(figures.Get()))
        if (figure->Self().IsActiveAndEnabled()) Guard([&] { work(*figure); });
}
static const Core::InFrame posing(
    Phase::Pose, [] { ForEach([](SkeletonComponent& figure) { figure.Advance(Frame::deltaTime); }); });
static const Core::InFrame meshes(Phase::Layout, [] { ForEach([](SkeletonComponent& figure) { figure.UpdateMesh(); }); }, 100);

void SkeletonComponent::Enter() { figures.Get().AddOnce(this); }
void SkeletonComponent::Leave() { figures.Get().Remove(this); }

void SkeletonComponent::Initialize(bool overwrites) {
    if (state && !overwrites) return;
    state = nullptr;
    skeleton = nullptr;
    if (skeletonData) {
        state = New<AnimationState>(skeletonData);
        skeleton = New<Skeleton>(skeletonData);
        if (!initialSkinName.empty()) skeleton->SetSkin(initialSkinName);
        // Last, because it may call Advance, which needs both state and skeleton.
        Begin();
    }
    MeshChanged();
    onRebuild.CallGuarded();
}

void SkeletonComponent::Advance(float seconds) {
    if (!state) return;
    state->Advance(seconds * timeScale);
    state->Apply(*skeleton);
    skeleton->UpdateWorld();
    // After UpdateWorld, so whoever is told finds the bones where this pose puts them.
    state->Tell(Self().entity);
}

void SkeletonComponent::UpdateMesh() {
    if (!skeleton) return;
    skeleton->UpdateWorld();
    MeshChanged();
    onMeshUpdated.CallGuarded();
}

Vector3 SkeletonComponent::PlaceOf(const SkeletonBone& bone) const {
    return Self().entity->ToWorld({bone.WorldPlace() * Unit(), 0});
}
