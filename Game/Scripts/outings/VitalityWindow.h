#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct Image;
struct LocalizationLabel;
struct VITUI;

/// The game whose strength shall come back.
struct VITParam : Object, IUIParam {
    string gameId;
};

/// A way to more strength: something to eat, or shells.
struct VitalityItemSelectData : SelectItemData {
    string gameId;
    bool isCostShell = false;
};
struct VitalityItemSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override { selectTip->SetActive(isSelected); }
    void UseItem();
    void OnClickExchangeVIT();
    void OnUseItem(int count);
    void OnClickMask();

    Ref<Entity> selectTip;
    Ref<LocalizationLabel> ownedLabel, gainLabel;
    string itemId;    // what it costs
    bool canUse = false;
private:
    void Exchange(int price);
};
struct VitalityItemSelectUI : GameSelectUIAT<VitalityItemSelectItemUI, VitalityItemSelectData> {};

struct VitalityControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<VITParam> param);
    void UpdateInfo();
    void InitTimeLabel();
    void UpdateTimeLabel();
    void OnItemChange(Ref<VitalityItemSelectItemUI> item);
    void CheckSelectTipShow(string changedGameId);
    void OnVITChanged(string changedGameId);
    void OnPropChanged(string itemId);
    void OnVitalityTimeCountdown() { UpdateTimeLabel(); }
    void OnClickUse();

    Ref<VitalityItemSelectUI> vitalityItemSelectUI;
    Ref<LocalizationLabel> title, vitMaxLabel, currentVITLabel, nextRecoverVITTime, nextRecoverAllVITTime, useItemTipLaber;
    Ref<Entity> maxVITLabel;    // shown while nothing lacks
    Ref<Image> panelVitIcon, share;
    Ref<VITUI> vITUI;
    string gameId;
    float nextRecoverTime = 0, nextRecoverAllTime = 0;
    int itemIndex = 0;
};

/// The strength of one of the small games: when it comes back, and what brings it back at once.
struct VitalityWindow : WindowOf<VitalityWindow, VitalityControl, VITParam> {
    bool NeedsParam() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
};
