#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

enum class AnimalAttributeType : int;

/// A season of races, and what it likes best.
struct SportSeasonRelatedInfoVO : Object {
    string GetIconURL() const { return Item.IsEmpty() ? string() : Item[0]; }    // named after its first race
    List<AnimalAttributeType> GetAttributes() const;
    string SeasonID, Icon;
    List<string> Item;
};
/// The seasons follow each other in the order of the table; here they are asked for by their place in it.
struct SportSeasonRelatedInfoCfg : CSVConfig<SportSeasonRelatedInfoVO, SportSeasonRelatedInfoCfg> {
    static constexpr const char* File = "Config/Animal/SportSeasonRelatedInfo";
    int GetMaxIdCount() { return ConfigList().Count(); }
    List<string> GetUpSportsItemList(int index) { return HasSeason(index) ? ConfigList()[index]->Item : List<string>(); }
    string GetSportSeasonIcon(int index) { return HasSeason(index) ? ConfigList()[index]->GetIconURL() : string(); }
    string GetRandomUpSportsItem(int index);
private:
    bool HasSeason(int index) { return index >= 0 && index < GetMaxIdCount(); }
};

struct SportSeasonUpSportsItemVO : Object {
    string SeasonID;
    List<string> Item;
};
struct SportSeasonUpSportsItemCfg : CSVConfig<SportSeasonUpSportsItemVO, SportSeasonUpSportsItemCfg> {
    static constexpr const char* File = "Config/Animal/SportSeasonUpSportsItem";
    List<string> GetUpSportsItem(int index) { return GetData(index)->Item; }
    int GetMaxIdCount() { return ConfigList().Count(); }
};

/// What a season gives to those who have done some of its tasks.
struct SeasonStageRewardsVO : Object {
    string RewardsID;
    int SeasonTaskRewardReceivedCount = 0;
    List<Ref<ItemCount>> GetItem;
};
struct SeasonStageRewardsCfg : CSVConfig<SeasonStageRewardsVO, SeasonStageRewardsCfg> {
    static constexpr const char* File = "Config/Animal/SeasonStageRewards";
};

/// A stage of a season's tasks.
struct SportSeasonTaskVO : Object {
    string GameStageID, MainName;
    List<string> TargetList;
    List<Ref<ItemCount>> RewardItemList;
};
struct SportSeasonTaskCfg : CSVConfig<SportSeasonTaskVO, SportSeasonTaskCfg> {
    static constexpr const char* File = "Config/Animal/SportSeasonTask";
};
