/*
 * Runs the red checks of the game. One of each kind is made on awaking, begins to listen when the
 * component is enabled, and is looked at again either immediately, through CheckInitRedPoint, or
 * late in a frame, when LateUpdate empties the waiting list that unlocks, a new day and the ticks
 * fill.
 */
#include "ui/redpoints/RedPointGameEventListen.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "units/PlayModule.h"

DESCRIBE(RedPointGameEventListen, BaseObject);
DESCRIBE(BaseRedCheck, Object);

static PerGame<Weak<RedPointGameEventListen>> instance;
Ref<RedPointGameEventListen> RedPointGameEventListen::Instance() { return instance.Get().Lock(); }

void RedPointGameEventListen::OnAwake() {
    BaseObject::OnAwake();
    instance.Get() = this;
    for (auto* kind : Class::Of<BaseRedCheck>().Subclasses()) redChecks.Add(Cast<BaseRedCheck>(kind->make()));
}
void RedPointGameEventListen::OnEnable() {
    BaseObject::OnEnable();
    for (auto& check : redChecks) {
        // The holder is set first, so a check already has it while it subscribes.
        check->holder = this;
        Guard([&] { check->OnStartListenEvent(); });
    }
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnStartPlaying, {this, &RedPointGameEventListen::CheckInitRedPoint});
    Listen(ObjectStateModule->OnChangedUnlockHandle, {this, [this](const string&, bool) { waiting = redChecks; }});
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, [this] { waiting = redChecks; }});    // a new day
    Listen(TimeModule->TimeEvent, TimeEventName::OrderTimeCountdown, {this, &RedPointGameEventListen::OnTick});
}
void RedPointGameEventListen::OnDisable() {
    for (auto& check : redChecks) Guard([&] { check->OnStopListenEvent(); });
    BaseObject::OnDisable();
}
/// Some things run out by themselves.
void RedPointGameEventListen::OnTick() {
    // Looks again at the 60th tick, the 120th and so on, and only while a refresh time is set.
    if (++seconds % 60 == 0 && !PeriodicRefreshModule->RefreshTime().IsEmpty()) waiting = redChecks;
}
void RedPointGameEventListen::LateUpdate() {
    // The list is emptied before it is walked, so a check queued meanwhile waits for the next
    // frame instead of changing the list under the loop.
    for (auto& check : std::exchange(waiting, {})) Guard([&] { check->OnInitRedPoint(); });
}
void RedPointGameEventListen::CheckInitRedPoint() {
    for (auto& check : redChecks) Guard([&] { check->OnInitRedPoint(); });
}
