/*
 * Gives the player the stickers, backgrounds and frames among the rewards he has already
 * collected. HandOver goes through collected achievements and story steps, and Check adds one of
 * each that he lacks, so running it again adds nothing while he still has them.
 */
#include "player/card/Keepsakes.h"
#include "animals/AnimalDiskData.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/progress/AvatarFrameCfg.h"
#include "config/progress/PlayerInfoCfg.h"
#include "config/tasks/AchievementCfg.h"
#include "items/ItemModule.h"
#include "modules/ModuleControl.h"
#include "save/DataFactory.h"
#include "tasks/AchievementDiskData.h"

// Keeps other rewards out. Something that can be spent would be missing from his items afterwards,
// and Check would hand it out again.
static bool IsForCard(const string& itemId) {
    return PlayerInfoStickerCfg::Instance()->HasData(itemId) || PlayerInfoBackgroundCfg::Instance()->HasData(itemId) ||
           AvatarFrameCfg::Instance()->HasData(itemId);
}
static void Check(const Ref<ItemCount>& reward) {
    const auto items = ModuleControl::ItemModule.Get();
    if (reward && IsForCard(reward->ItemId) && !items->HasItem(reward->ItemId)) items->AddItem(reward->ItemId, 1);
}

void Keepsakes::HandOver() {
    const auto achievements = DataFactory::Instance()->AchievementDiskData;
    for (auto& row : AchievementTaskEventCfg::Instance()->ConfigList())
        if (achievements->HasCollectEndTaskEvent(row->TaskEventId))
            for (auto& reward : row->RewardItemList) Check(reward);
    const auto animals = DataFactory::Instance()->animalDiskData;
    // A story's rewards are marked as collected by their place in the list, hence the index.
    for (auto& row : AnimalStoryCfg::Instance()->ConfigList())
        for (int i = 0; i < row->AnimalStoryDatas.Count(); ++i)
            if (animals->CheckStoryRewardIsCollected(row->StoryId, i)) Check(row->AnimalStoryDatas[i]->StoryReward);
}
