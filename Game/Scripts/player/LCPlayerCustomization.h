#pragma once
#include "online/BaseVokLCObject.h"

struct PlayerPortraitData;
struct PlayerStickerData;

NAMES(PlayerCustomizationKey, SystemUserName, BackgroundId, PortraitId, PortraitSkinName, Stickers, PortraitData);

/// How a player's card looks.
struct LCPlayerCustomization : BaseVokLCObject {
    LCPlayerCustomization() : BaseVokLCObject(LCClassName::PlayerCustomization) {}
    COLUMNS(string, SystemUserName, BackgroundId);
    Ref<PlayerPortraitData> PortraitData() const;    // who has chosen none shows the first animal
    void PortraitData(const Ref<PlayerPortraitData>& value);
    List<Ref<PlayerStickerData>> Stickers() const;
    void Stickers(const List<Ref<PlayerStickerData>>& value);
};

/// What somebody has written on a player's board.
struct LCPlayerMessage : BaseVokLCObject {
    LCPlayerMessage() : BaseVokLCObject(LCClassName::PlayerMessage) {}
    COLUMNS(string, MessageId, SenderId, ReceiverId, Content);
    DateTime SendTime() const;
    void SendTime(const DateTime& value) { Set("SendTime", value.ToUtc()); }
};

/// A player who took part before the game was opened.
struct LocalLastTestUserData : Object {
    string platformId, platform;
};
struct LCLastTestUserData : BaseVokLCObject {
    LCLastTestUserData() : BaseVokLCObject(LCClassName::LastTestUser) {}
    COLUMNS(string, PlatformId, Platform);
    void LoadData(const Ref<LocalLastTestUserData>& data);
    Ref<LocalLastTestUserData> CasTestUserData() const;
};
