#pragma once
#include "config/KeyRecords.h"
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct BannerRewardsVO;
struct BannerVO;
struct CellObject;
struct DetailIconData;
struct GachaCGScene;
struct GachaPoolSelectData;
struct RecordsListData;
struct SceneUnit;
struct Sprite;

enum class RewardType : int;

struct GachaEventName {
    static constexpr Event<Ref<GachaPoolSelectData>> OnBannerChanged = "OnBannerChanged";
    static constexpr Event<> OnClickRoll = "OnClickRoll",    // wishes were granted: time to show them
        OnShadowAnimEnd = "OnShadowAnimEnd",                 // the dragon is there
        OnSkip = "OnSkip",                                   // nobody wants to wait for him
        OnAllRewardPlayEnd_UI = "OnAllRewardPlayEnd_UI", OnCGViewChanged = "OnCGViewChanged",
                             OnNewDay = "OnNewDay";    // he may wish again
};
struct GachaProperties {
    static constexpr int maxRecordCount = 80;
    static constexpr const char *FeiLongLayerName = "FeiLong", *DefaultLayerName = "Default";
};

/// What a wish has brought.
struct ResultsData : Object {
    string rewardId, name, parameter;
    Rarity rarity = Rarity::White;
    int num = 0;
    Ref<DetailIconData> iconData;
    bool isNew = false;    // a friend who has not lived here before
    int stones = 0;        // in its place: the player has it already
};
struct DetailIconData : Object {
    Ref<BannerRewardsVO> rewardsVO;
};

/// The wishing fountain. All wishes of a call are drawn, paid, delivered and saved before anybody sees them.
struct GachaModule : BaseModule {
    // Wishing
    void RollOnce() { Roll(1); }
    void RollTenTimes() { Roll(10); }
    Task<> Roll(int rollTimes);
    bool CheckRemain(int rollTimes);                         // false: the player knows what is missing, and where he gets it
    int GetRepeatedTurnToStoneCount(Rarity rarity) const;    // for a friend who lives here already
    struct Draw {
        Ref<BannerRewardsVO> reward;
        bool isBlue = false, isGold = false;
    };
    Draw DrawNext(const BannerVO& banner) const;    // depends on nothing but the save
    void Deliver(const BannerRewardsVO& reward, ResultsData& result);
    void Count(const BannerVO& banner, const Draw& draw) const;
    const List<Ref<ResultsData>>& GetResults() const { return results; }
    void SetResults(const List<Ref<ResultsData>>& value) { results = value; }
    void OnPlayerLeft() override;

    // What is wished for
    void ChangePool(const string& bannerId);
    Ref<BannerVO> GetSelectBanner() const { return selectBanner; }
    string GetSelectBannerName() const;
    List<Ref<BannerRewardsVO>> GetBannerRewards(const string& bannerId) const;
    List<Ref<BannerRewardsVO>> GetBannerUpRewards(const string& bannerId) const;
    List<string> GetBannerUpRewardIds(const string& bannerId) const;

    // How often
    int GetRollTimes() const;    // of the selected banner, since the last gold
    int GetSumRollTimes() const;
    int GetLastURRoll() const;
    void SetLastURRoll(int roll);
    int GetLastSSRRoll() const;
    void SetLastSSRRoll(int roll);
    int GetMaximunUR() const;
    int GetRemainRollToUR() const { return GetMaximunUR() + GetLastURRoll() - GetRollTimes(); }
    void AddOneRoll(const string& bannerId);
    void ResetRollTimes(const string& bannerId);
    int GetDailyRollTimes() const;    // of all banners
    int GetMaxDailyRollTimes() const;
    int GetRemainDailyRollTimes() const;
    bool IsDailyRollLimited(int current) const { return current + GetDailyRollTimes() > GetMaxDailyRollTimes(); }
    void ResetDailyRollTimes();
    void SaveRecord(const Ref<RecordsListData>& record);
    List<Ref<RecordsListData>> GetRecords() const { return GetRecordsById(BannerId); }
    List<Ref<RecordsListData>> GetRecordsById(const string& bannerId) const;

    // How precious, and what it is called
    Rarity GetRarity(const string& targetId) const;
    bool HasRarity(const string& targetId) const;
    string GetRarityName(Rarity rarity) const;
    string GetTypeName(RewardType type) const;
    Ref<Sprite> GetRarityIcon(Rarity rarity) const;
    Ref<Sprite> GetRarityRollIcon(Rarity rarity) const;
    Ref<Sprite> GetRarityDetailIcon(Rarity rarity) const;

    // Windows
    void OnClickRoll() { GachaEvent->PostEvent(GachaEventName::OnClickRoll); }
    void ShowDetails();
    void ShowRecord();
    void OnClickDetailIcon(const Ref<DetailIconData>& reward, const Action<>& onShowEnd, float showTime);
    void SetSelectDetailIconData(const Ref<DetailIconData>& reward) { detailIconData = reward; }
    Ref<DetailIconData> GetSelectDetailIconData() const { return detailIconData; }
    void ShowGetItemTips();    // of what the banner adds to each wish

    // The stage that shows what can be won, and the show of a new friend: GachaModule.Stage.cpp
    void EnterCGView(const Ref<BannerVO>& banner, bool isRTMode);
    void ExitCGView();
    Ref<GachaCGScene> CgScene();    // made on first use; none without its template
    Ref<GachaCGScene> GetCGScene() const;
    void SetCGSceneActive(bool isActive, bool isRTMode);
    static void SetLayerInAllChildren(const Ref<Entity>& root, int layer);
    void RemoveCGScene();
    Ref<SceneUnit> CGSceneUnit();
    Ref<CellObject> CGSceneBuilding();
    void SetCGSceneUnitAnim(const string& animName);
    bool IsRTMode() const { return isRTMode; }
    void PlayCurrentPerformanceUnit(const string& unitId, const Action<>& onEnd);
    string GetCurrentPerformanceUnit() const;

    static constexpr const char *Gacha_SceneUnit_Get = "Gacha_SceneUnit_Get", *gachaCGScenePath = "Gacha/GachaCGScene";
    Ref<EventCenter> GachaEvent = New<EventCenter>();
    Ref<BannerVO> selectBanner;
    string BannerId;
    List<Ref<ResultsData>> results;    // of the last call
    Ref<DetailIconData> detailIconData;
    string currentPerformanceUnitId;
    Ref<GachaCGScene> cgScene;
    bool isRTMode = false;

private:
    void Grant(const BannerVO& banner, int rollTimes, const DateTime& now);
    bool isRolling = false;
};
