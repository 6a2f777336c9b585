#pragma once
#include "config/CSVConfig.h"

struct Sprite;

/// A ring around a player's picture. The first one is everybody's.
struct AvatarFrameVO : Object {
    Ref<Sprite> GetFrameImage() const;
    string FrameId, FrameName, Res, SourceDesc;
};
struct AvatarFrameCfg : CSVConfig<AvatarFrameVO, AvatarFrameCfg> {
    static constexpr const char* File = "Config/PlayerInfo/AvatarFrame";
};
