#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct ItemCount;
struct LocalizationLabel;
struct ParticleSystem;
struct RewardSelectUI;
struct Slider;
struct TweenScale;

/// What came of a walk. All of it is in the save already.
struct MatchThreeGameEndParamData : Object, IUIParam {
    bool isDailyLevel = false, isSuccess = false, newHighestScore = false;
    string levelId;
    int demandScore = 0, score = 0;
    int mapToolScore = 0;     // of it, for maps
    int StepCountTest = 0;    // before supplies turned into bombs
    int starLevel = 0;
    List<bool> starStates;
    List<int> typeScores;    // what each friend's pieces have brought
    List<Ref<ItemCount>> rewardedItems;
};

/// Tells it: the points count up, and stars fall as they pass them.
struct MatchThreeGameEndUIControl : BaseObject, ModuleControl {
    void Open(Ref<MatchThreeGameEndParamData> outcome);
    void ClickShowGrildScore();
    void ClickBackButton();
    void ClickContinueButton();
    void ReStart();
    void ClickLevelUpAnimalsButton();

    Ref<LocalizationLabel> titleLabel, scoreLabel, processLabel;
    Ref<LocalizationLabel> scoreTestLabel;    // without maps + maps (before supplies turned into bombs): for trying things out
    Ref<Slider> processSlider;
    List<Ref<Entity>> ifWon, ifLost, ifHungry, ifFed, hearts, stars;    // hungry: lost, and there are biscuits for them
    Ref<Entity> team, levelStarList, newScoreTip;
    Ref<Entity> arrivedTip;    // in place of the stars that a walk of the day doesn't have
    List<Ref<LocalizationLabel>> AddFavorAnimals;
    List<Ref<TweenScale>> starTweens;
    List<Ref<ParticleSystem>> starParticles;
    Ref<RewardSelectUI> rewardItemsSelectUI;
    Ref<Entity> GrideScoreObject;    // a row for each friend: his face, a bar, his points
    List<Ref<Image>> typeIcons;
    List<Ref<Slider>> typeSliders;
    List<Ref<LocalizationLabel>> typeScoreLabels;
private:
    void ShowTeam();
    void ShowScore(int score);
    void CheckPlayStar(int star);
    Ref<MatchThreeGameEndParamData> result;
    bool isTypeScoreShown = false;
};
struct MatchThreeGameEndWindow : WindowOf<MatchThreeGameEndWindow, MatchThreeGameEndUIControl, MatchThreeGameEndParamData> {
    bool NeedsParam() const override { return true; }
    bool CloseIfTouchOutside() const override { return false; }
    void OnBack() override { Control()->ClickBackButton(); }
    void OnClosed() override;
};
