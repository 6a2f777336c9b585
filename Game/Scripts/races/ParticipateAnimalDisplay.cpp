/*
 * Drives one animal of a race: its skeleton animation, its moves, its score and the two bars.
 * InitAnimalInfo puts a unit here, and without one the start, the parade and Update do nothing.
 * StartCompetition fetches the score and empties the bars, Update raises the number and baseBar
 * during the battle, FixFinalScore applies the player's rate, and after the battle the bars run to
 * that result. raceScore keeps the plain score all the while, so the final one can be worked out
 * from it again.
 */
#include "races/ParticipateAnimalDisplay.h"
#include "animals/AnimalModule.h"
#include "animation/SpineAnimControl.h"
#include "config/animals/AnimalSportsItemCfg.h"
#include "flow/BehaviorActionModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "resources/Resources.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"
#include "ui/LocalizationLabel.h"
#include "units/SceneUnit.h"

DESCRIBE(SceneBar, SpriteRenderer);
DESCRIBE(ParticipateAnimalDisplay, BaseObject, (normalEager), (normalIdle), (normalWinidle), (normalFail), (normalFailidle),
    (normalWalk), (normal_run_normal), (normal_run_weighted), (normal_run_weighted_idle), (normal_run_mud), sceneUnit, score,
    defaultFontColor, winFontColor, rateBar, baseBar, readyTween, backTween, winTween, winPosition, (load));

void SceneBar::Fill(float share) {
    fill = Clamp01(share);
    // Measured against what was last drawn, so small steps add up: from 0.5, a fill of 0.501 waits
    // and 0.503 is drawn. Passing between zero and more counts however small the step, because
    // Draw leaves out an empty bar.
    if (std::abs(fill - drawn) < 0.002f && (fill > 0) == (drawn > 0)) return;    // nobody would see it
    drawn = fill;
    Redraw();
}
void SceneBar::Draw(DrawList& list, const Brush& brush) {
    if (drawn <= 0) return;
    // size is shortened only for the base class's Draw and put back below; otherwise the bar would
    // shrink further with each drawing.
    const Vector2 whole = size;
    // Never shorter than it is high: at 100 by 10, a share of 0.05 gives a length of 10 and not 5.
    size.x = std::max(size.y, whole.x * drawn);
    Brush part = brush;
    // Keeps the left end in place. A bar of 100 cut to 40 moves its centre by -30, so it still
    // begins at -50.
    part.matrix = glm::translate(brush.matrix, {(size.x - whole.x) / 2, 0, 0});
    SpriteRenderer::Draw(list, part);
    size = whole;
}

// ---- who stands here

void ParticipateAnimalDisplay::OnAwake() {
    BaseObject::OnAwake();
    sceneUnit->ProhibitInteraction(true);
}
void ParticipateAnimalDisplay::OnEnable() {
    BaseObject::OnEnable();
    auto& events = AnimalSportsMeetingModule->EventCenter;
    Listen(events, AnimalSportsMeetingEventName::StartCompetition, {this, &ParticipateAnimalDisplay::StartCompetition});
    Listen(events, AnimalSportsMeetingEventName::InitEachRound, {this, &ParticipateAnimalDisplay::OnInitEachRound});
    Listen(events, AnimalSportsMeetingEventName::OneRoundEnd, {this, &ParticipateAnimalDisplay::OnOneRoundEnd});
    Listen(events, AnimalSportEventName_RelayRace::OnExchangeAthleteBefore, {this, &ParticipateAnimalDisplay::FixFinalScore});
    Listen(events, AnimalSportEventName_RelayRace::OnReachedFinishLine, {this, &ParticipateAnimalDisplay::FixFinalScore});
}

const string& ParticipateAnimalDisplay::UnitId() const { return sceneUnit->sceneUnitId; }
bool ParticipateAnimalDisplay::IsShown() const { return !UnitId().empty() && sceneUnit->entity->IsActiveInScene(); }

void ParticipateAnimalDisplay::InitAnimalInfo(const string& sceneUnitId) {
    sceneUnit->entity->Parent()->SetActive(true);
    HideScore();
    // Id and kind of resources are set before Init, so that it works with this unit and not with
    // the one before.
    sceneUnit->sceneUnitId = sceneUnitId;
    sceneUnit->resourcesType = SceneUnitSpineResourcesType::Sport;
    sceneUnit->Init(false);
    sceneUnit->entity->localPosition = Vector3(0);
    if (!load) return;
    const string picture = "race/load_" + AnimalSportsMeetingModule->currentSportsItem;
    // Only a weighted race that has its own picture shows a load. In the others nullptr clears
    // what an earlier race left behind.
    const bool isLoaded =
        AnimalSportsMeetingModule->GetCurrentRunningType() == CompetitionRunningType::Weighted && FindFile(picture, ".svg");
    load->sprite = isLoaded ? Load<Sprite>(picture) : nullptr;
}
void ParticipateAnimalDisplay::Hide() {
    sceneUnit->entity->Parent()->SetActive(false);
    HideScore();
}

// ---- how he moves

bool ParticipateAnimalDisplay::Has(const string& name) const { return sceneUnit->animCtl->HasAnimation(name); }
void ParticipateAnimalDisplay::Play(const string& name, bool loop, const Action<>& onEnd) {
    sceneUnit->animCtl->SetAnimation(PlayAniTrackIndex::Default, name, loop, onEnd);
}

void ParticipateAnimalDisplay::AnimalParade(bool loop, const Action<>& onPlayEnd) {
    Play(AnimalSportsMeetingModule->GetCurrentRunningType() == CompetitionRunningType::Weighted ? normal_run_weighted_idle
                                                                                                : normalEager,
        loop, onPlayEnd);
}
void ParticipateAnimalDisplay::PlayRunningAnim() {
    const auto type = AnimalSportsMeetingModule->GetCurrentRunningType();
    const string& name = type == CompetitionRunningType::Mud        ? normal_run_mud
                         : type == CompetitionRunningType::Weighted ? normal_run_weighted
                                                                    : normal_run_normal;
    // A unit without the wanted run walks instead, as in a mud race when it lacks normal_run_mud.
    const string& wanted = Has(name) ? name : normalWalk;
    if (sceneUnit->animCtl->GetTrackLastAnimation(PlayAniTrackIndex::Default) != wanted) Play(wanted, true);    // his legs go on
}
void ParticipateAnimalDisplay::PlayRunningAnimBeforeExchange() {
    // Who has a weighted run keeps his present animation, whatever the race.
    if (!Has(normal_run_weighted)) PlayRunningAnim();
}
void ParticipateAnimalDisplay::AnimalWin(bool) {
    AudioModule->PlayEffect(AudioKey::Spot_Relay);
    Play(normalWinidle, true);
}
// Without normalFailidle the unit goes on with what it was playing. If normalFail exists too, it
// plays once with its sound and then leads into the loop; if not, the loop starts at once.
void ParticipateAnimalDisplay::AnimalFail(bool) {
    if (!Has(normalFailidle)) return;
    if (!Has(normalFail)) return Play(normalFailidle, true);
    AudioModule->PlayEffect(AudioKey::Spot_Dsp);
    Play(normalFail, false, {Weak(this), [this] { Play(normalFailidle, true); }});
}
void ParticipateAnimalDisplay::AnimalIdle() {
    Play(AnimalSportsMeetingModule->GetCurrentRunningType() == CompetitionRunningType::Weighted ? normal_run_weighted_idle
                                                                                                : normalIdle,
        true);
}
void ParticipateAnimalDisplay::ChangeSpineAnimTimeScale(float timeScale) { sceneUnit->animCtl->SetAnimationSpeed(timeScale); }

void ParticipateAnimalDisplay::Ready() {
    // isReady pairs this with Back(), so a repeated call in the same direction does not start the
    // tween again.
    if (!std::exchange(isReady, true)) readyTween->PlayForward(true);
}
void ParticipateAnimalDisplay::Back() {
    if (std::exchange(isReady, false)) backTween->PlayForward(true);
}

// Takes the start from where the unit stands now, so it must be placed first, as MeetAt does, and
// moved only afterwards.
void ParticipateAnimalDisplay::InitWinPoint(const Ref<Entity>& winPoint) {
    winPosition->worldSpace = true;
    winPosition->from = sceneUnit->entity->Position();
    winPosition->to = winPoint->Position();
}
void ParticipateAnimalDisplay::MoveToWinPoint() { winTween->PlayForward(); }
void ParticipateAnimalDisplay::MoveToWinBackPoint() { winTween->PlayReverse(); }

void ParticipateAnimalDisplay::MeetAt(const Ref<Entity>& place, const Action<>& onArrived) {
    // Only the first call counts; a later one returns without running its onArrived.
    if (std::exchange(isMeeting, true)) return;
    constexpr float Sight = 18;    // half of what the camera shows
    const Vector3 spot = place->Position(), now = sceneUnit->entity->Position();
    // Whoever is too far behind is set just 18 before the place, to keep the run short. With the
    // place at 100, an x of 60 becomes 82 while 90 stays. Height and depth are taken over at once,
    // so only x is left to run.
    sceneUnit->entity->Position({std::max(now.x, spot.x - Sight), spot.y, spot.z});
    score->entity->Parent()->SetParent(sceneUnit->entity, false);    // his points come along
    ChangeSpineAnimTimeScale(1);
    PlayRunningAnim();
    InitWinPoint(place);
    winTween->SetupToBeginning();
    winTween->SetOnFinished(onArrived);
    MoveToWinPoint();
}

// ---- his score

void ParticipateAnimalDisplay::OnInitEachRound() {
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        // Asked a frame later, so a unit placed by another listener of the same event counts too.
        if (IsShown()) AnimalParade(true);
    }});
}

void ParticipateAnimalDisplay::StartCompetition(string sportsItem) {
    if (!IsShown()) return;
    participateAnimal = AnimalSportsMeetingModule->GetAnimalParticipateInfo(type, UnitId());
    raceScore = currentScore = AnimalSportsMeetingModule->GetCurrentSportScoreByAnimalId(UnitId(), type);
    maxBarValue = AnimalSportsMeetingModule->GetMaxBarValue();
    for (auto& bar : {rateBar, baseBar}) bar->Fill(0);
    ratebarUpdated = false;
    // Sets finalScore as well, so a race without FixFinalScore ends on the plain score.
    UpdateScore(currentScore);
    startTimeCountdown = 0;
    // Comes last, so that derived classes find scores and bars ready.
    OnStartCompetition(sportsItem);
}
void ParticipateAnimalDisplay::UpdateScore(int value) {
    finalScore = currentScore = value;
    score->entity->localScale = Vector3(1);
    ShowNumber(value);
    score->Enabled(true);
    score->entity->Parent()->SetActive(true);
}
void ParticipateAnimalDisplay::ShowNumber(int value) {
    // Called in each frame of the battle, so the label is touched only when the number changes.
    // shownNumber begins at -1, which lets a first 0 through.
    if (std::exchange(shownNumber, value) != value) score->ChangeText(value);
    // Also takes back the colour given by ShowMaxScore.
    score->ChangeColor(defaultFontColor);
}
void ParticipateAnimalDisplay::ShowMaxScore() {
    if (!entity->IsActiveInScene()) return;
    score->entity->localScale = Vector3(1.2f);
    score->ChangeColor(winFontColor);
}
void ParticipateAnimalDisplay::HideScore() {
    score->Enabled(false);
    score->entity->Parent()->SetActive(false);
}

void ParticipateAnimalDisplay::Ease(const Ref<SceneBar>& bar, int value, float speed) const {
    const float share = maxBarValue > 0 ? float(value) / maxBarValue : 0;
    // Goes a part of the way that is left: 0.02 seconds at speed 3 close 6% of the gap. The clamp
    // keeps a long frame from overshooting.
    bar->Fill(bar->Fill() + (share - bar->Fill()) * Clamp01(Frame::deltaTime * speed));
}
void ParticipateAnimalDisplay::Update() {
    const auto scene = CompetitionScene::Instance();
    if (!scene || !IsShown()) return;
    const bool isSelf = type == ParticlpateAnimalType::Self;
    if (scene->competitionState == CompetitionState::Battling) {
        startTimeCountdown += Frame::deltaTime;
        // FixFinalScore may already have changed currentScore in mid-race. Until the battle is
        // over the count goes by the plain score, and the fixed one waits in finalScore.
        if (isSelf) currentScore = raceScore;
        Ease(baseBar, currentScore, 0.7f);
        // Rises with the time passed: after 5 of 20 seconds a score of 90 shows 23, from 22.5
        // rounded up.
        ShowNumber(ToInt(std::ceil(startTimeCountdown / scene->totalTime() * float(currentScore))));
    } else if (scene->competitionState == CompetitionState::AfterBattle && isSelf) {
        ShowNumber(finalScore);
        Ease(rateBar, finalScore, 3);
        // An eased bar only creeps up to its goal, so within 0.001 counts as there. From then on
        // the flag lets baseBar follow, until the next start clears it.
        if (maxBarValue > 0 && float(finalScore) / maxBarValue - rateBar->Fill() <= 0.001f) ratebarUpdated = true;
        if (ratebarUpdated) Ease(baseBar, finalScore, 4);
    }
}

/// How the player cheers at this moment counts.
void ParticipateAnimalDisplay::FixFinalScore(Ref<ParticipateAnimalDisplay> runner) {
    // Each display hears of every runner, so all but the one named step aside, and only the
    // player's team has a rate.
    if (runner != this || type != ParticlpateAnimalType::Self) return;
    // Starts from raceScore and not from currentScore: 80 at a rate of 1.25 gives 100, and a
    // second call begins at 80 again.
    finalScore = currentScore = ToInt(std::ceil(
        AnimalSportsMeetingModule->GetCurrentRate() * float(raceScore)));    // once, also for the last one, who hears it twice
}
