/*
 * Runs the triggers that show, move, enable or call things and turn one another on. TurnOn and
 * TurnOff take the same path: ask whether it is allowed, let the subclass prepare, set isTurnOn,
 * drop what is still waiting, then run the handle at once or after the delay. Triggers that hold
 * others go through TurnTriggers, so each link of a chain takes this path again.
 */
#include "ui/widgets/TriggerObject.h"
#include "frame/Visitor.h"
#include "graphics/Renderer.h"
#include "util/VokTool.h"

DESCRIBE(TriggerObject, BaseObject, turnOnDelay, turnOffDelay, multiTurnOn, multiTurnOff, TurnOn, TurnOff, Flip, TurnOnHandle,
    TurnOffHandle);
DESCRIBE(ActiveTrigger, TriggerObject, show, (target));
DESCRIBE(BusyTrigger, TriggerObject, isBusy);
DESCRIBE(ChangeParentTrigger, TriggerObject, target, newParent, setPositionZero);
DESCRIBE(ChangeSortingTrigger, TriggerObject, (targetRender), sortingLayer, overrideOrder, sortingOrder);
DESCRIBE(VokMessage, TriggerObject, (handles));
DESCRIBE(EnableTrigger, TriggerObject, scripts, enable);
DESCRIBE(PlayTriggers, TriggerObject, triggers, reverse);
DESCRIBE(RandomTrigger, TriggerObject, triggers);
DESCRIBE(SequenceTrigger, TriggerObject, triggers, curIndex, Finish, ResetData);
DESCRIBE(TriggerByBusy, TriggerObject, busyTrigger, (beforeHandles), (afterHandles));
DESCRIBE(WaitTrigger, TriggerObject, delay, randomWait, delayMin, delayMax, triggers, OnWaitEnd);
DESCRIBE(TriggerOnAwake, BaseObject, triggers);
DESCRIBE(TriggerOnStart, BaseObject, triggers);

void VokTool::TurnTriggers(const List<Ref<TriggerObject>>& triggers, bool on) {
    // Goes over a copy, so a trigger may change the list while it is being run. Empty entries are
    // skipped.
    for (auto& trigger : List(triggers))
        if (trigger) on ? trigger->TurnOn() : trigger->TurnOff();
}

void TriggerObject::DeleteInvokes() {
    // Called by name, so renaming a handle means changing these strings and those in Invoke.
    CancelInvoke("TurnOnHandle");
    CancelInvoke("TurnOffHandle");
}
void TriggerObject::TurnOn() {
    if (!CanTurnOn()) return;
    ReadyTurnOn();
    // Set before the delay, so IsTurnOn is true while the handle still waits. With turnOnDelay 2
    // and a TurnOff after 1 second, the waiting TurnOnHandle is dropped and does not run.
    isTurnOn = true;
    DeleteInvokes();
    if (TurnOnDelay() > 0) Invoke("TurnOnHandle", TurnOnDelay());
    else TurnOnHandle();
}
void TriggerObject::TurnOff() {
    if (!CanTurnOff()) return;
    ReadyTurnOff();
    isTurnOn = false;
    DeleteInvokes();
    if (TurnOffDelay() > 0) Invoke("TurnOffHandle", TurnOffDelay());
    else TurnOffHandle();
}

void ActiveTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    SetShow(true);
}
// With `show` off both ways are swapped: turning on hides the target and turning off shows it.
void ActiveTrigger::SetShow(bool isShown) { (target ? target : Ref<Entity>(entity))->SetActive(show == isShown); }

void ChangeParentTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    if (target) target->SetParent(newParent, !setPositionZero);
}

void ChangeSortingTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    if (!targetRender) return;
    // The old values are kept for TurnOffHandle. A second turn on without a turn off would store
    // the changed ones as old, so leave multiTurnOn off here.
    if (auto layer = ValueOf<SortingLayer>(sortingLayer)) oldSortingLayer = std::exchange(targetRender->sortingLayer, *layer);
    if (overrideOrder) oldSortingOrder = std::exchange(targetRender->sortingOrder, sortingOrder);
}
void ChangeSortingTrigger::TurnOffHandle() {
    if (!targetRender) return;
    // Empty when no layer was changed, and then there is none to put back.
    if (oldSortingLayer) targetRender->sortingLayer = *oldSortingLayer;
    if (overrideOrder) targetRender->sortingOrder = oldSortingOrder;
}

void PlayTriggers::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    VokTool::TurnTriggers(triggers, !reverse);
}
void RandomTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    if (!triggers.IsEmpty()) VokTool::TurnTriggers({triggers[Random(0, triggers.Count())]}, true);
}
void SequenceTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    // The index moves on before the trigger runs, so a trigger that turns this sequence on again
    // gets the next one.
    if (curIndex < triggers.Count()) DoTrigger(curIndex++);
}
void SequenceTrigger::DoTrigger(int index) {
    if (index >= 0 && index < triggers.Count()) VokTool::TurnTriggers({triggers[index]}, true);
}
void TriggerByBusy::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    // Without a busyTrigger it counts as not busy, and beforeHandles runs.
    busyTrigger && busyTrigger->IsBusy() ? afterHandles() : beforeHandles();
}

void WaitTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    // Turning on again while it waits starts the wait anew instead of adding a second one.
    CancelInvoke("OnWaitEnd");
    Invoke("OnWaitEnd", randomWait ? Random(delayMin, delayMax) : delay);
}
// Ends only the wait; triggers it has already turned on stay on.
void WaitTrigger::TurnOffHandle() { CancelInvoke("OnWaitEnd"); }
void WaitTrigger::OnDisable() {
    TriggerObject::OnDisable();
    CancelInvoke("OnWaitEnd");
}
void WaitTrigger::OnWaitEnd() { VokTool::TurnTriggers(triggers, true); }

void TriggerOnAwake::OnAwake() {
    BaseObject::OnAwake();
    // Before Visitor is ready the triggers are left alone, and nothing here turns them on later.
    if (Visitor::IsReady()) VokTool::TurnTriggers(triggers, true);
}
void TriggerOnStart::OnStart() {
    BaseObject::OnStart();
    VokTool::TurnTriggers(triggers, true);
}
