#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct LocalizationLabel;
struct RewardSelectUI;

struct FishingMainUIParam : Object, IUIParam {
    bool inFishing = false;    // the player is at sea already
};

/// Where fishing begins: how good the player is at it, what this week has brought, and all ways from here.
struct FishingMainUIControl : BaseObject, ModuleControl {
    void Open(Ref<FishingMainUIParam> opened);
    void ToFishingClick();
    void OnClickSeason();
    void OnClickTaskWindow();
    void OnClickWeeklyRewardWindow();
    void OnClickShop();
    void OnClickCatalog();
    void ToRankTypeClick();
    static string CaughtKinds();    // "3/24"

    Ref<LocalizationLabel> fishingLevelLabel, toNextLevelScoreLabel, catalogLabel, weeklyScoreLabel, weeklyExScoreLabel,
        weeklyRemainTimeLabel;
    Ref<RewardSelectUI> rewardItemsSelectUI;
    Ref<FishingMainUIParam> param;
private:
    void ShowMaster();
    void ShowWeek();
    Task<> ShowRemainTime();
};
struct FishingMainWindow : WindowOf<FishingMainWindow, FishingMainUIControl, FishingMainUIParam> {};
