#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct LocalizationLabel;

/// A boat: to buy, to sail with, or to leave.
struct FishingShipUnitSelectData : SelectItemData {
    string shipId;
};
struct FishingShipUnitSelectItemUI : PlaySelectItemUIAT<FishingShipUnitSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClickBuyOrEquip();
    void OnClickBack();

    Ref<LocalizationLabel> carryCountLabel, speedCountLabel, distanceLabel, priceLabel, lockAreaLabel;
    Ref<Image> carryBar, speedBar, distanceBar;
    Ref<Entity> lockPanel, medalIcon, buyBtn, unTakingBtn;
private:
    bool IsOwned() const;
    void CheckBuy();
    void Buy();
};
struct FishingShipUnitSelectUI : GameSelectUIAT<FishingShipUnitSelectItemUI, FishingShipUnitSelectData> {};

/// All boats, a page of the gear.
struct FishingShipUIControl : BaseObject {
    void OnEnable() override;
    Ref<FishingShipUnitSelectUI> shipSelectUI;
private:
    void ShowShips();
};
/// The same as a window of its own, also on land.
struct FishingShipWindow : WindowOf<FishingShipWindow> {
    static bool HasSomethingToBuy();    // a new boat that the medals pay for
    bool IsUseBlur() const override { return false; }
};
