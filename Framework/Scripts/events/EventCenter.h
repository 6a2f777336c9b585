#pragma once
#include "script/Script.h"

/// The name of an event and what it carries: static constexpr Event<int> CoinsChanged = "CoinsChanged";
/// Event<Value> stands for any one value.
template <class... A> struct Event {
    constexpr Event(const char* text) : text(text) {}
    constexpr Event(string_view text) : text(text) {}
    Event(const string& text) : text(text) {}            // made at run time: lives as long as that text
    template <class... B> requires(!std::same_as<Event<B...>, Event>)
    constexpr explicit Event(const Event<B...>& other) : text(other.text) {}
    string_view text;
};

/// Listeners by the names of events. What one of them throws is logged, and the others go on.
struct EventCenter : Object {
    template <class... A> void AddListener(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        if (listener) OnListeningAdd<A...>(name.text).listeners += listener;
    }
    /// For the next post only.
    template <class... A> void AddListenerOnce(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        if (!listener) return;
        auto& handler = OnListeningAdd<A...>(name.text);
        handler.listeners += listener;
        handler.once += listener;
    }
    template <class... A> void RemoveListener(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        if (auto* handler = OnListeningRemove<A...>(name.text)) {
            handler->listeners -= listener;
            handler->once -= listener;
        }
    }
    void AddListener(Event<> name, Action<> listener) { AddListener<>(name, std::move(listener)); }
    void RemoveListener(Event<> name, Action<> listener) { RemoveListener<>(name, std::move(listener)); }
    void RemoveEvent(string_view name);
    template <class... A> void RemoveEvent(Event<A...> name) { RemoveEvent(name.text); }
    void RemoveAllEvent();

    void PostEvent(Event<> name);
    template <class A> void PostEvent(Event<A> name, const std::type_identity_t<A>& value) {
        auto* handler = Wanted(name.text);
        if (!handler) return;
        if (handler->type == typeid(Action<A>)) Tell(static_cast<HandlerOf<A>&>(*handler), value);
        else if (handler->type == typeid(Action<Value>)) TellAny(static_cast<HandlerOf<Value>&>(*handler), ToAny(value));
        else LogException(WrongType(name.text, handler));
    }
    /// With several values the first listener that throws ends the post, and the caller gets its error.
    template <class... A> requires(sizeof...(A) > 1) void PostEvent(Event<A...> name, const std::type_identity_t<A>&... values) {
        auto* handler = Wanted(name.text);
        if (!handler) return;
        if (handler->type != typeid(Action<A...>)) throw WrongType(name.text, handler);
        auto listeners = TakeListeners(static_cast<HandlerOf<A...>&>(*handler));
        listeners(values...);
    }
    /// At the end of the frame, once, however often it is asked for.
    void PostEventDirty(Event<> name);

private:
    struct Handler {
        explicit Handler(const std::type_info& type) : type(type) {}
        virtual ~Handler() = default;
        virtual bool IsEmpty() const = 0;
        const std::type_info& type;
    };
    template <class... A> struct HandlerOf : Handler {
        HandlerOf() : Handler(typeid(Action<A...>)) {}
        bool IsEmpty() const override { return !listeners; }
        Action<A...> listeners;
        Action<A...> once;                               // those of them that hear one post only
    };
    struct Hash {
        using is_transparent = void;
        size_t operator()(string_view text) const { return std::hash<string_view>()(text); }
    };

    template <class... A> HandlerOf<A...>& OnListeningAdd(string_view name) {
        auto& handler = Slot(name);
        if (!handler || (handler->IsEmpty() && handler->type != typeid(Action<A...>))) handler = std::make_unique<HandlerOf<A...>>();
        else if (handler->type != typeid(Action<A...>)) RefuseAdd(*handler, typeid(Action<A...>));
        return static_cast<HandlerOf<A...>&>(*handler);
    }
    template <class... A> HandlerOf<A...>* OnListeningRemove(string_view name) {
        auto* handler = Find(name);
        if (!handler || handler->IsEmpty()) return nullptr;
        if (handler->type != typeid(Action<A...>)) RefuseRemove(name, *handler, typeid(Action<A...>));
        return static_cast<HandlerOf<A...>*>(handler);
    }
    template <class... A> static Action<A...> TakeListeners(HandlerOf<A...>& handler) {
        auto listeners = handler.listeners;
        if (handler.once) for (auto& one : std::exchange(handler.once, {}).Each()) handler.listeners -= one;
        return listeners;
    }
    template <class... A> static void Tell(HandlerOf<A...>& handler, const A&... values) {
        if (handler.once) TakeListeners(handler).CallGuarded(values...);
        else handler.listeners.CallGuarded(values...);
    }
    static void TellAny(HandlerOf<Value>& handler, const Value& value) { auto listeners = TakeListeners(handler); listeners(value); }
    template <class A> struct Boxed : Object { A value; };
    template <class A> static Value ToAny(const A& value) {
        if constexpr (requires { value.owner; }) return Value(Ref<Object>(value.owner));
        else if constexpr (std::is_class_v<A> && !std::convertible_to<const A&, string_view> && !std::same_as<A, DateTime>
            && !std::same_as<A, Value::Items> && !std::same_as<A, Value::Fields>) {
            auto box = New<Boxed<A>>();
            box->value = value;
            return Value(Ref<Object>(box));
        } else return Value(value);
    }

    std::unique_ptr<Handler>& Slot(string_view name);
    Handler* Find(string_view name) {
        if (!recent || recent->first != name) {              // most centers post the same name again and again
            auto place = eventHandles.find(name);
            if (place == eventHandles.end()) return nullptr;
            recent = &*place;
        }
        return recent->second->IsEmpty() ? nullptr : recent->second.get();
    }
    Handler* Wanted(string_view name) {                  // who hears a post
        if (ScriptNews::isWanted) [[unlikely]] ScriptNews::Tell(name);
        return Find(name);
    }
    [[noreturn]] static void RefuseAdd(const Handler& stored, const std::type_info& wanted);
    [[noreturn]] static void RefuseRemove(string_view name, const Handler& stored, const std::type_info& wanted);
    static Error WrongType(string_view name, const Handler* stored);
    Routine PostAtEndOfFrame(string name);

    std::unordered_map<string, std::unique_ptr<Handler>, Hash, std::equal_to<>> eventHandles;
    std::pair<const string, std::unique_ptr<Handler>>* recent = nullptr;
    List<string> eventNameDirty;
};

/// The base of objects that tell their own news.
struct EventDispatcher : Object {
    template <class A> void DispatchEvent(Event<A> name, const std::type_identity_t<A>& value) { _eventCenter->PostEvent(name, value); }
    void DispatchEvent(Event<> name) { _eventCenter->PostEvent(name); }
    template <class... A> void AddListener(Event<A...> name, std::type_identity_t<Action<A...>> listener) { _eventCenter->AddListener(name, std::move(listener)); }
    template <class... A> void AddListenerOnce(Event<A...> name, std::type_identity_t<Action<A...>> listener) { _eventCenter->AddListenerOnce(name, std::move(listener)); }
    template <class... A> void RemoveListener(Event<A...> name, std::type_identity_t<Action<A...>> listener) { _eventCenter->RemoveListener(name, std::move(listener)); }
    void RemoveEvent(string_view name) { _eventCenter->RemoveEvent(name); }
    void RemoveAllEvent() { _eventCenter->RemoveAllEvent(); }

    Ref<EventCenter> _eventCenter = New<EventCenter>();
};

/// The framework's own events. Those that carry something say so where they are posted: Event<float>(EventName::PROGRESS).
struct EventName {
#define NAME_OF_EVENT(_, name) static constexpr Event<> name = #name;
    FOR_EACH(NAME_OF_EVENT, _, COMPLETE, FAIL, PROGRESS, START, STOP, CHANGED, UI_LOAD_COMPLETE, UI_CREATE_COMPLETE, UI_ACTIVATE,
        UI_DEACTIVATE, UI_DESTROY, CLICK_MODAL, SHOW, SHOWED, CLOSE, CLOSED, HIDE, UNHIDE, RECYCLE, GAME_PAUSE, GAME_RESUME,
        APPLICATION_PAUSE, APPLICATION_RESUME, APPLICATION_FOCUS, APPLICATION_LOST_FOCUS, APPLICATION_Quit, LOW_MEMORY,
        SOUND_VOLUME_CHANGED, MUSIC_VOLUME_CHANGED, CUSTOM_BACK)
#undef NAME_OF_EVENT
};

/// One callback at one event of a dispatcher, until Destroy; with `autoDispose` for the first time only.
struct EventProcess : Object {
    EventProcess(Ref<EventDispatcher> dispatcher, string eventName, Action<> callback, bool autoDispose);
    void Created() override;
    void Destroy();
private:
    void Handle();
    Weak<EventDispatcher> _dispatcher;
    string _eventName;
    Action<> _callback;
    bool _autoDispose;
};
