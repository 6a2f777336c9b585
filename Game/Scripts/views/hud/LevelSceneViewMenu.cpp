/*
 * Turns presses on the town menu, the pad and the player's card into windows, jumps to buildings
 * or changes of mode. The menu also keeps its order button in step with the order board. Pad mode
 * is held by LevelSceneView: the menu opens it there, OnChangePadMode tells PadViewMenu, and that
 * panel shows itself and asks LevelSceneView to close it again.
 */
#include "views/hud/LevelSceneViewMenu.h"
#include "animals/AnimalEncyclopediaWindow.h"
#include "config/tasks/TaskEventCfg.h"
#include "fishing/FishingModule.h"
#include "items/StoreWindow.h"
#include "items/shop/ShopWindow.h"
#include "minigames/adventure/AdventureModule.h"
#include "online/NetModule.h"
#include "player/LivabilityWindow.h"
#include "player/PlayerModule.h"
#include "player/profile/PlayerInfoWindow.h"
#include "progress/OrderWindow.h"
#include "progress/UpgradeTaskWindow.h"
#include "races/AnimalSportsWindow.h"
#include "scene/EveningPartyModule.h"
#include "social/FriendModule.h"
#include "social/mail/EmailWindow.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "tasks/conditions/TownConditions.h"
#include "tasks/todo/TodoListWindow.h"
#include "town/build/JumpTo.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "ui/Graphic.h"
#include "ui/UIExtensionModule.h"
#include "ui/widgets/SecondTap.h"
#include "views/LevelSceneView.h"

DESCRIBE(LevelSceneViewMenu, BuildingHideUI, (orderBtn), (hasBuildTips), OnClickBuildingList, ClickTownHall, OnClickShips,
    OnClickOrderList, OnClickShop, OnClickStore, OnClickTodoList, OnClickFishing, ClickOpenAnimalEncyclopedia,
    ClickIpenAnimalSportsMeeting, ClickAnimalAdventure, ClickPadMode);
DESCRIBE(PadViewMenu, BaseActiveEffectUI, closePadModeBtn, ClosePadMode, ClickEmailBtn);
DESCRIBE(LeftTopInfoUI, BuildingHideUI, OnClickPlayerInfo, OnClickLivability, OnClickNextLevelReward);

void LevelSceneViewMenu::OnEnable() {
    BuildingHideUI::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, &LevelSceneViewMenu::OnCompleteBuilding});
    // The board may have been finished before this was enabled, and then no CompleteBuilding event
    // comes for it.
    CheckOrderButton();
}
void LevelSceneViewMenu::CheckOrderButton() {
    if (!orderBtn) return;
    const auto boards = PlayerModule->GetBuildingObjectUIdList(BuildingObjectId::Order);
    // Only the first board counts. The emptiness test must stand first, as it guards boards[0].
    orderBtn->SetActive(!boards.IsEmpty() && PlayerModule->IsBuildingComplete(boards[0]));
}
void LevelSceneViewMenu::OnCompleteBuilding(const string& buildingUId) {
    // The event brings the id of one building, so it is first turned into its kind; other kinds
    // leave the button alone.
    if (PlayerModule->GetBuildingObjectId(buildingUId) == BuildingObjectId::Order) CheckOrderButton();
}

void LevelSceneViewMenu::OnClickBuildingList() {
    // With no building task the mode simply opens. Otherwise the first task in the list decides,
    // and the player lands at the building it asks for.
    const auto tasks = TaskModule->GetBuildingEvent("");
    if (tasks.IsEmpty()) return LevelSceneView::Instance()->OpenBuildingMode();
    auto wish =
        As<EventCompletionParameter_Build>(TaskEventCfg::Instance()->GetData(tasks[0])->TaskEventValue->EventCompletionParameter);
    if (wish) LevelSceneView::Instance()->OpenBuildingModeAndJumpTo(wish->BuildId);
}
void LevelSceneViewMenu::ClickTownHall() { JumpTo::Building(BuildingObjectId::TownHall); }
void LevelSceneViewMenu::OnClickShips() { JumpTo::Building(BuildingObjectId::Ships); }
void LevelSceneViewMenu::OnClickOrderList() {
    // During the rest state a tip takes the place of the order window.
    if (EveningPartyModule->GetIsInRestState()) EveningPartyModule->ShowInRestStateTips_Order();
    else OrderWindow::Instance()->Show();
}
void LevelSceneViewMenu::OnClickShop() { ShopWindow::Instance()->Show(); }
void LevelSceneViewMenu::OnClickStore() { StoreWindow::Instance()->Show(); }
void LevelSceneViewMenu::OnClickTodoList() { TodoListWindow::Instance()->Show(); }
void LevelSceneViewMenu::OnClickFishing() { FishingModule->ShowFishingScene(true); }
void LevelSceneViewMenu::ClickOpenAnimalEncyclopedia() { AnimalEncyclopediaWindow::Instance()->Show(); }
void LevelSceneViewMenu::ClickIpenAnimalSportsMeeting() { AnimalSportsWindow::Instance()->Show(); }
void LevelSceneViewMenu::ClickAnimalAdventure() { AdventureModule->EnterAdventureScene(); }
void LevelSceneViewMenu::ClickPadMode() {
    // This has to come before the pad opens, so that PadViewMenu::ClosePadMode can recognise the
    // tap through SecondTap::Is().
    SecondTap::Expect();    // beside the pad, which it would close again
    LevelSceneView::Instance()->OpenPadMode();
}

void PadViewMenu::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(LevelSceneView::Instance()->OnChangePadMode, {this, &PadViewMenu::OnChangePadMode});
    Listen(UIExtensionModule->UIEvent, UIEventName::OnCloseAllWindow, {this, &PadViewMenu::OnCloseAllWindow});
}
bool PadViewMenu::OnUpdateIsActive(bool isActive) {
    // Building mode hides the panel even if pad mode is still on.
    return LevelSceneView::Instance()->IsOpenPadMode() && !LevelSceneView::Instance()->IsBuildingMode() &&
           BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
void PadViewMenu::OnChangePadMode() {
    UpdateIsActive();
    // Pad mode can change before this panel is initialised; OnShow sets the button in that case.
    if (IsInited()) ShowCloseButton();
}
void PadViewMenu::OnShow() {
    BaseActiveEffectUI::OnShow();
    FriendModule->CheckFriendRequestRedPoint();
    ShowCloseButton();
}
void PadViewMenu::ShowCloseButton() { closePadModeBtn->SetActive(LevelSceneView::Instance()->IsOpenPadMode()); }
void PadViewMenu::OnCloseAllWindow() {
    // The event concerns all windows, so it is ignored unless this panel is open.
    if (IsOpen()) LevelSceneView::Instance()->ClosePadMode();
}
void PadViewMenu::ClosePadMode() {
    // A press that counts as the second tap of the opening one is dropped here. OnCloseAllWindow
    // does not go through this test.
    if (!SecondTap::Is()) LevelSceneView::Instance()->ClosePadMode();
}
void PadViewMenu::ClickEmailBtn() { EmailWindow::Instance()->Show(); }

Task<> LeftTopInfoUI::ShowPlayerInfo() {
    // OnClickPlayerInfo starts this without awaiting it, so a failed request for the id is caught
    // and logged here, where no caller would handle it.
    try {
        PlayerInfoWindow::ShowCard(co_await ModuleControl::NetModule->GetUserSystemId());
    } catch (const std::exception& problem) { LogError("打开个人信息失败: {0}", problem.what()); }
}
void LeftTopInfoUI::OnClickLivability() { LivabilityWindow::Instance()->Show(); }
void LeftTopInfoUI::OnClickNextLevelReward() { UpgradeTaskWindow::Instance()->Show(); }
