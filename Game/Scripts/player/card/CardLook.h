#pragma once
#include "player/PlayerDiskData.h"

struct LCPlayerCustomization;

/// How a player's card looks: his stickers, the lowest first, the friend in front, and what lies behind them.
struct CardLook {
    static constexpr Vector2 Reach{392, 304};    // from its middle to its rim: so far away the middle of a sticker may be
    static constexpr float Smallest = 0.5f, Largest = 2;

    static CardLook Usual();    // of whoever has changed nothing
    static CardLook Of(const LCPlayerCustomization& row);
    CardLook Sound() const;    // only what can be drawn: others may have written anything

    List<Ref<PlayerStickerData>> stickers;
    Ref<PlayerPortraitData> portrait;
    string backgroundId;
};
