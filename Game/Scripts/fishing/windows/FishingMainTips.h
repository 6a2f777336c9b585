#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

/// A seat for a friend who helps, and how often he still does.
struct FishingMainAnimalTipsSelectData : SelectItemData {
    string unitId;    // none: it is free
    int currentVIT = 0, maxVIT = 0;
    bool isLock = false;
};
struct FishingMainAnimalTipsSelectItemUI : PlaySelectItemUIAT<FishingMainAnimalTipsSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<Entity> LockPanel, left;
};
struct FishingMainAnimalTipsSelectUI : GameSelectUIAT<FishingMainAnimalTipsSelectItemUI, FishingMainAnimalTipsSelectData> {};
struct FishingMainAnimalTips : BaseObject, ModuleControl {
    void OnEnable() override;
    void BuildData();
    void OnClick();
    Ref<FishingMainAnimalTipsSelectUI> animalSelectUI;
};

/// A gadget that casts use up, or a place for one.
struct FishingMainPropTipsSelectData : SelectItemData {
    string itemId;
    int count = 0;
};
struct FishingMainPropTipsSelectItemUI : PlaySelectItemUIAT<FishingMainPropTipsSelectData>, ModuleControl {
    void OnLoadData() override;
};
struct FishingMainPropTipsSelectUI : GameSelectUIAT<FishingMainPropTipsSelectItemUI, FishingMainPropTipsSelectData> {};
struct FishingMainPropTips : BaseObject, ModuleControl {
    void OnEnable() override;
    void BuildData();
    void OnClick();
    Ref<FishingMainPropTipsSelectUI> propTipsUI;
};

/// Both lie in a corner; on a boat they make room for the helm.
struct FishingTipsCorner : BaseObject, ModuleControl {
    void OnEnable() override;
private:
    void Place(bool isOnShip) { entity->localPosition.y = isOnShip ? 176 : 0; }
};
