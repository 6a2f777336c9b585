/*
 * Keeps and calls lists of callbacks, each either a function given in code or a method found by
 * name on a component. The two kinds are compared with each other, so the same method isn't added
 * twice by the two ways. A list may be changed by the very callbacks it is calling, and Execute is
 * built around that.
 */
#include "tweens/EventDelegate.h"

EventDelegate::EventDelegate(const Ref<Component>& target, const string& methodName) {
    auto& type = Class::Of(*target);
    // With an unknown name the call stays empty, IsValid() is false and Execute() returns false.
    if (auto* method = type.Method(methodName)) call = {target, method, nullptr};
    else LogError("Could not find method '{0}' on {1}", methodName, type.name);
}

bool EventDelegate::IsEnabled() const {
    if (callback) return true;
    auto component = As<Component>(call.target);
    return component ? component->Enabled() : bool(call.target);
}

bool EventDelegate::Execute() const {
    if (callback) callback();
    else if (call.method) call();
    else return false;
    return true;
}

bool EventDelegate::Is(const Callback& other) const {
    if (callback) return callback == other;
    // A named method is turned into a callback on its target to compare it; one with a stored
    // argument never equals plain code.
    return call.method && call.method->handler && !call.argument && call.method->handler(call.target.pointer) == other;
}
bool EventDelegate::Is(const EventDelegate& other) const {
    if (other.callback) return Is(other.callback);
    if (callback) return other.Is(callback);
    return call.method && call.method == other.call.method && call.target == other.call.target;
}

Ref<EventDelegate> EventDelegates::Add(const Action<>& callback, bool oneShot) {
    if (auto known = records.Find([&](auto& record) { return record && record->Is(callback); }); known.pointer) return known;
    auto record = records.Add(New<EventDelegate>(callback));
    record->oneShot = oneShot;
    return record;
}

void EventDelegates::Add(const Ref<EventDelegate>& record) {
    if (records.Any([&](auto& known) { return known && known->Is(*record); })) return;
    // The list gets a copy, so a later change to the caller's record doesn't reach it. Set keeps
    // the given record itself.
    auto copy = records.Add(New<EventDelegate>(*record));
    copy->oneShot = record->oneShot;
}

Ref<EventDelegate> EventDelegates::Set(const Action<>& callback) {
    records.Clear();
    return Add(callback);
}

void EventDelegates::Set(const Ref<EventDelegate>& record) { records = {record}; }

bool EventDelegates::Remove(const Action<>& callback) {
    const int place = records.FindIndex([&](auto& record) { return record && record->Is(callback); });
    if (place >= 0) records.RemoveAt(place);
    return place >= 0;
}

bool EventDelegates::Remove(const EventDelegate& wanted) {
    const int place = records.FindIndex([&](auto& record) { return record && record->Is(wanted); });
    if (place >= 0) records.RemoveAt(place);
    return place >= 0;
}

void EventDelegates::Execute() {
    for (int i = 0; i < records.Count();) {
        // This Ref keeps the record alive while it runs, even if it removes itself. With A, B and
        // C, when A does so, B moves to place 0 and is called next because i stays.
        const Ref<EventDelegate> record = records[i];
        if (!record) {
            ++i;
            continue;
        }
        Guard([&] { record->Execute(); });
        if (i >= records.Count()) break;
        if (records[i] != record) continue;    // it changed the list: another one has come here
        if (record->oneShot) records.RemoveAt(i);
        else ++i;
    }
}
