/*
 * Defines the player's record: level, name and picture, likes and blocks, and the stickers,
 * backgrounds and portraits of his card. Its setters change a field and then call SetDirty, so
 * changes should go through them. Some getters hand out the live list instead, and whoever changes
 * a list that way has to mark the record himself. What is chosen and what is owned are kept in
 * separate fields, and setting one does not touch the other.
 */
#pragma once
#include "save/BaseDiskData.h"

/// Where a sticker lies on the player's card.
struct PlayerStickerData : Object {
    string stickerId;
    bool displaying = false, isPortrait = false;
    float pos_x = 0, pos_y = 0, rotation = 0, scale = 0;
};
struct PlayerPortraitData : Object {
    string portraitId, skinName;
    float pos_x = 0, pos_y = 0, rotation = 0, scale = 0;
};
/// Experience beyond the highest level, and which that was.
struct LevelExp {
    // Item1 is the level and Item2 the experience, the order in which SetAdditionalExp fills them.
    int Item1 = 0, Item2 = 0;
};

/// The player's level, and how he shows himself. Only PlayerModule changes it.
struct PlayerDiskData : BaseDiskData {
    int GetLevel() const { return level; }
    void SetLevel(int value) {
        level = value;
        SetDirty();
    }
    int GetAdditionalLevel() const { return levelAdditionalExp.Item1; }
    int GetAdditionalExp() const { return levelAdditionalExp.Item2; }
    // Level and experience are replaced together, so the experience always belongs to the level
    // stored beside it.
    void SetAdditionalExp(int atLevel, int exp) {
        levelAdditionalExp = {atLevel, exp};
        SetDirty();
    }
    int GetRemoveObstacleIndex() const { return removeObstacleIndex; }
    // Counting starts at 1, so after the first call the index is 2.
    void AddRemoveObstacleIndex() {
        ++removeObstacleIndex;
        SetDirty();
    }
    bool IsInited() const { return isInit; }
    // There is no way back to false through this interface.
    void Inited() {
        isInit = true;
        SetDirty();
    }
    const string& GetLastLoginTime() const { return lastLoginTime; }
    void SetLastLoginTime(const string& value) {
        lastLoginTime = value;
        SetDirty();
    }
    int GetTradeSubmitCount() const { return tradeSubmitCount; }
    void AddTradeSubmitCount() {
        ++tradeSubmitCount;
        SetDirty();
    }

    // Name and picture
    const string& GetPlayerName();    // who has none gets the usual one
    /// Who has chosen no name yet is a new islander, in the language of whoever reads it.
    static string ShownName(const string& name);
    // Leaves isNameSeted alone. GetPlayerName stores the usual name through here, and that must
    // not use up the player's first choice of a name.
    void SetPlayerName(const string& value) {
        playerName = value;
        SetDirty();
    }
    // To be called when the player himself has chosen a name; from then on IsFirstSetName is
    // false.
    void NameSeted() {
        isNameSeted = true;
        SetDirty();
    }
    bool IsFirstSetName() const { return !isNameSeted; }
    int GetRenamedCount() const { return renameCount; }
    void AddRenameCount() {
        ++renameCount;
        SetDirty();
    }
    // Resets the count alone; IsFirstSetName keeps its answer.
    void ClearRenameCount() {
        renameCount = 0;
        SetDirty();
    }
    const string& GetSignature() const { return signature; }
    void SetSignature(const string& value) {
        signature = value;
        SetDirty();
    }
    const string& GetPlayerAvatarId() const { return playerAvatarId; }
    void SetPlayerAvatarId(const string& value) {
        playerAvatarId = value;
        SetDirty();
    }
    const string& GetPlayerAvatarFrameId() const { return playerAvatarFrameId; }
    void SetPlayerAvatarFrameId(const string& value) {
        playerAvatarFrameId = value;
        SetDirty();
    }
    // Static, since the value is not a field of this record and can be read without one.
    static string GetUserName();    // with which he signed in last, on this device
    static void SetUserName(const string& value);

    // Other players, by their ids
    List<string>& GetDailyLikes() { return dailyLikes; }
    void AddDailyLikes(const string& systemUserId) {
        // A second like for the same id leaves the list as it is.
        dailyLikes.AddOnce(systemUserId);
        SetDirty();
    }
    // Until this is called, IsTodayLiked stays true for the ids already in the list; nothing in
    // this record looks at the date.
    void RefreshDailyLikes() {
        dailyLikes.Clear();
        SetDirty();
    }
    bool IsTodayLiked(const string& systemUserId) const { return dailyLikes.Contains(systemUserId); }
    void BlockPlayer(const string& systemUserId) {
        blockedList.AddOnce(systemUserId);
        SetDirty();
    }
    void CancelBlockPlayer(const string& systemUserId) {
        blockedList.Remove(systemUserId);
        SetDirty();
    }

    // The player's card
    void UpdateStickers(const List<Ref<PlayerStickerData>>& value) {
        // Replaces the whole list, so a sticker missing from the new one is gone.
        stickers = value;
        SetDirty();
    }
    void UpdateSticker(const Ref<PlayerStickerData>& sticker);    // moved, or new
    void RemoveSticker(const string& stickerId) {
        // The entry is looked up by its id first, because the list removes by entry and not by id.
        stickers.Remove(GetSticker(stickerId));
        SetDirty();
    }
    List<string> GetStickerIds() const {
        return stickers.Select([](auto& sticker) { return sticker->stickerId; });
    }
    List<Ref<PlayerStickerData>>& GetStickers() { return stickers; }
    // Gives null for an id that is not on the card, which UpdateSticker uses to tell a new sticker
    // from a moved one.
    Ref<PlayerStickerData> GetSticker(const string& stickerId) const {
        return stickers.Find([&](auto& sticker) { return sticker->stickerId == stickerId; });
    }
    void ResetStickers() {
        // The portrait's sticker lives in its own field and survives this.
        stickers.Clear();
        SetDirty();
    }
    Ref<PlayerStickerData> GetPortraitStickerData() const { return portraitSticker; }
    void SetPortraitStickerData(const Ref<PlayerStickerData>& value) {
        portraitSticker = value;
        SetDirty();
    }
    void AddPlayerInfoBackground(const string& backgroundId) {
        backgroundIds.AddOnce(backgroundId);
        SetDirty();
    }
    // Makes a background the current one without adding it to the owned ones; that is the work of
    // AddPlayerInfoBackground.
    void SetPlayerInfoBackground(const string& backgroundId) {
        currentBackgroundId = backgroundId;
        SetDirty();
    }
    const string& GetPlayerInfoBackground() const { return currentBackgroundId; }
    List<string>& GetPlayerInfoBackgrounds() { return backgroundIds; }
    void AddPlayerPortrait(const Ref<PlayerPortraitData>& portrait) {
        portraitDatas.AddOnce(portrait);
        SetDirty();
    }
    // Chooses the portrait on show. The list behind GetPlayerPortraits is not changed.
    void SetPlayerPortrait(const Ref<PlayerPortraitData>& portrait) {
        portraitData = portrait;
        SetDirty();
    }
    Ref<PlayerPortraitData> GetPlayerPortrait() const { return portraitData; }
    List<Ref<PlayerPortraitData>>& GetPlayerPortraits() { return portraitDatas; }

    int level = 1;
    LevelExp levelAdditionalExp;
    bool isInit = false;    // name and picture were taken over from the account
    string playerName, signature;
    List<string> dailyLikes;
    string playerAvatarId, playerAvatarFrameId;
    int removeObstacleIndex = 1;    // one more than the ruins that were cleared
    string lastLoginTime;
    int tradeSubmitCount = 0;
    List<Ref<PlayerStickerData>> stickers;
    Ref<PlayerStickerData> portraitSticker;
    List<string> backgroundIds;
    string currentBackgroundId;
    Ref<PlayerPortraitData> portraitData;
    List<Ref<PlayerPortraitData>> portraitDatas;
    List<string> blockedList;
    // Tells a chosen name from the usual one that was filled in, which playerName alone cannot.
    bool isNameSeted = false;
    int renameCount = 0;    // of this month
};
