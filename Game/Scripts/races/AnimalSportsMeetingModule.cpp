/*
 * Takes a relay race from the tap that starts it to the reward it brings. A race is open while
 * openMatch in the saved record is not None: OpenMatch stores there the result that leaving would
 * give, and SetScoreboardResult clears it again. Crossing the line, skipping and leaving all run
 * through UpdateFinalResult, and whichever comes first closes the race, so the others find nothing
 * left to settle. Windows and tracks follow along through the module's EventCenter. Favorability
 * is first owed in the record and paid out later, when the player is back in town.
 */
#include "races/AnimalSportsMeetingModule.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/animals/SportSeasonRelatedInfoCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "progress/GameStatisticsModule.h"
#include "races/BattleScoreboardWindow.h"
#include "races/CompetitionScene.h"
#include "races/CompetitionWindow.h"
#include "races/ParticipateAnimalDisplay.h"
#include "races/ParticipateInfo.h"
#include "races/ScoreboardResultWindow.h"
#include "races/SportMeetingTrack.h"
#include "resources/Resources.h"
#include "save/SaveDataManager.h"
#include "scene/ClimateModule.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"

// What goes into the save. openMatch and owedFavorability are among it so that a race in progress
// and a reward not yet paid outlast a sign-out.
DESCRIBE(AnimalSportsMeetingDiskData, BaseDiskData, participateAnimalNpcUnit, rankRewardReceivedMark, rankType, integral,
    currentSportSeasonIndex, completeMatchCount, lastRefreshOpponentTime, openMatch, owedFavorability);

SUPPLY(AnimalSportsMeetingModule);

using Events = AnimalSportsMeetingEventName;
using Relay = AnimalSportEventName_RelayRace;
using Side = ParticlpateAnimalType;

// integral is left as it is: a team with 315 points starts the new season in Bronze and still has
// its 315.
void AnimalSportsMeetingDiskData::ResetSeasonRankInfo() {
    rankType = RankType::Bronze;
    rankRewardReceivedMark.Clear();
    completeMatchCount = 0;
    SetDirty();
}
// Wraps around at the end of the table: with 4 seasons, index 3 and offset 1 give 4 % 4 = 0. An
// empty table would mean a division by zero, so the index then just runs on.
void AnimalSportsMeetingDiskData::UpdateCurrentSportSeasonIndex(int offset) {
    const int count = SportSeasonRelatedInfoCfg::Instance()->GetMaxIdCount(), next = currentSportSeasonIndex + offset;
    currentSportSeasonIndex = count == 0 ? next : next % count;
    SetDirty();
}

void AnimalSportsMeetingModule::Init() {
    scoresCalculateManager.Clear();
    for (auto& row : AnimalSportsItemCfg::Instance()->ConfigList())
        scoresCalculateManager[row->SportsItemEnum] = BuildCalculateScores(row->SportsItemEnum);
    auto& events = PlayModule->PlayEventCenter;
    // Init runs at each sign-in. Without the removal first, a second sign-in would leave two
    // listeners and OnTownPlays would run twice per event.
    events->RemoveListener(PlayEventName::OnStartPlaying, {Weak(this), &AnimalSportsMeetingModule::OnTownPlays});
    events->AddListener(PlayEventName::OnStartPlaying, {Weak(this), &AnimalSportsMeetingModule::OnTownPlays});
}
// Does not settle an open race. Its result lies in the save as openMatch, and OnTownPlays settles
// it when the player is next in town.
void AnimalSportsMeetingModule::OnPlayerLeft() {
    isOnPlaying = isInitiated = false;
    ForgetVisit();
    SelfParticipateInfo = nullptr;
    opponentIdCache = {};
    isFirstRandomSportsItem = true;
}

// ---- the team

void AnimalSportsMeetingModule::AddParticipateAnimal(const string& id) {
    AnimalSportsMeetingDiskData()->AddParticipateAnimal(id);
    EventCenter->PostEvent(Events::ParticipateAnimalChanged, id);
}
void AnimalSportsMeetingModule::RemoveParticipateAnimal(const string& id) {
    AnimalSportsMeetingDiskData()->RemoveParticipateAnimal(id);
    EventCenter->PostEvent(Events::ParticipateAnimalChanged, id);
}
void AnimalSportsMeetingModule::SetParticipateAnimal(const List<string>& ids) {
    AnimalSportsMeetingDiskData()->SetParticipateAnimal(ids);
    EventCenter->PostEvent(Events::OnSetParticipateAnimal);
}
// Side::None gives nullptr.
Ref<AnimData> AnimalSportsMeetingModule::GetAnimalParticipateInfo(Side side, const string& id) {
    return side == Side::Opponent ? OpponentAnimal.Get(id)
           : side == Side::Self   ? GetSelfParticipateInfo()->animalInfo.Get(id)
                                  : nullptr;
}
int AnimalSportsMeetingModule::GetMedalCount() const { return ItemDiskData()->GetItemCount(ItemId::Medal_AnimalSportsMeeting); }

// ---- stamina

int AnimalSportsMeetingModule::StaminaStrength() const { return BuiltInGameModule->GetCurrentVitality(BuiltInGameId::Sport); }
int AnimalSportsMeetingModule::MaxStamina() const { return BuiltInGameModule->GetMaxVIT(BuiltInGameId::Sport); }
void AnimalSportsMeetingModule::AddStamina(int count) {
    BuiltInGameModule->RecoverVITByConst(BuiltInGameId::Sport, count);
    EventCenter->PostEvent(Events::AddStamina);
}
void AnimalSportsMeetingModule::ReduceStamina() { BuiltInGameModule->ReduceVITPerRound(BuiltInGameId::Sport); }

// ---- into the scene

bool AnimalSportsMeetingModule::ShowAnimalSportScene(const string& sportItemId) {
    // Leaving here keeps TriggerSportTask from counting the same race a second time.
    if (IsMatchOpen() && animalSportScene) return true;    // a second tap
    // Checked before anything is counted or opened, so a refusal costs the player nothing.
    if (!opponentParticipateInfo) {
        TopMiddleMessage::Show("没有找到对手，过一会儿再试试");
        return false;
    }
    // Has to come before OpenMatch: GetScene picks the race through InitNextSport, and OpenMatch
    // then works out a result and stores it.
    auto scene = GetScene(sportItemId);
    if (!scene) {
        LogError("运动会场景不存在");
        return false;
    }
    scene->SetActive(false);
    EffectModule->PlayCutToEffect(CutToEffectId::CutToEffect_Points, 0.5f, {this, &AnimalSportsMeetingModule::ShowScene});
    TriggerSportTask();
    OpenMatch();
    Visitor::SaveData()->SaveNow();    // from here on it counts, even if the game ends in this moment
    return true;
}
Ref<Entity> AnimalSportsMeetingModule::GetScene(const string& sportItemId) {
    // A scene already there is handed back as it is, and InitNextSport does not pick another race
    // for it.
    if (animalSportScene) return animalSportScene;
    InitNextSport(sportItemId);
    const auto running = GetCurrentRunningType();
    // Weighted and Mud have scenes of their own, found by the name of the type behind an
    // underscore. The other types share the scene without a suffix.
    const string way = running == CompetitionRunningType::Weighted || running == CompetitionRunningType::Mud
                           ? "_" + string(NameOf(running))
                           : "";
    if (auto pattern = BuiltInGameModule->GetGameResouces(BuiltInGameResourceId::SportsMeetingScene + way))
        animalSportScene = Instantiate(pattern);
    return animalSportScene;
}
void AnimalSportsMeetingModule::ShowScene() {
    if (!animalSportScene) return;    // the player has left meanwhile
    // ExitAnimalSportScene is handed over as onLeft, so settling and clearing up hang on leaving
    // the outing and not on one particular button.
    Outing::GoTo({.scene = animalSportScene,
        .music = BGMId::BGM_Sport,
        .window = CompetitionWindow::Instance(),
        .onLeft = {this, &AnimalSportsMeetingModule::ExitAnimalSportScene}});
    if (auto scene = CompetitionScene::Instance()) scene->competitionState = CompetitionState::BeforeBattle;
    InitEachRound();
    ClimateModule->ClearClimate();    // the town's
    SetClimate();
}
// The result is fixed once, at the start. ShowAnimalSportScene and StartCompetition both come
// through here, and the second call must not replace what the first has stored.
void AnimalSportsMeetingModule::OpenMatch() {
    if (!IsMatchOpen()) AnimalSportsMeetingDiskData()->SetOpenMatch(ResultOnSkip());
}
void AnimalSportsMeetingModule::TriggerSportTask() {
    GameStatisticsModule->AddNumber(GameStatisticsKey::ParticipateSport, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::ParticipateSport, {});
}

// ---- the race

void AnimalSportsMeetingModule::OnInitialize() {
    // Clears the counters of the rounds but not openMatch, so a race that has begun still counts.
    isOnPlaying = isOpponentOutOfScreen = false;
    isInitiated = true;
    matchesNumber = opponentScore = selfScore = 0;
    finalMatchResult = ::MatchResults::None;
    holdedSports.Clear();
    EventCenter->PostEvent(Events::Initialized);
}
void AnimalSportsMeetingModule::InitEachRound() { EventCenter->PostEvent(Events::InitEachRound); }
void AnimalSportsMeetingModule::StartCompetition(const string& sportsItem) {
    // Does nothing after ShowAnimalSportScene. For a race started without it this is needed, as
    // SkipAll and the finish line ignore a race that is not open.
    OpenMatch();
    isOnPlaying = true;
    EventCenter->PostEvent(Events::StartCompetition, sportsItem);
}
// Kept without the base of 1 that GetCurrentRate adds: 0.25 here is read there as 1.25, and 0 as
// 1.
void AnimalSportsMeetingModule::SetCurrentRate(float rate) {
    currentRate = rate;
    EventCenter->PostEvent(Events::QTERateChanged);
}
void AnimalSportsMeetingModule::OnExchangeNextAthleteBefore_RelayRace(const Ref<ParticipateAnimalDisplay>& runner) {
    EventCenter->PostEvent(Relay::OnExchangeAthleteBefore, runner);
}
void AnimalSportsMeetingModule::OnExchangeNextAthlete_RelayRace(const Ref<ParticipateAnimalDisplay>& runner) {
    EventCenter->PostEvent(Relay::OnExchangeAthlete, runner);
}
void AnimalSportsMeetingModule::OpponentTouchScreenEdge(const Ref<SceneUnit>& unit, bool isOut) {
    // Set before the event, which carries the unit but not whether it is out.
    isOpponentOutOfScreen = isOut;
    EventCenter->PostEvent(Events::OpponentTouchScreenEdge, unit);
}

void AnimalSportsMeetingModule::OnReachedFinishLine_RelayRace(const Ref<ParticipateAnimalDisplay>& runner) {
    EventCenter->PostEvent(Relay::OnReachedFinishLine, runner);
    OneTeamReachedFinishLine(runner);
}
void AnimalSportsMeetingModule::OneTeamReachedFinishLine(const Ref<ParticipateAnimalDisplay>& runner) {
    // The first team to arrive decides the race. The second finds the flag set, takes it back for
    // the next race and changes nothing else.
    if (hasOneTeamFinished) {
        hasOneTeamFinished = false;
        return Log("hasOneTeamFinished => false");
    }
    if (!IsMatchOpen()) return;    // skipped in the same moment
    hasOneTeamFinished = true;
    finalMatchResult = runner->type == Side::Self ? ::MatchResults::Win : ::MatchResults::Fail;
    Log("FinalMatchResult => {0}!", NameOf(finalMatchResult));
    OnCompetitionOneRoundEnd();
}
void AnimalSportsMeetingModule::SkipAll() {
    if (!IsMatchOpen()) return;    // decided in the same moment
    SetCurrentRate(0);
    SetFinalResultOnSkip();
    OnCompetitionOneRoundEnd();
    EventCenter->PostEvent(Events::Skip);
}
// Expects finalMatchResult to be set already: by the finish line or by SetFinalResultOnSkip.
// Rewards are booked before OneRoundEnd is posted, so listeners find the new values.
void AnimalSportsMeetingModule::OnCompetitionOneRoundEnd() {
    UpdateFinalResult(true);
    ++(finalMatchResult == ::MatchResults::Win ? selfScore : opponentScore);    // first: its star lights up with the result
    EventCenter->PostEvent(Events::OneRoundEnd);
    isOnPlaying = isOpponentOutOfScreen = false;
    ++matchesNumber;
    PlayAnimOnEnd();
}
void AnimalSportsMeetingModule::PlayAnimOnEnd() {
    const auto scene = CompetitionScene::Instance();
    const auto track = scene ? scene->GetCurrentTrack() : nullptr;
    // Without a scene or track the result still stands, and just the animation is left out.
    if (!track) return;
    if (finalMatchResult == ::MatchResults::Win) track->PlaySelfWinAnimation();
    else track->PlaySelfFailAnimation();
}

// ---- what it brings: all in one frame, so that all of it or nothing gets into the save

void AnimalSportsMeetingModule::UpdateFinalResult(bool shouldReduceStamina) {
    // std::abs makes the sign in the settings irrelevant: 10 and -10 both take 10 points away.
    // Whatever is not a Fail gets the amounts of a win.
    const auto settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    const bool isLost = finalMatchResult == ::MatchResults::Fail;
    SetScoreboardResult(finalMatchResult, isLost ? -std::abs(settings->FailSubIntegralValue) : settings->WinAddIntegralValue,
        isLost ? -std::abs(settings->FailSubMedalValue) : settings->WinAddMedalValue, shouldReduceStamina);
}
void AnimalSportsMeetingModule::SetScoreboardResult(::MatchResults result, int integral, int medals, bool shouldReduceStamina) {
    // These fields stay after the race for the windows to show. IntegralOffset must be set before
    // UpdateIntegralRankType, which reckons with it.
    MatchResults = result;
    IntegralOffset = integral;
    MedalValueOffset = medals;
    isFirstRandomSportsItem = true;
    const auto record = AnimalSportsMeetingDiskData();
    // This closes the race. From here on SkipAll, OneTeamReachedFinishLine and SettleLeftMatch
    // return early, which is why a race counts once.
    record->SetOpenMatch(::MatchResults::None);
    UpdateMedal(medals);
    UpdateIntegralRankType();
    if (shouldReduceStamina) ReduceStamina();
    // After UpdateIntegralRankType, so that the team goes out with its new points.
    SaveTeamInfo();
    record->AddCompleteMatchCount();
    const float favorability = AnimData::GetAnimalGlobalData()->IncreaseFavorability_SportsMeeting;
    // A lost race brings half: of 10, 5 are owed. AddFavorability pays it.
    record->OweFavorability(result == ::MatchResults::Fail ? favorability / 2 : favorability);
    Visitor::SaveData()->SaveNow();    // what the player has seen stays so, even if the game ends in this moment
}
void AnimalSportsMeetingModule::UpdateMedal(int change) {
    // RemoveItem takes a positive count, hence the minus: -10 removes 10. A change of 0 goes this
    // way too and removes 0.
    if (change >= 1) ItemDiskData()->AddItem(ItemId::Medal_AnimalSportsMeeting, change);
    else ItemDiskData()->RemoveItem(ItemId::Medal_AnimalSportsMeeting, -change);
}
/// Back in town, where the player sees it.
void AnimalSportsMeetingModule::AddFavorability() {
    // Taking the amount also empties it in the record, so a second call finds 0 and adds nothing.
    if (const float value = AnimalSportsMeetingDiskData()->TakeOwedFavorability())
        AnimalModule->AddFavorability(List(SelfAnimal()), value, true);
}

void AnimalSportsMeetingModule::QuickRace() {
    if (IsMatchOpen()) return;    // the curtain falls already for a whole one
    TriggerSportTask();
    // No teams are compared here. The race still costs stamina and is booked like one that was
    // run.
    finalMatchResult = ::MatchResults::Win;
    UpdateFinalResult(true);
    ScoreboardResultWindow::Instance()->Show(New<ScoreboardResultUIParam>());
    AddFavorability();
    // Sets finalMatchResult back to None. MatchResults and the offsets keep the win that has just
    // been booked.
    OnInitialize();
    EventCenter->PostEvent(Events::QuickRace);
}

// ---- out of the scene

void AnimalSportsMeetingModule::OnCompetitionEnd() {
    Outing::GoHome();
    UIExtensionModule->ShowWindow("AnimalSportsWindow");
    BattleScoreboardWindow::Instance()->Show();
}
void AnimalSportsMeetingModule::ExitAnimalSportScene() {
    isOnPlaying = false;
    // Finds nothing to do after a race that was decided. One broken off is settled here, before
    // ForgetVisit drops the opponent.
    SettleLeftMatch();
    ForgetVisit();
    ClimateModule->ClearClimate();
    EventCenter->PostEvent(Events::EndCompetition);
    ::BehaviorActionModule::Instance()->NextFrame(
        {Weak(this), &AnimalSportsMeetingModule::AddFavorability});    // above the windows that open now
}
void AnimalSportsMeetingModule::ForgetVisit() {
    matchesNumber = opponentScore = selfScore = 0;
    holdedSports.Clear();
    CurrentRunningPlayer = CurrentRunningOpponent = nullptr;
    ResetOpponet();
}
void AnimalSportsMeetingModule::OnTownPlays() {
    // While the scene is there, the race belongs to ExitAnimalSportScene and must not be settled
    // from here.
    if (animalSportScene) return;
    // Before AddFavorability, because settling adds to what is owed.
    SettleLeftMatch();
    AddFavorability();
}
/// Who leaves a race has skipped it.
void AnimalSportsMeetingModule::SettleLeftMatch() {
    if (!IsMatchOpen()) return;
    // Read from the save, since after a new sign-in the module's own fields know nothing of that
    // race.
    finalMatchResult = AnimalSportsMeetingDiskData()->openMatch;
    UpdateFinalResult(true);
    auto param = New<ScoreboardResultUIParam>();
    param->isPlayerFail = finalMatchResult == ::MatchResults::Fail;
    ScoreboardResultWindow::Instance()->Show(param);
}
