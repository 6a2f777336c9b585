#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct RedPointItem;

struct ActivityUIParam : Object, IUIParam {
    string activityId;
};    // which one to begin with; empty: the first

struct ActivityTagSelectData : SelectItemData {
    string activityId;
};
struct ActivityTagSelectItemUI : PlaySelectItemUIAT<ActivityTagSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> durationLabel;
    Ref<RedPointItem> redPoint;
};
struct ActivityTagSelectUI : GameSelectUIAT<ActivityTagSelectItemUI, ActivityTagSelectData> {};

struct ActivityUIControl : BaseObject, ModuleControl {
    void Open(Ref<ActivityUIParam> param);
    Ref<ActivityTagSelectUI> activityTagSelectUI;
    Ref<Entity> viewParent;
private:
    void OnLoadActivityView(Ref<ActivityTagSelectItemUI> tab);
    Dictionary<string, Ref<Entity>> activityViews;    // those that were looked at
    string currentActivityId;
};

/// What happens on the island these days. Each activity has a page of its own in Assets/DynamicActivities.
struct ActivityWindow : WindowOf<ActivityWindow, ActivityUIControl, ActivityUIParam> {
    bool UnUseCloseTween() const override { return true; }
};

/// The page of a small game: what it is, what it brings, the way there.
struct BaseBuiltInGameActivityViewUIControl : BaseObject, ModuleControl {
    virtual void OnClickJumpTo() {}
    void OnClickBuild();    // the building that it still needs
    void OnEnable() override;
    string activityId;
    Ref<LocalizationLabel> titleLabel, descLabel, unlockLevelLabel, buildLabel;
    Ref<Entity> jumpToBtn, buildBtn;
    Ref<struct RewardSelectUI> uiContainer;
protected:
    bool CheckIsUnlocked() const;    // else the player hears of it
    bool isUnlocked = false;
private:
    string missingBuilding;
};
struct ActivityAdventureUIControl : BaseBuiltInGameActivityViewUIControl {
    void OnClickJumpTo() override;
};
struct ActivityFishingUIControl : BaseBuiltInGameActivityViewUIControl {
    void OnEnable() override;
    void OnClickJumpTo() override;
    void OnClickRank();
    void OnClickShop();
    Ref<LocalizationLabel> rankLevelLabel;
};
struct ActivitySportsUIControl : BaseBuiltInGameActivityViewUIControl {
    void OnEnable() override;
    void OnClickJumpTo() override;
    void OnClickRank();
    void OnClickShop();
    Ref<Image> rankIcon;
    Ref<LocalizationLabel> rankScoreLabel, rankTypeLabel;
};
