#pragma once

/// How the game gives the framework below it what only the game can make.
template <class T> struct Supply {
    using Maker = Ref<T> (*)();
    explicit Supply(Maker make) { maker = make; }
    static Ref<T> Make() { return maker ? maker() : Ref<T>(); }    // none when nobody supplies it
    static bool IsThere() { return maker != nullptr; }
private:
    static inline Maker maker = nullptr;
};

/// The usual way, beside the class: SUPPLY(ItemModule); or, of a derived class, SUPPLY(BaseLevelManager, TumbroLevelManager);
#define SUPPLY(T, ...) static const Supply<T> CORE_JOIN(supply_, __COUNTER__)(&NewAs<T __VA_OPT__(, ) __VA_ARGS__>)
template <class T, class Made = T> Ref<T> NewAs() { return New<Made>(); }
