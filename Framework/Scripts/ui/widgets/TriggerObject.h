/*
 * Declares reactions that share one on and off switch and differ in what their handles do. Callers
 * use TurnOn, TurnOff or Flip, which check, delay and then call TurnOnHandle or TurnOffHandle;
 * calling a handle directly skips the check and the delay. A subclass that overrides TurnOnHandle
 * calls the base version first, because hasTurnOn is set there. Many of them do nothing when
 * turned off.
 */
#pragma once
#include "ui/BaseObject.h"
#include "ui/EventList.h"

struct Renderer;
enum class SortingLayer : int;

/// A reaction that templates wire together: it is turned on, perhaps after a while, and off again.
struct TriggerObject : BaseObject {
    virtual void ReadyTurnOn() {}
    virtual void ReadyTurnOff() {}
    virtual void TurnOnHandle() { hasTurnOn = true; }
    virtual void TurnOffHandle() {}
    // By default on and off must take turns: a second TurnOn is ignored until a TurnOff, and a
    // TurnOff before the first TurnOn does nothing.
    virtual bool CanTurnOn() const { return multiTurnOn || !isTurnOn; }
    virtual bool CanTurnOff() const { return multiTurnOff || isTurnOn; }
    virtual float TurnOnDelay() const { return turnOnDelay; }
    virtual float TurnOffDelay() const { return turnOffDelay; }

    void TurnOn();
    void TurnOff();
    // Follows isTurnOn, which changes before the delay, so a flip during the wait calls it off.
    void Flip() { isTurnOn ? TurnOff() : TurnOn(); }
    void DeleteInvokes();
    bool IsTurnOn() const { return isTurnOn; }
    bool HasTurnOn() const { return hasTurnOn; }

    float turnOnDelay = 0, turnOffDelay = 0;           // scaled seconds; the last wish counts
    bool multiTurnOn = false, multiTurnOff = false;    // also while it is on, or off
protected:
    // isTurnOn is the last accepted wish; hasTurnOn becomes true once the handle has run and is
    // not taken back by turning off.
    bool isTurnOn = false, hasTurnOn = false;
};

/// Shows its target, or hides it when `show` is off.
struct ActiveTrigger : TriggerObject {
    // Both ways may repeat, so a TurnOff works even if it was not turned on before.
    ActiveTrigger() { multiTurnOn = multiTurnOff = true; }
    void TurnOnHandle() override;
    void TurnOffHandle() override { SetShow(false); }
    void SetShow(bool isShown);
    bool show = true;
    Ref<Entity> target;    // none: its own object
};
struct BusyTrigger : TriggerObject {
    void TurnOnHandle() override {
        TriggerObject::TurnOnHandle();
        isBusy = true;
    }
    void TurnOffHandle() override { isBusy = false; }
    bool IsBusy() const { return isBusy; }
    bool isBusy = false;
};
// Has no TurnOffHandle of its own, so turning off leaves the target below the new parent.
struct ChangeParentTrigger : TriggerObject {
    void TurnOnHandle() override;
    Ref<Entity> target, newParent;
    bool setPositionZero = false;    // it keeps its place below the new parent, not in the world
};
struct ChangeSortingTrigger : TriggerObject {
    void TurnOnHandle() override;
    void TurnOffHandle() override;
    Ref<Renderer> targetRender;
    string sortingLayer;    // empty: it stays
    bool overrideOrder = false;
    int sortingOrder = 0;
private:
    optional<SortingLayer> oldSortingLayer;
    int oldSortingOrder = 0;
};
/// Calls what the template has bound.
struct VokMessage : TriggerObject {
    VokMessage() { multiTurnOn = multiTurnOff = true; }
    void TurnOnHandle() override {
        TriggerObject::TurnOnHandle();
        handles();
    }
    EventList<> handles;
};
// `enable` is off by default, so turning on switches the scripts off and turning off switches them
// on.
struct EnableTrigger : TriggerObject {
    void TurnOnHandle() override {
        TriggerObject::TurnOnHandle();
        Switch(enable);
    }
    void TurnOffHandle() override { Switch(!enable); }
    List<Ref<Component>> scripts;
    bool enable = false;
private:
    void Switch(bool isOn) {
        for (auto& script : scripts)
            if (script) script->Enabled(isOn);
    }
};

// Those that turn others on
struct PlayTriggers : TriggerObject {
    PlayTriggers() { multiTurnOn = multiTurnOff = true; }
    void TurnOnHandle() override;
    List<Ref<TriggerObject>> triggers;
    bool reverse = false;
};
struct RandomTrigger : TriggerObject {
    void TurnOnHandle() override;
    List<Ref<TriggerObject>> triggers;
};
/// One more with each turn.
struct SequenceTrigger : TriggerObject {
    // Three triggers allow three turns, then it refuses until ResetData. Unless multiTurnOn is
    // set, each turn also needs a TurnOff before the next.
    bool CanTurnOn() const override { return curIndex < triggers.Count() && TriggerObject::CanTurnOn(); }
    void TurnOnHandle() override;
    int TriggerCount() const { return triggers.Count(); }
    void DoTrigger(int index);
    // Makes way for the next turn but keeps curIndex, so the sequence goes on and does not start
    // over.
    void Finish() { TurnOff(); }
    void ResetData() { curIndex = 0; }
    List<Ref<TriggerObject>> triggers;
    int curIndex = 0;
};
struct TriggerByBusy : TriggerObject {
    // May be turned on again and again, so each call asks anew whether the other is busy.
    TriggerByBusy() { multiTurnOn = true; }
    void TurnOnHandle() override;
    Ref<BusyTrigger> busyTrigger;
    EventList<> beforeHandles, afterHandles;
};
// The wait begins in the handle, so it comes after turnOnDelay: 1 second there and a delay of 1
// make 2 in all.
struct WaitTrigger : TriggerObject {
    void TurnOnHandle() override;
    void TurnOffHandle() override;
    void OnDisable() override;
    void OnWaitEnd();
    float delay = 1;
    bool randomWait = false;
    float delayMin = 1, delayMax = 2;
    List<Ref<TriggerObject>> triggers;
};
struct TriggerOnAwake : BaseObject {
    void OnAwake() override;
    List<Ref<TriggerObject>> triggers;
};
struct TriggerOnStart : BaseObject {
    void OnStart() override;
    List<Ref<TriggerObject>> triggers;
};
