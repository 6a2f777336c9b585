/*
 * Shows how a level ended and offers the ways on from there. Open fills the window from the result
 * and starts a count from 0 to the score; each step of it calls ShowScore, which moves the bar and
 * brings out the earned stars, and a star that has finished its tween gets its sound and sparks
 * from CheckPlayStar. The scores by type wait for a tap of their own. Restarting and the way to
 * the animals close the window behind a cut effect, and OnClosed closes the game window with it.
 */
#include "minigames/match/MatchThreeGameEndWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalEncyclopediaWindow.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "config/minigames/ExpeditionCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Particles.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeGameWindow.h"
#include "minigames/walks/ExpeditionScene.h"
#include "races/FriendsOnStage.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "tweens/ShortcutExtensions.h"
#include "tweens/Tweeners.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(MatchThreeGameEndUIControl, BaseObject, titleLabel, scoreLabel, processLabel, scoreTestLabel, processSlider, ifWon,
    ifLost, ifHungry, ifFed, hearts, stars, team, levelStarList, newScoreTip, arrivedTip, AddFavorAnimals, starTweens,
    starParticles, rewardItemsSelectUI, GrideScoreObject, typeIcons, typeSliders, typeScoreLabels, ClickShowGrildScore,
    ClickBackButton, ClickContinueButton, ReStart, ClickLevelUpAnimalsButton);

static constexpr float CountTime = 1.5f;

void MatchThreeGameEndUIControl::Open(Ref<MatchThreeGameEndParamData> outcome) {
    result = outcome;
    // A daily level takes its title from its own row; levelId is looked up only for the others.
    titleLabel->ChangeText(result->isDailyLevel ? MiniGameModule->DailyLevelVO()->LevelTitle
                                                : ExpeditionLevelCfg::RowOf(result->levelId)->LevelTitle);
    for (auto& part : ifWon) part->SetActive(result->isSuccess);
    for (auto& part : ifLost) part->SetActive(!result->isSuccess);
    const bool hasBiscuits = AnimData::GetAnimalGlobalData()->ExpItemList.Any(
        [](auto& biscuit) { return ModuleControl::ItemModule->HasItem(biscuit->ItemId); });
    // After a loss exactly one of these two groups shows: this one if at least one of the listed
    // items is owned, the next if none is. After a win both stay hidden.
    for (auto& part : ifHungry) part->SetActive(!result->isSuccess && hasBiscuits);
    for (auto& part : ifFed) part->SetActive(!result->isSuccess && !hasBiscuits);
    levelStarList->SetActive(result->isSuccess && !result->isDailyLevel);
    arrivedTip->SetActive(result->isSuccess && result->isDailyLevel);
    // ShowScore brings out only stars that are hidden, so those of the last result have to go
    // first.
    for (auto& star : stars) star->SetActive(false);
    newScoreTip->SetActive(result->newHighestScore);
    scoreTestLabel->entity->SetActive(MiniGameModule->IsTestMode());
    scoreTestLabel->ChangeText(
        Format("{0} + {1} ({2})", result->score - result->mapToolScore, result->mapToolScore, result->StepCountTest));
    rewardItemsSelectUI->Show(result->rewardedItems);
    ShowTeam();
    GrideScoreObject->SetActive(false);
    isTypeScoreShown = false;
    // Ends a count still running from an earlier opening, which would write its own numbers into
    // the same labels.
    ShortcutExtensions::TweenKill(entity);
    ShortcutExtensions::TweenTo(0, entity, CountTime, result->score, {this, &MatchThreeGameEndUIControl::ShowScore});
}
void MatchThreeGameEndUIControl::ShowTeam() {
    FriendsOnStage::Show(team, MiniGameModule->GetMatchThreeAnimalList(),
        !result->isSuccess      ? "normal_failidle"
        : result->starLevel > 2 ? "act_emoji_happy"
                                : "normal_idle");
    const string gain = Format("+{0}", AnimData::GetAnimalGlobalData()->IncreaseFavorability_Adventure);
    for (auto& label : AddFavorAnimals) label->ChangeText(gain);
    for (auto& heart : hearts) heart->SetActive(result->isSuccess && !result->isDailyLevel);
}

void MatchThreeGameEndUIControl::ShowScore(int score) {
    scoreLabel->ChangeText(score);
    // A demand of 0 counts as 1 here, to avoid a division by 0. With a demand of 2000, a score of
    // 500 fills a quarter.
    processSlider->Value(float(score) / float(std::max(result->demandScore, 1)));
    // This label tells what is still missing, and stays at 0 once the demand is met.
    processLabel->ChangeText(std::max(result->demandScore - score, 0));
    // The marks only time the stars within the count; starStates says which were earned. A demand
    // of 1000 and a score of 3000 give 1000, 2000 and 3000, so the third star comes with the end
    // of the count.
    const int marks[]{result->demandScore, result->demandScore + (result->score - result->demandScore) / 2, result->score};
    // This runs at every step of the count, and the test for a hidden star lets each one start
    // just once.
    for (int i = 0; i < 3; i++)
        if (result->starStates[i] && score >= marks[i] && !stars[i]->IsActive()) {
            stars[i]->SetActive(true);
            // Set before the replay, with the index copied, since the tween finishes long after
            // this loop.
            starTweens[i]->SetOnFinished({this, [this, i] { CheckPlayStar(i); }});
            starTweens[i]->Replay(true);
        }
}
void MatchThreeGameEndUIControl::CheckPlayStar(int star) {
    static constexpr const char* Sounds[]{
        AudioKey::MatchThreeEnd_OneStar, AudioKey::MatchThreeEnd_TwoStar, AudioKey::MatchThreeEnd_ThreeStar};
    AudioModule->PlayEffect(Sounds[star]);
    starParticles[star]->Play();
}

void MatchThreeGameEndUIControl::ClickShowGrildScore() {
    GrideScoreObject->SetActive(true);
    // Further taps only show the panel again; the numbers are counted up once for each opening.
    if (std::exchange(isTypeScoreShown, true)) return;
    AudioModule->PlayEffect(AudioKey::MatchThreeEnd_Success_ShowScore);
    const auto& friends = MiniGameModule->GetMatchThreeAnimalList();
    // The bars are measured against the best type: 300 beside a best of 600 fills half. The 1
    // avoids a division by 0 when no type has scored.
    const int most = std::max(*std::max_element(result->typeScores.begin(), result->typeScores.end()), 1);
    for (int i = 0; i < typeIcons.Count(); i++) {
        // A team smaller than the row of icons leaves the remaining ones without a picture.
        typeIcons[i]->sprite = i < friends.Count() ? MiniGameModule->LoadUIIcon(friends[i]) : nullptr;
        ShortcutExtensions::TweenTo(
            0, typeScoreLabels[i]->entity, CountTime, result->typeScores[i], {this, [this, i, most](int score) {
            typeScoreLabels[i]->ChangeText(score);
            typeSliders[i]->Value(float(score) / float(most));
        }});
    }
}

// ---- where to now

void MatchThreeGameEndUIControl::ClickBackButton() {
    // The first tap only puts away the scores by type; the next one closes the window.
    if (GrideScoreObject->IsActive()) GrideScoreObject->SetActive(false);
    else MatchThreeGameEndWindow::Instance()->Close();
}
void MatchThreeGameEndUIControl::ClickContinueButton() {
    MiniGameModule->ContinueNextLevel();
    MatchThreeGameEndWindow::Instance()->Close();
}
void MatchThreeGameEndUIControl::ReStart() {
    // Asked before the effect begins, so a refusal leaves this window as it is.
    if (!MiniGameModule->CheckIsCanStartMatchThreeGame()) return;
    EffectModule->PlayCutToEffect(CutToEffectId::CloudInOut, 1, {nullptr, [] {
        if (!MatchThreeGameEndWindow::Instance()->IsOpen()) return;    // a second tap, or he has left
        // Comes before the start, because OnClosed closes the game window too and would shut one
        // that had just been opened.
        MatchThreeGameEndWindow::Instance()->Close(false);
        MiniGameModule->StartMatchThreeGame(true);
    }});
}
void MatchThreeGameEndUIControl::ClickLevelUpAnimalsButton() {
    EffectModule->PlayCutToEffect(CutToEffectId::CloudInOut, 1, {nullptr, [] {
        if (!MatchThreeGameEndWindow::Instance()->IsOpen()) return;
        // The map may be absent, and then there is no info to close.
        if (auto map = ExpeditionScene::Instance()) map->CloseInfo();
        MatchThreeGameEndWindow::Instance()->Close(false);
        AnimalEncyclopediaWindow::Instance()->Show();
        // Free places in the team are empty ids. They are dropped before the levels are looked up,
        // and a team of none opens just the encyclopedia.
        auto team = MiniGameModule->GetMatchThreeAnimalList().Where([](auto& id) { return !id.empty(); });
        if (!team.IsEmpty())
            AnimalInfoWindow::ShowAnimal(
                team.SortBy([](auto& id) { return AnimalModule->GetAnimalData(id)->Level(); }).First());    // who needs it most
    }});
}
void MatchThreeGameEndWindow::OnClosed() {
    WindowOf::OnClosed();
    MatchThreeGameWindow::Instance()->Close(false);
    if (auto map = ExpeditionScene::Instance()) map->CheckDailyLevelFirstShow();
}
