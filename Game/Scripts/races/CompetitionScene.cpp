/*
 * Switches the view of the race scenes on and off and keeps the latest awakened CompetitionScene
 * where Instance can find it. The race module's events drive it: Initialized shows the scene and
 * lays a fresh track, and the later ones move competitionState on. InitTotalTime turns the two
 * teams' score sums into the losing side's time, so it has to run after those scores are settled.
 */
#include "races/CompetitionScene.h"
#include "graphics/VirtualCamera.h"
#include "races/AnimalSportSettings.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/SportMeetingTrack.h"
#include "resources/Resources.h"

DESCRIBE(BaseOrderScene, BaseObject, (orderSceneCamera));
DESCRIBE(CompetitionScene, BaseOrderScene, lowRate, mediumRate, maxRate, failRate, trackParent, (rainParent));
DESCRIBE(Competition_RelayRaceScene, CompetitionScene);
DESCRIBE(CompetitionScene_OwnCamera, CompetitionScene, sportCamera);
DESCRIBE(Competition_WeightedRun, CompetitionScene_OwnCamera);
DESCRIBE(Competition_SandRunScene, CompetitionScene_OwnCamera);

constexpr const char* TrackPath = "BuiltInGames/SportsMeetingScene/NormalTrack";

void BaseOrderScene::OnAwake() {
    BaseObject::OnAwake();
    if (orderSceneCamera) virtualCam = orderSceneCamera->FindComponent<::VirtualCamera>(true);
}
void BaseOrderScene::SetView(bool isOn) {
    if (orderSceneCamera) orderSceneCamera->SetActive(isOn);
}

static PerGame<Ref<CompetitionScene>> instance;
Ref<CompetitionScene> CompetitionScene::Instance() { return instance ? instance.Get() : nullptr; }

void CompetitionScene::OnAwake() {
    BaseOrderScene::OnAwake();
    instance = this;
}
void CompetitionScene::OnDestroy() {
    BaseOrderScene::OnDestroy();
    // Another scene may have woken and taken the place before this one goes; its entry must then
    // stay.
    if (instance.Get().Get() == this) instance = nullptr;
}
void CompetitionScene::OnEnable() {
    BaseOrderScene::OnEnable();
    auto& events = AnimalSportsMeetingModule->EventCenter;
    Listen(events, AnimalSportsMeetingEventName::Initialized, {this, &CompetitionScene::OnInitialized});
    Listen(events, AnimalSportsMeetingEventName::StartCompetition, {this, &CompetitionScene::OnRaceStart});
    Listen(events, AnimalSportsMeetingEventName::OneRoundEnd, {this, &CompetitionScene::OnRoundEnd});
    Listen(events, AnimalSportsMeetingEventName::EndCompetition, {this, &CompetitionScene::OnEnd});
}

void CompetitionScene::OnInitialized() {
    isCanNextSports = true;
    ShowCompetitionScene();
    UpdateTrack();
}
void CompetitionScene::UpdateTrack() {
    auto pattern = Load<Entity>(TrackPath);
    if (!pattern) return LogError("未找到资源: {0}", TrackPath);
    // The old track is removed only after the pattern has loaded, so a failed load leaves it
    // standing.
    if (currentTrack) Ref<Entity>(currentTrack->entity)->DestroyNow();
    currentTrack = Instantiate(pattern, trackParent)->GetComponent<SportMeetingTrack>();
    currentTrack->Init();
}

float CompetitionScene::totalTime() const { return float(AnimalSportSceneSO::Instance()->winTime); }
void CompetitionScene::InitTotalTime() {
    const auto [worse, better] = std::minmax(
        {float(AnimalSportsMeetingModule->GetSelfSumScore()), float(AnimalSportsMeetingModule->GetOpponentSumScore())});
    // The losers need the winning time plus a tenth of it for each time the better sum holds the
    // worse. With 20 seconds and sums of 30 and 20 that is 1.5 / 10 * 20 + 20 = 23. A worse sum of
    // 0 counts as 1, which avoids a division by zero.
    failureTotalTime = better / std::max(worse, 1.0f) / 10 * totalTime() + totalTime();    // also who can do nothing gets on
}

void CompetitionScene_OwnCamera::CameraZoomIn() { sportCamera->CameraZoomIn(); }
void CompetitionScene_OwnCamera::CameraZoomOut() { sportCamera->CameraZoomOut(); }
