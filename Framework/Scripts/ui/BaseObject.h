#pragma once
#include "events/EventCenter.h"
#include "resources/Resources.h"

template <class... A> struct EventList;

namespace Core {
/// Hears a list of handlers for somebody. With it ends the hearing, whichever of the two goes first.
struct AnyEar : Object {
    explicit AnyEar(Handlers handlers) : handlers(std::move(handlers)) {}
    void Stop() { handlers = {}; }
    Handlers handlers;
};
template <class... A> struct Ear : AnyEar {
    using AnyEar::AnyEar;
    void Hear(A... arguments) { Action<A...>{handlers}(arguments...); }
};
}    // namespace Core

/// The base of the game's components. A base class prepares itself in OnReadyAwake and OnReadyStart,
/// a class does its own work in OnAwake and OnStart.
struct BaseObject : Component {
    virtual void OnReadyAwake() {}
    virtual void OnAwake() {}
    virtual void OnReadyStart() {}
    virtual void OnStart() {}
    void OnEnable() override {}
    void OnDisable() override;
    void OnDestroy() override {}

    bool IsStarted() const { return isStarted; }

    /// Hears an event until the component is disabled: called in OnEnable.
    template <class... A> void Listen(
        const Ref<EventCenter>& center, Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        ListenTo(center, name.text, typeid(Action<A...>), listener.handlers);
    }
    template <class... A> void Listen(
        const Ref<EventDispatcher>& dispatcher, Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        Listen(dispatcher->_eventCenter, name, std::move(listener));
    }
    /// The same for a plain list of handlers: Listen(toggle->onChange, {this, &Lamp::OnToggle});
    template <class... A> void Listen(Action<A...>& list, std::type_identity_t<Action<A...>> handler) {
        auto ear = New<Core::Ear<A...>>(handler.handlers);
        list += {Weak(ear), &Core::Ear<A...>::Hear};
        heard.Add({ear, &Core::AnyEar::Stop});
    }
    template <class... A> void Listen(EventList<A...>& list, std::type_identity_t<Action<A...>> handler) {
        Listen(list.listeners, std::move(handler));
    }

    /// Milliseconds that the components of each class have spent in OnAwake and OnStart.
    static Dictionary<string, float>& timeConsuming();

    void Awake() override;
    void Start() override;
private:
    void ListenTo(const Ref<EventCenter>& center, string_view name, const std::type_info& type, const Core::Handlers& listener);
    void Measure(void (BaseObject::*hook)());
    bool isStarted = false;
    List<Action<>> heard;    // what ends it
};

/// The base of the framework's assets of settings.
struct BaseScriptableObject : SettingsAsset {
    virtual bool IsShowDes() const { return false; }
    virtual void OnReadyAwake() {}
    virtual void OnAwake() {}
    virtual void OnReadyStart() {}
    virtual void OnStart() {}
    virtual void OnDisableHandle() {}
    void Awake() override;
    void OnDisable() override { OnDisableHandle(); }
    string desc;
};

/// Under which name this copy of the game is counted: TrackingPoint.asset
struct ChannelName : SettingsAsset {
    static Ref<ChannelName> Instance();
    const string& GetChannel() const { return curChannel; }
    void SetChannel(const string& channel) { curChannel = channel; }
    string curChannel = "NONE";
};
