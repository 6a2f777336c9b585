#pragma once
#include "player/LevelUpTipsWindow.h"

struct NextLevelRewardSelectData : LevelUpTipsSelectData {};
struct NextLevelRewardSelectItemUI : LevelUpTipsSelectItemUI {};
struct NextLevelRewardSelectUI : GameSelectUIAT<LevelUpTipsSelectItemUI, LevelUpTipsSelectData> {
    /// What the next level will bring, by its kind; nothing at the highest. Gives the sentence that goes with it.
    string ShowNextLevel();
    Ref<Entity> emptyTip;
};

/// What the next level will bring, and the way to it.
struct NextLevelRewardUIControl : BaseObject, ModuleControl {
    void Open();
    void ClickJumpToTarget();
    Ref<LocalizationLabel> levelLabel, nextDescLabel;
    Ref<::NextLevelRewardSelectUI> nextLevelRewardSelectUI;
};
struct NextLevelRewardWindow : WindowOf<NextLevelRewardWindow, NextLevelRewardUIControl> {
    bool AutoHideOtherWindow() const override { return true; }
};
