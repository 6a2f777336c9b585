#pragma once
#include "views/hud/BuildingHideUI.h"

struct Button;
struct ClickTipsUI;

/// The buttons that are always there: building, the warehouse, orders, fishing ..
struct LevelSceneViewMenu : BuildingHideUI {
    void OnEnable() override;
    void OnClickBuildingList();
    void ClickTownHall();
    void OnClickShips();
    void OnClickOrderList();
    void OnClickShop();
    void OnClickStore();
    void OnClickTodoList();
    void OnClickFishing();
    void ClickOpenAnimalEncyclopedia();
    void ClickIpenAnimalSportsMeeting();
    void ClickAnimalAdventure();
    void ClickPadMode();

    Ref<Entity> orderBtn;    // with the first finished order board
    Ref<Entity> hasBuildTips;
    Ref<ClickTipsUI> clickTipsUi;
private:
    void CheckOrderButton();
    void OnCompleteBuilding(const string& buildingUId);
};

/// The panel with the buttons of all features.
struct PadViewMenu : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    void ClosePadMode();
    void ClickEmailBtn();
    Ref<Entity> closePadModeBtn;
private:
    void OnChangePadMode();
    void OnCloseAllWindow();
    void ShowCloseButton();
};

/// The player's card in the upper left corner.
struct LeftTopInfoUI : BuildingHideUI {
    static Task<> ShowPlayerInfo();
    void OnClickPlayerInfo() { ShowPlayerInfo(); }
    void OnClickLivability();
    void OnClickNextLevelReward();
};
