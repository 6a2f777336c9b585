#pragma once
#include "config/KeyRecords.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/SelectItemUI.h"

struct LocalizationLabel;

struct PropDowningTipsSelectData : SelectItemData {
    Ref<ItemCount> item;
};
struct PropDowningTipsSelectItemUI : SelectItemUI {
    void OnLoadData() override;
};

/// A bubble over a place: a title with some words, or items side by side.
struct PropDowningTipsSelectUI : GameSelectUIAT<PropDowningTipsSelectItemUI, PropDowningTipsSelectData> {
    void ShowTip(const string& name, const string& words, Vector3 position);
    void ShowPropsTip(const List<Ref<ItemCount>>& items, Vector3 position);
    void Hide() { entity->SetActive(false); }
    Ref<LocalizationLabel> title, message;
    Ref<Entity> messageBox, textPart, listPart;
private:
    void ShowAt(Vector3 position, bool isText);
    void KeepOnScreen();
};

/// The bubble that all share, above every window, while a finger rests on an item.
struct PropDowningTip : BaseObject {
    static Ref<PropDowningTip> Instance();
    void ShowTip(const string& name, const string& words, Vector3 position) { propTipInfo->ShowTip(name, words, position); }
    void ShowPropsTip(const List<Ref<ItemCount>>& items, Vector3 position) { propTipInfo->ShowPropsTip(items, position); }
    void CloseTip() { propTipInfo->Hide(); }
    Ref<PropDowningTipsSelectUI> propTipInfo;
};
