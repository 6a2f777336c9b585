#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct AdventureEventItemData;
struct Image;
struct LocalizationLabel;
struct RewardSelectUI;
struct TweenPosition;

/// What is said at the fork: which one first? Then two answers, and what came of it.
struct AdventureUI : BaseObject, ModuleControl {
    void Open();
    void OnEnable() override;
    void ClickAdventureEventItem(int place);
    void ClickChooseA() { Choose(true); }
    void ClickChooseB() { Choose(false); }
    void ClickEndAdventureEventBtn();
    void ClickBackBtn();

    List<Ref<Entity>> adventureEventItemClick;    // over the places
    Ref<TweenPosition> waitSelectPanel, selectPanel, getRewardPanel;
    Ref<LocalizationLabel> selectPanelTitle, selectPaneldesc, chooseA, chooseB, getRewardPanelTitle, getRewardPaneldesc,
        rewardBtn;
    Ref<RewardSelectUI> awardParent;
    Ref<Image> adventureSchedule;
private:
    void Wait();    // for a choice of where to go
    void ShowEvent();
    void Choose(bool isOptionA);
    void UpdateAdventureSchedule();
    Ref<AdventureEventItemData> event;    // until it is answered
    bool isAnswered = false;
};
struct AdventureWindow : WindowOf<AdventureWindow, AdventureUI> {
    bool IsModal() const override { return false; }
    bool IsUseBlur() const override { return false; }
    bool IsUseTween() const override { return false; }
    void OnBack() override { Control()->ClickBackBtn(); }
};
