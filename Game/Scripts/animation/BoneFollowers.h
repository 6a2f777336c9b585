#pragma once
#include "figures/SkeletonAnimation.h"
#include "ui/BaseObject.h"

struct SkeletonGraphic;

/// Moves its object with a bone, before the rest of the frame asks where it is.
struct BoneFollowerByUpdate : BoneFollower {
    void Update() override { Follow(); }
    void LateUpdate() override {}
    void InitBone() { Follow(); }
};

/// Objects that move with the bones of a figure: one for each bone that somebody has asked for.
struct BoneFollowerContainer : Object {
    /// None when the figure has no such bone.
    Ref<Entity> GetBone(const string& key);
    static Ref<BoneFollowerByUpdate> AddBoneFollower(
        const Ref<Entity>& object, const Ref<SkeletonComponent>& skeleton, const string& boneName);

    Ref<SkeletonAnimation> skeletonRenderer;
    Ref<Entity> boneRoot;
private:
    Dictionary<string, Ref<BoneFollowerByUpdate>> boneFollowers;
};

/// Turns a bone as its own object is turned, and holds it where it was, as long as this is on.
struct BoneOverride : BaseObject {
    void OnStart() override;
    void OnDisable() override;
    void Update() override { UpdateBonePoint(); }
    void Init(const Ref<SkeletonComponent>& skeleton, const string& boneName);
    void Init();
    void SetPosition(Vector2 position) { entity->Position({position, 0}); }
    void UpdateBonePoint();
    void ResetPos();

    Ref<SkeletonAnimation> sAni;
    Ref<SkeletonGraphic> uAni;
    Ref<SkeletonComponent> iAnim;    // the one in use
    string offsetBone;
    Ref<SkeletonBone> bone;
    Ref<Entity> followTarget;    // this object goes where that one is
private:
    float boneX = 0, boneY = 0;
    bool isInit = false;
};
