/*
 * Offers counters by key, and by key and id, where the forms without an id pass on to the fuller
 * ones. Adding goes to disk and also marks the key for the player's online row, while setting goes
 * to disk only. GetLCNumber reads either side, depending on whose data it is given.
 */
#pragma once
#include "modules/BaseModule.h"

struct LCUserData;

// A pair in brackets gives a name a string of its own: Item_Get stands for "GetItem". The counts
// are kept under these strings, so changing one would lose sight of the old numbers.
NAMES(GameStatisticsKey, Plant, Harvest, Production, Order, Trade, Rename, CleanObstacle, Login, HookFish, ParticipateSport,
    Adventure, Socializing_Watering, Socializing_GivingProps, Socializing_UseShipHelp, Gacha, CultivateAnimals,
    (IdentificationFossils, "CollectFossils"), (ScientificResearch, "BuffUpgradeCount"), GuildAssistance, Mining, HoldParty,
    (Item_Get, "GetItem"), Item_Cost, TownHelp, AnimalBreakthrough, HaveMaxLevelAnimal, HaveMaxFavorabilityAnimal, AnimalSettled,
    GiveGift, AdventureStar, SummonFish, CollectShip, CollectFishingRod, GuildMission, RisingStar, Interaction, FishGrade,
    (Login_Days, "LoginDays"), OwnedBuilding, MarketPurchase, TemporaryBuff, Friends);

/// Counts what the player has done in his life, also for each thing by its id.
struct GameStatisticsModule : BaseModule {
    void OnPlayerLeft() override;
    void AddNumber(const string& statisticsKey, int number) { AddNumber(statisticsKey, "", number); }
    void AddNumber(const string& statisticsKey, const string& id, int number);
    int GetDefaultNumber(const string& statisticsKey) const { return GetNumber(statisticsKey); }
    int GetNumber(const string& statisticsKey) const;
    int GetNumber(const string& statisticsKey, const string& id) const;
    void SetNumber(const string& statisticsKey, int count) { SetNumber(statisticsKey, "", count); }
    void SetNumber(const string& statisticsKey, const string& id, int count);
    // Takes the key alone, so it gives sums and no counts by id.
    int GetLCNumber(const Ref<LCUserData>& userData, const string& key) const;
private:
    Task<> UpdateUserRow();
    // A set, so a key that is counted many times waits here once.
    std::set<string> changedKeys;    // that the player's row does not show yet
    // Kept so that AddNumber can ask whether a loop is still at work before it starts another.
    Task<> updating;
};
