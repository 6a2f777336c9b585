#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct AnimalSportQTESO;
struct LocalizationLabel;
struct ParticipateAnimalDisplay;
struct QTEBuildImageColor;
struct VokPlayTween;
struct VokPlayTweenGroup;

ENUM(QTEType_Sports, None, Hurdles, RelayRace, TugOfWar, HighJump, ThrowDarts, LongJump);

/// The bar that answers the player's taps during a race.
struct BaseQTEUI : BaseObject, ModuleControl {
    virtual QTEType_Sports QTEType() const { return QTEType_Sports::None; }
    virtual void OnHeaderTweenEnd() = 0;
    virtual void OnInit() = 0;
    virtual void OnFailure() = 0;
    virtual void OnClickScreen(const Action<>& onEnterNext) = 0;
    virtual void OnUpdateRateLabel() = 0;
    virtual void OnTimeStart() {}
    virtual void OnTimeEnd() = 0;
    virtual void OnStartCompetition() = 0;
    virtual void OnPlayTweenOnTimeStart() {}
    virtual void OnPlayTweenOnTimeEnd() {}
    virtual void OnFade() {}
    virtual void OnAppear() {}
    virtual void OnPause() {}
    virtual void OnContinue() {}

    void TimeStart();
    void TimeEnd();
    void SetShown(bool isShown) { child->SetActive(isShown); }

    Ref<Entity> child;        // all that is seen of it
    bool notClick = false;    // taps do nothing
    float totalTime = 0;      // seconds of the race
};

/// A pointer that taps push to the right and that falls back by itself. Where it stands decides the rate.
struct PointerQTEUI : BaseQTEUI {
    void OnHeaderTweenEnd() override { OnPlayTweenOnTimeStart(); }
    void OnInit() override;
    void OnFailure() override;
    void OnClickScreen(const Action<>& onEnterNext) override;
    void OnUpdateRateLabel() override;
    void OnStartCompetition() override { notClick = true; }
    void OnAwake() override;
    void OnEnable() override;

    static Ref<::AnimalSportQTESO> AnimalSportQTESO();
    static float addPercent();      // of the bar, for each tap
    static float pointerSpeed();    // units a second

    Ref<VokPlayTweenGroup> vokPlayTweenGroup;
    Ref<VokPlayTween> barTween, barFadeTween, barEndTween;    // its groups 0, 1, 2
    Ref<Entity> barPointer, barMinPos, barMaxPos;
    Ref<LocalizationLabel> rateLabel;
    Ref<Entity> initToLowPos, lowToMediumPos, mediumToMaxPos, maxToMediumPos, mediumToFaliurePos;    // from left to right
    float lowRate = 0, mediumRate = 0, maxRate = 0, failRate = 0, currentRate = 0;
    float addedPos = 0;             // where a tap sends the pointer
    bool clickedBar = false;        // it is on its way there
    Ref<Entity> instrumentPoint;    // the needle of the dial
    float minRotate = 0, maxRotate = 0;

protected:
    virtual float NeedleAngle(float rate) const = 0;
    virtual float RateAt(float x) const = 0;
    /// In which part of the bar a place lies, -1 before the first, and how far in it.
    std::pair<int, float> PartOf(float x) const;
    float PointerX() const { return barPointer->localPosition.x; }
    float Share() const;    // of the bar that lies behind the pointer
    void MovePointer();
private:
    void PlacePointer(float x);
    void OnExchangeAthlete(Ref<ParticipateAnimalDisplay> runner);
    void OnExchangeBefore(Ref<ParticipateAnimalDisplay> runner);
    int shownPercent = -1000;
};

/// Too far is worse than nothing.
struct QTEUI_Hurdles : PointerQTEUI {
    QTEType_Sports QTEType() const override { return QTEType_Sports::Hurdles; }
    void OnTimeEnd() override;
    void OnPlayTweenOnTimeStart() override;
    void OnPlayTweenOnTimeEnd() override;
    void Update() override;
protected:
    float NeedleAngle(float rate) const override;
    float RateAt(float x) const override;
};

/// Its rate is how fast the player's friends run.
struct QTEUI_RelayRace : PointerQTEUI {
    QTEType_Sports QTEType() const override { return QTEType_Sports::RelayRace; }
    void OnInit() override;
    void OnTimeEnd() override;
    void OnPlayTweenOnTimeStart() override;
    void OnPlayTweenOnTimeEnd() override;
    void OnFade() override;
    void OnAppear() override;
    void OnPause() override;
    void OnContinue() override;
    void Update() override;
    Ref<QTEBuildImageColor> buildImageColor;
protected:
    float NeedleAngle(float rate) const override;
    float RateAt(float x) const override;
};
