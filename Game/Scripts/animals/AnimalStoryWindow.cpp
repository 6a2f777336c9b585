/*
 * Shows one story of a friend and hands out its reward. Open finds the story by the id and index
 * in its param, fills the texts and pictures, and leaves the reward's look to UpdateReward.
 * Whether the reward was taken is not kept here but asked of AnimalModule, so a click collects
 * first and then asks again. Open stores the param before anything else, because the other two
 * methods read it unchecked.
 */
#include "animals/AnimalStoryWindow.h"
#include "animals/AnimalModule.h"
#include "animals/FriendFigure.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Sprite.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(AnimalStoryUIControl, BaseObject, Title, storyNameLabel, storyLabel, rewardCount, reward, rewardCollected, rewardIcon,
    face, scrollRect, animal, OnClickReward);

void AnimalStoryUIControl::Open(Ref<AnimalStoryUIParam> shown) {
    param = shown;
    const auto row = AnimalStoryCfg::Instance()->GetData(param->storyId);
    const auto story = row->GetAnimalStoryDataByIndex(param->storyIndex);
    // An index without a story ends here, and the labels and pictures stay as they were.
    if (!story) return;
    const auto friendRow = AnimalModule->GetSceneUnitVO(row->NpcUnit);
    Title->ChangeText(Format(Localized("{0}的故事"), friendRow->SceneUnitName));
    face->sprite = friendRow->GetIcon();
    animal->Show(row->NpcUnit, "normal_sit");
    storyNameLabel->ChangeText(story->Story_Name);
    storyLabel->ChangeText(story->Story_Desc);
    rewardIcon->sprite = story->StoryReward->GetIcon();
    rewardCount->ChangeText(story->StoryReward->Count);
    UpdateReward();
    scrollRect->VerticalPosition(1);
}
void AnimalStoryUIControl::UpdateReward() {
    const bool isCollected = AnimalModule->CheckStoryRewardIsCollected(param->storyId, param->storyIndex);
    // Exactly one of the two objects is on view: the open reward or the collected mark.
    reward->SetActive(!isCollected);
    rewardCollected->SetActive(isCollected);
}
void AnimalStoryUIControl::OnClickReward() {
    AnimalModule->CollectStoryReward(param->storyId, param->storyIndex);
    UpdateReward();
}
