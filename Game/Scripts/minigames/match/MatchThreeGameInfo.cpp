/*
 * Fills the panel of a running round: title, goal, score, steps left, maps, stars and the worth of
 * each animal's pieces. ShowLevelData has to come first, since it stores the round that the score,
 * worth and stars are read from. After that, each step goes through ShowStep, which lowers the
 * step count at once and leaves the rest to Arrive, a routine that waits until the pieces have
 * flown in. Several of these routines can be waiting together, so each compares its numbers with
 * those already shown.
 */
#include "minigames/match/MatchThreeGameInfo.h"
#include "config/minigames/ExpeditionCfg.h"
#include "graphics/Particles.h"
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeEffectPool.h"
#include "minigames/match/MatchThreeGround.h"
#include "minigames/match/MatchThreeItem.h"
#include "minigames/match/MatchThreeRound.h"
#include "minigames/walks/LevelStarList.h"
#include "tweens/ShortcutExtensions.h"
#include "tweens/Tweeners.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(MatchThreeGameInfo, BaseObject, levelTitleLabel, dailyLevelLabel, currentScoreLabel, remainingStepLabel, mapCountLabel,
    currentScoreTween, remainingStepTween, ProcessSlider, levelStarList, starParticles, animals, animalIcons, animalScLabels,
    animalScLabelTweens, LevelBackgroundImage, mapTipProcess, mapTip, effectPool);

void MatchThreeGameInfo::ShowLevelData(Ref<MatchThreeRound> played, const MatchThreeItemCreator& looks) {
    round = played;
    // A filled DailyRewardIdCache marks a walk of the day, which takes its title from elsewhere
    // and hides the star list.
    const bool isDailyLevel = !MiniGameModule->DailyRewardIdCache.empty();
    const auto walk = MiniGameModule->LevelVO();
    levelTitleLabel->ChangeText(isDailyLevel ? MiniGameModule->DailyLevelVO()->LevelTitle : walk->LevelTitle);
    dailyLevelLabel->ChangeText(round->Goal());
    levelStarList->SetLevelId(walk->LevelId);
    levelStarList->SetStarLevel(round->StarStates());
    levelStarList->SetActive(!isDailyLevel);
    // Piece types for the animals start at 1, so animals[0] shows type 1. GetTypePos goes the
    // other way.
    for (int i = 0; i < animals.Count(); i++) animalIcons[i]->sprite = looks.GetImageShow(MatchThreeGridType(i + 1));
    mapPicture = looks.GetImageShow(MatchThreeGridType::Map);
    mapTip->SetActive(round->GetDataToList().Any([](auto& piece) { return piece.gridType == MatchThreeGridType::Map; }));
    remainingStep = round->RemainingStep();
    ShowRemainingStep();
    ShowScore(0);
    ShowMaps(0);
    ShowWorth(0);
    ShowGround();
}
// Nobody waits for this task: the panel is usable at once, and the background follows when its
// sprite is ready.
Task<void> MatchThreeGameInfo::ShowGround() { LevelBackgroundImage->sprite = co_await GenerateSprite(round); }

void MatchThreeGameInfo::ShowStep(const MatchThreeStep& step, float flight) {
    remainingStep = step.remainingStep;
    // A falling count shows at once, a rising one only in Arrive: from 10, a step to 9 is seen
    // now, a step to 12 after the flight.
    if (remainingStep < remainingStepShown) ShowRemainingStep();
    StartRoutine(Arrive(flight + MatchThreeEffectPool::RemoveTime, step.currentScore, step.MapCount, step.MedicineCount));
}
Routine MatchThreeGameInfo::Arrive(float seconds, int score, int maps, int medicines) {
    co_await Seconds(seconds);
    if (remainingStep > remainingStepShown) ShowRemainingStep();
    if (medicines > medicineCount) ShowWorth(medicines);
    // Taken before ShowMaps changes mapCount. Going from 2 maps to 3 gives 0 before and 1 after,
    // so the tip plays; from 4 to 5 both are 1 and it doesn't.
    const int complete = mapCount / 3;
    if (maps > mapCount) ShowMaps(maps);
    if (maps / 3 > complete) {
        PlayUseMapTip();
        co_await Seconds(MatchThreeEffectPool::RemoveTime);
    }
    // Checked after the waits, because another Arrive may have shown a higher score meanwhile.
    if (score > currentScore) ShowScore(score);
}
/// Three maps show a short cut.
void MatchThreeGameInfo::PlayUseMapTip() {
    // The exchange empties the cache, so a place sends out its line just once.
    for (auto& place : std::exchange(mapToPosCache, {}))
        effectPool->ShootRemoveLineToEffect(mapPicture, MatchThreeItemCreator::GetEdgeColor(MatchThreeGridType::Map), place,
            currentScoreLabel->entity->Position());
}

void MatchThreeGameInfo::ShowRemainingStep() {
    remainingStepShown = remainingStep;
    remainingStepLabel->ChangeText(remainingStep);
    remainingStepTween->Replay(true);
}
void MatchThreeGameInfo::ShowScore(int score) {
    currentScore = score;
    currentScoreTween->Replay(true);
    // The running count has to stop first, or two would write the same label. The new one goes on
    // from scoreTweenValue: stopped at 140 on the way to 200, it counts from 140 to the new score.
    ShortcutExtensions::TweenKill(currentScoreLabel->entity);
    ShortcutExtensions::TweenTo(scoreTweenValue, currentScoreLabel->entity, 0.5f, score, {this, [this](int value) {
        scoreTweenValue = value;
        // The colour follows the score reached, not the number counting up, so it changes as soon
        // as the count towards the goal begins.
        currentScoreLabel->ChangeText(
            Format("<color={0}>{1}</color>", currentScore < round->Goal() ? "#FF0000" : "#69501D", value));
        ProcessSlider->Value(float(value) / float(round->Goal()));
    }});
}
void MatchThreeGameInfo::ShowMaps(int maps) {
    mapCount = maps;
    // The label starts over with every third map while the bar stays full: 2 maps show 2 and two
    // thirds, 4 maps show 1 and a full bar.
    mapCountLabel->ChangeText(maps % 3);
    mapTipProcess->Fill(maps < 3 ? float(maps) / 3 : 1);
}
void MatchThreeGameInfo::ShowWorth(int medicines) {
    medicineCount = medicines;
    for (int i = 0; i < animals.Count(); i++) {
        animalScLabels[i]->ChangeText(round->GetGridTypeScore(MatchThreeGridType(i + 1), medicines));
        // With no medicine yet, as when the level opens, the labels change without a bounce.
        if (medicines) animalScLabelTweens[i]->Replay(true);
    }
}
void MatchThreeGameInfo::ShowStars() {
    const auto won = round->StarStates();
    levelStarList->SetStarLevel(won);
    // On a walk of the day the list is hidden, so its particles stay quiet too.
    if (levelStarList->entity->IsActiveInScene())
        for (int i = 0; i < won.Count(); i++)
            if (won[i]) starParticles[i]->Play();
}

Vector3 MatchThreeGameInfo::GetTypePos(MatchThreeGridType type) const {
    return IsMatchThreeType(type) ? animals[int(type) - 1]->Position() : remainingStepLabel->entity->Position();
}
