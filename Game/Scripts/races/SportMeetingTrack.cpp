/*
 * Runs the stage of a race: the ground, both teams, the audience, the camera and the referee. Init
 * picks the track, sets up the athletes and starts the entry show, whose end brings the player
 * info back. During the race the camera and the referee read the current runners from
 * AnimalSportsMeetingModule each frame and ease towards them. Afterwards Celebrate turns the
 * camera to the podium and sends both teams there through Meet, and OnSkip sends the opponents
 * once more.
 */
#include "races/SportMeetingTrack.h"
#include "behaviour/BehaviorTree.h"
#include "core/Whim.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "graphics/Screen.h"
#include "graphics/VirtualCamera.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "races/CompetitionWindow.h"
#include "races/ParticipateAnimalDisplay.h"
#include "scene/CameraModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "units/SceneUnit.h"
#include "util/ListEx.h"

DESCRIBE(SportCamera, BaseObject, virtualCam, zoomSpeed, normalDistance, zoomInLimit, zoomOutLimit);
DESCRIBE(SportMeetingTrack, SportCamera, selfAthletesTrans, opponentAthletesTrans, endPoint, normalTrack, sandTrack, mudTrack,
    snowTrack, audience, idleAnimName, summaryAnimNames, entryPerformance, lead, podium, selfSpots, opponentSpots, (confetti));
DESCRIBE(AnimalSportsReferee, BaseObject, referee, followSpeed);

constexpr float Reach = 4.6f;    // a runner takes the baton this far before his place

// ---- the camera

void SportCamera::OnEnable() {
    BaseObject::OnEnable();
    Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::QTERateChanged,
        {this, &SportCamera::OnRateChanged});
    // The state is still None at first, so LateUpdate leaves this distance alone until the rate
    // changes or somebody asks for a zoom.
    virtualCam->distance = normalDistance;
}
void SportCamera::OnRateChanged() {
    if (CompetitionScene::Instance()->IsBest(AnimalSportsMeetingModule->currentRate)) CameraZoomIn();
    else CameraZoomOut();
}
void SportCamera::LateUpdate() {
    // None and Normal both mean rest; only the two zoom states move the camera.
    if (cameraState == AnimalSportCameraState::None || cameraState == AnimalSportCameraState::Normal) return;
    const bool isNearing = cameraState == AnimalSportCameraState::ZoomIn;
    float& distance = virtualCam->distance;
    // Each frame covers a share of what is left, and coming nearer takes twice as long as drawing
    // back. With zoomSpeed 1 and a frame of 0.02 s, 30 becomes 30.1 on the way to 35, but 29.95 on
    // the way to 25. Clamp01 keeps a long frame from shooting past the limit.
    distance +=
        ((isNearing ? zoomInLimit : zoomOutLimit) - distance) * Clamp01(zoomSpeed * (isNearing ? 0.5f : 1) * Frame::deltaTime);
    if (distance <= zoomInLimit || distance >= zoomOutLimit) cameraState = AnimalSportCameraState::Normal;
}
/// What is near it glides to; anything else is a cut.
void SportCamera::Follow(const Ref<Entity>& target) {
    constexpr float Near = 25;
    // Compares the old target with the new one, so it has to come before the assignment. Targets
    // 10 apart glide, targets 26 apart cut, and so does the first target of all.
    if (!virtualCam->follow || glm::distance(virtualCam->follow->Position(), target->Position()) > Near)
        virtualCam->ForgetLastFrame();
    virtualCam->follow = target;
}

void SportMeetingTrack::OnDestroy() {
    SportCamera::OnDestroy();
    for (auto* team : {&selfAthletes, &opponentAthletes, &allAthletes}) team->Clear();    // they know their track
}

/// As long as both fit, one sees both.
void SportMeetingTrack::LateUpdate() {
    SportCamera::LateUpdate();
    constexpr float Most = 10, Pace = 1.5f;
    // Aims at the middle between both runners, measured from the own one. A rival 12 ahead gives
    // 6, one 22 ahead would give 11 and is held at 10, and from 24 on the camera gives him up and
    // returns to the plain lead.
    const auto own = AnimalSportsMeetingModule->CurrentRunningPlayer, rival = AnimalSportsMeetingModule->CurrentRunningOpponent;
    float wanted = lead;
    if (AnimalSportsMeetingModule->isOnPlaying && own && rival)
        if (const float ahead = rival->Position().x - own->Position().x; std::abs(ahead) < 2.4f * Most)
            wanted = glm::clamp(ahead / 2, -Most, Most);
    float& offset = virtualCam->offset.x;
    // Closes 3 percent of the gap in a frame of 0.02 s, so a rival who drops out of range doesn't
    // make the picture jump.
    offset += (wanted - offset) * Clamp01(Pace * Frame::deltaTime);
}

// ---- before the race

void SportMeetingTrack::OnEnable() {
    SportCamera::OnEnable();
    Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::Skip, {this, &SportMeetingTrack::OnSkip});
    // OnEntryEnd switches this parent off, so a track that is enabled again needs it back before
    // the entry can play.
    entryPerformance->entity->Parent()->SetActive(true);
}

// The order matters: InitAthletes fills the lists that the parade and StartEntry read, and
// audienceAnim must be found before PlayAudience goes over it. The player info stays hidden until
// OnEntryEnd.
void SportMeetingTrack::Init() {
    CompetitionWindow::Instance()->SetPlayerInfoActive(false);
    trackType = AnimalSportsMeetingModule->GetTrackType();
    normalTrack->SetActive(trackType == CompetitionRunningTrackType::NormalTrack);
    sandTrack->SetActive(trackType == CompetitionRunningTrackType::SandTrack);
    mudTrack->SetActive(trackType == CompetitionRunningTrackType::MudTrack);
    snowTrack->SetActive(trackType == CompetitionRunningTrackType::SnowTrack);
    InitAthletes();
    audienceAnim = audience->FindComponents<SkeletonAnimation>(true);
    PlayAudience(idleAnimName);
    for (auto& athlete : allAthletes)
        if (athlete->IsShown()) athlete->AnimalParade(true);
    StartEntry();
}

void SportMeetingTrack::InitAthletes() {
    // The places are looked up once; a later Init reuses them and only gives them their animals
    // anew.
    if (selfAthletes.IsEmpty() && opponentAthletes.IsEmpty()) {
        selfAthletes = selfAthletesTrans->FindComponents<ParticipateAnimalDisplay>(true);
        opponentAthletes = opponentAthletesTrans->FindComponents<ParticipateAnimalDisplay>(true);
    }
    AnimalSportsMeetingModule->InitAthletes(selfAthletes, ParticlpateAnimalType::Self, this);
    AnimalSportsMeetingModule->InitAthletes(opponentAthletes, ParticlpateAnimalType::Opponent, this);
    // Assigned, not appended, so a second Init doesn't list anybody twice.
    allAthletes = selfAthletes;
    allAthletes.AddRange(opponentAthletes);
    if (AnimalSportsMeetingModule->GetCurrentRunningType() == CompetitionRunningType::Weighted)
        for (auto* team : {&selfAthletes, &opponentAthletes})
            for (int i = 0; i < team->Count(); ++i) {
                // Sets the places of a team apart in depth by their index: the first keeps its z,
                // the third loses 0.10.
                const Vector3 place = (*team)[i]->entity->Position();
                (*team)[i]->ResetInitialPos(place.x, place.y, place.z - 0.05f * float(i));
            }
    // Needs at least two own places and takes their spacing for all others, the opponents' too.
    // Places 20 apart give 15.4, since the next runner takes the baton 4.6 early.
    InitialDistanceBetweenTwoAthletes =
        std::abs(selfAthletes[1]->entity->Position().x - selfAthletes[0]->entity->Position().x) - Reach;
}
void AnimalSportsMeetingModule::InitAthletes(
    const List<Ref<ParticipateAnimalDisplay>>& athletes, ParticlpateAnimalType side, const Ref<SportMeetingTrack>& track) {
    const List<string> team = side == ParticlpateAnimalType::Self ? SelfAnimal() : OpponentAnimal.Keys();
    for (int i = 0; i < athletes.Count(); ++i) {
        // Each place learns its track, even one without an animal. With four places and three
        // animals, the fourth gets nothing but this link.
        athletes[i]->AddLinkTrack(track);
        if (i >= team.Count()) continue;
        athletes[i]->type = side;
        athletes[i]->InitAnimalInfo(team[i]);
    }
}

// Measures from the team's first place along x. Four places 20 apart make a way of 20 * 4 - 4.6 =
// 75.4, so a runner 37.7 from the start yields 0.5. Without a runner or places it is 0.
float SportMeetingTrack::WayOf(ParticlpateAnimalType side) const {
    const bool isSelf = side == ParticlpateAnimalType::Self;
    const auto runner =
        isSelf ? AnimalSportsMeetingModule->CurrentRunningPlayer : AnimalSportsMeetingModule->CurrentRunningOpponent;
    const auto& places = isSelf ? selfAthletes : opponentAthletes;
    if (!runner || places.IsEmpty()) return 0;
    return Clamp01((runner->Position().x - places[0]->initialPos.x) /
                   ((InitialDistanceBetweenTwoAthletes + Reach) * float(places.Count()) - Reach));
}

void SportMeetingTrack::StartEntry() {
    auto idsOf = [](const List<Ref<ParticipateAnimalDisplay>>& team) {
        return team.Select([](auto& athlete) { return athlete->UnitId(); });
    };
    // The handler and the variables are set before the tree is enabled, so that it finds the ids
    // from its first step and its end isn't missed.
    entryPerformance->onBehaviorEnd += {this, &SportMeetingTrack::OnEntryEnd};
    entryPerformance->SetVariable("SelfIds", idsOf(selfAthletes));
    entryPerformance->SetVariable("OpponentIds", idsOf(opponentAthletes));
    entryPerformance->EnableBehavior();
    AudioModule->PlayEffect(AudioKey::Spot_Cheer);
}
void SportMeetingTrack::OnEntryEnd(Ref<BehaviorTree> tree) {
    // Taken off again, or the next StartEntry would add a second handler.
    tree->onBehaviorEnd -= {this, &SportMeetingTrack::OnEntryEnd};
    if (!tree->IsActiveAndEnabled() || !IsActiveAndEnabled() || !CompetitionWindow::Instance()->IsOpen())
        return;    // the visit has ended, not the show
    tree->entity->Parent()->SetActive(false);
    CompetitionWindow::Instance()->SetPlayerInfoActive(true);
}

// ---- who cheers

void SportMeetingTrack::PlayAudience(const List<string>& names) {
    const Whim whim;
    // Each figure draws its own animation and waits up to half a second, so the crowd doesn't move
    // in step.
    for (auto& figure : audienceAnim) StartRoutine(Cheer(figure, ListEx::GetRandom(names), Random(0.0f, 0.5f)));
}
// Figure and name come by value because the routine goes on after PlayAudience has returned, when
// references to its variables would dangle.
Routine SportMeetingTrack::Cheer(Ref<SkeletonAnimation> figure, string name, float delay) {
    co_await Seconds(delay);
    figure->AnimationName(name);
}

void AnimalSportsReferee::Update() {
    auto runner = AnimalSportsMeetingModule->CurrentRunningPlayer;
    const bool isOn = AnimalSportsMeetingModule->isOnPlaying && runner;
    // Stays 0 while nobody runs, which lets the check at the end put the referee back to idle.
    float way = 0;
    if (isOn) {
        referee->LookAt(runner->Position());
        const Vector3 place = referee->Position();
        const float half = float(Screen::Width()) / 2;
        const Ray ray = CameraModule->MainCamera()->ScreenRay({half, half});
        // Where the ray meets the plane of the referee's own depth, only x counts: he moves
        // sideways and keeps his y and z. If the ray misses the plane, he stays put.
        if (const auto distance = ray.Meets(place, {0, 0, 1})) way = ray.At(*distance).x - place.x;
        referee->entity->Position(place + Vector3(way * Clamp01(followSpeed * Frame::deltaTime), 0, 0));
    }
    // Two thresholds keep him from flickering between the animations: he starts to run when more
    // than 2 is left and stops at 0.5 or less, so at 1 he goes on with what he was doing. The
    // animation is set only on a change, or it would start afresh each frame.
    if (const bool runs = std::abs(way) > (isRunning ? 0.5f : 2); runs != isRunning) {
        isRunning = runs;
        referee->animCtl->SetAnimation(PlayAniTrackIndex::Default, runs ? "normal_run_normal" : "normal_idle", true);
    }
}

// ---- after it

void SportMeetingTrack::PlaySelfWinAnimation() { Celebrate(selfAthletes, opponentAthletes); }
void SportMeetingTrack::PlaySelfFailAnimation() { Celebrate(opponentAthletes, selfAthletes); }

// Both results come through here with the lists swapped. In a relay, Meet may leave some athletes
// on the track, and OnSkip calls it again for the opponents.
void SportMeetingTrack::Celebrate(
    const List<Ref<ParticipateAnimalDisplay>>& winners, const List<Ref<ParticipateAnimalDisplay>>& losers) {
    Follow(podium);
    CameraZoomOut();
    PlayWinAnimation(winners);
    PlayFailAnimation(losers);
    PlayAudience(summaryAnimNames);
    if (confetti) confetti->Play();
    AudioModule->PlayEffect(AudioKey::Spot_Cheer);
}
void SportMeetingTrack::PlayWinAnimation(const List<Ref<ParticipateAnimalDisplay>>& athletes) {
    Meet(athletes, &ParticipateAnimalDisplay::AnimalWin);
    for (auto& athlete : athletes)
        if (athlete->IsShown()) Log("Win => {0}", athlete->sceneUnit->Name());
}
void SportMeetingTrack::PlayFailAnimation(const List<Ref<ParticipateAnimalDisplay>>& athletes) {
    Meet(athletes, &ParticipateAnimalDisplay::AnimalFail);
}

/// All come to the line, where one sees them. While the rivals are still on their way, those who have the baton before them stay.
void SportMeetingTrack::Meet(const List<Ref<ParticipateAnimalDisplay>>& athletes, void (ParticipateAnimalDisplay::*pose)(bool)) {
    // Null for an athlete of another kind of race; such a one is never held back below.
    auto runnerOf = [](const Ref<ParticipateAnimalDisplay>& athlete) { return As<ParticipateAnimalDisplay_RelayRace>(athlete); };
    const bool isOnItsWay = athletes.Any([&](auto& athlete) { return runnerOf(athlete) && runnerOf(athlete)->IsRunning(); });
    for (int i = 0; i < athletes.Count(); ++i) {
        const auto& athlete = athletes[i];
        const auto runner = runnerOf(athlete);
        // While somebody in this team still runs, only relay runners whose part is over may leave.
        if (!athlete->IsShown() || (isOnItsWay && runner && !runner->IsOver())) continue;
        const auto& spots = athlete->type == ParticlpateAnimalType::Self ? selfSpots : opponentSpots;
        // Spots are shared when there are too few: with three, the fourth athlete stands at the
        // first. The parent needs at least one child, or the remainder divides by zero. The pose
        // goes along as a callback, so MeetAt decides when it is struck.
        athlete->MeetAt(
            spots->Child(i % spots->ChildCount()), {athlete, [athlete = athlete.pointer, pose] { (athlete->*pose)(false); }});
    }
}
/// Now the rivals have stopped, too.
void SportMeetingTrack::OnSkip() {
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        // Runs a frame after the event, so Meet judges who is still running once its listeners
        // have been called. Only an own victory makes the opponents lose; after a draw they pose
        // as winners.
        Meet(opponentAthletes, AnimalSportsMeetingModule->finalMatchResult == MatchResults::Win
                                   ? &ParticipateAnimalDisplay::AnimalFail
                                   : &ParticipateAnimalDisplay::AnimalWin);
    }});
}
