/*
 * Runs the race window from the first tap to the summary, and the bubble that points to a rival
 * off the screen. A tap without a qteUI sets up a race; then the header tween, the countdown and
 * OnHeaderTweenEnd follow one another, and only the last starts the race in the module. While
 * isOnPlaying holds, Update and the tip routine watch how long ago the last tap was. The module's
 * OneRoundEnd event brings the summary, and a later tap, passed on by the qteUI, begins the next
 * race.
 */
#include "races/CompetitionWindow.h"
#include "config/animals/AnimalSportsItemCfg.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonGraphic.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "player/ProfileWidgets.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "races/AnimalSportSettings.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "races/ParticipateAnimalDisplay.h"
#include "races/ParticipateInfo.h"
#include "races/QTEUI.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"
#include "units/SceneUnit.h"

DESCRIBE(CompetitionUI, BaseObject, sportsItem, sportsItemCalculateText, headerLabel, summaryHeaderLabel, matchResultLabel,
    mvpNameLabel, mvpScoreLabel, secondMVPNameLabel, secondMvpScoreLabel, selfCompetitionScene, opponentCompetitionScene,
    selfUsername, selfTotalScore, opponentUsername, opponentTotalScore, countingDownLabel, mvpIcon, secondMVPIcon, selfRank,
    opponentRank, selfAvatar, opponentAvatar, clickArea, scoreInfoParent, secondMVP, skipBtn, clickTipParent, continueTip,
    howToCheer, battleInfoPanelTween, headerTween, summaryTween, clickTipTween, defaultQTEUI, selfPoints, oppponentPoints,
    selfWay, opponentWay, pointsGain, medalsGain, selfMVPColor, opponentMVPColor, winColor, drawColor, failColor,
    defaultScoreColor, winScoreColor, ClickScreen, OnClickSkip, ShowScoreBoard);
DESCRIBE(CompetitionWindow, BaseGamePopupWindow);
DESCRIBE(CompetitionOpponentPosBubble, BaseActiveEffectUI, avatar, arrow, distanceLabel, rightPos, leftPos);

constexpr const char* Lesson = "Tutorial_Sport_QTE";

// ---- the window

Ref<CompetitionUI> CompetitionWindow::competitionUI() const { return Asset()->FindComponent<CompetitionUI>(true); }
void CompetitionWindow::SetPlayerInfoActive(bool isActive) { competitionUI()->SetBattleInfoPanel(isActive); }
void CompetitionWindow::OnShowed() {
    BaseGamePopupWindow::OnShowed();
    competitionUI()->qteUI = nullptr;    // however the last race was left
    competitionUI()->InitDisplay();
    ModuleControl::AnimalSportsMeetingModule->OnInitialize();
}

// ---- what it shows

void CompetitionUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(
        AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::Initialized, {this, &CompetitionUI::InitDisplay});
    Listen(
        AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::OneRoundEnd, {this, &CompetitionUI::OnOneRoundEnd});
}

// Puts everything back to the state before a race. It runs when the window is shown, on
// Initialized and at the start of each race, so it must work with and without a qteUI.
void CompetitionUI::InitDisplay() {
    sportsItem->ChangeText(Localized("点击开始"));
    sportsItemCalculateText->ChangeText("");
    (qteUI ? qteUI : defaultQTEUI)->SetShown(false);
    SetScoreInfo(selfPoints, AnimalSportsMeetingModule->selfScore);
    SetScoreInfo(oppponentPoints, AnimalSportsMeetingModule->opponentScore);
    summaryTween->Stop();
    summaryTween->SetupToBeginning();
    UpdateUserInfo();
    for (auto& part : {skipBtn, clickTipParent, continueTip, howToCheer, Ref<Entity>(summaryTween->entity),
             Ref<Entity>(headerTween->entity), Ref<Entity>(countingDownLabel->entity)})
        part->SetActive(false);
    scoreInfoParent->SetActive(true);
    for (auto& label : {selfCompetitionScene, opponentCompetitionScene}) label->ChangeText(0);
    ShowWays({});
}

void CompetitionUI::UpdateUserInfo() {
    auto show = [](const Ref<AvatarHeadUI>& head, const string& avatar, const Ref<LocalizationLabel>& name,
                    const string& playerName, const Ref<Image>& rank, RankType league, const Ref<LocalizationLabel>& score,
                    int points) {
        head->SetAvatar(avatar);
        head->SetAvatarFrame("");
        name->ChangeText(PlayerDiskData::ShownName(playerName));
        rank->sprite = RankTypeItemCfg::Instance()->GetRankTypeIcon(league);
        score->ChangeText(Format(Localized("{0}分"), points));
    };
    show(selfAvatar, PlayerModule->GetPlayerAvatarId(), selfUsername, PlayerModule->GetPlayerName(), selfRank,
        AnimalSportsMeetingModule->RankType(), selfTotalScore, AnimalSportsMeetingModule->IntegralValue());
    // Without a rival his labels keep what they showed before.
    if (const auto rival = AnimalSportsMeetingModule->opponentParticipateInfo)
        show(opponentAvatar, rival->avatar, opponentUsername, rival->playerName, opponentRank, rival->rankType,
            opponentTotalScore, rival->integral);
}
void CompetitionUI::SetScoreInfo(const List<Ref<Image>>& pips, int score) {
    // Colours the first pips as won: a score of 2 with three pips colours numbers 0 and 1 and
    // leaves number 2 in the default colour.
    for (int i = 0; i < pips.Count(); ++i) pips[i]->color = i < score ? winScoreColor : defaultScoreColor;
}
void CompetitionUI::ShowWays(std::pair<float, float> ways) {
    for (auto& bar : selfWay) bar->Fill(ways.first);
    for (auto& bar : opponentWay) bar->Fill(ways.second);
}
void CompetitionUI::SetBattleInfoPanel(bool isActive) {
    battleInfoPanelTween->entity->SetActive(true);
    // The tween is rewound in both cases, so a hidden panel is back at its beginning and the next
    // call with true plays it from there.
    battleInfoPanelTween->Stop();
    battleInfoPanelTween->SetupToBeginning();
    clickArea->SetActive(isActive);
    if (!isActive) return;
    battleInfoPanelTween->PlayForward();
    // Stands in for the player's first tap. With no qteUI in use this goes straight to
    // FirstClickScreen.
    ClickScreen();
}

// ---- the player's finger

void CompetitionUI::ClickScreen() {
    if (!qteUI) FirstClickScreen();
    else {
        // The qteUI decides what a tap means. It gets the way to the next race as a callback,
        // which folds the summary away and sets everything up again.
        qteUI->OnClickScreen({this, [this] {
            summaryTween->PlayReverse();
            FirstClickScreen();
        }});
        // Limits how often a tap sounds. lastClickTime still holds the previous tap here, as it is
        // renewed only at the end. If a tap at 10.4 sounds and the one before was at 10.0,
        // playClickTime becomes 10.0; taps at 10.8 and 11.2 are silent, and one at 11.6 sounds
        // again, since 11.2 - 10.0 is over 1.
        if (AnimalSportsMeetingModule->isOnPlaying && !countingDownLabel->entity->IsActive() &&
            lastClickTime - playClickTime > 1) {
            const bool isBest = CompetitionScene::Instance()->IsBest(AnimalSportsMeetingModule->currentRate);
            AudioModule->PlayEffect(isBest ? AudioKey::Spot_GameClickHigh : AudioKey::Spot_GameClickLow);
            playClickTime = lastClickTime;
        }
    }
    HideClickTip();
    // Unscaled time, so that slowing or pausing the game doesn't change how long the player seems
    // to have waited.
    lastClickTime = Frame::unscaledTime;
}
void CompetitionUI::HideClickTip() {
    clickTipParent->SetActive(false);
    clickTipTween->Stop(true);
}

// Sets up one race, the first or a following one. A CompetitionScene has to exist by now, since
// its time and state are used without a check.
void CompetitionUI::FirstClickScreen() {
    InitDisplay();
    const auto scene = CompetitionScene::Instance();
    qteUI = defaultQTEUI;
    // The bar lasts as long as the winning side runs. It gets this time before OnInit.
    qteUI->totalTime = scene->totalTime();
    qteUI->OnInit();
    StartCompetition(AnimalSportsMeetingModule->currentSportsItem);
    // Holds through header and countdown, until the StartCompetition event moves the scene on to
    // Battling.
    scene->competitionState = CompetitionState::BeforeBattle;
    AnimalSportsMeetingModule->InitEachRound();
}

// ---- three, two, one

void CompetitionUI::StartCompetition(const string& item) {
    headerLabel->ChangeText(AnimalSportsItemCfg::Instance()->GetSportsItemName(item));
    headerTween->entity->SetActive(true);
    headerTween->SetupToBeginning();
    // The item is captured by value because this runs only when the tween is over, long after the
    // caller's string may have changed.
    headerTween->SetOnFinished({this, [this, item] {
        headerTween->RemoveAllOnFinished();
        headerTween->entity->SetActive(false);
        AudioModule->PlayEffect(AudioKey::Effect_CountDown);
        StartRoutine(StartCountingDown(item));
    }});
    headerTween->PlayForward();
    AudioModule->PlayEffect(AudioKey::Spot_Start);
    qteUI->OnStartCompetition();
    // The bar is prepared here but stays hidden until OnHeaderTweenEnd.
    qteUI->SetShown(false);
    sportsItem->ChangeText("");
}

Routine CompetitionUI::StartCountingDown(string item) {
    // Read before the countdown and kept, because SetFirstLock below changes the stored state.
    const bool isFirstEver = ObjectStateModule->GetIsFirstUnlock(UnlockId::AnimalSportsMeeting);
    countingDownLabel->entity->SetActive(true);
    for (int count = 3; count > 0; --count) {
        countingDownLabel->ChangeText(count);
        co_await Seconds(1);
    }
    countingDownLabel->ChangeText(Localized("开始！"));
    // The race begins while the start sign is still up; the sign goes 0.7 seconds later.
    OnHeaderTweenEnd(item);
    if (isFirstEver) {
        // The very first race waits with its bar until the lesson's goOn calls OnContinue.
        qteUI->OnPause();
        ObjectStateModule->SetFirstLock(UnlockId::AnimalSportsMeeting, true);
    }
    // The wait for a tap is counted from the start of the race, not from the tap that opened the
    // countdown.
    lastClickTime = Frame::unscaledTime;
    Teach();
    if (TutorialModule->CheckIsInTutorial(Lesson)) countingDownLabel->entity->SetActive(false);    // it stands in the way
    co_await Seconds(0.7f);
    countingDownLabel->entity->SetActive(false);
}
/// In the first race. A lesson that was broken off begins anew in the next one.
void CompetitionUI::Teach() {
    howToCheer->SetActive(true);
    const Action<> goOn{Weak(this), [this] {
        // The window may have been shown anew in the meantime, which clears qteUI; then there is
        // nothing to go on with.
        if (!qteUI) return;
        qteUI->OnContinue();
        // The tip routine is started only from here, so no tip to tap appears before the lesson
        // has let the race go on.
        StartRoutine(ClickTipCorouine());
    }};
    if (!TutorialModule->CheckIsInTutorial(Lesson)) return TutorialModule->StartTutorialIfFirstUnlock(Lesson, goOn, true);
    TutorialModule->ResetTutorial(Lesson);
    TutorialModule->ShowTutorial(Lesson, true, goOn, true);
}
// The actual start, reached after three seconds of countdown. Shows the bar and sets its time
// going before the module starts the race, and only now offers the skip button.
void CompetitionUI::OnHeaderTweenEnd(const string& item) {
    qteUI->SetShown(true);
    qteUI->TimeStart();
    AnimalSportsMeetingModule->StartCompetition(item);
    sportsItem->ChangeText(AnimalSportsItemCfg::Instance()->GetSportsItemName(item));
    sportsItemCalculateText->ChangeText(AnimalSportsMeetingModule->CurrentSportsItemCalculateText);
    skipBtn->SetActive(true);
}

// ---- while they run

Routine CompetitionUI::ClickTipCorouine() {
    constexpr float Patience = 5;
    while (AnimalSportsMeetingModule->isOnPlaying) {
        // Shows the tip once five seconds have passed without a tap: after a tap at 12.0 it comes
        // in the first frame past 17.0. The IsActive check keeps the tween from being started
        // again in each frame; the next tap hides the tip and the wait begins anew.
        if (Frame::unscaledTime - lastClickTime > Patience && !clickTipParent->IsActive()) {
            clickTipParent->SetActive(true);
            clickTipTween->PlayForward();
        }
        co_await NextFrame();
    }
}
void CompetitionUI::Update() {
    const double now = Frame::unscaledTime;
    if (AnimalSportsMeetingModule->isOnPlaying) ShowWays(AnimalSportsMeetingModule->GetWays());
    // Nothing sounds outside a race, under the summary or while the game's time stands still.
    if (!AnimalSportsMeetingModule->isOnPlaying || summaryTween->entity->IsActive() || Frame::timeScale <= 0) return;
    // Plays the sound of fading cheers after two seconds without a tap, then at least 1.5 seconds
    // apart, as long as there is any rate left to lose. After a tap at 20.0 it comes just past
    // 22.0 and again just past 23.5.
    if (now - lastClickTime <= 2 || now - playunClickTime <= 1.5f || AnimalSportsMeetingModule->currentRate <= 0) return;
    AudioModule->PlayEffect(AudioKey::Spot_GameUnClickDown);
    playunClickTime = now;
}
void CompetitionUI::OnClickSkip() {
    if (!AnimalSportsMeetingModule->isOnPlaying) return;
    // Cleared first, so that a second click does nothing and both Update and the tip routine see
    // the race as over.
    AnimalSportsMeetingModule->isOnPlaying = false;
    qteUI->OnFailure();
    skipBtn->SetActive(false);
    AnimalSportsMeetingModule->SkipAll();
}

void CompetitionUI::ShowScoreBoard() { UIExtensionModule->ShowWindow("CompetitionScoreBoardWindow"); }

// ---- how it ended

void CompetitionUI::OnOneRoundEnd() {
    if (TutorialModule->CheckIsInTutorial(Lesson)) TutorialModule->SkipTutorial(Lesson);    // who skips the race skips it as well
    HideClickTip();
    skipBtn->SetActive(false);
    SetScoreInfo(selfPoints, AnimalSportsMeetingModule->selfScore);
    SetScoreInfo(oppponentPoints, AnimalSportsMeetingModule->opponentScore);
    UpdateUserInfo();    // with what it has brought
    // Takes its header from sportsItem, so it must come before InitDisplay puts the start text
    // there again.
    Summarize();
    // Set for five seconds, until AllowToGoOn clears it and shows the tip to continue. This keeps
    // the player's last cheering taps apart from the one that leaves the summary.
    qteUI->notClick = true;
    qteUI->OnPlayTweenOnTimeEnd();
    qteUI->OnTimeEnd();
    StartRoutine(AllowToGoOn());
}
Routine CompetitionUI::AllowToGoOn() {
    co_await Seconds(5);
    qteUI->notClick = false;
    continueTip->SetActive(true);
}

void CompetitionUI::ShowBest(
    const string& unitId, bool isOwn, const Ref<SkeletonGraphic>& figure, const Ref<LocalizationLabel>& name) {
    figure->skeletonData = SceneUnitCfg::Instance()->GetSportUnitAni(unitId);
    // The figure is built from its skeleton data here, so the data has to be set first.
    figure->Initialize();
    name->ChangeText(SceneUnitCfg::Instance()->GetData(unitId)->SceneUnitName);
    name->ChangeColor(isOwn ? selfMVPColor : opponentMVPColor);
}
// Only a real gain gets a plus and the winning colour: 12 shows as +12, -5 as -5, and 0 as a plain
// 0 in the failing colour.
void CompetitionUI::ShowGain(const Ref<LocalizationLabel>& label, int gain) {
    label->ChangeText(Format(gain > 0 ? "+{0}" : "{0}", gain));
    label->ChangeColor(gain > 0 ? winColor : failColor);
}
void CompetitionUI::Summarize() {
    summaryHeaderLabel->ChangeText(sportsItem->CurrentText());
    struct Look {
        string text;
        Color color;
        const char* sound;
    };
    // Picks text, colour and sound together so that they can't disagree. A draw has no sound, and
    // a result that is none of the three leaves the label empty.
    const auto look = [&]() -> Look {
        switch (AnimalSportsMeetingModule->finalMatchResult) {
        case MatchResults::Fail: return {Localized("失败"), failColor, AudioKey::Spot_Fail};
        case MatchResults::Draw: return {Localized("平局"), drawColor, nullptr};
        case MatchResults::Win: return {Localized("胜利"), winColor, AudioKey::Spot_Win};
        default: return {"", Color(), nullptr};
        }
    }();
    matchResultLabel->ChangeText(look.text);
    matchResultLabel->ChangeColor(look.color);
    if (look.sound) AudioModule->PlayEffect(look.sound);

    const auto best = AnimalSportsMeetingModule->GetMVP();
    // The second place is hidden, not just left blank, when the list has a single entry.
    secondMVP->SetActive(best.Count() > 1);
    if (best.Count() > 1) {
        ShowBest(best[1]->animalId, best[1]->animalType == ParticlpateAnimalType::Self, secondMVPIcon, secondMVPNameLabel);
        secondMvpScoreLabel->ChangeText(Format(Localized("{0}分"), best[1]->score));
    }
    // An empty list is only logged; the rest of the summary still appears, with the best runner's
    // labels as they were.
    if (best.IsEmpty()) LogError("没有MVP");
    else {
        ShowBest(best[0]->animalId, best[0]->animalType == ParticlpateAnimalType::Self, mvpIcon, mvpNameLabel);
        // The best runner is shown with a finishing time instead of a score. The time comes from
        // the settings by the animal's rank, and the rank needs the team too, as it is looked up
        // by id and side.
        const int rank = AnimalSportsMeetingModule->GetScoreRankByUnitId(best[0]->animalId, best[0]->animalType);
        mvpScoreLabel->ChangeText(
            Format(Localized("完赛时间 {0}秒"), AnimalSportSceneSO::Instance()->GetRunningNeedTimeByPropertyRank(rank)));
    }
    AudioModule->PlayEffect(AudioKey::Spot_EndShow);
    summaryTween->entity->SetActive(true);
    summaryTween->PlayForward(true);
    int own = 0, rival = 0;
    // Writes both results into its arguments, the player's first.
    AnimalSportsMeetingModule->GetCompetitionScene(own, rival);
    selfCompetitionScene->ChangeText(own);
    opponentCompetitionScene->ChangeText(rival);
    scoreInfoParent->SetActive(true);
    ShowWays(AnimalSportsMeetingModule->GetWays());
    ShowGain(pointsGain, AnimalSportsMeetingModule->IntegralOffset);
    ShowGain(medalsGain, AnimalSportsMeetingModule->MedalValueOffset);
}

// ---- where the rival is

bool CompetitionOpponentPosBubble::OnUpdateIsActive(bool isActive) {
    // The race's own conditions come first, and the base class is asked only if both hold.
    return AnimalSportsMeetingModule->isOnPlaying && AnimalSportsMeetingModule->isOpponentOutOfScreen &&
           BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
void CompetitionOpponentPosBubble::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    auto& events = AnimalSportsMeetingModule->EventCenter;
    Listen(events, AnimalSportsMeetingEventName::Initialized, {this, &CompetitionOpponentPosBubble::UpdateIsActive});
    Listen(events, AnimalSportsMeetingEventName::OneRoundEnd, {this, &CompetitionOpponentPosBubble::UpdateIsActive});
    Listen(events, AnimalSportsMeetingEventName::OpponentTouchScreenEdge, {this, &CompetitionOpponentPosBubble::OnTouchEdge});
    Listen(events, AnimalSportEventName_RelayRace::OnExchangeAthlete, {this, &CompetitionOpponentPosBubble::OnExchange});
}
void CompetitionOpponentPosBubble::OnShow() {
    BaseActiveEffectUI::OnShow();
    ShowAvatar();
}
void CompetitionOpponentPosBubble::ShowAvatar() {
    if (auto rival = AnimalSportsMeetingModule->CurrentRunningOpponent) avatar->sprite = rival->SceneUnitVO()->GetIcon();
}
// Puts the bubble on the side where the rival left the screen. If either runner is missing it
// keeps its side, but whether it shows is still worked out again.
void CompetitionOpponentPosBubble::OnTouchEdge(Ref<SceneUnit> opponent) {
    const auto own = AnimalSportsMeetingModule->CurrentRunningPlayer;
    if (opponent && own) {
        const bool isAhead = opponent->Position().x > own->Position().x;
        showActive->SetParent(isAhead ? rightPos : leftPos, false);
        // Turns the arrow's holder half round for a rival behind. Update turns the arrow itself
        // inside this holder, and the two angles add up.
        arrow->Parent()->localRotation.z = isAhead ? 0 : 180;
    }
    UpdateIsActive();
}
// When the rival's next athlete takes over, an open bubble only needs the new portrait. A closed
// one may have to open, and OnShow then sets the portrait.
void CompetitionOpponentPosBubble::OnExchange(Ref<ParticipateAnimalDisplay> runner) {
    if (runner->type != ParticlpateAnimalType::Opponent) return;
    if (IsOpen()) ShowAvatar();
    else UpdateIsActive();
}
void CompetitionOpponentPosBubble::Update() {
    if (!IsOpen()) return;
    // The race may end without an event this bubble listens to, so it also checks here and closes
    // itself.
    if (!AnimalSportsMeetingModule->isOnPlaying) return UpdateIsActive();
    const auto rival = AnimalSportsMeetingModule->CurrentRunningOpponent, own = AnimalSportsMeetingModule->CurrentRunningPlayer;
    if (!rival || !own) return;
    const float ahead = rival->Position().x - own->Position().x, distance = std::abs(ahead);
    // Rewrites the label only when the whole number changes: going from 12.7 to 12.2 leaves 12m as
    // it is.
    if (std::exchange(shownDistance, int(distance)) != int(distance)) distanceLabel->ChangeText(Format("{0}m", int(distance)));
    // The bubble rises with the distance, up to 75.
    showActive->localPosition = {0, std::min(distance, 75.0f), 0};
    // A rival 30 ahead gives 30 - 90 = -60 and one 30 behind gives -30 - 90 = -120, which the half
    // turn of the holder makes 60, the mirror image. The limit of 80 stops the arrow 10 degrees
    // short of upright.
    arrow->localRotation.z = (ahead > 0 ? 1.0f : -1.0f) * std::min(distance, 80.0f) - 90;    // the further, the more it points up
}
