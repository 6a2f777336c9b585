#include "events/EventCenter.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"

std::unique_ptr<EventCenter::Handler>& EventCenter::Slot(string_view name) {
    auto place = eventHandles.find(name);
    return place != eventHandles.end() ? place->second : eventHandles[string(name)];
}
void EventCenter::RemoveAllEvent() {
    recent = nullptr;
    eventHandles.clear();
}
void EventCenter::RemoveEvent(string_view name) {
    recent = nullptr;
    if (auto place = eventHandles.find(name); place != eventHandles.end()) eventHandles.erase(place);
}

void EventCenter::RefuseAdd(const Handler& stored, const std::type_info& wanted) {
    throw Error("尝试添加两种不同类型的委托,委托1为{0}，委托2为{1}", Core::ReadableName(stored.type), Core::ReadableName(wanted));
}
void EventCenter::RefuseRemove(string_view name, const Handler& stored, const std::type_info& wanted) {
    throw Error("尝试移除不同类型的事件，事件名{0},已存储的委托类型{1},当前事件委托{2}", name, Core::ReadableName(stored.type), Core::ReadableName(wanted));
}
Error EventCenter::WrongType(string_view name, const Handler* stored) {
    return Error("事件{0}包含着不同类型的委托{1}", name, Core::ReadableName(stored->type));
}

void EventCenter::PostEvent(Event<> name) {
    auto* handler = Wanted(name.text);
    if (!handler) return;
    if (handler->type == typeid(Action<>)) Tell(static_cast<HandlerOf<>&>(*handler));
    else if (handler->type == typeid(Action<Value>)) TellAny(static_cast<HandlerOf<Value>&>(*handler), Value());
    else LogException(Error("事件{0}包含着不同类型的委托", name.text));
}

void EventCenter::PostEventDirty(Event<> name) {
    const string text(name.text);
    if (!eventNameDirty.Contains(text)) Visitor::Driver()->StartOneRoutine(PostAtEndOfFrame(text));
}
Routine EventCenter::PostAtEndOfFrame(string name) {
    eventNameDirty.Add(name);
    struct Release {                                     // a listener may throw: the next request must count all the same
        EventCenter& center;
        const string& name;
        ~Release() { center.eventNameDirty.Remove(name); }
    } release{*this, name};
    co_await EndOfFrame();
    PostEvent(Event<>(name));
}

EventProcess::EventProcess(Ref<EventDispatcher> dispatcher, string eventName, Action<> callback, bool autoDispose)
    : _dispatcher(dispatcher), _eventName(std::move(eventName)), _callback(std::move(callback)), _autoDispose(autoDispose) {}

void EventProcess::Created() { _dispatcher->AddListener(Event<>(_eventName), {this, &EventProcess::Handle}); }
void EventProcess::Handle() {
    auto callback = _callback;
    if (_autoDispose) Destroy();
    callback();
}
void EventProcess::Destroy() {
    auto dispatcher = std::exchange(_dispatcher, nullptr).Lock();
    _callback = {};
    if (dispatcher) dispatcher->RemoveListener(Event<>(_eventName), {this, &EventProcess::Handle});
}
