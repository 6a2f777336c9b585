#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct ItemCount;
struct VokPlayTween;

struct AchievementInfoUIParam : Object, IUIParam {
    string tagGroupId, achievementId;
};

/// One step of an achievement: its stamp, how much it took, and when.
constexpr float StampToCome = 0.35f;    // how much of it can be seen
struct AchievementItemTaskSelectData : SelectItemData {
    string achievementTaskId;
};
struct AchievementItemTaskSelectItemUI : PlaySelectItemUIAT<AchievementItemTaskSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> needTimesLabel;
    Ref<Entity> runningTipGo, canCollectGo;
    Ref<VokPlayTween> collectTween;    // the stamp comes down
};
struct AchievementItemTaskSelectUI : GameSelectUIAT<AchievementItemTaskSelectItemUI, AchievementItemTaskSelectData> {};

struct AchievementInfoUIControl : BaseObject, ModuleControl {
    void Open(Ref<AchievementInfoUIParam> param);
    void LoadData();
    void OnClickLeft() { Turn(-1); }
    void OnClickRight() { Turn(1); }
    void OnClickCollectRewards();
    List<Ref<ItemCount>> GetCanCollectRewards() const;

    Ref<LocalizationLabel> headerLabel, infoLabel, runningTaskProgressLabel, rewardItemCountLabel;
    Ref<Image> progress, rewardItemIcon;
    Ref<AchievementItemTaskSelectUI> ItemTaskSelectUI;
    Ref<Entity> rewards, collectRewardsBtn;
private:
    void Turn(int step);
    string currentAchievementId;
    List<string> subTagList;    // those of its group
};

/// One achievement and all its steps. The others of its group are a page away.
struct AchievementInfoWindow : WindowOf<AchievementInfoWindow, AchievementInfoUIControl, AchievementInfoUIParam> {
    bool UnUseCloseTween() const override { return true; }
    bool NeedsParam() const override { return true; }
};
