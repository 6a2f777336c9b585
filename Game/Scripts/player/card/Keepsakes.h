#pragma once

/// Things for the card that achievements and friends' stories bring today: who had collected those before gets them, too.
struct Keepsakes {
    static void HandOver();
};
