/*
 * Lets objects ride on the bones of a figure, and lets an object steer a bone in turn. The
 * container builds a follower the first time a bone is asked for and hands out the same one
 * afterwards. The override finds its bone once, remembers where it stood then, and writes angle
 * and place back on each update; switching it off puts the whole skeleton into its setup pose.
 */
#include "animation/BoneFollowers.h"
#include "figures/SkeletonGraphic.h"
#include "util/TransformEx.h"

DESCRIBE(BoneFollowerByUpdate, BoneFollower);
DESCRIBE(BoneOverride, BaseObject, (sAni), (uAni), offsetBone, (followTarget));

Ref<Entity> BoneFollowerContainer::GetBone(const string& key) {
    // The table comes first, so a bone found once keeps its object whatever happens to
    // skeletonRenderer later.
    if (auto known = boneFollowers.Get(key)) return known->entity;
    if (!skeletonRenderer) return nullptr;
    if (!boneRoot) boneRoot = skeletonRenderer->entity;
    // Without a skeleton the caller gets the root, not null. Nothing is stored, so a later call
    // can still find the bone.
    if (!skeletonRenderer->skeleton) return LogError("无法获得骨架：{0}", TransformEx::DebugTransform(boneRoot)), boneRoot;
    if (!skeletonRenderer->skeleton->FindBone(key)) return nullptr;
    return (boneFollowers[key] = AddBoneFollower(New<Entity>(key, boneRoot), skeletonRenderer, key))->entity;
}
Ref<BoneFollowerByUpdate> BoneFollowerContainer::AddBoneFollower(
    const Ref<Entity>& object, const Ref<SkeletonComponent>& skeleton, const string& boneName) {
    auto follower = object->AddComponent<BoneFollowerByUpdate>();
    follower->followsScale = true;
    follower->skeleton = skeleton;
    follower->SetBone(boneName);
    return follower;
}

void BoneOverride::OnStart() {
    BaseObject::OnStart();
    Init();
}
void BoneOverride::OnDisable() {
    BaseObject::OnDisable();
    ResetPos();
}
void BoneOverride::Init(const Ref<SkeletonComponent>& skeleton, const string& boneName) {
    offsetBone = boneName;
    iAnim = skeleton;
    if (auto inScene = As<SkeletonAnimation>(skeleton)) sAni = inScene;
    else uAni = As<SkeletonGraphic>(skeleton);
    Init();
}
void BoneOverride::Init() {
    // The flag is set even if no bone turns up: OnStart after the two-argument Init neither
    // searches again nor overwrites boneX and boneY.
    if (std::exchange(isInit, true)) return;
    if (sAni) iAnim = sAni;
    if (uAni) iAnim = uAni;
    bone = iAnim && iAnim->skeleton ? iAnim->skeleton->FindBone(offsetBone) : nullptr;
    if (!bone) return;
    boneX = bone->x;
    boneY = bone->y;
}
void BoneOverride::UpdateBonePoint() {
    if (!bone) return ResetPos();
    if (followTarget) entity->Position(followTarget->Position());
    // fmod keeps the sign, hence the correction below: -90 becomes 270, 450 becomes 90.
    const float angle = std::fmod(entity->localRotation.z, 360.0f);
    bone->rotation = angle < 0 ? angle + 360 : angle;
    bone->x = boneX;
    bone->y = boneY;
}
void BoneOverride::ResetPos() {
    if (iAnim && iAnim->skeleton) iAnim->skeleton->SetBonesToSetupPose();
}
