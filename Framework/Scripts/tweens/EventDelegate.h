#pragma once

/// A callback in a list of those that hear the end of something: given in code, or a method named in a template.
struct EventDelegate : Object {
    using Callback = Action<>;
    EventDelegate() = default;
    explicit EventDelegate(Callback callback) : callback(std::move(callback)) {}
    explicit EventDelegate(const BoundCall& call) : call(call) {}
    EventDelegate(const Ref<Component>& target, const string& methodName);

    bool IsValid() const { return callback || call.method; }
    bool IsEnabled() const;    // false while the component of a named method is switched off
    bool Execute() const;      // false when there was nothing to call
    void Clear() {
        callback = {};
        call = {};
    }
    bool Is(const Callback& other) const;    // a method named in a template is the same as that method in code
    bool Is(const EventDelegate& other) const;

    bool oneShot = false;    // gone after its first call
    Callback callback;
    BoundCall call;
};

/// Such callbacks in their order. One that throws is logged and the others run; each may change the list.
struct EventDelegates {
    void Bind(const BoundCall& call) { Add(New<EventDelegate>(call)); }    // for templates
    /// One that is there already stays as it is.
    Ref<EventDelegate> Add(const Action<>& callback, bool oneShot = false);
    void Add(const Ref<EventDelegate>& record);
    Ref<EventDelegate> Set(const Action<>& callback);
    void Set(const Ref<EventDelegate>& record);
    bool Remove(const Action<>& callback);
    bool Remove(const EventDelegate& record);
    void Clear() { records.Clear(); }
    void Execute();
    bool IsValid() const {
        return records.Any([](auto& record) { return record && record->IsValid(); });
    }

    List<Ref<EventDelegate>> records;
};
