#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/messages/GetItemTips.h"

struct Image;
struct LocalizationLabel;
struct VokPlayTween;

/// What the errand asks for, and how far it is.
struct FishingQuestSelectData : SelectItemData {
    string questId;
};
struct FishingQuestSelectItemUI : PlaySelectItemUIAT<FishingQuestSelectData>, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    Ref<LocalizationLabel> countLabel;
    Color doneColor, usualColor;
private:
    void Show();
};
struct FishingQuestSelectUI : GameSelectUIAT<FishingQuestSelectItemUI, FishingQuestSelectData> {};

/// A chest from the sea: a tap opens it.
struct FishingChestSelectData : SelectItemData {
    string chestId;
    bool isNewGet = false;    // it is still flying here
};
struct FishingChestSelectItemUI : PlaySelectItemUIAT<FishingChestSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<GetItemTipTargetUI> getItemTipTargetUI;    // the next one flies to it
};
struct FishingChestSelectUI : GameSelectUIAT<FishingChestSelectItemUI, FishingChestSelectData> {};

/// The chests that wait. Who finds one while he is fishing sees them for a moment.
struct FishingChestSlotUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdateData(bool isNew);
    Ref<FishingChestSelectUI> fishingChestSelectUI;
    Ref<Entity> child;
    Ref<VokPlayTween> onShowTween;
private:
    void SetTween();
    void ShowAll();
    void FillList(bool isNew);
    Routine ShowBriefly();
    RunningRoutine showing;
};

/// The button of the basket: fish fly there, and it tells how full it is.
struct FishingGetItemButtonTips : GetItemTipTargetUI {
    void OnEnable() override;
    void OnShowTip(string path) override;
    Ref<LocalizationLabel> constantProgressLabel;
private:
    void ShowCount();
};
