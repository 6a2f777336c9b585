/*
 * Draws a running time as a dial: SetData works out the share already past, shows it, and lets a
 * linear glide carry it to full in the seconds left.
 */
#include "town/build/ui/ProgressBarUI.h"
#include "ui/Graphic.h"
#include "util/Glide.h"

DESCRIBE(ProgressBarUI, BaseObject, (watchHand), progressBar, endValue);

Ref<ProgressBarData> ProgressBarData::Of(const string& buildingUId, double totalTime, double duration) {
    auto data = New<ProgressBarData>();
    data->buildingUId = buildingUId;
    data->totalTime = totalTime;
    data->duration = duration;
    return data;
}

void ProgressBarUI::SetData(const Ref<ProgressBarData>& data) {
    buildingUId = data->buildingUId;
    totalTime = float(data->totalTime);
    duration = float(data->duration);
    // An earlier glide would go on writing its own share over the new one.
    Glide::KillAll(this);
    entity->SetActive(duration >= 0);
    if (duration < 0) return;
    // With 60 seconds in all and 15 left, the share is 0.75 and the hand starts at -270 degrees. A
    // total of 0 counts as done; a negative rest has already hidden the dial.
    const float done = totalTime > 0 ? Clamp01(1 - duration / totalTime) : 1;
    startValue = endValue * done;
    Show(done);
    if (duration > 0) Glide::Start(this, done, 1, duration, {Weak(this), &ProgressBarUI::Show}, {}, {.ease = GlideEase::Linear});
}

void ProgressBarUI::Show(float share) {
    progressBar->fill = share;
    if (watchHand) watchHand->localRotation.z = endValue * share;
}
