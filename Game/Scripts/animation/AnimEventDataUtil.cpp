/*
 * Carries out what a motion's events tell: a ShootInject event has its text parsed into pairs of
 * inject and bone, and each pair is shot from that bone's place on the figure; a ChangeSkin event
 * goes straight to the unit's animCtl. Nothing is kept between calls, so the figure and the
 * motion's name travel along in ShotContext.
 */
#include "animation/AnimEventDataUtil.h"
#include "config/settings/InjectCfg.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "scene/injects/BaseInject.h"
#include "units/BaseSceneUnit.h"

DESCRIBE(InjectKeyValueData, BaseKeyData, key, value);

void AnimEventDataUtil::CheckFrameDataEvent(
    const Ref<BaseSceneUnit>& life, const AnimEventData& event, const ShotContext& context) {
    if (event.eventName == SpineEventName::ShootInject)
        TriggerShootInject(life, event.stringValue, {context.figure, event.animation});
    else if (event.eventName == SpineEventName::ChangeSkin) life->animCtl->ChangeSkin(event.stringValue);
}

void AnimEventDataUtil::TriggerShootInject(const Ref<BaseSceneUnit>& life, const string& text, const ShotContext& context) {
    const auto shots = ConfigUtil::ParserToKeyDatas<InjectKeyValueData>(text);
    // One shot with NextFrameShoot makes the whole list wait, so that the shots of one event still
    // go off together.
    const bool isLater = shots.Any([](auto& shot) { return InjectCfg::Instance()->GetData(shot->key)->NextFrameShoot; });
    if (!isLater) return void(ShootInjects(life, shots, context));
    // The life is held weakly over the frame, and the shots are dropped if it is gone.
    BehaviorActionModule::Instance()->NextFrame({Weak(life), [life = Weak(life), shots, context] {
        if (auto there = life.Lock()) ShootInjects(there, shots, context);
    }});
}

List<Ref<BaseInject>> AnimEventDataUtil::ShootInjects(
    const Ref<BaseSceneUnit>& life, const List<Ref<InjectKeyValueData>>& shots, const ShotContext& context) {
    // The result has one place per shot, null where nothing could be shot.
    return shots.Select([&](auto& shot) { return ShootInjectItem(life, shot->value, shot->key, context); });
}

Ref<BaseInject> AnimEventDataUtil::ShootInjectItem(
    const Ref<BaseSceneUnit>& life, string boneName, const string& injectId, const ShotContext& context) {
    if (injectId.empty()) {
        LogError("发射物未配置");
        return nullptr;
    }
    const auto figure = context.figure ? context.figure : Ref<SkeletonAnimation>(life->animCtl->skAnim);
    const auto skeleton = figure ? figure->skeleton : nullptr;
    auto bone = skeleton && !boneName.empty() ? skeleton->FindBone(boneName) : nullptr;
    // boneName is rewritten to the root here, so that GetTargetTransform below is asked for the
    // bone really used.
    if (!bone) bone = skeleton ? skeleton->FindBone(boneName = SpineBoneName::Root) : nullptr;
    if (!bone) return nullptr;
    auto param = New<InjectDataParam>();
    param->owner = life;
    param->shootParent = life->animCtl->GetTargetTransform(boneName);
    param->fromPos = figure->PlaceOf(*bone);
    param->direction = Vector3(float(glm::sign(life->FaceDir())), 0, 0);
    // With FaceDir -1 and fromPos (3, 0, 5), toPos is (2, 0, 5).
    param->toPos = param->fromPos + Vector3(float(life->FaceDir()), 0, 0);
    param->linkAnimationName = context.animation;
    return InjectCreaterUtil::Instance()->ShootInjectByParamObject(injectId, param);
}
