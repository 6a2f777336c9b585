/*
 * Declares a window that asks how many of an item to use. The opener passes the item, an upper
 * limit and a callback; the control shows them and calls back, and the window type ties the two
 * together.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;
struct Slider;

struct UniqueRandomPackUIParam : Object, IUIParam {
    string itemId;
    // The number owned limits the slider as well, and the smaller of the two counts.
    int count = 0;    // as many as may be opened
    // Gets the item id and the chosen number; it can be called several times while the window
    // stays open.
    Action<string, int> onUse;
};
/// How many surprise packs shall it be?
struct UniqueRandomPackUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<UniqueRandomPackUIParam> newParam);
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
    // Null until Open; Reload and OnClickUse do nothing without it.
    Ref<UniqueRandomPackUIParam> param;
};
struct UniqueRandomPackWindow : WindowOf<UniqueRandomPackWindow, UniqueRandomPackUIControl, UniqueRandomPackUIParam> {
    bool NeedsParam() const override { return true; }
};
