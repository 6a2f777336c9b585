#pragma once
#include "config/animals/AnimalSportsItemCfg.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct SportCamera;
struct SportMeetingTrack;
struct VirtualCamera;

ENUM(CompetitionState, None, BeforeBattle, Battling, AfterBattle, End);

/// A place of its own beside the town, with its view.
struct BaseOrderScene : BaseObject, ModuleControl {
    void OnAwake() override;
    virtual void HideCompetitionScene() { SetView(false); }
    virtual void ShowCompetitionScene() { SetView(true); }
    Ref<Entity> orderSceneCamera;
    Ref<::VirtualCamera> virtualCam;
private:
    void SetView(bool isOn);
};

/// Where the friends race: how the match stands, and the track of this visit.
struct CompetitionScene : BaseOrderScene {
    static Ref<CompetitionScene> Instance();    // none while nobody races
    virtual CompetitionRunningType RunningType() const { return CompetitionRunningType::None; }
    CompetitionRunningType GetRunningType() const { return RunningType(); }
    Ref<SportMeetingTrack> GetCurrentTrack() const { return currentTrack; }
    bool IsBest(float rate) const { return rate > maxRate - 0.1f; }    // the bar can't do more for them
    float totalTime() const;                                           // seconds of the winning side
    void InitTotalTime();
    void UpdateTrack();
    void OnAwake() override;
    void OnEnable() override;
    void OnDestroy() override;

    CompetitionState competitionState = CompetitionState::None;
    float failureTotalTime = 0;                                      // seconds of the losing side
    float lowRate = 0, mediumRate = 0, maxRate = 0, failRate = 0;    // what the bar gives, part by part
    Ref<Entity> trackParent, rainParent;
    Ref<SportMeetingTrack> currentTrack;
    bool isCanNextSports = false;
private:
    void OnInitialized();
    void OnRaceStart(string sportsItem) { competitionState = CompetitionState::Battling; }
    void OnRoundEnd() { competitionState = CompetitionState::AfterBattle; }
    void OnEnd() { competitionState = CompetitionState::End; }
};

struct Competition_RelayRaceScene : CompetitionScene {
    CompetitionRunningType RunningType() const override { return CompetitionRunningType::Normal; }
};
/// Those that look at the runners by themselves.
struct CompetitionScene_OwnCamera : CompetitionScene {
    void CameraZoomIn();
    void CameraZoomOut();
    Ref<SportCamera> sportCamera;
};
struct Competition_WeightedRun : CompetitionScene_OwnCamera {
    CompetitionRunningType RunningType() const override { return CompetitionRunningType::Weighted; }
};
struct Competition_SandRunScene : CompetitionScene_OwnCamera {
    CompetitionRunningType RunningType() const override { return CompetitionRunningType::Mud; }
};
