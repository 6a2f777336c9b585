#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct LocalizationLabel;

/// A bait that the player has.
struct FishingProduceSelectData : SelectItemData {
    string itemId;
};
struct FishingProduceSelectItemUI : PlaySelectItemUIAT<FishingProduceSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> count;
};
struct FishingProduceSelectUI : GameSelectUIAT<FishingProduceSelectItemUI, FishingProduceSelectData> {};

/// Who likes it, and how much.
struct FishingProduceLinkFishSelectData : SelectItemData {
    string fishId;
    float odds = 0;
};
struct FishingProduceLinkFishSelectItemUI : PlaySelectItemUIAT<FishingProduceLinkFishSelectData> {
    void OnLoadData() override;
    Ref<LocalizationLabel> odds;
};
struct FishingProduceLinkFishSelectUI : GameSelectUIAT<FishingProduceLinkFishSelectItemUI, FishingProduceLinkFishSelectData> {};

/// A bait that lies in the water. A tap takes one back.
struct FishingProduceResultSelectData : SelectItemData {
    string itemId;
};
struct FishingProduceResultSelectItemUI : PlaySelectItemUIAT<FishingProduceResultSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
};
struct FishingProduceResultSelectUI : GameSelectUIAT<FishingProduceResultSelectItemUI, FishingProduceResultSelectData> {};

/// Who may come for it, and how near.
struct FishingProduceLinkFishResultSelectData : SelectItemData {
    string produceId, linkFishId;
    int baitCount = 0;
    float odds = 0;
};
struct FishingProduceLinkFishResultSelectItemUI : PlaySelectItemUIAT<FishingProduceLinkFishResultSelectData> {
    void OnLoadData() override;
    Ref<LocalizationLabel> odds, appearDistance;
};
struct FishingProduceLinkFishResultSelectUI
    : GameSelectUIAT<FishingProduceLinkFishResultSelectItemUI, FishingProduceLinkFishResultSelectData> {};

/// Bait is scattered into the sea, and with some luck others come than usually do.
struct FishingProduceUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void RefreshProduceList();
    void RefreshResultInfo();
    void OnClickEquipBaitGroup();
    void OnClickStart();

    Ref<FishingProduceSelectUI> fishingProduceSelectUI;
    Ref<FishingProduceLinkFishSelectUI> linkFishSelectUI;
    Ref<FishingProduceResultSelectUI> resultSelectUI;
    Ref<FishingProduceLinkFishResultSelectUI> resultFishSelectUI;
    Ref<Image> produceIcon;
    Ref<LocalizationLabel> produceDesc;
    Ref<Entity> noBaitTip;
private:
    void OnProduceSelect(Ref<FishingProduceSelectItemUI> item);
    string chosen;    // the bait; none: he has none
};
struct FishingproduceWindow : WindowOf<FishingproduceWindow> {};
