/*
 * Plays a talk line by line over the scene. OnShowIng takes a talk in or adds it to the running
 * one; StartShowText shows a line, points the marker at its speaker and starts its behaviours.
 * When the text is out and nothing is waited for, OnPlayEnd opens the answers or moves
 * dialogueData to the next line, which a tap then shows. So lineOnShow is the line on the screen,
 * and dialogueData may be one ahead. With no line left, DialogueEnd calls closeAct. Update moves
 * marker and camera and reads the keys.
 */
#include "story/dialogue/BaseTextSceneModule.h"
#include "animation/BaseAnimationSystem.h"
#include "animation/SpineAnimControl.h"
#include "config/story/BehaviorContentData.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "production/WishModule.h"
#include "progress/ObjectStateModule.h"
#include "scene/CameraModule.h"
#include "scene/EveningPartyModule.h"
#include "scene/TumbroSceneInput.h"
#include "script/Diary.h"
#include "sound/AudioModule.h"
#include "story/DialogueData.h"
#include "story/dialogue/PlayTextUI.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/links/InteractiveUnits.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/links/SceneUnitLinkWorkSkAnim.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/WindowManager.h"
#include "ui/lists/GameSelectUI.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "util/ListEx.h"

DESCRIBE(BaseUIControlObject, BaseObject);
DESCRIBE(BaseTextSceneModule, BaseUIControlObject, textUI, (setPointToTarget), (defaultSetPoint), (arrow), (startPlayTween),
    selectDataUI, OnClickPlayText, SetDialogueToEnd);

constexpr float AnswersRest = 0.5f;    // so that who taps on quickly does not answer unread
constexpr float BeforeLook = 0.4f;     // who skips at once stays where he is
constexpr float HeightOverAll = 5;     // of the marker when all speak

// Empty when the figure has no skeleton yet or lacks the bone, so that callers can look elsewhere.
static optional<Vector3> HeadOf(const Ref<SkeletonComponent>& figure) {
    auto head = figure && figure->skeleton ? figure->skeleton->FindBone(SpineBoneName::HeadEffect) : nullptr;
    return head ? optional(figure->PlaceOf(*head)) : std::nullopt;
}
/// A story may have sent him onto what he wished for.
static optional<Vector3> HeadAtPlay(const string& unitId) {
    auto building = ModuleControl::WishModule->IsInInteractMode
                        ? ModuleControl::SceneBuildModule->GetCellObject(ModuleControl::WishModule->playedInStory)
                        : nullptr;
    auto friends = building ? ModuleControl::SceneBuildLinkModule->GetSceneBuildLinkObject<InteractiveUnits>(building) : nullptr;
    // The place among the ids serves as index into the units; it is checked against their count,
    // as the lists may differ in length.
    const int place = friends && friends->CheckIsPlaying() ? friends->GetInteractiveSceneUnits().IndexOf(unitId) : -1;
    auto player = place >= 0 && place < friends->sceneUnits.Count() ? friends->sceneUnits[place] : nullptr;
    return player && !player->childAnimations.IsEmpty() ? HeadOf(player->childAnimations[0]) : std::nullopt;
}
/// Where a friend's head is: he may stroll about, or sit in his shop, which shows him then.
static optional<Vector3> HeadOf(const string& unitId) {
    // The order matters: at play, then about in the scene, then in the shop. Only when all of
    // these fail does a unit that is not active give its talk point.
    if (auto head = HeadAtPlay(unitId)) return head;
    auto unit = ModuleControl::UnitModule->GetSceneUnit(unitId);
    if (unit && unit->IsActiveAndEnabled()) return unit->GetTalkPoint();
    auto shop = unitId.empty() ? nullptr : ModuleControl::SceneBuildLinkModule->GetNPCLinkBuilding(unitId);
    for (auto& team :
        shop ? ModuleControl::SceneBuildLinkModule->GetCellObjectLinkWorkUnits(shop) : List<Ref<SceneUnitLinkWorkSkAnim>>()) {
        // A team that is not at work gets -1 and is passed over like one without him.
        const int place = team->isActiveWork ? team->UnitIds().IndexOf(unitId) : -1;
        if (place < 0 || place >= team->workAnimations.Count()) continue;
        if (auto head = HeadOf(team->workAnimations[place]->Controller()->SkeletonComponent())) return head;
    }
    return unit ? optional(unit->GetTalkPoint()) : std::nullopt;
}
static string LogText(const List<Ref<BehaviorContentData>>& behaviors) {
    return Join(behaviors.Select([](auto& behavior) { return behavior->GetTableStringData(); }), ";");
}

// After the last line dialogueData is already null while its text still stands there. The next tap
// finds this true and ends the talk.
bool BaseTextSceneModule::IsDialogueEnd() const { return !dialogueData && !textUI->IsPlaying(); }
bool BaseTextSceneModule::IsAsking() const { return selectDataUI->IsOpen(); }
bool BaseTextSceneModule::IsCanNextDialogue() const { return !IsAsking() && !IsWaiting(); }

// ---- beginning and going on

void BaseTextSceneModule::OnShowIng(const Ref<DialogueData>& dialogue, const Action<>& closed) {
    // Added, not replaced: when a talk joins a running one, both callers hear of the end.
    closeAct += closed;
    textUI->OnPlayEndAction = {Weak(this), &BaseTextSceneModule::PlayEnd};
    dialogueSceneUnitIds.Clear();
    if (EveningPartyModule->GetIsInEveningPartyState())
        eveningPartyAnimals = ListEx::RandomSortList(EveningPartyModule->EveningPartyAnimals);
    if (!dialogueData) {
        dialogueData = dialogue;
        needWaitBehaviorContent = needWaitLinkAnimation = false;
        StartDialogue();
    } else if (!dialogue->MessageLC().empty()) dialogueData->SetLastDialogue(dialogue);
    else {
        // A talk without a message brings only answers. They go to the last line of the running
        // talk, together with the onSelect that belongs to them.
        auto last = dialogueData->GetLastDialogueData();
        last->SelectDatas = dialogue->SelectDatas;
        last->onSelect = dialogue->onSelect;
    }
}

void BaseTextSceneModule::StartDialogue() {
    // While a question is open a tap must not pass it; only OnAnswered goes on from there.
    if (!IsAsking()) ShowText();
}
void BaseTextSceneModule::OnClickPlayText() {
    if (Frame::time < deafUntil) return;
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    StartDialogue();
}
void BaseTextSceneModule::ShowText() {
    // While a behaviour or animation is awaited, a tap neither completes the text nor goes on.
    if (IsWaiting()) return;
    // The first tap brings out the whole text, the next one the next line.
    if (textUI->IsPlaying()) return textUI->Jump();
    lineOnShow = dialogueData;
    if (dialogueData) return StartShowText(dialogueData);
    DialogueEnd();
}

void BaseTextSceneModule::StartShowText(const Ref<DialogueData>& dialogue) {
    Log("StartShowText");
    Diary::Note("talk", dialogue->dialogueId);
    dialogue->startDialogueAction();
    // Remembered for ActionDialogue, which can begin here if the game goes off in the middle of
    // the talk.
    ObjectStateModule->SetLineOnShow(dialogue->dialogueId);
    textUI->ShowText(dialogue->MessageLC(), true);
    CheckToPoint(dialogue);
    Log("显示对话:{0}", dialogue->MessageLC());
    // Comes after ShowText: behaviours that end at once ask whether the text is playing, and would
    // otherwise end the line before it began.
    DoBehaviors(dialogue);
    OnStartShowTextHandle();
}
void BaseTextSceneModule::DoBehaviors(const Ref<DialogueData>& dialogue) {
    const auto behaviors = dialogue->BehaviorContent;
    if (behaviors.IsEmpty()) return;
    if (behaviors.Any([](auto& behavior) { return behavior->actionObjectType == ActionObjectType::None; }))
        LogError("对话行为解析错误:{0} {1}", LogText(behaviors), dialogue->dialogueId);
    // Set before the start, because Complete may come within that call and would then be
    // overwritten.
    needWaitBehaviorContent = true;
    ::BehaviorActionModule::Instance()->StartBehaviorActions(behaviors, {.Complete = {Weak(this), [this, dialogue] {
        if (dialogueData != dialogue) return;    // it was skipped meanwhile
        needWaitBehaviorContent = false;
        // If the text is still playing, its own end calls PlayEnd; so the later of the two ends
        // the line.
        if (!textUI->IsPlaying()) PlayEnd();
    }}});
}

// ---- who speaks

void BaseTextSceneModule::CheckToPoint(const Ref<DialogueData>& dialogue) {
    // Cleared before the early returns, so that nothing of the last speaker is left.
    needUpdateToSetPoint = false;
    followedUnitId.clear();
    if (!setPointToTarget) return;
    if (dialogue->SceneUnitId == DialogueObjectId::All) return PointAtAll();
    // The id from the config serves only for the error, while the unit is looked up by the id of
    // the line.
    auto unit = Speaker(dialogue->SceneUnitId, DialogueCfg::Instance()->GetData(dialogue->dialogueId)->SceneUnitId);
    // The id is kept even without a unit, since HeadOf may find him in his shop. By the fire it
    // becomes the id of the guest who stepped in.
    followedUnitId = unit ? unit->sceneUnitId : dialogue->SceneUnitId;
    if (auto animations = unit ? unit->AnimSystem() : nullptr;
        animations && !animations->GetTargetTransform(SpineBoneName::HeadEffect))
        LogError("{0}骨骼缺失！{1}", SpineBoneName::HeadEffect, unit->sceneUnitId);
    needUpdateToSetPoint = true;
    // Update turns the camera later; a line that follows sooner sets the time anew.
    lookTime = Frame::time + BeforeLook;
    if (arrow) arrow->SetActive(true);
    SetToTargetPoint();
    if (startPlayTween) startPlayTween->PlayForward(true);
    if (unit) PlayLinkAnimation(unit, dialogue);
}

/// A show has cameras of its own, and so has the panel of a building.
static bool MayMoveCamera() {
    auto panels = BuildingNow::GetCellViewSystem();
    return TumbroSceneInput::Instance() && !ModuleControl::PlayModule->IsPlayCGMode() && !(panels && panels->HasCellView());
}
/// Who speaks out of sight is brought into view.
void BaseTextSceneModule::LookAt(Vector3 place) {
    // Place as a share of the screen. At 1920 by 1080, a head between 384 and 1536 across and
    // between 162 and 756 in height leaves the camera where it is.
    const Vector2 share = Vector2(CameraModule->WorldToScreenPoint(place)) / Screen::Size();
    if (!MayMoveCamera() || (share.x > 0.2f && share.x < 0.8f && share.y > 0.15f && share.y < 0.7f)) return;
    // Only the first look stores the place, so that the end of the talk leads back to where the
    // player was and not to an earlier speaker.
    if (!lookedAt) lookedAt = CameraModule->ScreenToWorldPoint(Screen::Size() / 2.0f);
    TumbroSceneInput::Instance()->FocusToPoint(place, true, {}, false);
}
/// Nobody of that id about: by the fire the next guest takes the line.
Ref<SceneUnit> BaseTextSceneModule::Speaker(const string& unitId, const string& expectedId) {
    // Collected even if no unit is found; PointAtAll takes its places from these ids.
    if (!unitId.empty()) dialogueSceneUnitIds.AddOnce(unitId);
    auto unit = unitId.empty() ? nullptr : UnitModule->GetSceneUnit(unitId);
    if (!unit && EveningPartyModule->GetIsInEveningPartyState()) unit = NextPartyAnimal();
    if (!unit && !expectedId.empty()) LogError("对话数据对应的场景单位不存在：{0}", expectedId);
    return unit;
}
Ref<SceneUnit> BaseTextSceneModule::NextPartyAnimal() {
    if (eveningPartyAnimals.IsEmpty()) return nullptr;
    auto fresh = eveningPartyAnimals.Where([this](auto& id) { return !eveningPartyTalkedAnimals.Contains(id); });
    // Nobody speaks twice before all have had a turn. With three guests, the fourth line empties
    // the list and draws a new order.
    if (fresh.IsEmpty()) {
        eveningPartyTalkedAnimals.Clear();
        fresh = ListEx::RandomSortList(eveningPartyAnimals);
    }
    eveningPartyTalkedAnimals.Add(fresh[0]);
    return UnitModule->GetSceneUnit(fresh[0]);
}
void BaseTextSceneModule::PointAtAll() {
    List<Vector3> places;
    for (auto& id : dialogueSceneUnitIds)
        if (auto unit = UnitModule->GetSceneUnit(id)) places.Add(unit->Position());
    if (places.IsEmpty()) return SetToDefaultPoint();
    Vector3 sum(0);
    for (auto& place : places) sum += place;
    // The middle of all who have spoken: for two at x 2 and 6 the marker stands at x 4, raised by
    // HeightOverAll. Update then puts it on the screen.
    UpdateToSetPoint = sum / float(places.Count()) + Vector3(0, HeightOverAll, 0);
    needUpdateToSetPoint = true;
}
void BaseTextSceneModule::SetToDefaultPoint() {
    if (defaultSetPoint) setPointToTarget->Position(defaultSetPoint->Position());
    if (arrow) arrow->SetActive(false);
}

void BaseTextSceneModule::PlayLinkAnimation(const Ref<SceneUnit>& unit, const Ref<DialogueData>& dialogue) {
    const auto row = DialogueCfg::Instance()->GetData(dialogue->dialogueId);
    // Without the animation nothing is awaited, and the line ends with its text and behaviours.
    if (row->LinkAnimation.empty() || !unit->AnimSystem() || !unit->HasAnimation(row->LinkAnimation)) return;
    needWaitLinkAnimation = row->WaitBehaviorComplete && unit->IsActiveAndEnabled();    // in his shop he would never end it
    unit->PlayAnimation(row->LinkAnimation, {Weak(this), [this, dialogue] {
        // The exchange lets this go on only if the animation was awaited, and takes the wait back
        // in the same step. A line that was skipped is left alone.
        if (dialogueData != dialogue || !std::exchange(needWaitLinkAnimation, false)) return;
        if (!textUI->IsPlaying()) PlayEnd();
    }});
}

void BaseTextSceneModule::SetToTargetPoint() {
    // After PointAtAll no single unit is followed though speakers are known; then the middle it
    // worked out is kept and no head is looked for.
    if (!followedUnitId.empty() || dialogueSceneUnitIds.IsEmpty()) {
        const auto head = HeadOf(followedUnitId);
        if (!head) return SetToDefaultPoint();    // he is on his way
        UpdateToSetPoint = *head;
    }
    // SetToDefaultPoint may have hidden the arrow while no head was found.
    if (arrow) arrow->SetActive(true);
    setPointToTarget->Position(Vector3(Vector2(CameraModule->WorldToScreenPoint(UpdateToSetPoint)), 0));
    OnSetToTargetPoint(UpdateToSetPoint);
}

// ---- the end of a line

void BaseTextSceneModule::PlayEnd() {
    // The cursor shows that a tap will go on, so it stays hidden during a wait. PlayEnd is called
    // again when the wait is over.
    textUI->SetActiveCursor(!IsWaiting());
    if (!IsWaiting()) OnPlayEnd();
}
void BaseTextSceneModule::OnPlayEnd() {
    // Held here, because the end action may change dialogueData.
    const auto dialogue = dialogueData;
    if (!dialogue) return;
    dialogue->endDialogueAction();
    const auto texts = dialogue->SelectDatas.Select([](auto& answer) { return answer->MessageLC(); });
    // dialogueData stays on the question, since OnAnswered needs its answers.
    if (!texts.IsEmpty()) return ShowAnswers(texts);
    dialogueData = dialogue->NextDialogueData();
    // When jumping, the next line begins without a tap.
    if (isJump) StartDialogue();
}

void BaseTextSceneModule::ShowAnswers(const List<string>& texts) {
    textUI->SetActiveCursor(false);
    selectDataUI->entity->SetActive(true);
    // From here AnswersRest is counted.
    lastOpenSelectTime = Frame::time;
    selectDataUI->Open({Weak(this), &BaseTextSceneModule::OnAnswered}, texts);
    selectDataUI->SetSelectIndex(0);
}
void BaseTextSceneModule::OnAnswered(int index) {
    const auto asked = dialogueData;
    // An answer that comes after the talk was ended, or an index outside the list, is dropped.
    if (!asked || index < 0 || index >= asked->SelectDatas.Count()) return;
    const string text = asked->SelectDatas[index]->MessageLC();
    // Answers of the same text count as the first of them: with Yes, No, Yes, index 2 becomes 0.
    const int chosen = asked->SelectDatas.FindIndex([&](auto& one) { return one->MessageLC() == text; });
    const auto answer = asked->SelectDatas[chosen];
    if (!answer->SelectBehavior.IsEmpty()) {
        Log("执行对话行为：{0}", LogText(answer->SelectBehavior));
        ::BehaviorActionModule::Instance()->StartBehaviorActions(answer->SelectBehavior);
    }
    // Stored by its index in the config, while onSelect gets the place in the list shown.
    ObjectStateModule->AddDialogueSelect(asked->dialogueId, answer->ConfigIndex);
    asked->onSelect(chosen);
    selectDataUI->Close();
    selectDataUI->entity->SetActive(false);
    dialogueData = answer->DialogueData();
    // Another talk that was added while the question stood there comes after all that follows from the answer
    if (auto added = asked->nextDialogueData) {
        if (dialogueData) dialogueData->SetLastDialogue(added);
        else dialogueData = added;
    }
    // If neither the answer nor an added talk brings a line, this ends the talk.
    ShowText();
}

// ---- the end of all

void BaseTextSceneModule::SetDialogueToEnd() {
    if (IsAsking()) {
        selectDataUI->Close();
        selectDataUI->entity->SetActive(false);
    }
    // All that IsDialogueEnd asks for has to be cleared first, or DialogueEnd would return without
    // calling closeAct.
    dialogueData = lineOnShow = nullptr;
    needWaitBehaviorContent = needWaitLinkAnimation = false;
    textUI->IsPlaying(false);
    DialogueEnd();
}
void BaseTextSceneModule::DialogueEnd() {
    if (!IsDialogueEnd()) return;
    Log("关闭对话窗口");
    // Taken out before it is called: a callback may start a new talk, whose own closeAct must not
    // be lost or called now.
    const auto closed = std::exchange(closeAct, {});
    // Also before the callback, so that a talk begun there keeps the line it sets.
    ObjectStateModule->SetLineOnShow({});
    eveningPartyTalkedAnimals.Clear();
    if (auto before = std::exchange(lookedAt, std::nullopt); before && MayMoveCamera())
        TumbroSceneInput::Instance()->FocusToPoint(*before, true, {}, false);
    closed.CallGuarded();
    // If the callback has begun another talk, the cursor belongs to that one.
    if (IsDialogueEnd()) textUI->SetActiveCursor(false);
}

// Hands the rest of the talk and its closing action to the caller. Before the first line was
// shown, that is the whole talk, unchanged.
Ref<DialogueData> BaseTextSceneModule::TakeUnread(Action<>& closed) {
    closed = std::exchange(closeAct, {});
    const auto unread = lineOnShow ? lineOnShow : dialogueData;
    if (!lineOnShow) return unread;
    // The line on show has already run its start action and begun its behaviours; they are removed
    // so that they don't run again when it is shown elsewhere.
    unread->BehaviorContent.Clear();
    unread->startDialogueAction = {};
    // If dialogueData has moved on, OnPlayEnd has run the end action as well.
    if (dialogueData != unread) unread->endDialogueAction = {};
    return unread;
}
void BaseTextSceneModule::OnClosing() {
    if (IsAsking()) {
        selectDataUI->Close();
        selectDataUI->entity->SetActive(false);
    }
    needUpdateToSetPoint = false;
    lookedAt.reset();
    lookTime.reset();
    lineOnShow = nullptr;
    if (!dialogueData) return;
    dialogueData = nullptr;
    // Dropped without a call: a talk that is broken off by closing does not report its end.
    closeAct = {};
    textUI->IsPlaying(false);
    textUI->SetActiveCursor(false);
}

// ---- keys

void BaseTextSceneModule::OnButtonDownHandle(ButtonType buttonType) {
    // At a question back does nothing, and confirm chooses only after AnswersRest: opened at 10.0,
    // it ignores a key at 10.3 and takes one at 10.6.
    if (buttonType == ButtonType::back || (buttonType == ButtonType::confirm && !IsAsking())) StartDialogue();
    else if (buttonType == ButtonType::confirm && Frame::time - lastOpenSelectTime > AnswersRest) selectDataUI->Select();
}
void BaseTextSceneModule::OnAxisMoveHandle(bool left, bool right, bool up, bool down) {
    if (!IsAsking()) return;
    // Left and right go by one, up and down by two, as in rows of two: from 3, up leads to 1. What
    // lies outside the list is left to LoopIndex.
    if (left) selectDataUI->LoopIndex(selectDataUI->GetSelectIndex() - 1);
    if (right) selectDataUI->LoopIndex(selectDataUI->GetSelectIndex() + 1);
    if (up) selectDataUI->LoopIndex(selectDataUI->GetSelectIndex() - 2);
    if (down) selectDataUI->LoopIndex(selectDataUI->GetSelectIndex() + 2);
}

/// Nothing else lies over the talk that wants them.
static bool HasKeys() {
    const string top = Visitor::Window->TopWindowName();
    return top == "DialogueWindow" || top == "SkipBtnWindow";
}
void BaseTextSceneModule::Update() {
    if (lookTime && Frame::time >= *lookTime) {
        // Cleared first, so each line looks once. The head is searched for now, since he may have
        // moved since the line began.
        lookTime.reset();
        if (auto head = HeadOf(followedUnitId)) LookAt(*head);
    }
    // Done at each update, as speaker and camera may both move.
    if (needUpdateToSetPoint) SetToTargetPoint();
    if (HasKeys()) {
        if (Input::WentDown(Key::Return) || Input::WentDown(Key::Space)) OnButtonDownHandle(ButtonType::confirm);
        OnAxisMoveHandle(
            Input::WentDown(Key::Left), Input::WentDown(Key::Right), Input::WentDown(Key::Up), Input::WentDown(Key::Down));
    }
    // What follows works only while this state is 1: holding the key speeds up the text and runs
    // through the lines.
    if (ObjectStateModule->GetState(StateId::GameDebugUI) != 1) return;
    isJump = Input::IsDown(Key::LeftControl);
    if (Input::WentDown(Key::LeftControl)) StartDialogue();
    // Letting go of the key brings the text back to its usual speed.
    if (!isJump) return textUI->SpeedDown();
    textUI->SpeedUp();
    CheckJump();
}
void BaseTextSceneModule::CheckJump() {
    // Jumping stops at a question and at a wait. While a text is playing, StartDialogue first
    // brings it out whole.
    if (IsCanNextDialogue()) StartDialogue();
}
