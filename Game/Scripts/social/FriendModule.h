#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct LCUserData; struct VokLCIMMessage;

struct FriendEventName {
    static constexpr Event<> NeedReloadFriendRequestList = "NeedReloadFriendRequestList",
        CheckWateringState = "CheckWateringState", CloseWateringState = "CloseWateringState", CheckWateredState = "CheckWateredState";
};

/// Friends, and who would like to be one. All players are known by their system ids.
struct FriendModule : BaseModule {
    void OnPlayerLeft() override;

    // The friends
    Task<List<Ref<LCUserData>>> GetFriendDataList(bool ContainsBlackList = false);         // brings the list up to date
    const optional<List<Ref<LCUserData>>>& FriendList() const { return friendList; }       // as last asked for
    Task<bool> IsFriend(string playerId, bool reCache = false);
    Task<bool> IsFriendBySystemUserName(string systemUserName);
    static bool CheckBlockState(const Ref<LCUserData>& userData, const Ref<LCUserData>& friendData, bool showTip);     // true: one blocks the other

    // Requests
    Task<List<Ref<LCUserData>>> GetFriendRequestDataList();                  // who has asked the player
    Task<List<Ref<LCUserData>>> GetUserRequestDataList();                    // whom he has asked
    Task<List<string>> GetFriendRequestList();
    Task<bool> IsInRequestList(string playerId);
    Task<bool> IsRequesting(string playerId);
    void MarkNeedReloadFriendRequestList();
    Task<> CheckFriendRequestRedPoint();
    bool HasViewedFriendRequest(const string& path) const { return viewedFriendRequestCache.Contains(path); }
    void MarkViewedFriendRequest(const string& path) { viewedFriendRequestCache.AddOnce(path); }
    Task<bool> RequestAddFriend(string playerId);        // true: asked, or friends at once
    Task<> AcceptFriendRequest(string playerId);
    Task<> RefuseFriendRequest(string playerId);
    Task<> DeleteFriend(string playerId);
    void CopyNumberId(const string& uidNumber);          // for whoever shall find him

    // Whom he might like
    Task<List<Ref<LCUserData>>> GetRandomFriendRecommendObject(int count, string findText = {});
    Task<List<string>> GetRandomFriendRecommend(int count, string findText = {});
    /// So many of them, who was here lately first, and nobody twice before all have been shown.
    List<Ref<LCUserData>> PickNew(const List<Ref<LCUserData>>& candidates, int count, const DateTime& now);

    // Visits. There are none yet
    Ref<LCUserData> GetFriendData() const { return visitFriendData; }
    void ClearVisitFriendChannelChatCache() {}
    bool CheckMessageShowable(const Ref<VokLCIMMessage>& message) { return true; }          // it was said since the visit began

    // Watering each other's fields. Nobody does yet
    bool IsWateredFarmInCache(const string& farmUId) const { return WateredFarm.Contains(farmUId); }
    Task<Ref<LCUserData>> GetWateredByFriendHeadSpritAsync(string farmUId) { co_return nullptr; }
    void RewardWatering(const string& farmUId, const string& combineId) {}
    Task<> LoadIsWateredFarm() { co_return; }
    Task<> CheckFriendWateredFarm() { co_return; }
    Task<> RemoveMarkWatering(List<string> farmUIds);
    Task<bool> TakeWaterRewards(List<string> friendIds); // what they have left who watered his fields. False: it is still there

    Ref<EventCenter> FriendEventCenter = New<EventCenter>();
    Ref<LCUserData> visitFriendData;                     // whose island is visited
    List<string> WateredFarm, MarkWateringCache;         // watered by friends; by the player on this visit
private:
    static constexpr int LeastLevel = 5;                 // of strangers that are recommended
    void ForgetRequest(const string& playerId);          // it has been answered
    Task<> CatchUp(Ref<LCUserData> own);                 // brings his list in line with what others have answered and ended
    optional<List<Ref<LCUserData>>> friendList, friendRequestList;           // none: not asked for yet
    int requestChecks = 0;                               // only the last one counts
    List<string> viewedFriendRequestCache;               // marks that he has seen since the game began
    List<string> randomFriendRecommendCache;             // who was recommended already
};
