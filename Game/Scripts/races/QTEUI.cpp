/*
 * Turns taps into a rate by way of a pointer on a bar. A tap sets a target in OnClickScreen,
 * MovePointer carries the pointer there and then lets it fall, and RateAt reads the rate from the
 * part of the bar it stands in. Update of each race does this every frame until notClick stops it.
 * The relay also passes its rate to AnimalSportsMeetingModule, from where it reaches the runners
 * and the speed lines. OnInit takes the rates from CompetitionScene, so that scene must exist
 * first.
 */
#include "races/QTEUI.h"
#include "races/AnimalSportSettings.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "races/ParticipateAnimalDisplay.h"
#include "races/QTEGauges.h"
#include "tweens/VokPlayTweenGroup.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(BaseQTEUI, BaseObject, child);
DESCRIBE(PointerQTEUI, BaseQTEUI, vokPlayTweenGroup, barPointer, barMinPos, barMaxPos, rateLabel, initToLowPos, lowToMediumPos,
    mediumToMaxPos, maxToMediumPos, mediumToFaliurePos, (instrumentPoint), minRotate, maxRotate);
DESCRIBE(QTEUI_Hurdles, PointerQTEUI);
DESCRIBE(QTEUI_RelayRace, PointerQTEUI, buildImageColor);

// The flag changes before the hooks run, so they already see the new state; TimeEnd keeps the same
// order.
void BaseQTEUI::TimeStart() {
    notClick = false;
    OnPlayTweenOnTimeStart();
    OnTimeStart();
}
void BaseQTEUI::TimeEnd() {
    notClick = true;
    OnPlayTweenOnTimeEnd();
    OnTimeEnd();
}

// ---- the pointer

Ref<AnimalSportQTESO> PointerQTEUI::AnimalSportQTESO() { return ::AnimalSportQTESO::Instance(); }
float PointerQTEUI::addPercent() { return AnimalSportQTESO()->addPercent; }
float PointerQTEUI::pointerSpeed() { return AnimalSportQTESO()->pointerSpeed * 60; }    // it is set for a frame of a usual screen

void PointerQTEUI::OnAwake() {
    BaseQTEUI::OnAwake();
    barTween = vokPlayTweenGroup->GetPlayTweenByGroup(0);
    barFadeTween = vokPlayTweenGroup->GetPlayTweenByGroup(1);
    barEndTween = vokPlayTweenGroup->GetPlayTweenByGroup(2);
}
void PointerQTEUI::OnEnable() {
    BaseQTEUI::OnEnable();
    auto& events = AnimalSportsMeetingModule->EventCenter;
    Listen(events, AnimalSportEventName_RelayRace::OnExchangeAthlete, {this, &PointerQTEUI::OnExchangeAthlete});
    Listen(events, AnimalSportEventName_RelayRace::OnExchangeAthleteBefore, {this, &PointerQTEUI::OnExchangeBefore});
}
void PointerQTEUI::OnExchangeAthlete(Ref<ParticipateAnimalDisplay> runner) {
    // Each new runner of the player's team starts the bar again; a rival's hand-over leaves it
    // alone.
    if (runner->type == ParticlpateAnimalType::Self) TimeStart();
}
void PointerQTEUI::OnExchangeBefore(Ref<ParticipateAnimalDisplay> runner) {
    if (runner->type == ParticlpateAnimalType::Self) barFadeTween->PlayReverse();
}

void PointerQTEUI::PlacePointer(float x) { barPointer->localPosition = {x, barPointer->localPosition.y, 0}; }
void PointerQTEUI::OnInit() {
    const auto scene = CompetitionScene::Instance();
    PlacePointer(barMinPos->localPosition.x);
    notClick = clickedBar = false;
    lowRate = scene->lowRate;
    mediumRate = scene->mediumRate;
    maxRate = scene->maxRate;
    failRate = scene->failRate;
    currentRate = 0;
    OnUpdateRateLabel();
    totalTime = scene->totalTime();
}
// Ends the bar as TimeEnd does, but first jumps the opening tween to its end and puts pointer and
// needle back at once.
void PointerQTEUI::OnFailure() {
    barTween->SetupToEnd();
    if (instrumentPoint) instrumentPoint->localRotation.z = minRotate;
    PlacePointer(barMinPos->localPosition.x);
    notClick = true;
    OnPlayTweenOnTimeEnd();
    OnTimeEnd();
}

// While the race is on, a tap pushes the pointer. Outside it, the same tap closes a finished
// competition or moves on to whatever onEnterNext starts.
void PointerQTEUI::OnClickScreen(const Action<>& onEnterNext) {
    if (notClick) return;
    if (AnimalSportsMeetingModule->isOnPlaying) {
        const float end = barMaxPos->localPosition.x;
        // The push is a share of the whole bar, counted from where the pointer is now: on a bar
        // from -480 to 480 with 0.2 a tap adds 192, so 200 becomes 392, and 470 stops at 480.
        addedPos = std::min(end, PointerX() + (end - barMinPos->localPosition.x) * addPercent());
        clickedBar = true;
    } else if (AnimalSportsMeetingModule->CheckIsCompetitionEnd()) AnimalSportsMeetingModule->OnCompetitionEnd();
    else onEnterNext();
}

void PointerQTEUI::MovePointer() {
    constexpr float Near = 5;
    const float start = barMinPos->localPosition.x;
    float& x = barPointer->localPosition.x;
    if (clickedBar) {
        // Covers a fraction of the remaining way each frame. The clamp keeps a long frame from
        // overshooting: from 0.2 seconds on the pointer lands exactly on the target.
        x += (addedPos - x) * Clamp01(Frame::deltaTime * 5);
        // Such an approach only creeps closer to its target, so within 5 units it counts as
        // arrived and the fall begins.
        if (addedPos - x <= Near) clickedBar = false;
    } else x = std::max(start, x - pointerSpeed() * Frame::deltaTime);
}

// The marks must stand from left to right. With marks at 10, 20, 30, 40 and 50, a place of 15
// gives {0, 0.5}, 5 gives {-1, 0}, and 50 or more gives {4, 0}.
std::pair<int, float> PointerQTEUI::PartOf(float x) const {
    const std::array<const Ref<Entity>*, 5> marks{
        &initToLowPos, &lowToMediumPos, &mediumToMaxPos, &maxToMediumPos, &mediumToFaliurePos};
    float start = 0;
    for (int i = 0; i < int(marks.size()); ++i) {
        const float end = (*marks[size_t(i)])->localPosition.x;
        if (x < end) return {i - 1, i == 0 ? 0 : (x - start) / (end - start)};
        start = end;
    }
    return {int(marks.size()) - 1, 0};
}
float PointerQTEUI::Share() const {
    const float start = barMinPos->localPosition.x;
    return (PointerX() - start) / (barMaxPos->localPosition.x - start);
}
void PointerQTEUI::OnUpdateRateLabel() {
    const int percent = ToInt(currentRate * 100);
    // The label is touched only when the whole percent changes, whereas the needle below follows
    // every call.
    if (std::exchange(shownPercent, percent) != percent) rateLabel->ChangeText(Format("{0}%", percent));
    if (instrumentPoint) instrumentPoint->localRotation.z = NeedleAngle(currentRate);
}

// ---- hurdles

float QTEUI_Hurdles::RateAt(float x) const {
    const auto [part, share] = PartOf(x);
    switch (part) {
    case -1: return 0;
    case 0: return share * lowRate;
    case 1: return lowRate + share * mediumRate;
    case 2: return maxRate;
    case 3: return (1 - share) * mediumRate;
    // From the last mark on the rate turns negative.
    default: return -failRate;
    }
}
float QTEUI_Hurdles::NeedleAngle(float rate) const {
    // A maxRate of 0 would divide by zero, so the needle then stays at 0, as it does for negative
    // rates.
    return rate >= 0 && maxRate > 0 ? (maxRotate - minRotate) * rate / maxRate : 0;
}
void QTEUI_Hurdles::Update() {
    if (notClick) return;
    currentRate = RateAt(PointerX());
    OnUpdateRateLabel();
    MovePointer();
}
void QTEUI_Hurdles::OnPlayTweenOnTimeStart() {
    barTween->PlayForward(true);
    barFadeTween->PlayReverse();
}
void QTEUI_Hurdles::OnPlayTweenOnTimeEnd() {
    barEndTween->PlayForward(true);
    barFadeTween->PlayForward(true);
}
void QTEUI_Hurdles::OnTimeEnd() {
    addedPos = 0;
    // The fade is already playing here. Pointer and needle go back only when it has finished, so
    // the jump is not seen, and the handler removes itself so that later fades do not repeat it.
    barFadeTween->SetOnFinished({Weak(this), [this] {
        barFadeTween->RemoveAllOnFinished();
        addedPos = 0;
        if (instrumentPoint) instrumentPoint->localRotation.z = 0;
        barPointer->localPosition = {barMinPos->localPosition.x, barPointer->localPosition.y, 0};
    }});
}

// ---- the relay

/// Best in the middle of the green; who overdoes it gets out of breath.
float QTEUI_RelayRace::RateAt(float x) const {
    const auto [part, share] = PartOf(x);
    switch (part) {
    case -1: return 0;
    case 0: return share * lowRate;
    case 1: return lowRate + share * (mediumRate - lowRate);
    // Takes up where the part before it ends, so the rate does not jump at the mark. With low 0.5,
    // medium 1 and fail 0.4, halfway through part 1 gives 0.75 and halfway through this one 0.7.
    case 2: return mediumRate + share * (failRate - mediumRate);
    default: return failRate;
    }
}
float QTEUI_RelayRace::NeedleAngle(float rate) const {
    // The clamp keeps the needle on the dial when the rate is above maxRate or below 0.
    return maxRate > 0 ? minRotate + (maxRotate - minRotate) * Clamp01(rate / maxRate) : minRotate;
}

void QTEUI_RelayRace::OnInit() {
    PointerQTEUI::OnInit();
    AnimalSportsMeetingModule->SetCurrentRate(0);
}
void QTEUI_RelayRace::Update() {
    if (notClick || !AnimalSportsMeetingModule->isOnPlaying) return;
    const float rate = RateAt(PointerX());
    if (PartOf(PointerX()).first < 0) currentRate = 0;
    // Below 0.1 the module gets 0 while the label still shows the real figure: at 0.03 it reads 3%
    // and nobody runs.
    if (rate != currentRate) AnimalSportsMeetingModule->SetCurrentRate(rate < 0.1f ? 0 : rate);
    currentRate = rate;
    OnUpdateRateLabel();
    buildImageColor->OverwriteColor(Share());
    MovePointer();
}
void QTEUI_RelayRace::OnPlayTweenOnTimeStart() {
    barTween->PlayForward(true);
    OnAppear();
}
void QTEUI_RelayRace::OnPlayTweenOnTimeEnd() { barEndTween->PlayForward(true); }
// The bar does not fade out here as it does for hurdles; that is left to OnFade.
void QTEUI_RelayRace::OnTimeEnd() { barFadeTween->RemoveAllOnFinished(); }
void QTEUI_RelayRace::OnFade() { barFadeTween->PlayForward(true); }
void QTEUI_RelayRace::OnAppear() { barFadeTween->PlayReverse(); }
void QTEUI_RelayRace::OnPause() { barTween->Stop(); }
void QTEUI_RelayRace::OnContinue() { barTween->PlayForward(); }
