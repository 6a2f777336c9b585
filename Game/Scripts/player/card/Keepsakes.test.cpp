/*
 * Checks that HandOver brings card rewards for what was collected before, once each, and leaves
 * other rewards alone.
 */
#include <gtest/gtest.h>
#include "animals/AnimalDiskData.h"
#include "items/ItemModule.h"
#include "modules/ModuleControl.h"
#include "player/card/Keepsakes.h"
#include "save/DataFactory.h"
#include "tasks/AchievementDiskData.h"

/// When he took these rewards, they had neither a background nor a sticker.
TEST(Keepsakes, ReachWhoHadCollectedBefore) {
    const auto items = ModuleControl::ItemModule.Get();
    const auto own = [&] {
        return List<int>{items->GetItemCount("BG4"), items->GetItemCount("XiaoHu"), items->GetItemCount("TanTan"),
            items->GetItemCount("5002")};
    };
    // Taken before anything is handed over, so the test doesn't depend on how many he starts with.
    const int shells = items->GetItemCount("5002");
    DataFactory::Instance()->AchievementDiskData->AddCollectEndTaskEvent("ATWheat1");
    DataFactory::Instance()->AchievementDiskData->AddCollectEndTaskEvent("ATFarm1");
    DataFactory::Instance()->animalDiskData->CollectStoryReward("ST_XiaoHu", 2);
    // The second round must change nothing.
    for (int start = 0; start < 2; ++start) {
        Keepsakes::HandOver();
        // TanTan stays at 0, as nothing marked above is expected to bring it.
        EXPECT_EQ(own(), (List<int>{1, 1, 0, shells}));
    }
}
