#pragma once
#include "config/CSVConfig.h"

struct Sprite;

/// A picture that a player can show himself with: a drawing of its own, or a friend's icon.
struct TumbroAvatarVO : Object {
    Ref<Sprite> GetAvatarImage() const;
    string AvatarId, AvatarImage, AvatarName, AvatarDesc, LinkSceneUnitId;
};
struct TumbroAvatarCfg : CSVConfig<TumbroAvatarVO, TumbroAvatarCfg> {
    static constexpr const char* File = "Config/TumbroAvatar";
};

/// What lies behind everything on his card.
struct PlayerInfoBackgroundVO : Object {
    Ref<Sprite> GetIcon() const;
    Color GetBottomColor() const;
    string BackgroundId, BackgroundName, Res, BottomColor, SourceDesc;
};
struct PlayerInfoBackgroundCfg : CSVConfig<PlayerInfoBackgroundVO, PlayerInfoBackgroundCfg> {
    static constexpr const char* File = "Config/PlayerInfo/PlayerInfoBackground";
};

/// A sticker for the card. A friend's id is that friend's picture.
struct PlayerInfoStickerVO : Object {
    Ref<Sprite> GetIcon(const string& stickerId) const;
    string StickerId, StickerName, Res, SourceDesc;
};
struct PlayerInfoStickerCfg : CSVConfig<PlayerInfoStickerVO, PlayerInfoStickerCfg> {
    static constexpr const char* File = "Config/PlayerInfo/PlayerInfoSticker";
    Ref<Sprite> GetIcon(const string& stickerId) { return GetData(stickerId)->GetIcon(stickerId); }
};

/// A number of his life that the card tells.
struct PlayerInfoCareerVO : Object {
    string CareerId, CareerName, StatisticsKey;
};
struct PlayerInfoCareerCfg : CSVConfig<PlayerInfoCareerVO, PlayerInfoCareerCfg> {
    static constexpr const char* File = "Config/PlayerInfo/PlayerInfoCareer";
};
