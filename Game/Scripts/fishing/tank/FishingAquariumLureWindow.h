#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;
struct Slider;

/// Tickets: how long guests stay for them, and what the fish will earn.
struct FishingAquariumLureUIControl : BaseObject, ModuleControl {
    void Open();
    void OnSliderValueChanged(float value);
    void OnClickAdd() { Move(1); }
    void OnClickRemove() { Move(-1); }
    void OnClickUseLure();

    Ref<Slider> slider;
    Ref<LocalizationLabel> sliderLabel, canGetMedalCountLabel, headerLabel, descLabel, sliderDescLabel;
    Ref<Image> icon;
    int addTicket = 0;
private:
    void Move(int step);
};
/// While it is open, the guests wait.
struct FishingAquariumLureWindow : WindowOf<FishingAquariumLureWindow, FishingAquariumLureUIControl>, ModuleControl {
    bool IsUseBlur() const override { return false; }
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosing() override;
};
