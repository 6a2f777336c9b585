/*
 * Turns a tap into a speech bubble or a motion, and makes two friends who look opposite ways greet
 * each other. ClickSceneUnit filters and counts taps, then restarts a behaviour tree, which picks
 * among the Trigger methods; the first two return false to hand the tap on. Lines drawn from lists
 * pass through NewsOf, with one tally for all friends. Meetings start from CheckIsMeet and hold
 * both friends through prohibitInteraction, the same flag that blocks taps, until Meet lets them
 * go.
 */
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "behaviour/BehaviorTree.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/DialogueCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "physics/Physics.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "scene/ClimateModule.h"
#include "scene/EveningPartyModule.h"
#include "script/Diary.h"
#include "tasks/TaskModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "units/ai/AIDirectorTree.h"
#include "util/ListEx.h"

// ---- taps

void SceneUnit::ClickSceneUnit() {
    static constexpr float Pause = 1;
    if (unClickable || (prohibitInteraction && !EveningPartyModule->GetIsInRestState())) return;
    // A tap that comes too early leaves lastClickTime alone, so quick tapping can't put off the
    // next answer: with taps at 0, 0.5 and 1.1 seconds the last one counts.
    if (lastClickTime && Frame::time - *lastClickTime < Pause) return;
    lastClickTime = Frame::time;
    OnAIMoveStop();
    // Runs 1, 2, 3, 1 with a maxClickCount of 3; after ResetClickCount the round begins at 1
    // again.
    currentClickCount = currentClickCount % maxClickCount + 1;
    PlayClickAction();
    GameStatisticsModule->AddNumber(GameStatisticsKey::Interaction, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Interaction, {EventActionType::Statistics});
}
void SceneUnit::PlayClickAction() {
    if (!clickBehaviorTree) {
        clickBehaviorTree = entity->AddComponent<BehaviorTree>();
        clickBehaviorTree->startWhenEnabled = false;
        clickBehaviorTree->External(Load<ExternalBehavior>("AI/_ClickAnimal"));
        clickBehaviorTree->SetVariable("Target", Ref<StaticObject>(this));
    }
    // Switching it off first makes a tree that is still busy with the last tap begin anew.
    clickBehaviorTree->DisableBehavior();
    clickBehaviorTree->EnableBehavior();
}

/// One by lot. What has been said comes again only when all has been.
static string NewsOf(const List<string>& lines) {
    static PerGame<Dictionary<string, int>> said;
    const auto times = [](auto& line) { return said->Get(line); };
    // The list must not be empty, since the least element is dereferenced; both callers check
    // that. With tallies 1, 0, 0 the least is 0 and the lot falls between the last two. Once all
    // stand at 1, each may come again.
    const int least = times(*std::ranges::min_element(lines, {}, times));
    const string line = ListEx::GetRandom(lines.Where([&](auto& one) { return times(one) == least; }));
    ++said.Get()[line];
    return line;
}
void SceneUnit::Say(const List<string>& talks, const string& missing) {
    static constexpr float Seconds = 3;
    if (talks.IsEmpty()) return ShowTalkLC(Seconds, missing);
    const string talk = NewsOf(talks);
    Diary::Note("talk", talk);
    ShowTalk(talk, Seconds);
}

bool SceneUnit::WaitsForHello() const {
    return AnimalModule->CheckIsUnlockAnimal(sceneUnitId) &&
           PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshDailyAnimalInteraction, sceneUnitId);
}
bool SceneUnit::TriggerFirstClickAction() {
    if (!WaitsForHello()) return false;
    // Spends the greeting that WaitsForHello asks for, so that later taps pass on to the other
    // answers.
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::RefreshDailyAnimalInteraction, sceneUnitId);
    AnimalModule->AddFavorability(sceneUnitId, AnimData::GetAnimalGlobalData()->IncreaseFavorability_FirstInteraction);
    PlayMeetAnim();
    const string hello = "Hello_" + sceneUnitId + "_1";    // the first time in their lives he says who he is
    const bool isNew = DialogueCfg::Instance()->HasData(hello) && !ObjectStateModule->HasMark(hello);
    if (isNew) ObjectStateModule->Mark(hello);
    Say(isNew ? List<string>{hello} : DialogueCfg::Instance()->GetFirstClickTalks(sceneUnitId),
        "【与玩家每日首次打招呼对话缺失】");
    return true;
}
bool SceneUnit::TriggerTaskEventClickAction() {
    const auto tasks = TaskModule->GetTaskEventBySceneUnit(sceneUnitId);
    if (tasks.IsEmpty()) return false;
    const auto task = TaskEventCfg::Instance()->GetData(ListEx::GetRandom(tasks));
    Say(task->TaskClickTalkList, "【关于" + task->Sketch + "的对话缺失】");
    return true;
}
void SceneUnit::TriggerInteractionAnimationClick() {
    const auto row = SceneUnitVO();
    if (!HasSquenceAnimation()) {
        // A single motion is drawn when there is no row or no sequence, and about every second
        // time otherwise. Past this branch the row is known to exist.
        if (!row || row->ClickUnitAnimation.IsEmpty() || Random(0, 2) == 1) {
            if (auto motion = ListEx::GetRandom(GetPlayAnimationMap())) PlayAction(motion->animtionName);
            return;
        }
        squenceAnimationIndex = Random(0, row->ClickUnitAnimation.Count());
        squenceAnimationClickIndex = 0;
    }
    const auto& steps = row->ClickUnitAnimation[squenceAnimationIndex]->clickSquence;
    // Each call plays one step and moves on. When they are used up the index returns to -1, which
    // lets the next call draw again.
    if (squenceAnimationClickIndex < steps.Count()) return PlayAction(steps[squenceAnimationClickIndex++]);
    squenceAnimationIndex = -1;
    squenceAnimationClickIndex = 0;
}
void SceneUnit::TriggerIdleAnimation() {
    const auto& talks = *DialogueCfg::Instance();
    auto lines = talks.GetClickTalks(sceneUnitId);    // what he says at any time, and what goes with the hour
    if (EveningPartyModule->GetIsInRestState()) lines.AddRange(talks.GetRestTalks(sceneUnitId));
    else {
        // Rain lines take the place of the day's lines; a friend who has none for rain keeps those
        // of the day.
        const auto inRain = ClimateModule->IsOn("Drizzle") ? talks.GetRainTalks(sceneUnitId) : List<string>();
        lines.AddRange(inRain.IsEmpty() ? talks.GetDayTalks(sceneUnitId) : inRain);
    }
    Say(lines, "【常规点击对话缺失】");
    PlayMeetAnim();
}
void SceneUnit::TriggerFavorabilityAnimation() {
    const auto page = AnimalArchiveCfg::Instance()->GetDataByUnitId(sceneUnitId);
    if (!page || page->HobbyItemList.IsEmpty()) return TriggerIdleAnimation();    // Tumbro is happy with anything
    ShowTalkLC(3, NewsOf(page->HobbyItemList.Select([](auto& gift) {
        return gift->ItemDialog_Tips.empty() ? "【礼物" + gift->ItemId + "提示对话缺失】" : gift->ItemDialog_Tips;
    })));
    PlayMeetAnim();
}

// ---- friends meet

void SceneUnit::CheckIsMeet() {
    if (prohibitInteraction || Frame::time - lastCheckTime < lastCheckCDTime) return;
    lastCheckTime = Frame::time;
    if (canPlayMeetAnim) OnCheckMeet();
}
void SceneUnit::OnCheckMeet() {
    if (!meetCheckPos) return;
    for (auto& collider : Physics::OverlapBox(meetCheckPos->Position(), Vector3(1), layerMask)) {
        auto other = collider->GetComponent<SceneUnit>();
        if (!other || other == this) continue;
        const bool isFacing = other->GetAvatar()->localScale.x != GetAvatar()->localScale.x;
        if (isFacing && other->canPlayMeetAnim && !other->prohibitInteraction) Meet(other);
        // The first other friend in the box decides; the rest aren't looked at, whether or not a
        // meeting came of it.
        return;
    }
}
/// Both stand still until both have greeted; no longer, if one of them vanishes meanwhile.
void SceneUnit::Meet(const Ref<SceneUnit>& other) {
    static constexpr float Longest = 8;
    // Counts the greetings still to end: 2, 1, 0, then goOn sets -1. If one friend vanishes it
    // stays at 1 until Longest runs out, and goOn frees the one left. A greeting that ends after
    // that makes it -2, which isn't 0, and the delay after a normal end finds -1 and returns.
    auto waitingFor = std::make_shared<int>(2);
    const Action<> goOn{nullptr, [waitingFor, a = Weak(this), b = Weak(other)] {
        if (std::exchange(*waitingFor, -1) < 0) return;
        for (auto& one : {a, b})
            if (auto unit = one.Lock()) unit->RecoverInteraction(false);
    }};
    const Action<Ref<SceneUnit>> greeted{nullptr, [waitingFor, goOn](Ref<SceneUnit>) {
        if (--*waitingFor == 0) goOn();
    }};
    for (auto& unit : {Ref<SceneUnit>(this), other}) unit->ProhibitInteraction(true);
    for (auto& unit : {Ref<SceneUnit>(this), other}) unit->PlayMeetAnim(greeted);
    ::BehaviorActionModule::Instance()->WaitDelay(Longest, goOn);
}
void SceneUnit::PlayMeetAnim(const Action<Ref<SceneUnit>>& onEnd) {
    const string greeting = animCtl->HasAnimation(SpineAnimationName::act_greet) ? SpineAnimationName::act_greet : "normal_greet";
    if (!animCtl->HasAnimation(greeting)) return onEnd(this);    // whoever can't greet keeps nobody waiting
    PlayAnimation(greeting, {Weak(this), [this, onEnd] {
        // Back to idle first, so that onEnd may start another motion without AnimFinish cutting it
        // off.
        AnimFinish();
        onEnd(this);
    }});
}

void SceneUnit::ProhibitInteraction(bool isStopAI) {
    if (isStopAI) SetStopAI(true);
    // In the rest state the flag stays as it was, and the AI alone can be stopped.
    if (!EveningPartyModule->GetIsInRestState()) prohibitInteraction = true;
}
void SceneUnit::RecoverInteraction(bool isKeepAIStopped) {
    if (!isKeepAIStopped && UnitModule->GetSelectedSceneUnit() != this)
        SetStopAI(false);    // while the player reads about him he stays
    prohibitInteraction = false;
}
