#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;

struct ItemInfoWindowParam : Object, IUIParam {
    string itemId;
    Ref<Entity> objTransform;    // where it was touched: on the screen or on the island
};

/// What an item is, and what one can do with it: beside the item, or with a place of its own in the warehouse.
struct ItemInfoUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<ItemInfoWindowParam> param) { Show(param->itemId, param->objTransform); }
    void Show(const string& itemId, const Ref<Entity>& objTransform);
    void SetPosition();
    void UpdateLimitTimeCountdown();
    void Hide();
    void ClickSellBtn();
    void ClickUseBtn();

    Ref<LocalizationLabel> nameLabel, descLabel, ownedLabel, timeLimitedTipLabel;
    Ref<Image> icon;
    Ref<Entity> sellBtn, useBtn, timeLimitedTip;
    Ref<Entity> topArrow, downArrow;    // without them it stays where it is
    string itemId;
private:
    void OnPropChanged(string changedId);
    Ref<Entity> objTransform;
};
struct ItemInfoWindow : WindowOf<ItemInfoWindow, ItemInfoUI, ItemInfoWindowParam> {
    bool NeedsParam() const override { return true; }
    float ModalAlpha() const override { return 0; }
    bool IsUseBlur() const override { return false; }
};
