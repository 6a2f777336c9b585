#pragma once
#include "modules/BaseModule.h"

struct Wish;

struct WellEventName {
    static constexpr Event<int> CoinsChanged = "CoinsChanged";
};

/// Visitors throw coins into the well and buy wishes with them.
struct WellModule : BaseModule {
    void AddCoins(int count);
    Ref<Wish> BuyWish(const string& text);    // empty when the coins do not suffice

    Ref<EventCenter> WellEvent = New<EventCenter>();
};
