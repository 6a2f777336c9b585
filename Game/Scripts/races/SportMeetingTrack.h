#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct BehaviorTree;
struct ParticipateAnimalDisplay;
struct ParticleSystem;
struct SceneUnit;
struct SkeletonAnimation;
struct VirtualCamera;
enum class CompetitionRunningTrackType : int;
enum class ParticlpateAnimalType : int;

ENUM(AnimalSportCameraState, None, ZoomIn, ZoomOut, Normal);

/// Follows whoever runs, and comes nearer while the bar stands at its best.
struct SportCamera : BaseObject, ModuleControl {
    void CameraZoomIn() { cameraState = AnimalSportCameraState::ZoomIn; }
    void CameraZoomOut() { cameraState = AnimalSportCameraState::ZoomOut; }
    void Follow(const Ref<Entity>& target);
    void OnEnable() override;
    void LateUpdate() override;

    Ref<::VirtualCamera> virtualCam;
    AnimalSportCameraState cameraState = AnimalSportCameraState::None;
    float zoomSpeed = 1, normalDistance = 30, zoomInLimit = 25, zoomOutLimit = 35;
private:
    void OnRateChanged();
};

/// The ground, the teams at their places, and who cheers.
struct SportMeetingTrack : SportCamera {
    void Init();
    void PlaySelfWinAnimation();
    void PlaySelfFailAnimation();
    void PlayWinAnimation(const List<Ref<ParticipateAnimalDisplay>>& athletes);
    void PlayFailAnimation(const List<Ref<ParticipateAnimalDisplay>>& athletes);
    float WayOf(ParticlpateAnimalType side) const;    // how far its baton has come: 1 is the line
    void OnEnable() override;
    void OnDestroy() override;
    void LateUpdate() override;

    CompetitionRunningTrackType trackType{};
    Ref<Entity> selfAthletesTrans, opponentAthletesTrans;    // the places of both teams
    List<Ref<ParticipateAnimalDisplay>> selfAthletes, opponentAthletes, allAthletes;
    Ref<Entity> endPoint;    // the runners run towards it
    Ref<Entity> normalTrack, sandTrack, mudTrack, snowTrack;
    Ref<Entity> audience;
    List<Ref<SkeletonAnimation>> audienceAnim;       // all below `audience`
    List<string> idleAnimName, summaryAnimNames;     // while they wait; at the end
    Ref<BehaviorTree> entryPerformance;              // shows who waits where
    Ref<Entity> podium, selfSpots, opponentSpots;    // behind the line, where all meet afterwards
    Ref<ParticleSystem> confetti;
    float lead = 4;                                 // the camera looks this far ahead of the runner
    float InitialDistanceBetweenTwoAthletes = 0;    // how far one runs with the baton
private:
    void InitAthletes();
    void StartEntry();
    void OnEntryEnd(Ref<BehaviorTree> tree);
    void PlayAudience(const List<string>& names);
    Routine Cheer(Ref<SkeletonAnimation> figure, string name, float delay);
    void Celebrate(const List<Ref<ParticipateAnimalDisplay>>& winners, const List<Ref<ParticipateAnimalDisplay>>& losers);
    void OnSkip();
    void Meet(const List<Ref<ParticipateAnimalDisplay>>& athletes, void (ParticipateAnimalDisplay::*pose)(bool));
};

/// Runs beside the runners and keeps an eye on them.
struct AnimalSportsReferee : BaseObject, ModuleControl {
    void Update() override;
    Ref<SceneUnit> referee;
    float followSpeed = 0.5f;
private:
    bool isRunning = false;
};
