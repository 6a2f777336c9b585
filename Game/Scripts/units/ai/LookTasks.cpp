// What figures play, say and look like.
#include "config/units/SceneUnitCfg.h"
#include "animation/BaseAnimationSystem.h"
#include "animation/SpineAnimControl.h"
#include "scene/CameraModule.h"
#include "scene/EveningPartyModule.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "units/MessageModule.h"
#include "units/UnitModule.h"
#include "units/ai/UnitTasks.h"

namespace {

/// Something that a friend plays once. It is over at its end, also when another motion has cut it short.
struct OncePlayed : BaseStaticObjectAct {
protected:
    // A second way to the end, in case the motion's own callback doesn't come. A motion of 1.5
    // seconds succeeds after 1.7 at the latest; one without a length sets no timer and leaves the
    // end to the callback.
    void EndWith(const string& motion) {
        auto unit = SceneUnit();
        if (const float seconds = unit ? unit->animCtl->GetAnimDuration(motion) : 0; seconds > 0) SucceedAfter(seconds + 0.2f);
    }
    /// Of this time: the next motion also tells those whose motion was cut short long ago.
    Action<> Ended() {
        // The lambda keeps the number that was current when it was made. If the node has started
        // again since, own is 1 and time is 2, and the late call does nothing.
        return {Weak(this), [this, own = ++time] {
            if (own == time) TaskSuccess();
        }};
    }
private:
    int time = 0;
};

struct BDAIPlayAnimationAction : OncePlayed {
    void OnActionStart() override;
    string OnCheckNodeComment() const override { return "播放动画 ==> " + animationName; }
    string animationName;
    // nowComplete is asked first, so with both set the node is done at once and the motion still
    // loops.
    bool nowComplete = false, loop = false;
    float duration = 0;                     // after which a loop counts as done; it goes on
    bool playBySpineAnimControl = false;    // over whatever the figure does
    bool isSilent = false;                  // a greeting that is only waved
private:
    void Play(const Action<>& ended);
};

/// One of its special ones, and none twice before all were shown.
struct BDAIPlayRandomAnim : OncePlayed {
    void OnActionStart() override;
    // The last entry is the one shown most recently; the next round relies on that order.
    List<string> playedAnims;
};

/// Back to plain idling.
struct BDAIClearAnimationAction : BaseStaticObjectAct {
    void OnActionStart() override;
    Shared<bool> setDefaultSkin;
};

/// From now on it walks, or idles, in another way; without a name as ever.
struct BDOverwriteDefaultAnim : BaseStaticObjectAct {
    // Goes straight to BDAction's start, past BaseStaticObjectAct. OnActionStart then copes by
    // itself with a tree that has no figure.
    void OnStart() override { BDAction::OnStart(); }
    void OnActionStart() override;
    AvatarActionType avatarActionType = AvatarActionType::None;
    string animName;
    // The leading colons are needed: inside these nodes plain SceneUnit is the method that yields
    // the tree's figure.
    Ref<::SceneUnit> sceneUnit;    // if the tree has no figure of its own
};
struct BDAISetOverwriteAni : BaseBDAIConditional {
    void OnActionStart() override;
    AvatarActionType actionType = AvatarActionType::None;
    string animName;
    // Stronger than animName, which is then ignored.
    bool resetAni = false;
};

struct BDProhibitPlayMeetAnim : BaseStaticObjectAct {
    void OnActionStart() override;
    bool isProhibit = false;
};
struct BDReloadAnimationByResourcesType : BaseStaticObjectAct {
    void OnActionStart() override;
    SceneUnitSpineResourcesType resourcesType = SceneUnitSpineResourcesType::Scene;
};
struct BDAIFadeAction : BaseStaticObjectAct {
    void OnActionStart() override;
    FadeInOrOut fadeMode = FadeInOrOut::FadeIn;
};
struct BDAIClearInjects : BaseStaticObjectAct {
    void OnActionStart() override;
};
struct BDAISetClickAble : BaseStaticObjectAct {
    void OnActionStart() override;
    Shared<bool> unClickAble;
};

struct BDStaticObjectTalk : BaseBDStaticObjectTalk {
    // Just a default: waitTime is among the described fields of the base, so a tree can set
    // another.
    BDStaticObjectTalk() { waitTime = 3; }
    string TalkMessageId() const override { return talkMessage; }
    string talkMessage;
};
/// A friend says something, wherever he is.
struct BDSceneUnitTalk : BDAction, ModuleControl {
    void OnActionStart() override;
    Shared<string> sceneUnitId;
    string talkMessage;
};

}    // namespace

DESCRIBE(
    BDAIPlayAnimationAction, BaseStaticObjectAct, animationName, nowComplete, loop, duration, playBySpineAnimControl, isSilent);
// playedAnims is not listed, as it is the node's memory and no setting.
DESCRIBE(BDAIPlayRandomAnim, BaseStaticObjectAct);
DESCRIBE(BDAIClearAnimationAction, BaseStaticObjectAct, setDefaultSkin);
DESCRIBE(BDOverwriteDefaultAnim, BaseStaticObjectAct, avatarActionType, animName, sceneUnit);
DESCRIBE(BDAISetOverwriteAni, BaseBDAIConditional, actionType, animName, resetAni);
DESCRIBE(BDProhibitPlayMeetAnim, BaseStaticObjectAct, isProhibit);
DESCRIBE(BDReloadAnimationByResourcesType, BaseStaticObjectAct, resourcesType);
DESCRIBE(BDAIFadeAction, BaseStaticObjectAct, fadeMode);
DESCRIBE(BDAIClearInjects, BaseStaticObjectAct);
DESCRIBE(BDAISetClickAble, BaseStaticObjectAct, unClickAble);
DESCRIBE(BaseBDStaticObjectTalk, BaseStaticObjectAct, waitTime, forceShow);
DESCRIBE(BDStaticObjectTalk, BaseBDStaticObjectTalk, talkMessage);
DESCRIBE(BDSceneUnitTalk, BDAction, sceneUnitId, talkMessage);

// ---- motions

void BDAIPlayAnimationAction::OnActionStart() {
    if (!Target()) return;
    // A motion that nobody waits for gets an empty action. Otherwise Ended and the timer of
    // EndWith are both set, and whichever comes first ends the node.
    Play(nowComplete || loop ? Action<>() : Ended());
    if (nowComplete) TaskSuccess();
    else if (loop) SucceedAfter(duration);
    else EndWith(animationName);
}
void BDAIPlayAnimationAction::Play(const Action<>& ended) {
    auto unit = SceneUnit();
    // A target that is no SceneUnit has no animCtl to ask, so it plays through its own
    // PlayAnimation, and playBySpineAnimControl and isSilent have no effect on it.
    if (!unit) return Target()->PlayAnimation(animationName, ended, loop);
    if (!playBySpineAnimControl) return unit->PlayAnimation(animationName, ended, loop, isSilent);
    const Ref<SkeletonAnimation> figure = unit->animCtl->skAnim;
    // The callback holds the figure weakly, so a pending motion doesn't keep it alive. It clears
    // the tracks before it reports the end, so that what the tree starts next isn't wiped out by
    // it.
    SpineAnimControl::PlayAnimation(
        figure, PlayAniTrackIndex::Action, animationName, loop, {Weak(figure), [figure = Weak(figure), ended] {
        SpineAnimControl::ClearTracks(figure.Lock());
        ended();
    }});
}

/// Nobody else is doing just that at the moment. What two friends have from the same file is one and the same motion.
static bool IsAlone(const SceneUnit& unit, const string& name) {
    // Gives null for a friend whose figure or animation state isn't there; he then counts as doing
    // nothing.
    const auto motion = [](const SceneUnit& who) {
        return who.animCtl->skAnim && who.animCtl->skAnim->state ? who.animCtl->skAnim->state->Current(PlayAniTrackIndex::Default)
                                                                 : nullptr;
    };
    const auto own = unit.animCtl->skAnim ? unit.animCtl->skAnim->skeletonData->FindAnimation(name) : nullptr;
    return !ModuleControl::UnitModule->SceneUnits.Any([&](auto& other) {
        const auto played = other && other.pointer != &unit && other->IsActiveAndEnabled() ? motion(*other) : nullptr;
        // Motions are compared by address and not by name, so one of the same name from another
        // file doesn't count.
        return played && played->animation == own;
    });
}
void BDAIPlayRandomAnim::OnActionStart() {
    auto unit = SceneUnit();
    if (!unit) return;
    const List<string> special = unit->SceneUnitVO()->SpecialAnims;
    if (special.IsEmpty()) return;
    // A round is over when as many were played as there are. After A, B and C just C is kept, so
    // the next draw is between A and B. A single motion has to be forgotten altogether, or nothing
    // would be left to draw.
    if (playedAnims.Count() >= special.Count())
        playedAnims = special.Count() > 1 ? List{playedAnims.Last()} : List<string>();    // never one twice in a row
    const auto fresh = special.Where([this](auto& name) { return !playedAnims.Contains(name); });
    // A wish and not a condition: if others are busy with all the fresh ones, the draw falls back
    // to fresh.
    auto choice = fresh.Where([&](auto& name) { return IsAlone(*unit, name); });
    if (choice.IsEmpty()) choice = fresh;
    const string chosen = choice[Random(0, choice.Count())];
    // Noted before it plays, so a motion that is cut short has had its turn too.
    playedAnims.Add(chosen);
    EndWith(chosen);
    unit->PlayAnimation(chosen, Ended(), false);
}

void BDAIClearAnimationAction::OnActionStart() {
    auto unit = SceneUnit();
    if (!unit) return;
    auto& motions = unit->animCtl;
    // The order matters: what still plays is cleared and the figure reloaded before it is told to
    // idle, or the reload would undo the idling. The skin comes last for the same reason.
    SpineAnimControl::ClearTracks(motions->skAnim);
    SpineAnimControl::ReloadAnimation(motions->skAnim);
    motions->ForceSetAnimaion = true;
    motions->SetAction(AvatarActionType::Idle);
    if (setDefaultSkin) SpineAnimControl::ChangeSkin(motions->skAnim, "default");
    TaskSuccess();
}

void BDOverwriteDefaultAnim::OnActionStart() {
    // The tree's own figure goes first; the field counts only when there is none.
    auto unit = SceneUnit() ? SceneUnit() : sceneUnit;
    if (!unit) {
        LogError("没有找到目标或场景单位,{0}", OnCheckNodeComment());
        return TaskFailure();
    }
    unit->SetOverwriteAnimation(avatarActionType, animName);
    TaskSuccess();
}
void BDAISetOverwriteAni::OnActionStart() {
    // An empty name takes the other way of moving back, just as in BDOverwriteDefaultAnim.
    if (auto unit = SceneUnit()) unit->SetOverwriteAnimation(actionType, resetAni ? string() : animName);
}

// ---- looks

void BDProhibitPlayMeetAnim::OnActionStart() {
    auto unit = SceneUnit();
    if (!unit) return;
    // The setting is turned round: a node without isProhibit set allows the greeting again.
    unit->canPlayMeetAnim = !isProhibit;
    TaskSuccess();
}
void BDReloadAnimationByResourcesType::OnActionStart() {
    auto unit = SceneUnit();
    if (!unit) return;
    // Set before the reload, which takes no argument and so has to find the new type on the unit.
    unit->resourcesType = resourcesType;
    unit->ReloadAnimation();
    TaskSuccess();
}
void BDAIFadeAction::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    // A target without this component doesn't fade, but the node still takes its usual time and
    // succeeds.
    if (auto unit = figure->GetComponent<::SceneUnit>()) unit->SetFade(fadeMode == FadeInOrOut::FadeIn);
    SucceedAfter(FadeDuration::Normal);
}
void BDAIClearInjects::OnActionStart() {
    auto figure = Target();
    if (!figure) return;
    figure->ClearInjects();
    TaskSuccess();
}
void BDAISetClickAble::OnActionStart() {
    // Succeeds without a figure as well, unlike its neighbours, so a seq goes on past it.
    if (auto unit = SceneUnit()) unit->unClickable = unClickAble;
    TaskSuccess();
}

// ---- words

void BaseBDStaticObjectTalk::OnActionStart() {
    // Asked before the target, so that the tree gets a failure at once and can turn to something
    // else.
    if (CameraModule->IsRemoteDisplay() || EveningPartyModule->GetIsInRestState()) return TaskFailure();
    auto figure = Target();
    if (!figure) return;
    MessageModule->ShowTalk(figure, TalkMessageId(), waitTime, forceShow);
    // There are three endings. With 3 the node succeeds after three seconds; with 0 it succeeds at
    // once, unless StaysOpen holds, and then it gives no result here and the talk stays until the
    // node is ended.
    if (waitTime > 0) SucceedAfter(waitTime);
    else if (!StaysOpen()) TaskSuccess();
}
void BaseBDStaticObjectTalk::OnActionEnd() {
    // Takes down just the talk that stays open. The others were given their waitTime in ShowTalk.
    if (auto figure = Target(); figure && StaysOpen()) MessageModule->HideTalk(figure);
}

void BDSceneUnitTalk::OnActionStart() {
    // The friend is found by his id, so the tree needs no target. The node doesn't wait for the
    // words to go away.
    MessageModule->ShowSceneUnitTalk(sceneUnitId, talkMessage);
    TaskSuccess();
}
