// What a building shows while friends work there.
#include "animation/SpineAnimControl.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/links/SceneUnitLinkObject.h"
#include "tweens/ShortcutExtensions.h"
#include "units/ai/UnitTasks.h"
#include "util/TransformEx.h"

namespace {

/// About the link object that holds the tree, unless it says another.
struct WorkTask : BaseStaticObjectAct {
    // Skips the start of BaseStaticObjectAct and goes straight to that of BDAction.
    void OnStart() override { BDAction::OnStart(); }    // it has no figure that could be missing
    // A link set in the tree wins; otherwise the holder's component is looked up anew on each
    // call. The result can be null, so callers test it before use.
    Ref<SceneUnitLinkObject> Link() const {
        return sceneUnitLinkObject ? sceneUnitLinkObject : Holder()->GetComponent<SceneUnitLinkObject>();
    }
    Ref<SkeletonAnimation> BuildingFigure(const string& id) const;
    Ref<SceneUnitLinkObject> sceneUnitLinkObject;
};

/// All who work there and the building itself play their part once; it ends with the last of them.
struct BDWorkPlayAnim : WorkTask {
    void OnActionStart() override;
    // The first name of each pair is played on track 0 and is waited for. The second goes to track
    // 1 beside it and has no say in when the task ends.
    string animationName, animationNameTrack1, animationCellName, animationCellNameTrack1;
private:
    Action<> Part();    // one more to wait for
    void Play(const Ref<SpineEntity>& figure, const string& name, const string& nameTrack1);
    // run numbers the starts, so that a callback of an earlier start can be told from a current
    // one. waiting counts the track 0 animations of this start that have not ended.
    int run = 0, waiting = 0;
};
/// Only figures of the building. It ends with the first of them.
struct BDWorkCellAnim : WorkTask {
    void OnActionStart() override;
    List<string> fadeCellObjsId;
};
// Workers and the listed figures of the building fade together; the end comes by time, not from
// the figures.
struct BDWorkFadeAction : WorkTask {
    void OnActionStart() override;
    FadeInOrOut fadeMode = FadeInOrOut::FadeIn;
    List<string> fadeCellObjsId;
    bool dontFadeUnit = false;
};

/// Something moves each time the first figure tells of an event, until the tree does something else.
struct BDWorkMoveLerp : WorkTask {
    void OnActionStart() override;
    void OnActionEnd() override;
    Ref<Entity> endPos, moveTarget;
    string eventName;
    float t = 0;
private:
    void OnEvent(Ref<SpineEventData> event);
    // Set only between start and end, and null if there was no first worker to listen to.
    Ref<SpineEntity> heard;
};
// Puts moveTarget at targetPos in one step, without a tween.
struct BDWorkSetPosition : WorkTask {
    void OnActionStart() override;
    Ref<Entity> targetPos, moveTarget;
};

}    // namespace

DESCRIBE(WorkTask, BaseStaticObjectAct, sceneUnitLinkObject);
DESCRIBE(BDWorkPlayAnim, WorkTask, animationName, animationNameTrack1, animationCellName, animationCellNameTrack1);
DESCRIBE(BDWorkCellAnim, WorkTask, fadeCellObjsId);
DESCRIBE(BDWorkFadeAction, WorkTask, fadeMode, fadeCellObjsId, dontFadeUnit);
DESCRIBE(BDWorkMoveLerp, WorkTask, endPos, moveTarget, eventName, t);
DESCRIBE(BDWorkSetPosition, WorkTask, targetPos, moveTarget);

// Null when there is no link, or when the link has no building, so that callers can pass over an
// id.
Ref<SkeletonAnimation> WorkTask::BuildingFigure(const string& id) const {
    auto link = Link();
    return link && link->ownerCellObject ? link->ownerCellObject->GetSkAnim(id) : nullptr;
}

// Counts one more animation and hands out the callback that counts it off. With three parts,
// waiting goes 3, 2, 1, 0, and only the last end reports success. The callback keeps the number of
// its start: if own is 1 and run is already 2, it neither lowers the new count nor ends the new
// run.
Action<> BDWorkPlayAnim::Part() {
    ++waiting;
    return {this, [this, own = run] {
        if (own == run && --waiting <= 0) TaskSuccess();
    }};
}
// Part() is called only once the figure is known to have the animation; a figure without it adds
// nothing to waiting, since no end would ever count it off.
void BDWorkPlayAnim::Play(const Ref<SpineEntity>& figure, const string& name, const string& nameTrack1) {
    if (SpineAnimControl::HasSpineAnimation(figure->SkeletonComponent(), nameTrack1)) figure->SetAnimation(1, nameTrack1, false);
    if (SpineAnimControl::HasSpineAnimation(figure->SkeletonComponent(), name)) figure->SetAnimation(0, name, false, Part());
}
void BDWorkPlayAnim::OnActionStart() {
    auto link = Link();
    if (!link || !link->entity->IsActiveInScene()) return;
    // Raised before anything plays, so that the callbacks made below carry the new number and the
    // older ones lose their effect.
    ++run;
    waiting = 0;
    const auto workers = Holder()->FindComponents<WorkAnimation>(true);
    for (auto& worker : workers)
        if (auto figure = worker->skAnimCtl->Controller()) Play(figure, animationName, animationNameTrack1);
    if (auto building = link->ownerCellObject) {
        // A failure here is only logged, and the building's figures still get their animation
        // below.
        if (!Guard([&] { building->SetPartOfBuildingsActive(false); }))
            LogWarning("动画播放异常: {0} {1}", link->entity->name, TransformEx::DebugTransform(Holder()));
        // Without a name for the building only the workers play, and only they are waited for.
        if (!animationCellName.empty())
            for (auto& work : link->cellObjectWorkAnims) {
                if (auto figure = building->GetSkAnim(work->skAnimId))
                    Play(SpineAnimControl::GetOrCreateAnimCtl(figure), animationCellName, animationCellNameTrack1);
                else LogWarning("skAnimCtl为空=> {0} {1}", work->skAnimId, building->Name());
            }
    }
    // No part was handed out, so no callback will come to end the task. If there is neither a
    // worker nor an entry of the building, it is not ended here.
    if (waiting == 0 && (!workers.IsEmpty() || !link->cellObjectWorkAnims.IsEmpty()))
        TaskSuccess();    // nobody knows that motion
}

// Each figure found gets the same callback without a count, unlike in BDWorkPlayAnim, so the
// animation that ends first decides.
void BDWorkCellAnim::OnActionStart() {
    for (auto& id : fadeCellObjsId)
        if (auto figure = BuildingFigure(id))
            SpineAnimControl::GetOrCreateAnimCtl(figure)->SetAnimation(
                0, "act_work", false, {this, &BDWorkCellAnim::TaskSuccess});
}

void BDWorkFadeAction::OnActionStart() {
    // FadeIn runs from 1 down to 0.01, the other mode from 0.01 up to 1.
    const float from = fadeMode == FadeInOrOut::FadeIn ? 1 : 0.01f, to = fadeMode == FadeInOrOut::FadeIn ? 0.01f : 1;
    const auto fade = [&](const Ref<SkeletonAnimation>& figure) {
        SceneBuildLinkModule->SetLinkObjectFade(figure->entity, FadeDuration::Normal, from, to, figure);
    };
    // dontFadeUnit spares the workers only; the listed figures of the building fade either way. A
    // worker without a skeleton is logged, and the rest go on.
    if (auto link = Link(); link && !dontFadeUnit)
        for (auto& worker : link->workAnimations) {
            if (worker->skAnimation) fade(worker->skAnimation);
            else LogError("{0}的骨架不存在", worker->skAnimCtl->SpineTarget() ? worker->skAnimCtl->SpineTarget()->Name() : "");
        }
    for (auto& id : fadeCellObjsId)
        if (auto figure = BuildingFigure(id)) fade(figure);
    // Takes the same duration as the fades and does not ask them, so the task also succeeds when
    // there was nothing to fade.
    SucceedAfter(FadeDuration::Normal);
}

void BDWorkMoveLerp::OnActionStart() {
    auto link = Link();
    // The figure is kept, so that OnActionEnd leaves the very one that was joined here, even if
    // the list of workers has changed by then.
    heard = link && !link->workAnimations.IsEmpty() ? link->workAnimations[0]->skAnimCtl->Controller() : nullptr;
    if (heard) heard->AddAnimationEventListener({this, &BDWorkMoveLerp::OnEvent});
}
void BDWorkMoveLerp::OnActionEnd() {
    // heard is emptied as it is read, so a second end does nothing. The listener is built from the
    // same object and method as in OnActionStart, to match the one added there.
    if (auto figure = std::exchange(heard, nullptr)) figure->RemoveAnimationEventListener({this, &BDWorkMoveLerp::OnEvent});
}
void BDWorkMoveLerp::OnEvent(Ref<SpineEventData> event) {
    // Other events of the figure are ignored. endPos is read anew at each event, so the tween
    // heads for where it is at that moment.
    if (event->eventName == eventName && moveTarget && endPos)
        TweenToShortCutExtensions::TweenMoveTo(moveTarget, t, endPos->localPosition);
}

void BDWorkSetPosition::OnActionStart() {
    if (moveTarget && targetPos) {
        Log("{0} moveFrom=>{1} moveTo=>{2}", moveTarget->name, moveTarget->Position(), targetPos->Position());
        moveTarget->Position(targetPos->Position());
    }
    // Success is reported even if one of the two places is not set, so the tree goes on.
    TaskSuccess();
}
