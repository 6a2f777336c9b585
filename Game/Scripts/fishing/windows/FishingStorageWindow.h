#pragma once
#include "items/BaseAddRemoveSlideCount.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct ItemIconBuildUIContainer;
struct LocalizationLabel;

ENUM(FishingStorageTagType, Sell, Put);

struct FishingStorageUIParam : Object, IUIParam {
    optional<FishingStorageTagType> tagType;    // none: the page that was seen last
};

/// A kind of fish, and how many of it there are.
struct FishingStorageFishUnitSelectData : SelectItemData {
    string fishId;
    int count = 0;
    FishingStorageTagType tagType = FishingStorageTagType::Sell;
};
struct FishingStorageFishUnitSelectItemUI : PlaySelectItemUIAT<FishingStorageFishUnitSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClickSell();
    void OnClickMoveFishToPool();

    Ref<LocalizationLabel> carryCountLabel, medalLabel, pointlabel, aquariumMedalLabel;
    Ref<Entity> medalPanel, aquariumMedalPanel, sellBtn, putBtn;
    Ref<ItemIconBuildUIContainer> typeStars;
};
struct FishingStorageFishUnitSelectUI : GameSelectUIAT<FishingStorageFishUnitSelectItemUI, FishingStorageFishUnitSelectData> {};

/// The basket, on two pages: fish are sold on one and sent to the aquarium on the other.
struct FishingStorageUIControl : BaseObject, ModuleControl {
    void Open(Ref<FishingStorageUIParam> param);
    void OnEnable() override;
    void OnClickSellTag() { OnClickChangeTagType(FishingStorageTagType::Sell); }
    void OnClickPutTag() { OnClickChangeTagType(FishingStorageTagType::Put); }
    void OnClickChangeTagType(FishingStorageTagType page);
    void OnClickSellAll();
    void OnClickAddAllFishToPool();
    void ShowInfo();

    Ref<FishingStorageFishUnitSelectUI> fishUnits;
    Ref<LocalizationLabel> storageCount;
    Ref<Entity> sellAllBtn, fishingPoolBtn, emptyTipLabel;
    Ref<VokPlayTween> sellTypeTween, putTypeTween;    // none as long as there is no aquarium
    FishingStorageTagType type = FishingStorageTagType::Sell;
private:
    void ShowPage();
};
struct FishingStorageWindow : WindowOf<FishingStorageWindow, FishingStorageUIControl, FishingStorageUIParam> {
    static void ShowForSale();
};

ENUM(FishingCountSelectType, ToPool, ToStorage, Sell);

/// Some of one kind: what for, and what to do then with the number.
struct FishingCountSelectParam : Object, IUIParam {
    string fishId;
    int count = 0;    // at most
    FishingCountSelectType type = FishingCountSelectType::Sell;
    Action<int> onEnd;
};
struct FishingStorageCountSelectUIControl : BaseAddRemoveSlideCount {
    void Open(Ref<FishingCountSelectParam> asked);
    void OnAdd() override { Move(slider, 1); }
    void OnRemove() override { Move(slider, -1); }
    void OnSliderValueChanged(float value);
    void OnClickSell();
    void OnClickMoveFishToPool();

    Ref<Image> icon;
    Ref<LocalizationLabel> nameLabel, ownCountLabel, descLabel, sellCountLabel, multiMedalLabel;
    Ref<Slider> slider;
    Ref<Entity> multiplePanel, sellShowGos, moveToPoolBtn, moveToStorageBtn, sellBtn;
private:
    Ref<FishingCountSelectParam> Answer();    // none for a second tap
    Ref<FishingCountSelectParam> param;
};
struct FishingStorageCountSelectWindow
    : WindowOf<FishingStorageCountSelectWindow, FishingStorageCountSelectUIControl, FishingCountSelectParam> {
    bool NeedsParam() const override { return true; }
    bool IsUseBlur() const override { return false; }
};
