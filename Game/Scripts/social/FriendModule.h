#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct LCUserData;
struct LCWateringData;
struct VokLCIMMessage;

struct FriendEventName {
    static constexpr Event<> NeedReloadFriendRequestList = "NeedReloadFriendRequestList",
                             CheckWateringState = "CheckWateringState", CloseWateringState = "CloseWateringState",
                             CheckWateredState = "CheckWateredState";
};

/// What was said on an island since the player first came there.
struct VisitChat {
    DateTime since;
    List<string> shown;    // messages
};

/// Friends, and who would like to be one. All players are known by their system ids.
struct FriendModule : BaseModule {
    void OnPlayerLeft() override;

    // The friends
    Task<List<Ref<LCUserData>>> GetFriendDataList(bool ContainsBlackList = false);      // brings the list up to date
    const optional<List<Ref<LCUserData>>>& FriendList() const { return friendList; }    // as last asked for
    Task<bool> IsFriend(string playerId, bool reCache = false);
    Task<bool> IsFriendBySystemUserName(string systemUserName);
    static bool CheckBlockState(
        const Ref<LCUserData>& userData, const Ref<LCUserData>& friendData, bool showTip);    // true: one blocks the other

    // Requests
    Task<List<Ref<LCUserData>>> GetFriendRequestDataList();    // who has asked the player
    Task<List<Ref<LCUserData>>> GetUserRequestDataList();      // whom he has asked
    Task<List<string>> GetFriendRequestList();
    Task<bool> IsInRequestList(string playerId);
    Task<bool> IsRequesting(string playerId);
    void MarkNeedReloadFriendRequestList();
    Task<> CheckFriendRequestRedPoint();
    bool HasViewedFriendRequest(const string& path) const { return viewedFriendRequestCache.Contains(path); }
    void MarkViewedFriendRequest(const string& path) { viewedFriendRequestCache.AddOnce(path); }
    Task<bool> RequestAddFriend(string playerId);    // true: asked, or friends at once
    Task<> AcceptFriendRequest(string playerId);
    Task<> RefuseFriendRequest(string playerId);
    Task<> DeleteFriend(string playerId);
    void CopyNumberId(const string& uidNumber);    // for whoever shall find him

    // Whom he might like
    Task<List<Ref<LCUserData>>> GetRandomFriendRecommendObject(int count, string findText = {});
    Task<List<string>> GetRandomFriendRecommend(int count, string findText = {});
    /// So many of them, who was here lately first, and nobody twice before all have been shown.
    List<Ref<LCUserData>> PickNew(const List<Ref<LCUserData>>& candidates, int count, const DateTime& now);

    // On another player's island: visits/Visit.cpp
    Task<bool> RequestVisitFriend(string playerId);    // true: he is there. A second tap waits with the first
    void BackHome();                                   // at once: no step of it waits for the services
    bool IsVisiting(const string& playerId) const;     // at this moment
    Ref<LCUserData> GetFriendData() const { return visitFriendData; }
    void CheckVisitFriendChannelChatTime(const string& friendSystemId);
    void ClearVisitFriendChannelChatCache();
    bool CheckMessageShowable(const Ref<VokLCIMMessage>& message);    // it was said since the visit began

    // Watering each other's fields: FriendModule.Watering.cpp
    int CurWateringStrength() const;
    int MaxWateringStrength() const;
    bool IsThirsty(const string& farmUid) const;                   // a field of the host that he may water
    bool DepletionPhysicalStrengthAsync(const string& farmUid);    // true: he has no strength left
    void CheckWateringFarmItems();    // the can is put down, or the last time something was in the way
    Task<int> MarkWatering(string hostId, List<string> farmUids);    // how many the row holds now: only these count
    Task<List<string>> GetFriendWateredFarm(string hostId);          // his fields that anybody has watered
    Task<> CheckFriendWateredFarm();                                 // the same for the island where the player is
    bool IsWateredFarmInCache(const string& farmUId) const { return WateredFarm.Contains(farmUId); }
    string GetWateredUserByFarmId(const string& farmUId) const;    // empty: nobody
    Task<Ref<LCUserData>> GetWateredByFriendHeadSpritAsync(string farmUId);
    void RewardWatering(const string& farmUId, const string& combineId);    // this grew there
    Task<> LoadIsWateredFarm();                                             // which of the player's own
    Task<> RemoveMarkWatering(List<string> farmUIds);                       // they are reaped
    Task<bool> TakeWaterRewards(
        List<string> friendIds);    // what they have left who watered his fields. False: it is still there
    void CheckWateringState() { FriendEventCenter->PostEvent(FriendEventName::CheckWateringState); }
    void CloseWateringState() { FriendEventCenter->PostEvent(FriendEventName::CloseWateringState); }
    void CheckWateredState() { FriendEventCenter->PostEvent(FriendEventName::CheckWateredState); }

    Ref<EventCenter> FriendEventCenter = New<EventCenter>();
    Ref<LCUserData> visitFriendData;                              // whose island is visited, or was last
    Dictionary<string, VisitChat> visitFriendChannelChatCache;    // by host, since he has signed in
    List<string> WateredFarm,
        MarkWateringCache;    // the player's own fields that friends have watered; those of the host that anybody has
    Dictionary<string, List<string>> UserWateredFarmCache;    // who watered which of the player's
private:
    static constexpr int LeastLevel = 5;                         // of strangers that are recommended
    void ForgetRequest(const string& playerId);                  // it has been answered
    Task<Ref<LCWateringData>> GetWateringData(string hostId);    // what the player has watered there
    Task<> SettleWatering();
    void ThankForWater(int fields);
    Task<bool> FetchWaterRewards(List<string> friendIds);
    Task<> ShareHarvest(List<string> farmUIds, Dictionary<string, string> crops);
    Task<> settling, sharing;
    Task<bool> fetching;
    Ref<LCUserData> knownHost;              // MarkWateringCache tells of his fields
    Dictionary<string, string> reaped;      // watered fields, and what grew there
    Task<> CatchUp(Ref<LCUserData> own);    // brings his list in line with what others have answered and ended
    optional<List<Ref<LCUserData>>> friendList, friendRequestList;    // none: not asked for yet
    int requestChecks = 0;                                            // only the last one counts
    List<string> viewedFriendRequestCache;                            // marks that he has seen since the game began
    List<string> randomFriendRecommendCache;                          // who was recommended already
};
