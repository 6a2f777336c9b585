/*
 * Shows what the player's next level unlocks and offers the way to the order building. Open writes
 * the current level, then lets ShowNextLevel fill the list and hand back the matching sentence, so
 * that rows, empty tip and text all follow from one test for the highest level.
 */
#include "player/NextLevelRewardWindow.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "town/build/JumpTo.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"

DESCRIBE(NextLevelRewardSelectData, LevelUpTipsSelectData);
DESCRIBE(NextLevelRewardSelectItemUI, LevelUpTipsSelectItemUI);
DESCRIBE(NextLevelRewardSelectUI, BaseGameSelectUIAT, emptyTip);
DESCRIBE(NextLevelRewardUIControl, BaseObject, levelLabel, nextDescLabel, nextLevelRewardSelectUI, ClickJumpToTarget);

string NextLevelRewardSelectUI::ShowNextLevel() {
    auto& player = ModuleControl::PlayerModule;
    const int next = player->GetLevel() + 1;
    const bool isHighest = player->IsMaxLevel();
    // At level 7 the rows are those of level 8; at the highest level OfLevel is not asked and the
    // list opens empty.
    Open(isHighest ? List<Ref<LevelUpTipsSelectData>>()
                   : LevelUpTipsSelectData::OfLevel(next).SortBy([](auto& data) { return data->type; }));
    emptyTip->SetActive(isHighest);
    auto texts = LocalizationManager::Instance();
    return isHighest ? texts->CheckLocalization("已满级", "UI_NextLevel_Highest")
                     : texts->CheckLocalizationReplace(
                           "{level}级将解锁以下内容，快去完成订单升级吧", "UI_NextLevel_Brings", "{level}", Text(next));
}

void NextLevelRewardUIControl::Open() {
    levelLabel->ChangeText(PlayerModule->GetLevel());
    nextDescLabel->ChangeText(nextLevelRewardSelectUI->ShowNextLevel());
}
void NextLevelRewardUIControl::ClickJumpToTarget() {
    Visitor::Window->CloseAll(false);    // also the one that led here
    // The jump comes after the closing, so a window it may open is not closed along with the rest.
    JumpTo::Building(BuildingObjectId::Order);
}
