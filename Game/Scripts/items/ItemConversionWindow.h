#pragma once
#include "config/KeyRecords.h"
#include "items/BaseAddRemoveSlideCount.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct BaseUnlockBtn;
struct LocalizationLabel;
struct PropCurrencyList;

/// One thing for another.
struct ItemConversionUIParam : Object, IUIParam {
    string conversionItemId;             // what the player pays
    List<Ref<ItemCount>> targetItems;    // so many he wants to have; with a slider he says it himself
    float ratio = 1;                     // so many for one
    Action<> onConfirm;
    bool useSlider = false;
    int sliderMaxCount = 0;             // 0: as many as he has of the first
    bool unEnoughtShowAlert = false;    // without enough diamonds it leads into the shop at once
    List<string> additionalTextItems;
};

struct ItemConversionSelectData : SelectItemData {
    string itemId;
    int hasItemCount = 0, needItemCount = 0;
    bool isConversionItem = false;
};
struct ItemConversionSelectItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> countText;
};
struct ItemConversionSelectUI : GameSelectUIAT<ItemConversionSelectItemUI, ItemConversionSelectData> {};

struct ItemConversionUIControl : BaseAddRemoveSlideCount {
    void Open(Ref<ItemConversionUIParam> opened);
    void LoadData();
    void OnSliderValueChanged(float value);
    bool CheckIsItemEnough() const;
    void OnConfirm();
    void OnClickConfirm() { OnConfirm(); }
    void OnClickCancel();
    void OnAdd() override { Move(slider, 1); }
    void OnRemove() override { Move(slider, -1); }
    void OnEnable() override;

    Ref<ItemConversionUIParam> param;
    Ref<ItemConversionSelectUI> needItemSelectUI, targetItemSelectUI;
    Ref<LocalizationLabel> headerLabel, descLabel;
    Ref<Entity> sliderGo;
    Ref<::Slider> slider;
    List<Ref<BaseUnlockBtn>> unlockBtns;
    Ref<PropCurrencyList> propCurrencyList;
private:
    int Need() const;    // what it costs, here and where it is taken
    List<Ref<ItemCount>> Gains() const;
    void ShowCounts();
    void OnPropChanged();
};

struct ItemConversionWindow : WindowOf<ItemConversionWindow, ItemConversionUIControl, ItemConversionUIParam> {
    bool NeedsParam() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
    using BaseGamePopupWindow::Show;
    void Show(Ref<ItemConversionUIParam> param, bool autoHideOther);
    void OnClosed() override;
};
