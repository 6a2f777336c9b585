#pragma once
#include "core/Types.h"

namespace Core {
/// Something that begins anew with each game: tests play many in one process.
struct Renewable {
    constexpr Renewable() = default;
    Renewable(const Renewable&) = delete;
    virtual void Renew() = 0;
    void Enter();    // into the list of those that have been used
    Renewable* next = nullptr;
    bool isEntered = false;
protected:
    ~Renewable() = default;
};
/// Ends the running game: scene, routines, tasks, single instances, clock, dice. Then another can begin.
void BeginFreshGame();
}    // namespace Core

/// A static variable of one game: static PerGame<Ref<DriverManager>> instance;
template <class T> struct PerGame : Core::Renewable {
    constexpr PerGame() = default;
    PerGame& operator=(T other) {
        Get() = std::move(other);
        return *this;
    }
    T& Get() {
        if (!isEntered) [[unlikely]] {
            Enter();
            value = new T();
        }
        return *value;
    }
    T& operator*() { return Get(); }
    operator T&() { return Get(); }
    decltype(auto) operator->() {
        if constexpr (requires(T& value) { value.operator->(); }) return (Get());
        else return &Get();
    }
    explicit operator bool()
        requires requires(T& value) { bool(value); }
    {
        return bool(Get());
    }
private:
    void Renew() override {
        T* const old = value;
        value = nullptr;
        delete old;    // its end may ask for it again
    }
    T* value = nullptr;
};

/// The one instance of a class in this game, made on first use.
template <class T> Ref<T> InstanceOf() {
    static PerGame<Ref<T>> instance;
    if (!instance.Get().pointer) {
        auto made = New<T>();
        if (!instance.Get().pointer) instance.Get() = made;
    }
    return instance.Get();
}
