#pragma once
#include "production/views/BaseCellViewUI.h"
#include "ui/BubbleTips.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct ChosenLook;
struct GachaPoolInfoUIControl;
struct Image;
struct LocalizationLabel;
struct PeriodicRefreshUI;
struct PropCurrency;

struct GachaPoolSelectData : SelectItemData {
    string bannerId;
};
struct GachaPoolSelectItemUI : PlaySelectItemUIAT<GachaPoolSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnEnable() override;
    void ClickNotOpen();

    Ref<Image> outLineImg, headerImg;
    Color limitedColor, permanentColor;
    Ref<Entity> notOpenMask;
    Ref<LocalizationLabel> notOpenLabel;
    Ref<Entity> initIconPos, selectIconPos;    // where its picture stands; while it is chosen
private:
    void OnBannerChanged(Ref<GachaPoolSelectData> chosen);
};
struct GachaPoolSelectUI : GameSelectUIAT<GachaPoolSelectItemUI, GachaPoolSelectData> {};

/// The panel of the wishing fountain: what one can wish for, how far it is to the next gold, and the buttons.
struct GachaUI : BaseCellViewUI {
    void OnEnable() override;
    bool ShowOnTopWindow() const override;
    void OnSetActiveStateChange(bool active) override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    void OnClose() override;
    void OnCellViewChangedHandle() override;
    void RollOnce();
    void RollTenTimes();
    void ShowDetails();
    void ShowRecord();

    Ref<GachaPoolSelectUI> gachaPoolSelectUI;
    Ref<LocalizationLabel> progressText, maxDailyRollTimes;
    Ref<Image> progressBar;
    List<Ref<Image>> rollIcons;
    List<Ref<LocalizationLabel>> rollPrices;    // of one wish, and of ten
    List<Ref<ChosenLook>> rollLooks;
    Ref<PropCurrency> rollItemPropCurrency;
    Ref<Entity> remainTimeGo;
    Ref<::PeriodicRefreshUI> periodicRefreshUI;
    List<Ref<Entity>> outOfDateHideGos, outOfDateShowGos;
    Ref<GachaPoolInfoUIControl> poolInfoUIControl;
    bool isInited_GachaUI = false, isShowOnTop = true;
private:
    void OnBannerChange(Ref<GachaPoolSelectItemUI> item);
    void OnRolled();
    void OnPropChanged(string) { ShowPrices(); }
    void Refresh();
    void ShowPrices();
    void CheckTutorial();
};

/// Over the fountain in the town: he has the cards for a wish.
struct GachaTipUI : StaticBubbleTip {
    void OnEnable() override;
    bool UpdateIsActive() override;
    void OnShow() override;
    void OnClick() override;
    Ref<Image> card;
};
