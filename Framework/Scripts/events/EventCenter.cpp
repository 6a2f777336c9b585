/*
 * Keeps listeners by event name, with one callback type for each name, and hands a post to a copy
 * of them, so that they may come and go while it runs. Add and Remove throw on a type other than
 * the stored one. The entry found last is remembered for repeated posts, so whatever erases
 * entries must forget it first. Dirty posts wait for the end of the frame, with their names marked
 * meanwhile.
 */
#include "events/EventCenter.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"

void EventCenter::Add(string_view name, const std::type_info& type, const Core::Handlers& listener, bool once) {
    if (!listener) return;
    auto place = listeners.find(name);
    auto& heard = place != listeners.end() ? place->second : listeners[string(name)];
    // An entry whose listeners have all left takes the type of the newcomer, so a name can change
    // its kind once nobody hears it.
    if (!heard.all) heard = {&type};
    else if (*heard.type != type)
        throw Error(
            "尝试添加两种不同类型的委托,委托1为{0}，委托2为{1}", Core::ReadableName(*heard.type), Core::ReadableName(type));
    heard.all.Add(listener);
    if (once) heard.once.Add(listener);
}
void EventCenter::Remove(string_view name, const std::type_info& type, const Core::Handlers& listener) {
    auto* heard = Find(name);
    if (!heard) return;
    if (*heard->type != type)
        throw Error("尝试移除不同类型的事件，事件名{0},已存储的委托类型{1},当前事件委托{2}", name,
            Core::ReadableName(*heard->type), Core::ReadableName(type));
    heard->all.Remove(listener);
    heard->once.Remove(listener);
}
void EventCenter::RemoveAllEvent() {
    recent = nullptr;
    listeners.clear();
}
void EventCenter::RemoveEvent(string_view name) {
    recent = nullptr;
    if (auto place = listeners.find(name); place != listeners.end()) listeners.erase(place);
}

Core::Handlers EventCenter::Listeners::Take() {
    auto taken = all;
    // One-time listeners leave before anybody is called, so a post made from inside a listener
    // can't reach them again.
    if (once) all.RemoveEach(std::exchange(once, {}));
    return taken;
}
Error EventCenter::WrongType(string_view name, const Listeners& stored) {
    return Error("事件{0}包含着不同类型的委托{1}", name, Core::ReadableName(*stored.type));
}

void EventCenter::PostEvent(Event<> name) {
    auto* heard = Wanted(name.text);
    if (!heard) return;
    if (*heard->type == typeid(Action<>)) Action<>::CallGuarded(heard->Take());
    else if (*heard->type == typeid(Action<Value>)) Action<Value>(heard->Take())(Value());
    else LogException(Error("事件{0}包含着不同类型的委托", name.text));
}

void EventCenter::PostEventDirty(Event<> name) {
    // Event holds only a view of its text, and the routine outlives this call.
    const string text(name.text);
    if (eventNameDirty.Contains(text)) return;
    if (auto driver = Visitor::Driver()) driver->StartOneRoutine(PostAtEndOfFrame(text));    // none once the game ends
}
Routine EventCenter::PostAtEndOfFrame(string name) {
    // Marked here and not by the caller: without a driver no routine is made, and no name stays
    // marked.
    eventNameDirty.Add(name);
    struct Release {    // a listener may throw: the next request must count all the same
        EventCenter& center;
        const string& name;
        ~Release() { center.eventNameDirty.Remove(name); }
    } release{*this, name};
    co_await EndOfFrame();
    PostEvent(Event<>(name));
}
