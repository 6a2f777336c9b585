/*
 * Runs the start hooks of components in order, OnReadyAwake before OnAwake and OnReadyStart before
 * OnStart, and sums the time of the latter of each pair by class. It also ends on disabling what
 * Listen began.
 */
#include "ui/BaseObject.h"

DESCRIBE(BaseObject, Component);
DESCRIBE(BaseScriptableObject, SettingsAsset, desc);
DESCRIBE(ChannelName, SettingsAsset, curChannel);

Dictionary<string, float>& BaseObject::timeConsuming() {
    static PerGame<Dictionary<string, float>> sums;
    return sums;
}
void BaseObject::Measure(void (BaseObject::*hook)()) {
    const double began = Frame::RealTime();
    (this->*hook)();
    // Whole milliseconds for each call: 2.7 adds 2, and 0.9 adds nothing.
    timeConsuming()[ClassOf(this).name] += float(int((Frame::RealTime() - began) * 1000));
}
void BaseObject::Awake() {
    OnReadyAwake();
    Measure(&BaseObject::OnAwake);
}
void BaseObject::Start() {
    OnReadyStart();
    // Set before OnStart, so that IsStarted is already true inside it.
    isStarted = true;
    Measure(&BaseObject::OnStart);
}
void BaseObject::ListenTo(
    const Ref<EventCenter>& center, string_view name, const std::type_info& type, const Core::Handlers& listener) {
    center->Add(name, type, listener);
    heard.Add({nullptr, [center = Weak(center), name = string(name), &type, listener] {
        if (auto there = center.Lock()) there->Remove(name, type, listener);
    }});
}
void BaseObject::OnDisable() {
    // The list is emptied first, so nothing is stopped twice. An heir that overrides OnDisable
    // must call this one, or its listeners stay.
    for (auto& stop : std::exchange(heard, {})) Guard(stop);
}

void BaseScriptableObject::Awake() {
    OnReadyAwake();
    OnAwake();
}
Ref<ChannelName> ChannelName::Instance() {
    static PerGame<Ref<ChannelName>> instance;
    // A failed load is not remembered: the next call tries again.
    if (!instance) instance = Load<ChannelName>("TrackingPoint");
    if (!instance) LogError("项目未设置TrackingPoint");
    return instance;
}
