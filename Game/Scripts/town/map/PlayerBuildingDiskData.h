#pragma once
#include "save/BaseDiskData.h"

/// What the player owns of buildings, wherever they stand. A kind is a building's id in the tables, a uid is one of them.
struct PlayerBuildingDiskData : BaseDiskData {
    void AddBuildingObject(const string& kind, const string& uid);
    void AddBuildingObjectToStorage(const string& kind, const string& uid) { AddBuildingObject(kind, uid); }
    void RemoveBuildingObject(const string& kind, const string& uid);
    bool HasBuildingObject(const string& uid) const { return !uid.empty() && linkBuildingDatas.Contains(uid); }
    string GetLinkBuildingId(const string& uid) const { return linkBuildingDatas.Get(uid); }
    List<string>& GetBuildingObjectUIdList(const string& kind) { return buildingDatas[kind]; }
    int GetOwnedBuildingCount() const { return buildingDatas.Count(); }    // kinds

    void AddBuildingSkin(const string& kind, const string& skin);
    bool HasBuildingSkin(const string& kind, const string& skin) const;    // the usual one has no name

    const Dictionary<string, bool>& GetUnlockLivabilityBuildings() const { return buildingUnlockLivabilityDatas; }
    bool IsUnlockLivabilityBuilding(const string& uid) const { return buildingUnlockLivabilityDatas.Get(uid); }
    void SetUnlockLivabilityBuilding(const string& uid, bool value);

    void CompleteBuilding(const string& uid);
    bool IsBuildingComplete(const string& uid) const { return isBuildingCompleteDatas.Get(uid); }
    List<string> GetBuildingCompleteList() const;
    void SetNeedRenovate(const string& uid);
    bool IsNeedRenovate(const string& uid) const { return isBuildingNeedRenovate.Contains(uid); }
    void RenovateBuilding(const string& uid);
    void AddLevelUpBuilding(const string& uid) { isLevelUpBuildingDatas[uid] = true; }    // saved with the next change
    bool IsLevelUpBuilding(const string& uid) const { return isLevelUpBuildingDatas.Get(uid); }

    double GetStartBuildingTime(const string& uid) const { return startBuildingTimeDatas.Get(uid, -1); }
    void SetStartBuildingTime(const string& uid, double time);
    void InitStartBuildingTime(const string& uid, double time) { SetStartBuildingTime(uid, time); }
    List<string> GetStartBuildingTimeList() const { return startBuildingTimeDatas.Keys(); }

    void OnLoadAfterHandle() override;

    Dictionary<string, List<string>> buildingDatas, buildingSkinDatas;
    Dictionary<string, bool> buildingUnlockLivabilityDatas;    // its comfort has been counted
    Dictionary<string, bool> isBuildingCompleteDatas;
    List<string> isBuildingNeedRenovate;
    Dictionary<string, string> linkBuildingDatas;       // each uid's kind
    Dictionary<string, bool> isLevelUpBuildingDatas;    // another one stands in its place
    Dictionary<string, double> startBuildingTimeDatas;
};

/// Which kinds of buildings the player has got but not looked at yet.
struct BuildingFirstSeenDiskData : BaseDiskData {
    void SetBuildingFirstSeen(const string& kind, bool isNew);
    bool GetBuildingFirstSeen(const string& kind) const { return buildingFirstSeenDatas.Get(kind); }
    void MarkAsFirstSeen(const string& kind);    // once in a life
    void MarkAsViewed(const string& kind);
    void MarkMultipleAsViewed(const List<string>& kinds) {
        for (auto& kind : kinds) MarkAsViewed(kind);
    }
    void ClearAllFirstSeenStates();
    Dictionary<string, bool> buildingFirstSeenDatas;
};
