/*
 * Describes what the well remembers: its coins, mood, granted wishes and last throw.
 */
#pragma once
#include "save/BaseDiskData.h"

ENUM(WellMood, Calm, Merry, Dry = 10);

struct Wish : Object {
    string text;
    int price = 0;
};

struct WellDiskData : BaseDiskData {
    int coins = 0;
    WellMood mood = WellMood::Calm;
    List<Ref<Wish>> wishes;
    double lastThrow = 0;
};
