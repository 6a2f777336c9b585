/*
 * Holds the parts of the player's record that need more than a plain assignment: the sign-in name,
 * which goes to the account's own storage and not into a field here, the usual name for a player
 * without one, and the update of a single sticker.
 */
#include "player/PlayerDiskData.h"
#include "account/login/AccountSystemSaveSystem.h"
#include "config/settings/GlobalSettingCfg.h"
#include "localization/LocalizationManager.h"

DESCRIBE(PlayerStickerData, Object, stickerId, displaying, isPortrait, pos_x, pos_y, rotation, scale);
DESCRIBE(PlayerPortraitData, Object, portraitId, skinName, pos_x, pos_y, rotation, scale);
DESCRIBE(LevelExp, void, Item1, Item2);
DESCRIBE(PlayerDiskData, BaseDiskData, level, levelAdditionalExp, isInit, playerName, signature, dailyLikes, playerAvatarId,
    playerAvatarFrameId, removeObstacleIndex, lastLoginTime, tradeSubmitCount, stickers, portraitSticker, backgroundIds,
    currentBackgroundId, portraitData, portraitDatas, blockedList, isNameSeted, renameCount);

constexpr const char* UserNameKey = "SaveUserName";
string PlayerDiskData::GetUserName() { return WendleGameService::AccountSystemSaveSystem::GetString(UserNameKey); }
void PlayerDiskData::SetUserName(const string& value) {
    WendleGameService::AccountSystemSaveSystem::SetString(UserNameKey, value);
}

static const string& UsualName() { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->DefaultPlayerName; }
const string& PlayerDiskData::GetPlayerName() {
    // The first read of an empty name stores the usual one and marks the record as changed. If
    // none is configured, the result stays empty.
    if (playerName.empty())
        if (const string& usual = UsualName(); !usual.empty()) SetPlayerName(usual);
    return playerName;
}
// The untranslated usual name is what gets stored, so it can be compared here and translated for
// each reader.
string PlayerDiskData::ShownName(const string& name) { return name == UsualName() ? Localized(name) : name; }
void PlayerDiskData::UpdateSticker(const Ref<PlayerStickerData>& sticker) {
    // A known sticker only takes over its placement; displaying and isPortrait keep their old
    // values.
    if (auto known = GetSticker(sticker->stickerId)) {
        known->pos_x = sticker->pos_x;
        known->pos_y = sticker->pos_y;
        known->rotation = sticker->rotation;
        known->scale = sticker->scale;
    } else stickers.Add(sticker);
    SetDirty();
}
