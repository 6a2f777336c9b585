#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseGamePopupWindow.h"

struct Image; struct LocalizationLabel; struct Slider;

ENUM(ItemCountSelectType, None, Coin, Diamond, Sell, Self, Vitality, Shell);

struct ItemCountSelectOpenData : Object, IUIParam {
    string itemId, gameId;
    int maxCount = 1;
    Action<int> callBack;
    ItemCountSelectType type = ItemCountSelectType::None;
};

/// How many of an item, and what they bring.
struct ItemCountSelectUI : BaseObject, ModuleControl {
    void Show(Ref<ItemCountSelectOpenData> data);
    void OnSliderValueChanged(float value);
    void UpdateSell();
    void ClickClose();
    void ClickConfirm();
    bool ShowTip() const { return data->type != ItemCountSelectType::None && data->type != ItemCountSelectType::Vitality; }

    Ref<Image> icon, tipImg;
    Ref<LocalizationLabel> nameLabel, sliderText, tipText;
    Ref<Slider> slider;
    Ref<Entity> tipShow;
private:
    Ref<ItemCountSelectOpenData> data;
    int count = 1;
};
struct ItemCountSelectWindow : BaseGamePopupWindow {
    static Ref<ItemCountSelectWindow> Instance() { return InstanceOf<ItemCountSelectWindow>(); }
    void OnShowing(Ref<IUIParam> param) override;
};
