#pragma once

/// How the game gives the framework below it what only the game can make:
/// static const Supply<BaseLevelManager> levels(&NewAs<BaseLevelManager, TumbroLevelManager>);
template <class T> struct Supply {
    using Maker = Ref<T> (*)();
    explicit Supply(Maker make) { maker = make; }
    static Ref<T> Make() { return maker ? maker() : Ref<T>(); }      // none when nobody supplies it
    static bool IsThere() { return maker != nullptr; }
private:
    static inline Maker maker = nullptr;
};

/// The usual maker.
template <class T, class Made = T> Ref<T> NewAs() { return New<Made>(); }
