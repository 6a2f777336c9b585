#pragma once
#include "script/Script.h"

/// The name of an event and what it carries: static constexpr Event<int> CoinsChanged = "CoinsChanged";
/// Event<Value> stands for any one value.
template <class... A> struct Event {
    constexpr Event(const char* text) : text(text) {}
    constexpr Event(string_view text) : text(text) {}
    Event(const string& text) : text(text) {}    // made at run time: lives as long as that text
    template <class... B>
        requires(!__is_same(Event<B...>, Event))
    constexpr explicit Event(const Event<B...>& other) : text(other.text) {}
    string_view text;
};

/// Listeners by the names of events. What one of them throws is logged, and the others go on.
struct EventCenter : Object {
    template <class... A> void AddListener(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        Add(name.text, typeid(Action<A...>), listener.handlers);
    }
    /// For the next post only.
    template <class... A> void AddListenerOnce(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        Add(name.text, typeid(Action<A...>), listener.handlers, true);
    }
    template <class... A> void RemoveListener(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        Remove(name.text, typeid(Action<A...>), listener.handlers);
    }
    void AddListener(Event<> name, Action<> listener) { AddListener<>(name, std::move(listener)); }
    void RemoveListener(Event<> name, Action<> listener) { RemoveListener<>(name, std::move(listener)); }
    void RemoveEvent(string_view name);
    template <class... A> void RemoveEvent(Event<A...> name) { RemoveEvent(name.text); }
    void RemoveAllEvent();

    void PostEvent(Event<> name);
    template <class A> void PostEvent(Event<A> name, const std::type_identity_t<A>& value) {
        auto* heard = Wanted(name.text);
        if (!heard) return;
        if (*heard->type == typeid(Action<A>)) Action<A>::CallGuarded(heard->Take(), value);
        else if (*heard->type == typeid(Action<Value>)) Action<Value>(heard->Take())(ToAny(value));
        else LogException(WrongType(name.text, *heard));
    }
    /// With several values the first listener that throws ends the post, and the caller gets its error.
    template <class... A>
        requires(sizeof...(A) > 1)
    void PostEvent(Event<A...> name, const std::type_identity_t<A>&... values) {
        auto* heard = Wanted(name.text);
        if (!heard) return;
        if (*heard->type != typeid(Action<A...>)) throw WrongType(name.text, *heard);
        Action<A...>(heard->Take())(values...);
    }
    /// At the end of the frame, once, however often it is asked for.
    void PostEventDirty(Event<> name);

    /// Listeners of any type, for those who keep them for others.
    void Add(string_view name, const std::type_info& type, const Core::Handlers& listener, bool once = false);
    void Remove(string_view name, const std::type_info& type, const Core::Handlers& listener);

private:
    struct Listeners {
        Core::Handlers Take();                   // for a post: those that hear only one leave
        const std::type_info* type = nullptr;    // of their callbacks
        Core::Handlers all;
        Core::Handlers once;    // those of them that hear one post only
    };
    struct Hash {
        using is_transparent = void;
        size_t operator()(string_view text) const { return std::hash<string_view>()(text); }
    };
    template <class A> struct Boxed : Object {
        A value;
    };
    template <class A> static Value ToAny(const A& value) {
        if constexpr (requires { value.owner; }) return Value(Ref<Object>(value.owner));
        else if constexpr (__is_class(A) && !Core::Fits<const A&, string_view> && !__is_same(A, DateTime) &&
                           !__is_same(A, Value::Items) && !__is_same(A, Value::Fields)) {
            auto box = New<Boxed<A>>();
            box->value = value;
            return Value(Ref<Object>(box));
        } else return Value(value);
    }

    Listeners* Find(string_view name) {
        if (!recent || recent->first != name) {    // most centers post the same name again and again
            auto place = listeners.find(name);
            if (place == listeners.end()) return nullptr;
            recent = &*place;
        }
        return recent->second.all ? &recent->second : nullptr;
    }
    Listeners* Wanted(string_view name) {    // who hears a post
        if (ScriptNews::isWanted) [[unlikely]]
            ScriptNews::Tell(name);
        return Find(name);
    }
    static Error WrongType(string_view name, const Listeners& stored);
    Routine PostAtEndOfFrame(string name);

    std::unordered_map<string, Listeners, Hash, std::equal_to<>> listeners;
    std::pair<const string, Listeners>* recent = nullptr;
    List<string> eventNameDirty;
};

/// The base of objects that tell their own news.
struct EventDispatcher : Object {
    template <class A> void DispatchEvent(Event<A> name, const std::type_identity_t<A>& value) {
        _eventCenter->PostEvent(name, value);
    }
    void DispatchEvent(Event<> name) { _eventCenter->PostEvent(name); }
    template <class... A> void AddListener(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        _eventCenter->AddListener(name, std::move(listener));
    }
    template <class... A> void AddListenerOnce(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        _eventCenter->AddListenerOnce(name, std::move(listener));
    }
    template <class... A> void RemoveListener(Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        _eventCenter->RemoveListener(name, std::move(listener));
    }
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
template <class... A> struct EventProcess : Object {
    EventProcess(Ref<EventDispatcher> dispatcher, string eventName, Action<A...> callback, bool autoDispose)
        : _dispatcher(dispatcher), _eventName(std::move(eventName)), _callback(std::move(callback)), _autoDispose(autoDispose) {}
    void Created() override { _dispatcher->AddListener(Event<A...>(_eventName), {this, &EventProcess::HandleEvent}); }
    void HandleEvent(A... payload) {
        const auto callback = _callback;
        if (_autoDispose) Destroy();
        callback(payload...);
    }
    void Destroy() {
        auto dispatcher = std::exchange(_dispatcher, nullptr).Lock();
        _callback = {};
        if (dispatcher) dispatcher->RemoveListener(Event<A...>(_eventName), {this, &EventProcess::HandleEvent});
    }
private:
    Weak<EventDispatcher> _dispatcher;
    string _eventName;
    Action<A...> _callback;
    bool _autoDispose;
};
