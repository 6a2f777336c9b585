#pragma once
#include "modules/BaseModule.h"
#include "player/PlayerEventName.h"
#include "town/grid/Point2D.h"
#include "util/CheckActionList.h"

enum class BuildingType;
struct BuildingObject_CombineVO;
struct BuildingObjectSceneInfoVO;
struct CardLook;
struct CellObject;
struct LCPlayerMessage;
struct LCUserData;
struct Sprite;

ENUM(PlayerMessagePermission, Everyone, FriendsOnly, Disable);
ENUM(PlayerInfoType, Self, Strangers, Friends);    // who somebody is to the player

/// The player's own progress: level, comfort, what he owns of buildings, what he builds and clears.
/// A "uid" names one copy of a building, or one ruin.
struct PlayerModule : BaseModule {
    // Level and experience
    int GetLevel() const;
    bool IsCelebrating() const;    // a new level, or is about to
    void SetLevel(int level);
    int GetExp() const;
    void SetExp(int exp);
    void AddExp(int exp, bool uiUpdateNow = true);
    int GetLevelUpNeedExp() const { return GetLevelUpNeedExp(GetLevel()); }
    int GetLevelUpNeedExp(int level) const;
    void CheckLevelUp();
    void OnLevelUp(int needExp, int level);
    void OnLevelUpLinkModules(int level);
    void OnUpdateLevelUp();
    void CheckLevelUpBehaviors();    // at the start: those that a quit has cut off
    int GetAdditionalLevel() const;
    int GetAdditionalExp() const;    // earned beyond the highest level
    void SetAdditionalExp(int level, int exp);
    bool IsMaxLevel() const;
    void CheckUISubs(const string& itemId, int count);    // gained, and still on its way to the display: negative when it arrives
    float GetUISubsValue(const string& itemId) const { return uiSubs.Get(itemId); }
    int GetExpUIValue() const;

    // Comfort: PlayerModule.Livability.cpp
    int GetLivability();
    void CheckLivability(const string& uid);
    Task<> OnLivabilityChanged();
    Task<> CheckUploadLivability();
    const Dictionary<string, bool>& GetUnlockLivabilityBuildings() const;
    int AddLivabilityCache() const { return addLivabilityCache; }
    void AddLivabilityCache(int value) { addLivabilityCache = value; }

    // Buildings that the player owns: PlayerModule.Buildings.cpp
    void OnAddBuildingObject(const string& buildingId, const string& uid);
    void AddBuildingObjectToStorage(const string& buildingId, int count = 1);
    void CheckCellObject(const Ref<CellObject>& object);
    void RemoveStorageBuildingObjects(const string& buildingId, int count);
    void SetIsPlaced(const string& uid, bool isPlaced);
    void SetIsFirstClip(const string& uid, bool isFirstClip);
    void AddLevelUpBuilding(const string& uid);
    void UnlockBuildingSkin(const string& buildingId, const string& skinId);
    void ClearModuleCache();    // when the player signs out
    void OnPlayerLeft() override;

    bool HasBuilding(const string& uid) const;
    bool HasBuildingById(const string& buildingId) const;
    string GetBuildingObjectId(const string& uid) const { return GetLinkBuildingId(uid); }
    string GetLinkBuildingId(const string& uid) const;
    Ref<BuildingObjectSceneInfoVO> GetBuildingObjectSceneInfoVOByUId(const string& uid) const;
    List<string> GetBuildingObjectUIdList(const string& buildingId) const;
    int GetBuildingObjectCount(const string& buildingId) const;
    int GetOwnedBuildingCount() const;
    bool IsPlaceBuilding(const string& uid) const { return buildingPlaceDatas.Get(uid); }
    bool IsLevelUpBuilding(const string& uid) const;
    bool IsFirstClip(const string& uid) const { return firstClipDatas.Get(uid); }
    int GetPlaceBuildingObjectCount(const string& buildingId) const;
    int GetLevelUpedBuildingObjectCount(const string& buildingId) const;
    List<string> GetStorageBuildingObjects(const string& buildingId) const;
    int GetStorageBuildingObjectCount(const string& buildingId) const { return GetStorageBuildingObjects(buildingId).Count(); }
    string GetStorageBuildingObjectUId(const string& buildingId) const;    // the first one; empty when there is none
    bool IsNeedBuyBuildingObject(const string& buildingId) const { return GetStorageBuildingObjectCount(buildingId) < 1; }
    bool IsBuildingComplete(const string& uid) const;
    bool IsBuildingCompleteById(const string& buildingId) const { return GetBuildingObjectCompleteCount(buildingId) > 0; }
    int GetBuildingObjectCompleteCount(const string& buildingId) const;
    List<string> GetBuildingCompleteList() const;
    int GetBuildingObjectCountByBuildingTag(const string& tag);
    List<string> GetHasBuildingObjectsByTag(BuildingType type, const string& tag) const;
    List<Ref<BuildingObjectSceneInfoVO>> GetBuildingsFromCfgByTag(BuildingType type, const string& tag) const;
    bool HasTriggerBuildingUnlock(const string& triggerId);
    int GetCanBuyBuildingObjectCount(const string& buildingId);    // -1: as many as you like
    int GetCanUnlockBuildingObjectCount(const string& buildingId) const;
    bool GetIsBuildingObjectCanDisplayByTag(BuildingType type, const string& tag);
    bool IsCanShowBuilding(const string& buildingId, const string& tag) const;
    bool IsCanBuyBuildingObject(const string& buildingId) const;
    bool HasBuildingSkin(const string& buildingId, const string& skinId) const;
    bool MayWearSkin(
        const string& buildingId, const string& skinId) const;    // owned, or one of those that every such building has
    List<Ref<BuildingObject_CombineVO>> GetUnlockProps(const string& buildingId) const;
    List<Ref<BuildingObject_CombineVO>> GetUnlockPropsAndNextUnlock(const string& buildingId) const;

    // Construction, in seconds of TimeModule->GetOrderTime: PlayerModule.Construction.cpp
    double GetStartBuildingTime(const string& uid) const;    // -1: it has not begun
    bool BeganTogether(const string& one, const string& other) const {
        return std::abs(GetStartBuildingTime(one) - GetStartBuildingTime(other)) <= 1;
    }
    void SetStartBuildingTime(const string& uid, double time);
    void InitStartBuildingTime(const string& uid, double time);
    List<string> GetStartBuildingTimeList() const;
    string GetLinkParentBuildingUId(const string& uid) const;    // whose time counts for it
    float GetBuildingTimeMax(const string& uid) const;
    double GetBuildingTimeMaxWithBuff(const string& uid) const;
    bool IsNeedTime(const string& uid) const { return GetBuildingTimeMaxWithBuff(uid) > 0; }
    double GetBuildingTimeRemain(const string& uid) const;
    bool IsBuildingTimeEnd(const string& uid) const { return GetBuildingTimeRemain(uid) <= 0; }
    void JumpBuildRemainTime(const string& uid);
    void JumpAllBuildTime();
    void CompleteBuilding(const string& uid);
    void ClipBuilding(const string& uid);    // the opening ceremony
    void ResumeClipPerformances();           // those that the last run has not ended
    bool IsNeedRenovate(const string& uid) const;
    void SetNeedRenovate(const string& uid, bool isNeeded = true);
    void RenovateBuilding(const string& uid);

    // Ruins: PlayerModule.Obstacles.cpp
    void StartRemoveObstacle(const string& uid);
    void RemoveObstacle(const string& uid);
    bool IsCleanningObstacle(const string& uid) const;
    bool IsRemovingObstacle(const string& uid) const { return removingObstacles.contains(uid); }    // it goes at this moment
    double GetStartCleanObstacleTime(const string& uid) const;
    void SetStartCleanObstacleTime(const string& uid, double start);
    double GetCleanObstacleTimeMax(const string& uid) const;
    double GetCleanObstacleTimeMaxWithBuff(const string& uid) const;
    float GetCleanObstacleTimeRemain(const string& uid) const;
    bool IsCleanObstacleTimeEnd(const string& uid) const;
    bool IsCleanObstacleComplete(const string& uid) const;
    void JumpCleanObstacleRemainTime(const string& uid);
    void JumpAllCleanObstacleRemainTime();
    List<string> GetStartCleanObstacleTimeList() const;
    int GetRemoveObstacleIndex() const;
    void RestoreObstacleGroundTiles(const string& uid, bool postEvent = true);
    void RestoreObstacleGroundTileses(const List<string>& uids);

    // Days and small things: PlayerModule.Days.cpp
    Task<> SetLoginToday();
    Task<bool> IsLoginToday();    // true: today's is still to be noted
    Task<int> GetLoginDays();
    bool IsLongTimeNoLogin() const { return false; }
    void CheckIsLongTimeNoLogin() {}
    int GetTradeSubmitCount() const;
    void AddTradeSubmitCount();
    int GetStoreLevel() const;
    void AddStoreLevel();
    void RefreshDaily();
    bool IsTestMode() const;
    void StartItemHelpCD();    // the guild was asked for goods: it rests until the entry goes
    bool HasItemHelpCD() const;
    double GetItemHelpCD() const;
    void RemoveItemHelpCD();

    // Who he is to others: PlayerModule.Names.cpp
    string GetLoginUserName() const;
    string GetUserName() const { return GetLoginUserName(); }
    string GetWendleGameUserId() const;
    string GetPlayerName() const;
    string GetDefaultSignature() const { return "小岛最近风平浪静。"; }
    string GetSignature() const;
    bool IsFirstSetName() const;    // the first name is a present
    void NameSeted();
    void ShareName(LCUserData& row) const;    // others may not have heard of the last change
    int GetReNamedCount() const;              // this month
    void AddRenameCount();
    void ClearRenameCount();
    bool IsInvalid(const string& name) const;
    /// True: it is his name now. False: it was refused, and he knows why. Without a row the player's own is loaded.
    Task<bool> SetPlayerName(string playerName, Ref<LCUserData> userData = nullptr);
    Task<bool> SetSignature(string signature, Ref<LCUserData> userData);

    // His picture and the ring around it; without a row his own: PlayerModule.Avatar.cpp
    string GetDefaultAvatarId() const;
    string GetDefaultAvatarFrameId() const;
    string GetPlayerAvatarId(const Ref<LCUserData>& userData = nullptr) const;
    Ref<Sprite> GetPlayerAvatar(const Ref<LCUserData>& userData = nullptr) const;
    string GetPlayerAvatarFrameId(const Ref<LCUserData>& userData = nullptr) const;
    Ref<Sprite> GetAvatarFrame(const Ref<LCUserData>& userData) const;
    Ref<Sprite> GetAvatarFrame(const string& frameId) const;
    bool HasAvatarFrame(const string& frameId) const;
    void AddAvatarFrame(const string& frameId);
    Task<> SetPlayerAvatarId(string avatarId);
    Task<> SetPlayerAvatarFrameId(string avatarFrameId);
    void OnPlayerAvatarChanged() { PlayerEvent->PostEvent(PlayerEventName::OnChangeAvatar); }

    // His card: PlayerModule.Card.cpp
    CardLook GetCardLook() const;                    // as it is saved
    Task<CardLook> FindCardLook(string playerId);    // as others see anybody's
    Task<bool> SaveCard(CardLook look);              // false: row and save are as they were
    bool HasSticker(const string& stickerId) const;
    void AddSticker(const string& stickerId);
    bool HasPlayerInfoBackground(const string& backgroundId) const;
    void AddPlayerInfoBackground(string backgroundId);

    // Players about each other: PlayerModule.Likes.cpp
    Task<PlayerInfoType> UpdatePlayerInfoType(Ref<LCUserData> userData);
    Task<bool> AddLikes(PlayerInfoType infoType, Ref<LCUserData> userData);    // false: he knows why not
    bool IsTodayLiked(const string& systemId) const;
    Task<bool> IsBlocked(string systemId);                          // by the player
    Task<> CheckBlockPlayer(string systemId, string playerName);    // asks first, and lifts a block in the same way
    static constexpr int MostBlocked = 100;
    Task<bool> SetMessagePermission(PlayerMessagePermission permission);    // who may write on his board

    // Messages on players' boards: PlayerModule.Board.cpp
    static constexpr int MostMessages = 100;                                  // that are shown
    Task<List<Ref<LCPlayerMessage>>> GetPlayerMessages(string receiverId);    // the newest first
    Task<Ref<LCPlayerMessage>> GetMessageFromSender(string receiverId, string senderId);
    Task<bool> SendPlayerInfoMessage(
        string text, string receiverId);    // in place of his last one there. False: he knows why not
    Task<> DeletePlayerMessage(Ref<LCPlayerMessage> message);
    Task<bool> CheckHasMessagePermission(Ref<LCUserData> userData);
    string GetForbidPermissionShowTip(PlayerMessagePermission permission) const;

    Ref<EventCenter> PlayerEvent = New<EventCenter>();
    Dictionary<string, bool> buildingPlaceDatas, firstClipDatas;

private:
    Task<> SetBlocked(string systemId, bool isBlocked);
    void CheckWhoseBuildings();    // forgets what was counted for another player's
    void RunLevelUpBehaviors();
    void QueueClipPerformance(const string& uid);
    void PlayClipPerformance(const string& uid, const CheckActionEnd& end);
    Routine RemoveObstacleAsync(string uid);
    void ReplaceGround(const List<Point2D>& cells);
    void EndObstacle(const Ref<CellObject>& obstacle);

    Dictionary<string, float> uiSubs;
    bool lockExpTriggerTask = false;    // "TaskList" waits until the display has caught up
    CheckActionEnd unlockExpTriggerTask;
    List<int> reachedLevels;    // whose behaviours wait for the tips to close
    bool livabilityChangedDirty = true, isUploadWaiting = false;
    int addLivabilityCache = 0, _livability = 0;
    Weak<Object> countedFor;    // the record that comfort and tags were counted in
    Dictionary<string, List<string>> buildCountByTagCache;
    std::set<string> removingObstacles;
};
