#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseGamePopupWindow.h"

struct Image; struct LocalizationLabel; struct Slider;

struct UniqueRandomPackUIParam : Object, IUIParam {
    string itemId;
    int count = 0;                                       // as many as may be opened
    Action<string, int> onUse;
};
/// How many surprise packs shall it be?
struct UniqueRandomPackUIControl : BaseWindowController, ModuleControl {
    void OnEnable() override;
    void LoadData(const Ref<UniqueRandomPackUIParam>& newParam);
    void OnSliderChanged();
    void OnClickAdd() { Move(1); }
    void OnClickRemove() { Move(-1); }
    void OnClickUse();
    Ref<LocalizationLabel> nameLabel, descLabel, hasCountLabel, useCountLabel, itemCountLabel;
    Ref<Image> iconImage;
    Ref<::Slider> slider;
private:
    void Reload();
    void Move(int step);
    Ref<UniqueRandomPackUIParam> param;
};
struct UniqueRandomPackWindow : BaseGamePopupWindow {
    static Ref<UniqueRandomPackWindow> Instance() { return InstanceOf<UniqueRandomPackWindow>(); }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
private:
    Ref<UniqueRandomPackUIControl> control;
};
