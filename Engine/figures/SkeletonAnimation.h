#pragma once
#include "figures/SkeletonComponent.h"
#include "graphics/Renderer.h"

struct SkeletonGhost;

/// A figure that stands in the scene.
struct SkeletonAnimation : Renderer, SkeletonComponent {
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Draw(DrawList& list, const Brush& brush) override;
    const Component& Self() const override { return *this; }

    /// Plays on track 0 with `loop`. The same name again changes nothing, an empty one clears the track, an unknown one
    /// is passed over.
    void AnimationName(const string& name);
    const string& AnimationName() const { return animationName; }
    string animationName;
    bool loop = true;

    bool drawsItself = true;    // off: somebody else shows its pictures
    float lodMag = 1;           // kept for the settings that write them
    bool isDisable = false;

protected:
    void Begin() override;
    void MeshChanged() override { Redraw(); }
    friend struct SkeletonGhost;
    Ref<SkeletonGhost> ghost;
};

/// Fading copies that a figure leaves behind while this is on.
struct SkeletonGhost : Component {
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void Draw(DrawList& list, const Brush& brush) const;

    Color color;
    float fadeTime = 0.3f;
private:
    struct Copy {
        std::vector<Skeleton::Piece> pieces;
        Matrix4 place;
        double time;
    };
    Ref<SkeletonAnimation> figure;
    std::deque<Copy> copies;
};

/// Moves its object with a bone of a figure.
struct BoneFollower : Component {
    void OnEnable() override;
    void LateUpdate() override;
    /// False when the figure has no such bone; then it stays where it is.
    bool SetBone(const string& name);
    void Follow();    // now

    Ref<SkeletonComponent> skeleton;    // none: the nearest above
    string boneName;
    bool followsRotation = true;
    bool followsScale = false;    // with the bone's own scale
private:
    Ref<SkeletonBone> bone;
    Ref<Skeleton> boneOwner;
};
