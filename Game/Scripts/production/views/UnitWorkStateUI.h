#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct AnimData;
struct Image;
struct TimeCountdownUI;

/// How much strength a friend has left.
struct UnitVitalityUI : BaseObject {
    void SetVitality(float percent);
    Ref<Image> animalVitality;
    Color Percent80Color, Percent15Color, Percent0Color;
};
/// Whether a friend works or rests, and for how long he can.
struct UnitWorkStateUI : BaseObject, ModuleControl {
    void SetData(const Ref<AnimData>& animal);
    void SetUnitWorkState(const Ref<AnimData>& animal);
    void SetIsShowState(bool isShown) {
        if (tagInfo) tagInfo->SetActive(isShown);
    }
    Ref<UnitVitalityUI> unitVitalityUI;
    Ref<Entity> workingActive, preparingActive, notWorkingActive;
    Ref<TimeCountdownUI> timeCountdownUI;
    Ref<Entity> tagInfo;    // he works somewhere
};
