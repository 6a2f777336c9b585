/*
 * Declares the window for packs with a choice of rewards. The caller fills SelectPackUIParam and
 * shows the window with it; the control offers the pack's rewards through SelectPackSelectUI,
 * whose entries each carry one ItemCount. The result goes back through onGet, so the window itself
 * neither gives rewards nor removes packs.
 */
#pragma once
#include "config/KeyRecords.h"
#include "items/BaseAddRemoveSlideCount.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct LocalizationLabel;

struct SelectPackUIParam : Object, IUIParam {
    string packId;
    Action<Ref<ItemCount>, int> onGet;    // the reward of all of them, and how many packs
};
struct SelectPackSelectData : SelectItemData {
    Ref<ItemCount> itemCount;
};
struct SelectPackSelectItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> countText;
};
struct SelectPackSelectUI : GameSelectUIAT<SelectPackSelectItemUI, SelectPackSelectData> {};

/// Packs from which the player takes one thing.
struct SelectPackUIControl : BaseAddRemoveSlideCount {
    void Open(Ref<SelectPackUIParam> opened);
    void LoadData();
    void OnSliderValueChanged(float value);
    // Plus and minus move the slider by one pack.
    void OnAdd() override { Move(slider, 1); }
    void OnRemove() override { Move(slider, -1); }
    void OnClickConfirm();
    void OnDisable() override;

    Ref<SelectPackUIParam> param;
    Ref<SelectPackSelectUI> selectUI;
    Ref<::Slider> slider;
    Ref<LocalizationLabel> sliderLabel, chooseLabel;
    // Null while nothing is chosen, and again after the window is disabled; confirming then just
    // shows a message.
    Ref<ItemCount> selectedItem;
private:
    void OnChangeIndex(Ref<SelectPackSelectItemUI> entry);
};
struct SelectPackWindow : WindowOf<SelectPackWindow, SelectPackUIControl, SelectPackUIParam> {
    bool NeedsParam() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
};
