/*
 * Dresses a friend with the skeleton and skin from his row, and plays motions and fades on that
 * figure. ReloadAnimation finds the component, stores it in animCtl->skAnim, loads the data and
 * then applies the skin; SetHeight and SetFade work on the stored figure. PlayAnimation runs one
 * motion at a time and numbers them in playedAnimations, so that a late end of an older one can't
 * end the newer.
 */
#include "animation/SpineAnimControl.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonAnimation.h"
#include "sound/AudioModule.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/CreatureEffectSystem.h"
#include "units/SceneUnit.h"
#include "units/Umbrella.h"

void SceneUnit::UpdateAnim(const Ref<SkeletonAnimation>& figure, const Ref<SkeletonData>& data) {
    if (!data) return;
    figure->Initialize(false);
    SpineAnimControl::ReloadAnimation(Ref<SkeletonComponent>(figure), data);
}

static Ref<SkeletonData> FigureOf(const SceneUnit& unit) {
    switch (unit.resourcesType) {
    case SceneUnitSpineResourcesType::Work: return SceneUnitCfg::Instance()->GetWorkUnitAni(unit.sceneUnitId);
    case SceneUnitSpineResourcesType::Sport: return SceneUnitCfg::Instance()->GetSportUnitAni(unit.sceneUnitId);
    default: return SceneUnitCfg::Instance()->GetUnitAni(unit.sceneUnitId);
    }
}

Ref<CreatureEffectSystem> SceneUnit::Effects() {
    if (!effects) {
        effects = New<CreatureEffectSystem>();
        effects->Init(this);
    }
    return effects;
}

void SceneUnit::ReloadAnimation() {
    const auto row = SceneUnitVO();
    // A group is left without a figure here, as its members are units that load their own.
    if (!isReloadAnima || !row || HasChildGroup()) return;
    const auto figure = FindComponent<SkeletonAnimation>(true);
    const auto data = FigureOf(*this);
    if (!figure || !data) return Log("{0}  {1} 未找到对应动画:{2}", entity->Path(), sceneUnitId, row->SkeletonRes);
    animCtl->skAnim = figure;    // others ask for it before he has started
    const string& wanted = row->SkinName.empty() ? "default" : row->SkinName;
    figure->Enabled(true);
    // The wanted skin comes after the load, once FindSkin has shown that the data holds it;
    // otherwise the default is kept and the log tells.
    figure->initialSkinName = "default";
    const string about =
        Format("ReloadAnimation: {0} 组件: {1} 骨架动画:{2} 皮肤:{3}", sceneUnitId, figure->Name(), data->path, wanted);
    try {
        UpdateAnim(figure, data);
    } catch (const std::exception& error) { LogError("{0} 错误:{1}", about, error.what()); }
    const bool hasSkin = data->FindSkin(wanted) != nullptr;
    if (!hasSkin) LogError("{0} 不存在该皮肤", about);
    SpineAnimControl::ChangeSkin(Ref<SkeletonComponent>(figure), hasSkin ? wanted : "default");
    if (startFaceDir != FaceDirType::None) LookToPoint(Position() + Vector3(startFaceDir == FaceDirType::Right ? 1 : -1, 0, 0));
    entity->name = Format("{0}({1})", row->SceneUnitName, sceneUnitId);

    Umbrella::Hand(entity, sceneUnitId);

    animCtl->ClearLastBodyAnimation();    // nothing plays on the new figure
    if (IsStarted()) OnCheckDo();
}

void SceneUnit::PlayAnimation(const string& name, const Action<>& onEnd, bool isLoop, bool isSilent) {
    static constexpr float UsualMix = 0.2f;
    // Ends the last motion before onPlayAnimationEnd is overwritten, or its caller would wait for
    // good. If that was a PlayAction, the idle action is set here, ahead of the new motion.
    CheckEndPlayAnimation();
    if (const auto row = SceneUnitVO(); !isSilent && row && name == SpineAnimationName::act_greet && !row->GreetAudioId.empty())
        AudioModule->PlayEffect(row->GreetAudioId, entity);    // an ambience would chirp on for good
    onPlayAnimationEnd = onEnd;
    animCtl->SetDefaultMix(name.starts_with("act_emoji_") ? 0 : UsualMix);
    // A greeting numbered 1 that is cut off by motion 2 may still report its end; 1 differs from
    // 2, so the callback of motion 2 stays untouched.
    const int number = ++playedAnimations;
    animCtl->PlayActionAnimation(name,
        {Weak(this),
            [this, number] {
        if (number != playedAnimations) return;    // the next one has begun, and its user waits now
        animCtl->SetDefaultMix(UsualMix);
        CheckEndPlayAnimation();
    }},
        isLoop);
}
List<Ref<PlayUnitAnimationData>> SceneUnit::GetPlayAnimationMap() const {
    return SceneUnitCfg::Instance()->GetAnimationMap().Where(
        [this](auto& motion) { return animCtl->HasAnimation(motion->animtionName); });
}

void SceneUnit::SetHeight(float height) {
    // Moves the figure's own entity within the friend, so his position on the ground doesn't
    // change.
    if (animCtl->skAnim) animCtl->skAnim->entity->localPosition.y = height;
}
void SceneUnit::SetFade(bool isOut) {
    isFade = isOut;
    const auto figure = animCtl->skAnim;
    // Starts from the present alpha: turned back at 0.4, a fade-out rises from 0.4 to 1 without a
    // jump. Without a skeleton isFade is still set.
    if (figure && figure->skeleton)
        SceneBuildLinkModule->SetLinkObjectFade(entity, FadeDuration::Normal, figure->skeleton->color.a, isOut ? 0 : 1, figure);
}
