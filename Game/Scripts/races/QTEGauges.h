#pragma once
#include "modules/ModuleControl.h"
#include "ui/widgets/BuildImageColor.h"

struct LocalizationLabel;
struct ParticipateAnimalDisplay;

/// The numbers around the dial: what the present runner can do.
struct QTESpeedDashBoard : BaseObject, ModuleControl {
    int GetMaxSpeed(const string& unitId) const;
    void UpdateLabel();
    void OnEnable() override;
    Ref<LocalizationLabel> speed0Label, speed20Label, speed40Label, speed60Label, speed80Label, speed100Label, speed120Label;
    int maxSpeed = 0;
private:
    void OnExchangeAthlete(Ref<ParticipateAnimalDisplay> runner);
};

/// Lines rush by while the bar stands at its best.
struct SpeedLineUI : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<Entity> activeChild;
    double plTimeCache = 0;    // when they were last heard
private:
    void Hide() { activeChild->SetActive(false); }
    void OnExchangeAthlete(Ref<ParticipateAnimalDisplay> runner);
    void OnQTERateChanged();
};

/// A strip that lights up from the left.
struct QTEBuildImageColor : BuildImageColor {
    void BuildImage() override;
    void OverwriteColor(float percent);
    void OnAwake() override;
    int initHeight = 20, fullIndex = 0, maxIndex = 0;
    float addHeight1 = 0, addHeight2 = 0, addHeight3 = 0;    // from one item to the next: up to fullIndex, up to maxIndex, beyond
    Color defaultColor;                                      // of what is not lit
private:
    List<Color> colors;
    int lit = -1;
};
