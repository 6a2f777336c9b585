/*
 * Works out which animal attributes a season favours, and draws one of its favoured races at
 * random.
 */
#include "config/animals/SportSeasonRelatedInfoCfg.h"
#include "config/animals/AnimalInfoCfg.h"
#include "config/animals/AnimalSportsItemCfg.h"
#include "util/ListEx.h"

DESCRIBE(SportSeasonRelatedInfoVO, Object, SeasonID, Icon, Item);
DESCRIBE(SportSeasonRelatedInfoCfg, BaseConfig);
DESCRIBE(SportSeasonUpSportsItemVO, Object, SeasonID, Item);
DESCRIBE(SportSeasonUpSportsItemCfg, BaseConfig);
DESCRIBE(SeasonStageRewardsVO, Object, RewardsID, SeasonTaskRewardReceivedCount, GetItem);
DESCRIBE(SeasonStageRewardsCfg, BaseConfig);
DESCRIBE(SportSeasonTaskVO, Object, GameStageID, MainName, TargetList, RewardItemList);
DESCRIBE(SportSeasonTaskCfg, BaseConfig);

// The attributes are appended item by item, so one that two items share is listed twice. Each id
// needs a row in the sports item table, as the item is read without a check.
List<AnimalAttributeType> SportSeasonRelatedInfoVO::GetAttributes() const {
    Log("{0}", Item.Count());
    List<AnimalAttributeType> attributes;
    for (auto& id : Item) {
        const auto item = AnimalSportsItemCfg::Instance()->GetData(id);
        Log("name:{0} Attribute1:{1} Attribute2:{2}", item->Name, NameOf(item->Attribute1), NameOf(item->Attribute2));
        attributes.AddRange(item->GetAttributes());
    }
    return attributes;
}
// The index is the season's place in the table, counted from 0.
string SportSeasonRelatedInfoCfg::GetRandomUpSportsItem(int index) { return ListEx::GetRandom(GetUpSportsItemList(index)); }
