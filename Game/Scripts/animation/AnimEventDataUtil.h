#pragma once
#include "config/ConfigUtil.h"

struct AnimEventData;
struct BaseInject;
struct BaseSceneUnit;
struct SkeletonAnimation;

/// What figures tell in the middle of a motion.
NAMES(SpineEventName, ShootInject, (OpacityStart, "opacitystart"), (OpacityEnd, "opacityend"), RotateStart, RotateEnd, ChangeSkin,
    MoveStart, MoveEnd);

/// "Heart#hand_L": what is set off, and at which bone.
struct InjectKeyValueData : BaseKeyData {
    string key, value;
};

/// Which figure shoots, if not the friend's own, and in which motion.
struct ShotContext {
    Ref<SkeletonAnimation> figure;
    string animation;
};

/// Does what the animators have written into a motion: something flies off, a skin changes.
struct AnimEventDataUtil {
    static void CheckFrameDataEvent(const Ref<BaseSceneUnit>& life, const AnimEventData& event, const ShotContext& context = {});
    static void TriggerShootInject(const Ref<BaseSceneUnit>& life, const string& shots, const ShotContext& context = {});
    static List<Ref<BaseInject>> ShootInjects(
        const Ref<BaseSceneUnit>& life, const List<Ref<InjectKeyValueData>>& shots, const ShotContext& context = {});
    static Ref<BaseInject> ShootInjectItem(
        const Ref<BaseSceneUnit>& life, string boneName, const string& injectId, const ShotContext& context = {});
};
