#pragma once
#include "online/BaseVokLCObject.h"

struct PlayerPortraitData; struct PlayerStickerData;

NAMES(PlayerCustomizationKey, SystemUserName, BackgroundId, PortraitId, PortraitSkinName, Stickers, PortraitData);

/// How a player's card looks.
struct LCPlayerCustomization : BaseVokLCObject {
    LCPlayerCustomization() : BaseVokLCObject(LCClassName::PlayerCustomization) {}
    string SystemUserName() const { return GetString(PlayerCustomizationKey::SystemUserName); }
    void SystemUserName(const string& value) { SetString(PlayerCustomizationKey::SystemUserName, value); }
    string BackgroundId() const { return GetString(PlayerCustomizationKey::BackgroundId); }
    void BackgroundId(const string& value) { SetString(PlayerCustomizationKey::BackgroundId, value); }
    Ref<PlayerPortraitData> PortraitData() const;        // who has chosen none shows the first animal
    void PortraitData(const Ref<PlayerPortraitData>& value);
    List<Ref<PlayerStickerData>> Stickers() const;
    void Stickers(const List<Ref<PlayerStickerData>>& value);
};

/// What somebody has written on a player's board.
struct LCPlayerMessage : BaseVokLCObject {
    LCPlayerMessage() : BaseVokLCObject(LCClassName::PlayerMessage) {}
    string MessageId() const { return GetString("MessageId"); }
    void MessageId(const string& value) { SetString("MessageId", value); }
    string SenderId() const { return GetString("SenderId"); }
    void SenderId(const string& value) { SetString("SenderId", value); }
    string ReceiverId() const { return GetString("ReceiverId"); }
    void ReceiverId(const string& value) { SetString("ReceiverId", value); }
    string Content() const { return GetString("Content"); }
    void Content(const string& value) { SetString("Content", value); }
    DateTime SendTime() const;
    void SendTime(const DateTime& value) { Set("SendTime", value.ToUtc()); }
};

/// A player who took part before the game was opened.
struct LocalLastTestUserData : Object { string platformId, platform; };
struct LCLastTestUserData : BaseVokLCObject {
    LCLastTestUserData() : BaseVokLCObject(LCClassName::LastTestUser) {}
    string PlatformId() const { return GetString("PlatformId"); }
    void PlatformId(const string& value) { SetString("PlatformId", value); }
    string Platform() const { return GetString("Platform"); }
    void Platform(const string& value) { SetString("Platform", value); }
    void LoadData(const Ref<LocalLastTestUserData>& data);
    Ref<LocalLastTestUserData> CasTestUserData() const;
};
