#pragma once
#include "ui/widgets/BaseUIComponentEventTrigger.h"

struct ItemCount;
struct PropDowningTipsSelectUI;

/// On the picture of an item: while a finger rests on it, the shared bubble tells what it is.
struct PropDowningTipUIHandler : BaseUIComponentEventTrigger {
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnPointerUp(Ref<PointerEvent> event) override;
    void OnDisable() override;
private:
    void CloseTip();
    bool isShown = false;
};

/// The same for some words or several items, and if need be with a bubble of its own.
struct PropDowingTipsUITrigger : BaseUIComponentEventTrigger {
    void SetData(const List<Ref<ItemCount>>& items) { itemCounts = items; }
    void SetData(const Ref<ItemCount>& item) { itemCounts = {item}; }
    void SetData(const string& itemId);
    void SetData(const string& name, const string& words);
    void ShowTip();
    void ShowPropsTip();
    void CloseTip();
    void OnInit() override;
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnPointerUp(Ref<PointerEvent> event) override;
    void OnDisable() override;

    Ref<PropDowningTipsSelectUI> propDowningTipsSelectUI;
    bool isMessage = false;    // words instead of the row of items
    bool showOnTop = false;    // under the finger it stands above its neighbours; it is no part of their layout
    List<Ref<ItemCount>> itemCounts;
    string title, desc;
private:
    Ref<PropDowningTipsSelectUI> Bubble() const;
    void Rise();
    void Sink();
    bool isShown = false;
    Ref<Entity> ownParent;    // while it is up
    int ownPlace = 0;
};
