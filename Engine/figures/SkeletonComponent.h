#pragma once
#include "figures/AnimationState.h"

/// What a figure in the scene and one in a window have in common.
struct SkeletonComponent {
    virtual ~SkeletonComponent() = default;
    virtual const Component& Self() const = 0;
    virtual float Unit() const { return 1; }    // of the figure, in those of its object

    /// A new state and pose from skeletonData. Without `overwrites` only if there is none yet.
    void Initialize(bool overwrites = true);
    void Advance(float seconds);                        // times timeScale; 0 shows the pose at once
    void UpdateMesh();                                  // shows what code did to the bones since then
    Vector3 PlaceOf(const SkeletonBone& bone) const;    // in the world

    Ref<SkeletonData> skeletonData;    // another one counts from the next Initialize on
    string initialSkinName;            // none: "default"
    float timeScale = 1;

    Ref<AnimationState> state;    // both are none without data
    Ref<Skeleton> skeleton;
    Action<> onRebuild;        // state and skeleton are new: whoever listened to the old ones begins again
    Action<> onMeshUpdated;    // each frame, just before it is drawn

protected:
    virtual void Begin() = 0;    // plays what it plays at first
    virtual void MeshChanged() = 0;
    void Enter();    // into the frame
    void Leave();
};
