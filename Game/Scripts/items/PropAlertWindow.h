#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/AlertWindow.h"
#include "ui/lists/GameSelectUIAT.h"

struct Image;
struct LocalizationLabel;

/// A question that costs items.
struct PropAlertParam : AlertUIParam {
    string title, titleIcon;
    List<Ref<ItemCount>> itemCounts;
    bool showCoinStorage = false;
    bool unEnoughtShowItems = false;    // what is missing comes first
};

/// An item that will be spent, and how many there are.
struct PropAlertSelectData : SelectItemData {
    string itemId;
    int needCount = 0;
    bool showCoinStorage = false;
};
struct PropAlertSelectItemUI : SelectItemUI, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void OnSelect(int index) override;    // a tap: where to get what is missing
    Ref<LocalizationLabel> countText;
private:
    void OnPropChanged(string itemId);
};
struct PropAlertSelectUI : GameSelectUIAT<PropAlertSelectItemUI, PropAlertSelectData> {};

/// Asks, and takes the items when the player says yes.
struct PropAlertWindow : AlertWindow, ModuleControl {
    static Ref<PropAlertWindow> Instance() { return InstanceOf<PropAlertWindow>(); }
    void ShowAddWindow(Ref<PropAlertParam> param);
    bool UnUseCloseTween() const override { return true; }
    void OnShowing(Ref<IUIParam> param) override;
    void OnConfirm() override;
    List<Ref<ItemCount>> GetNeedCount() const;    // what is missing

protected:
    void AskForMissing(Action<> closed);
    Ref<PropAlertParam> propAlertParam;
    bool isRemovedItem = false;
};
