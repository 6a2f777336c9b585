/*
 * Fills the career page of a player's card with two lists: groups of stamps with their progress,
 * and things he has often done. OnInit remembers whose page it is, fills the statistics at once
 * and starts ShowAchievements, which draws after its answers have come. userData tells whether
 * those answers are still wanted. The entries hold plain data, which the items turn into text,
 * icon and bar in OnLoadData.
 */
#include "player/profile/PlayerCareerView.h"
#include "config/progress/PlayerInfoCfg.h"
#include "config/tasks/AchievementCfg.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/AchievementModule.h"
#include "tasks/AchievementTaskModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/lists/TabPages.h"

DESCRIBE(PlayerCareerAchievementSelectItemUI, PlaySelectItemUI, progressLabel, progressBar);
DESCRIBE(PlayerCareerAchievementSelectUI, BaseGameSelectUIAT);
DESCRIBE(PlayerCareerStatisticsSelectItemUI, PlaySelectItemUI, countLabel);
DESCRIBE(PlayerCareerStatisticsSelectUI, BaseGameSelectUIAT);
DESCRIBE(PlayerCareerView, BaseObject, tagSelectUI, achievementsCountLabel, achievementSelectUI, careerSelectUI);

void PlayerCareerView::OnInit(const Ref<LCUserData>& user, PlayerInfoType) {
    userData = user;
    tagSelectUI->OpenFirst();
    careerSelectUI->OpenEach(PlayerInfoCareerCfg::Instance()->ConfigList(), [&](auto& row, auto& entry) {
        entry->careerName = row->CareerName;
        entry->count = GameStatisticsModule->GetLCNumber(user, row->StatisticsKey);
    });
    ShowAchievements(user);
}
// The user is taken by value, so the coroutine holds its own reference while it waits.
Task<> PlayerCareerView::ShowAchievements(Ref<LCUserData> user) {
    const int count = co_await AchievementModule->GetLCCompletecAchievementsCount(user);
    const auto groups = co_await AchievementModule->GetLCAchievementsGroupMap(user);
    // The page may have gone to another player during the waits; drawing now would put one
    // player's stamps under another's name.
    if (user != userData) co_return;
    achievementsCountLabel->ChangeText(Format(Localized("成就数：{0}"), count));
    // Groups without a configured achievement are left out, because the item takes its icon from
    // the group's first achievement.
    achievementSelectUI->OpenEach(AchievementModule->GetAchievementTagGroups().Where([](auto& id) {
        return ModuleControl::AchievementModule->CheckTagGroupHasCfgAchievement(id);
    }),
        [&](auto& id, auto& entry) {
        entry->tagGroupId = id;
        entry->completedCount = groups.Get(id);
    });
}

void PlayerCareerAchievementSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string group = IData->tagGroupId;
    const int all = AchievementTaskModule->GetTaskEventIdsByTagGroupId(group).Count();
    // An empty group gives 0 instead of a division by zero. With 3 of 4 done the bar stands at
    // 0.75 and the label says 75%; 5 of 4 would be held at 1, so 100%.
    const float progress = all ? std::min(1.0f, float(IData->completedCount) / float(all)) : 0;
    SetData(AchievementModule->GetTagName(group),
        AchievementTagCfg::Instance()->GetData(AchievementModule->GetFirstAchievementByTagGroupId(group))->GetStampIcon());
    progressBar->Fill(progress);
    progressLabel->ChangeText(Format("{0}%", ToInt(progress * 100)));
}
void PlayerCareerStatisticsSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->careerName);
    countLabel->ChangeText(IData->count);
}
