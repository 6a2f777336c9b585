#pragma once
#include "items/RequiredItemWindow.h"
#include "ui/widgets/BaseUIComponentEventTrigger.h"

struct DetailItemUIParam : Object, IUIParam {
    string needPropId;    // an item, or the name of a building's picture
};

/// What something is, how many the player has, and where more can be found.
struct DetailItemUIControl : BaseObject, ModuleControl {
    void Open(Ref<DetailItemUIParam> param);
    void OnEnable() override;
    Ref<LocalizationLabel> itemNameLabel, hasCountLabel, itemDescLabel;
    Ref<Image> itemIcon;
    Ref<PropRequiredSelectUI> propRequiredSelectUI;
    Ref<Entity> where;    // its heading
private:
    void UpdateHasItemCount();
    string itemId;
};
struct DetailItemWindow : WindowOf<DetailItemWindow, DetailItemUIControl, DetailItemUIParam> {
    bool NeedsParam() const override { return true; }
    static void ShowItem(const string& itemId);
};

/// On the picture of an item: a tap tells all about it.
struct DetailItemUITrigger : BaseUIComponentEventTrigger {
    void OnInit() override;
    void OnPointerClick(Ref<PointerEvent> event) override;
    string itemId;
};
