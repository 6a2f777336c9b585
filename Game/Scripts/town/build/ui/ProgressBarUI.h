#pragma once
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

struct Image;

/// A time that runs: all of it, and what is left, in seconds.
struct ProgressBarData : Object {
    static Ref<ProgressBarData> Of(const string& buildingUId, double totalTime, double duration);
    string buildingUId;
    double totalTime = 0, duration = 0;
};

/// A dial that fills by itself until the time is up.
struct ProgressBarUI : BaseObject {
    void SetData(const Ref<ProgressBarData>& data);

    Ref<Entity> watchHand;
    Ref<Image> progressBar;
    float totalTime = 0, duration = 0;
    float startValue = 0, endValue = -360;    // degrees of the hand
    string buildingUId;
private:
    void Show(float share);
};
struct ProgressBarContainer : InstanceContainer<ProgressBarUI, Ref<ProgressBarData>> {
    void OnSetData(Ref<ProgressBarUI> item, Ref<ProgressBarData> data) override { item->SetData(data); }
};
