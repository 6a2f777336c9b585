#pragma once
#include "core/Core.h"

/// Who hears an event of a control. Listeners of two kinds: those written in the template, each of which can be switched off,
/// and those that code adds and takes away: button->onClick += {this, &Shop::Buy};
template <class... A> struct EventList {
    void Bind(const BoundCall& call) { bound.Add({call, true}); }    // for templates

    void operator()(A... arguments) const {
        const auto running = bound;    // a listener may change the list
        for (auto& [call, isOn] : running)
            if (isOn)
                Guard([&] {
                    if constexpr (sizeof...(A) == 1) (call(TypeOf<__decay(A)>(), &arguments), ...);
                    else call();
                });
        listeners.CallGuarded(arguments...);
    }
    EventList& operator+=(const Action<A...>& listener) {
        listeners += listener;
        return *this;
    }
    EventList& operator-=(const Action<A...>& listener) {
        listeners -= listener;
        return *this;
    }
    /// All that code has added; assign {} to empty it.
    Action<A...> listeners;

    int BoundCount() const { return bound.Count(); }
    bool BoundIsOn(int index) const { return bound[index].second; }
    void SwitchBound(int index, bool isOn) { bound[index].second = isOn; }
    bool IsEmpty() const { return bound.IsEmpty() && !listeners; }

private:
    List<std::pair<BoundCall, bool>> bound;
};
