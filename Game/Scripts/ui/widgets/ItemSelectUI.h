#pragma once
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

/// An item, and how many of it are asked for.
struct BaseItemSelectData : SelectItemData {
    string itemId;
    int itemCount = 0;
};
/// Fills an entry with the item's picture, and with what there is and what is needed: green if that suffices.
void ShowStockAndNeed(SelectItemUI& entry, const BaseItemSelectData& data);

template <class T> struct BaseItemSelectItemUI : PlaySelectItemUIAT<T> {
    void OnLoadData() override {
        PlaySelectItemUIAT<T>::OnLoadData();
        ShowStockAndNeed(*this, *this->IData);
    }
};

/// Items with bare numbers.
struct ItemSelectData : BaseItemSelectData {};
struct ItemSelectItemUI : BaseItemSelectItemUI<ItemSelectData> {
    void OnLoadData() override;
};
struct ItemSelectUI : GameSelectUIAT<ItemSelectItemUI, ItemSelectData> {};
