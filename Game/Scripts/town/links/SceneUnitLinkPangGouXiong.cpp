/*
 * Keeps a bear on an endless round: out, show, back, rest, out again. Each leg is started by the
 * end of the one before and hands on the number of the body's motions, while animIndex holds what
 * he carries for the whole round. PlayStartWorkSkAnim does not call the inherited one, so no
 * behaviour tree is started for him.
 */
#include "town/links/SceneUnitLinkPangGouXiong.h"
#include "flow/BehaviorActionModule.h"
#include "town/links/SceneBuildLinkModule.h"

DESCRIBE(SceneUnitLinkPangGouXiong, SceneUnitLinkWorkSkAnim, workstart1, workstart2, workend1, workend2, workidle1, workidle2,
    idle2, idle3, idle4, walkin, walk2, walk3, walk4);

constexpr float Rest = 3;    // seconds at home

void SceneUnitLinkPangGouXiong::OnInit() {
    SceneUnitLinkWorkSkAnim::OnInit();
    // Equal numbers belong to one round: out 1 gives act_workstart2, act_workidle2 and
    // act_workend2, and animIndex 1 gives normal_walk3 with normal_idle3. Reordering one list
    // alone would mix the rounds.
    outAnims = {workstart1, workstart2};
    idleAnims = {workidle1, workidle2};
    backAnims = {workend1, workend2};
    takeAnims = {walk2, walk3, walk4};
    showAnims = {idle2, idle3, idle4};
    animIndex = -1;
}
void SceneUnitLinkPangGouXiong::InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) {
    SceneUnitLinkWorkSkAnim::InitUnit(unitIds, bones);
    if (workAnimations.IsEmpty()) LogError("{0} has no bear", entity->Path());
    else bear = workAnimations[0];
}
void SceneUnitLinkPangGouXiong::OnDestroy() {
    SceneUnitLinkWorkSkAnim::OnDestroy();
    // OnFade tests for this, so an event that comes late finds no bear and does nothing.
    bear = nullptr;
}

/// He fades in at the door as he comes, and out as he goes.
void SceneUnitLinkPangGouXiong::OnFade(Ref<SpineEventData> event) {
    SceneUnitLinkWorkSkAnim::OnFade(event);
    if (event->eventName != "opacitystart" || !bear) return;
    const float from = isFadeIn ? 1.0f : 0.0f;
    SceneBuildLinkModule->SetLinkObjectFade(bear->entity, FadeDuration::Normal, from, 1 - from, bear->skAnimation);
}

// Needs at least two entries in takeAnims; with a single one the loop would not end once index 0
// had been chosen. The starting value -1 leaves the first choice free.
void SceneUnitLinkPangGouXiong::ChooseNoRepeatingIndex() {
    const int last = animIndex;
    while (animIndex == last) animIndex = Random(0, takeAnims.Count());
}

/// Each figure plays two motions; the hands' end counts.
void SceneUnitLinkPangGouXiong::Play(const string& body, const string& hands, const Action<>& ended) const {
    // The callback goes to the first figure that has a controller. If two figures carried it, the
    // next leg would start twice.
    bool isFirst = true;
    for (auto& work : workAnimations)
        if (auto ctl = work->Controller()) {
            ctl->SetAnimation(Body, body, false);
            ctl->SetAnimation(Hands, hands, false, std::exchange(isFirst, false) ? ended : Action<>());
        }
}
void SceneUnitLinkPangGouXiong::PlayStartWorkSkAnim() {
    const int out = Random(0, outAnims.Count());
    ChooseNoRepeatingIndex();
    if (std::exchange(isFirstWorking, false)) {
        isFadeIn = true;
        return Play(backAnims[out], walkin, {Weak(this), &SceneUnitLinkPangGouXiong::StartAgain});
    }
    isFadeIn = false;
    Play(outAnims[out], takeAnims[animIndex], {Weak(this), [this, out] { Show(out); }});
}
void SceneUnitLinkPangGouXiong::Show(int out) {
    Play(idleAnims[out], showAnims[animIndex], {Weak(this), [this, out] { GoBack(out); }});
}
void SceneUnitLinkPangGouXiong::GoBack(int out) {
    isFadeIn = true;
    Play(backAnims[out], takeAnims[animIndex], {Weak(this), &SceneUnitLinkPangGouXiong::StartAgain});
}
void SceneUnitLinkPangGouXiong::StartAgain() {
    const Action<> again{Weak(this), &SceneUnitLinkPangGouXiong::PlayStartWorkSkAnim};
    // A start that is still waiting is dropped first, so that two rounds never run across each
    // other.
    BehaviorActionModule::Instance()->StopWaitDelay(again);
    BehaviorActionModule::Instance()->WaitDelay(Rest, again);
}
