#pragma once
#include "animation/SpineAnimControl.h"
#include "util/InstanceContainer.h"

struct LinkUnitBones;
struct SortingGroup;

/// How standing pictures lean towards the camera, in degrees.
struct Vok {
    static constexpr int BuildRotate = 60;
};

/// A part of a figure that lies flat or stands, whichever its motion needs.
struct DepthChild : BaseObject {
    void UpdateRotate();
    void ResetRotate();
    Ref<::SortingGroup> SortingGroup();

    Ref<Entity> renderItem;
    List<Ref<Entity>> HorizontalObjects;    // turned the other way
    float rotateOffset = 0, horizontalRotateOffset = 0;
private:
    void Turn(const Ref<Entity>& part, float degrees, const char* prefix) const;
};
struct ChangeSpineBoneRotate : Object {
    Ref<DepthChild> depthChild;
    float rotateOffset = 0;
    Vector3 originalPos{0}, toPos{0};    // before the turn, and during it
};

/// A friend at work, as a part of the building: the friend who walks about is hidden meanwhile.
struct WorkAnimation : BaseObject {
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    virtual void SetAnimation(const Ref<LinkUnitBones>& linkBone);
    void InitSkRes();    // the work figure of unitId
    void OnChangeLayer(Ref<SpineEventData> event);

    Ref<SpineEntity> Controller() const {
        return skAnimation ? skAnimCtl->Controller() : nullptr;
    }    // none when its figure has gone
    Ref<SkAnimData> skAnimCtl = New<SkAnimData>();
    Ref<SkeletonAnimation> skAnimation;
    bool isBone = false;    // it shows a single part, not the whole friend
    string unitId;
    List<Ref<ChangeSpineBoneRotate>> rotateBones;
};
struct MonkeyWorkAnimation : WorkAnimation {};

struct WorkAnimatioIC : InstanceContainer<WorkAnimation, Ref<LinkUnitBones>> {
    void OnSetData(Ref<WorkAnimation> item, Ref<LinkUnitBones> data) override { item->SetAnimation(data); }
};
