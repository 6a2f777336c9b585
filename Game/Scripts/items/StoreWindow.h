/*
 * Declares the store window and the parts it is built from. StoreWindowParam says which tab to
 * open; PropListUIControl owns the tab list, the item list and the details, and each list pairs a
 * data type with the entry that draws it. StorePropCount works apart from the list and refreshes
 * itself on events.
 */
#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct ChosenLook;
struct Image;
struct ItemInfoUI;
struct LocalizationLabel;

ENUM(PropTagUIType, None, Product, Package);
struct StoreWindowParam : Object, IUIParam {
    // A caller who sets nothing lands on the products.
    PropTagUIType propTagUIType = PropTagUIType::Product;
};

struct PropTagSelectData : SelectItemData {
    PropTagUIType propTagUIType = PropTagUIType::None;
};
struct PropTagSelectItemUI : SelectItemUI {
    void OnLoadData() override;
};
struct PropTagSelectUI : GameSelectUIAT<PropTagSelectItemUI, PropTagSelectData> {};

struct PropSelectData : SelectItemData {
    // Shared with the entry that draws it, and read again when the entry is tapped or the largest
    // stock is sought.
    Ref<ItemCount> itemCount;
};
struct PropSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
};
struct PropSelectUI : GameSelectUIAT<PropSelectItemUI, PropSelectData> {};

/// How full the warehouse is.
struct StorePropCount : BaseObject, ModuleControl {
    void OnEnable() override;
    // Reads everything afresh from SLGModule, so it may be called at any time while the labels and
    // the bar are set.
    void UpdatePropCount();
    void OnClickLevelUpButton();
    Ref<LocalizationLabel> propCountLabel;
    Ref<Image> progressBar;
    Ref<ChosenLook> levelUpLook;    // it calls him when he can pay for it
private:
    void OnPropChanged(string) { UpdatePropCount(); }
};

struct PropListUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<StoreWindowParam> param);
    void OnChangedTagIndex(Ref<PropTagSelectItemUI> tag);
    void OnSelectProp(Ref<PropSelectItemUI> item);
    void SetItemInfoActive(bool isOn);

    Ref<PropSelectUI> propSelectUI;
    Ref<PropTagSelectUI> propTagSelectUI;
    // levelUpActive is shown on the product tab only. emptyTip may be null.
    Ref<Entity> levelUpActive, emptyTip;
    Ref<ItemInfoUI> itemInfoUI;
private:
    void OnPropChanged(string);
    void LoadItems();
    void OfferToSell();
    // Decides which items LoadItems fetches. It follows the selected tab.
    PropTagUIType tag = PropTagUIType::Product;
};

/// All that the player keeps.
struct StoreWindow : WindowOf<StoreWindow, PropListUIControl, StoreWindowParam> {};

/// An image that shows an item.
struct ItemIconUI : BaseObject {
    void OnEnable() override;
    void SetItemId(const string& id);
    // Kept so that OnEnable can apply it again.
    string itemId;
    Ref<Image> icon;
};
/// An icon in a coloured circle.
struct CircleIconUI : BaseObject {
    // A colour of four zeros keeps the one that the image has.
    void SetData(const Ref<Sprite>& sprite, Color iconColor, Color bgColor);
    Ref<Image> circleBg, icon;
};
