/*
 * Moves one runner of a relay team through his leg: he waits, runs, sprints, hands the baton on or
 * crosses the finish line. Update drives this with Run, which moves him, followed by
 * CheckIsTouchedNextAthlete, which looks along the way he has just covered.
 * AnimalSportsMeetingModule is told of each hand-over, and its events start the next runner and
 * bring the player's rate. The player's runners move at that rate; rivals keep a rate of 1 and run
 * on after the race has been decided.
 */
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "physics/Physics.h"
#include "races/AnimalSportSettings.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "races/ParticipateAnimalDisplay.h"
#include "races/SportMeetingTrack.h"
#include "scene/CameraModule.h"
#include "tweens/VokPlayTween.h"
#include "units/SceneUnit.h"

DESCRIBE(ParticipateAnimalDisplay_RelayRace, ParticipateAnimalDisplay, layerMask, index, (baton), exchangeEffectTween,
    exchangeEffectParticle, (runningDustParticle), (runAudioObj));

using Side = ParticlpateAnimalType;

constexpr float ArmLength = 2;          // so far he reaches with the baton
// Of a leg of 50 units the first 42 are run normally, and the sprint takes the last 8.
constexpr float SprintShare = 0.16f;    // the end of a leg

bool ParticipateAnimalDisplay_RelayRace::IsSelf() const { return type == Side::Self; }

void ParticipateAnimalDisplay_RelayRace::OnAwake() {
    ParticipateAnimalDisplay::OnAwake();
    sceneUnit->layerMask = Scene::LayerOf("SceneUnit");
    // Each round starts here again, and the way covered in a leg is measured from here.
    initialPos = entity->Position();
}
void ParticipateAnimalDisplay_RelayRace::OnEnable() {
    ParticipateAnimalDisplay::OnEnable();
    auto& events = AnimalSportsMeetingModule->EventCenter;
    Listen(events, AnimalSportEventName_RelayRace::OnExchangeAthlete,
        {this, &ParticipateAnimalDisplay_RelayRace::OnExchangeAthlete});
    Listen(events, AnimalSportsMeetingEventName::QTERateChanged, {this, &ParticipateAnimalDisplay_RelayRace::OnQTERateChanged});
    Listen(events, AnimalSportsMeetingEventName::Skip, {this, &ParticipateAnimalDisplay_RelayRace::StopRunning});
}

// ---- ready, steady, go

void ParticipateAnimalDisplay_RelayRace::OnInitEachRound() {
    ParticipateAnimalDisplay::OnInitEachRound();
    if (!IsShown()) return;
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] { entity->Position(initialPos); }});
    // Indices count from 1, and the first runner of each team starts with the baton.
    isCanRun = index == 1;
    isExchanging = isExchangeBefore = isOpponentRunning = isOver = false;
    currentSpeed = 0;
    SetBaton(isCanRun);
    if (isCanRun && IsSelf()) {
        linkTrack->Follow(entity);
        AnimalSportsMeetingModule->CurrentRunningPlayer = sceneUnit;
    } else if (isCanRun) AnimalSportsMeetingModule->CurrentRunningOpponent = sceneUnit;
    // Nobody cheers for the rivals, so they get a full rate that no event changes.
    qteRate = IsSelf() ? AnimalSportsMeetingModule->currentRate : 1;
    sceneUnit->animCtl->SetDefaultMix(0.2f);
}

void ParticipateAnimalDisplay_RelayRace::OnStartCompetition(string sportsItem) {
    ParticipateAnimalDisplay::OnStartCompetition(sportsItem);
    const auto scene = CompetitionScene::Instance();
    scene->InitTotalTime();
    const bool isPlayerBetter = AnimalSportsMeetingModule->GetSelfSumScore() >= AnimalSportsMeetingModule->GetOpponentSumScore();
    // The team with the smaller sum gets the longer time. Equal sums count as the player's
    // advantage, so in a tie the rivals are the slower ones.
    timeProportion = IsSelf() == isPlayerBetter ? 1 : scene->failureTotalTime / scene->totalTime();
    // The module counts runners from 0, while index starts at 1.
    runningNeedTime = AnimalSportsMeetingModule->GetAthleteRunningNeedTime(index - 1, type) * timeProportion;
    startRunTime = Frame::unscaledTime;
    rankIndex = AnimalSportsMeetingModule->GetScoreRankByIndex(index - 1, type);
    Log("【运动会】 <color=#32CD99>{0}({1})</color> 排名{2}: 所需时间<color=#32CD99>{3}s</color> 时间比:{4} ", UnitId(),
        NameOf(type), rankIndex + 1, runningNeedTime, timeProportion);
    // The first rival sets off by himself; the player's first runner stays put until the rate
    // rises above 0.
    if (index == 1 && !IsSelf()) ChangeAthlete();
}

void ParticipateAnimalDisplay_RelayRace::OnAnimalAdmission(const Action<>& onPlayEnd) {
    ParticipateAnimalDisplay::OnAnimalAdmission(onPlayEnd);
    const auto running = CompetitionScene::Instance()->RunningType();
    Play(running == CompetitionRunningType::Mud ? normal_run_weighted_idle : normalEager, false, onPlayEnd);
    Log("runningType: {0}", NameOf(running));
}

// ---- with the baton

void ParticipateAnimalDisplay_RelayRace::OnExchangeAthlete(Ref<ParticipateAnimalDisplay> runner) {
    // All runners hear this event, and only the one it names may start.
    if (runner == this) ChangeAthlete();
}

void ParticipateAnimalDisplay_RelayRace::ChangeAthlete() {
    isCanRun = true;
    startRunTime = Frame::unscaledTime;
    Back();
    SetBaton(true);
    PlayRunningAnim();
    // A rival is done here: CurrentRunningOpponent was already set in OnInitEachRound or by
    // HandOverTo.
    if (!IsSelf()) return Log("CurrentRunningOpponent: {0}", sceneUnit->Name());
    AnimalSportsMeetingModule->CurrentRunningPlayer = sceneUnit;
    // While he waited he only stored the rate. Now that isCanRun is set, this call also brings
    // animation, face and dust into line with it.
    OnQTERateChanged();
    if (index > 1) PlayExchangeEffect();
}
void ParticipateAnimalDisplay_RelayRace::PlayExchangeEffect() {
    exchangeEffectTween->entity->SetParent(entity->Parent());    // it stays where the baton went over
    exchangeEffectTween->SetOnFinished({Weak(this), [this] {
        // Removed before the tween plays backwards, so that its end cannot start the same wait
        // again.
        exchangeEffectTween->RemoveAllOnFinished();
        ::BehaviorActionModule::Instance()->WaitDelay(0.5f, {Weak(this), [this] { exchangeEffectTween->PlayReverse(); }});
    }});
    exchangeEffectTween->entity->SetActive(true);
    exchangeEffectTween->PlayForward();
    exchangeEffectParticle->Play();
}

/// Where the race is about a thing, that is the baton.
void ParticipateAnimalDisplay_RelayRace::SetBaton(bool isHis) {
    // A load with a picture takes the place of the baton, which then stays hidden even for the
    // runner whose turn it is.
    const bool isThing = load && load->sprite;
    if (load) load->entity->SetActive(isHis);
    if (baton) baton->SetActive(isHis && !isThing);
}

void ParticipateAnimalDisplay_RelayRace::OnQTERateChanged() {
    // After the hand-over a new rate must not set him running again, and the rate he finished with
    // stays for the log.
    if (!IsSelf() || isExchanging) return;
    // Stored before the next check, so waiting runners know the rate too.
    qteRate = AnimalSportsMeetingModule->currentRate;
    if (!isCanRun || !AnimalSportsMeetingModule->isOnPlaying) return;
    SetGlad(CompetitionScene::Instance()->IsBest(qteRate));
    if (qteRate < 0.1f) {
        SetDustParticle(false);
        AnimalIdle();
        ChangeSpineAnimTimeScale(1);
    } else {
        PlayRunningAnim();
        // Slow running is still drawn at 0.7 of the usual pace; the real speed comes from qteRate
        // in Run.
        ChangeSpineAnimTimeScale(std::max(qteRate, 0.7f));
        SetDustParticle(true);
    }
}
void ParticipateAnimalDisplay_RelayRace::SetGlad(bool isOn) {
    constexpr const char* Face = "face_happy";
    // Acts only on a change, so repeated rate events do not start the face anew.
    if (std::exchange(isGlad, isOn) == isOn || !Has(Face)) return;
    if (isOn) sceneUnit->animCtl->StartSpecialAction(Face);
    else sceneUnit->animCtl->StopSpecialAction();
}
void ParticipateAnimalDisplay_RelayRace::SetDustParticle(bool isOn) {
    if (!runningDustParticle) return;
    if (runAudioObj) runAudioObj->SetActive(isOn);
    if (!isOn) return runningDustParticle->Stop();
    // A qteRate of 1 gives a rate of 25 and a burst of 5.
    runningDustParticle->rate = qteRate * 25;
    runningDustParticle->burst = ToInt(qteRate * 5);
    if (!runningDustParticle->IsEmitting()) runningDustParticle->Play();
}

void ParticipateAnimalDisplay_RelayRace::Update() {
    ParticipateAnimalDisplay::Update();
    // The second condition lets the rivals finish their way once isOnPlaying is false.
    if (AnimalSportsMeetingModule->isOnPlaying || isOpponentRunning) {
        Run();
        CheckIsTouchedNextAthlete();
    }
    CheckIsTouchScreenEdge();
}

void ParticipateAnimalDisplay_RelayRace::Run() {
    if (!isCanRun) return;
    // At rate 1 a leg takes runningNeedTime: 30 units in 6 seconds is 5 units a second, and a rate
    // of 0.8 makes it 4. A time of 0 gives no speed instead of a division by zero.
    const float way = linkTrack->InitialDistanceBetweenTwoAthletes,
                speed = runningNeedTime > 0 ? way / runningNeedTime * qteRate : 0;
    // Only the first rival gathers speed from a standstill; the others take over at full speed.
    if (!IsSelf() && index == 1) currentSpeed += (speed - currentSpeed) * Clamp01(2 * Frame::deltaTime);
    else currentSpeed = speed;
    // The exchange makes this happen once, on the first step a rival takes.
    if (!IsSelf() && !std::exchange(isOpponentRunning, true)) SetDustParticle(true);
    // The old place is kept before the move, because the check for the next runner casts its ray
    // from there.
    Vector3 place = cameFrom = entity->Position();
    // Stopping at endPoint keeps a long frame from carrying him beyond the track.
    place.x = std::min(linkTrack->endPoint->Position().x, place.x + currentSpeed * Frame::deltaTime);
    entity->Position(place);
    if (!isExchangeBefore && place.x - initialPos.x > way * (1 - SprintShare)) Sprint();
}

/// The last steps: the next one gets ready, and how the player cheers now counts.
void ParticipateAnimalDisplay_RelayRace::Sprint() {
    // Set first, so that Run does not start a second sprint before the next round resets it.
    isExchangeBefore = true;
    ChangeSpineAnimTimeScale(1.5f);
    if (IsSelf()) linkTrack->CameraZoomIn();
    distanceBeforeSprint = linkTrack->InitialDistanceBetweenTwoAthletes - (entity->Position().x - initialPos.x);
    PlayRunningAnimBeforeExchange();
    const auto& team = IsSelf() ? linkTrack->selfAthletes : linkTrack->opponentAthletes;
    // Only the team-mate with the following index gets ready; for the last runner there is none.
    for (auto& other : team)
        if (auto next = As<ParticipateAnimalDisplay_RelayRace>(other); next && next->index == index + 1) next->Ready();
    AnimalSportsMeetingModule->OnExchangeNextAthleteBefore_RelayRace(this);
}

void ParticipateAnimalDisplay_RelayRace::CheckIsTouchedNextAthlete() {
    if (!isCanRun) return;
    const Ray way{cameFrom, {1, 0, 0}};    // a long frame may have carried him past what he was to touch
    // Covers the step just made plus the arm: from 10 to 13 the ray is 5 long.
    const float reach = entity->Position().x - cameFrom.x + ArmLength;
    // Checked before the hand-over and without the layer mask, since the finish line is known by
    // its name.
    if (Physics::RaycastAll(way, reach).Any([](auto& hit) { return hit.collider->Name() == "FinishLine"; })) {
        AnimalSportsMeetingModule->OnExchangeNextAthleteBefore_RelayRace(this);
        AnimalSportsMeetingModule->OnReachedFinishLine_RelayRace(this);
        OnReachedFinishLine();
        return CheckTimeDuration();
    }
    if (isExchanging) return;
    for (auto& hit : Physics::RaycastAll(way, reach, layerMask))
        if (auto next = hit.collider->FindComponentAbove<ParticipateAnimalDisplay_RelayRace>();
            next && next != this && next->type == type)
            return HandOverTo(next);
}
void ParticipateAnimalDisplay_RelayRace::HandOverTo(const Ref<ParticipateAnimalDisplay_RelayRace>& next) {
    // Marks the leg as handed over, so later frames do not look for the next runner again.
    isExchanging = true;
    if (IsSelf()) {
        linkTrack->Follow(next->entity);
        linkTrack->CameraZoomOut();
    } else {
        // With this already true, Run will not switch on the dust for the next rival, so it is
        // done here.
        next->isOpponentRunning = true;
        next->SetDustParticle(true);
        AnimalSportsMeetingModule->CurrentRunningOpponent = next->sceneUnit;
    }
    StopRunning();
    AnimalWin(false);
    CheckTimeDuration();
    // Told last, when this runner has stopped, since the event that starts the next one follows
    // from the hand-over.
    AnimalSportsMeetingModule->OnExchangeNextAthlete_RelayRace(next);
}

void ParticipateAnimalDisplay_RelayRace::CheckIsTouchScreenEdge() {
    // Only the rival who is running now reports, or waiting team-mates would contradict him.
    if (IsSelf() || AnimalSportsMeetingModule->CurrentRunningOpponent != sceneUnit) return;
    const float x = CameraModule->MainCamera()->WorldToViewport(entity->Position()).x;
    const bool isOut = x < 0 || x > 1;
    // The viewport runs from 0 to 1 across the screen, and the module hears only of crossings, not
    // of every frame.
    if (std::exchange(IsOpponentOutOfScreen, isOut) != isOut)
        AnimalSportsMeetingModule->OpponentTouchScreenEdge(sceneUnit, isOut);
}

// ---- the end

void ParticipateAnimalDisplay_RelayRace::StopRunning() {
    // Only a runner who was under way counts as finished; one stopped before his turn does not.
    if (isCanRun) isOver = true;
    isCanRun = isOpponentRunning = false;
    SetBaton(false);
    SetGlad(false);
    SetDustParticle(false);
    ChangeSpineAnimTimeScale(1);
}
void ParticipateAnimalDisplay_RelayRace::OnReachedFinishLine() {
    StopRunning();
    const auto result = AnimalSportsMeetingModule->finalMatchResult;
    const auto& team = IsSelf() ? linkTrack->selfAthletes : linkTrack->opponentAthletes;
    // The result is told from the player's side, so a Fail is the rivals' victory. A draw plays
    // neither animation.
    if (result == (IsSelf() ? MatchResults::Win : MatchResults::Fail)) linkTrack->PlayWinAnimation(team);
    else if (result == (IsSelf() ? MatchResults::Fail : MatchResults::Win)) linkTrack->PlayFailAnimation(team);
}
void ParticipateAnimalDisplay_RelayRace::OnOneRoundEnd() {
    ParticipateAnimalDisplay::OnOneRoundEnd();
    // Rivals are left running, so they still reach the line after the round has ended.
    if (IsSelf()) StopRunning();
}
// Logs the time taken beside the expected one, which holds for a steady rate of 1; slower cheering
// makes the real time longer.
void ParticipateAnimalDisplay_RelayRace::CheckTimeDuration() const {
    Log("【运动会】 <color=#EAEAAE>{0}({1})</color> 耗时: <color=#EAEAAE>{2}s</color> <color=#9370DB>(QTE倍率:{3})</color> "
        "(预期({4}s))",
        UnitId(), NameOf(type), Frame::unscaledTime - startRunTime, qteRate, runningNeedTime);
}
