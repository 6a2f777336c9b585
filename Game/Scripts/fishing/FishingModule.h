#pragma once
#include "events/EventCenter.h"
#include "fishing/FishingRecords.h"
#include "fishing/rod/HookRules.h"
#include "fishing/rod/LineTension.h"
#include "modules/BaseModule.h"

struct BaseCutToEffectObject;
struct FishGroupArea;
struct FishUnit;
struct FishUnitVO;
struct FishingAnimalSlotVO;
struct FishingPoolSceneController;
struct FishingQuestVO;
struct FishingRodVO;
struct FishingSceneController;
struct FishingSceneMoveAnchor;
struct FishingShip;
struct FishingShopItemVO;
struct ItemCount;
struct Sprite;
enum class AnimalAttributeType : int;
enum class FishState : int;
enum class FishingCamState : int;

/// Fishing, from the first cast to the last medal. It alone says what is on the hook, and posts what happens; rod,
/// fish, camera and windows listen.
struct FishingModule : BaseModule {
    // In and out of the sea
    void CheckInit();    // at each sign-in, when the save has been read
    void OnPlayerLeft() override;
    bool ShowFishingScene(bool useEffect);    // false: there is no sea
    void ExitFishingScene();
    void ExitFishingSceneToMainScene();
    Ref<Entity> GetOrCreateScene();    // out of sight at first
    bool InFishingScene() const;
    void InitController(const Ref<FishingSceneController>& controller) { fishingSceneController = controller; }
    Ref<FishingSceneController> GetController() const { return fishingSceneController; }
    void InitSceneMoveAnchor(const Ref<FishingSceneMoveAnchor>& anchor) { fishingSceneMoveAnchor = anchor; }
    Ref<FishingSceneMoveAnchor> GetSceneMoveAnchor() const { return fishingSceneMoveAnchor; }
    void SetFirstPlay();
    bool GetIsFirstPlay() const;           // he has not been here yet
    float GetHookPositionDepth() const;    // 0: at the surface, 1: at the bottom
    void OnFishingItemPropChangde(const List<Ref<ItemCount>>& items);

    // From the HUD to the rod
    void StartClickFishing();
    void EndClickFishing();
    void CancelClickFishing() { clickFishingDownTime = -1; }
    void StartClickTakingBack();
    void EndClickTakingBack();

    // Boats
    void TakeShip(const string& shipId);
    void BackToGround();    // refused with more fish than one can carry
    bool IsOnShip() const;
    Ref<FishingShip> CurrentShip() const;
    void OnShipLeavePort();
    void OnShipEnterPort();
    FishingCamState CamaState() const;
    void OnChangeCamera(FishingCamState state);
    bool IsInFishing() const;    // the camera is out there with the hook

    // The hook: FishingModule.Hook.cpp
    void Init(const string& rodId, HookState hook);
    void SetRod(const string& rodId);
    void SaveCurrentFishingRod(const string& rodId);
    Ref<Sprite> GetHookIcon(const string& rodId) const;
    Ref<FishUnit> GetHookedFish() const { return hookedFishUnit; }
    HookState GetHookState() const { return hookState; }
    void SetHookState(HookState state);
    bool HasHookFish() const { return bool(hookedFishUnit); }
    bool IsHookedFish() const { return HasAny(hookState, HookState::HasFish); }    // alive
    bool IsHookedBait() const { return HasAny(hookState, HookState::HasBait); }
    bool IsMatchBait(HookState state) const { return HasAny(hookState, state); }
    bool CheckHookIsNoneOrEmpty() const {
        return HasAny(hookState, HookState::None | HookState::Empty | HookState::HasDeadFish);
    }    // nothing to bite
    bool IsStartFishing() const { return isStartFishing; }        // fish may bite
    bool IntoOrOutOfWater() const { return intoOrOutOfWater; }    // the hook is in the water

    void ChangeHookStateOnFishing(FishType size);
    bool ChangeHookStateOnThrowing();    // false: a live fish that is no bait
    void UpgradeHookState();
    void DowngradeHookState();
    void ChangeHookStateOnDied();
    void ChangeHookStateInBaitWindow(string fishId);    // from the basket
    void ChangeFishToBait(const string& fishUnitId);    // from the hook. Without an id it is not counted as caught

    bool IsFishCanEatCurrentBait(const Ref<FishUnit>& fish) const;
    bool IsFishCanEatBaitThenFlee(const Ref<FishUnit>& fish) const;
    bool IsGoingToAttactHookFish(const Ref<FishUnit>& fish) const;
    float GetFishHookRange(const Ref<FishUnit>& fish) const;

    void StartFishing();
    void OnStartFishingUI();
    void OnEndFishingUI();
    void OnThrowingForward();
    void TouchWaterGround();    // the hook passes the surface, down or up
    void TouchWaterSinkGround();
    void TouchGround();
    void TouchDeck();
    void FishHooked(const Ref<FishUnit>& fish);
    void EatBait(const Ref<FishUnit>& fish);    // and is gone with it
    optional<::FishType> GetMissingBait() const {
        return missingBait;
    }    // the fish to make it of, since the last bait was eaten in vain
    void BaitBeEaten();    // the fish on the hook was
    void AttackFish(const Ref<FishUnit>& attacker);
    void AutoTakeBackHook();
    void ClearHookedFishUnit();
    void ResetStateOnHookFishReset();    // nothing is left but plain bait
    void DisconnectFishingLine();
    void LineBroken();
    void EndFishing();    // the hook is home
    void AddScore(int score);
    int GetCurrentLevel() const;

    // The line
    float StrengthPercent() const { return tension.percent; }
    float GetFishingLineStrength() const;
    float GetCurrentFishStrength(const Ref<FishUnit>& fish) const;
    int GetCurrentStrengthStatus() const;            // the rod's
    void IncreaseClickDuration(double pullStart);    // in Frame::time
    void DecreaseClickDuration();
    void ResetClickDuration() { tension.percent = 0; }
    void AddAdditionalFishStrength(int strength) { additionalFishStrength = std::max(0, additionalFishStrength + strength); }
    void ResetAdditionalFishStrength() { additionalFishStrength = 0; }
    void OnStartStruggle(const Ref<FishUnit>& fish);
    void OnStopStruggle(const Ref<FishUnit>& fish);

    // Shoals and baits: FishingModule.Areas.cpp
    void AddFishUnitArea(const Ref<FishGroupArea>& area) { sceneFishAreas.AddOnce(area); }
    void AddFishUnitArea(const string& fishId, int count, float depth, FishState state);
    void RemoveFishUnitArea(const Ref<FishGroupArea>& area) { sceneFishAreas.Remove(area); }
    void RemoveFishUnitAreas(const string& fishId, bool isDestroy);
    const List<Ref<FishGroupArea>>& GetSceneFishAreas() const { return sceneFishAreas; }
    List<Ref<FishGroupArea>> GetSceneFishAreas(const string& fishId) const;
    int GetFishesSumCount() const;
    void RecordHookTime(const Ref<FishGroupArea>& area);
    int CheckNeedRefreshFish(const Ref<FishGroupArea>& area);    // how many come back now
    void ResetRefreshFish(const Ref<FishGroupArea>& area);
    float RefreshTime() const;
    void RefreshFishAreas();
    void RefreshRareFish(const string& fishId, float distance, FishState state);
    Ref<FishUnit> GetClosestFollowFish(const string& fishId, const Ref<Entity>& parent) const;
    void SetLargerFishGroupIsShow(bool isShow);
    bool GetIsHookedFishCanTurnToBait() const;
    bool GetIsHookedFishCanTurnToBait(const string& fishId) const;
    List<Ref<FishValueData>> GetCanTurnToBaitFishes() const;
    void AddBaitGroup(string itemId, int count);
    void RemoveBaitGroup(const string& itemId, int count);
    int GetBaitProduceCount(const string& produceId) const;
    List<string> GetBaitGroups() const;
    void ResetBaitGroup();
    void PushBait();    // scatters them all

    // The basket and its sale: FishingModule.Basket.cpp
    void AddStorageFish(string fishId, int count, bool resetHook);    // resetHook: it is the one on the hook
    void RemoveStorageFish(const string& fishId, int count);
    void RemoveAllStorageFishesById(const string& fishId);
    void RemoveAllStorageFishes();
    const List<Ref<FishValueData>>& GetStorageFishes() const;
    int GetStorageFishCount(const string& fishId) const;
    int GetStorageFishCounts() const;
    int GetInitialFishingStorageCount() const;
    int GetCurrentShipStorageCount() const;
    int GetMaxStorageCount() const;
    bool CheckIsStorageFull() const;
    bool CheckIsCanMoveToStorage(int count, bool showTip) const;
    void SettleLandedFish();    // nobody has said what becomes of it: into the basket, with a live bait
    void SetHookedFishCount(const string& fishId, int count);
    int GetStorageFishMedals() const;
    int GetCurrentMedal() const;
    int GetCurrentMedalWithStorage() const;
    // The medals paid
    int SellFish(string fishId, int count);
    int SellDiedFish(string fishId, int count);    // the one on the hook
    int SellHookFish();
    int SellAllFishes();
    int GetDiedFishMedal(const string& fishId) const;
    int AddMedalOnSell(int medals);

    void UnlockShip(const string& shipId);
    void RemoveShip(const string& shipId);
    void ResetUnlockedFishingShips();
    const List<string>& GetUnlockedFishingShips() const;
    List<string> GetUnlockedAreas() const;
    void BuyShip(string shipId);    // who calls it has taken the price

    // Rod, line and devices: FishingModule.Gear.cpp
    void EquipItem(
        string shopItemId, int slotIndex, int count);    // its own text: lists that are made anew meanwhile drop theirs
    void AddFishingRodSlotItem(const Ref<ItemCount>& item, int slotIndex);
    void AddTempItem(const Ref<ItemCount>& item);
    void SetFishingRodLinks(const Ref<FishingRodLinks>& links);
    Ref<FishingRodLinks> GetFishingRodLinks() const;
    bool GetSkillStatus(const string& itemId) const;    // fitted means on
    void RemoveTempItem(const Ref<ItemCount>& item);    // used up
    void CancelSlotItem(const Ref<ItemCount>& item);
    void RemoveFishingRodSlotItem(const Ref<ItemCount>& item);
    void CancelTempItem(const Ref<ItemCount>& item);
    void OnClickCancelTempItem(const Ref<ItemCount>& item) { CancelTempItem(item); }
    void CancelTempItemImmediately(const string& itemId);
    void RemoveTempItemImmediately(const string& itemId);
    void RemoveFishingRodSlotItemByIndex(int index);
    void RemoveFishingRodAllSlotItems(const string& rodId);
    void ResetTempItems();

    string GetCurrentFishingRodId() const;
    List<Ref<ItemCount>> GetFishingRodSlotItems() const;
    List<Ref<ItemCount>> GetEquippedTempItems() const;
    Ref<ItemCount> GetTempItemById(const string& itemId) const;
    bool IsCanAddSlotItem() const;
    int GetPropMaxCount() const;
    bool IsEquipFull() const;
    bool IsCanAddTempItem() const { return !IsEquipFull(); }
    bool HasEquippedTempItem(const string& itemId) const;
    int GetEquippedTempItemCount(const string& itemId) const;
    int GetNotEquippedItemCount(const string& itemId) const;
    List<string> GetEquippedItemIds() const;
    bool IsItemEquipped(const string& itemId) const;
    bool EquippedSlotItem(const string& itemId) const;
    bool EquippedTempItem(const string& itemId) const;
    bool IsEquippedItem(const string& itemId) const;
    bool CanShowItemInItemWindow(const string& itemId) const { return true; }

    // What it all makes together
    Ref<FishingEquipmentStatus> GetFishingEquipmentStatus() const;
    Ref<FishingEquipmentStatus> GetFishingRodStatus(const string& rodId) const;    // none: the rod in use
    Ref<FishingEquipmentStatus> GetFishingLinesStatus(const string& lineId) const;
    Ref<FishingEquipmentStatus> GetRodSlotItemsStatus() const;
    Ref<FishingEquipmentStatus> GetFishingTempItemsStatus() const;
    void SaveEquipmentStatus();    // adds them up anew
    float GetInitThrowDistance(float holdingTime) const;
    float GetInitBrokenValue() const;
    int GetInitTakeUpSpeed() const;
    float GetAddedValue(float initValue, float newValue) const { return std::abs(newValue - initValue); }
    string GetAddedStringValue(float initValue, float newValue) const;

    int GetItemLevel(const string& itemId) const;
    void AddItemLevel(const string& itemId);
    int GetItemMaxLevel(const string& itemId) const;
    bool IsItemFullLevel(const string& itemId) const;
    string GetLevelUpCurrencyItemId(const string& itemId) const;
    int GetLevelUpNeedCurrencyCount(const string& itemId) const;
    bool IsCanLevelUpItem(const string& itemId, bool showTip) const;
    bool LevelUpItem(string itemId, bool showTip);

    void BuyItem(const string& shopItemId, int count, int shopType, int buyMaxCount);    // asks how many
    void CheckBuy(string shopItemId, int buyCount, const Action<>& onBuyEnd = {});
    void OnBuyEnd(const string& shopItemId, int count);
    void OnGearBought(const string& itemId);    // in whatever shop

    // Friends who help: FishingModule.Friends.cpp
    int GetHelpAnimalMaxCount() const;
    int GetCanHelpAnimalMaxCount() const;
    List<string> GetUnlockedAnimalSlots() const;
    int GetUnlockedAnimalSlotsCount() const { return GetUnlockedAnimalSlots().Count(); }
    Ref<FishingAnimalSlotVO> GetAnimalSlotVO(const string& slotId) const;
    Ref<ItemCount> GetAnimalSlotUnlockItem(const string& slotId) const;
    int GetAnimalSlotUnlockLevel(const string& slotId) const;
    bool CheckIsAnimalSlotUnlocked(const string& slotId) const;
    bool CheckIsCanUnlockAnimalSlot(const string& slotId) const;
    void UnlockAnimalSlot(string slotId);
    void OnClickUnlockAnimalSlot(const string& slotId) { UnlockAnimalSlot(slotId); }
    void SetHelpingAnimal(const string& slotId, const string& unitId);
    void ClearHelpingAnimal(const string& slotId);
    List<string> GetHelpingAnimals() const;
    string GetHelpingAnimal(const string& slotId) const;
    bool IsAnimalInHelping(const string& unitId) const;
    bool CheckIsSlotEmpty(const string& slotId) const;
    void OnClickChooseHelpAnimal();
    int GetAnimalCanHelpMaxTimes(const string& unitId) const;
    int GetAnimalHelpedTimes(const string& unitId) const;
    int GetAnimalRemainHelpTimes(const string& unitId) const;    // how often a friend still helps today
    bool CheckIsAnimalCanHelp(const string& unitId) const { return GetAnimalRemainHelpTimes(unitId) > 0; }
    void AddAnimalHelpedTimes();    // a cast is over
    void AddAnimalHelpedTimes(const string& unitId);
    void ResetAnimalHelpedTimes();
    void ResetAnimalHelpedTimes(const string& unitId);
    float GetAnimalBonusPercentValueById(const string& unitId, AnimalAttributeType type, bool maxStarLevel = false) const;
    /// A factor, or the percents of it. forShow: also of those who are tired.
    float GetAnimalBonusValue(
        AnimalAttributeType type, bool isPercent = false, bool maxStarLevel = false, bool forShow = false) const;
    float GetThrowDistance(float holdingTime) const;
    float GetShipInitSpeed(const string& shipId) const;
    int GetShipSpeed(const string& shipId) const;
    int GetTakeUpSpeed() const;

    // Catalogue and errands: FishingModule.Errands.cpp
    List<string> GetHookedFishes() const;
    bool HasHookedFish(const string& fishId) const;
    bool GetIsFirstHookedFish(const string& fishId) const { return !HasHookedFish(fishId); }
    int GetHookedFishSumCount(const string& fishId) const;
    int GetHookedFishesSumCount() const;
    void ResetFirstHookedFishList();
    List<Ref<FishUnitVO>> GetAllFishesFromCfg() const;
    string GetCatalogMarkId(const string& fishId) const { return CatalogId + fishId; }
    bool HasCatalogMarkId(const string& fishId) const;
    int GetNotCollectedRewardFishCount() const;
    int GetHasHookedFishCount(const string& areaId) const;
    int GetFishCatalogSumCount(const string& areaId) const;
    float GetFishCatalogProgress(const string& areaId) const;    // 0 to 1
    void GetCatalogRewards(const List<string>& fishIds);
    Ref<FishingQuestVO> GetRunningQuestVO() const;    // none: there is none
    int GetQuestFishCount() const;
    void SetRunningQuest(string questId);
    bool GetIsRunningQuest(const string& questId) const;
    void RemoveRunningQuest(const string& questId, const string& nextQuestId);
    string GetNextQuestId() const;
    void SetNextQuestId(const string& questId);
    void AddQuestFish(const string& fishId, int count);
    bool CheckIsCompleteRunningQuest();
    void CompleteRunningQuest();
    void ResetRunningQuests();
    void UnlockQuest(bool unlock);    // begins with the first one
    bool IsQuestUnlocked() const;
    bool IsQuestAllFinished() const;

    // Chests and guests: FishingModule.Chests.cpp
    void OnGetChest(const string& chestId);
    void GenerateChest();
    int RefreshChestTime() const;
    void OnOpenChest(string chestId);
    const List<string>& GetChests() const;
    int GetChestCount() const;
    int GetRemainSummonCount(const string& rareFishId) const;
    void AddSummonFish(const string& rareFishId) { OnSommonFish(rareFishId); }
    void OnSommonFish(string rareFishId);
    string GetCurrentRareFishId() const;
    bool HasSummonFish() const;
    int GetSummonCount(const string& rareFishId) const;
    bool IsSummonFishOutOfDate() const;
    bool IsHookedRareFish() const;
    bool IsNeedToRemoveSummonFish() const;
    float GetSummonFishRemainTime() const;    // seconds
    void RemoveSummonFish();
    void RemoveSummonFish(const string& rareFishId);    // caught

    // The week: FishingModule.Weeks.cpp
    void RefreshWeeklyDoubleReward();
    int GetMaxWeeklyDoubleScore() const;
    int GetWeeklyRemainDoubleScore() const;
    int GetHasGotWeeklyDoubleScore() const;
    int GetWeeklyDoubleScore(int score) const;    // so much more do these points bring
    void ReduceDailyDoubleMedal(int score);
    int GetWeeklyScore() const;
    int GetWeeklyMaxScore() const;
    void CollectWeeklyReward(string rewardId);
    bool CheckWeeklyRewardIsCollected(const string& rewardId) const;
    const List<string>& GetCollectedWeeklyRewards() const;
    void ResetWeeklyReward();
    Task<long long> GetMondayRemainTime() const;    // seconds
    string GetRemainTimeDesc(float remainTime) const;
    Task<string> GetMondayRemainTimeDesc(string preDesc) const;
    Task<> UploadRankInfo();

    // The tank; a visit stands below
    int GetPoolFishCount() const;
    int GetFishingPoolMaxStorage() const;
    bool MoveFishToPool(const List<Ref<FishValueData>>& fishes);    // from the basket, as many as fit; false: not all of them
    int GetFishLivability() const;                                  // of every kind that was ever caught
    void CheckAquariumMedalTimeCountdown() {
        if (IsInFishingPool() && HasAquariumLure()) SettleAquarium();
    }
    void UpdateAquariumLureTimeCountdown() { CheckAquariumMedalTimeCountdown(); }    // both are counted together

    static constexpr const char* hookIconRes = "Icon/Fishing/Hook/";
    static constexpr const char* CatalogId = "Catalog_";           // marks of fish whose reward was paid
    static constexpr const char* FishingQuest = "FishingQuest";    // opens the errands
    Ref<EventCenter> FishingEvent = New<EventCenter>();            // FishingEventName

    // The scene, while he is there
    Ref<Entity> fishingScene;
    Ref<FishingSceneController> fishingSceneController;
    Ref<FishingSceneMoveAnchor> fishingSceneMoveAnchor;
    Ref<Entity> hookTransform, hookedHookTransform, rodProtectHook,
        baseThrowPoint;    // the hook; where fish swim to; where its guards do; what they look at
    List<Ref<FishGroupArea>> sceneFishAreas;
    Dictionary<Ref<FishGroupArea>, List<double>> refreshFishMap;    // when each lost a fish, the oldest first

    // This cast
    Ref<FishingRodVO> currentRodVO;
    Ref<FishUnit> hookedFishUnit;
    HookState hookState = HookState::Unknown;
    optional<::FishType> missingBait;
    LineTension tension;
    int additionalFishStrength = 0;    // of those who hold on to the fish
    bool isStartFishing = false, intoOrOutOfWater = false;
    bool ignoreBait = false, lineBreak = false;    // settings of the scene. lineBreak: it never does
    double clickFishingDownTime = -1;              // -1: he charges no cast
    float holdingTime = 0;
    int extraScore = 0;    // what the week has added to the last catch

    double summonStartTime = 0;    // seconds of the services' clock
    float summonFishDuration = 0;
private:
    void ShowScene();
    void ComeBackWithGuests();
    void ForgetScene();
    void OnTownPlays();
    Ref<BaseCutToEffectObject> curtain;    // falls before the sea

public:
    // A visit of the tank: tank/FishingModule.Tank.cpp
    void
    SettleAquarium();    // medals and tickets since the last call: each second, on entering, and before anything in the tank changes
    void ShowFishingPool(bool hidePanel);    // hidePanel: from the town, not from the sea
    void ExitFishingPoolScene();
    void ExitFishingPoolSceneToFishingScene();
    void ExitFishingPoolSceneToMainScene();
    bool IsInFishingPool() const;
    void InitFishingPoolController(const Ref<FishingPoolSceneController>& controller);
    Ref<FishingPoolSceneController> GetFishingPoolController() const;

    const List<Ref<FishValueData>>& GetPoolFishes() const;    // one entry a fish
    List<string> GetPoolFishesIds() const;
    int GetPoolFishGroupCount() const;
    bool CheckIsReachedPoolMaxStorage() const;
    bool MoveFishFromPoolToStorage(
        const Ref<FishValueData>& fish, bool removeImmediately, bool showTip);    // false: the basket is full
    void PutAllPoolFishesBackToStorage();
    void RemoveFishFromPool(const Ref<FishValueData>& fish);
    int SellFishFromPool(string fishId, int count);    // the medals paid

    void AddAquariumLure(int tickets);
    bool HasAquariumLure() const;
    int GetAquariumTickets() const;    // left of those bought last
    int GetAquariumInitialTicket() const;
    int GetAquariumLureRemainSeconds() const;
    int GetAquariumLureAddSeconds(int tickets) const;
    int GetCanGetMedalCountOnAddingTicket(int tickets) const;
    void PauseAquariumCountingdown();
    void ContinueAquariumCountingdown();
    int GetAccumulatedMedal() const;
    bool CollectAccumulatedMedal();    // false: there is none
private:
    void ForgetFishingPool();
    int GetMedalsPerSecond() const;
    Ref<Entity> fishingPoolScene;
    Ref<FishingPoolSceneController> fishingPoolSceneController;
    bool pauseAquariumCounting = false;

public:
    void ShowTreasureRewardWindow(const List<Ref<ItemCount>>& rewards);    // FishingModule.Rewards.cpp
};
