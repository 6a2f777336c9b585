/*
 * Opens the treasure window for given rewards; an empty list opens nothing.
 */
#include "fishing/FishingModule.h"
#include "progress/TreasureRewardWindow.h"

void FishingModule::ShowTreasureRewardWindow(const List<Ref<ItemCount>>& rewards) {
    if (!rewards.IsEmpty()) TreasureRewardWindow::ShowRewards(rewards);
}
