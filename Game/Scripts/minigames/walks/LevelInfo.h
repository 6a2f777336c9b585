/*
 * Declares the panel that shows one walk and takes the player's taps on it. Whether it is open is
 * kept nowhere but in the active state of its entity, which CloseInfo() clears and IsOpen() reads.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

// The panel names these classes only inside Ref, so the header does without their includes.
struct DailyLevelStageSelectItemUI;
struct DailyLevelStageSelectUI;
struct LevelStarList;
struct LocalizationLabel;
struct ParticipateAnimalItem;
struct RewardSelectUI;

/// One walk: what it asks, what it may bring, and who goes along. The module knows which one is chosen.
struct LevelInfo : BaseObject, ModuleControl {
    void ShowInfo();
    void CloseInfo() { entity->SetActive(false); }
    // Scripted play asks this before it taps a walk: where it may move the camera, it drags the
    // map until the walk lies left of 0.6 of the screen's width if the panel is open, or 0.95 if
    // not.
    bool IsOpen() const { return entity->IsActive(); }
    void ClickSelectAnimals();
    void ClickStartGame();
    void ClickMoppingUp();
    void ClickMask();
    void ClickDailyInfo();
    void ClickOpenExpeditionGoals();
    void OnEnable() override;

    Ref<LocalizationLabel> levelTitle, targetScore, highestScore, remainDailyPassTimes, costStart, costThrough, ableValue;
    Ref<Entity> dailyLevelShow, fullStar, fullRewarded, moppingUpBtn, moppingUpBtnMask, passedDailyLevelHide, tiredMask, hideTip;
    Ref<LevelStarList> levelStarList;
    Ref<RewardSelectUI> rewardItemsSelectUI, rewardItemsSelectUI_FullStar;
    List<Ref<ParticipateAnimalItem>> selectAnimalItemList;
    Ref<::DailyLevelStageSelectUI> dailyLevelStageSelectUI;
private:
    void UpdataDailyInfo(Ref<DailyLevelStageSelectItemUI> stage);
    void ShowDemand();    // what changes with the stage
    void ShowHighestScore();
    void CheckTired();
    void CheckShowSelectedAnimal();
    bool IsDaily() const;
};
