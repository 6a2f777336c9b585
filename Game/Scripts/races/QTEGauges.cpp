/*
 * Feeds three race gauges: the numbers around the dial, the rushing lines with their sound, and a
 * strip whose items light up. The first two subscribe in OnEnable to the event centre of
 * AnimalSportsMeetingModule, so a new runner or rate reaches them as an event. The strip listens
 * to nothing: QTEUI_RelayRace::Update hands it the pointer's share of the bar. Its BuildImage has
 * to run before OverwriteColor, because it collects the colours that are painted back later.
 */
#include "races/QTEGauges.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "races/ParticipateAnimalDisplay.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"
#include "ui/LocalizationLabel.h"
#include "units/SceneUnit.h"

DESCRIBE(QTESpeedDashBoard, BaseObject, speed0Label, speed20Label, speed40Label, speed60Label, speed80Label, speed100Label,
    speed120Label);
DESCRIBE(SpeedLineUI, BaseObject, activeChild);
DESCRIBE(QTEBuildImageColor, BuildImageColor, initHeight, fullIndex, maxIndex, addHeight1, addHeight2, addHeight3, defaultColor);

// ---- the dial

int QTESpeedDashBoard::GetMaxSpeed(const string& unitId) const {
    return AnimalSportsMeetingModule->GetCurrentSportScoreByAnimalId(unitId, ParticlpateAnimalType::Self);
}
void QTESpeedDashBoard::OnEnable() {
    BaseObject::OnEnable();
    Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportEventName_RelayRace::OnExchangeAthlete,
        {this, &QTESpeedDashBoard::OnExchangeAthlete});
    // A runner may be under way before the dial is enabled, and his event is then missed, so his
    // score is fetched here.
    if (auto runner = AnimalSportsMeetingModule->CurrentRunningPlayer) maxSpeed = GetMaxSpeed(runner->sceneUnitId);
    UpdateLabel();
}
void QTESpeedDashBoard::OnExchangeAthlete(Ref<ParticipateAnimalDisplay> runner) {
    if (runner->type == ParticlpateAnimalType::Self) maxSpeed = GetMaxSpeed(runner->UnitId());
    UpdateLabel();
}
void QTESpeedDashBoard::UpdateLabel() {
    const List<Ref<LocalizationLabel>> labels{
        speed0Label, speed20Label, speed40Label, speed60Label, speed80Label, speed100Label, speed120Label};
    // Multiplying before the integer division keeps the steps even: a maxSpeed of 52 gives 0, 10,
    // 20, 31, 41, 52, 62.
    for (int i = 0; i < labels.Count(); ++i) labels[i]->ChangeText(maxSpeed * i / 5);
}

// ---- the lines

void SpeedLineUI::OnEnable() {
    BaseObject::OnEnable();
    auto& events = AnimalSportsMeetingModule->EventCenter;
    Listen(events, AnimalSportEventName_RelayRace::OnExchangeAthlete, {this, &SpeedLineUI::OnExchangeAthlete});
    Listen(events, AnimalSportsMeetingEventName::OneRoundEnd, {this, &SpeedLineUI::Hide});
    Listen(events, AnimalSportsMeetingEventName::QTERateChanged, {this, &SpeedLineUI::OnQTERateChanged});
    Hide();
}
void SpeedLineUI::OnExchangeAthlete(Ref<ParticipateAnimalDisplay> runner) {
    if (runner->type == ParticlpateAnimalType::Self) Hide();
}
void SpeedLineUI::OnQTERateChanged() {
    constexpr float Pause = 4.5f;
    const auto scene = CompetitionScene::Instance();
    const bool isRushing = scene && scene->IsBest(AnimalSportsMeetingModule->currentRate);
    activeChild->SetActive(isRushing);
    // The lines follow each change of the rate, but the sound starts again only after more than
    // 4.5 seconds.
    if (!isRushing || Frame::time - plTimeCache <= Pause) return;
    plTimeCache = Frame::time;
    AudioModule->PlayEffect(AudioKey::Spot_Rush);
}

// ---- the strip

void QTEBuildImageColor::OnAwake() {
    BuildImageColor::OnAwake();
    BuildImage();
}
void QTEBuildImageColor::BuildImage() {
    BuildImageColor::BuildImage();
    colors.Clear();
    // No count equals -1, so the call at the end paints the new items although it lights none.
    lit = -1;
    float height = float(initHeight);
    const auto& items = buildImageColorContainer.Objects();
    for (int i = 0; i < items.Count(); ++i) {
        colors.Add(items[i]->GetComponent<Image>()->color);
        // Heights add up: from 20, with fullIndex 2, maxIndex 4 and steps of 3 and 5, they run 20,
        // 23, 26, 31, 36.
        if (i > 0) height += i <= fullIndex ? addHeight1 : i <= maxIndex ? addHeight2 : addHeight3;
        items[i]->GetOrAdd<LayoutItem>()->height = height;
    }
    OverwriteColor(0);
}
void QTEBuildImageColor::OverwriteColor(float percent) {
    const auto& items = buildImageColorContainer.Objects();
    // Item i is lit while i / n lies below percent: of 10 items, 0.25 lights three and 0 lights
    // none.
    int count = 0;
    while (count < items.Count() && float(count) / float(items.Count()) < percent) ++count;
    if (std::exchange(lit, count) == count) return;
    for (int i = 0; i < items.Count(); ++i) items[i]->SetData(i < count ? colors[i] : defaultColor);
}
