#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "online/BaseVokLCObject.h"

struct BuildingSaveData;
struct LandscapingData;

NAMES(LandscapingDataKey, LandscapingData, CreatorUserId, LandscapingName, IsPublicShare, UId);

/// A design as the services have it.
struct LCLandscapingData : BaseVokLCObject {
    LCLandscapingData() : BaseVokLCObject(LCClassName::LandscapingData) {}
    void LoadFromLandscapingData(const Ref<::LandscapingData>& design);
    Ref<::LandscapingData> LandscapingData() const;    // none when the column holds none
};

/// Each tells the id of the design.
struct LandscapingEventName {
    static constexpr Event<string> CreateLandscaping = "CreateLandscaping";
    static constexpr Event<string> DeleteLandscaping = "DeleteLandscaping";
    static constexpr Event<string> FavoriteLandscaping = "FavoriteLandscaping";
    static constexpr Event<string> UnfavoriteLandscaping = "UnfavoriteLandscaping";
    static constexpr Event<string> ShareStatusChanged = "ShareStatusChanged";
};

/// Designs of corners: the player's own, those that he keeps of others, and what he has looked up.
struct LandscapingModule : BaseModule {
    static constexpr int MaxLandscapingCount = 10;
    static constexpr int MaxFavoriteCount = 20;    // each brings its picture into the save
    using Design = Ref<::LandscapingData>;
    void OnPlayerLeft() override { temporaryRemoteLandscapings.Clear(); }

    List<Design>& GetMyLandscapingData() const;
    List<Design>& GetFavoriteLandscapingData() const;
    List<Design> GetAllLandscapingData() const;
    /// Own ones first, then those he keeps, also by the number that others know, then those looked up.
    Design GetLandscapingData(const string& id) const;
    bool IsMine(const string& id) const;

    /// The new one's id; empty when he has too many already.
    string CreateLandscapingFromSelection(const string& name, const string& description, const Ref<BuildingSaveData>& layout,
        const string& png, float width, float height);
    void CreateNewLandscaping(const Design& design);
    Task<bool> DeleteLandscaping(string id);
    bool FavoriteLandscaping(const Design& design);
    bool UnfavoriteLandscaping(const string& id);
    Design KeptCopyOf(const Design& design) const;
    bool IsLandscapingFavorited(const Design& design) const { return bool(KeptCopyOf(design)); }

    // With the services
    Task<Design> FindLandscapingByUId(string uid);    // a shared one. Empty: there is none. Without an answer it throws
    void AddTemporaryRemoteLandscaping(const Design& design);
    Task<bool> SetLandscapingShareStatus(string id, bool isPublic);
    Task<bool> UpdateLandscapingToCloud(Design design);
    Task<> SaveLandscapingToCloud(Design design);

    Ref<EventCenter> LandscapingEvent = New<EventCenter>();
    Dictionary<string, Design> temporaryRemoteLandscapings;
};
