#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct LCUserData;

struct FriendEventName {
    static constexpr Event<> CheckWateringState = "CheckWateringState", CloseWateringState = "CloseWateringState", CheckWateredState = "CheckWateredState";
};

/// Friends who water each other's fields. The player has none yet.
struct FriendModule : BaseModule {
    bool IsWateredFarmInCache(const string& farmUId) const { return WateredFarm.Contains(farmUId); }
    Task<Ref<LCUserData>> GetWateredByFriendHeadSpritAsync(string farmUId) { co_return nullptr; }
    void RewardWatering(const string& farmUId, const string& combineId) {}
    void ClearVisitFriendChannelChatCache() {}
    Task<bool> IsFriend(string userSystemId, bool reCheckCache = false) { co_return false; }
    void CopyNumberId(const string& numberId);               // for whoever shall find him
    Task<> LoadIsWateredFarm() { co_return; }
    Task<> RemoveMarkWatering(List<string> farmUIds);

    void OnPlayerLeft() override {
        visitFriendData = nullptr;
        MarkWateringCache.Clear();
    }

    Ref<EventCenter> FriendEvent = New<EventCenter>();
    Ref<LCUserData> visitFriendData;                         // whose island is visited
    List<string> WateredFarm, MarkWateringCache;             // watered by friends; by the player on this visit
};
