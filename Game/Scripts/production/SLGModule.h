/*
 * Ties together what the town produces: fields, workshop slots, cargo ships, the warehouse that
 * receives the goods and the season's points. Work is entered in a record with a start time, the
 * regular check compares it with the clock and marks what is done, and a harvest turns it into
 * items if there is room. Changes are announced through SLGEventCenter. Reads mostly go through
 * GetSlgDiskData and so follow the town on screen, while points, rewards and berths go straight to
 * the player's record.
 */
#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "production/SLGDiskData.h"
#include "town/grid/Point2D.h"

// These types appear below only inside Ref, so a declaration is enough. A source file that looks
// into one of them has to include its header.
struct CellObject;
struct ItemCount;
struct LCProductionRankingData;
struct NPCOrderSaveData;
struct ObstacleInfo;
struct RankingData;
struct ShipData;
struct ShipDataCellItem;
enum class BuffType : int;

// Serves both AddFarmItem and HarvestFarmItem. The crop travels along as a Ref, so a listener
// shares the object with the sender and should not change it.
struct FarmItemChangedData : Object {
    string buildObjectUId, combineId;
    Ref<FarmData> farmData;
};
// Carries the id alone. A listener reads the slots anew from the module, so it sees their state at
// that moment and not a copy from the time of posting.
struct ProduceSequenceDataChangedData : Object {
    string buildingUId;
};
struct AddProduceSequenceEndData : Object {
    string buildingUId;
    Ref<ProduceSequenceData> produceSequenceData;
};

/// One of the ships has changed.
struct ShipDataChangedEvent : Object {
    Ref<ShipData> shipData;
    // The default 0 is also the index of the first ship, so a sender has to set it even when there
    // is just one ship.
    int shipIndex = 0;
};

// The type argument of an event is what its listeners receive. Changing one means changing the
// senders and listeners of that event together.
struct SLGEventName {
    static constexpr Event<Ref<FarmItemChangedData>> AddFarmItem = "AddFarmItem", HarvestFarmItem = "HarvestFarmItem";
    static constexpr Event<Ref<AddProduceSequenceEndData>> AddProduceSequenceEnd = "AddProduceSequenceEnd";
    // This one tells only that something changed, without saying where. ProduceStateDatasChanged
    // names the building and lets a listener skip the others.
    static constexpr Event<> ProduceSequenceDatasChanged = "ProduceSequenceDatasChanged";
    static constexpr Event<Ref<ProduceSequenceDataChangedData>> ProduceStateDatasChanged = "ProduceStateDatasChanged";
    static constexpr Event<> ProduceStateDatasInitingEnd = "ProduceStateDatasInitingEnd", StoreLevelUp = "StoreLevelUp";
    static constexpr Event<Ref<NPCOrderSaveData>> NPCOrderTimeEnd = "NPCOrderTimeEnd";
    static constexpr Event<string> UnlockProductField = "UnlockProductField";
    // The text of Ship_DataChanged has no underscore, unlike its constant. Code that compares
    // event texts must use "ShipDataChanged"; using the constant avoids the question.
    static constexpr Event<Ref<ShipDataChangedEvent>> Ship_StartTrade = "Ship_StartTrade", Ship_EndTrade = "Ship_EndTrade",
                                                      Ship_DataChanged = "ShipDataChanged",
                                                      Ship_HarvestCompleted = "Ship_HarvestCompleted";
    static constexpr Event<> Ship_TradeStartAnimEnd = "Ship_TradeStartAnimEnd", Ship_TradeEndAnimEnd = "Ship_TradeEndAnimEnd";
    static constexpr Event<int> Ship_SeagullAnimStart = "Ship_SeagullAnimStart";
};

/// Fields, workshops and the warehouse: all that takes time and brings goods.
struct SLGModule : BaseModule {
    // Whose: on a friend's island his fields and slots are shown, the goods are always the player's
    bool IsOwnTown() const;    // first line of whatever sows, reaps, loads, skips time or sells: else it refuses
    // Replaces the friend's record loaded before. It is used only in friend mode, and null brings
    // GetSlgDiskData back to the player's own record.
    void LoadFriendSLGData(Ref<::SLGDiskData> data) { friendSLGDiskData = std::move(data); }
    Ref<::SLGDiskData> GetSlgDiskData() const;
    // For what must concern the player whatever town is on screen. SLGDiskData() is the accessor
    // inherited by the module and not a constructor call, which is why the type is written with a
    // leading ::.
    Ref<::SLGDiskData> GetPlayerSlgDiskData() const { return SLGDiskData(); }

    List<Ref<ItemCount>> GetItems() const;
    int GetItemCount(const string& itemId) const;
    bool IsItemEnough(const string& itemId, int count) const;
    float GetItemFloatValue(const string& itemId) const { return GetItemFloatValue(itemId, GetItemCount(itemId)); }
    // The count matters only as long as no value is stored for the item. Although const, the call
    // can write that first value into the item record.
    float GetItemFloatValue(const string& itemId, int itemCount) const;
    // The id has no influence: one rate from the settings serves for all items.
    float GetItemTimeSRate(const string& itemId) const;
    bool IsUseItem(const string& itemId) const;
    void AddExp(int count);
    // The coins belong to the player at once in both cases. With uiUpdateNow false the amount is
    // reported to PlayerModule first, so that the bar can lag behind.
    void AddCoin(int count, bool uiUpdateNow = true);

    List<string> GetFarmKeys() const { return GetSlgDiskData()->GetFarmKeys(); }
    List<string> GetBuildingKeys() const { return GetSlgDiskData()->GetBuildingKeys(); }
    // The key of a timer in the record: slot 2 of "mill" gives "mill_2", and a field uses slot 0,
    // so "field" gives "field_0". The keys are written to the save, so another format would lose
    // the timers of saved games.
    static string GetProduceTimeId(const string& buildingUId, int slotIndex) { return Format("{0}_{1}", buildingUId, slotIndex); }
    // A slot with a recipe but without a timer is waiting for its turn. Only what is being made or
    // growing has one, so this tells running from waiting.
    bool HasProduceCountdownTime(const string& buildingUId, int slotIndex) const {
        return GetSlgDiskData()->HasProduceCountdownTime(GetProduceTimeId(buildingUId, slotIndex));
    }
    void CheckAllProduceCountdownTime();    // with each tick of the orders' clock

    // Fields: SLGModule.Farms.cpp
    bool HasFarmItem(const string& uid) const { return GetSlgDiskData()->HasFarmItem(uid); }
    Ref<FarmData> GetFarmData(const string& uid) const { return GetSlgDiskData()->GetFarmData(uid); }
    // The null test lets a field with nothing sown answer false, so callers need not ask
    // HasFarmItem first.
    bool IsFarmItemComplete(const string& uid) const {
        auto farm = GetFarmData(uid);
        return farm && farm->IsReady();
    }
    void AddFarmItem(string buildObjectUId, string combineId);
    void CheckTriggerFarm(const List<string>& buildObjectUIds);
    void CheckProduceFarmCountdownTime(const string& buildObjectUId);
    void JumpFarmCountdownTime(const string& buildingUId);
    void MarkHarvestFarmItem(const string& buildObjectUId, const Ref<Entity>& transform);
    Task<> InvokHarvestFarm();
    // The arguments come by value because a task can go on after the caller's own strings are
    // gone. A reference would dangle as soon as it is suspended.
    Task<> MarkHarvestFarmItemAsync(string buildObjectUId, Ref<Entity> transform);
    Task<> CheckHarvestFarmItemsAsync();
    void TriggerTaskFarmEvent();

    // Slots: SLGModule.Slots.cpp
    List<Ref<ProduceSequenceData>> GetProduceSequenceDatas(const string& buildingUId) const;
    // The order in which a shop works through its slots, kept per building. The front is the slot
    // being made: the list 3, 0 means that slot 3 is in work and slot 0 comes next.
    void AddproduceSequenceProductsIndex(const string& buildingUId, int index) {
        GetSlgDiskData()->AddproduceSequenceProductsIndex(buildingUId, index);
    }
    int GetproduceSequenceProductsIndex(const string& buildingUId) const {
        return GetSlgDiskData()->GetproduceSequenceProductsIndex(buildingUId);
    }
    bool CheckSequenceProductsIndex(const string& buildingUId) const {
        return GetSlgDiskData()->CheckSequenceProductsIndex(buildingUId);
    }
    void RemoveproduceSequenceProductsIndex(const string& buildingUId) {
        GetSlgDiskData()->RemoveproduceSequenceProductsIndex(buildingUId);
    }
    string GetBuildingCombineId(const string& buildingUId) const;
    bool HasWorking(const string& buildingUId) const;
    List<Ref<ProduceSequenceData>> GetProduceSequenceDatasBySort(const string& buildingUId) const;
    /// Puts a recipe into each slot. The number that lacked materials.
    int AddProduceSequenceDatas(string buildingUId, const List<string>& combineSequenceCache, const List<int>& slotIndexList,
        List<List<string>>& unitsMap);
    bool CheckProduceItemEnough(const string& combineId) const;
    bool ConsumeItem(const string& combineId);    // false: something is missing, and nothing is taken
    void OnProduceAddUnit(const string& buildingUId, const Ref<BaseCombineData>& data);
    double GetProduceCountdownStartTime(const string& buildingUId, int slotIndex) const {
        return GetSlgDiskData()->GetProduceCountdownStartTime(GetProduceTimeId(buildingUId, slotIndex));
    }
    // Together with GetProduceCountdownTime this tells how far the work is: 15 s left of 30 is
    // half. A helper can shift the time left against this maximum, so the share done need not
    // start at 0.
    float GetProduceCountdownTimeMax(const string& buildingUId, int slotIndex) const;
    float GetProduceCountdownTime(const string& buildingUId, int slotIndex) const;
    // A result of 0 or less means the time is up. It takes the recipe from the caller, which lets
    // fields ask with their crop and slot 0, but it does not replace HasProduceCountdownTime: ask
    // that first whether anything runs.
    float CheckProduceCountdownTime(const string& buildingUId, const string& combineId, int slotIndex) const;
    void CheckStartProduceCountdownTime(
        const string& buildObjectUId, double currentTime, const Ref<BaseCombineData>& data, bool forceTrigger);
    void CheckStartProduceSequenceXiaoFei(
        const string& buildingUId, int produceSequenceIndex, const Ref<ProduceSequenceData>& data, double exTime);
    void CheckProduceSequenceCountdownTime(const string& buildingUId);
    void ProduceStateDatasChanged(const string& buildingUId);
    float GetUnitEfficiency(const List<string>& unitsId, const string& combineId) const;
    void ShowEfficiency(const Ref<BaseCombineData>& data, Vector3 point) const;

    // Sooner, and into the basket: SLGModule.Collect.cpp
    bool JumpProduceCountdownTime(string buildingUId);
    // Finishes the slot named. The overload without an index chooses for itself and ends one of
    // them: a mill with three running slots is left with one done and two running.
    void JumpProduceCountdownTime(string buildingUId, int slotIndex);
    void CompleteProducePercent(const string& buildUId, const Ref<BaseCombineData>& data, float value);
    void SetIsUnlimitedJumpTime(bool value) { isUnlimitedJumpTime = value; }
    bool UnlimitedJumpTime() const { return isUnlimitedJumpTime; }
    bool HarvestProduce(string buildingUId, int slotIndex, const Ref<Entity>& transform);
    List<Ref<ItemCount>> HarvestItem(const string& combineId, const string& buildObjectUId, int exCount);

    void CompleteAllProduction();    // fields, slots and ships, at once and for nothing

    // Cargo ships: SLGModule.Ships.cpp
    int GetUnlockShipCount() const;
    // Goes to the player's record even during a visit, so the friend's ships stay as they came. It
    // is const only because the record is reached through a Ref.
    void CheckShipsCount() const { GetPlayerSlgDiskData()->CheckShipsCount(GetUnlockShipCount()); }
    List<Ref<ShipData>> GetShipDatas();    // those in open berths; from level 3 on each knows what it wants
    // Takes the ships as they stand in the player's record, also during a visit. GetShipDatas is
    // the one to use for what is on screen, as it leaves out closed berths.
    List<Ref<ShipData>> GetPlayerShipDatas() const { return GetPlayerSlgDiskData()->GetShipDatas(); }
    Ref<ShipData> GetShipDataByIndex(int index);
    void InitShipData(const Ref<ShipData>& ship);    // it asks for new goods
    /// Loads a slot, with the player's goods or with what a friend has brought. False: nothing was loaded, and nothing taken.
    bool ShipFillProp(int shipIndex, int propIndex, bool isDelivery = false);
    static bool IsAllPuted(const List<Ref<ShipDataCellItem>>& slots);
    List<int> GetShipsToLoad();    // in this order scarce goods send most ships to sea
    void ShipStartTrade(const Ref<ShipDataChangedEvent>& changed);
    // This and the next method change no state; they only pass on that an animation has ended to
    // whoever listens.
    void ShipTradeStartAnimEnd() { SLGEventCenter->PostEvent(SLGEventName::Ship_TradeStartAnimEnd); }
    void ShipTradeEndAnimEnd() { SLGEventCenter->PostEvent(SLGEventName::Ship_TradeEndAnimEnd); }
    double GetShipNeedTimeWithBuff(const Ref<ShipData>& ship) const;
    bool IsShipTimeEnd(const Ref<ShipData>& ship) const;
    double GetShipTimeRemainder(const Ref<ShipData>& ship) const;
    void CheckProduceShipCountdownTime(const Ref<ShipData>& ship, int index);
    void JumpShipTimeEnd(int shipIndex);
    bool IsCanRecycleShipProduct(int shipIndex, int productIndex);
    bool IsCanRecycleByShipIndex(int shipIndex);
    bool RecycleShipProduct(int shipIndex, int productIndex);    // false: there is nothing, or no room for it
    void MarkShipDataDirty() { GetSlgDiskData()->SetDirty(); }

    // The warehouse: SLGModule.Store.cpp
    int GetStoreMaxCount(int level) const;
    // Takes the level as an argument, so the upgrade window can show the capacity of the next
    // level before it is reached.
    int GetStoreMaxCountWithBuff(int level) const;
    int GetStoreMaxCount() const;
    bool HasStoreBuilding() const;
    bool HasBuilding(const string& buildingId) const;
    List<Ref<ItemCount>> GetProductItems() const;
    int GetStoreCount() const;
    int GetStoreItemCount() const { return GetStoreCount(); }
    // Counts as full from the limit on, and also above it, which can happen when a buff that
    // raised the capacity ends.
    bool CheckIsStoreFull() const { return GetStoreCount() >= GetStoreMaxCount(); }
    // Filling up exactly is allowed: with 48 of 50 taken, 2 more fit and 3 do not.
    bool IsCanAddToStore(int count) const { return GetStoreMaxCount() >= count + GetStoreCount(); }
    // Stricter than CheckIsStoreFull: at 49 of 50 the store is not full, yet this answers false. A
    // harvest has to ask this one.
    bool HasRoomInStore() const { return IsCanAddToStore(2); }    // for what a field or a slot brings
    bool IsCanAddToStoreByCombineId(const string& combineId, const string& buildingUId, int exCount) const;
    // Asks the kind of item only, not whether the player has any. The id must be known to the item
    // table.
    bool IsStoreItem(const string& itemId) const;
    List<Ref<ItemCount>> GetPackageItems() const;
    int GetPackageItemCount() const;
    List<Ref<ItemCount>> GetCurrencyItems() const;
    bool CanStoreLevelUp() const;
    bool CanPayStoreLevelUp() const;    // also with shells or diamonds for what is missing
    void CheckStoreLevelUp() const;
    void ShowStoreLevelUp();

    // More slots, new orders: SLGModule.Fields.cpp
    int GetUnlockProductFieldNeedDiamond(int slotIndex) const;
    // Shells and diamonds share one number, so a change to the diamond price changes this one as
    // well.
    int GetUnlockProductFieldNeedShell(int slotIndex) const { return GetUnlockProductFieldNeedDiamond(slotIndex); }
    void CheckUnlockProductField(const string& buildingUId, int slotIndex);
    void UnlockProductField(string buildingUId, int slotIndex, int shellCount);
    void CheckNPCOrderCountdownTime(const Ref<NPCOrderSaveData>& order);

    // Which ruins can be reached: SLGModule.Obstacles.cpp
    bool IsCanRemove(const Ref<CellObject>& object);
    bool IsCanRemoveCellObject(const Ref<CellObject>& object);
    bool CalculateCanRemoveCellObject(const Ref<CellObject>& object) const;
    bool IsCanRemoveByConfig(const Ref<ObstacleInfo>& obstacle) const;
    bool CalculateCanRemoveByConfig(const Ref<ObstacleInfo>& obstacle) const;
    void ClearCanRemoveCellObjectCache();
    void InvalidateObstacleCache(const Ref<CellObject>& removed);
    int GetAreaIndexWithExtendedRange(Point2D center, Point2D size) const;
    bool CheckHasObstacleObject(const Ref<CellObject>& building) const;

    // The season's points: SLGModule.Points.cpp
    int ProductionPointsCache() const { return SLGDiskData()->GetProductionPoints(); }
    void ProductionPointsCache(int value);
    // Returns at once in spite of its name; there is nothing to await.
    int GetProductionPointsAsync() const { return ProductionPointsCache(); }
    bool IsProductionPointsDirty() const { return isProductionPointsDirty; }
    void SetProductionPointsDirty(bool value) { isProductionPointsDirty = value; }
    bool IsUnlockProductionPoints() const;
    int CheckAddProductionPointsAsync(const string& buildingUId, const Ref<BaseCombineData>& data);
    void AddScorecard(int value);
    void SetScorecardRate(float value) { scorecardRate = value; }
    Task<Ref<LCProductionRankingData>> GetProductionData();
    Task<List<Ref<RankingData>>> GetProductionRanking();
    void InitProductionRanking();
    // Both flags are needed: while a new load runs over an earlier one the ranking does not count
    // as ready.
    bool InitEnd() const { return InitRankData && !InitingRankData; }
    List<Ref<RankingData>> GetRankCache() const;
    Task<> CheckResetProductionPoints();
    Task<> ResetProductionPointsAsync();
    Task<> UploadProductionPoints();    // a step of each save to the services
    // Like the points, the count and the rewards below belong to the player and are never looked
    // up in a friend's record.
    void ResetProductionCount() { SLGDiskData()->ResetProductionCount(); }
    void CollectReward(const string& rewardId) { SLGDiskData()->CollectReward(rewardId); }
    bool IsCollectReward(const string& rewardId) const { return SLGDiskData()->IsCollectReward(rewardId); }

    void OnPlayerLeft() override;

    // Lives as long as the module and is not renewed in OnPlayerLeft, so listeners stay registered
    // when the player changes until they are removed.
    Ref<EventCenter> SLGEventCenter = New<EventCenter>();
    Ref<::SLGDiskData> friendSLGDiskData;
    bool Harvesting = false;
    Dictionary<string, string> markHarvestFarmItems;    // harvested since the sickle was taken: field and crop
    std::deque<Vector3> CombineSceneTipsUIClickedPosCache;

private:
    void RipenFields();
    Ref<ProduceSequenceData> SlotOf(const string& buildingUId, int slotIndex) const;
    void Complete(const string& buildingUId, const Ref<BaseCombineData>& data);
    void CompleteHead(const string& buildingUId);
    bool IsShop(const string& buildingUId) const;    // it makes one thing after the other
    double Now() const;
    Task<> LoadRanking();
    Task<> ReadSeason();
    void CheckSeason();

    // Keyed, so the same field can wait only once however often it is touched.
    Dictionary<string, Ref<Entity>> harvestQueue;
    // Remembered answers, emptied in OnPlayerLeft because they hold for one player's town only.
    Dictionary<string, bool> canRemoveCellObjectCache;
    bool isUnlimitedJumpTime = false, isProductionPointsDirty = false, InitRankData = false, InitingRankData = false;
    float scorecardRate = 1;
    Dictionary<string, Ref<RankingData>> rankingDataDic;
};
