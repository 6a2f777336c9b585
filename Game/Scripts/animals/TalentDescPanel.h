#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct AnimData;
struct CircleIconUI;
struct LocalizationLabel;
struct ScrollView;
struct SwitchToggle;

/// What a friend is gifted for, in short or at length. The choice counts for all of these panels.
struct TalentDescPanel : BaseObject, ModuleControl {
    void OnEnable() override;
    void SetData(const Ref<AnimData>& animal, bool detailDesc);    // detailDesc: at length, whatever the player has chosen
    void ChangeTalentDesc(bool isBrief);
    void OnDetailToggleSwitch(bool isOn, Action<string> setText);
    Ref<CircleIconUI> talentIconUI;
    Ref<LocalizationLabel> talentNameLabel, talentDescLabel;
    Ref<SwitchToggle> detailToggle;
    Ref<ScrollView> scrollRect;
    Ref<AnimData> animalData;
};
