#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct AnimalStoryData;
struct FriendFigure;
struct Image;
struct ItemCount;
struct LocalizationLabel;

/// Which of a friend's stories.
struct AnimalStoryUIParam : Object, IUIParam {
    string storyId;
    int storyIndex = 0;
};
struct AnimalStoryUIControl : BaseObject, ModuleControl {
    void Open(Ref<AnimalStoryUIParam> shown);
    void UpdateReward();
    void OnClickReward();
    Ref<AnimalStoryUIParam> param;
    Ref<LocalizationLabel> Title, storyNameLabel, storyLabel, rewardCount;
    Ref<Entity> reward, rewardCollected;
    Ref<Image> rewardIcon, face;
    Ref<ScrollView> scrollRect;
    Ref<FriendFigure> animal;
};
/// A story that a friend tells, and a small thank-you for reading it.
struct AnimalStoryWindow : WindowOf<AnimalStoryWindow, AnimalStoryUIControl, AnimalStoryUIParam> {
    bool NeedsParam() const override { return true; }
};
