/*
 * Shows a hint inside a window while the running step of its lesson equals the step in its table
 * row. The step is read on enabling and then follows the event of ObjectStateModule; Show turns
 * the hint on or off and starts its time limit, and the copy of the highlighted control is made a
 * frame later. A touch, the time limit and the back key all end it through OnClickEnd, which can
 * move the lesson on. TutorialUIControl gathers the hints of a window and resets their lesson.
 */
#include "progress/tutorial/TutorialStateTips.h"
#include "config/progress/TutorialCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/BackManager.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "ui/Controls.h"
#include "ui/RectTransform.h"

DESCRIBE(TutorialStateTips, BaseObject, type, stateKey, stepName, (avatar), avatarId, activeChild, (activeTarget),
    (highLightTarget), description, isShowNext, (descParent), (highlightParent), forbidPanel, onClickEnd, forShow, readingTime,
    OnClickEnd, SetHasShowed);
DESCRIBE(TutorialUIControl, BaseObject, stateId, (resetBtn), OnClickReset);

constexpr float LongestHint = 15;    // seconds

Ref<FishingTutorialVO> TutorialStateTips::Row() const {
    return FishingTutorialCfg::Instance()->FindEqualsStepVO(stateKey, stepName);
}

void TutorialStateTips::OnEnable() {
    BaseObject::OnEnable();
    Listen(ObjectStateModule->OnChangedStateDataHandle, {this, &TutorialStateTips::OnChangedStateDataHandle});
    Listen(TutorialModule->TutorialEvent, TutorialEventName::OnResetTutorial, {this, &TutorialStateTips::OnResetTutorial});
    UpdateIndex();
    UpdateShow();
}
void TutorialStateTips::OnDisable() {
    BaseObject::OnDisable();
    if (clickBtn) clickBtn->onClick -= {this, &TutorialStateTips::OnClickEnd};
    isShowing = false;
}
void TutorialStateTips::UpdateIndex() {
    if (auto row = Row()) activeIndex = row->StepIndex;
    else activeIndex = -1;    // never
    stateIndex = TutorialModule->GetRunningStep(stateKey);
}
void TutorialStateTips::UpdateShow() {
    Log("Tutorial_{0} stateIndex:{1} activeIndex: {2}", stepName, stateIndex, activeIndex);
    Show(stateIndex == activeIndex && !hasShowed);
}
void TutorialStateTips::Show(bool isOn) {
    isShowing = isOn;
    activeChild->SetActive(isOn);
    if (activeTarget) activeTarget->SetActive(isOn);
    // Stopped on every call, so that a hint shown anew gets its full time and an old limit can't
    // end it.
    ending.Stop();
    if (!isOn) return;
    afterReading = false;
    ending = StartRoutine(EndByItself());
    BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        if (isShowing) InitOnCreate();
    }});    // the window lays itself out first
}
Routine TutorialStateTips::EndByItself() {
    co_await Seconds(readingTime);
    afterReading = true;
    // With readingTime 1 the hint lasts 1 + 14 = 15 seconds; with 20 it lasts 20 + 0, as the rest
    // can't fall below zero.
    co_await Seconds(std::max(LongestHint - readingTime, 0.0f));
    OnClickEnd();
}

void TutorialStateTips::InitOnCreate() {
    if (highLightTarget && descParent) descParent->Position(highLightTarget->Position());
    const auto row = Row();
    if (row && !row->StepDescription.empty()) description->ChangeText(row->StepDescription);
    InitHighlightTarget();
    if (avatar && !avatarId.empty()) avatar->sprite = SceneUnitCfg::Instance()->GetData(avatarId)->GetIcon();
}
void TutorialStateTips::InitHighlightTarget() {
    // The listener goes first, while clickBtn still names the old button, which may belong to the
    // copy destroyed below.
    if (clickBtn) clickBtn->onClick -= {this, &TutorialStateTips::OnClickEnd};
    clickBtn = nullptr;
    if (highLightTarget && highlightParent) {
        if (highlightGo) highlightGo->Destroy();
        highlightGo = Instantiate(highLightTarget, highlightParent);
        if (auto place = highLightTarget->GetComponent<RectTransform>())
            highlightGo->GetComponent<RectTransform>()->Size(place->Size());    // it may have filled its parent
        highlightGo->Position(highLightTarget->Position());
        highlightGo->SetActive(true);
        // A copy for show loses its button and trigger, and its images let touches through.
        // clickBtn stays empty then, as it does for ImgWithDesc, so the panel's button takes over
        // below.
        if (forShow) {
            if (auto button = highlightGo->FindComponent<Button>(true)) button->Destroy();
            if (auto trigger = highlightGo->FindComponent<EventTrigger>(true)) trigger->Destroy();
            for (auto& image : highlightGo->FindComponents<Image>(true)) image->raycast = false;
        } else if (type != TutorialType::ImgWithDesc) clickBtn = highlightGo->FindComponent<Button>(true);
    }
    if (!clickBtn) clickBtn = forbidPanel->GetOrAdd<Button>();
    // Assigned, not added: whatever else listened to this button is dropped, and a touch calls
    // OnClickEnd alone.
    clickBtn->onClick.listeners = {this, &TutorialStateTips::OnClickEnd};
}

void TutorialStateTips::OnChangedStateDataHandle(string key, int step) {
    if (hasShowed || key != stateKey) return;
    stateIndex = step;
    // Another step hides the hint without going through OnClickEnd, so neither onClickEnd nor the
    // next step follows: with activeIndex 2, step 2 shows it and step 3 just hides it.
    Show(step == activeIndex);
}
void TutorialStateTips::OnResetTutorial(string key) {
    if (key == stateKey) hasShowed = afterReading = false;
}
bool TutorialStateTips::TakeBack() {
    const auto hint = FindAllInScene<TutorialStateTips>().Find([](auto& one) { return one->isShowing; });
    if (hint) hint->OnClickEnd();
    return bool(hint);
}
static const BackTaker hints(30, &TutorialStateTips::TakeBack);
void TutorialStateTips::OnClickEnd() {
    // Touch, time limit and back key may come close together: the first ends the hint, the others
    // find nothing to do.
    if (!isShowing) return;
    Show(false);    // first: the next step may be this one again
    if (isShowNext) TutorialModule->ShowNextTutorial(stateKey, activeIndex);
    onClickEnd();
}

void TutorialUIControl::OnAwake() {
    BaseObject::OnAwake();
    childTutorials = FindComponents<TutorialStateTips>(true);
    Log("tutorials: {0}", childTutorials.Count());
}
void TutorialUIControl::OnEnable() {
    BaseObject::OnEnable();
    if (resetBtn) Listen(resetBtn->onClick, {this, &TutorialUIControl::OnClickReset});
}
void TutorialUIControl::OnClickReset() { TutorialModule->ResetTutorial(stateId); }
List<int> TutorialUIControl::GetActiveIndexes() const {
    // A hint without a table row gives -1 here, one that was never enabled its initial 0.
    return childTutorials.Select([](auto& tip) { return tip->activeIndex; });
}
