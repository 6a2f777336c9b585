#pragma once
#include "minigames/match/MatchThreeGridData.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Image;
struct LevelStarList;
struct LocalizationLabel;
struct MatchThreeEffectPool;
struct MatchThreeItemCreator;
struct MatchThreeRound;
struct ParticleSystem;
struct Slider;
struct TweenScale;

/// How the walk goes: points, supplies, stars, and what each friend's pieces are worth.
struct MatchThreeGameInfo : BaseObject, ModuleControl {
    void ShowLevelData(Ref<MatchThreeRound> round, const MatchThreeItemCreator& looks);
    void ShowStep(const MatchThreeStep& step, float flight);            // so long tools fly before anything is gathered
    void ShowStars();                                                   // it is won
    Vector3 GetTypePos(MatchThreeGridType type) const;                  // where such pieces fly to
    void AddMapCachePoa(Vector3 place) { mapToPosCache.Add(place); }    // a map is on its way there

    Ref<LocalizationLabel> levelTitleLabel, dailyLevelLabel, currentScoreLabel, remainingStepLabel, mapCountLabel;
    Ref<TweenScale> currentScoreTween, remainingStepTween;
    Ref<Slider> ProcessSlider;
    Ref<LevelStarList> levelStarList;
    List<Ref<ParticleSystem>> starParticles;
    List<Ref<Entity>> animals;    // the four friends: place, face, worth
    List<Ref<Image>> animalIcons;
    List<Ref<LocalizationLabel>> animalScLabels;
    List<Ref<TweenScale>> animalScLabelTweens;
    Ref<Image> LevelBackgroundImage, mapTipProcess;
    Ref<Entity> mapTip;
    Ref<MatchThreeEffectPool> effectPool;
private:
    Task<void> ShowGround();
    Routine Arrive(float seconds, int score, int maps, int medicines);
    void ShowRemainingStep();
    void ShowScore(int score);
    void ShowMaps(int maps);
    void ShowWorth(int medicines);

    void PlayUseMapTip();

    Ref<MatchThreeRound> round;
    Ref<Sprite> mapPicture;
    List<Vector3> mapToPosCache;
    int currentScore = 0, scoreTweenValue = 0;    // reached; shown
    int remainingStep = 0, remainingStepShown = 0;
    int mapCount = 0, medicineCount = 0;
};
