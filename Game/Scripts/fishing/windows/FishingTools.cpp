/*
 * Gives developers buttons that inspect, log and reset the fishing state. The methods are thin
 * calls into the fishing, item, tutorial and unlock modules, and those that reset a value mostly
 * log it again afterwards. OnClickResetState joins many of these steps to put a player back at the
 * start. FishingUI derives from this class, so the tools live on the fishing screen itself.
 */
#include "fishing/windows/FishingTools.h"
#include "config/fishing/FishingQuestCfg.h"
#include "config/fishing/GearCfg.h"
#include "fishing/FishingModule.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/TutorialStateTips.h"
#include "ui/UIExtensionModule.h"

void FishingTools::OnStart() {
    BaseObject::OnStart();
    // Of the panel's children just these two buttons stay visible at the start.
    for (auto& button : debugBtns->Children()) button->SetActive(button == resetHookBtn || button == functionTestBtn);
    // The general debug unlock brings the fishing one with it, which FishingUI reads to show
    // debugArrow. Nothing is locked again here when the general one is missing.
    if (ObjectStateModule->IsUnlock(UnlockId::GameDebugUI)) ObjectStateModule->SetUnlock(UnlockId::Fishing_Debug, true);
}
void FishingTools::OnClickHide() {
    // The flag tells what the next click does, not what is on screen. It starts as false, so the
    // first click shows the panel and sets it to true; the second click hides the panel.
    debugBtns->SetActive(!isToHide);
    isToHide = !isToHide;
}
void FishingTools::OnClickFunctionTest() { UIExtensionModule->ShowWindow("FishingFunctionTestWindow"); }
void FishingTools::ResetRod() { FishingSceneController::Instance()->fishingRod->ResetRodHook(); }

void FishingTools::CheckCurrentMedal() { Log("当前钓鱼奖牌数：{0}", BuiltInGameModule->GetCurrentMedal(BuiltInGameId::Fishing)); }
void FishingTools::CheckCurrentPoint() { Log("当前钓鱼积分：{0}", BuiltInGameModule->GetCurrentScore(BuiltInGameId::Fishing)); }
void FishingTools::ResetMedal() {
    BuiltInGameModule->ResetMedal(BuiltInGameId::Fishing);
    Log("奖牌数已重置");
    // Read back from the module, so the log shows what the reset really left.
    CheckCurrentMedal();
}
void FishingTools::ResetFishingPoint() {
    BuiltInGameModule->ResetPoints(BuiltInGameId::Fishing);
    Log("积分已重置");
    CheckCurrentPoint();
}
void FishingTools::CheckCurrentItems() {
    string all = "当前拥有物品：";
    for (auto& offer : FishingShopItemCfg::Instance()->ConfigList())
        all += Format("{0} : {1} /", offer->ShopItemName, ItemModule->GetItemCount(offer->GetItemId()));
    // Joined into one string first, so that the whole inventory is a single log entry.
    Log("{0}", all);
}
void FishingTools::GetValueStatus() {
    const auto gear = FishingModule->GetFishingEquipmentStatus();
    Log("当前数值: 力量{0} 甩杆速度: {1} 收杆速度: {2} 断线值: {3}", gear->strength, gear->throwSpeed, gear->takeupSpeed,
        gear->brokenValue);
}
void FishingTools::GetStorageFishes() {
    string all = "库存鱼:";
    for (auto& fish : FishingModule->GetStorageFishes()) all += Format(" {0} : {1}", fish->fishId, fish->count);
    Log("{0}", all);
}
void FishingTools::RemoveAllStorageFishes() {
    FishingModule->RemoveAllStorageFishes();
    GetStorageFishes();
}
// Empties the slots of the rod in use; other rods are not named in the call.
void FishingTools::RemoveRodSlotItems() { FishingModule->RemoveFishingRodAllSlotItems(FishingModule->GetCurrentFishingRodId()); }
void FishingTools::ResetShip() { FishingModule->ResetUnlockedFishingShips(); }
void FishingTools::UseRecoveryItem() { BuiltInGameModule->UseRecoveryItem(BuiltInGameId::Fishing, "5211", 1); }
void FishingTools::CompleteRunningQuest() { FishingModule->CompleteRunningQuest(); }

void FishingTools::OnClickResetState() {
    // Lessons are reset one by one from this list. A new fishing lesson has to be added here, or
    // it keeps its state through the reset.
    for (const string lesson : {FishingTutorialStateId::FishingTutorial, FishingTutorialStateId::Tutorial_Fishing_FirstPlay,
             FishingTutorialStateId::Tutorial_Fishing_ClickHook, FishingTutorialStateId::Tutorial_Fishing_Roll,
             FishingTutorialStateId::Tutorial_Fishing_Check_Rod, FishingTutorialStateId::Tutorial_Fishing_Equip,
             FishingTutorialStateId::Tutorial_Fishing_Check_Bait, FishingTutorialStateId::Tutorial_Fishing_Quest,
             FishingTutorialStateId::Tutorial_Fishing_Check_Slot, FishingTutorialStateId::Tutorial_Fishing_Check_Temp,
             FishingTutorialStateId::Tutorial_Fishing_Check_Line, FishingTutorialStateId::Tutorial_Fishing_Check_Ship,
             FishingTutorialStateId::Tutorial_Fishing_Check_Aquarium})
        TutorialModule->ResetTutorial(lesson);
    // Locks again each button that some quest unlocks, so the quests can hand them out anew.
    for (auto& quest : FishingQuestCfg::Instance()->ConfigList())
        for (auto& unlockId : quest->UnlockButton) ObjectStateModule->SetUnlock(unlockId, false);
    // Has to follow the loop above: the first lesson is entered from its reset state, not from
    // where the player had got to.
    TutorialModule->EnterNextTutorial(FishingTutorialStateId::FishingTutorial);
    FishingModule->ResetRunningQuests();
    FishingModule->ResetFirstHookedFishList();
    ResetMedal();
    ResetFishingPoint();
    // Goes straight to the module, so unlike the button of the same name it logs no list.
    FishingModule->RemoveAllStorageFishes();
    ObjectStateModule->SetUnlock(FishingUnlockId::Fishing_Bait, false);
    FishingSceneController::Instance()->HideLargerFishGroups();
    FishingModule->UnlockQuest(false);
    for (auto& offer : FishingShopItemCfg::Instance()->ConfigList())
        if (offer->ShopItemId != "8001" && offer->ShopItemId != "8101") ItemModule->RemoveAllItem(offer->ShopItemId);
}
