#pragma once
#include "graphics/Renderer.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct AnimData;
struct LocalizationLabel;
struct ParticleSystem;
struct SceneUnit;
struct SportMeetingTrack;
struct TweenPosition;
struct VokPlayTween;
enum class ParticlpateAnimalType : int;

/// A bar in the scene, as long as its share.
struct SceneBar : SpriteRenderer {
    void Fill(float share);
    float Fill() const { return fill; }
    void Draw(DrawList& list, const Brush& brush) override;
private:
    float fill = 0, drawn = 0;
};

/// A friend at his place on the track, with his score above him.
struct ParticipateAnimalDisplay : BaseObject, ModuleControl {
    virtual void OnInitEachRound();
    virtual void OnOneRoundEnd() {}
    virtual void OnStartCompetition(string sportsItem) {}
    virtual void OnAnimalAdmission(const Action<>& onPlayEnd) {}

    void InitAnimalInfo(const string& sceneUnitId);
    const string& UnitId() const;
    bool IsShown() const;    // somebody stands here
    void AnimalParade(bool loop, const Action<>& onPlayEnd = {});
    void PlayRunningAnim();
    void PlayRunningAnimBeforeExchange();
    void AnimalWin(bool isLoop);
    void AnimalFail(bool isLoop);
    void AnimalIdle();
    void ChangeSpineAnimTimeScale(float timeScale);
    void ShowMaxScore();
    void HideScore();
    void Hide();
    void Ready();
    void Back();
    void InitWinPoint(const Ref<Entity>& winPoint);
    void MoveToWinPoint();
    void MoveToWinBackPoint();
    void MeetAt(const Ref<Entity>& place, const Action<>& onArrived);    // after the race: runs there from near by
    void AddLinkTrack(const Ref<SportMeetingTrack>& track) { linkTrack = track; }
    void ResetInitialPos(float x, float y, float z) { initialPos = {x, y, z}; }

    void OnAwake() override;
    void OnEnable() override;
    void Update() override;

    string normalEager = "normal_eager", normalIdle = "normal_idle", normalWinidle = "normal_winidle", normalFail = "normal_fail",
           normalFailidle = "normal_failidle", normalWalk = "normal_walk", normal_run_normal = "normal_run_normal",
           normal_run_weighted = "normal_run_weighted", normal_run_weighted_idle = "normal_run_weighted_idle",
           normal_run_mud = "normal_run_mud";
    Ref<::SceneUnit> sceneUnit;
    Ref<LocalizationLabel> score;    // on the panel of the bars
    Color defaultFontColor, winFontColor;
    ParticlpateAnimalType type{};
    Ref<AnimData> participateAnimal;
    Ref<SceneBar> rateBar, baseBar;    // the final score; the present one
    int currentScore = 0, finalScore = 0;
    float maxBarValue = 0;
    bool ratebarUpdated = false;
    float startTimeCountdown = 0;    // seconds since the start
    Ref<SportMeetingTrack> linkTrack;
    Vector3 initialPos{0};
    Ref<SpriteRenderer> load;    // what some races are about
    Ref<VokPlayTween> readyTween, backTween, winTween;
    Ref<TweenPosition> winPosition;
    bool isReady = false;
protected:
    void Play(const string& name, bool loop, const Action<>& onEnd = {});
    bool Has(const string& name) const;
private:
    void StartCompetition(string sportsItem);
    void UpdateScore(int value);
    void ShowNumber(int value);
    void Ease(const Ref<SceneBar>& bar, int value, float speed) const;
    void FixFinalScore(Ref<ParticipateAnimalDisplay> runner);
    int raceScore = 0;    // without what the bar adds
    int shownNumber = -1;
    bool isMeeting = false;
};

/// One leg of the relay: waits for the baton, runs, and hands it on to the next of his team or carries it over the line.
struct ParticipateAnimalDisplay_RelayRace : ParticipateAnimalDisplay {
    void OnInitEachRound() override;
    void OnOneRoundEnd() override;
    void OnStartCompetition(string sportsItem) override;
    void OnAnimalAdmission(const Action<>& onPlayEnd) override;
    void Sprint();    // the last steps before the next runner
    bool IsRunning() const { return isCanRun; }
    bool IsOver() const { return isOver; }    // his leg lies behind him

    void OnAwake() override;
    void OnEnable() override;
    void Update() override;

    int layerMask = -1;       // who can take the baton
    int index = 0;            // 1: he begins
    bool isCanRun = false;    // he has the baton
    Vector3 cameFrom{0};      // where he stood in the last frame
    float currentSpeed = 0, runningNeedTime = 0, timeProportion = 1;
    double startRunTime = 0;
    float qteRate = 0;    // how the player cheers; 1 for the others
    int rankIndex = 0;
    bool isExchangeBefore = false, isExchanging = false;
    bool isOpponentRunning = false;    // he runs on when the player's team has finished
    float distanceBeforeSprint = 0;
    bool IsOpponentOutOfScreen = false;
    bool isOver = false, isGlad = false;
    Ref<Entity> baton;
    Ref<VokPlayTween> exchangeEffectTween;
    Ref<ParticleSystem> exchangeEffectParticle, runningDustParticle;
    Ref<Entity> runAudioObj;
private:
    bool IsSelf() const;
    void OnExchangeAthlete(Ref<ParticipateAnimalDisplay> runner);
    void OnQTERateChanged();
    void ChangeAthlete();
    void PlayExchangeEffect();
    void Run();
    void CheckIsTouchedNextAthlete();
    void CheckIsTouchScreenEdge();
    void HandOverTo(const Ref<ParticipateAnimalDisplay_RelayRace>& next);
    void OnReachedFinishLine();
    void StopRunning();
    void SetBaton(bool isHis);
    void SetGlad(bool isOn);    // his face while the bar stands at its best
    void SetDustParticle(bool isOn);
    void CheckTimeDuration() const;
};
