/*
 * Shows a friend at work as part of a building and tilts parts of the figure when the animation
 * asks for it. WorkAnimation loads the skeleton, by unitId on awaking or by link bone through
 * SetAnimation, and listens to the controller's events while enabled. RotateStart and RotateEnd
 * move the parts in rotateBones, set their extra angle and let DepthChild turn the pictures anew.
 */
#include "town/links/WorkAnimation.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonAnimation.h"
#include "units/Umbrella.h"

DESCRIBE(DepthChild, BaseObject, (renderItem), HorizontalObjects, rotateOffset);
DESCRIBE(ChangeSpineBoneRotate, Object, depthChild, rotateOffset, originalPos, toPos);
DESCRIBE(WorkAnimation, BaseObject, skAnimCtl, unitId, rotateBones);
DESCRIBE(MonkeyWorkAnimation, WorkAnimation);

// ---- parts that turn

Ref<SortingGroup> DepthChild::SortingGroup() { return GetOrAdd<::SortingGroup>(); }

void DepthChild::Turn(const Ref<Entity>& part, float degrees, const char* prefix) const {
    part->localRotation = {degrees, 0, 0};
    // The part is named after this object: SceneElementGroup-Arm gives Z-Arm or H-Arm, depending
    // on the prefix.
    part->name = Replace(Name(), "SceneElementGroup-", prefix);
}
void DepthChild::UpdateRotate() {
    // With the group off, the turned parts are sorted one by one instead of as a single picture.
    // ResetRotate turns it on again.
    SortingGroup()->Enabled(false);
    // With rotateOffset 0 the lean is 0 - 60 = -60 degrees. The renderItem turns to -60, the
    // horizontal parts to 60, or to 45 when horizontalRotateOffset is 15.
    const float lean = rotateOffset - Vok::BuildRotate;
    if (renderItem) Turn(renderItem, lean, "Z-");
    else LogError("renderItem 渲染物体为空：{0}", entity->Path());
    for (auto& part : HorizontalObjects) {
        if (part) Turn(part, -(lean + horizontalRotateOffset), "H-");
        else LogError("horizontalObject==null {0}", entity->Path());
    }
}
void DepthChild::ResetRotate() {
    if (!renderItem) return LogError("renderItem 渲染物体为空：{0}", entity->Path());
    // Only the angles go back to 0; names given by Turn stay.
    renderItem->localRotation = Vector3(0);
    for (auto& part : HorizontalObjects)
        if (part) part->localRotation = Vector3(0);
    SortingGroup()->Enabled(true);
}

// ---- the friend

void WorkAnimation::OnAwake() {
    BaseObject::OnAwake();
    // A target that is already set wins over a skeleton found among the components. If there is
    // neither, skAnimation stays null and Controller() gives none.
    if (!skAnimCtl->SpineTarget()) skAnimCtl->target = FindComponent<SkeletonAnimation>(true);
    if (skAnimCtl->SpineTarget()) skAnimation = skAnimCtl->SpineTarget()->GetComponent<SkeletonAnimation>();
    InitSkRes();
}
void WorkAnimation::OnEnable() {
    BaseObject::OnEnable();
    if (auto ctl = skAnimCtl->Controller()) ctl->AddAnimationEventListener({Weak(this), &WorkAnimation::OnChangeLayer});
}
void WorkAnimation::OnDisable() {
    BaseObject::OnDisable();
    // Controller() gives none once the figure has gone, which can happen before this object is
    // disabled. The pair has to match the one added in OnEnable.
    if (auto ctl = Controller()) ctl->RemoveAnimationEventListener({Weak(this), &WorkAnimation::OnChangeLayer});
}

void WorkAnimation::InitSkRes() {
    if (unitId.empty() || !skAnimation) return;
    // The data must be in place before Initialize, which builds the skeleton from it.
    skAnimation->skeletonData = SceneUnitCfg::Instance()->GetWorkUnitAni(unitId);
    skAnimation->Initialize();
}

void WorkAnimation::SetAnimation(const Ref<LinkUnitBones>& linkBone) {
    auto ctl = skAnimCtl->Controller();
    auto row = SceneUnitCfg::Instance()->GetData(linkBone->linkSceneUnit);
    // Leaves the figure and isBone as they were when there is no controller or no row for the
    // unit.
    if (!ctl || !row) return;
    isBone = !linkBone->bone.empty();
    if (isBone) {
        // The bone names both folder and file: SkeletonRes Bear with bone Arm loads
        // SceneUnit/Bear/Arm/Arm_SkeletonData.
        ctl->Reset(Load<SkeletonData>(Format("SceneUnit/{0}/{1}/{1}_SkeletonData", row->SkeletonRes, linkBone->bone)));
        if (skAnimation) ++skAnimation->sortingOrder;
    } else ctl->Reset(row->GetUnitAni());
    // Comes after Reset, since a skin belongs to the skeleton that Reset puts in.
    if (!row->SkinName.empty()) ctl->ChangeSkin(row->SkinName);
    Umbrella::Hand(entity, linkBone->linkSceneUnit);
}

void WorkAnimation::OnChangeLayer(Ref<SpineEventData> event) {
    const bool starts = event->eventName == "RotateStart";
    if (!starts && event->eventName != "RotateEnd") return;
    if (rotateBones.IsEmpty()) return LogError("{0}未设置需要旋转的骨骼", skAnimation ? skAnimation->Name() : Name());
    for (auto& bone : rotateBones) {
        // Set before UpdateRotate, which reads it. RotateEnd only takes the extra angle away: the
        // part returns to its usual lean, not to 0 degrees as after ResetRotate.
        bone->depthChild->horizontalRotateOffset = starts ? bone->rotateOffset : 0;
        bone->depthChild->entity->localPosition = starts ? bone->toPos : bone->originalPos;
        bone->depthChild->UpdateRotate();
    }
}
