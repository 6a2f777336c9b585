/*
 * Names the signals of the fishing game and fixes, through the type of each Event, what travels
 * with it. Some carry the fish, item or id concerned; those without a payload only say that
 * something changed, and listeners read the new state for themselves. The payload types are merely
 * declared ahead, so a listener that looks inside one must include its full definition. Signals
 * about the whole game, signals for a single fish's tree and signals about skills are kept in
 * separate groups.
 */
#pragma once
#include "events/EventCenter.h"

struct FishSkillParam;
struct FishUnit;
struct FishValueData;
struct FishingQuestVO;
struct ItemCount;
// An enum may be declared ahead only with its underlying type given, and that type has to match
// the full definition.
enum class FishingCamState : int;

/// On FishingModule->FishingEvent.
struct FishingEventName {
    // A cast, from the press to the catch
    static constexpr Event<> OnStartFishing = "OnStartFishing", OnStartFishing_UI = "OnStartFishing_UI",
                             OnThrowingForward = "OnThrowingForward", OnThrowingBack = "OnThrowingBack",
                             OnEndThrowing = "OnEndThrowing", OnHookTouchedWater = "OnHookTouchedWater",
                             OnHookTouchedWaterSink = "OnHookTouchedWaterSink", OnBaitBeEaten = "OnBaitBeEaten",
                             OnStartPullFishingLine = "OnStartPullFishingLine", OnEndPullFishingLine = "OnEndPullFishingLine",
                             OnTakeBackHook = "OnTakeBackHook", OnHookOutOfWater = "OnHookOutOfWater",
                             OnEndFishing_UI = "OnEndFishing_UI", OnEndFishing = "OnEndFishing";
    // With the fish on the hook; none when there is none any more
    static constexpr Event<Ref<FishUnit>> FishHookedStateChanged = "FishHookedStateChanged", OnStartStruggle = "OnStartStruggle",
                                          OnStopStruggle = "OnStopStruggle", OnDisconnectFishingLine = "OnDisconnectFishingLine",
                                          OnHookTouchedGround = "OnHookTouchedGround", OnHookTouchedDeck = "OnHookTouchedDeck";

    // The basket
    static constexpr Event<Ref<FishUnit>> OnAddStorageFish = "OnAddStorageFish", OnChangeFishToBait = "OnChangeFishToBait";
    // Posted after the removal, so a listener that counts the basket sees the new number. Selling
    // everything posts it once for the whole batch, not once a kind.
    static constexpr Event<> OnRemoveStorageFish = "OnRemoveStorageFish";
    // The count inside depends on the sender. A sale from the basket sends the basket's own entry,
    // with what remains; a sale from the hook sends a new record with what was sold.
    static constexpr Event<Ref<FishValueData>> OnSellFish = "OnSellFish";
    // Carries the records of the kinds sold. They have left the basket by then, and the medals are
    // already paid.
    static constexpr Event<List<Ref<FishValueData>>> OnSellAllFishes = "OnSellAllFishes";

    // Boats
    static constexpr Event<string> OnInitShip = "OnInitShip";    // which
    static constexpr Event<> OnTakeShip = "OnTakeShip", OnBackToGround = "OnBackToGround", OnShipLeavePort = "OnShipLeavePort",
                             OnShipEnterPort = "OnShipEnterPort";
    static constexpr Event<FishingCamState> ChangeCamera = "ChangeCamera";

    // Gear and friends
    static constexpr Event<Ref<ItemCount>> OnEquipItem = "OnEquipItem", OnFishingItemPropChangde = "OnFishingItemPropChangde";
    static constexpr Event<string> OnCancelItem = "OnCancelItem", OnChangeRod = "OnChangeRod";
    static constexpr Event<> OnLevelUpItem = "OnLevelUpItem", FishingAnimalsChanged = "FishingAnimalsChanged",
                             UnlockAnimalSlot = "UnlockAnimalSlot";

    // Errands, chests, guests, rewards
    static constexpr Event<string> OnQuestChanged = "OnQuestChanged", OnQuestStart = "OnQuestStart";
    static constexpr Event<Ref<FishingQuestVO>> OnQuestCompleted = "OnQuestCompleted";
    static constexpr Event<> OnQuestReset = "OnQuestReset", OnCollectCatalogReward = "OnCollectCatalogReward";
    static constexpr Event<bool> OnChestChanged = "OnChestChanged";    // true: one more, false: one was opened
    static constexpr Event<string> OnSommonFish = "OnSommonFish", OnCollectWeeklyReward = "OnCollectWeeklyReward";

    // The tank
    static constexpr Event<> OnAddFishToPool = "OnAddFishToPool", OnJumpToFishPool_UI = "OnJumpToFishPool_UI",
                             OnExitFishPool_UI = "OnExitFishPool_UI", OnAquariumLureChanged = "OnAquariumLureChanged";
    // Tells which fish left. OnAddFishToPool has no payload: MoveFishToPool posts it a single time
    // after a batch that may hold several kinds, even if none of them fitted.
    static constexpr Event<Ref<FishValueData>> OnRemoveFishFromPool = "OnRemoveFishFromPool";

    // The first visit
    static constexpr Event<> OnFirstPlay = "OnFirstPlay", StartCG = "StartCG", EndCG = "EndCG", ZoomOut_UI = "ZoomOut_UI",
                             ShowCGHeader_UI = "ShowCGHeader_UI";
};

/// What a fish's tree is told: fish->SendEvent(BDFishEventName::OnFreed);
NAMES(BDFishEventName, BeAttacked, OnLineBroken, ReachedStruggleTimes, OnFreed, OnTouchedBarb, OnTouchedWater, OnFishHooked,
    OnGasEffected, OnSkillEffected);

// BDFishEventName has an OnSkillEffected too; that one is told to a fish's tree, while this one
// carries an id.
struct FishingSkillEventName {
    static constexpr Event<string> OnSkillEffected = "OnSkillEffected";
};    // of which item
struct FishSkillEventName {
    static constexpr Event<Ref<FishSkillParam>> OnUseSkill = "OnUseSkill";
};
